#pragma once

#include "data/cards/Tutor.h"
#include "screens/inventory/grids/HeroInventoryView.h"

// The grid from which other screens pick tutors, and which lists those of a draw. No team takes two of one
// group.
class SimpleTutorInventoryView : public HeroInventoryView {
 public:
  enum class TutorInventoryLayout : int32_t { Normal, GachaResult };  // what is listed
  static const engine::ClassInfo& Class();

  bool OnBackButtonEvent() override;

  bool IsTutorInCurrentList(const Tutor& tutor) const { return _selectedCard.SlotOf(tutor).has_value(); }
  // Apart from the member that a single pick replaces.
  bool IsTutorGroupInCurrentList(const Tutor& tutor) const;

 protected:
  void _ReadOptions(const CV::ViewOptions& options) override;
  void SetLayout(InventoryLayout layout) override;
  ListType _ListType() const override { return ListType::Tutor; }
  void _UpdateCapacityLBL() override;
  void _UpdateCardList(uint64_t filter) override;
  bool _IsDisabled(const Card& card) const override;
  bool _ShowsInUse() const override;
  void _DressCell(HeroInventoryViewUnit& cell) override;
  void _OnConfirm() override;
  void _SwitchTextAnimation() override;

  bool _IsSource(const Card& card) const { return static_cast<int64_t>(card.id()) == src_tutor_id; }

  TutorInventoryLayout _currentTutorInventoryLayout = TutorInventoryLayout::Normal;
  int32_t src_tutor_id = -1;  // the tutor that is being raised

 private:
  bool _ListsDraw() const { return _currentTutorInventoryLayout == TutorInventoryLayout::GachaResult; }
  std::vector<std::shared_ptr<Tutor>> _DrawnTutors() const;

  uint32_t _currentCard = 0;
};
