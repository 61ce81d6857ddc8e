/*
 * Sets up the root and both cameras of a battle on top of ScreenDrive, so presentation tests can
 * draw and point without any rules running. The Strip helpers turn pictures, or moments of a
 * running drive, into one half-size image.
 */
#pragma once

#include <vector>

#include "battle/presentation/cameras/BackgroundCam.h"
#include "battle/presentation/cameras/CamControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "support/ScreenDrive.h"

// The cameras and the root of a battle, without its rules.
class Stage : public ScreenDrive {
 public:
  explicit Stage(Options options = {.draws = false}) : ScreenDrive(options) {
    Frame();
    GPObjs::Create();
    GP::BackgroundCam::instance()->SetInactive();

    auto cameras = engine::Resources::Load<engine::Template>("GameplayLogic")->Make();
    auto flat = cameras->Find("Field camera"), deep = cameras->Find("Scene camera");
    for (const auto& camera : {flat, deep}) camera->SetActive(true);
    // The flat camera is set up first, because the deep one is then given a pointer to it.
    cam2D.Init(flat, SymbolicConstant::camWidthToHeight, true);
    cam3D.Init(deep, 10, &cam2D, 0, false);
    cam3D.myCam->background = engine::Color::FromBytes(70, 96, 110);
  }

  engine::Vector2 PixelOf(engine::Vector3 place) const { return cam2D.myCam->WorldToScreen(place).xy(); }

  Cam2DControl cam2D;
  Cam3DControl cam3D;
};

// Pictures side by side, in half their size.
inline engine::Image Strip(const std::vector<engine::Image>& frames) {
  // The first picture sets the size for all, so the list can't be empty and no other picture may
  // be smaller.
  int width = frames.front().width / 2, height = frames.front().height / 2;
  engine::Image strip(width * static_cast<int>(frames.size()), height);
  for (int x = 0; x < strip.width; ++x)
    for (int y = 0; y < height; ++y) {
      // x / width picks the picture and x % width the column in it: with a width of 100, x = 250
      // reads columns 100 and 101 of the third picture. The four pixels are averaged.
      const engine::Image& frame = frames[static_cast<size_t>(x / width)];
      auto at = [&](int right, int up) { return engine::Color(frame.At(x % width * 2 + right, y * 2 + up)); };
      strip.At(x, y) = engine::Color32((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1)) * 0.25f);
    }
  return strip;
}

// What is shown at these times from now on.
inline engine::Image Strip(Drive& drive, std::initializer_list<double> times) {
  std::vector<engine::Image> frames;
  double start = drive.clock.seconds;
  for (double time : times) {
    // Times count from the start, not from the previous picture, so they must rise. Each run stops
    // one frame length short of its moment before the picture is taken.
    drive.Run(start + time - Drive::FrameSeconds - drive.clock.seconds);
    frames.push_back(drive.Picture());
  }
  return Strip(frames);
}
