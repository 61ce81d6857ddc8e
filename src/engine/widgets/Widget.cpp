/*
 * Gives widgets their rectangle, look and alpha, and ties each running one to the nearest panel
 * above it. Changes are mostly just marked: the widget notes that its size, picture or alpha is
 * out of date, and its panel that its parts or order are. The size is worked out when read, the
 * alpha when asked for, and the picture in _FillPicture. Enabling, disabling and moving in the
 * tree all go through _FindPanel.
 */
#include "engine/widgets/Widget.h"

#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/WidgetAlpha.h"

namespace engine {

DESCRIBE(Widget, Component, {"width", &Widget::_LastWidth, &Widget::SetWidth},
         {"height", &Widget::_LastHeight, &Widget::SetHeight}, {"pivot", &Widget::_pivot},
         {"depth", &Widget::Depth, &Widget::SetDepth}, {"color", &Widget::GetColor, &Widget::SetColor},
         {"alpha", &Widget::Alpha, &Widget::SetAlpha}, {"filling", &Widget::Filling, &Widget::SetFilling})

namespace {
Global<uint64_t> lastAge;
}

Vector2 PivotPoint(Pivot pivot) {
  int place = static_cast<int>(pivot);
  // The pivots are numbered row by row from the top left. Right is 5: column 2 gives x = 1, row 1
  // gives y = 0.5. A new order of the enum would break this.
  return {static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2};
}

Corners CornersOf(const SceneObject& object, Rect rect) {
  const Matrix4& toWorld = object.ToWorld();
  return {toWorld.Point({rect.Left(), rect.Bottom()}), toWorld.Point({rect.Left(), rect.Top()}),
          toWorld.Point({rect.Right(), rect.Top()}), toWorld.Point({rect.Right(), rect.Bottom()})};
}

Widget::Widget() : _age(++*lastAge) {}
Widget::~Widget() = default;

// --- The rectangle ---

const Widget& Widget::_UpToDate() const {
  if (!_sizeKnown) {
    // Set before the call, so that an UpdateSize that reads Width() or Height() doesn't end up
    // here again.
    _sizeKnown = true;
    const_cast<Widget*>(this)->UpdateSize();
  }
  return *this;
}

void Widget::SetSize(int width, int height) {
  width = std::max(width, 0);
  height = std::max(height, 0);
  if (width == _width && height == _height) return;
  _width = width;
  _height = height;
  SizeMayChange();
  PictureChanged();
}

Rect Widget::LocalRect() const {
  auto width = static_cast<float>(Width()), height = static_cast<float>(Height());
  Vector2 pivot = PivotPoint(_pivot);
  return {-pivot.x * width, -pivot.y * height, width, height};
}

void Widget::SetPivot(Pivot pivot) {
  if (pivot == _pivot) return;
  Vector2 before = LocalRect().Center();
  _pivot = pivot;
  // How far the rectangle would jump, in the object's own coordinates. From Center to Left at
  // width 100, its center goes from 0 to 50, so the object moves by -50. Scale and rotation then
  // turn this into the parent's coordinates.
  Vector2 moved = before - LocalRect().Center();
  SceneObject& object = *Object();
  object.SetLocalPosition(object.LocalPosition() +
                          object.LocalRotation() * (object.LocalScale() * Vector3(moved)));
  SizeMayChange();
  PictureChanged();
}

void Widget::SetRect(Rect rect) {
  SetSize(static_cast<int>(std::lround(rect.width)), static_cast<int>(std::lround(rect.height)));
  Vector2 pivot = PivotPoint(_pivot);
  // The origin goes where the pivot lies in the rectangle: x 10 and width 40 put a centered one at
  // 30. The object's z stays.
  Object()->SetLocalPosition(
      {rect.x + rect.width * pivot.x, rect.y + rect.height * pivot.y, Object()->LocalPosition().z});
}

// --- The look ---

void Widget::PictureChanged() {
  _filled = false;
  if (Panel* panel = _panel.Get()) panel->_partsStale = true;
}

void Widget::MaterialChanged() {
  PictureChanged();
  // Widgets with other materials can't simply stay in the same draw calls, so the panel has to
  // look at the order again too.
  if (Panel* panel = _panel.Get()) panel->_orderStale = true;
}

void Widget::SetDepth(int depth) {
  if (depth == _depth) return;
  _depth = depth;
  if (Panel* panel = _panel.Get()) panel->_orderStale = true;
}

void Widget::SetColor(Color color) {
  // Goes first and makes the alphas equal, so the comparison below finds just a change of the
  // other parts. A mere fade doesn't fill the picture again.
  SetAlpha(color.a);
  if (color == _color) return;
  _color = color;
  PictureChanged();
}

void Widget::SetAlpha(float alpha) {
  if (alpha == _color.a) return;
  _color.a = alpha;
  if (Running()) WidgetAlpha::Forget(*Object());
}

float Widget::FinalAlpha() const {
  // While it doesn't run, the result isn't stored, since SetAlpha then doesn't make anyone forget
  // it.
  if (!Running()) return Object() ? _color.a * WidgetAlpha::Reaching(*Object()) : _color.a;
  if (!_alphaKnown) {
    _finalAlpha = _color.a * WidgetAlpha::Reaching(*Object());
    _alphaKnown = true;
  }
  return _finalAlpha;
}

const std::shared_ptr<Material>& Widget::GetMaterial() const {
  static const std::shared_ptr<Material> none;
  return none;
}

void Widget::SetFilling(bool filling) {
  if (filling == _filling) return;
  _filling = filling;
  // What changed while filling was off shows from now on.
  if (filling) PictureChanged();
}

void Widget::FillNow() {
  PictureChanged();
  _FillPicture();
}

void Widget::_FillPicture() {
  _filled = true;
  _UpToDate();
  _picture.Clear();
  Fill(_picture);
}

// --- The panel ---

std::optional<int> Widget::QueueNumber() const {
  Panel* panel = _panel.Get();
  if (!panel || !Running()) return {};
  int first = panel->QueueNumber();
  // The panel's first number plus the widget's part: 3000 and 2 give 3002. A part of -1 means that
  // it is in no draw call.
  return _part < 0 ? std::optional<int>() : first + _part;
}

void Widget::_FindPanel() {
  // Null for a widget that doesn't run, so OnDisabled takes it out of its panel by the same path.
  Panel* panel = Running() ? Object()->GetComponentAbove<Panel>().Get() : nullptr;
  Panel* old = _panel.Reach();
  if (panel == old) return;
  if (old) old->_Remove(this);
  _panel = panel;
  // The old number counted the draw calls of the old panel.
  _part = -1;
  if (panel) panel->_Add(this);
}

void Widget::OnEnabled() {
  _FindPanel();
  // Objects below take their alpha from the first enabled widget here, which may now be another
  // one.
  WidgetAlpha::ForgetBelow(*Object());
}
void Widget::OnDisabled() {
  _FindPanel();
  WidgetAlpha::ForgetBelow(*Object());
}
void Widget::OnParentChanged() {
  _alphaKnown = false;
  _FindPanel();
}

}  // namespace engine
