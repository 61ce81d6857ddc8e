#include "engine/drawing/PackedPicture.h"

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
  for (size_t i = bytes.size(); i-- > 0;) number = number << 8 | static_cast<unsigned char>(bytes[i]);
  return number;
}

}  // namespace

bool PackedPicture::Unpack(std::string_view bytes,
                           const std::function<void(int row, int rows, const Color32* pixels)>& take) {
  const std::optional<Image> head = Image::HeadOfPacked(bytes);
  if (!head) return false;
  bytes.remove_prefix(bytes.find('\n') + 1);
  const int most = std::min(RowsOfStrip(head->width), head->height);
  std::vector<Color32> pixels(static_cast<size_t>(head->width) * most);
  for (int row = 0; row < head->height; row += most) {
    const int rows = std::min(most, head->height - row);
    const std::string_view packed = Take(&bytes, Number(Take(&bytes, 4)));
    const size_t size = sizeof(Color32) * static_cast<size_t>(head->width) * rows;
    if (!Compression::UnpackLz4(packed, pixels.data(), size)) return false;
    take(row, rows, pixels.data());
  }
  return true;
}

}  // namespace engine
