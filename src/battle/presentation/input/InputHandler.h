#pragma once

#include <memory>

#include "engine/input/Input.h"

// Where the battle's pointer comes from. Positions are pixels from the lower left corner of the window.
class InputHandle {
 public:
  virtual ~InputHandle() = default;
  virtual engine::Vector2 GetMousePos() = 0;
  virtual bool GetMouseButton() = 0;  // held; not in the frames in which it goes down or up
  virtual bool GetMouseButtonDown() = 0;
  virtual bool GetMouseButtonUp() = 0;
};

// The player's finger. Two fingers at once count as none.
class NormalInputHandle : public InputHandle {
 public:
  engine::Vector2 GetMousePos() override;
  bool GetMouseButton() override;
  bool GetMouseButtonDown() override;
  bool GetMouseButtonUp() override;
};

class DisabledInputHandle : public InputHandle {
 public:
  static std::shared_ptr<DisabledInputHandle> GetInstance();

  engine::Vector2 GetMousePos() override { return {}; }
  bool GetMouseButton() override { return false; }
  bool GetMouseButtonDown() override { return false; }
  bool GetMouseButtonUp() override { return false; }
};

// Every reading of the pointer in a battle goes through here, so that one source can replace another.
struct InputHandler {
  static void Init();
  // There is one place: a later source replaces an earlier one.
  static void SetOverrideInputHandle(std::shared_ptr<InputHandle> newInputHandle);
  static void ReturnToNormal();

  static engine::Vector2 mousePosition();
  static bool GetMouseButton();
  static bool GetMouseButtonDown();
  static bool GetMouseButtonUp();
  // Nobody touches the battle. A press that is still awaited then has ended unheard: behind a dialog, or with
  // another finger.
  static bool IsUntouched();
};

// One touch, as a value.
struct TouchPos {
  TouchPos(engine::Vector2 pos_, bool isFingerDown_, bool isFingerUp_)
      : pos(pos_), isFingerDown(isFingerDown_), isFingerUp(isFingerUp_) {}
  explicit TouchPos(const engine::Touch& touch)
      : pos(touch.position),
        fingerID(touch.id),
        isFingerDown(touch.phase == engine::Touch::Began),
        isFingerUp(touch.Over()) {}

  engine::Vector2 pos;
  int fingerID = -1;
  bool isFingerDown, isFingerUp;
};
