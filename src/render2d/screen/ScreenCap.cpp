/*
 * Renders the object's camera once into a square texture and writes it as a PNG, with the game's
 * time stopped meanwhile.
 */
#include "render2d/screen/ScreenCap.h"

#include "engine/drawing/Camera.h"
#include "engine/platform/Storage.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "foundation/system/Debug.h"

DESCRIBE(ScreenCap, engine::Component, {"path", &ScreenCap::path}, {"name", &ScreenCap::name},
         {"SaveToPNG", &ScreenCap::SaveToPNG})

void ScreenCap::SaveToPNG() {
  constexpr int Size = 2048;
  auto camera = Object()->GetComponent<engine::Camera>();
  // Leaves before time is stopped, so a missing camera has no lasting effect.
  if (!camera) return Debug::LogError("NO cam is attacked to this gameObject", Object());
  engine::Time::SetScale(0);
  auto picture = engine::RenderTexture::Make(Size, Size);
  // A full viewport makes the view fill the whole square.
  camera->viewport = {0, 0, 1, 1};
  camera->target = picture;
  camera->Render();
  engine::Storage::Write((path.empty() ? engine::Storage::DataFolder() : path) + "/" + name + ".png",
                         picture->Read().ToPng());
  engine::Time::SetScale(1);
  // With no target the camera draws to the screen again.
  camera->target = nullptr;
}
