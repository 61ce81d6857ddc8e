#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/drawing/Camera.h"

namespace GP {

struct GPPlayerData;

// The tall portraits of a battle's players, side by side in one texture.
struct PlayerIconRenderTexHander {
  static constexpr int IconWidth = 238, IconHeight = 606;  // in pixels

  static void Init(const std::vector<GPPlayerData>& playerDatas);  // draws them, inside the call

  static const std::shared_ptr<engine::Material>& GetMat();
  static std::array<engine::Vector2, 4> GetUV(int slot);
  static float GetIconHeight(float width) { return width / IconWidth * IconHeight; }
  static float GetIconWidth(float height) { return height / IconHeight * IconWidth; }
  static engine::Ref<engine::Camera> cam();
};

}  // namespace GP
