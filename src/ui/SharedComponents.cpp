/*
 * Makes a dialog button and fits it into a screen. The overload for a layer takes position and
 * depth from the layer's rectangle, lets the other one build the button, and then scales the
 * result.
 */
#include "ui/SharedComponents.h"

namespace CV {

using engine::Ref;
using engine::SceneObject;
using engine::Widget;

namespace {

// Leaves room between a button and its text for parts such as the share icon, which lies 1 above
// the button.
constexpr int TextAboveButton = 100;

// Does nothing for a null object, so the icon may be missing from a share button.
void SetDepth(const Ref<SceneObject>& object, int depth) {
  if (object) object->GetComponent<Widget>()->SetDepth(depth);
}

}  // namespace

Ref<SceneObject> SharedComponents::ShareGameObject(Object parent, engine::Vector3 pos, int depth,
                                                   const std::string& name, ButtonType buttonType,
                                                   const std::string& label, SfxId sfx) {
  auto button = DialogButton::Make(label, buttonType, {}, true, sfx);
  Ref<SceneObject> object = button->Instantiate();
  // Placed before it gets its parent, whose own offset therefore does not shift it. In the other
  // order the position would count from the parent.
  object->SetLocalPosition(pos);
  object->SetParent(parent, SceneObject::Keep::World);
  SetDepth(object, depth);
  if (Ref<engine::Label> text = object->GetComponentBelow<engine::Label>())
    text->SetDepth(depth + TextAboveButton);
  if (buttonType == ButtonType::BottomShare) SetDepth(object->Find("FBIcon"), depth + 1);
  object->SetName(name);
  return object;
}

Ref<SceneObject> SharedComponents::ShareGameObject(Object parent, const PsdUIRectInfo& info,
                                                   const std::string& name, ButtonType buttonType,
                                                   const std::string& label, bool scaleBasedOnWidth,
                                                   SfxId sfx) {
  Ref<SceneObject> object = ShareGameObject(parent, info.GetPos(0), info.depth, name, buttonType, label, sfx);
  float scale = 1;
  if (scaleBasedOnWidth)
    scale = info.width() / static_cast<float>(object->GetComponent<engine::SpriteWidget>()->Width());
  object->SetLocalScale({scale, scale, 1});
  return object;
}

}  // namespace CV
