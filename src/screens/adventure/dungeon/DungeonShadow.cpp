/*
 * Sweeps a dark band vertically over the overlay panel. The band is built once and kept in a
 * global, so callers need no instance. A transition shows it and adds a tween to the held list;
 * hiding the band kills what is in that list.
 */
#include "screens/adventure/dungeon/DungeonShadow.h"

#include "engine/objects/Global.h"
#include "render2d/screen/WidaCamControl.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr float Away = 1800;

struct Shadow {
  Ref<SceneObject> group;
  std::vector<Ref<engine::Tween>> sweeps;
};
engine::Global<Shadow> shadow;

void MoveTo(double y) {
  shadow->group->SetLocalPosition({0, static_cast<float>(y), 0});
}

}  // namespace

void DungeonShadow::Init() {
  if (shadow->group) return;
  const Ref<SceneObject> overlay = WidaCamControl::instance()->overlayPanelGO;
  shadow->group = SceneObject::Create("DungeonShadow", overlay);
  shadow->group->SetLayer(overlay->Layer());
  for (const float side : {1.f, -1.f}) {
    const auto half = CV::ShortcutExtensions::CreateSprite(shadow->group, UIAtlasCache::LoadAtlas("Dungeon"),
                                                           "STROK", {0, side * 700, 0});
    // A half of 320 by 800 at scale 2 covers 640 by 1600. The lower one is turned by 180 degrees
    // to mirror the upper.
    half->SetKind(engine::SpriteShape::Kind::Sliced);
    half->SetSize(320, 800);
    half->SetDepth(200);
    half->Object()->SetLocalScale({2, 2, 1});
    half->Object()->SetLocalAngles({0, 0, side > 0 ? 0.f : 180.f});
  }
  MoveTo(-Away);
  SetActive(false);
}

void DungeonShadow::Transition(double duration, double delay, bool isDown) {
  Init();
  // Going down runs from -1800 to 1800, going up from 1800 to -1800.
  const float start = isDown ? -Away : Away;
  SetActive(true);
  MoveTo(start);
  shadow->sweeps.emplace_back(engine::Tween::Between(start, -start, duration, {shadow->group, &MoveTo})
                                  ->SetEase(engine::Ease::Linear)
                                  ->SetDelay(delay)
                                  ->OnComplete([start] { MoveTo(start); }));
}

void DungeonShadow::SetActive(bool isActive) {
  if (!shadow->group) return;
  shadow->group->SetActive(isActive);
  WidaCamControl::instance()->CalcSetActive();
  if (isActive) return;
  // The list is emptied before the first Kill, so no ended sweep stays behind in it.
  for (const Ref<engine::Tween>& sweep : std::exchange(shadow->sweeps, {}))
    if (sweep) sweep->Kill();
}
