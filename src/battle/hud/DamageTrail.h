#pragma once

#include <memory>

#include "battle/hud/bars/XBar.h"
#include "foundation/numbers/Long.h"

namespace engine {
class Tween;
}

namespace GP {

class Character;

// What a hit does to an HP bar: it flashes, and a red bar behind it shows for a moment how much there was.
// Hits in quick succession share one trail.
class DamageTrail : public engine::Owner {
 public:
  static float HPRate(const Character& character);

  // The bar has to be full and in its place. The trail lies `behind` it, and goes with it.
  DamageTrail(std::shared_ptr<XBar> hpBar, XBar::Type type, float behind);

  void Show(Long dmg, const Character& character);  // after the HP were taken
  // A moment later the bar itself sinks to what the character has by then.
  static void Lower(const std::shared_ptr<XBar>& hpBar, Character* character);

 private:
  void _FadeOut() { _bar.FadeOut(0.3f); }
  void _Hide();

  std::shared_ptr<XBar> _hpBar;
  XBar _bar;
  engine::Ref<engine::Tween> _flash;
};

}  // namespace GP
