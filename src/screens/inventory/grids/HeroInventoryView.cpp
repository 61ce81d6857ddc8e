// The grid itself: its layout, its list and its cells. CardChoosing.cpp has what taps on cards lead to.
#include "screens/inventory/grids/HeroInventoryView.h"

#include "app/view/ViewController.h"
#include "data/cards/FilterOrdering.h"
#include "data/player/UserPrefs.h"
#include "data/rewards/LuckyDraw.h"
#include "engine/objects/EnumNames.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/inventory/grids/InventoryPopups.h"
#include "screens/inventory/hubs/HubStates.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "ui/PsdUITools.h"
#include "ui/icon/CardIconManager.h"

using Common::Locale;
using engine::Action;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using Game::Order;
using LocalPlayer::Profile;
using Unit = HeroInventoryViewUnit;

DESCRIBE(HeroInventoryView, BaseView)
DESCRIBE(HeroTeamView, BaseView)

namespace {

// Added to the depth of the cell's own parts, which lie over the card icon.
constexpr int AboveIcons = 100;
constexpr int BoardMargin = 16;  // below the list

// For each pair of orders, of which the descending one is the first.
constexpr const char* OrderNames[] = {"UI_C02_13", "UI_C02_10", "SORT_LEVEL",       "UI_C02_07",
                                      "UI_C02_08", "UI_F05_31", "UI_F05_25",        "UI_J05_10",
                                      "UI_J05_10", "UI_J05_10", "SORT_SKILL_LEVEL", "SORT_LIMIT_BREAK"};

// Guards against saved values outside the enum, which would also index past the end of OrderNames.
bool IsOrder(Order order) {
  return order >= Order::CreateTimeDesending && order < Order::COUNT;
}

bool LeavesSomeOut(uint64_t filter) {
  return FilterOrdering::Normalized(filter) != Game::Filter::All;
}

}  // namespace

// ---- The layout

void HeroInventoryView::Init() {
  // The order is fixed: _PSDLoading creates the layers and groups from which the bar and the grid
  // take their parts.
  ScreenParts::UseMenuFrame(*this);
  _PSDLoading();
  _BuildBar();
  _GridListInitialization();
}

void HeroInventoryView::_PSDLoading() {
  _layout = ScreenLayout("7_ui_00_01");
  _layout.Build(Object());
  _groups.Make(Object());
  for (const char* layer : {"BG_00", "BG_ART", "BG_01", "TXT_TITLE", "TXT_NONE", "BTN_SWITCH_SELECTED_H00",
                            "BTN_SWITCH_SELECTED_G00", "SWITCH_SELECTED_H01", "SWITCH_SELECTED_G01"})
    _layout.Move(layer, _groups.top);
  // The text of a tab hangs below its selected state, so _ShowTabs switches both with one call.
  for (std::string tab : {"H01", "G01"})
    _layout.Move("SWITCH_TXT_" + tab, _layout.Layer("SWITCH_SELECTED_" + tab));
  // With the pivot at the top, a new height in _ResizeGrid moves only the lower edge.
  _layout["BG_00"]->uiSprite->SetPivot(engine::Pivot::Top);
  _titleLbl = _layout.Label("TXT_TITLE");

  _FILTERBTN = _layout.Move("BTNR_FILTER_01", _groups.top, "BTN_Filter")->GetComponent<engine::Button>();
  _SORTBTN = _layout.Move("BTNR_SORT_01", _groups.top, "BTN_Sort")->GetComponent<engine::Button>();
  _SortOrderBTN =
      _layout.Move("BTNR_FILTER_ASC", _groups.top, "BTN_SortOrder")->GetComponent<engine::Button>();
  for (const auto& button : {_FILTERBTN, _SORTBTN, _SortOrderBTN})
    button->Object()->GetComponent<engine::TouchArea>()->SetShape(engine::TouchArea::Shape::Box);
  Thing capacity = _layout.Move("CAPACITY_FRAME", _groups.top, "CapacityGo");
  _capacityLBL = _layout.Move("TXT_CAPACITY", capacity, "LBL_Capacity")->GetComponent<engine::Label>();
}

void HeroInventoryView::_BuildBar() {
  _layout.Move("BOT_BAR", _groups.bot);
  _selectGo = ScreenParts::AddGroup("SelectGo", _groups.bot);
  _saleGo = ScreenParts::AddGroup("SaleGo", _groups.bot);
  _offerGo = ScreenParts::AddGroup("OfferGo", _groups.bot);
  for (const char* layer : {"SALE_MONEY_FRAME", "SALE_TXT_COIN", "SALE_TXT_MONEY"})
    _layout.Move(layer, _saleGo);
  _layout.Move("OFFER_TXT_CON", _offerGo);

  // Two reference layers give the first place and the step between places. If they stand at x 10
  // and 60, marker 3 stands at 10 + 3 * 50 = 160.
  engine::Vector3 first = _layout.Place("SELECT_REF_0"), step = _layout.Place("SELECT_REF_1") - first;
  for (size_t i = 0; i < MemberMax; ++i) {
    Thing marker = _selectedEmptyIcon.emplace_back(_layout.Layer("SELECT_EMPTY")->Copy(_selectGo));
    marker->SetName("Empty" + std::to_string(i));
    marker->SetLocalPosition(first + step * static_cast<float>(i));
  }
  // The template goes only after the last copy has been made from it.
  engine::Destroy(_layout.Layer("SELECT_EMPTY"));
  _BtnConfirmShort = ScreenParts::AddButton(*this, _groups.fadein, _layout.Rect("SALE_REF_OK"), "BTN_Confirm",
                                            DialogButton::ButtonType::BottomOK, "LABEL_OK");
}

void HeroInventoryView::_GridListInitialization() {
  // Builds a single cell out of the layers and passes it to AddGrid at the end, when its sizes and
  // parts are complete.
  Thing object = PsdUITools::CreateUIGameObject("ItemUnit");
  object->SetLocalPosition(_layout.Place("REF_CARD"));
  Ref<Unit> cell = object->AddComponent<Unit>();
  cell->inventory = this;
  cell->cardWidth = static_cast<int>(_layout.Rect("REF_CARD").width());
  cell->cardHeight = static_cast<int>(_layout.Rect("REF_CARD").height());
  cell->bigX = _layout.Move("BTN_BIGX", object, "BTN_BIGX");
  cell->bigX->GetComponent<engine::Button>()->onClick.Add({this, &BaseView::OnClickButton});
  cell->bigX->AddComponent<engine::DragScroll>();
  cell->offerTick = _layout.Move("OFFERTICK", object, "OfferTick");
  cell->selectingLBL = _layout.Move("TXT_SELECT_NUM", object, "LBL_SelectNum");
  // Hung below the number, so that FillCell shows and hides both together.
  _layout.Move("SELECT_ICON", cell->selectingLBL, "LBL_SelectNum");
  PsdUITools::AdjustDepth(object, AboveIcons);
  _gridList = ScreenParts::AddGrid(*this, _groups.mid, _layout, cell);
}

// An unselected tab appears only where the player can change to the other list. Without that
// choice the tutors' tab moves to the heroes' place, so that no gap is left before it.
void HeroInventoryView::_ShowTabs(bool isHero, bool withOther) {
  _layout.Layer("SWITCH_SELECTED_H01")->SetActive(isHero);
  _layout.Layer("BTN_SWITCH_SELECTED_H00")->SetActive(!isHero && withOther);
  _layout.Layer("BTN_SWITCH_SELECTED_G00")->SetActive(isHero && withOther);
  Thing tutors = _layout.Layer("SWITCH_SELECTED_G01");
  tutors->SetActive(!isHero);
  tutors->SetLocalPosition(_layout.Place(withOther ? "SWITCH_SELECTED_G01" : "SWITCH_SELECTED_H01"));
}

void HeroInventoryView::_ShowBar(Bar bar) {
  // Kept for _UpdateCardListIsSelectFinish, which picks the display to update and the condition
  // for the button by it. The bar must therefore be set before that method runs.
  _bar = bar;
  _layout.Layer("BOT_BAR")->SetActive(bar != Bar::None);
  _selectGo->SetActive(bar == Bar::Team);
  _saleGo->SetActive(bar == Bar::Sale);
  _offerGo->SetActive(bar == Bar::Offer);
  _ResizeGrid(_layout.Rect(bar == Bar::None ? "REF_SCROLLVIEW" : "REF_SCROLLVIEW_SHORT"));

  _BtnConfirmShort->Object()->SetActive(bar != Bar::None);
  _BtnConfirmShort->Object()->GetComponent<DialogSpritLabel>()->SetText(bar == Bar::Offer ? "UI_H06_2"
                                                                                          : "LABEL_OK");
  _PlaceConfirm(bar == Bar::Team || bar == Bar::Sale ? "SALE_REF_OK" : "SELECT_REF_OK");
}

void HeroInventoryView::_PlaceConfirm(const std::string& layer) {
  // One factor for both directions keeps the button's proportions: a reference 120 wide and a
  // button 240 wide give 0.5.
  float scale = _layout.Rect(layer).width() / static_cast<float>(_BtnConfirmShort->Target()->Width());
  _BtnConfirmShort->Object()->SetLocalPosition(_layout.Place(layer));
  _BtnConfirmShort->Object()->SetLocalScale({scale, scale, 1});
}

void HeroInventoryView::_ResizeGrid(const PsdUIRectInfo& area) {
  ScreenParts::PlaceGrid(*_gridList, area);
  // The board reaches from its own top to just below the list. With a top at 400 and the list's
  // bottom at -300, it becomes 700 + 16 = 716 high.
  _layout["BG_00"]->uiSprite->SetHeight(static_cast<int>(_layout.Rect("BG_00").top() - area.bottom()) +
                                        BoardMargin);
}

// ---- Each opening

void HeroInventoryView::Reset(const CV::ViewOptions& options) {
  KOVA_Manager::Instance()->ChildAllDelete();
  titleBarOptions = {.title = options.Get<std::string>("Title")};
  _titleLbl->SetText(titleBarOptions.title);
  // Comes first because the later steps depend on it: _LoadCurrentFS needs the key for the
  // preferences, SetLayout the layout and bulk_setting, and the list the slots and the rule.
  _ReadOptions(options);
  _LoadCurrentFS();
  SetLayout(_currentLayout);
  _SetOrderLBL();
  _groups.Hide();
  RefreshCardList(true, true, false);
  // Follows SetLayout, as it needs the current bar, and brings the team, the money and the button
  // up to date with the new slots.
  _UpdateCardListIsSelectFinish();
}

void HeroInventoryView::_ReadOptions(const CV::ViewOptions& options) {
  // SIZE_MAX makes all slots hero slots. With BulkSetting only the first is one, and the rest hold
  // tutors.
  _ReadSlots(options, options.IsKeyExist("BulkSetting") ? 1 : SIZE_MAX);
  _currentFSMethodName = "Hero" + _LayoutName();
  // A grid without slots may mark the cards in use whatever its layout. With slots, three of the
  // layouts leave the mark out.
  _showsInUse = _selectedCard.Count() == 0 || (_currentLayout != InventoryLayout::ChooseOne &&
                                               _currentLayout != InventoryLayout::ChooseTeam &&
                                               _currentLayout != InventoryLayout::Favorite);
}

void HeroInventoryView::_ReadSlots(const CV::ViewOptions& options, size_t heroSlots) {
  _currentLayout = options.Get<InventoryLayout>("InventoryLayout");
  bulk_setting = options.IsKeyExist("BulkSetting");
  // A sale and an offer ignore any list they are given. Their cards leave the player, so the rule
  // below also guards locked cards and those in use.
  bool beginsEmpty = _currentLayout == InventoryLayout::Sale || _currentLayout == InventoryLayout::Offer;
  // A negative maximum would turn into a huge number of slots in the cast. As 0 it gives a grid
  // that only shows details.
  _selectedCard = CardSlots(static_cast<size_t>(std::max(options.Get<int32_t>("SelectedCardMax"), 0)),
                            heroSlots, beginsEmpty ? CardIds() : options.Get<CardIds>("SelectingList"));
  // The rule is replaced as a whole, so members not named here fall back to their defaults and
  // nothing remains from the last opening.
  _rule = {.guards = beginsEmpty ? CardRule::Guards::Teams : CardRule::Guards::Nobody,
           .changesMind = _currentLayout == InventoryLayout::Offer,
           .replacesHero = bulk_setting};
}

// ChooseOne borrows the name of ChooseTeam, so both share one saved order and filter.
std::string HeroInventoryView::_LayoutName() const {
  return EnumName(_currentLayout == InventoryLayout::ChooseOne ? InventoryLayout::ChooseTeam
                                                               : _currentLayout);
}

void HeroInventoryView::SetLayout(InventoryLayout layout) {
  using enum InventoryLayout;
  bool isHero = _ListType() == ListType::Hero;
  _ShowTabs(isHero, bulk_setting || layout == AllView);
  _FILTERBTN->Object()->SetActive(!isHero);
  // The heroes of a draw are listed as they were drawn, without sorting or filtering, so the
  // buttons would have no effect there.
  for (const auto& button : {_FILTERBTN, _SORTBTN, _SortOrderBTN})
    button->SetEnabled(!isHero || layout != GachaResult);
  // The team's bar serves heroes and tutors alike, while the bars for a sale and an offer appear
  // only with the heroes' list.
  _ShowBar(layout == ChooseTeam        ? Bar::Team
           : isHero && layout == Sale  ? Bar::Sale
           : isHero && layout == Offer ? Bar::Offer
                                       : Bar::None);
}

// The groups come in after the base transition and go out before it, so they move only while the
// view itself is in place.
Routine HeroInventoryView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  co_await _groups.In();
}

Routine HeroInventoryView::OnTransitionOut() {
  co_await _groups.Out();
  co_await BaseView::OnTransitionOut();
}

void HeroInventoryView::BecomeFront() {
  _UpdateCapacityLBL();
  // Without a change of favourites it is enough to fill the cells anew. Otherwise chosen cards
  // that the rule now guards have to leave the slots first.
  if (!UserCardLogic::GetInstance()->IsFavouriteUpdated()) return RefreshCardList(false, false, false);
  UserCardLogic::GetInstance()->ExitInventoryView();
  _UpdateProtectedCardsInSellingList();
}

// The presents in the header can be opened above the grid, and bring cards. In the details of a chosen card,
// the player may make it one that stays.
void HeroInventoryView::OnUpdate() {
  if (!IsReady()) return;
  // Only a growing number rebuilds the list; a sale refreshes it by itself. The rebuild notes the
  // new number, so a rise from 40 to 42 triggers it once and not on each update.
  if (_OwnedCards() > _ownedWhenListed) RefreshCardList(true, false, false);
  if (_DropGuarded()) _UpdateCardListIsSelectFinish();
}

int32_t HeroInventoryView::_OwnedCards() {
  const UserInventory& inventory = Profile().inventory;
  return inventory.heroCount() + inventory.tutorCount();
}

void HeroInventoryView::OnLeave() {
  UserCardLogic::GetInstance()->ExitInventoryView();
}

bool HeroInventoryView::OnBackButtonEvent() {
  _CloseInventory();
  return true;
}

// Only a team's editor comes back as it was: leaving its state would save the teams half edited. Every other
// way back leads to the heroes tab.
void HeroInventoryView::_CloseInventory() {
  // Held in a local, because the callbacks are read from it after the view has been popped.
  CV::ViewOptions options = viewOptions();
  std::string backView = options.Get<std::string>("BackView");
  if (backView == "POP") {
    CV::ViewController::GetInstance()->PopView(this);
    // An offer's own callback runs before the general one. After a confirmed offer, OfferEndAction
    // follows both, as _ConfirmOffer calls it last.
    if (_currentLayout == InventoryLayout::Offer) options.Get<Action<>>("OfferBackAction")();
    options.Get<Action<>>("BackAction")();
  } else if (backView == "MixTeamView" || backView == "TutorEditTeamView") {
    CV::ViewController::GetInstance()->SwitchView(backView);
  } else {
    TeamMainState::RunWithCharaTop();
  }
}

// Filter, sort and order buttons are recognised as objects, the others by name. A card's button
// must also lie within a cell, so the icons in the team's bar are passed over here and answer only
// through their own click action.
void HeroInventoryView::OnClickButton(Thing button) {
  const std::string name = button->Name();
  if (name.starts_with("BTN_Confirm"))
    _OnConfirm();
  else if (name.ends_with("/BTN_SWITCH_SELECTED_G00"))
    _SwitchTab("SimpleTutorInventoryView");
  else if (name.ends_with("/BTN_SWITCH_SELECTED_H00"))
    _SwitchTab("HeroInventoryView");
  else if (button == _FILTERBTN->Object())
    _OpenPopup("HeroInventoryFilterView");
  else if (button == _SORTBTN->Object())
    _OpenPopup("HeroInventorySortView");
  else if (button == _SortOrderBTN->Object())
    _SwitchOrder();
  else if (name == "BTN_BIGX")
    _PickOne(nullptr);
  else if (Ref<Unit> cell = button->GetComponentAbove<Unit>(); cell && name.starts_with("CardIcon"))
    _OnTapCard(*cell);
}

// A pushed grid gives its place to the other one, so that the screen beneath stays.
void HeroInventoryView::_SwitchTab(const char* viewName) {
  CV::ViewOptions options = viewOptions();
  // The chosen ids travel along, so that the other tab can open with the same slots filled.
  options.Set("SelectingList", _selectedCard.Ids());
  if (options.Get<std::string>("BackView") == "POP")
    CV::ViewController::GetInstance()->PushView(
        viewName, options, {this, [this] { CV::ViewController::GetInstance()->PopView(this); }});
  else
    CV::ViewController::GetInstance()->SwitchView(viewName, options);
}

// ---- Order and filter

void HeroInventoryView::_LoadCurrentFS() {
  _currentFilterMethod = UserPrefs::GetFilterType(_currentFSMethodName);
  _currentSortingMethod = UserPrefs::GetOrderType(_currentFSMethodName);
  // An invalid order makes the filter fall back too. The pair is saved at once, so the next
  // opening finds usable values.
  if (IsOrder(_currentSortingMethod)) return;
  _currentFilterMethod = Game::Filter::All;
  _currentSortingMethod = Order::CreateTimeDesending;
  _SaveCurrentFS();
}

void HeroInventoryView::_SaveCurrentFS() {
  UserPrefs::SetFilterType(_currentFSMethodName, _currentFilterMethod);
  UserPrefs::SetOrderType(_currentFSMethodName, _currentSortingMethod);
  UserPrefs::Save();
}

void HeroInventoryView::_SetOrderLBL() {
  if (!IsOrder(_currentSortingMethod)) return;
  // Half the value picks the name and the lowest bit the direction: 5 gives entry 2, SORT_LEVEL,
  // and the ascending sprite.
  auto order = static_cast<size_t>(_currentSortingMethod);
  _layout.Label("BTNR_SORT_01")->SetText(Locale::Get(OrderNames[order / 2]));
  _SortOrderBTN->SetSprite(engine::Button::State::Normal, order % 2 ? "BTNR_FILTER_ASC" : "BTNR_FILTER_DESC");
  _FILTERBTN->SetSprite(engine::Button::State::Normal,
                        LeavesSomeOut(_currentFilterMethod) ? "FILTER_ON" : "FILTER");
}

void HeroInventoryView::_SwitchOrder() {
  // Flipping the lowest bit stays within the pair, so 4 becomes 5 and 5 becomes 4.
  _OnListChosen(_currentFilterMethod, Order(static_cast<int32_t>(_currentSortingMethod) ^ 1));
}

void HeroInventoryView::_OpenPopup(const char* viewName) {
  CV::ViewController::GetInstance()->PushView(
      viewName, {{"Sorting", _currentSortingMethod},
                 {"Filter", _currentFilterMethod},
                 {"CallBack", InventoryPopup::Chosen(this, &HeroInventoryView::_OnListChosen)},
                 {"ListType", _ListType()}});
}

// The popups and the order button all end here. The choice is saved before the list is built from
// it, and the list returns to its top because the cards have changed places.
void HeroInventoryView::_OnListChosen(uint64_t filter, Order order) {
  _currentFilterMethod = filter;
  _currentSortingMethod = order;
  _SaveCurrentFS();
  _SetOrderLBL();
  RefreshCardList(true, true, false);
}

// ---- The list

void HeroInventoryView::RefreshCardList(bool updateList, bool toTop, bool fullList) {
  // There are three depths of refresh. updateList collects the cards anew, toTop without it
  // refreshes the same data from the top, and with neither the cells are just filled again.
  // fullList counts only together with updateList and lifts the filter for this one list, without
  // touching the saved one.
  if (updateList) {
    _ownedWhenListed = _OwnedCards();
    _unitData.clear();
    const uint64_t filter = fullList ? Game::Filter::All : _currentFilterMethod;
    _UpdateCardList(filter);
    _gridList->RefreshListWithData(_unitData, toTop);
    // The entry for the empty choice is no card, so a list with nothing else still counts as
    // empty, as does one without entries.
    _layout.Layer("TXT_NONE")->SetActive(std::ranges::all_of(_unitData, &HeroInventoryViewUnitData::isBigX));
    _layout.Label("TXT_NONE")
        ->SetText(Locale::Get(LeavesSomeOut(filter) ? "UI_F09_NONE_CHOSEN" : "UI_F09_NONE"));
    _UpdateCapacityLBL();
  } else if (toTop) {
    _gridList->RefreshList(true);
  } else {
    _gridList->QuickRefreshList();
  }
}

void HeroInventoryView::_UpdateCardList(uint64_t filter) {
  const UserInventory& inventory = Profile().inventory;
  // An entry without a card becomes the big X, with which the player leaves the single place
  // empty. An offer is undone by a second tap instead, and with Reinforce the choice is not given.
  if (_selectedCard.Count() == 1 && _currentLayout != InventoryLayout::Offer &&
      !viewOptions().IsKeyExist("Reinforce"))
    _unitData.emplace_back();
  if (_currentLayout != InventoryLayout::GachaResult)
    return _AddCards(FilterOrdering::GetSortedItems(inventory.GetAllHeroes(), _currentSortingMethod, filter));
  // Drawn ids that are no longer in the inventory are skipped. The filter has no effect on this
  // list.
  for (uint32_t id : _Draw().newHeroId)
    if (auto hero = inventory.GetHero(id)) _unitData.push_back({hero});
}

const LuckyDraw::DrawCardResult& HeroInventoryView::_Draw() const {
  // Lives as long as the program, so that a reference can be returned even when the options hold
  // no draw or a null one.
  static const LuckyDraw::DrawCardResult none;
  const auto* draw = viewOptions()["GachaResult"].Get<std::shared_ptr<LuckyDraw::DrawCardResult>>();
  return draw && *draw ? **draw : none;
}

void HeroInventoryView::_MoveToPlace(uint32_t cardId, size_t place) {
  auto found = std::ranges::find_if(_unitData,
                                    [=](const auto& data) { return data.card && data.card->id() == cardId; });
  if (found == _unitData.end()) return;
  // Taken out before the erase, which would destroy it. The place counts in the list without this
  // entry and is limited to its end: of 5 entries, 4 remain, and place 9 becomes 4.
  HeroInventoryViewUnitData moved = std::move(*found);
  _unitData.erase(found);
  _unitData.insert(_unitData.begin() + std::ptrdiff_t(std::min(place, _unitData.size())), std::move(moved));
}

void HeroInventoryView::_UpdateCapacityLBL() {
  const UserInventory& inventory = Profile().inventory;
  // Only tutors are shown against a capacity, such as 12/50. Heroes get a plain number, which
  // after a draw is that of the drawn ids.
  if (_ListType() != ListType::Hero)
    _capacityLBL->SetText(std::to_string(inventory.tutorCount()) + "/" +
                          std::to_string(inventory.tutorCapacity()));
  else if (_currentLayout == InventoryLayout::GachaResult)
    _capacityLBL->SetText(std::to_string(_Draw().newHeroId.size()));
  else
    _capacityLBL->SetText(std::to_string(inventory.heroCount()));
}

// ---- Cells

Ref<CardIcon> HeroInventoryView::BorrowIcon(Thing parent, float size, int depth) {
  // The icon is noted as borrowed right away, so _ReturnCardIcon can give it back without help
  // from the borrower.
  Ref<CardIcon> icon = _cardIconToBeReturn.emplace_back(CardIconManager::GetInstance()->Get());
  // The parent is set before the position, which is relative to it.
  icon->Object()->SetParent(parent, SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition({});
  icon->SetIconSize(size);
  icon->SetDepth(depth);
  icon->cardIconDelegate = this;
  return icon;
}

void HeroInventoryView::_ReturnCardIcon() {
  // The cells let go of their icons before these return to the manager, or a cell could go on
  // using an icon that has been lent out again.
  for (const Ref<Unit>& cell : _gridList->Object()->GetComponentsBelow<Unit>(true)) cell->ItemClearUp();
  // The exchange empties the member before the first return, so a borrowed icon is not given back
  // twice.
  for (const Ref<CardIcon>& icon : std::exchange(_cardIconToBeReturn, {}))
    CardIconManager::GetInstance()->Return(icon);
  // With no icons left here, the next update of the team's bar borrows new ones.
  _selectedCardIcon.clear();
}

void HeroInventoryView::_SwitchTextAnimation() {
  CardIconManager::GetInstance()->SwitchTextAnimation(_cardIconToBeReturn);
}

void HeroInventoryView::_ShowCard(CardIcon& icon, const std::shared_ptr<Card>& card) const {
  if (card->IsHero()) {
    auto hero = std::static_pointer_cast<Hero>(card);
    icon.SetupHero(hero);
    icon.ShowFavouriteIcon(hero->GetFavouriteIcon());
  } else {
    icon.SetupTutor(std::static_pointer_cast<Tutor>(card));
    icon.ShowFavourite(card->IsProtected());
  }
  // Comes after the setup, so that it has the last word on the bonus. The presence of the key
  // decides, not its value.
  if (!viewOptions().IsKeyExist("EventBonus")) icon.SetEventBonus(0);
}

void HeroInventoryView::FillCell(Unit& cell) {
  const std::shared_ptr<Card>& card = cell.unitdata.card;
  std::optional<size_t> slot = card ? _selectedCard.SlotOf(*card) : std::nullopt;
  // Numbers appear only where there are several slots, and count from 1: slot 0 shows 1.
  bool isNumbered = slot && _selectedCard.Count() > 1;
  cell.offerTick->SetActive(slot && _currentLayout == InventoryLayout::Offer);
  cell.selectingLBL->SetActive(isNumbered);
  if (isNumbered) cell.selectingLBL->GetComponent<engine::Label>()->SetText(std::to_string(*slot + 1));
  if (card) {
    CardIcon& icon = *cell.cardIcon;
    _ShowCard(icon, card);
    // A numbered card is greyed although the rule still allows it, since a tap may release it. In
    // a grid of one slot, the rule itself greys the card that already has the place.
    if (isNumbered || !_rule.Allows(*card, _selectedCard)) icon.SetColor(Grey);
    bool isInUse = !isNumbered && _showsInUse && card->IsInUse();  // the number stands in that text's place
    icon.ShowLabel(isInUse ? CardIcon::LabelType::InUse : CardIcon::LabelType::None);
    SetFilterLabel(icon, *card);
  }
  if (!cell.unitdata.isBigX()) _DressCell(cell);
}

// What the list is sorted by, in place of the level.
void HeroInventoryView::SetFilterLabel(CardIcon& icon, const Card& card) const {
  // Clearing the lowest bit maps both directions to the descending order, 5 to 4 for example, so
  // one case serves the pair. Orders without a case keep the label that the icon already has.
  switch (Order(static_cast<int32_t>(_currentSortingMethod) & ~1)) {
    case Order::AtkDesending:
      return icon.SetLabel(card.atk().ToString());
    case Order::HpDesending:
      return icon.SetLabel(card.hp().ToString());
    case Order::SpdDesending:
      return icon.SetLabel(card.spd().ToString());
    case Order::IdDesending:
      return icon.SetLabel("No." + std::to_string(card.monsterId()));
    default:
      return;
  }
}
