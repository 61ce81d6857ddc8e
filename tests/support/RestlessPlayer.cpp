/*
 * Touches the game at random and checks that it stays in order. Plays makes visits: _Visit takes a
 * number of random steps, then _FindWayHome has to get back to the home screen, and the first
 * trouble ends it all with a report. Deeds go through _Note, which tells the books, counts the
 * step and keeps the latest for that report. All chance comes from the seeded dice, so the seed in
 * the report helps to repeat a run. Trouble is a text in _trouble or a changed count of errors,
 * and _IsWell asks for both.
 */
#include "support/RestlessPlayer.h"

#include <algorithm>
#include <map>
#include <optional>

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "engine/canvas/Canvas.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchHandler.h"
#include "support/ScreenName.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using engine::TouchReceiver;
using engine::Vector2;

namespace {

constexpr size_t ToldSteps = 20;
// What looks like a way out, by a part of its path: the answers of a dialog, crosses, back buttons and tabs.
constexpr const char* WaysOut[] = {"DialogBTN", "KOVA_DialogBase", "Close", "CLOSE", "Back",
                                   "BACK",      "FOOTER"};
// Among them are a blank, signs that mean something to markup, formats and lists, and a text that
// is too long for a narrow label.
constexpr const char* Texts[] = {"ねこ",
                                 "secret1",
                                 "12345678",
                                 " ",
                                 "[FF0000]%s'\"<b>|,",
                                 "とてもとてもとてもとてもとてもとてもとてもながいことば"};

// What he has learnt of a screen while he looks for the way home.
struct KnownScreen {
  struct Way {
    int Weariness() const {
      // The lowest is tried first. An untried button that looks like a way out has 0, any other
      // untried one 3; so a cross that was tried twice and used twice on earlier visits, with 4,
      // comes after a plain button. Where a way led counts by its visits, unless that screen still
      // has something untried.
      return (looksLikeOne ? 0 : 3) + habit + tries + (leadsTo && !leadsTo->hasMore ? leadsTo->visits : 0);
    }
    int habit = 0;  // how often he has gone this way on earlier visits, up to a few times
    bool looksLikeOne = true;
    int tries = 0;
    // Points into the map of known screens, whose elements stay in place when others are added.
    const KnownScreen* leadsTo = nullptr;
  };
  int visits = 0;
  bool hasMore = false;  // answers, crosses or tabs that he hasn't tried
  Way back;
  std::map<std::string, Way> taps;  // by path
};

// Case matters, which is why some words stand in the list twice.
bool LooksLikeWayOut(const std::string& path) {
  return std::ranges::any_of(WaysOut, [&](const char* part) { return path.find(part) != std::string::npos; });
}

}  // namespace

RestlessPlayer::RestlessPlayer(Drive& drive, Options options)
    : _drive(drive), _options(std::move(options)), _dice(_options.seed) {}

testing::AssertionResult RestlessPlayer::Plays(int steps) {
  // A dialog may end the game; that is a way out too.
  for (int left = steps; left > 0 && !engine::Engine::Quitting(); left -= _options.stepsOfVisit) {
    if (_options.enter) _options.enter();
    // Taken after `enter`, so that what entering changes isn't held against him.
    if (_options.books) _options.books->TakeAsGiven();
    // The last visit may be shorter: 250 steps in visits of 100 make 100, 100 and 50.
    if (_Visit(std::min(left, _options.stepsOfVisit)) && _FindWayHome()) continue;
    auto failure = testing::AssertionFailure()
                   << (_trouble.empty() ? "an error" : _trouble) << "\non " << ScreenName() << "\nwith seed "
                   << _options.seed << ", after:";
    for (const std::string& step : _lastSteps) failure << "\n  " << step;
    return failure;
  }
  return testing::AssertionSuccess();
}

bool RestlessPlayer::_IsWell() const {
  return _trouble.empty() && ErrorWatch::Count() == _errorsBefore;
}

// In the midst of play the books are compared at once and leniently. When calm, he first lets the
// requests finish, as long as his patience lasts, and is strict unless the server is slowed.
bool RestlessPlayer::_HasAllHeOwned(bool isCalm) {
  if (!_options.books) return true;
  if (isCalm) _drive.WaitFor([] { return !engine::Http::IsBusy(); }, _options.patience);
  // A server of many moods may not have heard yet what he wanted.
  const std::string amiss = _options.books->FindsAmiss(isCalm && !_options.meetsDelays);
  if (!amiss.empty()) _trouble = "his books don't agree: " + amiss;
  return _trouble.empty();
}

// --- A visit ---

bool RestlessPlayer::_Visit(int steps) {
  for (int i = 0; i < steps && _IsWell() && !engine::Engine::Quitting(); ++i) {
    // One time in four he acts at once, even while touch is locked; otherwise he lets up to 19
    // frames go by and waits for the lock.
    const bool isHasty = _Below(4) == 0;
    if (!isHasty) _drive.Frame(_Below(20));
    if (isHasty || _WaitForTouch()) _Step();
  }
  return _IsWell();
}

void RestlessPlayer::_Step() {
  if (!_HasAllHeOwned(false)) return;
  EachScreen([this](const char*, const std::string& name) { _reached.insert(name); });
  // Going through all views of the scene costs more, so it is done at one step count in eight.
  if (_stepCount % 8 == 0)  // also those within others
    for (const Ref<BaseView>& view : Scene::FindComponents<BaseView>())
      _reached.insert(view->Object()->Name());
  if (_options.meetsDelays) {
    constexpr double Late = 4, TooLate = 100;
    const int mood = _Below(40);
    // Of 40 throws one makes the server late and one much too late; the other 38 make it quick
    // again, so a mood lasts until the next step that gets here.
    _drive.SlowServer(mood == 0 ? Late : mood == 1 ? TooLate : 0, "/api/");
  }
  if (_drive.input->typing && _Below(2) == 0) return _Type();
  // If there was nothing to go through with, he goes on to an ordinary deed.
  if (_options.hasAims && _Below(8) == 0 && _GoesThroughWithIt()) return;
  // Of 20 throws, 0 and 1 press back and 2 and 3 touch anywhere. From 14 on his skill is tried,
  // and if it has nothing to do, the throw picks a target, as 4 to 13 do.
  const int choice = _Below(20);
  if (choice < 2) return _PressBack();
  if (choice >= 14 && _options.skill && _options.skill()) return _Note("does what he can");
  const Target target = choice < 4           ? Target{"anywhere", _AnyPlace()}
                        : _options.isCurious ? _SeldomTouched()
                                             : _AnyTarget();
  // Of 10 throws two drag, one holds for a second, one taps twice and six tap once.
  const int way = _Below(10);
  if (way < 2) {
    _Note("drags", target);
    _drive.Drag(target.place, _AnyPlace(), 0.05 + 0.1 * _Below(3));
  } else if (way == 2) {
    _Note("holds", target);
    _drive.Press(target.place);
    _drive.Run(1);
    _drive.Release(target.place);
  } else {
    _Tap(target);
    // At the same place, whatever the first tap has brought there.
    if (way == 3) _Tap(target);
  }
}

// A card for a team, for sale or to be raised; the decision; and the answer to what is asked then.
bool RestlessPlayer::_GoesThroughWithIt() {
  const int before = _stepCount;
  for (const auto& signs : {std::initializer_list<const char*>{"gridItem", "MEMBER", "CardIconLong",
                                                               "ICON_BG", "STAGE", "StageIcon", "BTN_FRAME"},
                            {"BTN_DECISION", "BTN_OK", "BTN_DECIDE", "BTN_Confirm"},
                            {"DialogBTN", "Buttons/Enter"}}) {
    const std::optional<Target> target = _AnyTarget(signs);
    // A stage without a match is passed over, so he can also begin with the decision or the
    // answer.
    if (!target) continue;
    _Tap(*target);
    _drive.Run(1.2);
  }
  // A tap is noted and so raises the count; it stays the same if no stage had a target.
  return _stepCount > before;
}

bool RestlessPlayer::_WaitForTouch() {
  double end = _drive.clock.seconds + _options.patience;
  const auto touch = TouchController::GetInstance();
  for (; _options.isFree ? !_options.isFree() : touch->IsLock(); _drive.Frame()) {
    // His patience starts anew while a request is under way, so the time that counts against a
    // lock is the time without one.
    if (engine::Http::IsBusy()) end = _drive.clock.seconds + _options.patience;
    if (_drive.clock.seconds <= end) continue;
    _trouble = "touch stays locked by " + touch->Holders();
    return false;
  }
  return true;
}

// --- The way home: the back key first, then what looks like a way out, then anything else, and of these what
// he hasn't tried or what led where he has seldom been. Where he is held again and again, he does what the
// screen asks for: an editor lets nobody go who has emptied every team ---

bool RestlessPlayer::_IsHome() const {
  if (_options.isHome) return _options.isHome();
  Ref<BaseView> view = CV::ViewController::GetInstance()->topView();
  return view && view->Object()->Name() == "MyPageMainView" && !DialogOrder::Top();
}

// A search that learns as it goes: it takes the least weary way on the screen, sees where that led
// and weighs again, up to stepsHome times. What it learns of the screens lasts for this search;
// _waysTaken outlives it.
bool RestlessPlayer::_FindWayHome() {
  std::map<std::string, KnownScreen> known;
  KnownScreen::Way* taken = nullptr;
  bool isFamiliar = false;
  std::string steps;
  // A reply that is held back could keep him from leaving, so the server is quick again on the way
  // home.
  if (_options.meetsDelays) _drive.SlowServer(0);
  for (int i = 0; i < _options.stepsHome; ++i) {
    _drive.Run(isFamiliar ? 6 : 0.3);  // some buttons can be pressed only after a while
    if (!_WaitForTouch() || !_IsWell()) return false;
    if (engine::Engine::Quitting()) return true;
    if (_IsHome()) return _HasAllHeOwned(true);
    if (_drive.input->typing) _Type();

    const std::vector<Ref<SceneObject>> touchables = _Touchables();
    const std::string name = ScreenName();
    // The number of things to touch is part of the key, so a view that shows other buttons than
    // before mostly counts as another screen.
    KnownScreen& screen = known[name + std::to_string(touchables.size())];
    isFamiliar = ++screen.visits > 5;
    // Only now is it known where the last way led.
    if (taken) taken->leadsTo = &screen;
    // From the sixth visit a screen is familiar; this is tried on the 8th, the 16th and so on.
    if (isFamiliar && screen.visits % 8 == 0 && _GoesThroughWithIt()) {
      // Several taps led on from here, so the next screen can't be put down to one way.
      taken = nullptr;
      steps += "\n  goes through with it on " + name;
      continue;
    }

    // Until he has tried a way now, he prefers one that he has taken less than a few times before.
    const auto remember = [&](KnownScreen::Way& way, const std::string& path) {
      if (way.tries == 0) way.habit = std::min(_waysTaken[name + path], 3);
    };
    // The back key is the first candidate. A button has to be less weary to replace it, so a tie
    // stays with the key.
    taken = &screen.back;
    remember(*taken, "");
    screen.hasMore = false;
    std::optional<Target> target;
    for (const Ref<SceneObject>& object : touchables) {
      // Several buttons may have the same path.
      std::string path = object->Path() + " #" + std::to_string(object->SiblingIndex());
      KnownScreen::Way& way = screen.taps[path];
      way.looksLikeOne = LooksLikeWayOut(path);
      remember(way, path);
      const bool isBest = way.Weariness() < taken->Weariness();
      // A way that isn't the best still matters if it looks like one and is untried, since it sets
      // hasMore below.
      if (!isBest && (!way.looksLikeOne || way.tries > 0)) continue;
      const auto place = TouchReceiver::PointOn(*object);
      // What can't be touched now is neither taken nor counted as something left to try.
      if (!place) continue;
      if (!isBest) {
        screen.hasMore = true;
        continue;
      }
      taken = &way;
      target = Target{std::move(path), *place};
    }
    ++taken->tries;
    // The back key is kept under an empty path, as in `remember` above.
    ++_waysTaken[name + (target ? target->path : "")];
    target ? _Tap(*target) : _PressBack();
    // The deed just done has left its line at the end of _lastSteps.
    steps += "\n  " + _lastSteps.back() + " on " + name;
  }
  _trouble = "there is no way home:" + steps;
  return false;
}

// --- Deeds ---

void RestlessPlayer::_PressBack() {
  _Note("presses back");
  _drive.PressKey(engine::Key::Back);
}

void RestlessPlayer::_Tap(const Target& target) {
  _Note("taps", target);
  _drive.Tap(target.place);
}

void RestlessPlayer::_Type() {
  const std::string text = Texts[_Below(std::size(Texts))];
  _Note("types " + text);
  _drive.Type(text);
  // One time in three a key follows, Return or Backspace with even chances.
  if (_Below(3) == 0) _drive.PressKey(_Below(2) == 0 ? engine::Key::Return : engine::Key::Backspace);
}

void RestlessPlayer::_Note(const std::string& deed, const Target& target) {
  // The books hear of a deed before it is done, so they can expect its outcome. A target without a
  // path means a deed without a place, such as a key.
  if (_options.books)
    _options.books->WillDo(deed, target.path.empty() ? std::nullopt : std::optional(target.place));
  std::string line = std::to_string(++_stepCount) + ". " + deed;
  if (!target.path.empty())
    line += " " + target.path + " at " + std::to_string(static_cast<int>(target.place.x)) + "," +
            std::to_string(static_cast<int>(target.place.y));
  _lastSteps.push_back(std::move(line));
  // Drops the oldest line, so the report tells the last 20 steps.
  if (_lastSteps.size() > ToldSteps) _lastSteps.pop_front();
}

// --- What there is to touch ---

std::vector<Ref<SceneObject>> RestlessPlayer::_Touchables() const {
  std::vector<Ref<SceneObject>> objects;
  for (const engine::TouchArea* area : engine::TouchArea::All()) objects.push_back(area->Object());
  for (const Ref<engine::TouchHandler>& handler : Scene::FindComponents<engine::TouchHandler>())
    if (!handler->Object()->GetComponent<engine::TouchArea>()) objects.push_back(handler->Object());
  std::erase_if(objects, [this](const Ref<SceneObject>& object) { return !object || _Avoids(object); });
  return objects;
}

bool RestlessPlayer::_Avoids(const Ref<SceneObject>& object) const {
  // Null isn't avoided, so a place with nothing beneath can still be touched.
  return object && std::ranges::any_of(_options.avoids, [&](const std::string& part) {
           return object->Path().find(part) != std::string::npos;
         });
}

RestlessPlayer::Target RestlessPlayer::_AnyTarget() {
  for (std::vector<Ref<SceneObject>> left = _Touchables(); !left.empty(); left.pop_back()) {
    // Draws without putting back: the pick goes to the end, and if it can't be touched, the loop
    // removes it and draws from the rest. When none is left, any place will do.
    std::swap(left[_Below(left.size())], left.back());
    if (auto place = TouchReceiver::PointOn(*left.back())) return {left.back()->Path(), *place};
  }
  return {"anywhere", _AnyPlace()};
}

std::optional<RestlessPlayer::Target> RestlessPlayer::_AnyTarget(std::initializer_list<const char*> signs) {
  std::vector<Target> targets;
  for (const Ref<SceneObject>& object : _Touchables()) {
    std::string path = object->Path();
    if (std::ranges::none_of(signs, [&](const char* sign) { return path.find(sign) != std::string::npos; }))
      continue;
    // Sorted out before the draw, so that the choice falls evenly on those that can be touched.
    if (const auto place = TouchReceiver::PointOn(*object)) targets.push_back({std::move(path), *place});
  }
  if (targets.empty()) return std::nullopt;
  return targets[static_cast<size_t>(_Below(targets.size()))];
}

// Draws four targets and keeps the one chosen least often on this screen. Rare ones are thus
// preferred, but chance still has its part, and the same target may be drawn twice.
RestlessPlayer::Target RestlessPlayer::_SeldomTouched() {
  constexpr int Choice = 4;
  const std::string screen = ScreenName();
  Target best = _AnyTarget();
  int* least = &_touched[screen + best.path];
  for (int i = 1; i < Choice; ++i) {
    Target other = _AnyTarget();
    int* touched = &_touched[screen + other.path];
    if (*touched >= *least) continue;
    least = touched;
    best = std::move(other);
  }
  // Counts the choice, whatever _Step then does with it.
  ++*least;
  return best;
}

Vector2 RestlessPlayer::_AnyPlace() {
  const Vector2 place{static_cast<float>(_Below(engine::Window::Width())),
                      static_cast<float>(_Below(engine::Window::Height()))};
  // Lies outside the window, so that a touch there can't reach what he avoids.
  const Vector2 outside{-1, -1};
  return _Avoids(TouchReceiver::ObjectAt(place)) ? outside : place;
}
