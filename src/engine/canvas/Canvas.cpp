/*
 * Keeps canvases spread over their camera's view, finds what lies under a touch, and batches what
 * they show into parts for the draw queue. The enabled canvases stand in one shared list, sorted
 * when it is asked for. In the layout phase the outer ones are fitted to their cameras. For
 * drawing and touches the object tree is flattened into elements, back to front, kept until the
 * tree or its looks change. Queue then marks elements far outside their masks, refills changed
 * pictures and rebuilds the parts, in that order, and Draw later copies a part's vertices to the
 * painter.
 */
#include "engine/canvas/Canvas.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <optional>

#include "engine/canvas/CanvasGraphic.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasOrder.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/drawing/PixelGrid.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"
#include "engine/text/Text.h"

namespace engine {

DESCRIBE(Canvas, CanvasRect, {"designSize", &Canvas::_designSize}, {"match", &Canvas::_match},
         {"sortingOrder", &Canvas::sortingOrder}, {"camera", &Canvas::camera},
         {"keepsTouches", &Canvas::keepsTouches}, {"locksWithWidgets", &Canvas::locksWithWidgets},
         {"coversBands", &Canvas::coversBands})

namespace {

constexpr float Invisible = 0.001f;

Global<std::vector<Canvas*>> running;
Global<float> bandsShare;  // of the height

FrameStep arrange(Phase::Layout, &Canvas::ArrangeAll, 50);

// Whether an object comes before another one in the tree.
bool ComesBefore(const SceneObject* a, const SceneObject* b) {
  auto depth = [](const SceneObject* object) {
    int above = 0;
    while ((object = object->Parent().Reach())) ++above;
    return above;
  };
  // The deeper object climbs first, so that both then stand equally deep and can climb in step.
  int depthA = depth(a), depthB = depth(b);
  for (int i = depthA; i > depthB; --i) a = a->Parent().Reach();
  for (int i = depthB; i > depthA; --i) b = b->Parent().Reach();
  // One lies below the other, and the ancestor comes first. An object compared with itself gives
  // false, as sorting requires.
  if (a == b) return depthA < depthB;
  while (a->Parent() != b->Parent()) {
    a = a->Parent().Reach();
    b = b->Parent().Reach();
  }
  return a->SiblingIndex() < b->SiblingIndex();
}

// All four corners are needed, because under a rotation any of them can be the outermost.
Bounds WorldBounds(const Matrix4& toWorld, Vector2 min, Vector2 max) {
  Bounds bounds;
  for (Vector2 corner : {min, max, Vector2(min.x, max.y), Vector2(max.x, min.y)})
    bounds.Include(toWorld.Point(corner));
  return bounds;
}

// Grown on each side by this part of its size.
Bounds WorldBounds(const CanvasRect& rect, float margin = 0) {
  const Rect local = rect.GetRect();
  // With a margin of 0.5, a rectangle 100 wide reaches 100 to each side of its centre, 200 in all.
  const Vector2 reach = local.Size() * (0.5f + margin);
  return WorldBounds(rect.Object()->ToWorld(), local.Center() - reach, local.Center() + reach);
}

// Compares x and y alone; bounds that merely touch at an edge don't meet.
bool Meet(const Bounds& a, const Bounds& b) {
  return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y;
}

bool IsInLayout(const SceneObject& object) {
  return object.Parent() && object.Parent()->GetComponent<CanvasLayout>();
}

}  // namespace

// --- Its place ---

void Canvas::OnEnabled() {
  running->push_back(this);
  // The list is left unsorted here, since All puts it in order at its next call.
  Uncover();
  SetShown(true);
  _CoverView();
}
void Canvas::OnDisabled() {
  std::erase(*running, this);
  SetShown(false);
}

bool Canvas::_IsWithinAnother() const {
  return GetCanvas() != Ref<Canvas>(const_cast<Canvas*>(this));
}

// This is the live list: enabling or disabling a canvas while walking it invalidates the walk.
const std::vector<Canvas*>& Canvas::All() {
  auto before = [](const Canvas* a, const Canvas* b) {
    if (a->sortingOrder != b->sortingOrder) return a->sortingOrder < b->sortingOrder;
    return ComesBefore(a->Object().Reach(), b->Object().Reach());
  };
  // Sorting orders and places in the tree can change without notice to the list, so its order is
  // tested at each call and sorted only when it is broken.
  if (!std::is_sorted(running->begin(), running->end(), before))
    std::sort(running->begin(), running->end(), before);
  return *running;
}

void Canvas::ArrangeAll() {
  for (Canvas* canvas : All()) {
    if (!canvas->Running() || canvas->_IsWithinAnother()) continue;
    // Comes before GetRect, since it is what calls ArrangeAgain when the free size has changed.
    canvas->_CoverView();
    canvas->GetRect();
  }
}

void Canvas::SetDesign(Vector2 size, float match) {
  if (size == _designSize && match == _match) return;
  _designSize = size;
  _match = match;
  if (Running()) _CoverView();
}

Camera* Canvas::GetCamera() const {
  return camera ? camera.Get() : Camera::Front();
}

// Stored as the part taken away: a share of 0.9 is kept as 0.1, and canvases that don't cover the
// bands get 0.9 back.
void Canvas::SetHeightShare(float share) {
  *bandsShare = 1 - share;
}
float Canvas::_HeightShare() const {
  return coversBands ? 1 : 1 - *bandsShare;
}

// Blends the two scales by their ratio. With a design of 1000 x 500 in a window of 1000 x 2000 at
// full height, the scales are 1 and 4; a match of 0 gives 1, of 1 gives 4, and of 0.5 gives 2.
float Canvas::PixelsPerUnit() const {
  const Camera* eye = GetCamera();
  Rect window = eye ? eye->PixelRect() : Rect{0, 0, _designSize.x, _designSize.y};
  float byWidth = window.width / _designSize.x, byHeight = window.height * _HeightShare() / _designSize.y;
  return byWidth * Pow(byHeight / byWidth, _match);
}

Vector2 Canvas::FreeSize() const {
  const Camera* eye = GetCamera();
  if (!eye) return _designSize;
  Rect window = eye->PixelRect();
  return Vector2(window.width, window.height * _HeightShare()) / PixelsPerUnit();
}

// The plane lies near the camera, so that nothing hides it.
static float PlaneDistance(const Camera& eye) {
  return eye.orthographic ? Lerp(eye.near, eye.far, 0.01f) : eye.near * 2;
}

void Canvas::_CoverView() {
  const Camera* eye = GetCamera();
  if (!eye || _IsWithinAnother()) return;
  Vector2 size = FreeSize();
  if (size != GetRect().Size()) ArrangeAgain();
  float distance = PlaneDistance(*eye);
  Vector3 middle = eye->ViewportToWorld({0.5f, 0.5f, distance});
  // The distance from the middle to the upper edge is half the view's height in world units. If it
  // is 5, with the full height used and 1000 canvas units to fill it, one unit becomes 0.01.
  float unit = Distance(middle, eye->ViewportToWorld({0.5f, 1, distance})) * 2 * _HeightShare() / size.y;
  Ref<SceneObject> object = Object(), parent = object->Parent();
  // The scale is set locally, so the parent's is divided out; its x stands for all three axes.
  object->SetLocalScale(Vector3(unit, unit, unit) / (parent ? parent->WorldScale().x : 1));
  object->SetRotation(eye->Object()->Rotation());
  object->SetPosition(middle);
}

// Uses the same distance as _CoverView, so that the point lies on the canvas plane.
Vector3 Canvas::WorldPoint(Vector2 windowPoint) const {
  const Camera* eye = GetCamera();
  return eye ? eye->ScreenToWorld({windowPoint, PlaneDistance(*eye)}) : Vector3();
}

// --- What it shows ---

const std::vector<Canvas::Element>& Canvas::_Elements() const {
  // A step of either count changes the sum, and the parts must then be rebuilt too, as they are
  // made from the elements.
  uint64_t version = SceneObject::TreeVersion() + _looks;
  if (std::exchange(_elementsFor, version) != version) {
    _elements.clear();
    _Collect(*Object(), {});
    _built = false;
  }
  return _elements;
}

// Takes its surroundings by value, so alpha, touch permission and mask pass down to children but
// not across to siblings. Parents are added before their children, which puts children on top.
void Canvas::_Collect(const SceneObject& object, Element around) const {
  if (!object.Active()) return;
  around.graphic = nullptr;
  around.scroll = nullptr;
  for (Component* component : object.Components()) {
    if (!component->Enabled()) continue;
    if (auto* graphic = SceneObject::Cast<CanvasGraphic>(component)) {
      around.graphic = graphic;
    } else if (auto* group = SceneObject::Cast<CanvasGroup>(component)) {
      // Nested groups multiply: 0.5 within 0.5 leaves 0.25.
      around.alpha *= group->Alpha();
      around.takesTouches &= group->TakesTouches();
    } else if (auto* mask = SceneObject::Cast<CanvasMask>(component)) {
      // Links the mask to the one around it before taking its place for this object and everything
      // below.
      mask->_outer = around.mask;
      around.mask = mask;
    } else if (auto* scroll = SceneObject::Cast<CanvasScroll>(component)) {
      around.scroll = scroll;
    }
  }
  // Added after all components are seen, so that a mask or group also affects a graphic on its own
  // object, whatever their order.
  if (around.graphic || around.scroll) _elements.push_back(around);
  for (const SceneObject* child : object.Children()) _Collect(*child, around);
}

// What scrolls can be pulled wherever a finger comes down, also between its rows.
bool Canvas::Element::TakesTouchAt(Vector3 point) const {
  if (!takesTouches || (mask && !mask->Shows(point))) return false;
  // A graphic that takes touches decides alone, even if a scroll sits on the same object.
  if (graphic && graphic->takesTouches) return graphic->Covers(point);
  return scroll && scroll->Object()->GetComponent<CanvasRect>()->Covers(point) && scroll->TakesDrags();
}

Ref<SceneObject> Canvas::ObjectAt(Vector2 windowPoint) const {
  if (_IsWithinAnother() || Cover()) return {};
  Vector3 point = WorldPoint(windowPoint);
  const std::vector<Element>& elements = _Elements();
  // Backwards, because later elements are drawn over earlier ones and the topmost must answer.
  for (auto element = elements.rbegin(); element != elements.rend(); ++element)
    if (element->TakesTouchAt(point))
      return element->graphic ? element->graphic->Object() : element->scroll->Object();
  return {};
}

// --- Drawing ---

int Canvas::DrawingLayer() const {
  // Any that its camera shows.
  const Camera* eye = GetCamera();
  // The lowest set bit: layers of 12, binary 1100, give 2. Zero is kept out, as it would give the
  // number of bits.
  return eye && eye->layers ? std::countr_zero(eye->layers) : 0;
}

void Canvas::Queue(DrawQueue& queue, const Camera& asking) {
  // Past this line the canvas has a camera, which _Build relies on.
  if (!Running() || &asking != GetCamera() || _IsWithinAnother()) return;
  _Elements();
  // Must precede _UpdatePictures, which leaves far elements unfilled.
  if (_FindFarOut()) _built = false;
  // _UpdatePictures stands first so that it runs even when the parts are already due for
  // rebuilding; _Build reads the pictures it fills.
  if (_UpdatePictures() || !_built) _Build();
  auto place = static_cast<int>(std::find(All().begin(), All().end(), this) - All().begin());
  DrawOrder order = Cover() ? OrderBeneathCover(1 + place, DrawingAge())
                            : DrawOrder::OfPanel(LowestCanvasOrder + sortingOrder, 3000, place, DrawingAge());
  for (size_t i = 0; i < _parts.size(); ++i) queue.Add(order, this, static_cast<int>(i));
}

// True if that changed for any element.
bool Canvas::_FindFarOut() {
  constexpr float Margin = 0.5f;  // a text may be larger than its rectangle
  const CanvasMask* mask = nullptr;
  std::optional<Bounds> near;
  Ref<SceneObject> farRow;  // its parts follow it, and need no test of their own
  bool changed = false;
  for (Element& element : _elements) {
    if (!element.mask || !element.graphic) continue;
    // Neighbours under the same mask share its bounds, which are worked out again only when the
    // mask changes.
    if (std::exchange(mask, element.mask) != element.mask) {
      Ref<CanvasRect> window = mask->Object()->GetComponent<CanvasRect>();
      near = window ? std::optional(WorldBounds(*window, Margin)) : std::nullopt;
    }
    const Ref<SceneObject> object = element.graphic->Object();
    bool isFarOut = farRow && object->IsBelow(farRow);
    if (!isFarOut) {
      isFarOut = near && !Meet(*near, WorldBounds(*element.graphic));
      // Only a graphic directly within a layout counts as a row; one that is near ends the
      // skipping.
      farRow = isFarOut && IsInLayout(*object) ? object : nullptr;
    }
    changed |= std::exchange(element.isFarOut, isFarOut) != isFarOut;
  }
  return changed;
}

// True if any of them changed, or its place.
bool Canvas::_UpdatePictures() {
  std::pair textsFor(TextLayout::PicturesVersion(), PixelsPerUnit());
  bool newTexts = std::exchange(_textsFor, textsFor) != textsFor, changed = false;
  for (const Element& element : _elements) {
    if (!element.graphic) continue;
    CanvasGraphic& graphic = *element.graphic;
    // Done before far elements are skipped, because the new version is already noted and a far
    // text would otherwise come back with its old picture.
    if (newTexts && graphic.GetMaterial() == TextLayout::Material()) graphic._filled = false;
    if (element.isFarOut) continue;
    uint32_t placeVersion = graphic.Object()->PlaceVersion();
    // A graphic that moved or lost its _painted mark needs new parts, but its picture is refilled
    // only if _filled is unset.
    if (graphic._filled && graphic._painted && placeVersion == graphic._placeVersion) continue;
    changed = true;
    graphic._painted = true;
    graphic._placeVersion = placeVersion;
    if (!std::exchange(graphic._filled, true)) {
      graphic._picture.Clear();
      if (graphic.GetMaterial()) graphic.Fill(graphic._picture);
      graphic._pictureBounds = graphic._picture.GetBounds();
    }
  }
  return changed;
}

// The last part, or an earlier one of the same look if nothing between them is in the way.
Canvas::Part& Canvas::_PartFor(const std::shared_ptr<Material>& material, const CanvasMask* mask,
                               const Bounds& bounds, size_t* count) {
  constexpr size_t Farthest = 20;
  // Goes back over at most 20 parts. An icon, a label and a second icon make two parts if the
  // second icon's bounds miss the label's; if they meet, joining the first part would put that
  // icon beneath the label, so a third is made.
  for (size_t i = *count; i > 0 && *count - i < Farthest; --i) {
    Part& part = _parts[i - 1];
    if (part.material == material && part.mask == mask) {
      part.bounds.Include(bounds);
      return part;
    }
    if (Meet(part.bounds, bounds)) break;
  }
  // Parts past the count are left from the build before and are reused with their vertex memory.
  if (_parts.size() == *count) _parts.emplace_back();
  Part& part = _parts[(*count)++];
  part.material = material;
  part.mask = mask;
  part.bounds = bounds;
  part.vertices.clear();
  return part;
}

void Canvas::_Build() {
  _built = true;
  const PixelGrid pixels(*GetCamera(), Object()->ToWorld());
  size_t count = 0;
  for (const Element& element : _elements) {
    if (element.isFarOut || !element.graphic) continue;
    const CanvasGraphic& graphic = *element.graphic;
    Color color = graphic.PictureColor() * graphic._tint;
    color.a *= element.alpha;
    size_t corners = graphic._picture.vertices.size();
    if (corners == 0 || color.a < Invisible) continue;
    const std::shared_ptr<Material>& material = graphic.GetMaterial();
    Matrix4 toWorld = graphic.Object()->ToWorld();
    if (material == TextLayout::Material()) toWorld = pixels.Snap(toWorld);
    Bounds bounds = WorldBounds(toWorld, graphic._pictureBounds.min.xy(), graphic._pictureBounds.max.xy());
    // The reference holds until the next _PartFor, which may grow _parts and move them.
    std::vector<Painter::Vertex>& vertices = _PartFor(material, element.mask, bounds, &count).vertices;
    size_t before = vertices.size();
    vertices.resize(before + corners);
    Painter::Write(graphic._picture, toWorld, color, &vertices[before]);
  }
  // Drops leftovers, so that Queue adds no outdated parts.
  _parts.resize(count);
}

void Canvas::Draw(Painter& painter, int index) {
  const Part& part = _parts[static_cast<size_t>(index)];
  const Clip* clip = part.mask ? part.mask->_UpdateClip() : nullptr;
  // Four vertices make a quad, so 8 vertices ask for 2.
  Painter::Vertex* vertices =
      painter.AddQuads({part.material.get(), nullptr, clip}, part.vertices.size() / 4);
  std::copy(part.vertices.begin(), part.vertices.end(), vertices);
}

}  // namespace engine
