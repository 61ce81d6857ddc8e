#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "ui/dialog/DialogButton.h"

enum class DialogStyle : int32_t {
  Basic,
  Empty,
  BasicWide,
  EmptyWide,
  Menu
};  // Menu: buttons below each other

// Describes a dialog: its title, its lines, its buttons and what happens when it closes. The dialog service
// shows it.
class DialogInfo : public engine::Owner {
 public:
  using Ptr = std::shared_ptr<DialogInfo>;
  static Ptr Make() { return std::make_shared<DialogInfo>(); }
  // With a centred text as its first line.
  static Ptr OfMessage(const std::string& title, const std::string& message,
                       int fontSize = DialogLabel::DEFAULT_FONT_SIZE);

  // Side by side, from left to right.
  void AddLine(std::vector<DialogItem::Ptr> line) { items.push_back(std::move(line)); }
  // An object of the caller, on a line of its own.
  void SetCustomContent(engine::Ref<engine::SceneObject> content, DialogItem::Padding padding = {});
  std::shared_ptr<DialogButton> AddBottomButton(std::shared_ptr<DialogButton> button);
  std::shared_ptr<DialogButton> AddBottomButton(const std::string& content,
                                                DialogButton::ButtonType buttonType,
                                                DialogItem::Callback callback = {}, bool enable = true,
                                                SfxId sfx = SfxId::Default);
  // With the text that belongs to the type.
  std::shared_ptr<DialogButton> AddBottomButton(DialogButton::ButtonType buttonType,
                                                DialogItem::Callback callback = {}, bool enable = true,
                                                SfxId sfx = SfxId::Default);
  // Closes the dialog in the next frame.
  void Hide() { isGoingToHide = true; }

  DialogStyle style = DialogStyle::Basic;
  std::string title;  // a text key, or as it stands
  // Unset, the dialog's own values count.
  std::optional<int> minHeight, maxHeight;  // of the content; higher ones scroll
  std::optional<int> width;
  int innerPaddingLeftRight = 0;
  int offsetY = 0;                                  // of the whole dialog
  std::string sprite = "SLICEDSPRITESCALEAREA";     // its background
  std::vector<std::vector<DialogItem::Ptr>> items;  // line by line
  std::vector<std::shared_ptr<DialogButton>> bottomButton;

  engine::Action<const DialogResult&> resultCallback;
  engine::Action<> dismissCallback;  // when the dialog has left the screen
  engine::Action<> onBackCallback;   // when the back key closes it

  bool hasInnerSprite = true;    // a background of its own for the content
  bool isCloseDisabled = false;  // see `PopupDialogView`
  bool isBackDisabled = false;
  bool tutorial_ex_setting = false;  // above all other panels
  bool isGoingToHide = false;
};
