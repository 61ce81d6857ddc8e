#pragma once

#include <vector>

#include "app/resource/DownloadListener.h"
#include "app/view/BaseView.h"
#include "engine/widgets/PictureWidget.h"
#include "ui/layout/PsdUIBuilder.h"

// The banners of the home screen, one at a time. Arrows, dots and swipes turn them, and they turn by
// themselves.
class BottomBannerView : public BaseView, public IDownloadListener, public CV::IViewComponent {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnUpdate() override;

  void Show(const engine::Value& options, bool animated) override;
  void Hide(const engine::Value& options, bool animated) override;

 private:
  // A place for a picture that slides in and out.
  struct Page {
    engine::Ref<engine::SceneObject> object;
    engine::Ref<engine::PictureWidget> picture;
  };

  engine::Ref<PsdUIWidget> _Layer(const char* name) const;
  void _SetUpPages();
  void _SetUpArrows();
  void _SetUpDots();
  void _PlaceDots();

  int _Count() const { return static_cast<int>(_pictures.size()); }
  void OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> result) override;
  void _TurnTo(int index, bool toTheLeft, bool hasSound);
  void _OnTurned();
  static constexpr float FadeSeconds = 0.5f;
  void _TransitionIn(float duration = FadeSeconds, float delay = 0) { _Fade(0, 1, duration, delay); }
  void _TransitionOut(float duration = FadeSeconds, float delay = 0) { _Fade(1, 0, duration, delay); }
  void _Fade(float from, float to, float duration, float delay);
  engine::Routine _Leave();

  PsdUIBuilder::Widgets _widgets;
  engine::Ref<engine::SceneObject> _strip, _pageGroup;
  Page _page, _extraPage;  // shown, and the one that comes next
  float _pagePadding = 0;
  std::vector<engine::Ref<engine::SceneObject>> _dots;
  engine::Ref<engine::SceneObject> _currentDot;

  std::vector<std::string> _urls;
  std::vector<std::shared_ptr<engine::Texture>> _pictures;  // null until they are here
  int _index = 0;
  bool _isShown = false, _isNewCreated = true, _isTurning = false;
  engine::Ref<engine::RunningRoutine> _leaving;
  float _sinceLastTurn = 0;
};

// Lets a text run from right to left, for ever.
class ScrollingMessage : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  float speed = 5;         // seconds for a screen's width
  float stayDuration = 5;  // seconds

  void Pause();
  void Play();
  void OnStarted() override { _Run(); }

 private:
  void _Run();
  engine::Ref<engine::Tween> _scrolling;
};
