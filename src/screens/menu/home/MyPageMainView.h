#pragma once

#include <memory>
#include <vector>

#include "app/sound/SoundIds.h"
#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"
#include "screens/menu/home/LoginActions.h"
#include "ui/icon/CardFigure.h"

class SheepMissionBtn;
namespace engine {
class Atlas;
}

// The home screen: the player's favourite in its room, the sheep of the missions, and the ways to the world,
// the team and the shop.
class MyPageMainView : public BaseView, public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void Cleanup() override;
  void OnEnter() override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

  void ShowHero();  // the profile's, in place of the one before
  void PlayCharaVoice();
  static CharaVoiceId GreetingAt(int32_t hour);
  // The tutorial's first step, in a dialog that only a choice closes.
  static engine::Ref<engine::SceneObject> AskForFirstHero(const engine::Action<int32_t>& onChosen);

 private:
  using Part = engine::Ref<engine::SceneObject>;

  void _BuildHeroArea();
  void _UpdateSheep();
  engine::Routine _GoOnAsAsked();

  std::shared_ptr<engine::Atlas> _main_atlas;
  engine::Ref<SheepMissionBtn> _sheepMissionBtn;
  Part _spain_root;
  CardFigure _spine;
  LoginActions _loginActions;
  std::vector<CharaVoiceId> _charaVoiceIdList;
};
