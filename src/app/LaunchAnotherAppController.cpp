/*
 * Turns tutors, heroes and battle invitations into links or texts and passes them on, and opens
 * links with a second address to fall back on. The sharing methods end in one of the two
 * ShareMessageToApp overloads: for a messenger, the one for links opens the link itself, otherwise
 * it hands the encoded link to the one for texts. Launching goes another way, through
 * LaunchAppWithFallbackUrl into the routine _Launch. There _isOpeningAppLink, which OnPaused
 * clears, decides whether the fallback is opened.
 */
#include "app/LaunchAnotherAppController.h"

#include "battle/entry/GameEnterData.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/cards/TutorInfo.h"
#include "data/game/GameSetting.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "data/stages/FloorInfo.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "foundation/formats/Encryption.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/text/Locale.h"
#include "foundation/text/Utils.h"
#include "foundation/time/ServerTime.h"
#include "ui/DialogController.h"

DESCRIBE(LaunchAnotherAppController, engine::Component)

namespace {

const engine::Setting lineHost("line-host", "line.example",
                               "the web host of the messenger that gets invitations");
const engine::Setting facebookHost("facebook-host", "www.facebook.example", "the social network's web host");
const engine::Setting facebookMobileHost("facebook-mobile-host", "m.facebook.example", "the same for phones");
const engine::Setting shareHost("share-host", "share.orlunde.example",
                                "the host of the pages that players share");
const engine::Setting shareSalt("share-salt", "Kumo3Hon", "8 characters that the share page knows too");

// The time that _Launch gives an application link to bring its application to the front. If it is
// too short, a slow application comes up and the browser page opens as well.
constexpr double SecondsToComeUp = 2;

CV::MUri Link(const char* scheme, const std::string& host, const char* path) {
  CV::MUri link;
  link.scheme = scheme;
  link.host = host;
  link.path = path;
  return link;
}

void Open(const CV::MUri& link) {
  Common::Utils::OpenUrlOrDeepLink(link.ToEncodedUrl());
}

// The host may stand anywhere in the text, so an address without a scheme is recognized too.
bool IsFacebookLink(const std::string& url) {
  return url.find(facebookHost.Get()) != std::string::npos ||
         url.find(facebookMobileHost.Get()) != std::string::npos;
}

// A message is no address to read: where nothing opens it, its sender tells the player.
void Send(const CV::MUri& link) {
  NativeCallBridge::TryOpenUrl(link.ToEncodedUrl());
}

// "https://www.facebook.example/groups/5" is the group 5, other paths begin with the name of a page.
std::string GetFacebookAppLink(const std::string& url) {
  std::string place = url;
  for (const std::string& host : {facebookHost.Get() + "/", facebookMobileHost.Get() + "/"})
    if (size_t at = url.find(host); at != std::string::npos) place = url.substr(at + host.size());
  size_t end = place.find('/');
  std::string first = place.substr(0, end), rest = end == std::string::npos ? "" : place.substr(end + 1);
  if (first == "groups") return rest.empty() ? "fb://" : "fb://group/" + rest.substr(0, rest.find('/'));
  return first.empty() ? "fb://" : "fb://page/" + first;
}

}  // namespace

void LaunchAnotherAppController::ShareTutor(const TutorInfo& tutorInfo, TargetApp target) {
  ShareMessageToApp(tutorInfo.shareUrl, target);
}

void LaunchAnotherAppController::ShareTutor(const Tutor& tutor, TargetApp) {
  ShareTutor(*tutor.info(), TargetApp::FacebookShareLink);
}

void LaunchAnotherAppController::ShareHero(const Hero& hero, TargetApp target) {
  // One value with six parts in a fixed order, split by commas: image id, name, the tier as a
  // number, hp, atk and spd. The reader can tell them apart only by their position.
  std::string data = std::to_string(hero.imageId()) + "," + hero.name() + "," +
                     std::to_string(static_cast<int32_t>(hero.tier())) + "," + hero.hp().ToString() + "," +
                     hero.atk().ToString() + "," + hero.spd().ToString();
  auto player = UserProfileController::GetInstance()->localProfile();
  // Read once and kept as text, because the query and the hash must carry the same second. A
  // second look at the clock could give another one, and the hash would no longer fit the link.
  std::string time = std::to_string(Common::ServerTime::UnixTimestampNow().time);
  CV::MUri link = Link("https", shareHost.Get(), "fbshare");
  link.AddQuery("shareType", "1");
  link.AddQuery("shareData", data);
  link.AddQuery("uid", player->uid);
  link.AddQuery("name", player->username());
  link.AddQuery("time", time);
  // MD5 over uid, time and salt, joined in this order without separators. The page can repeat it
  // from the link's uid and time and its own copy of the salt, so a change of the order or the
  // salt has to be made on both sides.
  link.AddQuery("hash", Encryption::MD5(player->uid + time + shareSalt.Get()));
  ShareMessageToApp(link, target);
}

void LaunchAnotherAppController::MultiplayInviteFriend(const GameEnterData& data, TargetApp target) {
  if (!data.isMultiplay) return;
  // The floor may be unknown; the invitation then goes out with an empty name.
  std::string floorName = data.currentFloorInfo ? data.currentFloorInfo->name : "";
  // The space ends the link, so that words which the translated text puts right behind it don't
  // run into the room password.
  std::string link = Game::GameSetting::Battle::multiplayRedirectLink() + data.roomPassword + " ";
  const std::string message =
      Common::Locale::Get("MULTIPLAY_INVITE_FRIEND", "@FLOOR", floorName, "@LINK", link);
  ShareMessageToApp(message, target);
  // Desktops have no such application, and only some find that out.
  engine::Input::SetClipboard(message);
  // Shown for every target, since the clipboard has been filled in any case.
  DialogController::Show("UI_D04_9", Common::Locale::Get("MP_SHARE_COPIED", "@MESSAGE", message));
}

void LaunchAnotherAppController::ShareMessageToApp(const std::string& message, TargetApp target) {
  if (target == TargetApp::LineSendText) {
    // The message is the whole query here, without a key, while the other messenger below expects
    // it under "text".
    CV::MUri link = Link("http", lineHost.Get(), "/R/msg/text/");
    link.AddQuery(message);
    Send(link);
  } else if (target == TargetApp::WhatsappSendText) {
    // This scheme has no web host: "send" takes the host's place and the path is empty.
    CV::MUri link = Link("whatsapp", "send", "");
    link.AddQuery("text", message);
    Send(link);
  } else if (target == TargetApp::NativeShareDialogText) {
    engine::Device::ShareText(message);
  }
}

void LaunchAnotherAppController::ShareMessageToApp(const CV::MUri& uri, TargetApp target) {
  if (target == TargetApp::LineSendText || target == TargetApp::WhatsappSendText)
    Open(uri);
  else
    ShareMessageToApp(uri.ToEncodedUrl(), target);
}

void LaunchAnotherAppController::LaunchAppWithUrl(const std::string& url) {
  // For the social network, the original address becomes the fallback of the application link made
  // from it. Other addresses get an empty fallback, which means a single attempt.
  if (IsFacebookLink(url))
    LaunchAppWithFallbackUrl(GetFacebookAppLink(url), url);
  else
    LaunchAppWithFallbackUrl(url, "");
}

void LaunchAnotherAppController::LaunchAppWithFallbackUrl(const std::string& url,
                                                          const std::string& fallbackUrl) {
  // An empty address starts nothing, even if a fallback is given.
  if (!url.empty()) StartRoutine(_Launch(url, fallbackUrl));
}

// Both strings are taken by value because the routine outlives the call: references to the
// caller's temporaries would dangle after the wait.
engine::Routine LaunchAnotherAppController::_Launch(std::string url, std::string fallbackUrl) {
  // Set before the link is opened, so that a pause caused by the opening can clear it. If it were
  // set afterwards, it could undo that, and the fallback would open although the application is
  // there.
  _isOpeningAppLink = !fallbackUrl.empty();
  Common::Utils::OpenUrlOrDeepLink(url);
  if (fallbackUrl.empty()) co_return;
  co_await engine::RealSeconds(SecondsToComeUp);
  // Still set means that OnPaused hasn't been called during the wait, so no application has taken
  // over.
  if (_isOpeningAppLink) Common::Utils::OpenUrlOrDeepLink(fallbackUrl);
}
