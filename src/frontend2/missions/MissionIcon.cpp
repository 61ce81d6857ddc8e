/*
 * Shows one mission with its reward and progress, and acts on its two buttons. Init stores the
 * mission and the caller's action, which the later clicks depend on, so it must come before them.
 * Receiving claims the reward, shows a result dialog and runs the caller's action once that is
 * confirmed. Challenging turns the mission's type into a destination, which Go opens.
 */
#include "frontend2/missions/MissionIcon.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/missions/MissionInfo.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/menu/MenuContents.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "frontend2/shop/GachaTopView.h"
#include "screens/inventory/InventoryOptions.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/shop/missions/MissionNormalView.h"
#include "server/logic/UserMissionLogic.h"

using Common::Locale;
using engine::Ref;

// The last two names stand for methods; no click handler is added in the code below.
DESCRIBE(MissionIcon, engine::Component, {"frame", &MissionIcon::frame}, {"icon", &MissionIcon::rewardIcon},
         {"name", &MissionIcon::itemName}, {"amount", &MissionIcon::receiveNum},
         {"description", &MissionIcon::descriptionText}, {"progress", &MissionIcon::progressText},
         {"complete", &MissionIcon::completeObject}, {"receive", &MissionIcon::receiveButton},
         {"challenge", &MissionIcon::challengeButton}, {"OnClickReceive", &MissionIcon::OnClickReceive},
         {"OnClickChallenge", &MissionIcon::OnClickChallenge})

void MissionIcon::Init(std::shared_ptr<MissionInfo> data, engine::Action<> receiveAction) {
  _missionInfo = std::move(data);
  _receiveAction = std::move(receiveAction);
  // Read through the member, because data was moved from above and is empty by now.
  const MissionInfo& mission = *_missionInfo;
  Object()->SetActive(true);
  // Only the sprite's name changes; the atlas is kept from the frame's present sprite.
  if (mission.isProgressMission) frame->SetSprite({frame->GetSprite().atlas, "LIST_UNIT_FRAME_SP"});
  rewardIcon->SetSprite(SpriteAtlassManager::Instance()->GetRewardIcon(*mission.reward));
  descriptionText->SetText(mission.title);
  itemName->SetText(mission.reward->contentTypeText());
  receiveNum->SetText(Locale::Get("D_GENERAL_TEXT_INVENTRY", "{0}", mission.reward->amount()));
  progressText->SetText(mission.userProgress());

  completeObject->SetActive(mission.isUserClaimed());
  // Completed but unclaimed shows an enabled receive button; once claimed, a completed mission's
  // button is disabled. An uncompleted mission shows the challenge button instead, or neither if
  // its type leads nowhere.
  receiveButton->Object()->SetActive(mission.isUserCompleted());
  receiveButton->SetEnabled(!mission.isUserClaimed());
  challengeButton->Object()->SetActive(!mission.isUserCompleted() && ChallengeTypeCheck(mission.type));
}

void MissionIcon::OnClickReceive() {
  // Looks at the claim again, whatever state the button is in, and makes no request if the reward
  // has no room.
  if (_missionInfo->isUserClaimed() || !CheckRoomForReward(*_missionInfo)) return;
  UserMissionLogic::GetInstance()->ClaimMission(
      Game::MissionGroupType::Common, *_missionInfo,
      {this, [this](const UserMissionLogic::Contents&) {
         ShowResult("D_MISSION_HEADING_TASSEI",
                    _missionInfo->reward->text() + Locale::Get("D_GENERAL_TEXT_UKETORI"), _receiveAction);
       }});
}

// The action is captured by copy, since the dialog is answered long after this call has returned
// and the reference may be gone.
void MissionIcon::ShowResult(const std::string& headKey, const std::string& message,
                             const engine::Action<>& onEnter) {
  Ref<KOVA_DialogBase> dialog = KOVA_Manager::Instance()->DialogPush(Locale::Get(headKey), message);
  dialog->SetUpDialog({dialog,
                       [dialog, onEnter] {
                         onEnter();
                         dialog->PopOut();
                       }},
                      {}, {});
  // With no close button the player has to confirm, so onEnter isn't skipped that way.
  dialog->CloseButtonActive(false);
}

// Decides whether the challenge button appears. A destination that passes here also needs a case
// in Go, or the button does nothing.
bool MissionIcon::ChallengeTypeCheck(int32_t type) {
  ViewAction destination = MissionRedirect::DestinationOf(type);
  return destination != ViewAction::NONE && destination != ViewAction::LoginBonusView;
}

void MissionIcon::OnClickChallenge() {
  ViewAction destination = MissionRedirect::DestinationOf(_missionInfo->type);
  // An unknown type is only logged; Go then receives NONE and falls to its default, which opens
  // nothing.
  if (destination == ViewAction::NONE)
    Watchdog::Log("Type " + std::to_string(_missionInfo->type) + " not found");
  Go(destination);
}

void MissionIcon::Go(ViewAction destination) {
  auto screens = KOVA_Manager::Instance();
  switch (destination) {
    // These three share one path: the present view is deleted first, then MissionRedirect opens
    // the destination.
    case ViewAction::BredStoryView:
    case ViewAction::AdventureMapView:
    case ViewAction::GuildMainView:
      screens->ViewDelete();
      MissionRedirect::GetInstance()->Go(destination, -1);
      break;
    case ViewAction::GachaView:
      GachaTopView::Open();
      break;
    // Opens the option menu as a dialog over the present screen, so no view is deleted.
    case ViewAction::PlayerInfoView:
      MenuContents::Open();
      break;
    case ViewAction::TutorTradeView:
      screens->ViewDelete();
      // The footer is set to the hero tab before the switch, as the list is opened directly and
      // not through the footer.
      FooterView::Get()->SelectTap(FooterView::Tap::Hero);
      CV::ViewController::GetInstance()->SwitchView("SimpleTutorInventoryView",
                                                    {{"Title", "一覧"},
                                                     {"BackView", "TeamMainView"},
                                                     {"InventoryLayout", InventoryLayout::AllView},
                                                     {"SelectedCardMax", 0}});
      break;
    default:
      break;
  }
}
