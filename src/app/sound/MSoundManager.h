#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/platform/Audio.h"
#include "engine/scene/SceneObject.h"

namespace CV {

// Music and sound effects on channels of its own object. A channel that isn't playing is free; there are as
// many as were ever needed at once.
class MSoundManager : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // One sound player.
  class Sound {
   public:
    explicit Sound(engine::Ref<engine::AudioSource> source) : _audioSource(source) {}

    void Play(std::shared_ptr<engine::AudioClip> clip, const std::string& name, float volume, bool isOnce);
    // The volume rises from 0 over `seconds`, after a delay of the same length.
    void FadeIn(float volume, float seconds);
    void Stop(float fadeOutTime = 0);
    void Pause(float fadeOutTime = 0);
    void Resume(float volume, float fadeInTime = 0);
    void Mute(bool isMute) { _audioSource->SetMuted(isMute); }
    void UpdateVolume(float volume);  // ends a fade

    bool IsPlaying() const { return _audioSource && _audioSource->IsPlaying(); }
    std::string currentClipName() const { return IsPlaying() ? _name : ""; }

   private:
    engine::NewTween _FadeTo(float volume, float seconds);

    engine::Ref<engine::AudioSource> _audioSource;
    engine::Ref<engine::Tween> _fade;
    std::string _name;  // empty once it is to end
  };

  virtual void Init() {}

  // From 0 to 1.
  float BgmVolume() const { return _bgmVolume; }
  void SetBgmVolume(float value);
  float SfxVolume() const { return _sfxMute ? 0 : _sfxVolume; }
  void SetSfxVolume(float value);

  // Does nothing for the music that is playing, or for one that doesn't exist.
  void PlayBackgroundMusic(const std::string& name, bool fade) { PlayBackgroundMusic(name, fade, fade); }
  void PlayBackgroundMusic(const std::string& name, bool fadein, bool fadeout);
  // Whether anything was playing.
  bool StopAllBackgroundMusic(bool fade = false, bool willNotResume = true);
  void PauseBackgroundMusic(bool fade = false);
  void ResumeBackgroundMusic(bool fade = false);
  bool IsBackgroundMusicPlaying(const std::string& name) const;
  void SetMuteBackgroundMusic(bool isMute);  // the last music starts again with the sound
  bool GetMuteBackgroundMusic() const { return _bgmMute; }

  void SetMuteSoundEffect(bool isMute);
  bool GetMuteSoundEffect() const { return _sfxMute; }
  void StopSound(const std::string& name, float fadeOutTime = 0);

 protected:
  using Channel = std::shared_ptr<Sound>;

  Channel _MakeChannel(bool muted);
  Channel _GetAvailableSoundEffect() { return _GetFree(_soundEffects, _sfxMute); }
  // Null without one.
  static std::shared_ptr<engine::AudioClip> _LoadAudioClip(const std::string& name);

  float _fadeTime = 1;

 private:
  Channel _GetFree(std::vector<Channel>& channels, bool muted);

  float _bgmVolume = 1, _sfxVolume = 1;
  bool _bgmMute = false, _sfxMute = false;
  std::string _lastBgm;  // plays again when the music is unmuted
  std::vector<Channel> _backgoundMusics, _soundEffects;
};

}  // namespace CV
