/*
 * Builds the console's main page and carries out what its buttons ask for. Page() ties each row's
 * name to a method or field of the object that Current() returns, and the methods pass the request
 * on to the app's controllers or static functions. Actions that need a logged-in player ask
 * Profile() first and silently do nothing without one; the two that concern a battle ask
 * EnteredBattle() instead. The only state kept here is the tutorial's flow and step, which the
 * page sets and _RunFlowAt reads at the next press.
 */
#include "debug/pages/DebugOptionsMenu.h"

#include <string>

#include "app/AppLinkHandler.h"
#include "app/LaunchAnotherAppController.h"
#include "app/StoreDataController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/player/UserProfileController.h"
#include "debug/memory/RamCpuManager.h"
#include "debug/memory/ResourseItemInfo.h"
#include "engine/platform/ProcessUsage.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Time.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "guild/chat/GuildChatController.h"
#include "guild/chat_screen/DropDownMsgBox.h"
#include "server/API.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/icon/CardIconManager.h"

using engine::NumberRange;

namespace {

const engine::Setting videoAddress("video-address", "https://www.orlunde.example/video",
                                   "the game's video, for the debug console");
const engine::Setting socialPageAddress("social-page-address", "https://www.orlunde.example/social",
                                        "its page in the social network, likewise");
const engine::Setting socialAppAddress("social-app-address", "https://www.orlunde.example/social",
                                       "the same page in the network's app: fb://page/ID");

// Null before the login.
UserProfile* Profile() {
  // The pointer is borrowed and shares no ownership, so callers ask again at each press and don't
  // keep it.
  return UserProfileController::GetInstance()->localProfile().get();
}

// Null unless the server has let the player into one.
const GameEnterData* EnteredBattle() {
  // Three things must hold: a profile, an entry, and a floorHash in it. An entry with an empty
  // hash counts as no battle. The entry is tested before it is dereferenced, so the order of the
  // conditions matters, and the pointer returned is borrowed, for use at once.
  const auto& entry = GameEnterLogic::GetInstance()->GetCurrentGameEnterData();
  return Profile() && entry && !entry->floorHash.empty() ? entry.get() : nullptr;
}

// Reads the setting at the press rather than at startup, and needs no profile, so the three web
// links also work before the login.
void Launch(const engine::Setting& address) {
  LaunchAnotherAppController::GetInstance()->LaunchAppWithUrl(address.Get());
}

}  // namespace

// A row holds a name, the member it drives, and then a label, a category and a number. The numbers
// may repeat within a category, as 12 and 45 do under Common, so they can't serve as keys. A new
// button needs a method in the class and a row here.
engine::ConsolePage DebugOptionsMenu::Page() {
  using Self = DebugOptionsMenu;
  // Only the two tutorial fields carry a range: 0 to 3 for the flow and 1 to 21 for the step.
  // _RunFlowAt tests the flow and the lowest step again for itself, so it doesn't depend on these
  // limits.
  return {"MenuTab",
          Current(),
          {
              {"RunTutorial", &Self::RunTutorial, {"RunTutorial", "Tutorial", 200}},
              {"TutorialFlow", &Self::tutorialFlow, {"Flow", "Tutorial", 201, NumberRange{0, 3}}},
              {"TutorialStep", &Self::tutorialStep, {"Step", "Tutorial", 202, NumberRange{1, 21}}},
              {"TutorialGoStep", &Self::TutorialGoStep, {"GoStep", "Tutorial", 203}},
              {"TutorialSkip", &Self::TutorialSkip, {"Skip", "Tutorial", 204}},
              {"TutorialRenewProgress", &Self::TutorialRenewProgress, {"Renew Progress", "Tutorial", 205}},
              {"TutorialAllUnlock", &Self::TutorialAllUnlock, {"All Unlock", "Tutorial", 206}},

              {"SetDisplayLocalTime", &Self::_DoNothing, {"Display Local Time", "Common", 0, {}, "aa"}},
              {"SetDisplayFPS", &Self::_DoNothing, {"Display FPS", "Common", 1, {}, "aa"}},
              {"AppLinkToMP", &Self::AppLinkToMP, {"AppLink to MP", "Common", 11, {}, "aa"}},
              {"TextureInfo", &Self::TextureInfo, {"All Texture", "Common", 12}},
              {"AudioClipInfo", &Self::AudioClipInfo, {"All Audio", "Common", 12}},
              {"LogRamCpu", &Self::LogRamCpu, {"RAM LOG", "Common", 13}},
              {"AssetDownload", &Self::AssetDownload, {"AssetDownload", "Common", 17}},
              {"PushDownloadView", &Self::PushDownloadView, {"DownloadView", "Common", 36}},
              {"AppUpdateDialog", &Self::AppUpdateDialog, {"AppUpdateDialog", "Common", 37}},
              {"MaintenanceDialog", &Self::MaintenanceDialog, {"MaintenanceDialog", "Common", 38}},
              {"SendTextureUsage", &Self::SendTextureUsage, {"Send Texture Usage", "Common", 44}},
              {"RetryGame", &Self::RetryGame, {"Retry game", "Common", 45}},
              {"FailGame", &Self::FailGame, {"Fail game", "Common", 45}},
              {"SetCardSpineMonsterSetting", &Self::_DoNothing, {"SetCardSpineMonsterSetting", "Common", 46}},
              {"SetHalfTimeScale", &Self::SetHalfTimeScale, {"timeScale*0.7", "Common", 47}},
              {"SetDoubleTimeScale", &Self::SetDoubleTimeScale, {"timeScale*1.3", "Common", 48}},
              {"SetTimeScale", &Self::SetTimeScale, {"Reset timeScale", "Common", 49}},
              {"CompleteAllML", &Self::CompleteAllML, {"Complete All MainLine", "Common", 50}},
              {"ResetAllML", &Self::ResetAllML, {"Reset All MainLine", "Common", 51}},
              {"PushDDMB", &Self::PushDDMB, {"PushDropDownMsgBox", "Common", 52}},

              {"TestingFading", &Self::TestingFading, {"Fading On/Off", "Inventory", 50}},
              {"TestingLBLEffectChange", &Self::TestingLBLEffectChange, {"Effect Switch", "Inventory", 51}},
              {"TestingLBLOnOff", &Self::TestingLBLOnOff, {"LBL On/Off", "Inventory", 52}},
              {"TestingSprOnOff", &Self::TestingSprOnOff, {"Spr On/Off", "Inventory", 53}},

              {"StartChat", &Self::StartChat, {"Start", "Guild Chat", 1}},
              {"StopChat", &Self::StopChat, {"Stop", "Guild Chat", 2}},

              {"OpenYoutube", &Self::OpenYoutube, {"Open Youtube", "Link", 1}},
              {"OpenFacebook", &Self::OpenFacebook, {"Open Facebook", "Link", 1}},
              {"OpenFacebookApp", &Self::OpenFacebookApp, {"Open Facebook App", "Link", 1}},
              {"LaunchMPLink", &Self::LaunchMPLink, {"Launch MP Link", "Link", 2}},
          }};
}

// ---- Tutorial

void DebugOptionsMenu::RunTutorial() {
  // Starts the Basic flow whatever tutorialFlow says; the two fields matter only to GoStep and
  // Skip.
  if (Profile()) TutorialController::GetInstance()->StartTutorial(TutorialFlow::Basic);
}

// The shared way for GoStep and Skip: the flow comes from the field, the step from the caller.
// With tutorialStep at 5, GoStep asks for step 5 of the chosen flow; a step of 0 or a flow of -1
// does nothing, and so does a press before the login.
void DebugOptionsMenu::_RunFlowAt(int32_t step) const {
  // The field is a plain number, so it is held against Count before the cast; otherwise the
  // controller could be handed a value that names no flow. The step has no upper limit here, which
  // is what lets Skip pass 100000.
  const bool isFlow = tutorialFlow >= 0 && tutorialFlow < static_cast<int32_t>(TutorialFlow::Count);
  if (Profile() && isFlow && step >= 1)
    TutorialController::GetInstance()->RunTutorial(static_cast<TutorialFlow>(tutorialFlow), step);
}

// Goes to the stored data rather than to TutorialController, and unlike the other tutorial actions
// it runs with or without a profile.
void DebugOptionsMenu::TutorialRenewProgress() {
  StoreDataController::GetInstance()->ResetUserTutorialProgress();
}

// The footer, PvP and the rest are unlocked by separate calls, so a new kind of lock needs its own
// line here.
void DebugOptionsMenu::TutorialAllUnlock() {
  if (!Profile()) return;
  TutorialController* tutorial = TutorialController::GetInstance();
  tutorial->SetFooterUnLock();
  tutorial->SetPvpUnLock();
  tutorial->SetOtherUnLock();
}

// ---- Common

void DebugOptionsMenu::AppLinkToMP() {
  // The link has to be handed over before it is executed, since the second call takes no link of
  // its own. This exercises the path through the link handler, while LaunchMPLink goes straight to
  // the game state.
  if (!Profile()) return;
  AppLinkHandler::GetInstance()->OnReceiveAppLinkInternally("tsdev://?view=1&extra=HKMRTW&endtime=0");
  AppLinkHandler::GetInstance()->ExecuteAppLinkAction();
}

void DebugOptionsMenu::TextureInfo() {
  Debug::Log(ResourseItemInfo::GetTextureInfo());
}

void DebugOptionsMenu::AudioClipInfo() {
  // The audio report names the kind of object it wants, whereas textures have a report function of
  // their own.
  Debug::Log(ResourseItemInfo::GetOrrinObjectInfo(engine::Loaded::Kind::AudioClip));
}

// There is one heap and nothing to collect, so its four figures are the same.
void DebugOptionsMenu::LogRamCpu() {
  // Measured once, before the loop, so that the four lines can't differ from each other. Dividing
  // twice by 1024 turns bytes into mebibytes: 157286400 bytes come out as 150.
  const std::string allocated = std::to_string(engine::ProcessUsage::MeasureHeap().allocated / 1024 / 1024);
  // The labels end in a space because the figure is joined straight onto them.
  for (const char* label : {"usedHeapSize ", "AllocatedMemory ", "GetTotalMemory1 ", "GetTotalMemory2 "})
    Debug::Log(label + allocated);
  RamCpuManager::GetInstance()->LogRamUsage();
  RamCpuManager::GetInstance()->LogCpuUsage();
}

void DebugOptionsMenu::AssetDownload() {
  // Asks for the one bundle named "card", not for the whole set.
  AssetBundleManager::GetInstance()->DownloadAssetBundle("card");
}

void DebugOptionsMenu::PushDownloadView() {
  CV::ViewController::GetInstance()->PushView("DownloadView");
}

void DebugOptionsMenu::AppUpdateDialog() {
  DialogController::APIError::AppUpdateDialog();
}

void DebugOptionsMenu::MaintenanceDialog() {
  // The reply is made up on the spot, so the dialog can be seen without asking the server. Only
  // the wait is filled in, with 5; the other fields stay as BaseJson constructs them.
  Server::Json::BaseJson reply;
  reply.errorDetail.wait = 5;
  DialogController::APIError::MaintenanceDialog(reply, nullptr);
}

void DebugOptionsMenu::SendTextureUsage() {
  // The same upload as Report Texture on the log page, so a change to the Watchdog call affects
  // both buttons.
  Watchdog::SendTextureProfileLog();
}

// Names the battle to the server by its floor, zone and hash, as FailGame does. The callback is
// empty, so neither success nor failure shows on this page.
void DebugOptionsMenu::RetryGame() {
  if (const GameEnterData* battle = EnteredBattle())
    API::PvpRetry(battle->currentFloorId, battle->currentZoneId, battle->floorHash, 0, 1, [](const auto&) {});
}

// Reports the entered battle as failed, and likewise drops the reply. Outside a battle
// EnteredBattle() gives null and no request is sent.
void DebugOptionsMenu::FailGame() {
  if (const GameEnterData* battle = EnteredBattle())
    API::PvpFail(battle->currentFloorId, battle->currentZoneId, battle->floorHash, [](const auto&) {});
}

// Multiplies the present scale by 0.7, not by a half, so presses build up: from 1, two of them
// give 0.49.
void DebugOptionsMenu::SetHalfTimeScale() {
  engine::Time::SetScale(engine::Time::Scale() * 0.7f);
}

// The factor is 1.3, not 2, and it doesn't undo the other button: one press of each takes a scale
// of 1 to 0.91.
void DebugOptionsMenu::SetDoubleTimeScale() {
  engine::Time::SetScale(engine::Time::Scale() * 1.3f);
}

// Sets the scale outright instead of multiplying, so it returns to 1 after however many presses of
// the other two.
void DebugOptionsMenu::SetTimeScale() {
  engine::Time::SetScale(1);
}

// CompleteAllML and ResetAllML are one call on the profile with opposite flags, and both need the
// login.
void DebugOptionsMenu::CompleteAllML() {
  if (Profile()) Profile()->TestSetMainLine(true);
}

void DebugOptionsMenu::ResetAllML() {
  if (Profile()) Profile()->TestSetMainLine(false);
}

void DebugOptionsMenu::PushDDMB() {
  if (Profile()) DropDownMsgBoxController::GetInstance()->Push(nullptr);
}

// ---- Inventory and guild chat

void DebugOptionsMenu::TestingFading() {
  // This and the next three buttons only pass the press on to CardIconManager; the page keeps no
  // note of what is on or off.
  CardIconManager::GetInstance()->TestingFading();
}

void DebugOptionsMenu::TestingLBLEffectChange() {
  CardIconManager::GetInstance()->TestingLBLEffectChange();
}

void DebugOptionsMenu::TestingLBLOnOff() {
  CardIconManager::GetInstance()->TestingLBLOnOff();
}

void DebugOptionsMenu::TestingSprOnOff() {
  CardIconManager::GetInstance()->TestingSprOnOff();
}

// Starts all the guild chat handlers together, as StopChat stops them together; neither looks at
// the profile first.
void DebugOptionsMenu::StartChat() {
  GuildChatController::GetInstance()->StartAllGuildChatHandlers();
}

void DebugOptionsMenu::StopChat() {
  GuildChatController::GetInstance()->StopAllGuildChatHandlers();
}

// ---- Links

void DebugOptionsMenu::OpenYoutube() {
  Launch(videoAddress);
}

void DebugOptionsMenu::OpenFacebook() {
  Launch(socialPageAddress);
}

void DebugOptionsMenu::OpenFacebookApp() {
  Launch(socialAppAddress);
}

// Enters the adventure state directly, with the mode and a fixed room number as its options. The
// number goes as text, and unlike the web links this one needs a profile.
void DebugOptionsMenu::LaunchMPLink() {
  if (Profile())
    CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState,
                                                     {{StateOptions::MODE, "MP"}, {"RoomId", "508264"}});
}
