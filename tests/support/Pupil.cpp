/*
 * Follows the tutorial by looking at the screen and turning what is found there into a deed.
 * Follows runs the loop: it waits until _Looks offers something, pauses as a reader would, looks
 * again and performs what is offered then. _Looks weighs what is on screen in a fixed order, and
 * leaves an ordinary dialog to _Answers. The drive is touched when a deed is performed, not while
 * looking, so a Deed without `perform` means that there is nothing to do for now.
 */
#include "support/Pupil.h"

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "engine/widgets/WidgetInput.h"
#include "server/MRequestController.h"
#include "support/TopDialog.h"
#include "tutorial/TutorialController.h"
#include "tutorial/overlays/TutorialOverlay.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using engine::TouchReceiver;
using engine::Vector2;

namespace {

// The rectangle has no extent, so its centre in the window is the tip itself.
Vector2 TipOf(const Ref<SceneObject>& arrow) {
  const Vector2 tip = TutorialOverlay::ArrowTip;
  return engine::WidgetInput::PlaceInWindow(*arrow, {tip.x, tip.y, 0, 0}).Center();
}

std::optional<Vector2> PointOn(const char* path) {
  const Ref<SceneObject> object = Scene::Find(path);
  return object && object->ActiveInScene() ? TouchReceiver::PointOn(*object) : std::nullopt;
}

// A later match replaces an earlier one, so the last in the stack wins. Null while none is both
// running and ready.
Ref<TutorialOverlay> Overlay() {
  Ref<TutorialOverlay> newest;
  for (const Ref<BaseView>& view : CV::ViewController::GetInstance()->currentScene()->viewStack())
    if (view.As<TutorialOverlay>() && view->Running() && view->IsReady()) newest = view.As<TutorialOverlay>();
  return newest;
}

// Not while it leaves or a reply is under way: then he tries again.
bool CanPress(const char* button) {
  bool can = false;
  TopDialog::EachText([&](const std::string& text, const Ref<SceneObject>& object) {
    // The text lies within its button, so it is the parent that has to be touchable.
    if (text == Common::Locale::Get(button)) can = TouchReceiver::PointOn(*object->Parent()).has_value();
  });
  return can;
}

// The line breaks on both sides let a text match as a whole line: "Yes" isn't found in "Yes,
// please".
bool Says(const char* key) {
  return ("\n" + TopDialog::Text()).find("\n" + Common::Locale::Get(key) + "\n") != std::string::npos;
}

}  // namespace

// Takes the first button of the list that the dialog shows, so the order of the list decides where
// several are offered. The hero's name counts if both heroes are named; otherwise LABEL_OK stands
// in its place and goes before the answer about skipping.
Pupil::Deed Pupil::_Answers() {
  // A hero's name also heads his skills.
  const char* hero = Says("FIRST_HERO_MEN") && Says("FIRST_HERO_WOMEN") ? _habits.hero.c_str() : "LABEL_OK";
  const char* skipAnswer = _habits.skips ? "LABEL_YES" : "LABEL_NO";
  for (const char* button :
       {hero, skipAnswer, "TEAM_BTN_LABEL_DECIDE", "もう一度", "LABEL_UPDATE", "LABEL_OK", "LABEL_CLOSE"})
    if (Says(button))
      return {"dialog", [this, button] {
                // Asked again at the moment of the press. If the button can't be touched then,
                // nothing happens, but Follows still counts it as a deed.
                if (CanPress(button)) TopDialog::Press(_player.GetDrive(), button);
              }};
  return {};
}

Pupil::Deed Pupil::_Looks() {
  Drive& drive = _player.GetDrive();
  auto taps = [&drive](const char* name, Vector2 place) {
    return Deed{name, [&drive, place] { drive.Tap(place); }};
  };
  // While a request is under way he waits, unless a dialog is up.
  if (MRequestController::GetInstance()->IsBusy() && !DialogOrder::Top()) return {};
  const Ref<TutorialOverlay> overlay = Overlay();
  const Ref<SceneObject> arrow = overlay ? overlay->Object()->Find("Arrow") : nullptr;
  const Ref<BaseView> top = CV::ViewController::GetInstance()->topView();

  if (DialogOrder::Top()) {
    // An arrow that lies above the dialog points into it.
    const Ref<SceneObject> reached = arrow ? TouchReceiver::ObjectAt(TipOf(arrow)) : nullptr;
    const bool isAbove = overlay && !DialogOrder::IsCanvasOnTop() &&
                         overlay->Object()->GetComponent<engine::Panel>()->SortingOrder() > 0;
    // Three cases: a dialog with no overlay above it gets an answer; an arrow above it that points
    // at something is tapped; and if it points at nothing yet, he waits.
    return !isAbove ? _Answers() : reached ? taps("arrow", TipOf(arrow)) : Deed();
  }
  // These come before the look at the touch lock, so a lock doesn't keep him from turning them.
  for (const char* canvas : {"Tutorial_Mei/Back", "Rolls/Dim", "Levels/Dim"})
    if (auto place = PointOn(canvas)) return taps("page", *place);
  if (PointOn("GuidReinforceItemSelect/Board/Decide"))
    return {"rolls", [&drive] {
              drive.Tap("GuidReinforceRow/GuidReinforceIcon/Icon");
              drive.Run(0.5);
              drive.Tap("GuidReinforceItemSelect/Board/Decide");
            }};
  // Whatever follows needs free touch.
  if (TouchController::GetInstance()->IsLock()) return {};
  const Vector2 middle = TouchReceiver::PointOn(*top->Object()).value_or(Vector2{320, 568});
  if (top->Object()->Name() == "StatusInfoView") return taps("dialog", middle);
  if (overlay && overlay->IsTalking())
    return taps("page", *TouchReceiver::PointOn(*overlay->Object()->Find("Blocker")));
  // The arrow comes before a shot of his own, or he would shoot where the lesson wants a tap.
  if (arrow) return taps("arrow", TipOf(arrow));
  if (BattlePlayer::MayMove()) {
    // The sideways part is at most 1.5 times the other, so a shot strays up to about 56 degrees
    // from straight ahead. The dice are thrown while looking, so a look that leads to no shot uses
    // up a number too.
    const Vector2 aim{std::uniform_real_distribution<float>(-1.5f, 1.5f)(_dice), 1};
    return {"shot", [&drive, aim] { BattlePlayer(drive).Shoots(aim); }};
  }
  if (const Ref<SceneObject> swipe = overlay ? overlay->Object()->Find("DragArrow") : nullptr)
    return {"swipe", [&drive, from = TipOf(swipe)] { drive.Drag(from, from - Vector2{250, 0}, 0.15); }};
  // Shows and stories go on with a tap beside the figure.
  if (!overlay || !overlay->Object()->Find("Blocker")->Active()) return taps("show", {20, 400});
  return {};
}

// Succeeds as soon as isOver holds, be it while waiting, while reading or after beforeDeed. It
// fails after 60 seconds without an offer or after 120 rounds.
testing::AssertionResult Pupil::Follows(const std::function<bool()>& isFarEnough) {
  constexpr int MostDeeds = 120;
  constexpr double ReadingSeconds = 1.1;
  auto isOver = [&] {
    return !TutorialController::GetInstance()->IsAnyRunning() || (isFarEnough && isFarEnough());
  };
  std::string last;
  for (int deeds = 0; deeds < MostDeeds; ++deeds) {
    Drive& drive = _player.GetDrive();
    // Looking costs more than a frame.
    auto seesSomething = [&, frames = 0]() mutable {
      // The end is checked on each call, but _Looks is asked on the first, the 16th, the 31st and
      // so on.
      return isOver() || (frames++ % 15 == 0 && _Looks().perform);
    };
    if (!drive.WaitFor(seesSomething, 60)) break;
    if (drive.WaitFor(isOver, ReadingSeconds)) return testing::AssertionSuccess();
    // The screen may have changed during the pause, so the first look no longer counts. If nothing
    // is offered any more, the round is used up without a deed.
    const Deed deed = _Looks();
    if (!deed.perform) continue;
    if (beforeDeed) beforeDeed(deed.name);
    // The listener may have brought about the end itself; then the deed is left undone.
    if (isOver()) return testing::AssertionSuccess();
    deed.perform();
    last = deed.name;
  }
  const TutorialController* tutorial = TutorialController::GetInstance();
  return testing::AssertionFailure() << "stuck in step "
                                     << tutorial->CurrentStep(tutorial->GetCurrentRunning()) << " after a "
                                     << last << ", on "
                                     << CV::ViewController::GetInstance()->currentScene()->_getViewStackName()
                                     << TopDialog::Text()
                                     << " locks: " << TouchController::GetInstance()->Holders();
}
