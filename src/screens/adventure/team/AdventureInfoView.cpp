#include "screens/adventure/team/AdventureInfoView.h"

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/stages/ZoneInfo.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

using CV::ViewController;
using Game::ZoneType;
using Flow = AdventureTeamView::Flow;
using Type = DialogButton::ButtonType;

DESCRIBE(AdventureInfoView, BaseView)

namespace {

bool IsTutorial() {
  return TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Basic);
}

// The one floor of a search zone takes on the id that is searched for.
std::shared_ptr<FloorInfo> FindFloor(int32_t zoneId, int32_t floorId) {
  std::shared_ptr<ZoneInfo> zone = UserStageLogic::GetInstance()->GetZoneWithZoneId(zoneId);
  if (!zone || zone->GetFloors().empty()) return nullptr;
  zone->GetFloors().front()->ZoneSearchSetId(floorId);
  return zone->GetFloor(floorId);
}

Flow FlowOf(ZoneType zone, bool isMultiplay) {
  switch (zone) {
    case ZoneType::Daily:
      return isMultiplay ? Flow::DailyMP : Flow::Daily;
    case ZoneType::Dungeon:
      return isMultiplay ? Flow::DungeonMP : Flow::Dungeon;
    case ZoneType::Hell:
      return isMultiplay ? Flow::HellMP : Flow::Hell;
    case ZoneType::Search:
      return isMultiplay ? Flow::SearchMP : Flow::Search;
    default:
      return isMultiplay ? Flow::MPCreateRoom : Flow::Single;
  }
}

}  // namespace

void AdventureInfoView::Reset(const CV::ViewOptions& options) {
  const StateOptions& running = CV::GameStateController::GetInstance()->currentState()->stateOptions;
  int32_t zoneId = options.Get("ZONE_ID", running.Get("ZONE_ID", 0));
  _info = IsTutorial() ? nullptr : FindFloor(zoneId, options.Get("FLOORID", 0));
  if (_info) _SetFloor(*_info);
}

void AdventureInfoView::_SetFloor(const FloorInfo& info) {
  GameEnterLogic::GetInstance()->SetCurrentFloorId(info.id);
  GameEnterLogic::GetInstance()->SetCurrentZoneId(info.zoneId);
}

void AdventureInfoView::_ShowPopup() {
  DialogInfo::Ptr info;
  if (_info || IsTutorial()) {
    info = DialogInfo::Make();
    info->title = "UI_D08_6";
    for (bool isMultiplay : {false, true}) {
      DialogItem::Callback choose(this,
                                  [this, isMultiplay](const std::string&) { _EnterTeamView(isMultiplay); });
      info->AddLine({DialogButton::Make(isMultiplay ? "UI_D08_5" : "UI_D08_4", Type::Menu, choose,
                                        !isMultiplay || _info, SfxId::SE_0000)
                         ->SetAlignment(DialogItem::Alignment::Center)});
    }
  } else {
    info = DialogInfo::OfMessage("LABEL_TITLE_ERR", "FLOOR_NOT_FOUND");
  }
  info->AddBottomButton(Type::BottomBack);
  info->dismissCallback = {this, [this] { ViewController::GetInstance()->PopView(this); }};
  DialogController::Show(info);
}

void AdventureInfoView::_EnterTeamView(bool isMultiplay) {
  GameEnterLogic::GetInstance()->SetCurrentFloorInfo(_info);
  Flow flow = _info ? FlowOf(UserStageLogic::GetInstance()->GetZoneTypeWithZoneId(_info->zoneId), isMultiplay)
                    : Flow::Single;
  ViewController::GetInstance()->SwitchView("AdventureTeamView", {{"Flow", flow}});
}
