/*
 * Runs the engine frame by frame on a clock that moves only here. The constructor puts clock, seed
 * and input in place before the engine starts, and each finger or key call hands its event to the
 * scripted input and then runs a frame, in which the program meets it. `Frame` is the one way
 * forward for all of them: it waits for the servers, moves the clock and then lets the engine run.
 */
#include "support/Drive.h"

#include <algorithm>
#include <cstdlib>

#include "engine/animation/ParticleSystem.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Texture.h"
#include "engine/platform/Audio.h"
#include "engine/platform/Faults.h"
#include "engine/platform/SocketIO.h"
#include "engine/relay/RelayClient.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "support/ChatPace.h"
#include "support/ShownTexts.h"

using namespace engine;

namespace {

constexpr double Patience = 300;  // real seconds; requests give up before
constexpr int FramesBetweenLooks = 12;
int chatPace = 1;

// A bench measures the program as it is.
bool IsTest() {
  return testing::UnitTest::GetInstance()->current_test_info() != nullptr;
}

// Asks for the sprites and characters that drawing would ask for, so that missing ones show without a
// picture.
void LookAtScene() {
  for (const Ref<Widget>& widget : Scene::FindComponents<Widget>()) {
    if (widget->FinalAlpha() <= 0) continue;
    if (auto label = widget.As<Label>()) label->Layout();
    if (auto sprite = widget.As<SpriteWidget>()) Atlas::Need(sprite->GetAtlas(), sprite->SpriteName());
  }
  for (const Ref<CanvasGraphic>& graphic : Scene::FindComponents<CanvasGraphic>()) {
    if (auto text = graphic.As<CanvasText>()) text->Layout();
    if (auto image = graphic.As<CanvasImage>())
      Atlas::Need(image->GetSprite().atlas, image->GetSprite().name);
  }
  for (const Ref<Renderer>& renderer : Scene::FindComponents<Renderer>()) {
    if (auto sprite = renderer.As<SpriteRenderer>()) Atlas::Need(sprite->GetAtlas(), sprite->sprite);
    if (auto particles = renderer.As<ParticleSystem>()) Atlas::Need(particles->GetAtlas(), particles->sprite);
  }
}

bool WaitForChat() {
  // At a pace of 1 the remainder is 0 in each frame, so each one waits. At a pace of 10, frames 11
  // to 19 go on without asking, and frame 20 waits.
  return Time::FrameCount() % chatPace != 0 || SocketIO::Wait(Patience);
}

}  // namespace

void SetChatPace(int frames) {
  chatPace = frames;
}

Drive::Drive(std::string_view scene, Options options) {
  ::setenv("SDL_AUDIODRIVER", "dummy", 0);
  Time::SetClock(&clock);
  Random::Seed(1);
  Input::SetSource(input);
  EXPECT_TRUE(Window::Open(options.draws && mayDraw ? Window::Kind::Offscreen : Window::Kind::None,
                           options.width, options.height));
  // Stays off until `Picture` turns it on for its single frame.
  Window::SetDrawing(false);
  Texture::SetUnpackingLate(IsTest());
  AudioClip::SetSilence(IsTest());
  if (!scene.empty()) Engine::Start(scene);
}

Drive::~Drive() {
  // The clock is a member of this drive, so the engine stops before the clock is taken from it.
  // The chat pace goes back to 1, or it would hold for the next drive too.
  Engine::Stop();
  Time::SetClock(nullptr);
  chatPace = 1;
}

// --- Time ---

void Drive::Frame(int count) {
  for (int i = 0; i < count; ++i) {
    // The waiting comes before the clock moves, so a slow server costs real time but no time of
    // the test.
    if (!Http::Wait(Patience) || !WaitForChat() || !Relay::Wait(Patience))
      throw std::runtime_error("a server doesn't answer");
    clock.seconds += FrameSeconds;
    if (beforeFrame) beforeFrame();
    runFrame();
    if (Time::FrameCount() % FramesBetweenLooks == 0 && IsTest()) LookAtScene();
  }
}

void Drive::Run(double seconds) {
  // Sums of 1/60 aren't exact. The half frame of slack makes half a second 30 frames, where a
  // rounding error could otherwise bring a 31st.
  for (double end = clock.seconds + seconds; clock.seconds < end - FrameSeconds / 2;) Frame();
}

// --- Fingers ---

void Drive::Press(Vector2 place) {
  input->Press(place);
  Frame();
}

void Drive::Move(Vector2 place) {
  input->Move(place);
  Frame();
}

void Drive::Release(Vector2 place) {
  input->Release(place);
  Frame();
}

void Drive::Tap(Vector2 place) {
  Press(place);
  Release(place);
}

void Drive::Drag(Vector2 from, Vector2 to, double seconds) {
  Press(from);
  // A quarter of a second gives 15 moves, and 17 frames with press and release. A drag shorter
  // than a frame still gets one move, which ends at `to`.
  int steps = std::max(1, static_cast<int>(seconds / FrameSeconds));
  for (int i = 1; i <= steps; ++i)
    Move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
  Release(to);
}

void Drive::Tap(std::string_view path) {
  if (auto place = PlaceOf(path)) Tap(*place);
}

void Drive::Press(std::string_view path) {
  if (auto place = PlaceOf(path)) Press(*place);
}

std::optional<Vector2> Drive::PlaceOf(std::string_view path) {
  Ref<SceneObject> object = Scene::Find(path);
  std::optional<Vector2> place;
  if (object) place = TouchReceiver::PointOn(*object);
  EXPECT_TRUE(place) << path << (object ? " can't be reached by a finger" : " is not there");
  return place;
}

void Drive::Type(std::string text) {
  input->Type(std::move(text));
  Frame();
}

void Drive::PressKey(Key key) {
  input->PressKey(key);
  Frame();
}

// --- What is shown ---

Image Drive::Picture() {
  Window::SetDrawing(true);
  Frame();
  Window::SetDrawing(false);
  for (const std::string& mistake : ShownTexts::Mistakes()) Faults::Report(mistake);
  return Window::Read();
}
