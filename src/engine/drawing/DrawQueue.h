#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/math/Math.h"

namespace engine {

class Camera;
class DrawQueue;
class Painter;

// The rectangle that something is drawn in, with edges that may fade.
struct Clip {
  Matrix4 toArea;          // from the world to the space in which the visible part is −1 to 1 in x and y
  Vector2 softness;        // the part of the half width and half height over which it fades
  const Clip* outer = {};  // one around it; four in all

  // Of an area in an object's coordinates, fading over a length inside its edges.
  static Clip Around(Rect area, Vector2 softness, const Matrix4& toWorld);
};

// Where a thing stands in the drawing order of its camera: by sorting order, queue number, then panels by
// depth before meshes from the farthest on, then by age.
class DrawOrder {
 public:
  static DrawOrder OfPanel(int sortingOrder, int queue, int depth, uint64_t age);
  static DrawOrder OfMesh(int sortingOrder, int queue, float distance, uint64_t age);

  friend auto operator<=>(const DrawOrder&, const DrawOrder&) = default;

 private:
  DrawOrder(int sortingOrder, int queue, uint32_t depth, bool mesh, uint64_t age);

  uint64_t _high = 0, _low = 0;
};

// Whatever cameras can see. While it is shown, each camera that draws its layer asks it to queue its parts.
class Drawable {
 public:
  virtual int DrawingLayer() const = 0;
  virtual void Queue(DrawQueue& queue, const Camera& camera) = 0;
  // `part` is what it gave the queue.
  virtual void Draw(Painter& painter, int part) = 0;

  uint64_t DrawingAge() const { return _age; }
  static const std::vector<Drawable*>& Shown();

 protected:
  Drawable();
  Drawable(const Drawable&) = delete;
  ~Drawable() { SetShown(false); }
  void SetShown(bool shown);

 private:
  uint64_t _age;
  size_t _place = 0;  // among the shown ones, from 1 on
};

// What one camera draws in a frame.
class DrawQueue {
 public:
  // Equal orders stay as they were added.
  void Add(DrawOrder order, Drawable* drawable, int part = 0) {
    _entries.push_back({order, _entries.size(), drawable, part});
  }
  // Calls them in their order and forgets them.
  void Draw(Painter& painter);

 private:
  struct Entry {
    DrawOrder order;
    size_t place;
    Drawable* drawable;
    int part;
  };
  std::vector<Entry> _entries;
};

// What a camera's picture needs to know of it.
struct View {
  Matrix4 toScreen;                       // from the world to −1 to 1 in x and y
  std::shared_ptr<RenderTexture> target;  // null: the window
  Rect viewport{0, 0, 1, 1};              // its part of the target
  std::optional<Color> clearColor;        // what covers that part first
  bool clearDepth = true;
};

// What is written anew for each picture. Its places stay from one to the next, so that growing costs nothing.
template <class T>
class Sheet {
 public:
  // Room for more, where something old may stand.
  T* Add(size_t count) {
    const size_t first = _size;
    _size += count;
    if (_size > _places.size()) _places.resize(std::max(_size, _places.size() * 2));
    return _places.data() + first;
  }
  void Clear() { _size = 0; }
  size_t size() const { return _size; }
  const T* data() const { return _places.data(); }
  const T& operator[](size_t i) const { return _places[i]; }

 private:
  std::vector<T> _places;
  size_t _size = 0;
};

// Takes shapes in their order and draws neighbours that share a material in one call.
class Painter {
 public:
  struct Look {
    const Material* material = nullptr;
    const MaterialValues* values = nullptr;  // in place of the material's
    const Clip* clip = nullptr;

    friend bool operator==(const Look& a, const Look& b);
  };
  // A corner as the graphics device gets it, in the world.
  struct Vertex {
    Vector3 position;
    std::array<uint16_t, 4> color;  // see `Pack`
    Vector2 uv;
  };
  // Holds 0 to 15.9 in steps of 1/4096.
  static std::array<uint16_t, 4> Pack(Color color);
  // Writes the corners of a mesh, for what keeps them from frame to frame.
  static void Write(const Mesh& mesh, const Matrix4& toWorld, Color color, Vertex* corners);

  void Begin(const View& view);
  // What a look refers to has to last until `End`.
  void Add(const Look& look, const Mesh& mesh, const Matrix4& toWorld, Color color = {});
  // Room for rectangles, to be filled at once: four corners each, lower left, upper left, upper right, lower
  // right. For shaders that need only the first texture coordinates.
  Vertex* AddQuads(const Look& look, size_t count);
  void End();

  // The rest is for the graphics device.
  struct Batch {
    Look look;
    size_t firstVertex, firstMoreUv, firstIndex, indexCount;
  };
  View view;
  Sheet<Vertex> vertices;
  std::vector<std::array<Vector2, 3>> moreUv;
  Sheet<uint32_t> indices;  // from the batch's first vertex on
  std::vector<Batch> batches;

 private:
  struct Room {
    Vertex* corners;
    uint32_t* indices;
    uint32_t first;  // the number of the first corner within its batch
  };
  Room _Reserve(const Look& look, size_t vertexCount, size_t indexCount);
};

}  // namespace engine
