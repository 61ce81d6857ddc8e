/*
 * Takes the place of the engine's frame function in each drive while a watch lives, and measures
 * the processor time of every frame. Steps hooked into the engine's phases leave time marks, from
 * which a slow frame is told by its parts and by what was loaded in it. The last tap is followed
 * over the frames until a new screen shows, and now and then the memory is weighed. `_Note` keeps
 * the slowest moments of each kind for `Report`.
 */
#include "support/FrameWatch.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "app/view/ViewController.h"
#include "engine/canvas/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/platform/Audio.h"
#include "engine/platform/ProcessUsage.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/Template.h"
#include "support/Drive.h"
#include "support/ScreenName.h"
#include "ui/dialog/DialogOrder.h"

using engine::Phase;
using engine::Ref;

namespace {

constexpr double SlowMilliseconds = 4;
constexpr size_t ToldMoments = 40;
constexpr int FramesBetweenWeighings = 60;
constexpr int LongestWay = 120;  // frames from a tap to its screen; what comes later has another cause

// Time in which the thread sleeps or waits doesn't count. 2 s and 5,000,000 ns make 2005 ms.
double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return 1e3 * static_cast<double>(time.tv_sec) + 1e-6 * static_cast<double>(time.tv_nsec);
}

// --- The parts of a frame: when each began, and the end ---

constexpr std::array Parts = {"input",      "arrivals", "tweens",  "updates and routines",
                              "animations", "layout",   "freeing", "drawing"};
// One mark more than there are parts, since part i lasts from mark i to mark i + 1. The engine's
// steps set marks 0 to 6, and `_RunFrame` sets the last two around the drawing.
std::array<double, Parts.size() + 1> marks;
bool isWatching = false;

// A template, so that each mark has a function of its own whose address can stand in the table of
// steps.
template <size_t Part>
void Mark() {
  if (isWatching) marks[Part] = ThreadMilliseconds();
}
constexpr int First = -10'000, Last = 10'000;
// A step placed first in its phase marks a beginning. Tweens have a mark at both ends, because the
// updates and routines are what lies between their end and the animators.
const engine::FrameStep steps[] = {{Phase::Input, &Mark<0>, First},     {Phase::Arrivals, &Mark<1>, First},
                                   {Phase::Tweens, &Mark<2>, First},    {Phase::Tweens, &Mark<3>, Last},
                                   {Phase::Animators, &Mark<4>, First}, {Phase::Layout, &Mark<5>, First},
                                   {Phase::Drawing, &Mark<6>, Last}};

std::string LongParts() {
  std::string all;
  for (size_t part = 0; part < Parts.size(); ++part) {
    const double spent = marks[part + 1] - marks[part];
    // Parts under a millisecond are left out. Marks of 12.0 and 14.5 around the first part give "
    // input 2.5".
    if (spent < 1) continue;
    char text[80];
    std::snprintf(text, sizeof text, " %s %.1f", Parts[part], spent);
    all += text;
  }
  return all;
}

// --- What was loaded: these lists have the newest last ---

struct Counts {
  // The initialisers do the counting, so making a `Counts` takes the note.
  size_t pictures = engine::Loaded::Living<engine::Texture>().size();
  size_t sounds = engine::Loaded::Living<engine::AudioClip>().size();
  size_t templates = engine::Loaded::Living<engine::Template>().size();
};

template <class T, class Name>
std::string NamesSince(size_t before, Name name) {
  const std::list<const T*>& living = engine::Loaded::Living<T>();
  std::string names;
  auto item = living.rbegin();
  // Walks back from the newest for as many as the list has grown: with 10 before and 12 now, the
  // last two are named. A list that has shrunk names none.
  for (size_t count = living.size(); count > before; --count, ++item) names += " " + name(**item);
  return names;
}

std::string LoadedSince(const Counts& before) {
  auto name = [](const auto& resource) { return resource.name.empty() ? "(made)" : resource.name; };
  auto nameOfRoot = [](const engine::Template& loaded) { return loaded.Root()->Name(); };
  return NamesSince<engine::Texture>(before.pictures, name) +
         NamesSince<engine::AudioClip>(before.sounds, name) +
         NamesSince<engine::Template>(before.templates, nameOfRoot);
}

// By what they take at this moment.
template <class T>
std::vector<std::pair<size_t, std::string>> Sizes() {
  std::vector<std::pair<size_t, std::string>> sizes;
  for (const T* resource : engine::Loaded::Living<T>())
    sizes.emplace_back(resource->MemorySize(), resource->name);
  return sizes;
}

template <class T>
std::string LargestOf() {
  constexpr size_t Told = 15;
  auto sizes = Sizes<T>();
  std::ranges::sort(sizes, std::greater());
  std::string text;
  for (size_t i = 0; i < std::min(Told, sizes.size()); ++i)
    text += " " + sizes[i].second + " " + std::to_string(sizes[i].first / 1'000'000);
  return text;
}

// --- Screens ---

std::vector<std::string> ShownScreens() {
  std::vector<std::string> names;
  // A name may appear twice here. That does no harm, as `_FollowTap` only asks whether a name is
  // among them.
  for (const Ref<BaseView>& view : CV::ViewController::GetInstance()->currentScene()->viewStack())
    if (view && view->Running()) names.push_back(view->Object()->Name());
  for (const engine::Canvas* canvas : engine::Canvas::All()) names.push_back(canvas->Object()->Name());
  if (const Ref<engine::SceneObject> dialog = DialogOrder::Top()) names.push_back(dialog->Name());
  return names;
}

bool IsLoading() {
  return engine::Scene::Find("Loading/Overlay") != nullptr;
}

void Append(std::string& report, const char* title, const auto& moments) {
  report += title;
  for (const auto& moment : moments) {
    char text[20];
    std::snprintf(text, sizeof text, "\n%7.1f ms  ", moment.milliseconds);
    report += text + moment.what;
  }
  report += "\n";
}

}  // namespace

FrameWatch::FrameWatch() {
  // The hooks are static, so they reach drives that begin later, as after a restart. The
  // destructor puts back the engine's own function rather than an earlier watch's, so there can be
  // one watch at a time.
  Drive::runFrame = [this] { _RunFrame(); };
  Drive::mayDraw = false;
  isWatching = true;
}
FrameWatch::~FrameWatch() {
  Drive::runFrame = &engine::Engine::RunFrame;
  Drive::mayDraw = true;
  isWatching = false;
}

void FrameWatch::_RunFrame() {
  const bool wasLoading = IsLoading();
  // Noted before the frame runs, to be compared with what lives after it.
  const Counts before;
  // The last frame that begins with the finger on the screen is the one that lifts it.
  if (const auto& touches = engine::Input::Touches(); !touches.empty() && !touches[0].Over()) {
    // Asked before the frame, which may remove or cover what the finger is on, and before `start`,
    // so that the search isn't timed. Each frame with the finger down begins the tap anew with no
    // time spent.
    const Ref<engine::SceneObject> object = engine::TouchReceiver::ObjectAt(touches[0].position);
    _tap = {object ? object->Path() : "nothing", ShownScreens()};
  }

  const double start = ThreadMilliseconds();
  engine::Engine::RunFrame();
  // `RunFrame` returns after its last phase, so this mark ends the freeing and begins the drawing,
  // which is called here by hand.
  Mark<Parts.size() - 1>();
  engine::Camera::RenderAll();
  Mark<Parts.size()>();
  const double milliseconds = marks.back() - start;

  // The overlay counts if it was there before or after the frame, so the frames that bring it and
  // take it away are loading frames too. These have a list of their own and stay out of the share
  // of slow frames.
  const bool isLoading = wasLoading || IsLoading();
  if (!isLoading) ++_frameCount;
  if (milliseconds > SlowMilliseconds) {
    if (!isLoading) ++_slowCount;
    _Note(isLoading ? _loadingFrames : _frames, milliseconds, LongParts() + ";" + LoadedSince(before));
  }
  _FollowTap(milliseconds);
  if (engine::Time::FrameCount() % FramesBetweenWeighings != 0) return;
  const double heap = Megabytes(), pictures = MegabytesOfPictures();
  // The sum decides, not either part: 250 MB with 260 MB of pictures replaces a peak of 300 and
  // 200, although the heap is smaller.
  if (heap + pictures <= _peak + _peakOfPictures) return;
  _peak = heap;
  _peakOfPictures = pictures;
  _largest = ScreenName() + ": pictures" + LargestOf<engine::Texture>() + "; sounds" +
             LargestOf<engine::AudioClip>();
}

void FrameWatch::_FollowTap(double milliseconds) {
  if (_tap.on.empty()) return;
  _tap.milliseconds += milliseconds;
  // A request would make the time depend on a server, so the tap is given up. So is one that has
  // shown nothing new after `LongestWay` frames.
  if (engine::Http::IsBusy() || ++_tap.frames > LongestWay) {
    _tap = {};
    return;
  }
  for (const std::string& screen : ShownScreens()) {
    // What was there at the tap can't be its result. The first name that is new ends the chase,
    // and the tap is cleared so that it is noted once.
    if (std::ranges::find(_tap.screens, screen) != _tap.screens.end()) continue;
    _Note(_taps, _tap.milliseconds, _tap.on + " opens " + screen);
    _tap = {};
    return;
  }
}

void FrameWatch::_Note(std::vector<Moment>& moments, double milliseconds, const std::string& what) const {
  // Leaves before the text is made when the list is full and this moment is no slower than its
  // last.
  if (moments.size() == ToldMoments && milliseconds <= moments.back().milliseconds) return;
  // The list runs from slow to fast, and equals keep their order: a new 7 ms among 9, 7, 7 and 5
  // goes in before the 5.
  const auto place = std::ranges::upper_bound(moments, milliseconds, std::greater(), &Moment::milliseconds);
  moments.insert(place, {milliseconds, (deed ? deed() + " on " : "") + ScreenName() + ":" + what});
  if (moments.size() > ToldMoments) moments.pop_back();
}

double FrameWatch::SlowFramesOf1000() const {
  // 3 slow frames of 600 give 5. Before the first frame it is 0 rather than a division by zero.
  return _frameCount == 0 ? 0 : 1000 * static_cast<double>(_slowCount) / static_cast<double>(_frameCount);
}

double FrameWatch::Megabytes() {
  return static_cast<double>(engine::ProcessUsage::MeasureHeap().allocated) / 1e6;
}

double FrameWatch::MegabytesOfPictures() {
  size_t bytes = 0;
  for (const auto& [size, name] : Sizes<engine::Texture>()) bytes += size;
  for (const auto& [size, name] : Sizes<engine::RenderTexture>()) bytes += size;
  return static_cast<double>(bytes) / 1e6;
}

std::string FrameWatch::Report() const {
  std::string report = std::to_string(_frameCount) + " frames, " + std::to_string(_slowCount) +
                       " of them slow; at most " + std::to_string(std::lround(_peak)) + " MB and " +
                       std::to_string(std::lround(_peakOfPictures)) + " MB of pictures, on " + _largest +
                       "\n";
  Append(report, "The slowest frames:", _frames);
  Append(report, "The slowest behind the loading overlay:", _loadingFrames);
  Append(report, "The slowest taps:", _taps);
  return report;
}
