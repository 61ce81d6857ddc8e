#include "engine/math/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

// The "In" form of each family; `swing` is how far "Back" runs beyond.
double In(int family, double t, double swing) {
  switch (family) {
    case 0:
      return 1 - std::cos(t * std::numbers::pi / 2);
    case 1:
      return t * t;
    case 2:
      return t * t * t;
    case 3:
      return t * t * t * t;
    case 4:
      return std::exp2(10 * (t - 1));
    default:
      return t * t * ((swing + 1) * t - swing);
  }
}

}  // namespace

double Eased(Ease ease, double t) {
  if (ease == Ease::Linear || t <= 0 || t >= 1) return t <= 0 ? 0 : t >= 1 ? 1 : t;
  int family = (static_cast<int>(ease) - 1) / 3, form = (static_cast<int>(ease) - 1) % 3;
  constexpr double Swing = 1.70158;  // a tenth of the way
  if (form == 0) return In(family, t, Swing);
  if (form == 1) return 1 - In(family, 1 - t, Swing);
  constexpr double SwingOfBoth = Swing * 1.525;
  return t < 0.5 ? In(family, 2 * t, SwingOfBoth) / 2 : 1 - In(family, 2 - 2 * t, SwingOfBoth) / 2;
}

}  // namespace engine
