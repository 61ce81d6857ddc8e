/*
 * Drives the cameras of a cut-in from the fields that its clip writes, and lets the clip switch
 * the battle's own cameras off and on. Until SetGS has handed over the battle, OnUpdate does
 * nothing. The first update after that finds the cameras and keeps the starting viewport; every
 * update then derives the viewport and the position anew. SetSpinePos may therefore come before or
 * after the setup.
 */
#include "battle/presentation/animators/AniControlWrapper.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"

using engine::Camera;
using engine::Ref;
using engine::SceneObject;

namespace GP {

using Self = AniControlWrapper;
// The strings are the names by which clips reach these members, so they have to stay as they are
// even if a member is renamed.
DESCRIBE(AniControlWrapper, EffectPrefab, {"normViewPortXOffset", &Self::normViewPortXOffset},
         {"normViewPortYOffset", &Self::normViewPortYOffset}, {"normViewPortWidth", &Self::normViewPortWidth},
         {"normViewPortHeight", &Self::normViewPortHeight}, {"cam3DPos", &Self::cam3DPos},
         {"Disable2DCam", &Self::Disable2DCam}, {"Enable2DCam", &Self::Enable2DCam},
         {"Disable3DCam", &Self::Disable3DCam}, {"Enable3DCam", &Self::Enable3DCam})

void AniControlWrapper::SetGS(GPMainLogic* gp) {
  _gp = gp;
}

void AniControlWrapper::SetSpinePos(int32_t index) {
  auto place = SpineMonsterPosition::GetOffset(index);
  // The x and y come from the place's offset, but the z comes from the x of its scale: a scale of
  // 1.5 moves the camera by 1.5 in depth.
  _monsterOffset = {place->GetPlayerNormAtkOffset().xy(), place->GetPlayerNormAtkScale().x};
}

void AniControlWrapper::Disable2DCam() {
  _gp->cam2D->myT->SetActive(false);
}

void AniControlWrapper::Enable2DCam() {
  _gp->cam2D->myT->SetActive(true);
}

void AniControlWrapper::Disable3DCam() {
  _gp->cam3D->myT->SetActive(false);
}

void AniControlWrapper::Enable3DCam() {
  _gp->cam3D->myT->SetActive(true);
}

void AniControlWrapper::OnUpdate() {
  if (!_gp) return;
  // Done once only. Reading _oriViewPort again later would take a viewport that the clip has
  // already changed as the base.
  if (!_cutIn3DCam) _SetUpCameras();
  const engine::Rect& ori = _oriViewPort;
  // With a starting x of 0.1 and width of 0.8, an offset of 0.25 and a width of 0.5 give x = 0.25
  // * 0.8 + 0.1 = 0.3 and width = 0.4.
  _cutIn3DCam->myCam->viewport = {normViewPortXOffset * ori.width + ori.x,
                                  normViewPortYOffset * ori.height + ori.y, normViewPortWidth * ori.width,
                                  normViewPortHeight * ori.height};
  _cutIn3DCam->myT->SetLocalPosition(cam3DPos + _monsterOffset);
}

void AniControlWrapper::_SetUpCameras() {
  _Child("cutIn2DCam")->GetComponent<Camera>()->viewport = _gp->cam2D->myCam->viewport;
  _cutIn3DCam = std::make_shared<Cam3DControl>();
  _cutIn3DCam->Init(_Child("cutIn3DCam"), 0.5f, _gp->cam2D.get(), 0, false);
  _oriViewPort = _cutIn3DCam->myCam->viewport;

  // A third camera may film for a plane, 10 units across, that fills the second one's view.
  Ref<SceneObject> filming = _Child("ToRenderTextureCam");
  if (!filming) return;
  Ref<SceneObject> plane = _cutIn3DCam->myT->Find("EffectPlane");
  // A view 12 units wide gives a scale of 1.2, and 1.2 * 10 fills it. The plane extends in x and
  // z, so y keeps its 1.
  plane->SetLocalScale({_cutIn3DCam->width * 0.1f, 1, _cutIn3DCam->height * 0.1f});
  auto film = engine::RenderTexture::Make(1080, 1920);
  plane->GetComponent<engine::Renderer>()->SharedMaterial()->SetTexture(film);
  filming->GetComponent<Camera>()->target = film;
}

// Tries the object's own path first, then the one below "Parent". The result is null when neither
// exists, which is how the setup learns that there is no third camera.
Ref<SceneObject> AniControlWrapper::_Child(const std::string& name) const {
  Ref<SceneObject> child = Object()->Find(name);
  return child ? child : Object()->Find("Parent/" + name);
}

}  // namespace GP
