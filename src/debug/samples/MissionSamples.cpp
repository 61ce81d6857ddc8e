/*
 * Opens the mission screens from the callback of GetMissionList, so that the list is asked for
 * before a view is shown.
 */
#include "app/view/ViewController.h"
#include "debug/DirectToScreen.h"
#include "frontend2/KOVAState.h"
#include "server/logic/UserMissionLogic.h"

namespace {

using Game::MissionGroupType;

// At the first group of a type.
template <MissionGroupType type>
void OpenHub() {
  // The type is a template argument, so each OpenHub is a plain function that can be named in a
  // sample.
  UserMissionLogic::GetInstance()->GetMissionList([] {
    CV::ViewController::GetInstance()->SwitchView(
        "MissionMainView", {{"BACK", "BredStoryView"}, {"GROUPTYPE", type}, {"GROUPID", 1}});
  });
}

// The first two names open the same Common group; bingo and offers differ only in their type.
const DirectToScreen::Sample hub("MissionMainView", OpenHub<MissionGroupType::Common>),
    common("MissionNormalView", OpenHub<MissionGroupType::Common>),
    bingo("MissionBingoView", OpenHub<MissionGroupType::BingoEvent>),
    offers("MissionOfferView", OpenHub<MissionGroupType::OfferHeroEvent>);

const DirectToScreen::Sample canvas("MissionView", [] {
  UserMissionLogic::GetInstance()->GetMissionList([] { KOVAState::Open("MissionView"); });
});

}  // namespace
