#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>

#include "engine/drawing/DrawQueue.h"
#include "engine/drawing/Image.h"

namespace engine {

// What textures and painters use to draw. This one draws nothing; see GlDevice. For the engine's own files.
class GraphicsDevice {
 public:
  GraphicsDevice();
  virtual ~GraphicsDevice() = default;

  // The present one, made if there is none; and null if there is none, for what outlives it.
  static GraphicsDevice& Get();
  static GraphicsDevice* Existing();

  const uint32_t serial;  // never used again
  int drawCalls = 0;      // since the last picture was shown

  // The pictures that can be unpacked again, each with the frame that used it last, or is expected to: what
  // has just been read waits for its first one. Where they take more than `room`, those go that haven't been
  // drawn for the longest.
  std::unordered_map<const Texture*, uint64_t> unpacked;
  size_t room = size_t{128} << 20;

  // Numbers are above 0. `pixels` has one or four bytes a pixel and may be null.
  virtual uint32_t MakeTexture(int /*width*/, int /*height*/, Texture::Format, const void* /*pixels*/) {
    return ++_lastId;
  }
  virtual void UpdateTexture(uint32_t /*id*/, int /*x*/, int /*y*/, int /*width*/, int /*height*/,
                             Texture::Format, const void* /*pixels*/) {}
  virtual void SetSampling(uint32_t /*id*/, bool /*smooth*/, bool /*repeat*/) {}
  virtual void DropTexture(uint32_t /*id*/) {}

  // A place to draw into: a texture with its depth buffer.
  virtual uint32_t MakeTarget(uint32_t /*texture*/, int /*width*/, int /*height*/, bool /*depth*/) {
    return ++_lastId;
  }
  virtual void DropTarget(uint32_t /*id*/) {}

  virtual void Draw(const Painter& painter) { drawCalls += static_cast<int>(painter.batches.size()); }

  virtual void ResizeScreen(int /*width*/, int /*height*/) {}
  virtual void ShowScreen() {}
  // Of a target, or of the screen for 0.
  virtual void Read(uint32_t /*target*/, Image& /*into*/) {}

 private:
  uint32_t _lastId = 0;
};

}  // namespace engine
