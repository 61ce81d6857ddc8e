/*
 * Takes a draw from the player's request to the show. An order checks that it can be drawn, words
 * the question for the way it is paid, and yields an action that sends it. The reply goes to
 * DrawResults, which holds a loading task while monsters and the view are loaded, then pushes the
 * view with the card list as its follow-up. Check has to come before Price, which dereferences a
 * cost that may be null.
 */
#include "screens/shop/gacha/DrawOrder.h"

#include "app/LoadingController.h"
#include "app/view/ViewController.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "engine/objects/EnumNames.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/grids/SimpleTutorInventoryView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"

using Common::Locale;
using CV::ViewController;
using engine::Action;
using Game::ContentType;
using LocalPlayer::Profile;
using LuckyDraw::DrawCardResult;
using LuckyDraw::LuckyDrawLogic;
using LuckyDraw::MachineType;
using Reason = Game::ShopPurchaseReasonType;

// A single draw asks with 0 and a draw of ten with 9, so taking the last free place doesn't count
// as overfilling.
bool DrawOrder::OverfillsInventory() const {
  return UserInventoryLogic::GetInstance()->TutorInventoryIsFull(_count - 1);  // to fill it is allowed
}

bool DrawOrder::Check(const ShopDialogs& dialogs) const {
  Reason reason{};
  if (LuckyDrawLogic::GetInstance()->CanDrawCard(_machine->id, _count, &reason)) return true;
  std::string title = Locale::Get("UI_I02_13");
  if (reason != Reason::LackAsset) {
    // The text key is built from the enumerator's name, so a new or renamed reason needs a text to
    // match.
    dialogs.Tell(title, Locale::Get("UI_I02_" + EnumName(reason)));
  } else if (!_cost || !_machine->finalCost()) {
    // Ends here without a price, as the branches below dereference both costs.
    dialogs.Tell(title, Locale::Get("UI_I02_WrongRequest"));
  } else if (_cost->rewardType() == ContentType::Diamond) {
    dialogs.TellLackOfDiamonds(title);
  } else {
    std::string text = Locale::Get("LABEL_LACK_ASSET", "@ASSET", _machine->finalCost()->contentTypeText());
    if (_machine->type == MachineType::Friend)
      text += " \n現在 " + std::to_string(Profile().FriendPoint) + "\n必要" + std::to_string(_cost->amount());
    dialogs.Tell(title, text);
  }
  return false;
}

bool DrawOrder::IsFree() const {
  return _machine->type == MachineType::CoolDown && _machine->IsFreeToDrawNow();
}

// The machine's minimum count takes finalCost, any other count finalCostMulti: with a minimum of
// 1, an order of 10 is charged the latter.
const Content& DrawOrder::Price() const {
  return *(_count == _machine->drawMinimumCount ? _machine->finalCost() : _machine->finalCostMulti());
}

int32_t DrawOrder::_Held(const Content& price) {
  switch (price.rewardType()) {
    case ContentType::Diamond:
      return Profile().diamonds();
    case ContentType::LuckyDrawTicket:
      return Profile().inventory.GetItemAmount(Game::ItemType::LuckyDrawTicket, price.id());
    case ContentType::LuckyDrawCoin:
      return Profile().inventory.GetItemAmount(Game::ItemType::LuckyDrawCoin, price.id());
    case ContentType::FriendPoint:
      return Profile().FriendPoint;
    default:
      return 0;
  }
}

std::string DrawOrder::_Heading() const {
  return _machine->title + " " + Locale::Get("UI_I02_22", "@NUM", _count, "@PRICE", Price().text()) + "\n";
}
std::string DrawOrder::FreeQuestion() const {
  return Locale::Get("UI_I02_17", "@NUM", _count);
}
std::string DrawOrder::DiamondQuestion(bool isPurchasedOnly) const {
  return _Heading() + ShopDialogs::DiamondsAfter(Price().amount(), isPurchasedOnly);
}
std::string DrawOrder::ItemQuestion() const {
  return _Heading() + Price().contentTypeText() + ":" + Balance();
}
// With 30 held and a price of 5 this reads "30 → 25"; the difference isn't clamped at zero.
std::string DrawOrder::Balance() const {
  int32_t held = _Held(Price());
  return std::to_string(held) + " → " + std::to_string(held - Price().amount());
}

// The action captures machine and count by value, not the order, so it may outlive it. Show is
// called before onDrawn, so the loading task is already in place when the caller hears of the
// reply.
Action<> DrawOrder::Sending(Action<> onDrawn, Action<> onShown) const {
  auto show = [onDrawn = std::move(onDrawn), onShown = std::move(onShown)](const DrawCardResult& result) {
    DrawResults::GetInstance()->Show(result, onShown);
    onDrawn();
  };
  return [machine = _machine, count = _count, show] {
    LuckyDrawLogic::GetInstance()->DrawCard(machine, count, show);
  };
}

void DrawResults::Show(const DrawCardResult& result, Action<> onShown) {
  // One copy shared by both actions below, because they may run when the referenced result is
  // gone.
  auto drawn = std::make_shared<DrawCardResult>(result);
  Action<> list = [drawn] {
    ViewController::GetInstance()->SwitchView(
        "SimpleTutorInventoryView",
        {{"Title", Locale::Get("UI_F09_18")},
         {"BackView", "GachaView"},
         {"GachaResult", drawn},
         {"InventoryLayout", InventoryLayout::ViewOnly},
         {"SelectedCardMax", 0},
         {"TutorInventoryLayout", SimpleTutorInventoryView::TutorInventoryLayout::GachaResult}});
  };
  auto push = [this, drawn, list, onShown = std::move(onShown)] {
    LoadingController::GetInstance()->RemoveLoadingTask(this);
    ViewController::GetInstance()->PushView("DrawGachaView", {{"DrawCardResult", drawn}, {"callback", list}});
    onShown();
  };
  // From the start, so that no second draw is asked for meanwhile.
  LoadingController::GetInstance()->AddLoadingTask(this);
  SpineMonsterManager::GetInstance()->LoadMonstersWithMonsterId(
      {result.newTutorId.begin(), result.newTutorId.end()},
      [push] { ViewController::GetInstance()->AyncPreloadView("DrawGachaView", push); });
}
