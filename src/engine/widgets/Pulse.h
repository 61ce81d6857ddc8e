#pragma once

#include "engine/math/Curve.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Lets a value of its object go back and forth without end while it is enabled.
class Pulse : public Component {
 public:
  static const ClassInfo& Class();

  float seconds = 1;  // for one way
  Curve curve = {{{0, 0}, {1, 1}}};

  // From 0 to 1 on the way there and on to 2 on the way back. Others with the same phase pulse in step.
  float Phase() const { return _phase; }
  void SetPhase(float phase);
  void Restart() { SetPhase(0); }

  void OnUpdate() override;

 protected:
  virtual void Show(float /*share*/) {}

 private:
  float _phase = 0;
};

class AlphaPulse : public Pulse {
 public:
  static const ClassInfo& Class();
  float from = 1, to = 0;

 protected:
  void Show(float share) override;
};

class ColorPulse : public Pulse {
 public:
  static const ClassInfo& Class();
  Color from, to;

 protected:
  void Show(float share) override;
};

class ScalePulse : public Pulse {
 public:
  static const ClassInfo& Class();
  Vector3 from{1, 1, 1}, to{1, 1, 1};

 protected:
  void Show(float share) override { Object()->SetLocalScale(Lerp(from, to, share)); }
};

class PositionPulse : public Pulse {
 public:
  static const ClassInfo& Class();
  Vector3 from, to;

 protected:
  void Show(float share) override { Object()->SetLocalPosition(Lerp(from, to, share)); }
};

}  // namespace engine
