#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/drawing/DrawQueue.h"

namespace engine {

// Fades everything below its object, and can keep fingers from it.
class CanvasGroup : public Component {
 public:
  static const ClassInfo& Class();

  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  bool TakesTouches() const { return _takesTouches; }
  void SetTakesTouches(bool takes);

 private:
  float _alpha = 1;
  bool _takesTouches = true;
};

// Shows what lies below its object only within its rectangle.
class CanvasMask : public Component {
 public:
  static const ClassInfo& Class();

  Vector2 softness;  // how far inside the edges it fades

  // Within it and the masks around it.
  bool Shows(Vector3 world) const;

 private:
  friend class Canvas;
  const Clip* _UpdateClip() const;

  const CanvasMask* _outer = nullptr;  // since its canvas was looked through
  mutable Clip _clip;
};

}  // namespace engine
