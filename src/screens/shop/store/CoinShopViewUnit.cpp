/*
 * Shows one offer of the coin shop as a list row and leads the player through buying it. Make
 * turns the layout's folder into the pattern row, and ItemCreate fills a row with an offer,
 * perhaps many times over as rows are reused. A click reaches ClickBtn by way of the view, which
 * asks ShopLogic whether the purchase is possible and then opens either a question or a refusal.
 * Only the confirming button of that question sends the purchase, and the list is refreshed when
 * the player dismisses the message of success.
 */
#include "screens/shop/store/CoinShopViewUnit.h"

#include "app/sound/SoundManager.h"
#include "data/rewards/Shop.h"
#include "foundation/text/Locale.h"
#include "screens/shop/store/CoinShopView.h"
#include "screens/shop/store/ShopDialogs.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using Game::ContentType;
using Dress = CV::ShortcutExtensions;
using Reason = Game::ShopPurchaseReasonType;
using ShopRow = CoinShopViewUnit;
using Type = DialogButton::ButtonType;

DESCRIBE(CoinShopViewUnit, SimpleOptionItem, {"view", &ShopRow::view}, {"name", &ShopRow::nameLBL},
         {"price", &ShopRow::priceLBL}, {"limit", &ShopRow::limitLBL}, {"endTime", &ShopRow::endTimeLBL},
         {"currency", &ShopRow::currencyIcon}, {"mask", &ShopRow::mask}, {"buy", &ShopRow::buyGo},
         {"iconPos", &ShopRow::iconPos}, {"height", &ShopRow::height})

namespace {

constexpr int GoodsDepth = 100, MaskDepth = 200;
constexpr engine::Color Red = engine::Color::FromBytes(0xFF, 0x8A, 0x80);

const char* LimitKey(Game::Interval period) {
  switch (period) {
    case Game::Interval::Daily:
      return "UI_I07_14";
    case Game::Interval::Weekly:
      return "UI_I07_15";
    case Game::Interval::Monthly:
      return "UI_I07_16";
    default:
      return "UI_I07_5";
  }
}

// Only a price in exp rolls can be split with soul rolls. With 3 exp and 2 soul rolls both parts
// are named; with 0 and 5 just the soul rolls, with 5 and 0 just the exp rolls. Other prices
// ignore both numbers.
std::string CostText(const Content& price, int32_t expRolls, int32_t soulRolls) {
  if (price.rewardType() != ContentType::ExpRoll) return price.text();
  std::string own = price.contentTypeText() + " x " + std::to_string(expRolls);
  std::string soul = Locale::Get("ICON_0003") + " x " + std::to_string(soulRolls);
  if (soulRolls == 0) return own;
  return expRolls == 0 ? soul : Locale::Get("UI_I07_26", "@ITEM1", soul, "@ITEM2", own);
}

// Refreshes with new offers but without going to the top, so the player keeps his place in the
// list.
DialogItem::Callback Refreshing(const Ref<CoinShopView>& view) {
  return {view, [view](const std::string&) { view->RefreshList(true, false); }};
}

}  // namespace

Ref<ShopRow> CoinShopViewUnit::Make(const ScreenLayout& layout, Ref<CoinShopView> view) {
  Ref<SceneObject> object = layout.Layer("MID_UNIT");
  engine::Vector3 middle = layout.Place("MID_UNIT_BTN_FRAME");
  // Moves the parts so that the middle of the frame becomes the row's origin: with the middle at
  // 200, a part at 250 ends up at 50. The icon's position below is shifted by the same amount.
  for (SceneObject* child : object->Children()) child->SetLocalPosition(child->LocalPosition() - middle);

  Ref<ShopRow> row = object->AddComponent<ShopRow>();
  row->view = view;
  row->height = layout.Rect("MID_UNIT_BTN_FRAME").height();
  row->iconPos = layout.Place("MID_UNIT_REF_ICON") - middle;
  row->nameLBL = layout.Label("MID_UNIT_TXT_NAME");
  row->priceLBL = layout.Label("MID_UNIT_TXT_PRICE");
  row->limitLBL = layout.Label("MID_UNIT_TXT_LIMIT");
  row->endTimeLBL = layout.Label("MID_UNIT_TXT_ENDTIME");
  row->currencyIcon = layout["MID_UNIT_COIN"]->uiSprite;
  row->mask = layout.Layer("MID_UNIT_END_MASK");
  row->buyGo = layout.Layer("MID_UNIT_BUY");
  for (const auto& label : {row->nameLBL, row->priceLBL}) label->SetEffect(engine::TextStyle::Effect::None);

  // The mask must lie above the goods' icon, which has GoodsDepth, and its own icon one step above
  // the mask.
  layout["MID_UNIT_END_MASK"]->uiSprite->SetDepth(MaskDepth);
  layout["MID_UNIT_END_ICON"]->uiSprite->SetDepth(MaskDepth + 1);
  layout.Move("MID_UNIT_END_ICON", row->mask);
  layout.Move("MID_UNIT_TXT_BUY", row->buyGo);
  Ref<engine::Label> buy = layout.Label("MID_UNIT_TXT_BUY");
  buy->SetEffectColor(Dress::ToColor("6b3703"));
  buy->SetEffectDistance({2, 2});
  Dress::SetGradient(buy, Dress::ToColor("fff650"), Dress::ToColor("ffc600"));

  Ref<engine::Button> frame = layout["MID_UNIT_BTN_FRAME"]->uiButton;
  using enum engine::Button::State;
  // White in these states keeps the frame from being tinted when it is touched.
  for (auto state : {Hover, Pressed, Disabled}) frame->SetColor(state, engine::Color::White);
  // The view gets the click rather than the row, so it can ignore clicks while it turns a page.
  frame->onClick.Add(engine::Action<Ref<SceneObject>>(view, &CoinShopView::OnClickButton));
  return row;
}

void CoinShopViewUnit::ItemCreate(const engine::Value& data) {
  // A row registers with the view at its first filling and not again, however many offers it shows
  // later. The view needs the list to collect the icons on leaving.
  if (std::exchange(_isNewUnit, false)) view->AddUnitInView(this);
  unitData = *data.Get<std::shared_ptr<ShopItem>>();
  const ShopItem& offer = *unitData;
  _ShowIcon();
  // The colour code encloses the name alone, so the discount text before it stays outside.
  nameLBL->SetText((offer.isDiscount ? Locale::Get("UI_I07_22") : "") + "[5d5e70]" +
                   offer.itemToBuy->contentTypeText() + "[-]");
  priceLBL->SetText(Dress::ToThousandsSeparators(offer.coins()));
  RewardIconManager::ShowSmall(currencyIcon, offer.currency->iconId());

  Reason reason{};
  // The result is dropped because the look depends on the reason: a reached limit shows the mask,
  // a lacking asset greys the price. With any other reason the row looks buyable, and a click
  // explains it.
  ShopLogic::GetInstance()->CanBuyItem(offer, &reason);
  bool isSoldOut = reason == Reason::MeetLimit, canPay = reason != Reason::LackAsset;
  mask->SetActive(isSoldOut);
  buyGo->SetActive(!isSoldOut);
  priceLBL->SetColor(canPay ? engine::Color::White : Dress::ToColor("5d5e70"));
  // Both cases set colour and gradient, as a reused row may still have those of its last offer.
  // The grey price gets no gradient.
  priceLBL->SetGradientTop(canPay ? std::optional(Dress::ToColor("ff9800")) : std::nullopt);
  priceLBL->SetGradientBottom(canPay ? std::optional(Dress::ToColor("a65f00")) : std::nullopt);

  limitLBL->Object()->SetActive(offer.isLimited() && !isSoldOut);
  limitLBL->SetText(
      Locale::Get(LimitKey(offer.resetType), "@REMAIN", offer.remainCount, "@LIMIT", offer.limit));
  endTimeLBL->Object()->SetActive(offer.hasEndTime());
  endTimeLBL->SetText(Locale::Get("UI_I07_4", "@TIME", offer.endTime()));
}

void CoinShopViewUnit::_ShowIcon() {
  // Place, depth and colour are set when the icon is taken from the pool; later fillings change
  // just the reward.
  if (!icon) {
    icon = RewardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(Object(), SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(iconPos);
    icon->SetDepth(GoodsDepth);
    icon->SetColor(engine::Color::White);
  }
  icon->SetReward(unitData->itemToBuy);
}

void CoinShopViewUnit::ReturnIcon() {
  // GetExisting can come back empty, and then the row keeps its icon. Otherwise the exchange
  // clears the field, so the same icon isn't returned twice and the next filling takes a new one.
  if (auto icons = RewardIconManager::GetExisting(); icons && icon) icons->Return(std::exchange(icon, {}));
}

// ---- The purchase

void CoinShopViewUnit::ClickBtn() {
  const Content& price = *unitData->currency;
  Reason reason{};
  // Only the check for exp rolls fills these two. They tell how the price is split, and stay 0 for
  // other currencies, where CostText doesn't use them.
  int32_t expRolls = 0, soulRolls = 0;
  bool canBuy =
      price.rewardType() == ContentType::ExpRoll
          ? ShopLogic::GetInstance()->CanBuyItemUsingExpRoll(*unitData, &reason, &expRolls, &soulRolls)
          : ShopLogic::GetInstance()->CanBuyItem(*unitData, &reason);
  if (canBuy) {
    _Confirm(_Question(expRolls, soulRolls));
  } else if (reason == Reason::MeetLimit) {
    _Refuse(unitData->itemToBuy->contentTypeDescription(), Locale::Get("UI_I07_10"));
  } else if (reason == Reason::LackAsset) {
    // Coins have a text of their own. Other currencies are named, followed by the owned amount
    // where _OwnedLine gives one.
    _Refuse(_Description(), price.rewardType() == ContentType::Coin
                                ? Locale::Get("UI_I07_11")
                                : Locale::Get("UI_I07_19", "@NAME", price.contentTypeText()) + _OwnedLine());
  } else if (reason == Reason::NotAvailable) {
    // The offer is no longer to be had, so closing this dialog reloads the list.
    DialogController::Show("UI_I07_8", "UI_I07_9", "LABEL_OK", Type::BottomCancel, Refreshing(view));
  } else {
    DialogController::Show("UI_I07_8", "UI_I07_8", "LABEL_OK", Type::BottomCancel, {});
  }
}

std::string CoinShopViewUnit::_Description() const {
  const std::string& extra = unitData->extraDescription;
  return unitData->itemToBuy->contentTypeDescription() + (extra.empty() ? "" : "\n\n" + extra);
}

std::string CoinShopViewUnit::_Question(int32_t expRolls, int32_t soulRolls) const {
  const Content& price = *unitData->currency;
  // A price in coins adds nothing to the description. Diamonds add the line from DiamondsAfter,
  // and other currencies the cost and perhaps the owned amount.
  if (price.rewardType() == ContentType::Coin) return _Description();
  if (price.rewardType() == ContentType::Diamond)
    return _Description() + "\n" + ShopDialogs::DiamondsAfter(price.amount());
  return _Description() + "\n\n" +
         Locale::Get("UI_I07_20", "@ITEM", unitData->itemToBuy->contentTypeText(), "@COST",
                     CostText(price, expRolls, soulRolls)) +
         _OwnedLine();
}

std::string CoinShopViewUnit::_OwnedLine() const {
  const Content& price = *unitData->currency;
  const auto& item = price.item();
  // Empty unless the item page is open and the price is an item. It is also empty when that item
  // is the view's header item; without a header item the line is shown.
  if (view->CurrentPage() != CoinShopView::Page::item || !item) return "";
  if (view->HeaderItem() && view->HeaderItem()->id() == price.id()) return "";
  return "\n" + Locale::Get("UI_I07_21", "@ITEM", price.contentTypeText(), "@NUM",
                            LocalPlayer::Profile().inventory.GetItemAmount(item->itemType(), price.id()));
}

// By the time of the answer this row may show another offer, so nothing of it is needed then.
void CoinShopViewUnit::_Confirm(const std::string& question) const {
  // The lambda holds copies of the offer and the view instead of `this`, so a row that has been
  // refilled or destroyed in the meantime does no harm.
  auto tellBought = [offer = unitData, view = view](const ShopLogic::Contents&) {
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3006);
    auto info =
        DialogInfo::OfMessage("UI_I07_12", Locale::Get("UI_I07_13", "@NAME", offer->itemToBuy->text()));
    info->AddBottomButton("LABEL_OK", Type::BottomOK);
    info->dismissCallback = {view, [view] {
                               // The player may have left the shop before dismissing the message;
                               // then nothing is refreshed.
                               if (view->IsReady()) view->RefreshList(true, false);
                             }};
    DialogController::Show(info);
  };
  // Cancelling has an empty callback, so BuyItem runs for the second button alone, and tellBought
  // once that has succeeded.
  DialogController::Show(unitData->itemToBuy->contentTypeText(), question, "LABEL_CANCEL", Type::BottomCancel,
                         {}, "UI_I07_6", Type::BottomOK, [offer = unitData, tellBought](const std::string&) {
                           ShopLogic::GetInstance()->BuyItem(offer, tellBought);
                         });
}

void CoinShopViewUnit::_Refuse(const std::string& description, const std::string& reason) const {
  constexpr auto Center = DialogItem::Alignment::Center;
  auto info = DialogInfo::Make();
  info->title = unitData->itemToBuy->contentTypeText();
  info->AddLine({DialogLabel::Make(description)->SetAlignment(Center)->SetPadding(40, 0, 0, 0)});
  info->AddLine(
      {DialogLabel::Make(reason)->SetTextColor(Red)->SetAlignment(Center)->SetPadding(10, 40, 0, 0)});
  info->AddBottomButton("LABEL_CANCEL", Type::BottomCancel);
  // The buy button keeps its place from the question of _Confirm, but has no callback here, so it
  // starts no purchase.
  info->AddBottomButton("UI_I07_6", Type::BottomOK, {}, false);
  DialogController::Show(info);
}
