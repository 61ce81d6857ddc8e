/*
 * Describes the fields of MethodCall and makes the call through the target's class; an empty
 * argument is passed as null.
 */
#include "engine/objects/MethodCall.h"

#include "engine/objects/Value.h"

namespace engine {

DESCRIBE(MethodCall, NoBase, {"target", &MethodCall::target}, {"method", &MethodCall::method},
         {"argument", &MethodCall::argument})

bool MethodCall::operator()() const {
  // Get, unlike Reach, gives null for a destroyed target.
  Component* present = target.Get();
  Value text = argument;
  return present && present->GetClass().Call(present, method, argument.empty() ? nullptr : &text);
}

}  // namespace engine
