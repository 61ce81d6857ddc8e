// The parts of a battle's flow that are declared, but not built yet.

#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Character.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyAI.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/flow/turns/WaveLogic.h"
#include "data/skills/EnemyActions.h"
#include "engine/platform/Pending.h"

namespace GP {

// `[[noreturn]]` lets the functions below promise a value or a reference without a return
// statement. What they throw is an ordinary `std::logic_error`, which a caller can catch.
[[noreturn]] static void Missing() {
  PENDING("the flow of a battle");
  throw std::logic_error("the flow of a battle is not built yet");
}

// Empty, but complete. Deleting an object through a `std::unique_ptr` needs its full type, and a
// mere forward declaration would not do for the destructors defined below.
class TurnOrderBar {};
class PlayerAtkIDHandler {};
struct Character::TextPools {};
using Bubbles = GP::Bubbles;

DESCRIBE(GPEnterLogic, engine::Component)
GPMainLogic* GPEnterLogic::RunningBattle() {
  // Answers null instead of throwing, so a caller can ask at any time, but must check the answer
  // before using it.
  return nullptr;
}
void GPMainLogic::AddSkillComp(SkillComp* comp, engine::Identity key) {
  // A key that is new gets an empty list first. Nothing looks for duplicates: a component added
  // twice under one key stands in its list twice.
  _addedSC[key].push_back(comp);
}
// The destructors here are defaulted and don't call `Missing`: they are `noexcept` by default, and
// an exception leaving one would end the program. This one doesn't call `Destroy` either, which is
// a step of its own.
GPMainLogic::~GPMainLogic() = default;
auto GPMainLogic::Init() -> void {
  Missing();
}
auto GPMainLogic::Enable() -> void {
  Missing();
}
// `_Restore` hands this to the scene, which calls it before the saved state is put back. A throw
// from here therefore leaves none of the characters, obstacles or bubbles restored.
auto GPMainLogic::StartFirstWave() -> void {
  Missing();
}
auto GPMainLogic::RunTutorial() -> std::shared_ptr<GPTutorialProxy> {
  Missing();
}
auto GPMainLogic::RemoveSkillComp(SkillComp*, engine::Identity) -> void {
  Missing();
}
auto GPMainLogic::ClearForAllObjs() -> void {
  Missing();
}
auto GPMainLogic::Victory() -> void {
  Missing();
}
auto GPMainLogic::GameOver() -> void {
  Missing();
}
auto GPMainLogic::QuitGame() -> void {
  Missing();
}
auto GPMainLogic::Retry() -> void {
  Missing();
}
auto GPMainLogic::OpenContinueDialog() -> void {
  Missing();
}
auto GPMainLogic::ReBattle() -> void {
  Missing();
}
auto GPMainLogic::ForceQuitGP() -> void {
  Missing();
}
auto GPMainLogic::AbortGame() -> void {
  Missing();
}
// The ends call this before they start `_EndGame`. If it throws, the routine that leads out of the
// battle doesn't start.
auto GPMainLogic::PrepareToDestroy() -> void {
  Missing();
}
// `_EndGame` still reads `_endGameFunc` from the same object after this call, so the object itself
// must outlive it.
auto GPMainLogic::Destroy() -> void {
  Missing();
}
auto GPMainLogic::StartSyncOrSaveTurnData(Character*, bool) -> void {
  Missing();
}
auto GPMainLogic::_OnSyncRetry() -> void {
  Missing();
}
auto GPMainLogic::_OnAskRetry() -> void {
  Missing();
}
auto GPMainLogic::_OnCheckDiamond() -> void {
  Missing();
}
auto GPMainLogic::_OnConfirmCancelRetry() -> void {
  Missing();
}
auto GPMainLogic::_OnRetrySuccess() -> void {
  Missing();
}
auto GPMainLogic::_GameOver() -> void {
  Missing();
}
auto GPMainLogic::_QuitGame() -> void {
  Missing();
}
auto GPMainLogic::_QuitGameAndCallFailAPI() -> void {
  Missing();
}
auto GPMainLogic::_Victory() -> void {
  Missing();
}
auto GPMainLogic::_CallCompleteAPI(engine::Action<>, OnFailed, float) -> void {
  Missing();
}
auto GPMainLogic::_CallFailAPI(engine::Action<>, OnFailed) -> void {
  Missing();
}
auto GPMainLogic::_CallRetryAPI(engine::Action<>, OnFailed) -> void {
  Missing();
}
// `DirectToGP::OnStarted` comes here last. The seed, the frame rate, the language and
// `isDirectToGP` are already set by then, and stay so after the throw.
auto GPEnterLogic::GetInstance() -> engine::Ref<GPEnterLogic> {
  Missing();
}
// The overloads differ in the leading `GPData`. `DirectToGP` passes two nulls and an action, and
// the number of arguments alone selects this one.
auto GPEnterLogic::StartGame(GameEnterLogic*, std::shared_ptr<BattleProgress>, engine::Action<GPEndState>)
    -> void {
  Missing();
}
auto GPEnterLogic::StartGame(std::shared_ptr<GPData>, GameEnterLogic*, std::shared_ptr<BattleProgress>,
                             engine::Action<GPEndState>) -> void {
  Missing();
}
auto GPEnterLogic::AbortGame() -> void {
  Missing();
}
auto GPEnterLogic::FuncCallWhenEndGame(GPEndState) -> void {
  Missing();
}
ATBHandler::~ATBHandler() = default;
auto ATBHandler::Init(GPMainLogic*) -> void {
  Missing();
}
auto ATBHandler::InitWave(int32_t) -> void {
  Missing();
}
auto ATBHandler::StartWave() -> void {
  Missing();
}
auto ATBHandler::EndWave() -> void {
  Missing();
}
auto ATBHandler::Disable() -> void {
  Missing();
}
auto ATBHandler::Destroy() -> void {
  Missing();
}
auto ATBHandler::PlayATB() -> void {
  Missing();
}
// The last flag has a default in the declaration: `_ResumeTurn` passes only two.
auto ATBHandler::EndTurn(bool, bool, bool) -> void {
  Missing();
}
auto ATBHandler::trueEndTurn() -> void {
  Missing();
}
auto ATBHandler::RemoteStartTurn(const std::vector<ATBData>&, int32_t, bool) -> void {
  Missing();
}
auto ATBHandler::RestoreVictory() -> void {
  Missing();
}
auto ATBHandler::Continue() -> void {
  Missing();
}
auto ATBHandler::PauseChar(Character*) -> void {
  Missing();
}
auto ATBHandler::PlayChar(Character*) -> void {
  Missing();
}
auto ATBHandler::ChangeCharSpd(Character*) -> void {
  Missing();
}
auto ATBHandler::RefreshDotAndIcon() -> void {
  Missing();
}
auto ATBHandler::SetAlpha(float) -> void {
  Missing();
}
// `SaveTurnData` writes this index into the record of the turn, to tell whose it is.
auto ATBHandler::GetATBIndex(const Character*) const -> int32_t {
  Missing();
}
// The second parameter is an output. After the throw it still holds what the caller had put there.
auto ATBHandler::TryGetPlayerIndex(int32_t, int32_t&) const -> bool {
  Missing();
}
GPTimeHandler::~GPTimeHandler() = default;
auto GPTimeHandler::Init(GPMainLogic*) -> void {
  Missing();
}
auto GPTimeHandler::Enable() -> void {
  Missing();
}
auto GPTimeHandler::Destroy() -> void {
  Missing();
}
// `ReBattle` calls `UpdateTimeDisplay` itself after this, so setting the time and showing it are
// separate steps.
auto GPTimeHandler::SetInititalTime(Long) -> void {
  Missing();
}
// A retry comes here with 30, while a continue sets the whole time instead.
auto GPTimeHandler::AddTime(Long) -> void {
  Missing();
}
auto GPTimeHandler::UpdateTimeDisplay() -> void {
  Missing();
}
auto GPTimeHandler::SyncTimePassedSecond(int32_t) -> void {
  Missing();
}
auto GPTimeHandler::SetSecondUntilNextTurn(int32_t) -> void {
  Missing();
}
auto WaveLogic::StartWave() -> void {
  Missing();
}
auto WaveLogic::EndWave() -> void {
  Missing();
}
Character::~Character() = default;
// The getters throw as well, so even reading a value for a comparison or a log line doesn't
// return.
auto Character::maxHP() const -> Long {
  Missing();
}
auto Character::maxMP() const -> Long {
  Missing();
}
auto Character::activeSkillMP() const -> Long {
  Missing();
}
auto Character::cdAfterSkill() const -> Long {
  Missing();
}
auto Character::atk() const -> Long {
  Missing();
}
auto Character::spd() const -> Long {
  Missing();
}
auto Character::statusResist() const -> Long {
  Missing();
}
auto Character::dodge() const -> Long {
  Missing();
}
auto Character::element() const -> int32_t {
  Missing();
}
auto Character::gender() const -> int32_t {
  Missing();
}
// `_Restore` uses a player's index as a position in the saved cool times through `at`. A negative
// or too large one throws `std::out_of_range` there.
auto Character::index() const -> int32_t {
  Missing();
}
auto Character::atbIndex() const -> int32_t {
  Missing();
}
auto Character::characterID() const -> int32_t {
  Missing();
}
auto Character::Init() -> void {
  Missing();
}
auto Character::StartEndCharacterTurn() -> void {
  Missing();
}
// `Player` and `Enemy` define this for themselves, so a call on one of those types doesn't end in
// this body.
auto Character::ModifyCurrentHP(Long) -> void {
  Missing();
}
auto Character::ModifyCurrentATK(Long) -> void {
  Missing();
}
auto Character::ModifyCurrentMP(Long) -> void {
  Missing();
}
auto Character::ModifyMPWithEffect(Long) -> void {
  Missing();
}
auto Character::SaveSyncData(CharacterSyncData&) -> void {
  Missing();
}
auto Character::RestoreSyncData(const CharacterSyncData&, bool) -> void {
  Missing();
}
auto Character::Disable() -> void {
  Missing();
}
auto Character::Destroy() -> void {
  Missing();
}
auto Character::GetDmgText() -> DmgText* {
  Missing();
}
auto Character::GetHealText() -> HealText* {
  Missing();
}
Player::~Player() = default;
auto Player::Init() -> void {
  Missing();
}
auto Player::SetIsLocalPlayerStatus() -> void {
  Missing();
}
auto Player::Enable() -> void {
  Missing();
}
auto Player::Disable() -> void {
  Missing();
}
auto Player::Destroy() -> void {
  Missing();
}
auto Player::arrayIndex() const -> int32_t {
  Missing();
}
auto Player::maxResurrectTime() const -> int32_t {
  Missing();
}
auto Player::GetCatcher() const -> const CatcherData* {
  Missing();
}
auto Player::StartTurn(bool) -> void {
  Missing();
}
auto Player::ProcessMP(Bubbles) -> void {
  Missing();
}
// The list and the action are taken by value and are destroyed as the exception leaves. The action
// never runs, so nobody may count on it to go on.
auto Player::Attack(Enemy*, std::vector<Long>, TakeDmgType, int32_t, engine::Action<>) -> void {
  Missing();
}
auto Player::PlayAtkEffect() -> void {
  Missing();
}
auto Player::PlayAtkEffect(int32_t, int32_t) -> void {
  Missing();
}
auto Player::ModifyCurrentCD(Long) -> void {
  Missing();
}
auto Player::ButtonClicked() -> void {
  Missing();
}
auto Player::ShowSkillUsePopup() -> void {
  Missing();
}
auto Player::HideSkillUsePopup() -> void {
  Missing();
}
auto Player::UseActiveSkill() -> void {
  Missing();
}
auto Player::SetIsUsingActiveSkill_ForCoolTime(bool) -> void {
  Missing();
}
// The result is a reference, so the object behind it has to live on after the call; a local one
// would not do. `TakeDmg` accepts it as it is, without a copy.
auto Player::CalcDmg(Character*, Long, TakeDmgType, int32_t, DmgEffectType, DmgTextType)
    -> EO_PlayerTakeDmg& {
  Missing();
}
auto Player::TakeDmg(EO_PlayerTakeDmg&, bool) -> void {
  Missing();
}
auto Player::CalcAndApplyDmg(Character*, Long, TakeDmgType, int32_t, DmgEffectType, DmgTextType) -> void {
  Missing();
}
auto Player::CalcDamageSpot(Character*, Long, TakeDmgType, int32_t, DmgEffectType, DmgTextType) -> void {
  Missing();
}
auto Player::AddBurn(Player*) -> void {
  Missing();
}
auto Player::PlayMiss() -> void {
  Missing();
}
auto Player::Heal(Long) -> void {
  Missing();
}
// A retry passes `INT32_MAX` to fill the HP, so the sum must be capped at the maximum and must not
// overflow.
auto Player::ModifyCurrentHP(Long) -> void {
  Missing();
}
auto Player::ModifyCurrentMP(Long) -> void {
  Missing();
}
auto Player::ModifyMPWithEffect(Long) -> void {
  Missing();
}
auto Player::hpBarChangeTo(float) -> void {
  Missing();
}
auto Player::Die(bool) -> void {
  Missing();
}
// Both the retry and the continue call this before they give HP back.
auto Player::Resurrect() -> void {
  Missing();
}
auto Player::Heal2() -> void {
  Missing();
}
auto Player::SaveSyncData(CharacterSyncData&) -> void {
  Missing();
}
auto Player::RestoreSyncData(const CharacterSyncData&, bool) -> void {
  Missing();
}
auto Player::Attack2(Enemy*, Long, TakeDmgType, int32_t, engine::Action<>, bool) -> void {
  Missing();
}
Enemy::~Enemy() = default;
auto Enemy::Init() -> void {
  Missing();
}
auto Enemy::Enable() -> void {
  Missing();
}
auto Enemy::Disable() -> void {
  Missing();
}
auto Enemy::Destroy() -> void {
  Missing();
}
auto Enemy::wave() const -> int32_t {
  Missing();
}
auto Enemy::StartTurn(bool) -> void {
  Missing();
}
auto Enemy::willUseSkill(int32_t) -> bool {
  Missing();
}
// Since the return type follows the function's name, `ActionCache` is looked up inside `Enemy`
// first and needs no qualifier.
auto Enemy::GetEnemyActionCache() const -> const ActionCache& {
  Missing();
}
auto Enemy::SetEnemyActionCache(ActionCache) -> void {
  Missing();
}
auto Enemy::Attack(std::vector<Player*>, std::vector<Long>, TakeDmgType, int32_t, engine::Action<>, bool)
    -> void {
  Missing();
}
auto Enemy::CalcDmg(Character*, Long, TakeDmgType, int32_t, DmgEffectType, DmgTextType) -> EO_EnemyTakeDmg& {
  Missing();
}
auto Enemy::TakeDmg(EO_EnemyTakeDmg&, bool, bool) -> void {
  Missing();
}
auto Enemy::CalcAndApplyDmg(Character*, Long, TakeDmgType, int32_t, DmgEffectType, DmgTextType) -> void {
  Missing();
}
auto Enemy::CalcAndApplyDmgTutorial(Character*, Long, TakeDmgType, int32_t, DmgEffectType, DmgTextType)
    -> void {
  Missing();
}
auto Enemy::PlayMiss() -> void {
  Missing();
}
auto Enemy::Heal(Long) -> void {
  Missing();
}
auto Enemy::ModifyCurrentHP(Long) -> void {
  Missing();
}
auto Enemy::ModifyCurrentMP(Long) -> void {
  Missing();
}
auto Enemy::ModifyMPWithEffect(Long) -> void {
  Missing();
}
// Without a `co_await` or `co_return` in its body this is a plain function and no coroutine. It
// throws at the call itself, before there is any `Routine` to start or wait for.
auto Enemy::Die() -> engine::Routine {
  Missing();
}
auto Enemy::MoveToFront() -> void {
  Missing();
}
auto Enemy::MoveToBack() -> void {
  Missing();
}
auto Enemy::SaveSyncData(CharacterSyncData&) -> void {
  Missing();
}
auto Enemy::RestoreSyncData(const CharacterSyncData&, bool) -> void {
  Missing();
}
PlayerTeam::~PlayerTeam() = default;
auto PlayerTeam::Init() -> void {
  Missing();
}
auto PlayerTeam::Enable() -> void {
  Missing();
}
auto PlayerTeam::Disable() -> void {
  Missing();
}
auto PlayerTeam::Destroy() -> void {
  Missing();
}
auto PlayerTeam::SetIsLocalPlayerStatus() -> void {
  Missing();
}
auto PlayerTeam::GetPlayerWithIndex(int32_t) const -> Player* {
  Missing();
}
auto PlayerTeam::GetCharacter(int32_t) const -> Character* {
  Missing();
}
// `_PushBattleVictoryView` reads `monsterID` from the result without a check, so null is no valid
// answer here.
auto PlayerTeam::AnyPlayer() const -> Player* {
  Missing();
}
auto PlayerTeam::SetCurrentPlayer(Player*) -> void {
  Missing();
}
EnemyTeam::~EnemyTeam() = default;
auto EnemyTeam::InitWave(GPWaveData&) -> void {
  Missing();
}
auto EnemyTeam::EnableSkills() -> void {
  Missing();
}
auto EnemyTeam::DisableWave() -> void {
  Missing();
}
auto EnemyTeam::DestroyWave() -> void {
  Missing();
}
// `_ResumeTurn` pauses the turns when this is true, before it asks for a retry.
auto EnemyTeam::KillZeroHPEnemy() -> bool {
  Missing();
}
// Asked after a retry in a resumed battle: true ends the turn at once, false lets the enemies play
// on.
auto EnemyTeam::CheckIfAllEnemyDie() const -> bool {
  Missing();
}
auto EnemyTeam::GetCharacter(int32_t) const -> Character* {
  Missing();
}
// The targets come back as plain pointers in a list of their own, which gives the caller no
// ownership of the players.
auto EnemyAI_Random::GetTargets(int32_t) -> std::vector<Player*> {
  Missing();
}
auto EnemyAI_Random::SetProb(const Character*, Long) -> void {
  Missing();
}
}  // namespace GP
