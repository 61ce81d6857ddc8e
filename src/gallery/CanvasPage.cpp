/*
 * Builds the gallery's "Canvas" page from two templates: a list that gets one row for each line of
 * text, and a grid that gets nine bubbles. The page object at the end ties the name to the
 * builder.
 */
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Template.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace {

void BuildCanvas(Ref<SceneObject> root) {
  auto screen = Resources::Load<Template>("Gallery/Canvas"),
       row = Resources::Load<Template>("Gallery/CanvasRow");
  // If either template fails to load, the page stays empty.
  if (!screen || !row) return;
  Ref<SceneObject> canvas = screen->Make(root);

  const char* lines[] = {"短い行",
                         "少し長い行は、幅に合わせて折り返されて、高くなります。",
                         "指で上下に動かせます。",
                         "水・火・草・光・闇の五つの玉があります。",
                         "同じ色を三つ以上つなげると、玉が消えて、仲間が攻撃します。",
                         "端までくると、やわらかく戻ります。",
                         "ボタンの上からでも、指を動かせば一覧が動きます。",
                         "重なった絵は、木の順番に、後ろから前へ描かれます。",
                         "一番下の行"};
  // The lines differ in length on purpose of the list: a long one wraps and makes its row taller.
  for (const char* line : lines)
    row->Make(canvas->Find("List/View/Rows"))->Find("Text")->GetComponent<CanvasText>()->SetText(line);
  for (int i = 0; i < 9; ++i) {
    Ref<CanvasImage> bubble =
        SceneObject::Create("Bubble", canvas->Find("Grid"))->AddComponent<CanvasImage>();
    bubble->SetSprite({Gallery::Sprites(), "BUBBLE"});
    // Five colours serve nine bubbles, so bubbles 5 to 8 repeat colours 0 to 3.
    bubble->SetColor(Gallery::Elements[i % 5]);
  }
}

// Constructed at program start, as an object at namespace scope.
const Gallery::Page canvasPage("Canvas", &BuildCanvas);

}  // namespace
