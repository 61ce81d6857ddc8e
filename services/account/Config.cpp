// What the game asks and tells without being logged in.
#include "core/Call.h"
#include "core/Crypto.h"
#include "core/Log.h"

namespace services {
namespace {

// `data` refers to the reply's own member, which first takes over the group of settings under
// "config."; the assignments below add to it and replace a setting of the same name.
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
  // The arguments of `dump` keep the report on one line: an indent of -1 writes no line breaks,
  // and JSON escapes those inside the texts. Bytes that are not valid UTF-8 are replaced, where
  // the default handler would throw.
  Log("report " + report.dump(-1, ' ', false, Json::error_handler_t::replace), call.guest);
}

// Both endpoints ask for no account, so `Watchdog` takes the uid from the parameters.
const AddFeature configFeature({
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
