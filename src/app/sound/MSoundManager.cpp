/*
 * Plays music and effects on channels that each wrap one AudioSource and keep track of one fade.
 * Starting music loads the clip, stops what is playing, takes a free channel and optionally fades
 * it in. Volume and mute are held for music and effects separately and passed on to their existing
 * channels, while `_lastBgm` remembers which music to bring back after unmuting.
 */
#include "app/sound/MSoundManager.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"

namespace CV {

using engine::AudioSource;
using engine::Tween;

DESCRIBE(MSoundManager, engine::Component)

void MSoundManager::Sound::Play(std::shared_ptr<engine::AudioClip> clip, const std::string& name,
                                float volume, bool isOnce) {
  if (!clip) return;
  // Finishes a leftover fade before the new clip goes in; a fade-out still running from Stop would
  // later take that clip away.
  UpdateVolume(volume);
  _name = name;
  _audioSource->SetClip(std::move(clip));
  _audioSource->SetLoop(!isOnce);
  _audioSource->Play();
}

engine::NewTween MSoundManager::Sound::_FadeTo(float volume, float seconds) {
  // Two tweens on one source would both write its volume, so the earlier one is dropped first.
  if (_fade) _fade->Kill();
  auto tween = Tween::To(_audioSource, &AudioSource::Volume, &AudioSource::SetVolume, volume, seconds);
  _fade = tween;
  return _fade.Get();
}

void MSoundManager::Sound::FadeIn(float volume, float seconds) {
  _audioSource->SetVolume(0);
  // Waits as long as the fade itself lasts. With 2 seconds, the channel is silent for 2 and then
  // rises for 2, which leaves time for the previous music to fade out.
  _FadeTo(volume, seconds)->SetDelay(seconds);
}

void MSoundManager::Sound::Stop(float fadeOutTime) {
  _name.clear();  // whoever wants the same while it fades gets it anew
  // The clip goes only when the fade is over; taking it at once would cut the sound off.
  if (fadeOutTime > 0)
    _FadeTo(0, fadeOutTime)->OnComplete({_audioSource, [source = _audioSource] {
                                           source->SetClip(nullptr);
                                         }});
  else
    _audioSource->SetClip(nullptr);
}

void MSoundManager::Sound::Pause(float fadeOutTime) {
  if (fadeOutTime > 0)
    _FadeTo(0, fadeOutTime)->OnComplete({_audioSource, &AudioSource::Pause});
  else
    _audioSource->Pause();
}

void MSoundManager::Sound::Resume(float volume, float fadeInTime) {
  _audioSource->Resume();
  if (fadeInTime <= 0) return;
  _audioSource->SetVolume(0);
  _FadeTo(volume, fadeInTime);
}

void MSoundManager::Sound::UpdateVolume(float volume) {
  // A fade left running would overwrite the new volume at its next step.
  if (_fade) _fade->Complete();
  _audioSource->SetVolume(volume);
}

void MSoundManager::SetBgmVolume(float value) {
  // Limited to 0 through 1, so 1.3 is stored as 1. Channels that are silent now get the value too.
  _bgmVolume = engine::Clamp01(value);
  for (const Channel& music : _backgoundMusics) music->UpdateVolume(_bgmVolume);
}

void MSoundManager::SetSfxVolume(float value) {
  _sfxVolume = engine::Clamp01(value);
  for (const Channel& effect : _soundEffects) effect->UpdateVolume(_sfxVolume);
}

void MSoundManager::PlayBackgroundMusic(const std::string& name, bool fadein, bool fadeout) {
  if (IsBackgroundMusicPlaying(name)) return;
  auto clip = _LoadAudioClip(name);
  // Checked before anything is stopped, so a missing clip leaves the current music playing.
  if (!clip) return;
  StopAllBackgroundMusic(fadeout);
  // Set after the stop, which can clear it, and before playback, so the name is known even while
  // music is muted.
  _lastBgm = name;
  Channel music = _GetFree(_backgoundMusics, _bgmMute);
  music->Play(clip, name, _bgmVolume, false);
  if (fadein) music->FadeIn(_bgmVolume, _fadeTime);
}

// Returns whether any channel was playing. With `willNotResume`, unmuting later won't bring the
// music back.
bool MSoundManager::StopAllBackgroundMusic(bool fade, bool willNotResume) {
  if (willNotResume) _lastBgm.clear();
  bool any = false;
  for (const Channel& music : _backgoundMusics) {
    if (!music->IsPlaying()) continue;
    music->Stop(fade ? _fadeTime : 0);
    any = true;
  }
  return any;
}

void MSoundManager::PauseBackgroundMusic(bool fade) {
  for (const Channel& music : _backgoundMusics)
    if (music->IsPlaying()) music->Pause(fade ? _fadeTime : 0);
}

void MSoundManager::ResumeBackgroundMusic(bool fade) {
  for (const Channel& music : _backgoundMusics)
    if (!music->IsPlaying()) music->Resume(_bgmVolume, fade ? _fadeTime : 0);
}

bool MSoundManager::IsBackgroundMusicPlaying(const std::string& name) const {
  return std::ranges::any_of(_backgoundMusics, [&](const Channel& music) {
    return music->IsPlaying() && music->currentClipName() == name;
  });
}

void MSoundManager::SetMuteBackgroundMusic(bool isMute) {
  _bgmMute = isMute;
  for (const Channel& music : _backgoundMusics) music->Mute(isMute);
  // Does nothing if that music is still playing. The name is copied because PlayBackgroundMusic
  // takes a reference, and clearing `_lastBgm` on the way would empty it.
  if (!isMute && !_lastBgm.empty()) PlayBackgroundMusic(std::string(_lastBgm), false);
}

void MSoundManager::SetMuteSoundEffect(bool isMute) {
  _sfxMute = isMute;
  for (const Channel& effect : _soundEffects) effect->Mute(isMute);
}

void MSoundManager::StopSound(const std::string& name, float fadeOutTime) {
  // The same effect may be playing on several channels; each of them is stopped.
  for (const Channel& effect : _soundEffects)
    if (effect->IsPlaying() && effect->currentClipName() == name) effect->Stop(fadeOutTime);
}

MSoundManager::Channel MSoundManager::_MakeChannel(bool muted) {
  auto channel = std::make_shared<Sound>(Object()->AddComponent<AudioSource>());
  channel->Mute(muted);
  return channel;
}

// Reuses a channel that isn't playing and adds one only when all are busy, so the list grows to
// the largest number needed at once. A reused channel already has the right mute state, because
// the mute setters go through the whole list.
MSoundManager::Channel MSoundManager::_GetFree(std::vector<Channel>& channels, bool muted) {
  auto found = std::ranges::find_if(channels, [](const Channel& channel) { return !channel->IsPlaying(); });
  if (found != channels.end()) return *found;
  return channels.emplace_back(_MakeChannel(muted));
}

std::shared_ptr<engine::AudioClip> MSoundManager::_LoadAudioClip(const std::string& name) {
  // An empty name gives null quietly, whereas a missing clip is reported as a fault by the
  // manager. The `true` keeps the clip out of the resource cache, so the manager doesn't hold on
  // to it after playback.
  return name.empty() ? nullptr : ResourceManager::GetInstance()->Load<engine::AudioClip>(name, true);
}

}  // namespace CV
