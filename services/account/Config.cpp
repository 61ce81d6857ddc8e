// What the game asks and tells without being logged in.
#include <iostream>

#include "core/Call.h"
#include "core/Crypto.h"

namespace services {
namespace {

void Config(Call& call) {
  Json& data = call.reply["data"] = call.settings.Group("config.");
  data["verionKey"] = call.parameters.Text("versionKey");
  data["fileHash"] = Md5(call.content.BundleList());
  data["bundlePaths"] = Json::array({call.settings.Text("game.asset-server")});
  data["specialDevice"] = {{"deviceName", Json::array()}, {"setting", Json::array()}};
  data["loadingConfig"] = {{"imgSwitchTime", ""}, {"imgSwitchPath", ""}};
  data["landingBanners"] = RowRecords(call.lists.Rows("landingBanners"), call.now);
  data["abTests"] = RowRecords(call.master.Rows("abTests"), call.now);
}

// Reports go to the server's own log, one line each.
void Watchdog(Call& call) {
  const Json report = {{"type", call.parameters.Text("type")},
                       {"uid", call.parameters.Text("uid")},
                       {"systemInfo", call.parameters.Text("systemInfo")},
                       {"log", call.parameters.Text("logmessage")}};
  std::cerr << "report " + report.dump() + "\n";
}

const AddFeature feature({
    .name = "config",
    .endpoints =
        {
            {"data/config", Account::None, "version:text versionKey:text", Config},
            {"data/watchdog", Account::None, "uid:text type:text logmessage:report systemInfo:report",
             Watchdog},
        },
});

}  // namespace
}  // namespace services
