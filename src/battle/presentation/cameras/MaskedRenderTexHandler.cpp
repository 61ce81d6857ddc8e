/*
 * Builds a camera that survives scene changes and draws into a new texture; its size is half of
 * worldHeight, so exactly that height is shown.
 */
#include "battle/presentation/cameras/MaskedRenderTexHandler.h"

namespace GP {

void MaskedRenderTexHandler::Init(float worldHeight, int texWidth, int texHeight) {
  renderTex = engine::RenderTexture::Make(texWidth, texHeight);
  myT = camGO = engine::SceneObject::Create("MaskedRenderTexHandlerCam");
  myT->KeepAcrossScenes();
  myT->SetPosition(camPos);
  cam = camGO->AddComponent<engine::Camera>();
  cam->target = renderTex;
  cam->size = worldHeight / 2;
  cam->near = 0;
  cam->far = 100;
}

}  // namespace GP
