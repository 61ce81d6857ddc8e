#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// Shows which part of a content is seen: the thumb's place and length within the track.
class ScrollBar : public Component {
 public:
  static const ClassInfo& Class();

  bool horizontal = false;
  Ref<Widget> track, thumb;

  // How far it is scrolled, from 0 (left or top) to 1, and which part of the whole is seen.
  void Show(float value, float part);
  float Value() const { return _value; }

 private:
  float _value = 0;
};

}  // namespace engine
