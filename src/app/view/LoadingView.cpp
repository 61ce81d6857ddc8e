/*
 * Drives the loading picture of LoadingManager, whose canvas does the drawing; this screen only
 * starts and ends it and clears the colour layer first.
 */
#include "app/view/LoadingView.h"

#include "data/game/GameConst.h"
#include "engine/animation/Tween.h"
#include "frontend2/parts/LoadingManager.h"
#include "render2d/screen/ColorLayer.h"

DESCRIBE(LoadingView, BaseView)

void LoadingView::OnLoad() {
  BaseView::OnLoad();
  explicitRenderQueue = ConstValue::LoadingSortORder;
}

void LoadingView::Init() {
  isOpaqueFullscreen = false;
}

engine::Routine LoadingView::Show() {
  ColorLayer::Fade({0, 0, 0, 0}, 0);
  auto picture = LoadingManager::Instance();
  picture->SetLoading(true);
  picture->GetCanvas()->SetAlpha(0);
  engine::Tween::To(picture->GetCanvas(), &engine::CanvasGroup::Alpha, &engine::CanvasGroup::SetAlpha, 1,
                    0.2);
  // The fade is not awaited: callers go on after one frame, while the picture is still growing
  // opaque.
  co_await engine::NextFrame();
}

engine::Routine LoadingView::Hide() {
  // With the picture already off, this ends at once and leaves the colour layer alone.
  if (!LoadingManager::Instance()->GetCanvasActive()) co_return;
  ColorLayer::Fade({0, 0, 0, 0}, 0);
  LoadingManager::Instance()->SetLoading(false);
  co_await engine::NextFrame();
}
