#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>

namespace engine {

class Owner;

// Tells one owner from every other, past ones included: it is never used again.
struct Identity {
  uint32_t slot = 0, generation = 0;

  constexpr Identity() = default;
  constexpr Identity(uint32_t slot_, uint32_t generation_) : slot(slot_), generation(generation_) {}
  Identity(const Owner* owner);

  explicit operator bool() const { return slot != 0; }
  bool Alive() const;  // false once its owner was destroyed
  friend constexpr bool operator==(Identity, Identity) = default;
};

namespace detail {
struct Slot {
  Owner* owner;         // until its memory is freed
  uint32_t generation;  // of the present owner
  uint32_t alive;       // the same number until the owner is destroyed, then 0
};
extern Slot* slots;
}  // namespace detail

inline bool Identity::Alive() const {
  return detail::slots[slot].alive == generation && slot != 0;
}

// The base of everything that others refer to by `Ref`, bind in an `Action` or use as a key. A copy is an
// owner of its own. Owners live on the main thread.
class Owner {
 public:
  Owner();
  Owner(const Owner&) : Owner() {}
  Owner& operator=(const Owner&) { return *this; }

  Identity GetIdentity() const { return _identity; }

 protected:
  ~Owner();
  // From now on references test as none and bound actions do nothing, but calls still reach the object.
  void EndIdentity();

 private:
  Identity _identity;
};

inline Identity::Identity(const Owner* owner) {
  *this = owner ? owner->GetIdentity() : Identity();
}

// Thrown by a call through a reference whose object is gone.
class GoneError : public std::logic_error {
 public:
  GoneError() : std::logic_error("a call through an empty reference") {}
};

// A checked reference: it tests as none once its object was destroyed, still reaches it until the frame's
// end, and throws after that.
template <class T>
class Ref {
 public:
  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  Ref(T* object) : _identity(object) {}
  Ref(const std::shared_ptr<T>& object) : _identity(object.get()) {}
  template <class U>
    requires std::convertible_to<U*, T*> && (!std::same_as<U, T>)
  Ref(const Ref<U>& other) : _identity(other.GetIdentity()) {}

  static Ref FromIdentity(Identity identity) {
    Ref ref;
    ref._identity = identity;
    return ref;
  }

  explicit operator bool() const { return _identity.Alive(); }
  T* operator->() const {
    T* object = Reach();
    if (!object) throw GoneError();
    return object;
  }
  T& operator*() const { return *operator->(); }
  // The object while its memory lasts, destroyed or not; else null.
  T* Reach() const {
    const detail::Slot& slot = detail::slots[_identity.slot];
    return slot.generation == _identity.generation ? static_cast<T*>(slot.owner) : nullptr;
  }
  // The object unless it was destroyed.
  T* Get() const {
    return _identity.Alive() ? static_cast<T*>(detail::slots[_identity.slot].owner) : nullptr;
  }
  Identity GetIdentity() const { return _identity; }
  operator Identity() const { return _identity; }

  template <class U>
  Ref<U> As() const {
    T* object = Get();
    return object ? Ref<U>(dynamic_cast<U*>(object)) : Ref<U>();
  }

  friend bool operator==(const Ref& a, const Ref& b) { return a ? a._identity == b._identity : !b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  Identity _identity;
};

}  // namespace engine

template <>
struct std::hash<engine::Identity> {
  size_t operator()(engine::Identity id) const noexcept {
    return std::hash<uint64_t>()(uint64_t{id.generation} << 32 | id.slot);
  }
};

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const noexcept {
    return std::hash<engine::Identity>()(ref.GetIdentity());
  }
};
