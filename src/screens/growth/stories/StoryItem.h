#pragma once

#include "screens/growth/stories/BredStoryView.h"

namespace Growth {
class GrowthStoryInfo;
}

// A book of the carousel: an open story with what it costs, or the suspended run.
class BredStoryView::StoryItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  using Story = std::shared_ptr<Growth::GrowthStoryInfo>;
  static constexpr int DialogFontSize = 24;

  // On the layout's folder, before it is copied. It grows and shrinks around `middle`.
  void Build(engine::Ref<BredStoryView> view, const ScreenLayout& layout, engine::Vector3 middle,
             float sizeAside);
  void SetUp(Story story);  // null for the suspended run
  const Story& story() const { return _info; }
  void UpdateTimer();  // cost and difficulty
  void UpdateItem();   // depth, size and light, from its place
  void ClearFades();   // what the screen's way out has left

  void OnClick();
  void BonusOnClick();
  void Press();  // sounds, and calms the frame

  engine::Ref<BredStoryView> mainView;
  engine::Ref<engine::Label> ticketLbL, diffLbl, chapterLbl;
  engine::Ref<engine::SpriteWidget> img, title, baseSpr, schoolLock;
  Thing infoPanel, infoPanel2;  // of a story, and of the run
  engine::Ref<engine::Widget> infoPanelWidget;
  engine::Ref<engine::Button> bonusBtn;
  std::shared_ptr<engine::Atlas> normalAtlas, movingAtlas;  // of the frame
  float sizeRatio = 1;                                      // half a world unit from the middle
  engine::Vector3 origin;  // the point of the layout on which its object stands

 private:
  void _MakeMovingAtlas();
  void _ChangeStoryIcon(int32_t storyId);
  float _Distance() const;  // from the screen's middle, in world units

  Story _info;
};
