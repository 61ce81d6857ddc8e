#pragma once

#include "engine/canvas/CanvasImage.h"

namespace Growth {
struct WorldInfo;
}

// One place of the world top's carousel: a world's map and its title.
class WorldStoryImage : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static std::shared_ptr<engine::Texture> TitleOf(int32_t worldId);  // none for a world without one

  void SetUp(std::shared_ptr<Growth::WorldInfo> world);
  // The further it is from the middle, the smaller and darker.
  void UpdateItem(float dt);
  void OnClick();  // in the middle, it opens the world's stages

  const std::shared_ptr<Growth::WorldInfo>& world() const { return _info; }

  float storyPadding = 1;  // from one place to the next
  float sizeRatio = 1;     // of the neighbours of the middle one

 private:
  engine::Ref<engine::CanvasPicture> titleImage, worldImage;
  std::shared_ptr<Growth::WorldInfo> _info;
};
