#pragma once

#include <array>

#include "engine/scene/Routine.h"
#include "ui/layout/PsdUIBuilder.h"

class UIColorLayer;

// The way in that all victory screens share: the battle dims, a panel draws its frame, and the banner drops
// in and flashes.
class VictoryBanner {
 public:
  void Build(const PsdUIBuilder::Widgets& widgets, engine::Ref<engine::SceneObject> screen);
  void Reset();  // nothing of it shows
  // Without the panel, in the middle of the screen; for a defeat with other words.
  void StandAlone(bool isWon);

  engine::Routine Play();  // ends when the flash begins
  void Undim(double seconds);

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  struct Corner {
    engine::Ref<engine::SpriteWidget> sprite;
    engine::Vector3 rest, way;  // it comes from `rest + way`
  };

  void _BuildFrame(const PsdUIBuilder::Widgets& widgets);
  static void _DrawIn(const Corner& corner);

  engine::Ref<UIColorLayer> _colorLayer;
  Thing _victoryGo, _victoryWord1, _victoryWord1Clone, _victoryWord2, _victorySmall, _victoryFront,
      _victoryFrame;
  Thing _midGo, _midDim, _midSmall, _midLittle, _midBg;
  std::array<Corner, 4> _corners;
  std::array<Thing, 4> _bars;
  float _bannerY = 0;
};
