#pragma once

#include "engine/scene/Routine.h"
#include "engine/widgets/SpriteWidget.h"
#include "screens/inventory/InventoryOptions.h"

class Card;

// What the screens of cards have in common.
namespace CardScreens {

// The stage above the clouds, over the whole screen. It comes before the screen's layout.
engine::Ref<engine::SpriteWidget> AddHall(engine::Ref<engine::SceneObject> parent);
// The half second in which a raising screen comes or goes.
engine::Routine Fade(engine::Ref<engine::SceneObject> screen, float from, float to);

// The lists, each with its way back to the hub.
void OpenHeroList(InventoryLayout layout = InventoryLayout::AllView);
void OpenTutorList();
void OpenTutorSale();

void PlayChoiceVoice();

// Empty for a card without such a skill.
struct SkillTexts {
  std::string name, details;
};
SkillTexts FirstActiveSkill(const Card& card);
SkillTexts FirstPassiveSkill(const Card& card);

// Sends a hero's new name. A refusal shows its error; otherwise the hero bears the name when `onRenamed`
// runs.
void Rename(const Card& hero, const std::string& name, engine::Action<> onRenamed);

}  // namespace CardScreens
