// How a battle ends, and how a lost one goes on: by a retry where the floor allows it, else by a continue.

#include "app/GameControl.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "battle/entry/victory/BattleVictoryView.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/DirectToGP.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MPDialog.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/cutins/GameOverCutIn.h"
#include "battle/presentation/input/InputHandler.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/game/GameSetting.h"
#include "data/player/UserProfileController.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"

namespace GP {

using Common::Locale;
using engine::Action;
using engine::Routine;
using APIError = DialogController::APIError;
using ResultType = BattleVictoryView::type;
using ButtonType = DialogButton::ButtonType;

namespace {

// A retry passes this to `timeHandler->AddTime`, on top of what is left. A continue doesn't use
// it, but sets the time anew from `gpData->gpTime`.
constexpr int32_t TurnsOfRetry = 30;
// The first delays `_Victory` when no lock does. The other two are added to the current time to
// give `_canEndGameTime`, before which `_EndGame` doesn't go on.
constexpr double VictoryPause = 1.5, GameOverTime = 3, ForcedQuitTime = 2.5;

bool IsDebugBattle() {
  // Set by `DirectToGP::OnStarted`. Such a battle has no server, so its ends call `_AllowEnd`
  // themselves instead of waiting for the answer to a report.
  return *DirectToGP::isDirectToGP;
}

int32_t DiamondsHeld() {
  // Without a profile the player counts as having nothing.
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  return profile ? profile->diamonds() : 0;
}

// What a continue costs, what the player would have left, and what a no means.
DialogInfo::Ptr ContinueOffer(bool isGrowthBattle) {
  int32_t price = Game::GameSetting::Diamond::gpContinueDiamondCost(), held = DiamondsHeld();
  // With a price of 10, somebody who holds 25 reads 25 and then 15, what he would have left.
  // Somebody who holds 9 gets the other text, so a negative rest is never shown.
  std::string balance = held < price ? Locale::Get("D_BATTLE_TEXT_YUMEISHIKONYU")
                                     : Locale::Get("D_BATTLE_TEXT_YUMEISHISHOJI") + std::to_string(held) +
                                           Locale::Get("D_BATTLE_TEXT_YAJIRUSHI") +
                                           Locale::Get("D_BATTLE_TEXT_SHOUHIGOYUMEISHI") +
                                           std::to_string(held - price);
  auto info = DialogInfo::Make();
  // Holds `info` by reference, so it must not outlive this function.
  auto addCentered = [&info](const DialogItem::Ptr& item) {
    info->AddLine({item->SetAlignment(DialogItem::Alignment::Center)});
  };
  info->minHeight = 315;
  info->title = "DIALOG_CONFIRM_TITLE";
  addCentered(
      DialogLabel::Make(Locale::Get("D_BATTLE_TEXT_CONTINUE", "@NUM", price), 18)->SetPadding(0, 15, 0, 0));
  info->AddLine({std::make_shared<DialogDividingLine>()});
  const char* ofNo = isGrowthBattle ? "CONTINUE_DECLINED_IN_GROWTH" : "D_BATTLE_TEXT_TETTAIKAKUNIN";
  addCentered(DialogLabel::Make(Locale::Get(ofNo) + GameBattleLogic::GetInstance()->AfterDefeat(), 18, 360)
                  ->SetTextColor(engine::Color::FromBytes(251, 155, 155)));
  addCentered(DialogLabel::Make("", 8));
  addCentered(DialogLabel::Make(Locale::Get("D_BATTLE_TEXT_SHOUHIYUMEISHI") + std::to_string(price), 18));
  addCentered(DialogLabel::Make("", 8));
  addCentered(DialogLabel::Make(balance, 18));
  return info;
}

// One that is taken up again after its win is only shown to its end.
bool WasWon(const std::shared_ptr<BattleProgress>& resumed) {
  // No record means that nothing was resumed, and gives false. `isWon` marks the win itself,
  // `victory` that its result has arrived too; either is enough.
  return resumed && (resumed->isWon || resumed->victory);
}

// Runs the action once the notice has left the screen, in whatever way.
void Notify(const std::string& title, const std::string& message, Action<> then) {
  auto info = DialogInfo::OfMessage(title, message);
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  // The action hangs on the dismissal and not on the OK button as well, or one press could run it
  // twice.
  info->dismissCallback = std::move(then);
  DialogController::Show(info);
}

// A battle that is no floor's has nothing to show.
void ShowResult(CV::ViewOptions options, const Action<>& onClosed) {
  // `onClosed` still has to run, and does so at once, because the callers let the battle end from
  // it.
  if (!GameEnterLogic::GetInstance()->GetCurrentFloorInfo()) return onClosed();
  options.Set("callback", onClosed);
  CV::ViewController::GetInstance()->PushView("BattleVictoryView", options);
}

// Nobody is asked to pay before he has read who has gone.
Routine AskAfterNotices(Action<> ask) {
  while (MPDialog::IsAnyDisconnectShown()) co_await engine::NextFrame();
  // `ask` is a parameter by value because the routine can outlive the call that started it. A
  // reference to the caller's lambda would dangle after the first wait.
  ask();
}

}  // namespace

// ---- What all ends share

bool GPMainLogic::_CallEnd() {
  // The first end to come through here wins. A false tells the caller to drop its own end without
  // touching anything else.
  if (IsEnding()) return false;
  isEndGameCalled = true;
  // A further shot of the turn would hold up the end until somebody makes it.
  PlayerEatBubbleHandler* move = PlayerEatBubbleHandler::GetInstance();
  if (!IsShared() && move->IsAiming()) move->EndWithoutShoot();
  return true;
}

// This ends nothing by itself. `Retry` and `_OnAskRetry` use it too, so that no popup lies over
// their question.
void GPMainLogic::_CloseHud() {
  mainUI->HideStatusInfoView(false);
  mainUI->HideSettingView();
  mainUI->HideSkillDisplayView();
  for (Player* player : playerTeam->players()) player->HideSkillUsePopup();
}

// For ends that can't be taken back: nothing here lifts the input override again.
// `OpenContinueDialog` therefore only disables the input through `CamControl`, which `ReBattle`
// can undo.
void GPMainLogic::_StopPlaying() {
  InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());
  CamControl::DisableAllInput(this);
  isEndingGameOrRetry = true;
  _CloseHud();
}

Routine GPMainLogic::_EndGame(GPEndState state) {
  // From here on `SaveTurnData` stores nothing more, and `ForceQuitGP` doesn't start a second
  // `_EndGame`.
  _isWaitingEndAPI = true;
  // Two things must hold: the end has been allowed, and the time is past `_canEndGameTime`. An
  // answer after one second thus doesn't cut a three-second game over short, and a slow answer
  // holds the end up for as long as it takes.
  co_await engine::Until([this] { return _isEndGameAPICalled && engine::Time::Now() > _canEndGameTime; });
  // The battle is torn down before anybody hears of its end, since the callback may go on to the
  // next one. `_endGameFunc` is still read after this.
  Destroy();
  _endGameFunc(state);
}

// A report that fails doesn't keep the player in the battle: closing the error leads out through
// `ForceQuitGP`.
void GPMainLogic::_OnReportFailed(const std::shared_ptr<Common::Message>& message) {
  APIError::ErrorDialog(message, Action<>(this, &GPMainLogic::ForceQuitGP));
}

void GPMainLogic::ForceQuitGP() {
  // Must come before the check below. If `_EndGame` already waits, this releases it, and it ends
  // with the state it was started with: a victory whose report failed still ends as a victory.
  _AllowEnd();
  if (_isWaitingEndAPI) return;
  _StopPlaying();
  PrepareToDestroy();
  _canEndGameTime = engine::Time::Now() + ForcedQuitTime;
  Routine::Start(this, _EndGame(GPEndState::QuitGame));
}

// ---- Victory

void GPMainLogic::Victory() {
  if (!_CallEnd()) return;
  _isVictoryCalled = true;
  // A lock replaces the pause and doesn't add to it: `_Victory` then runs when the lock is free,
  // however short or long that takes.
  if (eventSystem->endWaveLock)
    WhenFree(eventSystem->endWaveLock, {this, &GPMainLogic::_Victory});
  else
    UpdateControl::CallFuncAfter({this, &GPMainLogic::_Victory}, VictoryPause);
}

// Only the first enemy counts, also where there are several. Without enemies it is 0.
float GPMainLogic::_EnemyHPLeft() const {
  return enemyTeam->Count() > 0 ? enemyTeam->Item(0)->currentHP() : Long();
}

void GPMainLogic::_StopAsVictor() {
  _StopPlaying();
  MPDialog::CloseDisconnectDialogs();  // the result would hide them
  // Raised before `PrepareToDestroy`, while the listeners still have the battle to look at.
  eventSystem->victoryEvent.Invoke();
  PrepareToDestroy();
  // Only starts the wait. The end comes after `_AllowEnd`, which the result view calls as it
  // closes.
  Routine::Start(this, _EndGame(GPEndState::Victory));
}

void GPMainLogic::_Victory() {
  // Read before `_StopAsVictor`, which already prepares the battle's destruction.
  float enemyHPLeft = _EnemyHPLeft();
  _StopAsVictor();
  if (IsDebugBattle()) return _AllowEnd();

  std::shared_ptr<BattleProgress> progress = GameBattleLogic::GetInstance()->battleProgress();
  // The result had arrived before the battle was resumed. It is taken from the record and shown
  // again, and the win isn't reported a second time.
  if (progress && progress->victory) {
    GameResultLogic::GetInstance()->CreateGameResultData().CopyBattleProgress(*progress);
    return _PushBattleVictoryView();
  }
  if (progress && progress->isWon) enemyHPLeft = progress->enemyHPLeft;  // it has only been shown again
  // The result goes into the record before `victory` is set, and `UpdateOnly` comes last. Somebody
  // who closes the game at the result screen then resumes with a complete result. The lambda holds
  // `progress` itself, so the record lives until the answer comes.
  auto onComplete = [this, progress] {
    const auto& result = GameResultLogic::GetInstance()->resultData;
    if (progress && result) progress->CopyGameResultData(*result);
    _PushBattleVictoryView();
    if (progress) progress->victory = true;
    GameBattleLogic::GetInstance()->UpdateOnly();
  };
  _CallCompleteAPI({this, onComplete}, {this, &GPMainLogic::_OnReportFailed}, enemyHPLeft);
}

void GPMainLogic::_CallCompleteAPI(Action<> onComplete, OnFailed onFailed, float enemyHPLeft) {
  // For a battle resumed after its win the recorded wave is reported, just as `_Victory` takes the
  // recorded HP.
  int32_t endWave = _progress && _progress->isWon ? _progress->endWave : waveLogic->currentWave;
  GameResultLogic::GetInstance()->CompleteGameplay(endWave, std::move(onComplete), std::move(onFailed),
                                                   enemyHPLeft);
}

void GPMainLogic::_PushBattleVictoryView() {
  auto sounds = SoundManager::GetInstance();
  sounds->PlaySoundEffect(SfxId::SE_2009);
  Game::ZoneType zone = GameEnterLogic::GetInstance()->currentZoneType();
  CV::ViewOptions options{{"type", ResultType::growthVictory}};
  // Only a floor without challenges replaces the options above, and only then is the zone passed
  // on.
  if (gpData->floorChallenges.empty())
    options = {{"type", zone == Game::ZoneType::Hell ? ResultType::hell : ResultType::score},
               {"zoneType", zone}};
  ShowResult(options, {this, &GPMainLogic::_AllowEnd});
  sounds->PlayRandomCharaVoiceWithDelay(playerTeam->AnyPlayer()->monsterID,
                                        {CharaVoiceId::VO_Battle_Win_01, CharaVoiceId::VO_Battle_Win_02},
                                        1.3f);
}

// ---- The retry

void GPMainLogic::Retry() {
  // Happens before the checks, so the popups close even if nothing else comes of the call.
  _CloseHud();
  if (IsEnding() || WasWon(_progress)) return;
  if (IsDebugBattle()) return _OnRetrySuccess();
  auto keeper = GameBattleLogic::GetInstance();
  // In this zone a fallen team has not lost: the battle is reported and shown as a victory.
  if (GameEnterLogic::GetInstance()->currentZoneType() == Game::ZoneType::Hell) return Victory();
  // No revival, or a continue offered before, leads past the retry straight to the continue.
  if (!keeper->CanRevive() || keeper->IsContinueOffered()) return GameOver();
  // Goes on without a question, a pause or a request to the server.
  if (keeper->CanAutoRetry()) return _OnRetrySuccess();

  // Held under `this` as key. `_OnRetrySuccess` releases it, or `ReBattle` if the retry fails and
  // a continue follows.
  isGamePaused.SetTrue(this);
  isEndingGameOrRetry = true;
  eventSystem->retryEvent.Invoke();
  mainUI->RetryTimeLeftText();
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Battle_5, VoiceOver::VO_Battle_7);
  _OnSyncRetry();
  WhenFree(eventSystem->askRetryLock, {this, &GPMainLogic::_OnAskRetry});
}

void GPMainLogic::_OnSyncRetry() {
  Debug::Log("The battle asks for a retry");
}

void GPMainLogic::_OnAskRetry() {
  _CloseHud();
  if (GameBattleLogic::GetInstance()->IsRetrySent())  // before the game was closed; the diamonds may be spent
    return _CallRetryAPI({this, &GPMainLogic::_OnRetrySuccess}, {this, &GPMainLogic::_OnRetryFailed});
  auto ask = [this] {
    MPDialog::AskRetry({this, &GPMainLogic::_OnConfirmCancelRetry}, {this, &GPMainLogic::_OnCheckDiamond});
  };
  Routine::Start(this, AskAfterNotices(ask));
}

void GPMainLogic::_OnConfirmCancelRetry() {
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Battle_2, VoiceOver::VO_Battle_3);
  // The first action goes back to the question, the second gives up. Giving up calls `_GameOver`
  // and not `GameOver`, so whoever declines the retry isn't offered a continue.
  MPDialog::ConfirmCancelRetry({this, &GPMainLogic::_OnAskRetry},
                               {this, [this] {
                                  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Battle_4);
                                  _GameOver();
                                }});
}

void GPMainLogic::_OnCheckDiamond() {
  std::shared_ptr<Common::Message> lack;
  // `lack` is filled by the check. `_OnRetryFailed` reads it without testing for null, so a
  // refusal has to come with a message.
  if (!GameBattleLogic::GetInstance()->IsEnoughAssetToRevive(lack)) return _OnRetryFailed(lack);
  _CallRetryAPI({this, &GPMainLogic::_OnRetrySuccess}, {this, &GPMainLogic::_OnRetryFailed});
}

void GPMainLogic::_CallRetryAPI(Action<> onComplete, OnFailed onFailed) {
  GameBattleLogic::GetInstance()->Revive(std::move(onComplete), std::move(onFailed));
}

void GPMainLogic::_OnRetryFailed(const std::shared_ptr<Common::Message>& message) {
  GameBattleLogic::GetInstance()->OnRetryFailed();
  Action<> goOn(this, [this] {
    // `Retry` has set this. It is cleared before `GameOver`, which starts an end of its own and
    // offers the continue.
    isEndingGameOrRetry = false;
    GameOver();
  });
  // The client's own refusals appear as a plain notice, all others as an API error. Both go on
  // with `goOn` after closing.
  if (message->isClient)
    Notify("GP_RETRY_TITLE_FAILED", message->message, goOn);
  else
    APIError::ErrorDialog(message, goOn);
}

void GPMainLogic::_OnRetrySuccess() {
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Battle_1);
  // Does no harm where `Retry` came here directly, for a debug battle or an automatic retry, and
  // had paused nothing.
  isGamePaused.SetFalse(this);
  isEndingGameOrRetry = false;
  timeHandler->AddTime(TurnsOfRetry);
  for (Player* player : playerTeam->players()) player->statuses->RemoveAllStatuses();
  for (Enemy* enemy : enemyTeam->enemies()) enemy->statuses->RemoveAllStatuses(false);
  // The listeners run while the team is still down. In a resumed battle one of them ends the turn
  // of the defeat here, and `SaveTurnData` keeps the stored defeat until the players stand again.
  eventSystem->retrySuccessEvent.Invoke();
  mainUI->ResetTimeLeftText();
  for (Player* player : playerTeam->players()) {
    player->Resurrect();
    // More than anybody lacks. It is left to `ModifyCurrentHP` to stop at the maximum.
    player->ModifyCurrentHP(INT32_MAX);
  }
}

// ---- The continue

void GPMainLogic::GameOver() {
  // This end can still be taken back: `ReBattle` clears `isEndGameCalled` after a paid continue.
  if (!_CallEnd()) return;
  _OnGivingUp();
  WhenFree(eventSystem->endWaveLock, {this, &GPMainLogic::OpenContinueDialog});
}

void GPMainLogic::OpenContinueDialog() {
  // Everything from here on may run several times, since the shop, a refusal and a failed request
  // all lead back to this method.
  isEndingGameOrRetry = true;
  aTBHandler->PauseATB();
  isGamePaused.SetTrue(this);
  CamControl::DisableAllInput(this);
  CV::ViewController::GetInstance()->SetTitleBerVisible(false);
  if (GameBattleLogic::GetInstance()->IsContinueSent()) return _SendContinue();  // as a retry is sent again

  // Whatever closes it without a yes is a no, and only the first answer counts.
  auto answer = [this, isAnswered = std::make_shared<bool>()](bool isYes) {
    // The copies of `answer` in both buttons and in the dismissal share one flag, which starts as
    // false. A yes sets it and pays; the dismissal that follows finds it set and does nothing.
    // Each new offer gets its own flag.
    if (!std::exchange(*isAnswered, true)) isYes ? _PayContinue() : _GameOver();
  };
  DialogInfo::Ptr offer = ContinueOffer(gpData->isGrowthBattle);
  offer->AddBottomButton("LABEL_NO", ButtonType::BottomCancel,
                         {this, [answer](const std::string&) { answer(false); }});
  offer->AddBottomButton("LABEL_YES", ButtonType::BottomOK,
                         {this, [answer](const std::string&) { answer(true); }});
  offer->dismissCallback = {this, [answer] { answer(false); }};
  auto ask = [offer] {
    DialogController::Show(offer);
    SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Battle_2, VoiceOver::VO_Battle_3);
  };
  Routine::Start(this, AskAfterNotices(ask));
}

void GPMainLogic::_PayContinue() {
  Action<> offerAgain(this, &GPMainLogic::OpenContinueDialog);
  // Holding exactly the price is enough. After the shop the offer is made again with the new
  // balance, and nothing is paid without another yes.
  if (DiamondsHeld() < Game::GameSetting::Diamond::gpContinueDiamondCost())
    return GameControl::OpenDiamondShop(offerAgain);
  _SendContinue();
}

void GPMainLogic::_SendContinue() {
  const Action<> offerAgain(this, &GPMainLogic::OpenContinueDialog);
  auto onRefused = [offerAgain](const std::shared_ptr<Common::Message>& message) {
    APIError::ErrorDialog(message, offerAgain);
  };
  // A refusal shows its error before the offer returns; the last action returns to it directly. If
  // the request still counts as sent by then, `OpenContinueDialog` repeats it without asking.
  GameBattleLogic::GetInstance()->Continue({this, &GPMainLogic::ReBattle}, {this, onRefused}, offerAgain);
}

void GPMainLogic::ReBattle() {
  // Without this a later victory or defeat would be dropped by `_CallEnd`.
  isEndGameCalled = isEndingGameOrRetry = false;
  aTBHandler->PlayATB();
  aTBHandler->Continue();
  isGamePaused.SetFalse(this);
  CamControl::EnableAllInput(this);
  timeHandler->SetInititalTime(gpData->gpTime);
  timeHandler->UpdateTimeDisplay();
  // Milder than a retry, which clears all statuses on both sides: here the players lose only the
  // bad ones, and the enemies keep theirs.
  for (Player* player : playerTeam->players()) {
    player->Resurrect();
    player->Heal2();
    player->statuses->RemoveBadStatus();
  }
}

// ---- Defeat and retreat

void GPMainLogic::_GameOver() {
  _StopPlaying();
  PrepareToDestroy();
  // In a growth battle the wait for the end starts only when the fail view is closed. Otherwise it
  // starts at once, and the cut-in gets its three seconds.
  if (gpData->isGrowthBattle && !IsDebugBattle()) {
    _PushGrowthBattleFailView();
  } else {
    _gameOverCutin = std::make_unique<GameOverCutIn>();
    _gameOverCutin->Init();
    _gameOverCutin->Display();
    _canEndGameTime = engine::Time::Now() + GameOverTime;
    Routine::Start(this, _EndGame(GPEndState::GameOver));
  }
  // The report goes out while the view or the cut-in is still shown, so both waits run side by
  // side.
  IsDebugBattle() ? _AllowEnd() : _QuitGameAndCallFailAPI();
}

void GPMainLogic::_PushGrowthBattleFailView() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2008);
  // Where there is no floor, `ShowResult` calls this at once, and the end still comes.
  ShowResult({{"type", ResultType::growthFail}},
             // NOLINTNEXTLINE(clang-analyzer-core.CallAndMessage): `this` is never null
             {this, [this] { Routine::Start(this, _EndGame(GPEndState::GameOver)); }});
}

void GPMainLogic::QuitGame() {
  // The order matters: a battle already won must not be marked as ending by `_CallEnd`, or its
  // victory could no longer come through.
  if (WasWon(_progress) || !_CallEnd()) return;
  _OnGivingUp();
  WhenFree(eventSystem->endWaveLock, {this, &GPMainLogic::_QuitGame});
}

void GPMainLogic::_QuitGame() {
  _StopPlaying();
  PrepareToDestroy();
  // There is nothing to look at, so only the report is waited for. As `_EndGame` wants a later
  // time than this one, it can't finish at this same moment.
  _canEndGameTime = engine::Time::Now();
  Routine::Start(this, _EndGame(GPEndState::QuitGame));
  IsDebugBattle() ? _AllowEnd() : _QuitGameAndCallFailAPI();
}

void GPMainLogic::_QuitGameAndCallFailAPI() {
  _CallFailAPI({this, &GPMainLogic::_AllowEnd}, {this, &GPMainLogic::_OnReportFailed});
}

void GPMainLogic::_CallFailAPI(Action<> onComplete, OnFailed onFailed) {
  GameResultLogic::GetInstance()->FailGameplay(std::move(onComplete), std::move(onFailed));
}

}  // namespace GP
