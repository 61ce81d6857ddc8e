/*
 * Makes a scene object from the animated template, or an empty one if there is none, and pairs the
 * objects below it with widgets of the same name. While its animator plays, each update copies the
 * objects' positions to the widgets.
 */
#include "ui/anim/PSDAnim.h"

#include "app/resource/ResourceManager.h"
#include "engine/scene/Template.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/system/Debug.h"

using engine::Animator;
using engine::Ref;
using engine::SceneObject;

PSDAnim::PSDAnim(const std::string& psdName, const PsdUIBuilder::Widgets& widgets) {
  auto animated = CV::ResourceManager::GetInstance()->TryLoad("UIAnim/" + psdName);
  Ref<SceneObject> root = animated ? animated->Make() : SceneObject::Create(psdName);
  std::vector<Ref<SceneObject>> objects{root};
  // The list grows during the walk, so it is read by index: iterators would be lost when it
  // reallocates.
  for (size_t i = 0; i < objects.size(); ++i) {
    Ref<SceneObject> object = objects[i];
    if (PsdUIBuilder::Widget widget = widgets.Item(object->Name())) _pairs.emplace_back(object, widget);
    objects.insert(objects.end(), object->Children().begin(), object->Children().end());
  }
  _anim = root->GetComponent<Animator>();
  if (!_anim) _anim = root->AddComponent<Animator>();
}

void PSDAnim::Play(const std::string& animName) {
  // Also drops an earlier subscription, so playing again does not add a second.
  Stop();
  UpdateControl::myEvent->Add({this, &PSDAnim::_Update});
  Debug::Log("play " + animName);
  if (!_anim) return;
  // `Stop` leaves the speed at 0.
  _anim->speed = 1;
  _anim->Play(animName, -1, 0);
}

void PSDAnim::_Update() {
  for (const auto& [object, widget] : _pairs)
    if (object && widget) widget->Object()->SetPosition(object->Position());
  if (!_anim || !_anim->IsPlaying()) Stop();
}

void PSDAnim::Stop() {
  UpdateControl::myEvent->Remove({this, &PSDAnim::_Update});
  if (_anim) _anim->speed = 0;
}

void PSDAnim::Destroy() {
  if (_anim) engine::Destroy(_anim->Object());
  _pairs.clear();
}
