#pragma once

#include "engine/widgets/Pulse.h"
#include "engine/widgets/SpriteWidget.h"

class CardIcon;
class GrowthTutor;

// A tutor or a rival who joins the chosen event: their card, how close they are to the hero, and a pulse
// where the training is their best. Its owner sets the parts.
class GrowthTutorIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Icons with the same `tweenFactor` pulse in step.
  void SetupGrowthTutor(const std::shared_ptr<GrowthTutor>& tutor, bool showUpIcon, float tweenFactor);
  void SetupNoneTutor();
  void SetDepth(int depth);

  engine::Ref<CardIcon> cardIcon;
  engine::Ref<engine::SpriteWidget> upIcon, scoreBar, scoreEmpty, imgLove;
  engine::Ref<engine::ColorPulse> upTween, iconTween;  // made when they are first needed

 private:
  void _ShowScore(int32_t score);
  void _CalmPicture();
};
