/*
 * Plays a story's opening clip and, on a clock of its own, the subtitles and voices that go with
 * it. Play starts the clip and reads both lists, and OnUpdate moves through them with one index
 * each as time passes. The end of the clip, the cut of one story, the skip button and the back
 * button all meet in _Finish, which stops the clip and calls the action that was handed in.
 */
#include "screens/growth/preparation/GrowthIntroMovieView.h"

#include "app/MovieManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/HeroFigure.h"
#include "engine/scene/Time.h"
#include "engine/text/Localization.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"

using Common::Locale;

DESCRIBE(GrowthIntroMovieView, BaseView)

namespace {

// The clip of this story is longer than its opening.
constexpr int32_t CutStoryId = 3;
constexpr float CutSeconds = 21.4f;

// A field that is no number counts as time 0.
float TimeOf(const std::string& field) {
  return ReadNumber<float>(TrimSpace(field)).value_or(0);
}

const char* ClipOf(int32_t body) {
  return body == HeroFigure::Boy ? "animation_00_m" : body == HeroFigure::Girl ? "animation_00_f" : nullptr;
}

}  // namespace

std::vector<GrowthIntroMovieView::Subtitle> GrowthIntroMovieView::ReadSubtitles(std::string_view data) {
  const std::vector<std::string> fields = MParser::ToStringArray(data, ',');
  std::vector<Subtitle> subtitles;
  // Takes whole groups of three only. Seven fields give two subtitles, and the seventh is dropped.
  for (size_t i = 0; i + 2 < fields.size(); i += 3)
    subtitles.push_back({TimeOf(fields[i]), TimeOf(fields[i + 1]), Locale::Get(fields[i + 2])});
  return subtitles;
}

// A voice is named by a text, so that a language can choose another, or by its own name.
std::vector<GrowthIntroMovieView::SoundTime> GrowthIntroMovieView::ReadSounds(std::string_view data) {
  const std::vector<std::string> fields = MParser::ToStringArray(data, ',');
  std::vector<SoundTime> sounds;
  for (size_t i = 0; i + 1 < fields.size(); i += 2) {
    const std::string& name = fields[i + 1];
    // The field is tried as a voice's own name first, and as the key of a text only if that fails.
    auto voice = EnumFromName<VoiceOver>(name);
    if (!voice && engine::Localization::Has(name)) voice = EnumFromName<VoiceOver>(Locale::Get(name));
    // An unknown voice keeps its entry as `Count`. OnUpdate then passes over it in silence and
    // goes on to the next.
    sounds.push_back({TimeOf(fields[i]), voice.value_or(VoiceOver::Count)});
  }
  return sounds;
}

void GrowthIntroMovieView::Init() {
  headerComponent = footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  ScreenLayout layout("GrowthIntro");
  layout.Build(Object());
  layout.Layer("BTN_SKIP")->SetName("BTN_SKIP");
  storyLabel_ = layout.Label("TXT_STORY");
}

void GrowthIntroMovieView::Reset(const CV::ViewOptions& options) {
  Play(options.Get<engine::Action<>>("onCompleted"));
  CV::ViewController::GetInstance()->HideBackground();
}

void GrowthIntroMovieView::Play(engine::Action<> onCompleted) {
  _onCompleted = std::move(onCompleted);
  // Clears both flags before the clip starts, as its end may be reported at once.
  hasFinished = _isOver = false;
  const auto run = Growth::GrowthController::GetInstance()->GetProgress();
  _storyId = run->currentStoryId;
  SoundManager::GetInstance()->PlayBackgroundMusic(run->currentBGM, true);
  if (const char* clip = ClipOf(run->littleHero->monsterId))
    MovieManager::GetInstance()->PlaySpine("StoryIntro" + ZeroPadded(_storyId, 2), clip,
                                           {this, [this] { _isOver = true; }});

  const auto story = Growth::GrowthInfoController::GetInstance()->GetStory(_storyId);
  subtitles_ = ReadSubtitles(story ? story->OpSubtitleData() : "");
  sounds_ = ReadSounds(story ? story->OpSoundData() : "");
  storyLabel_->SetText("");
  currSubIdx_ = currSoundIdx_ = 0;
  currTime_ = 0;
}

void GrowthIntroMovieView::OnUpdate() {
  // Also keeps the view idle until Play has been called, since the flag starts out true.
  if (hasFinished) return;
  const float last = std::exchange(currTime_, currTime_ + engine::Time::Delta());
  // The start of the span belongs to the frame and its end to the next, so no time is met twice or
  // missed. If a frame goes from 1.98 to 2.01, it meets 2.0, and the next one starts at 2.01.
  auto passes = [&](float time) { return last <= time && time < currTime_; };
  // The end is checked before the start, so a subtitle that begins just as another ends appears in
  // the same frame. Both lists must be in order of time, as only the current entry is looked at.
  if (currSubIdx_ < subtitles_.size() && passes(subtitles_[currSubIdx_].EndTime)) {
    storyLabel_->SetText("");
    ++currSubIdx_;
  }
  if (currSubIdx_ < subtitles_.size() && passes(subtitles_[currSubIdx_].StartTime))
    storyLabel_->SetText(subtitles_[currSubIdx_].Words);
  // A loop, because several voices may fall within one frame.
  for (; currSoundIdx_ < sounds_.size() && passes(sounds_[currSoundIdx_].StartTime); ++currSoundIdx_)
    if (const VoiceOver voice = sounds_[currSoundIdx_].SoundName; voice != VoiceOver::Count)
      SoundManager::GetInstance()->PlayVO(voice);

  // An opening without a clip is over before the screen is there, and the next one must not overtake it.
  if ((_isOver || (_storyId == CutStoryId && last >= CutSeconds)) && IsReady()) _Finish();
}

void GrowthIntroMovieView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  if (button->Name() == "BTN_SKIP") _Finish();
}

bool GrowthIntroMovieView::OnBackButtonEvent() {
  // An early press is swallowed: it neither finishes the opening nor leaves the screen.
  if (IsReady()) _Finish();
  return true;
}

void GrowthIntroMovieView::_Finish() {
  // The clip's end and a skip may both arrive, but only the first one counts.
  if (std::exchange(hasFinished, true)) return;
  MovieManager::GetInstance()->Stop();
  // The action is taken out of the member before it runs, so it can't be called again from here.
  std::exchange(_onCompleted, {})();
}

// Whoever opened it unloads the clip at its end. If it has none, nobody would.
void GrowthIntroMovieView::Cleanup() {
  if (!std::exchange(hasFinished, true)) MovieManager::GetInstance()->Unload();
}
