#pragma once

#include <memory>

#include "engine/canvas/CanvasRect.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"

namespace engine {

// What can be seen of a canvas: the base of its pictures and texts.
class CanvasGraphic : public CanvasRect {
 public:
  static const ClassInfo& Class();

  Color GetColor() const { return _color; }
  void SetColor(Color color);
  float Alpha() const { return _color.a; }
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }
  // Multiplied with the colour, by the button or the like that it belongs to.
  void SetTint(Color tint);

  // Whether a finger reaches it, seen or not; else what lies behind it.
  bool takesTouches = true;

 protected:
  friend class Canvas;

  // What it is drawn with; null for nothing.
  virtual const std::shared_ptr<Material>& GetMaterial() const = 0;
  // Adds its rectangles, four vertices each, with float colours.
  virtual void Fill(Mesh& picture) = 0;
  // What the colours of its picture are multiplied with.
  virtual Color PictureColor() const { return _color; }
  virtual void ColorChanged() {}
  void PictureChanged() { _filled = false; }
  void SizeChanged() override { PictureChanged(); }

 private:
  Color _color, _tint;
  bool _filled = false, _painted = false;
  uint32_t _placeVersion = 0;
  Mesh _picture;
  Bounds _pictureBounds;
};

}  // namespace engine
