#include <stdexcept>

#include "fuzz/Fuzz.h"
#include "ui/anim/ViewAnimData.h"

namespace {

FUZZ(MotionExport) {
  auto animation = AEDataParcerWP8::ParceAnimationData(bytes);
  try {
    if (animation) ViewAnimData converted(*animation, "fuzz");
  } catch (const std::logic_error&) {
    // It names what it lacks.
  }
}

}  // namespace
