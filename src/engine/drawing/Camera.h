#pragma once

#include <memory>

#include "engine/drawing/DrawQueue.h"
#include "engine/scene/Component.h"

namespace engine {

// Looks from its object along z and draws what it sees into its part of the window or of a render texture.
// Screen points are pixels from the lower left corner of the whole target; their z is the distance in front
// of the camera.
class Camera : public Component {
 public:
  enum class Clear { Color, Depth, Nothing };

  static const ClassInfo& Class();

  bool orthographic = true;
  float size = 5;          // orthographic: half the height that it shows, in world units
  float fieldOfView = 60;  // perspective: from top to bottom, in degrees
  float near = 0.3f, far = 1000;
  Rect viewport{0, 0, 1, 1};  // its part of the target
  uint32_t layers = ~0u;      // one bit for each that it shows
  Clear clear = Clear::Color;
  Color background{0, 0, 0, 0};
  float depth = 0;                        // cameras draw from the lowest on
  std::shared_ptr<RenderTexture> target;  // null: the window. Cameras with a target draw first

  Rect PixelRect() const;  // the viewport in pixels of its target
  float Aspect() const;    // its width by its height
  float DistanceTo(Vector3 world) const;

  Vector3 WorldToScreen(Vector3 world) const;
  Vector3 ScreenToWorld(Vector3 screen) const;
  Vector3 WorldToViewport(Vector3 world) const;  // 0 to 1 within the viewport
  Vector3 ViewportToWorld(Vector3 viewport) const;
  Vector3 ScreenToViewport(Vector3 screen) const;

  // While it draws: false for a box that lies wholly outside its view; and `DistanceTo`, kept ready for
  // thousands.
  bool Sees(const Bounds& bounds) const;
  float DepthOf(Vector3 world) const { return Dot(world - _place, _ahead); }

  // From the world to −1 to 1 in each direction.
  Matrix4 ToScreen() const;

  // The running ones in the order in which they draw, and the last of them that draws into the window.
  static const std::vector<Camera*>& All();
  static Camera* Front();

  // Draws now, also while it is switched off.
  void Render();
  // Draws all running cameras; each frame does it.
  static void RenderAll();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Matrix4 _ToCamera() const;

  // The planes around its view, which face inward: one list for each of x, y, z and w, and two planes more
  // that have everything inside. So the compiler tries four at a time.
  std::array<std::array<float, 8>, 4> _sides{};
  Vector3 _place, _ahead;
};

}  // namespace engine
