/*
 * Runs a bingo board and plays, one after another, the ceremonies for what the player hasn't been
 * shown. Reset binds the 25 cells to the board's missions and queues the newly completed ones;
 * OnUpdate queues more when the mission logic has news while the page is at rest. _TellNext picks
 * the next ceremony, which animates, waits until the page is on top and usually opens a reward
 * view, whose closing calls _TellNext again. Shared state guards this chain: _isAnimatingEnd locks
 * input, _isTelling holds back OnUpdate, and _opening counts a cell as open before its claim. When
 * nothing is left, a queued board follows.
 */
#include "screens/shop/missions/MissionBingoView.h"

#include "app/FontManager.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/events/BingoEvent.h"
#include "data/missions/BingoNews.h"
#include "engine/widgets/Pulse.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "screens/shop/ReceiveRewardView.h"
#include "screens/shop/missions/MissionMainView.h"
#include "screens/shop/missions/MissionRedirect.h"
#include "server/logic/UserMissionLogic.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using engine::ScalePulse;
using engine::SceneObject;
using engine::Seconds;
using engine::Vector3;
using engine::Widget;
using Dress = CV::ShortcutExtensions;
using Motion = CV::TransitionShortcutExtensions;
using Title = ReceiveRewardView::Title;

DESCRIBE(MissionBingoView, MissionPage, {"rehearses", &MissionBingoView::_rehearses})

namespace {

// Cell 12, in row 2 and column 2 counted from 0. On a board that requires another, its face
// follows the lock.
constexpr size_t Centre = MissionBingoView::CellCount / 2;
// Lines are numbered 0 to 11, so the whole board is 12, and _OwedLine finds it only after every
// line.
constexpr size_t WholeBoard = MissionBingoView::LineCount;  // is announced after its lines, as one more
constexpr float Beat = 0.5f;                                // seconds
constexpr float GlowScale = 1.2f, BurstScale = 2, LineAlpha = 0.8f;
constexpr float WholeBoardSeconds = 3;
constexpr int LockDepth = 100, StampDepth = 200;

void PlaySound(SfxId sound) {
  SoundManager::GetInstance()->PlaySoundEffect(sound);
}

// As it is outside a ceremony.
void Settle(const Ref<SceneObject>& part, bool isShown) {
  part->SetActive(isShown);
  // A ceremony can be stopped halfway through a fade or a scaling, so both values are put back
  // whatever they were.
  part->SetLocalScale({1, 1, 1});
  part->GetComponent<Widget>()->SetAlpha(1);
}

std::string TextOf(const std::shared_ptr<Content>& reward) {
  return reward ? reward->text() : "";
}

}  // namespace

MissionBingoView::Cells MissionBingoView::Line(size_t line) {
  auto [first, step] = line < Side        ? std::pair(line * Side, size_t{1})
                       : line < 2 * Side  ? std::pair(line - Side, Side)
                       : line == 2 * Side ? std::pair(size_t{0}, Side + 1)
                                          : std::pair(Side - 1, Side - 1);
  Cells cells;
  for (size_t i = 0; i < Side; ++i) cells.push_back(first + i * step);
  return cells;
}

MissionBingoView::Cells MissionBingoView::Spiral() {
  constexpr int Down = Side;
  constexpr int Directions[] = {1, Down, -1, -Down};
  Cells cells;
  // Starts one cell left of the board, so that the first step lands on cell 0. The path runs 0 to
  // 4, then 9, 14, 19, 24, then 23 to 20, then 15, 10, 5, and so on inwards until it ends at 12.
  int cell = -1;
  // Its legs have 5, 4, 4, 3, 3, … cells.
  for (size_t leg = 0; cells.size() < CellCount; ++leg)
    for (size_t i = (leg + 1) / 2; i < Side; ++i)
      cells.push_back(static_cast<size_t>(cell += Directions[leg % 4]));
  return cells;
}

// ---- The layout

void MissionBingoView::Init() {
  _layout = ScreenLayout("UI_H03");
  _layout.Build(Object(), {"MAIN", "TOP", "BINGO", "TOP_NOTCLEAR", "TOP_CLAIMED", "NEEDCLEAR"});
  _mainBG = _layout.Move("MAIN_IMG_BG", Object());
  auto addButton = [this](const char* folder, const char* place, const char* name, const char* label) {
    CV::SharedComponents::ShareGameObject(_layout.Layer(folder), _layout.Rect(place), name,
                                          DialogButton::ButtonType::smallBlue, label, true);
  };
  addButton("TOP_NOTCLEAR", "TOP_NOTCLEAR_REF_BTN_DETAIL", "BTN_DETAIL", "UI_H02_A7");
  addButton("MAIN", "MAIN_REF_BINGODETAIL", "BonusDetail", "UI_H02_A5");
  _layout.Layer("NEEDCLEAR_IMG_NOTCLEARMASK")->AddComponent<engine::TouchArea>();
  PsdUITools::AdjustDepth(_layout.Layer("NEEDCLEAR"), LockDepth);
  _layout["TOP_CLAIMED_IMG_CLAIMED"]->uiSprite->SetDepth(StampDepth);
  // The font is set before _CreateBingo copies the cell, so every copy has it.
  for (const char* number : {"BINGO_TXT_CLOSE", "TOP_TXT_MISSIONNUMBER"})
    _layout.Label(number)->SetFont(FontManager::GetInstance()->GetFont(FontManager::FontType::impact));

  // Covers the screen while a ceremony plays; _SetAnimating switches it on and off.
  _blocker = Object()->AddComponent<engine::TouchArea>();
  _blocker->SetBox({}, {SymbolicConstant::WidaCamWidth, SymbolicConstant::WidaCamHeight});
  _CreateBingo();
}

// The layout's cell is copied to every place.
void MissionBingoView::_CreateBingo() {
  // Added to the model, so each copied cell gets its own pulse. It stays off until _UpdateNumber
  // finds the cell selected.
  Ref<ScalePulse> pulse = _layout.Layer("BINGO_TXT_CLOSE")->AddComponent<ScalePulse>();
  pulse->to = {1.2f, 1.2f, 1};
  pulse->seconds = Beat;
  pulse->SetEnabled(false);

  Thing model = _layout.Layer("BINGO");
  Vector3 right = _layout.Place("BINGO_REF_X"), below = _layout.Place("BINGO_REF_Y");
  for (size_t i = 0; i < CellCount; ++i) {
    size_t row = i / Side, column = i % Side;
    Thing cell = model->Copy(Object());
    // The two marks give the distances between columns and rows, measured from each other. Cell 7,
    // for instance, is in row 1 and column 2, so it moves two columns across and one row down from
    // the model's origin.
    cell->SetLocalPosition(
        {(right.x - below.x) * static_cast<float>(column), (below.y - right.y) * static_cast<float>(row)});
    _cells[i] = {.button = cell->Find("BTN_BG"),
                 .light = cell->Find("IMG_LIGHT"),
                 .closed = cell->Find("BASIC_IMG_CLOSE"),
                 .open = cell->Find("BASIC_IMG_OPEN"),
                 .star = cell->Find("BASIC_IMG_STAR"),
                 .number = cell->Find("TXT_CLOSE")->GetComponent<engine::Label>(),
                 .mission = {}};
    _cells[i].button->SetName("cell" + std::to_string(i));
  }
  // The model has done its work once 25 copies exist. Later code must reach the parts through
  // _cells, not through the layout's BINGO layer.
  engine::Destroy(model);
}

// ---- Each board

void MissionBingoView::Reset(const CV::ViewOptions& options) {
  MissionPage::Reset(options);
  // Kept invisible until OnTransitionIn fades it in.
  _mainBG->GetComponent<Widget>()->SetAlpha(0);
  _cellSelected = _opening = std::nullopt;
  const bool opensStars = options.Get<bool>("NEED_OPEN_STAR");
  if (!opensStars) _openPanelID.clear();  // the queue lasts only from board to board
  // The last visit may have ended in the middle of a ceremony, with the blocker still on and the
  // buttons off.
  _SetAnimating(false);
  UserMissionLogic::GetInstance()->SetShowedBingoView();

  bool fits = _setData();
  // When the board doesn't fit, the cells are hidden and _board is null, which also keeps OnUpdate
  // and _ShowRewards from doing anything.
  for (const Cell& cell : _cells) cell.button->Parent()->SetActive(fits);
  _UpdateTop(std::nullopt);
  if (!fits) return Watchdog::LogError("A bingo board must have 5 × 5 cells");
  _UpdateBingo();

  _QueueNewCells();
  // Replaces the real queue, and _Claim is skipped later, so a rehearsal claims nothing.
  if (_rehearses) _missionCompleteList = {1, 2, 3, 4, 5};
  for (const Cell& cell : _cells)
    if (cell.mission->isStar && opensStars) {
      // Stars join the queue after the new missions. Their faces are closed first, even where
      // _UpdateBingo has just opened them, so that the ceremony has something to open.
      _missionCompleteList.push_back(cell.mission->id);
      _ShowFace(cell, false);
    }
  // Without news _TellNext must not run, as it would go straight on to a queued board.
  if (_HasNews()) _TellNext();
}

// Missions can be done in a menu that lies over the board.
void MissionBingoView::OnUpdate() {
  // _timesTold stays behind while a ceremony, a reward view or another page is in the way, so the
  // same news is found again at a later update.
  if (_timesTold == UserMissionLogic::GetInstance()->timesTold() || !_board) return;
  if (!_isAnimatingEnd || _isTelling || !IsReady() || CV::ViewController::GetInstance()->topView() != this)
    return;
  UserMissionLogic::GetInstance()->SetShowedBingoView();
  if (_mainView) _mainView->UpdatePageNoti();
  _QueueNewCells();
  // Progress may have changed although no cell is new, so the panel is written again for the
  // current selection.
  if (!_HasNews()) return _UpdateTop(_cellSelected);
  _Select(std::nullopt);
  _TellNext();
}

void MissionBingoView::_QueueNewCells() {
  _timesTold = UserMissionLogic::GetInstance()->timesTold();
  for (const auto& mission : _board->GetNewCompletedMissions()) _missionCompleteList.push_back(mission->id);
}

bool MissionBingoView::_setData() {
  _board = std::dynamic_pointer_cast<BingoMissionInfoGroup>(_missionGroup);
  // A board of the wrong size is treated like none at all, since the loops below and Line rely on
  // exactly 25 missions.
  if (_board && (_board->size != Side || _board->missions().size() != CellCount)) _board = nullptr;
  if (!_board) return false;
  for (size_t i = 0; i < CellCount; ++i)
    _cells[i].mission = std::static_pointer_cast<BingoMissionInfo>(_board->missions()[i]);
  return true;
}

void MissionBingoView::_UpdateBingo() {
  // If the atlas can't be loaded, the background keeps the picture it had.
  if (auto atlas =
          CV::ResourceManager::GetInstance()->TryLoad<engine::Atlas>("Bingo/bingo" + _board->backgroundImg))
    _mainBG->GetComponent<engine::SpriteWidget>()->Show(atlas, "MAIN_IMG_BG" + _board->backgroundImg);
  bool isLocked = _board->isLocked();
  _layout.Layer("NEEDCLEAR")->SetActive(isLocked);
  for (size_t i = 0; i < CellCount; ++i) {
    const Cell& cell = _cells[i];
    Settle(cell.light, false);
    // The centre of a board that requires another shows whether the board is unlocked; any other
    // cell shows whether its mission is claimed.
    _ShowFace(cell, i == Centre && _board->requiredGroup() ? !isLocked : cell.mission->isUserClaimed());
    cell.star->SetActive(cell.mission->isStar);
    cell.number->SetText(cell.mission->isStar ? "" : std::to_string(i + 1));
    _UpdateNumber(i);
  }
}

void MissionBingoView::_ShowFace(const Cell& cell, bool isOpen) {
  Settle(cell.closed, !isOpen);
  Settle(cell.open, isOpen);
}

Routine MissionBingoView::OnTransitionIn() {
  // The hub takes the background over for the visit, and Cleanup has it returned to this page.
  if (_mainView) _mainView->PutBackground(_mainBG);
  Motion::Fade(_mainBG, 0, 1, SlideSeconds);
  return MissionPage::OnTransitionIn();
}

Routine MissionBingoView::OnTransitionOut() {
  Motion::Fade(_mainBG, 1, 0, SlideSeconds);
  return MissionPage::OnTransitionOut();
}

// Whatever the ceremony was doing, the next visit finds a board at rest, and tells the rest.
void MissionBingoView::OnLeave() {
  // The reward view's callback may find the page leaving and do nothing, so the flag is cleared
  // here too.
  _isTelling = false;
  if (_ceremony) _ceremony->Stop();
  // The routine is stopped first, so it can't add tweens after these are killed. A reference may
  // be null by now, hence the check.
  for (const Ref<engine::Tween>& tween : std::exchange(_ceremonyTweens, {}))
    if (tween) tween->Kill();
  _missionCompleteList.clear();
}

void MissionBingoView::Cleanup() {
  if (_mainView) _mainView->ReturnBackground(Object());
}

// ---- Looking at cells

void MissionBingoView::OnClickButton(Thing button) {
  // The blocker and the disabled touch areas already hold clicks back; this also covers calls that
  // come another way.
  if (!_isAnimatingEnd) return;
  if (button->Name() == "BonusDetail") return _ShowRewards();
  if (button->Name() == "BTN_DETAIL" && _cellSelected) {
    const MissionInfo& mission = *_cells[*_cellSelected].mission;
    return MissionRedirect::GetInstance()->RedirectByTypeString(mission.type, mission.valueString);
  }
  auto cell = std::ranges::find(_cells, button, &Cell::button);
  // Stars can't be selected, as they have no number and no mission text to show. A detail button
  // pressed without a selection also ends here, since it is no cell.
  if (cell == _cells.end() || cell->mission->isStar) return;
  auto index = static_cast<size_t>(cell - _cells.begin());
  // A second click on the selected cell takes the selection back and returns to the board's own
  // panel.
  _Select(index == _cellSelected ? std::nullopt : std::optional(index));
}

void MissionBingoView::_Select(std::optional<size_t> index) {
  // The selection changes before either number is drawn, because _UpdateNumber compares its index
  // with _cellSelected. The other way round, the old cell would keep its highlight and its pulse.
  if (auto before = std::exchange(_cellSelected, index)) _UpdateNumber(*before);
  if (index) _UpdateNumber(*index);
  _UpdateTop(index);
}

void MissionBingoView::_UpdateNumber(size_t index) {
  const Cell& cell = _cells[index];
  bool isSelected = index == _cellSelected, isOpen = _IsOpen(index);
  cell.number->SetColor(Dress::ToColor(isSelected ? "74D0DB" : isOpen ? "ffffff" : "2968a7"));
  cell.number->SetEffect(isSelected || isOpen ? engine::TextStyle::Effect::Outline8
                                              : engine::TextStyle::Effect::None);
  cell.number->Object()->GetComponent<ScalePulse>()->SetEnabled(isSelected);
  // A pulse that is switched off may leave the number at a size between 1 and 1.2.
  cell.number->Object()->SetLocalScale({1, 1, 1});
}

void MissionBingoView::_UpdateTop(std::optional<size_t> index) {
  // With no cell chosen the board's own panel shows, except on a locked board, where both panels
  // are hidden.
  _layout.Layer("MAIN")->SetActive(!index && !(_board && _board->isLocked()));
  _layout.Layer("TOP")->SetActive(index.has_value());
  if (!index) return;
  const BingoMissionInfo& mission = *_cells[*index].mission;
  _layout.Layer("TOP_NOTCLEAR")->SetActive(!_IsOpen(*index));
  _layout.Layer("TOP_NOTCLEAR")->Find("BTN_DETAIL")->SetActive(mission.type != 0);
  // In a ceremony _opening is already set, so the stamp appears here at rest and _Stamp then
  // animates it.
  Settle(_layout.Layer("TOP_CLAIMED_IMG_CLAIMED"), _IsOpen(*index));
  _layout.Label("TOP_TXT_MISSIONNUMBER")->SetText(std::to_string(mission.num()));
  _layout.Label("TOP_TXT_DETAIL")->SetText(mission.title);
  _layout.Label("TOP_TXT_PROGRESS")->SetText(mission.userProgress());
  _layout.Label("TOP_TXT_REWARD")->SetText(TextOf(mission.reward));
}

void MissionBingoView::_ShowRewards() const {
  if (!_board) return;
  DialogController::Show("UI_H02_A5", Locale::Get("UI_H02_A11") + "\n" + TextOf(_board->rewardWhenCleared) +
                                          "\n\n" + Locale::Get("UI_H02_A12") + "\n" +
                                          TextOf(_board->rewardWhenCompleted));
}

// ---- A cell opens

void MissionBingoView::_Begin(Routine ceremony) {
  // References that have become null are dropped, so the list doesn't grow from one ceremony to
  // the next.
  std::erase(_ceremonyTweens, nullptr);
  // Must come before the start: a ceremony that finds no cell for its mission ends the animating
  // state without waiting first.
  _SetAnimating(true);
  _ceremony = StartRoutine(std::move(ceremony));
}

void MissionBingoView::_SetAnimating(bool isAnimating) {
  _isAnimatingEnd = !isAnimating;
  _blocker->SetEnabled(isAnimating);
  for (const Cell& cell : _cells) cell.button->GetComponent<engine::TouchArea>()->SetEnabled(!isAnimating);
}

// The header leads to pages above the board, and what follows would open behind them.
Routine MissionBingoView::_ComeToRest() {
  // Input stays locked during this wait. The ceremonies push their reward view or change the board
  // only after it.
  co_await engine::Until({this, [this] { return CV::ViewController::GetInstance()->topView() == this; }});
  _SetAnimating(false);
}

bool MissionBingoView::_HasNews() const {
  // Needs a board, as _OwedLine reads its id; both callers return early without one.
  return _OwedLine() || !_missionCompleteList.empty();
}

// The lines of a cell, and the whole board, come before the next cell.
void MissionBingoView::_TellNext() {
  if (const auto line = _OwedLine())
    _Begin(*line == WholeBoard ? _ShowWholeBoard() : _showBingo(*line));
  else if (!_missionCompleteList.empty())
    _Begin(_MissionComplete());
  else
    _openNewPanel();
}

Routine MissionBingoView::_MissionComplete() {
  int32_t id = _missionCompleteList.front();
  _missionCompleteList.pop_front();
  auto cell = std::ranges::find(_cells, id, [](const Cell& each) { return each.mission->id; });
  if (cell == _cells.end()) {
    _SetAnimating(false);
    co_return _openNewPanel();
  }
  auto index = static_cast<size_t>(cell - _cells.begin());
  // Held by the routine itself, because it is needed again after several waits.
  std::shared_ptr<BingoMissionInfo> mission = cell->mission;
  if (!mission->isStar) {
    // From now on _IsOpen counts this cell as open, so the panel, the number's colour and the
    // check for full lines treat it as done before the mission itself says so.
    _opening = index;
    _UpdateTop(index);
    co_await _Stamp();
    PlaySound(SfxId::SE_3002);
  }
  co_await _OpenCell(index);
  co_await _ComeToRest();
  // A star has no stamp, no claim and no reward view; once it is open, the way leads on to the
  // next board.
  if (mission->isStar) co_return _afterOpenAll();
  if (!_rehearses) _Claim(index);
  // _ComeToRest has already ended the animating state, so without this flag OnUpdate could start
  // another ceremony beneath the reward view.
  _isTelling = true;
  ReceiveRewardView::PushView(Title::missionNormal, mission->reward, true,
                              {this, &MissionBingoView::_afterClaimed});
}

// From here on, the cell has been told, and its lines are still to be.
void MissionBingoView::_Claim(size_t index) {
  UserMissionLogic::GetInstance()->ClaimMission(Game::MissionGroupType::BingoEvent, *_cells[index].mission,
                                                {});
  Cells completed;
  for (size_t line = 0; line < LineCount; ++line)
    if (const Cells cells = Line(line); std::ranges::count(cells, index) > 0 && _AreOpen(cells))
      completed.push_back(line);
  if (_AreOpen(Spiral())) completed.push_back(WholeBoard);
  BingoNews::Owe(_board->id, completed);
}

Routine MissionBingoView::_Stamp() {
  Thing stamp = _layout.Layer("TOP_CLAIMED_IMG_CLAIMED");
  // The stamp shrinks from 1.5 to its normal size while it fades in, both within the half second
  // waited for below.
  _ceremonyTweens.push_back(Motion::Scale(stamp, 1.5f, 1, Beat, {.ease = engine::Ease::InBack}));
  _ceremonyTweens.push_back(Motion::Fade(stamp, 0, 1, Beat));
  co_await Seconds(Beat);
}

Routine MissionBingoView::_OpenCell(size_t index) {
  const Cell& cell = _cells[index];
  // Both faces must be active, as one fades out while the other fades in over a full second. The
  // light swells in the first half and bursts in the second, and the number changes colour between
  // them.
  cell.closed->SetActive(true);
  cell.open->SetActive(true);
  _ceremonyTweens.push_back(Motion::Fade(cell.closed, 1, 0, 2 * Beat));
  _ceremonyTweens.push_back(Motion::Fade(cell.open, 0, 1, 2 * Beat));
  _Glow(index, 1, 0);
  co_await Seconds(Beat);
  _UpdateNumber(index);
  _Burst(index, 1);
  co_await Seconds(Beat);
}

void MissionBingoView::_Glow(size_t index, float alpha, float delay) {
  const Thing& light = _cells[index].light;
  light->SetActive(true);
  _ceremonyTweens.push_back(Motion::Scale(light, 1, GlowScale, Beat, {.delay = delay}));
  _ceremonyTweens.push_back(Motion::Fade(light, 0, alpha, Beat, delay));
}

void MissionBingoView::_Burst(size_t index, float alpha) {
  const Thing& light = _cells[index].light;
  // Begins at the scale where _Glow ended. The caller must pass the same alpha to both and leave
  // _Glow time to finish, or the light jumps.
  _ceremonyTweens.push_back(Motion::Scale(light, GlowScale, BurstScale, Beat));
  _ceremonyTweens.push_back(Motion::Fade(light, alpha, 0, Beat));
}

// ---- Lines, and the whole board

bool MissionBingoView::_IsOpen(size_t index) const {
  return index == _opening || _cells[index].mission->isUserClaimed();
}
bool MissionBingoView::_AreOpen(const Cells& cells) const {
  return std::ranges::all_of(cells, [this](size_t index) { return _IsOpen(index); });
}

std::optional<size_t> MissionBingoView::_OwedLine() const {
  // The lowest number wins, so lines are told in order and the whole board, number 12, last.
  for (size_t line = 0; line <= WholeBoard; ++line)
    if (BingoNews::Owes(_board->id, line)) return line;
  return std::nullopt;
}

void MissionBingoView::_afterClaimed() {
  // The page may be on its way out when the reward view closes, and then no further ceremony may
  // start.
  if (_InternalIsInExitingStates()) return;
  _isTelling = false;
  UserMissionLogic::GetInstance()->UpdateMissionGroupStatus();
  if (_mainView) _mainView->UpdatePageNoti();
  _TellNext();
}

Routine MissionBingoView::_LightUp(Cells cells, float stagger, float seconds) {
  // The wait must cover the last glow. A line's five cells start at 0 to 0.4 seconds and are done
  // at 0.9, within the wait of 1. All cells then burst together.
  for (size_t i = 0; i < cells.size(); ++i) _Glow(cells[i], LineAlpha, stagger * static_cast<float>(i));
  co_await Seconds(seconds);
  for (size_t index : cells) _Burst(index, LineAlpha);
  co_await Seconds(Beat);
  co_await _ComeToRest();
}

Routine MissionBingoView::_showBingo(size_t line) {
  PlaySound(SfxId::SE_3008);
  co_await _LightUp(Line(line), 0.1f, 2 * Beat);
  // Recorded before the view opens, so that when it closes, _TellNext looks for what comes after
  // this line.
  BingoNews::TellLine(_board->id, line);
  _isTelling = true;
  ReceiveRewardView::PushView(Title::missionBingo, _board->rewardWhenCleared, true,
                              {this, &MissionBingoView::_afterClaimed});
}

Routine MissionBingoView::_ShowWholeBoard() {
  PlaySound(SfxId::SE_3009);
  // 2.5 seconds shared by 25 cells make a stagger of 0.1: the last cell starts at 2.4 and has its
  // full glow at 2.9, just before the burst at 3.
  co_await _LightUp(Spiral(), (WholeBoardSeconds - Beat) / CellCount, WholeBoardSeconds);
  BingoNews::TellLine(_board->id, WholeBoard);
  ReceiveRewardView::PushView(Title::missionBingo, _board->rewardWhenCompleted, true,
                              {this, &MissionBingoView::_afterOpenAll});
}

// ---- On to the next boards

void MissionBingoView::_afterOpenAll() {
  if (_InternalIsInExitingStates()) return;
  // The queue is filled only when empty, so boards still waiting from an earlier one come first. A
  // board that lists itself, isn't available or is still locked is left out.
  if (_openPanelID.empty())
    for (const auto& next : _board->nextGroup())
      if (next && next->id != _board->id && next->isAvailable() && !next->isLocked())
        _openPanelID.push_back(next->id);
  _openNewPanel();
}

void MissionBingoView::_openNewPanel() {
  if (_openPanelID.empty() || !_mainView) return;
  int32_t next = _openPanelID.front();
  // Taken off before the change, so the queue holds only the boards after this one. The option
  // makes Reset keep that queue and open the new board's stars.
  _openPanelID.pop_front();
  _mainView->ChangeView(next, Game::MissionGroupType::BingoEvent, {{"NEED_OPEN_STAR", true}});
}
