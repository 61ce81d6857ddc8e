#pragma once

#include "screens/menu/settings/PreferenceRows.h"
#include "ui/dialog/FolderDialogView.h"

class ScreenLayout;

// The settings of this device in a dialog. Sounds follow at once; everything is stored when it closes, or is
// left with its screen.
// Options: "Layout", and the actions "OKCB" and "QuitGameCB".
class SettingPreferenceView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();
  enum class Layout : int32_t { normal, gamePlay };  // the latter offers to retreat

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnLeave() override;

 protected:
  using Rows = std::vector<engine::Ref<engine::SceneObject>>;
  enum Switch { StaminaNotice, SkillQuestion, LowFrameRate, Newbie };

  virtual Rows _RowsBelowSounds() const;
  virtual void _SetUpDialog(DialogInfo& info);
  virtual void _OnOk() { _TellOk(); }
  void _OnDialogClosed() override;
  // What the buttons of the question before a retreat do. This screen may be gone by then.
  virtual engine::Action<> _StayAction() const;
  virtual bool _StoresOnlyByOk() const { return false; }

  void _LoadOptions();
  void _SaveOpts();
  // However it ends, once: from then on, what is heard is what is stored.
  void _SettleOptions();
  void _TellOk();

  std::vector<engine::Ref<SettingPreferenceViewSwitch>> _switchOpt;
  engine::Action<> _okCB, _quitGameCB;
  bool _okTriggered = false, _isSettled = false;

 private:
  void _AddRows(const ScreenLayout& layout);
  void _AskToRetreat();

  std::vector<engine::Ref<SettingPreferenceViewSound>> _soundOpt;
  engine::Ref<SettingPreferenceViewSpeed> _speedOpt;
  DialogInfo::Ptr _popUp;
};

// The same within a battle, to which no door leads: battles show `ConfigContents`. Only OK stores the
// settings, and the caller's actions take the screen away.
class GPSettingPreferenceView : public SettingPreferenceView {
 public:
  static const engine::ClassInfo& Class();

 protected:
  Rows _RowsBelowSounds() const override { return {_switchOpt[SkillQuestion]->Object()}; }
  void _SetUpDialog(DialogInfo& info) override;
  void _OnOk() override;
  void _OnDialogClosed() override;
  engine::Action<> _StayAction() const override { return _okCB; }
  bool _StoresOnlyByOk() const override { return true; }
};
