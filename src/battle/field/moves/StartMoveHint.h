#pragma once

#include <optional>

#include "battle/field/shot/ShootingLineSegment.h"

// What shows the player where a move begins.
namespace GP {

// The ring where the finger went down, with a knob that follows it.
class StartMoveHint {
 public:
  void Init();
  void Display(engine::Vector3 pos);
  void SetSize(float normValue, engine::Vector2 direction);  // how far the knob is pulled, 0 to 1
  void Hide();

 private:
  engine::Ref<TexObj> _outterTO, _innerTO;
};

// The arrow at the start of the shot. Its chain grows and reddens with the pull; its gem is what it carries.
class PlayerStartMoveArrowHead2 {
 public:
  void Init();
  void SetAlpha(float alpha);
  void SetGem(std::optional<int32_t> texID);
  void SetPos(engine::Vector3 pos);  // and shows it
  // Angles in degrees from +x; `length` from 0 to 0.75.
  void SetLength(float lineAngle, float arrowHeadAngle, float length);
  void HideTail() { _line.SetLength(0); }
  void Hide();

 private:
  engine::Ref<engine::SceneObject> _myT;  // turns the chain
  engine::Ref<TexObj> _arrowHeadTO, _previewGemTO;
  ShootingLineSegment::Line _line;
};

// A circle of the circle styles.
class StartMoveHint_Circle {
 public:
  void Init(bool isSkill, float radius);
  void Display();  // in the middle of the field
  void Hide();
  void SetSize(float normValue);

  float radius() const { return _radius; }
  engine::Vector3 GetPos() const;
  void SetPos(float x, float y);
  void UpdatePos();  // along its orbit, if it has one

  // The bubbles that have come into it since the last call. Their colliders must be on.
  const BubbleList& GetCanCollectBubbles();

  bool autoMove = true;

 private:
  engine::Ref<TexObj> _outterTO;
  bool _isSkill = false;
  float _radius = 0;
  BubbleList _bubbles;
};

}  // namespace GP
