#pragma once

#include <array>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "ui/list/SimpleOptionItem.h"

class GrowthSkillView;
class ScreenLayout;
namespace Growth {
class LearningData;
class LearningPassiveSkillItem;
}  // namespace Growth

struct GrowthSkillUnitData {
  std::shared_ptr<Growth::LearningData> learningData;
  std::shared_ptr<Growth::LearningPassiveSkillItem> skill;
  bool newLevel = false;  // it has more levels than when the screen was last opened
};

// A row of the screen for learning: a passive skill, what a level costs, and a button for each level that is
// unlocked. Whatever is held tells what it does.
class GrowthSkillUnit : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr int MostLevels = 5;

  // On the layout's folder, before it is copied.
  void Build(engine::Ref<GrowthSkillView> view, const ScreenLayout& layout);
  void ItemCreate(const engine::Value& data) override { Setup(data.Or<GrowthSkillUnitData>({})); }
  float GetItemHeight() override { return static_cast<float>(skillGo->Target()->Height()); }
  float GetItemOffsetY() override { return 0; }

  void Setup(GrowthSkillUnitData data);
  // Learns up to the level, as far as the exps reach, or goes back to it. The highest learned one is taken
  // back.
  void PressLearn(int level);
  bool IsGolden() const;

  engine::Ref<GrowthSkillView> main;
  GrowthSkillUnitData unitData;
  engine::Ref<engine::Button> skillGo;
  engine::Ref<engine::Label> skillNameLBL, costLBL, DiscountLBL;
  engine::Ref<engine::SpriteWidget> lines;
  std::vector<engine::Ref<engine::Button>> btnOn;
  Thing newGo;
  std::vector<engine::Vector3> btnNormalPos;
  int btnNormalWidth = 0;

 private:
  engine::Ref<engine::Button> _MakeButton(const Thing& sprite);
  void _PlaceButtons(bool isGolden);
  void _UpdateButton();
  void _OnHold(Thing button);
};
