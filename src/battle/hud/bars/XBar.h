#pragma once

#include "battle/hud/bars/Bar.h"

// A gauge that grows to the right. A short fill shows the right end of its sprite; a long one stretches it.
class XBar : public Bar {
 public:
  // At its place in the battle's layout; the players' bars are placed by their owner. `None` and `BossHPBar`
  // are nothing.
  explicit XBar(Type type);
  // In the window of a border, whose corners are given in the pixels of the border's picture. A negative
  // sprite is none.
  XBar(int borderTex, int barTex, int optionalBackgroundTex, float pixelWidth, float pixelHeight,
       engine::Vector2 barPixelLowerLeft, engine::Vector2 barPixelUpperRight, float width);
  // The same with a border that stretches between two columns of its pixels.
  XBar(int borderTex, int barTex, int optionalBackgroundTex, float pixelWidth, float pixelHeight,
       engine::Vector2 barPixelLowerLeft, engine::Vector2 barPixelUpperRight, float startScalePixelX,
       float endScalePixelX, float width, float height);

  engine::Ref<ScalableTexObj> borderTO;
  engine::Ref<TexObj> barTO, backgroudTO;

  void ChangeBarTex(int texID);
  float barEndLocalX() const;  // of the fill's right end, in the world

 private:
  void _MakeBorder(int borderTex, float width);
  void _FillWindow(int barTex, int backgroundTex, engine::Vector2 center, engine::Vector2 size);
  void _InitInnerBar(int barTex, engine::Vector2 size, engine::Vector3 barLocalPos);
  void _ShowWidth() override;

  float _oriVertexWidth = 0, _oriUVWidth = 0;  // of the whole sprite in its own shape
};
