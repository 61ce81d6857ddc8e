/*
 * Moves a phase on with time and hands the curve's value at it to Show, where each subclass blends
 * from and to and sets the result on its object or the widget there.
 */
#include "engine/widgets/Pulse.h"

#include "engine/scene/Time.h"

namespace engine {

DESCRIBE(Pulse, Component, {"seconds", &Pulse::seconds}, {"curve", &Pulse::curve}, {"phase", &Pulse::_phase})
DESCRIBE(AlphaPulse, Pulse, {"from", &AlphaPulse::from}, {"to", &AlphaPulse::to})
DESCRIBE(ColorPulse, Pulse, {"from", &ColorPulse::from}, {"to", &ColorPulse::to})
DESCRIBE(ScalePulse, Pulse, {"from", &ScalePulse::from}, {"to", &ScalePulse::to})
DESCRIBE(PositionPulse, Pulse, {"from", &PositionPulse::from}, {"to", &PositionPulse::to})

void Pulse::SetPhase(float phase) {
  // Wraps by whole rounds of 2, also for negative phases: 2.5 becomes 0.5, and -0.5 becomes 1.5,
  // which is shown like 0.5 on the way back.
  _phase = phase - 2 * std::floor(phase / 2);
  Show(curve.At(_phase <= 1 ? _phase : 2 - _phase));
}

void Pulse::OnUpdate() {
  if (seconds > 0) SetPhase(_phase + Time::Delta() / seconds);
}

void AlphaPulse::Show(float share) {
  if (Ref<Widget> widget = Object()->GetComponent<Widget>()) widget->SetAlpha(Lerp(from, to, share));
}

void ColorPulse::Show(float share) {
  if (Ref<Widget> widget = Object()->GetComponent<Widget>()) widget->SetColor(Lerp(from, to, share));
}

}  // namespace engine
