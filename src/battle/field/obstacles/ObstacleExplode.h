#pragma once

#include <array>
#include <memory>

#include "engine/objects/Owner.h"
#include "foundation/containers/Pool.h"

class CurveAni;
class TexObj;
namespace engine {
class SceneObject;
}

// What flies off a block that is hit. The pools serve all battles.
namespace GP {

// A puff with some sprites, for a moment.
class ObstacleExplode : public PoolObj<>, public engine::Owner {
 public:
  static void FreeAll();  // also those that played when a battle ended

 protected:
  using Object = engine::Ref<engine::SceneObject>;

  virtual void _Build() = 0;
  virtual void _Update(float time) = 0;
  engine::Ref<TexObj> _AddSprite(int32_t texID, float width);
  void _Prepare();
  void _Play(engine::Vector3 pos, float seconds);

 private:
  void _End();

  Object _parentT;
  std::shared_ptr<CurveAni> _anim;
};

// It breaks into five pieces. `normal` is the kind that a piercing line goes through.
class ObstacleHP1Explode final : public ObstacleExplode {
 public:
  static Pool<ObstacleHP1Explode>& pool();
  void Explode(engine::Vector3 pos, bool normal);

 private:
  void _Build() override;
  void _Update(float time) override;

  std::array<engine::Ref<TexObj>, 5> _to;
};

// It cracks, and the layer that it had with `hp` jumps off.
class ObstacleHP2Explode final : public ObstacleExplode {
 public:
  static Pool<ObstacleHP2Explode>& pool();
  void Explode(engine::Vector3 pos, int32_t hp, bool normal);

 private:
  void _Build() override;
  void _Update(float time) override;

  engine::Ref<TexObj> _to;
};

}  // namespace GP
