#pragma once

#include <string>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

// The sender, and the name of the entry.
using DebugOptionsPropertyChanged = engine::ActionList<engine::Identity, const std::string&>;

// The base of what the debug console shows: one object for the whole run.
template <class T>
class DebugOptionsObject : public Singleton<T>, public engine::Owner {
 public:
  static T* Current() { return Singleton<T>::GetInstance(); }

  DebugOptionsPropertyChanged PropertyChanged;
  void OnPropertyChanged(const std::string& name) { PropertyChanged(this, name); }
};

// The root of the game's pages. The console reads an entry again when this one tells its name.
class DebugOptions : public DebugOptionsObject<DebugOptions> {
 public:
  // Once, and only on a privileged device.
  static void StartConsole();
  // Makes this device privileged until the program ends, and the frame rate comes with the console.
  static void DebugThisRun();

 private:
  bool _showsFrameRate = false;
};
