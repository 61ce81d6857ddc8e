/*
 * Draws a text with an outline made of shifted copies behind it. Both Inits go through _Build,
 * which appends the text's renderer first and then one for each direction; the setters rely on
 * that order. Call one Init, once, and set text and alpha after it, because _Build applies only
 * the stored size and anchor and the outline's color.
 */
#include "battle/presentation/texts/GP3DText.h"

#include "engine/text/TextRenderer.h"
#include "foundation/objects/GPObjs.h"

using engine::Color;
using engine::Ref;
using engine::SceneObject;
using engine::TextRenderer;

namespace GP {

namespace {

constexpr float UnitsPerPoint = 0.1f;
constexpr float PaintedSize = 64;  // in pixels: its users show it at up to half of that on the design screen

template <class Change>
void Restyle(const Ref<TextRenderer>& mesh, Change change) {
  // SetStyle takes a whole style, so the present one is copied and changed to keep its other
  // values.
  engine::TextStyle style = mesh->Style();
  change(style);
  mesh->SetStyle(std::move(style));
}

}  // namespace

void GP3DText::Init(float outlineWidth, Color outlineColor) {
  _Build({{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}, outlineWidth, outlineColor);
}

void GP3DText::Init8(float outlineWidth, Color outlineColor) {
  _Build({{0, -1}, {0, 1}, {1, 0}, {-1, 0}, {-1, -1}, {-1, 1}, {1, 1}, {1, -1}}, outlineWidth, outlineColor);
}

void GP3DText::_Build(std::initializer_list<engine::Vector2> directions, float outlineWidth,
                      Color outlineColor) {
  myT = SceneObject::Create("GP3DText", GPObjs::myT());
  auto add = [this](const char* name, engine::Vector3 place) {
    Ref<SceneObject> object = SceneObject::Create(name, myT);
    object->SetLocalPosition(place);
    _textMesh.push_back(object->AddComponent<TextRenderer>());
    _textMesh.back()->SetStyle({.marks = false, .bold = true});
  };
  add("Text", {});
  // The copies lie 0.1 deeper than the text. Diagonal ones are farther out than straight ones: a
  // width of 0.5 puts them at (0.5, 0.5), about 0.71 away.
  for (engine::Vector2 direction : directions) add("Outline", {direction * outlineWidth, 0.1f});
  SetFontSize(_fontSize);
  SetTextAnchor(_textAnchor);
  SetOutlineColor(outlineColor);
}

void GP3DText::SetText(const std::string& text) {
  _text = text;
  for (const auto& mesh : _textMesh) mesh->SetText(text);
}

void GP3DText::SetAlpha(float alpha) {
  for (const auto& mesh : _textMesh) Restyle(mesh, [alpha](auto& style) { style.color.a = alpha; });
}

// This replaces the outline's alpha too, so a fade set by SetAlpha has to be applied again
// afterwards.
void GP3DText::SetOutlineColor(Color color) {
  for (size_t i = 1; i < _textMesh.size(); ++i)
    Restyle(_textMesh[i], [color](auto& style) { style.color = color; });
}

void GP3DText::SetTextAnchor(int anchor) {
  _textAnchor = anchor;
  // Anchor 5 gives column 2 and row 1, hence the pivot (1, 0.5). Rows count downwards and the
  // pivot upwards, hence the subtraction.
  int column = anchor % 3, row = anchor / 3;
  for (const auto& mesh : _textMesh)
    mesh->SetPivot({static_cast<float>(column) / 2, 1 - static_cast<float>(row) / 2});
}

void GP3DText::SetFontSize(int size) {
  _fontSize = size;
  for (const auto& mesh : _textMesh)
    Restyle(mesh, [size](auto& style) {
      // Size 38 gives 3.8 units and about 16.8 pixels per unit, so the glyphs are painted at 64
      // pixels whatever the size. The size must not be 0, as it becomes the divisor.
      style.size = static_cast<float>(size) * UnitsPerPoint;
      style.pixelsPerUnit = PaintedSize / style.size;
    });
}

}  // namespace GP
