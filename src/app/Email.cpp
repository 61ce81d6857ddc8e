/*
 * Composes a support mail and opens it as a mailto link. The constructor fills in title and
 * message, GetMailtoURL encodes both into the link, and SetEmailToCS passes that link to the
 * platform with the address from the settings.
 */
#include "app/Email.h"

#include "app/SystemInformation.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Device.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/text/Locale.h"

namespace {

const engine::Setting supportAddress("support-address", "support@orlunde.example", "where players' mails go");

// Empty while there is no local profile, so a mail can also be written before anybody has logged
// in.
std::string PlayerId() {
  const auto& player = UserProfileController::GetInstance()->localProfile();
  return player ? player->uid : "";
}

}  // namespace

Email::Email(const std::string& uid) : title(Common::Locale::Get("CS_MAIL_TITLE")) {
  engine::Device::Description device = engine::Device::Describe();
  // The two leading line breaks leave room for the player's own words above the details.
  message = "\n\n>UID:" + (uid.empty() ? PlayerId() : uid) +
            "\n>Version:" + CV::SystemInformation::versionFull() + "\n>OS:" + device.operatingSystem +
            "\n>Device:" + device.model;
}

// Title and message may hold spaces, line breaks or '&', which would break the query, hence the
// encoding; the literal "%20" is encoded already.
std::string Email::GetMailtoURL(const std::string& toMail) const {
  return "mailto:" + toMail + "?subject=" + engine::Http::EncodeUrl(title) + "%20(UID:" + PlayerId() +
         ")&body=" + engine::Http::EncodeUrl(message);
}

void Email::SetEmailToCS(const std::string& uid) {
  NativeCallBridge::OpenUrl(Email(uid).GetMailtoURL(supportAddress.Get()));
}
