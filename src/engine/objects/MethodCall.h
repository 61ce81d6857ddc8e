#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace engine {

// A call that a template can hold as data: a method of a component by name, with an argument as text.
struct MethodCall {
  static const ClassInfo& Class();

  Ref<Component> target;
  std::string method, argument;

  // False where the target is gone or has no such method.
  bool operator()() const;
  MethodCall Rebound(Identity newTarget) const {
    return {Ref<Component>::FromIdentity(newTarget), method, argument};
  }
  friend bool operator==(const MethodCall&, const MethodCall&) = default;
};

}  // namespace engine
