#pragma once

#include <memory>
#include <vector>

#include "app/ApplicationControl.h"
#include "data/UserAccount.h"
#include "server/Replies.h"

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

// Keeps the account of this device and leads the way from an unknown device to a logged-in player.
class UserAccountManager : public LogicComponent<UserAccountManager> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  const std::shared_ptr<UserAccount>& localAccount() const { return _localAccount; }  // null without one
  bool IsLocalAccountExistAndValid() const { return _localAccount && _localAccount->IsValid(); }

  // Listeners are engine components or other owners; one that is gone is passed over.
  template <class T>
  void RegisterListener(T* listener) {
    _Register({listener->GetIdentity(), listener});
  }
  void UnregisterListener(const IUserAccountListener* listener);

  const std::shared_ptr<UserAccount>& CreateLocalAccount(UserAccount::RegisterType loginType,
                                                         std::string socialId, std::string socialAccessToken,
                                                         std::string keyCode, std::string password,
                                                         bool isTutorialFinished);
  void SaveLocalAccount();
  void LoadLocalAccount();
  void DeleteLocalAccount();
  // A backup of the account while a hand-over is tried.
  void SaveLocalAccountOld();
  std::shared_ptr<UserAccount> LoadLocalAccountOld();

  void LoginWithGuest();
  void LoginWithKey(std::string keyCode, std::string password);
  void LoginWithTwitter(engine::Action<> onComplete, engine::Action<> onMiss);
  void LoginWithFacebook();
  void RegisterAccount(std::string username, int32_t monsterId);
  // With all data, or only a refresh of the player's.
  void LoginAccount(bool all_login_data_flg = true);
  void RebindKey(std::string oldPassword, std::string newPassword);

  void OnQuit() override { SaveLocalAccount(); }

 private:
  struct Listener {
    engine::Identity owner;
    IUserAccountListener* listener;
  };
  void _Register(Listener listener);

  std::shared_ptr<UserAccount> _localAccount;
  std::vector<Listener> _listeners;
};
