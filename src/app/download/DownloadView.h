#pragma once

#include <array>

#include "app/resource/AssetBundleListener.h"
#include "app/view/BaseView.h"
#include "engine/animation/Tween.h"
#include "ui/dialog/DialogInfo.h"
#include "ui/layout/PsdUIBuilder.h"

// The empty screen under the one that downloads.
class DownloadMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;
  void OnEnter() override {}
};

// Fetches all bundles that are missing, and shows meanwhile how far that is, and tips to leaf through. Once
// everything is there, it leaves and runs the action of the view option "OnComplete".
class DownloadView : public BaseView, public AssetBundleListener {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnEnter() override;
  void OnLeave() override;
  bool OnBackButtonEvent() override { return true; }

  void AssetBundleLoaded(const std::string&, const std::string&, const BundleAsset&) override {}
  void AssetBundleFailed(const std::string& name, const std::string&) override { _OnBundleEnd(name); }
  void AssetBundleDownloaded(const std::string& name) override { _OnBundleEnd(name); }

 private:
  using Sprite = engine::Ref<engine::SpriteWidget>;
  static constexpr int Pages = 4, LightCount = 4;

  engine::Ref<PsdUIWidget> _Layer(const std::string& name) const;
  Sprite _Sprite(const std::string& layer) const { return _Layer(layer)->uiSprite; }
  engine::Ref<engine::Label> _Label(const std::string& layer) const { return _Layer(layer)->uiLabel; }

  void _SetUpTips();
  void _SetUpPageDots();
  void _ShowPageDot();
  void _ChangePage(bool left);
  static engine::Routine _RunLight(std::array<Sprite, LightCount> lights);
  void _ShowDialog();
  void _OnBundleEnd(const std::string& name);
  void _ShowProgress();
  void _OnDialogClosed();

  PsdUIBuilder::Widgets _widgets;
  engine::Ref<engine::SceneObject> _popUp, _lightStrip;
  std::array<Sprite, LightCount> _lights;
  engine::Ref<engine::RunningRoutine> _runningLight;
  float _lightWay = 0;  // of the strip, from the start to the end

  Sprite _tip, _nextTip;
  engine::Ref<engine::Tween> _slide;
  std::array<Sprite, Pages> _dots;
  Sprite _activeDot;
  int _page = 0;

  DialogInfo::Ptr _dialog;
  int32_t _total = 0;
  engine::Action<> _onDownloadCompleted;
};
