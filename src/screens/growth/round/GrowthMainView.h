#pragma once

#include <array>
#include <memory>

#include "app/view/BaseView.h"
#include "screens/growth/round/ChapterCutIn.h"
#include "screens/growth/round/RoundFigures.h"
#include "screens/growth/round/RoundParts.h"

class GrowthHeaderView;
class GrowthTutorIcon;
class PassiveSkillPrefab;
namespace Growth {
class GrowthEvent;
}
namespace engine {
class TouchArea;
}

// One round of a raising run: the hero, a shelf with the round's events and the free command, and what the
// selected one would bring. Confirming hands it to the `GrowthController`. GrowthMainViewSetUp.cpp builds it
// and has its way in and out.
class GrowthMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int FreeCommand = 4;  // its index, after those of the events

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  engine::Routine OnTransitionIn() override;
  void OnExit() override;
  void OnExitDidFinish() override;
  void Cleanup() override;
  void BecomeFront() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  // A finger selects each choice that it passes over.
  void OnButtonDragStart(engine::Ref<engine::SceneObject> button);
  void OnButtonDrag(engine::Ref<engine::SceneObject> button);
  void OnButtonDragEnd(engine::Ref<engine::SceneObject>) { _dragging = false; }

  void UpdateCurrentEvent() { _SelectEvent(_eventSelected); }
  void TutorialSelectEvent(int index) { _SelectEvent(index); }

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr int SortingOrder = -1;  // so that the guide stands before the screen and behind dialogs

  void _BuildHeroPanel();
  void _BuildPartners();
  void _BuildEventButtons();
  void _BuildSkills();
  void _BuildConfirmButton();
  Thing _AddPanel(const char* name);
  static void _SetBackgroundOrder(int order);

  void _ShowHero();
  void _ShowEventList();
  void _SelectEvent(int index);
  void _DescribeEvent();
  void _DescribeFreeCommand();
  void _ShowSkills(const std::vector<int32_t>& skillIds);
  void _ShowPartners();
  void _UpdatePointers();
  bool _IsBattleSelected() const;
  bool _ShouldVisitSkills() const;

  void _Confirm();
  void _AskToGoOn(const char* title, const char* message, const char* detour, const char* view);
  void _Decide();

  ScreenLayout _layout;
  engine::Ref<GrowthHeaderView> _headerView;  // while the screen is shown
  std::array<engine::Ref<GrowthStatLabel>, 3> _statLabelList;
  std::array<engine::Ref<GrowthEventButton>, FreeCommand + 1> _eventButtonList;
  std::array<engine::Ref<GrowthTutorIcon>, 5> _tutorsIcon;
  Thing _btnAbility, _btnStatusGood, _btnStatusBad, _btnScore, _btnRpg, _btnPanel;
  engine::Ref<engine::TouchArea> _confirmButtonCollider;
  engine::Ref<engine::Pulse> _confirmTweener;
  engine::Ref<PassiveSkillPrefab> _passiveSkillPrefab;
  ChapterCutIn _cutIn;
  IdlingHero _hero;
  HintPointer _choicePointer, _skillPointer;

  int _eventSelected = 0;
  std::shared_ptr<Growth::GrowthEvent> _currEvent;  // null for the free command
  bool _done = false;                               // a choice was confirmed in this round
  bool _dragging = false;
  bool _hasComeIn = false;
};
