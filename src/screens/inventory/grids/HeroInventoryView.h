#pragma once

#include "app/view/BaseView.h"
#include "screens/inventory/grids/CardRule.h"
#include "screens/inventory/grids/CardSlots.h"
#include "screens/inventory/grids/HeroInventoryViewUnit.h"
#include "ui/ScreenParts.h"
#include "ui/icon/CardIcon.h"

namespace LuckyDraw {
struct DrawCardResult;
}

// The grid of the player's heroes, and the base of every card grid. Its option "InventoryLayout" tells what
// it is for: looking, picking for its opener, selling or offering. It remembers its order and its filter for
// each of these. README.md lists the options.
class HeroInventoryView : public BaseView, public ICardIconDelegate {
 public:
  using InventoryLayout = ::InventoryLayout;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override { _ReturnCardIcon(); }
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void BecomeFront() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnCardIconLongPressed(engine::Ref<CardIcon> icon) override { _OpenDetails(icon); }
  void OnUpdate() override;
  void OnLateUpdate() override { _SwitchTextAnimation(); }

  // Lists the cards anew, with `fullList` whatever the filter says; or only fills the cells again.
  void RefreshCardList(bool updateList, bool toTop, bool fullList);

  // For cells. The icon goes back when the screen has left.
  engine::Ref<CardIcon> BorrowIcon(engine::Ref<engine::SceneObject> parent, float size, int depth);
  void FillCell(HeroInventoryViewUnit& cell);

 protected:
  using Thing = engine::Ref<engine::SceneObject>;
  using ListType = InventoryListType;
  enum class Bar { None, Confirm, Team, Sale, Offer };  // what stands below the grid
  static constexpr size_t MemberMax = 5;                // icons in the bar of a team
  static constexpr engine::Color Grey{0.5f, 0.5f, 0.5f};

  // ---- What each grid says for itself

  // Sets the layout, the slots, the rule and the name under which order and filter are stored.
  virtual void _ReadOptions(const CV::ViewOptions& options);
  virtual void SetLayout(InventoryLayout layout);
  virtual ListType _ListType() const { return ListType::Hero; }
  virtual void _UpdateCapacityLBL();
  // Fills `_unitData`, which is empty.
  virtual void _UpdateCardList(uint64_t filter);
  virtual void _DressCell(HeroInventoryViewUnit& /*cell*/) {}  // after what all grids show
  virtual void _OnTapCard(HeroInventoryViewUnit& cell);
  virtual void _PickOne(const std::shared_ptr<Card>& card);
  virtual void _OnConfirm();
  // Shows what is in the slots now.
  virtual void _UpdateCardListIsSelectFinish();
  // Locks have changed: what may no longer be sold leaves the slots.
  virtual void _UpdateProtectedCardsInSellingList();
  virtual void _SwitchTextAnimation();
  virtual void _ReturnCardIcon();

  // ---- For them

  // Reads "InventoryLayout", "BulkSetting" and the slots, of which so many at most are for heroes.
  void _ReadSlots(const CV::ViewOptions& options, size_t heroSlots);
  std::string _LayoutName() const;  // one choice is remembered like that of a team
  template <class Kind>
  void _AddCards(const std::vector<std::shared_ptr<Kind>>& cards) {
    for (const auto& card : cards) _unitData.push_back({card});
  }
  void _MoveToPlace(uint32_t cardId, size_t place);  // within `_unitData`, if the card is listed
  const LuckyDraw::DrawCardResult& _Draw() const;    // the option "GachaResult"
  void _ShowTabs(bool isHero, bool withOther);
  void _ShowBar(Bar bar);
  void _PlaceConfirm(const std::string& layer);
  void _ResizeGrid(const PsdUIRectInfo& area);
  void _SetOrderLBL();
  void _SaveCurrentFS();
  void _OpenDetails(engine::Ref<CardIcon> icon) const;
  void _ToggleSelection(const Card& card);
  void _CloseInventory();

  InventoryLayout _currentLayout = InventoryLayout::ViewOnly;
  std::string _currentFSMethodName;
  uint64_t _currentFilterMethod = ~uint64_t{0};
  Game::Order _currentSortingMethod{};
  CardSlots _selectedCard;
  CardRule _rule;
  bool _showsInUse = false;
  bool bulk_setting = false;  // a hero and tutors, who are picked on two tabs
  bool _isOpenCharaCade = true, _showTabAndLockWhenOpenCardView = true;
  std::vector<HeroInventoryViewUnitData> _unitData;
  std::vector<engine::Ref<CardIcon>> _cardIconToBeReturn;

  ScreenLayout _layout;
  ScreenGroups _groups;
  engine::Ref<SimpleGridPrefab> _gridList;
  engine::Ref<engine::Button> _FILTERBTN, _SORTBTN, _SortOrderBTN, _BtnConfirmShort;
  engine::Ref<engine::Label> _titleLbl, _capacityLBL;
  Thing _offerGo;

 private:
  static int32_t _OwnedCards();
  void _PSDLoading();
  void _BuildBar();
  void _GridListInitialization();

  void _LoadCurrentFS();
  void _SwitchOrder();
  void _OpenPopup(const char* viewName);
  void _OnListChosen(uint64_t filter, Game::Order order);
  void _SwitchTab(const char* viewName);
  void _ShowCard(CardIcon& icon, const std::shared_ptr<Card>& card) const;
  void SetFilterLabel(CardIcon& icon, const Card& card) const;

  void _UpdateBottomTeamDisplay();
  void _RemoveCardFromBottomCardIcon(size_t slot);
  void _UpdateSaleMoney();
  void _SellSelectedCards();
  void _Sell();
  void _ConfirmOffer();
  bool _DropGuarded();  // true where a chosen card has to stay with the player

  Bar _bar = Bar::None;
  int32_t _ownedWhenListed = 0;
  Thing _selectGo, _saleGo;
  std::vector<Thing> _selectedEmptyIcon;
  std::vector<engine::Ref<CardIcon>> _selectedCardIcon;
};

// A screen without anything, which nothing opens.
class HeroTeamView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
};
