/*
 * Drives components from creation to deletion and answers questions about the whole scene. A
 * component enters the world's list when its object first becomes active, waits in `starts` once
 * it runs, and joins the two update lists in `RunStarts`. Destroying has two phases: `Destroy`
 * marks and detaches at once without calling a hook, and `FreeDestroyed` later runs the last hooks
 * and deletes. Between the two, raw pointers stay valid, which the update passes rely on.
 */
#include "engine/scene/Scene.h"

#include <map>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/scene/SceneWorld.h"
#include "engine/scene/Template.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {
// Keeps an exception from one component's hook from reaching the loop that called it, so the
// components after it still get their turn.
template <class Call>
void Guarded(const Component* component, Call call) {
  try {
    call();
  } catch (...) {
    ReportError(component->GetIdentity());
  }
}
}  // namespace

Scene::World& Scene::_World() {
  static Global<World> world;
  return *world;
}

const std::vector<SceneObject*>& Scene::Roots() {
  return _World().roots;
}
const std::vector<Component*>& Scene::_Components() {
  return _World().components;
}

// --- Components ---

const ClassInfo& Component::Class() {
  static const ClassInfo info = engine::Describe<Component, NoBase>(
      "Component", {{"enabled", &Component::Enabled, &Component::SetEnabled}});
  return info;
}

Component::~Component() = default;

// Being called at all shows that the class has no update of its own: the cleared flag makes
// `RunUpdates` drop the component after this first call. An override must therefore not call this
// one.
void Component::OnUpdate() {
  _updates = false;
}
void Component::OnLateUpdate() {
  _lateUpdates = false;
}

// `OnSwitched` comes after `OnEnabled` or `OnDisabled`, and also when the object is inactive and
// neither of them ran.
void Component::SetEnabled(bool enabled) {
  if (_enabled == enabled) return;
  _enabled = enabled;
  ++SceneObject::_treeVersion;
  if (_object.Reach()) _UpdateRunning();
  if (_created) Guarded(this, [this] { OnSwitched(); });
}

// Happens once, when the object is first active in the scene. The list stays sorted by `_age`, not
// by time of creation: with ages 1, 2 and 5 listed, a component of age 3 that wakes late goes
// between 2 and 5.
void Component::_Create() {
  if (_created || _gone || !_object->ActiveInScene()) return;
  _created = true;
  Scene::World& world = Scene::_World();
  world.components.insert(std::upper_bound(world.components.begin(), world.components.end(), this,
                                           [](auto* a, auto* b) { return a->_age < b->_age; }),
                          this);
  Guarded(this, [this] { OnCreated(); });
}

// Compares the wanted state with the last one, so repeated calls run no hook twice. `_running`
// changes before the hook, which may itself switch the component again. One switched off and on
// before its start is queued twice; `RunStarts` skips the second entry.
void Component::_UpdateRunning() {
  bool running = _created && _enabled && !_gone && _object->ActiveInScene();
  if (running == _running) return;
  _running = running;
  if (running) {
    if (!_started) Scene::_World().starts.push_back(this);
    Guarded(this, [this] { OnEnabled(); });
  } else {
    Guarded(this, [this] { OnDisabled(); });
  }
}

// --- Finding ---

Ref<SceneObject> Scene::Find(std::string_view path) {
  auto visit = [path](const std::vector<SceneObject*>& objects, auto& self) -> Ref<SceneObject> {
    for (SceneObject* object : objects) {
      // Leaves out the whole subtree, not just this object.
      if (!object->_active) continue;
      std::string_view name = object->_name;
      if (name == path) return object;
      // For "Ship/Gun" the object "Ship" matches because path[4] is '/', and "Gun" is sought below
      // it; an object "Shi" fails at path[3]. `SceneObject::Find` also returns inactive objects,
      // hence the second test.
      if (path.starts_with(name) && path.size() > name.size() && path[name.size()] == '/')
        if (auto found = object->Find(path.substr(name.size() + 1)); found && found->ActiveInScene())
          return found;
      // The full path is tried again from each active descendant, so it may begin at any depth,
      // not only at a root.
      if (auto found = self(object->_children, self)) return found;
    }
    return {};
  };
  return visit(Roots(), visit);
}

// Searches only components that have been created; one whose object was never active yields the
// empty string.
std::string Scene::Describe(Identity owner) {
  for (const Component* component : _Components())
    if (component->GetIdentity() == owner)
      return component->_object->Path() + " (" + std::string(component->_class->name) + ")";
  return "";
}

std::vector<Scene::Census> Scene::CountObjects() {
  std::map<std::string_view, Census> census;
  size_t objects = 0;
  auto visit = [&](const std::vector<SceneObject*>& tree, auto& self) -> void {
    for (const SceneObject* object : tree) {
      ++objects;
      for (const Component* component : object->_components) {
        Census& entry = census[component->_class->name];
        ++entry.count;
        entry.bytes += component->_class->size;
      }
      self(object->_children, self);
    }
  };
  visit(Roots(), visit);
  // The sizes are those of the objects themselves, without the memory that their strings and
  // vectors hold.
  std::vector<Census> result{{"SceneObject", objects, objects * sizeof(SceneObject)}};
  for (auto& [name, entry] : census) result.push_back({name, entry.count, entry.bytes});
  return result;
}

// --- The application's states ---

template <class Hook>
void Scene::_TellAll(Hook hook) {
  // Hooks may create or destroy components, so the pass runs over a copy of references. Those
  // created meanwhile are not told; those that are not running are.
  std::vector<Ref<Component>> all(_Components().begin(), _Components().end());
  for (const auto& component : all)
    if (Component* present = component.Get()) Guarded(present, [&] { hook(present); });
}

void Scene::SetPaused(bool paused) {
  _TellAll([paused](Component* component) { component->OnPaused(paused); });
}
void Scene::SetFocused(bool focused) {
  _TellAll([focused](Component* component) { component->OnFocused(focused); });
}
void Scene::Quit() {
  _TellAll([](Component* component) { component->OnQuit(); });
}

void Scene::_DestroyOldScene() {
  std::vector<SceneObject*> kept;
  auto visit = [&kept](SceneObject* object, auto& self) -> void {
    // Stops at the topmost kept object, whose subtree stays with it. Reparenting waits until the
    // walk is over, because it changes the very lists being walked.
    if (object->_kept) return kept.push_back(object);
    for (SceneObject* child : object->_children) self(child, self);
  };
  for (SceneObject* root : Roots()) visit(root, visit);
  // Must come before the roots are destroyed, since that marks everything below them as gone.
  for (SceneObject* object : kept) object->SetParent(nullptr);
  // A copy, because `Destroy` removes each object from the world's own list.
  std::vector<SceneObject*> roots = Roots();
  for (SceneObject* root : roots)
    if (!root->_kept) Destroy(Ref<SceneObject>(root));
}

// The old scene goes first, so after an unknown name only the kept objects remain.
void Scene::Change(std::string_view templateName) {
  _DestroyOldScene();
  auto scene = Resources::Load<Template>(std::string(templateName));
  if (!scene) return Log::Error("there is no scene \"" + std::string(templateName) + "\"");
  Ref<SceneObject> root = scene->Make();
  // A root with components is part of the scene and stays. Otherwise it is a mere container: each
  // pass moves out child 0 until none is left, and the container goes.
  if (!root->Components().empty()) return;
  while (root->ChildCount() > 0) root->Child(0)->SetParent({});
  Destroy(root);
}

// Takes kept objects too and frees the memory before it returns, so it must not be called from a
// component's hook: that component would be deleted while its method runs.
void Scene::Clear() {
  std::vector<SceneObject*> roots = Roots();
  for (SceneObject* root : roots) Destroy(Ref<SceneObject>(root));
  FreeDestroyed();
}

// --- The frame ---

void Scene::RunStarts() {
  auto& starts = _World().starts;
  // Starting one may make others, which start in the same pass.
  for (size_t i = 0; i < starts.size(); ++i) {
    Component* component = starts[i].Get();
    // One that was switched off before its start is dropped here; `_UpdateRunning` queues it again
    // when it next runs.
    if (!component || component->_started || !component->_running) continue;
    component->_started = true;
    _World().updates.joining.push_back(component);
    _World().lateUpdates.joining.push_back(component);
    Guarded(component, [component] { component->OnStarted(); });
  }
  starts.clear();
}

void Scene::RunUpdates() {
  Updates& updates = _World().updates;
  updates.Run([&updates](Component* component) {
    if (!component->_running || component->_gone) return;
    Guarded(component, [component] { component->OnUpdate(); });
    // Only notes that someone has to leave. The list is cleaned once after the pass, not while it
    // is being visited.
    updates.left |= !component->_updates;
  });
  if (std::exchange(updates.left, false))
    std::erase_if(updates.components, [](Component* component) { return !component->_updates; });
}

void Scene::RunLateUpdates() {
  Updates& updates = _World().lateUpdates;
  updates.Run([&updates](Component* component) {
    if (!component->_running || component->_gone) return;
    Guarded(component, [component] { component->OnLateUpdate(); });
    updates.left |= !component->_lateUpdates;
  });
  if (std::exchange(updates.left, false))
    std::erase_if(updates.components, [](Component* component) { return !component->_lateUpdates; });
}

// --- Destroying ---

void Scene::_MarkGone(SceneObject* object) {
  object->_gone = true;
  object->EndIdentity();
  for (Component* component : object->_components) {
    component->_gone = true;
    component->EndIdentity();
  }
  for (SceneObject* child : object->_children) _MarkGone(child);
}

void Destroy(Ref<SceneObject> object) {
  SceneObject* present = object.Get();
  if (!present) return;
  Scene::_MarkGone(present);
  // Takes the object out of its siblings but keeps `_parent`. Only the top of the tree is queued;
  // what lies below is ended and deleted through it.
  present->_Detach();
  Scene::_World().goneObjects.push_back(present);
}

void Destroy(Ref<Component> component) {
  Component* present = component.Get();
  if (!present) return;
  present->_gone = true;
  present->EndIdentity();
  // From here `goneComponents` alone owns the component. Left in the object's list, it would be
  // deleted a second time by the object's destructor.
  std::erase(present->_object->_components, present);
  ++SceneObject::_treeVersion;
  Scene::_World().goneComponents.push_back(present);
}

void Destroy(Ref<SceneObject> object, double afterSeconds) {
  Scene::_World().endings.emplace_back(object, Time::Now() + afterSeconds);
}

void Scene::_End(Component* component) {
  if (std::exchange(component->_running, false)) Guarded(component, [component] { component->OnDisabled(); });
  if (component->_created) Guarded(component, [component] { component->OnDestroyed(); });
}

void Scene::_EndTree(SceneObject* object) {
  for (size_t i = 0; i < object->_components.size(); ++i) _End(object->_components[i]);
  for (size_t i = 0; i < object->_children.size(); ++i) _EndTree(object->_children[i]);
}

void Scene::FreeDestroyed() {
  World& world = _World();
  for (auto& [object, time] : world.endings)
    if (Time::Now() >= time) Destroy(object);
  // Also drops entries whose object was destroyed earlier by other means.
  std::erase_if(world.endings, [](const auto& ending) { return !ending.first; });
  if (world.goneObjects.empty() && world.goneComponents.empty()) return;

  // The hooks may destroy more; only then does any memory go.
  size_t objects = 0, components = 0;
  // Both indexes move on while the lists may grow. If the hook of a single gone object destroys
  // one component, the first round ends with objects 1 of 1 and components 0 of 1, and a second
  // round ends that component.
  while (objects < world.goneObjects.size() || components < world.goneComponents.size()) {
    while (components < world.goneComponents.size()) _End(world.goneComponents[components++]);
    while (objects < world.goneObjects.size()) _EndTree(world.goneObjects[objects++]);
  }
  auto gone = [](const Component* component) { return component->_gone; };
  // These lists hold plain pointers, so they must be purged before the deletes below.
  for (auto* list : {&world.components, &world.updates.components, &world.updates.joining,
                     &world.lateUpdates.components, &world.lateUpdates.joining})
    std::erase_if(*list, gone);
  // Taken out first, so that a destructor that destroys something fills fresh lists for the next
  // call instead of changing those being walked.
  auto goneComponents = std::exchange(world.goneComponents, {});
  auto goneObjects = std::exchange(world.goneObjects, {});
  // Single components go before the objects: their own object may be gone too, and it still exists
  // while their destructors run.
  for (Component* component : goneComponents) {
    Routine::StopAllOf(component);
    delete component;
  }
  for (SceneObject* object : goneObjects) delete object;
}

}  // namespace engine
