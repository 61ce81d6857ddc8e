#pragma once

#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"

class KOVA_BaseVIew;
class SheepMissionBtn;

// The world tab. It opens the canvas screen of the worlds above itself, and has only the sheep of the
// missions.
class WorldMainView : public BaseView, public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnEnter() override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) override {
    _ShowMissions();
  }

  // The story that the tutorial points at; none while no tutorial runs.
  engine::Ref<engine::SceneObject> GetNormalBtn() const;

  engine::Ref<KOVA_BaseVIew> worldTop;

 private:
  void _ShowMissions();

  engine::Ref<SheepMissionBtn> _sheepMissionBtn;
};
