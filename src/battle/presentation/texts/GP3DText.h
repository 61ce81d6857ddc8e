#pragma once

#include <string>
#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"

namespace engine {
class SceneObject;
class TextRenderer;
}  // namespace engine

namespace GP {

// Words in the battle, with an outline of copies behind them. Ten points of its size are one unit, so its
// user scales `myT` down.
class GP3DText {
 public:
  void Init(float outlineWidth, engine::Color outlineColor);   // four copies
  void Init8(float outlineWidth, engine::Color outlineColor);  // eight

  const std::string& text() const { return _text; }
  void SetText(const std::string& text);
  void SetAlpha(float alpha);
  void SetOutlineColor(engine::Color color);
  int textAnchor() const { return _textAnchor; }
  void SetTextAnchor(int anchor);  // from 0, upper left, over 4, the middle, to 8, lower right
  int fontSize() const { return _fontSize; }
  void SetFontSize(int size);

  engine::Ref<engine::SceneObject> myT;

 private:
  void _Build(std::initializer_list<engine::Vector2> directions, float outlineWidth,
              engine::Color outlineColor);

  std::string _text;
  int _textAnchor = 0, _fontSize = 38;
  std::vector<engine::Ref<engine::TextRenderer>> _textMesh;  // the text, then its outline
};

}  // namespace GP
