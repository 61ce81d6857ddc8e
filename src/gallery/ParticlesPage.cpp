/*
 * Builds a page of four particle systems from templates, each with its title; a missing template
 * leaves the title alone.
 */
#include "engine/animation/ParticleSystem.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Template.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace {

void BuildParticles(Ref<SceneObject> root) {
  struct System {
    const char *name, *title;
    float height;  // above its title
  };
  constexpr System Systems[] = {
      {"Fountain", "噴水", 50}, {"Bubbles", "泡", 50}, {"Stars", "星の花火", 170}, {"Leaves", "落ち葉", 290}};
  for (int i = 0; i < 4; ++i) {
    const auto& [name, title, height] = Systems[i];
    // Even entries stand left, odd ones right, two in each row. The last title is at (150, -400),
    // its system at -400 + 290 = -110.
    Vector2 place(i % 2 == 0 ? -150 : 150, i < 2 ? 60 : -400);
    Gallery::AddText(root, title, place);
    if (auto system = Resources::Load<Template>(std::string("Gallery/") + name))
      system->Make(root)->SetLocalPosition(place + Vector2(0, height));
  }
}

const Gallery::Page particlesPage("Particles", &BuildParticles);

}  // namespace
