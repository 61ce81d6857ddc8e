#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Image.h"
#include "engine/input/Input.h"
#include "engine/input/ScriptedInput.h"
#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Storage.h"
#include "engine/platform/Window.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Template.h"
#include "engine/scene/Time.h"

namespace {

// tools/play-help.txt explains the options.
constexpr const char* AboutSettings =
    "Settings, also from the environment as ORLUNDE_… or from settings.txt in the game's data folder:\n";

struct ScriptedTouch {
  double at;
  engine::Vector2 from, to;
};

struct Options {
  int width = 640, height = 1136;
  std::string scene = "Main", picture;
  bool window = true, fitsDisplay = true, wholeLog = false;
  double seconds = 0;
  std::vector<ScriptedTouch> touches;
};

[[noreturn]] void Stop(const std::string& why) {
  std::fprintf(stderr, "%s\n", why.c_str());
  std::quick_exit(1);
}

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string argument = arguments[i];
    size_t equals = argument.find('=');
    std::string name = argument.substr(0, equals);
    std::string value = equals == std::string::npos ? "" : argument.substr(equals + 1);
    ScriptedTouch touch{};
    if (name == "--list-settings") {
      std::printf("%s%s", AboutSettings, engine::Setting::Describe().c_str());
      std::exit(0);
    } else if (name == "--size" &&
               std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) == 2) {
      options.fitsDisplay = false;
    } else if (name == "--log") {
      options.wholeLog = true;
    } else if (name == "--scene" && !value.empty()) {
      options.scene = value;
    } else if (name == "--no-window") {
      options.window = false;
    } else if (name == "--seconds" && std::sscanf(value.c_str(), "%lf", &options.seconds) == 1) {
    } else if (name == "--tap" &&
               std::sscanf(value.c_str(), "%lf,%f,%f", &touch.at, &touch.from.x, &touch.from.y) == 3) {
      touch.to = touch.from;
      options.touches.push_back(touch);
    } else if (name == "--drag" && std::sscanf(value.c_str(), "%lf,%f,%f,%f,%f", &touch.at, &touch.from.x,
                                               &touch.from.y, &touch.to.x, &touch.to.y) == 5) {
      options.touches.push_back(touch);
    } else if (name == "--picture" && !value.empty()) {
      options.picture = value;
    } else if (name == "--settings" && engine::Setting::ReadFile(value)) {
    } else if (!engine::Setting::ReadArgument(argument)) {
      Stop("Unknown option or bad value: " + argument + "\n./play --help lists them.");
    }
  }
  if (!options.window && options.seconds <= 0) Stop("--no-window needs --seconds: how long the game runs.");
  return options;
}

// Moves the script's fingers, a quarter of a second each.
void PlayTouches(const Options& options, engine::ScriptedInput& input, double before, double now) {
  constexpr double Length = 0.25;
  for (const ScriptedTouch& touch : options.touches) {
    if (now < touch.at || before >= touch.at + Length) continue;
    auto share = static_cast<float>(std::min(1.0, (now - touch.at) / Length));
    engine::Vector2 place = touch.from + (touch.to - touch.from) * share;
    if (before < touch.at)
      input.Press(touch.from);
    else if (share < 1)
      input.Move(place);
    else
      input.Release(touch.to);
  }
}

void RunScript(const Options& options) {
  auto input = std::make_shared<engine::ScriptedInput>();
  if (!options.window || !options.touches.empty()) engine::Input::SetSource(input);
  double start = engine::Time::RealNow(), before = 0;
  engine::Engine::Run([&] {
    double now = engine::Time::RealNow() - start;
    PlayTouches(options, *input, before, now);
    before = now;
    return now >= options.seconds;
  });
}

void ClaimDataFolder() {
  using engine::Storage::Claim;
  const std::string folder = engine::Storage::DataFolder();
  Claim claim = engine::Storage::ClaimDataFolder();
  if (claim == Claim::Taken)
    Stop("Orlunde is already running with the data in " + folder + ": close that game first.");
  if (claim == Claim::NotWritable)
    Stop("The game can't save in " + folder + ": make room on the disk, or allow writing there.");
}

void OpenWindow(const Options& options) {
  using engine::Window;
  auto kind = options.window ? Window::Kind::Shown : Window::Kind::Offscreen;
  if (!Window::Open(kind, options.width, options.height, "Orlunde", options.fitsDisplay))
    Stop(
        "There is no display to open a window on: start the game on a desktop, or try ./play --no-window "
        "--seconds=5 --picture=game.png");
}

bool SavePicture(const std::string& path) {
  std::ofstream file(path, std::ios::binary);
  file << engine::Window::Read().ToPng();
  file.close();
  return bool(file);
}

}  // namespace

int main(int count, char** arguments) {
  engine::Log::SetPrinted(engine::Log::Printed::Nothing);  // what goes wrong now is told in one sentence
  engine::Setting::ReadFile(engine::Storage::DataFolder() + "/settings.txt");
  Options options = ReadOptions(count, arguments);
  if (options.wholeLog) engine::Log::SetPrinted(engine::Log::Printed::All);
  if (!engine::Resources::Has<engine::Template>(options.scene))
    Stop("There is no scene \"" + options.scene + "\": leave --scene out, or name one such as Gallery.");
  ClaimDataFolder();
  OpenWindow(options);
  if (!options.wholeLog) engine::Log::SetPrinted(engine::Log::Printed::Errors);

  engine::Engine::Start(options.scene);
  if (options.seconds > 0)
    RunScript(options);
  else
    engine::Engine::Run();

  bool isPictureLost = !options.picture.empty() && !SavePicture(options.picture);
  engine::Engine::Stop();
  if (isPictureLost)
    Stop("The picture can't be written to " + options.picture +
         ": name a place in a folder that you may write to.");
}
