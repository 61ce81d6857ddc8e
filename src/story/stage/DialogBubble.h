#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "story/DramaScript.h"

// A speech bubble with its text, its name plate and the arrow that asks for a tap. It comes up in front, and
// becomes a shadow behind the next one. The one over a full-screen picture has nothing but its text.
class DialogBubble : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  using Sprite = engine::Ref<engine::SpriteWidget>;

  // Chooses the shape that points to the speaker; that of a burst pulses.
  void SetBubbleType(DramaPosition position, bool burst);
  void SetName(DramaPosition position, const std::string& name);
  void PutBubbleTop(float duration, engine::Action<> onComplete, engine::Ease ease);
  void PutBubbleBot(float duration, engine::Action<> onComplete = {});
  void ShowArrow(float duration);
  void HideArrow();
  void CloseBubble();

  // Its parts and places, from the view.
  engine::Ref<engine::Label> contentL, nameLbl;
  engine::Ref<engine::SceneObject> nameGo, arrow, topParent, botParent;
  Sprite nameFrame, bubbleL1, bubbleL2, bubbleR1, bubbleR2, bubble0;
  engine::Vector3 nameLPos, nameRPos, arrowPosition;
  int nameFrameWidth = 0;
  engine::Vector3 bubbleTopPos, bubbleBotLPos, bubbleBotRPos;

 private:
  void _MoveBelow(const engine::Ref<engine::SceneObject>& parent);
  void _SetAlpha(float alpha);
  void _EndExposionTween();

  Sprite _currBubble;
  engine::Ref<engine::Tween> _exposionTweener, _arrowTweener, _changeTweener, _moveTweener;
};
