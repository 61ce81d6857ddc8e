#pragma once

#include "screens/inventory/grids/HeroInventoryView.h"

class RewardIcon;
class UIColorLayer;

// The grid in which tutors are looked at and sold, or give a hero their look. Its option is
// "TutorInventoryLayout".
class TutorInventoryView : public HeroInventoryView {
 public:
  enum class TutorInventoryLayout : int32_t {
    UpGrade,  // the plain list
    Gallery,
    Buy,
    Sale,  // one at a time
    ChooseSkin,
    BatchSale,
    ChoiceOne,  // these two list nothing
    ChoiceThree
  };
  static const engine::ClassInfo& Class();

  void Init() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  // Warns, asks, and sells this tutor; without one, those in the slots.
  void ShowCheckDialog(const std::shared_ptr<Tutor>& tutor);
  void OpenSingleSellDialog(const std::shared_ptr<Tutor>& tutor);  // for soul rolls

 protected:
  void _ReadOptions(const CV::ViewOptions& options) override;
  void SetLayout(InventoryLayout layout) override;
  ListType _ListType() const override;
  void _UpdateCardList(uint64_t filter) override;
  void _DressCell(HeroInventoryViewUnit& cell) override;
  void _OnTapCard(HeroInventoryViewUnit& cell) override;
  void _UpdateCardListIsSelectFinish() override;
  void _UpdateProtectedCardsInSellingList() override;
  void _SwitchTextAnimation() override;
  void _ReturnCardIcon() override;

 private:
  using Layout = TutorInventoryLayout;
  using Tutors = std::vector<std::shared_ptr<Tutor>>;

  bool _Is(Layout layout) const { return _currentTutorInventoryLayout == layout; }
  void _BuildSalePanel();
  void UpdateGetItemlist();
  void _ReturnItemIcons();
  void _SellTutors(const Tutors& tutors, const std::string& gains);

  Layout _currentTutorInventoryLayout = Layout::UpGrade;
  ScreenLayout _sellLayout;
  engine::Ref<UIColorLayer> _colorLayer;
  std::vector<engine::Ref<engine::Label>> _itemNames;
  std::vector<engine::Ref<RewardIcon>> _itemIcons;
};
