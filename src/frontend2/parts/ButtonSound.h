#pragma once

#include "app/sound/SoundIds.h"
#include "engine/scene/Component.h"

// Sounds at every click of the canvas button on its object.
class ButtonSound : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;

  SfxId seID = SfxId::None;
};

// Sounds when the toggle on its object turns on and off.
class ToggleSound : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;

  SfxId seTrueID = SfxId::None, seFalseID = SfxId::None;
};
