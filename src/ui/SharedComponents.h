#pragma once

#include "ui/dialog/DialogButton.h"
#include "ui/layout/PsdUIInfo.h"

namespace CV {

// Buttons that look as those of dialogs, for screens.
struct SharedComponents {
  using Object = engine::Ref<engine::SceneObject>;
  using ButtonType = DialogButton::ButtonType;

  // `label` is a text key. Without a sound of its own, it has that of its type.
  static Object ShareGameObject(Object parent, engine::Vector3 pos, int depth, const std::string& name,
                                ButtonType buttonType, const std::string& label, SfxId sfx = SfxId::Default);
  // In the place of a layer, and as wide as it where that is wanted.
  static Object ShareGameObject(Object parent, const PsdUIRectInfo& info, const std::string& name,
                                ButtonType buttonType, const std::string& label, bool scaleBasedOnWidth,
                                SfxId sfx = SfxId::Default);
};

}  // namespace CV
