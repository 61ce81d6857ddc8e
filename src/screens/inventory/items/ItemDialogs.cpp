// The dialogs in which an item is used, or stamina is restored.

#include "app/resource/ResourceManager.h"
#include "data/player/PlayerReplies.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/items/UseItemIcon.h"
#include "frontend2/parts/ScrollContent.h"
#include "screens/inventory/items/ItemInventoryView.h"
#include "screens/shop/store/ShopDialogs.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"
#include "ui/DialogController.h"

using Common::Locale;
using engine::Action;
using engine::Ref;
using LocalPlayer::Profile;
using Type = DialogButton::ButtonType;

namespace {

constexpr float ListWidth = 640, ListHeight = 504, RowGap = 12;  // three rows

KOVA_Manager& Canvas() {
  return *KOVA_Manager::Instance();
}

// Builds the question shared by items and stamina. The name is filled in under both spellings of
// the placeholder, so a text may use either. Cancelling pops this dialog; on confirming, the
// callers' own handlers remove it with DialogDelete, PurchaseStamina at once and ItemUseDialog
// when the reply arrives.
Ref<KOVA_DialogBase> AskToUse(const std::string& name, const std::string& details, const Action<>& onEnter) {
  std::string question = Locale::Get("UI_A09_2", "@NAME", name, "@Name", name);
  Ref<KOVA_DialogBase> dialog = Canvas().DialogPush(name, question + "\n" + details);
  dialog->SetUpDialog(onEnter, {}, {dialog, &KOVA_DialogBase::PopOut});
  return dialog;
}

// Handles the server's reply. Any respond value but 1 ends in the error dialog, with the profile
// untouched and use_action not called. On success the profile is updated before use_action runs,
// because that action may redraw a list from the profile, as the item grid's refresh does.
void OnConsumed(const Content& item, const Server::Json::GenericJson& reply, const Action<>& use_action) {
  std::string name = item.contentTypeText();
  Canvas().DialogDelete();
  if (reply.respond != 1) return DialogController::APIError::ErrorDialog(reply, API::Request(), name);
  LocalPlayer::Apply(reply);
  Profile().UpdateItemInventory(reply.itemInventory);
  Profile().inventory.UpdateHero(reply.heroInventory);
  Profile().inventory.UpdateTutor(reply.tutorInventory, true);
  use_action();
  // With item.amount() at 5 the text shows 5 and 4, since the request consumes exactly one.
  Canvas().DialogPush(
      name, Locale::Get("ITEM_USE_MES", "@NAME", name, "@DISC", item.contentTypeDescription()) + "\n" + name +
                Locale::Get("D_GENERAL_TEXT_ITEMCHANGENUM", "{0}", Locale::Get("D_GENERAL_TEXT_ITEMNUM"),
                            "{1}", item.amount(), "{2}", item.amount() - 1));
}

void ShowPurchaseAPFailPopup(Game::ShopPurchaseReasonType failType) {
  using enum Game::ShopPurchaseReasonType;
  DialogController::Show("UI_I01_1", failType == LackAsset   ? "SHOP_LACK_DIAMOND"
                                     : failType == MeetLimit ? "UI_Z_07"
                                                             : "");
}

// Bound to the OK button alone, so the button's name isn't needed. The thanks are shown from the
// purchase's callback, not when the request is made.
void BuyStamina(const std::string& /*button*/) {
  UserProfileLogic::GetInstance()->PurchaseStamina([] {
    WidgetDialogs.TellBought(Locale::Get("UI_I01_1"), Locale::Get("UI_I01_6"), VoiceOver::VO_Shop_5);
  });
}

// The amount is only shown in the first question; it is the number of diamonds owned, not the
// price. Confirming leads to the check whether stamina can be bought, then to a second dialog with
// the real price, and only its OK button buys.
void PurchaseStamina(int32_t amount) {
  AskToUse("夢石", Locale::Get("D_GENERAL_TEXT_ITEMNUM") + " " + std::to_string(amount), [] {
    Canvas().DialogDelete();
    Game::ShopPurchaseReasonType failType{};
    if (!UserProfileLogic::GetInstance()->CanPurchaseStamina(&failType))
      return ShowPurchaseAPFailPopup(failType);
    std::string price =
        Locale::Get("SHOP_AP_MSG", "@DIAMOND", Game::GameSetting::Diamond::diamondRestoreStamina(), "@NUM",
                    Profile().maxStamina());
    DialogController::Show("UI_I01_1", price, "LABEL_CANCEL", Type::BottomCancel, {}, "LABEL_OK",
                           Type::BottomOK, &BuyStamina);
  });
}

}  // namespace

void ItemInventoryViewUnit::ItemUseDialog(std::shared_ptr<Content> item, Action<> use_action,
                                          bool /*enable_ok*/) {
  // Captures by value, because the player's answer and the server's reply come after this function
  // has returned. The shared pointer keeps the item alive until then.
  auto consume = [=] {
    API::ItemConsume(item->id(), 1,
                     [=](const Server::Json::GenericJson& reply) { OnConsumed(*item, reply, use_action); });
  };
  AskToUse(item->contentTypeText(), item->contentTypeDescription(), consume)
      ->SetUpDialogButtonText(Locale::Get("UI_C00_03"), Locale::Get("LABEL_NO"), "");
}

void ItemInventoryViewUnit::ItemSelectDialog(const Items& itemList, Action<> use_action, bool enable_ok) {
  auto resources = CV::ResourceManager::GetInstance();
  Ref<KOVA_DialogBase> dialog =
      Canvas().DialogPush(Locale::Get("SUB_ERR_MSG_174"), Locale::Get("D_GENERAL_TEXT_APHUSOKU"));
  Ref<ScrollContent> list =
      dialog->SetUpDialog(resources->Load("ScrollContent"))->GetComponent<ScrollContent>();
  list->Resize(ListWidth, ListHeight);
  list->SetUp(RowGap, RowGap, RowGap, 0, 0);
  // The helper may capture by reference, as it is used only inside this function. The tap handlers
  // passed to it run later and so must not refer to locals.
  auto addRow = [&](const std::string& icon, const std::string& description, const std::string& remaining,
                    const Action<>& onTap) {
    list->CreateChild(resources->Load("UseItem"))
        ->GetComponent<UseItemIcon>()
        ->Init(icon, description, remaining, {}, {}, {}, onTap);
  };
  // Diamonds get the first row, and only if the player has some. The handler reads their number
  // again on the tap, so the question doesn't show the number from when the list was built.
  if (Profile().diamonds() > 0)
    addRow("0010", Locale::Get("ITEM_CONSUME_DISC_0007"),
           Locale::Get("D_GENERAL_TEXT_YUMEISHI") +
               Locale::Get("D_GENERAL_TEXT_INVENTRY", "{0}", Profile().diamonds()),
           [] { PurchaseStamina(Profile().diamonds()); });
  for (const auto& item : itemList)
    addRow(item->iconId(), item->contentTypeDescription(), item->text(),
           [=] { ItemUseDialog(item, use_action, enable_ok); });
  dialog->SetUpDialog({}, {}, {dialog, &KOVA_DialogBase::PopOut});
  // A tap on a row is the choice, so there is nothing for the enter button to confirm.
  dialog->EnterButtonActive(false);
  dialog->SetUpDialogButtonText("", Locale::Get("LABEL_CLOSE"), "");
}
