#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"
#include "screens/adventure/map/MapControls.h"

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
  void OnExit() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(Thing button) override;
  void HandleNotification(CV::MNotificationIndex id, engine::Identity sender,
                          const engine::Value& userInfo) override;

  void RefreshView();  // leaves, and comes back with what is true now
  void ShowClassChange();
  void SetIsAnimation(bool flag) { _isAnimating = flag; }

  // For the tutorial: the centred card, while a flow runs.
  Thing GetNormalBtn() const;
  void DoUnlockAnimation();

  void DragStart();
  void Drag();
  void DragEnd();
  void ResetStoryPanel(bool isLeft);
  void ResetItemFocus();

 private:
  static constexpr int CardsAside = 2;  // on each side of the centred one

  void _BuildCarousel();
  void _TakeDragsOn(const Thing& area);
  void _BuildMissionButton();
  const engine::Ref<AdventureItem>& _Card(int offset) const {
    return _storyList[size_t(CardsAside + offset)];
  }
  std::shared_ptr<ZoneInfo> _Zone(int offset) const;

  void _ResetContent(int32_t startId = -1);
  void _SetData(int32_t startId);
  void _ShowMissions();
  void _SetDragging(bool isDragging);
  void _MovePanelTo(double x);
  void _UpdateFocus();
  void _LiftCards(double share);
  engine::Routine _Refresh();

  AdventureLayout _layout;
  MapControls _controls;
  engine::Ref<SheepMissionBtn> _sheepMissionBtn;
  Thing _backdrop, _storyPanel;  // the latter carries the cards
  std::vector<engine::Ref<engine::DragHandle>> _dragList;
  std::array<engine::Ref<AdventureItem>, 2 * CardsAside + 1> _storyList;  // from left to right
  std::vector<std::shared_ptr<ZoneInfo>> _zoneList;

  engine::Vector3 _mapIniPos;
  float _storyPadding = 1;  // from one card to the next
  float _dragAmount = 0;    // in those; positive to the right
  bool _isAnimating = false, _isDragging = false;
  engine::Ref<engine::Tween> _slide, _lift;
  engine::Ref<engine::RunningRoutine> _refreshing;
};
