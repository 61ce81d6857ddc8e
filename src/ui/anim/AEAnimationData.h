#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Math.h"
#include "render2d/shading/BlendMode.h"

enum class AELayerType { COMPOSITION, FOOTAGE };
enum class AEFootageType { SolidSource, FileSource };

struct AEPropertyType {
  static constexpr std::string_view POSITION = "Position", SCALE = "Scale", ROTATION = "Rotation",
                                    OPACITY = "Opacity", ANCHOR_POINT = "Anchor Point";
};

// A layer in one frame. Places are pixels in its parent's space, y downward.
struct AEFrameTemplate {
  void SetPosition(engine::Vector3 v);
  // Clears the flags of the values that are those of the frame before.
  void CompareToFrame(const AEFrameTemplate* previous);

  int32_t index = 0;
  engine::Vector3 scale, pivot;
  float rotation = 0, opacity = 0;          // in degrees, in percent
  engine::Vector3 position, positionOrrin;  // the latter with y upward
  bool IsNothingChnaged = false;
  bool IsScaleChanged = true, IsPivotChnaged = true, IsRotationChanged = true, IsOpcityChanged = true,
       IsPositionChanged = true;
};

struct AECompositionTemplate;

// A picture or a nested composition, with its frames.
struct AELayerTemplate {
  void addFrame(const AEFrameTemplate& frame) { frames.push_back(frame); }
  const AEFrameTemplate* GetFrame(int32_t i) const {
    return i >= 0 && i < totalFrames() ? &frames[size_t(i)] : nullptr;
  }
  int32_t totalFrames() const { return int32_t(frames.size()); }
  int32_t lastFrameIndex() const { return totalFrames() - 1; }
  std::string sourceNoExt() const;
  void setInOutTime(float in, float out, const AECompositionTemplate& composition);
  std::string ToString() const;

  int32_t id = 0;                 // of the composition that it shows
  int32_t index = 0, parent = 0;  // counted from 1; 0: no parent
  int32_t width = 1, height = 1;
  std::string name;
  engine::Color color;
  AELayerType type = AELayerType::COMPOSITION;
  AEFootageType footageType = AEFootageType::FileSource;
  BlendMode blending = BlendMode::Normal, forcedBlending = BlendMode::Normal;
  int32_t inFrame = 0, outFrame = 0;
  float inTime = 0, outTime = 0;
  std::string source;
  std::vector<AEFrameTemplate> frames;
};

struct AECompositionTemplate {
  void addLayer(AELayerTemplate layer) { layers.push_back(std::move(layer)); }
  const AELayerTemplate& GetLayer(int32_t number) const { return layers.at(size_t(number) - 1); }
  std::string ToString() const;

  int32_t id = 0;
  float width = 0, height = 0, duration = 0;
  int32_t totalFrames = 0;
  float frameDuration = 0;
  bool isProcessedIndex = false;  // its layers were numbered anew
  std::vector<AELayerTemplate> layers;
};

// One export of the motion-graphics tool: a composition, and those that its layers show.
struct AEAnimationData {
  void addComposition(AECompositionTemplate nested) { usedComposition.push_back(std::move(nested)); }
  AECompositionTemplate* getCompositionById(int32_t id);  // among the nested ones; null without it
  std::string ToString() const;

  AECompositionTemplate composition;
  std::vector<AECompositionTemplate> usedComposition;
  float duration = 0;
  int32_t totalFrames = 0;
  float frameDuration = 0;
};

struct AEDataParcerWP8 {
  // None where anything in the XML text is missing or unreadable.
  static std::optional<AEAnimationData> ParceAnimationData(std::string_view text);
  static BlendMode ToBlendModeEnum(std::string_view name);
};
