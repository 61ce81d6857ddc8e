/*
 * Passes a deed to the tallies of the missions and then to those of the bingo boards, and puts the
 * new progress into the reply if the caller did the deed himself. The command for tests takes the
 * same path.
 */
#include "missions/Deeds.h"

#include "missions/Missions.h"
#include "missions/Tally.h"

namespace services {
namespace {

// For tests: "2:12:3 4:0" counts three won battles with a combo of 12, and a login.
void Pretend(Call& call, int64_t uid, const std::string& deeds) {
  Player* player = call.FindPlayer(uid);
  if (!player) throw std::runtime_error("no player " + std::to_string(uid));
  for (const std::string& entry : Split(deeds, ' ')) {
    const std::vector<int64_t> parts = ToNumbers(entry, ':');
    // Without a third number the deed counts once, and with zero it counts not at all.
    for (int64_t times = parts.size() > 2 ? parts[2] : 1; times > 0; --times) {
      CountDeed(call, *player, static_cast<Deed>(parts.at(0)), parts.at(1));
    }
  }
}

const AddFeature deedsFeature({.name = "deeds", .commands = {{"deeds", Pretend}}});

}  // namespace

void CountDeed(Call& call, Player& player, Deed deed, int64_t value) {
  CountForMissions(call, player, deed, value);
  CountForBingo(call, player, deed, value);
  if (player.uid == call.uid) AddProgress(call, call.reply);
}

}  // namespace services
