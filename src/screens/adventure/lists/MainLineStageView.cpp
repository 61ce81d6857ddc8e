/*
 * Shows the floors of one area at one difficulty and lets the arrows move between areas. Init
 * prepares a pattern row and an empty list; Reset then finds the zone, settles the difficulty and
 * area range, and fills the list through _RefreshList. An arrow changes the shared area number and
 * runs a routine that fades the list out, refills it and fades it in. World and area are static
 * and so shared by all instances, while the difficulty is stored per zone on leaving. A null
 * _zoneInfo after Reset means there is nothing to show, and the later steps check for it.
 */
#include "screens/adventure/lists/MainLineStageView.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/stages/ZoneInfo.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/storage/PlayerPrefsWrapper.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/StageEntry.h"
#include "screens/shop/store/ShopDialogs.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserStageLogic.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using MainLineItem = MainLineStageView::MainLineItem;
using Motion = CV::TransitionShortcutExtensions;

// The row's fields listed here are those set on the pattern; icon, info and isComplete belong to
// the floor that a row shows.
DESCRIBE(MainLineStageView, AdventureExploreView)
DESCRIBE(MainLineItem, SimpleOptionItem, {"view", &MainLineItem::view},
         {"stageWidget", &MainLineItem::stageWidget}, {"title", &MainLineItem::title},
         {"ap", &MainLineItem::ap}, {"canGet", &MainLineItem::canGet})

namespace {

bool IsAmong(const FloorInfo& floor, const std::vector<int32_t>& ids) {
  return std::ranges::find(ids, floor.id) != ids.end();
}

// Builds the same form of key as the base's private _DifficultyKey, but from the zone itself: zone
// 12 gives "ZONE_DIFF_12".
std::string DifficultyKey(const ZoneInfo& zone) {
  return "ZONE_DIFF_" + std::to_string(zone.id);
}

}  // namespace

// ---- A row

void MainLineItem::_AddIcon() {
  if (!icon) icon = view->_AddCharacterIcon(Object(), view->_layout.Place("STAGE_REF_ICON") + RowShift);
}

// The data must hold a floor, since it is dereferenced for the completion check. The icon comes
// before Setup, which draws the character on it.
void MainLineItem::ItemCreate(const engine::Value& data) {
  Object()->SetActive(true);
  _AddIcon();
  auto floor = data.Or(Floor());
  Setup(floor, LocalPlayer::Profile().gameProgress.IsCleardMainLineFloorWithZoneId(*floor));
}

// Emptying the field lets _AddIcon fetch a new icon when the row is used again.
void MainLineItem::ItemClearUp() {
  CardIconDiamondManager::GetInstance()->Return(std::exchange(icon, {}));
}

void MainLineItem::Setup(Floor floor, bool isCompleted) {
  info = std::move(floor);
  isComplete = isCompleted;
  // The codes around the bracketed word colour it green and then end the colour, so the floor's
  // name keeps its own.
  title->SetText(isComplete ? info->name + " - [00ff00][" + Locale::Get("UI_D08_12") + "][-]" : info->name);
  ap->SetText("x" + std::to_string(info->stamina()));
  stageWidget->SetStarSprite(info->difficulty);
  canGet->SetActive(info->willFloorDropTutor);
  icon->ShowCharacter(info->floorIconId);
}

// With a full inventory the floor is not started; the view's virtual dialog opens instead.
void MainLineItem::OnClick() {
  if (UserInventoryLogic::GetInstance()->TutorInventoryIsFull(0))
    view->OpenTutorIsFullDialog();
  else
    StageEntry::PlayMainLine(info);
}

// ---- The layout

void MainLineStageView::Init() {
  // The base goes first because the button, label and layout used below are its members. InitList
  // is virtual, so a derived list supplies its own rows from here.
  AdventureExploreView::Init();
  Object()->GetComponent<engine::TouchArea>()->SetEnabled(true);
  _refreshBtn->SetActive(false);
  _timeLBL->Object()->SetActive(false);
  _layout.Folder("REWARD_PROGRESS")->SetLocalPosition({0, -25, 0});
  InitList();
}

// Also puts the shared area number back to 0, so a newly built list starts at the first area.
void MainLineStageView::InitList() {
  Ref<MainLineItem> row = _layout.Folder("STAGE")->AddComponent<MainLineItem>();
  _PrepareRow(row, "BTN_BLUE", "BTN_YELLOW");
  row->title = _layout.Label("STAGE_TXT_TITLE");
  row->ap = _layout.Label("STAGE_AP_VALUE");
  CV::ShortcutExtensions::AddOutline(row->title, CV::ShortcutExtensions::ToColor("295389"));
  row->Object()->Find("KO_PANEL")->SetActive(false);
  _MakeList(row, 660, 40);  // above the reward panel
  *_areaNum = 0;
}

void MainLineStageView::_PrepareRow(Ref<MainLineItem> row, const std::string& button,
                                    const std::string& otherButton) {
  const Thing pattern = row->Object();
  // The layout places these parts for its first row, so each moves by RowShift to sit relative to
  // the row's own origin.
  for (SceneObject* part : pattern->Children()) part->SetLocalPosition(part->LocalPosition() + RowShift);
  row->view = this;
  row->stageWidget = StageWidget::AddTo(pattern);
  row->canGet = pattern->Find("IMG_CANGET");
  pattern->Find("IMG_OFFICIAL_FRONT")->SetActive(false);
  pattern->Find(otherButton)->SetActive(false);
  // Both kinds of button end up under one name. The handler is bound through a virtual method, so
  // a derived row's OnClick is the one that runs.
  pattern->Find(button)->SetName("BUTTON");
  pattern->Find("BUTTON")->GetComponent<engine::Button>()->onClick.Add(
      engine::Action<>(row, &MainLineItem::OnClick));
}

void MainLineStageView::_MakeList(Ref<MainLineItem> row, int height, float y) {
  // The list starts empty and is filled by Reset.
  _listPrefab = SimpleListPrefab::CreatePrefab(640, height, row, Floors(), this, true, 10);
  _listPrefab->Object()->SetParent(_questList, SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition({0, y, 0});
  // The list is as wide as the screen, and its bar stands astride its edge.
  const Ref<engine::ScrollBar> bar = _listPrefab->scrollBar;
  // Moves the bar left by half its track: a track 20 wide moves it by 10.
  bar->Object()->SetLocalPosition(bar->Object()->LocalPosition() -
                                  engine::Vector3(static_cast<float>(bar->track->Width()) / 2, 0));
}

// ---- Each visit

void MainLineStageView::Reset(const CV::ViewOptions& options) {
  _zoneType = Game::ZoneType::MainLine;
  AdventureExploreView::Reset(options);
  const StateOptions& running = CV::GameStateController::GetInstance()->currentState()->stateOptions;
  int32_t worldId = running.Get("WORLD_ID", GameEnterLogic::GetInstance()->currentWorldId());
  // Stores the new world and compares it with the old one in one step. Another world starts at
  // area 0, while the same world keeps its area.
  if (std::exchange(*_world_id, worldId) != worldId) *_areaNum = 0;
  _zoneInfo = UserStageLogic::GetInstance()->GetZoneWithZoneId(_zoneID);
  if (!_zoneInfo || _zoneInfo->type != Game::ZoneType::MainLine) {
    // Clearing the zone makes OnEnter show the not-found dialog, makes the arrows do nothing and
    // keeps OnLeave from saving.
    _zoneInfo = nullptr;
    _listPrefab->RefreshListWithData(Floors(), true);
    return;
  }

  // Must be read before _maxStarNum changes on the next line, as the old value is the default when
  // nothing is stored.
  int32_t saved = CV::PlayerPrefsWrapper::GetInt(DifficultyKey(*_zoneInfo), _maxStarNum);
  _maxStarNum = GetLargestStarNum(_zoneInfo->GetFloors(), _Completed());
  // A stored difficulty counts only between the zone's lowest and the highest now allowed. With
  // floors of 1, 2 and 3 and only 1 completed, the limit is 2, so a stored 1 is kept and a stored
  // 3 is not. A _starNum of -1 means none was chosen yet, and it takes the limit.
  if (saved != -1 && saved >= GetSmallestStarNum(_zoneInfo->GetFloors()) && saved <= _maxStarNum)
    _starNum = saved;
  else if (_starNum == -1)
    _starNum = _maxStarNum;

  _minAreaNum = GetMinAreaNum();
  _maxAreaNum = GetMaxAreaNum();
  if (*_areaNum >= _maxAreaNum) *_areaNum = 0;
  _ShowArrows();
  _RefreshList(true);
}

void MainLineStageView::OnEnter() {
  if (_zoneInfo) return CV::ViewController::GetInstance()->UpdateBackgroundUseWorldBG(*_world_id, false);
  StageEntry::ShowNotFound({this, [this] { OnBackButtonEvent(); }});
}

void MainLineStageView::OnFocusIn() {
  _SetTitle(Locale::Get("UI_D08_13"));
}

void MainLineStageView::OnLeave() {
  // Stops a step between areas that is still waiting, so that it does not refill the list after
  // the view is left.
  if (_stepping) _stepping->Stop();
  AdventureExploreView::OnLeave();
  if (_zoneInfo) CV::PlayerPrefsWrapper::SetInt(DifficultyKey(*_zoneInfo), _starNum);
}

// Calls the virtual ItemClearUp, so derived rows also return the icons they added.
void MainLineStageView::Cleanup() {
  for (const Ref<MainLineItem>& row : Object()->GetComponentsBelow<MainLineItem>(true)) row->ItemClearUp();
}

Routine MainLineStageView::OnTransitionIn() {
  // Not awaited, so the list fades while the base's transition runs.
  Motion::Fade(_questList, 0, 1, transitionDuration);
  co_await AdventureExploreView::OnTransitionIn();
}

Routine MainLineStageView::OnTransitionOut() {
  Motion::FadeTo(_questList, 0, transitionDuration);
  co_await AdventureExploreView::OnTransitionOut();
}

// ---- Which floors

const MainLineStageView::Ids& MainLineStageView::_Completed() const {
  // Needs a non-null _zoneInfo.
  return LocalPlayer::Profile().gameProgress.GetCompletedMainLineFloorWithZoneId(_zoneInfo->id);
}

// For difficulties 1, 1, 2 and 3 with both 1s completed, the first loop gives 3 and the second
// lowers it to 2. Floors of negative difficulty never lower it, and an empty list gives 0.
int32_t MainLineStageView::GetLargestStarNum(const Floors& list, const Ids& completed) {
  int32_t largest = 0;
  for (const Floor& floor : list) largest = std::max(largest, floor->difficulty);
  for (const Floor& floor : list)
    if (floor->difficulty >= 0 && !IsAmong(*floor, completed)) largest = std::min(largest, floor->difficulty);
  return largest;
}

// An empty list gives 99.
int32_t MainLineStageView::GetSmallestStarNum(const Floors& list) {
  int32_t smallest = 99;
  for (const Floor& floor : list) smallest = std::min(smallest, floor->difficulty);
  return smallest;
}

// Floors number their areas from 1, so areas 1 to 3 give 2. Without floors the result is 0.
int32_t MainLineStageView::GetMaxAreaNum() const {
  int32_t area = 1;
  for (const Floor& floor : _zoneInfo->GetFloors()) area = std::max(area, floor->areaID);
  return area - 1;
}

// Areas 2 to 4 give 1. The search starts at 16, so the result is at most 15, and the last step
// keeps it from going below 0.
int32_t MainLineStageView::GetMinAreaNum() const {
  int32_t area = 16;
  for (const Floor& floor : _zoneInfo->GetFloors()) area = std::min(area, floor->areaID);
  return std::max(area - 1, 0);
}

// Filters its own copy of the list, so the caller's stays whole.
MainLineStageView::Floors MainLineStageView::GetFloorListWithDifficulty(Floors list, int32_t difficulty) {
  std::erase_if(list, [&](const Floor& floor) { return floor->difficulty != difficulty; });
  return list;
}

// Counts only ids that are in the list, as completed also holds floors of the zone's other areas
// and difficulties.
int32_t MainLineStageView::GetProgressInCurrentLv(const Floors& list, const Ids& completed) {
  return static_cast<int32_t>(
      std::ranges::count_if(list, [&](const Floor& floor) { return IsAmong(*floor, completed); }));
}

// Depends on the order of the list: with 1 completed and 2 and 3 open, it keeps 1 and 2.
// Everything after the first open floor goes, and a fully completed list stays whole.
MainLineStageView::Floors MainLineStageView::GetDisplayFloorInSingleLv(Floors list, const Ids& completed) {
  auto open = std::ranges::find_if(list, [&](const Floor& floor) { return !IsAmong(*floor, completed); });
  if (open != list.end()) list.erase(open + 1, list.end());
  return list;
}

void MainLineStageView::_RefreshList(bool fade) {
  _SetStarSprite(_starNum);
  // GetFloors takes areas counted from 1, hence the added one.
  Floors shown = GetFloorListWithDifficulty(_zoneInfo->GetFloors(*_world_id, *_areaNum + 1), _starNum);
  _totalNumFloor = static_cast<int32_t>(shown.size());
  _finishedNum = GetProgressInCurrentLv(shown, _Completed());
  std::ranges::reverse(shown);
  _listPrefab->RefreshListWithData(shown, true);
  // Uses the two counts set above. With no floors, 0 of 0 counts as done.
  _ShowProgress(_finishedNum >= _totalNumFloor);
  if (fade) Motion::Fade(_questList, 0, 1, transitionDuration);
}

// ---- The areas

void MainLineStageView::OnClickButton(Thing button) {
  if (_isAnimatingEnd && _zoneInfo && (button == _upBtn || button == _downBtn))
    _ChangeStarNum(button == _upBtn);
}

// Hiding an arrow at either end keeps the area in range, as _ChangeStarNum does not check it. With
// areas 0 to 2, area 0 shows only the up button, 1 both and 2 only the down button.
void MainLineStageView::_ShowArrows() const {
  _upBtn->SetActive(*_areaNum < _maxAreaNum);
  _downBtn->SetActive(*_areaNum > _minAreaNum);
}

// Steps the area by one, not the difficulty. The routine is kept so that OnLeave can stop it.
void MainLineStageView::_ChangeStarNum(bool isIncrease) {
  *_areaNum += isIncrease ? 1 : -1;
  _ShowArrows();
  _stepping = StartRoutine(_StageRefreshAnim());
}

Routine MainLineStageView::_StageRefreshAnim() {
  _AnimationStart();
  Motion::Fade(_questList, 1, 0, 0.3f);
  // Waits longer than the 0.3 second fade, so the rows change while the list is invisible. Arrow
  // taps are ignored for the whole second that both waits take.
  co_await engine::Seconds(0.5);
  _RefreshList(false);
  Motion::Fade(_questList, 0, 1, 0.3f);
  co_await engine::Seconds(0.5);
  _AnimationEnd();
}

void MainLineStageView::OpenTutorIsFullDialog() {
  WidgetDialogs.TellInventoryIsFull();
}
