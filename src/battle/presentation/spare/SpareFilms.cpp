/*
 * Draws a monster or a skill's name into a texture through separate cameras, and dresses a clip's
 * renderers as a player's icon. The two camera handlers are globals, set up when their camera is
 * not there yet. The enemy's camera starts with its object inactive; the name's camera is disabled
 * and draws when Init calls Render.
 */
#include "battle/presentation/spare/SpareFilms.h"

#include "engine/objects/Global.h"
#include "engine/text/TextRenderer.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/CustomTexObj.h"

using engine::Ref;

namespace GP {
namespace {
engine::Global<MaskedRenderTexHandler> enemyCamera, nameCamera;

void AddText(const Ref<engine::SceneObject>& set, const std::string& text, engine::Vector3 position,
             engine::Color color) {
  auto object = engine::SceneObject::Create("Text", set);
  object->SetLocalPosition(position);
  object->SetLocalScale({0.02f, 0.02f, 1});
  auto renderer = object->AddComponent<engine::TextRenderer>();
  renderer->SetStyle({.size = 100, .color = color});
  renderer->SetText(text);
}
}  // namespace

MaskedRenderTexHandler& EnemyRenderTexHandlerObsolete::maskedRenderTexHandler() {
  return *enemyCamera;
}

void EnemyRenderTexHandlerObsolete::Init() {
  if (enemyCamera->cam) return;
  enemyCamera->camPos = SymbolicConstant::gpEnemySpawnPos + engine::Vector3(0, 20, -10);
  enemyCamera->Init(50, 640, 640);
  enemyCamera->myT->SetParent(GPObjs::myT());
  enemyCamera->cam->layers = SymbolicConstant::GPEnemyMonsterMask;
  enemyCamera->camGO->SetActive(false);
}

Ref<engine::Camera> ActiveSkillNameTextHandler::cam() {
  if (!nameCamera->cam) {
    nameCamera->camPos = SymbolicConstant::activeSkillNameRenderCamPos;
    nameCamera->Init(6, 512, 256);
    nameCamera->camGO->SetName("ActiveSkillNameTextHandlerCam");
    nameCamera->cam->SetEnabled(false);
  }
  return nameCamera->cam;
}

void ActiveSkillNameTextHandler::Init(const std::string& skillName) {
  auto set = engine::SceneObject::Create("Name", cam()->Object());
  // The texts are children of the camera's object, so these places are relative to it: the black
  // copy lies 0.1 right, 0.1 down and 1 deeper than the white one.
  AddText(set, skillName, {0.1f, -0.1f, 11}, engine::Color::Black);
  AddText(set, skillName, {0, 0, 10}, engine::Color::White);
  // The picture has to be drawn before the texts are destroyed; it then stays in the camera's
  // target.
  cam()->Render();
  engine::Destroy(set);
}

}  // namespace GP

DESCRIBE(SetPlayerForAnimation, engine::Component, {"playerRs", &SetPlayerForAnimation::playerRs})

void SetPlayerForAnimation::OnCreated() {
  Object()->SetPosition(SymbolicConstant::hidedPos);
  for (const auto& renderer : playerRs)
    if (auto plane = renderer->Object()->GetComponent<CustomPlane>()) plane->SetEnabled(false);
  // The offset leads from the first renderer to this object, so SetPlayer puts that renderer on
  // the icon, provided it moves with this object. With the object at x 0 and the renderer at 2 the
  // offset is -2; an icon at 5 then puts the object at 3 and the renderer at 5.
  if (!playerRs.empty()) playerIconOffset = Object()->Position() - playerRs.front()->Object()->Position();
}

void SetPlayerForAnimation::SetPlayer(Ref<TexObjParent> quad) {
  Object()->SetPosition(quad->myT()->Position() + playerIconOffset);
  auto source = quad->myT()->GetComponent<engine::MeshRenderer>();
  for (const auto& renderer : playerRs) {
    renderer->Object()->SetRotation({});
    // Changes go to the renderer's own material and mesh, while the icon's shared ones are only
    // read.
    for (const char* texture : {"_MainTex", "_AlphaTex"})
      renderer->OwnMaterial()->SetTexture(texture, source->SharedMaterial()->GetTexture(texture));
    engine::Mesh& mesh = *renderer->OwnMesh();
    mesh.vertices = source->SharedMesh()->vertices;
    mesh.uv[0] = source->SharedMesh()->uv[0];
    mesh.triangles = source->SharedMesh()->triangles;
  }
}
