/*
 * Draws the portraits of a battle's players once into a shared texture, and hands out the material
 * and the texture coordinates that show them. Init builds a passing set in front of the studio's
 * camera, renders it by hand and destroys it, while the picture stays in the texture. Drawing and
 * GetUV rest on the same cell sizes, so these must change together.
 */
#include "battle/presentation/cameras/PlayerIconRenderTexHander.h"

#include "battle/flow/DirectToGP.h"
#include "battle/flow/data/GPData.h"
#include "battle/presentation/cameras/MaskedRenderTexHandler.h"
#include "battle/presentation/monsters/SpineLoader.h"
#include "data/cards/HeroFigure.h"
#include "engine/drawing/Renderer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/shading/ShaderLib.h"
#include "ui/icon/CardIconLongManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace GP {
namespace {

constexpr int Slots = SymbolicConstant::MaxNumPlayer, Padding = 4;
constexpr int CellWidth = PlayerIconRenderTexHander::IconWidth,
              Height = PlayerIconRenderTexHander::IconHeight;
// One gap before each cell and one after the last: four slots would make 4 * 242 + 4 = 972 pixels.
constexpr int Width = Slots * (CellWidth + Padding) + Padding;
constexpr int PortraitWidth = 196, PortraitHeight = 500;
constexpr float PortraitScale = 1310 / SymbolicConstant::WidaCamHeight;

// Far from the battle, with one unit for each pixel.
struct Studio {
  Studio() {
    camera.Init(Height, Width, Height);
    camera.camGO->SetName("PlayerIconRenderTexHander");
    // The portraits stand 100 and more away from the camera, beyond the far plane that
    // MaskedRenderTexHandler sets.
    camera.cam->far = 10000;
    // Switched off, so that it draws only when Init calls Render.
    camera.cam->SetEnabled(false);
    material = engine::Material::Make(*ShaderLib::playerIconShader, camera.renderTex);
  }

  MaskedRenderTexHandler camera{SymbolicConstant::playerIconRenderCamPos};
  std::shared_ptr<engine::Material> material;
};
engine::Global<Studio> studio;

void AddPicture(const Ref<SceneObject>& set, const FoundPortrait& picture, Vector3 middle, int depth) {
  auto object = SceneObject::Create(picture.spriteName, set);
  object->SetLocalPosition(middle);
  object->SetLocalScale({PortraitScale, PortraitScale, 1});
  auto sprite = object->AddComponent<engine::SpriteWidget>();
  sprite->Show(picture.atlas, picture.spriteName);
  sprite->SetSize(PortraitWidth, PortraitHeight);
  sprite->SetDepth(depth);
}

// The cube stands on its edge with its middle on the corner. Half its diagonal is 68 * 0.707,
// about 48, so it takes a triangle of 48 pixels along both sides of the cell.
void CutCorner(const Ref<SceneObject>& set, Vector3 corner) {
  auto object = SceneObject::Create("Corner", set);
  object->SetLocalPosition(corner);
  object->SetLocalScale({68, 68, 68});
  object->SetLocalAngles({0, 0, 45});
  auto renderer = object->AddComponent<engine::MeshRenderer>();
  renderer->SetSharedMesh(engine::Mesh::Cube());
  renderer->SetSharedMaterial(engine::Material::Make(*ShaderLib::depthMaskShader));
  renderer->sortingOrder = -10;
}

// Each stands behind the one on its left, so that its cut leaves that one whole.
void AddPortrait(const Ref<SceneObject>& set, const GPPlayerData& player) {
  constexpr float Quarter = static_cast<float>(Width) / Slots;
  auto slot = static_cast<float>(player.index);
  // With a width of 972 and four slots, slot 0 begins at -486 and slot 1 at -243, each 100 deeper
  // than the one before.
  Vector3 left(-Width / 2.f + Quarter * slot, 0, 100 + 100 * slot), middle = left + Vector3(Quarter / 2, 0);

  auto portraits = CardIconLongManager::GetInstance();
  // After a direct start the monster's id serves as the image id itself; otherwise it is looked
  // up.
  int imageId =
      *DirectToGP::isDirectToGP ? player.monsterID : SpineLoader::Helper::GetMonsterImageId(player.monsterID);
  AddPicture(set, portraits->GetUIAtlasWithImageId(imageId), middle, 0);
  // Heroes get a second picture for their element, one unit further back and with a lower depth,
  // so it lies behind the figure.
  if (HeroFigure::IsHero(player.monsterID))
    AddPicture(set, portraits->GetUIAtlasWithElement(player.element), middle + Vector3(0, 0, 1), -10);
  CutCorner(set, left + Vector3(0, Height / 2.f));
}

}  // namespace

void PlayerIconRenderTexHander::Init(const std::vector<GPPlayerData>& playerDatas) {
  auto set = SceneObject::Create("Portraits", studio->camera.myT);
  set->AddComponent<engine::Panel>();
  for (const GPPlayerData& player : playerDatas) AddPortrait(set, player);
  // The new widgets are made ready now, because the render follows at once and doesn't wait for
  // the next frame.
  engine::Panel::PrepareAll();
  cam()->Render();
  engine::Destroy(set);
}

const std::shared_ptr<engine::Material>& PlayerIconRenderTexHander::GetMat() {
  return studio->material;
}

// Leaves out the gaps between cells. For four slots, slot 1 begins at pixel 246 and ends at 484,
// so u runs from about 0.253 to 0.498.
std::array<engine::Vector2, 4> PlayerIconRenderTexHander::GetUV(int slot) {
  auto left = static_cast<float>(Padding + slot * (CellWidth + Padding));
  float minU = left / Width, maxU = (left + CellWidth) / Width;
  return {{{minU, 0}, {minU, 1}, {maxU, 1}, {maxU, 0}}};
}

Ref<engine::Camera> PlayerIconRenderTexHander::cam() {
  return studio->camera.cam;
}

}  // namespace GP
