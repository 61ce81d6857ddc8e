/*
 * Lets members of the same guilds help each other to an earlier free draw. A player opens a
 * request that lasts one day; mates answer it once each, up to a limit, and every gift rewards the
 * sender and shortens the wait of the player who asked. A request is known by its uid and start
 * time, and both gifts and counts hang on that pair. Whether it is open is worked out from the
 * clock whenever it is read, so nothing has to close it. Residents take part too, and their gifts
 * are caught up on when the player sends a request.
 */
#include "guilds/Air.h"

#include <algorithm>

#include "core/Calendar.h"
#include "core/Json.h"
#include "guilds/Guild.h"
#include "guilds/Residents.h"
#include "rewards/Rewards.h"
#include "shop/Machines.h"

namespace services {
namespace {

constexpr int askedAlready = 610, drawIsDue = 611;

// The members of the player's guilds, each once, and the player among them.
std::vector<int64_t> Mates(Call& call) {
  std::vector<int64_t> mates;
  for (const Guild& guild : Guild::Of(call, call.uid)) {
    for (const int64_t uid : guild.Members())
      if (std::ranges::count(mates, uid) == 0) mates.push_back(uid);
  }
  return mates;
}

// The start is part of the condition, so gifts to an earlier request of the same player don't
// count.
int64_t Received(Call& call, const AirRequest& request) {
  return call.database.Number("SELECT count(*) FROM airGifts WHERE uid = ? AND start = ?",
                              {request.uid, request.start});
}

bool HasGiven(Call& call, int64_t sender, const AirRequest& request) {
  return call.database.Number("SELECT count(*) FROM airGifts WHERE uid = ? AND start = ? AND sender = ?",
                              {request.uid, request.start, sender});
}

int64_t AirLimit(const Call& call) {
  return call.settings.Number("settings.airRequestLimit");
}

// The list and `Give` use the same test, so a request that is offered for answering will also take
// the gift.
bool CanGive(Call& call, int64_t sender, const AirRequest& request) {
  return sender != request.uid && !HasGiven(call, sender, request) &&
         Received(call, request) < AirLimit(call);
}

// Nothing happens if the request can't take any from this sender.
void Give(Call& call, int64_t sender, const AirRequest& request) {
  if (!CanGive(call, sender, request)) return;
  // Gifts to earlier requests of this player have no use any more. Clearing them here keeps the
  // table small.
  call.database.Run("DELETE FROM airGifts WHERE uid = ? AND start < ?", {request.uid, request.start});
  call.database.Run("INSERT INTO airGifts VALUES (?, ?, ?)", {request.uid, request.start, sender});
  // The sender's charges rise in every guild that he shares with the receiver. If they share two,
  // both count the gift.
  call.database.Run(
      "UPDATE guildMembers SET charges = charges + 1 "
      "WHERE uid = ? AND guild IN (SELECT guild FROM guildMembers WHERE uid = ?)",
      {sender, request.uid});
  Receive(call, *call.FindPlayer(sender), {Reward::FriendPoints, call.settings.Number("air.friendPoints")});
  // The limit divides one day into equal parts. With a limit of 10, each gift is worth 2.4 hours,
  // and ten of them bring the draw a whole day nearer. Residents are left out, and the daily
  // requests name no real machine.
  if (!IsResident(request.uid))
    BringFreeDrawNearer(*call.FindPlayer(request.uid), request.machineId, daySeconds / AirLimit(call));
}

// One after the other, as the time goes by.
void LetResidentsGive(Call& call) {
  const std::optional<AirRequest> request = OpenAirRequest(call, call.uid);
  const int64_t pause = call.settings.Number("air.residentsPause");
  if (!request || pause == 0) return;
  // The n-th resident gives at n pauses after the start. With a pause of 600 seconds, and 1300
  // seconds gone by, the first two have given (600 and 1200) and the third (1800) has not. Each
  // call goes through all of them again, which is harmless because `Give` passes over those who
  // have given.
  int64_t time = request->start;
  for (const int64_t mate : Mates(call)) {
    if (!IsResident(mate)) continue;
    time += pause;
    if (time <= call.now) Give(call, mate, *request);
  }
}

// The player's own request is among them, as `Mates` includes him. `ListAir` shows it, and `Give`
// turns it down.
std::vector<AirRequest> RequestsOfMates(Call& call) {
  std::vector<AirRequest> requests;
  for (const int64_t mate : Mates(call)) {
    if (const std::optional<AirRequest> request = OpenAirRequest(call, mate)) requests.push_back(*request);
  }
  return requests;
}

// The player's own, those he has answered, and those he can still answer: others are full.
void ListAir(Call& call) {
  Json& records = call.reply["data"]["airRequests"] = Json::array();
  for (const AirRequest& request : RequestsOfMates(call)) {
    const bool hasGiven = HasGiven(call, call.uid, request);
    if (request.uid == call.uid || hasGiven || CanGive(call, call.uid, request))
      records.push_back(Record({request.uid, Received(call, request), hasGiven}));
  }
  call.ReplyUserData();
}

void Ask(Call& call) {
  const int64_t machineId = call.parameters.Number("machineId");
  if (Guild::Of(call, call.uid).empty()) throw Refusal(Guild::notAMember, "the player is in no guild");
  if (OpenAirRequest(call, call.uid)) throw Refusal(askedAlready, "the last request is still open");
  if (IsFreeDrawDue(call, machineId)) throw Refusal(drawIsDue, "the free draw is due");
  // There is one row for each player, so this replaces the request that has expired. The new start
  // time makes the count of gifts begin at 0 again.
  call.database.Run("REPLACE INTO airRequests VALUES (?, ?, ?)", {call.uid, machineId, call.now});
  call.player().portfolio.Raise("airRequestCount", 1);
  call.reply["data"]["airRequestExpireTime"] = Field(call.now + daySeconds);
}

void Send(Call& call) {
  const std::vector<int64_t> targets = call.parameters.Numbers("targetIds");
  // Goes through the open requests, not the targets, so uids that are no mates or have no request
  // are passed over without an error.
  for (const AirRequest& request : RequestsOfMates(call)) {
    if (std::ranges::count(targets, request.uid) > 0) Give(call, call.uid, request);
  }
  // Must follow the gifts, so that the reply already counts them.
  ListAir(call);
  call.ReplyUser();
}

void AddReceipts(Call& call, Json& userData) {
  Json& receipts = userData["airReceiverUid"] = Json::array();
  // Keeps to gifts whose request is still open, by the same span of time as `OpenAirRequest`. The
  // second field of a record is the moment at which that request ends.
  for (const Database::Row& gift : call.database.Run(
           "SELECT uid, start FROM airGifts WHERE sender = ? AND start > ? AND start <= ? ORDER BY uid",
           {call.uid, call.now - daySeconds, call.now}))
    receipts.push_back(Record({gift[0], ToNumber(gift[1]) + daySeconds}));
}

using enum Account;

// The primary key of airGifts admits one gift from each sender to a request. The index serves
// `AddReceipts`, which searches by sender alone.
const AddFeature airFeature({
    .name = "air",
    .endpoints =
        {
            {"guild/list_air", First, "", ListAir},
            {"guild/request_air", First, "machineId:int", Ask},
            {"guild/send_air", First, "targetIds:text", Send},
        },
    .steps = {{1201, R"(
      CREATE TABLE airRequests (uid INTEGER PRIMARY KEY, machine INTEGER, start INTEGER);
      CREATE TABLE airGifts (uid INTEGER, start INTEGER, sender INTEGER, PRIMARY KEY (uid, start, sender));
      CREATE INDEX airGiftsOfSender ON airGifts (sender))"}},
    .onRequest = LetResidentsGive,
    .addToUserData = AddReceipts,
});

}  // namespace

std::optional<AirRequest> OpenAirRequest(Call& call, int64_t uid) {
  if (AsksForAirDaily(call, uid)) {
    // Worked out from the date and not stored, so all calls of one day get the same start and
    // their gifts belong together. Machine 0 stands for none.
    const int64_t start = StartOf(DayOf(call.now));
    return AirRequest{uid, 0, start, start + daySeconds};
  }
  // A request made at 1000 is open up to 87399. At 87400 its start is no longer later than 87400 -
  // 86400 = 1000, and it is over.
  const auto found =
      call.database.Run("SELECT machine, start FROM airRequests WHERE uid = ? AND start > ? AND start <= ?",
                        {uid, call.now - daySeconds, call.now});
  if (found.empty()) return std::nullopt;
  const int64_t start = ToNumber(found[0][1]);
  return AirRequest{uid, ToNumber(found[0][0]), start, start + daySeconds};
}

}  // namespace services
