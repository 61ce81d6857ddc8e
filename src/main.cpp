/*
 * Starts the game from the command line. The settings file is read first, then the arguments, then
 * the names of scene and screen are checked, and only after that are the data folder claimed and
 * the window opened. A step that fails goes through one helper, which prints a sentence and ends
 * the program with code 1. The engine then runs for a set time under a script, or until its own
 * loop returns. The picture and the script's text check are taken while the engine is still up,
 * and reported once it has stopped.
 */
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <string>

#include "debug/DirectToScreen.h"
#include "debug/ScriptedPlay.h"
#include "debug/pages/DebugOptions.h"
#include "engine/drawing/Image.h"
#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Storage.h"
#include "engine/platform/Window.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Template.h"

namespace {

// tools/play-help.txt explains the options.
constexpr const char* AboutSettings =
    "Settings, also from the environment as ORLUNDE_… or from settings.txt in the game's data folder:\n";

struct Options {
  // The size stands unless --size gives another, which also turns fitsDisplay off.
  int width = 640, height = 1136;
  std::string scene = "Main", picture;
  bool window = true, fitsDisplay = true, wholeLog = false, debug = false;
  // Zero means no limit: main then calls the engine's own loop, not the script.
  double seconds = 0;
  ScriptedPlay script;
};

// quick_exit skips the atexit handlers and static destructors, so TellOfLostDisplay adds no second
// message to this one.
[[noreturn]] void Stop(const std::string& why) {
  std::fprintf(stderr, "%s\n", why.c_str());
  std::quick_exit(1);
}

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string argument = arguments[i];
    size_t equals = argument.find('=');
    // Without an equals sign the position is npos, and substr then takes the whole argument as the
    // name.
    std::string name = argument.substr(0, equals);
    std::string value = equals == std::string::npos ? "" : argument.substr(equals + 1);
    // A branch with an empty body has done its work in the condition. A known name with a bad
    // value falls through to the settings: --size=800x600 reads two numbers, but --size=800 only
    // one, and ends in the last branch.
    if (name == "--list-settings") {
      std::printf("%s%s", AboutSettings, engine::Setting::Describe().c_str());
      std::exit(0);
    } else if (name == "--size" &&
               std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) == 2) {
      options.fitsDisplay = false;
    } else if (name == "--log") {
      options.wholeLog = true;
    } else if (name == "--debug") {
      options.debug = true;
    } else if (name == "--scene" && !value.empty()) {
      options.scene = value;
    } else if (name == "--no-window") {
      options.window = false;
    } else if (name == "--seconds" && std::sscanf(value.c_str(), "%lf", &options.seconds) == 1) {
    } else if (options.script.ReadOption(name, value)) {
    } else if (name == "--picture" && !value.empty()) {
      options.picture = value;
    } else if (name == "--settings" && engine::Setting::ReadFile(value)) {
    } else if (!engine::Setting::ReadArgument(argument)) {
      Stop("Unknown option or bad value: " + argument + "\n./play --help lists them.");
    }
  }
  // Asked after the loop, so the two options may come in either order.
  if (!options.window && options.seconds <= 0) Stop("--no-window needs --seconds: how long the game runs.");
  return options;
}

void ClaimDataFolder() {
  using engine::Storage::Claim;
  const std::string folder = engine::Storage::DataFolder();
  Claim claim = engine::Storage::ClaimDataFolder();
  if (claim == Claim::Taken)
    Stop("Orlunde is already running with the data in " + folder +
         ": close that game first, or play beside it with ./play --player=NAME.");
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

// Without its display, Xlib ends the program with a line of its own.
void TellOfLostDisplay() {
  if (engine::Window::IsShown())
    std::fputs("The display is gone, and the game with it: start the game again when there is one.\n",
               stderr);
}

bool SavePicture(const std::string& path) {
  // If the file doesn't open, the stream is already in its failed state, and the write below
  // changes nothing.
  std::ofstream file(path, std::ios::binary);
  file << engine::Window::Read().ToPng();
  // Closing writes out what is still buffered, so the result must be read after it, or a full disk
  // could go unnoticed.
  file.close();
  return bool(file);
}

}  // namespace

int main(int count, char** arguments) {
  engine::Log::SetPrinted(engine::Log::Printed::Nothing);  // what goes wrong now is told in one sentence
  // Read before the arguments, so those are applied last. The result is ignored: without the file
  // the game still starts.
  engine::Setting::ReadFile(engine::Storage::DataFolder() + "/settings.txt");
  Options options = ReadOptions(count, arguments);
  if (options.wholeLog) engine::Log::SetPrinted(engine::Log::Printed::All);
  if (!engine::Resources::Has<engine::Template>(options.scene))
    Stop("There is no scene \"" + options.scene + "\": leave --scene out, or name one such as Gallery.");
  if (std::optional<std::string> unknown = DirectToScreen::UnknownScreen())
    Stop("There is no screen \"" + *unknown + "\": leave --open out, or name one such as GachaTopView.");
  // After the checks of the names, so a mistyped one is told before the folder is claimed.
  ClaimDataFolder();
  if (options.debug) DebugOptions::DebugThisRun();
  OpenWindow(options);
  // Runs at the end of main and at std::exit, hence the handler's own test of whether the window
  // still shows.
  std::atexit(&TellOfLostDisplay);
  if (!options.wholeLog) engine::Log::SetPrinted(engine::Log::Printed::Errors);

  engine::Engine::Start(options.scene);
  if (options.seconds > 0)
    options.script.Run(options.seconds);
  else
    engine::Engine::Run();

  // Must come before Engine::Stop, as it reads the window. An empty path means that no picture was
  // asked for, and counts as no loss.
  bool isPictureLost = !options.picture.empty() && !SavePicture(options.picture);
  std::optional<std::string> missing = options.script.MissingText();
  engine::Engine::Stop();
  // Stop doesn't return, so if the picture is lost too, only the missing text is told.
  if (missing)
    Stop("Nothing on the screen says \"" + *missing + "\": --picture=game.png shows what is there.");
  if (isPictureLost)
    Stop("The picture can't be written to " + options.picture +
         ": name a place in a folder that you may write to.");
}
