/*
 * Scatters sparkles around a finger that touches the screen. OnStarted loads their template,
 * OnUpdate starts a burst when the first touch begins, and the burst makes its sparkles one by
 * one, so that they follow a moving finger.
 */
#include "frontend2/parts/TapEffectManager.h"

#include "app/resource/ResourceManager.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"

DESCRIBE(TapEffectManager, engine::Component, {"canvas", &TapEffectManager::m_Canvas})

namespace {
constexpr int Sparkles = 7;
constexpr double LifeTime = 1, Pause = 0.005;  // seconds
constexpr float Spread = 45, SmallestScale = 0.3f;
}  // namespace

void TapEffectManager::OnStarted() {
  m_TapEffect = CV::ResourceManager::GetInstance()->Load("TapEffect");
}

void TapEffectManager::OnUpdate() {
  const auto& touches = engine::Input::Touches();
  if (!*m_GamePlayScene && m_TapEffect && !touches.empty() && touches[0].phase == engine::Touch::Began)
    StartRoutine(_Burst());
}

engine::Routine TapEffectManager::_Burst() {
  for (int i = 0; i < Sparkles; ++i) {
    _Sparkle();
    co_await engine::Seconds(Pause);
    // Waits for a frame besides the short pause, so that no two sparkles of a burst appear
    // together.
    co_await engine::NextFrame();
  }
}

void TapEffectManager::_Sparkle() {
  // Once the finger is lifted the last position stays, and the rest of the burst appears there.
  if (const auto& touches = engine::Input::Touches(); !touches.empty()) m_TapPos = touches[0].position;
  engine::Ref<engine::SceneObject> sparkle = m_TapEffect->Make(m_Canvas->Object());
  float x = engine::Random::Range(-Spread, Spread), y = engine::Random::Range(-Spread, Spread);
  sparkle->SetLocalPosition(m_Canvas->LocalPoint(m_TapPos) + engine::Vector2(x, y));
  float scale = engine::Random::Range(SmallestScale, 1.0f);
  sparkle->SetLocalScale({scale, scale, 1});
  engine::Destroy(sparkle, LifeTime);
}
