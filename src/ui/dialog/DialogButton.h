#pragma once

#include "app/sound/SoundIds.h"
#include "engine/widgets/Button.h"
#include "ui/dialog/DialogItem.h"

// A button of a dialog. Its text is a key, and also its name in callbacks and in the dialog's result.
class DialogButton : public DialogSpriteItem {
 public:
  enum class ButtonType {
    BottomOK,
    BottomCancel,
    BottomGreen,
    BottomLongOK,
    BottomLongCancel,
    BottomBack,
    BottomShare,
    BottomCountdown,  // switched off until its time has run out
    smallBlue,
    smallRed,
    smallYellow,
    Menu
  };

  static std::shared_ptr<DialogButton> Make(const std::string& name, ButtonType type, Callback action = {},
                                            bool enable = true, SfxId sfx = SfxId::Default) {
    return std::make_shared<DialogButton>(name, type, std::move(action), enable, sfx);
  }
  DialogButton(const std::string& name, ButtonType type, Callback action, bool enable, SfxId sfx);

  // The sound of a type that names none.
  static SfxId SoundOf(ButtonType type);

  engine::Ref<engine::SceneObject> Instantiate() override;
  int GetObjectWidth() override;
  Ptr SetText(const std::string& text) override;
  Ptr SetEnable(bool enable) override;

  engine::Ref<engine::Button> button() const { return _Widget<engine::Button>(); }
  engine::Ref<engine::Label> label() const;
  // "Again (3)" while there are seconds left, then "Again", switched on.
  void ShowCountdown();

  ButtonType type;
  SfxId sfx;
  bool dontDismiss = false;  // the dialog stays open
  int countdown = 0;         // seconds

 private:
  engine::Ref<engine::SceneObject> _Template() const override;
  engine::Ref<DialogSpritLabel> _Text() const { return _Widget<DialogSpritLabel>(); }
  void _Style();
  void _AddShareIcon();
  void _OnClick(engine::Ref<engine::SceneObject>);

  std::string _countdownLabel;
  bool _narrowed = false;  // a menu button, when it was first measured
};

// One of several values. Of the options of a group, one is selected.
class DialogOption : public DialogSpriteItem {
 public:
  enum class OptionType { Normal, Bottom, Menu };  // Menu: looks like the buttons of one

  static std::shared_ptr<DialogOption> Make(const std::string& name, bool selected,
                                            const std::string& groupName = "", Callback action = {},
                                            bool enable = true) {
    return std::make_shared<DialogOption>(name, selected, groupName, std::move(action), enable);
  }
  DialogOption(const std::string& name, bool selected, const std::string& groupName, Callback action,
               bool enable);

  Ptr SetOptionType(OptionType type) { return _Set(_type, type); }
  Ptr SetGroupName(const std::string& name) { return _Set(_group, name); }
  const std::string& GetGroupName() const { return _group; }
  bool selected() const { return _selected; }
  void SetSelected(bool selected);

  engine::Ref<engine::SceneObject> Instantiate() override;
  Ptr SetText(const std::string& text) override;
  void DimissResult(DialogResult& result) override;

 private:
  engine::Ref<engine::SceneObject> _Template() const override;
  void _OnClick(engine::Ref<engine::SceneObject>);

  OptionType _type = OptionType::Normal;
  std::string _group;
  bool _selected;
  std::string _normalSprite, _selectedSprite;  // the latter empty: the colour tells
};
