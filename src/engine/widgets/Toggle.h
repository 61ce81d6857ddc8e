#pragma once

#include "engine/widgets/TouchHandler.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A switch. Of those with the same group number, only one is on.
class Toggle : public TouchHandler {
 public:
  static const ClassInfo& Class();

  int group = 0;     // 0: none
  Ref<Widget> mark;  // seen while it is on
  ActionList<bool> onChange;

  bool On() const { return _on; }
  // In a group, the old one tells that it is off before the new one tells that it is on.
  void SetOn(bool on);

  void OnClick() override;
  void OnStarted() override { _Show(); }

 private:
  void _Show();
  bool _on = false;
};

}  // namespace engine
