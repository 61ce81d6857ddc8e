/*
 * Builds a page that mixes widgets with a canvas: a grid of bubbles, a dialog from a template, and
 * a cover panel above both.
 */
#include "engine/canvas/Canvas.h"
#include "engine/scene/Template.h"
#include "gallery/WidgetKit.h"

using namespace engine;

namespace {

// Widgets, a canvas above them, and a panel of widgets that covers it.
void BuildLayers(Ref<SceneObject> root) {
  WidgetKit kit(root);
  for (int i = 0; i < 24; ++i) {
    // Four columns and six rows; i = 23 stands at x = 155, y = 400.
    Vector2 place(static_cast<float>(i % 4) * 150 - 295, static_cast<float>(i / 4) * 160 - 400);
    kit.AddSprite("PANEL", {place.x, place.y, 140, 140}, SpriteShape::Kind::Sliced);
    kit.AddSprite("BUBBLE", {place.x + 30, place.y + 40, 80, 80})->SetColor(Gallery::Elements[i % 5]);
    kit.AddText("玉 " + std::to_string(i + 1), {place.x + 10, place.y + 10, 120, 24}, 20);
  }
  if (auto dialog = Resources::Load<Template>("Gallery/Dialog")) dialog->Make(root);
  Ref<Panel> cover = kit.AddPanel("Cover", 10);
  // Comes after both the dialog and the cover, since it goes through the canvases that exist by
  // now.
  for (Canvas* canvas : Canvas::All()) canvas->PutBeneath(cover);
  kit.AddSprite("CAT", {60, 100, 150, 150}, SpriteShape::Kind::Plain, cover->Object());
}

const Gallery::Page layersPage("Layers", &BuildLayers);

}  // namespace
