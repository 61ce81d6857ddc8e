// Battles that the players of a room fight together. For the master one is a battle like any other; the
// others pay nothing, report nothing, and get spoils of their own with his victory.
#include <algorithm>

#include "battle/Battles.h"
#include "cards/Cards.h"
#include "core/Crypto.h"
#include "missions/Deeds.h"
#include "stages/Fragments.h"

namespace services {
namespace {

constexpr size_t fighters = 3;

// The last shared battle of which a player was a member.
struct SharedBattle {
  static constexpr const char* storedAs = "sharedBattle";

  std::string hash;
  std::optional<Victory> victory;  // none unless it has given him something
  STORED(hash, victory)
};

// What a master owes the others for his own battle, whatever battles he meets as a member before he has won
// it.
struct Debts {
  static constexpr const char* storedAs = "debtsOfMaster";

  std::string hash;
  std::map<int64_t, Spoils> followers;  // by uid
  STORED(hash, followers)
};

// What the room knows of a player's session. Only digests of sessions are stored, so his login has to leave
// it.
struct RelaySession {
  static constexpr const char* storedAs = "relaySession";

  std::string id;
  STORED(id)
};

void OnRequest(Call& call) {
  if (call.path != "user/login") return;
  call.player().Own<RelaySession>().id =
      Md5(call.parameters.Text("sessionId").substr(0, 8) + call.settings.Text("game.relay-session-text"));
}

struct SharedTeam {
  std::vector<int64_t> cardsOfMaster;
  TeamPower power;
};

// `playerInfo` is "uid,session|…" and `team` is "uid,card|…", both by slot. Whoever has a slot brings his
// hero, and for a further one a tutor.
SharedTeam CheckedTeam(Call& call, const std::set<int64_t>& room) {
  const std::vector<std::string> players = Split(call.parameters.Text("playerInfo"), '|'),
                                 cards = Split(call.parameters.Text("team"), '|');
  if (players.size() != fighters || cards.size() != fighters || ToNumber(players[0]) != call.uid)
    throw Refusal(cannotEnter, "that is no team of this master");
  SharedTeam team;
  std::map<int64_t, std::vector<int64_t>> brought;
  for (size_t slot = 0; slot < fighters; ++slot) {
    Player* owner =
        room.contains(ToNumber(players[slot])) ? call.FindPlayer(ToNumber(players[slot])) : nullptr;
    if (!owner || players[slot] != Record({owner->uid, owner->Own<RelaySession>().id}, ','))
      throw Refusal(cannotEnter, "a player is not in the room");
    const int64_t id = ToNumber(cards[slot].substr(cards[slot].find(',') + 1));
    std::vector<int64_t>& own = brought[owner->uid];
    const Card* card = owner->Own<Inventory>().FindMember(own.size(), id);
    if (!card || cards[slot] != Record({owner->uid, id}, ',') || (own.size() > 1 && own.back() == id))
      throw Refusal(cannotEnter, "a card is not its player's");
    own.push_back(id);
    team.power.Add(card->hp, card->atk, card->spd);
  }
  team.cardsOfMaster = brought[call.uid];
  return team;
}

// A room's team is weaker than one player's: it borrows no card, and has a second hero in a tutor's place.
// Returns its turns, or 0 where it has those of the floor.
int64_t MakeForRoom(const Call& call, Fields& floor) {
  const Fields* own = call.lists.Find("sharedFloors", "floor", floor.Text("id"));
  if (!own) return 0;
  floor.Set("factors", own->Text("factors"));
  for (const char* limit : {"battleTime", "maxTurns"}) floor.Set(limit, own->Text("turns"));
  return own->Number("turns");
}

void Enter(Call& call) {
  if (!call.IsRoomMaster()) throw Refusal(cannotEnter, "only a room's master begins its battle");
  const std::set<int64_t> room = call.RoomMates();
  const SharedTeam team = CheckedTeam(call, room);
  int64_t turnsOfRoom = 0;
  const Fields floor = EnterAskedFloor(call, team.cardsOfMaster, team.power,
                                       [&](Fields& asked) { turnsOfRoom = MakeForRoom(call, asked); });
  Battle& battle = *call.player().Own<Battles>().open;
  battle.turnsOfRoom = turnsOfRoom;
  const std::string hash = battle.hash;
  Debts& debts = call.player().Own<Debts>() = {hash, {}};
  for (const int64_t uid : room) {
    call.FindPlayer(uid)->Own<SharedBattle>() = {hash, {}};
    if (uid != call.uid) debts.followers[uid] = Spoils::Draw(call, floor);
  }
}

// He sees the team's score, but it is no record of his, and clears no floor for him.
Victory RewardFollower(Call& call, Player& follower, const Spoils& spoils, const Victory& ofMaster,
                       const Statistics& statistics) {
  Victory victory{{}, ofMaster.totalScore, false, GiveSpoils(call, follower, spoils), {}};
  victory.battle.spoils = spoils;
  if (const Fields* zone = call.master.Find("zones", "id", ofMaster.battle.zoneId)) {
    for (const Spoils::Box& box : spoils.waves) CountFragments(follower, *zone, box.rewards);
  }
  CountDeed(call, follower, Deed::WonBattle, statistics.bestCombo);
  return victory;
}

void ShareVictory(Call& call, const Victory& ofMaster, const Statistics& statistics) {
  Debts& debts = call.player().Own<Debts>();
  if (debts.hash != ofMaster.battle.hash) return;
  auto keep = [&](Player& member, const Victory& victory) {
    member.portfolio.Raise("multiplayCount", 1);
    // He may be in another room by now.
    if (member.Own<SharedBattle>().hash == debts.hash) member.Own<SharedBattle>().victory = victory;
  };
  keep(call.player(), ofMaster);
  const std::vector<int64_t> gone = ToNumbers(call.parameters.Text("disconnectedPlayer"), '|');
  for (const auto& [uid, spoils] : std::exchange(debts.followers, {})) {
    Player* follower = std::ranges::count(gone, uid) == 0 ? call.FindPlayer(uid) : nullptr;
    if (follower) keep(*follower, RewardFollower(call, *follower, spoils, ofMaster, statistics));
  }
}

void Complete(Call& call) {
  const Battles& battles = call.player().Own<Battles>();
  if (const auto statistics = WinBattle(call)) ShareVictory(call, *battles.lastVictory, *statistics);
  ReplyVictory(call, *battles.lastVictory);
}

void Update(Call& call) {
  const std::optional<Victory>& victory = call.player().Own<SharedBattle>().victory;
  ReplyVictory(call, victory.value_or(Victory{}));
  if (!victory) call.reply["data"].erase("rewardBoxes");
}

using enum Account;
constexpr const char* entry = "floorId:int zoneId:int playerInfo:text team:text";
constexpr const char* report =
    "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
    "battleStat:report";

const AddFeature sharedBattlesFeature({
    .name = "shared battles",
    .endpoints =
        {
            {"pvp/multiplay_enter", First, entry, Enter},
            {"dungeon/multiplay_enter", First, entry, Enter},
            {"pvp/multiplay_complete", First, report, Complete},
            {"dungeon/multiplay_complete", First, report, Complete},
            {"pvp/multiplay_update_hell", First,
             "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
             "battleStat:report bossRemainingHp:int",
             Complete},
            {"pvp/multiplay_update", First, "", Update},
            {"dungeon/multiplay_update", First, "", Update},
            {"pvp/multiplay_fail", First, "floorId:int floorHash:text", FailBattle},
            {"dungeon/multiplay_fail", First, "zoneId:int floorId:int floorHash:text", FailBattle},
            {"pvp/multiplay_retry", First, "floorId:int floorHash:text retryCount:int totalRounds:int",
             PayRetry},
            {"dungeon/multiplay_retry", First,
             "zoneId:int floorId:int floorHash:text retryCount:int totalRounds:int", PayRetry},
        },
    .onRequest = OnRequest,
});

}  // namespace
}  // namespace services
