/*
 * Writes a battle down touch by touch, and plays it again to see whether it still goes the same
 * way. Record lets the test player fight and notes the touches of a frame and the turns that began
 * in it; the constructor reads such a file back; Replay gives the touches to the frames of the
 * same number and compares the turns. Both get their turns from a TurnWatch, which calls
 * StateOfTurn whenever a turn starts. As most values are hashes, a difference tells which part of
 * the state has changed, but not how.
 */
#include "support/RecordedBattle.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/events/GPEventSystem.h"
#include "engine/input/Input.h"
#include "foundation/numbers/NumberText.h"
#include "support/BattlePlayer.h"

using namespace MPGame;

namespace {

// FNV-1a with 32 bits, written as eight hex digits. Without the cast to unsigned, bytes from 0x80
// on would give other hashes where char is signed.
std::string Hash(std::string_view bytes) {
  uint32_t hash = 2166136261U;
  for (char byte : bytes) hash = (hash ^ static_cast<uint8_t>(byte)) * 16777619U;
  char text[9];
  std::snprintf(text, sizeof text, "%08x", hash);
  return text;
}

// Notes the state of each turn as long as it lives.
struct TurnWatch : engine::Owner {
  explicit TurnWatch(const TestBattle& battle) {
    battle->eventSystem->startTurnEvent.Add(
        {this, [this](GP::Character*) { turns.push_back(StateOfTurn()); }}, this);
  }
  std::vector<TurnState> turns;
};

}  // namespace

// Needs a running battle, as the progress is read without a check.
TurnState StateOfTurn() {
  const BattleProgress& progress = *GameBattleLogic::GetInstance()->battleProgress();
  GameTurnMessage turn = progress.gameTurnMessage();
  // A writer for each group, so that a difference can be named by its group.
  ByteWriter characters, order, cursors;
  Wire wire(characters);
  CharacterData::Travel(wire, turn.characterData.characterData);
  for (int32_t turns : progress.skillCoolTime) characters.Write(turns);
  characters.Write(progress.enemyTurn);
  order.Write(turn.turn.index);
  for (float time : progress.startSpeeds) order.Write(time);
  for (const std::vector<float>& waits : progress.speedDatas)
    for (float wait : waits) order.Write(wait);
  for (int32_t cursor : turn.coreInfo.randomSeed) cursors.Write(cursor);
  const std::vector<uint8_t>& blocks = turn.additionalGPData.data;
  // Names and values are written to the file parted by spaces, so none may be empty or hold a
  // space.
  return {{"characters", Hash(characters.bytes)},
          {"order", Hash(order.bytes)},
          {"turnsLeft", std::to_string(progress.turn)},
          {"gauge", FloatText(progress.feverGage)},
          {"cursors", Hash(cursors.bytes)},
          {"bubbles", Hash(BubbleDetailMessage::ToArray(turn.bubbleDetail))},
          {"blocks", Hash(std::string(blocks.begin(), blocks.end()))}};
}

// The path is relative, so the tests have to run from the folder that holds `tests`. A missing
// folder throws.
std::vector<std::string> RecordedBattle::All() {
  std::vector<std::string> paths;
  for (const auto& entry : std::filesystem::directory_iterator("tests/battle/recordings"))
    if (entry.path().extension() == ".battle") paths.push_back(entry.path());
  // The order of a directory is unspecified; sorted, the recordings come in the same order
  // everywhere.
  std::ranges::sort(paths);
  return paths;
}

// A file with nothing but a description is enough to begin with: the touches and turns stay empty
// until Record has written them and the file is read anew.
RecordedBattle::RecordedBattle(std::string path) : _path(std::move(path)) {
  std::ifstream file(_path);
  std::string line;
  while (std::getline(file, line) && line != "**") _config += line + "\n";
  while (std::getline(file, line)) {
    std::istringstream words(line);
    std::string kind;
    // The last line read leaves its frame here, which is how long Replay goes on.
    words >> _lastFrame >> kind;
    if (kind == "turn") {
      TurnState& state = _turns.emplace_back();
      // The rest of the line is pairs: "40 turn turnsLeft 9 gauge 0.5" gives two entries.
      for (std::string name; words >> name;) words >> state[name];
    } else if (kind == "end") {
      words >> _endState;
    } else {
      Touch& touch = _touches.emplace_back(Touch{_lastFrame, kind, {}});
      words >> touch.place.x >> touch.place.y;
    }
  }
}

// Replaces the file, but not what this object has read from it; to replay the new battle,
// construct another.
void RecordedBattle::Record() {
  TestBattle battle(_config);
  TurnWatch watch(battle);
  std::ofstream file(_path);
  file << _config << "**\n";
  int frame = 0;
  size_t turnsWritten = 0;
  // Runs before a frame and so writes about the one before it. The first call has frame 0, when
  // none has run; the touches of the first frame get the number 1, where Replay starts counting.
  auto writeLastFrame = [&] {
    // A finger that rests has no word, since there is nothing to replay; the last two phases both
    // lift it.
    static constexpr const char* kinds[] = {"down", "move", nullptr, "up", "up"};  // by phase
    for (const engine::Touch& touch : engine::Input::Touches())
      if (kinds[touch.phase])
        file << frame << ' ' << kinds[touch.phase] << ' ' << touch.position.x << ' ' << touch.position.y
             << '\n';
    for (; turnsWritten < watch.turns.size(); ++turnsWritten) {
      file << frame << " turn";
      for (const auto& [name, value] : watch.turns[turnsWritten]) file << ' ' << name << ' ' << value;
      file << '\n';
    }
    ++frame;
  };
  // Nine digits bring a float back exactly; with fewer, a replayed touch could land beside the
  // recorded one.
  file.precision(9);
  battle.drive().beforeFrame = writeLastFrame;
  ASSERT_TRUE(BattlePlayer(battle.drive()).Plays());
  ASSERT_TRUE(battle.WaitsForEnd());
  file << frame << " end " << static_cast<int>(*battle.endState) << '\n';
}

testing::AssertionResult RecordedBattle::Replay(TestBattle& battle,
                                                const std::function<void()>& afterFrame) const {
  TurnWatch watch(battle);
  engine::ScriptedInput& finger = *battle.drive().input;
  auto touch = _touches.begin();
  size_t compared = 0;
  for (int frame = 1; frame <= _lastFrame && !battle.endState; ++frame) {
    // The touches are gone through once, so their frames must not descend in the file.
    for (; touch != _touches.end() && touch->frame == frame; ++touch) {
      if (touch->kind == "down") finger.Press(touch->place);
      if (touch->kind == "move") finger.Move(touch->place);
      if (touch->kind == "up") finger.Release(touch->place);
    }
    battle.drive().Frame();
    if (afterFrame) afterFrame();
    // Compared as soon as both sides have the turn, so that the first difference is the one
    // reported. A recorded name that the state lacks now reads as empty and so differs; a name
    // that is new in the state isn't compared.
    for (; compared < std::min(watch.turns.size(), _turns.size()); ++compared)
      for (const auto& [name, recorded] : _turns[compared])
        if (const std::string& value = watch.turns[compared][name]; value != recorded)
          return testing::AssertionFailure() << _path << ", turn " << compared + 1 << ", frame " << frame
                                             << ": " << name << " is " << value << ", but was " << recorded;
  }
  // The loop compares no further than the shorter of the two lists, so their lengths are checked
  // here.
  if (watch.turns.size() != _turns.size())
    return testing::AssertionFailure()
           << _path << ": " << watch.turns.size() << " turns, but were " << _turns.size();
  if (!battle.WaitsForEnd() || static_cast<int>(*battle.endState) != _endState)
    return testing::AssertionFailure() << _path << " has another end";
  return testing::AssertionSuccess();
}
