#pragma once

#include <cstdint>
#include <string>

#include "engine/widgets/SpriteWidget.h"

class PsdUIInfoGroup;

// The picture and the title of a story, as they lie on its book.
struct StoryCover {
  // The layout names their places by the prefix, the story's id, and "_IMG_STORY" or "_NAME".
  void Show(int32_t storyId, const PsdUIInfoGroup& places, const std::string& prefix,
            engine::Vector3 offset = {}) const;
  void TurnGrey() const;  // until it is shown again

  engine::Ref<engine::SpriteWidget> picture, title;
};
