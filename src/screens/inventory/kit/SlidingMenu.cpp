/*
 * Brings a board and its buttons in and out with moves and fades, and builds the four-button
 * screen that is shown this way. `_Build` lays the screen out and then hands board and buttons to
 * `Take`, which notes their resting places and hides them, so it must run before `In` or `Out`.
 * Both of these work from the noted places and keep their tweens in one shared list, so that each
 * can stop what the other left running.
 */
#include "screens/inventory/kit/SlidingMenu.h"

#include "engine/widgets/TouchArea.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using engine::Routine;
using engine::Seconds;
using engine::Tween;
using engine::Vector3;
using engine::Widget;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(SlidingMenuView, BaseView)

namespace {

constexpr Vector3 Below{0, -50, 0}, Aside{100, 0, 0};
constexpr float Each = BaseView::individualTranDuration, Interval = BaseView::durationInterval;

}  // namespace

void SlidingMenu::Take(Object board, const std::vector<Object>& buttons) {
  auto take = [](const Object& object) {
    object->GetComponent<Widget>()->SetAlpha(0);
    return Piece{object, object->LocalPosition()};
  };
  _board = take(board);
  for (const Object& button : buttons) {
    button->GetComponent<engine::Button>()->fadeSeconds = 0;
    _buttons.push_back(take(button));
  }
}

// The way in runs on for a while after it has ended, so the way out may meet it.
void SlidingMenu::_Stop() {
  // The list is emptied as it is read, so a new run holds only its own tweens.
  for (const engine::Ref<Tween>& tween : std::exchange(_tweens, {}))
    if (tween) tween->Kill();
}

Routine SlidingMenu::In(float boardSeconds) {
  _Stop();
  auto bring = [this](const Piece& piece, Vector3 from, float seconds, float delay) {
    // The start is reckoned from the resting place, not from where the piece is now, so an
    // interrupted run can't shift it for good.
    piece.object->SetLocalPosition(piece.place + from);
    _tweens.push_back(Tween::Move(piece.object, piece.place, seconds)->SetDelay(delay));
    _tweens.push_back(Motion::Fade(piece.object, 0, 1, seconds, delay));
  };
  bring(_board, Below, boardSeconds, 0);
  float delay = 0;
  // `exchange` hands over the old delay: four buttons start after 0, 1, 2 and 3 intervals, and
  // `delay` ends at 4.
  for (const Piece& button : _buttons) bring(button, Aside, Each, std::exchange(delay, delay + Interval));
  co_await Seconds(delay);
}

Routine SlidingMenu::Out() {
  _Stop();
  auto send = [this](const Piece& piece, Vector3 by, float delay) {
    // Neither tween is given a starting value, so pieces that were still coming in turn round
    // where they are.
    _tweens.push_back(Tween::Move(piece.object, piece.place + by, Each)->SetDelay(delay));
    _tweens.push_back(Motion::FadeTo(piece.object, 0, Each)->SetDelay(delay));
  };
  send(_board, Below, 0);
  float delay = 0;
  for (const Piece& button : _buttons) send(button, Aside, std::exchange(delay, delay + Interval));
  co_await Seconds(delay + 2 * Interval);
}

void SlidingMenuView::_Build(const std::string& title, const std::array<std::string, btn_max>& captions) {
  ScreenParts::UseMenuFrame(*this);
  ScreenLayout layout("UI_Reinfoce");
  layout.Build(Object(), {"HERO"});
  for (const char* name : {"HERO_BTNR_REINFORCE", "HERO_BTNR_TEAM", "HERO_BTNR_LIST", "HERO_BTNR_SELL"}) {
    // The size before the push is the index of the button's caption, 0 to 3.
    layout.Label(name)->SetText(captions[_btnList.size()]);
    _btnList.push_back(layout.Layer(name));
    _btnList.back()->GetComponent<engine::TouchArea>()->SetShape(engine::TouchArea::Shape::Box);
  }
  auto board = layout.Layer("HERO_BG");
  for (const char* part : {"HERO_ART", "HERO_GUIDE", "HERO_TITLE_BG", "HERO_TITLE_TXT"})
    layout.Move(part, board);
  _titleLbl = layout.Label("HERO_TITLE_TXT");
  _SetTitle(title);
  // This comes last, since `Take` records where things stand at this moment.
  _menu.Take(board, _btnList);
}

void SlidingMenuView::_SetTitle(const std::string& title) {
  titleBarOptions = {.title = title};
  _titleLbl->SetText(title);
}

Routine SlidingMenuView::OnTransitionIn() {
  co_await _menu.In();
  co_await BaseView::OnTransitionIn();
}

Routine SlidingMenuView::OnTransitionOut() {
  co_await _menu.Out();
  co_await BaseView::OnTransitionOut();
}
