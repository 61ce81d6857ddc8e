#pragma once

#include "screens/inventory/grids/SimpleTutorInventoryView.h"

// Picks the tutors that are fed to another one's skill. Several may be of one group.
class ReinforceTutorInventoryView : public SimpleTutorInventoryView {
 public:
  static const engine::ClassInfo& Class();

 protected:
  void _ReadOptions(const CV::ViewOptions& options) override;
  void SetLayout(InventoryLayout layout) override;
};
