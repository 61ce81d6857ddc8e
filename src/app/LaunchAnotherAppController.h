#pragma once

#include <string>

#include "app/ApplicationControl.h"
#include "foundation/text/MUri.h"

class GameEnterData;
class Hero;
class Tutor;
class TutorInfo;

// Hands texts and links to other applications: to a messenger, to whatever the player shares with, or to the
// browser.
class LaunchAnotherAppController : public LogicComponent<LaunchAnotherAppController> {
 public:
  static const engine::ClassInfo& Class();
  enum class TargetApp { LineSendText, WhatsappSendText, NativeShareDialogText, FacebookShareLink, COUNT };

  void ShareTutor(const TutorInfo& tutorInfo, TargetApp target);
  void ShareTutor(const Tutor& tutor, TargetApp target);
  void ShareHero(const Hero& hero, TargetApp target);
  // To a battle that is fought together; there is no invitation to another.
  void MultiplayInviteFriend(const GameEnterData& data, TargetApp target);

  void ShareMessageToApp(const std::string& message, TargetApp target);
  void ShareMessageToApp(const CV::MUri& uri, TargetApp target);  // messengers open the link itself

  // A page of the social network opens in its application, or in the browser where that doesn't come up.
  void LaunchAppWithUrl(const std::string& url);
  void LaunchAppWithFallbackUrl(const std::string& url, const std::string& fallbackUrl);

  void OnPaused(bool) override { _isOpeningAppLink = false; }

 private:
  engine::Routine _Launch(std::string url, std::string fallbackUrl);

  bool _isOpeningAppLink = false;  // until another application has come to the front
};
