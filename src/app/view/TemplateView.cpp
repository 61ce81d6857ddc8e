/*
 * A screen built from a layout group, whose flag turns clicks away while its way in runs.
 */
#include "app/view/TemplateView.h"

#include "engine/widgets/TouchArea.h"

DESCRIBE(TemplateView, BaseView)

void TemplateView::Init() {
  // The widget types are parsed before `BuildAll` reads the group.
  _infoGroup = PsdUIInfoLoader::LoadUIInfoGroup(_prefix);
  _infoGroup->ParseWidgetType();
  _widgets = PsdUIBuilder::BuildAll(*_infoGroup, Object());
}

void TemplateView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  if (!_isAnimatingEnd) return;
  if (button->Name() == "confirmButton") {
    // What the button does stands here.
  }
}

engine::Routine TemplateView::OnTransitionIn() {
  _AnimationStart();
  co_await engine::NextFrame();
  _AnimationEnd();
}

engine::Routine TemplateView::OnTransitionOut() {
  co_await engine::NextFrame();
}

void TemplateView::_SetAnimating(bool animating) {
  // Flag and touch area are set together and are opposites: the area is on just while clicks are
  // ignored.
  _isAnimatingEnd = !animating;
  if (auto area = Object()->GetComponent<engine::TouchArea>()) area->SetEnabled(animating);
}
