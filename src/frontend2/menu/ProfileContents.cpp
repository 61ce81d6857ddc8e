/*
 * Fills and runs a profile dialog that serves both the player and others. OnStarted ties the tabs,
 * fields and copy button to their handlers and shows the profile page; then LocalUserSeting or
 * OtherUserSeting fills both pages at once, so switching tabs only shows and hides. Both start
 * with _SetOwn, which decides whether the fields can be edited. Edits go to the server when a
 * field's editing ends, and only if the text differs from the stored one.
 */
#include "frontend2/menu/ProfileContents.h"

#include "data/player/FriendCardItem.h"
#include "data/player/PortfolioReplies.h"
#include "data/player/UserPortfolio.h"
#include "engine/input/Input.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserProfileLogic.h"

using Common::Locale;

DESCRIBE(ProfileContents, engine::Component, {"profileTab", &ProfileContents::ToggleProfile},
         {"dataTab", &ProfileContents::ToggleData}, {"profile", &ProfileContents::ProfileObj},
         {"data", &ProfileContents::DataObj}, {"name", &ProfileContents::UserName},
         {"introduction", &ProfileContents::UserIntoro}, {"level", &ProfileContents::Level},
         {"exp", &ProfileContents::EXP}, {"gauge", &ProfileContents::EXPGage},
         {"id", &ProfileContents::PlayerID}, {"copy", &ProfileContents::CopyButton},
         {"heroes", &ProfileContents::Hero_Value}, {"tutors", &ProfileContents::Tutor_Value},
         {"logins", &ProfileContents::Login_Value}, {"story", &ProfileContents::Story_Value},
         {"damage", &ProfileContents::Damage_Value}, {"combo", &ProfileContents::Dream_Valu},
         {"own", &ProfileContents::ownParts})

namespace {

// An edit also ends by a touch on a button, which a needless request would swallow.
void SendName(const std::string& name) {
  if (name != LocalPlayer::Profile().username()) UserProfileLogic::GetInstance()->ChangeName(name, {});
}

// Needs the local portfolio to be there: it is used without a check.
void SendIntroduction(const std::string& introduction) {
  const auto& portfolio = UserPortfolioController::GetInstance()->localPortfolio();
  if (introduction != portfolio->selfIntroduction)
    UserProfileLogic::GetInstance()->ChangeMessage(introduction, {});
}

}  // namespace

void ProfileContents::OnStarted() {
  ToggleProfile->onChange.Add({this, &ProfileContents::SwitchProfile});
  ToggleData->onChange.Add({this, &ProfileContents::SwitchData});
  // These handlers don't ask whose profile is shown. What keeps another player's name from being
  // sent as one's own is that _SetOwn(false) disables the fields.
  UserName->onEnd.Add(&SendName);
  UserIntoro->onEnd.Add(&SendIntroduction);
  CopyButton->onClick.Add({this, &ProfileContents::_CopyId});
  SwitchProfile(true);
}

// The portfolio must have arrived: it is used unchecked, and MenuContents tests for it before
// calling.
void ProfileContents::LocalUserSeting() {
  const UserProfile& profile = LocalPlayer::Profile();
  std::shared_ptr<UserPortfolio> portfolio = UserPortfolioLogic::GetInstance()->GetLocalPortfolio();
  _SetOwn(true);
  UserName->SetValue(profile.username());
  UserIntoro->SetValue(portfolio->selfIntroduction);
  Level->SetText(std::to_string(profile.level()));
  PlayerID->SetText(UserPortfolio::PaddedUid(profile.uid));
  // Shows what is still lacking, while the gauge shows the share reached: with 150 of 200 the text
  // is 50 and the gauge 0.75. The casts keep the fraction, and a requirement of 0 gives an empty
  // gauge instead of a division by zero.
  EXP->SetText(std::to_string(profile.reqexp() - profile.exp()));
  EXPGage->SetFillAmount(profile.reqexp() > 0 ? float(profile.exp()) / float(profile.reqexp()) : 0);

  // Adds up the floors of all zones: one with 10 and one with 4 make 14.
  size_t clearedFloors = 0;
  for (const auto& [zone, floors] : profile.gameProgress.GetMainLine()) clearedFloors += floors.size();
  Hero_Value->SetText(std::to_string(portfolio->totalHeroCount));
  Tutor_Value->SetText(std::to_string(portfolio->tutorAlbumCount));
  Login_Value->SetText(std::to_string(profile.loginCount));
  Story_Value->SetText(std::to_string(clearedFloors));
  Damage_Value->SetText(std::to_string(portfolio->maxDamage));
  Dream_Valu->SetText(std::to_string(portfolio->maxCombo));
}

// Name and level come from the friend's card, the rest from the reply, whose values are already
// text. Experience is left blank and the gauge empty.
void ProfileContents::OtherUserSeting(const FriendCardItem& friendItem,
                                      const Server::Json::GetPortfolioJson& json) {
  _SetOwn(false);
  UserName->SetValue(friendItem.name);
  UserIntoro->SetValue(json.data.selfIntroduction);
  Level->SetText(std::to_string(friendItem.user_level));
  PlayerID->SetText(json.data.uid);
  EXP->SetText("");
  EXPGage->SetFillAmount(0);

  Hero_Value->SetText(json.data.totalHeroCount);
  Tutor_Value->SetText(json.data.tutorAlbumCount);
  Login_Value->SetText(json.data.loginDays);
  Story_Value->SetText("0");
  Damage_Value->SetText(json.data.maxDamage);
  Dream_Valu->SetText(json.data.maxCombo);
}

void ProfileContents::_SetOwn(bool isOwn) {
  UserName->SetEnabled(isOwn);
  UserIntoro->SetEnabled(isOwn);
  // The hint invites the player to write, so it is cleared when the introduction belongs to
  // someone else.
  UserIntoro->SetPlaceholder(isOwn ? Locale::Get("PROFILE_MSG_HINT") : "");
  for (const auto& part : ownParts) part->SetActive(isOwn);
}

// Only the tab that goes on acts. When the data tab replaces this one, the false sent here is
// ignored and SwitchData(true) turns the page, in whichever order the two arrive.
void ProfileContents::SwitchProfile(bool isOn) {
  if (isOn) _ShowPage(true);
}

void ProfileContents::SwitchData(bool isOn) {
  if (isOn) _ShowPage(false);
}

// One flag drives both objects, so exactly one page is active.
void ProfileContents::_ShowPage(bool isProfile) {
  ProfileObj->SetActive(isProfile);
  DataObj->SetActive(!isProfile);
}

void ProfileContents::_CopyId() {
  // Taken from the label, so it fits whichever profile is shown. Another player's id stands there
  // as the reply gave it, hence the padding before it is copied.
  engine::Input::SetClipboard(UserPortfolio::PaddedUid(PlayerID->Text()));
  KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_J05_57"), Locale::Get("UI_J05_64"));
}
