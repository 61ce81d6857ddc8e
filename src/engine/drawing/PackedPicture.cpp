/*
 * Splits a packed picture into strips and hands their pixels to the caller from the lowest row up,
 * on the calling thread. Small pictures are unpacked right there, through one reused buffer. For
 * larger ones, helper threads share out the strips in turn, and the caller collects them in the
 * same turn, so the order holds whichever thread is faster. Two semaphores in each helper pass its
 * two buffers back and forth.
 */
#include "engine/drawing/PackedPicture.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <semaphore>
#include <thread>

#include "engine/formats/Compression.h"

namespace engine {

namespace {

// Takes that many bytes from the front; fewer are left for a damaged file.
std::string_view Take(std::string_view* bytes, size_t count) {
  const std::string_view taken = bytes->substr(0, count);
  bytes->remove_prefix(taken.size());
  return taken;
}

size_t Number(std::string_view bytes) {
  size_t number = 0;
  // Goes from the last byte to the first, so the first counts least: 10 02 00 00 in hexadecimal is
  // 0x210, or 528.
  for (size_t i = bytes.size(); i-- > 0;) number = number << 8 | static_cast<unsigned char>(bytes[i]);
  return number;
}

struct Strip {
  int row = 0, rows = 0;
  std::string_view packed;
};

bool UnpackStrip(const Strip& strip, int width, std::vector<Color32>& pixels) {
  const size_t count = static_cast<size_t>(width) * strip.rows;
  // The buffer never shrinks, so after a shorter last strip it still has older pixels behind the
  // new ones.
  if (pixels.size() < count) pixels.resize(count);
  return Compression::UnpackLz4(strip.packed, pixels.data(), sizeof(Color32) * count);
}

// Unpacks every so many strips on a thread of its own, at most two ahead of who takes them.
class StripHelper {
 public:
  StripHelper(const std::vector<Strip>& strips, size_t first, size_t step, int width)
      : _thread([=, this, &strips] {
          for (size_t i = first; i < strips.size(); i += step) {
            _free.acquire();
            if (_isEnding) return;
            // Strips of one helper alternate between its buffers. With a step of 3, helper 1
            // unpacks strips 1, 4 and 7 into buffers 0, 1 and 0, which is how `_taken` counts them
            // too.
            _isGood[i / step % 2] = UnpackStrip(strips[i], width, _pixels[i / step % 2]);
            _full.release();
          }
        }) {}
  ~StripHelper() {
    // Set before the release, so that a thread woken by it sees the flag and returns; otherwise
    // joining it could wait forever.
    _isEnding = true;
    _free.release();
  }

  // The next strip's pixels, until `Return`; null for damaged bytes.
  const Color32* Take() {
    _full.acquire();
    return _isGood[_taken % 2] ? _pixels[_taken % 2].data() : nullptr;
  }
  void Return() {
    ++_taken;
    _free.release();
  }

 private:
  std::vector<Color32> _pixels[2];
  bool _isGood[2] = {};
  size_t _taken = 0;
  std::atomic<bool> _isEnding = false;
  std::counting_semaphore<> _free{2}, _full{0};
  std::jthread _thread;  // last: it uses all of the others
};

}  // namespace

bool PackedPicture::Unpack(std::string_view bytes,
                           const std::function<void(int row, int rows, const Color32* pixels)>& take) {
  const std::optional<Image> head = Image::HeadOfPacked(bytes);
  if (!head) return false;
  bytes.remove_prefix(bytes.find('\n') + 1);
  const int most = std::min(RowsOfStrip(head->width), head->height);
  std::vector<Strip> strips;
  for (int row = 0; row < head->height; row += most)
    strips.push_back({row, std::min(most, head->height - row), Take(&bytes, Number(Take(&bytes, 4)))});

  constexpr size_t StripsOfHelper = 16, MostHelpers = 3;  // fewer strips take no longer than a thread's start
  // 40 strips get two helpers. Where the number of processors is unknown it is 0, and this thread
  // does the work.
  const size_t helpers =
      std::min({strips.size() / StripsOfHelper, MostHelpers, size_t{std::thread::hardware_concurrency()}});
  if (helpers == 0) {
    std::vector<Color32> pixels;
    return std::ranges::all_of(strips, [&](const Strip& strip) {
      if (!UnpackStrip(strip, head->width, pixels)) return false;
      take(strip.row, strip.rows, pixels.data());
      return true;
    });
  }
  // A deque, because a helper's thread holds its address and so it can't be moved.
  std::deque<StripHelper> helping;
  for (size_t i = 0; i < helpers; ++i) helping.emplace_back(strips, i, helpers, head->width);
  for (size_t i = 0; i < strips.size(); ++i) {
    StripHelper& helper = helping[i % helpers];
    const Color32* pixels = helper.Take();
    if (!pixels) return false;
    take(strips[i].row, strips[i].rows, pixels);
    helper.Return();
  }
  return true;
}

}  // namespace engine
