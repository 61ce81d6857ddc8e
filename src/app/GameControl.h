#pragma once

#include "app/ApplicationControl.h"
#include "app/state/GameStateController.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/text/Message.h"
#include "foundation/time/Timestamp.h"

namespace Server::Json {
struct BaseJson;
}

// What many screens share: the daily login, after which every change of the game state leads to a new login,
// the way back into an interrupted battle, and what the player sees when something runs out.
class GameControl : public LogicComponent<GameControl>,
                    public CV::IGameStateControlDelegate,
                    public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  // Set while an interrupted battle is being resumed.
  static inline engine::Global<bool> RestoreFlowFlag;

  // From a login: how many seconds it is good for.
  void SetDailyUpdateTimer(int32_t dailyUpdateExpireRemain);
  void ClearDailyUpdateTimer();
  bool IsUserLoginExpired();
  void DailyUpdate(bool force);
  // The server said that the day has changed: tells the player, then logs in again.
  void DoAPIErrorDailyUpdateFlow(int32_t errorSubCode);
  void DoAPIErrorDailyUpdateFlow(const Server::Json::BaseJson& reply);

  // Both records of a battle are stored, and have been read. One alone is dropped.
  bool IsRestoreDataExist();
  void RestoreFlow();

  void DoNotEnoughStaminaAndPurchaseFlow();
  void DoNotEnoughTicketAndPurchaseFlow();
  // Diamonds can't be bought: it tells where they are earned. `onClosed` runs once.
  static void OpenDiamondShop(engine::Action<> onClosed = {});
  void HeroInventoryIsFullFlow();
  void ShowNotReady() {}  // a button without a function stays silent

  // The account, everything stored, and the preferences.
  void DeleteAllLocalData();

  bool ShouldInterrupt(IGameState::State currentState, IGameState::State nextState) override;
  void DoInterrupt(IGameState::State currentState, IGameState::State nextState) override;
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

 private:
  void _ShowDailyUpdate(std::shared_ptr<Common::Message> message);
  void _BuyTicket();
  void _OfferInventoryExtension();

  bool _userLoginExpired = false;
  CV::Timestamp _userLoginExpireTime;  // unset while it isn't known
};
