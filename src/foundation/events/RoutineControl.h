#pragma once

#include "engine/scene/Component.h"

// The host for routines of code that is no component itself.
class RoutineControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<RoutineControl> instance();

  void OnCreated() override;
};
