#pragma once

#include "app/view/ViewTypes.h"
#include "engine/scene/Component.h"
#include "foundation/events/MNotificationController.h"

namespace engine {
class CanvasImage;
class CanvasText;
class SceneObject;
}  // namespace engine

// The strip at the top of every page outside battles: who the player is and what they have, and the buttons
// for presents, notices, the menu and the way back. It follows the profile of whoever is logged in.
class KOVAHeader : public engine::Component, public CV::IMNotificationObserver, public CV::IViewListener {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t presentMaxCount = 200;
  static engine::Ref<KOVAHeader> instance();  // none in a scene without one

  void Init();  // shows it, up to date
  void SetActive(bool flag);
  bool IsShown() const;
  // The back button.
  void Show(bool isshow);
  void Hide() { Show(false); }

  void CoinUpdate();
  void DiamondUpdate();
  void EnergyUpdate();
  void PresentNotification();
  void OnClickMailNotification();

  void OnClickLevel();
  void OnBackButton();
  void OnClickMail();
  void OnClickPresentBox();
  void OnClickMenu();
  void OpenPresentDialog(bool playVoice);
  void PresentAllReceive();

  void OnCreated() override;
  void OnLateUpdate() override;
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;
  void OnViewStateChanged(engine::Ref<BaseView> view, CV::ViewState state) override;

 private:
  using Part = engine::Ref<engine::SceneObject>;
  using Text = engine::Ref<engine::CanvasText>;

  void _Refresh();
  void _ShowExperience(bool shows);  // until another screen comes

  Part presentNotification, mailNotification, expObject, BackButton;
  Text userName, levelText, expText, apText, timeCountText, coinText, diamondText;
  engine::Ref<engine::CanvasImage> _expGauge, _staminaGauge;
  float prevSec = 0;
  bool _isStale = false;  // the profile has changed in this frame
};
