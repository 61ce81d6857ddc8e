/*
 * Lends reward icons from a pool and holds two atlases for them: the plain one and a clone with
 * another shader for the gleam. Init has to run before the first Get, since it opens and fills the
 * pool and sets the time from which the twinkling counts. The atlases also load when a getter asks
 * for them, so they come back after UnloadAtlas.
 */
#include "ui/icon/RewardIconManager.h"

#include <cmath>

#include "app/resource/ResourceManager.h"
#include "engine/scene/Time.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;

DESCRIBE(RewardIconManager, engine::Component)

namespace {

constexpr int RewardsAtStart = 50;

// A star flares up, dies down and rests, again and again. In seconds.
struct Twinkle {
  double rise, fall, rest;

  // Falls off with the cube of the distance from the peak. For the first star, 0.1 s into the rise
  // fromPeak is 0.5 and the result 1 - 0.125 = 0.875; from 0.7 s to 1.2 s it is capped at 1, which
  // gives 0.
  double At(double seconds) const {
    double time = std::fmod(seconds, rise + fall + rest);
    double fromPeak = time < rise ? (rise - time) / rise : std::min((time - rise) / fall, 1.0);
    return 1 - fromPeak * fromPeak * fromPeak;
  }
};
// The periods differ, 1.2, 1.25, 1.51 and 1.55 s, so the four drift apart.
constexpr std::array<Twinkle, RewardIcon::StarCount> Twinkles{
    {{0.2, 0.5, 0.5}, {0.1, 0.55, 0.6}, {0.25, 0.56, 0.7}, {0.22, 0.53, 0.8}}};

}  // namespace

void RewardIconManager::Init() {
  _startTime = engine::Time::Now();
  LoadAtlas();
  _rewardIconPool.Open(Object(), "RewardIconCacheRoot",
                       CV::ResourceManager::GetInstance()->Load("RewardIcon"));
  _rewardIconPool.Make(RewardsAtStart);
}

Ref<RewardIcon> RewardIconManager::Get() {
  // Tops up at exactly 1, before taking, so the pool that Init filled keeps one icon behind.
  if (_rewardIconPool.Size() == 1) _rewardIconPool.Make();
  Ref<RewardIcon> icon = _rewardIconPool.TakeFirst();
  icon->Object()->SetActive(true);
  icon->Object()->GetComponent<engine::Widget>()->SetAlpha(1);
  icon->SetScale(1);
  return icon;
}

void RewardIconManager::Return(Ref<RewardIcon> icon) {
  // An icon that the pool refuses is left untouched.
  if (!_rewardIconPool.Put(icon)) return;
  icon->SetUseNum("");
  icon->ReturnAddOnIcon();
  icon->SetColor(engine::Color::White);
}

const std::shared_ptr<engine::Atlas>& RewardIconManager::GetCommonAtlas() {
  LoadAtlas();
  return _commonAtlas;
}

const std::shared_ptr<engine::Atlas>& RewardIconManager::GetEffectAtlas() {
  LoadAtlas();
  return _effectAtlas;
}

void RewardIconManager::ShowSmall(const engine::Ref<engine::SpriteWidget>& sprite,
                                  const std::string& iconId) {
  sprite->Show(GetInstance()->GetCommonAtlas(), iconId + "S");
  sprite->SetNaturalSize();
}

void RewardIconManager::LoadAtlas() {
  // One test does for both, as they are set and dropped together.
  if (_commonAtlas) return;
  _commonAtlas =
      CV::ResourceManager::GetInstance()->Load<engine::Atlas>("ICON/RewardIcon/Common/CommonAtlas", true);
  _effectAtlas = CV::ShortcutExtensions::CloneAtlas(_commonAtlas, "Custom/Sprite/MovingShaderIcon");
  engine::Material& gleam = *_effectAtlas->material;
  gleam.SetColor("_color", {1, 1, 1, 0.5f});
  gleam.SetFloat("_freq", 8);
  gleam.SetFloat("_wavelength", 45);
  gleam.SetFloat("_different1", 0);
}

void RewardIconManager::UnloadAtlas() {
  _commonAtlas = _effectAtlas = nullptr;
}

std::array<float, RewardIcon::StarCount> RewardIconManager::GetEffectAlpha() const {
  std::array<float, RewardIcon::StarCount> alphas{};
  for (size_t i = 0; i < alphas.size(); ++i)
    alphas[i] = static_cast<float>(Twinkles[i].At(engine::Time::Now() - _startTime));
  return alphas;
}
