// Gifts between friends of the social network. No real one can be reached from here, so only residents have
// social ids, and only with the setting "gifts.residents".
#include <algorithm>
#include <set>
#include <span>

#include "account/PublicCard.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

const Reward gift{Reward::Tickets, 1};

// Kept with the player, as uids of residents. Nothing here takes a uid out again, so each resident
// asks a player, and gives to him, once.
struct Gifts {
  static constexpr const char* storedAs = "gifts";

  std::set<int64_t> answered, received;  // residents
  STORED(answered, received)
};

// With the setting at 0 the list is empty, which switches off every loop below without a test of
// its own.
std::span<const Fields> Residents(const Call& call) {
  if (call.settings.Number("gifts.residents") == 0) return {};
  return call.lists.Rows("socialResidents");
}

std::string ResidentRecord(Call& call, const Fields& resident) {
  const std::optional<PublicCard> card = FindPublicCard(call, resident.Number("uid"));
  return Record({resident.Text("socialId"), resident.Text("uid"), card ? card->name : ""});
}

// The list, the count in the user data and `Send` share this test, so they agree on which requests
// are open.
bool Asks(Call& call, const Fields& resident) {
  return resident.Number("asks") != 0 &&
         !call.player().Own<Gifts>().answered.contains(resident.Number("uid"));
}

// It names the player who is asked, so that nobody else can answer it.
std::string RequestId(const Call& call, const Fields& resident) {
  // For the social id "r1" and the player 1005 it is "r1_1005".
  return Record({resident.Text("socialId"), call.uid}, '_');
}

// Compares whole entries between commas, so "12" is not found in "112,13".
bool Names(const Call& call, const char* parameter, const std::string& id) {
  return std::ranges::count(Split(call.parameters.Text(parameter), ','), id) > 0;
}

void ListFriends(Call& call) {
  Json& list = call.reply["data"]["friends"] = Json::array();
  for (const Fields& resident : Residents(call))
    if (Names(call, "fbuids", resident.Text("socialId"))) list.push_back(ResidentRecord(call, resident));
}

void ListRequests(Call& call) {
  Json& list = call.reply["data"]["requests"] = Json::array();
  for (const Fields& resident : Residents(call))
    if (Asks(call, resident))
      list.push_back(Record({RequestId(call, resident), ResidentRecord(call, resident)}));
}

void Send(Call& call) {
  Json& sent = call.reply["data"]["appRequestIds"] = Json::array();
  // Goes through the residents instead of the ids in the request. Ids that are unknown, repeated
  // or already answered therefore have no effect, and the reply names only those that were
  // accepted.
  for (const Fields& resident : Residents(call)) {
    if (!Asks(call, resident) || !Names(call, "appRequestIds", RequestId(call, resident))) continue;
    // From here on `Asks` is false for this resident, so sending the same id again gives nothing.
    call.player().Own<Gifts>().answered.insert(resident.Number("uid"));
    // A resident need not exist as a player; the request counts as answered all the same.
    if (Player* receiver = call.FindPlayer(resident.Number("uid"))) Receive(call, *receiver, gift);
    sent.push_back(RequestId(call, resident));
  }
}

void Deliver(Call& call, Json& data) {
  data["fbObjects"] = Json::array();
  Json& replies = data["fbReplies"] = Json::array();
  for (const Fields& resident : Residents(call)) {
    if (resident.Number("hasSent") == 0) continue;
    // `insert` tells whether the uid is new. Only then is there a gift, so later logins don't
    // bring it again.
    if (!call.player().Own<Gifts>().received.insert(resident.Number("uid")).second) continue;
    Receive(call, call.player(), gift);
    replies.push_back(ResidentRecord(call, resident));
  }
}

void AddGifts(Call& call, Json& user) {
  const auto asks = [&](const Fields& resident) { return Asks(call, resident); };
  // Falls by one with each request that is answered.
  user["notificationList"]["newFbRequest"] = Field(std::ranges::count_if(Residents(call), asks));
}

using enum Account;

const AddFeature giftsFeature({
    .name = "gifts",
    .endpoints =
        {
            {"fb/list_friend", First, "fbuids:text", ListFriends},
            {"fb/request_gift", First, "appRequestIds:text", NotHere},
            {"fb/list_request", First, "", ListRequests},
            {"fb/send_gift", First, "appRequestIds:text", Send},
        },
    .onFullLogin = Deliver,
    .addToUser = AddGifts,
});

}  // namespace
}  // namespace services
