#pragma once

#include <string>

#include "engine/drawing/Image.h"

namespace engine {

// The program's one window, or what stands in for it on a machine without a display.
class Window {
 public:
  enum class Kind {
    Shown,
    Offscreen,  // draws the same pictures, for nobody
    None        // draws nothing; everything else behaves the same
  };

  // False, and a line in the log, without a display. To fit the display, a shown one shrinks in its
  // proportions.
  static bool Open(Kind kind, int width, int height, const std::string& title = "", bool fitsDisplay = false);

  // In pixels. Before it is open it is 640 × 1136 and of the kind None.
  static int Width();
  static int Height();
  static void Resize(int width, int height);
  // On devices that can be turned: whether the picture turns with them. Else it stays upright.
  static void SetTurning(bool turnsWithDevice);
  static bool Turns();

  static bool Draws();  // whether anything is worth drawing
  // Off, frames run without being drawn: for tests that look at few of them.
  static void SetDrawing(bool drawing);
  static bool IsShown();
  static bool IsMinimized();
  // Shows what was drawn.
  static void Present();
  // What was drawn last; clear for the kind None.
  static Image Read();
  // How many draw calls the last shown picture took.
  static int DrawCalls();
};

}  // namespace engine
