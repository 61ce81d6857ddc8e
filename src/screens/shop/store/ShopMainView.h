#pragma once

#include "app/sound/SoundIds.h"
#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

class HelperView;
class KOVA_BaseVIew;

// The shop's hub: a counter with stamina, tickets and the way to the machines, and the guide behind it. At
// every showing the canvas screen `ShopTop` lies over its buttons.
class ShopMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnLateUpdate() override;
  void OnLeave() override;
  void Cleanup() override;
  bool OnBackButtonEvent() override;  // from the counter behind `ShopTop` to that one
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _ShowHub();
  void _ShowButtons(bool areShown);
  void _ShowGuide();
  static void _ShowPurchaseAPPopup();
  static void _ShowPurchaseTPPopup();
  static void _ShowExtendInventoryPopup();

  ScreenLayout _layout;
  engine::Ref<HelperView> _helperView;
  engine::Ref<KOVA_BaseVIew> _shopTop;
  bool _showsHub = false;     // `ShopTop` has made way for it
  bool _isLeaveState = true;  // the next showing has a new greeting
  VoiceOver _helperVo{};
};
