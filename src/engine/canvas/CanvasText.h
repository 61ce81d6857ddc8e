#pragma once

#include <string>

#include "engine/canvas/CanvasGraphic.h"
#include "engine/text/Text.h"

namespace engine {

// A text on a canvas.
class CanvasText : public CanvasGraphic {
 public:
  static const ClassInfo& Class();
  CanvasText();

  const std::string& Text() const { return _text; }
  void SetText(std::string text);
  float FontSize() const { return _style.size; }
  void SetFontSize(float size);
  // The colour is that of the graphic, and the rectangle gives the room.
  const TextStyle& Style() const { return _style; }
  void SetStyle(TextStyle style);

  // From (0, 0), the lower left corner, to (1, 1).
  Vector2 Alignment() const { return _alignment; }
  void SetAlignment(Vector2 alignment);
  bool Wraps() const { return _wraps; }  // at the rectangle's edge
  void SetWraps(bool wraps);
  bool Shrinks() const { return _shrinks; }  // until it fits into the rectangle
  void SetShrinks(bool shrinks);

  // The text as it stands now, and its top left corner around the object's origin.
  const TextLayout& Layout() const;
  Vector2 Origin() const;

 protected:
  const std::shared_ptr<Material>& GetMaterial() const override;
  void Fill(Mesh& picture) override;
  // Marks have colours of their own.
  Color PictureColor() const override { return {1, 1, 1, Alpha()}; }
  void ColorChanged() override;
  float ContentSize(Axis axis) const override;

 private:
  template <class T>
  void _Change(T& field, const T& value);
  TextStyle _StyleFor(float width, float height) const;

  std::string _text;
  TextStyle _style;
  Vector2 _alignment{0.5f, 0.5f};
  bool _wraps = true, _shrinks = false;
  mutable Vector2 _contentSize, _contentFor{-1, -1};  // for which rectangle
  mutable TextLayout _layout;
  mutable Vector2 _layoutFor{-1, -1};  // the size of the rectangle
};

}  // namespace engine
