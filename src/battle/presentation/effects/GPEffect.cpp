/*
 * Runs the life of a battle effect and keeps pools of copies. `Resize` fills a pool and marks its
 * copies as pooled, `GetItem` hands one out, and `Activate` shows it and starts the countdown.
 * When the time is up, a pooled copy is hidden and freed for reuse, while one outside a pool
 * destroys its object.
 */
#include "battle/presentation/effects/GPEffect.h"

#include "app/resource/ResourceManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"

using engine::Template;

DESCRIBE(GPEffect, engine::Component, {"autoDestroyIn", &GPEffect::autoDestroyIn})

void GPEffect::OnCreated() {
  isFree = true;
  _Disable();
}

void GPEffect::_Enable() {
  Object()->SetActive(true);
}
void GPEffect::_Disable() {
  Object()->SetActive(false);
}

void GPEffect::InitForPool() {
  _isPooled = true;
  Object()->SetParent(GPObjs::myT());
}

void GPEffect::Activate() {
  if (autoDestroyIn > 0) {
    _timePassed = 0;
    // Removed first, so that a second activation during the countdown restarts it without
    // registering the tick twice.
    UpdateControl::myEvent->Remove({this, &GPEffect::_MyUpdate});
    UpdateControl::myEvent->Add({this, &GPEffect::_MyUpdate});
  }
  isFree = false;
  _Enable();
}

void GPEffect::_MyUpdate() {
  _timePassed += engine::Time::Delta();
  if (_timePassed >= autoDestroyIn) DeActivate();
}

void GPEffect::DeActivate() {
  // A pooled object has to survive here, because its pool still refers to it.
  if (_isPooled) return SetFree(true);
  UpdateControl::myEvent->Remove({this, &GPEffect::_MyUpdate});
  Destroy(Object());
}

void GPEffect::SetFree(bool disableGO) {
  UpdateControl::myEvent->Remove({this, &GPEffect::_MyUpdate});
  isFree = true;
  if (disableGO) _Disable();
}

GoPool::GoPool(const std::string& path, int poolSize) {
  auto resources = CV::ResourceManager::GetInstance();
  _template = resources->Load<Template>("GPEffects/" + path);
  // If the template is missing, the pool starts without copies, whatever `poolSize` says; the
  // placeholder serves for those made later.
  if (_template)
    Resize(poolSize);
  else
    _template = resources->Load<Template>("GPEffects/DefaultEmptyObj");
}

GoPool::GoPool(std::shared_ptr<Template> effect, int poolSize) : _template(std::move(effect)) {
  Resize(poolSize);
}

engine::Ref<GPEffect> GoPool::GetItem() {
  return _Next([this](int newSize) { Resize(newSize); });
}

void GoPool::Resize(int newSize) {
  // Grows but doesn't shrink: with 6 copies, 10 adds four and 3 changes nothing.
  while (Count() < newSize) {
    auto object = _template ? _template->Make() : engine::SceneObject::Create("GPEffect");
    auto effect = object->GetComponent<GPEffect>();
    // A template without the component gets a plain `GPEffect`, whose `autoDestroyIn` of -1 starts
    // no countdown.
    _items.push_back(effect ? effect : object->AddComponent<GPEffect>());
    _items.back()->InitForPool();
  }
}

void GoPool::Destroy() {
  _items.clear();
  _template = nullptr;
}
