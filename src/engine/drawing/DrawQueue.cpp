/*
 * Puts what a camera sees into drawing order and gathers its shapes into batches for the graphics
 * device. Drawables keep themselves in a shared list while shown; a camera has them add entries to
 * a `DrawQueue`, which sorts these and calls each drawable back with the painter. Between `Begin`
 * and `End`, the painter turns shapes into vertices and indices, and neighbours with equal looks
 * share a batch. `End` hands the result to the device.
 */
#include "engine/drawing/DrawQueue.h"

#include <algorithm>
#include <bit>
#include <span>

#include "engine/drawing/GlDevice.h"
#include "engine/objects/Global.h"

namespace engine {

namespace {

// Numbers whose unsigned order is that of the values.
uint32_t Ordered(int value) {
  // Flipping the sign bit moves the negative numbers below the others: -1 becomes 0x7fffffff, and
  // 0 becomes 0x80000000.
  return static_cast<uint32_t>(value) ^ 0x80000000u;
}
uint32_t Ordered(float value) {
  // The bits of positive floats grow with the value, so setting the top bit is enough. Those of
  // negative ones grow the other way, so all are flipped: -1 gives 0x407fffff, which is below the
  // 0xbf800000 of 1.
  auto bits = std::bit_cast<uint32_t>(value);
  return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

struct ShownDrawables {
  std::vector<Drawable*> all;
  bool hasGaps = false;
};
Global<ShownDrawables> shown;

// Compares by content, so that equal clips at different addresses don't split a batch. It ends
// early where both chains reach the same clip, or null.
bool SameClip(const Clip* a, const Clip* b) {
  for (; a != b; a = a->outer, b = b->outer)
    if (!a || !b || a->toArea != b->toArea || a->softness != b->softness) return false;
  return true;
}

}  // namespace

Clip Clip::Around(Rect area, Vector2 softness, const Matrix4& toWorld) {
  Vector2 half(std::max(area.width, 0.01f) / 2, std::max(area.height, 0.01f) / 2);
  Matrix4 toArea = Matrix4::Placement({-area.Center().x / half.x, -area.Center().y / half.y}, {},
                                      {1 / half.x, 1 / half.y, 1});
  return {toArea * toWorld.Inverse(),
          {std::min(softness.x / half.x, 1.0f), std::min(softness.y / half.y, 1.0f)}};
}

// Packs all criteria into two numbers, the weightiest in the highest bits. In `_low`, bit 63 puts
// meshes after panels, the next 32 bits are the depth, and the last 31 hold the low bits of the
// age.
DrawOrder::DrawOrder(int sortingOrder, int queue, uint32_t depth, bool mesh, uint64_t age)
    : _high(uint64_t{Ordered(sortingOrder)} << 32 | Ordered(queue)),
      _low(uint64_t{mesh} << 63 | uint64_t{depth} << 31 | (age & 0x7fffffff)) {}

DrawOrder DrawOrder::OfPanel(int sortingOrder, int queue, int depth, uint64_t age) {
  return {sortingOrder, queue, Ordered(depth), false, age};
}
// Inverting the bits turns the order around, so that the farthest mesh comes first.
DrawOrder DrawOrder::OfMesh(int sortingOrder, int queue, float distance, uint64_t age) {
  return {sortingOrder, queue, ~Ordered(distance), true, age};
}

Drawable::Drawable() {
  static uint64_t lastAge = 0;
  _age = ++lastAge;
}

void Drawable::SetShown(bool isShown) {
  if (isShown == (_place != 0)) return;
  std::vector<Drawable*>& all = shown->all;
  if (isShown) {
    all.push_back(this);
    _place = all.size();
  } else {
    // The gap closes when a camera looks next: the order stays that of the age, which saves sorting.
    all[_place - 1] = nullptr;
    _place = 0;
    shown->hasGaps = true;
  }
}

const std::vector<Drawable*>& Drawable::Shown() {
  // Places are numbered anew after the gaps close, because `SetShown` finds a drawable's slot by
  // its place.
  if (std::exchange(shown->hasGaps, false)) {
    std::erase(shown->all, nullptr);
    for (size_t i = 0; i < shown->all.size(); ++i) shown->all[i]->_place = i + 1;
  }
  return shown->all;
}

void DrawQueue::Draw(Painter& painter) {
  auto isBefore = [](const Entry& a, const Entry& b) {
    // The place breaks ties, so `std::sort` gives the order that a stable sort would.
    return a.order == b.order ? a.place < b.place : a.order < b.order;
  };
  // `stable_sort` would ask for memory in every frame. A scene of like things is in order already.
  if (!std::is_sorted(_entries.begin(), _entries.end(), isBefore))
    std::sort(_entries.begin(), _entries.end(), isBefore);
  for (const Entry& entry : _entries) entry.drawable->Draw(painter, entry.part);
  _entries.clear();
}

bool operator==(const Painter::Look& a, const Painter::Look& b) {
  auto same = [](const auto* x, const auto* y) { return x == y || (x && y && *x == *y); };
  return a.material == b.material && same(a.values, b.values) && SameClip(a.clip, b.clip);
}

std::array<uint16_t, 4> Painter::Pack(Color color) {
  // Rounds to the nearest step: 1 becomes 4096. Negative values and NaN fail the comparison and
  // become 0, and what is too large stays at 65535, just below 16.
  auto pack = [](float value) {
    constexpr float Most = 65535;
    value = value * 4096 + 0.5f;
    return static_cast<uint16_t>(value > 0 ? std::min(value, Most) : 0);
  };
  return {pack(color.r), pack(color.g), pack(color.b), pack(color.a)};
}

void Painter::Begin(const View& newView) {
  view = newView;
  vertices.Clear();
  moreUv.clear();
  indices.Clear();
  batches.clear();
}

// Continues the last batch if the look is equal, else starts one at the present ends of the lists.
// The pointers lead into sheets that may move when they grow, so they have to be filled before the
// next call.
Painter::Room Painter::_Reserve(const Look& look, size_t vertexCount, size_t indexCount) {
  bool more = look.material->GetShader()->usesMoreUv;
  if (batches.empty() || !(batches.back().look == look))
    batches.push_back({look, vertices.size(), moreUv.size(), indices.size(), 0});
  if (more) moreUv.resize(moreUv.size() + vertexCount);
  batches.back().indexCount += indexCount;
  // Taken before the vertices are added: the second rectangle of a batch starts at 4.
  const size_t first = vertices.size() - batches.back().firstVertex;
  return {vertices.Add(vertexCount), indices.Add(indexCount), static_cast<uint32_t>(first)};
}

void Painter::Write(const Mesh& mesh, const Matrix4& toWorld, Color color, Vertex* corners) {
  std::array<uint16_t, 4> packed = Pack(color);
  // Copies, because the compiler can't know that writing corners changes none of these, and would read them
  // anew.
  const std::array<float, 16> m = toWorld.m;
  const std::span vertices(mesh.vertices);
  const std::span uv(mesh.uv[0]);
  const std::span floatColors(mesh.floatColors);
  const std::span colors(mesh.colors);
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Vector3 vertex = vertices[i];
    std::array<float, 4> place;
    for (size_t axis = 0; axis < 4; ++axis)
      place[axis] = m[axis] * vertex.x + m[axis + 4] * vertex.y + m[axis + 8] * vertex.z + m[axis + 12];
    corners[i].position = {place[0], place[1], place[2]};
    corners[i].uv = i < uv.size() ? uv[i] : Vector2();
    // Float colours go before byte colours, and each is tinted by `color`. A vertex that has
    // neither gets the tint alone.
    corners[i].color = i < floatColors.size() ? Pack(floatColors[i] * color)
                       : i < colors.size()    ? Pack(colors[i] * color)
                                              : packed;
  }
}

void Painter::Add(const Look& look, const Mesh& mesh, const Matrix4& toWorld, Color color) {
  // Leaves out an unfinished triangle at the end: of 7 indices, 6 are drawn.
  size_t count = mesh.vertices.size(), corners = mesh.triangles.size() / 3 * 3;
  if (count == 0 || corners == 0 || !look.material || !look.material->GetShader()) return;
  auto [places, index, first] = _Reserve(look, count, corners);

  Write(mesh, toWorld, color, places);
  if (look.material->GetShader()->usesMoreUv) {
    auto uv = [&](size_t set, size_t i) { return i < mesh.uv[set].size() ? mesh.uv[set][i] : Vector2(); };
    // A mesh without a fourth set passes its first one in that slot.
    size_t fourth = mesh.uv[3].empty() ? 0 : 3;
    for (size_t i = 0; i < count; ++i)
      moreUv[moreUv.size() - count + i] = {uv(1, i), uv(2, i), uv(fourth, i)};
  }

  for (size_t i = 0; i < corners; i += 3, index += 3) {
    const int* corner = &mesh.triangles[i];
    // As unsigned, a negative index becomes huge, so one comparison refuses both ends. A triangle
    // with a bad corner gets the same vertex three times, which covers nothing and keeps the
    // reserved count right.
    auto known = [&](int k) { return static_cast<size_t>(static_cast<unsigned>(k)) < count; };
    bool whole = known(corner[0]) && known(corner[1]) && known(corner[2]);
    for (int k = 0; k < 3; ++k) index[k] = first + (whole ? static_cast<uint32_t>(corner[k]) : 0);
  }
}

// The look needs a material with a shader here; unlike `Add`, this doesn't check. The triangles 0
// 1 2 and 0 2 3 share the diagonal from lower left to upper right.
Painter::Vertex* Painter::AddQuads(const Look& look, size_t count) {
  auto [corners, index, first] = _Reserve(look, count * 4, count * 6);
  for (size_t i = 0; i < count; ++i, first += 4)
    for (uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) *index++ = first + corner;
  return corners;
}

void Painter::End() {
  // Goes over the textures of all batches before the device begins to draw with them.
  GlDevice::Unpack(*this);
  GraphicsDevice::Get().Draw(*this);
}

}  // namespace engine
