/*
 * Lists tutors to pick from, or those that a draw brought. _ReadOptions settles which of the two
 * it is, and the other overrides ask _ListsDraw to choose between their own way and that of the
 * base. A draw is read from the option "GachaResult" each time, and its tutors are looked up in
 * the inventory. Confirm and back lead on from it to the grid of heroes if the draw has new ones.
 */
#include "screens/inventory/grids/SimpleTutorInventoryView.h"

#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "data/cards/FilterOrdering.h"
#include "data/player/UserPrefs.h"
#include "data/rewards/LuckyDraw.h"
#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "server/logic/LocalPlayer.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/TutorialController.h"

using Game::Order;
using LocalPlayer::Profile;

DESCRIBE(SimpleTutorInventoryView, HeroInventoryView)

void SimpleTutorInventoryView::_ReadOptions(const CV::ViewOptions& options) {
  // Only the presence of these options counts, not their value. "BulkSetting" keeps the hero's
  // slot even beside "AllTutor".
  bool hasCaptain = options.IsKeyExist("BulkSetting") || !options.IsKeyExist("AllTutor");
  _ReadSlots(options, hasCaptain ? 1 : 0);
  _currentTutorInventoryLayout = options.Get<TutorInventoryLayout>("TutorInventoryLayout");
  _rule.oneOfAGroup = true;
  _rule.replaced = options.Get<uint32_t>("CurrentCard");
  _rule.target = MParser::ToUInt(options.Get<std::string>("SrcTutor"));
  _showsInUse = _selectedCard.Count() > 0 && _currentLayout != InventoryLayout::Favorite && !_ListsDraw();
  // A draw from which one is chosen shares the stored order and filter of that choice; any other
  // draw is stored as "TutorGachaResult".
  bool storesAsDraw = _ListsDraw() && _currentLayout != InventoryLayout::ChooseOne;
  _currentFSMethodName = "Tutor" + (storesAsDraw ? "GachaResult" : _LayoutName());
  // A filter stored earlier would hide some of the drawn tutors. The order isn't touched.
  if (_ListsDraw()) UserPrefs::SetFilterType(_currentFSMethodName, Game::Filter::All);
}

void SimpleTutorInventoryView::SetLayout(InventoryLayout layout) {
  HeroInventoryView::SetLayout(layout);
  // After the base, so that this bar is the one that stays.
  if (_ListsDraw()) _ShowBar(Bar::Confirm);
}

// Goes pack by pack in the order of the draw, and leaves out ids that the inventory doesn't find.
std::vector<std::shared_ptr<Tutor>> SimpleTutorInventoryView::_DrawnTutors() const {
  std::vector<std::shared_ptr<Tutor>> tutors;
  for (const CardIds& pack : _Draw().drawedTutorUID)
    for (uint32_t id : pack)
      if (auto tutor = Profile().inventory.GetTutorWithUid(id)) tutors.push_back(std::move(tutor));
  return tutors;
}

void SimpleTutorInventoryView::_UpdateCardList(uint64_t filter) {
  std::vector<std::shared_ptr<Tutor>> tutors =
      _ListsDraw() ? _DrawnTutors() : Profile().inventory.GetAllTutors();
  // By time, a draw keeps its own order and is only filtered: 7, 8, 9 stays so when ascending and
  // becomes 9, 8, 7 when descending. Other orders are sorted as usual.
  if (_ListsDraw() && _currentSortingMethod <= Order::CreateTimeAscending) {
    tutors = FilterOrdering::GetFilteredItems(tutors, filter);
    if (_currentSortingMethod == Order::CreateTimeDesending) std::ranges::reverse(tutors);
  } else {
    tutors = FilterOrdering::GetSortedItems(tutors, _currentSortingMethod, filter);
  }
  // SKIN tutors appear only in a draw shown without slots to fill.
  if (!_ListsDraw() || _selectedCard.Count() > 0)
    std::erase_if(tutors, [](const auto& tutor) { return tutor->role() == Game::Role::SKIN; });

  // With a single slot, an empty entry comes first: the cell that chooses nobody.
  if (_selectedCard.Count() == 1 && _currentLayout != InventoryLayout::Offer &&
      !viewOptions().IsKeyExist("DisableBigX"))
    _unitData.emplace_back();
  _AddCards(tutors);
  if (TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Growth))
    _MoveToPlace(Game::Tutorial::PickedTutorId, 1);
}

void SimpleTutorInventoryView::_UpdateCapacityLBL() {
  if (!_ListsDraw()) return HeroInventoryView::_UpdateCapacityLBL();
  // Counts the whole draw, also what the filter or the rule above leaves out.
  _capacityLBL->SetText(std::to_string(_DrawnTutors().size()));
}

void SimpleTutorInventoryView::_DressCell(HeroInventoryViewUnit& cell) {
  if (!_ListsDraw()) return;
  cell.cardIcon->ShowFavourite(false);
  cell.cardIcon->ShowLevel(false);
  // Newness goes by monsterId and not by the id of the single tutor, so two copies of a new one
  // are both marked.
  cell.cardIcon->ShowNew(std::ranges::count(_Draw().newTutorId, uint32_t(cell.unitdata.card->monsterId())) >
                         0);
}

void SimpleTutorInventoryView::_SwitchTextAnimation() {
  if (!_ListsDraw()) HeroInventoryView::_SwitchTextAnimation();
}

void SimpleTutorInventoryView::_OnConfirm() {
  if (_currentLayout == InventoryLayout::Sale || _currentLayout == InventoryLayout::Offer) return;
  if (!_ListsDraw())
    HeroInventoryView::_OnConfirm();
  else if (_Draw().newHeroId.empty())
    ViewLogic::GetInstance()->OnBackButtonEvent();  // the gacha may have a way back of its own
  else
    OnBackButtonEvent();
}

bool SimpleTutorInventoryView::OnBackButtonEvent() {
  // New heroes come next: the same draw is handed on to their grid, which gets "GachaView" as its
  // way back.
  if (!_ListsDraw() || _Draw().newHeroId.empty()) return HeroInventoryView::OnBackButtonEvent();
  CV::ViewController::GetInstance()->SwitchView("HeroInventoryView",
                                                {{"Title", Common::Locale::Get("UI_F09_25")},
                                                 {"BackView", "GachaView"},
                                                 {"GachaResult", viewOptions()["GachaResult"]},
                                                 {"InventoryLayout", InventoryLayout::GachaResult},
                                                 {"SelectedCardMax", 0}});
  return true;
}
