#pragma once

#include <algorithm>
#include <deque>
#include <memory>
#include <string>

#include "engine/scene/Template.h"

// The idle icons of a manager: copies of one template, hidden below an inactive object. An icon has an `Init`
// that finds its parts, so that it can be filled before it is ever shown.
template <class Icon>
class IconPool {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  void Open(Object manager, std::string rootName, std::shared_ptr<engine::Template> original) {
    _root = engine::SceneObject::Create(std::move(rootName), manager);
    _root->SetActive(false);
    _template = std::move(original);
  }
  bool HasTemplate() const { return _template != nullptr; }
  size_t Size() const { return _idle.size(); }

  void Make(int count = 1) {
    for (int i = 0; i < count; ++i) {
      engine::Ref<Icon> icon = _template->Make(_root)->template GetComponent<Icon>();
      icon->Init();
      _idle.push_back(icon);
    }
  }

  // The one that was returned last; a new one if there is none.
  engine::Ref<Icon> TakeLast() {
    if (_idle.empty()) Make();
    engine::Ref<Icon> icon = _idle.back();
    _idle.pop_back();
    return icon;
  }
  // The one that has waited longest, or none.
  engine::Ref<Icon> TakeFirst() {
    if (_idle.empty()) return {};
    engine::Ref<Icon> icon = _idle.front();
    _idle.pop_front();
    return icon;
  }

  // False for an icon that went down with its screen, and for one that is here already.
  bool Put(engine::Ref<Icon> icon) {
    if (!icon || std::ranges::find(_idle, icon) != _idle.end()) return false;
    icon->Object()->SetParent(_root, engine::SceneObject::Keep::Local);
    _idle.push_back(icon);
    return true;
  }

 private:
  Object _root;
  std::shared_ptr<engine::Template> _template;
  std::deque<engine::Ref<Icon>> _idle;
};
