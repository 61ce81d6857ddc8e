/*
 * Turns links into jumps to a screen of the game. A received link is parsed and stored: the latest
 * view waits for ExecuteAppLinkAction, while redeem codes queue up. DoAppLinkAction jumps at once,
 * and its text forms go through the same parser. DestinationOf maps a view to a state and its
 * options.
 */
#include "app/AppLinkHandler.h"

#include "app/GameControl.h"
#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/MParser.h"
#include "foundation/time/ServerTime.h"
#include "ui/DialogController.h"

using State = IGameState::State;

namespace {

// From "?view=3&extra=5", the name "extra" gives "5". A missing parameter looks the same as an
// empty one.
std::string_view Parameter(std::string_view parameters, const std::string& name) {
  size_t at = parameters.find(name + "=");
  if (at == std::string_view::npos) return {};
  parameters.remove_prefix(at + name.size() + 1);
  return parameters.substr(0, parameters.find('&'));
}

State RunningState() {
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  // Any stands for no state at all, and CanExcuteAppLinkAction lets it pass.
  return state ? state->state : State::Any;
}

}  // namespace

bool AppLinkHandler::AppLinkItem::isVaild() const {
  return expireTime.isAny() || expireTime.GetRemainTime() > 0;
}

std::string AppLinkHandler::AppLinkItem::ToString() const {
  return "[AppLinkItem view=" + EnumName(viewAction) + ", extra=" + extra + ", redeem=" + redeem +
         ", expireTime=" + std::to_string(expireTime.time) + "]";
}

std::optional<AppLinkHandler::AppLinkItem> AppLinkHandler::ParseAppLinkItem(std::string_view url) {
  // The search starts at the scheme's end. Without "://" it starts at npos and finds nothing, so
  // such a text is no link.
  size_t query = url.find('?', url.find("://"));
  if (query == std::string_view::npos) return std::nullopt;
  url.remove_prefix(query);
  // A second after the epoch, so a link without a readable end time has expired.
  constexpr int32_t LongAgo = 1;
  int32_t view = ReadNumber<int32_t>(Parameter(url, "view")).value_or(0);
  // Checked before the cast, so an unknown number becomes NONE instead of a value outside the
  // enum.
  return AppLinkItem{
      view >= 0 && view < int32_t(ViewAction::COUNT) ? ViewAction(view) : ViewAction::NONE,
      std::string(Parameter(url, "extra")), std::string(Parameter(url, "redeem")),
      Common::ServerTime::UnixTimestamp(ReadNumber<int32_t>(Parameter(url, "endtime")).value_or(LongAgo))};
}

std::optional<AppLinkHandler::Destination> AppLinkHandler::DestinationOf(const AppLinkItem& item) {
  const std::string_view extra = item.extra;
  // Empty when the extra isn't a number; the views below then open without a target.
  const std::optional<int32_t> number = ReadNumber<int32_t>(extra);
  auto mode = [](State state, const char* name) { return Destination{state, {{"MODE", name}}}; };
  std::optional<Destination> to;
  switch (item.viewAction) {
    case ViewAction::Multiplay:
      to = mode(State::AdventureMainState, "MP");
      if (!extra.empty()) to->options.Set("RoomId", item.extra);
      break;
    case ViewAction::BredStoryView:
      to = mode(State::MainMapState, "BRED");
      if (number) to->options.Set("StoryID", *number);
      break;
    case ViewAction::AdventureMapView:
      to = {State::AdventureMainState, {{"IS_EVENT", extra == "2"}}};
      break;
    case ViewAction::MissionMainView: {
      to = mode(State::MainMapState, "MISSION");
      std::vector<std::string> fields = MParser::ToStringArray(extra, ',');
      // Makes both fields exist: "7" becomes "7" and "", and the second then reads as no number.
      fields.resize(2);
      std::optional<int32_t> type = ReadNumber<int32_t>(fields[0]), id = ReadNumber<int32_t>(fields[1]);
      // The group needs both numbers. With one missing, the mission screen still opens, but
      // without a group.
      if (!type || !id) break;
      to->options.Set("GROUPTYPE", *type);
      to->options.Set("GROUPID", *id);
      break;
    }
    case ViewAction::GachaView:
      to = mode(State::ShopMainState, "GACHA");
      to->options.Set("MachineID", number.value_or(-1));
      break;
    case ViewAction::CoinShopView:
      to = mode(State::ShopMainState, "COINSHOP");
      break;
    default:
      // Leaves the result empty, and DoAppLinkAction then changes no state.
      break;
  }
  return to;
}

void AppLinkHandler::OnReceiveAppLinkInternally(const std::string& url) {
  Watchdog::Log("AppLink Received: " + url);
  if (std::optional<AppLinkItem> item = ParseAppLinkItem(url)) {
    Debug::Log(item->ToString());
    // A newer view replaces one that still waits, whereas codes are all kept. One link can bring
    // both.
    if (item->isViewAction()) _viewActionItem = item;
    if (item->isRedeemCode()) _redeemItems.push_back(*item);
  }
  // Told last, so that the listener finds the item already stored.
  _listener.Tell(&IAppLinkListener::OnReceiveAppLinkData);
}

// ExecuteAppLinkAction doesn't ask this itself, so its caller has to.
bool AppLinkHandler::CanExcuteAppLinkAction() const {
  State now = RunningState();
  return now != State::GameplayState && now != State::LaunchState && now != State::MainMenuState &&
         now != State::GrowthState;
}

bool AppLinkHandler::ExecuteAppLinkAction() {
  // Taken out before the check, so a link runs once at most and an expired one is dropped.
  std::optional<AppLinkItem> item = std::exchange(_viewActionItem, std::nullopt);
  if (!item || !item->isVaild()) return false;
  DoAppLinkAction(*item);
  return true;
}

void AppLinkHandler::DoAppLinkAction(const std::string& viewAction, const std::string& extra) {
  // The view is its number as text. The extra mustn't contain "&", where Parameter would end it.
  DoAppLinkAction("internal://?view=" + viewAction + "&extra=" + extra + "&endtime=0");
}

void AppLinkHandler::DoAppLinkAction(const std::string& url) {
  if (std::optional<AppLinkItem> item = ParseAppLinkItem(url)) DoAppLinkAction(*item);
}

void AppLinkHandler::DoAppLinkAction(const AppLinkItem& item) {
  // Opened without a change of state, so DestinationOf has no case for it.
  if (item.viewAction == ViewAction::DiamondShopView) return GameControl::OpenDiamondShop();
  // The lobby isn't left for another room: a link to the room the player is in does nothing, and a
  // different one shows an error.
  if (item.viewAction == ViewAction::Multiplay && RunningState() == State::BattleLobbyState) {
    if (GameEnterLogic::GetInstance()->roomPassword() != item.extra)
      DialogController::Show("LABEL_TITLE_ERR", "MP_LINK_INVALID_MSG");
    return;
  }
  if (std::optional<Destination> to = DestinationOf(item))
    CV::GameStateController::GetInstance()->RunState(to->state, to->options);
}
