#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "render2d/RectInfo.h"
#include "render2d/shading/ByteFade.h"
#include "render2d/shading/IColor.h"
#include "render2d/text/MFont.h"

class Ani;

// The point of a text that lies on its object's origin.
enum class TextAnchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};

// A text in a font of pictures: one child object for each character, kept for the next text. Characters that
// the font lacks show nothing.
class MText : public engine::Component, public IUIItem, public IColor {
 public:
  using FontPtr = std::shared_ptr<MFont>;
  using MaterialPtr = std::shared_ptr<engine::Material>;
  using ShaderPtr = std::shared_ptr<engine::Shader>;
  static const engine::ClassInfo& Class();

  // `fontSize` is the height of a character. Without a material it has the font's.
  static engine::Ref<MText> Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat = {});
  static engine::Ref<MText> Create(float fontSize, int poolSize, FontPtr mFont, ShaderPtr shader);
  void ReInit(float newFontSize, int poolSize, FontPtr mFont, MaterialPtr mat = {});
  void ReInit(float newFontSize, int poolSize, FontPtr mFont, ShaderPtr shader);

  bool isPrefab = false;  // it stands in a template, and builds itself from its fields
  // They show with the next text.
  float fontSize = 0, lineSpacingX = 0, lineSpacingY = 0;

  const std::string& text() const { return _text; }
  virtual void SetText(const std::string& text);
  TextAnchor textAnchor() const { return _textAnchor; }
  void SetTextAnchor(TextAnchor anchor);
  const FontPtr& mFont() const { return _mFont; }
  void SetFont(FontPtr font);
  const MaterialPtr& mat() const { return _mat; }

  engine::Ref<engine::SceneObject> myT() const override { return Object(); }
  engine::Ref<engine::SceneObject> myGO() const { return Object(); }
  engine::Ref<engine::SceneObject> charT(size_t index) const { return _characters.at(index).object; }
  // In the world.
  float width() const override;
  float height() const override;
  engine::Vector3 GetCenter(float overrideZPos) const;
  float top() const override { return GetCenter(0).y + height() / 2; }
  float bottom() const override { return GetCenter(0).y - height() / 2; }
  float left() const override { return GetCenter(0).x - width() / 2; }
  float right() const override { return GetCenter(0).x + width() / 2; }

  engine::Color32 color32() const { return _color32; }
  void SetColor32(engine::Color32 color);
  void SetColor32s(std::span<const engine::Color32> colors);  // one for each character
  engine::Color color() const override { return _color32; }
  void SetColor(engine::Color color) override { SetColor32(engine::Color32(color)); }
  float alpha() const override { return color().a; }
  void SetAlpha(float alpha) override;
  float flashValue() const override;  // can't be read
  void SetFlashValue(float value) override;
  void InitUV2() { SetFlashValue(0); }
  void SetUV2X(float v) { SetFlashValue(v); }

  // With nothing to do, or no time for it, it ends at once: a running fade's action runs, then its own.
  void FadeOut(float time, float afterTime = 0, engine::Action<> endFadeAction = {});
  void FadeIn(float time, float afterTime = 0, engine::Action<> endFadeAction = {});
  bool isFading() const { return _fade.isRunning(); }
  void PlayScaleAni(float totalTime, float maxScale);  // swells, and ends in the scale 1

  void OnCreated() override;

 protected:
  template <class Text>
  static engine::Ref<Text> _Create(float fontSize, int poolSize, FontPtr mFont, MaterialPtr mat) {
    auto text = engine::SceneObject::Create("MText")->AddComponent<Text>();
    text->ReInit(fontSize, poolSize, std::move(mFont), std::move(mat));
    return text;
  }

 private:
  struct Character {
    engine::Ref<engine::SceneObject> object;
    std::shared_ptr<engine::Mesh> mesh;
    float width = 0;
  };

  void _ResizePool(size_t size);
  void _Show();
  void _PlaceLine(size_t begin, size_t end, float y);
  void _SetAlphaByte(uint8_t alpha);
  void _Fade(ByteFade::Direction direction, float time, float afterTime, engine::Action<> endFadeAction);
  void _FadeStep();
  void _FinishFade();
  void _SetScale(float scale);
  MFont::FontType _FontType() const;
  void _SetFontType(MFont::FontType type) { _mFont = MFont::Create(type); }

  FontPtr _mFont;
  MaterialPtr _mat;
  std::vector<Character> _characters;
  int _poolSize = 0;
  std::string _text;
  TextAnchor _textAnchor = TextAnchor::MiddleCenter;
  engine::Color32 _color32;
  ByteFade _fade;
  engine::Action<> _endFadeAction;
  std::shared_ptr<Ani> _enlargeAni;
};

struct TxtLib {
  static std::string ToTimeString(float time);  // seconds and hundredths: "05:25"
};
