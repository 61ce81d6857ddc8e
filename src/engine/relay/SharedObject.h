#pragma once

#include "engine/scene/Component.h"

namespace engine::Relay {

// Marks an object that was made over the relay. It is complete before the object's first activation.
class SharedObject : public Component {
 public:
  static const ClassInfo& Class();

  bool IsMine() const { return maker == 0; }

  int32_t maker = 0;  // the actor number of another device
};

}  // namespace engine::Relay
