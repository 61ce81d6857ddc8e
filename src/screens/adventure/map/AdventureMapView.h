#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"
#include "screens/adventure/map/MapControls.h"

class Carousel;
class SheepMissionBtn;
namespace engine {
class DragHandle;
}

// All zones as a carousel of large cards. A swipe centres the next one, and a tap enters it. However many
// zones there are, it has five cards: the one that leaves at one end comes back at the other.
class AdventureMapView : public BaseView, public CV::IMNotificationObserver {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  class AdventureItem;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;  // "ZONE_ID": the one to centre
  void OnEnter() override;
  void OnEnterDidFinish() override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(Thing button) override;
  void HandleNotification(CV::MNotificationIndex id, engine::Identity sender,
                          const engine::Value& userInfo) override;

  void RefreshView();      // leaves, and comes back with what is true now
  bool ShowClassChange();  // false if nothing has been checked since the map was opened
  void SetIsAnimation(bool flag);

  // For the tutorial: the centred card, while a flow runs.
  Thing GetNormalBtn() const;
  void DoUnlockAnimation();

 private:
  void _BuildCarousel();
  void _BuildMissionButton();
  engine::Ref<AdventureItem> _Card(int offset) const;
  std::shared_ptr<ZoneInfo> _CentredZone() const;  // null without any

  void _ResetContent(int32_t startId = -1);
  void _SetData(int32_t startId);
  void _ShowMissions();
  void _FillCard(const Thing& card, int index);
  void _OnRelease();
  void _UpdateFocus();
  void _LiftCards(double share);
  engine::Routine _Refresh();

  AdventureLayout _layout;
  MapControls _controls;
  engine::Ref<SheepMissionBtn> _sheepMissionBtn;
  Thing _backdrop, _storyPanel;  // the latter carries the cards
  engine::Ref<Carousel> _carousel;
  std::vector<std::shared_ptr<ZoneInfo>> _zoneList;

  engine::Ref<engine::Tween> _lift;
  engine::Ref<engine::RunningRoutine> _refreshing;
  int32_t _lastCheck = 0;  // of the ranking, when the player came or was told
};
