#pragma once

#include <memory>
#include <string>

#include "foundation/Message.h"
#include "server/Replies.h"

namespace CV {
class BestRequest;
}

// The dialog service.
class DialogController {
 public:
  // What the server layer tells the player. With a request its button sends that again.
  struct APIError {
    using Request = std::shared_ptr<CV::BestRequest>;
    using Message = std::shared_ptr<Common::Message>;

    static void ErrorDialog(const Server::Json::BaseJson& json, const Request& request,
                            const std::string& title = "");
    // The callback runs when the player has closed it.
    static void ErrorDialog(const Server::Json::BaseJson& json, const engine::Action<>& callback,
                            const std::string& title = "");
    static void ErrorDialog(const Message& msg, const Request& request, bool enable_title_btn,
                            const std::string& title2 = "");
    static void DailyUpdateDialog();
    static void MaintenanceDialog(const Server::Json::BaseJson& json, const Request& request);
    static void AppUpdateDialog();
    static void BannedAcDialog(const Server::Json::BaseJson& json, bool quitApp);
    static void DeletePpDialog();
    static void NoticeDialog(const Server::Json::BaseJson& json, bool quitApp);
    static void AssetBundleDialog(engine::Action<> callback);
    static void LoginKickDialog(const Server::Json::BaseJson& json);
  };
};
