#pragma once

#include <vector>

#include "data/game/GameEnums.h"
#include "engine/widgets/Label.h"

class PassiveSkillPrefab;
class ScreenLayout;
namespace Growth {
class LittleHero;
}

// How the result of a run and the screen for learning show a hero's skills.
namespace HeroSkills {

using Label = engine::Ref<engine::Label>;

Game::Element ElementOf(int32_t activeSkillId);  // `None` for an unknown one
Game::Element ElementOf(const Growth::LittleHero& hero);
void ShowActive(int32_t skillId, int32_t level, const Label& name, const Label& details, const Label& cost);

// The passive skills on their plates, or a line that says that there are none.
struct Passives {
  // In a folder of the layout, at a layer; the line is the folder's layer "_NONE".
  void Build(const ScreenLayout& layout, const std::string& folder, const std::string& place, int panelDepth);
  void Show(const std::vector<int32_t>& skillIds) const;

  engine::Ref<PassiveSkillPrefab> plates;
  engine::Ref<engine::SceneObject> none;
};

}  // namespace HeroSkills
