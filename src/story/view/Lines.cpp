// What is said in a story: a bubble comes up, its text is typed, and it waits for a tap.
#include "app/sound/SoundManager.h"
#include "foundation/text/Locale.h"
#include "story/StoryText.h"
#include "story/view/DramaView.h"

using enum DramaAction;
using LogType = DramaController::LogType;

namespace {

// A line of 100 characters takes about three seconds.
constexpr double SecondsPerCharacter = 0.03;
constexpr DramaAction Sounds[] = {SFX, VO, CHARVOICE},
                      Gestures[] = {EMOJI, BGSHAKE, CHARSHAKE, DIALOGUESHAKE};

// The range test relies on the slot positions standing together in the enum, from L to R.
bool IsSlot(DramaPosition position) {
  return position >= DramaPosition::L && position <= DramaPosition::R;
}

}  // namespace

void DramaView::_Talk(const std::string& text, DramaPosition position, bool burst, bool weak) {
  // Held from here until _OnTalkEnd, which lets go at once in fast mode and at a tap otherwise.
  _story->Hold(MSG);
  // The old bubble goes to the back and the two trade roles, so the new line rises in the other
  // one. The caption is left out, as it must not become the back bubble.
  if (_currDialog->Object()->Active() && _currDialog != _cgDialog) {
    _currDialog->PutBubbleBot(animationDuration);
    std::swap(_currDialog, _backDialog);
  }
  for (const Slot& slot : _char)
    if (position == DramaPosition::ALL || (IsSlot(position) && slot == _SlotAt(position)))
      weak ? slot->SetWeak(animationDuration, true) : slot->PlayOnTurnAction(animationDuration);
  // Without a slot there is no speaker: nothing is logged as a name, and _preTalkName keeps the
  // last one. A speaker who goes on after such a line therefore counts as the same.
  const std::string name = IsSlot(position) ? _SlotAt(position)->charName : "";
  if (IsSlot(position)) _LogSpeaker(name);
  _SetTalkContent(StoryText::ReplaceString(text));

  _currDialog->SetBubbleType(position, burst);
  _SetFocus(position);
  // Text and typing wait for the bubble's rise. Position and name are captured by value because
  // the callback may run after this method has returned.
  _currDialog->PutBubbleTop(_IsSkiping() ? 0 : animationDuration,
                            {_story.get(), [this, position, name] { _BeginLine(position, name); }},
                            engine::Ease::InQuad);
}

// For the speakers Ann, Ann, Bob: the first entry has no dividing line, the second passes false
// for a repeated name, and the third puts a dividing line before Bob. An empty name passes true
// even when repeated.
void DramaView::_LogSpeaker(const std::string& name) {
  const bool isAnother = name != _preTalkName;
  if (isAnother && !_preTalkName.empty()) _controller->LogAdd(LogType::dividingLine, name, true);
  _controller->LogAdd(LogType::name, name, isAnother || name.empty());
  _preTalkName = name;
}

void DramaView::_SetTalkContent(std::string content) {
  _talkContent = std::move(content);
  _controller->LogAdd(LogType::content, _talkContent, true);
}

// The bubble is there.
void DramaView::_BeginLine(DramaPosition position, const std::string& name) {
  // A companion may have ended the story, so nothing of the line may be started after a false.
  if (!_PlayCompanions(false)) return;
  _currDialog->SetName(position, name);
  if (!_IsSkiping()) _PlayTalkSound();
  TalkAnimation(0);
}

void DramaView::_TalkAdd(const std::string& text) {
  _story->Hold(MSG);
  // Read before the label gets the longer text. With 12 characters already there, typing goes on
  // from 12 instead of starting over.
  const int typed = _currDialog->contentL->Layout().CharacterCount();
  _SetTalkContent(_talkContent + StoryText::ReplaceString(text));
  _currDialog->HideArrow();
  if (!_PlayCompanions(false)) return;
  if (!fastMode_) _PlayTalkSound();
  TalkAnimation(typed);
}

void DramaView::_CGTalk(DramaPosition position, const std::string& text) {
  if (_IsSkiping()) return _Talk(text, position, false, false);
  _story->Hold(MSG);
  // This second hold is let go by a tap alone, so it still stands when fast mode lets go of MSG.
  if (_controller->GetNextAction() == CGOUT) {  // the picture stays until a tap, however fast the story runs
    _story->Hold(CGMSG);
    _story->LetGoAtTap(CGMSG);
  }
  const std::string line = StoryText::ReplaceString(text);
  // The caption bubble is built with a text label but no name label, so the speaker's name is put
  // into the text itself.
  _SetTalkContent(IsSlot(position)
                      ? Common::Locale::Get("DRAMA_CG_MSG", "@CHAR",
                                            StoryText::Literally(_SlotAt(position)->charName), "@MSG", line)
                      : line);
  // Gestures are not drawn into a caption's line; they keep their own turn.
  if (_PlayCompanions(true)) TalkAnimation(0);
}

// Sounds and gestures that follow a line begin with it. False where one of them has ended the story.
bool DramaView::_PlayCompanions(bool onlySounds) {
  auto isNext = [this](const auto& commands) {
    return std::ranges::count(commands, _controller->GetNextAction()) > 0;
  };
  // The next action is asked for anew after each row. For SFX, VO, EMOJI all three begin with a
  // spoken line, but with only sounds allowed the loop stops before EMOJI.
  while (isNext(Sounds) || (!onlySounds && isNext(Gestures)))
    if (!_PlayRow()) return false;
  return true;
}

// --- Typing ---

void DramaView::_ShowText() {
  _currDialog->contentL->SetText(
      StoryText::ApplyStringColor(_talkContent, isCGPlaying ? engine::Color{1, 1, 1, 1} : _baseColor));
}

// In fast mode the text stands complete at once and the line ends within this call, without a
// typewriter.
void DramaView::TalkAnimation(int start) {
  _ShowText();
  if (fastMode_) return _OnTalkEnd(true);
  _isAnimatingTalk = true;
  _typewriter = StartRoutine(_Type(start));
}

engine::Routine DramaView::_Type(int start) {
  // The label is kept from the start, so a swap of _currDialog cannot turn the typing to another
  // bubble.
  const engine::Ref<engine::Label> label = _currDialog->contentL;
  // Five characters from 0 show 0, 1, 2, 3 and 4 in turn; the last appears when _OnTalkEnd lifts
  // the limit. If nothing is left to type, the line ends at once.
  for (int shown = start; shown < label->Layout().CharacterCount(); ++shown) {
    label->SetShownCharacters(shown);
    co_await engine::Seconds(SecondsPerCharacter);
  }
  _OnTalkEnd(false);
}

// Both ways of finishing a line meet here: typing that ran to its end, and text shown whole at
// once.
void DramaView::_OnTalkEnd(bool skipped) {
  if (_typewriter) _typewriter->Stop();
  _isAnimatingTalk = false;
  _currDialog->contentL->SetShownCharacters(-1);
  _currDialog->ShowArrow(_IsSkiping() ? 0 : animationDuration);
  // An addition belongs to the same line, so it is played before the line can be let go. If the
  // reader skipped the typing, the skip covers the added text too.
  if (_controller->GetNextAction() == MSGADD) {
    if (!_PlayRow()) return;
    if (skipped && _isAnimatingTalk) _TalkAnimationSkip();
  }
  if (!fastMode_) {
    _StopTalkSound();
    _story->LetGoAtTap(MSG);
    return;
  }
  // The sound fades with the story's speed: at speed 2 it is stopped after 0.153 seconds.
  StartRoutine(_StopTalkSoundAfter(0.306f / static_cast<float>(_controller->fastModeSpd)));
  _story->LetGo(MSG);
  _CheckEnterNextLine(true);
}

void DramaView::CloseDialog() {
  for (const engine::Ref<DialogBubble>& bubble : {_backDialog, _currDialog, _cgDialog}) bubble->CloseBubble();
}

// --- The sound of talking ---

void DramaView::_PlayTalkSound() {
  // The flag makes repeated calls start the sound once; _StopTalkSound clears it, so a second stop
  // does nothing.
  if (!std::exchange(_talkSoundPlaying, true))
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1020, false);
}

void DramaView::_StopTalkSound() {
  if (std::exchange(_talkSoundPlaying, false))
    SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_1020, 0.1f);
}

engine::Routine DramaView::_StopTalkSoundAfter(float seconds) {
  co_await engine::Seconds(seconds);
  _StopTalkSound();
}
