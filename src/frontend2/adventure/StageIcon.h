/*
 * Declares the tile that shows a stage and plays it.
 */
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

class FloorInfo;

// One stage of the stage selection.
class StageIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(std::shared_ptr<FloorInfo> stage);
  void OnClickButton();

  // Set by Init and read again at the tap, so it is empty until Init has run.
  std::shared_ptr<FloorInfo> data;

 private:
  engine::Ref<engine::CanvasText> difficultText, apText, titleText, rewardNum;
  engine::Ref<engine::CanvasImage> iconImage, rewardIcon;
  engine::Ref<engine::SceneObject> clearIcon, newIcon, getImage, _storyMark;
};
