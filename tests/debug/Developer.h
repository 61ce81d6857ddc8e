#pragma once

#include <string>

#include "debug/pages/DebugOptions.h"
#include "engine/console/DebugConsole.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "support/Player.h"

// Works the debug console of a player's phone, by touch. Entries go by their names in the table.
//
//   Developer developer(player);
//   developer.Does("GrowthTab", "SetAsLastTurn");
class Developer {
 public:
  static void MakePrivileged() {
    engine::Setting::ReadArgument("--privileged-devices=other," + engine::Device::UniqueId());
  }

  // As if the title had been shown on a privileged device.
  explicit Developer(Player& player) : _player(player) {
    MakePrivileged();
    DebugOptions::StartConsole();
  }

  static engine::Ref<engine::DebugConsole> Console() { return engine::DebugConsole::Existing(); }

  void Opens(const std::string& tab) {
    if (!Console()->IsOpen()) _player.GetDrive().Tap("Debug console/Handle");
    _player.GetDrive().Tap("Debug console/Panel/Tabs/" + tab);
  }
  void Closes() { _player.GetDrive().Tap("Debug console/Panel/Tabs/Close"); }

  // An entry of the open tab, or a part of it: "AutoRun/Button". He scrolls to it.
  void Presses(const std::string& path) { _player.GetDrive().Tap(_ScrollTo(path)); }
  void Enters(const std::string& entry, const std::string& text) {
    _ScrollTo(entry + "/Field");
    _player.TypesInto("/" + entry + "/Field", text);
    _player.GetDrive().PressKey(engine::Key::Return);
  }
  void Does(const std::string& tab, const std::string& path) {
    Opens(tab);
    Presses(path);
    Closes();
  }

  static engine::Ref<engine::CanvasScroll> Scroll() {
    return Console()->Object()->GetComponentBelow<engine::CanvasScroll>();
  }

 private:
  static engine::Vector2 _ScrollTo(const std::string& path) {
    const auto list = Scroll()->content->Object();
    auto found = list->Find(path);
    for (const engine::SceneObject* buttons : list->Children())
      if (!found) found = buttons->Find(path);
    for (int step = 4; found && step >= 0; --step) {
      Scroll()->SetPosition({0, static_cast<float>(step) / 4});
      if (auto place = engine::TouchReceiver::PointOn(*found)) return *place;
    }
    ADD_FAILURE() << "no finger reaches " << path;
    return {};
  }

  Player& _player;
};
