#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Button;
class Sequence;
class SpriteWidget;
}  // namespace engine

// The button for the missions: a sheep that dozes until there is a reward to fetch.
class SheepMissionBtn : public engine::Component {
 public:
  enum class AnimationType : int32_t { idle, active };
  static const engine::ClassInfo& Class();

  // A new one, in the place of a hub's own button and in front of all its layers.
  static engine::Ref<SheepMissionBtn> InPlaceOf(engine::Ref<engine::Button> other);

  void Init();
  // Takes over its clicks, name and place, and hides it.
  void ReplaceButton(engine::Ref<engine::Button> other);
  void SetDepth(int depth);
  void SetStatus(int32_t noticeCount);
  void SetAnimation(bool plays);  // the hop of the symbol
  engine::Ref<engine::Button> button() const { return _button; }

  void OnUpdate() override;

  float frameInterval = 0.05f;
  AnimationType currentAnimationType = AnimationType::idle;

 private:
  void _BuildHop();

  engine::Ref<engine::Button> _button;
  engine::Ref<engine::SpriteWidget> _sheep, _symbol;
  engine::Ref<engine::Sequence> _hop;
  std::vector<std::string> idleSequence, activeSequence;
  double lastUpdateTime = 0;
};
