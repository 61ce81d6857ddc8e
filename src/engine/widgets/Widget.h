#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/math/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Panel;

// Which point of a widget lies on its object's origin.
enum class Pivot : uint8_t { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
// From (0, 0), the lower left corner, to (1, 1).
Vector2 PivotPoint(Pivot pivot);

// In the world: lower left, upper left, upper right, lower right.
using Corners = std::array<Vector3, 4>;
Corners CornersOf(const SceneObject& object, Rect localRect);

// A rectangle on the 640 × 1136 design screen: the base of pictures and texts. By itself it draws nothing,
// but has a size, and its alpha fades everything below it. The panel above it draws it, in the order of
// depths.
class Widget : public Component {
 public:
  static const ClassInfo& Class();
  Widget();
  ~Widget() override;

  // Changing the size keeps the pivot's point in place.
  int Width() const { return _UpToDate()._width; }
  int Height() const { return _UpToDate()._height; }
  void SetWidth(int width) { SetSize(width, _height); }
  void SetHeight(int height) { SetSize(_width, height); }
  void SetSize(int width, int height);
  // Changing the pivot keeps the rectangle in place: the object moves.
  Pivot GetPivot() const { return _pivot; }
  void SetPivot(Pivot pivot);
  // That of its picture, where it has one of its own.
  virtual void SetNaturalSize() {}

  Rect LocalRect() const;   // around the object's origin
  void SetRect(Rect rect);  // moves and sizes it, in its parent's coordinates
  Corners WorldCorners() const { return CornersOf(*Object(), LocalRect()); }

  int Depth() const { return _depth; }
  void SetDepth(int depth);
  Color GetColor() const { return _color; }
  void SetColor(Color color);
  float Alpha() const { return _color.a; }
  void SetAlpha(float alpha);
  float FinalAlpha() const;  // times that of everything above it

  Ref<Panel> GetPanel() const { return _panel; }
  std::optional<int> QueueNumber() const;  // of its draw call; none while it isn't drawn
  int Place() const { return _place; }     // among its panel's widgets, from the back

  // Without filling, the picture stays as it was last filled, whatever changes but place and alpha.
  bool Filling() const { return _filling; }
  void SetFilling(bool filling);
  void FillNow();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;

 protected:
  // What it is drawn with; null for nothing.
  virtual const std::shared_ptr<Material>& GetMaterial() const;
  // Adds its rectangles, four vertices each in the order of the corners above, with float colours. The
  // triangles don't count.
  virtual void Fill(Mesh& /*picture*/) {}
  // For a size that follows from something else: called before it is read, after `SizeMayChange`.
  virtual void UpdateSize() {}
  void SizeMayChange() { _sizeKnown = false; }
  void PictureChanged();
  void MaterialChanged();

  int _width = 100, _height = 100;

 private:
  friend class Panel;
  friend class WidgetAlpha;

  const Widget& _UpToDate() const;
  int _LastWidth() const { return _width; }
  int _LastHeight() const { return _height; }
  void _FillPicture();
  void _FindPanel();

  Pivot _pivot = Pivot::Center;
  bool _filling = true, _filled = false;
  mutable bool _sizeKnown = true, _alphaKnown = false;
  int _depth = 0;
  Color _color;
  mutable float _finalAlpha = 1;

  Ref<Panel> _panel;
  uint64_t _age;
  int _place = 0;  // in the order of its panel
  int _part = -1;  // of its panel's draw calls
  uint32_t _placeVersion = 0;
  Mesh _picture;
};

}  // namespace engine
