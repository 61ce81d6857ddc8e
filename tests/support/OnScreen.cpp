/*
 * Searches the running scene for texts by what they say and for objects by their path. Label and
 * CanvasText go through the same search, which hands back a point that can be touched rather than
 * the text itself.
 */
#include "support/OnScreen.h"

#include "engine/canvas/CanvasText.h"
#include "engine/input/TouchRouter.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Label.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using engine::TouchReceiver;
using engine::Vector2;

namespace {

// A match that no touch can reach, on itself or on its parent, is passed over, and the search goes
// on to the next one.
template <class Text>
std::optional<Vector2> FindIn(const std::string& text, bool whole) {
  for (const Ref<Text>& label : Scene::FindComponents<Text>()) {
    if (whole ? label->Text() != text : label->Text().find(text) == std::string::npos) continue;
    // The text itself, or the button that it stands on.
    for (const auto& object : {label->Object(), label->Object()->Parent()})
      if (auto place = object ? TouchReceiver::PointOn(*object) : std::nullopt) return place;
  }
  return std::nullopt;
}

Ref<SceneObject> FindBelow(const Ref<SceneObject>& object, const std::string& pathEnd) {
  if (!object || !object->Active()) return {};
  // Names are compared first, and the path is asked for only when they can fit. The added slash
  // keeps names whole: "Code" finds "/Form/Code" but not "/Form/PassCode".
  if (pathEnd.ends_with(object->Name()) || object->Name().ends_with(pathEnd))
    if (object->Path().ends_with("/" + pathEnd)) return object;
  for (SceneObject* child : object->Children())
    if (auto found = FindBelow(child, pathEnd)) return found;
  return {};
}

}  // namespace

std::string OnScreen::AllTexts() {
  std::string all;
  for (const auto& label : Scene::FindComponents<engine::Label>())
    if (label->FinalAlpha() > 0.5f) all += label->Text() + "\n";
  for (const auto& label : Scene::FindComponents<engine::CanvasText>()) all += label->Text() + "\n";
  return all;
}

std::optional<Vector2> OnScreen::PlaceOf(const std::string& text) {
  // Both kinds are tried for the whole text first, so "OK" isn't taken from a longer sentence
  // while a button says just that.
  for (bool whole : {true, false}) {
    if (auto place = FindIn<engine::Label>(text, whole)) return place;
    if (auto place = FindIn<engine::CanvasText>(text, whole)) return place;
  }
  return std::nullopt;
}

Ref<SceneObject> OnScreen::Find(const std::string& pathEnd) {
  for (const char* root : {"UI Root", "KOVA"})
    if (auto found = FindBelow(Scene::Find(root), pathEnd)) return found;
  return {};
}
