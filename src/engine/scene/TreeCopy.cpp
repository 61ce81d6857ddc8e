/*
 * Copies an object with all that lies below it and puts the copy under a parent or among the
 * roots. TreeCopy's constructor does the copying. It notes each original's counterpart in a table
 * that all copies share, and its destructor clears the entries it used. SceneObject::Copy then
 * names the copy, places it and only at the end updates whether it is active.
 */
#include "engine/objects/Global.h"
#include "engine/objects/Value.h"
#include "engine/scene/SceneWorld.h"

namespace engine {

// Copies an object tree: first every object and component is made and noted, then the fields are copied, so
// that each reference into the original finds its counterpart.
class TreeCopy {
 public:
  explicit TreeCopy(const SceneObject& original) : _root(_Make(original, nullptr)) {
    for (auto& [from, to] : _components) _CopyFields(*from, *to);
  }
  ~TreeCopy() {
    // Only the noted entries are cleared, not the whole table. One left behind would send
    // references of a later copy to this one.
    for (Identity original : _noted) (*_copies)[original.slot] = {};
  }
  SceneObject* Root() const { return _root; }

 private:
  // Makes the object, then its components, then its children, so _components lists a parent's
  // components before those of its children.
  SceneObject* _Make(const SceneObject& original, SceneObject* parent) {
    auto* copy = new SceneObject(original._name);
    copy->_tag = original._tag;
    copy->_layer = original._layer;
    copy->_active = original._active;
    copy->_position = original._position;
    copy->_rotation = original._rotation;
    copy->_scale = original._scale;
    copy->_parent = parent;
    if (parent) parent->_children.push_back(copy);
    _Note(&original, copy);
    copy->_components.reserve(original._components.size());
    for (const Component* component : original._components) {
      Component* made = component->_class->makeComponent();
      made->_object = copy;
      made->_class = component->_class;
      made->_enabled = component->_enabled;
      copy->_components.push_back(made);
      _Note(component, made);
      _components.emplace_back(component, made);
    }
    copy->_children.reserve(original._children.size());
    for (const SceneObject* child : original._children) _Make(*child, copy);
    return copy;
  }

  void _Note(Identity original, Identity copy) {
    // Grows with room to spare: slot 5000 makes the table 6024 long.
    if (_copies->size() <= original.slot) _copies->resize(original.slot + 1024);
    (*_copies)[original.slot] = copy;
    _noted.push_back(original);
  }
  // What lies outside the copied tree has no entry and is kept, so the copy refers to the same
  // thing as the original. A dead reference is kept too, since its slot may have passed to
  // something else.
  Identity _Counterpart(Identity original) const {
    if (!original.Alive() || original.slot >= _copies->size()) return original;
    Identity copy = (*_copies)[original.slot];
    return copy ? copy : original;
  }

  void _CopyFields(const Component& from, Component& to) {
    // Ages rise in the order of _components. Updates sorts by age, so copied components are called
    // in that order.
    to._age = ++Scene::_World().age;
    const auto& members = from._class->members;
    // Starts after the members of Component itself, which head the list; _Make has set what the
    // copy needs of them.
    for (size_t i = Component::Class().members.size(); i < members.size(); ++i) {
      const Member& member = members[i];
      if (member.isMethod || !member.type->assign) continue;
      // A field that lies in memory and can't refer to anything is written straight from the
      // original. Others go through a value of their own, so that redirecting changes that and not
      // the original.
      const void* direct = member.Direct(const_cast<Component*>(&from));
      if (direct && !MayRefer(*member.type)) {
        member.Write(&to, direct);
        continue;
      }
      Value value = Value::Of(*member.type);
      member.Read(&from, value.Data());
      _Redirect(*member.type, value.Data());
      member.Write(&to, value.Data());
    }
  }

  // Points every reference inside a value to its counterpart.
  void _Redirect(const Type& type, void* value) {
    switch (type.kind) {
      case Type::Reference: {
        Identity* reference = static_cast<Identity*>(value);
        *reference = _Counterpart(*reference);
        break;
      }
      case Type::Callable:
        type.rebind(value, [this](Identity owner) { return _Counterpart(owner); });
        break;
      case Type::List:
      case Type::Optional:
        // A list of numbers, say, is left without a walk through its elements.
        if (!MayRefer(*type.element)) break;
        for (size_t i = 0, count = type.count(value); i < count; ++i)
          _Redirect(*type.element, type.at(value, i));
        break;
      case Type::Table:
        // Only the elements are redirected; the keys stay as they are.
        type.each(value, [this, &type](const void*, const void* element) {
          _Redirect(*type.element, const_cast<void*>(element));
        });
        break;
      case Type::Record:
        for (const Member& member : type.record().members)
          if (!member.isMethod && member.Direct(value)) _Redirect(*member.type, member.Direct(value));
        break;
      // The type is known only from the value held, and an empty one has nothing to redirect.
      case Type::Any: {
        auto& any = *static_cast<Value*>(value);
        if (any) _Redirect(*any.GetType(), any.Data());
        break;
      }
      default:
        break;
    }
  }

  static inline Global<std::vector<Identity>> _copies;  // by the original's slot, while a copy is under way
  std::vector<Identity> _noted;
  std::vector<std::pair<const Component*, Component*>> _components;
  // Has to stay the last member: its initializer runs _Make, which fills _noted and _components,
  // and members are built in the order they are declared.
  SceneObject* _root;
};

Ref<SceneObject> SceneObject::Copy(Ref<SceneObject> parent, Keep keep) const {
  // The TreeCopy ends with this statement, so the shared table is clear again before the steps
  // below run.
  SceneObject* copy = TreeCopy(*this).Root();
  copy->_name += "(Clone)";
  SceneObject* target = parent.Get();
  if (keep == Keep::World) {
    copy->_position = Position();
    copy->_rotation = Rotation();
    copy->_scale = WorldScale();
  }
  if (keep == Keep::World || !target) {
    // SetParent moves an object from one place to another, so the copy, still without a parent,
    // first joins its siblings there. Otherwise linking it to the target is enough, as its local
    // position, rotation and scale are already right.
    copy->_Siblings().push_back(copy);
    copy->SetParent(parent, keep);
  } else {
    copy->_parent = target;
    target->_children.push_back(copy);
  }
  copy->_UpdateActive();
  return copy;
}

}  // namespace engine
