#pragma once

#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

class CardIcon;
struct TutorSellSettings;

// Asks whether the tutors of "SELECT_TUTOR" shall be sold for "SELL_DATA". Selling is left to "OK_ACTION".
// No door leads to it: players meet the dialog of `TutorInventoryView`.
class TutorSellView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  static std::string GainsText(const TutorSellSettings& gains);  // its items and its coins, a line each

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void Cleanup() override;

 private:
  ScreenLayout _layout;
  std::vector<engine::Ref<CardIcon>> _iconList;
};
