#pragma once

#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"
#include "ui/layout/ScreenLayout.h"

class Carousel;
class SheepMissionBtn;

// Where a raising run begins: the open stories as books on a carousel, or the one book of a suspended run.
// The option "TARGET" names the story that stands in the middle.
class BredStoryView : public BaseView, public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();
  class StoryItem;
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr int32_t hardCodeId = -1;  // a story with this id looks like the first

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;
  void HandleNotification(CV::MNotificationIndex id, engine::Identity sender,
                          const engine::Value& userInfo) override;
  void OnUpdate() override;

  const PsdUIInfoGroup& GetSchoolUIInfo();  // where the stories' pictures lie

  bool isProgressExist = false;

 private:
  void _BuildCarousel();
  void _BuildPageDots();
  engine::Ref<StoryItem> _Item(int offset) const;

  void _SetupStories(const CV::ViewOptions& options);
  void _FillItem(const Thing& item, int index);
  void _PlaceDots();
  void _ShowCentredStory();
  void _ShowProfile();
  void _ShowTickets();
  void _UpdateItems();

  void _Continue();
  void _AskToGiveUp();
  engine::Routine GiveUpGrowth();

  ScreenLayout _layout;
  std::shared_ptr<PsdUIInfoGroup> _infoGroupSchool;
  engine::Ref<Carousel> _carousel;
  Thing _pageGroup;
  std::vector<Thing> _dotList;
  engine::Ref<SheepMissionBtn> _sheepMissionBtn;
  std::vector<int32_t> _storyIds;  // the open ones
  float _prevSec = 0;
};
