/*
 * Leads the player from the choice of a story through a growth run of three rounds to the result
 * and the skills. Before the run the overlays point at buttons, and the chosen setup goes to the
 * tutorial controller. In the run one coroutine per round explains parts of the screen, waits for
 * presses and calls the growth controller itself. After it, presses are handed on to the real
 * screens.
 */
#include "tutorial/overlays/GrowthOverlays.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "engine/widgets/Button.h"
#include "growth/run/GrowthController.h"
#include "screens/growth/hero/GrowthResultView.h"
#include "screens/growth/preparation/GrowthChooseItemView.h"
#include "screens/growth/round/GrowthMainView.h"
#include "screens/growth/stories/StoryItem.h"
#include "tutorial/TutorialController.h"
#include "ui/UIEventTriggerExtra.h"

using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using Growth::GrowthController;
using Control = TutorialOverlay::Control;

DESCRIBE(TutorialBredStoryView, TutorialOverlay)
DESCRIBE(TutorialGrowthEntryView, TutorialOverlay)
DESCRIBE(TutorialGrowthMainView, TutorialOverlay)
DESCRIBE(TutorialGrowthResultView, TutorialOverlay)
DESCRIBE(TutorialGrowthSkillView, TutorialOverlay)

namespace {

constexpr const char *Commands = "GrowthMainView", *Header = "GrowthHeaderView", *Result = "GrowthResultView",
                     *Skills = "GrowthSkillView";
const Control ActiveSkills{Skills, "C12/ASSwipe"},
    FirstSkill{Skills, "C12/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 0/BTN_USE1"};

Ref<BaseView> View(const char* name) {
  return CV::ViewController::GetInstance()->GetView(name);
}

}  // namespace

// ---- Into the run

Routine TutorialBredStoryView::OnTransitionIn() {
  // The text is changed on the clone; the story in the carousel keeps its own.
  PointAtClone({"BredStoryView", "GROWTH/SCHOOL/COMMON"},
               [](Thing clone) { clone->GetComponent<BredStoryView::StoryItem>()->ticketLbL->SetText("0"); });
  co_await BringColorLayerTop();
}

void TutorialBredStoryView::OnClickButton(Thing) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  TutorialController::GetInstance()->NextStep();
}

void TutorialGrowthEntryView::SetGrowthEntry() {
  PointAtCopy({"GrowthEntryView", "confirmButton"}, false);
}

void TutorialGrowthEntryView::SetGrowthNameing() {
  _Explain("UI_Y01_13", [this] {
    // The player has to use this screen itself, so the full blocker gives way to one over header
    // and bottom, and the arrow points at the real button.
    SetFullScreenBlocker(false);
    AddHeaderBottomBlocker();
    When({"GrowthNameingView", "C22/BTN_MainStart"}, [this](Thing next) { _arrow = AddArrow(next); });
  });
}

void TutorialGrowthEntryView::SetGrowthTeam() {
  _Explain("UI_Y01_14", [this] {
    PointAtCopy({"GrowthTeamView", "C23/EventBonusCloseGo/BTN_MainStart"}, false);
  });
}

void TutorialGrowthEntryView::SetGrowthItem() {
  // `rewriteEvent` is true here, unlike in the steps before: the press comes to `OnClickButton`
  // below, which must read the setup before going on.
  _Explain("UI_Y01_15", [this] { PointAtCopy({"GrowthChooseItemView", "C24/BTN_MainStart"}, true); });
}

void TutorialGrowthEntryView::OnClickButton(Thing) {
  TutorialController::GrowthSetting setting{};
  View("GrowthChooseItemView")
      .As<GrowthChooseItemView>()
      ->GetHeroSetting(&setting.heroName, &setting.monsterId, &setting.itemList);
  TutorialController::GetInstance()->SetGrwothSetting(setting);
  TutorialController::GetInstance()->NextStep();
}

// ---- Three rounds

// The guide speaks of a part of the screen, which stays bright; of one that isn't shown she says nothing.
Routine TutorialGrowthMainView::_Show(Control part, std::string messageKey) {
  if (!Find(part)) co_return;
  // No callback is passed; the loop below watches for the end of the words, and the mask has faded
  // before the caller shows the next part.
  _ExplainPart(LookOf(Find(part)), messageKey, {});
  while (IsTalking()) co_await NextFrame();
  co_await FadeMaskOut(0.5f, animationDuration, true);
}

Routine TutorialGrowthMainView::_Press(Control button) {
  StartRoutine(BringColorLayerTop());
  PointAtClone(button);
  // Reset first, so that an earlier press doesn't count. The clone's press just sets the flag
  // through `OnClickButton`; the real action is left to the caller.
  for (_isPressed = false; !_isPressed;) co_await NextFrame();
  ClearPointer();
  StartRoutine(HideColorLayer());
}

Routine TutorialGrowthMainView::_Select(int command) {
  co_await _Press({Commands, "B/btnPanel/button" + std::to_string(command)});
  View(Commands).As<GrowthMainView>()->TutorialSelectEvent(command);
}

Routine TutorialGrowthMainView::_Train() {
  constexpr int Training = 1;
  _Explain("UI_Y01_16", {});
  while (IsTalking()) co_await NextFrame();
  // `_Explain` starts to hide the color layer as the words end; this gives it the time to go.
  co_await engine::Seconds(animationDuration);
  co_await _Show({Commands, "R"}, "UI_Y01_21");
  co_await _Show({Commands, "B/PassiveSkillPrefab(Clone)"}, "UI_Y01_22");
  co_await _Show({Commands, "B/btnPanel"}, "UI_Y01_23");
  co_await _Select(Training);
  co_await _Show({Commands, "R"}, "UI_Y01_24");
  co_await _Press({Commands, "B/btnPanel/confirmButton"});
  GrowthController::GetInstance()->DoEvent(Training);
}

Routine TutorialGrowthMainView::_Rest() {
  co_await _Show({Header, "HEADER/STRENGTH"}, "UI_Y01_25A");
  co_await _Show({Commands, "B/btnPanel/button4"}, "UI_Y01_25B");
  co_await _Select(GrowthController::FreeCommandIndex);
  co_await _Press({Commands, "B/btnPanel/confirmButton"});
  GrowthController::GetInstance()->DoFreeCommand();
}

Routine TutorialGrowthMainView::_GiveUp() {
  co_await _Show({Header, "HEADER/CHAPTER"}, "UI_Y01_26");
  const Control settings{Header, "HEADER/BTN_SETTING"};
  co_await _Press(settings);
  // Called before the press that opens the dialog: the overlay then takes the dialog as its own
  // instead of counting as covered by it.
  PointIntoNextDialog();
  View(Header)->OnClickButton(Find(settings)->GetComponentBelow<engine::Button>()->Object());
  co_await _Press({DialogOK.view, "Dialog_Inner/Dialog_Inner_T/MenuBTN(Clone)"});
  // The clone's press doesn't reach the dialog, so it is popped by hand before the run is
  // completed.
  CV::ViewController::GetInstance()->PopView(View(DialogOK.view.c_str()));
  GrowthController::GetInstance()->CompleteGame();
}

// ---- The result

void TutorialGrowthResultView::_Point(const char* button) {
  StartRoutine(BringColorLayerTop());
  PointAtClone({Result, button});
}

void TutorialGrowthResultView::OnClickButton(Thing button) {
  const auto result = View(Result).As<GrowthResultView>();
  if (result->IsFading()) return;  // it would take no press
  Close();
  result->OnClickButton(button);
}

Routine TutorialGrowthSkillView::OnTransitionIn() {
  SetGrowthSkill();
  co_return;
}

void TutorialGrowthSkillView::SetGrowthSkill() {
  When(ActiveSkills, [this](Thing pages) {
    _ExplainPart(PlaceOf(pages), "UI_Y01_17", [this, pages] {
      _btn = AddButton(PlaceOf(pages));
      // With the button gone a tap does nothing, and the swipe alone leads on.
      engine::Destroy(_btn->GetComponent<engine::Button>());
      auto& onSwipe = _btn->AddComponent<UIEventTriggerExtra>()->onSwipe;
      // The handlers of the real pages come first, so the swipe still turns them; assigned after
      // `Add`, they would replace the lesson's own.
      onSwipe = pages->GetComponent<UIEventTriggerExtra>()->onSwipe;
      onSwipe.Add({this, &TutorialGrowthSkillView::SetGrowthSkillASEnd});
      // Begins 150 right of the middle and moves 300 to the left, ending 150 left of it.
      _arrow = AddDragArrow(PlaceOf(pages).Center() + engine::Vector2{150, 0}, {-300, 0, 0});
    });
  });
}

void TutorialGrowthSkillView::SetGrowthSkillASEnd(bool isleft) {
  // A swipe the other way leaves the pointer up and the lesson waiting.
  if (!isleft) return;
  ClearPointer();
  When(FirstSkill, [this](Thing button) {
    _ExplainPart(LookOf(button->Parent()), "UI_Y01_18", [this] { PointAtCopy(FirstSkill, true); });
  });
}

void TutorialGrowthSkillView::SetGrowthSkill2() {
  StartRoutine(FadeMaskOut(0.5f, animationDuration, true));
  StartRoutine(BringColorLayerTop());
  PointAtClone({Skills, "C12/BTN_MainOK"});
}

void TutorialGrowthSkillView::SetGrowthSkill3() {
  PointAtClone(DialogOK);
}

void TutorialGrowthSkillView::OnClickButton(Thing button) {
  ClearPointer();
  // The stage is read from the screen: an open dialog means the last press, a clone named
  // `BTN_MainOK` the second, anything else the first skill. This relies on the clone keeping its
  // source's name.
  if (const Thing ok = Find(DialogOK)) {
    Close();
    ok->GetComponent<engine::Button>()->onClick(ok);
  } else if (button->Name() == "BTN_MainOK") {
    PointIntoNextDialog();
    View(Skills)->OnClickButton(button);
    SetGrowthSkill3();
  } else {
    View(Skills)->OnClickButton(Find(FirstSkill));
    SetGrowthSkill2();
  }
}
