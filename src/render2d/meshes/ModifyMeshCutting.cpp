/*
 * Cuts an object's rectangle into new objects, or into a grid of triangles from which the
 * see-through ones are left out. Both ways describe points as shares of the width and height, and
 * Quad turns a share into a position and a texture coordinate, so the picture stays in place
 * across the cuts. Splitting makes one object per piece and leaves the source object as it is.
 * Trimming collects MeshInfo records, marks those to keep and joins them into one mesh, which
 * replaces the object's own.
 */
#include <algorithm>
#include <cmath>

#include "engine/math/Random.h"
#include "engine/resources/Loaded.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"

using engine::Vector2;
using engine::Vector3;
using Object = ModifyMesh::Object;
using MeshInfo = ModifyMesh::MeshInfo;

namespace {

// The rectangle of an object. A point in it is given as shares of its width and height.
struct Quad {
  Quad(const Object& t, std::optional<Float4> part)
      : object(t),
        renderer(t->GetComponent<engine::MeshRenderer>()),
        corners(renderer->SharedMesh()->vertices),
        uv(part ? *part : MathLib::TransformUV(renderer->SharedMesh()->uv[0])) {}

  // Reads only the opposite corners 0 and 2, so the rectangle has to lie straight along the axes.
  Vector3 PlaceAt(Vector2 share, float z) const {
    return {std::lerp(corners[0].x, corners[2].x, share.x), std::lerp(corners[0].y, corners[2].y, share.y),
            z};
  }
  // Here uv holds the lower left corner in x and y, and the width and height in z and w.
  Vector2 UVAt(Vector2 share) const { return {uv.x + uv.z * share.x, uv.y + uv.w * share.y}; }

  // The rectangle's own corners lie `ownOffset` from their z, every other point at `z`.
  Object MakePiece(const std::array<Vector2, 4>& shares, const ModifyMesh::MaterialPtr& material, float z,
                   float ownOffset) const {
    std::array<Vector3, 4> vertices;
    std::array<Vector2, 4> uvs;
    for (size_t i = 0; i < 4; ++i) {
      // True only if the piece has this corner at the same index as the rectangle, which is why
      // callers list the shares in the order of standardUV. The exact comparison works because
      // outer lines come out as exactly 0 or 1.
      bool isOwn = shares[i] == ModifyMesh::standardUV[i];
      vertices[i] = isOwn ? corners[i] + Vector3(0, 0, ownOffset) : PlaceAt(shares[i], z);
      uvs[i] = UVAt(shares[i]);
    }
    Object piece = material ? CreateRect::Create(vertices, material, uvs)
                            : CreateRect::Create(vertices, renderer->SharedMaterial()->GetTexture(), uvs);
    piece->SetPosition(object->Position());
    return piece;
  }

  Object object;
  engine::Ref<engine::MeshRenderer> renderer;
  std::vector<Vector3> corners;
  Float4 uv;
};

// Inner lines are moved by up to `jitter` cells at each point.
std::vector<Object> SplitGrid(const Quad& quad, int rows, int columns,
                              const ModifyMesh::MaterialPtr& material, float zOffset, float jitter) {
  auto share = [jitter](int line, int cells) {
    bool moves = jitter > 0 && line > 0 && line < cells;
    return (static_cast<float>(line) + (moves ? engine::Random::Range(-jitter, jitter) : 0)) /
           static_cast<float>(cells);
  };
  // Each point is drawn once and then used by all pieces that touch it; drawing it anew for each
  // piece would leave gaps and overlaps.
  std::vector<Vector2> points;
  for (int column = 0; column <= columns; ++column)
    for (int row = 0; row <= rows; ++row) points.push_back({share(column, columns), share(row, rows)});

  // Points lie column after column, rows + 1 in each: with 2 rows, column 1 and row 2 give index 1
  // * 3 + 2 = 5.
  auto at = [&](int column, int row) { return points[static_cast<size_t>(column * (rows + 1) + row)]; };
  std::vector<Object> pieces;
  for (int c = 0; c < columns; ++c)
    for (int r = 0; r < rows; ++r)
      pieces.push_back(quad.MakePiece({at(c, r), at(c, r + 1), at(c + 1, r + 1), at(c + 1, r)}, material,
                                      zOffset, zOffset));
  return pieces;
}

std::array<float, 4> Alphas(const MeshInfo& info, const engine::Texture& tex) {
  // The mean of the three corners is the triangle's middle, which catches a hole or a spot that no
  // corner touches.
  auto [a, b, c] = info.uvs;
  return {tex.Sample(a).a, tex.Sample(b).a, tex.Sample(c).a, tex.Sample((a + b + c) / 3).a};
}

engine::Color32 PixelAt(MeshInfo::Pixels pixels, float index) {
  // An index outside the range falls on the first or last pixel. There must be at least one pixel,
  // or size() - 1 wraps round.
  return pixels[std::min(static_cast<size_t>(std::max(0.0f, index)), pixels.size() - 1)];
}

}  // namespace

std::vector<Object> ModifyMesh::SplitToSquare(const Object& t, int numRow, int numCol,
                                              const MaterialPtr& material, std::optional<Float4> uv,
                                              float zOffset) {
  return SplitGrid({t, uv}, numRow, numCol, material, zOffset, 0);
}

std::vector<Object> ModifyMesh::Split(const Object& t, int numRow, int numCol, const MaterialPtr& material,
                                      std::optional<Float4> uv, float zOffset) {
  return SplitGrid({t, uv}, numRow, numCol, material, zOffset, 0.4f);
}

std::vector<Object> ModifyMesh::Split(const Object& t) {
  // Between 0.2 and 0.8, so no shard shrinks to nothing.
  auto middle = [] { return 0.5f + engine::Random::Range(-0.3f, 0.3f); };
  const Vector2 center{middle(), middle()}, top{middle(), 1}, bottom{middle(), 0};
  const Vector2 left{0, middle()}, right{1, middle()};
  Quad quad(t, {});
  auto piece = [&](const std::array<Vector2, 4>& shares) { return quad.MakePiece(shares, nullptr, -1, 0); };
  // Each list starts at the shard's lower left, so the one corner it has from the rectangle sits
  // at its own index. That corner keeps its z while the other three go to -1, which tilts the
  // shards.
  return {piece({standardUV[0], left, center, bottom}), piece({left, standardUV[1], top, center}),
          piece({center, top, standardUV[2], right}), piece({bottom, center, right, standardUV[3]})};
}

void ModifyMesh::TrimMesh(const Object& t, int xPortion, int yPortion, bool containLessArea,
                          float alphaCutoff) {
  // The top, bottom, left and right quarter of a cell.
  constexpr Vector2 Quarters[4][3] = {{{0, 1}, {1, 1}, {0.5f, 0.5f}},
                                      {{0, 0}, {0.5f, 0.5f}, {1, 0}},
                                      {{0, 1}, {0.5f, 0.5f}, {0, 0}},
                                      {{1, 0}, {0.5f, 0.5f}, {1, 1}}};
  Quad quad(t, {});
  const auto& tex = quad.renderer->SharedMaterial()->GetTexture();
  // Checked before anything is changed, so the object keeps its mesh when this throws.
  if (!tex || !tex->Pixels()) throw std::invalid_argument("TrimMesh needs a texture that can be read");

  std::vector<MeshInfo> records;
  for (int i = 0; i < xPortion; ++i)
    for (int j = 0; j < yPortion; ++j)
      for (const auto& quarter : Quarters) {
        // The reference holds only until the next emplace_back, which may move the records.
        MeshInfo& info = records.emplace_back();
        for (size_t k = 0; k < 3; ++k) {
          // With 4 portions, the right edge of cell 1 lies at (1 + 1) / 4 = 0.5.
          Vector2 share((static_cast<float>(i) + quarter[k].x) / static_cast<float>(xPortion),
                        (static_cast<float>(j) + quarter[k].y) / static_cast<float>(yPortion));
          info.vertices[k] = quad.PlaceAt(share, quad.corners[0].z);
          info.uvs[k] = quad.UVAt(share);
        }
        // Alphas of 0.9, 0.9, 0.2 and 0.8 with a cutoff of 0.5: the lowest is not above it, so
        // containLessArea drops the triangle; otherwise the highest is enough to keep it. An alpha
        // equal to the cutoff counts as transparent.
        info.toBeUsed = containLessArea ? !info.haveVerticesPosTransparent(*tex, alphaCutoff)
                                        : info.haveVerticesPosNotTransparent(*tex, alphaCutoff);
      }
  auto mesh = MeshInfo::CreateMeshWithFixedLengthContent(records);
  mesh->name = "zzz";
  quad.renderer->SetOwnMesh(mesh);
}

bool MeshInfo::haveVerticesPosTransparent(const engine::Texture& tex, float alphaCutoff) const {
  return std::ranges::min(Alphas(*this, tex)) <= alphaCutoff;
}

bool MeshInfo::haveVerticesPosNotTransparent(const engine::Texture& tex, float alphaCutoff) const {
  return std::ranges::max(Alphas(*this, tex)) > alphaCutoff;
}

bool MeshInfo::haveVerticesPosTransparent(Pixels pixels, int texWidth, int texHeight) const {
  auto width = static_cast<float>(texWidth), height = static_cast<float>(texHeight);
  return std::ranges::any_of(uvs, [&](Vector2 uv) {
    return PixelAt(pixels, std::nearbyint(uv.x * width) + std::nearbyint(uv.y * width * height)).a == 0;
  });
}

bool MeshInfo::haveVerticesPosNotTransparent(Pixels pixels, int texWidth, int texHeight) const {
  constexpr uint8_t NearlyWhite = 240;
  auto width = static_cast<float>(texWidth), height = static_cast<float>(texHeight);
  return std::ranges::any_of(uvs, [&](Vector2 uv) {
    // At a height of 64, uv.y = 1 gives row 63, the last one; the lower bound keeps uv.y = 0 on
    // row 0.
    float row = std::max(0.0f, std::trunc(uv.y * height) - 1);
    engine::Color32 pixel = PixelAt(pixels, row * width + std::trunc(uv.x * width));
    // The darkest channel decides, so all three must reach the limit. Alpha plays no part.
    return std::min({pixel.r, pixel.g, pixel.b}) >= NearlyWhite;
  });
}

std::shared_ptr<engine::Mesh> MeshInfo::CreateMeshWithFixedLengthContent(std::span<const MeshInfo> meshInfo) {
  auto mesh = engine::Loaded::Make<Mesh>();
  for (const MeshInfo& info : meshInfo) {
    if (!info.toBeUsed) continue;
    // Indices are shifted by the vertices already there, so this has to come before the insertion
    // below: the second kept triangle gets 3, 4, 5. Triangles share no vertices, and if none is
    // kept the mesh stays empty.
    for (int index : info.triangles)
      mesh->triangles.push_back(static_cast<int>(mesh->vertices.size()) + index);
    mesh->vertices.insert(mesh->vertices.end(), info.vertices.begin(), info.vertices.end());
    mesh->uv[0].insert(mesh->uv[0].end(), info.uvs.begin(), info.uvs.end());
  }
  return mesh;
}

bool MeshInfo::HaveToBeDiscardMeshInfo(std::span<const MeshInfo> meshInfo) {
  // True as soon as one record is not to be used; false for an empty list.
  return !std::ranges::all_of(meshInfo, &MeshInfo::toBeUsed);
}
