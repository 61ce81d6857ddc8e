#pragma once

#include <array>
#include <optional>
#include <span>
#include <unordered_map>

#include "app/ApplicationControl.h"
#include "app/sound/MSoundManager.h"
#include "app/sound/SoundIds.h"
#include "foundation/events/MNotificationController.h"

// Music, sound effects and voices, by their ids. One effect sounds at a time, and one voice. What has no
// sound file stays silent.
class SoundManager : public LogicComponent<SoundManager, CV::MSoundManager>,
                     public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;

  using BgmId = ::BgmId;
  using SfxId = ::SfxId;
  using VO = ::VoiceOver;
  using CharaVoiceId = ::CharaVoiceId;

  using MSoundManager::PlayBackgroundMusic;
  // A faded change lets the old music end during the first second and the new one begin during the second.
  // That of the title and the menus always begins at once.
  void PlayBackgroundMusic(BgmId bmgId, bool fade);
  bool FadeOutAllBackgroundMusic(float fadeTime);

  void PlaySoundEffect(SfxId sfxId, bool isOnce = true, float delay = 0);
  void StopSoundEffect(SfxId sfxId, float fadeOutTime = 0);
  bool HasJustBegunEffect() const;  // in this frame

  // With `playOnce`, a line sounds once in a run of the program.
  void PlayVO(VoiceOver voId, float delay = 0, bool playOnce = false);
  // A line of a range, which counts as one for `playOnce`. Returns which.
  VoiceOver PlayRandomVO(VoiceOver inclusiveBegin, VoiceOver inclusiveEnd, float delay = 0,
                         bool playOnce = false, std::span<const VoiceOver> ignoreVoices = {});
  void SetVOPlayed(VoiceOver voId, bool isPlayed) { _voPlayed[size_t(voId)] = isPlayed; }
  std::string GetVODialog(VoiceOver voId) const;

  float VOVolumne() const { return _voMute ? 0 : _voVolumne; }
  void SetVOVolumne(float value);
  void SetMuteVoiceOver(bool isMute);
  bool GetMuteVoiceOver() const { return _voMute; }
  bool isVoicePlaying() const { return _voSFX && _voSFX->IsPlaying(); }

  // False when the character has no such line.
  bool PlayCharaVoice(int32_t charaId, CharaVoiceId charaVoiceId);
  void PlayRandomCharaVoice(int32_t charaId, std::vector<CharaVoiceId> charaVoiceIdList);
  void PlayCharaVoiceWithDelay(int32_t charaId, CharaVoiceId charaVoiceId, float delay);
  void PlayRandomCharaVoiceWithDelay(int32_t charaId, std::vector<CharaVoiceId> charaVoiceIdList,
                                     float delay);

  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

 private:
  using Clip = std::shared_ptr<engine::AudioClip>;

  void _UpdateCache();
  engine::Routine _FillCache();
  Clip _GetClip(SfxId id);
  Clip _GetClip(VoiceOver id);
  Sound& _GetVoiceChannel();  // silenced
  void _After(float delay, engine::Action<> play);

  std::array<Clip, size_t(SfxId::Count)> _sfxCache;
  std::array<Clip, size_t(VoiceOver::Count)> _voCache;
  std::array<bool, size_t(VoiceOver::Count)> _voPlayed{};
  std::unordered_map<std::string, Clip> _charaVoiceMapping;  // misses too
  Channel _seSFX, _voSFX;
  std::optional<uint64_t> _frameOfEffect;  // in which the last one began
  engine::Ref<engine::RunningRoutine> _filling;
  float _voVolumne = 0;
  bool _voMute = false;
};

// Plays a sound when a button is clicked, unless the click has begun another one.
class SFXCaller : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void PlaySFX();

  SfxId sfx = SfxId::None;
  float delay = 0;
};
