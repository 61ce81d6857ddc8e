/*
 * Runs the dialog in which one tutor is sold or bought, and the confirmation after it. `Reset`
 * takes the tutor and the direction of the trade, which then selects texts, prices and limits
 * throughout. Every change of the amount goes through `_SetAmount`, which bounds it and redraws
 * the numbers, whether it comes from the opening, a press or the repeat in `OnUpdate`. The
 * confirmation carries its own copies of what it needs and calls the card logic.
 */
#include "screens/inventory/selling/TutorTradeView.h"

#include "app/sound/SoundManager.h"
#include "data/game/AssetManager.h"
#include "engine/objects/EnumNames.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconLongManager.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Action;
using Type = DialogButton::ButtonType;

DESCRIBE(TutorTradeView, FolderDialogView)

void TutorTradeView::Init() {
  _layout = ScreenLayout("UI_G09");
  _layout.Build(Object(), {"CONTENT", "CONTENT_CONTROL"});
  for (std::string row : {"PRICE", "TOTAL"})
    for (auto [layer, type] : {std::pair("CONTENT_SCROLLICON_", Game::ContentType::SoulRoll),
                               {"CONTENT_FRAG_", Game::ContentType::Fragment}})
      RewardIconManager::ShowSmall(_layout[layer + row]->uiSprite,
                                   AssetManager::Icon::GetIconIdAsString(type, 0));
  for (auto [layer, onPress] : {std::pair("CONTENT_CONTROL_BTNR_RISE", &TutorTradeView::OnPressUp),
                                {"CONTENT_CONTROL_BTNR_REDUCE", &TutorTradeView::OnPressDown}}) {
    auto touches = _layout.Layer(layer)->AddComponent<engine::TouchEvents>();
    touches->onPress.Add(Action<>(this, onPress));
    touches->onRelease.Add(Action<>(this, &TutorTradeView::OnButtonRelease));
  }
  _layout.Layer("CONTENT_CONTROL")->SetActive(false);
  _SetContent(_layout.Layer("CONTENT"));
}

void TutorTradeView::Reset(const CV::ViewOptions& options) {
  _tutor = options.Get<std::shared_ptr<Tutor>>("Tutor");
  isBuyView = options.Get<bool>("Buy");
  // `_SetAmount` reads the tutor and its `info()` without asking again, so both must be there from
  // here on.
  if (!_tutor || !_tutor->info()) throw std::invalid_argument("no tutor to trade");
  // `isBuyView` has to be set by now, since `_Key` builds "UI_G09B_2" for buying and "UI_G09S_2"
  // for selling.
  for (auto [layer, ending] : {std::pair("PRICE", "_2"), {"AMOUNT", "_3"}, {"TOTAL", "_4"}})
    _layout.Label(std::string("CONTENT_LBL_") + layer)->SetText(Locale::Get(_Key(ending)));
  _layout.Label("CONTENT_NAME")->SetText(_tutor->name());

  engine::Ref<engine::Widget> place = _layout["CONTENT_ICON"]->uiSprite;
  _icon = CardIconLongManager::GetInstance()->Get();
  _icon->Reset();
  _icon->Object()->SetParent(place->Object(), engine::SceneObject::Keep::Local);
  _icon->Object()->SetLocalPosition({});
  _icon->SetIconSize(static_cast<float>(place->Width()), static_cast<float>(place->Height()));
  _icon->SetDepth(place->Depth() + 1);
  _icon->SetupTutor(_tutor);
  _icon->ButtonDisable(false);
}

void TutorTradeView::Cleanup() {
  // Where no icon was borrowed there is nothing to give back.
  if (!_icon) return;
  _icon->Reset();
  CardIconLongManager::GetInstance()->Return(std::exchange(_icon, {}));
}

void TutorTradeView::OnEnter() {
  auto info = DialogInfo::Make();
  info->title = _Key("_1");
  info->AddBottomButton(Type::BottomCancel);
  _confirmButton = info->AddBottomButton(_Key("_5"), Type::BottomOK,
                                         {this, [this](const std::string&) { _ShowConfirmDialog(); }});
  _ShowInDialog(info);
  // `_SetAmount` switches the confirm button, so it can run only once that button has been made.
  _SetAmount(1);
}

// ---- The amount

int32_t TutorTradeView::_BuyLimit() const {
  // A price of 0 gives 0 here instead of a division by zero; `_SetAmount` raises such a limit to
  // 1.
  int32_t byPrice = _tutor->buyCost() > 0 ? LocalPlayer::Profile().soulRoll() / _tutor->buyCost() : 0;
  // The copies still missing for the highest level, and one more for a tutor not yet owned. If 10
  // are required and 3 spares are there, 7 are needed; with no spares and the tutor not owned, 11.
  int32_t needed = _tutor->numCardRequiredToLevelMax() - _tutor->numDuplicatedCards + !_tutor->isOwned();
  // At the highest level nothing is missing, so the price decides up to 999.
  return std::min(byPrice, _tutor->IsMaxLevel() ? 999 : std::max(needed, 0));
}

void TutorTradeView::_SetAmount(int32_t wished) {
  auto canBuy = [this](int32_t count) {
    return UserCardLogic::GetInstance()->CanBuyTutor(_tutor->id(), count);
  };
  // A sale is always of 1. For buying with a limit of 7, a wish for 9 becomes 7 and a wish for 0
  // becomes 1. The inner `max` keeps the upper bound from falling below the lower one, which
  // `clamp` doesn't allow.
  int32_t amount = isBuyView && canBuy(1) ? std::clamp(wished, 1, std::max(_BuyLimit(), 1)) : 1;
  // A refused amount leaves the old one and its labels as they are.
  if (amount > 1 && !canBuy(amount)) return;
  _currentAmount = amount;
  _confirmButton->SetEnable(!isBuyView || canBuy(1));

  auto show = [this](const std::string& layer, int64_t number) {
    _layout.Label("CONTENT_TXT_" + layer)->SetText(CV::ShortcutExtensions::ToThousandsSeparators(number));
  };
  int32_t price = isBuyView ? _tutor->buyCost() : _tutor->sellCost();
  int32_t fragments = isBuyView ? 0 : _tutor->info()->sellFragment;
  show("MONEY", price);
  // Widened before the product, so that a large total doesn't overflow 32 bits.
  show("TOTAL", int64_t{price} * amount);
  show("FRAG", fragments);
  // Fragments come only from sales, whose amount is 1, so the total equals that of one copy.
  show("TOTAL_FRAG", fragments);
  _layout.Label("CONTENT_TXT_AMOUNT")->SetText("x " + std::to_string(amount));
  for (const char* layer :
       {"CONTENT_TXT_FRAG", "CONTENT_TXT_TOTAL_FRAG", "CONTENT_FRAG_PRICE", "CONTENT_FRAG_TOTAL"})
    _layout.Layer(layer)->SetActive(fragments > 0);
}

void TutorTradeView::_Press(int32_t factor, float period) {
  // The first step is taken at once; the timers then start anew for the repeats.
  _SetAmount(_currentAmount + factor);
  _increaseFactor = factor;
  _pressFreqTime = period;
  _pressTime = _pressDeltaTime = 0;
}

// Steps begin after half a second and get faster after one; after two the amount jumps to its end.
void TutorTradeView::OnUpdate() {
  // A factor of 0 means that no button is held.
  if (_increaseFactor == 0) return;
  _pressTime += engine::Time::Delta();
  _pressDeltaTime += engine::Time::Delta();
  if (_pressDeltaTime <= _pressFreqTime) return;
  // The rest is kept, not dropped, so uneven frames don't slow the pace: 0.13 s at a period of 0.1
  // leaves 0.03 for the next step.
  _pressDeltaTime -= _pressFreqTime;
  if (_pressTime > 2) {
    // With a limit of 7 this asks for 7 or for -7, which is raised to 1. Clearing the factor ends
    // the repeat, though the button may still be held.
    _SetAmount(std::exchange(_increaseFactor, 0) * _BuyLimit());
  } else if (_pressTime > 0.5f) {
    // The period that `_Press` set holds only until here; from now on both directions run equally
    // fast.
    _pressFreqTime = _pressTime > 1 ? 0.05f : 0.1f;
    _SetAmount(_currentAmount + _increaseFactor);
  }
}

// ---- The trade. The screen has left by the time it is confirmed.

void TutorTradeView::_ShowConfirmDialog() {
  if (!isBuyView && _tutor->rare() >= Game::Rare::SR)
    SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Inventory_2, VoiceOver::VO_Inventory_3, 0, true);
  // The amount, the direction and the tutor are copied, and `this` is left out, so the callback
  // doesn't depend on the screen.
  auto trade = [tutor = _tutor, amount = _currentAmount, buys = isBuyView,
                refresh = viewOptions().Get<Action<>>("Refresh")](const std::string&) {
    auto* cards = UserCardLogic::GetInstance();
    if (buys) return cards->BuyTutor(tutor->id(), amount, refresh, &ScreenParts::ShowRefusal);
    auto onSold = [refresh] {
      SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3006);
      refresh();
    };
    cards->SellTutor(*tutor, amount, onSold, &ScreenParts::ShowRefusal);
  };
  std::string question =
      Locale::Get(_Key("_6"), "@NUM", _currentAmount, "@PRICE", _currentAmount * _tutor->buyCost(), "@NAME",
                  _tutor->name(), "@RARE", EnumName(_tutor->rare()));
  DialogController::Show(_Key("_1"), question, "LABEL_CANCEL", Type::BottomCancel, {}, "LABEL_OK",
                         Type::BottomOK, trade);
}
