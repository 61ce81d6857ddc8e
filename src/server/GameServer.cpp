/*
 * Turns a call's parameters into an encrypted request and sorts what comes back. `APIRequest`
 * hangs its hooks on the request: `prepare` opens the reply beside the frame, `onSuccess` passes
 * it to `_APIRespondCheck`, and `onFailed` tells the sender or opens a network dialog. The check
 * goes from unreadable replies over the proof in `phash` to the number in `respond`, and only 0
 * and 1 can reach the sender, through `_Answer`. Time stamp and `pstring` tie both halves
 * together: drawn when the request is built, they are needed again for the proof.
 */
#include "server/GameServer.h"

#include <algorithm>
#include <utility>

#include "app/SystemInformation.h"
#include "battle/entry/ServerBattles.h"
#include "data/account/UserAccountManager.h"
#include "data/player/PlayerReplies.h"
#include "data/records/RecordList.h"
#include "engine/formats/Json.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "foundation/formats/Encryption.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Utils.h"
#include "foundation/time/ServerTime.h"
#include "growth/run/ServerRuns.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/RSA.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"

using ::Server::Json::BaseJson;

namespace {

using engine::Setting;
// `InitServerSetting` copies the first two into paths, so a later change of them shows only after
// it or a setter has run again. The secret and the official site are read when a reply needs them.
const Setting apiServer("api-server", "https://api.orlunde.example", "the game server"),
    bundleServer("asset-server", "https://cdn.orlunde.example/", "where the asset bundles lie"),
    stagingBundleServer("staging-asset-server", "https://staging.orlunde.example/",
                        "where those of the next release lie"),
    developmentBundleServer("development-asset-server", "https://development.orlunde.example/",
                            "where those in the making lie"),
    ProxyCheckSecret("proxy-check-secret", "", "the text of 7 letters by which replies prove themselves"),
    officialSite("official-site", "https://www.orlunde.example/", "where players read about maintenance");

// These parameters are repeated in the address.
constexpr const char* getParams[] = {"DE",       "showQuery", "uid",     "localTimestamp", "serverTimestamp",
                                     "platform", "retry",     "version", "namespace"};

// Blanked in the log, yet sent in the encrypted body. Names are compared whole and by case, so a
// new secret parameter needs its own entry here.
constexpr const char* secretParameters[] = {
    "sessionId",   "clientUniqueKey", "password",           "oldPassword",
    "newPassword", "fbAccessToken",   "twitterAccessToken", "twitterAccessTokenSecret"};

// What any reply may tell beside its own record: a deed on one screen counts on another.
struct ReplyNews {
  static const engine::ClassInfo& Class();
  ::Server::Json::TextList missions, missionProgressStage;
  std::string raisingRuns, battleReports;

  void Take() const {
    Attempt("raising runs", [&] { Growth::ServerRuns::Take(raisingRuns); });
    Attempt("battles", [&] { ServerBattles::Take(battleReports); });
    if (!missions) return;
    ::Server::Json::GenericJson reply;
    reply.missions = missions;
    reply.missionProgressStage = missionProgressStage;
    Attempt("missions", [&] { LocalPlayer::Apply(reply); });
  }
};
DESCRIBE(ReplyNews, engine::NoBase, {"missions", &ReplyNews::missions},
         {"missionProgressStage", &ReplyNews::missionProgressStage}, {"raisingRuns", &ReplyNews::raisingRuns},
         {"battleReports", &ReplyNews::battleReports})

struct OpenedReply {
  ServerReply reply;
  ReplyNews news;
};

constexpr int32_t Timeout = -1001, BrokenReply = -1002;
constexpr size_t LongestReported = 100'000;

// It won't be valid again, so the next start lets the player choose his account anew.
void ForgetSession() {
  auto accounts = UserAccountManager::GetInstance();
  if (!accounts->localAccount()) return;
  // Only the session goes; `uid` and the unique key stay with the account. Saving at once keeps
  // the old session from returning at the next start.
  accounts->localAccount()->sessionId.clear();
  accounts->SaveLocalAccount();
}

std::string ToJson(const GameServer::Parameters& parameters, bool withSecrets) {
  std::vector<std::pair<std::string, std::string>> members;
  for (const auto& [key, value] : parameters) {
    const std::string& name = *key.Get<std::string>();
    bool isSecret = std::ranges::find(secretParameters, name) != std::end(secretParameters);
    members.emplace_back(name, isSecret && !withSecrets ? "" : value);
  }
  return engine::WriteJson(members);
}

std::string DeviceTime() {
  return std::to_string(Common::ClientTime::UnixTimestampNow().time);
}
std::string ServerTime() {
  return std::to_string(Common::ServerTime::UnixTimestampNow().time);
}

void ShowNetworkError(const CV::BestRequest::Ptr& request, int32_t subCode, bool canReturnToTitle = false) {
  API::Message message = API::GetErrorMessageNetworkError(subCode);
  DialogController::APIError::ErrorDialog(message, request, canReturnToTitle);
  Common::Message::Return(message);
}

}  // namespace

void GameServer::Init() {
  InitServerSetting();
  std::optional<CV::MCSVFile> keys = CV::MCSVFile::LoadFile("VersionKey");
  if (!keys) return;
  const std::string version = CV::SystemInformation::version();
  // Goes from the last row up and takes the first key whose version isn't above the game's, so the
  // table has to be sorted upwards. With rows 1.0, 2.0 and 3.0, game 2.5 skips 3.0 and takes the
  // key of 2.0. An empty key lets the search go on, and one set before is kept.
  for (int32_t row = keys->NumRow() - 1; row >= 0 && _versionKey.empty(); --row)
    if (Common::Utils::VersionCompareTo(version, keys->GetString(row, 0)) >= 0)
      _versionKey = keys->GetString(row, 1);
}

void GameServer::InitServerSetting() {
  _configServerPath = apiServer.Get();
  _configAssetBundleServerPath = bundleServer.Get();
}

void GameServer::SetServerName(Server server) {
  _serverName = server;
  _configServerPath = GetServerPathFromName(server);
}
std::string GameServer::GetServerPathFromName(Server) const {
  return apiServer.Get();
}

void GameServer::SetAssetBundleServerName(AssetBundleServer server) {
  _assetBundleServerName = server;
  _configAssetBundleServerPath = GetAssetBundlePathFromServerName(server);
}
// DEVELOPMENT, DEVELOPMENT2 and local share the development server.
std::string GameServer::GetAssetBundlePathFromServerName(AssetBundleServer server) const {
  return (server == AssetBundleServer::CLOUD_FRONT ? bundleServer
          : server == AssetBundleServer::S3        ? stagingBundleServer
                                                   : developmentBundleServer)
      .Get();
}

void GameServer::AddCommonParams(Parameters* parameters) const {
  // Without an account, the three names are still set, with empty texts.
  const std::shared_ptr<UserAccount>& account = UserAccountManager::GetInstance()->localAccount();
  parameters->Item("clientUniqueKey", account ? account->clientUniqueKey : "");
  parameters->Item("uid", account ? account->uid : "");
  parameters->Item("sessionId", account ? account->sessionId : "");
}

CV::BestRequest::Ptr GameServer::APIRequest(const std::string& api, Parameters parameters,
                                            ReplyHandler onSuccess, engine::Action<> onFailed,
                                            CV::BestRequest::Ptr request) {
  // Both are drawn once and shared by the body and the later proof. A second look at the clock
  // might already be a second on, and `phash` would then not match.
  const std::string pstring = Common::Utils::GenPString(), serverTime = ServerTime();
  parameters.Item("namespace", engine::Device::PackageName());
  parameters.Item("localTimestamp", DeviceTime());
  parameters.Item("serverTimestamp", serverTime);
  parameters.Item("platform", CV::SystemInformation::platform());
  parameters.Item("version", CV::SystemInformation::version());
  parameters.Item("systemInfo", CV::SystemInformation::GetSystemInfoShort());
  parameters.Item("build", CV::SystemInformation::buildVersion());
  parameters.Item("pstring", pstring);

  if (!request) request = CV::BestRequest::Create();
  // Without a question, `_Answer` runs the sender's action directly, and the network needn't keep
  // this request in order.
  if (API::ShouldSendAPIError(api)) request->question = ServerQuestion::OfNewRequest();
  request->creationTime = serverTime;
  request->url = _configServerPath + "/api/" + api;
  request->api = api;
  RSA::selectedKey() = 1;
  request->AddPostRawData(RSA::Encrypt(ToJson(parameters, true)));
  Watchdog::Log("API Req: " + ToJson(parameters, false), Watchdog::Tag::API);
  for (const char* name : getParams)
    if (parameters.ContainsKey(name)) request->AddGetParam(name, parameters.Item(name));

  // Runs beside the frame, so it takes the key and the reader along and leaves the game's state
  // alone. News is read from a reply with `respond` 1, else it stays empty. The shared pointer is
  // there because `std::any` takes only copyable values, whatever the reply itself allows.
  request->prepare = [key = RSA::rsaDecryptor(), read = onSuccess.read](const std::string& body) {
    auto opened = std::make_shared<OpenedReply>(ServerReply::Open(body, key, read));
    if (opened->reply.envelope.respond == 1) engine::ReadJson(opened->reply.text, &opened->news);
    return std::any(std::shared_ptr<const OpenedReply>(std::move(opened)));
  };
  // The request keeps these, so they must not keep it.
  engine::Ref<CV::BestRequest> self = request.get();
  request->onSuccess = [self, pstring, onSuccess = std::move(onSuccess)](const std::string&) {
    // The type must be the very one that `prepare` stored, `const` included, or the cast throws
    // `std::bad_any_cast`. This copy of the pointer also keeps the reply alive if an action calls
    // `Retry`, which resets `respondPrepared`.
    auto opened = std::any_cast<std::shared_ptr<const OpenedReply>>(self->respondPrepared());
    auto take = [&](const BaseJson& record) {
      // News comes first, so the sender's action already finds the missions and runs it brings.
      opened->news.Take();
      onSuccess.take(record);
    };
    GetInstance()->_APIRespondCheck(self->shared_from_this(), opened->reply, pstring, {onSuccess.read, take});
  };
  request->onFailed = [self, onFailed = std::move(onFailed)](CV::BestRequest::RequestStates state) {
    if (onFailed)
      _Answer(*self, onFailed);
    else
      GetInstance()->_APIFailHandler(self->shared_from_this(), state);
  };
  request->onSendRequestCompleted = [](CV::BestRequest& sent) {
    Watchdog::Log("API Call: " + sent.requestUrl(), Watchdog::Tag::API);
  };
  // Only the address is renewed. The encrypted body, `creationTime` and `pstring` stay those of
  // the first attempt, and since `phash` is checked against the last two, a retry must not change
  // one without the others.
  request->onRetry = [](CV::BestRequest& retried) {
    retried.AddGetParam("localTimestamp", DeviceTime());
    retried.AddGetParam("serverTimestamp", ServerTime());
    retried.AddGetParam("retry", std::to_string(retried.retryCount()));
  };
  return request;
}

void GameServer::_APIRespondCheck(const CV::BestRequest::Ptr& request, const ServerReply& reply,
                                  const std::string& pstring, const ReplyHandler& onSuccess) {
  using Dialogs = DialogController::APIError;
  // Set before anything else, so that dialogs and actions started below find this request in
  // `GetCurrentRequest`.
  _currentRequest = request;
  if (!reply.problems.empty()) {
    Watchdog::LogError("API Exception: " + request->debugUrl(), Watchdog::Tag::API);
    for (const std::string& problem : reply.problems) Watchdog::LogError(problem, Watchdog::Tag::API);
    if (!API::ShouldSendAPIError(request->url)) return;  // the player didn't ask for a report
    Watchdog::SendAPIErrorLog(request->requestUrl(), request->debugUrl(), request->debugParams(),
                              reply.text.substr(0, LongestReported), reply.problems.back());
    ShowNetworkError(request, BrokenReply);
    return;
  }
  Watchdog::Log("API Respond: " + request->url + "\n" + reply.text, Watchdog::Tag::API);

  // A copy, because the page and `respond` may be replaced for the dialogs. The sender's record
  // stays as it was read.
  BaseJson envelope = reply.envelope;
  if (envelope.m_web_addr.empty()) envelope.m_web_addr = officialSite.Get();
  if (_ValidPHash(envelope.phash, request->creationTime, pstring)) {
    // Only a proven reply may move the clock; a text that gives no positive number leaves it as it
    // is.
    int32_t serverTime = ReadNumber<int32_t>(envelope.serverTime).value_or(0);
    if (serverTime > 0) Common::ServerTime::UpdateServerTime(serverTime);
  } else {
    Watchdog::LogError("phash not valid", Watchdog::Tag::API);
    // Whatever the server answered, 2 opens the error dialog: a reply with 1 but a wrong proof
    // doesn't reach its sender.
    envelope.respond = 2;
  }
  switch (envelope.respond) {
    case 0:  // refused
      if (request->autoRetry())
        Dialogs::ErrorDialog(envelope, request);
      else
        _Answer(*request, [&] { onSuccess.take(*reply.record); });
      break;
    case 1:
      _Answer(*request, [&] { onSuccess.take(*reply.record); });
      break;
    case 2:
      Dialogs::ErrorDialog(envelope, request);
      break;
    case 3:
      Dialogs::DailyUpdateDialog();
      break;
    case 4:
      Dialogs::MaintenanceDialog(envelope, request);
      break;
    case 5:
      Dialogs::AppUpdateDialog();
      break;
    case 6:
      Dialogs::BannedAcDialog(envelope, false);
      break;
    case 7:
      Dialogs::DeletePpDialog();
      break;
    case 8:
    case 10:
      Dialogs::NoticeDialog(envelope, envelope.respond == 10);
      break;
    case 9:  // logged in elsewhere
      // The session goes first, so that it is gone even if the game is closed while the dialog is
      // open.
      ForgetSession();
      Dialogs::LoginKickDialog(envelope);
      break;
    // An unknown number, say 11, ends here without dialog or answer.
    default:
      break;
  }
}

void GameServer::_Answer(CV::BestRequest& request, const engine::Action<>& handle) {
  ++request.answers;
  if (request.question)
    request.question->OnReply(&request, handle);
  else
    handle();
}

// `serverTime` is the request's `creationTime`, not the time in the reply. With 1000 and a
// `pstring` of ab, the hash is taken over 1000, the secret and ab, joined in this order without
// separators. The comparison is by case, so `phash` must be written as `MD5` writes its digits.
bool GameServer::_ValidPHash(std::string_view phash, const std::string& serverTime,
                             const std::string& pstring) {
  return phash == Encryption::MD5(serverTime + ProxyCheckSecret.Get() + pstring);
}

void GameServer::_APIFailHandler(const CV::BestRequest::Ptr& request, CV::BestRequest::RequestStates state) {
  using States = CV::BestRequest::RequestStates;
  _currentRequest = request;
  if (state == States::TimeOut) ShowNetworkError(request, Timeout);
  ShowNetworkError(request, BrokenReply, state == States::Error);
}

// None of the API's work happens here: no stamps, no encryption, no proof and no question. The
// body goes to `onSuccess` as it came, and a retry sends the same address again.
CV::BestRequest::Ptr GameServer::PlainHTTPRequest(const std::string& url, const Parameters& parameters,
                                                  engine::Action<const std::string&> onSuccess,
                                                  engine::Action<const std::string&> onFailed) {
  CV::BestRequest::Ptr request = CV::BestRequest::Create();
  request->url = url;
  for (const auto& [key, value] : parameters) request->AddGetParam(*key.Get<std::string>(), value);
  request->onSuccess = std::move(onSuccess);
  request->onFailed = [onFailed = std::move(onFailed)](CV::BestRequest::RequestStates) { onFailed(""); };
  return request;
}
