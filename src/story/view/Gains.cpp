// The end of a story: what its outcome has changed is told, and the screen goes black.
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "screens/growth/popups/GrowthBingoView.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "story/StoryText.h"
#include "story/stage/DramaAbilityBox.h"
#include "story/view/DramaView.h"

using engine::Panel;
using engine::Ref;
using engine::Routine;
using engine::Seconds;
using Gain = Growth::GrowthResultInfoViewData;

namespace {

// The bubble's label shrinks its letters as text is added; below this size _TellEach drops lines
// instead.
constexpr float SmallestLetters = 20;  // in which gains are told

void PlayGainAbilitySFX(const Gain& gain) {
  using enum Game::Growth::EventResult;
  constexpr Game::Growth::EventResult Heard[] = {EN, SCORE, AB, EXP, GIRL, STATUS, REC, SK, DISC};
  if (std::ranges::count(Heard, gain.resultType) > 0)
    SoundManager::GetInstance()->PlaySoundEffect(gain.isGood ? SfxId::SE_1008 : SfxId::SE_1009);
}

// A bingo without a message opens nothing, just as _TellEach passes over gains without one.
bool OpensBingo(const Gain& gain) {
  return gain.resultType == Game::Growth::EventResult::BINGO && !gain.message.empty();
}

}  // namespace

// The gains are taken by value: the caller's list may be a temporary, while this routine runs on
// long after the call. _TellGains can then borrow them by reference, since this frame outlives it.
Routine DramaView::_TellOutcome(Growth::Gains abilities, int32_t result) {
  co_await _TellGains(abilities);
  if (_IsPaused()) co_await _ReaderIsBack();
  _phase = Phase::Leaving;
  _MaskIn({});
  co_await Seconds(MaskDuration);
  _Complete(result);
}

// The oldest lines make room for new ones.
Routine DramaView::_TellGains(const Growth::Gains& abilities) {
  if (!abilities.empty()) co_await _TellEach(abilities);
  co_await Seconds(_IsSkiping() ? 0.7 : 0.5);
  if (_IsPaused()) co_await _ReaderIsBack();
  // However many bingos the list holds, one screen is opened. Its prizes come back through
  // _TellGains, so a bingo among them opens another.
  if (std::ranges::any_of(abilities, OpensBingo)) co_await _ShowBingo();
}

Routine DramaView::_TellEach(const Growth::Gains& abilities) {
  // Closes the bubbles and, after a full-screen picture, brings back the ordinary one, so that
  // gains are not told in the caption.
  _SetCGMode(false);
  _currDialog->SetBubbleType(DramaPosition::S, false);
  _currDialog->PutBubbleTop(animationDuration * 1.1f, {}, engine::Ease::OutBack);
  co_await Seconds(animationDuration * 1.22f);
  _talkContent.clear();
  for (const Gain& gain : abilities) {
    if (gain.message.empty()) continue;
    PlayGainAbilitySFX(gain);
    _getDramaAbilityBox()->GainAbilityAnim(gain, animationDuration);
    // The log receives each message, even those that the bubble drops below for lack of room.
    _controller->LogAdd(DramaController::LogType::content, gain.message, true);
    _talkContent += (_talkContent.empty() ? "" : "\n") + gain.message;
    _ShowText();
    // Each pass cuts one line and lays the text out anew, as the size is known only after
    // _ShowText. From "A\nB\nC" the first two characters go, leaving "B\nC". A single line stays,
    // however small its letters.
    while (_currDialog->contentL->Layout().CharacterSize() < SmallestLetters &&
           _talkContent.find('\n') != std::string::npos) {
      _talkContent.erase(0, _talkContent.find('\n') + 1);
      _ShowText();
    }
    co_await Seconds(animationDuration);
  }
}

Routine DramaView::_ShowBingo() {
  auto views = CV::ViewController::GetInstance();
  // Empty until the bingo screen reports, so an empty prize list still ends the wait. The callback
  // and the wait share ownership with this routine, and the value stays put while _TellGains reads
  // it.
  auto prizes = std::make_shared<std::optional<Growth::Gains>>();
  const GrowthBingoView::Completed keep = [prizes](Growth::Gains gains) { *prizes = std::move(gains); };
  views->PushView("GrowthBingoView", {{"onComplete", keep}});
  co_await engine::Until([prizes] { return prizes->has_value(); });
  co_await Seconds(0.5);
  views->PopView(views->GetView("GrowthBingoView"));
  co_await Seconds(0.2);
  if (!(*prizes)->empty()) co_await _TellGains(**prizes);
  co_await Seconds(0.5);
}

// One that has finished, or a new one; in front of all others.
Ref<DramaAbilityBox> DramaView::_getDramaAbilityBox() {
  // An inactive box is free for use. With A, B and C, where B is idle, the rotation gives A, C, B;
  // B then gets the greatest depth.
  auto idle = std::ranges::find_if(_boxes, [](const auto& box) { return !box->Object()->Active(); });
  if (idle == _boxes.end())
    _boxes.push_back(_sampleBox->Object()->Copy(Object())->GetComponent<DramaAbilityBox>());
  else
    std::rotate(idle, idle + 1, _boxes.end());
  // Depths are dealt anew on each call, counting up from the front panel's, so the last box lies
  // foremost.
  for (int depth = _frontPanel->GetComponent<Panel>()->Depth(); const Ref<DramaAbilityBox>& box : _boxes)
    box->Object()->GetComponent<Panel>()->SetDepth(++depth);
  return _boxes.back();
}

void DramaView::UpdateEngery() {
  headerView->UpdateEngery();
}
