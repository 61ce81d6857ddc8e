/*
 * Holds the device's account as a shared pointer, together with the listeners for account events.
 * CreateLocalAccount replaces the whole account and DeleteLocalAccount drops it, so a copied
 * pointer can go on holding an account that is no longer current. Init calls for the load.
 */
#include "data/UserAccountManager.h"

#include <algorithm>

#include "engine/Pending.h"

DESCRIBE(UserAccountManager, engine::Component)

void UserAccountManager::Init() {
  LoadLocalAccount();
}

void UserAccountManager::_Register(Listener listener) {
  // Removing it first keeps a listener from being held twice. Registering again refreshes its
  // owner and moves it to the end.
  UnregisterListener(listener.listener);
  _listeners.push_back(listener);
}
void UserAccountManager::UnregisterListener(const IUserAccountListener* listener) {
  // Compares addresses only, so an unknown listener changes nothing.
  std::erase_if(_listeners, [=](const Listener& held) { return held.listener == listener; });
}

const std::shared_ptr<UserAccount>& UserAccountManager::CreateLocalAccount(
    UserAccount::RegisterType, std::string socialId, std::string socialAccessToken, std::string keyCode,
    std::string password, bool isTutorialFinished) {
  PENDING("the client key of an account");
  _localAccount = std::make_shared<UserAccount>();
  _localAccount->socialId = std::move(socialId);
  _localAccount->socialAccessToken = std::move(socialAccessToken);
  _localAccount->keyCode = std::move(keyCode);
  _localAccount->password = std::move(password);
  _localAccount->isTutorialFinished = isTutorialFinished;
  // Comes after the fields are set, so that the complete account is what gets saved.
  SaveLocalAccount();
  // This refers to the member itself: a caller that keeps the reference sees later replacements,
  // and null after a deletion.
  return _localAccount;
}

void UserAccountManager::SaveLocalAccount() {
  PENDING("storing the account");
}
void UserAccountManager::LoadLocalAccount() {
  PENDING("storing the account");
}
void UserAccountManager::DeleteLocalAccount() {
  _localAccount = nullptr;
}
void UserAccountManager::SaveLocalAccountOld() {
  PENDING("the account's backup");
}
std::shared_ptr<UserAccount> UserAccountManager::LoadLocalAccountOld() {
  PENDING("the account's backup");
  return nullptr;
}

void UserAccountManager::LoginWithGuest() {
  PENDING("the account's requests");
}
void UserAccountManager::LoginWithKey(std::string, std::string) {
  PENDING("the account's requests");
}
void UserAccountManager::LoginWithTwitter(engine::Action<>, engine::Action<> onMiss) {
  PENDING("the account's requests");
  onMiss();
}
void UserAccountManager::LoginWithFacebook() {}
void UserAccountManager::RegisterAccount(std::string, int32_t) {
  PENDING("the account's requests");
}
void UserAccountManager::LoginAccount(bool) {
  PENDING("the account's requests");
}
void UserAccountManager::RebindKey(std::string, std::string) {
  PENDING("the account's requests");
}
