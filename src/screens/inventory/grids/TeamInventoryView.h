#pragma once

#include <array>

#include "screens/inventory/grids/HeroInventoryView.h"

// The grid with heroes and tutors together. It shows a replacement beside the member before it is made, and
// the conditions of an offer. Only a single pick takes a tutor. No door leads to it: teams pick from the
// grids of one kind.
class TeamInventoryView : public HeroInventoryView {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;

 protected:
  void _ReadOptions(const CV::ViewOptions& options) override;
  void SetLayout(InventoryLayout layout) override;
  void _UpdateCardList(uint64_t filter) override;
  void _PickOne(const std::shared_ptr<Card>& card) override;
  void _UpdateCardListIsSelectFinish() override;

 private:
  std::array<engine::Ref<engine::Label>, 3> _offerCondition;
};
