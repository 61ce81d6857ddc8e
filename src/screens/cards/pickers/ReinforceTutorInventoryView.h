#pragma once

#include "screens/inventory/grids/SimpleTutorInventoryView.h"

// Picks the tutors that are fed to another one's skill. Several may be of one group.
class ReinforceTutorInventoryView : public SimpleTutorInventoryView {
 public:
  static const engine::ClassInfo& Class();

 protected:
  void SetLayout(InventoryLayout layout) override;
  bool _CanSell(const Card& card) const override;
  bool _IsDisabled(const Card& card) const override;
};
