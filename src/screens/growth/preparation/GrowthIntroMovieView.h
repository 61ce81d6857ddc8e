#pragma once

#include "app/sound/SoundIds.h"
#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

// Plays the opening of the run's story with its subtitles and voices. The option "onCompleted" runs once, at
// its end or when the player skips it.
class GrowthIntroMovieView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  struct Subtitle {
    float StartTime = 0, EndTime = 0;
    std::string Words;
  };
  struct SoundTime {
    float StartTime = 0;
    VoiceOver SoundName = VoiceOver::Count;  // `Count`: none
  };
  // From a story's lists: "start,end,key,…" and "start,voice,…". What is incomplete is left out.
  static std::vector<Subtitle> ReadSubtitles(std::string_view data);
  static std::vector<SoundTime> ReadSounds(std::string_view data);

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;  // as its button "skip"
  void OnUpdate() override;

  void Play(engine::Action<> onCompleted);

 private:
  void _Finish();

  engine::Ref<engine::Label> storyLabel_;
  engine::Action<> _onCompleted;
  std::vector<Subtitle> subtitles_;
  std::vector<SoundTime> sounds_;
  size_t currSubIdx_ = 0, currSoundIdx_ = 0;
  int32_t _storyId = 0;
  float currTime_ = 0;
  bool _isOver = false;  // and waits to be reported
  bool hasFinished = true;
};
