/*
 * Turns a camera's place and settings into matrices and point conversions, and draws the enabled
 * cameras once a frame. Enabling puts a camera into a shared list, which `All` brings into drawing
 * order. `Render` first stores the planes, place and direction of its view, then lets the shown
 * drawables queue their parts, and last plays the queue to a painter that all cameras share.
 * `Sees` and `DepthOf` read what the latest `Render` stored, so they hold for that view.
 */
#include "engine/drawing/Camera.h"

#include <algorithm>

#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(Camera, Component, {"orthographic", &Camera::orthographic}, {"size", &Camera::size},
         {"fieldOfView", &Camera::fieldOfView}, {"near", &Camera::near}, {"far", &Camera::far},
         {"viewport", &Camera::viewport}, {"layers", &Camera::layers}, {"clear", &Camera::clear},
         {"background", &Camera::background}, {"depth", &Camera::depth}, {"target", &Camera::target})

namespace {

// What every camera reuses.
struct Drawing {
  DrawQueue queue;
  Painter painter;
};
Global<Drawing> drawing;
Global<std::vector<Camera*>> running;

FrameStep drawFrame(Phase::Drawing, [] {
  if (!Window::Draws() || Window::IsMinimized()) return;
  Camera::RenderAll();
  Window::Present();
});

}  // namespace

void Camera::OnEnabled() {
  running->push_back(this);
}
void Camera::OnDisabled() {
  std::erase(*running, this);
}

// Sorts by target first, because false comes before true: a camera with a target and depth 5 draws
// before one for the window with depth -1. Equal depths keep the order in which the cameras were
// enabled.
const std::vector<Camera*>& Camera::All() {
  auto before = [](const Camera* a, const Camera* b) {
    return std::pair(!a->target, a->depth) < std::pair(!b->target, b->depth);
  };
  if (!std::is_sorted(running->begin(), running->end(), before))
    std::stable_sort(running->begin(), running->end(), before);
  return *running;
}

Camera* Camera::Front() {
  for (auto camera = All().rbegin(); camera != All().rend(); ++camera)
    if ((*camera)->Running() && !(*camera)->target) return *camera;
  return nullptr;
}

Rect Camera::PixelRect() const {
  auto width = static_cast<float>(target ? target->Width() : Window::Width());
  auto height = static_cast<float>(target ? target->Height() : Window::Height());
  return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

float Camera::Aspect() const {
  Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

// The scale is fixed at 1, so that scaling the camera's object doesn't change what it shows.
Matrix4 Camera::_ToCamera() const {
  return Matrix4::Placement(Object()->Position(), Object()->Rotation(), {1, 1, 1}).Inverse();
}

Matrix4 Camera::ToScreen() const {
  float aspect = Aspect();
  Matrix4 projection = orthographic
                           ? Matrix4::Orthographic(-size * aspect, size * aspect, -size, size, near, far)
                           : Matrix4::Perspective(fieldOfView, aspect, near, far);
  return projection * _ToCamera();
}

float Camera::DistanceTo(Vector3 world) const {
  return Dot(world - Object()->Position(), Object()->Rotation() * Vector3(0, 0, 1));
}

// With an orthographic size of 5 and an aspect of 2, the view is 10 to each side, so a point 5 to
// the right gets x = 0.5 + 5 / 10 / 2 = 0.75. In perspective, the half height grows with the
// distance.
Vector3 Camera::WorldToViewport(Vector3 world) const {
  Vector3 seen = _ToCamera().Point(world);
  float halfHeight = orthographic ? size : Tan(fieldOfView * Radians / 2) * seen.z;
  float halfWidth = halfHeight * Aspect();
  return {0.5f + seen.x / halfWidth / 2, 0.5f + seen.y / halfHeight / 2, seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
  float halfHeight = orthographic ? size : Tan(fieldOfView * Radians / 2) * point.z;
  float halfWidth = halfHeight * Aspect();
  Vector3 seen((point.x * 2 - 1) * halfWidth, (point.y * 2 - 1) * halfHeight, point.z);
  return Object()->Position() + Object()->Rotation() * seen;
}

Vector3 Camera::ScreenToViewport(Vector3 screen) const {
  Rect pixels = PixelRect();
  return {(screen.x - pixels.x) / pixels.width, (screen.y - pixels.y) / pixels.height, screen.z};
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
  Rect pixels = PixelRect();
  Vector3 point = WorldToViewport(world);
  return {pixels.x + point.x * pixels.width, pixels.y + point.y * pixels.height, point.z};
}

Vector3 Camera::ScreenToWorld(Vector3 screen) const {
  return ViewportToWorld(ScreenToViewport(screen));
}

// Tries for each plane just the corner of the box that lies farthest inward; if even that one is
// behind the plane, the whole box is. The two spare planes are all zero, which gives 0 >= 0 and
// passes. A box near a corner of the view may pass though nothing of it shows.
bool Camera::Sees(const Bounds& bounds) const {
  const auto& [x, y, z, w] = _sides;
  const Vector3 min = bounds.min, max = bounds.max;
  int outside = 0;
  for (size_t i = 0; i < x.size(); ++i) {
    const float innermost = std::max(x[i] * min.x, x[i] * max.x) + std::max(y[i] * min.y, y[i] * max.y) +
                            std::max(z[i] * min.z, z[i] * max.z);
    outside |= !(innermost + w[i] >= 0);
  }
  return !outside;
}

void Camera::Render() {
  View view{.toScreen = ToScreen(), .target = target, .viewport = viewport};
  // A point is in view if -w <= x <= w on the screen, and likewise for y and z. So the fourth row
  // of the matrix plus or minus one of the others gives an inward plane. `m` goes column by
  // column, which makes `column[3]` the fourth row's number. Slots 6 and 7 stay zero.
  for (size_t axis = 0; axis < 4; ++axis) {
    const float* column = &view.toScreen.m[axis * 4];
    for (size_t i = 0; i < 3; ++i) {
      _sides[axis][2 * i] = column[3] + column[i];
      _sides[axis][2 * i + 1] = column[3] - column[i];
    }
  }
  // Has to be set before the drawables are asked, since they may call `Sees` and `DepthOf` while
  // they queue.
  _place = Object()->Position();
  _ahead = Object()->Rotation() * Vector3(0, 0, 1);
  for (Drawable* drawable : Drawable::Shown())
    if (layers >> drawable->DrawingLayer() & 1) drawable->Queue(drawing->queue, *this);

  if (clear == Clear::Color) view.clearColor = background;
  view.clearDepth = clear != Clear::Nothing;
  drawing->painter.Begin(view);
  drawing->queue.Draw(drawing->painter);
  drawing->painter.End();
}

void Camera::RenderAll() {
  // What no camera covers is black.
  drawing->painter.Begin({.clearColor = Color::Black});
  // A picture without shapes still clears: `GlDevice` does that when it binds the target, before
  // it looks for batches.
  drawing->painter.End();

  for (Camera* camera : All())
    if (camera->Running()) camera->Render();
}

}  // namespace engine
