/*
 * Asks a web service for one worksheet and hands it to the caller as a parsed table. GetInstance
 * creates the component on first use and runs Init, which reads the addresses and the password
 * from the settings. GetWorkSheetByName then builds a request from them and answers through one of
 * its callbacks. Debug builds alone contain this code.
 */
#ifndef NDEBUG

#include "debug/testing/GoogleSheetDownloader.h"

#include "app/MPlugin.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "foundation/system/Debug.h"

DESCRIBE(GoogleSheetDownloader, engine::Component)

namespace {

using engine::Setting;

const Setting buildSheet("sheet-build", "",
                         "address of the sheet service and document of the build's sheets");
const Setting userSheet("sheet-user", "", "the same of the players' sheets");
const Setting gameSheet("sheet-game", "", "the same of the game's sheets");
const Setting sheetPassword("sheet-password", "", "the password of the sheet service");

constexpr double MaxWaitTime = 10;  // seconds

// Splits a setting at its first blank into service and document: "abc  def" gives "abc" and "def".
// Without a blank, `find` returns npos, which is cut to the text's length; the whole text is then
// the service and the id is empty.
GoogleSheetDownloader::GoogleSheetInfo Read(const Setting& setting) {
  std::string text = setting.Get();
  size_t blank = std::min(text.find(' '), text.size());
  return {text.substr(0, blank), std::string(TrimSpace(text.substr(blank)))};
}

}  // namespace

engine::Ref<GoogleSheetDownloader> GoogleSheetDownloader::GetInstance() {
  if (auto instance = CV::MPlugin::GetInstance<GoogleSheetDownloader>()) return instance;
  auto instance = CV::MPlugin::AddLogicComponent<GoogleSheetDownloader>();
  instance->Init();
  return instance;
}

// The settings are copied here, so later changes to them have no effect until Init runs again.
void GoogleSheetDownloader::Init() {
  _sheetList = {{GoogleSheet::Build, Read(buildSheet)},
                {GoogleSheet::User, Read(userSheet)},
                {GoogleSheet::Game, Read(gameSheet)}};
  _password = sheetPassword.Get();
}

void GoogleSheetDownloader::GetWorkSheetByName(GoogleSheet sheet, const std::string& worksheetName,
                                               const engine::Action<const CV::MCSVFile&>& completeAction,
                                               const engine::Action<>& failedAction) {
  using engine::Http::EncodeUrl;
  // Init fills in all three kinds, so the index operator finds an entry rather than adding an
  // empty one.
  const GoogleSheetInfo& info = _sheetList[sheet];
  engine::Http::Request request;
  request.url = info.serviceUrl + "?ssid=" + EncodeUrl(info.sheetId) + "&sheet=" + EncodeUrl(worksheetName) +
                "&pass=" + EncodeUrl(_password) + "&action=GetData";
  request.timeout = MaxWaitTime;
  // The callbacks are captured by value, because the reply comes after the caller's references may
  // have ended.
  engine::Http::Send(std::move(request), [completeAction, failedAction](engine::Http::Reply& reply) {
    // A wrong password is recognised by the body, quotes included, since it can arrive with status
    // 200.
    if (reply.result != engine::Http::Reply::Finished || reply.status != 200 ||
        reply.body == "\"Incorrect Password.\"")
      return failedAction();
    Debug::Log(reply.body);
    try {
      // A body that makes the parser throw a standard exception is logged and reported as a
      // failure.
      completeAction(CV::MCSVFile::LoadStream(reply.body));
    } catch (const std::exception& error) {
      Debug::LogException(error);
      failedAction();
    }
  });
}

#endif
