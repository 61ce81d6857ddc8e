#pragma once

#include "screens/menu/profile/ProfileRows.h"
#include "ui/dialog/FolderDialogView.h"

// The player's account, all statistics and the most used cards, in a dialog, to which no door leads.
// Request the portfolio first.
class PlayerInfoView2 : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& /*options*/) override { SetUpContent(); }
  void OnEnter() override;
  void OnLeave() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void SetUpContent();
  virtual void ChangeMember();

 private:
  using Part = engine::Ref<engine::SceneObject>;

  Part _CopyOf(const std::string& folder, const std::string& section, engine::Vector3 shift) const;
  void _AddAccountButtons();
  void _AddRows();
  void _AddSlots();
  void _ShowAccount(const UserPortfolio& portfolio);
  void _ShowSlot(const Part& slot, const std::shared_ptr<Card>& card, int32_t uses,
                 const std::string& details);

  ScreenLayout _layout;
  Part _boundBtn;
  std::vector<Part> _infoList, _tutorList, _heroList;  // rows and slots
  ProfileIcons _icons;
};
