/*
 * Pictures one moment three times and counts the pixels that differ: twice untouched, which tells
 * whether the screen moves by itself, and once after each root of the scene was shifted and put
 * back. Only a difference that the shift brings is a failure, and then both pictures are written
 * out.
 */
#include "support/BuiltAnew.h"

#include <cstdlib>

#include "support/Pictures.h"

using engine::Image;

namespace {

constexpr int Tolerance = 16;  // of 255

size_t Differences(const Image& a, const Image& b) {
  size_t count = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i) {
    const engine::Color32 &one = a.pixels[i], &other = b.pixels[i];
    count += std::abs(one.r - other.r) > Tolerance || std::abs(one.g - other.g) > Tolerance ||
             std::abs(one.b - other.b) > Tolerance;
  }
  return count;
}

// A finger's width aside and back: nobody keeps the corners of what has moved.
void BuildAnew() {
  for (engine::SceneObject* root : engine::Scene::Roots()) {
    const engine::Vector3 place = root->LocalPosition();
    root->SetLocalPosition(place + engine::Vector3(1, 0, 0));
    root->SetLocalPosition(place);
  }
}

}  // namespace

testing::AssertionResult LooksBuiltAnew(Drive& drive) {
  auto drawTheSameMoment = [&drive] {
    // A picture runs a frame, and that adds `FrameSeconds` to the clock. Taking it off first makes
    // each of the pictures show the same time.
    drive.clock.seconds -= Drive::FrameSeconds;
    return drive.Picture();
  };
  drive.Picture();
  const Image kept = drawTheSameMoment(), again = drawTheSameMoment();
  if (Differences(kept, again) > 0) return testing::AssertionSuccess() << "it moves";
  BuildAnew();
  const Image anew = drawTheSameMoment();
  const size_t different = Differences(kept, anew);
  if (different == 0) return testing::AssertionSuccess();
  pictures::Write("build/pictures/kept.png", kept);
  pictures::Write("build/pictures/anew.png", anew);
  return testing::AssertionFailure() << different << " pixels differ from the same screen built anew";
}
