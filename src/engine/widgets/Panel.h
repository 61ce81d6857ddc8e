#pragma once

#include <vector>

#include "engine/drawing/DrawQueue.h"
#include "engine/widgets/Coverable.h"
#include "engine/widgets/Widget.h"

namespace engine {

// What a panel shows of its widgets, in its own coordinates.
struct ClipArea {
  static const ClassInfo& Class();

  Vector2 center, size;
  Vector2 offset;    // of the centre; scrolling changes it
  Vector2 softness;  // how far inside the edges it fades

  Rect GetRect() const {
    return {center.x + offset.x - size.x / 2, center.y + offset.y - size.y / 2, size.x, size.y};
  }
  friend bool operator==(const ClipArea&, const ClipArea&) = default;
};

// Draws the widgets below it, down to the next panel: in the order of their depths, one draw call for
// neighbours that share a material. It is built anew only when one of them changes.
class Panel : public Component, public Drawable, public Coverable {
 public:
  static const ClassInfo& Class();

  int Depth() const { return _depth; }
  void SetDepth(int depth);
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha);
  float FinalAlpha() const;

  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);
  // The queue number of its first draw call. Unless it names its own, the panel of lowest depth has 3000, and
  // each further one follows the highest so far.
  int QueueNumber() const;
  std::optional<int> OwnQueueNumber() const { return _ownQueue; }
  void SetOwnQueueNumber(std::optional<int> number);

  const std::optional<ClipArea>& Clipping() const { return _clipping; }
  void SetClipping(std::optional<ClipArea> area);
  Corners ClippingCorners() const;  // all zero without clipping
  bool Shows(Vector3 world) const;  // within its own clipping and that of the panels around it

  const std::vector<Widget*>& Widgets() const { return _widgets; }  // from the back to the front
  // True if this panel lies further in front.
  bool InFrontOf(const Panel& other) const;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;
  int DrawingLayer() const override;
  void Queue(DrawQueue& queue, const Camera& camera) override;
  void Draw(Painter& painter, int part) override;

  // Brings the order of all widgets and panels up to date.
  static void UpdateAll();
  // Also fills the pictures that changed; each drawn frame does it.
  static void PrepareAll();
  // How often a panel was built anew in this run.
  static uint64_t BuildCount();

 private:
  DrawOrder _OrderOf(int part) const;
  friend class Widget;
  friend class WidgetAlpha;

  struct Part {  // one draw call
    std::shared_ptr<Material> material;
    size_t firstWidget, endWidget;
    std::vector<Painter::Vertex> vertices;
  };

  void _Add(Widget* widget);
  void _Remove(Widget* widget);
  void _Refresh();
  void _Sort();
  void _Build(const Camera& asking);
  const Clip* _CurrentClip() const;

  int _depth = 0, _sortingOrder = 0;
  float _alpha = 1;
  std::optional<int> _ownQueue;
  std::optional<ClipArea> _clipping;

  Ref<Panel> _above;
  std::vector<Widget*> _widgets;
  std::vector<Part> _parts;
  bool _orderStale = true, _partsStale = true, _built = false;
  int _queue = 3000;
  mutable Clip _clip;
  mutable uint32_t _clipVersion = 0;
  mutable bool _alphaKnown = false;
  mutable float _finalAlpha = 1;
};

}  // namespace engine
