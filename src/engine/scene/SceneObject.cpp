/*
 * Keeps the tree of objects and what follows from an object's place in it: activity, world
 * transform and components. Each object is owned by exactly one list, chosen by `_Siblings`, while
 * it is part of a tree. Changes of activity run down the tree and call the component hooks before
 * the setter returns. World matrices are worked out on demand: a move only marks the subtree as
 * unknown, and the next reader computes it from the parent.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/objects/Value.h"
#include "engine/scene/SceneWorld.h"

namespace engine {

// Position, rotation and scale are the local ones, and rotation is given as angles in degrees.
// Access goes through the setters, so a change by name has the same effects as one in code.
DESCRIBE(SceneObject, NoBase, {"name", &SceneObject::Name, &SceneObject::SetName},
         {"tag", &SceneObject::Tag, &SceneObject::SetTag},
         {"layer", &SceneObject::Layer, &SceneObject::SetLayer},
         {"active", &SceneObject::Active, &SceneObject::SetActive},
         {"position", &SceneObject::LocalPosition, &SceneObject::SetLocalPosition},
         {"rotation", &SceneObject::LocalAngles, &SceneObject::SetLocalAngles},
         {"scale", &SceneObject::LocalScale, &SceneObject::SetLocalScale})

Ref<SceneObject> SceneObject::Create(std::string name, Ref<SceneObject> parent) {
  // The object begins as not active in the scene; once it is in its list, `_UpdateActive` works
  // out the real state from the parent.
  auto* object = new SceneObject(std::move(name));
  object->_parent = parent.Get();
  object->_Siblings().push_back(object);
  object->_UpdateActive();
  return object;
}

// Deletes the whole subtree without calling hooks and without leaving the parent's list. Both must
// have happened before, as `Destroy` and `FreeDestroyed` see to.
SceneObject::~SceneObject() {
  for (Component* component : _components) {
    Routine::StopAllOf(component);
    delete component;
  }
  for (SceneObject* child : _children) delete child;
}

void SceneObject::SetLayerOfTree(int layer) {
  _layer = layer;
  for (SceneObject* child : _children) child->SetLayerOfTree(layer);
}

void SceneObject::SetActive(bool active) {
  if (_active == active) return;
  _active = active;
  _UpdateActive();
}

// Brings the activity of the whole tree up to date: first every object, then the creation hooks, then the
// others.
void SceneObject::_UpdateActive() {
  ++_treeVersion;
  // Kept for its memory. A hook may switch other objects, whose components then lie behind these.
  static std::vector<Ref<Component>> changed;
  // Where this call's part begins. If an outer call holds entries 0 to 2 and its hook switches an
  // object with two components, the inner call uses 3 and 4 and cuts back to 3, leaving the outer
  // part intact.
  const size_t first = changed.size();
  auto visit = [](SceneObject* object, auto& self) -> void {
    // A root counts as having an active parent, except that of a template: its tree never becomes
    // active, so its components get no creation hook.
    bool above = object->_parent ? object->_parent->_activeInScene : !object->_outside;
    bool active = object->_active && above;
    // Nothing changed here, so nothing below depends on a new value and the walk can stop.
    if (active == object->_activeInScene) return;
    object->_activeInScene = active;
    changed.insert(changed.end(), object->_components.begin(), object->_components.end());
    for (SceneObject* child : object->_children) self(child, self);
  };
  visit(this, visit);
  const size_t end = changed.size();
  // By index, because a nested call may make the vector grow and move. Asking each reference anew
  // skips components that an earlier hook destroyed.
  for (size_t i = first; i < end; ++i)
    if (Component* present = changed[i].Get()) present->_Create();
  for (size_t i = first; i < end; ++i)
    if (Component* present = changed[i].Get()) present->_UpdateRunning();
  changed.resize(first);
}

// --- The tree ---

std::vector<SceneObject*>& SceneObject::_Siblings() const {
  // The answer depends on `_parent`, so an object must be detached before `_parent` changes, or it
  // would be sought in the wrong list.
  if (_parent) return _parent->_children;
  return _outside ? Scene::_World().templates : Scene::_World().roots;
}

void SceneObject::_Detach() {
  ++_treeVersion;
  std::erase(_Siblings(), this);
}

bool SceneObject::IsBelow(Ref<SceneObject> ancestor) const {
  for (const SceneObject* object = this; object; object = object->_parent)
    if (object == ancestor.Reach()) return true;
  return false;
}

void SceneObject::SetParent(Ref<SceneObject> parent, Keep keep) {
  SceneObject* target = parent.Get();
  // The last test refuses a move below itself or a descendant, which would close the tree into a
  // ring.
  if (_gone || target == _parent || (target && target->IsBelow(this))) return;
  // Read while the old parent still applies. Reading also makes the place known, without which
  // `_Moved` below would do nothing.
  Vector3 position = Position(), scale = WorldScale();
  Quaternion rotation = Rotation();
  _Detach();
  _parent = target;
  _Siblings().push_back(this);
  if (keep == Keep::World) {
    Vector3 above = target ? target->WorldScale() : Vector3(1, 1, 1);
    // An axis that the new parent flattens to 0 gets 0 instead of an infinite scale.
    auto divide = [](float a, float b) { return b != 0 ? a / b : 0; };
    // A world scale of 6 under a parent of 2 becomes a local 3. Each axis is divided by itself,
    // without regard to rotation.
    _scale = {divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)};
    _rotation = target ? target->Rotation().Inverse() * rotation : rotation;
    _position = target ? target->LocalPoint(position) : position;
  }
  // Hooks follow from here on, so the place must already be marked as changed.
  _Moved();
  _TellParentChanged();
  _UpdateActive();
}

// Descendants are told as well, since their chain of ancestors has changed too.
void SceneObject::_TellParentChanged() {
  for (Component* component : _components)
    if (component->_created) component->OnParentChanged();
  for (SceneObject* child : _children) child->_TellParentChanged();
}

Ref<SceneObject> SceneObject::Child(int index) const {
  return index >= 0 && index < ChildCount() ? Ref<SceneObject>(_children[static_cast<size_t>(index)])
                                            : nullptr;
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = _Siblings();
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  // A destroyed object has left its list and must not be put back.
  if (_gone) return;
  auto& siblings = _Siblings();
  _Detach();
  // The index counts without the object itself: in A B C D, moving A to 2 leaves B C D and gives B
  // C A D. An index of 9 is cut to 3, the end.
  index = std::clamp(index, 0, static_cast<int>(siblings.size()));
  siblings.insert(siblings.begin() + index, this);
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
  for (SceneObject* child : _children)
    if (child->_name == path) return child;
  size_t slash = path.find('/');
  if (slash == std::string_view::npos) return {};
  // The first child of that name decides. With two children "A" of which only the second has a
  // "B", "A/B" finds none.
  for (SceneObject* child : _children)
    if (child->_name == path.substr(0, slash)) return child->Find(path.substr(slash + 1));
  return {};
}

std::string SceneObject::Path() const {
  return _parent ? _parent->Path() + "/" + _name : _name;
}

void SceneObject::KeepAcrossScenes() {
  _kept = true;
}

// --- The place ---

void SceneObject::_Moved() {
  // An unknown place means that all places below are unknown too, so repeated moves cost one walk.
  // It holds because `_FindPlace` makes the parent's place known before the child's.
  if (!_placeKnown) return;
  _placeKnown = false;
  ++_placeVersion;
  for (SceneObject* child : _children) child->_Moved();
}

void SceneObject::SetLocalPosition(Vector3 position) {
  if (_position == position) return;
  _position = position;
  _Moved();
}

void SceneObject::SetLocalRotation(Quaternion rotation) {
  if (_rotation == rotation) return;
  _rotation = rotation;
  _Moved();
}

void SceneObject::SetLocalScale(Vector3 scale) {
  if (_scale == scale) return;
  _scale = scale;
  _Moved();
}

Vector3 SceneObject::LocalAngles() const {
  return _rotation.Angles();
}
void SceneObject::SetLocalAngles(Vector3 degrees) {
  SetLocalRotation(Quaternion::FromAngles(degrees));
}

// Asks the parent through `ToWorld`, which fills in unknown ancestors up to the root on the way.
void SceneObject::_FindPlace() const {
  _world = Matrix4::Placement(_position, _rotation, _scale);
  if (_parent) _world = _parent->ToWorld() * _world;
  _placeKnown = true;
}

uint32_t SceneObject::PlaceVersion() const {
  // Needed for the count to go on: while the place is unknown, `_Moved` returns early, and a
  // caller who had read 5 would still read 5 after the next move.
  ToWorld();
  return _placeVersion;
}

void SceneObject::SetPosition(Vector3 position) {
  SetLocalPosition(_parent ? _parent->LocalPoint(position) : position);
}

Quaternion SceneObject::Rotation() const {
  return _parent ? _parent->Rotation() * _rotation : _rotation;
}

void SceneObject::SetRotation(Quaternion rotation) {
  SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}

// Multiplies axis by axis and leaves rotations out, unlike the matrix from `ToWorld`.
Vector3 SceneObject::WorldScale() const {
  return _parent ? _parent->WorldScale() * _scale : _scale;
}

// --- Components ---

Component* SceneObject::_Add(const ClassInfo& info, const std::type_info& type) {
  // A class that merely inherits `Class()` brings its base's table. That would make a base object,
  // which `AddComponent<T>` would then cast to the wrong type.
  if (*info.type != type || !info.makeComponent)
    throw std::logic_error("a component class without a table of its own: " + std::string(type.name()));
  if (_gone) throw GoneError();
  Component* component = info.makeComponent();
  // The fields come before `_Create`, which reads the object and sorts by the age.
  component->_object = this;
  component->_class = &info;
  component->_age = ++Scene::_World().age;
  _components.push_back(component);
  ++_treeVersion;
  component->_Create();
  // `OnCreated` may have destroyed the component; it then must not begin to run. The pointer is
  // still good, as deletion waits for `FreeDestroyed`.
  if (!component->_gone) component->_UpdateRunning();
  return component;
}

Ref<Component> SceneObject::AddComponent(const ClassInfo& info) {
  return _Add(info, *info.type);
}

Ref<Component> SceneObject::AddComponent(std::string_view className) {
  const ClassInfo* info = ClassInfo::ByName(className);
  // A known class that cannot make components also gives none here, where the other overload would
  // throw.
  return info && info->makeComponent ? AddComponent(*info) : Ref<Component>();
}

bool SceneObject::Send(std::string_view method, const Value* argument) {
  // A copy, since a called method may add or destroy components. Receiving does not end the loop:
  // the later components are called as well.
  std::vector<Ref<Component>> receivers(_components.begin(), _components.end());
  bool received = false;
  for (const auto& component : receivers)
    if (Component* present = component.Get()) received |= present->GetClass().Call(present, method, argument);
  return received;
}

}  // namespace engine
