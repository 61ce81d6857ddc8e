/*
 * Leads the player elsewhere when the day's login has expired, a battle was cut off, or stamina,
 * tickets or room for heroes run out. Init makes it the delegate of the state controller, which
 * can ask ShouldInterrupt about a change of state and let DoInterrupt go to the login instead. The
 * expiry flag and time are shared by the timer methods, DailyUpdate and the interrupt checks. The
 * remaining flows show dialogs and act on the button that is pressed.
 */
#include "app/GameControl.h"

#include <algorithm>

#include "app/StoreDataController.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/ServerBattles.h"
#include "data/account/UserAccountManager.h"
#include "data/game/GameSetting.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "foundation/storage/PlayerPrefsWrapper.h"
#include "foundation/text/Locale.h"
#include "foundation/time/ServerTime.h"
#include "screens/inventory/InventoryOptions.h"
#include "screens/inventory/items/ItemInventoryView.h"
#include "screens/shop/store/ShopDialogs.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserProfileLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

using State = IGameState::State;
using Type = DialogButton::ButtonType;
using Diamond = Game::GameSetting::Diamond;

DESCRIBE(GameControl, engine::Component)

namespace {

CV::GameStateController* States() {
  return CV::GameStateController::GetInstance();
}

}  // namespace

void GameControl::Init() {
  States()->SetDelegate(this);
}

// ---- the daily login

void GameControl::SetDailyUpdateTimer(int32_t dailyUpdateExpireRemain) {
  // With 0 or less left, the login counts as expired at once and no time is kept; with 3600 it
  // expires 3600 seconds from the server's present time.
  _userLoginExpired = dailyUpdateExpireRemain < 1;
  _userLoginExpireTime =
      _userLoginExpired ? CV::Timestamp() : Common::ServerTime::UnixTimestampNow() + dailyUpdateExpireRemain;
}

void GameControl::ClearDailyUpdateTimer() {
  _userLoginExpired = false;
  _userLoginExpireTime = {};
}

// The flag latches: once the time has passed it stays true until the timer is set or cleared. An
// unset time never counts as passed, and at the exact second of expiry the login still holds.
bool GameControl::IsUserLoginExpired() {
  if (!_userLoginExpireTime.isAny() && Common::ServerTime::UnixTimestampNow() > _userLoginExpireTime)
    _userLoginExpired = true;
  return _userLoginExpired;
}

// When forced, the login is marked as expired even if its time isn't up, so the interrupt checks
// agree until a new login resets it. Both states it can lead to are on ShouldInterrupt's list, so
// the change isn't itself interrupted.
void GameControl::DailyUpdate(bool force) {
  if (!IsUserLoginExpired() && !force) return;
  _userLoginExpired = true;
  // A battle whose win wasn't answered is offered again at the title only.
  const bool isBattleOpen = GameBattleLogic::GetInstance()->IsUnanswered();
  States()->RunState(isBattleOpen ? State::LaunchState : State::DownloadState);
}

// The exceptions come first, and the expiry is only looked at for states that aren't on the list.
// With an expired login a change to ShopMainState is interrupted, while one to MainMapState goes
// ahead.
bool GameControl::ShouldInterrupt(State, State nextState) {
  if (TutorialController::GetInstance()->IsAnyRunning()) return false;
  // Only this state tells the story after a battle that was won as the day ended. The next one logs in.
  if (nextState == State::AdventureState && GameEnterLogic::GetInstance()->GetLastScenarioFloorInfo())
    return false;
  // The title logs in itself.
  constexpr State mayGoOn[] = {State::GameplayState, State::MainMapState, State::DownloadState,
                               State::GrowthState,   State::LaunchState,  State::MainMenuState};
  return std::ranges::find(mayGoOn, nextState) == std::end(mayGoOn) && IsUserLoginExpired();
}

// DownloadState is on the list above, so running it from here doesn't cause another interruption.
void GameControl::DoInterrupt(State, State) {
  if (IsUserLoginExpired()) States()->RunState(State::DownloadState);
}

// Neither the index nor the value is looked at: whatever notification arrives here clears the
// timer.
void GameControl::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  ClearDailyUpdateTimer();
}

// A sub-code of 0 keeps the stock message as it is; another one is shown with the main code set to
// 0.
void GameControl::DoAPIErrorDailyUpdateFlow(int32_t errorSubCode) {
  auto message = API::GetErrorMessageInvalidData();
  if (errorSubCode != 0) {
    message->code = 0;
    message->subCode = errorSubCode;
  }
  _ShowDailyUpdate(std::move(message));
}

void GameControl::DoAPIErrorDailyUpdateFlow(const Server::Json::BaseJson& reply) {
  _ShowDailyUpdate(API::GetErrorMessageFromJson(reply));
}

// The server may refuse while the local timer still runs, so the update is forced. The message is
// given back after the dialog has received it and must not be used from then on.
void GameControl::_ShowDailyUpdate(std::shared_ptr<Common::Message> message) {
  DialogController::APIError::ErrorDialog(message, engine::Action<>(this, [this] { DailyUpdate(true); }));
  Common::Message::Return(message);
}

// ---- an interrupted battle

bool GameControl::IsRestoreDataExist() {
  auto store = StoreDataController::GetInstance();
  if (store->IsGameEnterDataExist() && store->IsGameplayProgressExist() &&
      !ServerBattles::HaveReplaced(GameEnterLogic::GetInstance()->currentFloorHash()))
    return true;
  GameBattleLogic::GetInstance()->ResetAllGameplayData();  // or the next battle would take it for its own
  return false;
}

// The login is marked as expired, yet both DownloadState and the GameplayState that follows are on
// ShouldInterrupt's list, so the way back into the battle stays open.
void GameControl::RestoreFlow() {
  *RestoreFlowFlag = true;
  _userLoginExpired = true;
  States()->RunState(State::DownloadState, {{"NextState", State::GameplayState}});
}

// ---- what runs out

void GameControl::DoNotEnoughStaminaAndPurchaseFlow() {
  // The profile is dereferenced unchecked, so a player must be logged in.
  const UserProfile& profile = *UserProfileController::GetInstance()->localProfile();
  auto items = profile.inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::All);
  // Keeps only consumables with one of these two ids. The list is a copy, so the inventory itself
  // loses nothing.
  std::erase_if(items, [](const auto& item) {
    return item->rewardType() != Game::ContentType::ItemConsume || (item->id() != 5601 && item->id() != 5602);
  });
  // A single diamond is enough to open the selection, even with no item left to list.
  if (profile.diamonds() > 0 || !items.empty())
    ItemInventoryViewUnit::ItemSelectDialog(items, {}, true);
  else
    DialogController::Show("LABEL_LACK_STAMINA", "APが足りないためバトルへいけません\n");
}

void GameControl::DoNotEnoughTicketAndPurchaseFlow() {
  using Reason = Game::ShopPurchaseReasonType;
  Reason reason{};
  // On refusal the reason is filled in: LackAsset leads to the diamond dialog, and other reasons
  // show nothing.
  if (UserProfileLogic::GetInstance()->CanPurchaseTicket(&reason)) {
    std::string price = Common::Locale::Get("SHOP_TP_MSG", "@DIAMOND", Diamond::diamondRestoreTicket(),
                                            "@NUM", Diamond::restoreTicketAmount());
    DialogController::Show("LABEL_LACK_TICKET", Common::Locale::Get("LABEL_YES_NO") + price, "LABEL_CANCEL",
                           Type::BottomCancel, {}, "LABEL_OK", Type::BottomOK,
                           {this, [this](const std::string&) { _BuyTicket(); }});
  } else if (reason == Reason::LackAsset) {
    DialogController::Show("LABEL_LACK_TICKET", "LABEL_GOTO_SHOP",
                           [](const std::string&) { OpenDiamondShop(); });
  }
}

// Sells nothing here: it tells how many diamonds are held and hands onClosed to the dialog as its
// dismiss callback.
void GameControl::OpenDiamondShop(engine::Action<> onClosed) {
  int32_t held = LocalPlayer::Profile().diamonds();
  auto info =
      DialogInfo::OfMessage("SHOP_DIAMONDS_TITLE", Common::Locale::Get("SHOP_DIAMONDS_MSG", "@NUM", held));
  info->AddBottomButton("LABEL_OK", Type::BottomOK);
  info->dismissCallback = std::move(onClosed);
  DialogController::Show(info);
}

void GameControl::_BuyTicket() {
  UserProfileLogic::GetInstance()->PurchaseTicket([] {
    WidgetDialogs.TellBought(Common::Locale::Get("LABEL_LACK_TICKET"), Common::Locale::Get("UI_I01_7"),
                             VoiceOver::VO_Shop_6);
  });
}

void GameControl::HeroInventoryIsFullFlow() {
  auto info = DialogInfo::Make();
  info->title = "LABEL_INVENTORY_FULL";
  info->AddLine(
      {DialogLabel::Make("LABEL_INVENTORY_REACT_LIMIT")->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton("LABEL_EXTEND_INVENTORY", Type::BottomLongOK,
                        {this, [this](const std::string&) { _OfferInventoryExtension(); }});
  // Selling opens the hero inventory in its Sale layout, with the selection capped at ten cards
  // and BredStoryView named as the view to return to.
  info->AddBottomButton("LABEL_SELL_HERO", Type::BottomLongOK, [](const std::string&) {
    constexpr int32_t MostAtOnce = 10;
    CV::ViewController::GetInstance()->SwitchView("HeroInventoryView",
                                                  {{"Title", Common::Locale::Get("UI_F09_08")},
                                                   {"BackView", "BredStoryView"},
                                                   {"InventoryLayout", InventoryLayout::Sale},
                                                   {"SelectedCardMax", MostAtOnce}});
  });
  DialogController::Show(info);
}

// Each obstacle has its own message and ends the flow; the offer is made only after all checks
// have passed.
void GameControl::_OfferInventoryExtension() {
  constexpr const char* title = "SHOP_EXTEND_INVENTORY_TITLE";
  if (GameServer::GetInstance()->isOfflineMode()) {
    DialogController::Show("Error", "Please use UAT or Production Server to use it.");
    return;
  }
  if (Game::ShopPurchaseReasonType reason{};
      !UserInventoryLogic::GetInstance()->CanExtendHeroInventory(1, &reason)) {
    // Two texts cover the refusals: MeetLimit says that the maximum is reached, and any other
    // reason is shown as a lack of diamonds.
    bool isAtLimit = reason == Game::ShopPurchaseReasonType::MeetLimit;
    DialogController::Show(title, isAtLimit ? "SHOP_EXTEND_INVENTORY_MAX" : "SHOP_LACK_DIAMOND");
    return;
  }
  WidgetDialogs.OfferExtension();
}

// The preferences go last, so that anything the first two steps write there is removed too; Save
// then stores the emptied state.
void GameControl::DeleteAllLocalData() {
  UserAccountManager::GetInstance()->DeleteLocalAccount();
  StoreDataController::GetInstance()->ResetAll();
  CV::PlayerPrefsWrapper::DeleteAll();
  CV::PlayerPrefsWrapper::Save();
}
