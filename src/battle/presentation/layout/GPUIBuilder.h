#pragma once

#include <memory>
#include <string>

#include "engine/objects/Owner.h"
#include "render2d/text/MFont.h"
#include "ui/layout/PsdUIInfo.h"

class Cam3DControl;
class MText;
class PsdUIInfoGroup;
class TexObj;
namespace engine {
class Shader;
}

// Makes quads and numbers at the places of a layout, which is read for the battle's 2D camera. A layer that
// is missing is reported, and what stands there has no size.
class GPUIBuilder {
 public:
  using Info = std::shared_ptr<PsdUIRectInfo>;
  using ShaderPtr = std::shared_ptr<engine::Shader>;

  explicit GPUIBuilder(const std::string& name);

  Info GetInfo(const std::string& name) const;
  Info GetInfo(int32_t texID) const;  // the layer of the sprite's name

  // As wide as the layer. With a 3D camera it appears at the same place, `zPos` in front of that camera.
  engine::Ref<TexObj> CreateTex(const std::string& name, int32_t texID, const ShaderPtr& shader, float zPos,
                                Cam3DControl* cam3D = nullptr) const;
  engine::Ref<TexObj> CreateTex(int32_t texID, const ShaderPtr& shader, float zPos,
                                Cam3DControl* cam3D = nullptr) const;
  engine::Ref<TexObj> CreateTex(const std::string& name, int32_t texID, float zPos,
                                Cam3DControl* cam3D = nullptr) const;
  engine::Ref<TexObj> CreateTex(int32_t texID, float zPos, Cam3DControl* cam3D = nullptr) const;

  // As high as the layer, times `scale`.
  engine::Ref<MText> CreateTxtWithImageLayer(const std::string& name, MFont::FontType fontType,
                                             int textPoolSize, float zPos, float scale) const;
  // For a text layer, by its alignment.
  engine::Ref<MText> CreateTxtWithFontLayer(const std::string& name, MFont::FontType fontType,
                                            int textPoolSize, float zPos, float scale) const;

 private:
  std::shared_ptr<PsdUIInfoGroup> _infoGroup;
};

// The battle's layouts. Each is read once in a run.
struct GpUiHandler {
  static const GPUIBuilder& uiBuilderBattle();  // the display and the team
  static const GPUIBuilder& uiBuilder();        // further places
  static const GPUIBuilder& uiBuilderWave();
  static const GPUIBuilder& uiBuilderGameOver();
};
