/*
 * Leads into a battle and out of it again. A start runs in steps: preload, wait for the monsters
 * and the other resources, show the win condition if the floor has a challenge, then build the
 * battle and initialise it. What the steps share lies in `_start`, which is set during a start and
 * empty afterwards, while `isEnteredGP` takes over from the end of loading. An end state, an abort
 * and a failed step all go through `_ClearUp`, which frees what was loaded at once and lets go of
 * the battle itself a little later.
 */
#include "battle/flow/GPEnterLogic.h"

#include "app/LoadingController.h"
#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/flow/DirectToGP.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/data/GPData.h"
#include "battle/presentation/cameras/BackgroundCam.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/cutins/BannerFrame.h"
#include "battle/presentation/cutins/FeverCutInHandler.h"
#include "battle/presentation/cutins/WinConditionCutIn.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/input/InputHandler.h"
#include "battle/presentation/monsters/GPSpineMonsterHandler.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "battle/presentation/scenes/GPScene.h"
#include "battle/skills/core/SkillCache.h"
#include "data/stages/FloorData.h"
#include "engine/scene/Template.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "render2d/shading/GPMaterialHandler.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexManager.h"
#include "server/API.h"
#include "ui/DialogController.h"
#include "ui/icon/CardIconLongManager.h"

namespace GP {

using engine::Action;
using engine::Ref;

DESCRIBE(GPEnterLogic, engine::Component, {"cam3DRig", &GPEnterLogic::cam3DRig})

namespace {

// The second value is so long that the banner in effect waits for the player; the first lets it
// close by itself at the start.
constexpr float WinConditionTime = 2, UntilATap = 99999;
constexpr double ClearUpTime = 0.05;
constexpr int32_t TryAgain = 2;  // of the error texts
engine::Global<Ref<GPEnterLogic>> instance;

// A player's figure attacks and stands in two cut-ins, an enemy's fights and stands in one.
std::vector<int> MonstersOf(const GPData& data) {
  // Players with monsters 7 and 8 and one wave led by monster 9 give 7, 7, 7, 8, 8, 8, 9, 9: one
  // entry for each figure needed.
  std::vector<int> monsters;
  for (const GPPlayerData& player : data.playerDatas) monsters.insert(monsters.end(), 3, player.monsterID);
  // Just the first enemy of a wave counts here. A wave without one makes `at` throw, which ends
  // the start through `_Try`.
  for (const GPWaveData& wave : data.waveDatas)
    monsters.insert(monsters.end(), 2, wave.enemyData.at(0).monsterID);
  return monsters;
}

void ShowMenuBackground(bool isShown) {
  if (auto camera = BackgroundCam::instance()) isShown ? camera->SetActive() : camera->SetInactive();
}

void ShowWinCondition(WinConditionCutIn& banner, const GPData& data, Action<> endAction, float autoEndTime) {
  // Both callers check that there is a challenge, as `front` needs one. Further challenges are not
  // shown, though they may add rules to the battle.
  const FloorChallenge& challenge = *data.floorChallenges.front();
  banner.Init(std::make_unique<WinConditionText>(challenge.type, challenge.GetDetails()));
  banner.Display(std::move(endAction), autoEndTime);
}

}  // namespace

// Callbacks of the loading are bound to this object and not to the component, so an abort cancels
// them by dropping it, while the component lives on for the next battle.
struct GPEnterLogic::Start : engine::Owner {
  std::shared_ptr<GPData> gpData;
  std::shared_ptr<BattleProgress> progress;
  std::unique_ptr<GPScene> gpScene;
  bool isMonsterLoaded = false, isOtherResourcesLoaded = false;
  // The cameras are made here, set up once loading is done, and then shared with the battle.
  std::shared_ptr<Cam2DControl> cam2D = std::make_shared<Cam2DControl>();
  std::shared_ptr<Cam3DControl> cam3D = std::make_shared<Cam3DControl>();
  WinConditionCutIn winConditionCutin;
};

// Makes the object from its template on the first call, and again if the earlier one has gone.
Ref<GPEnterLogic> GPEnterLogic::GetInstance() {
  if (!*instance)
    *instance = CV::ResourceManager::GetInstance()
                    ->Load("GameplayLogic")
                    ->Make()
                    ->GetComponentBelow<GPEnterLogic>(true);
  return *instance;
}

GPMainLogic* GPEnterLogic::RunningBattle() {
  return *instance ? (*instance)->mainLogic.get() : nullptr;
}

// ---- The start

void GPEnterLogic::StartGame(GameEnterLogic* game, std::shared_ptr<BattleProgress> progress,
                             Action<GPEndState> funcCallWhenEndGame) {
  // Without data, `_Preload` builds it from `game`.
  StartGame(nullptr, game, std::move(progress), std::move(funcCallWhenEndGame));
}

void GPEnterLogic::StartGame(std::shared_ptr<GPData> gpData, GameEnterLogic* game,
                             std::shared_ptr<BattleProgress> progress,
                             Action<GPEndState> funcCallWhenEndGame) {
  // Two tests, because `_start` covers the loading and `isEnteredGP` the battle. A refused call
  // changes nothing, and its end action is dropped.
  if (isEnteredGP || _start) return GPErrorHandle::Log(GPErrorHandle::DoubleCalledGameStart, "");
  _game = game;
  _endAction = std::move(funcCallWhenEndGame);
  _start = std::make_shared<Start>();
  _start->gpData = std::move(gpData);
  _start->progress = std::move(progress);
  LoadingController::GetInstance()->AddLoadingTask(_start.get());  // ends with the start, if it is aborted

  Object()->SetActive(true);
  cam3DRig->SetActive(true);
  ShaderLib::Init();
  MatLib::Init();
  GPObjs::Create();
  SpineMonsterPosition::Load();
  InputHandler::ReturnToNormal();
  _Try(&GPEnterLogic::_Preload);
}

// Each step that begins from a callback needs its own call of this, since the `try` around the
// step before has been left by then.
void GPEnterLogic::_Try(void (GPEnterLogic::*step)()) {
  try {
    (this->*step)();
  } catch (...) {
    engine::ReportError(this);
    mainLogic = nullptr;  // half made, it can't take itself down
    // This clears up without calling the end action. The dialog does that once it is answered,
    // with a copy of the action, so that it doesn't depend on the member staying as it is.
    AbortGame();
    DialogController::APIError::ErrorDialog(
        API::GetErrorMessageWithErrorCode(TryAgain),
        Action<>([endAction = _endAction] { endAction(GPEndState::QuitGame); }));
  }
}

void GPEnterLogic::_Preload() {
  // A loading that finishes at once would run later steps inside the calls below, and these empty
  // `_start`. This copy keeps the object alive until the function returns.
  std::shared_ptr<Start> start = _start;
  if (!start->gpData) start->gpData = std::make_shared<GPData>(_game, *DirectToGP::isDirectToGP);
  SkillCacheHandler::GetInstance()->InitAndPreload(*start->gpData);
  ActiveSkillCutInHandler::GetInstance()->Preload();
  FeverCutInHandler::GetInstance()->Preload();
  TexManager::PreloadTexs({Tex::main::ARROW_CHAIN, Tex::Cutin::KILL});  // one of each atlas
  // These read pictures at once, which would hold up the first frame.
  BannerFrame::Preload();
  CardIconLongManager::GetInstance();
  GPEffectHandler::PreLoad();
  start->gpScene = GPScene::Create(start->gpData->sceneID);
  start->gpScene->Preload();

  // The battle begins after the later of the two.
  auto whenLoaded = [this, &start](bool Start::*isLoaded) {
    // If the monsters come first, their flag is set and nothing follows, as the other is still
    // false; the resources then set theirs and start the battle. A second report of the same
    // loading finds its flag already true and returns, so the battle isn't started twice.
    return Action<>(start.get(), [this, isLoaded] {
      if (std::exchange((*_start).*isLoaded, true)) return;
      if (_start->isMonsterLoaded && _start->isOtherResourcesLoaded) _Try(&GPEnterLogic::_StartGameAfterLoad);
    });
  };
  GPSpineMonsterHandler::GetInstance()->ReadyMonsters(MonstersOf(*start->gpData),
                                                      whenLoaded(&Start::isMonsterLoaded));
  auto resources = CV::ResourceManager::GetInstance();
  // Added before the preload starts, so that a completion within that call is not missed.
  resources->PreloadAllResourcesCompletedEvent.Add(whenLoaded(&Start::isOtherResourcesLoaded));
  resources->StartPreloadAllResources();
}

void GPEnterLogic::_StartGameAfterLoad() {
  LoadingController::GetInstance()->RemoveLoadingTask(_start.get());
  ShowMenuBackground(false);
  if (!*DirectToGP::isDirectToGP)
    if (auto heroCard = CV::ViewController::GetInstance()->GetView("HeroCardView"))
      CV::ViewController::GetInstance()->PopView(heroCard);
  // From here on an end state is accepted; before this, `FuncCallWhenEndGame` ignores it and only
  // `AbortGame` has an effect.
  isEnteredGP = true;
  // The 2D camera goes first, because the 3D one is given it.
  _start->cam2D->Init(Object(), SymbolicConstant::camWidthToHeight, true);
  _start->cam3D->Init(cam3DRig, 10, _start->cam2D.get(), 0, false);

  // Called directly, the next step is still covered by the `_Try` around this one. The banner's
  // action runs later and brings its own.
  if (_start->gpData->floorChallenges.empty()) return _StartGameAfterDisplayWinCondition();
  ShowWinCondition(_start->winConditionCutin, *_start->gpData,
                   {_start.get(), [this] { _Try(&GPEnterLogic::_StartGameAfterDisplayWinCondition); }},
                   WinConditionTime);
}

void GPEnterLogic::_StartGameAfterDisplayWinCondition() {
  // Moving it out ends the start: `_start` is empty from now on, and `isEnteredGP` alone keeps a
  // second start away.
  std::shared_ptr<Start> start = std::move(_start);
  engine::Destroy(start->winConditionCutin.myT);
  // Both classes take the same arguments. The scene is moved into the battle, so this can be
  // called just once for a start.
  auto make = [&]<class Battle>() -> std::shared_ptr<GPMainLogic> {
    return std::make_shared<Battle>(start->gpData, start->progress, start->cam2D, start->cam3D,
                                    Action<GPEndState>(this, &GPEnterLogic::FuncCallWhenEndGame),
                                    std::move(start->gpScene));
  };
  // A multiplayer game that goes on from a progress is run by the plain class.
  mainLogic = _IsMultiplay() && !start->progress ? make.operator()<MPGame::MPMainLogic>()
                                                 : make.operator()<GPMainLogic>();
  // Separate from the construction, so that `RunningBattle` already returns the battle while its
  // parts set themselves up.
  mainLogic->Init();
}

bool GPEnterLogic::_IsMultiplay() const {
  return _game && _game->isMultiplay();
}

Ref<engine::SceneObject> GPEnterLogic::PlayWinConditionCutin(Action<> endAction) {
  // Without a battle or a challenge the action is called at once, so that a caller waiting for the
  // banner goes on, and an empty object stands in for the banner.
  if (!mainLogic || mainLogic->gpData->floorChallenges.empty()) {
    GPErrorHandle::Log(GPErrorHandle::Misc, "Call PlayWinConditionCutin without any floorChallenges");
    endAction();
    return engine::SceneObject::Create("WinConditionCutIn");
  }
  if (_winConditionCutin) engine::Destroy(_winConditionCutin->myT);
  _winConditionCutin = std::make_shared<WinConditionCutIn>();
  ShowWinCondition(*_winConditionCutin, *mainLogic->gpData, std::move(endAction), UntilATap);
  return _winConditionCutin->myT;
}

// ---- The end

void GPEnterLogic::FuncCallWhenEndGame(GPEndState state) {
  // A second end state, or one that comes after an abort, stops here, as `_ClearUp` has reset the
  // flag.
  if (!isEnteredGP) return;
  if (_game) CV::ViewController::GetInstance()->ShowBackground();  // until the next screen comes
  _ClearUp([endAction = _endAction, state] { endAction(state); });
}

void GPEnterLogic::AbortGame() {
  // Either a start or a battle can be aborted; with neither there is nothing to clear up.
  if (!isEnteredGP && !_start) return;
  if (mainLogic) mainLogic->AbortGame();
  _ClearUp({});
}

void GPEnterLogic::_ClearUp(Action<> then) {
  // A report has dropped the entry's record by now.
  if (_IsMultiplay() || (mainLogic && mainLogic->isMultiplay)) MPGame::MPCore::GetInstance()->Reset();
  // Dropping it cancels the loading callbacks that are still due.
  _start = nullptr;
  _winConditionCutin = nullptr;
  GPSpineMonsterHandler::GetInstance()->Destroy();
  GPObjs::Destroy();
  engine::Resources::UnloadUnused();
  isEnteredGP = false;
  ShowMenuBackground(true);

  // The battle's memory stays until then: this call may have come out of it.
  auto finish = [this, ended = std::move(mainLogic), then = std::move(then)] {
    // A new start may have come during the delay and switched these objects on; they must then
    // stay on.
    if (!isEnteredGP && !_start) {
      Object()->SetActive(false);
      cam3DRig->SetActive(false);
    }
    then();
  };
  // `finish` owns the battle, so the battle lives at least until this call has been made.
  // `mainLogic` is empty already, and a new battle can take its place.
  UpdateControl::CallFuncAfter({this, std::move(finish)}, ClearUpTime);
}

}  // namespace GP
