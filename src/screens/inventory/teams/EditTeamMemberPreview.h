#pragma once

#include "foundation/numbers/Long.h"
#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

class Card;
class CardIcon;

// Shows the member "From" above the card "To" that is to replace it, and on OK hands the latter to
// "CardChangeMember". Only `TeamInventoryView` opens it, to which no door leads.
class EditTeamMemberPreview : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  // Marks the label's number as risen, fallen or equal.
  static void valueChange(engine::Label& label, Long from, Long to);

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void Cleanup() override;

 private:
  void _ShowMember(const std::string& folder, const std::shared_ptr<Card>& card, const Card* before);

  ScreenLayout _layout;
  std::vector<engine::Ref<CardIcon>> _icons;
};
