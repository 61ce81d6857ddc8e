#pragma once

#include "app/resource/DownloadListener.h"
#include "app/view/BaseView.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/widgets/PictureWidget.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/layout/PsdUIBuilder.h"

// The title screen. A tap leads through the login, for a new player with terms and the choice of an account,
// and the downloads to the home state.
class LandingView : public BaseView, public IDownloadListener, public IUserAccountListener {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnLeave() override;
  void Cleanup() override;
  void OnEnter() override;
  engine::Routine OnTransitionIn() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void OnUserBindDeviceCompleted(bool isExist, const Server::Json::BindJson& reply) override;
  void OnUserLoginCompleted() override;

 private:
  // Building.
  engine::Ref<PsdUIWidget> _Layer(const char* name) const;
  void _SetUpCharacter();
  void _SetUpNotice();
  void _SetUpBanner();
  void _SetUpLabels();

  // The character's idling and the ways in.
  void _PlayIdle();
  void _ShowCharacter();
  engine::Routine _ShortIntro();
  engine::Routine _FullIntro();
  void _FinishIntro();
  void _Fade(const char* layer, float from, float to, float seconds);

  // From the tap to the home state.
  void _OnPressed(engine::Ref<engine::SceneObject>);
  bool _WaitsForPlayer() const;
  engine::Routine _AskForTapAgain();
  void _LoginFlow();
  void _Login();
  void _ShowTermsofServicePopup();
  void _ShowExistingAccount();
  void _ShowLoginView();
  void _ShowRestoreDialog();
  void _Restore();
  void _DownloadBundleFlow(engine::Action<> next);
  void _ToNextState();
  void _OpenSuportMenu();

  void _GetBanner();
  void OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> result) override;

  PsdUIBuilder::Widgets _widgets;
  engine::Ref<engine::SceneObject> _notice;
  engine::Ref<engine::SkeletonAnimation> _character;
  engine::Ref<engine::PictureWidget> _ad;
  engine::Vector3 _adPlace;  // where the banner comes to rest
  engine::Ref<UIColorLayer> _colorLayer;
  std::shared_ptr<ServerConfig::BannerData> _banner;
  int _idlesLeft = 0;  // until the special one
  bool _hasProfile = false;
  bool _checkingGuestAccount = false;
};
