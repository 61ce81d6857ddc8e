/*
 * Offers tutors of other players and prices the one that is chosen. List draws lenders from the
 * public cards nearest in strength to the player's best tutor and stores them with the player, so
 * later calls show the same ones. TakeSupportCard empties that store, and the next List draws
 * anew.
 */
#include "stages/SupportCards.h"

#include <algorithm>
#include <optional>
#include <set>

#include "friends/Friends.h"
#include "stages/SamplePlayers.h"

namespace services {
namespace {

struct Offers {
  static constexpr const char* storedAs = "supportCards";

  std::vector<int64_t> lenders;
  STORED(lenders)
};

// The same measure twice: of a player's own tutor, and of the one in a public card, where it has an index.
int64_t StrengthOf(const Tutor& tutor) {
  // With 1000 hp and 100 atk, this is 1500.
  return tutor.hp + 5 * tutor.atk;
}
// An index on an expression serves only queries with the same expression, so the index and the
// query share this text. Its weights must stay equal to those in StrengthOf.
#define LENT_STRENGTH "((card ->> '$.helper.hp') + 5 * (card ->> '$.helper.atk'))"

// Half of them stronger than the player's best tutor, and half weaker.
std::vector<int64_t> NearestLenders(Call& call) {
  // Stays 0 for a player without tutors, and then every card with some strength counts as
  // stronger.
  int64_t strength = 0;
  for (const auto& [id, tutor] : call.player().Own<Inventory>().tutors)
    strength = std::max(strength, StrengthOf(tutor));

  std::vector<int64_t> lenders;
  // Each side is sorted away from the player's strength, so its limit keeps the nearest. A choice
  // of 20 takes up to 10 from each side, and a short side isn't filled up from the other.
  for (const char* side : {"> ? ORDER BY " LENT_STRENGTH, "<= ? ORDER BY " LENT_STRENGTH " DESC"}) {
    const std::string query =
        std::string("SELECT uid FROM publicCards WHERE uid <> ? AND " LENT_STRENGTH) + side + " LIMIT ?";
    for (const Database::Row& row :
         call.database.Run(query, {call.uid, strength, call.settings.Number("helpers.choice") / 2}))
      lenders.push_back(ToNumber(row[0]));
  }
  return lenders;
}

std::vector<int64_t> DrawLenders(Call& call) {
  std::vector<int64_t> left = NearestLenders(call), drawn;
  while (!left.empty() && std::ssize(drawn) < call.settings.Number("helpers.offers")) {
    // The drawn one moves to the end and is popped there, so nobody is drawn twice.
    std::swap(left[call.dice.Below(left.size())], left.back());
    drawn.push_back(left.back());
    left.pop_back();
  }
  return drawn;
}

// In every list until the tutorial is finished.
std::optional<int64_t> TutorialLender(Call& call) {
  if (call.player().user.Number("tutorialFinished")) return {};
  return call.settings.Number("helpers.tutorialLender");
}

int64_t PointsFor(const Call& call, bool isFriend) {
  return call.settings.Number(isFriend ? "helpers.friendPointsOfFriend" : "helpers.friendPoints");
}

void List(Call& call) {
  std::vector<int64_t>& lenders = call.player().Own<Offers>().lenders;
  // A reference into the player's store, so the draw is kept. If it found nobody, the next call
  // tries again.
  if (lenders.empty()) lenders = DrawLenders(call);
  Json& list = call.reply["data"]["helperList"] = Json::array();
  const std::vector<int64_t> friends = FriendsOf(call, call.uid);
  std::set<int64_t> listed;
  const auto offer = [&](int64_t uid) {
    const bool isFriend = std::ranges::count(friends, uid) > 0;
    const std::optional<PublicCard> lender = FindPublicCard(call, uid);
    // The insert is tested last, so only lenders that have a card with a helper count as listed.
    // Someone who is both a friend and drawn appears once, at the earlier place.
    if (!lender || !lender->helper || !listed.insert(uid).second) return;
    list.push_back(Record({LentCardFields(call, *lender), isFriend ? "true" : "false",
                           PointsFor(call, isFriend), LastLoginOf(call, *lender)}));
  };
  if (const std::optional<int64_t> lender = TutorialLender(call)) offer(*lender);
  for (const int64_t uid : friends) offer(uid);
  for (const int64_t uid : lenders) offer(uid);
  call.ReplyUser();
}

const AddFeature supportCardsFeature({
    .name = "support cards",
    .endpoints = {{"mainline/helper_list", Account::First, "", List}},
    .steps = {{550, "CREATE INDEX publicCardsByStrength ON publicCards (" LENT_STRENGTH ")"}},
});

}  // namespace

int64_t TakeSupportCard(Call& call, int64_t lenderUid) {
  // Emptied whoever the lender is, even one that then brings nothing.
  const std::vector<int64_t> offered = std::exchange(call.player().Own<Offers>().lenders, {});
  const bool isFriend = std::ranges::count(FriendsOf(call, call.uid), lenderUid) > 0;
  // After the tutorial, the optional is empty and equals no uid.
  const bool isOffered = std::ranges::count(offered, lenderUid) > 0 || lenderUid == TutorialLender(call);
  return isFriend || isOffered ? PointsFor(call, isFriend) : 0;
}

}  // namespace services
