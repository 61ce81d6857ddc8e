/*
 * Draws a text as textured rectangles, one child object with a mesh of its own for each character.
 * Changes of text, anchor or font end in `_Show`, which grows the pool, gives each mesh its glyph
 * and places the lines; the size is later read back from the placed objects. The colour lives in
 * `_color32`, which new characters take over and which fades use as their state. A font must be
 * set before anything is shown.
 */
#include "render2d/text/MText.h"

#include <algorithm>

#include "foundation/events/Ani.h"
#include "foundation/numbers/MathLib.h"
#include "foundation/system/Debug.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/sprites/TexManager.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

// The font is stored through its type, and the characters aren't listed: `OnCreated` makes both
// anew.
DESCRIBE(MText, engine::Component, {"isPrefab", &MText::isPrefab},
         {"fontType", &MText::_FontType, &MText::_SetFontType}, {"fontSize", &MText::fontSize},
         {"poolSize", &MText::_poolSize}, {"lineSpacingX", &MText::lineSpacingX},
         {"lineSpacingY", &MText::lineSpacingY}, {"textAnchor", &MText::_textAnchor}, {"text", &MText::_text},
         {"color", &MText::color, &MText::SetColor}, {"alpha", &MText::alpha, &MText::SetAlpha})

namespace {

// From the anchor to the middle of a text, in its width and height.
Vector2 ToCenter(TextAnchor anchor) {
  // This depends on the order of the enumerators, three to a row from the top. `UpperLeft` (0)
  // gives (0.5, -0.5), so the middle lies right of and below the anchor; `LowerRight` (8) gives
  // (-0.5, 0.5).
  int column = static_cast<int>(anchor) % 3, row = static_cast<int>(anchor) / 3;
  return Vector2(static_cast<float>(1 - column), static_cast<float>(row - 1)) / 2;
}

}  // namespace

Ref<MText> MText::Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat) {
  return _Create<MText>(fontSize, poolSize, std::move(mFont), std::move(mat));
}

Ref<MText> MText::Create(float fontSize, int poolSize, FontPtr mFont, ShaderPtr shader) {
  // `mFont` is copied, not moved: arguments have no fixed order, and a move could empty it before
  // it is asked for the material.
  return Create(fontSize, poolSize, mFont, mFont->GetSharedMat(std::move(shader)));
}

void MText::ReInit(float newFontSize, int poolSize, FontPtr mFont, MaterialPtr mat) {
  _mFont = std::move(mFont);
  // The font has to be in place before it is asked for its material, and the material before the
  // pool grows, since new characters are made with it.
  _mat = mat ? std::move(mat) : _mFont->GetSharedMat();
  fontSize = newFontSize;
  _ResizePool(static_cast<size_t>(poolSize));
  // Keeps the rule that no text is longer than the pool, on which `width` and `height` rely when
  // they index the characters. With a pool of 3, "12345" becomes "123".
  _text.resize(std::min(_text.size(), _characters.size()));
}

void MText::ReInit(float newFontSize, int poolSize, FontPtr mFont, ShaderPtr shader) {
  ReInit(newFontSize, poolSize, mFont, mFont->GetSharedMat(std::move(shader)));
}

void MText::OnCreated() {
  if (!isPrefab) return;
  // Children that came with the template aren't in `_characters`, so they make way for new ones.
  // Counting down keeps the remaining indices valid even if a child leaves the list at once.
  for (int i = Object()->ChildCount(); i-- > 0;)
    if (Object()->Child(i)->Active()) engine::Destroy(Object()->Child(i));
  // The pool gets at least the length of the text, or `ReInit` would cut the text off.
  ReInit(fontSize, std::max(_poolSize, static_cast<int>(_text.size())), MFont::Create(_FontType()));
  _Show();
}

MFont::FontType MText::_FontType() const {
  return _mFont ? _mFont->fontType() : MFont::FontType::Timer;
}

// Shrinks from the end, so the characters that stay keep their index. New ones take the current
// colour at once, but have no width until `_Show` gives them a glyph.
void MText::_ResizePool(size_t size) {
  for (; _characters.size() > size; _characters.pop_back()) engine::Destroy(_characters.back().object);
  while (_characters.size() < size) {
    auto object = CreateRect::Create(0, _mat);
    object->SetParent(Object(), engine::SceneObject::Keep::Local);
    object->SetLayer(Object()->Layer());
    _characters.push_back({object, object->GetComponent<engine::MeshRenderer>()->SharedMesh()});
    ModifyMesh::ModifyColor(*_characters.back().mesh, _color32);
  }
  _poolSize = static_cast<int>(size);
}

void MText::SetText(const std::string& text) {
  _text = text;
  _Show();
}

void MText::SetTextAnchor(TextAnchor anchor) {
  _textAnchor = anchor;
  _Show();
}

void MText::SetFont(FontPtr font) {
  _mFont = std::move(font);
  _Show();
}

void MText::_Show() {
  if (_text.size() > _characters.size()) _ResizePool(_text.size());
  // Goes through the whole pool, not just the text, so that the rest of a longer earlier text
  // disappears. A character without a glyph, such as a line break, gets four equal corners and no
  // width.
  for (size_t i = 0; i < _characters.size(); ++i) {
    Character& character = _characters[i];
    auto glyph = i < _text.size() ? _mFont->keys.find(_text[i]) : _mFont->keys.end();
    if (glyph == _mFont->keys.end()) {
      character.width = 0;
      character.mesh->vertices.assign(4, {});
    } else {
      character.width = TexManager::GetWidth(glyph->second, fontSize);
      TexManager::SetMesh(glyph->second, *character.mesh, character.width, fontSize);
    }
  }

  auto breaks = static_cast<float>(std::ranges::count(_text, '\n'));
  float blockHeight = fontSize * (breaks + 1) + lineSpacingY * breaks;
  // `y` is the middle of the first line. With font size 20, `lineSpacingY` 4 and two lines, the
  // block is 44 high: `MiddleCenter` gives 22 - 10 = 12 and then -12, `UpperLeft` gives -10 and
  // then -34.
  float y = blockHeight * (0.5f + ToCenter(_textAnchor).y) - fontSize / 2;
  for (size_t begin = 0; begin < _text.size(); y -= fontSize + lineSpacingY) {
    // A line includes its line break: "ab\ncd" splits into [0, 3) and [3, 5). Without another
    // break, `find` returns its largest value, which the minimum turns into the end of the text.
    size_t end = std::min(_text.find('\n', begin), _text.size() - 1) + 1;
    _PlaceLine(begin, end, y);
    begin = end;
  }
}

// The spacing spreads evenly to both sides of the anchor.
void MText::_PlaceLine(size_t begin, size_t end, float y) {
  auto line = std::span(_characters).subspan(begin, end - begin);
  float lineWidth = 0;
  for (const Character& character : line) lineWidth += character.width;
  // `x` is the left edge of the next character. Two characters 10 wide with spacing 2, centred,
  // start at -10 - 1 = -11, which puts their middles at -6 and 6.
  float x =
      lineWidth * (ToCenter(_textAnchor).x - 0.5f) - lineSpacingX * static_cast<float>(line.size() - 1) / 2;
  for (const Character& character : line) {
    character.object->SetLocalPosition({x + character.width / 2, y});
    x += character.width + lineSpacingX;
  }
}

float MText::width() const {
  if (_text.empty()) return 0;
  const Character &first = _characters[0], &last = _characters[_text.size() - 1];
  return (last.object->Position().x + last.width / 2) - (first.object->Position().x - first.width / 2);
}

float MText::height() const {
  if (_text.empty()) return 0;
  // Two lines of size 20 with spacing 4 lie 24 apart, which gives 44, the block height in `_Show`.
  return charT(0)->Position().y - charT(_text.size() - 1)->Position().y + fontSize;
}

Vector3 MText::GetCenter(float overrideZPos) const {
  Vector2 center = Object()->Position().xy() + ToCenter(_textAnchor) * Vector2(width(), height());
  return {center.x, center.y, overrideZPos};
}

void MText::SetColor32(engine::Color32 color) {
  _color32 = color;
  for (const Character& character : _characters) ModifyMesh::ModifyColor(*character.mesh, color);
}

// These colours aren't kept: the next `SetColor32` or fade step paints all characters in
// `_color32` again.
void MText::SetColor32s(std::span<const engine::Color32> colors) {
  for (size_t i = 0; i < std::min(colors.size(), _characters.size()); ++i)
    ModifyMesh::ModifyColor(*_characters[i].mesh, colors[i]);
}

void MText::SetAlpha(float alpha) {
  _SetAlphaByte(MathLib::ToByte(alpha * 255, true));
}

void MText::_SetAlphaByte(uint8_t alpha) {
  SetColor32({_color32.r, _color32.g, _color32.b, alpha});
}

float MText::flashValue() const {
  Debug::Log("not yet implemented error");
  return 0;
}

void MText::SetFlashValue(float value) {
  // All four corners get the same value, so it is constant over the character.
  for (const Character& character : _characters) character.mesh->uv[1].assign(4, {value, 0});
}

void MText::FadeOut(float time, float afterTime, engine::Action<> endFadeAction) {
  _Fade(ByteFade::Out, time, afterTime, std::move(endFadeAction));
}

void MText::FadeIn(float time, float afterTime, engine::Action<> endFadeAction) {
  _Fade(ByteFade::In, time, afterTime, std::move(endFadeAction));
}

void MText::_Fade(ByteFade::Direction direction, float time, float afterTime,
                  engine::Action<> endFadeAction) {
  uint8_t target = direction == ByteFade::In ? 255 : 0;
  if ((time > 0 || afterTime > 0) && _color32.a != target) {
    // A fade that takes time replaces the action of one still running, which then isn't called.
    _endFadeAction = std::move(endFadeAction);
    return _fade.Start({this, &MText::_FadeStep}, direction, _color32.a, target, time, afterTime);
  }
  // The running fade is stopped first, so that its steps can't change the alpha set below.
  if (isFading()) _FinishFade();
  _SetAlphaByte(target);
  endFadeAction();
}

void MText::_FadeStep() {
  if (!isFading() || _fade.isWaiting()) return;
  // Each step starts from the alpha in `_color32`, so a colour set in between also moves the fade.
  _SetAlphaByte(_fade.Next(_color32.a));
  if (_color32.a == _fade.target()) _FinishFade();
}

void MText::_FinishFade() {
  _fade.Stop({this, &MText::_FadeStep});
  // The field is emptied before the call, so the action can start another fade and store its own
  // action there.
  std::exchange(_endFadeAction, {})();
}

void MText::PlayScaleAni(float totalTime, float maxScale) {
  if (_enlargeAni) _enlargeAni->End();
  // Reading x is enough, since `_SetScale` gives all axes the same value. With 0.4 and 1.5 it goes
  // from the current scale to 1.5 at 0.2 s and to 1 at 0.4 s.
  _enlargeAni = AniLib::CurveAni(engine::Action<float>(this, &MText::_SetScale),
                                 {{0, Object()->LocalScale().x}, {totalTime / 2, maxScale}, {totalTime, 1}});
}

void MText::_SetScale(float scale) {
  Object()->SetLocalScale({scale, scale, scale});
}

std::string TxtLib::ToTimeString(float time) {
  auto twoDigits = [](float value) {
    std::string digits = std::to_string(static_cast<int>(value));
    return digits.size() < 2 ? "0" + digits : digits;
  };
  // Both parts are cut off, not rounded, and seconds aren't split into minutes: 5.25 gives
  // "05:25", 75.5 gives "75:50".
  return twoDigits(time) + ":" + twoDigits((time - std::trunc(time)) * 100);
}
