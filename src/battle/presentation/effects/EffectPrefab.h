#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "engine/scene/Template.h"

namespace GP {

class GPMainLogic;

// An effect that tints its meshes and, after a while, hands over to the next one of a chain.
class EffectPrefab : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static constexpr double Lifetime = 5;  // seconds, of each that a chain or a cut-in makes

  float flashValue = 0;
  engine::Color color;
  std::string nextPrefabName;  // below GPEffects/; empty for the last one
  float triggerNextActionTime = 0;

  // The end action runs when the time of the chain's last effect is over.
  void Play(engine::Ref<GPMainLogic> gp, engine::Action<> endAction);
  void Preload();
  void ResetColorChildren(engine::Ref<engine::SceneObject> t);

  void OnStarted() override;
  void OnUpdate() override;

 protected:
  engine::Ref<GPMainLogic> _gp;

 private:
  engine::Routine _HandOver();

  std::shared_ptr<engine::Template> _nextEffect;
  engine::Action<> _endAction;
  std::vector<std::shared_ptr<engine::Mesh>> _myMesh;
};

}  // namespace GP

// Goes through a list of waits; some of them end with a call.
class EffectPrefabHandler : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  enum class DoAction { Play, Pause, Resume, MoveToNextAction };
  enum class SpawnPosition { PrefabPos, FromThisPosCenter, FromThisPos_Sub, ToThisPosCenter };
  struct Data {
    static const engine::ClassInfo& Class();
    DoAction doAction = DoAction::Play;
    float waitTime = 0;
    SpawnPosition spawnPos = SpawnPosition::PrefabPos;
  };

  std::vector<Data> data;
  bool isPlaying = false;
  float timePassed = 0;
  size_t effectPrefabDataCounter = 0;

  void Play(engine::Action<> endAction);
  engine::Vector3 _GetPos(SpawnPosition spawnPos, engine::Vector3 pos) const;

  void OnUpdate() override;

 private:
  engine::Vector3 _fromPos, _subFromPos, _toPos;
  engine::Action<> _endAction;
};
