/*
 * Resolves a zone and a floor, offers to play it alone or with others, and opens the team view
 * with the flow that fits. Reset finds the floor and enters its ids in GameEnterLogic, OnEnter
 * shows the dialog, and a choice there leads through _EnterTeamView. In the basic tutorial there
 * is no floor, and the null _info then means a plain solo game instead of an error. The skill rows
 * at the end stand apart from this path.
 */
#include "screens/adventure/team/AdventureInfoView.h"

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/skills/Skill.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/system/Debug.h"
#include "screens/adventure/StageEntry.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"

using CV::ViewController;
using Game::ZoneType;
using Flow = AdventureTeamView::Flow;
using Type = DialogButton::ButtonType;

DESCRIBE(AdventureInfoView, BaseView)

namespace {

bool IsFirstFloor() {
  return TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Basic);
}

// The one floor of a search zone takes on the id that is searched for.
std::shared_ptr<FloorInfo> FindFloor(int32_t zoneId, int32_t floorId) {
  // Null if the zone is unknown or has no floors, so front() below is never called on an empty
  // list.
  std::shared_ptr<ZoneInfo> zone = UserStageLogic::GetInstance()->GetZoneWithZoneId(zoneId);
  if (!zone || zone->GetFloors().empty()) return nullptr;
  // Has to come before GetFloor, which could not find the searched id otherwise.
  zone->GetFloors().front()->ZoneSearchSetId(floorId);
  return zone->GetFloor(floorId);
}

// Zone types without a case of their own, such as events, fall to the general pair.
// AdventureTeamView may still refine Single by the zone of the running state.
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
  _info = IsFirstFloor() ? nullptr : FindFloor(zoneId, options.Get("FLOORID", 0));
  // Without a floor the ids in GameEnterLogic stay as they were.
  if (_info) _SetFloor(*_info);
}

void AdventureInfoView::_SetFloor(const FloorInfo& info) {
  GameEnterLogic::GetInstance()->SetCurrentFloorId(info.id);
  GameEnterLogic::GetInstance()->SetCurrentZoneId(info.zoneId);
}

void AdventureInfoView::_ShowPopup() {
  // A null floor is an error outside the tutorial only. Closing that message closes this view,
  // too.
  if (!_info && !IsFirstFloor()) return StageEntry::ShowNotFound({this, &AdventureInfoView::_ClickBG});
  auto info = DialogInfo::Make();
  info->title = "UI_D08_6";
  for (bool isMultiplay : {false, true}) {
    // Each callback holds its own copy of isMultiplay, so the two buttons keep their different
    // answers after the loop.
    DialogItem::Callback choose(this,
                                [this, isMultiplay](const std::string&) { _EnterTeamView(isMultiplay); });
    // Playing alone is offered in either case, playing with others just when there is a floor, so
    // not in the tutorial.
    bool isOffered = !isMultiplay || _info;
    auto button = DialogButton::Make(isMultiplay ? "UI_D08_5" : "UI_D08_4", Type::Menu, choose, isOffered,
                                     SfxId::SE_0000);
    info->AddLine({button->SetAlignment(DialogItem::Alignment::Center)});
  }
  info->AddBottomButton(Type::BottomBack);
  info->dismissCallback = {this, &AdventureInfoView::_ClickBG};
  DialogController::Show(info);
}

void AdventureInfoView::_EnterTeamView(bool isMultiplay) {
  // Set before the switch, since the team view takes the floor from GameEnterLogic. In the
  // tutorial this passes null.
  GameEnterLogic::GetInstance()->SetCurrentFloorInfo(_info);
  Flow flow = _info ? FlowOf(UserStageLogic::GetInstance()->GetZoneTypeWithZoneId(_info->zoneId), isMultiplay)
                    : Flow::Single;
  ViewController::GetInstance()->SwitchView("AdventureTeamView", {{"Flow", flow}});
}

void AdventureInfoView::_ClickBG() {
  ViewController::GetInstance()->PopView(this);
}

// ---- For a form with a layout

void AdventureInfoView::SkillItem::Setup(const SkillInfo& skill) const {
  name->SetText(skill.name());
  name->SetEffectColor(CV::ShortcutExtensions::ToColor(skill.isGoldenSkill() ? "996600" : "333333"));
  sprite->SetSprite(skill.isGoldenSkill() ? "GOLD" : "GREY");
}

void AdventureInfoView::_SetSkill(const FloorInfo& info) const {
  const auto skills = info.GetRecommendedSkills();
  // Goes as far as the shorter of the two lists: five skills on three rows fill three and log the
  // limit, two skills leave the third row as it was. A null skill leaves its row untouched as
  // well.
  for (size_t i = 0; i < std::min(skills.size(), _skillList.size()); ++i)
    if (skills[i]) _skillList[i].Setup(*skills[i]);
  if (skills.size() > _skillList.size())
    Debug::Log("Currently only able to show " + std::to_string(_skillList.size()) + " skills on this view");
}

void AdventureInfoView::SetGradient(engine::Ref<engine::Label> label) {
  CV::ShortcutExtensions::SetGradient(label, {1, 0.8867f, 0.527f}, {0.8867f, 0.5078f, 0});
}
