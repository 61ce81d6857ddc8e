#pragma once

#include <array>
#include <vector>

#include "app/view/BaseView.h"

namespace engine {
class SpriteWidget;
class Tween;
}  // namespace engine

// The five tabs below the screens. Each runs a state; a screen only says whether it wants them.
class FooterView : public BaseView, public CV::IViewComponent {
 public:
  enum class Tap : int32_t { MyPage, World, Hero, Gacha, Shop, Max };
  using Options = FooterOptions;
  static const engine::ClassInfo& Class();
  static engine::Ref<FooterView> Get();  // none before the first home screen

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void Show(const engine::Value& options, bool animated) override;
  void Hide(const engine::Value& options, bool animated) override;
  void SetVisible(bool visible) { SetActive(visible); }
  bool IsShown() const { return _isShown; }
  Options& GetCurrentStatus() { return _currentStatus; }

  // The highlight. Whether it has moved; no state is run.
  bool SelectTap(Tap tap);
  Tap selectedTap() const { return _viewState; }
  // These light one more without putting the old one out.
  void ResetView(const std::string& viewName);
  void ResetView(int32_t viewNum);
  void SetActiveBadge(const std::vector<Tap>& taps);

  // As a tab does it, but the highlight stays.
  void GotoMyPage() { _ChangeView(Tap::MyPage); }
  void GotoAdventure() { _ChangeView(Tap::World); }
  void GotoGachaPage() { _ChangeView(Tap::Shop); }
  void GotoTeamPage(const std::string& caller);
  void GotoGrowth();

  // Locks spring open over the world's and the heroes' tab.
  void PlayGrowthUnlockAnimation();

  // Screens tell of these, but the tabs show nothing of them.
  void SetGachaNow(bool /*value*/) {}
  void UpdateSoulBadge() {}
  void UpdateShopBadge() {}
  void UpdateGuildBadge(int32_t /*count*/) {}
  void HideReturnButton() {}
  void ShowRetuen_Button() {}

 private:
  using Part = engine::Ref<engine::SceneObject>;
  struct Tab {
    Part button, selected, badge;
    engine::Ref<engine::SpriteWidget> flash;
  };

  Tab& _Tab(Tap tap) { return _tabs.at(static_cast<size_t>(tap)); }
  void _Slide(bool in);
  static bool _FinishEditing();
  void _ChangeView(Tap tap);
  void _Flash(Tap tap);
  engine::Routine _Unlock();

  bool _isShown = false;
  Options _currentStatus{.showButton = false};
  Tap _viewState = Tap::MyPage;
  std::array<Tab, static_cast<size_t>(Tap::Max)> _tabs;
  Part _footerMain;
  engine::Ref<engine::Tween> _slide;
};
