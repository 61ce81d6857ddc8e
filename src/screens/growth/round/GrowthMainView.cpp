/*
 * Runs one round of the command screen, from laying out the choices to handing the confirmed one
 * to the controller. `Reset` clears the round's flags, fills the hero panel and the buttons, and
 * ends by selecting a first choice. A press, a drag or a tap leads to `_SelectEvent`, which stores
 * the index and the event and then redraws what depends on them: texts, skills, partners, confirm
 * button and pointers. `_Confirm` may first offer a detour, and `_Decide` locks the buttons until
 * the next `Reset`. `Init` must have built the parts before any of this.
 */
#include "screens/growth/round/GrowthMainView.h"

#include <algorithm>

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthStory.h"
#include "growth/run/GrowthController.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "screens/growth/round/GrowthTutorIcon.h"
#include "screens/growth/round/RunDialogs.h"
#include "story/GrowthLogView.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Ref;
using engine::Vector3;
using Growth::GrowthController;
using Shortcuts = CV::ShortcutExtensions;
using ButtonType = DialogButton::ButtonType;
using Command = Game::Growth::Command;

// The first name differs from its method: looking up `_UpdateEventList` reaches `_ShowEventList`,
// so the string has to stay as it is if the method is renamed.
DESCRIBE(GrowthMainView, BaseView, {"_UpdateEventList", &GrowthMainView::_ShowEventList},
         {"_SelectEvent", &GrowthMainView::_SelectEvent})

namespace {

// The books, by the training type.
constexpr const char* TrainingTypeNames[] = {"WATER", "FIRE", "GRASS", "LIGHT", "DARK", "NONE"};

// `picture` goes to the button as it is, while `title` and `description` are keys for
// `Locale::Get`.
struct FreeCommandLook {
  Command command;
  const char *picture, *title, *description;
};
constexpr FreeCommandLook FreeCommands[] = {{Command::CURE, "CURE", "UI_C05_6", "GROWTH_EVENTDESC_CURE"},
                                            {Command::SLEEP, "SLEEP", "UI_C05_7", "GROWTH_EVENTDESC_SLEEP"},
                                            {Command::DATING, "DATING", "UI_C05_8", "GROWTH_EVENTDESC_DATE"}};

// The left names must match those given to the buttons in `_BuildHeroPanel`. Both status buttons
// are called BTN_STATUS, so one entry serves the two.
constexpr std::pair<const char*, const char*> Popups[] = {{"BTN_STATUS", "GrowthStatusView"},
                                                          {"BTN_ABILITY", "GrowthSkillView"},
                                                          {"BTN_SCORE", "GrowthNPCScoreView"},
                                                          {"BTN_RPG", "GrowthRPGView"}};

auto Controller() {
  return GrowthController::GetInstance();
}

// The result of the search is dereferenced at once, so each command that the controller can offer
// needs an entry in `FreeCommands`.
const FreeCommandLook& FreeCommandOfRound() {
  return *std::ranges::find(FreeCommands, Controller()->GetFreeCommand(), &FreeCommandLook::command);
}

bool IsInTheirElement(const GrowthTutor& tutor, const Growth::GrowthEvent& event) {
  return tutor.bestTrainingType() == event.trainingType();
}

// A cold makes whatever is tiring more so.
int32_t EnergyChangeOf(const Growth::GrowthEvent& event) {
  // The extra applies only where the event has a cost. One that recovers 30 and costs 0 gives +30,
  // cold or not.
  const int32_t cost = event.energyCost();
  return event.energyRecover() - cost +
         (cost > 0 ? Controller()->GetProgress()->littleHero->GetExtraEnergyCost() : 0);
}

// No change gives an empty text. Otherwise 5 becomes "+5" and -20 keeps its own minus sign. The
// wide space at the end separates the energy from the experience when `_DescribeEvent` joins the
// two.
std::string ChangeText(const char* key, int32_t change) {
  return change == 0 ? "" : Locale::Get(key, "@NUM", (change > 0 ? "+" : "") + std::to_string(change)) + "　";
}

void ShowLog() {
  auto views = CV::ViewController::GetInstance();
  Ref<BaseView> log = views->CreateView("GrowthLogView");
  log.As<GrowthLogView>()->RefreshListWithData(DramaController::GetInstance()->logList());
  views->PushView(log);
}

}  // namespace

// --- The round ---

void GrowthMainView::Reset(const CV::ViewOptions&) {
  const auto run = Controller()->GetProgress();
  _btnScore->SetActive(!run->npcs.empty());
  _btnRpg->SetActive(GrowthController::IsRPGExists(*run));
  _done = _dragging = false;
  _confirmButtonCollider->SetEnabled(true);
  // Doubling the current energy avoids a rounded half: of 101, 50 counts as low because 100 < 101,
  // while 50 of 100 does not. It is set before `_ShowHero`, as the idle animation is picked by it.
  _hero.isEnergyLow = 2 * run->littleHero->currentEnergy < run->littleHero->maxEnergy;
  // The header is held only between `OnEnter` and `OnExit`, so a reset outside that time has none
  // to fill.
  if (_headerView) _headerView->SetGrowthInfo();
  if (Controller()->IsNewbieHelperOn()) {
    _skillPointer.Prepare(_btnAbility, "point");
    _choicePointer.Prepare(_layout.Layer("B"), "point3");
  }
  _ShowHero();
  // This ends in `_SelectEvent` and so in `_UpdatePointers`, which is why the pointers get no call
  // of their own here.
  _ShowEventList();
}

// A popup that closes may have changed the figures or `hadClickSkillView`, so the hero and the
// pointers are drawn again. The run may also be gone by then, and `_ShowHero` reads it without a
// check.
void GrowthMainView::BecomeFront() {
  if (_InternalIsInExitingStates() || !Controller()->IsGrowthProgressExist()) return;
  _ShowHero();
  _UpdatePointers();
}

void GrowthMainView::_ShowHero() {
  constexpr int NameMargins = 50;
  const auto hero = Controller()->GetProgress()->littleHero;
  _hero.Show(hero->monsterId, _layout.Layer("L"), _layout.Rect("L_REF_HERO"), SortingOrder);

  Ref<engine::Label> name = _layout.Label("R_TXT_NAME");
  Ref<engine::SpriteWidget> frame = _layout["R_IMG_NAMEBG"]->uiSprite;
  name->SetText(hero->name);
  // The frame grows from its left edge and the name is centred on its own position, both set in
  // `_BuildHeroPanel`. A name 150 wide gets a frame of 200 and stands 100 to the right of the
  // frame's position. The text must be set before its width is read.
  frame->SetWidth(name->Width() + NameMargins);
  name->Object()->SetLocalPosition(frame->Object()->LocalPosition() +
                                   Vector3{frame->LocalRect().width / 2, 0, 0});

  // The order is that of the rows, and `AbilityGains` has to follow it too, since `_DescribeEvent`
  // fills the same labels by index.
  for (size_t i = 0; int32_t value : {hero->hp, hero->atk, hero->spd})
    _statLabelList[i++]->lblValue->SetText(std::to_string(value));
  // Both buttons stand at the same place, so at most one may show: a bad status wins over good
  // ones, and without any status both are hidden.
  _btnStatusBad->SetActive(hero->IsBadStatusExist());
  _btnStatusGood->SetActive(!hero->statuses.empty() && !hero->IsBadStatusExist());
}

// A single event leaves no choice, and without any there is only the free command. Either stands in the
// middle.
void GrowthMainView::_ShowEventList() {
  const int count = Controller()->GetGrowthEventCount();
  // The partners' icons take their phase from this pulse, so it restarts before the selection
  // below sets them up.
  _confirmTweener->Restart();
  for (int i = 0; const Ref<GrowthEventButton>& button : _eventButtonList) {
    button->Object()->SetActive(false);
    // With three events, buttons 0 to 2 take places 1 to 3, button 3 stays hidden and the free
    // command takes place 5. With one event or none, all move to place 3, where a single one is
    // shown.
    button->Object()->SetLocalPosition(
        _layout.Place("B_BUTTONICON_REF_BTN" + std::to_string(count > 1 ? i + 1 : 3)));
    if (i < count) {
      const auto event = Controller()->GetGrowthEvent(i);
      button->Show(TrainingTypeNames[static_cast<size_t>(event->trainingType())]);
      button->SetPartners(event->currentTutors().size() + event->currentNPCs().size());
      // Rivals count as partners above but do not light up the book, just as `_ShowPartners` gives
      // them no up icon.
      button->SetHighlight(std::ranges::any_of(
          event->currentTutors(), [&event](const auto& tutor) { return IsInTheirElement(*tutor, *event); }));
    } else if (i == FreeCommand && count != 1) {
      button->Show(FreeCommandOfRound().picture);
    }
    ++i;
  }
  // This comes after the loop because `_SelectEvent` ignores a button that is not active.
  _SelectEvent(count > 0 ? 0 : FreeCommand);
}

// --- The selected choice ---

void GrowthMainView::OnButtonDragStart(Thing button) {
  // The press itself counts as the first step of the drag, so it already selects the button under
  // the finger.
  _dragging = true;
  OnButtonDrag(button);
}

void GrowthMainView::OnButtonDrag(Thing button) {
  const auto index =
      static_cast<int>(std::ranges::find(_eventButtonList, button->GetComponent<GrowthEventButton>()) -
                       _eventButtonList.begin());
  // A button that is not in the list yields an index of 5, one past `FreeCommand`, and is dropped
  // here. Dropping the current index keeps the sound to one for each change.
  if (!_dragging || _done || index > FreeCommand || index == _eventSelected) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  _SelectEvent(index);
}

void GrowthMainView::_SelectEvent(int index) {
  // A hidden choice is ignored, and an index outside the list makes `at` throw. The current index
  // is let through, because `UpdateCurrentEvent` uses that to redraw everything.
  if (!_eventButtonList.at(static_cast<size_t>(index))->Object()->Active()) return;
  // The index is raised in the initializer, so hidden buttons are counted too and the rest keep
  // their numbers.
  for (int i = 0; const Ref<GrowthEventButton>& button : _eventButtonList)
    if (const bool isSelected = i++ == index; button->Object()->Active()) button->SetSelected(isSelected);
  _eventSelected = index;
  // Set before the calls below, which all read `_currEvent` and not the index.
  _currEvent = Controller()->GetGrowthEvent(index);
  _currEvent ? _DescribeEvent() : _DescribeFreeCommand();
  _ShowPartners();

  const bool isBattle = _IsBattleSelected();
  const PsdUIBuilder::Widget confirm = _layout["B_BTN_CONFIRM"];
  confirm->uiButton->SetSprite(engine::Button::State::Normal,
                               isBattle ? "B_BTN_CONFIRM@IMG_BACK_R" : "B_BTN_CONFIRM@IMG_BACK");
  confirm->uiLabel->SetText(Locale::Get(isBattle ? "UI_C05_21" : "UI_C05_1"));
  confirm->uiLabel->SetEffectColor(isBattle ? Shortcuts::RED_OUTLINE : Shortcuts::BLUE_OUTLINE);
  _UpdatePointers();
}

void GrowthMainView::_DescribeEvent() {
  _layout.Label("B_DIALOG_TXT_TITLE")->SetText(Locale::Get("UI_C05_2", "@EVENT", _currEvent->eventName()));
  _layout.Label("B_DIALOG_TXT_DETAIL")->SetText(_currEvent->info()->GetDescriptionString());
  const int32_t risk = _currEvent->hurtRate();
  _layout.Label("B_TXT_HURT")->SetText(risk > 0 ? Locale::Get("UI_C05_19") + std::to_string(risk) + "%" : "");
  _layout.Label("B_DIALOG_TXT_ENERGY")
      ->SetText(ChangeText("UI_C05_ENERGY", EnergyChangeOf(*_currEvent)) +
                ChangeText("UI_C05_EXP", _currEvent->ExpGain(Game::Growth::ExpType::A)));
  // There are three labels, so there must be no more than three gains.
  for (size_t i = 0; int32_t gain : _currEvent->AbilityGains()) _statLabelList[i++]->SetChange(gain);
  _ShowSkills(_currEvent->GetSkillIdsInResult());
}

// Besides its own texts it clears what the last event left behind: risk, energy, stat changes and
// skills.
void GrowthMainView::_DescribeFreeCommand() {
  const FreeCommandLook& command = FreeCommandOfRound();
  _layout.Label("B_DIALOG_TXT_TITLE")->SetText(Locale::Get(command.title));
  _layout.Label("B_DIALOG_TXT_DETAIL")->SetText(Locale::Get(command.description));
  _layout.Label("B_TXT_HURT")->SetText("");
  _layout.Label("B_DIALOG_TXT_ENERGY")->SetText("");
  for (const Ref<GrowthStatLabel>& stat : _statLabelList) stat->SetChange(0);
  _ShowSkills({});
}

// Their board is no larger than they need, so that it leaves the hero in sight.
void GrowthMainView::_ShowSkills(const std::vector<int32_t>& skillIds) {
  constexpr size_t Columns = 4;
  const PsdUIRectInfo &list = _layout.Rect("B_SKILL_REF_LIST"), &board = _layout.Rect("B_SKILL_IMG_BG");
  // Capping at four keeps the unsigned subtraction from wrapping when there are more skills than
  // columns.
  const size_t freeColumns = Columns - std::min(skillIds.size(), Columns);
  // Two skills leave two columns free, so a list 400 wide moves 200 to the right. Six skills leave
  // none free but need a second row, so everything moves up by half the list's height.
  const Vector3 shift{list.width() / Columns * static_cast<float>(freeColumns),
                      skillIds.size() > Columns ? list.height() / 2 : 0, 0};
  _passiveSkillPrefab->SetUpList({skillIds.begin(), skillIds.end()});
  _passiveSkillPrefab->Object()->SetLocalPosition(list.GetPos(0) + shift);
  _passiveSkillPrefab->Object()->SetActive(!skillIds.empty());
  _layout.Layer("B_SKILL")->SetLocalPosition(shift);
  _layout.Layer("B_SKILL")->SetActive(!skillIds.empty());
  // The layer has moved by `shift` and the picture hangs from its top left corner. Taking x off
  // the width and adding y to the height therefore keeps the right and bottom edges where they
  // were.
  _layout["B_SKILL_IMG_BG"]->uiSprite->SetSize(static_cast<int>(board.width() - shift.x),
                                               static_cast<int>(board.height() + shift.y));
}

void GrowthMainView::_ShowPartners() {
  // Counts the icons filled so far: tutors first, then rivals. Partners beyond the last icon are
  // left out, and icons left over are emptied.
  size_t used = 0;
  auto show = [&](const std::shared_ptr<GrowthTutor>& partner, bool isUp) {
    if (used < _tutorsIcon.size())
      _tutorsIcon[used++]->SetupGrowthTutor(partner, isUp, _confirmTweener->Phase());
  };
  if (_currEvent) {
    for (const auto& tutor : _currEvent->currentTutors()) show(tutor, IsInTheirElement(*tutor, *_currEvent));
    for (const auto& rival : _currEvent->currentNPCs()) show(rival, false);
  }
  while (used < _tutorsIcon.size()) _tutorsIcon[used++]->SetupNoneTutor();
}

bool GrowthMainView::_IsBattleSelected() const {
  return _currEvent && _currEvent->info()->IsBattleEvent();
}

// Shared by `_UpdatePointers` and `_Confirm`, so that the guide and the question agree on when the
// skills are due.
bool GrowthMainView::_ShouldVisitSkills() const {
  return Controller()->IsNewbieHelperOn() && _IsBattleSelected() && !Controller()->hadClickSkillView;
}

void GrowthMainView::_UpdatePointers() {
  constexpr Vector3 BesideBook{64, -102, 0}, BesideLabel{88, -102, 0}, BesideSkills{67, -89, 0};
  // Until the screen has come in nothing is shown. `OnTransitionIn` calls this again once it has.
  if (!_hasComeIn) return;
  const bool visitsSkills = _ShouldVisitSkills(), hasChoice = Controller()->GetGrowthEventCount() > 1;
  visitsSkills ? _skillPointer.PointAt({}, BesideSkills) : _skillPointer.Hide();
  // When the skills are due and there is a single event, only the skill pointer shows. With more
  // events, both do.
  if (!Controller()->IsNewbieHelperOn() || (visitsSkills && !hasChoice)) return _choicePointer.Hide();
  const auto best = static_cast<size_t>(Controller()->GetRecommendedEvent());
  const Vector3 place = _eventButtonList.at(best)->Object()->LocalPosition();
  // To the right of the last book there is a label, and behind that the screen ends.
  _choicePointer.PointAt(place, best == FreeCommand ? BesideLabel : BesideBook, best >= FreeCommand - 1);
}

// --- Buttons ---

void GrowthMainView::OnClickButton(Thing button) {
  const std::string& name = button->Name();
  // After a confirmation the other buttons are dead as well, until `Reset`.
  if (_done) return;
  if (name == "BTNR_LOG") ShowLog();
  if (name == "BTNR_PAUSE") RunDialogs::AskToSuspend(IGameState::State::MainMapState);
  if (name == "confirmButton") _Confirm();
  for (int i = 0; i <= FreeCommand; ++i)
    if (name == "button" + std::to_string(i)) _SelectEvent(i);
  for (const auto& [opener, view] : Popups)
    if (name == opener) CV::ViewController::GetInstance()->PushView(view);
}

void GrowthMainView::_Confirm() {
  constexpr int32_t LastRound = Growth::GrowthStoryInfo::numChapters * Game::Growth::MaxRoundPerChapter;
  const auto run = Controller()->GetProgress();
  // At most one question is asked, and this one goes first. Choosing to go on leads straight to
  // `_Decide`, so the second is not asked after it.
  if (run->GetCurrentRound() == LastRound && GrowthController::IsRPGExists(*run) &&
      run->littleHero->rpgPoint > 0)
    _AskToGoOn("UI_C05_27", "UI_C05_28", "UI_C05_26", "GrowthRPGView");
  else if (_ShouldVisitSkills())
    _AskToGoOn("UI_C05_22", "UI_C05_23", "UI_C05_24", "GrowthSkillView");
  else
    _Decide();
}

void GrowthMainView::_AskToGoOn(const char* title, const char* message, const char* detour,
                                const char* view) {
  // The detour opens its view and leaves the round undecided, so the player has to confirm again
  // afterwards. The callback keeps the bare pointer `view`, which must outlive the dialog, as a
  // literal does.
  DialogController::Show(
      title, message, detour, ButtonType::BottomLongCancel,
      {this, [view](const std::string&) { CV::ViewController::GetInstance()->PushView(view); }}, "UI_C05_25",
      ButtonType::BottomLongOK, {this, [this](const std::string&) { _Decide(); }});
}

// The controller may begin the next round inside the call.
void GrowthMainView::_Decide() {
  // The flag is set before the controller is called. Set afterwards, it would overwrite the
  // `false` of a `Reset` made during the call and lock the new round. A second confirmation stops
  // here.
  if (std::exchange(_done, true)) return;
  _confirmButtonCollider->SetEnabled(false);
  _eventSelected == FreeCommand ? Controller()->DoFreeCommand() : Controller()->DoEvent(_eventSelected);
}
