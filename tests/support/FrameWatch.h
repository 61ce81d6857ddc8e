#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <vector>

// Times each frame of whatever is played while it lives, over restarts too, and names what the slow ones did.
// It counts the processor time of the game's thread, with the drawing but without the GPU's part: what is
// played has to begin after it.
//
//   FrameWatch watch;
//   Player player(server, {});
//   player.Taps("ショップ");
//   std::cout << watch.Report();
class FrameWatch {
 public:
  FrameWatch();
  ~FrameWatch();
  FrameWatch(const FrameWatch&) = delete;
  FrameWatch& operator=(const FrameWatch&) = delete;

  std::function<std::string()> deed;  // what the player is about, for the report

  // --- Outside the loading overlay, in milliseconds ---

  double SlowestFrame() const { return _Slowest(_frames); }
  double SlowFramesOf1000() const;  // those of more than 4 ms
  // From a tap to the first frame of the next screen or dialog, where no request lies between.
  double SlowestTap() const { return _Slowest(_taps); }

  // --- Memory ---

  static double Megabytes();  // the game's own, without the pictures that the GPU holds
  static double MegabytesOfPictures();
  // Of both where they were most together.
  double PeakMegabytes() const { return _peak; }
  double PeakMegabytesOfPictures() const { return _peakOfPictures; }

  std::string Report() const;  // the slowest frames and taps, and what took the memory

 private:
  struct Moment {
    double milliseconds;
    std::string what;
  };
  struct Tap {
    std::string on;
    std::vector<std::string> screens;  // that were there already
    double milliseconds = 0;
    int frames = 0;
  };
  static double _Slowest(const std::vector<Moment>& moments) {
    return moments.empty() ? 0 : moments.front().milliseconds;
  }

  void _RunFrame();
  void _FollowTap(double milliseconds);
  // Among the slowest, which are sorted.
  void _Note(std::vector<Moment>& moments, double milliseconds, const std::string& what) const;

  std::vector<Moment> _frames, _loadingFrames, _taps;
  Tap _tap;  // the last one, until it has led somewhere
  size_t _frameCount = 0, _slowCount = 0;
  double _peak = 0, _peakOfPictures = 0;
  std::string _largest;  // at that peak
};
