/*
 * Builds a page of movement in three bands: a graph for each ease with a ball running along it,
 * four cats with looping tweens, and a curve with a gradient. AddGraph turns a function into a
 * mesh and serves both the eases and the curve. The graphs stand still, while the balls and cats
 * are moved by tweens that are set up once and repeat without end.
 */
#include "engine/animation/Tween.h"
#include "engine/math/Curve.h"
#include "engine/math/Ease.h"
#include "engine/resources/Loaded.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace {

// AddEases goes through 15 entries by index, so its loop and this table have to change together.
// The order here is the order on the page, five to a row.
constexpr std::pair<const char*, Ease> Eases[] = {
    {"Linear", Ease::Linear},         {"InSine", Ease::InSine},   {"OutSine", Ease::OutSine},
    {"InOutSine", Ease::InOutSine},   {"InQuad", Ease::InQuad},   {"OutQuad", Ease::OutQuad},
    {"InOutQuad", Ease::InOutQuad},   {"InCubic", Ease::InCubic}, {"OutCubic", Ease::OutCubic},
    {"InOutCubic", Ease::InOutCubic}, {"InExpo", Ease::InExpo},   {"OutExpo", Ease::OutExpo},
    {"InBack", Ease::InBack},         {"OutBack", Ease::OutBack}, {"InOutBack", Ease::InOutBack}};

// A line through the values of a function from 0 to 1.
template <class Value>
void AddGraph(Ref<SceneObject> parent, Vector2 place, Vector2 size, Value valueAt) {
  auto mesh = engine::Loaded::Make<Mesh>();
  constexpr int Steps = 40;
  auto point = [&](int i) {
    float t = static_cast<float>(i) / Steps;
    return Vector2(t, valueAt(t)) * size;
  };
  for (int i = 0; i <= Steps; ++i) {
    // The direction at a point comes from its neighbours on both sides; at the two ends the point
    // itself stands in for the missing one. The points are already scaled by size here, so the
    // line stays equally thick however the graph is stretched.
    Vector2 along = (point(std::min(i + 1, Steps)) - point(std::max(i - 1, 0))).Normalized();
    Vector2 side(-along.y * 1.5f, along.x * 1.5f);
    mesh->vertices.insert(mesh->vertices.end(), {point(i) - side, point(i) + side});
    // Two triangles join this pair of vertices to the previous pair: i = 1 adds 0, 1, 3 and 0, 3,
    // 2. The first point has no pair before it.
    if (i > 0)
      for (int corner : {-2, -1, 1, -2, 1, 0}) mesh->triangles.push_back(2 * i + corner);
  }
  Ref<SceneObject> object = SceneObject::Create("Graph", parent);
  object->SetLocalPosition(place);
  Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
  renderer->SetSharedMesh(mesh);
  renderer->SetSharedMaterial(Material::Make(Shader::Find("Color")));
  renderer->color = Gallery::Ink.WithAlpha(0.3f);
}

void AddEases(Ref<SceneObject> root) {
  const Vector2 size(80, 60);
  for (int i = 0; i < 15; ++i) {
    auto [name, ease] = Eases[i];
    // The lower left corner of the graph: i = 7 is column 2 of row 1, at x = 244 - 284 = -40 and y
    // = 270.
    Vector2 corner(static_cast<float>(i % 5) * 122 - 284, 420 - static_cast<float>(i / 5) * 150);
    AddGraph(root, corner, size,
             [ease = ease](float t) { return static_cast<float>(Eased(ease, static_cast<double>(t))); });
    Gallery::AddText(root, name, corner + Vector2(size.x / 2, -28), 14);
    Ref<SpriteRenderer> ball = Gallery::AddSprite(root, "BUBBLE", corner, 1);
    ball->color = Gallery::Elements[i % 5];
    ball->Object()->SetLocalScale({0.25f, 0.25f, 1});
    // Across at an even pace and up by the ease, both over the same time, which keeps the ball on
    // its graph. Different durations would take it off the line.
    Tween::MoveX(ball->Object(), corner.x + size.x, 2)->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
    Tween::MoveY(ball->Object(), corner.y + size.y, 2)->SetEase(ease)->SetLoops(Tween::Endless);
  }
}

void AddTweens(Ref<SceneObject> root) {
  const char* names[] = {"連続", "揺れ", "往復", "回転"};
  Ref<SceneObject> cats[4];
  for (int i = 0; i < 4; ++i) {
    Vector2 place(static_cast<float>(i) * 150 - 225, -110);
    cats[i] = Gallery::AddSprite(root, "CAT", place, 1)->Object();
    cats[i]->SetLocalScale({0.8f, 0.8f, 1});
    Gallery::AddText(root, names[i], place - Vector2(0, 90));
  }
  Ref<Sequence> jump = Sequence::Make(cats[0]);
  // Append waits for what came before, Join starts together with the last appended tween. The cat
  // crouches until 0.2, rises until 0.5 while it stretches, falls until 0.8 and gets its shape
  // back by 1.1. It ends with the place and scale it began with, so the loop has no jump.
  jump->Append(Tween::Scale(cats[0], {0.9f, 0.65f, 1}, 0.2));
  jump->Append(Tween::MoveY(cats[0], -50, 0.3));
  jump->Join(Tween::Scale(cats[0], {0.75f, 0.9f, 1}, 0.2));
  jump->Append(Tween::MoveY(cats[0], -110, 0.3)->SetEase(Ease::InQuad));
  jump->Append(Tween::Scale(cats[0], {0.8f, 0.8f, 1}, 0.3)->SetEase(Ease::OutBack));
  jump->SetLoops(Tween::Endless)->SetEase(Ease::Linear);
  jump->Play();
  // A shake that faded out would come to rest at the end of each round.
  Tween::Shake(cats[1], {12, 6, 0}, 1, {.fadesOut = false})->SetLoops(Tween::Endless);
  Tween::Scale(cats[2], {1, 1, 1}, 0.4)
      ->SetEase(Ease::InOutSine)
      ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
  Tween::Turn(cats[3], 360, 3)->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
}

void AddCurves(Ref<SceneObject> root) {
  // Static, so it is built once, and the lambda below can use it without capturing it.
  static const Curve bounce({{0, 0, 0, 4}, {0.4f, 0.8f, 0, 0}, {0.7f, 0.2f, 0, 0}, {1, 1, 2, 0}});
  static const Gradient colors(
      {{0, Gallery::Elements[0]}, {0.5f, Gallery::Elements[3]}, {1, Gallery::Elements[1]}});
  Gallery::AddText(root, "曲線と色の変化", {0, -270});
  const Vector2 corner(-250, -430), size(500, 120);
  AddGraph(root, corner, size, [](float t) { return bounce.At(t); });
  for (int i = 0; i <= 10; ++i) {
    float t = static_cast<float>(i) / 10;
    // Uses the corner and size of the graph, which puts the dots on its line: t = 0.4 stands at x
    // = -250 + 200 = -50.
    Ref<SpriteRenderer> dot = Gallery::AddSprite(root, "BUBBLE", corner + Vector2(t, bounce.At(t)) * size, 1);
    dot->color = colors.At(t);
    dot->Object()->SetLocalScale({0.3f, 0.3f, 1});
  }
}

void BuildMotion(Ref<SceneObject> root) {
  AddEases(root);
  AddTweens(root);
  AddCurves(root);
}

const Gallery::Page motionPage("Motion", &BuildMotion);

}  // namespace
