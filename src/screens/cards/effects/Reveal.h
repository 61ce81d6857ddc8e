#pragma once

#include "app/sound/SoundIds.h"
#include "engine/scene/SceneObject.h"

class CardFigure;

// An effect over a card's figure, behind which its screen waits to show what has become of the card.
class Reveal {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr float FadeSeconds = 0.3f;

  // The figure steps into the middle, and the curtained parts are hidden.
  void Begin(Thing effect, CardFigure& figure, std::vector<Thing> curtained);
  // For each frame; true in the one in which the effect's real time is over. The parts then fade in, and the
  // figure jumps for joy.
  bool Ends(CardFigure& figure);
  bool IsPlaying() const { return _endTime.has_value(); }
  void Clear();

  static void PlayGrownVoice(int32_t imageId);

 private:
  Thing _effectObj;
  std::vector<Thing> _curtained;
  std::optional<double> _endTime;
};
