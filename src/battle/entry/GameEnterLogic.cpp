/*
 * Asks the server to let the player into a battle and turns its reply into the record that the
 * battle is built from. The kinds of entry share one path: the team and the flags are set, the
 * request goes out through AskServer or the API, and the reply is read inside _IsReadyAfter, which
 * refuses a record that makes no battle. Only then is the record stored, where that applies, and
 * the gameplay state started. A story floor is the exception, as it needs only the player's data
 * and the floor's hash. The zone and floor must be chosen before entering.
 */
#include "battle/entry/GameEnterLogic.h"

#include <algorithm>

#include "app/GameAnalytics.h"
#include "app/StoreDataController.h"
#include "app/state/GameStateController.h"
#include "data/player/HelperCardItem.h"
#include "data/records/RecordList.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/FloorData.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/storage/SealedRecord.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "frontend2/header/HeaderManager.h"
#include "growth/GrowthReplies.h"
#include "growth/GrowthStory.h"
#include "growth/run/GrowthController.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

using namespace Server::Json;
using Game::BattleType;
using State = IGameState::State;

namespace {

// Why the server refuses.
constexpr int32_t NoStamina = 174, NoChallenge = 706, CannotEnter = 802, ZoneIsClosed = 803,
                  FloorIsLocked = 804, NoTriesLeft = 810;

constexpr uint32_t PlaceOfRaisedHero = 4001;  // the card that stands for him in a challenge's team

engine::Action<> GoingTo(State state) {
  return [state] { CV::GameStateController::GetInstance()->RunState(state); };
}

// For these reasons the player goes back; after any other he can only try again.
void ShowRefusal(const BaseJson& reply, std::initializer_list<int32_t> finalReasons, State back) {
  // The lists differ between the kinds of entry, so the same subcode can send the player back in
  // one and offer him another try in another.
  if (std::ranges::find(finalReasons, reply.errorDetail.subcode) != finalReasons.end())
    LocalPlayer::ShowRefusal(reply, GoingTo(back));
  else
    DialogController::APIError::RetryDialog(API::GetCurrentRequest(), nullptr, 0);
}

// A copy, and an empty team if the player has none, so the requests have a team to send in either
// case.
UserTeam CurrentTeam() {
  std::shared_ptr<UserTeam> team = LocalPlayer::Profile().currentTeam();
  return team ? *team : UserTeam();
}

MPGame::RoomPtr Room() {
  return MPGame::MPLobbyLogic::GetInstance()->currentRoom();
}

// The old progress is removed before the new entry is saved, or a restart could join the new floor
// with the turns of an earlier battle. The flush comes last and covers both steps.
void StoreRecord() {
  StoreDataController::GetInstance()->ResetGameplayProgress();  // of an earlier battle
  StoreDataController::GetInstance()->SaveGameEnterData();
  StoreDataController::GetInstance()->Flush();
}

void StartBattle() {
  CV::GameStateController::GetInstance()->RunState(State::GameplayState);
}

}  // namespace

// ---- Entering

bool GameEnterLogic::CanEnterGameplay(std::shared_ptr<Common::Message>* failMessage) {
  return UserStageLogic::GetInstance()->CanEnterFloor(GetCurrentFloorInfo(), failMessage);
}

uint32_t GameEnterLogic::_ChooseTeam(std::shared_ptr<UserTeam> alterativeTeam) {
  // Undoes what an earlier battle in a room may have left. Somebody who plays alone counts as the
  // master, which CanRestoreStamina asks for.
  SetIsMultiplay(false);
  SetIsMaster(true);
  SetUserTeam(alterativeTeam ? std::move(alterativeTeam) : LocalPlayer::Profile().currentTeam());
  // A card that was chosen for an entry that failed mustn't come along unasked.
  const UserTeamLogic* teams = UserTeamLogic::GetInstance();
  uint32_t lender = teams->GetHelperUser() ? teams->GetHelperUser()->uid : UserTeam::UNUSE_HELPER_UID;
  // The lender and his card go together: a uid of 0 clears both, so no helper stays behind from
  // the last entry.
  SetHelperUser(lender ? teams->GetHelperUser() : nullptr);
  SetHelperTutor(lender ? teams->GetHelperTutor() : nullptr);
  return lender;
}

void GameEnterLogic::EnterGameplay(std::shared_ptr<UserTeam> alterativeTeam) {
  // Before the request, because it also settles the helper whose uid is sent below.
  uint32_t lender = _ChooseTeam(std::move(alterativeTeam));
  auto onReply = [this](const BattleEnterJson& reply) {
    if (reply.respond == 1) return _OnEntered(reply);
    ShowRefusal(reply, {NoStamina, CannotEnter, ZoneIsClosed, FloorIsLocked, NoTriesLeft},
                State::AdventureMainState);
  };
  auto enter = [&] {
    // A dungeon's request has no place for a lender; the other one names him.
    if (currentZoneType() == Game::ZoneType::Dungeon)
      API::DungeonEnter(currentFloorId(), currentZoneId(), CurrentTeam(), onReply);
    else
      API::PvpEnter(0, currentFloorId(), currentZoneId(), CurrentTeam(), lender, onReply);
  };
  AskServer(enter, GoingTo(State::AdventureMainState));
}

// Differs from EnterGameplay in that NoTriesLeft isn't final here and leads to the retry dialog,
// and in that the zone type doesn't choose the request.
void GameEnterLogic::EnterMainLineGameplay(std::shared_ptr<UserTeam> alterativeTeam) {
  uint32_t lender = _ChooseTeam(std::move(alterativeTeam));
  auto onReply = [this](const BattleEnterJson& reply) {
    if (reply.respond != 1)
      return ShowRefusal(reply, {NoStamina, CannotEnter, ZoneIsClosed, FloorIsLocked},
                         State::AdventureMainState);
    HeaderManager::Instance()->HideHeader();
    _OnEntered(reply);
  };
  AskServer([&] { API::MainLineEnter(currentFloorId(), currentZoneId(), CurrentTeam(), lender, onReply); },
            GoingTo(State::AdventureMainState));
}

void GameEnterLogic::EnterTutorial() {
  // Comes first, so that it can't undo the type and the team set after it. The type has to be set
  // by hand, since a reset of the data keeps the old one.
  Reset();
  SetBattleType(BattleType::Tutorial);
  _ChooseTeam(nullptr);
  API::TutorialEnter(CurrentTeam(), [this](const BattleEnterJson& reply) { _OnTutorialEntered(reply); });
}

void GameEnterLogic::EnterGrowthGameplay() {
  // Without a run there is nothing to fight for: it is logged, no request goes out and the state
  // stays as it is.
  if (!Growth::GrowthController::GetInstance()->IsGrowthProgressExist())
    return Watchdog::Log("Growth Progress does not exist !");
  UserTeamLogic::GetInstance()->RemoveHelperCard(true);  // who was chosen elsewhere doesn't come along
  SetBattleType(BattleType::Growth);
  SetIsMultiplay(false);
  SetIsMaster(true);
  // The team isn't chosen here as in the other entries; it comes with the challenge in the reply.
  auto onReply = [this](const GrowthBattleEnterJson& reply) { _OnChallengeEntered(reply); };
  AskServer([&] { API::GrowthGetChallenge(currentFloorId(), onReply); }, GoingTo(State::MyPageMainState));
}

// Its record isn't stored: there is no battle to resume.
void GameEnterLogic::EnterStoryFloor(engine::Action<> onEntered) {
  _ChooseTeam(nullptr);
  auto onReply = [this, onEntered = std::move(onEntered)](const BattleEnterJson& reply) {
    if (reply.respond != 1)
      return ShowRefusal(reply, {NoStamina, CannotEnter, ZoneIsClosed, FloorIsLocked},
                         State::AdventureMainState);
    // Attempt's result isn't tested here, unlike in _IsReadyAfter: neither the hash nor the story
    // depends on it.
    Attempt("player", [&] { LocalPlayer::Apply(reply.user); });
    _Data().floorHash = reply.data.floorHash;
    onEntered();
  };
  auto enter = [&] {
    // Names no lender, whoever _ChooseTeam has found.
    API::MainLineEnter(currentFloorId(), currentZoneId(), CurrentTeam(), UserTeam::UNUSE_HELPER_UID, onReply);
  };
  AskServer(enter, GoingTo(State::AdventureMainState));
}

// ---- With other players

void GameEnterLogic::EnterMultiplayGameplay() {
  constexpr double TimeToHear = 0.5;  // for the others
  SetIsMultiplay(true);
  SetIsMaster(true);
  // Told before the wait begins, so that the others have that time to hear of it.
  if (MPGame::RoomPtr room = Room()) room->UpdateLocalPlayerStatus(MPGame::PlayerStatus::WaitingFloorData);
  auto send = [this] {
    // This runs half a second later, when the room or the team may already be gone. Then nothing
    // is sent.
    if (!Room() || !GetUserTeam()) return;
    // Somebody may have gone meanwhile, and the server would miss him.
    if (!SetMultiplayTeam()->IsFull()) return MPGame::MPCore::GetInstance()->QuitIncompleteRoom();
    // Must come before the request, because playerInfo() builds its text from these identifiers.
    SetMultiplayPlayerIdentifier(CreateMultiplayPlayerIdentifier());
    const auto& enter =
        currentZoneType() == Game::ZoneType::Dungeon ? API::DungeonMultiplayEnter : API::PvpMultiplayEnter;
    auto onReply = [this](const BattleEnterJson& reply) { _OnEnteredTogether(reply); };
    AskServer(
        [&] { enter(currentFloorId(), currentZoneId(), _Data().playerInfo(), *GetUserTeam(), onReply); },
        GoingTo(State::AdventureMainState));  // he takes the room with him
  };
  UpdateControl::CallFuncAfter({this, send}, TimeToHear);
}

void GameEnterLogic::_OnEnteredTogether(const BattleEnterJson& reply) {
  if (reply.respond != 1) {
    const auto finalReasons = {NoStamina, CannotEnter, ZoneIsClosed, FloorIsLocked, NoTriesLeft};
    // Only a final refusal breaks up the room. After any other the request can be repeated, and
    // that needs the room and its players.
    if (std::ranges::count(finalReasons, reply.errorDetail.subcode) > 0)
      MPGame::MPLobbyLogic::GetInstance()->QuitRoom(true);
    return ShowRefusal(reply, finalReasons, State::AdventureMainState);
  }
  if (!_IsReadyAfter([&] { _TakeFloor(reply); })) return;
  StoreRecord();
  // Can be dereferenced because _IsReadyAfter has found the floor to be present.
  const FloorInfo& floor = *GetCurrentFloorInfo();
  GameAnalytics::GetInstance()->LogEventPvpEnter(true, floor.id, currentZoneId(), battleType(),
                                                 currentZoneType());
  SyncGameEnterDataToOther();
}

// The status changes first, then the data goes to the others, and only then does this player's own
// battle start. Without a room nothing happens, not even the start.
void GameEnterLogic::SyncGameEnterDataToOther() {
  if (!Room()) return;
  SetIsMultiplay(true);
  Room()->UpdateLocalPlayerStatus(MPGame::PlayerStatus::GettingFloorData);
  MPGame::MPCore::GetInstance()->SyncLobby_GameEnterData();
  StartBattle();
}

// ---- The replies

// Reads an accepted reply. If no battle can be made of it, the player goes back; at home the server returns
// what he has paid.
bool GameEnterLogic::_IsReadyAfter(const engine::Action<>& reading) {
  // The order matters: the reading fills the fields that IsComplete examines. A reply that reads
  // well but has a wave without enemies is refused here too.
  if (Attempt("battle", reading) && _Data().IsComplete()) return true;
  // Half of a reply may have been taken over by now, and it mustn't be left for the next entry.
  Reset();
  const API::Message invalid = API::GetErrorMessageInvalidData();
  // A running tutorial repeats its own step. Going to the home screen would leave it in the
  // middle.
  if (auto* tutorial = TutorialController::GetInstance(); tutorial->IsAnyRunning())
    tutorial->RetryStepAfter(invalid);
  else
    DialogController::APIError::ErrorDialog(invalid, GoingTo(State::MyPageMainState));
  return false;
}

void GameEnterLogic::_TakeFloor(const BattleEnterJson& reply) {
  LocalPlayer::Apply(reply.user);
  // In a room the power in this reply isn't taken over, and the totals stay as they were set
  // before.
  if (!isMultiplay()) SetTeamPower(reply.data.teamPower);
  SetCurrentFloorInfo(FloorInfo::FromJson(reply.data.floor));
  SetCurrentFloorData(FloorData::FromJson(reply.data));
  _Data().floorHash = reply.data.floorHash;
}

void GameEnterLogic::_OnEntered(const BattleEnterJson& reply) {
  auto read = [&] {
    _TakeFloor(reply);
    // Done within the reading, so that the boxes and the type are already part of the record when
    // StoreRecord writes it.
    SetRewardBoxes(reply.data.rewardBoxes.waves);
    // The floor decides the type, replacing one that an earlier battle has left.
    SetBattleType(GetCurrentFloorInfo()->floorType);
  };
  if (!_IsReadyAfter(read)) return;
  StoreRecord();
  GameAnalytics::GetInstance()->LogEventPvpEnter(false, GetCurrentFloorInfo()->id, currentZoneId(),
                                                 battleType(), currentZoneType());
  StartBattle();
}

void GameEnterLogic::_OnTutorialEntered(const BattleEnterJson& reply) {
  if (reply.respond != 1)
    return TutorialController::GetInstance()->RetryStepAfter(API::GetErrorMessageFromJson(reply));
  if (!_IsReadyAfter([&] { _TakeFloor(reply); })) return;
  // Only after the check, which guarantees that there is a floor. The record isn't stored, as
  // CanRestore rules a tutorial out anyway.
  GetCurrentFloorInfo()->SetStamina(0);
  StartBattle();
}

void GameEnterLogic::_OnChallengeEntered(const GrowthBattleEnterJson& reply) {
  if (reply.respond != 1) return ShowRefusal(reply, {NoChallenge}, State::MyPageMainState);
  auto read = [&] {
    auto challenge = GrowthChallengeInfo::FromJson(reply.data.challenge);
    SetCurrentFloorInfo(challenge);
    SetCurrentFloorData(FloorData::FromJson(reply.data));
    SetTeamPower(reply.data.teamPower);
    // Floor data can be missing at this point; IsComplete then refuses the record. It also refuses
    // challenges that hold a null.
    if (GetCurrentFloorData()) GetCurrentFloorData()->challenges = challenge->GetChallenges();
    // An empty hash keeps the hash of an earlier battle from being sent for this one.
    _Data().floorHash.clear();
    // The team arrives with a placeholder card, and the hero as raised so far takes its place. A
    // challenge without a team passes null on to SetUserTeam, and the check after the reading
    // turns it down.
    if (challenge->userTeam)
      challenge->userTeam->ReplaceCardWithUid(PlaceOfRaisedHero,
                                              Growth::GrowthController::GetInstance()->ConvertToHero());
    SetUserTeam(challenge->userTeam);
  };
  if (!_IsReadyAfter(read)) return;
  StoreRecord();
  StartBattle();
}

// ---- The record

const std::shared_ptr<GameEnterData>& GameEnterLogic::GetCurrentGameEnterData() {
  // Made on first use, so callers never get null, not even after stored bytes that couldn't be
  // read.
  if (!_gameEnterData) _gameEnterData = std::make_shared<GameEnterData>();
  return _gameEnterData;
}

void GameEnterLogic::SetTeamPower(std::string_view teamPower) {
  // Two sets of defaults: these are for fields that the text doesn't reach, the others are the
  // fallback for a field that is there but gives no number. An empty text gives 9999, 1, 1, 0,
  // 100, and "500,20" gives 500, 20, 1, 0, 100. Fields after the fifth are ignored.
  int32_t power[] = {9999, 1, 1, 0, 100};
  constexpr int32_t ofEmptyField[] = {999, 999, 999, 0, 0};
  Record fields(teamPower, ',');
  for (size_t i = 0; i < std::size(power) && !teamPower.empty() && fields.HasMore(); ++i)
    power[i] = MParser::ToInt(fields.Next(), ofEmptyField[i]);
  _Data().SetTeamParam(power[0], power[1], power[2], power[3], power[4]);
}

void GameEnterLogic::SetRewardBoxes(const std::vector<BattleRewardBox>& waves) {
  // One icon for each wave, in the same order, since GameEnterData looks them up by the wave's
  // number. An icon that gives no number becomes -1, which means no box.
  std::vector<int32_t> icons(waves.size());
  std::ranges::transform(waves, icons.begin(),
                         [](const BattleRewardBox& box) { return MParser::ToInt(box.icon, -1); });
  _Data().SetRewardBoxIcons(std::move(icons));
}

void GameEnterLogic::SetLastScenarioFloorInfo(std::shared_ptr<FloorInfo> info) {
  // Logged before the move, which leaves `info` empty.
  Debug::Log("The floor with a story after its battle: " + (info ? std::to_string(info->id) : "none"));
  _lastScenarioFloorInfo = std::move(info);
}

bool GameEnterLogic::CanRestore() {
  return battleType() != BattleType::Growth && battleType() != BattleType::Tutorial && !isMultiplay();
}

bool GameEnterLogic::CanRestoreStamina() {
  // Stamina can be given back only to the one who entered, for a battle the server has named with
  // a hash, and only until its first wave starts. After that it counts as spent.
  return battleType() != BattleType::Growth && !currentFloorHash().empty() && isMaster() && !isEntered();
}

std::string GameEnterLogic::SerializeGameEnterData() {
  // A guest in a room stores nothing. Outside a room the master flag isn't asked for.
  return isMultiplay() && !isMaster() ? "" : SealedRecord::Write(_Data());
}

bool GameEnterLogic::DeserializeGameEnterData(std::string_view bytes) {
  _gameEnterData = SealedRecord::Read<GameEnterData>(bytes);
  // Bytes that read well can still hold too little for a battle, such as a floor without a team,
  // so they have to pass the same check as a reply from the server.
  if (_gameEnterData && !_gameEnterData->IsComplete()) Reset();
  return _gameEnterData != nullptr;
}
