#pragma once

#include <string>

#include "debug/pages/DebugOptions.h"
#include "engine/console/ConsolePage.h"
#include "server/GameServer.h"

// The page of the servers and of what the device has stored.
class DebugOptionsConfig : public DebugOptionsObject<DebugOptionsConfig> {
 public:
  static engine::ConsolePage Page();

  GameServer::Server server() const;
  void SetServer(GameServer::Server chosen);  // deletes the account, also where it stays the same
  GameServer::AssetBundleServer AssetBundleServer() const;
  void SetAssetBundleServer(GameServer::AssetBundleServer chosen);
  std::string ServerIp() const;

  // Stored, and read by nothing else.
  bool Localization() const;
  void SetLocalization(bool isOn);
  bool ServerSSL() const;
  void SetServerSSL(bool isOn);

  void DeleteAllBundles();
  void ResetAllData();
  void DeleteLocalAccount();
  void DailyUpdate();

 private:
  static void _RequestRefresh(const std::string& name) { DebugOptions::Current()->OnPropertyChanged(name); }
};
