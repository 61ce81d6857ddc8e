#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "app/view/BaseView.h"

class GuildFindWingmanItem;
struct GuildChatInfo;
struct GuildShareItemInfo;
namespace engine {
class Tween;
}

// The banner with a guild mate's invitation, which slides down over any screen and its header.
class DropDownMsgBox : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;  // shows the controller's card
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void Setup(std::shared_ptr<GuildShareItemInfo> info);
  engine::Routine TransitionIn();
  engine::Routine TransitionOut();

 private:
  engine::Ref<engine::Tween> _Slide(float to, bool in);
  void _Join();
  void _Refuse(const char* title, const char* text, int sortingOrder = 0);

  std::shared_ptr<GuildShareItemInfo> _infoData;
  engine::Ref<GuildFindWingmanItem> _findWingmanItem;
  engine::Ref<engine::Tween> _tween;
  bool _isLeaving = false, _isDialogExisting = false;
};

// Decides which invitations reach the banner. A new one takes the place of the one that is shown.
class DropDownMsgBoxController : public LogicComponent<DropDownMsgBoxController> {
 public:
  static const engine::ClassInfo& Class();

  // Any live message of a guild's chat.
  void ReceiveMsg(const GuildChatInfo& info, const std::string& guildId);
  void Push(std::shared_ptr<GuildShareItemInfo> card);  // null: a sample
  void Pop();

  std::shared_ptr<GuildShareItemInfo> infoData;

 private:
  std::vector<std::shared_ptr<GuildShareItemInfo>> _chatInfoList;  // shown since it was last closed
  engine::Ref<DropDownMsgBox> _msgBox;                             // made for the first invitation
};
