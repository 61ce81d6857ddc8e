#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "engine/scene/Template.h"
#include "foundation/text/Message.h"
#include "ui/dialog/DialogHandler.h"

namespace Server::Json {
struct BaseJson;
}

namespace CV {
class BestRequest;
}

// Shows dialogs. Several may be open: each lies above the others when it opens, and closes for itself.
class DialogController : public LogicComponent<DialogController> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  using ButtonType = DialogButton::ButtonType;
  using Callback = DialogItem::Callback;  // gets the name of the pressed button

  static DialogHandler::Ptr Show(const DialogInfo::Ptr& info);
  // A text and one button, OK unless another is named. Titles and texts are keys, or stand as they are.
  using Text = const std::string&;
  static DialogHandler::Ptr Show(Text message, int fontSize = DialogLabel::DEFAULT_FONT_SIZE);
  static DialogHandler::Ptr Show(Text title, Text message, Callback callback = {});
  static DialogHandler::Ptr Show(Text title, Text message, int fontSize, Callback callback = {});
  static DialogHandler::Ptr Show(Text title, Text message, Text buttonName, ButtonType buttonType,
                                 Callback callback);
  static DialogHandler::Ptr Show(Text title, Text message, int fontSize, Text buttonName,
                                 ButtonType buttonType, Callback callback);
  // With two buttons. `closable` = false shows the corner's button: it and back call neither callback.
  static DialogHandler::Ptr Show(Text title, Text message, Text buttonName1, ButtonType buttonType1,
                                 Callback callback1, Text buttonName2, ButtonType buttonType2,
                                 Callback callback2, bool closable = true,
                                 engine::Action<> closeCallback = {});
  static DialogHandler::Ptr Show(Text title, Text message, int fontSize, Text buttonName1,
                                 ButtonType buttonType1, Callback callback1, Text buttonName2,
                                 ButtonType buttonType2, Callback callback2, bool closable = true,
                                 engine::Action<> closeCallback = {});

  static void Hide(const DialogInfo::Ptr& info);
  static void Hide(const DialogHandler::Ptr& dialog) { dialog->Hide(); }

  // What the server layer tells the player. With a request its button sends that again.
  struct APIError {
    using Request = std::shared_ptr<CV::BestRequest>;
    using Message = std::shared_ptr<Common::Message>;
    using Json = Server::Json::BaseJson;

    static void RetryDialog(const Request& request, const Message& msg, float waitingTime);
    // Nothing can be done: its button waits a while, and then it is back.
    static void BlockingDialog(const Message& msg) { RetryDialog(nullptr, msg, 10); }
    static void DailyUpdateDialog();
    static void MaintenanceDialog(const Json& json, const Request& request);
    static void AppUpdateDialog();
    static void BannedAcDialog(const Json& json, bool quitApp);
    static void BannedAcDialog();
    static void DeletePpDialog();
    static void NoticeDialog(const Json& json, bool quitApp);
    static void LoginKickDialog(const Json& json);
    static DialogHandler::Ptr AssetBundleDialog(engine::Action<> callback);
    static DialogHandler::Ptr CannotSaveDialog(engine::Action<> callback);
    static void ErrorDialog(const Json& json, const Request& request, const std::string& title = "");
    static void ErrorDialog(const Message& msg, const Request& request, bool enable_title_btn,
                            const std::string& title2 = "");
    // The callback runs when the player has closed it, which the back key can't.
    static void ErrorDialog(const Json& json, engine::Action<> callback, const std::string& title = "");
    static void ErrorDialog(const Message& msg, engine::Action<> callback, const std::string& title2 = "");
  };

  // The templates of which dialogs consist.
  struct DialogResources {
    engine::Ref<engine::SceneObject> button, label, input, menuButton, divider, whiteDivider;
  };
  const DialogResources& GetResources() const { return _resources; }

  void OnUpdate() override;

  // For handlers: one that has built its view, and one whose view leaves.
  void _Open(const DialogHandler::Ptr& handler);
  void _Forget(const DialogHandler& handler);

 private:
  DialogHandler::Ptr _Find(const DialogInfo& info) const;

  std::vector<std::shared_ptr<engine::Template>> _templates;
  DialogResources _resources;
  std::vector<DialogHandler::Ptr> _dialogs;    // on the screen, in the order in which they were shown
  std::vector<DialogHandler::Ptr> _forgotten;  // until the next frame: they may still be at work
};
