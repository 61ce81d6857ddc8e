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

 protected:
  void _ReadOptions(const CV::ViewOptions& options) override;
  void SetLayout(InventoryLayout layout) override;
  ListType _ListType() const override { return ListType::Tutor; }
  void _UpdateCapacityLBL() override;
  void _UpdateCardList(uint64_t filter) override;
  void _DressCell(HeroInventoryViewUnit& cell) override;
  void _OnConfirm() override;
  void _SwitchTextAnimation() override;

  TutorInventoryLayout _currentTutorInventoryLayout = TutorInventoryLayout::Normal;

 private:
  bool _ListsDraw() const { return _currentTutorInventoryLayout == TutorInventoryLayout::GachaResult; }
  std::vector<std::shared_ptr<Tutor>> _DrawnTutors() const;
};
