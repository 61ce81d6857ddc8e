/*
 * Runs a battle from a textual configuration inside the real program, without a server. Starting
 * the program and loading a battle are separate steps: Start only loads again, while Resume also
 * restarts the program and continues from stored progress. Loading builds the battle data, hands
 * it to the game and runs frames until the battle is entered; its end arrives later through a
 * callback that fills endState.
 */
#include "support/TestBattle.h"

#include "app/StoreDataController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/DirectToGP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/data/GPTesting.h"
#include "data/account/AccountReplies.h"
#include "data/game/MasterData.h"
#include "data/skills/SkillInfoController.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/text/Locale.h"

using namespace GP;

namespace {

// GetVal writes into `otherwise`, which therefore keeps the default if the configuration lacks the
// key.
int32_t Number(const std::string& key, int32_t otherwise, int32_t wave = -1) {
  GPTesting::GetVal(key, wave, -1, otherwise);
  return otherwise;
}

// The master records that the skills of a debug configuration and the enemies' script 1 refer to.
void SetMasterData(int32_t coolTime, int32_t enemySkillEvery) {
  Server::Json::LoginJson login;
  login.data.activeSkills = {{"1|0|1|0|1|||||||||||" + std::to_string(coolTime)}};
  std::string every = std::to_string(enemySkillEvery);
  login.data.enemyConditionalActions = {{"1|" + every + "=mod:[" + every + "],HP:[],[1],[100],"}};
  SkillInfoController::GetInstance()->UpdateSettings(login);
  MasterData::Instance()->SetData(login);
}

}  // namespace

TestBattle::TestBattle(const std::string& config, Drive::Options options, Change change)
    : _options(options), _change(std::move(change)) {
  _StartProgram();
  Start(config);
}

void TestBattle::Start(const std::string& config) {
  _config = config;
  _Load(false);
}

void TestBattle::Resume() {
  _StartProgram();
  ASSERT_TRUE(StoreDataController::GetInstance()->IsGameplayProgressExist());
  _Load(true);
}

void TestBattle::_StartProgram() {
  // The old Drive ends before the next begins, while the folder lives as long as this object, so
  // Resume can find what was stored.
  _drive.reset();
  _folder.Use();
  _drive.emplace("Battle", _options);
  engine::Destroy(engine::Scene::FindComponent<DirectToGP>()->Object());  // before it starts its own
  Common::Locale::Setup("JA");
  _drive->Frame();
}

void TestBattle::_Load(bool resumes) {
  // Has to come first, since each Number below reads from this configuration.
  GPTesting::ReadConfig(_config);
  GameConfig::GamePlayType() = static_cast<GameConfig::GPType>(Number("style", GameConfig::NormalJP));
  RandLib::InitSeed(Number("seed", 1));
  int32_t enemySkillEvery = Number("enemySkillEvery", 0);
  SetMasterData(Number("coolTime", 0), enemySkillEvery);

  auto data = std::make_shared<GPData>();
  data->InitFromConfig();
  data->gpTime = Number("turns", data->gpTime);
  for (GPWaveData& wave : data->waveDatas) {
    data->newObstacleID[static_cast<size_t>(wave.wave)] = Number("obstacle", -1, wave.wave);
    for (GPEnemyData& enemy : wave.enemyData) {
      enemy.characterID = PlayerSlots + wave.wave;
      // The record for script 1 is made even when enemySkillEvery is 0, but then no enemy refers
      // to it.
      enemy.ConditionId = enemySkillEvery > 0 ? 1 : 0;
    }
  }
  // Comes last, so the test's own change wins over the configuration; it is applied on Resume too.
  if (_change) _change(*data);

  // Cleared before the start, so that a result of the previous battle can't pass for one of this
  // battle.
  endState.reset();
  GPEnterLogic::GetInstance()->StartGame(data, nullptr,
                                         resumes ? GameBattleLogic::GetInstance()->battleProgress() : nullptr,
                                         [this](GPEndState state) { endState = state; });
  // The limit turns a battle that never loads into an exception instead of an endless loop.
  for (int frames = 0; !GPEnterLogic::GetInstance()->isEnteredGP; ++frames) {
    if (frames > 10000) throw std::runtime_error("the battle doesn't load");
    engine::Engine::RunFrame();
  }
}

GPMainLogic* TestBattle::gp() const {
  return GPEnterLogic::RunningBattle();
}

// Like enemy(), this is valid only while a battle runs, because gp() is null afterwards.
GP::Player& TestBattle::player(int slot) const {
  return *gp()->playerTeam->GetPlayerWithIndex(slot);
}

Enemy& TestBattle::enemy(int position) const {
  return *gp()->enemyTeam->Item(position);
}

bool TestBattle::WaitsForEnd(double seconds) {
  return _drive->WaitFor([this] { return endState.has_value(); }, seconds);
}
