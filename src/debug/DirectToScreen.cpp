#include "debug/DirectToScreen.h"

#include <map>

#include "app/state/GameStateController.h"
#include "app/view/UnbuiltScreen.h"
#include "engine/objects/EnumNames.h"
#include "engine/platform/Settings.h"
#include "frontend2/KOVAState.h"

namespace {

const engine::Setting askedScreen("open", "", "the screen or state that opens once the player is at home");
engine::Global<bool> hasOpened;

std::map<std::string, void (*)()>& Samples() {
  static auto* samples = new std::map<std::string, void (*)()>;
  return *samples;
}

}  // namespace

DirectToScreen::Sample::Sample(const char* name, void (*open)()) {
  Samples()[name] = open;
}

void DirectToScreen::OpenIfAsked() {
  if (!askedScreen.Get().empty() && !std::exchange(*hasOpened, true)) Open(askedScreen.Get());
}

void DirectToScreen::Open(const std::string& name) {
  if (auto sample = Samples().find(name); sample != Samples().end()) return sample->second();
  if (UnbuiltScreen::Stops(name)) return;
  const engine::ClassInfo* info = engine::ClassInfo::ByName(name);
  if (info && info->IsA(BaseView::Class()))
    CV::ViewController::GetInstance()->PushView(name);
  else if (auto state = EnumFromName<IGameState::State>(name))
    CV::GameStateController::GetInstance()->RunState(*state);
  else
    KOVAState::Open(name);
}
