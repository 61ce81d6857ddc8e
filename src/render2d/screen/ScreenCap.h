#pragma once

#include <string>

#include "engine/scene/Component.h"

// For the developers: saves what its object's camera sees as a large picture.
class ScreenCap : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  std::string path;  // a folder; empty: that of the program's data
  std::string name = "gameplayUIScreenShot";

  void SaveToPNG();
};
