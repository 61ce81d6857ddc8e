#pragma once

#include <vector>

#include "app/resource/DownloadListener.h"
#include "engine/math/Ease.h"
#include "engine/scene/Component.h"

// The base of every screen of the canvas front end. `KOVA_Manager` opens them.
class KOVA_BaseVIew : public engine::Component, public IDownloadListener {
 public:
  static const engine::ClassInfo& Class();
  static constexpr float _transitionDuration = 0.5f, _individualTranDuration = 0.3f, _durationInterval = 0.1f;

  void OnDownloadComplete(const std::string& /*url*/,
                          std::shared_ptr<DownloadAssetResult> /*assetResult*/) override {}
  // Once, on its first frame: lets its parts slide in.
  virtual void Init();
  // Closes it: each screen destroys its own object. Also called when that was destroyed otherwise.
  virtual void Exit() {}

  void OnStarted() override { Init(); }
  void OnDestroyed() override { Exit(); }

  std::vector<engine::Ref<engine::SceneObject>> m_MoveObject;  // what slides in
  engine::Ease m_EasyType = engine::Ease::InOutBack;
};
