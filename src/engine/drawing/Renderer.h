#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/drawing/DrawQueue.h"
#include "engine/objects/Action.h"
#include "engine/scene/Component.h"

namespace engine {

// The base of the components that stand in the scene as something to look at. Switched off, it is hidden.
class Renderer : public Component, public Drawable {
 public:
  static const ClassInfo& Class();

  int sortingOrder = 0;
  std::optional<int> queue;  // in place of the material's queue number
  MaterialValues values;     // in place of the material's

  // What several renderers may share: a change shows on all of them. With several materials, it is drawn once
  // with each.
  const std::shared_ptr<Material>& SharedMaterial() const;
  void SetSharedMaterial(std::shared_ptr<Material> material);
  const std::vector<std::shared_ptr<Material>>& SharedMaterials() const { return _materials; }
  void SetSharedMaterials(std::vector<std::shared_ptr<Material>> materials);
  // Its own copy of the (first) material, made at the first call; no other renderer changes with it.
  const std::shared_ptr<Material>& OwnMaterial();

  int QueueNumber() const;
  // The box around it in the world; empty with nothing to show.
  virtual Bounds GetBounds() const = 0;

  void OnEnabled() override { SetShown(true); }
  void OnDisabled() override { SetShown(false); }
  int DrawingLayer() const override;
  void Queue(DrawQueue& queue, const Camera& camera) override;

 protected:
  Painter::Look LookOf(int part) const;

  std::vector<std::shared_ptr<Material>> _materials;

 private:
  bool _ownsMaterial = false;
};

// Draws a mesh.
class MeshRenderer : public Renderer {
 public:
  static const ClassInfo& Class();

  Color color;

  const std::shared_ptr<Mesh>& SharedMesh() const;
  void SetSharedMesh(std::shared_ptr<Mesh> mesh);
  // Its own copy of the mesh, made at the first call.
  const std::shared_ptr<Mesh>& OwnMesh();
  void SetOwnMesh(std::shared_ptr<Mesh> mesh);  // nobody else shows it: no copy will be made
  // The mesh is out of date. The action fills it when it is next drawn or read, so never if nobody looks.
  void FillMeshLater(Action<> fill) { _fill = std::move(fill); }

  Bounds GetBounds() const override;
  void Draw(Painter& painter, int part) override;

 private:
  std::shared_ptr<Mesh> _mesh;
  mutable Action<> _fill;
  bool _ownsMesh = false;
};

}  // namespace engine
