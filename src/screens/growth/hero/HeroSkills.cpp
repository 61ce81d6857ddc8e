/*
 * Looks up active skills by id and writes their texts, and shows a hero's passive skills as a list
 * of plates. Passives::Build has to run before Passives::Show, which uses the list and the notice
 * that it sets up.
 */
#include "screens/growth/hero/HeroSkills.h"

#include "data/skills/SkillInfoController.h"
#include "growth/hero/LittleHero.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "ui/layout/ScreenLayout.h"

namespace HeroSkills {

Game::Element ElementOf(int32_t activeSkillId) {
  const auto skill = SkillInfoController::GetInstance()->GetActiveSkill(activeSkillId);
  return skill ? skill->element : Game::Element::None;
}

Game::Element ElementOf(const Growth::LittleHero& hero) {
  return ElementOf(hero.learnedActiveSkill);
}

// An unknown id blanks all three labels, so nothing of the skill shown before remains.
void ShowActive(int32_t skillId, int32_t level, const Label& name, const Label& details, const Label& cost) {
  const auto skill = SkillInfoController::GetInstance()->GetActiveSkill(skillId);
  name->SetText(skill ? skill->name() : "");
  details->SetText(skill ? skill->GetDetails(level) : "");
  cost->SetText(skill ? "MP " + std::to_string(skill->GetSkillMP(level)) : "");
}

void Passives::Build(const ScreenLayout& layout, const std::string& folder, const std::string& place,
                     int panelDepth) {
  none = layout.Layer(folder + "_NONE");
  // Starts out empty; Show fills it.
  plates = PassiveSkillPrefab::Create(std::vector<Long>(), 1, -1, true);
  plates->Object()->SetParent(layout.Layer(folder), engine::SceneObject::Keep::Local);
  plates->Object()->SetLocalPosition(layout.Place(place));
  plates->SetDepth(panelDepth);
}

void Passives::Show(const std::vector<int32_t>& skillIds) const {
  // The range copies the ids into the wider type that the list takes. With no ids, the notice
  // appears in place of the plates.
  plates->SetUpList({skillIds.begin(), skillIds.end()});
  none->SetActive(skillIds.empty());
}

}  // namespace HeroSkills
