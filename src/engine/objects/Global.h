#pragma once

#include <utility>

namespace engine {

namespace detail {
void NoteGlobal(void* global, void (*reset)(void*));
}

// A value of the whole program: made at its first use and dropped when the engine stops, so that the next
// start in the same process, as in tests, begins afresh. All state outside objects lives in one of these.
template <class T>
class Global {
 public:
  constexpr Global() = default;

  T& operator*() {
    if (!_value) {
      _value = new T();
      detail::NoteGlobal(
          this, [](void* self) { delete std::exchange(static_cast<Global*>(self)->_value, nullptr); });
    }
    return *_value;
  }
  T* operator->() { return &**this; }
  bool Exists() const { return _value != nullptr; }

 private:
  T* _value = nullptr;
};

// Drops all of them, the youngest first.
void ResetGlobals();

}  // namespace engine
