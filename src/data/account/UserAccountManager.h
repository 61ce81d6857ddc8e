#pragma once

#include <memory>
#include <vector>

#include "app/ApplicationControl.h"
#include "data/account/UserAccount.h"

namespace Server::Json {
struct BaseJson;
struct BindJson;
struct LoginJson;
}  // namespace Server::Json

// Hears how binding, login and account hand-over end. Each call comes after the manager has applied the
// reply.
class IUserAccountListener {
 public:
  virtual void OnUserBindKeyCompleted(bool /*accountExist*/, const Server::Json::BindJson& /*reply*/) {}
  virtual void OnUserBindDeviceCompleted(bool /*accountExist*/, const Server::Json::BindJson& /*reply*/) {}
  virtual void OnUserBindFacebookCompleted(bool /*accountExist*/, const Server::Json::BindJson& /*reply*/) {}
  virtual void OnUserLoginCompleted() {}
  virtual void OnUserRebindFacebookCompleted(bool /*success*/) {}
  virtual void OnUserRebindKeyCompleted(bool /*success*/) {}

 protected:
  ~IUserAccountListener() = default;
};

// Keeps the account of this device and leads the way from an unknown device to a logged-in player. While
// another account is being taken over, the old one stays as well, over a restart too, until the new one has
// logged in.
class UserAccountManager : public LogicComponent<UserAccountManager> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  const std::shared_ptr<UserAccount>& localAccount() const { return _localAccount; }  // null without one
  // Whether there is one to log in with. The old one comes back where a new one wasn't taken over after all.
  bool IsLocalAccountExistAndValid();

  void RegisterListener(engine::Listener<IUserAccountListener> listener) { _listeners.AddOnce(listener); }
  void UnregisterListener(engine::Listener<IUserAccountListener> listener) { _listeners.Remove(listener); }

  const std::shared_ptr<UserAccount>& CreateLocalAccount(UserAccount::RegisterType loginType,
                                                         std::string socialId, std::string socialAccessToken,
                                                         std::string keyCode, std::string password,
                                                         bool isTutorialFinished);
  void SaveLocalAccount();
  void LoadLocalAccount();
  void DeleteLocalAccount();
  // The old one; reading removes it.
  void SaveLocalAccountOld();
  std::shared_ptr<UserAccount> LoadLocalAccountOld();

  // These find the account of a player; listeners hear of it and may log in.
  void LoginWithGuest();
  void LoginWithKey(std::string keyCode, std::string password);
  void LoginWithTwitter(engine::Action<> onComplete, engine::Action<> onMiss);
  void LoginWithFacebook();
  // Makes a new player, and logs in.
  void RegisterAccount(std::string username, int32_t monsterId);
  // With all data, or only a refresh of the player's.
  void LoginAccount(bool all_login_data_flg = true);
  void RebindKey(std::string oldPassword, std::string newPassword);

  void OnQuit() override { SaveLocalAccount(); }

 private:
  using Account = std::shared_ptr<UserAccount>;
  using BindCompleted = void (IUserAccountListener::*)(bool, const Server::Json::BindJson&);

  // What the server knows of the present record. Nothing, until it has answered.
  struct Found {
    UserAccount::RegisterType type = UserAccount::RegisterType::Device;
    std::string uid, sessionId;
  };

  // ---- The steps of a hand-over. `CreateLocalAccount` begins it.
  void _GoOnWith(const Account& account);  // it was answered, perhaps after the old one had come back
  void _EndHandOver();                     // it has logged in
  void _GiveUpHandOver();                  // the old one comes back, if there was one

  // Sends a request that finds an account for the present record.
  template <class Send>
  void _Bind(UserAccount::RegisterType type, BindCompleted completed, Send send);
  void _OnLoginReply(const Account& account, const Server::Json::LoginJson& reply, bool all_login_data_flg);
  static void _TellRebindKey(bool success, bool hadPassword);
  // Shows why a request was refused; false where it wasn't.
  bool _IsErrorAndHandleLoginFlowErrorCase(const Server::Json::BaseJson& reply);

  Account _localAccount;
  engine::Listeners<IUserAccountListener> _listeners;
  Found _found;
};
