/*
 * Runs the span between the start of an effect and the moment its screen may show the result.
 * Begin hides the given parts and notes an end time, which also serves as the sign that something
 * is playing. Ends, called in each frame, compares the clock with it, then clears it and fades the
 * parts in.
 */
#include "screens/cards/effects/Reveal.h"

#include "app/sound/SoundManager.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Panel.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardFigure.h"

using Motion = CV::TransitionShortcutExtensions;

void Reveal::Begin(Thing effect, CardFigure& figure, std::vector<Thing> curtained) {
  constexpr float StepDown = 90;
  _effectObj = effect;
  _curtained = std::move(curtained);
  for (const Thing& part : _curtained) part->SetActive(false);
  auto particles = effect->GetComponent<engine::ParticleSystem>();
  // An effect without a particle system counts as zero seconds long, so the parts return as soon
  // as the clock has moved on.
  _endTime = engine::Time::RealNow() + (particles ? particles->duration : 0);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1018);
  if (!figure.Object()) return;
  const engine::Vector3 place = figure.Object()->LocalPosition();
  // A figure at (-90, 40) goes to (0, -50): centred, and 90 lower.
  figure.Object()->SetLocalPosition({0, place.y - StepDown, place.z});
}

bool Reveal::Ends(CardFigure& figure) {
  if (!_endTime || engine::Time::RealNow() <= *_endTime) return false;
  // Without an end time the next call returns false, so the ending runs once. The list of parts
  // survives Clear and is still needed below.
  Clear();
  for (const Thing& part : _curtained) {
    part->SetActive(true);
    if (part->GetComponent<engine::Panel>())
      Motion::FadePanel(part, 0, 1, FadeSeconds);
    else
      Motion::Fade(part, 0, 1, FadeSeconds);
  }
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1019);
  figure.Play("idle03");
  return true;
}

void Reveal::Clear() {
  _endTime.reset();
  engine::Destroy(_effectObj);
}

void Reveal::PlayGrownVoice(int32_t imageId) {
  using enum CharaVoiceId;
  SoundManager::GetInstance()->PlayRandomCharaVoice(
      imageId, {VO_Grow_Skillup_01, VO_Grow_Skillup_02, VO_Grow_Skillup_03});
}
