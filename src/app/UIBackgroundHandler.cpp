/*
 * Loads the battle's background from its prefab, fits it to the camera's height and passes colour
 * changes and visibility on to it. Create has to succeed first, since the other calls do nothing
 * without a background. The tint itself is set by the background's own type, on its material.
 */
#include "app/UIBackgroundHandler.h"

#include <array>

#include "app/resource/ResourceManager.h"
#include "data/game/GameEnums.h"
#include "render2d/screen/WidaCamControl.h"

using engine::Color;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(UIBackground, engine::Component)
DESCRIBE(UIBackgroundType1, UIBackground, {"material", &UIBackgroundType1::changeColorMat})

namespace {

struct Tint {
  Color first, second;
};

// From water to dark.
constexpr std::array Tints{
    Tint{Color::FromBytes(63, 0, 255), Color::FromBytes(7, 255, 245)},
    Tint{Color::FromBytes(255, 0, 0), Color::FromBytes(255, 74, 74)},
    Tint{Color::FromBytes(106, 255, 0), Color::FromBytes(5, 179, 77)},
    Tint{Color::FromBytes(255, 102, 46), Color::FromBytes(255, 255, 0)},
    Tint{Color::FromBytes(255, 135, 135), Color::FromBytes(194, 0, 0)},
};

// About 1 / 0.9, so the screen covers 90% of the background's height.
constexpr float Overscan = 1.1111112f;  // of the screen's height

}  // namespace

void UIBackgroundType1::ChangeColor(int32_t element) {
  // Water is index 0 and gets the first pair, (63, 0, 255) and (7, 255, 245). An element outside
  // the five pairs keeps the present tint.
  int32_t index = element - static_cast<int32_t>(Game::Element::Water);
  if (!changeColorMat || index < 0 || index >= static_cast<int32_t>(Tints.size())) return;
  changeColorMat->SetColor("_TintColor", Tints[size_t(index)].first);
  changeColorMat->SetColor("_TintColor2", Tints[size_t(index)].second);
}

void UIBackgroundHandler::Create() {
  // A second call keeps the background that is there, with its tint.
  if (_uiBackground) return;
  auto prefab = CV::ResourceManager::GetInstance()->Load("UIViewBackground/UIViewBackgroundType1", true);
  if (!prefab) return;
  if (!_backgroundParentT)
    _backgroundParentT = SceneObject::Create("UIBackground", WidaCamControl::instance()->uiRoot->Object());
  Ref<SceneObject> object = prefab->Make();
  object->SetPosition({0, 0, 5});
  engine::Vector3 scale = object->LocalScale();
  float height = WidaCamControl::instance()->camWorldHeight;
  // The width keeps its ratio to the height. With a scale of 2 by 1 and a camera height of 10, the
  // result is about 22.2 by 11.1.
  object->SetLocalScale({scale.x / (scale.y / height) * Overscan, height * Overscan, scale.z});
  object->SetParent(_backgroundParentT);
  _uiBackground = object->GetComponent<UIBackground>();
}

void UIBackgroundHandler::ChangeColor(int32_t element) {
  if (_uiBackground) _uiBackground->ChangeColor(element);
}

void UIBackgroundHandler::_SetActive(bool active) {
  if (_uiBackground) _uiBackground->Object()->SetActive(active);
}

void UIBackgroundHandler::Destroy() {
  if (_uiBackground) engine::Destroy(_uiBackground->Object());
}
