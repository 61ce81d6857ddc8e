// Friends, requests and black lists. A row of "ties" tells how one player stands to another.
#include "friends/Friends.h"

#include "stages/SamplePlayers.h"

namespace services {
namespace {

// These numbers are stored in the column "kind", so their order must stay as it is. `Stranger` is
// not written by any code here: it stands for a pair that has no row.
enum Tie : int64_t { Stranger, Friend, Asked, Blocked };
enum Reason {
  OwnListFull = 650,
  OtherListFull = 651,
  CannotBeAsked = 652,
  RequestGone = 653,
  AlreadyFriends = 654
};

// A tie has a direction. A friendship is two rows, one each way, while a request or a block is one
// row that belongs to the player who made it. Whoever needs the whole picture has to ask twice,
// with the uids swapped, as `Request` does.
Tie TieOf(Call& call, int64_t uid, int64_t other) {
  return Tie(call.database.Number("SELECT kind FROM ties WHERE uid = ? AND other = ?", {uid, other}));
}

// The pair of uids is the primary key, so the new row takes the place of any other tie in the same
// direction. It also starts without the favourite mark and moves to the end of the lists, which
// are sorted by rowid.
void Bind(Call& call, int64_t uid, int64_t other, Tie kind) {
  call.database.Run("REPLACE INTO ties VALUES (?, ?, ?, 0)", {uid, other, kind});
}

// The kind is part of the condition, so a tie that has become something else meanwhile stays.
// Removing a friend can't lift a block, for example.
void Cut(Call& call, int64_t uid, int64_t other, Tie kind) {
  call.database.Run("DELETE FROM ties WHERE uid = ? AND other = ? AND kind = ?", {uid, other, kind});
}

void CutBoth(Call& call, int64_t other, Tie kind) {
  Cut(call, call.uid, other, kind);
  Cut(call, other, call.uid, kind);
}

int64_t Target(const Call& call) {
  return call.parameters.Number("targetUid");
}

// Refuses the player's own uid and those that belong to nobody, so that callers can use the uid
// for new ties.
int64_t AnotherPlayer(Call& call) {
  if (Target(call) == call.uid || !call.FindPlayer(Target(call)))
    throw Refusal(CannotBeAsked, "no other player");
  return Target(call);
}

// A resident accepts at once, and has room for everybody.
bool IsHospitable(const Call& call, int64_t uid) {
  return call.lists.Find("samplePlayers", "uid", uid);
}

// Both sides are checked because a friendship takes a place in both lists. With a capacity of 30,
// 29 friends pass and 30 are refused. Anyone who is no resident must exist as a player, since the
// result of `FindPlayer` is used at once.
void CheckRoom(Call& call, int64_t other) {
  for (const auto& [uid, reason] : {std::pair(call.uid, OwnListFull), std::pair(other, OtherListFull)}) {
    if (!IsHospitable(call, uid) &&
        std::ssize(FriendsOf(call, uid)) >= call.FindPlayer(uid)->user.Number("friendCapacity"))
      throw Refusal(reason, "no room for another friend");
  }
}

// What was asked for, or is withdrawn or refused, has come about meanwhile.
void CheckStillStrangers(Call& call, int64_t other) {
  // One direction is enough, as friendships are made and cut in pairs.
  if (TieOf(call, call.uid, other) == Friend) throw Refusal(AlreadyFriends, "they are friends already");
}

// Overwrites whatever request lay between the two, in either direction, so no separate step has to
// clear it.
void MakeFriends(Call& call, int64_t other) {
  Bind(call, call.uid, other, Friend);
  Bind(call, other, call.uid, Friend);
}

// ---- Lists

// Empty for a player who has no tutor.
std::string FriendRecord(const Call& call, const PublicCard& card, bool isFavourite) {
  return card.helper ? Record({LentCardFields(call, card), LastLoginOf(call, card), isFavourite}) : "";
}

// Each side is a piece of SQL that ends the join condition and begins the WHERE clause. For
// "friend" the card is that of `other` in the player's own rows; for "receive" it is that of `uid`
// in the rows that point at the player. Both take the player's uid as first value and the kind as
// second.
void TellFriends(Call& call) {
  const std::string outgoing = "other WHERE ties.uid = ?", incoming = "ties.uid WHERE other = ?";
  for (const auto& [name, side, kind] :
       {std::tuple("friend", outgoing, Friend), std::tuple("request", outgoing, Asked),
        std::tuple("receive", incoming, Asked), std::tuple("blacklist", outgoing, Blocked)}) {
    Json& list = call.reply["data"][name] = Json::array();
    // The join leaves out ties to players without a public card, so a list can be shorter than the
    // count that `CheckRoom` uses.
    const std::string query =
        "SELECT card, favourite FROM ties JOIN publicCards ON publicCards.uid = " + side +
        " AND kind = ? ORDER BY ties.rowid";
    for (const Database::Row& row : call.database.Run(query, {call.uid, kind}))
      list.push_back(FriendRecord(call, ReadPublicCard(row[0]), row[1] == "1"));
  }
  call.ReplyUser();
}

void Search(Call& call) {
  const std::string& typed = call.parameters.Text("targetUid");
  // Checked before the text is converted: "12a" is no number and finds nobody. That, the player's
  // own uid and an unknown one are no errors; they give an empty record.
  const bool isNumber = typed.find_first_not_of("0123456789") == std::string::npos;
  const std::optional<PublicCard> found =
      isNumber && ToNumber(typed) != call.uid ? FindPublicCard(call, ToNumber(typed)) : std::nullopt;
  call.reply["data"]["searchUserData"] = found ? FriendRecord(call, *found, false) : "";
  call.ReplyUser();
}

// ---- Changes

void Request(Call& call) {
  const int64_t other = AnotherPlayer(call);
  CheckStillStrangers(call, other);
  const Tie own = TieOf(call, call.uid, other), theirs = TieOf(call, other, call.uid);
  if (own == Blocked || theirs == Blocked) throw Refusal(CannotBeAsked, "on a black list");
  // If the player has asked already, nothing changes and the reply is the usual one, so a repeated
  // request does no harm.
  if (own == Stranger) {
    CheckRoom(call, other);
    // When the other has asked too, both want it, and no second request is needed.
    if (theirs == Asked || IsHospitable(call, other))
      MakeFriends(call, other);
    else
      Bind(call, call.uid, other, Asked);
  }
  call.ReplyUser();
}

// An existing friendship counts as success, so accepting twice is harmless. Only a request that
// was withdrawn, or never made, is refused.
void Accept(Call& call) {
  const Tie theirs = TieOf(call, Target(call), call.uid);
  if (theirs == Asked) {
    CheckRoom(call, Target(call));
    MakeFriends(call, Target(call));
  } else if (theirs != Friend) {
    throw Refusal(RequestGone, "no such request");
  }
  call.ReplyUser();
}

// The player's own request, or the other's. One that is gone already needs no more.
void RejectRequest(Call& call) {
  CheckStillStrangers(call, Target(call));
  // One endpoint serves both to withdraw and to refuse, so both directions are cleared.
  CutBoth(call, Target(call), Asked);
  call.ReplyUser();
}

void RemoveFriend(Call& call) {
  CutBoth(call, Target(call), Friend);
  call.ReplyUser();
}

void ToggleFavourite(Call& call) {
  if (TieOf(call, call.uid, Target(call)) != Friend) throw Refusal(RequestGone, "no friend");
  // Turns 0 into 1 and 1 into 0 in the player's own row only. The other's list keeps its order,
  // and the row keeps its rowid.
  call.database.Run("UPDATE ties SET favourite = 1 - favourite WHERE uid = ? AND other = ?",
                    {call.uid, Target(call)});
  call.ReplyUser();
}

void Block(Call& call) {
  const int64_t other = AnotherPlayer(call);
  // Clears friendship and requests on both sides first. A block that the other has set is of
  // neither kind and so remains.
  for (const Tie kind : {Friend, Asked}) CutBoth(call, other, kind);
  Bind(call, call.uid, other, Blocked);
  call.ReplyUser();
}

// Lifts only the player's own block. The friendship that `Block` cut doesn't come back.
void Unblock(Call& call) {
  Cut(call, call.uid, Target(call), Blocked);
  call.ReplyUser();
}

// The greeter is the one who asks, so a new player finds the request among those received. Without
// a public card for the uid in the setting, nobody asks.
void Greet(Call& call, Player& player) {
  const int64_t greeter = call.settings.Number("friends.greeter");
  if (FindPublicCard(call, greeter)) Bind(call, greeter, player.uid, Asked);
}

using enum Account;

// The primary key is what lets `Bind` replace a tie, and the index serves the queries that look
// for `other` alone. The search takes its target as text because `Search` itself decides what is a
// number.
const AddFeature friendsFeature({
    .name = "friends",
    .endpoints =
        {
            {"friend/list", First, "", TellFriends},
            {"friend/search", Last, "targetUid:text", Search},
            {"friend/request", Last, "targetUid:id", Request},
            {"friend/accept", Last, "targetUid:id", Accept},
            {"friend/reject", Last, "targetUid:id", RejectRequest},
            {"friend/remove", Last, "targetUid:id", RemoveFriend},
            {"friend/favorite", Last, "targetUid:id", ToggleFavourite},
            {"friend/add_blacklist", Last, "targetUid:id", Block},
            {"friend/remove_blacklist", Last, "targetUid:id", Unblock},
        },
    .steps = {{1100,
               "CREATE TABLE ties (uid INTEGER, other INTEGER, kind INTEGER, favourite INTEGER,"
               " PRIMARY KEY (uid, other));"
               "CREATE INDEX tiesByOther ON ties (other)"}},
    .onNewPlayer = Greet,
});

}  // namespace

// Reads the rows without joining the public cards, so friends who have none are counted as well.
std::vector<int64_t> FriendsOf(Call& call, int64_t uid) {
  std::vector<int64_t> friends;
  for (const Database::Row& row : call.database.Run(
           "SELECT other FROM ties WHERE uid = ? AND kind = ? ORDER BY favourite DESC, rowid", {uid, Friend}))
    friends.push_back(ToNumber(row[0]));
  return friends;
}

// `value()` throws for a lender without a tutor, which is why `FriendRecord` tests for one first.
std::string LentCardFields(const Call& call, const PublicCard& lender) {
  const Tutor& tutor = lender.helper.value();
  const Fields& master = call.master.Get("tutors", "id", tutor.monsterId);
  return Record({lender.uid, lender.name, lender.level, tutor.monsterId, tutor.hp, tutor.atk, tutor.spd,
                 tutor.level, tutor.maxLevel, master.Text("element"), master.Text("rarity"),
                 master.Text("image"), ToNumber(tutor.activeSkillIds), tutor.passiveSkillIds,
                 tutor.skillLevel});
}

}  // namespace services
