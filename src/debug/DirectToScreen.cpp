/*
 * Opens a screen by its name, for the command line or for other code. Samples register themselves
 * in a shared map before anything is opened, and Open tries them first, then views, then states,
 * and leaves the rest to KOVAState.
 */
#include "debug/DirectToScreen.h"

#include <map>

#include "app/state/GameStateController.h"
#include "engine/objects/EnumNames.h"
#include "engine/platform/Settings.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Template.h"
#include "frontend2/KOVAState.h"

namespace {

const engine::Setting askedScreen("open", "", "the screen or state that opens once the player is at home");
engine::Global<bool> hasOpened;

// Created at first use, because samples in other files register during static initialization,
// whose order across files isn't fixed. It is never deleted, so it stays valid until the end of
// the run.
std::map<std::string, void (*)()>& Samples() {
  static auto* samples = new std::map<std::string, void (*)()>;
  return *samples;
}

}  // namespace

DirectToScreen::Sample::Sample(const char* name, void (*open)()) {
  // A later sample of the same name replaces the earlier one.
  Samples()[name] = open;
}

bool DirectToScreen::IsScreen(const std::string& name) {
  const engine::ClassInfo* info = engine::ClassInfo::ByName(name);
  return Samples().contains(name) || engine::Resources::Has<engine::Template>(name) ||
         (info && (info->IsA(BaseView::Class()) || info->IsA(CV::GameState::Class())));
}

std::optional<std::string> DirectToScreen::UnknownScreen() {
  std::string asked = askedScreen.Get();
  if (asked.empty() || IsScreen(asked)) return std::nullopt;
  return asked;
}

void DirectToScreen::OpenIfAsked() {
  if (!askedScreen.Get().empty() && !std::exchange(*hasOpened, true)) Open(askedScreen.Get());
}

void DirectToScreen::Open(const std::string& name) {
  // A sample wins even where a view has the same name, since such a view may need options that a
  // plain push wouldn't give.
  if (auto sample = Samples().find(name); sample != Samples().end()) return sample->second();
  const engine::ClassInfo* info = engine::ClassInfo::ByName(name);
  if (info && info->IsA(BaseView::Class()))
    CV::ViewController::GetInstance()->PushView(name);
  else if (auto state = EnumFromName<IGameState::State>(name))
    CV::GameStateController::GetInstance()->RunState(*state);
  else
    KOVAState::Open(name);
}
