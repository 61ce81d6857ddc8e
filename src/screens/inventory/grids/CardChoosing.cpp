// What taps on the cards of a `HeroInventoryView` lead to: details, picks, teams, sales and offers.

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/grids/HeroInventoryView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"

using Common::Locale;
using engine::Action;
using engine::Ref;

namespace {

void Play(SfxId sound) {
  SoundManager::GetInstance()->PlaySoundEffect(sound);
}

}  // namespace

void HeroInventoryView::_OpenDetails(Ref<CardIcon> icon) const {
  if (!_isOpenCharaCade) return UIEventTriggerExtra::LeaveClick(icon->buttonExtra());
  icon->OpenCardView(_showTabAndLockWhenOpenCardView, _showTabAndLockWhenOpenCardView);
}

// The order of the checks matters. A grid without slots can only show details, then the rule may
// ignore the tap, and only after that does the layout decide. Offer is tested before the single
// slot, because there a tap just marks a hero until the button confirms him, while another grid of
// one slot reports its pick at once.
void HeroInventoryView::_OnTapCard(HeroInventoryViewUnit& cell) {
  std::shared_ptr<Card> card = cell.unitdata.card;
  if (_selectedCard.Count() == 0) return _OpenDetails(cell.cardIcon);
  if (!_rule.Allows(*card, _selectedCard)) return;
  bool isChosen = _selectedCard.SlotOf(*card).has_value();
  if (_currentLayout == InventoryLayout::Offer) {
    if (!card->IsHero()) return;
    // A second tap on the marked hero writes 0, which empties the slot; a tap on another hero
    // overwrites the first without releasing him.
    _selectedCard.Set(0, isChosen ? 0 : card->id());
  } else if (_selectedCard.Count() == 1) {
    Play(SfxId::SE_0000);
    // The slots are left as they are and no refresh follows, since the pick goes straight to the
    // callback in the options.
    return _PickOne(card);
  } else if (bulk_setting && card->IsHero()) {
    // BulkSetting leaves slot 0 as the only one for heroes, so a new hero replaces the old one
    // there instead of needing a free slot. The chosen hero cannot be tapped away.
    if (isChosen) return;
    Play(SfxId::SE_0000);
    _selectedCard.Set(0, card->id());
  } else {
    _ToggleSelection(*card);
  }
  _UpdateCardListIsSelectFinish();
}

void HeroInventoryView::_ToggleSelection(const Card& card) {
  if (std::optional<size_t> slot = _selectedCard.SlotOf(card)) {
    _selectedCard.Release(*slot);
    Play(SfxId::SE_0001);
  } else if (_selectedCard.Take(card)) {
    Play(SfxId::SE_0000);
  }
}

// A null card means that the place shall be empty, and is reported as id 0.
void HeroInventoryView::_PickOne(const std::shared_ptr<Card>& card) {
  const CV::ViewOptions options = viewOptions();
  uint32_t id = card ? card->id() : 0;
  if (_currentLayout == InventoryLayout::Favorite) {
    ChosenCard::CHARA_TYPE kind = !card            ? ChosenCard::NONE
                                  : card->IsHero() ? ChosenCard::HERO
                                                   : ChosenCard::TUTOR;
    // The id alone would not tell a hero from a tutor of the same number, so this callback also
    // gets the kind.
    return options.Get<FavouritePicked>("CardChangeMember")(id, kind);
  }
  options.Get<CardPicked>("CardChangeMember")(id);
  // Only a hero who takes the place of another leads back to the team. The callback above has
  // already run and may have begun a switch of its own, hence the question to the controller.
  bool replacesCaptain =
      card && card->IsHero() && options.Get<uint32_t>("CurrentCard") != 0 && !options.IsKeyExist("Reinforce");
  if (auto views = CV::ViewController::GetInstance(); replacesCaptain && !views->IsSwitchingView())
    views->SwitchView("MixTeamView");
}

void HeroInventoryView::_OnConfirm() {
  if (_currentLayout == InventoryLayout::Sale)
    _SellSelectedCards();
  else if (_currentLayout == InventoryLayout::Offer)
    _ConfirmOffer();
  else if (_currentLayout == InventoryLayout::GachaResult)
    OnBackButtonEvent();
  else
    viewOptions().Get<CardsPicked>("CardChangeMemberGroup")(CardIds(_selectedCard.Ids()));
}

// Brings cells, bar and button in line with the slots, and has to follow a change of them. A sale
// or an offer needs at least one card that is still found in the inventory; a team can be
// confirmed empty.
void HeroInventoryView::_UpdateCardListIsSelectFinish() {
  RefreshCardList(false, false, false);
  if (_bar == Bar::Team) _UpdateBottomTeamDisplay();
  if (_bar == Bar::Sale) _UpdateSaleMoney();
  _BtnConfirmShort->SetEnabled((_bar != Bar::Sale && _bar != Bar::Offer) || !_selectedCard.CardsOf().empty());
}

void HeroInventoryView::_UpdateProtectedCardsInSellingList() {
  _DropGuarded();
  _UpdateCardListIsSelectFinish();
}

bool HeroInventoryView::_DropGuarded() {
  bool hasDropped = false;
  // Runs from the last slot to the first, because Release moves the later ones up. With guarded
  // cards in slots 1 and 2, going forwards would release slot 1, move the second card there and
  // step past it.
  for (size_t slot = _selectedCard.Count(); slot-- > 0;) {
    if (auto card = _selectedCard.CardAt(slot); !card || _rule.LetsGo(*card)) continue;
    _selectedCard.Release(slot);
    hasDropped = true;
  }
  return hasDropped;
}

// ---- A team

void HeroInventoryView::_UpdateBottomTeamDisplay() {
  for (size_t slot = 0; slot < MemberMax; ++slot) {
    const Thing& marker = _selectedEmptyIcon[slot];
    marker->SetActive(slot < _selectedCard.Count());
    if (slot >= _selectedCard.Count()) continue;
    // Icons are borrowed when first needed and in the order of the slots, so the index in
    // _selectedCardIcon is the slot.
    if (slot == _selectedCardIcon.size()) {
      Ref<engine::Widget> place = marker->GetComponent<engine::Widget>();
      _selectedCardIcon.push_back(
          BorrowIcon(marker, static_cast<float>(place->Width() - 4), place->Depth() + 1));
      // Bound to the slot and not to a card, as other cards move into this place later.
      _selectedCardIcon.back()->buttonExtra()->onClick.Add(
          Action<>(this, [this, slot] { _RemoveCardFromBottomCardIcon(slot); }));
    }
    CardIcon& icon = *_selectedCardIcon[slot];
    std::shared_ptr<Card> card = _selectedCard.CardAt(slot);
    icon.Object()->SetActive(card != nullptr);
    if (card) _ShowCard(icon, card);
    icon.ShowNew(false);
  }
}

void HeroInventoryView::_RemoveCardFromBottomCardIcon(size_t slot) {
  // The first place is emptied without moving the others: {4, 6, 9} becomes {0, 6, 9}, while a tap
  // on the second gives {4, 9, 0}.
  if (slot == 0)
    _selectedCard.Set(0, 0);
  else
    _selectedCard.Release(slot);
  Play(SfxId::SE_0001);
  _UpdateCardListIsSelectFinish();
}

// ---- A sale of heroes

void HeroInventoryView::_UpdateSaleMoney() {
  int64_t coins = 0;
  // CardsOf casts without a check. That holds here because without BulkSetting all slots are for
  // heroes.
  for (const auto& hero : _selectedCard.CardsOf<Hero>()) coins += hero->coins();
  _layout.Label("SALE_TXT_MONEY")->SetText(CV::ShortcutExtensions::ToThousandsSeparators(coins));
}

void HeroInventoryView::_SellSelectedCards() {
  std::vector<std::shared_ptr<Hero>> heroes = _selectedCard.CardsOf<Hero>();
  if (std::ranges::any_of(heroes, [](const auto& hero) { return hero->tier() > Game::Tier::T6; }))
    SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Inventory_2, VoiceOver::VO_Inventory_3, 0, true);
  ScreenParts::Ask("UI_F09_09", Locale::Get("UI_F09_06", "@NUM", heroes.size()),
                   {this, &HeroInventoryView::_Sell});
}

void HeroInventoryView::_Sell() {
  // Read again rather than passed on from the question, since OnUpdate may have dropped guarded
  // heroes in the meantime.
  std::vector<std::shared_ptr<Hero>> heroes = _selectedCard.CardsOf<Hero>();
  if (heroes.empty()) return;
  // Emptied before the request, which also disables the button while the answer is awaited. The
  // list is rebuilt only on success, as until then the heroes still belong to the player.
  _selectedCard.Clear();
  _UpdateCardListIsSelectFinish();
  Action<> refresh(this, [this] { RefreshCardList(true, false, false); });
  UserCardLogic::GetInstance()->SellHeroes(
      heroes,
      [refresh] {
        Play(SfxId::SE_3006);
        refresh();
      },
      &ScreenParts::ShowRefusal);
}

// ---- An offer

void HeroInventoryView::_ConfirmOffer() {
  auto hero = std::static_pointer_cast<Hero>(_selectedCard.CardAt(0));
  if (!hero) return;
  auto offer = [this, hero] {
    // The callback is fetched before the view closes and called after it. The hero is held by the
    // lambda, so later changes of the slots do not alter who is offered.
    auto onOffered = viewOptions().Get<Action<std::shared_ptr<Hero>>>("OfferEndAction");
    _CloseInventory();
    onOffered(hero);
  };
  ScreenParts::Ask("UI_H06_3", Locale::Get("UI_H06_4", "@NAME", hero->name()), {this, offer});
}
