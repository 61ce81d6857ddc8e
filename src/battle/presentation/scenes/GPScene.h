#pragma once

#include <memory>
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
class Animator;
}

namespace GP {

class GPMainLogic;

// The place where a battle is fought. Each move runs its end action when it is over, unless the scene is
// destroyed first.
class GPScene : public engine::Owner {
 public:
  static std::unique_ptr<GPScene> Create(int id);  // 1 to 8
  virtual ~GPScene() = default;

  virtual void Preload() {}
  virtual void Darken(bool /*isDarken*/, float /*overTime*/) {}

  void Init(GPMainLogic* gp);
  void Destroy();
  void BattleStart(engine::Action<> endAction);
  void BattleStartForRestore(engine::Action<> endAction);  // ends inside the call
  void BattleEnd(engine::Action<> endAction) { endAction(); }
  void Walk(engine::Action<> endAction);  // on to the next wave

 protected:
  virtual void _Init() = 0;
  virtual void _Destroy() = 0;
  virtual void _BattleStart() = 0;
  virtual void _BattleStartForRestore() = 0;
  virtual void _Walk() = 0;

  engine::Ref<GPMainLogic> _gp;

 private:
  engine::Routine _AnnounceWave(engine::Action<> endAction);
  void _PlayDisplayWaveEffect();
};

// A scene made from the template "GPScene/" and its name, before a flat picture.
class GPScenes : public GPScene {
 public:
  explicit GPScenes(std::string sceneName) : _sceneName(std::move(sceneName)) {}

  const std::string& sceneName() const { return _sceneName; }
  void Preload() override;
  void Darken(bool isDarken, float overTime) override;

 private:
  void _Init() override;
  void _Destroy() override;
  void _BattleStart() override;
  void _BattleStartForRestore() override;
  void _Walk() override;

  std::string _sceneName;
  engine::Ref<engine::SceneObject> _sceneGO, _bgGO;
  engine::Ref<engine::Animator> _sceneAnim;
  int _currentAnimNum = 0;
};

}  // namespace GP
