#pragma once

#include <concepts>
#include <cstring>
#include <new>
#include <type_traits>
#include <vector>

#include "engine/objects/Owner.h"

namespace engine {

// Logs the error that is being handled, with where it happened.
void ReportError(Identity owner);

// The one callable type of the game: a method of an owner, or any function with or without an owner. Copies
// are equal, and so are two bindings of the same method to the same owner. Once its owner is gone a call does
// nothing. It may be replaced or destroyed while it runs. `Action<…>` has no result.
template <class Result, class... Args>
class Func {
 public:
  Func() = default;
  Func(std::nullptr_t) {}

  // A method of an owner.
  template <class T, class Method>
    requires std::is_member_function_pointer_v<Method> && std::is_invocable_r_v<Result, Method, T*, Args...>
  Func(T* owner, Method method) {
    static_assert(sizeof(Method) <= sizeof(_storage));
    if (!owner) return;
    _SetOwner(owner);
    _flags = Bound;
    if constexpr (std::is_convertible_v<Method, Result (T::*)(Args...)>) {
      Result (T::*own)(Args...) = method;
      auto ofOwner = static_cast<OwnerMethod>(own);
      std::memcpy(_storage, &ofOwner, sizeof ofOwner);
      _invoke = &_CallOwnerMethod;
    } else {
      std::memcpy(_storage, &method, sizeof(Method));
      _invoke = [](const Func& self, Args... args) -> Result {
        Method bound;
        std::memcpy(&bound, self._storage, sizeof(Method));
        T* object = static_cast<T*>(detail::slots[self._slot].owner);
        return static_cast<Result>((object->*bound)(std::forward<Args>(args)...));
      };
    }
  }
  template <class T, class Method>
    requires std::is_member_function_pointer_v<Method>
  Func(const Ref<T>& owner, Method method) : Func(owner.Get(), method) {
    if (!owner) *this = Func();
  }

  // Any function that ends with an owner.
  template <class F>
    requires(!std::is_member_function_pointer_v<std::decay_t<F>> &&
             std::is_invocable_r_v<Result, F&, Args...>)
  Func(Identity owner, F&& function) : Func(std::forward<F>(function)) {
    _SetOwner(owner);
  }

  // One that has no use for the arguments.
  template <class Plain>
    requires(sizeof...(Args) > 0 && std::is_same_v<Plain, Func<Result>>)
  explicit Func(const Plain& function) {
    if (!function) return;
    _SetOwner(function.GetOwner());
    _TakeBox(new Box<Plain>(function));
    _invoke = [](const Func& self, Args...) -> Result {
      Func<Result> keep = static_cast<Box<Func<Result>>*>(self._Box())->function;
      return keep();
    };
  }

  // Any function. What it refers to has to outlive it: name an owner where it may not.
  template <class F>
    requires(!std::is_same_v<std::decay_t<F>, Func> && !std::is_null_pointer_v<std::decay_t<F>> &&
             std::is_invocable_r_v<Result, std::decay_t<F>&, Args...>)
  Func(F&& function) {
    using Held = std::decay_t<F>;
    if constexpr (std::is_pointer_v<Held>) {
      if (!function) return;
    }
    if constexpr (std::is_trivially_copyable_v<Held> && sizeof(Held) <= sizeof(_storage) &&
                  alignof(Held) <= 8 && std::is_invocable_v<const Held&, Args...>) {
      std::memcpy(_storage, &function, std::is_empty_v<Held> ? 0 : sizeof(Held));
      _invoke = [](const Func& self, Args... args) -> Result {
        // A copy: the function may replace or destroy the action that holds it.
        const Held held = *std::launder(reinterpret_cast<const Held*>(self._storage));
        return static_cast<Result>(held(std::forward<Args>(args)...));
      };
    } else {
      _TakeBox(new Box<Held>(std::forward<F>(function)));
      _invoke = [](const Func& self, Args... args) -> Result {
        auto* held = static_cast<Box<Held>*>(self._Box());
        Func keep = self;  // the function may drop the last other copy of itself
        return static_cast<Result>(held->function(std::forward<Args>(args)...));
      };
    }
  }

  Func(const Func& other) { _Take(other); }
  Func(Func&& other) noexcept {
    _CopyBytes(other);
    other._Clear();
  }
  // What it held goes last: that may hold the new value, or this action itself.
  Func& operator=(Func other) noexcept {
    Func old(std::move(*this));
    _CopyBytes(other);
    other._Clear();
    return *this;
  }
  ~Func() { _Drop(); }

  // Whether there is anything to call.
  explicit operator bool() const { return _invoke && detail::slots[_slot].alive == _generation; }

  Result operator()(Args... args) const {
    if (!*this) return Result();
    if (_invoke == &_CallOwnerMethod) return _CallOwnerMethod(*this, std::forward<Args>(args)...);
    return _invoke(*this, std::forward<Args>(args)...);
  }

  Identity GetOwner() const { return {_slot, _generation}; }

  // The same method bound to another object of the same class; other functions stay as they are.
  Func Rebound(Identity owner) const {
    Func copy = *this;
    if (_flags & Bound) {
      copy._SetOwner(owner);
    } else if (BoxBase* box = _flags & Boxed ? _Box()->Rebound(owner) : nullptr) {
      copy._Drop();
      copy._TakeBox(box);
      copy._SetOwner(owner);
    }
    return copy;
  }

  friend bool operator==(const Func& a, const Func& b) {
    if (a._invoke != b._invoke || a.GetOwner() != b.GetOwner()) return false;
    return std::memcmp(a._storage, b._storage, sizeof _storage) == 0 ||
           (a._flags & Boxed && a._Box()->Equals(*b._Box()));
  }
  friend bool operator==(const Func& a, std::nullptr_t) { return !a; }

 private:
  enum Flags : uint32_t { Plain = 0, Bound = 1, Boxed = 2 };

  struct BoxBase {
    virtual ~BoxBase() = default;
    virtual BoxBase* Rebound(Identity) const { return nullptr; }
    virtual bool Equals(const BoxBase&) const { return false; }
    int users = 1;
  };
  template <class Held>
  struct Box : BoxBase {
    template <class F>
    explicit Box(F&& f) : function(std::forward<F>(f)) {}
    Held function;
  };
  // What can be bound to another object keeps this ability.
  template <class Held>
    requires requires(const Held& held, Identity owner) {
      { held.Rebound(owner) } -> std::same_as<Held>;
      { held == held } -> std::same_as<bool>;
    }
  struct Box<Held> : BoxBase {
    template <class F>
    explicit Box(F&& f) : function(std::forward<F>(f)) {}
    BoxBase* Rebound(Identity owner) const override { return new Box(function.Rebound(owner)); }
    bool Equals(const BoxBase& other) const override {
      return function == static_cast<const Box&>(other).function;
    }
    Held function;
  };

  // Methods with exactly the action's parameters share this way, which saves a call.
  using OwnerMethod = Result (Owner::*)(Args...);
  static Result _CallOwnerMethod(const Func& self, Args... args) {
    OwnerMethod method;
    std::memcpy(&method, self._storage, sizeof method);
    return (detail::slots[self._slot].owner->*method)(std::forward<Args>(args)...);
  }

  void _SetOwner(Identity owner) {
    _slot = owner.slot;
    _generation = owner.generation;
  }
  BoxBase* _Box() const {
    BoxBase* box;
    std::memcpy(&box, _storage, sizeof box);
    return box;
  }
  void _TakeBox(BoxBase* box) {
    _flags = Boxed;
    std::memcpy(_storage, &box, sizeof box);
  }
  void _CopyBytes(const Func& other) { std::memcpy(static_cast<void*>(this), &other, sizeof(Func)); }
  void _Take(const Func& other) {
    _CopyBytes(other);
    if (_flags & Boxed) ++_Box()->users;
  }
  void _Drop() {
    if (_flags & Boxed && --_Box()->users == 0) delete _Box();
  }
  void _Clear() {
    _invoke = nullptr;
    _SetOwner({});
    _flags = Plain;
    std::memset(_storage, 0, sizeof _storage);
  }

  Result (*_invoke)(const Func&, Args...) = nullptr;
  // The owner's identity; none is the empty slot, which counts as alive here.
  uint32_t _slot : 30 = 0;
  uint32_t _flags : 2 = Plain;
  uint32_t _generation = 0;
  alignas(8) unsigned char _storage[16] = {};
};

template <class... Args>
using Action = Func<void, Args...>;

// Actions that are called together, in the order in which they were added. It may change while it runs: a run
// reaches what stood in it when it began, except what has lost its owner since.
template <class... Args>
class ActionList {
 public:
  ActionList() = default;
  ActionList(const ActionList& other) { *this = other; }
  ActionList& operator=(const ActionList& other) {
    if (this != &other) _Own() = other._items ? other._items->actions : std::vector<Action<Args...>>();
    return *this;
  }
  ~ActionList() { _Release(_items); }

  void Add(Action<Args...> action) {
    auto& actions = _Own();
    if (actions.size() == actions.capacity()) std::erase_if(actions, [](const auto& old) { return !old; });
    actions.push_back(std::move(action));
  }
  // One that has no use for the arguments.
  void Add(Action<> action)
    requires(sizeof...(Args) > 0)
  {
    Add(Action<Args...>(std::move(action)));
  }
  // Takes out the last equal entry.
  void Remove(const Action<Args...>& action) {
    if (!_items) return;
    for (size_t i = _items->actions.size(); i-- > 0;)
      if (_items->actions[i] == action) {
        auto& actions = _Own();
        actions.erase(actions.begin() + static_cast<ptrdiff_t>(i));
        return;
      }
  }
  void Remove(const Action<>& action)
    requires(sizeof...(Args) > 0)
  {
    Remove(Action<Args...>(action));
  }
  void Clear() {
    if (_items) _Own().clear();
  }
  // Binds the methods among them to what `map` gives for their owner.
  void Rebind(const Func<Identity, Identity>& map) {
    if (!_items) return;
    for (auto& action : _Own())
      if (Identity owner = action.GetOwner()) action = action.Rebound(map(owner));
  }
  bool Empty() const { return Count() == 0; }
  size_t Count() const {
    size_t count = 0;
    if (_items)
      for (const auto& action : _items->actions) count += bool(action);
    return count;
  }

  // An error in one of them is reported, and the others still run.
  void operator()(Args... args) const {
    if (!_items) return;
    Items* items = _items;
    ++items->users;
    // These don't change while they run, so their end isn't looked up for each.
    const Action<Args...>* action = items->actions.data();
    for (const auto* end = action + items->actions.size(); action != end; ++action) {
      try {
        (*action)(args...);
      } catch (...) {
        ReportError(action->GetOwner());
      }
    }
    _Release(items);
  }

 private:
  // Shared with the runs that are under way: a change during a run goes to a copy.
  struct Items {
    int users = 1;
    std::vector<Action<Args...>> actions;
  };

  static void _Release(Items* items) {
    if (items && --items->users == 0) delete items;
  }
  std::vector<Action<Args...>>& _Own() {
    if (!_items) {
      _items = new Items;
    } else if (_items->users > 1) {
      auto* copy = new Items{1, _items->actions};
      _Release(_items);
      _items = copy;
    }
    return _items->actions;
  }

  Items* _items = nullptr;
};

// An owner as the interface through which it hears of something. It tests as none once it is gone.
template <class Interface>
struct Listener {
  Listener() = default;
  Listener(std::nullptr_t) {}
  template <std::derived_from<Interface> T>
  Listener(T* listener) : owner(listener), hears(listener) {}
  template <std::derived_from<Interface> T>
  Listener(const Ref<T>& listener) : Listener(listener.Get()) {}

  explicit operator bool() const { return owner.Alive(); }
  friend bool operator==(const Listener&, const Listener&) = default;

  Identity owner;
  Interface* hears = nullptr;
};

// Those who want to hear of something. Telling reaches who stood in the list when it began, and skips whoever
// is gone. An error in one of them is reported, and the others still hear.
template <class Interface>
class Listeners {
 public:
  void Add(Listener<Interface> listener) {
    std::erase_if(_all, [](const Listener<Interface>& old) { return !old; });
    _all.push_back(listener);
  }
  void AddOnce(Listener<Interface> listener) {
    if (_Find(listener) == _all.end()) Add(listener);
  }
  // Takes out its first entry.
  void Remove(Listener<Interface> listener) {
    if (auto found = _Find(listener); found != _all.end()) _all.erase(found);
  }
  size_t Count() const {
    size_t count = 0;
    for (const Listener<Interface>& listener : _all) count += bool(listener);
    return count;
  }

  // `listeners.Tell(&IViewListener::OnViewStateChanged, view, state)`
  template <class Method, class... Args>
  void Tell(Method method, const Args&... args) const {
    for (const Listener<Interface>& listener : std::vector(_all)) {
      try {
        if (listener) (listener.hears->*method)(args...);
      } catch (...) {
        ReportError(listener.owner);
      }
    }
  }

 private:
  auto _Find(Listener<Interface> listener) const {
    auto found = _all.begin();
    while (found != _all.end() && *found != listener) ++found;
    return found;
  }

  std::vector<Listener<Interface>> _all;
};

}  // namespace engine
