/*
 * Turns ids into clips and plays them on one channel for effects and one for voices, stopping what
 * the channel played before. Clips sit in caches that a routine fills in the background, while a
 * request that comes sooner loads its own clip. Delayed calls wait in a routine and then enter the
 * same methods without a delay. `Init` sets the music volume and registers for the notification
 * that empties and refills the caches.
 */
#include "app/sound/SoundManager.h"

#include <algorithm>

#include "app/SystemControl.h"
#include "app/resource/ResourceManager.h"
#include "engine/math/Random.h"
#include "engine/objects/EnumNames.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"

using CV::MNotificationIndex;

DESCRIBE(SoundManager, CV::MSoundManager)
DESCRIBE(SFXCaller, engine::Component, {"sfx", &SFXCaller::sfx}, {"delay", &SFXCaller::delay},
         {"PlaySFX", &SFXCaller::PlaySFX})

namespace {

constexpr float MusicVolume = 0.3f;

std::string PathOf(SfxId id) {
  return "SE/" + EnumName(id);
}
std::string PathOf(VoiceOver id) {
  return "VO/" + EnumName(id);
}

engine::Routine PlayLater(float delay, engine::Action<> play) {
  co_await engine::Seconds(delay);
  play();
}

}  // namespace

void SoundManager::Init() {
  CV::MNotificationController::GetInstance()->RegisterObserver(this, MNotificationIndex::AssetBundle_Updated);
  SetBgmVolume(MusicVolume);
  _UpdateCache();
}

void SoundManager::HandleNotification(MNotificationIndex, engine::Identity, const engine::Value&) {
  engine::Log::Info("Reload Sound Cache");
  _UpdateCache();
}

void SoundManager::_UpdateCache() {
  _sfxCache = {};
  _voCache = {};
  // A fill still under way is stopped first, or two routines would walk the same arrays after an
  // update.
  if (_filling) _filling->Stop();
  _filling = StartRoutine(_FillCache());
}

// One a frame; what is wanted earlier is loaded then.
engine::Routine SoundManager::_FillCache() {
  for (size_t i = 0; i < _sfxCache.size(); ++i) {
    co_await engine::NextFrame();
    _GetClip(SfxId(i));
  }
  if (!SystemControl::GetInstance()->IsVoiceOverEnabled()) co_return;
  for (size_t i = 0; i < _voCache.size(); ++i) {
    co_await engine::NextFrame();
    _GetClip(VoiceOver(i));
  }
}

SoundManager::Clip SoundManager::_GetClip(SfxId id) {
  Clip& clip = _sfxCache[size_t(id)];
  if (!clip) clip = _LoadAudioClip(PathOf(id));
  return clip;
}

SoundManager::Clip SoundManager::_GetClip(VoiceOver id) {
  Clip& clip = _voCache[size_t(id)];
  if (!clip) clip = _LoadAudioClip(PathOf(id));
  return clip;
}

void SoundManager::_After(float delay, engine::Action<> play) {
  StartRoutine(PlayLater(delay, std::move(play)));
}

void SoundManager::PlayBackgroundMusic(BgmId bmgId, bool fade) {
  PlayBackgroundMusic(EnumName(bmgId), fade && bmgId != BgmId::PZ_main_theme_3, fade);
}

bool SoundManager::FadeOutAllBackgroundMusic(float fadeTime) {
  // The given time takes the place of `_fadeTime` just for this call; putting the old value back
  // keeps later fades at their usual length.
  float usual = std::exchange(_fadeTime, fadeTime);
  bool any = StopAllBackgroundMusic(true);
  _fadeTime = usual;
  return any;
}

void SoundManager::PlaySoundEffect(SfxId sfxId, bool isOnce, float delay) {
  // The delayed call comes back with the default delay of 0 and so goes on below; until then the
  // current effect is left alone.
  if (delay > 0) return _After(delay, {this, [this, sfxId, isOnce] { PlaySoundEffect(sfxId, isOnce); }});
  if (_seSFX)
    _seSFX->Stop();
  else
    _seSFX = _GetAvailableSoundEffect();
  // `None` and `Default` get here after the running effect was stopped, and must leave before they
  // index the cache. They don't count as an effect begun in this frame.
  if (sfxId >= SfxId::Count) return;
  _seSFX->Play(_GetClip(sfxId), EnumName(sfxId), SfxVolume(), isOnce);
  _frameOfEffect = engine::Time::FrameCount();
}

bool SoundManager::HasJustBegunEffect() const {
  return _frameOfEffect == engine::Time::FrameCount();
}

void SoundManager::StopSoundEffect(SfxId sfxId, float fadeOutTime) {
  StopSound(EnumName(sfxId), fadeOutTime);
}

CV::MSoundManager::Sound& SoundManager::_GetVoiceChannel() {
  if (_voSFX)
    _voSFX->Stop();
  else
    _voSFX = _MakeChannel(_voMute);
  return *_voSFX;
}

void SoundManager::PlayVO(VoiceOver voId, float delay, bool playOnce) {
  // The mark is set on request, not when the sound begins, so a second request during the delay is
  // dropped.
  if (playOnce && std::exchange(_voPlayed[size_t(voId)], true)) return;
  if (!SystemControl::GetInstance()->IsVoiceOverEnabled()) return;
  // `playOnce` is left out here, since the mark just set would make the delayed call return.
  if (delay > 0) return _After(delay, {this, [this, voId] { PlayVO(voId); }});
  _GetVoiceChannel().Play(_GetClip(voId), EnumName(voId), _voVolumne, true);
}

VoiceOver SoundManager::PlayRandomVO(VoiceOver inclusiveBegin, VoiceOver inclusiveEnd, float delay,
                                     bool playOnce, std::span<const VoiceOver> ignoreVoices) {
  std::vector<VoiceOver> lines;
  for (auto i = int32_t(inclusiveBegin); i <= int32_t(inclusiveEnd); ++i)
    if (std::ranges::find(ignoreVoices, VoiceOver(i)) == ignoreVoices.end()) lines.push_back(VoiceOver(i));
  // Nothing is left to draw when every line is ignored or the range is reversed; the caller still
  // gets an id, though nothing plays.
  if (lines.empty()) return inclusiveBegin;
  VoiceOver drawn = lines[size_t(engine::Random::Range(0, int(lines.size())))];
  if (playOnce) {
    // The first line's mark speaks for the range. From `VO_Shop_1` to `VO_Shop_3`, the first call
    // marks all three and the next one returns a draw without playing it.
    if (_voPlayed[size_t(inclusiveBegin)]) return drawn;
    std::fill(_voPlayed.begin() + int(inclusiveBegin), _voPlayed.begin() + int(inclusiveEnd) + 1, true);
  }
  PlayVO(drawn, delay);
  return drawn;
}

std::string SoundManager::GetVODialog(VoiceOver voId) const {
  return Common::Locale::Get(EnumName(voId));
}

void SoundManager::SetVOVolumne(float value) {
  _voVolumne = engine::Clamp01(value);
  if (_voSFX) _voSFX->UpdateVolume(_voVolumne);
}

void SoundManager::SetMuteVoiceOver(bool isMute) {
  _voMute = isMute;
  if (_voSFX) _voSFX->Mute(isMute);
}

bool SoundManager::PlayCharaVoice(int32_t charaId, CharaVoiceId charaVoiceId) {
  if (!SystemControl::GetInstance()->IsVoiceOverEnabled()) return false;
  Sound& voice = _GetVoiceChannel();
  std::string path = "chara/" + std::to_string(charaId) + "/" + EnumName(charaVoiceId);
  // A miss stays in the map as null, so a missing line is not loaded again on the next request.
  // The voice before it has been stopped by then, even if this one is missing.
  auto [found, isNew] = _charaVoiceMapping.try_emplace(path);
  if (isNew) found->second = CV::ResourceManager::GetInstance()->TryLoad<engine::AudioClip>(path, true);
  if (!found->second) return false;
  voice.Play(found->second, EnumName(charaVoiceId), _voVolumne, true);
  return true;
}

void SoundManager::PlayRandomCharaVoice(int32_t charaId, std::vector<CharaVoiceId> charaVoiceIdList) {
  while (!charaVoiceIdList.empty()) {
    auto drawn = charaVoiceIdList.begin() + engine::Random::Range(0, int(charaVoiceIdList.size()));
    if (PlayCharaVoice(charaId, *drawn)) return;
    // A line that can't be played is taken out of this method's own copy, so there is at most one
    // try per entry.
    charaVoiceIdList.erase(drawn);
  }
}

void SoundManager::PlayCharaVoiceWithDelay(int32_t charaId, CharaVoiceId charaVoiceId, float delay) {
  _After(delay, {this, [=, this] { PlayCharaVoice(charaId, charaVoiceId); }});
}

void SoundManager::PlayRandomCharaVoiceWithDelay(int32_t charaId, std::vector<CharaVoiceId> charaVoiceIdList,
                                                 float delay) {
  _After(delay, {this, [=, this] { PlayRandomCharaVoice(charaId, charaVoiceIdList); }});
}

// It hears of the click after the button has acted. Touches come first in a frame, so an effect of this frame
// is the answer to the click, such as the melody of a defeat.
void SFXCaller::PlaySFX() {
  auto sounds = SoundManager::GetInstance();
  // `None` is kept away because `PlaySoundEffect` would stop the running effect for it; `Default`
  // goes through to do just that.
  if (sfx != SfxId::None && !sounds->HasJustBegunEffect()) sounds->PlaySoundEffect(sfx, true, delay);
}
