#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/state/IGameState.h"
#include "app/state/StateOptions.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/time/Timestamp.h"

class IAppLinkListener {
 public:
  virtual void OnReceiveAppLinkData() = 0;

 protected:
  ~IAppLinkListener() = default;
};

// Leads to the screen that a link names: "internal://?view=6&extra=3&endtime=0". One that is received waits
// until a screen runs it; no links come from outside the game.
class AppLinkHandler : public Singleton<AppLinkHandler> {
 public:
  enum class ViewAction : int32_t {
    NONE,
    WebPage,
    Multiplay,
    BredStoryView,
    AdventureMapView,
    MissionMainView,
    GachaView,
    DiamondShopView,
    CoinShopView,
    COUNT
  };

  struct AppLinkItem {
    bool isViewAction() const { return viewAction != ViewAction::NONE; }
    bool isRedeemCode() const { return !redeem.empty(); }
    bool isVaild() const;
    std::string ToString() const;

    ViewAction viewAction = ViewAction::NONE;
    std::string extra = {}, redeem = {};
    CV::Timestamp expireTime = {};  // unset: never
  };
  static std::optional<AppLinkItem> ParseAppLinkItem(std::string_view url);

  // The state that a link opens, where it opens one.
  struct Destination {
    IGameState::State state;
    StateOptions options;
  };
  static std::optional<Destination> DestinationOf(const AppLinkItem& item);

  void OnReceiveAppLinkInternally(const std::string& url);
  bool IsThereAnyActionReceived() const { return _viewActionItem.has_value(); }
  bool CanExcuteAppLinkAction() const;
  // Runs what waits, unless it has expired; it waits no longer either way.
  bool ExecuteAppLinkAction();
  const std::vector<AppLinkItem>& GetRedeemCodeList() const { return _redeemItems; }

  // At once, whatever its expiry and whatever waits.
  void DoAppLinkAction(const std::string& viewAction, const std::string& extra);
  void DoAppLinkAction(const std::string& url);
  void DoAppLinkAction(const AppLinkItem& item);

  void AddAppLinkListener(engine::Listener<IAppLinkListener> listener) { _listener.AddOnce(listener); }
  void RemoveAppLinkListener(engine::Listener<IAppLinkListener> listener) { _listener.Remove(listener); }

 private:
  std::optional<AppLinkItem> _viewActionItem;
  std::vector<AppLinkItem> _redeemItems;
  engine::Listeners<IAppLinkListener> _listener;
};
