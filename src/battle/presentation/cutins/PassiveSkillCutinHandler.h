#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace GP {

class SkillBase;

// The labels that pop up over whoever's passive skill takes effect, one after the other for each owner.
class PassiveSkillCutinHandler : public engine::Owner {
 public:
  static PassiveSkillCutinHandler* GetInstance();
  PassiveSkillCutinHandler();
  ~PassiveSkillCutinHandler();

  void Init();
  void Destroy();
  // `index` is a player's team slot; all enemies share one place. A skill that waits already is left out.
  void Play(int index, SkillBase* pSkill);

 private:
  struct PSkillItem;
  struct Label {
    engine::Identity skill;
    std::string name;
    bool isGolden;
  };
  static constexpr size_t EnemyQueue = 4;

  PSkillItem& _FreeItem();
  PSkillItem& CreateItem();
  void _Show(size_t queue);
  void _ShowNext(size_t queue);

  std::array<std::deque<Label>, EnemyQueue + 1> pSkillList;
  std::array<engine::Vector3, EnemyQueue + 1> pos;
  std::vector<std::unique_ptr<PSkillItem>> itemPool;
  engine::Ref<engine::SceneObject> pSkillItemPool;
};

}  // namespace GP
