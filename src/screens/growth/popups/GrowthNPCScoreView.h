#pragma once

#include <array>
#include <memory>

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

class CardIcon;
class GrowthNPC;
class GrowthNPCScoreView;

// A rival's row: how fond they are of the hero, and what they give once that is complete.
class GrowthNPCScoreViewUnit : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  using Sprite = engine::Ref<engine::SpriteWidget>;

  void ShowNPCScore(const GrowthNPC& npc);
  void ReturnCardIcon();

  engine::Ref<GrowthNPCScoreView> view;
  engine::Ref<engine::Label> nameLBL, gainLBL, posScoreLBL;
  Sprite maxSpr, posSpr, barSpr, trackSpr, bgSpr;
  engine::Ref<engine::SceneObject> posT;  // the marker, which slides along the bar
  engine::Vector3 iconPos;

 private:
  void _ShowGain(const GrowthNPC& npc);

  engine::Ref<CardIcon> icon;
};

// The first six rivals of a raising run.
class GrowthNPCScoreView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void Cleanup() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;

  std::array<std::shared_ptr<engine::Atlas>, 3> barEffects;  // by the band of the score

 private:
  void _BuildRows(const ScreenLayout& layout);

  engine::Ref<engine::SceneObject> _popup;
  std::array<engine::Ref<GrowthNPCScoreViewUnit>, 6> _npcUnitList;
};
