/*
 * Shows the floors of a dungeon's current level with the counters of the run, and animates the way
 * from level to level. Reset borrows the icons, fetches the zone's record and fills the rows; once
 * the view has entered, a record that still holds the previous floors starts the change of level.
 * A tap on a battle floor leads to the team confirmation, and a skip floor goes through the server
 * into the same change of level. The steps share _dungeonInfo, which is null for a dungeon that is
 * absent or hasn't started, and the signed distance in steps. Taps count only while
 * _isAnimatingEnd is set.
 */
#include "screens/adventure/dungeon/AdventureCorridorView.h"

#include "app/GameControl.h"
#include "app/SystemControl.h"
#include "data/game/GameConst.h"
#include "data/stages/ZoneInfo.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/StageEntry.h"
#include "screens/adventure/dungeon/DungeonRewardView.h"
#include "screens/adventure/dungeon/DungeonShadow.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/UserStageLogic.h"
#include "ui/DialogController.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/layout/WIDAFactory.h"

using Common::Locale;
using CV::ViewController;
using engine::Action;
using engine::Ease;
using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;
using engine::Tween;
using engine::Widget;
using Game::ContentType;
using Game::DungeonFloorType;
using Animate = CV::TransitionShortcutExtensions;
using ButtonType = DialogButton::ButtonType;
using CorridorItem = AdventureCorridorView::CorridorItem;
using Shortcuts = CV::ShortcutExtensions;

DESCRIBE(AdventureCorridorView, AdventureExploreView)
DESCRIBE(CorridorItem, engine::Component)

namespace {

constexpr int IconDepths = 25;  // below the mark that lies on the bonus

// The id of the picture, the place in the layout where it goes, and the label that takes its
// count.
struct Chest {
  const char *icon, *place, *count;
};
// The order matters: _UpdateFinishLBL pairs the first entry with numChestCollected[1], the second
// with [2] and the third with [3].
constexpr Chest Chests[] = {{"0001", "DUNGEON_REF_SECOND", "DUNGEON_SECOND_VALUE"},
                            {"0002", "DUNGEON_REF_THIRD", "DUNGEON_THIRD_VALUE"},
                            {"0063", "DUNGEON_REF_FORTH", "DUNGEON_FORTH_VALUE"}};

std::string Times(int32_t count) {
  return "x" + std::to_string(count);
}

// The beginning of a question.
std::string PriceOf(const FloorInfo& floor) {
  // An alternative cost replaces the stamina altogether. If the amount that applies is 0 the text
  // is empty, and the question simply begins without a price.
  const Content stamina(ContentType::Stamina, floor.stamina());
  const Content& cost = floor.alterCostRequired ? *floor.alterCostRequired : stamina;
  return cost.amount() > 0 ? Locale::Get("UI_D07_PRICE", "@COST", cost.text()) : "";
}

std::string QuestionOfSkip(const FloorInfo& floor) {
  // Negative steps lead back, and the sign is turned for the text: -2 is announced as 2 levels
  // back, while 2 adds no direction at all.
  const std::string direction = floor.steps < 0 ? Locale::Get("UI_D07_LEADS_BACK", "@NUM", -floor.steps) : "";
  return direction + PriceOf(floor) + Locale::Get("UI_D07_S33", "@NAME", floor.name);
}

void Confirm(const std::string& title, const std::string& message, const Action<>& onOk) {
  // The action is copied into the button's callback, because the caller's reference may be gone
  // when the player answers. Cancel gets an empty action.
  DialogController::Show(title, message, "LABEL_CANCEL", ButtonType::BottomCancel, {}, "LABEL_OK",
                         ButtonType::BottomOK, [onOk](const std::string&) { onOk(); });
}

}  // namespace

// ---- The layout

void AdventureCorridorView::Init() {
  // The base class goes first, since the layout, the reward panel and the rows in stage are used
  // below without being made here.
  AdventureExploreView::Init();
  footerComponent = CV::ViewComponentState::Hide;
  backgroundType = Background::BG01;
  _rewardPanel->SetActive(false);
  _panel = _layout.Folder("DUNGEON");
  _floorPanel = _layout.Folder("FLOOR_NUM");
  _leaveBtn = _layout.Layer("BTNR_LEAVE");
  _leaveBtn->GetComponent<engine::TouchArea>()->SetShape(engine::TouchArea::Shape::Box);
  Shortcuts::SetGradient(_layout.Label("FLOOR_NUM_VALUE"), Shortcuts::ToColor("ffff66"),
                         Shortcuts::ToColor("ffcc00"));
  Shortcuts::SetLocalizedText(_layout.Label("BTNR_LEAVE"), "UI_D07_S26");
  // The mark is raised by 25 and SetupIcons subtracts the same 25, so the icons end up at the
  // mark's first depth. A mark at 10 moves to 35 and the icons lie at 10.
  const Ref<SpriteWidget> taken = _layout.Sprite("DUNGEON_IMG_TAKEN");
  taken->SetDepth(taken->Depth() + IconDepths);

  // Hangs a sprite directly on the view's own object, outside the panels, so it has to be faded or
  // hidden on its own.
  const auto addSprite = [this](const char* atlas, const char* name, int depth) {
    const Ref<SpriteWidget> sprite =
        Shortcuts::CreateSprite(Object(), UIAtlasCache::LoadAtlas(atlas), name, {});
    sprite->SetDepth(depth);
    return sprite->Object();
  };
  _completeSpr = addSprite("UI_DFG", "B_EASY_COMPLETE", 200);
  _bgSpr = addSprite("Dungeon", "BG", -1);
  _bgSpr->SetLocalScale({1.5f, 1.5f, 1});
  // Being part of the panel, this button fades with it during a change of level. The leave button
  // is switched separately.
  _escapeBtn = CV::SharedComponents::ShareGameObject(_panel, _layout.Rect("DUNGEON_REF_THIRD"), "BTN_ESCAPE",
                                                     ButtonType::BottomLongOK, "UI_D07_S30", false);
  _escapeBtn->SetLocalPosition({15, -192, 0});
  // The components are added once and refilled on each refresh. The corridor and its rows share
  // the same index in stage, _corridorList and cardIconDiamond.
  for (size_t row = 0; row < _STAGENUMMAX; ++row) {
    _corridorList[row] = stage[row]->AddComponent<CorridorItem>();
    _corridorList[row]->Init(this, row);
  }
}

Ref<RewardIcon> AdventureCorridorView::_BorrowIcon(const Thing& parent, const char* place, float scale,
                                                   int depth) {
  // Recording each loan here is what lets _ReturnIcons give them all back. An icon taken from the
  // manager elsewhere in this view would be missed.
  const Ref<RewardIcon> icon = _borrowedIcons.emplace_back(RewardIconManager::GetInstance()->Get());
  // The parent comes before the position, which is measured from it.
  icon->Object()->SetParent(parent, SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition(_layout.Place(place));
  icon->SetScale(scale);
  icon->SetDepth(depth);
  return icon;
}

void AdventureCorridorView::SetupIcons() {
  // The icons of the last visit may still be here if no transition out came between two resets.
  // Borrowing again would put a second set on top of them.
  if (!_borrowedIcons.empty()) return;
  const int depth = _layout.Sprite("DUNGEON_IMG_TAKEN")->Depth() - IconDepths;
  // The amounts are 0 for the key and the chests because labels of their own carry the counts.
  _BorrowIcon(_panel, "DUNGEON_REF_FIRST", 0.8f, depth)
      ->SetReward(std::make_shared<Content>(ContentType::DungeonKey, 0));
  for (const Chest& chest : Chests)
    _BorrowIcon(_panel, chest.place, 0.8f, depth)->ShowFakeIcon(chest.icon, 0);
  _bonusIcon = _BorrowIcon(_panel, "DUNGEON_REF_BONUS", 1, depth);
  // Each reward icon belongs to its row's object, so it slides and fades along with the row.
  for (const Ref<CorridorItem>& row : _corridorList)
    row->rewardIcon = _BorrowIcon(row->Object(), "DUNGEONITEM_REWARD_REF_ICON", 0.7f,
                                  _layout.Sprite("DUNGEONITEM_IMG_SKIP2")->Depth());
}

void AdventureCorridorView::_ReturnIcons() {
  // The list is emptied by the exchange, which lets SetupIcons borrow anew. Until then _bonusIcon
  // and the rows' rewardIcon refer to icons that were given back and must not be used.
  for (const Ref<RewardIcon>& icon : std::exchange(_borrowedIcons, {})) {
    // ChangeColor may have greyed the icon, and the next borrower would get it that way.
    icon->SetColor(engine::Color::White);
    RewardIconManager::GetInstance()->Return(icon);
  }
}

// ---- Each visit

void AdventureCorridorView::Reset(const CV::ViewOptions& options) {
  // Set ahead of the base class's reset, so that the dungeon type is already in place when that
  // runs.
  _zoneType = Game::ZoneType::Dungeon;
  AdventureExploreView::Reset(options);
  // A change of level that was stopped halfway can leave the wall shifted and the stamp visible,
  // so both start afresh.
  _bgSpr->SetLocalPosition({});
  _completeSpr->SetActive(false);
  DungeonShadow::Init();
  // _RefreshList writes to the bonus icon and to the rows' reward icons, so they have to be
  // borrowed by then.
  SetupIcons();
  _FetchDungeon();
  // Without a dungeon the screen stays bare; the message follows in OnEnterDidFinish, when the
  // view has come in.
  for (const Thing& part : {_questList, _panel, _floorPanel}) part->SetActive(_dungeonInfo != nullptr);
  if (!_dungeonInfo) return;
  _RefreshList();
  // After the refresh, because that sets the colour of each visible row itself.
  if (_dungeonInfo->isClosed()) _corridorList[0]->ChangeColor(Grey, false);
}

// Every reply replaces the zone's record.
void AdventureCorridorView::_FetchDungeon() {
  // The cast gives null both for an unknown zone and for one that isn't a dungeon; a dungeon that
  // hasn't started is then treated alike. Callers have to check for null after each fetch.
  _dungeonInfo =
      std::dynamic_pointer_cast<DungeonZoneInfo>(UserStageLogic::GetInstance()->GetZoneWithZoneId(_zoneID));
  if (_dungeonInfo && !_dungeonInfo->IsStarted()) _dungeonInfo = nullptr;
}

bool AdventureCorridorView::_isAnyFloorClear() const {
  // Looks at the present floors, not at those of the level just left. A cleared one among them
  // means that the last level is won, as there is no further level to move to.
  return std::ranges::any_of(_dungeonInfo->GetFloors(), &FloorInfo::isCleared);
}

void AdventureCorridorView::_RefreshList() {
  // While the previous floors exist the rows still show them, so the player sees the level just
  // left before the change is animated.
  const bool isLeft = _dungeonInfo->IsPreviousFloorsExist();
  const auto& floors = isLeft ? _dungeonInfo->GetPreviousFloors() : _dungeonInfo->GetFloors();
  // The index equals the size when no floor is cleared, and the bound below turns that into row 0.
  // With three floors and the second cleared it is 1; with none cleared it is 3, which fails the
  // test and gives 0.
  const auto cleared =
      static_cast<size_t>(std::ranges::find_if(floors, &FloorInfo::isCleared) - floors.begin());
  _completeFloor = isLeft && cleared < std::min(floors.size(), _STAGENUMMAX) ? cleared : 0;
  for (size_t row = 0; row < _STAGENUMMAX; ++row) {
    stage[row]->SetActive(row < floors.size());
    // One cleared floor settles the whole level, so all its rows go grey and not just that one.
    if (row < floors.size()) _corridorList[row]->Setup(floors[row], isLeft || _isAnyFloorClear());
  }
  _UpdateFinishLBL();
}

void AdventureCorridorView::_UpdateFinishLBL() {
  const DungeonZoneInfo& dungeon = *_dungeonInfo;
  const DungeonInfo& run = dungeon.GetDungeonInfo(dungeon.currentDifficulty);
  _bonusIcon->Object()->SetActive(run.reward != nullptr);
  if (run.reward) _bonusIcon->SetReward(run.reward);
  _layout.Layer("DUNGEON_IMG_TAKEN")->SetActive(run.reward && run.isCleared());

  // The record already counts the new level while the rows show the old one, so the number is
  // lowered by one. At level 4 of 10 it reads "3/10" before the change and "4/10" after it. A won
  // last level isn't lowered, and its escape button appears at once.
  const bool isBeforeSwitch = dungeon.IsPreviousFloorsExist() && !_isAnyFloorClear();
  _escapeBtn->SetActive(!isBeforeSwitch && dungeon.currentLevel >= run.numLevel);
  _layout.Label("FLOOR_NUM_VALUE")
      ->SetText(std::to_string(dungeon.currentLevel - (isBeforeSwitch ? 1 : 0)) + "/" +
                std::to_string(run.numLevel));
  _layout.Label("DUNGEON_FIRST_VALUE")->SetText(Times(dungeon.numKeyCollected));
  // The counter starts at 1 and goes on with each chest, in the order of the table.
  for (size_t kind = 1; const Chest& chest : Chests)
    _layout.Label(chest.count)->SetText(Times(dungeon.numChestCollected[kind++]));
  _layout.Label("DUNGEON_FINAL_VALUE")->SetText(Times(run.numDungeonKeyRequired()));
  _layout.Label("DUNGEON_FINAL")->SetText(Locale::Get("UI_D07_S22", "@NAME", Locale::Get("ICON_0031")));
}

void AdventureCorridorView::_PutStampOn(size_t row) {
  // A single stamp serves all rows and moves to the one that needs it. Scale and alpha are set
  // again because an animation that was stopped may have left it huge or faint.
  _completeSpr->SetParent(stage[row], SceneObject::Keep::Local);
  _completeSpr->SetLocalPosition(_corridorList[row]->btn->LocalPosition());
  _completeSpr->SetLocalScale({1, 1, 1});
  _completeSpr->GetComponent<Widget>()->SetAlpha(1);
  _completeSpr->SetActive(true);
}

void AdventureCorridorView::OnFocusIn() {
  _SetTitle((_dungeonInfo ? _dungeonInfo->name : "") + Locale::Get("UI_D07_S24"));
}

void AdventureCorridorView::OnEnter() {
  ViewController::GetInstance()->ShowBackground();
  // A last level that was won on an earlier visit gets its stamp without animation. If the
  // previous floors still exist, OnEnterDidFinish stamps the row with one.
  if (_dungeonInfo && !_dungeonInfo->IsPreviousFloorsExist() && _isAnyFloorClear())
    _PutStampOn(_completeFloor);
}

void AdventureCorridorView::OnEnterDidFinish() {
  if (!_dungeonInfo)
    StageEntry::ShowNotFound({this, [this] { OnBackButtonEvent(); }});
  else if (_dungeonInfo->IsPreviousFloorsExist())
    _CompleteFloor(_completeFloor);
}

void AdventureCorridorView::OnLeave() {
  _StopSequence();
}

engine::Routine AdventureCorridorView::OnTransitionIn() {
  _leaveBtn->SetActive(_dungeonInfo != nullptr);
  // These fades aren't awaited, so they run beside the base class's transition.
  for (const Thing& part : {_panel, _floorPanel, _bgSpr}) Animate::Fade(part, 0, 1, 0.3f);
  co_await AdventureExploreView::OnTransitionIn();
}

engine::Routine AdventureCorridorView::OnTransitionOut() {
  _leaveBtn->SetActive(false);
  // Fades from the present alpha and not from 1, since a change of level may have been stopped
  // while the panels were half faded.
  for (const Thing& part : {_panel, _floorPanel, _bgSpr}) Animate::FadeTo(part, 0, 0.3f);
  _layout.FadeHeading(1, 0);
  co_await TransitionOut();
  // Only after the transition has ended, or the icons would vanish from panels that are still
  // fading.
  _ReturnIcons();
}

// ---- Taps

bool AdventureCorridorView::OnBackButtonEvent() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState,
                                                   {{"ZONE_ID", _zoneID}});
  return true;
}

// The two questions warn under opposite conditions. With a floor cleared, leaving gives up a bonus
// that is already won; with none cleared, escaping comes too early for it. Once the run's bonus
// has been received neither warns. Taps during a change of level are dropped, as the record is
// being replaced.
void AdventureCorridorView::OnClickButton(Thing button) {
  if (!_isAnimatingEnd) return;
  if (button == _leaveBtn)
    Confirm("UI_D07_S26", Locale::Get("UI_D07_S27") + _LossOfBonus(_isAnyFloorClear()),
            {this, &AdventureCorridorView::_GiveUp});
  if (button == _escapeBtn)
    Confirm("UI_D07_S30", Locale::Get("UI_D07_S31") + _LossOfBonus(!_isAnyFloorClear()),
            {this, &AdventureCorridorView::Escape});
}

// Who has won the last floor and escapes gets it, once.
std::string AdventureCorridorView::_LossOfBonus(bool isLost) const {
  const DungeonInfo& run = _dungeonInfo->GetDungeonInfo(_dungeonInfo->currentDifficulty);
  return isLost && run.reward && !run.isCleared() ? Locale::Get("UI_D07_NO_BONUS") : "";
}

void AdventureCorridorView::_OnFloorTapped(const std::shared_ptr<FloorInfo>& floor) {
  if (!_isAnimatingEnd || floor->isCleared) return;
  // Tested before the kind of floor, so a closed dungeon refuses skip floors as well as battles.
  if (_dungeonInfo->isClosed()) {
    DialogController::Show("UI_D01_11", "UI_D01_12");
  } else if (floor->dungeonFloorType == DungeonFloorType::Skip) {
    // The callback holds the floor itself, which keeps it alive while the question is open even if
    // a new record replaces the old one.
    Confirm(floor->name, QuestionOfSkip(*floor), {this, [this, floor] { _Skip(*floor); }});
  } else if (floor->dungeonFloorType != DungeonFloorType::Battle) {
    return;
  } else if (SystemControl::GetInstance()->IsMultiplayEnabled()) {
    _ShowFloorPopup(floor->id);
  } else {
    // This view's name is stored as the target, so the return from the battle can come back here.
    StageEntry::Choose(floor, "AdventureCorridorView");
    ViewController::GetInstance()->SwitchView("AdventureTeamView",
                                              {{"Flow", AdventureTeamView::Flow::Dungeon}});
  }
}

void AdventureCorridorView::_Skip(const FloorInfo& floor) {
  // The distance is copied now, because the floor is only a reference and the reply comes later.
  // Its sign is kept for _CompleteFloor2, which reads the direction from it.
  const auto onPassed = [this, levels = floor.steps] {
    steps = levels;
    if (IsReady()) _CompleteFloor2();
  };
  // Nothing of the view is used here, so the callback isn't tied to it. No message means there is
  // nothing to tell, and a lack of stamina leads to the purchase instead of an error.
  const auto onFailed = [](const UserStageLogic::Message& lack) {
    if (!lack) return;
    if (lack->code == Game::Client::ErrorCode::LACK_STAMINA)
      GameControl::GetInstance()->DoNotEnoughStaminaAndPurchaseFlow();
    else
      DialogController::Show("LABEL_TITLE_ERR", lack->message);
  };
  UserStageLogic::GetInstance()->DungeonSkipLevel(floor.zoneId, floor.id, {this, onPassed}, onFailed);
}

void AdventureCorridorView::_GiveUp() {
  UserStageLogic::GetInstance()->DungeonGiveUp(_zoneID, {this, [this](bool hasEnded) {
                                                           // If the run hasn't ended the player stays on this
                                                           // screen.
                                                           if (hasEnded) OnBackButtonEvent();
                                                         }});
}

void AdventureCorridorView::Escape() {
  // Only the zone's id is captured, so the rewards can open without this view. An empty list opens
  // nothing.
  const auto show = [zoneId = _zoneID](const UserStageLogic::Contents& received) {
    if (!received.empty()) DungeonRewardView::Open(zoneId, received);
  };
  UserStageLogic::GetInstance()->DungeonEnd(_zoneID, show, {});
}

// ---- From level to level

void AdventureCorridorView::_StopSequence() {
  if (_sequence) _sequence->Kill();
  // The shadows are started beside the sequence and not as part of it, so stopping the sequence
  // doesn't hide them.
  DungeonShadow::SetActive(false);
}

void AdventureCorridorView::_CompleteFloor(size_t floorIndex) {
  _AnimationStart();
  _PutStampOn(floorIndex);
  _sequence = engine::Sequence::Make(this);
  // The stamp shrinks from 100 times its size to 1 in half a second and is fully visible after
  // 0.35 seconds, shortly before it lands.
  _sequence->Append(Animate::Scale(_completeSpr, 100, 1, 0.5f, {.ease = Ease::InQuad}));
  _sequence->Join(Animate::Fade(_completeSpr, 0, 1, 0.35f)->SetEase(Ease::Linear));
  // The record is told that the change has been shown, and taps are accepted again.
  if (_isAnyFloorClear()) {  // the last level stays
    _sequence->OnComplete({this, [this] {
                             _dungeonInfo->OnSwitchFloorTransitionCompleted();
                             _AnimationEnd();
                           }});
  } else {
    // One level onward, begun a second after the stamp has landed. _AnimationEnd isn't called here
    // because _CompleteFloor2 takes over and calls it at its own end.
    steps = 1;
    _sequence->AppendWait(1)->OnComplete({this, &AdventureCorridorView::_CompleteFloor2});
  }
  _sequence->Play();
}

void AdventureCorridorView::_CompleteFloor2() {
  constexpr float FadeSeconds = 0.5f, RowSeconds = 0.3f, Aside = 200;
  // The direction has to be taken before the sign is dropped in the next line. Zero counts as
  // backward, but then neither the wall nor the shadows move.
  const bool isOnward = steps >= 1;
  steps = std::abs(steps);
  // Half a second for each level and a little rest: 1 step arrives after 0.8 seconds, 3 steps
  // after 1.8.
  const double arrival = steps * 0.5 + 0.3;
  _AnimationStart();
  // Comes ahead of the refresh half a second later, which asks the record whether previous floors
  // exist to decide which level it shows.
  _dungeonInfo->OnSwitchFloorTransitionCompleted();

  _sequence = engine::Sequence::Make(this);
  for (const Thing& part : {_panel, _floorPanel}) {
    _sequence->Insert(0, Animate::FadeTo(part, 0, FadeSeconds));
    // The later of the two times keeps the return from starting during the fade out. It matters
    // for 0 steps, where the arrival of 0.3 is moved to 0.5.
    _sequence->Insert(std::max<double>(arrival, FadeSeconds), Animate::FadeTo(part, 1, FadeSeconds));
  }
  // The contents are exchanged at the moment when rows and panels have faded out, so the player
  // doesn't see them change. The stamp hangs on a row that is about to show another floor, so it
  // goes too. If the fetch finds no dungeon the refresh is skipped.
  _sequence->InsertCall(FadeSeconds, {this, [this] {
                                        _completeSpr->SetActive(false);
                                        _FetchDungeon();
                                        if (_dungeonInfo) _RefreshList();
                                      }});
  for (size_t row = 0; row < _STAGENUMMAX; ++row) {
    const Thing object = stage[row];
    // The rows return one after another, 0.1 seconds apart: after 1 step the first comes at 0.8,
    // the second at 0.9 and the third at 1.0.
    const double back = std::max<double>(arrival + 0.1 * static_cast<double>(row), FadeSeconds);
    _sequence->Insert(0, Animate::FadeTo(object, 0, FadeSeconds));
    _sequence->Insert(back, Animate::FadeTo(object, 1, RowSeconds));
    _sequence->Insert(back,
                      Tween::Between(Aside, 0, RowSeconds,
                                     {object,
                                      [object](double x) {
                                        // Only x is animated, from 200 to 0; the row's own height
                                        // in the list is read back and kept.
                                        object->SetLocalPosition({float(x), object->LocalPosition().y, 0});
                                      }})
                          ->SetEase(Ease::OutCubic));
  }
  _AddScrolling(steps, isOnward ? 1 : -1);
  // One shadow passes for each level, the first at 0.4 seconds, the second at 0.9 and so on.
  for (int32_t level = 0; level < steps; ++level)
    DungeonShadow::Transition(0.5f, level * 0.5 + 0.4, isOnward);
  _sequence->OnComplete({this, [this] {
                           DungeonShadow::SetActive(false);
                           _AnimationEnd();
                         }});
  _sequence->Play();
}

// The wall gathers speed, passes a stretch for each further level, and comes to rest where it began. Between
// the stretches it jumps back, by a multiple of the 100 units after which its picture repeats.
void AdventureCorridorView::_AddScrolling(int32_t distance, float direction) {
  const auto add = [&](double at, float from, double seconds, Ease ease) {
    const Action<double> show{_bgSpr, [wall = _bgSpr](double y) {
                                wall->SetLocalPosition({0, float(y), 0});
                              }};
    // Each stretch covers 200 units, and a direction of -1 mirrors both its ends.
    _sequence->Insert(
        at, Tween::Between(from * direction, (from + 200) * direction, seconds, show)->SetEase(ease));
  };
  // Without a distance the closing stretch would start at 0.15, before the opening one at 0.2, and
  // both would move the wall at once.
  if (distance == 0) return;
  // The stretches join without a gap. For 3 levels they start at 0.2, 0.65, 1.15 and 1.65 and end
  // at 2.1, running from 0 to 200, twice from -100 to 100, and from -200 to 0. The jumps between
  // them are 300, 200 and 300 units.
  add(0.2, 0, 0.45, Ease::InCubic);
  for (int32_t level = 1; level < distance; ++level) add(level * 0.5 + 0.15, -100, 0.5, Ease::Linear);
  add(distance * 0.5 + 0.15, -200, 0.45, Ease::OutCubic);
}

// ---- A row

void CorridorItem::Init(Ref<AdventureCorridorView> corridor, size_t row) {
  view = corridor;
  icon = corridor->cardIconDiamond[row];
  const Thing object = Object();
  dungeonItem = object->Find("DUNGEONITEM");
  dungeonItem->SetActive(true);
  // The buttons are numbered from 1, so row 0 has BUTTON1.
  btn = object->Find("BUTTON" + std::to_string(row + 1));
  btn->GetComponent<engine::Button>()->SetSprite(engine::Button::State::Normal, "DUNGEON_BTN_YELLOW");
  btn->GetComponent<engine::Button>()->onClick.Add(Action<>(this, &CorridorItem::OnClick));
  for (const char* unused : {"KO_PANEL", "IMG_DIM", "AP", "TXT_TITLE", "IMG_OFFICIAL_FRONT", "IMG_CANGET",
                             "DUNGEONITEM/IMG_SKIP", "DUNGEONITEM/REWARD_AMOUNT", "DUNGEONITEM/DIFFICULT"})
    engine::Destroy(object->Find(unused));
  object->Find("DIFFICULT")->SetLocalPosition({-50, 11, 0});
  Shortcuts::AddOutline(dungeonItem->Find("TXT_TITLE")->GetComponent<Label>(), Shortcuts::ToColor("6c4206"));
  const Thing caption = dungeonItem->Find("AP/LBL_AP");
  // Removed before the text is set, so that it can't put its own text over the one with the empty
  // item name.
  engine::Destroy(caption->GetComponent<engine::LocalizedText>());
  caption->GetComponent<Label>()->SetText(Locale::Get("UI_D07_S28", "@ITEM", ""));
  // Collected once for ChangeColor. The row's own widget stays out, and so do the parts below the
  // card icon, which is coloured as a whole. The reward icon is borrowed later and coloured
  // separately.
  for (const Ref<Widget>& part : object->GetComponentsBelow<Widget>(true))
    if (part->Object() != object && !part->Object()->IsBelow(icon->Object())) _tinted.push_back(part);
}

void CorridorItem::Setup(std::shared_ptr<FloorInfo> floor, bool isClear) {
  // The reward icon must have been borrowed before this, as it is used below without a check.
  info = std::move(floor);
  Object()->GetComponent<StageWidget>()->SetStarSprite(info->difficulty);
  Object()->Find("DIFFICULT")->SetActive(info->difficulty > 0);
  dungeonItem->Find("TXT_TITLE")->GetComponent<Label>()->SetText(info->name);
  _ShowCost();
  rewardIcon->Object()->SetActive(info->extraReward != nullptr);
  if (info->extraReward) rewardIcon->SetReward(info->extraReward, info->extraReward->amount() != 1, 25);

  const bool isSkip = info->dungeonFloorType == DungeonFloorType::Skip;
  const bool isBattle = info->dungeonFloorType == DungeonFloorType::Battle;
  for (const char* part : {"IMG_SKIP2", "SKIP"}) dungeonItem->Find(part)->SetActive(isSkip);
  // The number shows the distance without its sign and the arrow shows the direction: -2 gives 2
  // with the arrow turned by 180 degrees, 3 gives 3 with the arrow as it is.
  dungeonItem->Find("SKIP/NUMBER")->GetComponent<Label>()->SetText(std::to_string(std::abs(info->steps)));
  dungeonItem->Find("SKIP/ARROW")->SetLocalAngles({0, 0, info->steps < 1 ? 180.f : 0.f});
  icon->Object()->SetActive(isBattle);
  if (isBattle) icon->ShowCharacter(info->floorIconId);
  // Comes last, because ChangeColor passes over icons that are inactive, and the lines above
  // decide which of them are shown.
  ChangeColor(isClear ? Grey : engine::Color::White, !isClear);
}

void CorridorItem::_ShowCost() const {
  const std::shared_ptr<Content>& cost = info->alterCostRequired;
  // A missing alternative cost means stamina, so the pointer is followed only where this is false
  // or where it was checked.
  const bool isStamina = !cost || cost->rewardType() == ContentType::Stamina;
  // The place depends on the kind of cost: stamina and keys have their own, and whatever else is
  // asked for takes that of the coin.
  const char* place = isStamina                                       ? "DUNGEONITEM_AP_IMG_ICON"
                      : cost->rewardType() == ContentType::DungeonKey ? "DUNGEONITEM_AP_IMG_KEY"
                                                                      : "DUNGEONITEM_AP_IMG_COIN";
  dungeonItem->Find("AP/VALUE")
      ->GetComponent<Label>()
      ->SetText(Times(cost ? cost->amount() : info->stamina()));
  const auto picture = dungeonItem->Find("AP/IMG_ICON")->GetComponent<SpriteWidget>();
  RewardIconManager::ShowSmall(picture, isStamina ? "9998" : cost->iconId());
  picture->Object()->SetLocalPosition(view->_layout.Place(place));
}

void CorridorItem::ChangeColor(engine::Color color, bool showEffect) {
  for (const Ref<Widget>& part : _tinted) part->SetColor(color);
  // An inactive icon keeps its old colour, which does no harm because Setup switches it on before
  // it colours the row again.
  if (icon->Object()->Active()) icon->SetAllColor(color);
  if (!rewardIcon->Object()->Active()) return;
  rewardIcon->SetColor(color);
  rewardIcon->ShowEffect(showEffect);
}
