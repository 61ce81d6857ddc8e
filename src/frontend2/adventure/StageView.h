#pragma once

#include "frontend2/adventure/AdventurePage.h"

class TabButton;
namespace engine {
class CanvasImage;
class CanvasPicture;
class CanvasScroll;
class CanvasText;
class Template;
}  // namespace engine

// The stage selection: the open stages of one world with a tab for each area, and the card that waits at the
// world's end.
class StageView : public AdventurePage {
 public:
  static const engine::ClassInfo& Class();

  // In place of the other canvas screens, above the current screen of widgets.
  static void Open(int32_t worldID);
  static void Reopen(int32_t worldID);  // in a state of its own, from any screen

  void SetUp(int32_t worldID);
  void Init() override;
  void CreateWorld(int32_t worldID, int32_t areaID);
  void OnClickTab(int32_t worldID, int32_t areaID);

 private:
  void _OnHostEntered() override;
  static void _BackToWorldTop();
  void _ShowReward();

  std::shared_ptr<engine::Template> stageIconPrefab, buttonPrefab;
  engine::Ref<engine::SceneObject> iconParent, butotnParent;
  engine::Ref<engine::CanvasScroll> _scroll;
  engine::Ref<engine::CanvasPicture> _title;
  engine::Ref<engine::CanvasImage> worldClearReward;
  engine::Ref<engine::CanvasText> rewardName;

  std::vector<engine::Ref<TabButton>> _tabs;
  int32_t _worldId = 0;
};
