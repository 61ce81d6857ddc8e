#pragma once

#include "engine/widgets/Panel.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/layout/ScreenLayout.h"

// Opens a chapter over the command screen: its number, how many there are, and its name.
class ChapterCutIn {
 public:
  // Of the layout's folder "CUTIN".
  void Build(const ScreenLayout& layout, int panelDepth);
  engine::Routine Play(int32_t chapter, int32_t total, std::string name);
  void Hide() { _cutinPanel->Object()->SetActive(false); }

 private:
  engine::Ref<engine::Panel> _cutinPanel;
  engine::Ref<UIColorLayer> _cutInColorLayer;
  engine::Ref<engine::SpriteWidget> _cutinRound, _cutInTotalRound;
  engine::Vector3 _cutinPos, _cutinToalPos;
  engine::Ref<engine::Label> _name;
};
