/*
 * Sets a material's angle in each frame from the clock instead of adding up steps, so several
 * components on one material agree.
 */
#include "render2d/shading/RotateShader.h"

#include <cmath>

#include "engine/drawing/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

DESCRIBE(RotateShader, engine::Component)

void RotateShader::OnCreated() {
  if (auto renderer = Object()->GetComponent<engine::Renderer>()) _sharedMat = renderer->SharedMaterial();
}

void RotateShader::OnUpdate() {
  // After 10 seconds 750 degrees wrap to 30; a turn takes 4.8 seconds.
  constexpr double DegreesPerSecond = 75;
  if (_sharedMat)
    _sharedMat->SetFloat("_RotateAngle",
                         static_cast<float>(std::fmod(engine::Time::Now() * DegreesPerSecond, 360)));
}
