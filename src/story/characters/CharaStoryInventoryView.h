#pragma once

#include "screens/inventory/grids/SimpleTutorInventoryView.h"

// Picks the tutor whose stories are to be read, among all that the player has ever owned.
class CharaStoryInventoryView : public SimpleTutorInventoryView {
 public:
  static const engine::ClassInfo& Class();
  // What it is opened with. A pick closes it, asks for the tutor's stories and shows them.
  static CV::ViewOptions PickerOptions();

  void Reset(const CV::ViewOptions& options) override;
  bool OnBackButtonEvent() override;

 protected:
  void _ReadOptions(const CV::ViewOptions& options) override;
  void _UpdateCardList(uint64_t filter) override;
  void _UpdateCapacityLBL() override;
  void _UpdateCardListIsSelectFinish() override {}
  void _DressCell(HeroInventoryViewUnit& cell) override;
};
