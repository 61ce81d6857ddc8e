/*
 * Keeps the running panels in order and turns the widgets of each into draw calls, one for every
 * run of equal material. Setters and changes in the tree mostly just mark things stale; UpdateAll
 * then sorts the widgets, cuts them into parts and numbers the queues. PrepareAll does this in
 * each drawn frame and also fills changed pictures. For a camera, Queue enters the parts in the
 * draw queue and, if needed, has _Build write their vertices in world coordinates, which Draw
 * later copies out. The list of running panels and its stale flags are shared by all panels.
 */
#include "engine/widgets/Panel.h"

#include <algorithm>
#include <tuple>

#include "engine/drawing/PixelGrid.h"
#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"
#include "engine/widgets/WidgetAlpha.h"
#include "engine/widgets/WidgetRoot.h"

namespace engine {

DESCRIBE(ClipArea, NoBase, {"center", &ClipArea::center}, {"size", &ClipArea::size},
         {"offset", &ClipArea::offset}, {"softness", &ClipArea::softness})
DESCRIBE(Panel, Component, {"depth", &Panel::Depth, &Panel::SetDepth},
         {"alpha", &Panel::Alpha, &Panel::SetAlpha},
         {"sortingOrder", &Panel::SortingOrder, &Panel::SetSortingOrder},
         {"queue", &Panel::OwnQueueNumber, &Panel::SetOwnQueueNumber},
         {"clipping", &Panel::Clipping, &Panel::SetClipping})

namespace {

constexpr int FirstQueue = 3000;

struct Panels {
  std::vector<Panel*> running;  // by depth, then age
  // orderStale leads to sorting and then to new queue numbers; queuesStale alone leaves the order
  // as it is.
  bool orderStale = false, queuesStale = false;
  std::pair<uint32_t, float> textsFor;  // the version of their characters' pictures and the screen's scale
  uint64_t buildCount = 0;
};
Global<Panels> panels;

FrameStep prepare(
    Phase::Drawing,
    [] {
      if (Window::Draws()) Panel::PrepareAll();
    },
    -100);

}  // namespace

// --- Settings ---

void Panel::SetDepth(int depth) {
  if (depth == _depth) return;
  _depth = depth;
  panels->orderStale = true;
}

void Panel::SetAlpha(float alpha) {
  if (alpha == _alpha) return;
  _alpha = alpha;
  if (Running()) WidgetAlpha::Forget(*Object());
}

float Panel::FinalAlpha() const {
  if (_alphaKnown) return _finalAlpha;
  const SceneObject* parent = Object() ? Object()->Parent().Get() : nullptr;
  _finalAlpha = _alpha * (parent ? WidgetAlpha::Below(*parent) : 1);
  _alphaKnown = Running();
  return _finalAlpha;
}

void Panel::SetSortingOrder(int order) {
  // _OrderOf reads this whenever Queue runs, so nothing has to be marked stale.
  _sortingOrder = order;
}

void Panel::SetOwnQueueNumber(std::optional<int> number) {
  _ownQueue = number;
  panels->queuesStale = true;
}

int Panel::QueueNumber() const {
  UpdateAll();
  return _queue;
}

void Panel::SetClipping(std::optional<ClipArea> area) {
  _clipping = area;
  // 0 makes _CurrentClip compute the clip again even if the object hasn't moved.
  _clipVersion = 0;
}

Corners Panel::ClippingCorners() const {
  return _clipping ? CornersOf(*Object(), _clipping->GetRect()) : Corners();
}

bool Panel::Shows(Vector3 world) const {
  if (_clipping && !_clipping->GetRect().Contains(Object()->LocalPoint(world).xy())) return false;
  return !_above || _above->Shows(world);
}

DrawOrder Panel::_OrderOf(int part) const {
  if (Cover()) return OrderBeneathCover(0, DrawingAge());
  return DrawOrder::OfPanel(_sortingOrder, _queue + part, _depth, DrawingAge());
}

bool Panel::InFrontOf(const Panel& other) const {
  return _OrderOf(0) > other._OrderOf(0);
}

// --- Its place in the tree ---

void Panel::OnEnabled() {
  panels->running.push_back(this);
  panels->orderStale = true;
  SetShown(true);
  OnParentChanged();
  // Widgets below may have had another panel.
  for (const Ref<Widget>& widget : Object()->GetComponentsBelow<Widget>()) widget->_FindPanel();
  for (const Ref<Panel>& panel : Object()->GetComponentsBelow<Panel>())
    if (panel != Ref<Panel>(this)) panel->OnParentChanged();
}

void Panel::OnDisabled() {
  std::erase(panels->running, this);
  panels->queuesStale = true;
  SetShown(false);
  WidgetAlpha::Forget(*Object());
  if (GetIdentity().Alive()) return;
  // Without it, its widgets belong to the panel above.
  std::vector<Widget*> widgets = _widgets;
  // _FindPanel may take widgets out of _widgets, so the loop goes over a copy.
  for (Widget* widget : widgets) widget->_FindPanel();
}

void Panel::OnParentChanged() {
  SceneObject* parent = Object()->Parent().Get();
  _above = parent ? parent->GetComponentAbove<Panel>() : Ref<Panel>();
  _alphaKnown = false;
  // Another alpha may hide or show widgets, and _Refresh leaves hidden ones out of the parts.
  _partsStale = true;
  WidgetAlpha::ForgetBelow(*Object());
}

void Panel::_Add(Widget* widget) {
  _widgets.push_back(widget);
  _orderStale = true;
}

void Panel::_Remove(Widget* widget) {
  std::erase(_widgets, widget);
  _orderStale = true;
}

// --- Order ---

void Panel::UpdateAll() {
  Panels& all = *panels;
  // This comes first, as a changed number of parts sets queuesStale, which is read below.
  for (Panel* panel : all.running) panel->_Refresh();
  if (std::exchange(all.orderStale, false)) {
    std::sort(all.running.begin(), all.running.end(), [](const Panel* a, const Panel* b) {
      return std::pair(a->_depth, a->DrawingAge()) < std::pair(b->_depth, b->DrawingAge());
    });
    all.queuesStale = true;
  }
  if (!std::exchange(all.queuesStale, false)) return;
  int next = FirstQueue;
  for (Panel* panel : all.running) {
    if (!panel->Running()) continue;
    // A panel takes as many numbers as it has parts, but at least one. Panels with 2 and 0 parts
    // get 3000 and 3002; one that names 3010 and has 3 parts keeps 3010, and the next gets 3013.
    // An own number below next doesn't lower it.
    panel->_queue = panel->_ownQueue.value_or(next);
    if (panel->_ownQueue && panel->_parts.empty()) continue;  // without a picture, it lifts nobody
    next = std::max(next, panel->_queue + std::max(1, static_cast<int>(panel->_parts.size())));
  }
}

// Cuts the sorted widgets into parts if they were marked stale. With materials A, A, B the parts
// cover widgets 0 to 2 and 2 to 3, the end not included. A widget that is too faint or has no
// material gets part -1 but doesn't end a run, so it may lie within a part's range.
void Panel::_Refresh() {
  for (const Widget* widget : _widgets)
    if (!widget->Running()) _orderStale = true;  // destroyed in this frame
  if (_orderStale) _Sort();
  if (!std::exchange(_partsStale, false)) return;

  size_t before = _parts.size(), count = 0;
  _built = false;
  for (size_t i = 0; i < _widgets.size(); ++i) {
    Widget& widget = *_widgets[i];
    widget._place = static_cast<int>(i);
    widget._part = -1;
    if (widget.FinalAlpha() < WidgetAlpha::Least) continue;
    const std::shared_ptr<Material>& material = widget.GetMaterial();
    if (!material) continue;
    if (count == 0 || _parts[count - 1].material != material) {
      if (_parts.size() == count) _parts.emplace_back();
      _parts[count].material = material;
      _parts[count].firstWidget = i;
      ++count;
    }
    _parts[count - 1].endWidget = i + 1;
    widget._part = static_cast<int>(count) - 1;
  }
  _parts.resize(count);
  if (count != before) panels->queuesStale = true;
}

// By depth. Of equal depth, what shares a material comes together, else the oldest first.
void Panel::_Sort() {
  _orderStale = false;
  _partsStale = true;
  std::erase_if(_widgets, [](const Widget* widget) { return !widget->Running(); });
  std::sort(_widgets.begin(), _widgets.end(), [](const Widget* a, const Widget* b) {
    return std::pair(a->_depth, a->_age) < std::pair(b->_depth, b->_age);
  });
  // Groups of one material, beginning with the one that came last.
  static Global<std::vector<Widget*>> others;
  const Material* last = nullptr;
  // Each pass pulls the widgets of material last to the front of what is left of one depth and
  // puts the others behind them; the first of those names the next material. A, B, A finds nothing
  // at first, as last is null, and then becomes A, A, B. last is carried into the next depth, so a
  // B there joins the same part.
  for (auto begin = _widgets.begin(); begin != _widgets.end();) {
    auto grouped = begin;
    others->clear();
    for (int depth = (*begin)->_depth; begin != _widgets.end() && (*begin)->_depth == depth; ++begin)
      if ((*begin)->GetMaterial().get() == last)
        *grouped++ = *begin;
      else
        others->push_back(*begin);
    std::copy(others->begin(), others->end(), grouped);
    if (grouped != begin) {
      last = (*grouped)->GetMaterial().get();
      begin = grouped;
    }
  }
}

// --- Drawing ---

int Panel::DrawingLayer() const {
  return Object()->Layer();
}

// Each round fills changed pictures, and the loop ends if the version of the character pictures
// stayed the same meanwhile. Otherwise the next round finds it changed and marks the widgets with
// the text material, also those in panels already built. Four rounds are the limit.
void Panel::PrepareAll() {
  // New characters may move those that are there.
  for (int attempt = 0; attempt < 4; ++attempt) {
    UpdateAll();
    std::pair now(TextLayout::PicturesVersion(), WidgetRoot::PixelsPerUnit());
    bool moved = std::exchange(panels->textsFor, now) != now;
    for (Panel* panel : panels->running) {
      if (panel->_built && !moved) continue;
      for (Widget* widget : panel->_widgets) {
        if (moved && widget->GetMaterial() == TextLayout::Material()) widget->PictureChanged();
        if (!widget->_filled && widget->_filling && widget->_part >= 0) widget->_FillPicture();
      }
    }
    if (TextLayout::PicturesVersion() == now.first) break;
  }
  UpdateAll();
}

// The clips form a chain through outer; a panel without clipping passes on that of the panel
// above. The link is set on every call, as _above may change, while the clip itself is computed
// only when the object's place has changed or SetClipping was called.
const Clip* Panel::_CurrentClip() const {
  const Clip* outer = _above ? _above->_CurrentClip() : nullptr;
  if (!_clipping) return outer;
  uint32_t version = Object()->PlaceVersion();
  if (std::exchange(_clipVersion, version) != version)
    _clip = Clip::Around(_clipping->GetRect(), _clipping->softness, Object()->ToWorld());
  _clip.outer = outer;
  return &_clip;
}

void Panel::Queue(DrawQueue& queue, const Camera& camera) {
  if (!Running()) return;
  if (_orderStale || _partsStale || panels->queuesStale) UpdateAll();
  if (FinalAlpha() < WidgetAlpha::Least) return;
  _CurrentClip();
  for (size_t i = 0; i < _parts.size(); ++i)
    queue.Add(_OrderOf(static_cast<int>(i)), this, static_cast<int>(i));
  // The vertices are in world coordinates, so one widget that moved since the last build is enough
  // to have all of them written again.
  for (const Widget* widget : _widgets)
    if (widget->_part >= 0 && widget->_placeVersion != widget->Object()->PlaceVersion()) _built = false;
  if (!_built) _Build(camera);
}

// Several cameras may see it, and any of them first: texts lie on the pixels of their root's.
void Panel::_Build(const Camera& asking) {
  _built = true;
  ++panels->buildCount;
  Ref<WidgetRoot> root = Object()->GetComponentAbove<WidgetRoot>();
  Ref<Camera> own = root ? root->GetCamera() : Ref<Camera>();
  const PixelGrid pixels(own ? *own : asking, root ? root->Object()->ToWorld() : Matrix4());
  for (Part& part : _parts) {
    part.vertices.clear();
    const bool isText = part.material == TextLayout::Material();
    for (size_t i = part.firstWidget; i < part.endWidget; ++i) {
      Widget& widget = *_widgets[i];
      if (widget._part < 0) continue;
      if (!widget._filled && widget._filling) widget._FillPicture();
      widget._placeVersion = widget.Object()->PlaceVersion();
      const Mesh& picture = widget._picture;
      if (picture.vertices.empty()) continue;
      size_t before = part.vertices.size();
      part.vertices.resize(before + picture.vertices.size());
      const Matrix4& toWorld = widget.Object()->ToWorld();
      // The alpha enters here, as a factor on the vertices, and isn't part of the picture.
      Painter::Write(picture, isText ? pixels.Snap(toWorld) : toWorld, {1, 1, 1, widget.FinalAlpha()},
                     &part.vertices[before]);
    }
  }
}

void Panel::Draw(Painter& painter, int index) {
  const Part& part = _parts[static_cast<size_t>(index)];
  if (part.vertices.empty()) return;
  // Four vertices make a quad: 8 vertices ask for 2.
  auto* vertices = painter.AddQuads({part.material.get(), nullptr, _CurrentClip()}, part.vertices.size() / 4);
  std::copy(part.vertices.begin(), part.vertices.end(), vertices);
}

uint64_t Panel::BuildCount() {
  return panels->buildCount;
}

}  // namespace engine
