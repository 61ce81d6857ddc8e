#include "app/view/LoadingView.h"

#include "data/GameConst.h"
#include "engine/Pending.h"

DESCRIBE(LoadingView, BaseView)

void LoadingView::OnLoad() {
  BaseView::OnLoad();
  explicitRenderQueue = ConstValue::LoadingSortORder;
}

void LoadingView::Init() {
  isOpaqueFullscreen = false;
}

engine::Routine LoadingView::Show() {
  PENDING("the picture of the loading overlay");
  co_await engine::NextFrame();
}

engine::Routine LoadingView::Hide() {
  co_await engine::NextFrame();
}
