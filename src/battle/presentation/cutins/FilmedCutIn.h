#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/presentation/cameras/MaskedRenderTexHandler.h"
#include "engine/drawing/Renderer.h"

class SpineMonsterPosition;

namespace GP {

class SpineMonster;

// What the cut-ins of skills and of the fever share: a figure attacks on a stage far away, and a frame over
// the field shows the film. Stage and frame are kept from battle to battle.
class FilmedCutIn : public engine::Owner {
 public:
  struct Look {
    const char *stage, *frame;  // templates; each has a state named like its object
    float worldHeight;          // of what is filmed
    float floor;                // how far below the middle the stage stands
    float figureScale;
  };
  static constexpr double Length = 4;  // seconds that the camera runs

  // An object that is kept from battle to battle, switched off; and how its clip is begun anew.
  static engine::Ref<engine::SceneObject> MakeLasting(const std::string& path, engine::Vector3 position);
  static void Replay(engine::Ref<engine::SceneObject> object, std::string_view state);

  explicit FilmedCutIn(Look look);
  ~FilmedCutIn();

  void Preload() const;
  void Cast(const std::vector<int>& monsterID);  // the figures of a battle
  void Dismiss();
  void Start(int index);
  void Stop();

  engine::Ref<SpineMonster> Figure(int index) const;
  const SpineMonsterPosition& PlacementOf(int index) const;

  engine::Ref<engine::SceneObject> stage, frame;

 private:
  struct Actor {
    std::unique_ptr<SpineMonster> figure;
    std::shared_ptr<SpineMonsterPosition> placement;
  };

  void _Build();
  engine::Routine _HideOldFilm();

  Look _look;
  MaskedRenderTexHandler _camera;
  engine::Ref<engine::Renderer> _renderTexR;
  std::vector<Actor> _actors;
};

}  // namespace GP
