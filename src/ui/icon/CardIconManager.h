#pragma once

#include <array>
#include <vector>

#include "app/ApplicationControl.h"
#include "ui/icon/CardIcon.h"
#include "ui/icon/IconPool.h"

// Lends card icons, holds their atlases, and lets the texts of all of them fade in step.
class CardIconManager : public LogicComponent<CardIconManager> {
 public:
  using Icons = std::vector<engine::Ref<CardIcon>>;
  static const engine::ClassInfo& Class();
  static constexpr const char* maxLevelHalfColor = "00ff00";
  static constexpr const char* maxLevelFullColor = "ffff00";

  void Init();
  // It stays hidden until it gets another parent.
  engine::Ref<CardIcon> Get();
  void Return(engine::Ref<CardIcon> icon);

  // The first atlas has frames, badges and marks; portraits are in the others.
  FoundPortrait GetUIAtlasWithImageId(int32_t imageId, bool isGrey, Game::Element e);
  const std::shared_ptr<engine::Atlas>& GetUIAltas(int index, bool isGrey);
  int GetUIAtlasCount() const { return AtlasCount; }
  void LoadAtlas();
  void UnloadAtlas();

  // A screen calls it in every late update. The status text blinks; during an event, level and bonus take
  // turns.
  void SwitchTextAnimation(const Icons& iconList);
  void SwitchTextAnimationOff(const Icons& iconList);
  void SwitchTextAnimationOnPanel(const Icons& iconList, const engine::Ref<engine::Panel>& panel);
  void SetHavingEvent(bool isHavingEvent) { _isHavingEvent = isHavingEvent; }
  void ResetModPast() {}  // the turns follow the clock alone

  // Switches of the debug pages, for the icons that were animated last.
  void TestingFading() { testingFadingOn = !testingFadingOn; }
  void TestingLBLEffectChange();
  void TestingLBLOnOff();
  void TestingSprOnOff() { testingSprActive = !testingSprActive; }
  Icons testingIconList;
  bool testingFadingOn = true, testingLblActive = true, testingSprActive = true;
  engine::TextStyle::Effect testingLbleffect = engine::TextStyle::Effect::Outline8;

 private:
  static constexpr int AtlasCount = 2;

  bool _IsStepDue() const;
  void _BeginStep(const Icons& iconList);

  IconPool<CardIcon> _cardIconPool;
  std::array<std::shared_ptr<engine::Atlas>, AtlasCount> _iconAtlasList, _iconGreyAtlasList;
  bool _isAtlasExists = false, _isHavingEvent = false;
  double _updateTime = 0;
};
