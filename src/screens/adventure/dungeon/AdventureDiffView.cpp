/*
 * Offers one dungeon zone as three doors, with the number of levels and a completed mark on each,
 * and starts a run at the difficulty of the door that is tapped. Reset looks the zone up by its ID
 * and fills the doors. If there is no such dungeon the doors stay hidden, and the player is told
 * once the screen has come in. A tap asks the stage logic first, and only a positive answer leads
 * on to the corridor. One table of doors drives the filling, both animations and the taps.
 */
#include "screens/adventure/dungeon/AdventureDiffView.h"

#include "app/state/GameStateController.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/StageEntry.h"
#include "server/logic/UserStageLogic.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

using Common::Locale;
using Game::Difficulty;
using Animate = CV::TransitionShortcutExtensions;

DESCRIBE(AdventureDiffView, BaseView)

namespace {

// `folder` is also the stem of other layer names: "B_EASY" leads to "B_EASY_VALUE" and
// "B_EASY_COMPLETE" in Reset. `button` is the object name that OnClickButton compares.
struct Door {
  Difficulty difficulty;
  const char *folder, *button;
};
constexpr Door Doors[] = {{Difficulty::Easy, "B_EASY", "BTN_EASY"},
                          {Difficulty::Normal, "B_NORMAL", "BTN_NORMAL"},
                          {Difficulty::Hard, "B_HARD", "BTN_HARD"}};

constexpr AdventureLayout::Style DoorStyles[] = {{"B_EASY_VALUE", nullptr, "000000"},
                                                 {"B_NORMAL_VALUE", nullptr, "000000"},
                                                 {"B_HARD_VALUE", nullptr, "000000"}};

constexpr engine::Vector3 DoorStep{100, 0, 0};
// Doors start 0.1 s apart and move for 0.3 s, so they overlap: the third starts at 0.2 s and rests
// at 0.5 s.
constexpr float DoorSlideSeconds = 0.3f, NextDoor = 0.1f;

}  // namespace

void AdventureDiffView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  backgroundType = Background::BG01;
  _layout.Build("UI_D06", {"B_EASY", "B_NORMAL", "B_HARD"}, Object());
  _layout.Dress(DoorStyles);
  const engine::Ref<engine::SpriteWidget> vault =
      CV::ShortcutExtensions::CreateSprite(Object(), UIAtlasCache::LoadAtlas("Dungeon"), "BG", {});
  vault->SetDepth(-1);
  vault->Object()->SetLocalScale({1.5f, 1.5f, 1});
}

void AdventureDiffView::Reset(const CV::ViewOptions& options) {
  _zoneID = options.Get<int32_t>("ZONE_ID");
  // The cast gives null for an unknown ID and for a zone of another type, so one test covers both.
  _dungeonInfo =
      std::dynamic_pointer_cast<DungeonZoneInfo>(UserStageLogic::GetInstance()->GetZoneWithZoneId(_zoneID));
  for (const Door& door : Doors) {
    const std::string folder = door.folder;
    _layout.Folder(folder)->SetActive(_dungeonInfo != nullptr);
    if (!_dungeonInfo) continue;
    const DungeonInfo& run = _dungeonInfo->GetDungeonInfo(door.difficulty);
    _layout.Label(folder + "_VALUE")->SetText(std::to_string(run.numLevel));
    _layout.Layer(folder + "_COMPLETE")->SetActive(run.isCleared());
  }
}

void AdventureDiffView::OnFocusIn() {
  titleBarOptions.title = (_dungeonInfo ? _dungeonInfo->name : "") + Locale::Get("UI_D07_S24");
  _layout.SetHeading(titleBarOptions.title);
}

void AdventureDiffView::OnEnterDidFinish() {
  if (!_dungeonInfo) StageEntry::ShowNotFound({this, [this] { OnBackButtonEvent(); }});
}

engine::Routine AdventureDiffView::OnTransitionIn() {
  _layout.FadeHeading(0, 1);
  // All doors turn transparent before the first one moves. Otherwise the second and third would
  // stand in full view until their own fades begin.
  for (const Door& door : Doors) _layout.Folder(door.folder)->GetComponent<engine::Widget>()->SetAlpha(0);
  for (const Door& door : Doors) {
    Animate::Move(_layout.Folder(door.folder), DoorStep, {}, DoorSlideSeconds);
    Animate::Fade(_layout.Folder(door.folder), 0, 1, DoorSlideSeconds);
    co_await engine::Seconds(NextDoor);
  }
  co_await BaseView::OnTransitionIn();
}

engine::Routine AdventureDiffView::OnTransitionOut() {
  _layout.FadeHeading(1, 0);
  for (const Door& door : Doors) {
    engine::Tween::Move(_layout.Folder(door.folder), DoorStep, DoorSlideSeconds);
    Animate::Fade(_layout.Folder(door.folder), 1, 0, DoorSlideSeconds);
    co_await engine::Seconds(NextDoor);
  }
  // The loop has already waited 0.1 s since the last door started; these 0.2 s let it finish its
  // slide.
  co_await engine::Seconds(DoorSlideSeconds - NextDoor);
  co_await BaseView::OnTransitionOut();
}

bool AdventureDiffView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView("AdventureMapView");
  return true;
}

void AdventureDiffView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  for (const Door& door : Doors)
    if (button->Name() == door.button) _StartDungeon(door.difficulty);
}

void AdventureDiffView::_StartDungeon(Difficulty difficulty) {
  UserStageLogic::GetInstance()->DungeonSelectDifficulty(_zoneID, difficulty, {this, [this](bool isStarted) {
                                                                                 if (isStarted)
                                                                                   _EnterCorridor();
                                                                               }});
}

// The zone travels in the options of the state, because AdventureExploreView::Reset, which the
// corridor inherits, reads "ZONE_TYPE" and "ZONE_ID" from the running state.
void AdventureDiffView::_EnterCorridor() const {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureState,
                                                   {{"ZONE_TYPE", Game::ZoneType::Dungeon},
                                                    {"ZONE_ID", _zoneID},
                                                    {StateOptions::TARGET_VIEW, "AdventureCorridorView"}});
}
