/*
 * Shows and hides the loading overlay and tells whether it is showing. The overlay object's own
 * active flag is the only state: calls aren't counted, so one SetLoading(false) ends several
 * SetLoading(true).
 */
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "frontend2/SingletonDontDestory.h"

// The picture of the loading overlay.
class LoadingManager : public SingletonDontDestory<LoadingManager> {
 public:
  static const engine::ClassInfo& Class();

  bool GetCanvasActive() const { return LoadingCanvas->Active(); }
  engine::Ref<engine::CanvasGroup> GetCanvas() const {
    return LoadingCanvas->GetComponent<engine::CanvasGroup>();
  }
  void SetLoading(bool ison) { LoadingCanvas->SetActive(ison); }

  void OnCreated() override;

  engine::Ref<engine::SceneObject> LoadingCanvas;
};
