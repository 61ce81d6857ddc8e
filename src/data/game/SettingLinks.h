#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Server::Json {
struct LoginJson;
}

// A page with its name.
struct SimpleLink {
  std::string displayText, url;
  static std::shared_ptr<SimpleLink> FromJson(std::string_view json);
  void OpenUrl() const;
};

// A picture of the home screen, and where it leads.
struct Banner {
  std::string imageUrl, action;
  static std::shared_ptr<Banner> FromJson(std::string_view json);
};

struct SettingLinks {
  std::vector<std::shared_ptr<SimpleLink>> socialLinks;
  std::shared_ptr<SimpleLink> termOfServices;  // null without one
};

// What a full login tells besides the player's own data.
struct UserLoginData {
  explicit UserLoginData(const Server::Json::LoginJson& reply);

  bool isTestingUser, isDailyFirstLogin;
  std::vector<std::shared_ptr<Banner>> bottomBanners;
  SettingLinks settingLinks;
};
