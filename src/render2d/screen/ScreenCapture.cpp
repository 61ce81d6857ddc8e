/*
 * Freezes what a camera shows into a texture on a plane. _Capture prepares both through
 * RefreshScreen, lets the camera draw into the texture for one frame, then shows the plane.
 */
#include "render2d/screen/ScreenCapture.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"

DESCRIBE(ScreenCapture, engine::Component, {"camera", &ScreenCapture::UICam},
         {"plane", &ScreenCapture::rtPlane})

namespace {

engine::Global<engine::Ref<ScreenCapture>> instance;

}  // namespace

engine::Ref<ScreenCapture> ScreenCapture::GetInstance() {
  return *instance;
}

// The component created last is the one GetInstance returns.
void ScreenCapture::OnCreated() {
  *instance = this;
}

void ScreenCapture::RefreshScreen() {
  const engine::Rect view = UICam->PixelRect();
  rt = engine::RenderTexture::Make(static_cast<int>(view.width), static_cast<int>(view.height));
  rtPlane->GetComponent<engine::Renderer>()->OwnMaterial()->SetTexture(rt);
  rtPlane->SetActive(false);
  UICam->SetEnabled(false);
}

engine::Routine ScreenCapture::_Capture() {
  RefreshScreen();
  UICam->SetEnabled(true);
  UICam->target = rt;
  // The enabled camera needs this frame to fill the texture; clearing the target sooner would
  // leave it undrawn.
  co_await engine::NextFrame();
  UICam->target = nullptr;
  rtPlane->SetActive(true);  // only now: the camera may see it
  UICam->Render();
}
