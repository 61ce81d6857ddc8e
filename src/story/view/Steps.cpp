// When the story view takes the next row, the commands that decide which, and its buttons.
#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/scene/Time.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/parts/ScrollContent.h"
#include "frontend2/parts/TextContents.h"
#include "growth/GrowthEventInfo.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "server/logic/UserSettingLogic.h"
#include "story/StoryText.h"
#include "story/stage/DramaOption.h"
#include "story/view/DramaView.h"
#include "ui/DialogController.h"

using engine::Action;
using engine::Ref;
using enum DramaAction;

namespace {

// Bounds the rows that one run of _PlayNextLine may take, so that a GOTO leading back to itself
// ends in _Fail instead of hanging the program.
constexpr int MostRowsWithoutAWait = 1'000'000;

// An empty cell is none: there is no ending 0.
int32_t NumberOf(const DramaItem& row) {
  if (row.content.empty()) throw std::invalid_argument(std::string(EnumName(row.action)) + " needs a number");
  return MParser::ToInt(row.content);
}

// A speed of 2 gives 0.4 / 2 = 0.2. The speed must not be 0, for it is the divisor.
float FastDuration(const DramaController& controller) {
  return 0.4f / static_cast<float>(controller.fastModeSpd);
}

bool Uncovers(DramaAction command) {
  return command == BGFADEIN || command == BLACKMASKIN || command == WHITEMASKIN;
}

}  // namespace

// --- The step ---

// A row that goes on at once only notes that the next is due, so that the calls don't nest.
void DramaView::_PlayNextLine() {
  // A row such as SETCHAR calls this from inside _PlayRow: AskForRow then only marks the row due
  // and gives false, and the loop of the outer call takes it.
  if (!_story || !_story->AskForRow()) return;
  // _story is tested before each row because _PlayRow may have ended the story. When the reader is
  // away, TakeRow ends the loop but leaves the row due, and _GoOn takes it up later.
  for (int rows = 0; _story && _story->TakeRow(!_IsPaused()); ++rows)
    if (rows < MostRowsWithoutAWait)
      _PlayRow();
    else
      _Fail("The story goes round in a circle");
}

// Plays one row and tells whether the story is still there after it.
bool DramaView::_PlayRow() {
  // A DelayOnClickScreen that still counts for the row before would otherwise act as a tap on the
  // new one.
  StopAllRoutines();
  if (!_story->IsHeld())
    for (const Slot& slot : _char) {
      slot->SetWeak(0, false);
      slot->HideEmoji();
    }
  // NumberOf and others may throw on a bad cell. If that got out of _PlayNextLine, StoryPace would
  // believe that rows are still being taken, and AskForRow would refuse each later one.
  try {
    if (std::optional<DramaItem> row = _controller->PlayEventStartScript())
      _Dispatch(*row);
    else
      _Fail("Drama end without tag [End]");
  } catch (const std::exception& error) {
    _controller->DebugLogCurrentLine();
    _Fail(error.what());
  }
  return _story != nullptr;
}

// Uses the same result as FinishDrama, so a script that breaks ends like one that is skipped.
void DramaView::_Fail(const std::string& reason) {
  Debug::LogError(reason);
  _EndDrama(1);
}

// Handles the rows that steer the script and passes the others to _Present. A case that breaks
// goes on with the next row at the bottom; one that returns leaves that to the method it calls.
void DramaView::_Dispatch(const DramaItem& row) {
  if (row.action == CHAROUT) {
    _currDialog->CloseBubble();
    _backDialog->CloseBubble();
  }
  if (row.action < SETBG || row.action > END) return;
  switch (row.action) {
    case OPTION:
      return _ChooseOption(_controller->GetOptionList());
    case END:
      return _EndDrama(NumberOf(row));
    case GOTO:
      _controller->Goto(row.content);
      break;
    case RAND:
      // With RAND 30, a draw of 42 jumps a line and a draw of 12 goes on with the row that
      // follows.
      if (RandLib::Range(0, 100, RandLib::Sequence::GrowthSystem) >= NumberOf(row))
        _controller->JumpOneLine();
      break;
    case ISWIN:
      // While the variable isn't set the battle counts as won, so only a known false jumps the
      // line.
      if (!_controller->GetVariable(DramaController::IsWin).Or(true)) _controller->JumpOneLine();
      break;
    case ENDOPTION:
    case LABEL:
      break;
    default:
      // Noted before the test for skipping, so that it also holds for rows that are passed over.
      // _IsPaused reads it: from a BGFADEOUT until a command that uncovers the screen, the story
      // doesn't pause.
      if (row.action == BGFADEOUT || Uncovers(row.action)) _isFadedOut = row.action == BGFADEOUT;
      if (!_IsNewSkiping()) return _Present(row);
      if (Uncovers(row.action)) ColorLayer::SetColor({0, 0, 0, 0});  // or a choice would lie behind the mask
  }
  _PlayNextLine();
}

// Every case has to go on in one of three ways: call _PlayNextLine at once, hand over to a method
// that does so when its work is done, or break and let _CheckEnterNextLine decide. A new command
// that does none of these would leave the story standing.
void DramaView::_Present(const DramaItem& row) {
  const auto& [position, action, content] = row;
  _playTutorCardEmoji(row);
  // clang-format off
  switch (action) {
    // These go on at once.
    case SETCHAR:       _SetCharacter(position, content); return _PlayNextLine();
    case CHARFACE:      _ChangeFace(content, position); return _PlayNextLine();
    case SETCHARNAME:   _SlotAt(position)->charName = content; return _PlayNextLine();
    case CLEARCHARNAME: _SlotAt(position)->charName.clear(); return _PlayNextLine();
    case BGM:           _PlayBGM(content); return _PlayNextLine();
    case BGMFADEOUT:    _PlayBGMFadeOut(content); return _PlayNextLine();
    // These when their work is done.
    case MSG: case MSGEX: case MSGS:
                        return _Talk(content, position, action == MSGEX, action == MSGS);
    case MSGADD:        return _TalkAdd(content);
    case CGMSG:         return _CGTalk(position, content);
    case CHARIN:        return _FadeSwipeInChar(position, MParser::ToEnum<DramaDirection>(content));
    case CHAROUT:       return _FadeSwipeOutAndHideChar(position, MParser::ToEnum<DramaDirection>(content));
    // The names cross here: the background fades in by taking the mask out, and BGFADEOUT is the
    // reverse.
    case BGFADEIN:      return _MaskOut(_HoldUntil(action));
    case BGFADEOUT:     return _MaskIn(_HoldUntil(action));
    case BLACKMASKIN: case BLACKMASKOUT: case WHITEMASKIN: case WHITEMASKOUT:
                        return _ColorMask(row);
    case SETBG:         _ChangeBK(content); break;
    // These are only adornment, and are left out in a hurry.
    case EMOJI:         if (!_IsSkiping()) _ShowEmoji(position, content); break;
    case CGIN:          if (!_IsSkiping()) _PlayCG(content); break;
    case CGOUT:         if (!_IsSkiping()) _HideCG(); break;
    case SFX: case VO: case CHARVOICE:
                        if (!_IsSkiping()) _PlaySound(row); break;
    // Whatever _Dispatch lets through and no case above names ends up in _Shake, so a new command
    // needs a case of its own.
    default:            if (!_IsSkiping()) _Shake(row);
  }
  // clang-format on
  _CheckEnterNextLine(false);
}

// --- Waiting ---

Action<> DramaView::_HoldUntil(DramaAction marker) {
  // Held before the caller starts the fade. If two works run at once, the first to finish finds
  // the story still held and does nothing more; the last one goes on.
  _story->Hold(marker);
  // It belongs to the StoryPace, since it uses _story, which is null once the story has ended.
  return {_story.get(), [this, marker] {
            _story->LetGo(marker);
            _CheckEnterNextLine(false);
          }};
}

void DramaView::_CheckEnterNextLine(bool isMsg) {
  if (!_story || _story->IsHeld()) return;
  if (_IsSkiping())
    _PlayNextLine();
  else
    StartRoutine(DelayOnClickScreen(fastMode_ && !isMsg ? 0 : 0.15f));
}

engine::Routine DramaView::DelayOnClickScreen(float seconds) {
  co_await engine::Seconds(seconds);
  // Goes on as a tap does, so whatever holds the story or stops the clock is looked at now and not
  // when the wait began.
  OnClickScreen();
}

void DramaView::OnClickScreen() {
  if (!_story) return;
  // The first tap only completes a line that is still appearing; it takes another to go on.
  if (_isAnimatingTalk) return _TalkAnimationSkip();
  // Must come before IsHeld is asked: a line that has been said holds the story until the tap, and
  // in the other order it would take two taps to leave it.
  _story->Tap();
  if (_story->IsHeld() || engine::Time::Scale() == 0) return;
  _StopTalkSound();
  _cardEmojiPlayable = true;
  _PlayNextLine();
}

// --- Options ---

// In a raising run the best answer isn't always the first.
void DramaView::_ChooseOption(const std::vector<std::string>& texts) {
  std::vector<DramaOptionInfo> options;
  // The index is the option's place in the script and moves along with its text in the swaps
  // below.
  for (const std::string& text : texts)
    options.push_back({static_cast<int32_t>(options.size()), StoryText::ReplaceString(text)});
  const auto count = static_cast<int32_t>(options.size());
  // Without _info, and for DATING, the order of the script stays.
  if (_info && _info->commandId != static_cast<int32_t>(Game::Growth::Command::DATING))
    for (int32_t i = 0; i < count; ++i)
      std::swap(options[static_cast<size_t>(i)], options.at(static_cast<size_t>(_ChooseRandom(count, i))));
  // Taps on the screen don't take a row until _Choose lets go of this marker.
  _story->Hold(OPTION);
  _option->Object()->SetActive(true);
  _option->SetupOptions(options, {_story.get(), [this](int32_t index) { _Choose(index); }});
}

// The result depends on the event and the count alone, so an event shows its options in the same
// order each time. For event 7 with 3 options the remainders are 1 + 1 + 2 = 4, and 4 plus a
// multiple of 3 leaves 1. Each option in turn is swapped with the one at 1, and A B C becomes B C
// A. The count must not be 0.
int32_t DramaView::_ChooseRandom(int32_t count, int32_t time) const {
  return (_eventId % 2 + count * time + _eventId % 3 + _eventId % 5) % count;
}

void DramaView::_Choose(int32_t index) {
  _option->Object()->SetActive(false);
  _story->LetGo(OPTION);
  // The controller has to know the answer before the next row is asked for, because the script
  // reads on from there.
  _controller->ChooseOption(index);
  _PlayNextLine();
}

// --- The end ---

// Nothing of it runs on.
void DramaView::_StopStory() {
  // Comes first, so that anything the calls below set off finds no story and takes no row.
  _story = nullptr;
  StopAllRoutines();
  _StopShake();
  _StopTalkSound();
  _isAnimatingTalk = false;
  _option->Object()->SetActive(false);
  CloseDialog();
}

void DramaView::_EndDrama(int32_t result) {
  // END, a failure and the skip question may all lead here; only the first of them counts.
  if (!_story) return;
  _StopStory();
  _phase = Phase::Told;
  headerView->EnableBtn(false);
  Growth::Gains gains;
  try {
    gains = _controller->OnGetResult(result);
  } catch (const std::exception&) {
    engine::ReportError(this);  // the caller is told all the same
  }
  // Has to start after _StopStory, whose StopAllRoutines would stop it as well.
  StartRoutine(_TellOutcome(std::move(gains), result));
}

void DramaView::_Complete(int32_t result) {
  // Set before the controller is told, so that buttons are already ignored during that call.
  _phase = Phase::Over;
  _controller->OnScriptCompleted(result);
}

void DramaView::FinishDrama() {
  _EndDrama(1);
}

// --- Speed ---

void DramaView::StartFastMode() {
  _fastForwardButton->Target().As<engine::SpriteWidget>()->SetSprite("FOOTER_BTNR_FAST");
  _fastForwardLbl->Object()->SetActive(true);
  animationDuration = FastDuration(*_controller);
  // Otherwise the OnClickScreen below would be spent on the unfinished line instead of going on to
  // the next row.
  if (_isAnimatingTalk) _TalkAnimationSkip();
  fastMode_ = true;
  OnClickScreen();
}

void DramaView::StopFastMode() {
  _fastForwardButton->Target().As<engine::SpriteWidget>()->SetSprite("FOOTER_FAST_OFF");
  _fastForwardLbl->Object()->SetActive(false);
  fastMode_ = false;
  animationDuration = NormalDuration;
}

// --- Buttons ---

void DramaView::OnClickButton(Ref<engine::SceneObject> button) {
  // In Phase::Told the log can still be opened, while AskToSkip finds no story and does nothing.
  if (_phase == Phase::Leaving || _phase == Phase::Over) return;
  if (button->Name() == "BTN_LOG") _ShowLog();
  if (button->Name() == "BTN_SKIP") AskToSkip();
  if (button->Name() == "BTNR_FAST" && !_IsNewSkiping()) _controller->SetFastMode(!_controller->fastMode);
}

// The only way out of a story is its end.
bool DramaView::OnBackButtonEvent() {
  if (_disableGrowthHeader) AskToSkip();
  return true;
}

void DramaView::AskToSkip() {
  using Type = DialogButton::ButtonType;
  // Marks the question as open and reads the old mark in one go, so a second press doesn't open a
  // second dialog. The mark also pauses the story.
  if (!_story || std::exchange(_story->isAsked, true)) return;
  DialogInfo::Ptr question = DialogInfo::OfMessage("確認", "スキップしますか？");
  question->AddBottomButton("LABEL_NO", Type::BottomCancel);
  question->AddBottomButton("LABEL_OK", Type::BottomOK,
                            {_story.get(), [this](const std::string&) { FinishDrama(); }});
  question->dismissCallback = {_story.get(), [this] {
                                 // Cleared before _GoOn, which could take no row while _IsPaused
                                 // still sees the question.
                                 _story->isAsked = false;
                                 _GoOn();
                               }};
  DialogController::Show(question);
}

// Behind the header's menu or the settings, too, it would run on unread and could end there. A black screen
// hides all of these, so it never stops on one.
bool DramaView::_IsPaused() const {
  if (_isFadedOut) return false;
  // A row that is asked for during the pause isn't lost: it stays due until _GoOn.
  return _log || (_story && _story->isAsked) || CV::ViewController::GetInstance()->topView().Get() != this;
}

void DramaView::BecomeFront() {
  BaseView::BecomeFront();
  if (_story) StartRoutine(_GoOnSoon());
}

// By then the view that covered it has begun to leave.
engine::Routine DramaView::_GoOnSoon() {
  co_await engine::Seconds(0.15);
  _GoOn();
}

// The settings may have another speed now. A story whose rows are passed over keeps its own to the end: who
// speaks before which background would be missing.
void DramaView::_GoOn() {
  if (!_IsNewSkiping())
    _controller->fastModeSpd = UserSettingLogic::GetInstance()->GetGrowthDramaFastSpeedUsingValue();
  // StartFastMode worked this out from the speed of that time.
  if (fastMode_) animationDuration = FastDuration(*_controller);
  // Only a row that was already asked for is taken; otherwise closing a dialog would turn a page
  // the reader hasn't finished.
  if (_story && _story->IsRowDue()) _PlayNextLine();
}

void DramaView::_ShowLog() {
  if (_log) return;
  auto resources = CV::ResourceManager::GetInstance();
  // As long as _log is set, _IsPaused holds the story back; goOn empties it before it calls _GoOn.
  Ref<KOVA_DialogBase> dialog = _log = KOVA_Manager::Instance()->DialogPush("", "");
  // This belongs to the view and not to the story, unlike the answers to the skip question,
  // because the log can also be opened after the story has ended.
  const Action<> goOn{this, [this] {
                        _log = {};
                        _GoOn();
                      }};
  dialog->SetUpDialog({}, {}, [dialog, goOn] {
    dialog->PopOut();
    goOn();
  });
  dialog->SetUpDialogButtonText("", Common::Locale::Get("LABEL_CLOSE"), "");
  dialog->CloseButtonActive(false);
  auto list = dialog->SetUpDialog(resources->Load("ScrollContent"))->GetComponent<ScrollContent>();
  list->Resize(580, 600);
  list->SetUp(20, 10, 20, 0, 0);  // its edges fade
  // While they are hidden, the rows aren't arranged anew for each one that is added.
  list->ParentTransForm()->SetActive(false);
  for (const DramaController::LogItemData& entry : _controller->logList())
    if (entry.type != DramaController::LogType::name || entry.content != *LogDialogContent::CharaName)
      list->CreateChild(resources->Load("LogContent"))->GetComponent<LogDialogContent>()->Init(entry);
  list->ParentTransForm()->SetActive(true);
  // The name is shared between logs. Left as it is, it could keep the first name out of the next
  // log.
  LogDialogContent::CharaName->clear();
  list->Object()->GetComponent<engine::CanvasScroll>()->SetPosition({0, 0});  // at the newest line
}
