#pragma once

#include "tutorial/overlays/TutorialOverlay.h"

// Over the carousel: the story in its middle, for no ticket.
class TutorialBredStoryView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;
};

// Over each of the four screens that prepare a run.
class TutorialGrowthEntryView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  void SetGrowthEntry();
  void SetGrowthNameing();
  void SetGrowthTeam();
  void SetGrowthItem();
  void OnClickButton(Thing button) override;  // the start
};

// Over the command screen it plays three rounds, and makes every choice itself. Over the opening and the
// scenes between them it lets all touches through.
class TutorialGrowthMainView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  void SetFree() { SetFullScreenBlocker(false); }
  void SetDramaView() { SetFree(); }
  void SetGrowthMainTurn1A() { StartRoutine(_Train()); }
  void SetGrowthMainTurn2A() { StartRoutine(_Rest()); }
  void SetGrowthMainTurn3() { StartRoutine(_GiveUp()); }

  void OnClickButton(Thing) override { _isPressed = true; }

 private:
  engine::Routine _Train();
  engine::Routine _Rest();
  engine::Routine _GiveUp();
  engine::Routine _Show(Control part, std::string messageKey);
  engine::Routine _Press(Control button);
  engine::Routine _Select(int command);

  bool _isPressed = false;
};

// Over the result: one of its three buttons.
class TutorialGrowthResultView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  void SetGrowthResult() { _Point("BTN_ABILITY"); }
  void SetGrowthResult2() { _Point("BTN_SKIN"); }
  void SetGrowthResult3() { _Point("BTN_ENTER"); }
  void OnClickButton(Thing button) override;

 private:
  void _Point(const char* button);
};

// Over the skills: a swipe, a skill, OK, and the dialog's OK.
class TutorialGrowthSkillView : public TutorialOverlay {
 public:
  static const engine::ClassInfo& Class();

  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;

  void SetGrowthSkill();
  void SetGrowthSkillASEnd(bool isleft);
  void SetGrowthSkill2();
  void SetGrowthSkill3();
};
