/*
 * Turns the link and banner records of a login reply into objects for the screens. UserLoginData
 * reads all its lists once, when it is constructed, and keeps no hold on the reply.
 */
#include "data/game/SettingLinks.h"

#include "data/account/AccountReplies.h"
#include "data/records/RecordList.h"
#include "foundation/text/Utils.h"

std::shared_ptr<SimpleLink> SimpleLink::FromJson(std::string_view json) {
  auto link = std::make_shared<SimpleLink>();
  Record{json}(link->displayText, link->url);
  return link;
}
void SimpleLink::OpenUrl() const {
  Common::Utils::OpenUrlOrDeepLink(url);
}

std::shared_ptr<Banner> Banner::FromJson(std::string_view json) {
  auto banner = std::make_shared<Banner>();
  Record{json}(banner->imageUrl, banner->action);
  return banner;
}

UserLoginData::UserLoginData(const Server::Json::LoginJson& reply)
    : isTestingUser(MParser::ToBool(reply.data.isTestingUser)),
      isDailyFirstLogin(MParser::ToBool(reply.data.dailyFirstLogin)),
      bottomBanners(ReadRecords<Banner>(reply.data.banners, "banners")),
      settingLinks{ReadRecords<SimpleLink>(reply.data.socialLinks, "socialLinks"), nullptr} {
  auto terms = ReadRecords<SimpleLink>(reply.data.termsLinks, "termsLinks");
  // Just the first of the terms links is used; with an empty list the pointer stays null from the
  // initializer.
  if (!terms.empty()) settingLinks.termOfServices = terms[0];
}
