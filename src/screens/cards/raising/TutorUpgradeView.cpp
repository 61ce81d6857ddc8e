#include "screens/cards/raising/TutorUpgradeView.h"

#include "app/view/ViewController.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "data/rewards/Shop.h"
#include "foundation/text/Locale.h"
#include "screens/shop/ReceiveRewardView.h"
#include "screens/shop/store/CoinShopView.h"
#include "server/logic/UserCardLogic.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/IconRows.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(TutorUpgradeViewUsingItem, engine::Component, {"own", &TutorUpgradeViewUsingItem::ownLbl},
         {"button", &TutorUpgradeViewUsingItem::updatebtn})
DESCRIBE(TutorUpgradeView, FolderDialogView)

namespace {

constexpr size_t BonusLines = 3;
constexpr int IconDepth = 999, DialogHeight = 700;

struct ButtonLook {
  const char *sprite, *label, *outline;
};
constexpr ButtonLook ButtonLooks[] = {{"BTN_SMALLBLUE@NORMAL", "UI_G06_9", "244c7b"},
                                      {"BTN_SMALLYELLOW@NORMAL", "UI_G06_11", "6b3703"},
                                      {"BTN_SMALLRED@NORMAL", "UI_G06_10", "8e2d1c"}};

void GoShopping() {
  ShopLogic::GetInstance()->RequestItemList([] {
    CV::ViewController::GetInstance()->SwitchView(
        "CoinShopView", {{"Page", CoinShopView::Page::soulRoll}, {"ReturnView", "TutorMainView"}});
  });
}

}  // namespace

// ---- A tile

void TutorUpgradeViewUsingItem::SetUp(Choice choice) {
  const UserCardLogic& logic = *UserCardLogic::GetInstance();
  const Tutor& tutor = *view->GetCurrentTutor();
  int32_t owned = 0;
  bool isValid = false, evolves = false;
  switch (_choice = choice) {
    case Choice::TutorCard:
      _requiredContent = logic.GetRequiredTutorContent(tutor, &owned);
      isValid = owned >= _requiredContent->amount() && logic.IsLevelupbySameTutorValid(tutor);
      evolves = logic.IsEvolveAllowed(tutor) && logic.IsEvolveByItemValid(tutor);
      break;
    case Choice::LevelUpCard:
      _requiredContent = logic.GetRequiredItemContentForLevelup(tutor, &owned);
      isValid = logic.IsLevelupByItemValid(tutor);
      break;
    case Choice::MaxLevelUpCard:
      _requiredContent = logic.GetRequiredItemContentForEvolve(tutor, &owned);
      isValid = logic.IsEvolveByItemValid(tutor);
      evolves = true;
      break;
  }
  bool lacks = owned < _requiredContent->amount();
  _btnType = lacks && choice != Choice::TutorCard ? BtnType::Buy
             : evolves                            ? BtnType::Evolve
                                                  : BtnType::LevelUp;

  if (icon) RewardIconManager::GetInstance()->Return(icon);
  icon = IconRows::Put(Object(), _requiredContent, {});
  icon->SetDepth(IconDepth);
  if (lacks) icon->SetColor({0.5f, 0.5f, 0.5f});
  ownLbl->SetText(std::to_string(owned));
  _StyleButton();
  updatebtn->SetEnabled(isValid);
}

void TutorUpgradeViewUsingItem::_StyleButton() {
  using enum engine::Button::State;
  const ButtonLook& look = ButtonLooks[static_cast<size_t>(_btnType)];
  for (auto state : {Normal, Hover, Pressed, Disabled}) updatebtn->SetSprite(state, look.sprite);
  updatebtn->Object()->GetComponent<DialogSpritLabel>()->SetText(look.label);
  CV::ShortcutExtensions::AddOutline(updatebtn->Object()->GetComponentBelow<engine::Label>(true),
                                     CV::ShortcutExtensions::ToColor(look.outline));
}

void TutorUpgradeViewUsingItem::OnClickButton() {
  if (_btnType == BtnType::Buy) return GoShopping();
  std::string action = Locale::Get(ButtonLooks[static_cast<size_t>(_btnType)].label);
  std::string material = _requiredContent->contentTypeText();
  if (_requiredContent->amount() > 1) material += " x " + std::to_string(_requiredContent->amount());
  DialogController::Show(action, Locale::Get("UI_G06_12", "@NAME", material, "@ACTION", action),
                         "LABEL_CANCEL", ButtonType::BottomCancel, {}, "LABEL_OK", ButtonType::BottomOK,
                         {this, [this](const std::string&) { _Upgrade(); }});
}

void TutorUpgradeViewUsingItem::_Upgrade() {
  UserCardLogic& logic = *UserCardLogic::GetInstance();
  std::shared_ptr<Tutor> tutor = view->GetCurrentTutor();
  auto celebrate = [tutor, refresh = engine::Action<>(view, &TutorUpgradeView::RefreshView),
                    evolves = _btnType == BtnType::Evolve] {
    ReceiveRewardView::PushViewLevelup(tutor, refresh, evolves);
  };
  auto complain = [](const std::shared_ptr<Common::Message>& message) {
    DialogController::APIError::ErrorDialog(message, nullptr, false);
  };
  if (_choice == Choice::TutorCard) return logic.UpgradeTutor(*tutor, celebrate, complain);
  auto book = _choice == Choice::LevelUpCard ? logic.CherrypickItemForLevelUpTutor(*tutor)
                                             : logic.CherrypickItemForEvolveTutor(*tutor);
  logic.UpgradeTutorWithItem(*tutor, book, celebrate, complain);
}

// ---- The dialog

void TutorUpgradeView::Init() {
  _layout = ScreenLayout("UI_G06");
  _layout.Build(Object(), {"G06"});
  _AddTiles();
  _icon = CardIconManager::GetInstance()->Get();
  _icon->Object()->SetParent(_layout.Layer("G06"), SceneObject::Keep::Local);
  _icon->Object()->SetLocalPosition(_layout.Place("G06_REF_ICON"));
  _icon->SetDepth(IconDepth);
  _icon->LetTouchesThrough();
  _SetContent(_layout.Layer("G06"));
}

void TutorUpgradeView::_AddTiles() {
  Ref<SceneObject> first = SceneObject::Create("Tile", _layout.Layer("G06"));
  first->SetLayer(Object()->Layer());
  first->SetLocalPosition(_layout.Place("G06_BOT_REF_ICON"));
  for (const char* layer : {"G06_BOT_OWN_BG", "G06_BOT_TXT_OWN_STAT", "G06_BOT_TXT_OWN"})
    _layout.Move(layer, first);
  auto tile = first->AddComponent<TutorUpgradeViewUsingItem>();
  tile->ownLbl = _layout.Label("G06_BOT_TXT_OWN");
  tile->updatebtn = ScreenParts::AddButton(*this, first, _layout.Rect("G06_BOT_REF_BTN"), "",
                                           ButtonType::smallBlue, "UI_G06_9");
  for (size_t i = 0; i < _botItems.size(); ++i) {
    _botItems[i] = i == 0 ? tile : first->Copy(first->Parent())->GetComponent<TutorUpgradeViewUsingItem>();
    _botItems[i]->view = this;
    _botItems[i]->Object()->SetName("Tile" + std::to_string(i));
    _botItems[i]->updatebtn->Object()->SetName("BTN_Action" + std::to_string(i));
  }
}

void TutorUpgradeView::Reset(const CV::ViewOptions& options) {
  _tutor = options.Get<std::shared_ptr<Tutor>>("Tutor");
  _refreshInventoryAction = options.Get<engine::Action<>>("Refresh");
  if (_tutor) _SetupContent();
}

void TutorUpgradeView::OnEnter() {
  DialogInfo::Ptr dialog = DialogInfo::Make();
  dialog->title = "UI_G06_1";
  dialog->style = DialogStyle::EmptyWide;
  dialog->hasInnerSprite = false;
  dialog->maxHeight = DialogHeight;
  dialog->AddBottomButton("LABEL_BACK", ButtonType::BottomBack);
  _ShowInDialog(dialog);
}

void TutorUpgradeView::Cleanup() {
  CardIconManager::GetInstance()->Return(std::exchange(_icon, {}));
  for (const auto& tile : _botItems)
    if (tile && tile->icon) RewardIconManager::GetInstance()->Return(std::exchange(tile->icon, {}));
}

void TutorUpgradeView::RefreshView() {
  _refreshInventoryAction();
  _SetupContent();
}

void TutorUpgradeView::_SetupContent() {
  _layout.Label("G06_NAME")->SetText(_tutor->name());
  _layout.Label("G06_TXT_LV")->SetText(CardIcon::LevelText(*_tutor));
  _icon->SetupTutor(_tutor);
  _icon->ShowLevel(false);
  _icon->SetEventBonus(0);
  std::vector<std::string> bonuses = _tutor->GetCardNextLevelBonusList();
  for (size_t i = 0; i < BonusLines; ++i) {
    _layout.Label("G06_GAIN_SKILL_" + std::to_string(i))->SetText(i < bonuses.size() ? bonuses[i] : "");
    _layout.Layer("G06_GAIN_DOT_" + std::to_string(i))->SetActive(i < bonuses.size());
  }

  size_t count = !_tutor->CanUseLevelUpCard()                             ? 1
                 : UserCardLogic::GetInstance()->IsEvolveAllowed(*_tutor) ? 3
                                                                          : 2;
  float distance = _layout.Place("G06_BOT_REF_ICON_2").x - _layout.Place("G06_BOT_REF_ICON").x;
  _layout.Layer("G06_TXT_MAXUP")->SetActive(count == _botItems.size());
  for (size_t i = 0; i < _botItems.size(); ++i) {
    Ref<SceneObject> tile = _botItems[i]->Object();
    tile->SetActive(i < count);
    tile->SetLocalPosition(
        {distance * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), tile->LocalPosition().y, 0});
    if (i < count) _botItems[i]->SetUp(static_cast<TutorUpgradeViewUsingItem::Choice>(i));
  }
}

void TutorUpgradeView::OnClickButton(Ref<SceneObject> button) {
  for (const auto& tile : _botItems)
    if (_tutor && button == tile->updatebtn->Object()) tile->OnClickButton();
}
