#pragma once

#include "tutorial/overlays/TutorialOverlay.h"

// Leads to the first battle: over the list of floors, the support cards and the team, one overlay for each.
class TutorialAdventureExploreView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  void SetExploreView();
  void SetDialogBaseView();
  void SetTeamView();
  void OnClickButton(Thing button) override;
};

// Over the world. Its option "step" is "Explore", "Ranking" or "BasicEnd".
class TutorialAdventureMapView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;

 private:
  engine::Routine _OpenRanking();
};

class TutorialAdventureRankingView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
};

// The closing words, beside the button for help.
class TutorialEndView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
};
