/*
 * Shows the player's tutors or the collectable ones, offers looks to the hero of a running growth,
 * and sells tutors singly or in a batch. The layout read in _ReadOptions steers the list, the
 * cells and the taps. A sale goes from the tap or the slots to ShowCheckDialog, from its OK to
 * _SellTutors, and after success back to a fresh list. In a batch sale each change of the slots
 * also rebuilds the panel of gains. Its reward icons are borrowed and go back before each rebuild
 * and together with the card icons.
 */
#include "screens/inventory/grids/TutorInventoryView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/FilterOrdering.h"
#include "data/cards/Gallery.h"
#include "data/game/MasterData.h"
#include "engine/objects/EnumNames.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/run/GrowthController.h"
#include "render2d/screen/UIColorLayer.h"
#include "screens/growth/hero/GrowthResultView.h"
#include "screens/growth/hero/HeroSkills.h"
#include "screens/inventory/kit/TutorWarnings.h"
#include "screens/inventory/selling/TutorSellView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Action;
using engine::Ref;
using LocalPlayer::Profile;
using Type = DialogButton::ButtonType;

DESCRIBE(TutorInventoryView, HeroInventoryView)

namespace {

constexpr size_t BatchSize = 10;
// Of the items that a sale brings.
constexpr float ITEM_LIST_ICON_SIZE = 35, ITEM_LIST_HOLIZON_LIST_PADDING = 300;
constexpr size_t ITEM_LIST_VERTICAL_SIZE = 5, ItemsShown = 2 * ITEM_LIST_VERTICAL_SIZE;

void AddText(DialogInfo& dialog, const std::string& text, int size = DialogLabel::DEFAULT_FONT_SIZE) {
  dialog.AddLine({DialogLabel::Make(text, size)->SetAlignment(DialogItem::Alignment::Center)});
}

// That of the active skill of the run's hero, who can take only looks of it.
Game::Element ElementOfRun() {
  const auto run = Growth::GrowthController::GetInstance()->GetProgress();
  return run ? HeroSkills::ElementOf(*run->littleHero) : Game::Element::None;
}

// Relies on the filter bits standing in the order of the elements from Water on: element 1 gives
// Filter::Water itself, element 2 the next higher bit. Anything outside Water to Dark, such as
// None, lets all pass.
uint64_t FilterOf(Game::Element element) {
  if (element < Game::Element::Water || element > Game::Element::Dark) return Game::Filter::All;
  return Game::Filter::Water << (static_cast<int>(element) - 1);
}

void GiveLook(int32_t imageId, Game::Element element) {
  const auto run = Growth::GrowthController::GetInstance()->GetProgress();
  if (!run) return;
  // The old look is kept, because the result screen fades from it to the new one.
  const int32_t oldId = std::exchange(run->littleHero->tempMonsterId, imageId);
  const Game::Element oldElement = std::exchange(run->littleHero->tempMonsterElement, element);
  Growth::GrowthController::GetInstance()->SaveGrowthProgress(false);
  const auto result = CV::ViewController::GetInstance()->GetView("GrowthResultView").As<GrowthResultView>();
  // The look is saved either way; only a result screen that is in the scene now has to show the
  // change.
  if (!result || !result->Object()->ActiveInScene()) return;
  result->SetLittleHero(run->littleHero);
  result->FadeTransformIcon(oldId, oldElement);
}

}  // namespace

void TutorInventoryView::Init() {
  HeroInventoryView::Init();
  _BuildSalePanel();
  // Dims what lies behind the overlay; SetLayout shows it for ChooseSkin alone.
  _colorLayer = ScreenParts::AddShade(*this);
}

void TutorInventoryView::_BuildSalePanel() {
  _sellLayout = ScreenLayout("tutor_sell");
  _sellLayout.Drop({"CONTENT"});
  _sellLayout.Build(_groups.bot, {"SELL"});
  Thing first = _sellLayout.Layer("SELL_ITEM_NAME_TXT_001");
  for (size_t i = 0; i < ItemsShown; ++i) {
    // Fills the left column downwards and then the right one: item 7 gets column 1 and row 2, so
    // it stands 300 to the right of the first and 70 below it. The first label is used itself, the
    // others are its copies.
    size_t column = i / ITEM_LIST_VERTICAL_SIZE, row = i % ITEM_LIST_VERTICAL_SIZE;
    Thing name = i == 0 ? first : first->Copy(first->Parent());
    name->SetLocalPosition(first->LocalPosition() +
                           engine::Vector3{float(column) * ITEM_LIST_HOLIZON_LIST_PADDING,
                                           float(row) * -ITEM_LIST_ICON_SIZE, 0});
    _itemNames.push_back(name->GetComponent<engine::Label>());
  }
}

void TutorInventoryView::_ReadOptions(const CV::ViewOptions& options) {
  _currentTutorInventoryLayout = options.Get<Layout>("TutorInventoryLayout");
  // Each layout remembers its own order and filter.
  _currentFSMethodName = "Tutor" + EnumName(_currentTutorInventoryLayout);
  // Only a batch sale collects tutors in slots, ten at most. A single sale asks about the tapped
  // one directly.
  _selectedCard = CardSlots(_Is(Layout::BatchSale) ? BatchSize : 0, 0, {});
  // Cleared first, so that the guards of an earlier sale don't stay when the screen is opened for
  // something else.
  _rule = {};
  if (_Is(Layout::Sale) || _Is(Layout::BatchSale)) _rule.guards = CardRule::Guards::Favourite;
}

void TutorInventoryView::SetLayout(InventoryLayout layout) {
  HeroInventoryView::SetLayout(layout);
  bool isOverlay = _Is(Layout::ChooseSkin);
  // ChooseSkin lies over the screen that opened it, so that one has to stay visible, and the
  // footer gives way.
  isOpaqueFullscreen = !isOverlay;
  footerComponent = isOverlay ? CV::ViewComponentState::Hide : CV::ViewComponentState::Top;
  _colorLayer->Object()->SetActive(isOverlay);
  _sellLayout.Layer("SELL")->SetActive(_Is(Layout::BatchSale));
  // The grid shrinks to leave room for the panel of gains.
  if (_Is(Layout::BatchSale)) _ResizeGrid(_sellLayout.Rect("REF_SCROLLVIEW"));
}

// The filter popup chooses its sections by this type.
InventoryListType TutorInventoryView::_ListType() const {
  return _Is(Layout::ChooseSkin) ? ListType::ChooseSkin
         : _Is(Layout::Buy)      ? ListType::TutorBuy
                                 : ListType::Tutor;
}

// ---- The list

void TutorInventoryView::_UpdateCardList(uint64_t filter) {
  // _UpdateProtectedCardsInSellingList sets this for its check; listing anew lifts it again.
  _rule.onlySpares = false;
  // Nothing is added for these two, so their grid stays empty.
  if (_Is(Layout::ChoiceOne) || _Is(Layout::ChoiceThree)) return;
  Tutors tutors = Profile().inventory.GetAllTutors();
  // These two show tutors that the player may not own, so the inventory isn't their source.
  if (_Is(Layout::Gallery) || _Is(Layout::Buy)) {
    auto collectable = UserCardLogic::GetInstance()->GetAllBuyableTutors();
    tutors.assign(collectable.begin(), collectable.end());
  }
  if (_Is(Layout::Buy) || _Is(Layout::Sale) || _Is(Layout::BatchSale))
    std::erase_if(tutors, [](const auto& tutor) { return tutor->role() == Game::Role::SKIN; });
  if (_Is(Layout::ChooseSkin)) {
    // The look given by the opener comes as an entry without a card. _DressCell and _OnTapCard
    // know it by that.
    _unitData.push_back({.monsterId = viewOptions().Get<int32_t>("LittleHeroImageId")});
    // Replaces the filter passed in, even one for the full list: the element is fixed by the run,
    // and only the other groups follow the player's choice.
    filter = FilterOf(ElementOfRun()) | (_currentFilterMethod & ~Game::Filter::ElementGroup);
  }
  _AddCards(FilterOrdering::GetSortedItems(tutors, _currentSortingMethod, filter));
  // Done after sorting, so that the tutorial's tutor stands in front of everything, the look
  // without a card included.
  if (_Is(Layout::ChooseSkin) &&
      TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Growth))
    _MoveToPlace(Game::Tutorial::SkinTutorId, 0);
}

void TutorInventoryView::_DressCell(HeroInventoryViewUnit& cell) {
  CardIcon& icon = *cell.cardIcon;
  auto tutor = std::static_pointer_cast<Tutor>(cell.unitdata.card);
  // Only the look that ChooseSkin lists has no tutor. It takes the element of the run, as it has
  // none of its own.
  if (!tutor) {
    icon.SetupFakeTutorSkin(cell.unitdata.monsterId, ElementOfRun());
    icon.ShowFavourite(false);
  } else if (_Is(Layout::ChooseSkin)) {
    icon.SetReadOnly(true);  // the buttons of its page would lead out of the run
  } else if (_Is(Layout::Gallery)) {
    icon.ShowLevel(false);
  } else if (_Is(Layout::Buy)) {
    icon.ShowLevel(false);
    // Colour tells who is owned. An owned UR is greyed nevertheless, by the last line of this
    // branch.
    icon.ShowStatus(tutor->isOwned() ? CardIcon::ShowType::Colored : CardIcon::ShowType::Grey);
    icon.SetupCardInfo(tutor);
    if (!tutor->info()->isBuyable) icon.ShowLabel(CardIcon::LabelType::NotBuyable);
    if (tutor->isOwned() && tutor->rare() == Game::Rare::UR) icon.SetColor(Grey);
  }
}

void TutorInventoryView::_SwitchTextAnimation() {
  if (!_Is(Layout::Gallery) && !_Is(Layout::ChooseSkin)) HeroInventoryView::_SwitchTextAnimation();
}

// Cleanup comes here too, so the reward icons go back along with the card icons.
void TutorInventoryView::_ReturnCardIcon() {
  HeroInventoryView::_ReturnCardIcon();
  _ReturnItemIcons();
}

// ---- Taps

void TutorInventoryView::_OnTapCard(HeroInventoryViewUnit& cell) {
  // Null only for the look in ChooseSkin; the lists of the other layouts hold tutors alone, so
  // Sale can use it without asking.
  auto tutor = std::static_pointer_cast<Tutor>(cell.unitdata.card);
  switch (_currentTutorInventoryLayout) {
    case Layout::UpGrade:
    case Layout::BatchSale:
      return HeroInventoryView::_OnTapCard(cell);
    case Layout::Sale:
      // A guarded tutor, such as a favourite, gets a sound in place of the dialog.
      return _rule.LetsGo(*tutor) ? ShowCheckDialog(tutor)
                                  : SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0001);
    case Layout::Buy:
      return Debug::Log("住人の購入フローに侵入してます");
    case Layout::ChooseSkin:
      SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
      // The look has to be given before the overlay closes. The entry without a tutor passes on
      // its own image with the element of the run.
      tutor ? GiveLook(tutor->imageId(), tutor->mainElement())
            : GiveLook(cell.unitdata.monsterId, ElementOfRun());
      return CV::ViewController::GetInstance()->PopView(this);
    default:
      return;
  }
}

void TutorInventoryView::OnClickButton(Thing button) {
  if (button->Name() == "BTN_OK") {
    SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Inventory_2, VoiceOver::VO_Inventory_4);
    // Null stands for all that are in the slots.
    ShowCheckDialog(nullptr);
  } else if (button->Name() == "BTN_SMALLYELLOW") {
    // Clearing changes only the slots; the call after it brings the cells and the panel of gains
    // in line.
    _selectedCard.Clear();
    _UpdateCardListIsSelectFinish();
  } else if (button->Name() == "BTN_CANCEL") {
    OnBackButtonEvent();
  } else {
    HeroInventoryView::OnClickButton(button);
  }
}

bool TutorInventoryView::OnBackButtonEvent() {
  if (!_Is(Layout::ChooseSkin)) return HeroInventoryView::OnBackButtonEvent();
  // Leaves without giving a look, so the hero keeps the present one.
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

// ---- Selling

void TutorInventoryView::_UpdateCardListIsSelectFinish() {
  HeroInventoryView::_UpdateCardListIsSelectFinish();
  // The gains depend on the whole choice, so they are worked out anew after each change.
  if (_Is(Layout::BatchSale)) UpdateGetItemlist();
}

void TutorInventoryView::_UpdateProtectedCardsInSellingList() {
  // Holds while the base checks the slots. The relisting below goes through _UpdateCardList, which
  // switches it off, so it doesn't bind later taps.
  _rule.onlySpares = _Is(Layout::BatchSale);
  HeroInventoryView::_UpdateProtectedCardsInSellingList();
  RefreshCardList(true, false, false);  // whoever has left can be chosen again
}

void TutorInventoryView::UpdateGetItemlist() {
  Tutors tutors = _selectedCard.CardsOf<Tutor>();
  TutorSellSettings gains = MasterData::Instance()->GetTutorsSelledData(tutors);
  _sellLayout.Label("SELL_COIN_GET_TXT_NUMBER")
      ->SetText(CV::ShortcutExtensions::ToThousandsSeparators(gains.coin));
  // The hint stands in as long as nobody is chosen.
  _sellLayout.Layer("SELL_HINT_TXT")->SetActive(tutors.empty());
  // The icons of the last choice go back before new ones are borrowed; otherwise they would pile
  // up on the labels.
  _ReturnItemIcons();
  // Walks over the ten labels, not over the gains: an eleventh item isn't shown, and a label past
  // the last item gets no icon.
  for (size_t i = 0; i < ItemsShown; ++i) {
    const Ref<engine::Label>& name = _itemNames[i];
    name->SetText(i < gains.content_list.size() ? gains.content_list[i]->text() : "");
    if (i >= gains.content_list.size()) continue;
    Ref<RewardIcon> icon = _itemIcons.emplace_back(RewardIconManager::GetInstance()->Get());
    icon->Object()->SetParent(name->Object(), engine::SceneObject::Keep::Local);
    // With an icon size of 35, this is 24.5 to the left of the name, and the scale below is (35 -
    // 3) / 100 = 0.32.
    icon->Object()->SetLocalPosition({-0.7f * ITEM_LIST_ICON_SIZE, 0, 0});
    icon->SetReward(gains.content_list[i]);
    icon->SetScale((ITEM_LIST_ICON_SIZE - 3) / 100);
    icon->SetDepth(name->Depth());
    icon->SetColor(engine::Color::White);
    icon->SetUseNum("");
    icon->SetStackNum(0);
    icon->ShowEffect(false);
  }
}

void TutorInventoryView::_ReturnItemIcons() {
  // The list is emptied before the icons go back, so a second call finds nothing and returns no
  // icon twice.
  for (const Ref<RewardIcon>& icon : std::exchange(_itemIcons, {}))
    RewardIconManager::GetInstance()->Return(icon);
}

void TutorInventoryView::ShowCheckDialog(const std::shared_ptr<Tutor>& tutor) {
  // Asks about the one given, or about all in the slots; with neither there is no dialog.
  Tutors tutors = tutor ? Tutors{tutor} : _selectedCard.CardsOf<Tutor>();
  if (tutors.empty()) return;
  // Worked out once, so the question and the note after the sale name the same gains.
  std::string gains = TutorSellView::GainsText(MasterData::Instance()->GetTutorsSelledData(tutors));
  auto info = DialogInfo::OfMessage("UI_F09_09",
                                    Locale::Get("UI_F09_22", "@NUM", tutors.size()) + "\n" + WhoGoes(tutors));
  for (const std::string& warning : TutorWarnings(tutors, Parting::Sale))
    AddText(*info, "[FFE68A]" + warning + "[-]", 20);
  ShowWhoGoes(*info, tutors);
  AddText(*info, gains);
  info->AddBottomButton("LABEL_NO", Type::BottomCancel, {}, true, SfxId::SE_0000);
  // The handler holds copies of the tutors and the text, so OK sells those the dialog has named,
  // even if the slots have changed since.
  info->AddBottomButton("LABEL_OK", Type::BottomOK,
                        {this, [=, this](const std::string&) { _SellTutors(tutors, gains); }}, true,
                        SfxId::SE_0000);
  DialogController::Show(info);
}

void TutorInventoryView::_SellTutors(const Tutors& tutors, const std::string& gains) {
  // Emptied before the request, so that no sold tutor stays in a slot; after a refusal they have
  // to be chosen again. `tutors` is the dialog's copy and keeps its content.
  _selectedCard.Clear();
  _UpdateCardListIsSelectFinish();
  // Lists in full after a batch, whatever the filter says.
  Action<> refresh(this, [this] { RefreshCardList(true, false, true); });
  // Runs on success and holds copies, since it may be called after this method has returned. The
  // list is renewed before the note covers it; a refusal goes to ShowRefusal and leaves the list
  // alone.
  auto onSold = [refresh, gains] {
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3006);
    refresh();
    auto info = DialogInfo::OfMessage("UI_F09_09", "UI_F09_0606");
    AddText(*info, gains);
    info->AddBottomButton(Type::BottomBack);
    DialogController::Show(info);
  };
  UserCardLogic::GetInstance()->SellBatchTutors(tutors, onSold, &ScreenParts::ShowRefusal);
}

void TutorInventoryView::OpenSingleSellDialog(const std::shared_ptr<Tutor>& tutor) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // Handed to the trade screen, which can list this grid anew with it. Unlike after _SellTutors,
  // the filter stays in force.
  Action<> refresh(this, [this] { RefreshCardList(true, false, false); });
  CV::ViewController::GetInstance()->PushView("TutorTradeView",
                                              {{"Tutor", tutor}, {"Refresh", refresh}, {"Buy", false}});
}
