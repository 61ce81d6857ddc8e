/*
 * Plays the sprites of an atlas whose names share a prefix by setting them on the SpriteWidget of
 * the same object. OnUpdate turns the time since Restart into a frame number, and FrameCount
 * gathers the names again when the widget's atlas is another than last time.
 */
#include "engine/widgets/SpriteAnimation.h"

#include <algorithm>

#include "engine/scene/Time.h"

namespace engine {

DESCRIBE(SpriteAnimation, Component, {"framesPerSecond", &SpriteAnimation::framesPerSecond},
         {"loops", &SpriteAnimation::loops},
         {"prefix", &SpriteAnimation::Prefix, &SpriteAnimation::SetPrefix})

void SpriteAnimation::SetPrefix(std::string prefix) {
  _prefix = std::move(prefix);
  // Makes the next FrameCount see a different atlas and gather the names for the new prefix.
  _atlas = nullptr;
  if (Running()) Restart();
}

void SpriteAnimation::Restart() {
  _time = 0;
  _frame = 0;
  _Show();
}

int SpriteAnimation::FrameCount() {
  Ref<SpriteWidget> widget = Object()->GetComponent<SpriteWidget>();
  if (widget && widget->GetAtlas() != _atlas) {
    _atlas = widget->GetAtlas();
    _names.clear();
    if (_atlas)
      for (const Sprite& sprite : _atlas->Sprites())
        if (sprite.name.starts_with(_prefix)) _names.push_back(sprite.name);
    // The order is that of text: "walk10" comes before "walk2", so numbers need leading zeros.
    std::sort(_names.begin(), _names.end());
  }
  return static_cast<int>(_names.size());
}

void SpriteAnimation::OnUpdate() {
  int count = FrameCount();
  if (count == 0) return;
  _time += Time::Delta();
  int frame = static_cast<int>(_time * framesPerSecond);
  // At 30 frames per second, 0.5 seconds give frame 15. Of 12 frames, a loop shows 15 % 12 = 3;
  // without looping it stays at 11.
  frame = loops ? frame % count : std::min(frame, count - 1);
  if (frame == _frame) return;
  _frame = frame;
  _Show();
}

void SpriteAnimation::_Show() {
  if (_frame < FrameCount())
    Object()->GetComponent<SpriteWidget>()->SetSprite(_names[static_cast<size_t>(_frame)]);
}

}  // namespace engine
