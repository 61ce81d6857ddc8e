#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

// A row of the dialog that offers items against a lack of stamina. Its template is "UseItem".
class UseItemIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Without an action the row doesn't react. The icon needs neither the atlas nor the textures.
  void Init(const std::string& iconName, std::string description, std::string remainNum,
            const std::shared_ptr<engine::Atlas>& atrass, const std::shared_ptr<engine::Texture>& main,
            const std::shared_ptr<engine::Texture>& mask, const engine::Action<>& clickAction);

  engine::Ref<engine::CanvasImage> icon;
  engine::Ref<engine::CanvasText> descriptionText, remainNumText;
  engine::Ref<engine::CanvasButton> button;
};
