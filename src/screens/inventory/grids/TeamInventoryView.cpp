/*
 * Shows heroes and tutors in one grid for filling a team, and checks a chosen hero against the
 * conditions of an offer. Most overrides let the base do its work first and then add to it or
 * change it; _PickOne instead decides whether the base gets the pick at all.
 */
#include "screens/inventory/grids/TeamInventoryView.h"

#include "app/view/ViewController.h"
#include "data/cards/FilterOrdering.h"
#include "data/events/OfferHeroEvent.h"
#include "server/logic/LocalPlayer.h"
#include "ui/ShortcutExtensions.h"

using LocalPlayer::Profile;

DESCRIBE(TeamInventoryView, HeroInventoryView)

void TeamInventoryView::Init() {
  HeroInventoryView::Init();
  _FILTERBTN->Object()->SetName("BTN_FSV");
  _SortOrderBTN->Object()->SetName("BTN_FSVOrder");
  // Copies of one layer, all at the same place until _UpdateCardListIsSelectFinish spreads them
  // out.
  for (auto& line : _offerCondition)
    line = _layout.Layer("OFFER_TXT_CON")->Copy(_offerGo)->GetComponent<engine::Label>();
}

void TeamInventoryView::_ReadOptions(const CV::ViewOptions& options) {
  HeroInventoryView::_ReadOptions(options);
  _rule.onlyHeroes = true;
  _titleLbl->SetText("隊員選択");
}

void TeamInventoryView::SetLayout(InventoryLayout layout) {
  HeroInventoryView::SetLayout(layout);
  _ShowTabs(true, false);
  _FILTERBTN->Object()->SetActive(true);
  if (layout == InventoryLayout::Offer) _PlaceConfirm("SALE_REF_OK");
}

void TeamInventoryView::_UpdateCardList(uint64_t filter) {
  // Heroes first, then tutors, each kind sorted by itself, so the list as a whole isn't in one
  // order.
  HeroInventoryView::_UpdateCardList(filter);
  if (_currentLayout != InventoryLayout::GachaResult)
    _AddCards(
        FilterOrdering::GetSortedItems(Profile().inventory.GetAllTutors(), _currentSortingMethod, filter));
}

void TeamInventoryView::_PickOne(const std::shared_ptr<Card>& card) {
  auto current = viewOptions().Get<uint32_t>("CurrentCard");
  // Without a card or without a member to replace there is nothing to compare, and the base picks
  // at once. Otherwise the preview gets both cards and the caller's "CardChangeMember".
  if (!card || current == 0) return HeroInventoryView::_PickOne(card);
  std::shared_ptr<Card> from = Profile().inventory.GetHero(current);
  CV::ViewController::GetInstance()->PushView(
      "EditTeamMemberPreview",
      {{"From", from}, {"To", card}, {"CardChangeMember", viewOptions()["CardChangeMember"]}});
}

void TeamInventoryView::_UpdateCardListIsSelectFinish() {
  HeroInventoryView::_UpdateCardListIsSelectFinish();
  auto offer = viewOptions().Get<std::shared_ptr<OfferHeroMissionInfo>>("Offer");
  if (!offer || _selectedCard.Count() == 0) return;
  // Green where the ticked hero meets it, else red.
  std::shared_ptr<Card> hero = _selectedCard.CardAt(0);
  const PsdUIRectInfo& middle = _layout.Rect("OFFER_TXT_CON");
  // Conditions beyond the three lines aren't shown, and spare lines are hidden.
  size_t count = std::min(offer->conditions.size(), _offerCondition.size());
  for (size_t i = 0; const auto& line : _offerCondition) {
    line->Object()->SetActive(i < count);
    if (i < count) {
      const MissionCondition& condition = *offer->conditions[i];
      line->SetText(condition.title);
      // White while the slot is empty; this is asked first because there is no hero to check then.
      line->SetColor(CV::ShortcutExtensions::ToColor(!hero                                 ? "ffffff"
                                                     : condition.IsTargetValid(hero.get()) ? "00ff00"
                                                                                           : "ff0707"));
      // Centres the block on the layer's place. With a height of 20, three lines stand at +20, 0
      // and -20, two at +10 and -10.
      line->Object()->SetLocalPosition(
          {middle.x, middle.y - middle.height() * (float(i) - float(count - 1) / 2), 0});
    }
    ++i;
  }
}
