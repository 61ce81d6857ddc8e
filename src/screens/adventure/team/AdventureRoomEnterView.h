#pragma once

#include "app/view/BaseView.h"
#include "screens/adventure/team/RoomEntry.h"

class DialogButton;
class DialogInput;

// Asks for the code of a friend's room, and joins that. It shows nothing but its dialog, and leaves with it.
// With the option "Code" that stands there already.
class AdventureRoomEnterView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using ErrorType = RoomEntry::ErrorType;  // of the option "errorCatch": a failure to show in its place

  void Init() override { isOpaqueFullscreen = false; }
  void OnEnter() override;

 private:
  void _AskForCode();
  void _OnEnterIDChange(const std::string& code);
  void _Close();

  std::shared_ptr<DialogInput> _roomEnterID;
  std::shared_ptr<DialogButton> _roomEnterOK;
};
