/*
 * Shows the shop's messages and questions through one of two dialog systems, chosen by `_look`:
 * `KOVA_Manager` for a canvas screen, `DialogController` for a widget screen. `Tell` and `Ask`
 * hide that choice, and the larger dialogs are built on them. An answer may come after the method
 * has returned, so the callbacks carry a copy of the object or of its look. A full inventory leads
 * over two questions: the one in `TellInventoryIsFull`, then `OfferExtension` with the price.
 */
#include "screens/shop/store/ShopDialogs.h"

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "data/game/GameSetting.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/inventory/hubs/HubStates.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "ui/DialogController.h"

using Common::Locale;
using LocalPlayer::Profile;
using Diamond = Game::GameSetting::Diamond;
using Reason = Game::ShopPurchaseReasonType;
using Type = DialogButton::ButtonType;

namespace {

constexpr float ThanksDelay = 0.7f;

std::string ExtensionTitle() {
  return Locale::Get("SHOP_EXTEND_INVENTORY_TITLE");
}

}  // namespace

void ShopDialogs::Tell(Text title, Text text) const {
  if (_look == Look::Canvas)
    KOVA_Manager::Instance()->DialogPush(title, text);
  else
    DialogController::Show(title, text);
}

// `no` is the key of the refusing button and reaches the widget dialog alone. Neither look gets an
// action for a refusal.
void ShopDialogs::Ask(Text title, Text text, const engine::Action<>& onYes, const char* no) const {
  if (_look == Look::Canvas)
    KOVA_Manager::Instance()->DialogPush(title, text)->SetUpChoice(onYes);
  else
    DialogController::Show(title, text, no, Type::BottomCancel, {}, "LABEL_OK", Type::BottomOK,
                           [onYes](const std::string&) { onYes(); });
}

void ShopDialogs::TellBought(Text title, Text text, VoiceOver thanks) const {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3006);
  SoundManager::GetInstance()->PlayVO(thanks, ThanksDelay);
  Tell(title, text);
}

void ShopDialogs::TellLackOfDiamonds(Text title) const {
  if (_look == Look::Widgets) return Tell(title, LackOfDiamonds());
  auto dialog = KOVA_Manager::Instance()->DialogPush(title, LackOfDiamonds());
  dialog->SetUpDialog({}, {}, {dialog, &KOVA_DialogBase::PopOut});
  dialog->SetUpDialogButtonText("", Locale::Get("LABEL_CLOSE"), "");
}

void ShopDialogs::OfferExtension() const {
  auto buy = [dialogs = *this] {
    const UserInventory& inventory = Profile().inventory;
    // Both capacities are copied before the purchase. The callback reads the profile again for the
    // new ones, so old ones read there would show the same number twice.
    UserInventoryLogic::GetInstance()->ExtendHeroInventory(
        1, [dialogs, heroes = inventory.heroCapacity(), tutors = inventory.tutorCapacity()] {
          const std::string growth = Locale::Get("SHOP_EXTENDED_INVENTORY", "@HEROES", heroes, "@MOREHEROES",
                                                 Profile().inventory.heroCapacity(), "@TUTORS", tutors,
                                                 "@MORETUTORS", Profile().inventory.tutorCapacity());
          dialogs.TellBought(ExtensionTitle(), Locale::Get("UI_I01_8") + "\n" + growth, VoiceOver::VO_Shop_7);
        });
  };
  Ask(ExtensionTitle(),
      Locale::Get("SHOP_EXTEND_INVENTORY_MSG", "@DIAMOND", Diamond::diamondExtendInventory(), "@NUM",
                  Diamond::extendInventorySize()),
      buy);
}

void ShopDialogs::TellInventoryIsFull() const {
  // When the check fails, the reason decides: a lack of diamonds shows the holdings, and anything
  // else counts as the largest size reached and offers the way to the cards.
  if (Reason reason{}; UserInventoryLogic::GetInstance()->CanExtendTutorInventory(1, &reason)) {
    Ask(
        ExtensionTitle(), Locale::Get("TUTOR_IS_FULL_LACK_MESSAGE"),
        [dialogs = *this] { dialogs.OfferExtension(); }, "LABEL_NO");
  } else if (reason == Reason::LackAsset) {
    TellLackOfDiamonds(ExtensionTitle());
  } else {
    auto goToCards = [look = _look] {
      KOVA_Manager::Instance()->ViewDelete();
      if (look == Look::Canvas) return TeamMainState::RunWithCharaTop();
      CV::GameStateController::GetInstance()->RunState(IGameState::State::TeamMainState);
    };
    Ask(ExtensionTitle(), Locale::Get("TUTOR_IS_FULL_MAX_MESSAGE"), goToCards, "LABEL_NO");
  }
}

std::string ShopDialogs::LackOfDiamonds() {
  return Locale::Get("SHOP_LACK_NOT_ENOUTH_STONE") + "\n所持夢石：" + std::to_string(Profile().diamonds()) +
         "\n(有償夢石:" + std::to_string(Profile().PayDiamond()) +
         ")\n(無償夢石:" + std::to_string(Profile().FreeDiamond()) + ")";
}

// The price must be covered beforehand, as nothing here keeps a part from going below zero. With
// 100 bought, 30 free and a price of 50, the free part pays 30 and the bought one 20, which leaves
// 80 and 0. With `isPurchasedOnly` it leaves 50 and 30.
std::string ShopDialogs::DiamondsAfter(int32_t price, bool isPurchasedOnly) {
  int32_t purchased = Profile().GetPurchasedDiamond(), free = Profile().free_diamond();
  int32_t paidByFree = isPurchasedOnly ? 0 : std::min(price, free);
  return Locale::Get(isPurchasedOnly ? "UI_I02_24" : "UI_I02_23", "@PURCHASED_BEFORE", purchased,
                     "@PURCHASED_AFTER", purchased - (price - paidByFree), "@FREE_BEFORE", free,
                     "@FREE_AFTER", free - paidByFree);
}
