/*
 * Leads a device from no account to a logged-in player and stores the account on the way. A login
 * method creates a record, _Bind asks the server about it, and the ids found wait in `_found`
 * until LoginAccount moves them into the record. A valid earlier account is put aside under a
 * second key and returns through _GiveUpHandOver, until _EndHandOver drops it. Replies arrive
 * later, so each carries the record it was sent for, and _GoOnWith makes that one current again.
 */
#include "data/account/UserAccountManager.h"

#include <algorithm>

#include "app/LoadingController.h"
#include "app/StoreDataController.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/account/AccountReplies.h"
#include "data/account/LoginData.h"
#include "data/player/UserProfileController.h"
#include "engine/formats/Crypto.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "foundation/formats/Encoding.h"
#include "foundation/storage/PlayerPrefsWrapper.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "foundation/text/Utils.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TwitterContents.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "server/API.h"
#include "ui/DialogController.h"

namespace Json = Server::Json;
namespace KeyStore = engine::KeyStore;
using Store = CV::PlayerPrefsWrapper;

DESCRIBE(UserAccountManager, engine::Component)

namespace {

// Two slots: the present account, and the one put aside during a hand-over.
constexpr const char *CurrentKey = "ACC", *OldKey = "ACCOLD";

// ---- The stored form: the record as text, its secrets encrypted with a key that stays in this device's
// store.

constexpr char Sealed = '\x01';  // before an encrypted secret
// WriteAccount and ReadAccount both loop over this list, so a field added here is sealed and
// unsealed alike.
constexpr std::string UserAccount::*secrets[] = {&UserAccount::sessionId, &UserAccount::password,
                                                 &UserAccount::socialAccessToken};

constexpr const char* SecretKeyName = "account-key";

// A key of any length but 32 bytes counts as missing: SecretKey then writes a new one, and Unseal
// refuses to go on.
std::optional<std::string> StoredSecretKey() {
  std::optional<std::string> key = KeyStore::Read(SecretKeyName);
  return key && key->size() == 32 ? key : std::nullopt;
}
std::string SecretKey() {
  if (!StoredSecretKey()) KeyStore::Write(SecretKeyName, engine::Crypto::RandomBytes(32));
  return *StoredSecretKey();
}

// An empty secret stays empty, so "none" needs no key. Otherwise the result is the marker and the
// Base64 of 16 random bytes followed by the ciphertext. With 16 bytes of ciphertext that is 32
// bytes, 44 characters of Base64, and 45 with the marker.
std::string Seal(const std::string& secret) {
  if (secret.empty()) return secret;
  std::string start = engine::Crypto::RandomBytes(16);
  return Sealed +
         Common::Data::ToBase64String(start + engine::Crypto::EncryptAes(secret, SecretKey(), start));
}
std::string Unseal(const std::string& text) {
  if (!text.starts_with(Sealed)) return text;  // of an older version
  // Checked first because SecretKey would make a new key, which can't open what the lost one
  // sealed.
  if (!StoredSecretKey()) throw std::invalid_argument("the key of its secrets is gone");
  std::string bytes = Common::Data::FromBase64String(std::string_view(text).substr(1));
  // The `min` matters for a damaged text: with 10 bytes, substr(16) would throw std::out_of_range,
  // which ReadAccount doesn't catch.
  auto secret = engine::Crypto::DecryptAes(std::string_view(bytes).substr(std::min<size_t>(16, bytes.size())),
                                           SecretKey(), std::string_view(bytes).substr(0, 16));
  if (!secret) throw std::invalid_argument("a secret of another device");
  return *secret;
}

// Takes the account by value, so sealing changes this copy and the caller's record keeps its plain
// secrets.
void WriteAccount(const char* key, UserAccount account) {
  if (!KeyStore::Save()) return;  // the stored one stays readable with the keys that are on the disk
  for (auto secret : secrets) account.*secret = Seal(account.*secret);
  Store::SetString(key, Common::Data::SerializeToBase64String(account));
  Store::Save();
}
// Gives null for an empty slot and for an unreadable record; one secret that won't open is enough
// to refuse the whole. The stored text isn't removed here.
std::shared_ptr<UserAccount> ReadAccount(const char* key) {
  std::string text = Store::GetString(key);
  if (text.empty()) return nullptr;
  try {
    auto account =
        std::make_shared<UserAccount>(Common::Data::DeserializeFromBase64String<UserAccount>(text));
    for (auto secret : secrets) (*account).*secret = Unseal((*account).*secret);
    return account;
  } catch (const std::invalid_argument& error) {
    engine::Log::Error("a stored account is unreadable: " + std::string(error.what()));
    return nullptr;
  }
}

// ---- The identity of this installation

constexpr const char *DeviceKeyName = "K", *DeviceKeyPrefix = "vexel";
// The length of an MD5 hash in hexadecimal digits.
constexpr size_t DeviceKeyLength = 32;

// It is no secret, so it can be read where the key store was lost.
std::string DeviceKeyOfStoredAccount() {
  try {
    // Reads the record without unsealing it, since ReadAccount would give null once the secret key
    // is gone.
    return Common::Data::DeserializeFromBase64String<UserAccount>(Store::GetString(CurrentKey))
        .clientUniqueKey;
  } catch (const std::invalid_argument&) {
    return "";
  }
}

// Looks in the key store, then in the stored account, and derives a new key if neither has one. A
// key store entry counts with the prefix and the right length: 5 + 32 = 37 characters. Whatever is
// found elsewhere is written back, so the next call finds it at the first place.
std::string GetClientUniqueKey() {
  const std::string prefix = DeviceKeyPrefix, stored = KeyStore::Read(DeviceKeyName).value_or("");
  if (stored.size() == prefix.size() + DeviceKeyLength && stored.starts_with(prefix))
    return stored.substr(prefix.size());
  std::string key = DeviceKeyOfStoredAccount();
  if (key.size() != DeviceKeyLength) {
    std::string address = engine::Device::HardwareAddress();
    if (address.empty()) address = Common::Utils::GetUuidString();
    key = Common::Hash::MD5(engine::Device::UniqueId() + address);
  }
  KeyStore::Write(DeviceKeyName, prefix + key);
  return key;
}

// An account that this device would forget is neither sought nor made.
bool CanKeepAnAccount() {
  // Called for its effect: it puts the device's key into the key store, so that the save below
  // includes it.
  GetClientUniqueKey();
  if (KeyStore::Save() && engine::Preferences::Save()) return true;
  DialogController::Show("ERROR_CANNOT_SAVE");
  return false;
}

}  // namespace

void UserAccountManager::Init() {
  LoadLocalAccount();
}

// ---- The account of this device

const std::shared_ptr<UserAccount>& UserAccountManager::CreateLocalAccount(
    UserAccount::RegisterType, std::string socialId, std::string socialAccessToken, std::string keyCode,
    std::string password, bool isTutorialFinished) {
  // The check itself may bring an old account back first. Say A was put aside for B, and B never
  // got a session: a further attempt restores A here, puts it aside again, and then replaces it
  // with the new record.
  if (IsLocalAccountExistAndValid()) SaveLocalAccountOld();
  // Has no uid or session yet, so it isn't valid until LoginAccount or RegisterAccount fills them
  // in.
  _localAccount = std::make_shared<UserAccount>(UserAccount{.clientUniqueKey = GetClientUniqueKey(),
                                                            .isTutorialFinished = isTutorialFinished,
                                                            .socialId = std::move(socialId),
                                                            .socialAccessToken = std::move(socialAccessToken),
                                                            .keyCode = std::move(keyCode),
                                                            .password = std::move(password)});
  SaveLocalAccount();
  return _localAccount;
}

void UserAccountManager::SaveLocalAccount() {
  if (_localAccount) WriteAccount(CurrentKey, *_localAccount);
}
// An old account still in its slot means that the last hand-over didn't finish. It then replaces
// the present one, even if that one was readable.
void UserAccountManager::LoadLocalAccount() {
  _localAccount = ReadAccount(CurrentKey);
  _GiveUpHandOver();
}
// Clears both slots, or the old account would come back at the next check.
void UserAccountManager::DeleteLocalAccount() {
  _localAccount = nullptr;
  Store::DeleteKey(CurrentKey);
  Store::DeleteKey(OldKey);
  Store::Save();
}

// Not a plain query: when the present account is missing or incomplete, this ends the hand-over
// and may replace `_localAccount`.
bool UserAccountManager::IsLocalAccountExistAndValid() {
  if (!_localAccount || !_localAccount->IsValid()) _GiveUpHandOver();
  return _localAccount && _localAccount->IsValid();
}

void UserAccountManager::SaveLocalAccountOld() {
  // While there is one, the present account hasn't logged in yet and can't replace it.
  if (_localAccount && !Store::HasKey(OldKey)) WriteAccount(OldKey, *_localAccount);
}
// The slot is emptied even when its record turns out unreadable or invalid, and the result is then
// null.
std::shared_ptr<UserAccount> UserAccountManager::LoadLocalAccountOld() {
  if (!Store::HasKey(OldKey)) return nullptr;
  auto account = ReadAccount(OldKey);
  Store::DeleteKey(OldKey);
  Store::Save();
  return account && account->IsValid() ? account : nullptr;
}

// ---- A hand-over

void UserAccountManager::_GoOnWith(const Account& account) {
  // Compares pointers: the record the request was sent for is still the present one, so there is
  // nothing to switch.
  if (_localAccount == account) return;
  // The old account returned while the request was under way; it is put aside again before the
  // answered record takes its place.
  if (IsLocalAccountExistAndValid()) SaveLocalAccountOld();
  _localAccount = account;
  SaveLocalAccount();
}

// From here on _GiveUpHandOver finds nothing to bring back, so this belongs after the login has
// been applied.
void UserAccountManager::_EndHandOver() {
  Store::DeleteKey(OldKey);
  SaveLocalAccount();
}

// Without a valid old account the present record stays as it is.
void UserAccountManager::_GiveUpHandOver() {
  if (auto old = LoadLocalAccountOld()) {
    _localAccount = std::move(old);
    SaveLocalAccount();
  }
}

// ---- Finding an account

template <class Send>
void UserAccountManager::_Bind(UserAccount::RegisterType type, BindCompleted completed, Send send) {
  if (!CanKeepAnAccount()) return _GiveUpHandOver();
  // Forgets the ids of an earlier search, so LoginAccount can't pair them with this record.
  _found = {type, "", ""};
  // The captured pointer keeps the sent record alive and identifies it when the answer comes.
  send({this,
        [=, this, account = _localAccount](const Json::BindJson& reply) {
          if (_IsErrorAndHandleLoginFlowErrorCase(reply)) return _GiveUpHandOver();
          // Comes before the listeners are told, as do the ids below: a listener may call
          // LoginAccount at once, which needs both.
          _GoOnWith(account);
          _found.uid = reply.data.uid;
          _found.sessionId = reply.data.sessionId;
          _listeners.Tell(completed, MParser::ToBool(reply.data.existAccount), reply);
        }},
       {});
}

void UserAccountManager::LoginWithGuest() {
  CreateLocalAccount(UserAccount::RegisterType::Device, "", "", "", "", false);
  _Bind(UserAccount::RegisterType::Device, &IUserAccountListener::OnUserBindDeviceCompleted,
        API::UserBindDevice);
}
void UserAccountManager::LoginWithKey(std::string keyCode, std::string password) {
  CreateLocalAccount(UserAccount::RegisterType::Key, "", "", std::move(keyCode), std::move(password), false);
  _Bind(UserAccount::RegisterType::Key, &IUserAccountListener::OnUserBindKeyCompleted, API::UserBindKey);
}
void UserAccountManager::LoginWithTwitter(engine::Action<>, engine::Action<> onMiss) {
  if (!TwitterEventHandler::CanConnect()) return;
  auto dialog = KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("TWITTER_TITLE_MENU"), "");
  auto contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load("TwitterLoginContents"))
                      ->GetComponent<TwitterLoginContents>();
  auto enter = [=, this] {
    // Read before the dialog is popped, because `contents` belongs to it.
    std::string pin = contents->GetCode();
    dialog->PopOut();
    if (pin.empty()) return onMiss();
    // Taken off again in both `login` and `miss`, the two ways this step can end.
    LoadingController::GetInstance()->AddLoadingTask(GetIdentity());
    auto login = [this](const std::string& token, const std::string& secret) {
      LoadingController::GetInstance()->RemoveLoadingTask(GetIdentity());
      // The record is made once the token is there, so a miss leaves the present account
      // untouched.
      CreateLocalAccount(UserAccount::RegisterType::Device, "", "", "", "", false);
      // _Bind calls this lambda before it returns, so capturing `token` and `secret` by reference
      // is enough.
      _Bind(UserAccount::RegisterType::Device, &IUserAccountListener::OnUserBindKeyCompleted,
            [&](API::OnSuccess<Json::BindJson> onSuccess, API::OnFailed onFailed) {
              API::ReBindTwitter(token, secret, onSuccess, onFailed);
            });
    };
    auto miss = [this, onMiss] {
      LoadingController::GetInstance()->RemoveLoadingTask(GetIdentity());
      onMiss();
    };
    TwitterEventHandler::Instance()->GenerateAccessToken(pin, {this, login}, {this, miss});
  };
  // The dialog's handler is set before the connection starts.
  dialog->SetUpDialog({this, enter}, {}, {});
  TwitterEventHandler::Instance()->StartConnect();
}
void UserAccountManager::LoginWithFacebook() {
  _found = {UserAccount::RegisterType::Facebook, "", ""};
}

void UserAccountManager::RegisterAccount(std::string username, int32_t monsterId) {
  if (!_localAccount) return;
  _localAccount->username = std::move(username);
  _localAccount->monsterId = monsterId;
  SaveLocalAccount();
  if (!CanKeepAnAccount()) return;
  API::UserRegister(_found.type, {this, [this, account = _localAccount](const Json::RegisterJson& reply) {
                                    // A refusal has been shown by the check; anything else but 1
                                    // ends here as well, leaving the record without new ids.
                                    if (_IsErrorAndHandleLoginFlowErrorCase(reply) || reply.respond != 1)
                                      return;
                                    StoreDataController::GetInstance()->ResetAll();  // of an earlier player
                                    _GoOnWith(account);
                                    // `account` is the present record again, so the save below
                                    // stores its new ids before the login request goes out.
                                    account->sessionId = reply.data.sessionId;
                                    account->uid = reply.data.uid;
                                    SaveLocalAccount();
                                    LoginAccount(true);
                                  }});
}

// ---- Logging in

void UserAccountManager::LoginAccount(bool all_login_data_flg) {
  // Each id may come from the record or from the last bind; if either is in neither place, no
  // request is sent.
  if (!_localAccount || (_localAccount->sessionId.empty() && _found.sessionId.empty()) ||
      (_localAccount->uid.empty() && _found.uid.empty())) {
    Debug::Log("Please call bind first !");
    return;
  }
  // A record with a session of its own keeps it. Otherwise both ids are taken over together and
  // saved before the request.
  if (_localAccount->sessionId.empty()) {
    _localAccount->sessionId = _found.sessionId;
    _localAccount->uid = _found.uid;
    SaveLocalAccount();
  }
  Account account = _localAccount;
  // The first argument is the opposite of the flag: true asks for a refresh.
  API::UserLogin(!all_login_data_flg, {this, [=, this](const Json::LoginJson& reply) {
                                         _OnLoginReply(account, reply, all_login_data_flg);
                                       }});
}

void UserAccountManager::_OnLoginReply(const Account& account, const Json::LoginJson& reply,
                                       bool all_login_data_flg) {
  if (_IsErrorAndHandleLoginFlowErrorCase(reply)) return _GiveUpHandOver();
  _GoOnWith(account);
  if (!ApplyLoginData(reply, all_login_data_flg)) {
    // An unreadable profile is tolerated if the one in memory belongs to this account. With
    // account "12", an earlier profile "12" lets the login go on; profile "7", or none, shows the
    // error and brings the old account back.
    const auto& earlier = UserProfileController::GetInstance()->localProfile();
    if (!earlier || earlier->uid != account->uid) {
      DialogController::Show("ERROR_LOGIN_UNREADABLE");
      return _GiveUpHandOver();
    }
  }
  // Set before _EndHandOver, whose save stores it with the record.
  if (reply.user) account->keyCode = reply.user->keyCode;
  _EndHandOver();
  _listeners.Tell(&IUserAccountListener::OnUserLoginCompleted);
}

// ---- The password for an account hand-over

void UserAccountManager::RebindKey(std::string oldPassword, std::string newPassword) {
  API::UserRebindKey(oldPassword, newPassword,
                     {this, [=, this](const Json::BaseJson& reply) {
                        bool success = reply.respond == 1;
                        const auto& profile = UserProfileController::GetInstance()->localProfile();
                        // The error check stands first in the `&&` so that a refusal is shown even
                        // when there is no profile.
                        if (!_IsErrorAndHandleLoginFlowErrorCase(reply) && profile)
                          profile->hasKeyCodePassword = true;
                        // An empty old password means that this is the first one, which selects
                        // other texts.
                        _TellRebindKey(success, !oldPassword.empty());
                        _listeners.Tell(&IUserAccountListener::OnUserRebindKeyCompleted, success);
                      }});
}

void UserAccountManager::_TellRebindKey(bool success, bool hadPassword) {
  if (success) SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Setting_1);
  const char* title = hadPassword ? "UI_J05_53" : "UI_J05_38";
  const char* changed = success ? "UI_J05_54" : "UI_J05_55";
  const char* chosen = success ? "UI_J05_51" : "UI_J05_52";
  // Two choices combine here: a failed change of an existing password shows title UI_J05_53 with
  // text UI_J05_55, a successful first password UI_J05_38 with UI_J05_51.
  KOVA_Manager::Instance()->DialogPush(Common::Locale::Get(title),
                                       Common::Locale::Get(hadPassword ? changed : chosen));
}

// A `respond` of 0 marks a refusal. The subcode decides what is shown, but the result is true for
// each of them.
bool UserAccountManager::_IsErrorAndHandleLoginFlowErrorCase(const Json::BaseJson& reply) {
  if (reply.respond != 0) return false;
  switch (reply.errorDetail.subcode) {
    // These show nothing, yet the caller still gets true and has to stop.
    case 0:
    case 143:
    case 144:
      break;
    case 112:
      SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Setting_2);
      [[fallthrough]];
    case 110:
    case 111:
    case 133:
    case 134:
    case 140:
    case 141:
    case 142:
    case 145:
    case 160:
    case 161:
      // This group's dialog gets an empty request, while the default case passes the current one.
      DialogController::APIError::ErrorDialog(reply, API::Request());
      break;
    default:
      DialogController::APIError::ErrorDialog(reply, API::GetCurrentRequest());
  }
  return true;
}
