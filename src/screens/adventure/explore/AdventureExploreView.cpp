/*
 * Lists the floors of a zone and lets the player pick one, choose a difficulty and trade the
 * floors for new ones. Init builds the layout once and copies a pattern into a fixed number of
 * rows. A visit starts in Reset, which reads the zone from the running state, fills stageList and
 * draws it; row and list share one index, which a tap is turned back into. A refresh asks first,
 * then lets the stage logic fetch the floors, and swaps the data while the rows are out of sight.
 * Dungeons leave Reset early, as the corridor derived from this class has a list of its own.
 */
#include "screens/adventure/explore/AdventureExploreView.h"

#include <numeric>

#include "app/GameControl.h"
#include "app/SystemControl.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/ZoneInfo.h"
#include "engine/scene/Time.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/storage/PlayerPrefsWrapper.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/StageEntry.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using CV::ViewController;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Vector3;
using engine::Widget;
using Game::ZoneType;
using Animate = CV::TransitionShortcutExtensions;
using ButtonType = DialogButton::ButtonType;
using StageWidget = AdventureExploreView::StageWidget;

DESCRIBE(AdventureExploreView, BaseView)
DESCRIBE(StageWidget, engine::Component, {"stageDiffA", &StageWidget::stageDiffA},
         {"stageDiffB", &StageWidget::stageDiffB}, {"stageDiffStar", &StageWidget::stageDiffStar},
         {"starPos", &StageWidget::starPos})

namespace {

constexpr Vector3 SecondDigit{18, 0, 0}, StarAfterTwoDigits{15, 0, 0};
constexpr int32_t LowestDifficulty = 1;
// Row buttons are called "BUTTON1", "BUTTON2" and so on. _BuildRows gives the names, _ShowRow
// looks them up and OnClickButton reads the row from them, so the three must agree.
constexpr std::string_view FloorButton = "BUTTON";

// Some layers have no text key here because their text depends on the state: _ShowProgress writes
// REWARD_PROGRESS_TITLE, and _UpdateTimerText writes REWARD_REFRESH_BTN_REFRESH.
constexpr AdventureLayout::Style ExploreStyles[] = {
    {"STAGE_DIFFICULT_LBL_DIFFICULT", "UI_D07_S1", "512209", "fff650", "ffc600"},
    {"STAGE_AP_LBL_AP", "UI_D07_S8", "252525"},
    {"STAGE_AP_VALUE", nullptr, "252525"},
    {"STAGE_REWARD_LBL", "UI_D07_S17", "252525"},
    {"STAGE_REWARD_NUM", nullptr, "252525"},
    {"FLOOR_NUM_VALUE", nullptr, "000000"},
    {.layer = "DUNGEON_TITLE", .key = "UI_D07_S20", .outline = "333366"},
    {.layer = "DUNGEON_REWARD_LBL", .key = "UI_D07_S19", .outline = "663333", .tint = "ffff66"},
    {.layer = "DUNGEON_TXT_BONUS", .key = "UI_D07_S23", .tint = "336699"},
    {"DUNGEON_FIRST_VALUE", nullptr, "000000"},
    {"DUNGEON_SECOND_VALUE", nullptr, "000000"},
    {"DUNGEON_THIRD_VALUE", nullptr, "000000"},
    {"DUNGEON_FORTH_VALUE", nullptr, "000000"},
    {.layer = "DUNGEON_FINAL", .outline = "663333", .tint = "ffff66"},
    {"DUNGEON_FINAL_VALUE", nullptr, "000000"},
    {"DUNGEONITEM_TXT_TITLE", nullptr, "663300"},
    {"DUNGEONITEM_AP_LBL_AP", "UI_D07_S8", "663300", "ffff66", "ffcc00"},
    {"DUNGEONITEM_AP_VALUE", nullptr, "000000"},
    {"DUNGEONITEM_REWARD_AMOUNT", nullptr, "000000"},
    {"DUNGEONITEM_SKIP_NUMBER", nullptr, "000000"},
    {"TOP_BTN_REFRESH", "UI_D07_S3", "244c7b", "ffffff", "c7e1ea"},
    {"REWARD_TITLE", "UI_D08_7", "333366"},
    {.layer = "REWARD_DIFFICULTY_TITLE", .key = "UI_D08_8", .outline = "663333", .tint = "ffff66"},
    {.layer = "REWARD_DIFFICULTY_LBL", .key = "UI_D08_9", .outline = "663333", .tint = "ffff66"},
    {"REWARD_PROGRESS_TITLE", nullptr, "663333", "fff650", "ffc600", "ffff66"},
    {.layer = "REWARD_PROGRESS_NUM", .outline = "663333", .tint = "ffff66"},
    {"REWARD_REFRESH_BTN_REFRESH", nullptr, "663333", "fff650", "ffc600", "ffff66"},
    {"REWARD_REFRESH_TIME", nullptr, "663333", "fff650", "ffc600", "ffff66"},
};

// A zone type that is not listed, such as MainLine, keeps the title that was set last.
constexpr std::pair<ZoneType, const char*> Titles[] = {{ZoneType::Normal, "UI_D07_S6"},
                                                       {ZoneType::Event, "UI_D07_S7"},
                                                       {ZoneType::Other, "UI_D07_S15"},
                                                       {ZoneType::Boss, "UI_D07_S16"},
                                                       {ZoneType::Daily, "UI_D07_S25"}};

// The reference points into the running state, so read or copy what is needed before another state
// is run.
const StateOptions& RunningOptions() {
  return CV::GameStateController::GetInstance()->currentState()->stateOptions;
}

}  // namespace

// ---- A difficulty

Ref<StageWidget> StageWidget::AddTo(const Thing& object, const char* folder) {
  // The folder must hold a child for each digit, named by its value, and one called "STAR". Every
  // digit gets a twin 18 units to the right, so that a number can have two places.
  Ref<StageWidget> widget = object->AddComponent<StageWidget>();
  const Thing digits = object->Find(folder);
  for (size_t digit = 0; digit < widget->stageDiffA.size(); ++digit) {
    const Thing first = widget->stageDiffA[digit] = digits->Find(std::to_string(digit));
    widget->stageDiffB[digit] = first->Copy(digits);
    widget->stageDiffB[digit]->SetLocalPosition(first->LocalPosition() + SecondDigit);
  }
  widget->stageDiffStar = digits->Find("STAR");
  // SetStarSprite moves the star, so its first place is kept here; shifting it from where it
  // stands would add up over calls.
  widget->starPos = widget->stageDiffStar->LocalPosition();
  return widget;
}

// 7 lights the first 7 and leaves the star in place. 42 lights the first 4 and the second 2 and
// moves the star 15 units to the right. 120 is shown as 99, and a negative number as 0.
void StageWidget::SetStarSprite(int32_t difficulty) {
  const auto number = static_cast<size_t>(std::clamp(difficulty, 0, 99));
  const bool hasTwo = number >= 10;
  for (size_t digit = 0; digit < stageDiffA.size(); ++digit) {
    stageDiffA[digit]->SetActive(digit == (hasTwo ? number / 10 : number));
    stageDiffB[digit]->SetActive(hasTwo && digit == number % 10);
  }
  stageDiffStar->SetLocalPosition(hasTwo ? starPos + StarAfterTwoDigits : starPos);
}

// ---- The layout

void AdventureExploreView::Init() {
  headerComponent = titleBarComponent = CV::ViewComponentState::Top;
  footerComponent = CV::ViewComponentState::Show;
  bannerComponent = CV::ViewComponentState::Hide;
  footerOptions.showButton = false;
  Object()->GetComponent<engine::TouchArea>()->SetEnabled(false);

  _layout.Build("UI_D07",
                {"STAGE", "STAGE_DIFFICULT", "STAGE_AP", "TOP", "REWARD", "REWARD_DIFFICULTY",
                 "REWARD_PROGRESS", "REWARD_REFRESH", "STAGE_REWARD", "FLOOR_NUM", "DUNGEON", "DUNGEONITEM",
                 "DUNGEONITEM_AP", "DUNGEONITEM_DIFFICULT", "DUNGEONITEM_SKIP", "QUEST_LIST"},
                Object());
  _layout.Dress(ExploreStyles);
  _SetTitle(Locale::Get("AdventureExplore"));
  // DUNGEONITEM is switched off before it joins the row pattern, so the rows start with that part
  // hidden.
  for (const char* folder : {"TOP", "STAGE_REWARD", "FLOOR_NUM", "DUNGEON", "DUNGEONITEM"})
    _layout.Folder(folder)->SetActive(false);
  for (const char* layer : {"BTNR_LEAVE", "STAGE_IMG_DIM", "TXT_EVENTBONUS"})
    _layout.Layer(layer)->SetActive(false);

  _questList = _layout.Folder("QUEST_LIST");
  _rewardPanel = _layout.Folder("REWARD");
  _upBtn = _layout.Layer("REWARD_DIFFICULTY_BTN_RIGHT");
  _downBtn = _layout.Layer("REWARD_DIFFICULTY_BTN_LEFT");
  _refreshBtn = _layout.Layer("REWARD_REFRESH_BTN_REFRESH");
  _timeLBL = _layout.Label("REWARD_REFRESH_TIME");
  _chosenDifficulty = StageWidget::AddTo(_rewardPanel, "DIFFICULTY");
  // Rows are copies, so the pattern must be complete before _BuildRows runs. It is hidden only
  // after that.
  _PrepareRowPattern();
  _BuildRows();
  _layout.Folder("STAGE")->SetActive(false);
}

// Gathers in the STAGE folder what a row may need. The KO mark moves into a panel of its own,
// which is why _ShowRow finds it under "KO_PANEL/IMG_KO".
void AdventureExploreView::_PrepareRowPattern() {
  const Thing pattern = _layout.Folder("STAGE"), dungeonPart = _layout.Folder("DUNGEONITEM");
  dungeonPart->SetParent(pattern);
  dungeonPart->SetLocalPosition({10, 0, 0});
  const Thing koPanel = PsdUITools::CreateUIGameObject("KO_PANEL");
  koPanel->SetParent(pattern);
  _layout.Layer("STAGE_IMG_KO")->SetParent(koPanel);
  _layout.Sprite("STAGE_IMG_KO")->SetDepth(_layout.Label("STAGE_DIFFICULT_LBL_DIFFICULT")->Depth() + 100);

  // The placeholder in the artwork gives the size and depth of the character icons. The marks that
  // lie over an icon are set 1 or 2 steps above that depth.
  const PsdUIRectInfo& iconPlace = _layout.Rect("STAGE_REF_ICON");
  icon_depth = iconPlace.depth;
  icon_size = static_cast<int>(iconPlace.width());
  _layout.Sprite("STAGE_IMG_CANGET")->SetDepth(icon_depth + 1);
  _layout.Sprite("STAGE_IMG_OFFICIAL_FRONT")->SetDepth(icon_depth + 2);
  _layout.Sprite("STAGE_DIFFICULT_STAR")->SetDepth(icon_depth + 2);
}

void AdventureExploreView::_BuildRows() {
  // The distance between rows comes from the artwork: with REF_STAGE at y 100 and the button of
  // the pattern at y 250 the step is -150.
  _rowStep = _layout.Place("REF_STAGE").y - _layout.Layer("STAGE_BTN_BLUE")->LocalPosition().y;
  for (size_t i = 0; i < _STAGENUMMAX; ++i) {
    const std::string number = std::to_string(i + 1);
    const Thing row = stage.emplace_back(_layout.Folder("STAGE")->Copy(_questList));
    row->SetName("STAGE" + number);
    row->SetLocalPosition(_RowPlace(i));
    row->Find("BTN_BLUE")->SetName(std::string(FloorButton) + number);
    // A row uses one button only. Official floors get the yellow look as a sprite in _ShowRow.
    row->Find("BTN_YELLOW")->SetActive(false);
    stageWidget[i] = StageWidget::AddTo(row);
    cardIconDiamond[i] = _AddCharacterIcon(row, _layout.Rect("STAGE_REF_ICON").GetPos(0));
  }
}

// Strips an icon from the manager down to the portrait, without tier or element. icon_size and
// icon_depth must be set by then, so _PrepareRowPattern has to come first.
Ref<CardIconDiamond> AdventureExploreView::_AddCharacterIcon(const Thing& row, Vector3 place) const {
  Ref<CardIconDiamond> icon = CardIconDiamondManager::GetInstance()->Get();
  icon->Object()->SetParent(row, SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition(place);
  icon->ShowTierRare(false);
  icon->ShowElement(Game::Element::None);
  icon->SetIconSize(static_cast<float>(icon_size));
  icon->SetDepth(icon_depth);
  return icon;
}

void AdventureExploreView::_SetTitle(const std::string& title) {
  // Replaces the whole options object, so fields other than the title fall back to their defaults.
  titleBarOptions = {.title = title};
  _layout.SetHeading(title);
}

// ---- Each visit

void AdventureExploreView::Reset(const CV::ViewOptions&) {
  is_tutorial = false;
  // A value that no countdown has makes the first _UpdateTimerText draw even when the time left is
  // 0.
  _RefreshTime = -1;
  // OnLeave may have stopped a refresh before it came to its own _AnimationEnd.
  _AnimationEnd();
  for (size_t i = 0; i < stage.size(); ++i) {
    stage[i]->SetLocalPosition(_RowPlace(i));
    // Rows wait unseen in their places until TransitionIn slides them in.
    stage[i]->GetComponent<Widget>()->SetAlpha(0);
  }
  const StateOptions& options = RunningOptions();
  // A key that the state doesn't carry leaves the type or zone of the previous visit in force.
  _zoneType = options.Get("ZONE_TYPE", _zoneType);
  _zoneID = options.Get("ZONE_ID", _zoneID);
  // A dungeon gets neither the reward icon nor stageList from here, and _zoneInfo keeps its old
  // value.
  if (_zoneType == ZoneType::Dungeon) return;

  // The icon is on loan until OnLeave. The test keeps a second Reset without a leave in between
  // from borrowing another.
  if (!_rewardIcon) _rewardIcon = RewardIconManager::GetInstance()->Get();
  _rewardIcon->Object()->SetParent(_rewardPanel, SceneObject::Keep::Local);
  _rewardIcon->Object()->SetLocalPosition(_layout.Place("REWARD_REF_ICON"));
  // Scale 1 stands for a width of 100, so a place 80 wide gives 0.8.
  _rewardIcon->SetScale(_layout.Rect("REWARD_REF_ICON").width() / 100);
  _rewardIcon->SetDepth(_layout.Sprite("REWARD_DIFFICULTY_BG_1")->Depth() + 1);
  if (_zoneType == ZoneType::MainLine || _zoneType == ZoneType::Hell || _zoneType == ZoneType::Daily) return;

  // Only a first wish: _ListDifficulties fits it to what the zone offers.
  _currentDiff = CV::PlayerPrefsWrapper::GetInt(_DifficultyKey(), LocalPlayer::Profile().maxPvpDifficulty);
  if (options.Get<bool>("IS_TUTORIAL")) {
    _SetTutorial();
  } else {
    // _SetData has already started the way back. Going on would reach _UpdateFinishLBL, which
    // needs a zone.
    if (!_SetData()) return;
    _UpdateFinishLBL();
  }
  _UpdateStage();
  _UpdateTimerText();
  _ShowDifficulty();
  _refreshBtn->SetActive(true);
  _rewardPanel->SetActive(!is_tutorial);
  _layout.Layer("TXT_EVENTBONUS")->SetActive(_zoneInfo && _zoneInfo->HasEventBonus());
}

// Stands in for _SetData with one made-up floor and no zone. Without a zone the countdown reads 0
// and the difficulties come from the profile; floor taps wait for tutorial_touche_enable.
void AdventureExploreView::_SetTutorial() {
  constexpr int32_t Owl = 4000;
  is_tutorial = true;
  tutorial_touche_enable = false;
  _zoneInfo = nullptr;
  _ListDifficulties();
  stageList = {
      {.floorID = 1, .iconID = Owl, .numStar = 1, .title = Locale::Get("UI_Y02_1"), .isOfficial = true}};
}

// Loads the zone and its floors into stageList. On false the screen is already being left by the
// back route, and the caller must stop.
bool AdventureExploreView::_SetData() {
  stageList.clear();
  _zoneInfo = UserStageLogic::GetInstance()->GetZoneWithZoneId(_zoneID);
  if (!_zoneInfo) {
    OnBackButtonEvent();
    return false;
  }
  _ListDifficulties();
  // The values are matched to the fields of StageInfo by position, so a change of order there has
  // to be repeated here.
  for (const auto& floor : _zoneInfo->GetFloors())
    stageList.push_back({floor->id, floor->floorIconId, floor->difficulty, floor->stamina(), floor->name,
                         floor->floorType == Game::BattleType::PVE, floor->isCleared,
                         floor->willFloorDropTutor});
  // Both counts feed the progress text: 3 cleared floors out of 8 read "3/8".
  _totalNumFloor = static_cast<int32_t>(stageList.size());
  _finishedNum = static_cast<int32_t>(std::ranges::count_if(stageList, &StageInfo::isClear));
  return true;
}

// Fills _diffList and moves _currentDiff onto one of its entries. Without a list from the zone it
// counts up from 1: a profile maximum of 4 gives 1, 2, 3, 4, and a maximum of 0 still gives 1. A
// list from the zone is cut to difficultyCount(), which has to be at least 1, because front() and
// back() are read next.
void AdventureExploreView::_ListDifficulties() {
  _diffList = _zoneInfo ? _zoneInfo->difficulties() : std::vector<int32_t>();
  if (_diffList.empty()) {
    _diffList.resize(
        static_cast<size_t>(std::max(LocalPlayer::Profile().maxPvpDifficulty, LowestDifficulty)));
    std::iota(_diffList.begin(), _diffList.end(), LowestDifficulty);
  } else {
    _diffList.resize(static_cast<size_t>(_zoneInfo->difficultyCount()));
  }
  // With 2, 4, 6 on offer, 1 becomes 2 and 4 stays. 3 is not in the list and becomes 6, the last
  // entry rather than the nearest.
  _currentDiff = std::max(_currentDiff, _diffList.front());
  if (std::ranges::find(_diffList, _currentDiff) == _diffList.end()) _currentDiff = _diffList.back();
}

void AdventureExploreView::OnFocusIn() {
  // The basic tutorial has its own title, whatever the type of the zone.
  if (TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Basic))
    return _SetTitle(Locale::Get("UI_Y02_1"));
  for (const auto& [type, key] : Titles)
    if (type == _zoneType) _SetTitle(Locale::Get(key));
}

void AdventureExploreView::OnLeave() {
  // A refresh still under way would go on moving rows and loading floors after the screen is gone.
  if (_refreshing) _refreshing->Stop();
  CV::PlayerPrefsWrapper::SetInt(_DifficultyKey(), _currentDiff);
  // The icon goes back to a shared manager, and _ShowProgress may have greyed it, so it is made
  // white for the next borrower. Emptying the member lets the next Reset borrow again.
  if (const Ref<RewardIcon> icon = std::exchange(_rewardIcon, {})) {
    icon->SetColor(engine::Color::White);
    RewardIconManager::GetInstance()->Return(icon);
  }
}

// ---- What is shown

void AdventureExploreView::_UpdateStage() {
  for (size_t i = 0; i < _STAGENUMMAX; ++i) {
    stage[i]->SetActive(i < stageList.size());
    if (i < stageList.size()) _ShowRow(i, stageList[i]);
  }
  // Comes after the rows have their new icons, when pictures of replaced floors may no longer be
  // in use.
  CV::ResourceManager::GetInstance()->UnloadUnusedResources();
}

void AdventureExploreView::_ShowRow(size_t row, const StageInfo& floor) {
  const Thing& object = stage[row];
  const auto title = object->Find("TXT_TITLE")->GetComponent<engine::Label>();
  title->SetText(floor.title);
  CV::ShortcutExtensions::AddOutline(title,
                                     CV::ShortcutExtensions::ToColor(floor.isOfficial ? "6c4206" : "295389"));
  object->Find("AP/VALUE")->GetComponent<engine::Label>()->SetText("x" + std::to_string(floor.stamina));
  const Thing koMark = object->Find("KO_PANEL/IMG_KO");
  koMark->SetActive(floor.isClear);
  object->Find("IMG_OFFICIAL_FRONT")->SetActive(floor.isOfficial);
  object->Find("IMG_CANGET")->SetActive(floor.willDrop);
  stageWidget[row]->SetStarSprite(floor.numStar);
  cardIconDiamond[row]->ShowCharacter(floor.iconID);

  // Names count from 1: row 0 holds "BUTTON1".
  const Thing button = object->Find(std::string(FloorButton) + std::to_string(row + 1));
  button->GetComponent<engine::Button>()->SetSprite(engine::Button::State::Normal,
                                                    floor.isOfficial ? "STAGE_BTN_YELLOW" : "STAGE_BTN_BLUE");
  // Cleared floors take no touch; OnClickButton checks the same flag once more.
  button->GetComponent<engine::TouchArea>()->SetEnabled(!floor.isClear);

  // Cleared rows turn grey except in daily zones, and the KO mark keeps its colour. Each part
  // keeps its own alpha, because the rows may be transparent at this moment, waiting to slide in.
  const engine::Color tint = floor.isClear && _zoneType != ZoneType::Daily ? Grey : engine::Color::White;
  for (const Ref<Widget>& part : object->GetComponentsBelow<Widget>(true))
    if (part->Object() != koMark) part->SetColor(tint.WithAlpha(part->Alpha()));
}

void AdventureExploreView::_UpdateFinishLBL() {
  _ShowProgress(_zoneInfo->isRewardClaimed);
}

// Needs both a zone and the borrowed icon. A zone may have no reward for completion; the icon is
// then hidden but the progress is still written.
void AdventureExploreView::_ShowProgress(bool isDone) {
  const std::shared_ptr<Content>& reward = _zoneInfo->rewardWhenAllCompleted;
  _rewardIcon->Object()->SetActive(reward != nullptr);
  if (reward) _rewardIcon->SetReward(reward);
  _rewardIcon->SetColor(isDone ? Grey : engine::Color::White);
  if (isDone) _rewardIcon->ShowEffect(false);
  _layout.Label("REWARD_PROGRESS_TITLE")
      ->SetText(isDone ? Locale::Get("UI_D07_S13") : Locale::Get("UI_D07_S12", "@NUM", ""));
  _layout.Label("REWARD_PROGRESS_NUM")
      ->SetText(isDone ? "" : std::to_string(_finishedNum) + "/" + std::to_string(_totalNumFloor));
}

// An arrow disappears at its end of the list, so with a single difficulty neither is shown.
void AdventureExploreView::_ShowDifficulty() {
  _upBtn->SetActive(_currentDiff < _diffList.back());
  _downBtn->SetActive(_currentDiff > _diffList.front());
  _SetStarSprite(_currentDiff);
}

void AdventureExploreView::OnUpdate() {
  _prevSec += engine::Time::Delta();
  if (_prevSec < 1) return;
  // Taking off 1 instead of setting 0 keeps the rest: 1.02 leaves 0.02, and the ticks don't drift
  // behind the clock.
  _prevSec -= 1;
  _UpdateTimerText();
}

void AdventureExploreView::_UpdateTimerText() {
  const int32_t seconds = _zoneInfo ? _zoneInfo->GetRefreshCountDown() : 0;
  // Stores the new time and compares the old one. The step from 1 to 0 is still drawn, which hides
  // the clock and changes the button text; from 0 to 0 there is nothing to do.
  if (std::exchange(_RefreshTime, seconds) == 0 && seconds == 0) return;
  _timeLBL->Object()->SetActive(seconds > 0);
  // 125 seconds read "2:05".
  _timeLBL->SetText(std::to_string(seconds / 60) + ":" + ZeroPadded(seconds % 60, 2));
  _layout.Label("REWARD_REFRESH_BTN_REFRESH")->SetText(Locale::Get(seconds > 0 ? "UI_D07_S3" : "UI_D07_S2"));
  // The question named a price that is no longer asked.
  if (seconds == 0 && _refreshDialog) std::exchange(_refreshDialog, nullptr)->Hide();
}

// ---- Taps

void AdventureExploreView::OnClickButton(Thing button) {
  if (!_isAnimatingEnd) return;
  const std::string& name = button->Name();
  if (name == "BTN_RIGHT" || name == "BTN_LEFT") return _ChangeStarNum(name == "BTN_RIGHT");
  if (name == "BTN_REFRESH") return _AskForRefresh();
  if (!name.starts_with(FloorButton) || (is_tutorial && !tutorial_touche_enable)) return;
  // Reads one character: "BUTTON3" gives row 2. This holds for up to nine rows, since "BUTTON10"
  // would give row 0. A character below '1' wraps to a huge number and fails the range check that
  // follows.
  const auto row = static_cast<size_t>(name[FloorButton.size()] - '1');
  if (row < stageList.size() && !stageList[row].isClear) _SelectFloor(stageList[row].floorID);
}

// Goes back to the world and takes along the zone keys that the state has. They are copied before
// RunState replaces the state they are read from.
bool AdventureExploreView::OnBackButtonEvent() {
  StateOptions options{{AdventureMainState::BACK_WORLD_VIEW, "WorldMainView"}};
  for (const char* key : {"ZONE_TYPE", "ZONE_ID"})
    if (RunningOptions().IsKeyExist(key)) options.Set(key, RunningOptions()[key]);
  CV::GameStateController* states = CV::GameStateController::GetInstance();
  states->removeLastStateHistory();
  states->RunState(IGameState::State::AdventureMainState, options, false);
  return true;
}

// Moves one entry along the list, not one number: from 4 in 2, 4, 6 up leads to 6, and a further
// step is ignored. The floors on show stay as they are, as the choice is used by the next refresh.
void AdventureExploreView::_ChangeStarNum(bool isIncrease) {
  const auto step = std::ranges::find(_diffList, _currentDiff) - _diffList.begin() + (isIncrease ? 1 : -1);
  if (step >= 0 && step < std::ssize(_diffList)) _currentDiff = _diffList[static_cast<size_t>(step)];
  _ShowDifficulty();
}

// In the tutorial the floor ID plays no part and the support card is chosen at once. With
// multiplayer enabled a popup opens for the floor; otherwise the floor goes straight to the team
// screen, and an ID that the zone doesn't know does nothing.
void AdventureExploreView::_SelectFloor(int32_t floorId) {
  if (is_tutorial) {
    // The variable gives the option the type Action; passed directly, it would be a plain function
    // pointer.
    const engine::Action<std::shared_ptr<HelperCardItem>> onChosen = &StageEntry::TakeSupportCard;
    ViewController::GetInstance()->SwitchView(
        "HelperListView",
        {{"Flow", AdventureTeamView::Flow::MainLine}, {"TUTORIAL", true}, {"CallBack", onChosen}});
  } else if (SystemControl::GetInstance()->IsMultiplayEnabled()) {
    _ShowFloorPopup(floorId);
  } else if (const std::shared_ptr<FloorInfo> floor = _zoneInfo->GetFloor(floorId)) {
    // The floor is chosen before the switch, so that it is known by the time the team screen
    // opens.
    StageEntry::Choose(floor, "AdventureExploreView");
    ViewController::GetInstance()->SwitchView("AdventureTeamView",
                                              {{"Flow", AdventureTeamView::Flow::Single}});
  }
}

void AdventureExploreView::_ShowFloorPopup(int32_t floorId) {
  ViewController::GetInstance()->PushView("AdventureInfoView", {{"FLOORID", floorId}});
}

// ---- New floors

void AdventureExploreView::_AskForRefresh() {
  Game::FloorRefreshReasonType reason{};
  if (!_zoneInfo) return;
  // This call also fills `reason`, which decides below whether the question names a price.
  if (!UserStageLogic::GetInstance()->CanRefreshFloorsOfZone(_zoneInfo, &reason))
    return GameControl::GetInstance()->DoNotEnoughStaminaAndPurchaseFlow();
  std::string message = Locale::Get("UI_D07_S14");
  if (reason == Game::FloorRefreshReasonType::EnoughStamina)
    message = Locale::Get("UI_D07_S4", "@NUM", _zoneInfo->GetStaminaRequiredToRefresh()) + "\n" + message;
  // The dialog is kept so that _UpdateTimerText can close it when the countdown ends.
  _refreshDialog =
      DialogController::Show("UI_D07_S5", message, "LABEL_CANCEL", ButtonType::BottomCancel, {}, "LABEL_OK",
                             ButtonType::BottomOK, {this, [this](const std::string&) { _StageRefresh(); }});
}

void AdventureExploreView::_StageRefresh() {
  UserStageLogic::GetInstance()->RefreshFloorsOfZone(_zoneInfo, _currentDiff,
                                                     {this, [this] {
                                                        // The answer can arrive when the screen is no longer
                                                        // ready, and then no animation may start. The new
                                                        // floors are not lost, as Reset loads them from the
                                                        // zone on the next visit.
                                                        if (!IsReady()) return;
                                                        _UpdateTimerText();
                                                        _refreshing = StartRoutine(_StageRefreshAnim());
                                                      }});
}

// The old rows leave first and stageList changes while they are transparent, so the player doesn't
// see the texts jump.
engine::Routine AdventureExploreView::_StageRefreshAnim() {
  _AnimationStart();
  co_await TransitionOut();
  // _AnimationEnd is skipped here because the screen is being left; the next Reset makes up for
  // it.
  if (!_SetData()) co_return;
  _UpdateStage();
  _UpdateFinishLBL();
  co_await TransitionIn();
  _AnimationEnd();
}

// ---- Ways in and out

engine::Routine AdventureExploreView::OnTransitionIn() {
  Animate::Fade(_rewardPanel, 0, 1, 0.3f);
  _layout.FadeHeading(0, 1);
  // The base transition finishes before the rows slide in. The way out has the opposite order.
  co_await BaseView::OnTransitionIn();
  co_await TransitionIn();
}

engine::Routine AdventureExploreView::OnTransitionOut() {
  Animate::Fade(_rewardPanel, 1, 0, 0.3f);
  _layout.FadeHeading(1, 0);
  co_await TransitionOut();
  co_await BaseView::OnTransitionOut();
}

engine::Routine AdventureExploreView::TransitionIn() {
  return _SlideRows(true);
}

engine::Routine AdventureExploreView::TransitionOut() {
  return _SlideRows(false);
}

// The way out begins wherever the rows are: the back key may cut another animation short.
engine::Routine AdventureExploreView::_SlideRows(bool in) {
  constexpr Vector3 Aside{200, 0, 0};
  constexpr float Seconds = 0.3f;
  // Two sequences would pull the same rows to different places, so the earlier one ends first.
  if (_slide) _slide->Kill();
  _slide = engine::Sequence::Make(this);
  for (size_t i = 0; i < stage.size(); ++i) {
    const double delay = 0.04 * static_cast<double>(i);
    // Only the way in sets a start place. The way out moves and fades from the present values, so
    // rows caught halfway don't jump.
    if (in) stage[i]->SetLocalPosition(_RowPlace(i) + Aside);
    _slide->Insert(delay, Tween::Move(stage[i], in ? _RowPlace(i) : _RowPlace(i) + Aside, Seconds));
    _slide->Insert(delay,
                   in ? Animate::Fade(stage[i], 0, 1, Seconds) : Animate::FadeTo(stage[i], 0, Seconds));
  }
  _slide->Play();
  // Row i comes to rest after 0.04 * i + 0.3 seconds, so half a second covers rows 0 to 5. More
  // rows or a slower slide need a longer wait.
  co_await engine::Seconds(0.5);
}

// ---- Stamina for diamonds. No button of this screen offers it.

void AdventureExploreView::_ShowPurchaseAPPopup() {
  Game::ShopPurchaseReasonType failType{};
  // Asked before the dialog, so that the player doesn't confirm a purchase that would be refused.
  if (!UserProfileLogic::GetInstance()->CanPurchaseStamina(&failType))
    return _ShowPurchaseAPFailPopup(failType);
  // Captures nothing of the screen, so it works even if the dialog outlives it. Sound and thanks
  // come from the callback of the purchase, not from the tap.
  const auto purchase = [](const std::string&) {
    UserProfileLogic::GetInstance()->PurchaseStamina([] {
      SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3006);
      SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Shop_5, 0.7f);
      DialogController::Show("UI_I01_1", "UI_I01_6");
    });
  };
  DialogController::Show(
      "UI_I01_1",
      Locale::Get("SHOP_AP_MSG", "@DIAMOND", Game::GameSetting::Diamond::diamondRestoreStamina(), "@NUM",
                  LocalPlayer::Profile().maxStamina()),
      "LABEL_CANCEL", ButtonType::BottomCancel, {}, "LABEL_OK", ButtonType::BottomOK, purchase);
}

void AdventureExploreView::_ShowPurchaseAPFailPopup(Game::ShopPurchaseReasonType failType) {
  using enum Game::ShopPurchaseReasonType;
  DialogController::Show("UI_I01_1", failType == LackAsset   ? "SHOP_LACK_DIAMOND"
                                     : failType == MeetLimit ? "UI_Z_07"
                                                             : "");
}
