/*
 * Works out who acts next by simulating waiting times. The runner with the least time left leads;
 * its time is taken off everybody who takes part, and it moves on to the next of its drawn waits.
 * Upcoming plays this on a copy, while Advance does it for real and draws one wait to refill the
 * queue. Start or Restore has to fill the race first.
 */
#include "battle/flow/turns/TurnRace.h"

#include <algorithm>
#include <cmath>

#include "battle/entry/BattleProgress.h"
#include "battle/flow/characters/Character.h"
#include "foundation/numbers/RandLib.h"

namespace GP {

namespace {

using Runner = TurnRace::Runner;

// The strict comparison gives ties to the earlier runner. Null if all are disabled or there are
// none.
Runner* Leader(std::vector<Runner>& runners) {
  Runner* leader = nullptr;
  for (Runner& runner : runners)
    if (!runner.disabled && (!leader || runner.timeLeft < leader->timeLeft)) leader = &runner;
  return leader;
}

// The leader's time passes for all, and it begins its next wait. Its last wait is then to be drawn.
void PassTurn(std::vector<Runner>& runners, Runner& leader) {
  // With times 1.0 and 2.5 and a next wait of 4.5, the leader goes to 4.5 and the other to 1.5, so
  // the other leads next. A negative time passes as 0, or it would lengthen everyone's wait.
  float passed = std::max(leader.timeLeft, 0.0f);
  for (Runner& runner : runners)
    if (!runner.disabled) runner.timeLeft -= passed;
  leader.timeLeft = leader.waits.front();
  std::shift_left(leader.waits.begin(), leader.waits.end(), 1);
}

void DrawWaits(Runner& runner) {
  for (float& wait : runner.waits) wait = TurnRace::DrawWait(runner.spd);
}

bool AllFinite(const std::vector<float>& times) {
  return std::ranges::all_of(times, [](float time) { return std::isfinite(time); });
}

}  // namespace

// A draw of 0 gives a distance of 1080: speed 70 waits 1080 / 270 + 0.5 = 4.5, speed 340 waits
// 2.5. The added 200 keeps speed 0 from dividing by zero, and the 0.5 is a wait no speed can
// remove.
float TurnRace::DrawWait(Long spd) {
  auto drawn = static_cast<float>(RandLib::Range(0, 100, RandLib::Sequence::ATB));
  Long distance = (drawn * 0.002f + 0.9f) * 1200.0f;
  return distance / (spd + 200) + 0.5f;
}

void TurnRace::Start(std::span<Character* const> characters) {
  _Enter(characters);
  _DrawAll();
  for (Runner& runner : _runners) runner.timeLeft = runner.waits.front();
}

bool TurnRace::Restore(std::span<Character* const> characters, const BattleProgress& progress) {
  size_t count = characters.size();
  auto isQueue = [](const std::vector<float>& waits) { return waits.size() == Ahead && AllFinite(waits); };
  // Everything is checked before _Enter clears the runners, so a refusal leaves the race
  // untouched. `startSpeeds` holds times left and `speedDatas` the waits, whatever their names
  // say.
  if (progress.startSpeeds.size() != count || !AllFinite(progress.startSpeeds) ||
      progress.speedDatas.size() != count || !std::ranges::all_of(progress.speedDatas, isQueue))
    return false;
  _Enter(characters);
  for (size_t i = 0; i < count; ++i) {
    _runners[i].timeLeft = progress.startSpeeds[i];
    std::ranges::copy(progress.speedDatas[i], _runners[i].waits.begin());
    // Saved speeds are optional; without a full set the characters' present ones stay.
    if (progress.characterChangeSpds.size() == count) _runners[i].spd = progress.characterChangeSpds[i];
  }
  return true;
}

void TurnRace::Save(BattleProgress& progress) const {
  progress.speedDatas.resize(_runners.size());
  progress.startSpeeds.resize(_runners.size());
  progress.characterChangeSpds.resize(_runners.size());
  for (size_t i = 0; i < _runners.size(); ++i) {
    progress.speedDatas[i].assign(_runners[i].waits.begin(), _runners[i].waits.end());
    progress.startSpeeds[i] = _runners[i].timeLeft;
    progress.characterChangeSpds[i] = _runners[i].character->spd();
  }
}

TurnRace::Turns TurnRace::Upcoming() const {
  Turns turns{};
  // Works on a copy, so looking ahead uses up nothing. Six waits suffice: even a lone runner needs
  // only its time left and five waits to fill six turns.
  std::vector<Runner> ahead = _runners;
  for (Character*& turn : turns) {
    Runner* leader = Leader(ahead);
    if (!leader) break;
    turn = leader->character;
    PassTurn(ahead, *leader);
  }
  return turns;
}

void TurnRace::Advance() {
  Runner* leader = Leader(_runners);
  if (!leader) return;
  PassTurn(_runners, *leader);
  leader->waits.back() = DrawWait(leader->spd);
}

bool TurnRace::SetDisabled(const Character* character, bool disabled) {
  Runner* runner = _Find(character);
  // The answer is true for anyone in the race, even if the flag was already set that way.
  if (runner) runner->disabled = disabled;
  return runner;
}

bool TurnRace::FollowSpeed(const Character* character) {
  Runner* runner = _Find(character);
  if (!runner || runner->spd == character->spd()) return false;
  runner->spd = character->spd();
  // Replaces all the drawn waits but not `timeLeft`, so the wait now running ends as planned.
  DrawWaits(*runner);
  return true;
}

bool TurnRace::PutPlayersFirst() {
  auto first = std::ranges::min_element(_runners, {}, &Runner::timeLeft);  // the fallen count too
  // Nothing to do if the race is empty or a player already has the least time. Otherwise all times
  // become 0, and the tie goes to whoever was entered first.
  if (first == _runners.end() || first->character->isPlayer) return false;
  for (Runner& runner : _runners) {
    runner.timeLeft = 0;
    _DrawAll();
  }
  return true;
}

void TurnRace::_Enter(std::span<Character* const> characters) {
  _runners.clear();
  for (Character* character : characters)
    _runners.push_back({character, character->isDead, character->spd()});
}

void TurnRace::_DrawAll() {
  for (Runner& runner : _runners) DrawWaits(runner);
}

Runner* TurnRace::_Find(const Character* character) {
  auto found = std::ranges::find(_runners, character, &Runner::character);
  return found == _runners.end() ? nullptr : &*found;
}

}  // namespace GP
