/*
 * Holds pictures on the graphics device. Those read as resources also keep their packed bytes, so
 * that the device can drop their pixels and get them again. `_Unpack` does both: it uploads a
 * picture that isn't there and then drops the longest unused ones while the device holds more than
 * its room. The textures share the device's `unpacked`, which maps each of them to the frame of
 * its last use. `Update` takes a texture out of that exchange, as its pixels no longer match the
 * packed bytes. Device numbers count only for the device whose serial the texture remembers.
 */
#include "engine/drawing/Texture.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/PackedPicture.h"
#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/resources/Heads.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

Global<std::shared_ptr<Texture>> white;
Global<bool> unpacksLate;
constexpr size_t HeadSize = 64;        // the most that a picture's first line takes
constexpr uint64_t FramesInUse = 20;   // what was drawn that lately may come again at once
constexpr uint64_t FramesAhead = 180;  // what was read is drawn by then: a battle loads for some seconds

// What the device gets: `scratch` holds the bytes of textures that keep only alpha.
const void* BytesOf(const Image& image, Texture::Format format, std::string& scratch) {
  // The result points into `image` or `scratch`, so both have to live until the device has read
  // it.
  if (format == Texture::Format::Color) return image.pixels.data();
  scratch.resize(image.pixels.size());
  std::transform(image.pixels.begin(), image.pixels.end(), scratch.begin(),
                 [](Color32 pixel) { return static_cast<char>(pixel.a); });
  return scratch.data();
}

// The picture whose head has been read. Where its file is gone by now or holds another size, that head.
std::string ReadWhole(const std::string& path, const std::string& head) {
  std::string bytes = Resources::ReadFile(path + Texture::Extension).value_or("");
  // The new bytes must begin with the same first line, line end included, as width and height were
  // already taken from it.
  const std::string_view firstLine = std::string_view(head).substr(0, head.find('\n') + 1);
  return bytes.starts_with(firstLine) ? bytes : head;
}

}  // namespace

Texture::Texture(int width, int height, Options options)
    : _width(width), _height(height), _options(options), _device(GraphicsDevice::Get().serial) {}

Texture::~Texture() {
  // The number in `_id` means nothing to a later device, so it is dropped only where the serial
  // still matches. `unpacked` holds plain pointers, and this one would dangle there.
  GraphicsDevice* device = GraphicsDevice::Existing();
  if (!device || device->serial != _device) return;
  device->unpacked.erase(this);
  if (_id) device->DropTexture(_id);
}

// Textures made here have no packed bytes and don't enter `unpacked`, so making room leaves them
// alone.
std::shared_ptr<Texture> Texture::Make(const Image& image, Options options) {
  auto texture = Loaded::Own(new Texture(image.width, image.height, options));
  std::string scratch;
  GraphicsDevice& device = GraphicsDevice::Get();
  texture->_id =
      device.MakeTexture(image.width, image.height, options.format, BytesOf(image, options.format, scratch));
  device.SetSampling(texture->_id, options.smooth, options.repeat);
  texture->pixelsPerUnit = image.pixelsPerUnit;
  if (options.readable) texture->_pixels = std::make_unique<Image>(image);
  return texture;
}

std::shared_ptr<Texture> Texture::MakeAlpha(int width, int height, const uint8_t* alphas) {
  auto texture = Loaded::Own(new Texture(width, height, {.format = Format::Alpha}));
  texture->_id = GraphicsDevice::Get().MakeTexture(width, height, Format::Alpha, alphas);
  GraphicsDevice::Get().SetSampling(texture->_id, true, false);
  return texture;
}

std::shared_ptr<Texture> Texture::FromPng(std::string_view bytes, Options options) {
  std::optional<Image> image = Image::FromPng(bytes);
  return image ? Make(*image, options) : nullptr;
}

std::shared_ptr<Texture> Texture::ReadResource(std::string bytes, const std::string& path) {
  std::optional<Image> head = Image::HeadOfPacked(bytes);
  if (!head) return nullptr;
  auto texture = Loaded::Own(new Texture(head->width, head->height, {}));
  texture->pixelsPerUnit = head->pixelsPerUnit;
  texture->name = texture->_path = path;
  texture->_packed = std::move(bytes);
  if (*unpacksLate) return texture;
  texture->_Unpack();
  // `_Unpack` leaves no number when the bytes turn out to be damaged.
  if (!texture->_id) return nullptr;
  // `_Unpack` has just entered the current frame. Read in frame 1000, the texture stands at 1180
  // and can't be dropped before frame 1200, unless a use in between sets the entry back to its own
  // frame.
  GraphicsDevice::Get().unpacked[texture.get()] += FramesAhead;
  return texture;
}

void Texture::SetUnpackingLate(bool late) {
  *unpacksLate = late;
  // `_Unpack` takes packed bytes of exactly this size for a mere head and reads the file then.
  if (late) ReadOnlyHeads(Extension, HeadSize);
}

// Packed, a picture takes a tenth or less: those bytes stay, and the device holds what is drawn.
void Texture::_Unpack() const {
  // Nothing to do for textures made from pixels, changed by `Update` or found damaged.
  if (_packed.empty()) return;
  GraphicsDevice& device = GraphicsDevice::Get();
  auto& unpacked = device.unpacked;
  const uint64_t now = Time::FrameCount();
  // Entered before room is made below: the current frame counts as in use, so the loop can't drop
  // this very texture.
  unpacked[this] = now;
  if (!_id) {
    // A whole picture that happens to have this size is just read once more.
    if (_packed.size() == HeadSize) _packed = ReadWhole(_path, _packed);
    // Made without pixels, then filled strip by strip as the rows are unpacked.
    _id = device.MakeTexture(_width, _height, Format::Color, nullptr);
    const bool isWhole = PackedPicture::Unpack(_packed, [&](int row, int rows, const Color32* pixels) {
      device.UpdateTexture(_id, 0, row, _width, rows, Format::Color, pixels);
    });
    // Without packed bytes later calls return at once, so the fault is reported once for a texture
    // and not in each frame.
    if (!isWhole) {
      device.DropTexture(std::exchange(_id, 0));
      unpacked.erase(this);
      _packed.clear();
      return Faults::Missing("readable resource", _path + Extension);
    }
    device.SetSampling(_id, _options.smooth, _options.repeat);
  } else if (now % FramesInUse != 0) {
    return;  // a look now and then is enough
  }

  // Reached after each upload, but for textures already there only in frames that divide by 20.
  size_t bytes = 0;
  for (const auto& [texture, lastUse] : unpacked) bytes += texture->MemorySize();
  while (bytes > device.room) {
    const auto oldest =
        std::ranges::min_element(unpacked, {}, [](const auto& entry) { return entry.second; });
    // The room is a soft limit: if even the longest unused texture was needed lately, all stay.
    // One last used in frame 480 stays in frame 499 and may go in frame 500.
    if (now < oldest->second + FramesInUse) break;
    const Texture& texture = *oldest->first;
    bytes -= texture.MemorySize();
    // With its number back at 0 but its packed bytes kept, the texture is uploaded again by its
    // next `_Unpack`.
    device.DropTexture(std::exchange(texture._id, 0));
    unpacked.erase(oldest);
  }
}

const std::shared_ptr<Texture>& Texture::White() {
  std::shared_ptr<Texture>& texture = *white;
  // After a change of device the old pixel is unknown to the new one, so another is made.
  if (!texture || texture->_device != GraphicsDevice::Get().serial) texture = Make(Image(1, 1, Color32()));
  return texture;
}

void Texture::SetSmooth(bool smooth) {
  // Kept in the options even while the device holds nothing, as `_Unpack` applies them after each
  // upload.
  _options.smooth = smooth;
  if (_id) GraphicsDevice::Get().SetSampling(_id, smooth, _options.repeat);
}

void Texture::SetRepeat(bool repeat) {
  _options.repeat = repeat;
  if (_id) GraphicsDevice::Get().SetSampling(_id, _options.smooth, repeat);
}

void Texture::Update(int x, int y, const Image& part) {
  // Cuts the part to the texture. Ten columns put at x = -2 leave columns 0 to 7, which come from
  // columns 2 to 9 of the part.
  int left = std::max(x, 0), right = std::min(x + part.width, _width);
  int bottom = std::max(y, 0), top = std::min(y + part.height, _height);
  if (left >= right || bottom >= top) return;
  // Only some pixels are replaced, so the others have to be on the device first.
  _Unpack();
  GraphicsDevice::Get().unpacked.erase(this);  // what differs from the packed bytes has to stay
  _packed.clear();
  _packed.shrink_to_fit();
  const Image* inside = &part;
  Image cut;
  // The device takes rows without gaps, so a part that sticks out is copied into a smaller image.
  if (right - left != part.width || top - bottom != part.height) {
    cut = Image(right - left, top - bottom);
    for (int row = bottom; row < top; ++row)
      for (int column = left; column < right; ++column)
        cut.At(column - left, row - bottom) = part.At(column - x, row - y);
    inside = &cut;
  }
  std::string scratch;
  GraphicsDevice::Get().UpdateTexture(_id, left, bottom, inside->width, inside->height, _options.format,
                                      BytesOf(*inside, _options.format, scratch));
  if (_pixels)
    for (int row = 0; row < inside->height; ++row)
      std::copy_n(&inside->pixels[static_cast<size_t>(row) * inside->width], inside->width,
                  &_pixels->At(left, bottom + row));
}

void Texture::UpdateAlpha(int x, int y, int width, int height, const uint8_t* alphas) {
  GraphicsDevice::Get().UpdateTexture(_id, x, y, width, height, Format::Alpha, alphas);
}

// For a texture loaded by path the file is read at the first call and its pixels are kept. A file
// of another size by now is refused, as callers index by `_width` and `_height`. Failures aren't
// remembered: the next call tries again.
const Image* Texture::Pixels() const {
  if (!_pixels && !_path.empty())
    if (auto bytes = Resources::ReadFile(_path + Extension))
      if (auto image = Image::FromPacked(*bytes); image && image->width == _width && image->height == _height)
        _pixels = std::make_unique<Image>(std::move(*image));
  return _pixels.get();
}

Color Texture::Sample(Vector2 uv) const {
  const Image* image = Pixels();
  // Infinite or undefined coordinates can't be turned into a column or row.
  if (!image || !std::isfinite(uv.x) || !std::isfinite(uv.y)) return Color::Clear;
  auto at = [&](float x, float y) -> Color {
    auto side = [&](float value, int size) {
      // Wraps by whole sizes: -1 in a width of 4 becomes 3.
      if (_options.repeat) value -= std::floor(value / static_cast<float>(size)) * static_cast<float>(size);
      // The inner clamp comes before the cast, as a float beyond the range of int has no defined
      // result. The outer one lets the edge go on.
      return std::clamp(static_cast<int>(std::clamp(value, -1.0f, static_cast<float>(size))), 0, size - 1);
    };
    return image->At(side(x, _width), side(y, _height));
  };
  float x = uv.x * static_cast<float>(_width), y = uv.y * static_cast<float>(_height);
  if (!_options.smooth) return at(std::floor(x), std::floor(y));
  // Pixel centres lie at halves. With width 4, u = 0.5 gives x = 2, then 1.5: columns 1 and 2 are
  // mixed in equal parts.
  x -= 0.5f;
  y -= 0.5f;
  float left = std::floor(x), bottom = std::floor(y);
  return Lerp(Lerp(at(left, bottom), at(left + 1, bottom), x - left),
              Lerp(at(left, bottom + 1), at(left + 1, bottom + 1), x - left), y - bottom);
}

size_t Texture::MemorySize() const {
  // Counts what the device holds, so a picture that is still packed adds nothing to the sum in
  // `_Unpack`.
  if (!_id) return 0;
  return static_cast<size_t>(_width) * _height * (_options.format == Format::Color ? 4 : 1);
}

RenderTexture::RenderTexture(int width, int height, bool depth) : Texture(width, height, {}) {
  GraphicsDevice& device = GraphicsDevice::Get();
  _id = device.MakeTexture(width, height, Format::Color, nullptr);
  device.SetSampling(_id, true, false);
  _target = device.MakeTarget(_id, width, height, depth);
}

RenderTexture::~RenderTexture() {
  // Runs before the base destructor, so the target goes before the texture it draws into.
  GraphicsDevice* device = GraphicsDevice::Existing();
  if (device && device->serial == _device) device->DropTarget(_target);
}

std::shared_ptr<RenderTexture> RenderTexture::Make(int width, int height, bool depth) {
  constexpr int MaxSide = 8192;
  // Sizes of 0 or less become 1 and larger ones 8192, so callers should ask the texture for its
  // size.
  return Loaded::Own(new RenderTexture(std::clamp(width, 1, MaxSide), std::clamp(height, 1, MaxSide), depth));
}

Image RenderTexture::Read() const {
  Image image(_width, _height);
  GraphicsDevice::Get().Read(_target, image);
  return image;
}

}  // namespace engine
