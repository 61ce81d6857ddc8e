#pragma once

#include <string>

#include "engine/drawing/Renderer.h"
#include "engine/text/Text.h"

namespace engine {

// Shows a text in the scene.
class TextRenderer : public Renderer {
 public:
  static const ClassInfo& Class();

  const std::string& GetText() const { return _text; }
  void SetText(std::string text);
  const TextStyle& Style() const { return _style; }
  void SetStyle(TextStyle style);
  Vector2 Pivot() const { return _pivot; }
  void SetPivot(Vector2 pivot);  // the point of the text that lies on the object's origin
  Vector2 Size() const { return _layout.Size(); }

  Bounds GetBounds() const override;
  void Draw(Painter& painter, int part) override;

 private:
  void _LayOut();

  std::string _text;
  TextStyle _style;
  Vector2 _pivot{0.5f, 0.5f};
  TextLayout _layout;
  Mesh _mesh;
  uint32_t _pictures = 0;  // the version that the mesh was made for
};

}  // namespace engine
