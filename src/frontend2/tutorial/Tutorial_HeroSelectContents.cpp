/*
 * Gives the two hero buttons their portraits and reports the id of the tapped hero through the
 * action passed to SetUp.
 */
#include "frontend2/tutorial/Tutorial_HeroSelectContents.h"

#include "engine/canvas/CanvasImage.h"
#include "frontend2/parts/SpriteAtlassManager.h"

DESCRIBE(Tutorial_HeroSelectContents, engine::Component, {"woman", &Tutorial_HeroSelectContents::HeroW},
         {"man", &Tutorial_HeroSelectContents::HeroM})

void Tutorial_HeroSelectContents::SetUp(const engine::Action<int32_t>& action) {
  // Each listener holds its own copy of the action. Listeners are added, so a second SetUp would
  // make a tap report twice.
  HeroW->onClick.Add([action] { action(HERO_WOMAN); });
  HeroM->onClick.Add([action] { action(HERO_MAN); });
}

void Tutorial_HeroSelectContents::OnStarted() {
  // The hero's id, written as decimal text, is also the name of the portrait.
  for (const auto& [button, hero] : {std::pair(HeroW, HERO_WOMAN), {HeroM, HERO_MAN}})
    button->Object()->GetComponent<engine::CanvasImage>()->SetSprite(
        SpriteAtlassManager::Instance()->GetCharaIcon(std::to_string(hero)));
}
