#pragma once

#include <memory>
#include <string>

#include "engine/drawing/Image.h"

namespace engine {

// A picture that can be drawn.
class Texture {
 public:
  enum class Format : uint8_t {
    Color,  // four bytes a pixel
    Alpha   // one byte a pixel: white with that alpha
  };
  struct Options {
    bool smooth = true;     // between pixels; else the nearest one
    bool repeat = false;    // beyond the edges; else the edge goes on
    bool readable = false;  // keeps its pixels for `Pixels`
    Format format = Format::Color;
  };

  static constexpr const char* Extension = Image::PackedExtension;
  static std::shared_ptr<Texture> ReadResource(std::string bytes, const std::string& path);

  static std::shared_ptr<Texture> Make(const Image& image, Options options);
  static std::shared_ptr<Texture> Make(const Image& image) { return Make(image, Options()); }
  // Null for bytes that are no picture.
  static std::shared_ptr<Texture> FromPng(std::string_view bytes, Options options);
  static std::shared_ptr<Texture> FromPng(std::string_view bytes) { return FromPng(bytes, Options()); }
  // From one byte a pixel; with `Format::Alpha`.
  static std::shared_ptr<Texture> MakeAlpha(int width, int height, const uint8_t* alphas);
  // One white pixel: what materials show without a texture.
  static const std::shared_ptr<Texture>& White();

  // For runs that seldom draw: resources are then unpacked when they are first drawn or changed.
  static void SetUnpackingLate(bool late);

  virtual ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int Width() const { return _width; }
  int Height() const { return _height; }
  bool Smooth() const { return _options.smooth; }
  void SetSmooth(bool smooth);
  bool Repeat() const { return _options.repeat; }
  void SetRepeat(bool repeat);

  // Replaces the pixels from (x, y) on, as far as they lie inside.
  void Update(int x, int y, const Image& part);
  // The same for one with `Format::Alpha`; the part has to lie inside.
  void UpdateAlpha(int x, int y, int width, int height, const uint8_t* alphas);
  // Null unless it was made readable or loaded by path.
  const Image* Pixels() const;
  // The colour at texture coordinates as a shader would get it; clear without pixels.
  Color Sample(Vector2 uv) const;

  size_t MemorySize() const;

  std::string name;
  float pixelsPerUnit = 1;  // of the design screen
  Vector2 Size() const {
    return Vector2(static_cast<float>(_width), static_cast<float>(_height)) / pixelsPerUnit;
  }

 protected:
  friend class GlDevice;
  Texture(int width, int height, Options options);

  void _Unpack() const;

  int _width, _height;
  Options _options;
  uint32_t _device;  // the device that holds it, and its number there
  mutable uint32_t _id = 0;
  mutable std::string _packed;  // until it is unpacked
  std::string _path;
  mutable std::unique_ptr<Image> _pixels;
};

// A texture that cameras draw into. What was cleared to nothing holds colours multiplied by their alpha.
class RenderTexture final : public Texture {
 public:
  static void ReadResource() = delete;  // it is no file
  static std::shared_ptr<RenderTexture> Make(int width, int height, bool depth = true);
  ~RenderTexture() override;

  Image Read() const;

 private:
  friend class GlDevice;
  RenderTexture(int width, int height, bool depth);

  uint32_t _target = 0;
};

}  // namespace engine
