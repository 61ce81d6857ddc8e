#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "render2d/shading/IColor.h"

namespace engine {
class Widget;
}

namespace GP {

// Hands the colour or the alpha that a clip writes to other things. When both change at once, the colour
// wins.
class AnimatorInterface : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  float alpha = 0;
  engine::Color color;

  void SetUp(std::vector<IColorUtil::Target> iColor);  // it begins with the colour of the first
  void OnUpdate() override;

 private:
  float _lastAlpha = 0;
  engine::Color _lastColor;
  std::vector<IColorUtil::Target> _iColor;
};

// Lets the `AnimatorInterface` of its object colour that object.
class SetAnimatorInterface : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnCreated() override;
};

}  // namespace GP

// Lets a clip tint the widget of its object, whatever colour others give it.
class WIDAAnimWrapper : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Color mColor;

  void OnCreated() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisabled() override;

 private:
  engine::Ref<engine::Widget> _mWidget;
  engine::Color _oriColor, _initColor;  // without this frame's tint; at the beginning
};
