/*
 * Shows the open worlds as a ring on five slots, of which the middle one is in focus. Reset
 * gathers the worlds and fills the slots. A drag or an arrow leads to DragEnd, which slides the
 * whole list to a resting place, after which _Turn reorders the slots and _PlaceSlots puts the
 * list back at its start. From the release until then _isAnimating turns away further input. The
 * buttons lead to other views and states.
 */
#include "frontend2/adventure/WorldTop.h"

#include <algorithm>

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewLogic.h"
#include "data/stages/ZoneInfo.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/CanvasEvents.h"
#include "engine/canvas/CanvasGroup.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/WorldStoryImage.h"
#include "growth/GrowthInfoController.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "story/characters/CharaStoryInventoryView.h"

using engine::CanvasGroup;
using engine::Ref;
using engine::Routine;
using engine::Seconds;
using engine::Tween;
using engine::Vector3;
using Game::ZoneType;
using State = IGameState::State;

DESCRIBE(WorldTop, AdventurePage, {"world", &WorldTop::mapIcon}, {"worlds", &WorldTop::mapIconList},
         {"rightNeighbour", &WorldTop::mapRightRef}, {"controls", &WorldTop::contentParent},
         {"rightArrow", &WorldTop::rightArrow}, {"leftArrow", &WorldTop::leftArrow},
         {"dailyButton", &WorldTop::_eventButton},  //
         {"OnClickRightArrow", &WorldTop::OnClickRightArrow},
         {"OnClickLeftArrow", &WorldTop::OnClickLeftArrow},
         {"OnClickEventButton", &WorldTop::OnClickEventButton},
         {"OnClickCharaStoryButton", &WorldTop::OnClickCharaStoryButton},
         {"OnClickItemButton", &WorldTop::OnClickItemButton},
         {"OnClickMapButton", &WorldTop::OnClickMapButton},
         {"OnClickGrowthButton", &WorldTop::OnClickGrowthButton},
         {"OnClickTutorTeamButton", &WorldTop::OnClickTutorTeamButton},
         {"OnClickGuildButton", &WorldTop::OnClickGuildButton})

namespace {

// Counted in places. However far the drag goes, DragEnd turns by one world at most.
constexpr float FarthestDrag = 1.45f;
constexpr int32_t SkyBetweenWorlds = 0;  // among the worlds' backgrounds

// Closes the canvas screens before the new state runs.
void GoThroughDoor(State state, const StateOptions& options = {}) {
  KOVA_Manager::Instance()->ViewDelete();
  CV::GameStateController::GetInstance()->RunState(state, options);
}

}  // namespace

// ---- The carousel

void WorldTop::Init() {
  AdventurePage::Init();
  Ref<engine::CanvasEvents> touches = mapIconList->GetComponent<engine::CanvasEvents>();
  touches->onDrag.Add({this, &WorldTop::Drag});
  touches->onDragEnd.Add({this, &WorldTop::DragEnd});

  _mapInitLocalPos = mapIcon->LocalPosition();
  _mapListInitLocalPos = mapIconList->LocalPosition();
  // The distances come from the layout: the right neighbour's marker gives both the gap between
  // places and, by its height, the size of a neighbour. Heights of 300 and 500 make a ratio of
  // 0.6.
  _storyPadding = mapRightRef->LocalPosition().x - _mapInitLocalPos.x;
  auto heightOf = [](const Thing& object) { return object->GetComponent<engine::CanvasRect>()->Size().y; };
  Ref<WorldStoryImage> middle = mapIcon->GetComponent<WorldStoryImage>();
  middle->storyPadding = _storyPadding;
  middle->sizeRatio = heightOf(mapRightRef) / heightOf(mapIcon);
  // The icon of the layout becomes the middle slot and the other four are copies of it. Its
  // padding and ratio are set before the copying, as nothing sets them on the copies later.
  for (int32_t slot = 0; slot < SlotCount; ++slot)
    storyList.push_back(slot == Middle ? middle
                                       : mapIcon->Copy(mapIconList)->GetComponent<WorldStoryImage>());

  Reset();
}

void WorldTop::_OnHostEntered() {
  CV::ViewController::GetInstance()->UpdateBackgroundUseWorldBG(SkyBetweenWorlds);
  StartRoutine(TransitionIn());
}

void WorldTop::Reset() {
  UserStageLogic* stages = UserStageLogic::GetInstance();
  _eventButton->SetActive(stages->GetFirstZoneWithType(ZoneType::Daily) != nullptr);
  _storyIds = Growth::GrowthInfoController::GetInstance()->GetAvailableWorldIds();
  // Without a main-line zone there are no stages to open, so the carousel stays empty whatever
  // worlds are available.
  if (!stages->GetFirstZoneWithType(ZoneType::MainLine)) _storyIds.clear();
  _storyIndex = 0;
  for (int32_t slot = 0; slot < SlotCount; ++slot) _ShowWorld(slot);
  for (const Thing& arrow : {rightArrow, leftArrow}) arrow->SetActive(_WorldCount() > 1);
  _PlaceSlots();
}

void WorldTop::_ShowWorld(int32_t slot) const {
  const Ref<WorldStoryImage>& image = storyList[static_cast<size_t>(slot)];
  int32_t count = _WorldCount();
  // A single world appears in the middle only, since the neighbours would repeat it. With none,
  // all slots are hidden, and the return below avoids a modulo by zero.
  image->Object()->SetActive(count > (slot == Middle ? 0 : 1));
  if (count == 0) return;
  // Twice the count keeps the sum from going negative: for a single world, slot 0 gives 0 + 0 - 2
  // + 2 = 0, where one count would leave -1. With three worlds and the first in the middle, slots
  // 0 to 4 show indices 1, 2, 0, 1, 2.
  int32_t worldId = _storyIds[static_cast<size_t>((_storyIndex + slot - Middle + 2 * count) % count)];
  image->SetUp(Growth::GrowthInfoController::GetInstance()->GetWorld(worldId));
}

// At rest, the nearer to the middle the further in front.
void WorldTop::_PlaceSlots() {
  mapIconList->SetLocalPosition(_mapListInitLocalPos);
  // Each slot in turn becomes the last child, so the middle one, handled last, ends up there.
  for (int32_t slot : {4, 0, 3, 1, 2}) {
    Thing object = storyList[static_cast<size_t>(slot)]->Object();
    object->SetLocalPosition(_mapInitLocalPos +
                             Vector3{_storyPadding * static_cast<float>(slot - Middle), 0, 0});
    object->SetSiblingIndex(mapIconList->ChildCount() - 1);
  }
  // Sizes depend on the positions, so they are refreshed after all slots are placed. Only then is
  // input let in again.
  _UpdateFocus();
  _dragAmount = 0;
  _isAnimating = false;
}

void WorldTop::_UpdateFocus() {
  _prevPos = mapIconList->LocalPosition().x;
  for (const Ref<WorldStoryImage>& image : storyList) image->UpdateItem(0);
}

void WorldTop::OnLateUpdate() {
  AdventurePage::OnLateUpdate();
  // Both a drag and the tween move the list, so comparing its position catches either and spares
  // the work while it rests.
  if (mapIconList->LocalPosition().x != _prevPos) _UpdateFocus();
}

void WorldTop::Drag(engine::Vector2 by) {
  if (!_CanTurn()) return;
  // The movement is turned into places: with a padding of 400, a drag of 200 to the right adds
  // 0.5.
  _dragAmount = std::clamp(_dragAmount + by.x / _storyPadding, -FarthestDrag, FarthestDrag);
  mapIconList->SetLocalPosition(_mapListInitLocalPos + Vector3{_dragAmount * _storyPadding, 0, 0});
}

void WorldTop::DragEnd() {
  if (!_CanTurn()) return;
  // Set even when the list only slides back, and cleared by _PlaceSlots once the tween has
  // completed.
  _isAnimating = true;
  // Dragging right by half a place or more brings in the left neighbour, so the index goes down by
  // one.
  int32_t step = _dragAmount >= 0.5f ? -1 : _dragAmount <= -0.5f ? 1 : 0;
  if (step != 0) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  auto target = static_cast<float>(-step);
  // The time follows the distance left: released at 0.6, the list has 0.4 of a place to go and
  // takes 0.4 * 2 * 0.5 = 0.4 s.
  Tween::MoveX(mapIconList, _mapListInitLocalPos.x + target * _storyPadding,
               std::abs(target - _dragAmount) * 2 * _animationDuration)
      ->OnComplete({this, [this, step] { _Turn(step); }});
}

void WorldTop::_Page(float amount) {
  if (!_CanTurn()) return;
  // Only the number changes and the list stays where it is. An amount of 1.25 passes the half-way
  // mark, so DragEnd picks a step of -1 and a time of 0.25 * 2 * 0.5 = 0.25 s.
  _dragAmount = amount;
  DragEnd();
}

// The place that has left at one end comes in at the other.
void WorldTop::_Turn(int32_t step) {
  if (step != 0) {
    // Adding the count lets the index wrap below zero: from 0 of three worlds, a step of -1 gives
    // 2.
    _storyIndex = (_storyIndex + step + _WorldCount()) % _WorldCount();
    // The slots keep their pictures and change their order to match the new middle. As _PlaceSlots
    // also takes back the list's shift, the worlds stay where the tween left them.
    std::ranges::rotate(storyList, step > 0 ? storyList.begin() + 1 : storyList.end() - 1);
    // Only the slot that changed ends needs a new world: slot 4 after a step of 1, slot 0 after a
    // step of -1.
    _ShowWorld(Middle + 2 * step);
  }
  _PlaceSlots();
}

void WorldTop::_FadeSlot(int32_t slot, float to, float seconds) const {
  Tween::To(storyList[static_cast<size_t>(slot)]->Object()->GetComponent<CanvasGroup>(), &CanvasGroup::Alpha,
            &CanvasGroup::SetAlpha, to, seconds);
}

Routine WorldTop::TransitionIn() {
  for (size_t slot : {1, 2, 3}) storyList[slot]->Object()->GetComponent<CanvasGroup>()->SetAlpha(0);
  Thing middle = storyList[Middle]->Object();
  // The middle world starts 30 away from its resting height and glides back while it fades in. The
  // neighbours follow 0.2 s later.
  middle->SetLocalPosition(_mapInitLocalPos + Vector3{0, 30, 0});
  Tween::MoveY(middle, _mapInitLocalPos.y, _animationDuration);
  _FadeSlot(Middle, 1, 0.3f);
  co_await Seconds(0.2);
  for (int32_t slot = 0; slot < SlotCount; ++slot) _FadeSlot(slot, 1, 0.6f);  // it may have turned meanwhile
  co_await Seconds(0.3);
}

// The reverse order of TransitionIn: the neighbours begin to fade first, and the middle world
// follows.
Routine WorldTop::TransitionOut() {
  for (int32_t slot : {1, 3}) _FadeSlot(slot, 0, 0.6f);
  co_await Seconds(0.2);
  _FadeSlot(Middle, 0, 0.3f);
  co_await Seconds(0.3);
}

// ---- The buttons

void WorldTop::OnClickEventButton() {
  std::shared_ptr<ZoneInfo> zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(ZoneType::Daily);
  // Reset hides the button when there is no daily zone, but the zone is looked up anew at the tap
  // and may be missing.
  if (!zone) return;
  CV::GameStateController::GetInstance()->RunState(
      State::AdventureState,
      {{"ZONE_TYPE", zone->type}, {"ZONE_ID", zone->id}, {StateOptions::TARGET_VIEW, "DailyStageView"}},
      false);
  // Unlike GoThroughDoor, this leaves the page in place and hides just its controls. The page
  // closes by itself once another view takes the host's place.
  HideWorldUi();
}

void WorldTop::OnClickCharaStoryButton() {
  OpenCharaStories();
}

// Needs no page, so it can be called from elsewhere. The back action leads to the world tab by
// name.
void WorldTop::OpenCharaStories() {
  CV::ViewController::GetInstance()->PushView("CharaStoryInventoryView",
                                              CharaStoryInventoryView::PickerOptions());
  *ViewLogic::BackButtonAction = [] { CV::ViewController::GetInstance()->SwitchView("WorldMainView"); };
}

void WorldTop::OnClickItemButton() {
  CV::ViewController::GetInstance()->PushView("SettingGrowthItemView");
}

// Without a zone: with the hub's, a room's code would be taken for a main-line floor.
void WorldTop::OnClickMapButton() {
  GoThroughDoor(State::AdventureState, {{StateOptions::TARGET_VIEW, "AdventureMapView"}});
}

void WorldTop::OnClickGrowthButton() {
  GoThroughDoor(State::MainMapState);
}

void WorldTop::OnClickTutorTeamButton() {
  GoThroughDoor(State::TutorMainState);
}

void WorldTop::OnClickGuildButton() {
  GoThroughDoor(State::GuildState);
}
