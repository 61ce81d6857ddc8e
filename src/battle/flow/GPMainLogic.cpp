/*
 * Builds one battle, sets it going and takes it down. The constructor creates the parts, and
 * `Init` connects them in a fixed order before it either restores a stored turn or starts afresh;
 * in a local battle the entrance animation then leads to the first wave. Meanwhile a registry
 * records which values, locks and events have been added to, so that the teardown can reset them.
 * `Destroy` first resets and disables, then destroys the parts, and finally ends the battle's
 * identity, while the memory stays until the owner lets go.
 */
#include "battle/flow/GPMainLogic.h"

#include "app/StoreDataController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/field/FloorAttributes.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/FloatingNumbers.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/room/AudioHandler.h"
#include "battle/hud/room/EmojiHandler.h"
#include "battle/presentation/animators/GPAnimatorController.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/cameras/PlayerIconRenderTexHander.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/cutins/FeverCutInHandler.h"
#include "battle/presentation/cutins/GameOverCutIn.h"
#include "battle/presentation/cutins/PassiveSkillCutinHandler.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/scenes/GPScene.h"
#include "battle/presentation/texts/ComboText.h"
#include "battle/presentation/texts/TimerTextAnim.h"
#include "data/cards/CatcherData.h"
#include "data/game/GameConst.h"
#include "data/stages/FloorData.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/objects/GPObjs.h"
#include "tutorial/GPTutorialProxy.h"

namespace GP {

using engine::Action;
using std::make_unique;

// Any play type not named here gets the base handler.
static PlayerEatBubbleHandler* ChosenPlayStyle() {
  switch (GameConfig::GamePlayType()) {
    case GameConfig::CircleGP_JP:
      return PlayerEatBubbleHandler_Circle::GetInstance();
    case GameConfig::CircleGP_KX:
      return PlayerEatBubbleHandler_CircleKX::GetInstance();
    case GameConfig::NormalJP:
      return PlayerEatBubbleHandler_JP::GetInstance();
    default:
      return PlayerEatBubbleHandler::GetInstance();
  }
}

// The parts receive `this` while the battle is still incomplete; work that needs the other parts
// belongs in `Init`.
GPMainLogic::GPMainLogic(std::shared_ptr<GPData> data, std::shared_ptr<BattleProgress> progress,
                         std::shared_ptr<Cam2DControl> camera2D, std::shared_ptr<Cam3DControl> camera3D,
                         Action<GPEndState> endGameFunc, std::unique_ptr<GPScene> scene)
    : gpData(std::move(data)),
      cam2D(std::move(camera2D)),
      cam3D(std::move(camera3D)),
      gpScene(std::move(scene)),
      _progress(std::move(progress)),
      _endGameFunc(std::move(endGameFunc)) {
  // With three waves, a stored wave of 0 to 2 is resumed, while -1 or 3 is not and leads to
  // `_StartNewBattle`. The member `gpData` is read because the parameter has been moved from.
  isRestored = _progress && _progress->isProgressExist() && _progress->currentWave >= 0 &&
               _progress->currentWave < std::ssize(gpData->waveDatas);
  // The cameras were made before the battle, so they learn only now where to register their
  // modifiers.
  for (CamControl* camera : std::initializer_list<CamControl*>{cam2D.get(), cam3D.get()})
    camera->InitManagedValue({this, &GPMainLogic::AddSkillComp}, {this, &GPMainLogic::RemoveSkillComp});

  eventSystem = make_unique<GPEventSystem>(_addedSC);
  mainUI = make_unique<MainUI>();
  effectHandler = make_unique<GPEffectHandler>();
  timeHandler = make_unique<GPTimeHandler>();
  timeHandler->SetInititalTime(gpData->gpTime);
  playerTeam = make_unique<PlayerTeam>(this, gpData->playerDatas);
  enemyTeam = make_unique<EnemyTeam>(this);
  waveLogic = make_unique<WaveLogic>(this, gpData->waveDatas);
  aTBHandler = make_unique<ATBHandler>();
  bubbleHandler = make_unique<BubbleHandler>();
  emojiHandler = make_unique<EmojiHandler>();
  audioHandler = make_unique<AudioHandler>();
  floorAttributes = make_unique<FloorAttributes>();
  playerIconsAnim = make_unique<GPAnimatorController>();
  comboTextAnim = make_unique<ComboTextAnim>();
  if (GameConfig::GamePlayType() == GameConfig::CircleGP_JP)
    skillPercentTextAnim = make_unique<SkillPercentTextAnim>();
  timerTextAnim = make_unique<TimerTextAnim>();
  obstacleHandeler = make_unique<ObstacleHandler>();
  // Needs `floorAttributes`, and must come before `Init`, which initialises the rules together.
  _AddFloorRules();
}

GPMainLogic::~GPMainLogic() {
  // This matters for a battle dropped without `Destroy`, such as one whose `Init` has thrown.
  EndIdentity();  // the parts that go now have nobody to tell
}

// Survival and combo challenges become rules that run in the battle. Other types add none here and
// are skipped.
void GPMainLogic::_AddFloorRules() {
  for (const auto& challenge : gpData->floorChallenges) {
    std::unique_ptr<FloorAttribute> rule;
    if (challenge->type == Game::BattleChallengeType::SURVIVAL) rule = make_unique<FA_TimeUntilWin>();
    if (challenge->type == Game::BattleChallengeType::COMBO) rule = make_unique<FA_Combo>();
    if (!rule) continue;
    rule->PreInit(this);
    rule->SetParam(challenge->GetValues());
    floorAttributes->Add(std::move(rule));
  }
}

// ---- The start. Later steps read what earlier ones have set up.

void GPMainLogic::Init() {
  PlayerEatBubbleHandler* playStyle = ChosenPlayStyle();  // before anybody else asks for the one instance
  // Comes before the parts are set up, so that whatever they draw already uses the new seed.
  BattleRandom::Seed();
  _InitCutIns();
  effectHandler->Init();
  bubbleHandler->Init(this);
  mainUI->Init(this);
  timeHandler->Init(this);
  playerTeam->Init();
  // Relies on at least one player. The first one may have no catcher, and the level is then left
  // alone.
  if (const CatcherData* catcher = playerTeam->players().front()->GetCatcher())
    mainUI->SetCatcherLevel(catcher->level);  // until a turn begins
  gpScene->Init(this);
  // The lock is held under this battle as its key. `StartFirstWave` lifts it, and so does
  // `Destroy` for a battle that ends earlier.
  CamControl::DisableAllInput(this);
  aTBHandler->Init(this);
  emojiHandler->Init(this);
  audioHandler->Init(this);
  floorAttributes->Init();
  playerIconsAnim->Init(this);
  // Follows the `Init` of `playerIconsAnim`, which hands out the icons' animations. The figures
  // stay hidden until the entrance shows them.
  for (Player* player : playerTeam->players()) {
    player->SetAnimGO(playerIconsAnim->GetPlayerIconAnim(player->index()));
    player->myT->SetActive(false);
  }
  comboTextAnim->Init(this, GPObjs::myT());
  if (skillPercentTextAnim) skillPercentTextAnim->Init(this, GPObjs::myT());
  timerTextAnim->Init(this, GPObjs::myT());
  playStyle->Init(this);
  if (auto* timedStyle = PlayerEatBubbleHandler_JP::Current()) timedStyle->SetFeverGage(0);
  Enable();

  if (isRestored)
    _Restore();
  else
    _StartNewBattle();
  // Read after both branches, since a new battle is announced to the keeper only in
  // `_StartNewBattle`. The hash goes into the keeper's progress, not into `_progress`.
  GameBattleLogic::GetInstance()->battleProgress()->SetObstacleHash(obstacleHandeler->GetHash());
}

// Suppose there are four slots, players in 0 and 2 with monsters 11 and 12, and waves led by 21
// and 22. The fever cut-ins get 11, 0, 12, 0 and the skill cut-ins get 11, 0, 12, 0, 21, 22. An
// empty slot keeps its 0, so that a player's index still finds the right entry.
void GPMainLogic::_InitCutIns() {
  std::vector<int> monsters(PlayerSlots);  // by slot, and then by wave
  for (const GPPlayerData& player : gpData->playerDatas)
    monsters.at(static_cast<size_t>(player.index)) = player.monsterID;
  PassiveSkillCutinHandler::GetInstance()->Init();
  PlayerIconRenderTexHander::Init(gpData->playerDatas);
  // Must stay ahead of the loop below, which appends the enemies to the same list.
  FeverCutInHandler::GetInstance()->Init(monsters);
  for (const GPWaveData& wave : gpData->waveDatas) monsters.push_back(wave.enemyData.at(0).monsterID);
  ActiveSkillCutInHandler::GetInstance()->Init(monsters);
}

void GPMainLogic::Enable() {
  playerTeam->Enable();
}

void GPMainLogic::_StartNewBattle() {
  auto keeper = GameBattleLogic::GetInstance();
  // A progress can be present here although it holds no turn to resume; the keeper is then told of
  // a restore and not of a new game.
  if (_progress)
    keeper->OnRestoreEvent(this);
  else
    keeper->StartGame(this);
  // A shared battle doesn't begin its entrance here.
  if (!isMultiplay) engine::Routine::Start(this, _StartEnterGPAnim({this, &GPMainLogic::StartFirstWave}));
  // Written once the keeper has been told of the battle, so that its record holds the players'
  // first waits before any turn is stored.
  for (const Player* player : playerTeam->players())
    keeper->battleProgress()->skillCoolTime.at(static_cast<size_t>(player->index())) = player->cdAfterSkill();
}

// `endAction` is handed to the scene, which decides when the first wave starts; the end of this
// routine doesn't trigger it. The icons enter 0.9 seconds after the scene begins, and the figures
// appear one frame later.
engine::Routine GPMainLogic::_StartEnterGPAnim(Action<> endAction) {
  co_await engine::NextFrame();
  gpScene->BattleStart(endAction);
  co_await engine::Seconds(0.9);
  playerIconsAnim->PlayEnterGP();
  co_await engine::NextFrame();
  for (Player* player : playerTeam->players()) player->myT->SetActive(true);
}

void GPMainLogic::StartFirstWave() {
  CamControl::EnableAllInput(this);
  timeHandler->Enable();
  waveLogic->StartWaveLogic();
  // Listeners are told once the clock and the wave logic are running.
  eventSystem->startGameEvent.Invoke();

  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  if (!entry->GetCurrentFloorInfo()) return;  // a debug battle stores nothing
  // Set before the save, so that the stored data already says that the battle was entered.
  entry->SetIsEntered(true);
  StoreDataController::GetInstance()->SaveGameEnterData();
  StoreDataController::GetInstance()->Flush();
}

std::shared_ptr<GPTutorialProxy> GPMainLogic::RunTutorial() {
  return std::make_shared<GPTutorialProxy>(this);
}

// ---- The registry

void GPMainLogic::AddSkillComp(SkillComp* comp, engine::Identity key) {
  _addedSC[key].push_back(comp);
}

// Removes every entry of `comp` under this key, however often it was added. An unknown key is
// ignored, so a late removal after `ClearForAllObjs` does no harm.
void GPMainLogic::RemoveSkillComp(SkillComp* comp, engine::Identity key) {
  if (auto added = _addedSC.find(key); added != _addedSC.end())
    std::erase(added->second, engine::Ref<SkillComp>(comp));
}

// The loop walks over the old registry, taken out whole, while additions go into a new one and
// can't upset the iteration. Entries whose object has gone meanwhile are passed over.
void GPMainLogic::ClearForAllObjs() {
  // A lock that is reset calls its waiters, which may add to the registry.
  for (const auto& [key, comps] : std::exchange(_addedSC, {}))
    for (const engine::Ref<SkillComp>& comp : comps)
      if (comp) comp->Reset();
}

// ---- Taking it down

void GPMainLogic::PrepareToDestroy() {
  waveLogic->PrepareToEndGame();
  GameBattleLogic::GetInstance()->EndGame(timeHandler->passedTime, timeHandler->secondLeft());
}

// Unlike `PrepareToDestroy`, this reports nothing to the keeper, and it takes the battle down at
// once.
void GPMainLogic::AbortGame() {
  _StopPlaying();
  waveLogic->PrepareToEndGame();
  Destroy();
}

void GPMainLogic::Destroy() {
  // The identity ends in the last line, so a second call returns here and no part is destroyed
  // twice.
  if (!GetIdentity().Alive()) return;
  // Resetting can call waiters, so it is done while all the parts still exist.
  ClearForAllObjs();
  // The parts are disabled as a group before the first one is destroyed, so that none still at
  // work meets one already taken down.
  enemyTeam->DisableWave();
  playerTeam->Disable();
  aTBHandler->Disable();
  bubbleHandler->Disable();
  floorAttributes->Disable();

  enemyTeam->DestroyWave();
  playerTeam->Destroy();
  floorAttributes->Destroy();
  aTBHandler->Destroy();
  bubbleHandler->Destroy();
  effectHandler->Destroy();
  gpScene->Destroy();
  cam3D->EndShake();
  waveLogic->Destroy();
  mainUI->Destroy();
  timeHandler->Destroy();
  obstacleHandeler->Destroy();
  // Empty unless the game-over cut-in has been made.
  if (_gameOverCutin) _gameOverCutin->Destroy();

  // These handlers are single instances that outlast the battle, so they are told to let go of it
  // and are not freed with the parts.
  PlayerEatBubbleHandler::GetInstance()->Destroy();
  PassiveSkillCutinHandler::GetInstance()->Destroy();
  ActiveSkillCutInHandler::GetInstance()->Destroy();
  FeverCutInHandler::GetInstance()->Destroy();
  emojiHandler->Destroy();
  audioHandler->Destroy();
  UpdateControl::EmptyEvent();
  EventObj::FreeAll();
  MPTextPool::FreeAll();
  CamControl::EnableAllInput(this);
  // Comes last, because actions bound to this battle stop running from here on, and the steps
  // above may still need them.
  EndIdentity();
}

}  // namespace GP
