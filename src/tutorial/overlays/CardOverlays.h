#pragma once

#include "tutorial/overlays/TutorialOverlay.h"

// Over the card of the hero who has just been raised. Its button leads home.
class TutorialHeroCardView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  void SetHeroCard();
  void OnClickButton(Thing button) override;
};

// Over the grid of looks: the first one is chosen.
class TutorialTutorInventoryView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;
};

// Pointers for a reinforcement. No flow uses these two.
class TutorialReinforceInventoryView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  void SetSelectReinforceSrcTutor();
};

class TutorialReinforceView : public TutorialReinforceInventoryView {
 public:
  static const engine::ClassInfo& Class();

  void SetSelectTutor();
  void SetSelectReinforceItem();
};

// The cell of a grid's first row, and the part of it that takes the touch.
std::string TutorialGridCell(int column);
TutorialOverlay::Control TutorialPickerCard(int column);
