#pragma once

#include <memory>
#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Action.h"

class GPStatusIcon;
namespace engine {
class SceneObject;
}

namespace GP {

class Statuses;

// A character's statuses side by side, with the turns that they have left. A new one pops in.
class StatusRow : public engine::Owner {
 public:
  static constexpr float IconSize = 0.2f;

  struct Layout {
    engine::Vector3 startPos;
    float step;
    size_t most;  // further statuses aren't shown
  };
  StatusRow(const Layout& layout, engine::Ref<engine::SceneObject> parentT, engine::Action<> onTouch)
      : _layout(layout), _parentT(parentT), _onTouch(std::move(onTouch)) {}

  void Show(const Statuses& statuses);
  void SetAlpha(float alpha);

 private:
  void _AddIcon(int32_t texID);

  Layout _layout;
  engine::Ref<engine::SceneObject> _parentT;
  engine::Action<> _onTouch;
  std::vector<std::shared_ptr<GPStatusIcon>> _icons;  // it only grows
};

}  // namespace GP
