/*
 * Builds the gallery's "Drawing" page, which exercises the renderer: sorting, tints, blend modes,
 * a second camera, custom shaders and a mask. BuildDrawing paints the backdrop and a few sprites,
 * then calls one helper for each subject, and each helper keeps to its own area of the page. What
 * overlaps is settled by the sorting orders passed along, with lower numbers further back.
 */
#include "engine/drawing/Camera.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace {

// The models get a layer to themselves, which the camera in AddModels picks out by shifting a bit
// by this number; it must stay below 32 for that.
constexpr int ModelLayer = Gallery::Layers;

Ref<MeshRenderer> AddMesh(Ref<SceneObject> parent, std::shared_ptr<Mesh> mesh,
                          std::shared_ptr<Material> material, Vector3 place, int sortingOrder) {
  // The mesh's name is read here, before the pointer is moved away below.
  Ref<SceneObject> object = SceneObject::Create(mesh->name, parent);
  object->SetLocalPosition(place);
  Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
  renderer->SetSharedMesh(std::move(mesh));
  renderer->SetSharedMaterial(std::move(material));
  renderer->sortingOrder = sortingOrder;
  return renderer;
}

// A band across the screen whose colour changes from its lower to its upper edge.
void AddBand(Ref<SceneObject> root, float bottom, float top, Color below, Color above, int sortingOrder) {
  std::shared_ptr<Mesh> mesh = Mesh::Rectangle(2000, top - bottom);
  // One colour for each corner, in the order lower, upper, upper, lower; the blend between them
  // gives the gradient.
  mesh->floatColors = {below, above, above, below};
  AddMesh(root, mesh, Material::Make(Shader::Find("Color")), {0, (bottom + top) / 2}, sortingOrder);
}

void AddTinted(Ref<SceneObject> root) {
  Gallery::AddText(root, "色を重ねた玉", {0, 340});
  for (int i = 0; i < 5; ++i) {
    Vector2 place(static_cast<float>(i) * 100 - 200, 280);
    Gallery::AddSprite(root, "BUBBLE", place)->color = Gallery::Elements[i];
  }
  // Explicit orders, against the order in which they were made.
  for (int i = 0; i < 5; ++i)
    Gallery::AddSprite(root, "BUBBLE", {static_cast<float>(i) * 40 - 80, 190}, 5 - i)->color =
        Gallery::Elements[i];
}

void AddBlends(Ref<SceneObject> root) {
  constexpr std::pair<const char*, Blend> Blends[] = {
      {"通常", Blend::Alpha},         {"加算", Blend::Additive},  {"乗算", Blend::Multiply},
      {"スクリーン", Blend::Screen},  {"比較明", Blend::Lighten}, {"比較暗", Blend::Darken},
      {"焼き込み", Blend::LinearBurn}};
  // The two bands meet at y 60, exactly where the stars are centred, so each star shows its blend
  // over a dark half and a light half. Order 1 keeps the bands beneath the stars' 2.
  AddBand(root, 60, 110, Color::FromBytes(70, 110, 160), Color::FromBytes(70, 110, 160), 1);
  AddBand(root, 10, 60, Color::FromBytes(230, 190, 140), Color::FromBytes(230, 190, 140), 1);
  for (int i = 0; i < 7; ++i) {
    auto [name, blend] = Blends[i];
    // Seven places 86 apart, from -258 to 258, so the row is centred.
    Vector2 place(static_cast<float>(i) * 86 - 258, 60);
    // The blend is set on the star's own material, so each star can have a different one.
    Gallery::AddSprite(root, "STAR", place, 2)->OwnMaterial()->blend = blend;
    Gallery::AddText(root, name, place - Vector2(0, 62), 15);
  }
}

// A camera of its own films models into a texture.
void AddModels(Ref<SceneObject> root) {
  // The shader writes depth, so nearer models hide farther ones. It works out a flat normal from
  // how the position changes between neighbouring pixels, and so reads none from the mesh. The
  // absolute value makes the normal's sign irrelevant and keeps the brightness between 0.65 and 1.
  auto shader = std::make_shared<Shader>("Model", R"(#pragma depth write
uniform vec4 _Color;
vec4 Shade() {
  vec3 normal = normalize(cross(dFdx(place), dFdy(place)));
  return vec4(_Color.rgb * (0.65 + 0.35 * abs(dot(normal, normalize(vec3(0.5, 1.0, -0.7))))), 1.0);
})");
  Ref<SceneObject> stage = SceneObject::Create("Models", root);
  const struct {
    std::shared_ptr<Mesh> mesh;
    Vector3 place, angles;
    Color color;
  } models[] = {{Mesh::Cube(), {-0.9f, -0.1f, 0.3f}, {20, 35, 0}, Gallery::Elements[0]},
                {Mesh::Sphere(), {0.7f, 0, 0}, {}, Gallery::Elements[1]},
                {Mesh::Cube(), {0.2f, -0.4f, 1}, {0, 20, 30}, Gallery::Elements[3]}};
  for (const auto& [mesh, place, angles, color] : models) {
    // A material for each model, since the colour is stored in it; the shader is shared.
    auto material = Material::Make(shader);
    material->SetColor(color);
    Ref<SceneObject> model = AddMesh(stage, mesh, material, place, 0)->Object();
    model->SetLocalAngles(angles);
    model->SetLayer(ModelLayer);
  }
  Ref<SceneObject> eye = SceneObject::Create("Camera", stage);
  eye->SetLocalPosition({0, 0.6f, -3});
  eye->SetLocalAngles({10, 0, 0});
  Ref<Camera> camera = eye->AddComponent<Camera>();
  camera->orthographic = false;
  camera->fieldOfView = 50;
  // Limits this camera to the models' layer, so the rest of the page stays out of its picture.
  camera->layers = 1u << ModelLayer;
  camera->target = RenderTexture::Make(600, 440);
  camera->target->name = "Film";
  // At 2 pixels to a unit, the 600 by 440 texture covers 300 by 220 units on the page.
  camera->target->pixelsPerUnit = 2;
  Ref<SceneObject> screen = SceneObject::Create("Screen", root);
  screen->SetLocalPosition({-160, -240});
  screen->AddComponent<SpriteRenderer>()->Show(camera->target);
  Gallery::AddText(root, "別のカメラの絵", {-160, -100});
}

void AddShaded(Ref<SceneObject> root) {
  // Shifts the vertical texture coordinate by a sine that runs along the horizontal one and moves
  // with time. Across a whole texture width, 40 radians make about 6.4 waves.
  auto wave = std::make_shared<Shader>("Wave", R"(uniform sampler2D _MainTex;
uniform float _Height;
vec4 Shade() {
  vec2 uv = uv0 + vec2(0.0, sin(uv0.x * 40.0 + time * 4.0) * _Height);
  return texture(_MainTex, uv) * color;
})");
  // The weights add up to 1, so white stays white; the alpha passes through unchanged.
  auto grey = std::make_shared<Shader>("Grey", R"(uniform sampler2D _MainTex;
vec4 Shade() {
  vec4 shade = texture(_MainTex, uv0) * color;
  return vec4(vec3(dot(shade.rgb, vec3(0.3, 0.6, 0.1))), shade.a);
})");
  Gallery::AddText(root, "シェーダー", {160, -100});
  Ref<SpriteRenderer> waving = Gallery::AddSprite(root, "CAT", {90, -200}, 2);
  waving->OwnMaterial()->SetShader(wave);
  // Given through the renderer's values, not the material. The height is in texture coordinates,
  // so 0.004 means 0.4 percent of the texture.
  waving->values.SetFloat("_Height", 0.004f);
  Gallery::AddSprite(root, "CAT", {240, -200}, 2)->OwnMaterial()->SetShader(grey);
}

void AddMasked(Ref<SceneObject> root) {
  Gallery::AddText(root, "窓の中だけ", {0, -350});
  Ref<SceneObject> window = SceneObject::Create("Window", root);
  window->SetLocalPosition({0, -440});
  Ref<SpriteMask> mask = window->AddComponent<SpriteMask>();
  // The window is 440 wide, while the cats stand from -260 to 260, so the outer ones reach past
  // its sides.
  mask->size = {440, 90};
  for (int i = 0; i < 5; ++i) {
    Ref<SpriteRenderer> cat = Gallery::AddSprite(
        root, "CAT", {static_cast<float>(i) * 130 - 260, -450 + static_cast<float>(i % 2) * 40});
    // The cats are children of the root and not of the window, so each must be given the mask
    // itself.
    cat->mask = mask;
  }
}

void BuildDrawing(Ref<SceneObject> root) {
  // The sky starts at 380 and the ground, one order in front, ends at 395; the overlap of 15
  // leaves no gap between them.
  AddBand(root, 380, 1200, Color::FromBytes(0xd8, 0xef, 0xff), Color::FromBytes(0x8f, 0xc8, 0xf5), -2);
  AddBand(root, 370, 395, Gallery::Elements[2], Gallery::Elements[2] * 1.2f, -1);
  Gallery::AddSprite(root, "CLOUD", {-220, 490}, -1);
  Gallery::AddSprite(root, "CLOUD", {60, 525}, -1)->Object()->SetLocalScale({0.6f, 0.6f, 1});
  Gallery::AddSprite(root, "CAT", {-60, 445});
  Ref<SpriteRenderer> bright = Gallery::AddSprite(root, "CAT", {90, 445});
  // Factors above 1 brighten the picture: a channel of 0.5 comes out as 0.7.
  bright->color = Color(1.4f, 1.4f, 1.4f);
  bright->flippedX = true;
  Gallery::AddSprite(root, "LEAF", {210, 420})->Object()->SetLocalAngles({0, 0, -30});
  Gallery::AddSprite(root, "LEAF", {270, 420})->flippedX = true;
  AddTinted(root);
  AddBlends(root);
  AddModels(root);
  AddShaded(root);
  AddMasked(root);
}

const Gallery::Page drawingPage("Drawing", &BuildDrawing);

}  // namespace
