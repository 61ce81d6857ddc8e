#pragma once

#include <memory>

#include "engine/drawing/Renderer.h"
#include "foundation/events/Ani.h"

// Masks over the whole battle field, each at its own depth.
namespace GP {

// Their common rectangle below the battle's root. It is hidden at first.
class MaskQuad {
 public:
  void Build(float zLayer, engine::Color32 color);
  void Destroy();
  void SetColor(engine::Color32 color);
  void SetShown(bool isShown);

 private:
  engine::Ref<engine::MeshRenderer> _renderer;
  std::shared_ptr<engine::Mesh> _mesh;
};

// Darkens what lies behind the battle's objects.
class WholeScreenMask : public engine::Owner {
 public:
  void Init();
  void Destroy();
  void SetAlpha(float v);
  void PlayDarkenAnim();
  void PlayUnDarkenAnim();
  void Darken();  // at once, as dark as it was last
  void UnDarken();

 private:
  void _Hide() { _quad.SetShown(false); }

  MaskQuad _quad;
  std::shared_ptr<CurveAni> _darkenAnim, _unDarkenAnim;
  bool _isDarken = false;
};

// Black, as far as an animation says frame by frame.
class WholeScreenMaskForAnim {
 public:
  void Init(float zLayer);
  void Destroy() { _quad.Destroy(); }
  void SetAlpha(float v);

 private:
  MaskQuad _quad;
};

// Of any colour. It fades the screen out or in, or flashes.
class CustomWholeScreenMask : public engine::Owner {
 public:
  void Init(engine::Color32 baseColor, float zLayer);
  void Destroy();
  void SetAlpha(float a);  // a part of that of its colour
  void PlayFadeOut(float t) { _Play({{0, 0}, {t, 1}}); }
  void PlayFadeIn(float t) { _Play({{0, 1}, {t, 0}}); }
  void PlayFlash(float t) { _Play({{0, 0}, {t, 1}, {2 * t, 0}}); }

 private:
  void _Play(Ani::KeyFrames keyFrame);

  MaskQuad _quad;
  engine::Color32 _baseColor;
  std::shared_ptr<CurveAni> _anim = std::make_shared<CurveAni>();
};

}  // namespace GP
