#pragma once

#include <vector>

#include "engine/canvas/CanvasRect.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawQueue.h"
#include "engine/widgets/Coverable.h"

namespace engine {

class CanvasGraphic;
class CanvasMask;
class CanvasScroll;

// The root of a screen of the canvas toolkit. It covers what its camera shows, and draws the graphics below
// it in the order of the tree, the later ones in front. Of several canvases, the one of higher sorting order
// is in front, or else the one that comes later in the scene. All of them lie above the widgets, but
// for those that were put beneath a panel: these take no touches meanwhile.
class Canvas : public CanvasRect, public Drawable, public Coverable {
 public:
  static const ClassInfo& Class();

  int sortingOrder = 0;
  bool keepsTouches = false;      // the widgets behind it don't hear of those that it takes
  bool locksWithWidgets = false;  // takes touches only while the widgets take them
  Ref<Camera> camera;             // without one, the front one of the window

  // The size for which it was designed. In a window of another shape it keeps this width (match 0), this
  // height (match 1) or something between them.
  Vector2 DesignSize() const { return _designSize; }
  float Match() const { return _match; }
  void SetDesign(Vector2 size, float match);
  float PixelsPerUnit() const;
  // Where bands above and below take a part of the window, canvases cover only this share of its height, and
  // match that.
  static void SetHeightShare(float share);
  bool coversBands = false;  // this one keeps the whole height

  Camera* GetCamera() const;
  // The point on its plane under a point of the window.
  Vector3 WorldPoint(Vector2 windowPoint) const;
  // The front object that takes touches there; none without one. Of canvases within each other, the outermost
  // answers for all.
  Ref<SceneObject> ObjectAt(Vector2 windowPoint) const;

  // The running ones from the back to the front.
  static const std::vector<Canvas*>& All();
  // After a change of what several graphics have in common: every canvas looks through its tree again.
  static void LookAgain() { ++_looks; }

  void OnEnabled() override;
  void OnDisabled() override;
  int DrawingLayer() const override;
  void Queue(DrawQueue& queue, const Camera& asking) override;
  void Draw(Painter& painter, int part) override;

  // For the frame: their places and sizes.
  static void ArrangeAll();

 protected:
  Vector2 FreeSize() const override;

 private:
  struct Element {
    CanvasGraphic* graphic = nullptr;
    const CanvasScroll* scroll = nullptr;  // on the same object, which may have no picture
    float alpha = 1;                       // of the groups around it
    bool takesTouches = true;
    const CanvasMask* mask = nullptr;  // the innermost
    bool isFarOut = false;             // of its mask, like most rows of a long list: it gets no picture

    bool TakesTouchAt(Vector3 point) const;
  };
  struct Part {  // one draw call
    std::shared_ptr<Material> material;
    const CanvasMask* mask;
    Bounds bounds;
    std::vector<Painter::Vertex> vertices;
  };

  float _HeightShare() const;
  bool _IsWithinAnother() const;
  void _CoverView();
  const std::vector<Element>& _Elements() const;
  void _Collect(const SceneObject& object, Element around) const;
  bool _FindFarOut();
  bool _UpdatePictures();
  Part& _PartFor(const std::shared_ptr<Material>& material, const CanvasMask* mask, const Bounds& bounds,
                 size_t* count);
  void _Build();

  static inline uint64_t _looks = 0;

  Vector2 _designSize{900, 1600};
  float _match = 1;
  mutable std::vector<Element> _elements;
  mutable uint64_t _elementsFor = 0;
  mutable bool _built = false;
  std::vector<Part> _parts;
  std::pair<uint32_t, float> _textsFor;
};

}  // namespace engine
