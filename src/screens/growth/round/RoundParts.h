#pragma once

#include <string>

#include "engine/widgets/Label.h"
#include "engine/widgets/Pulse.h"
#include "engine/widgets/SpriteWidget.h"

// One choice of a round: an event's book, which opens when it is selected, or the free command.
class GrowthEventButton : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Show(const std::string& picture);  // closed: "WATER", "SLEEP"…
  void SetPartners(size_t count);
  void SetHighlight(bool on);  // it glows where a tutor is in their element
  void SetSelected(bool selected);

  engine::Ref<engine::SpriteWidget> img;
  engine::Ref<engine::Label> txtCount;
  engine::Ref<engine::SceneObject> tutorCount;
  engine::Ref<engine::ColorPulse> tweener;  // from its first glow on
  bool highlight = false;

 private:
  std::string _picture;
};

// One of the hero's values, and what the selected event would add to it.
class GrowthStatLabel : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetChange(int32_t change);

  engine::Ref<engine::Label> lblTitle, lblValue, lblChange;
};
