#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "foundation/containers/Pool.h"

// A short-lived effect of the battle, on the root of its template. It is hidden until it is activated, and
// then free again, or gone if it belongs to no pool.
class GPEffect : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  float autoDestroyIn = -1;  // seconds from its activation; 0 or less: it stays
  bool isFree = false;
  engine::Ref<engine::SceneObject> myGO() const { return Object(); }
  engine::Ref<engine::SceneObject> myT() const { return Object(); }

  void InitForPool();
  void Activate();
  void DeActivate();
  // Free again; without `disableGO` it stays visible.
  void SetFree(bool disableGO);
  virtual void SetElement(int /*element*/) {}

  void OnCreated() override;

 protected:
  virtual void _Enable();
  virtual void _Disable();

 private:
  void _MyUpdate();

  bool _isPooled = false;
  float _timePassed = -1;
};

// Copies of one effect's template. An item is taken once it is activated.
class GoPool : public PoolRing<engine::Ref<GPEffect>> {
 public:
  GoPool(const std::string& path, int poolSize);  // below GPEffects/; an empty effect where it is missing
  GoPool(std::shared_ptr<engine::Template> effect, int poolSize);

  engine::Ref<GPEffect> GetItem();
  void Resize(int newSize);
  void Destroy();  // lets go of the copies, which stay in the scene

 private:
  std::shared_ptr<engine::Template> _template;
};
