#pragma once

#include "engine/objects/Global.h"

// The base of services that are plain objects: `class SystemControl : public Singleton<SystemControl>`. The
// instance is made at the first `GetInstance`, stored, and only then initialised by its `Init`, if it has
// one, so that `Init` may call `GetInstance` again. It ends with the program. Services that need engine
// callbacks are logic components instead, see app/ApplicationControl.h.
template <class T>
class Singleton {
 public:
  static T* GetInstance() {
    bool first = !_instance.Exists();
    T* instance = &*_instance;
    if constexpr (requires { instance->Init(); }) {
      if (first) instance->Init();
    }
    return instance;
  }

 protected:
  Singleton() = default;
  ~Singleton() = default;

 private:
  static inline engine::Global<T> _instance;
};
