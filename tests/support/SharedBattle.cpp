/*
 * Lets one guest of a party enter a shared battle, play it and record its state for a later
 * comparison. The guests pass room passwords from seat to seat, then the master starts the battle
 * and a hook before each frame notices that it exists. From then on battle events drive the turn
 * count and the notes, which the destructor hands to the party for WasEqual to read. The same
 * frame hook, together with the room observer, switches link faults on and off, so both depend on
 * frames running while the object lives.
 */
#include "support/SharedBattle.h"

#include <sstream>

#include "battle/entry/GameEnterLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/flow/turns/WaveLogic.h"
#include "data/stages/StageController.h"
#include "foundation/numbers/RandLib.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/StageEntry.h"
#include "support/TopDialog.h"

using namespace MPGame;
using testing::AssertionResult;

namespace {

RoomPtr Room() {
  return MPLobbyLogic::GetInstance()->currentRoom();
}

// Throws on an unknown id instead of returning null, so callers can use the result unchecked.
std::shared_ptr<FloorInfo> FindFloor(int32_t id) {
  for (const auto& zone : StageController::GetInstance()->GetZoneList())
    for (const auto& floor : zone->GetFloors())
      if (floor->id == id) return floor;
  throw std::runtime_error("no floor " + std::to_string(id));
}

void WriteRecords(std::ostream& text, const std::vector<GP::SyncData>& records) {
  for (const GP::SyncData& record : records) {
    text << " [";
    // The cast to int matters: a uint8_t would go into the stream as a character, not as a number.
    for (uint8_t value : record.ForSerializeBoolList()) text << int{value} << ' ';
    for (int32_t value : record.ForSerializeIntList()) text << value << ' ';
    for (float value : record.ForSerializeFloatList()) text << value << ' ';
    for (Long value : record.ForSerializeLongList()) text << value.ToString() << ' ';
    text << ']';
  }
}

// A line for each value. Where bubbles lie is left out: they drift by each device's own frames.
std::string StateOf(GP::GPMainLogic& battle, const std::string& moment) {
  std::ostringstream text;
  // Begins a new line with the moment and the name, and returns the stream so that the values can
  // follow. WasEqual compares such lines, so a difference shows its turn and its value.
  auto line = [&](const std::string& name) -> std::ostream& {
    return text << '\n' << moment << ", " << name << ':';
  };
  for (int number = 0; const GP::CharacterSyncData& character : GP::SyncDatas(&battle).characterData) {
    line("character " + std::to_string(number++)) << " HP " << character.hp << " MP " << character.mp;
    for (const auto* records :
         {&character.passiveSkillData, &character.activeSkillData, &character.statusData})
      WriteRecords(text, *records);
  }
  line("cool-downs");
  for (const GP::Player* player : battle.playerTeam->players())
    text << ' ' << player->currentCDRemain().ToString();
  line("order");
  for (const GP::TurnRace::Runner& runner : battle.aTBHandler->race().runners())
    text << ' ' << runner.timeLeft;
  // An entry of the upcoming order can be null and is written as -1.
  line("bar");
  for (const GP::Character* next : battle.aTBHandler->race().Upcoming())
    text << ' ' << (next ? next->atbIndex() : -1);
  line("turns left") << ' ' << battle.timeHandler->secondLeft();
  line("gauge") << ' ' << GP::PlayerEatBubbleHandler_JP::Current()->GetFeverGage();
  // The position of the BubblePos sequence is blanked, because it may differ between devices like
  // the bubbles themselves. The cursors of the other sequences have to agree.
  RandLib::Seeds cursors = RandLib::GetSeeds();
  cursors[static_cast<size_t>(RandLib::Sequence::BubblePos)] = 0;
  line("cursors");
  for (int32_t cursor : cursors) text << ' ' << cursor;
  line("bubbles");
  for (const GP::Bubble* bubble : battle.bubbleHandler->activeBubbles)
    text << ' ' << bubble->id << '/' << static_cast<int>(bubble->bubbleType) << '/' << bubble->element;
  line("blocks");
  for (uint8_t hp : battle.obstacleHandeler->GetSaveData()) text << ' ' << int{hp};
  return text.str();
}

}  // namespace

SharedBattle::SharedBattle(Guest& me) : fighter(me.GetDrive()), _me(me) {
  MPCore::GetInstance();  // it hears first
  MPLobbyLogic::GetInstance()->AddRoomObserver(this);
  me.eachFrame = [this] { _BeforeFrame(); };
}

SharedBattle::~SharedBattle() {
  // The hook holds this object's address, so it must be gone before the object is.
  _me.eachFrame = nullptr;
  _me.Tells("states" + std::to_string(_me.seat), _notes);
}

GP::GPMainLogic* SharedBattle::Get() {
  return GP::GPEnterLogic::RunningBattle();
}

// ---- The way in

void SharedBattle::MeetsInRoom(int32_t floorId) {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  auto fail = [](ErrorCode) { ADD_FAILURE() << "he finds no room"; };
  AdventureState::save_option->reset();
  // The seats enter one after another. Seat 0 creates the room and tells its password as "room
  // with 1"; seat 1 hears that, joins, and tells "room with 2" for seat 2. A password is passed on
  // only once its sender is in the room himself.
  if (_me.seat == 0) {
    StageEntry::Choose(FindFloor(floorId), "DailyStageView");
    AdventureState::Restore();  // as if he had chosen it on that screen
    entry->CreateRoom({}, fail);
  } else {
    entry->JoinRoomWithCode(_me.Hears("room with " + std::to_string(_me.seat)), {}, fail);
  }
  if (!_me.GetDrive().WaitFor(&Room)) throw std::runtime_error("he doesn't get into the room");
  Room()->GetLocalPlayer()->SetIsReady();
  _me.Tells("room with " + std::to_string(_me.seat + 1), entry->roomPassword());
  // A full room isn't enough: the lowest status among the players must have left NotReady as well.
  _me.GetDrive().WaitFor([&] {
    return Room()->playerCount() == _me.players &&
           Room()->GetLowestStatusOfPlayers() != PlayerStatus::NotReady;
  });
}

void SharedBattle::Departs() {
  // The other seats do nothing here. They learn of the departure when a battle appears, which
  // Starts waits for.
  if (_me.seat != 0) return;
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  EXPECT_TRUE(entry->CanStartMultiplayGame());
  entry->SetMultiplayTeam();
  entry->SetMultiplayPlayerIdentifier(entry->CreateMultiplayPlayerIdentifier());
  entry->EnterMultiplayGameplay();
}

void SharedBattle::Starts() {
  Departs();
  // The frame hook sets this flag, so the wait ends after _Watch has added its listeners and run
  // the rig.
  if (!_me.GetDrive().WaitFor([this] { return _isWatching; }, 60))
    throw std::runtime_error("no battle begins\n" + TopDialog::Text());
}

void SharedBattle::Enters(int32_t floorId) {
  MeetsInRoom(floorId);
  Starts();
}

// ---- The battle

void SharedBattle::_BeforeFrame() {
  // The exchange is reached only when a battle exists, and it lets _Watch run once per
  // SharedBattle. A second battle under the same object would not be watched.
  if (Get() && !std::exchange(_isWatching, true)) _Watch(*Get());
  // Zero means that no end is set. When the time is up, the lasting fault returns, and Suffers
  // sets the end back to zero, so this happens once.
  if (_faultEnds != 0 && _me.Now() >= _faultEnds) Suffers(_lastingFault);
  // An empty status means that the awaited announcement has come. The function is taken out before
  // it is called, so that it runs once and may arm another.
  if (_nextFault && !_statusBeforeFault) std::exchange(_nextFault, nullptr)();
}

void SharedBattle::_Watch(GP::GPMainLogic& battle) {
  constexpr EventPriority First{1000}, Last{-1000};
  GP::GPEventSystem& events = *battle.eventSystem;
  auto onTurn = [this](GP::Player*) {
    ++turn;
    if (eachTurn) eachTurn();
  };
  // The listener ignores its argument, so one lambda serves the events of players and of enemies.
  auto noting = [this](const char* moment) { return [this, moment](const auto*) { _Note(moment); }; };
  events.playerStartTurnEvent.Add({this, onTurn}, this, First);
  events.playerStartTurnBeforeSpawnBubbleEvent.Add({this, noting("start")}, this, Last);
  events.playerEndTurnEvent.Add({this, noting("end")}, this, Last);
  events.enemyEndTurnEvent.Add({this, noting("end")}, this, Last);
  if (rig) rig(battle);
}

// An enemy falls on the master alone, and the others hear of it only by the record.
void SharedBattle::_Note(const std::string& moment) {
  // The wait begins even if the state isn't noted below, so the time is also measured when an
  // enemy has fallen.
  _waitsSince = _me.Now();
  auto hasFallen = [](const GP::Enemy* enemy) { return enemy->currentHP() <= 0; };
  if (std::ranges::any_of(Get()->enemyTeam->enemies(), hasFallen)) return;
  // The turn is counted from one: with secondPassed at 4 the note says "turn 5".
  _notes += StateOf(*Get(), moment + " of turn " + std::to_string(Get()->timeHandler->secondPassed + 1));
}

AssertionResult SharedBattle::WasEqual(const Party& party, const std::vector<int>& seats) {
  const std::string first = party.Note("states" + std::to_string(seats.at(0)));
  if (first.empty()) return testing::AssertionFailure() << "no turn was played";
  for (int seat : seats) {
    std::istringstream expected(first), found(party.Note("states" + std::to_string(seat)));
    // Goes on while either text has lines. If one guest played fewer turns, his missing lines read
    // as empty and differ from the other's.
    while (expected || found) {
      std::string one, other;
      std::getline(expected, one);
      std::getline(found, other);
      if (one != other)
        return testing::AssertionFailure()
               << "\nguest " << seats[0] << ": " << one << "\nguest " << seat << ": " << other;
    }
  }
  return testing::AssertionSuccess();
}

void SharedBattle::Tames(GP::GPMainLogic& battle, int waves, int layout) {
  // Leaves as many waves as asked for: of three waves with one wanted, the count is restored to 2.
  battle.waveLogic->RestoreCurrentWave(battle.waveLogic->totalWave() - waves);
  std::ranges::fill(battle.gpData->newObstacleID, layout);
  for (GP::GPWaveData& wave : battle.gpData->waveDatas) {
    // Keeps the first enemy of the wave. An empty wave would get a default one.
    wave.enemyData.resize(1);
    wave.enemyData[0].hp = wave.enemyData[0].remainHp = 1'000'000;
    wave.enemyData[0].atk = 10;
  }
}

void SharedBattle::Weakens() {
  for (GP::Enemy* enemy : Get()->enemyTeam->enemies()) enemy->ModifyCurrentHP(1);
}

void SharedBattle::Fells() {
  for (GP::Player* player : Get()->playerTeam->players()) {
    // The lock comes before the HP drop to 0, so that healing can't lift them again. Nothing here
    // releases it.
    player->healLock.Lock(Get());
    player->ModifyCurrentHP(0);
  }
}

int32_t SharedBattle::endedTurns() const {
  return Get()->timeHandler->secondPassed;
}

// The seats share the players in rotation: with two guests, players 0 and 2 belong to seat 0, and
// 1 and 3 to seat 1. The result is -1 while nobody acts, but a battle must be running.
int SharedBattle::ActingSeat() const {
  return Get()->playerTeam->currentPlayer ? Get()->playerTeam->currentPlayer->index() % _me.players : -1;
}

AssertionResult SharedBattle::PlaysUntil(const std::function<bool()>& isFarEnough) {
  return fighter.PlaysUntil(isFarEnough);
}

void SharedBattle::Confirms(const std::string& text) {
  auto isShown = [&] { return TopDialog::Text().find(text) != std::string::npos; };
  // A failure leaves only this method, so the calling test goes on unless it checks for it.
  ASSERT_TRUE(_me.GetDrive().WaitFor(isShown, 60)) << "no dialog says " << text << "\n" << TopDialog::Text();
  _me.Waits(0.6);
  TopDialog::Press(_me.GetDrive(), "LABEL_OK");
  _me.Waits(0.6);
}

// ---- His link

void SharedBattle::Suffers(const std::string& fault, double seconds) {
  // The default of 1e9 seconds marks a lasting fault, which is remembered. After
  // Suffers("delay:200"), a call of Suffers("stall", 5) stalls the link for five seconds and then
  // brings the delay back.
  const bool lasts = seconds >= 1e9;
  if (lasts) _lastingFault = fault;
  _faultEnds = lasts ? 0 : _me.Now() + seconds;
  _me.SetLink(fault);
}

void SharedBattle::SuffersAfter(PlayerGameStatus status, const std::string& fault, double seconds) {
  // Only arms the fault. OnPlayerGameStatusChanged clears the status when it is announced, and the
  // next _BeforeFrame then runs the function. A second call before that replaces the first.
  _statusBeforeFault = status;
  _nextFault = [this, fault, seconds] { Suffers(fault, seconds); };
}

void SharedBattle::OnPlayerGameStatusChanged(const RoomPtr&, const PlayerPtr& player) {
  if (!player->isLocal()) return;
  // Unless somebody falls, nothing happens between the end of an action and that of its turn.
  const bool goesOn = player->gameStatus() == PlayerGameStatus::StartTurn ||
                      player->gameStatus() == PlayerGameStatus::EndTurn;
  // Taking the start out of the optional counts each wait once. A note at 10.0 s and the next step
  // at 10.4 s add 0.4.
  if (goesOn && _waitsSince) secondsWaited += _me.Now() - *std::exchange(_waitsSince, std::nullopt);
  if (!_statusBeforeFault) return;
  // Waits have odd numbers, and the master's can end within the call that announces it.
  const int awaited = static_cast<int>(*_statusBeforeFault), now = static_cast<int>(player->gameStatus());
  // If 3 is awaited, 4 counts too, since 3 may already have passed; if 4 is awaited, only 4 does.
  if (now == awaited || (awaited % 2 == 1 && now == awaited + 1)) _statusBeforeFault.reset();
}
