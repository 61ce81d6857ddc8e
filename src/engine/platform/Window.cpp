/*
 * Keeps the window, its OpenGL ES context and the graphics device in one state, which the static
 * methods of Window and GraphicsDevice share. Open first closes what was there, so it can be
 * called again, and leaves a device behind whether it succeeds or not: a GlDevice for a window
 * that opened, else a plain GraphicsDevice. Drawing code can therefore use the device without
 * asking what kind of window there is. Present ends a frame: it stores the frame's draw calls and
 * takes up a size that has changed meanwhile.
 */
#include "engine/platform/Window.h"

#include <SDL.h>
#include <dlfcn.h>
#include <link.h>

#include <algorithm>
#include <memory>
#include <numeric>

#include "engine/drawing/GlDevice.h"
#include "engine/objects/Global.h"
#include "engine/platform/Log.h"

namespace engine {

namespace {

struct WindowState {
  WindowState() = default;
  WindowState(const WindowState&) = delete;
  ~WindowState() { Close(); }
  // Goes from the dependent to what it depends on: the device, then the context, the window and
  // SDL's video part. Each is cleared as it goes, so that closing twice, or closing after an
  // opening that stopped halfway, does no harm.
  void Close() {
    device.reset();
    if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    if (std::exchange(started, false)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  Window::Kind kind = Window::Kind::None;
  bool drawing = true, turns = true;
  int width = 640, height = 1136;
  int drawCalls = 0;
  bool started = false;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  std::unique_ptr<GraphicsDevice> device = std::make_unique<GraphicsDevice>();
};
Global<WindowState> windowState;

// What the graphics driver keeps until the program ends would look lost to a leak checker if the driver's
// libraries were gone by then.
void KeepLibrariesLoaded() {
  dl_iterate_phdr(
      [](dl_phdr_info* library, size_t, void*) {
        if (library->dlpi_name && *library->dlpi_name)
          dlopen(library->dlpi_name, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
        // Anything but 0 would end the walk through the libraries.
        return 0;
      },
      nullptr);
}

// Shrinks in whole steps of the smallest size with the same proportions. For 640 × 1136 the common
// divisor is 16, so a step is 40 × 71; with 1280 × 800 usable, (800 - 80) / 71 allows 10 steps,
// which gives 400 × 710. It never enlarges, as the divisor itself is one of the limits, and never
// goes below one step. A size without a common divisor is a single step and stays as it is.
void ShrinkToDisplay(WindowState& window) {
  constexpr int ForTheFrame = 80;  // the title bar, and as much below: the window is centred
  SDL_Rect usable;
  if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return;
  // Of exactly the same shape, or what was made for it would leave a gap.
  const int steps = std::gcd(window.width, window.height);
  const int width = window.width / steps, height = window.height / steps;
  const int fitting = std::min({steps, usable.w / width, (usable.h - ForTheFrame) / height});
  window.width = width * std::max(fitting, 1);
  window.height = height * std::max(fitting, 1);
}

bool OpenWindow(WindowState& to, const std::string& title, bool fitsDisplay) {
  bool shown = to.kind == Window::Kind::Shown;
  // SDL chooses its driver while it starts, so this hint has to come before SDL_InitSubSystem.
  if (!shown) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // Set before the next way out, so that Close also shuts SDL down when a later step fails.
  to.started = true;
  // Without a display, SDL falls back on drivers that show nothing.
  std::string_view driver = SDL_GetCurrentVideoDriver();
  if (shown && (driver == "offscreen" || driver == "dummy")) {
    // Open logs SDL's last error, and SDL itself sees nothing wrong with these drivers.
    SDL_SetError("no display");
    return false;
  }
  if (shown && fitsDisplay) ShrinkToDisplay(to);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  Uint32 flags = SDL_WINDOW_OPENGL | (shown ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0);
  to.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, to.width,
                               to.height, flags);
  if (!to.window) return false;
  to.context = SDL_GL_CreateContext(to.window);
  if (!to.context) return false;
  KeepLibrariesLoaded();
  if (shown) {
    SDL_GL_SetSwapInterval(1);
    // On a high-density display the drawable has more pixels than the window has units. From here
    // on the size is in pixels, and the device is made to that size.
    SDL_GL_GetDrawableSize(to.window, &to.width, &to.height);
  }
  to.device = std::make_unique<GlDevice>(to.width, to.height);
  return true;
}

}  // namespace

// Numbers the devices from 1 in the order they are made, the plain ones included, so that a device
// made by a new Open has another number than the one before it.
GraphicsDevice::GraphicsDevice()
    : serial([] {
        static uint32_t last = 0;
        return ++last;
      }()) {}

GraphicsDevice& GraphicsDevice::Get() {
  return *windowState->device;
}
// Null if the shared state does not exist, for callers that can't count on it as Get does.
GraphicsDevice* GraphicsDevice::Existing() {
  return windowState.Exists() ? windowState->device.get() : nullptr;
}

bool Window::Open(Kind kind, int width, int height, const std::string& title, bool fitsDisplay) {
  windowState->Close();
  windowState->device = std::make_unique<GraphicsDevice>();
  windowState->kind = kind;
  windowState->width = std::clamp(width, 1, 8192);
  windowState->height = std::clamp(height, 1, 8192);
  if (kind == Kind::None || OpenWindow(*windowState, title, fitsDisplay)) return true;
  // Logged before Close, whose calls into SDL could replace the error text.
  Log::Error(std::string("The window could not be opened: ") + SDL_GetError());
  windowState->Close();
  windowState->device = std::make_unique<GraphicsDevice>();
  windowState->kind = Kind::None;
  return false;
}

int Window::Width() {
  return windowState->width;
}
int Window::Height() {
  return windowState->height;
}

void Window::Resize(int width, int height) {
  windowState->width = std::clamp(width, 1, 8192);
  windowState->height = std::clamp(height, 1, 8192);
  if (windowState->kind == Kind::Shown)
    SDL_SetWindowSize(windowState->window, windowState->width, windowState->height);
  // The device follows the new size for every kind, while only a shown window has its SDL window
  // resized.
  windowState->device->ResizeScreen(windowState->width, windowState->height);
}

void Window::SetTurning(bool turnsWithDevice) {
  windowState->turns = turnsWithDevice;
  SDL_SetHint(SDL_HINT_ORIENTATIONS, turnsWithDevice ? "" : "Portrait PortraitUpsideDown");
}
bool Window::Turns() {
  return windowState->turns;
}

bool Window::Draws() {
  return windowState->kind != Kind::None && windowState->drawing;
}
void Window::SetDrawing(bool drawing) {
  windowState->drawing = drawing;
}
bool Window::IsShown() {
  return windowState->kind == Kind::Shown;
}

bool Window::IsMinimized() {
  return IsShown() && SDL_GetWindowFlags(windowState->window) & SDL_WINDOW_MINIMIZED;
}

void Window::Present() {
  // Reset to 0 for each frame and for every kind, so DrawCalls also works for a window that is not
  // shown.
  windowState->drawCalls = std::exchange(windowState->device->drawCalls, 0);
  if (windowState->kind != Kind::Shown) return;
  windowState->device->ShowScreen();
  SDL_GL_SwapWindow(windowState->window);
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(windowState->window, &width, &height);
  // The user may have resized the window since the last frame. The device is resized only after
  // the swap, so the finished picture is shown at its old size and the next is drawn at the new
  // one.
  if (width == windowState->width && height == windowState->height) return;
  windowState->width = width;
  windowState->height = height;
  windowState->device->ResizeScreen(width, height);
}

Image Window::Read() {
  Image image(windowState->width, windowState->height);
  windowState->device->Read(0, image);
  return image;
}

int Window::DrawCalls() {
  return windowState->drawCalls;
}

}  // namespace engine
