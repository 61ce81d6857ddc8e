#pragma once

#include "engine/scene/Component.h"

// Shows the layout that the setting "layout" names, with the texts that its file mentions:
//
//   ./play --scene=Layout --layout=UI_B01
class LayoutPreview : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;
};
