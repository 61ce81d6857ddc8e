#pragma once

#include "engine/objects/ClassInfo.h"
#include "ui/anim/AEAnimationData.h"

class AEItem;

// One layer of an animation, frame by frame. A value that never changes has no array, only its start value;
// an array repeats its last entry.
struct AnimData {
  static const engine::ClassInfo& Class();

  AnimData() = default;
  // `startIndex` is that of its composition's first layer. −1 stands for no parent override and no whole
  // size.
  AnimData(const AECompositionTemplate& composition, const AELayerTemplate& layer, int32_t index_,
           int32_t startIndex, int32_t parentOverride, float wholeWidth, float wholeHeight);

  static engine::Vector2 FromTopLeftToCenter(engine::Vector2 point, float width, float height) {
    return {point.x - width / 2, height / 2 - point.y};
  }
  int32_t GetFrameNum() const;
  // Fills the vectors, in the space of the item's camera.
  void Init(const AEItem& item, const AEItem* parentItem);

  std::string name;
  std::vector<engine::Vector3> pos, scale, pivot;
  std::vector<float> angle, alpha;
  engine::Vector3 startPos, startScale, startPivot;
  float startAngle = 0, startAlpha = 0, startTime = 0, endTime = 0;
  float timePerFrameInvert = 0;  // frames a second
  int32_t frameNum = 0, parent = -1, index = 0;
  std::vector<float> posX, posY, scaleX, scaleY, pivotX, pivotY;  // in the composition's pixels
  float compositionWidth = 0, compositionHeight = 0;
  float startPosX = 0, startPosY = 0, startScaleX = 0, startScaleY = 0, startPivotX = 0, startPivotY = 0;
  BlendMode blendMode = BlendMode::Normal;
};

// An animation: the layers of its composition, then those of the nested ones.
struct ViewAnimData {
  static const engine::ClassInfo& Class();

  ViewAnimData() = default;
  // Throws a `std::logic_error` for an export that names a composition, parent or frame which it lacks, or
  // whose compositions show each other.
  ViewAnimData(AEAnimationData animation, std::string name_);
  // Numbers the layers by their places, from 0.
  static void SetLayerIndexes(AEAnimationData& animation);

  std::vector<AnimData> data;
  std::string name;
  float duration = 0;
};

// The animations of one layout, as a resource holds them.
struct ViewAnimDatas {
  static const engine::ClassInfo& Class();

  ViewAnimDatas() = default;
  ViewAnimDatas(std::string name_, const std::vector<AEAnimationData>& animations,
                const std::vector<std::string>& names);

  std::vector<ViewAnimData> data;
  std::string name;
};
