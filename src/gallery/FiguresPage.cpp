/*
 * Builds the page of animated figures. BuildFigures sets out templates from Monsters, each looping
 * one clip, and a sprite whose fields an Animator writes. The constant at the end registers it, so
 * nothing is loaded until the gallery opens this page.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Template.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace {

void AddFigure(Ref<SceneObject> root, const char* name, Vector2 place, float scale, const char* animation) {
  auto figure = Resources::Load<Template>(std::string("Monsters/") + name);
  // A missing template leaves its place empty, and the rest of the page is still built.
  if (!figure) return;
  Ref<SceneObject> object = figure->Make(root);
  object->SetLocalPosition(place);
  object->SetLocalScale({scale, scale, 1});
  object->GetComponent<SkeletonAnimation>()->Set(0, animation, true);
}

void BuildFigures(Ref<SceneObject> root) {
  AddFigure(root, "4000", {-160, -60}, 0.24f, "idle");
  AddFigure(root, "5055", {150, 20}, 1.28f, "open");
  Gallery::AddText(root, "骨組みと絵", {0, -100});
  constexpr const char* Small[] = {"1", "5001", "5002", "5003", "5004", "5005", "1001", "4001", "4003"};
  constexpr const char* Animations[] = {"idle", "idle2", "idle3", "idle03", "attack", "behit"};
  // Five figures in the upper row, four in the lower: i = 5 gives x = -236, y = -400. The clips
  // repeat after six, so i = 6 plays "idle" again.
  for (int i = 0; i < 9; ++i)
    AddFigure(root, Small[i], Vector2(static_cast<float>(i % 5) * 118 - 236, i < 5 ? -250 : -400), 0.06f,
              Animations[i % 6]);

  // One object whose fields a clip writes.
  Ref<SceneObject> leaf = Gallery::AddSprite(root, "LEAF", {215, -350})->Object();
  leaf->AddComponent<Animator>()->SetController(Resources::Load<AnimatorController>("Gallery"));
}

const Gallery::Page figuresPage("Figures", &BuildFigures);

}  // namespace
