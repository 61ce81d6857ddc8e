#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/PsdUIBuilder.h"

class FloorInfo;
struct CharaStoryListData;

// The bar above a raising run and above stories. In a run it tells chapter, round and the hero's strength;
// over another story it names that or its stage, and offers to skip. There is one, in the frame around the
// screens.
class GrowthHeaderView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  // Each screen that shows it counts itself in and out, and chooses one of the two modes.
  void OnGrowthViewEnter();
  void OnGrowthViewExit();
  void SetGrowthInfo();
  void SetDramaInfo();
  void SetSettingButton(bool show) { _settingBtn->Object()->SetActive(show); }
  void EnableBtn(bool enabled);

  void SetRound(int32_t chapter, int32_t round, int32_t maxRound);
  void SetStrengthBar(int32_t current, int32_t maximum, bool animated);
  void UpdateEngery();
  void PlayChangeRound();

 private:
  using Label = engine::Ref<engine::Label>;

  void _ColorStrength(int32_t current, int32_t maximum);
  void _ShowFloor(const std::shared_ptr<FloorInfo>& floor);
  void _ShowCharacterStory(const CharaStoryListData& stories);
  void _ShowMenu();

  Label _chapterTxt, _storyTxt, _chapterLabel1, _chapterLabel2, _chapterLabelTurn, _strengthTxt,
      _strengthLabel;
  engine::Ref<engine::SpriteWidget> _strengthBar;
  engine::Ref<engine::SceneObject> _strengthGroup;
  engine::Ref<engine::Button> _settingBtn, _skipBtn;
  engine::Ref<engine::Tween> _filling;
  int _viewCount = 0;
  bool is_drama_mode = false;
};
