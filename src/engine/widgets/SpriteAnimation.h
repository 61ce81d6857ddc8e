#pragma once

#include "engine/widgets/SpriteWidget.h"

namespace engine {

// Shows the sprites of the widget's atlas whose names begin alike, one after the other in the order of their
// names.
class SpriteAnimation : public Component {
 public:
  static const ClassInfo& Class();

  float framesPerSecond = 30;
  bool loops = true;

  const std::string& Prefix() const { return _prefix; }
  void SetPrefix(std::string prefix);  // starts it anew
  void Restart();
  int Frame() const { return _frame; }
  int FrameCount();

  void OnEnabled() override { Restart(); }
  void OnUpdate() override;

 private:
  void _Show();

  std::string _prefix;
  std::vector<std::string> _names;
  std::shared_ptr<Atlas> _atlas;  // that of the names
  float _time = 0;
  int _frame = 0;
};

}  // namespace engine
