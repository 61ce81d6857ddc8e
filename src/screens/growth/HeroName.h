#pragma once

#include "data/game/GameEnums.h"
#include "engine/widgets/InputField.h"

// The box in which a run's hero gets a name, before the run and after it.
namespace HeroName {

// Makes a field of the box, whose text the label shows.
engine::Ref<engine::InputField> AddInput(engine::Ref<engine::SceneObject> box,
                                         engine::Ref<engine::Label> label);
// One of the texts "MALE_NAME_0001" and on, or "FEMALE_NAME_0001" and on. Without any, the name stays.
void Roll(engine::InputField& input, Game::Gender gender);
// Where there is none, it asks the player for one.
bool IsGiven(const engine::InputField& input);

}  // namespace HeroName
