/*
 * Carries the colours that clips write into fields over to what shows them. AnimatorInterface
 * compares its fields with the values it last passed on and writes to its targets only after a
 * change. SetAnimatorInterface gives it a target from its own object. WIDAAnimWrapper instead
 * multiplies its tint into a widget late in the frame and takes it out at the next update.
 */
#include "battle/presentation/animators/ColorAnimators.h"

#include "engine/widgets/Widget.h"

namespace GP {

DESCRIBE(AnimatorInterface, engine::Component, {"alpha", &AnimatorInterface::alpha},
         {"color", &AnimatorInterface::color})
DESCRIBE(SetAnimatorInterface, engine::Component)

void AnimatorInterface::SetUp(std::vector<IColorUtil::Target> iColor) {
  _iColor = std::move(iColor);
  // at(0) throws on an empty list, so at least one target is needed.
  color = _lastColor = _iColor.at(0).iColor->color();
  alpha = _lastAlpha = _iColor.at(0).iColor->alpha();
}

void AnimatorInterface::OnUpdate() {
  // iColor is a plain pointer, so targets whose owner is gone have to be dropped before the loops
  // below use it.
  std::erase_if(_iColor, [](const auto& target) { return !target.owner.Alive(); });
  if (color != _lastColor) {
    _lastColor = color;
    // Alpha follows the colour, or the next update would take the difference for a change by the
    // clip.
    alpha = _lastAlpha = color.a;
    for (const auto& target : _iColor) target.iColor->SetColor(color);
  } else if (alpha != _lastAlpha) {
    color.a = _lastColor.a = _lastAlpha = alpha;
    for (const auto& target : _iColor) target.iColor->SetAlpha(alpha);
  }
}

void SetAnimatorInterface::OnCreated() {
  for (engine::Component* component : Object()->Components()) {
    IColorUtil::Target target;
    target.iColor = dynamic_cast<IColor*>(component);
    target.owner = component;
    if (target.iColor) return Object()->GetComponent<AnimatorInterface>()->SetUp({target});
  }
}

}  // namespace GP

DESCRIBE(WIDAAnimWrapper, engine::Component, {"mColor", &WIDAAnimWrapper::mColor})

void WIDAAnimWrapper::OnCreated() {
  _mWidget = Object()->GetComponent<engine::Widget>();
  _oriColor = _initColor = _mWidget->GetColor();
}

void WIDAAnimWrapper::OnUpdate() {
  _mWidget->SetColor(_oriColor);
}

void WIDAAnimWrapper::OnLateUpdate() {
  // Keeps what others set since OnUpdate. A widget at 0.8 with a tint of 0.5 shows 0.4; OnUpdate
  // then puts 0.8 back, or the next frame would show 0.2.
  _oriColor = _mWidget->GetColor();
  _mWidget->SetColor(mColor * _oriColor);
}

void WIDAAnimWrapper::OnDisabled() {
  if (_mWidget) _mWidget->SetColor(_initColor);
}
