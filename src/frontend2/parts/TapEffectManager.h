#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/scene/Template.h"
#include "frontend2/SingletonDontDestory.h"

// Sparkles where a finger touches the screen, except in battles.
class TapEffectManager : public SingletonDontDestory<TapEffectManager> {
 public:
  static const engine::ClassInfo& Class();

  static inline engine::Global<bool> m_GamePlayScene;  // true: none are shown

  void OnStarted() override;
  void OnUpdate() override;

  engine::Ref<engine::Canvas> m_Canvas;

 private:
  engine::Routine _Burst();
  void _Sparkle();

  std::shared_ptr<engine::Template> m_TapEffect;
  engine::Vector2 m_TapPos;  // the last touch, in pixels
};
