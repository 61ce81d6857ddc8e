/*
 * Describes where the program stands by walking from the current game state through the views of
 * the current scene and the canvases to the topmost dialog. ScreenName joins what EachScreen
 * reports into one string.
 */
#include "support/ScreenName.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/canvas/Canvas.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;

void EachScreen(const std::function<void(const char* sign, const std::string& name)>& visit) {
  // Without a state the text "no state" is passed instead, so the visitor is called at least once.
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  visit("", state ? state->name : "no state");
  for (const Ref<BaseView>& view : CV::ViewController::GetInstance()->currentScene()->viewStack())
    if (view) visit(" > ", view->Object()->Name());
  for (const engine::Canvas* canvas : engine::Canvas::All()) visit(" + ", canvas->Object()->Name());
  if (Ref<engine::SceneObject> dialog = DialogOrder::Top()) visit(" ! ", dialog->Name());
}

std::string ScreenName() {
  std::string all;
  EachScreen([&all](const char* sign, const std::string& name) { all += sign + name; });
  return all;
}
