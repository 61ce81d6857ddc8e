#pragma once

#include <map>
#include <tuple>
#include <vector>

#include "engine/drawing/GraphicsDevice.h"

namespace engine {

// Draws with OpenGL ES 3. Its context is current as long as it lives. The screen is a picture of its own, so
// that it can be read at any time and doesn't depend on there being a window.
class GlDevice final : public GraphicsDevice {
 public:
  GlDevice(int width, int height);
  ~GlDevice() override;

  uint32_t MakeTexture(int width, int height, Texture::Format format, const void* pixels) override;
  void UpdateTexture(uint32_t id, int x, int y, int width, int height, Texture::Format format,
                     const void* pixels) override;
  void SetSampling(uint32_t id, bool smooth, bool repeat) override;
  void DropTexture(uint32_t id) override;
  uint32_t MakeTarget(uint32_t texture, int width, int height, bool depth) override;
  void DropTarget(uint32_t id) override;
  void Draw(const Painter& painter) override;
  void ResizeScreen(int width, int height) override;
  void ShowScreen() override;
  void Read(uint32_t target, Image& into) override;

  // Has the pictures on the present device that are about to be drawn. One that draws nothing holds the same.
  static void Unpack(const Painter& painter);

 private:
  struct Uniform {
    int location;
    unsigned type;
    int name;       // of the value
    int placement;  // the texture whose scale and offset it gets, or −1
  };
  struct Program {
    uint32_t id = 0;  // 0: it has errors
    int worldToScreen = -1, time = -1, toArea = -1, softness = -1;
    std::vector<Uniform> uniforms;
  };
  struct Target {
    uint32_t depth;
    int width, height;
  };

  const Program& _ProgramOf(const Shader& shader, Blend blend, int clips);
  void _SetValues(const Program& program, const Painter::Look& look);
  void _SetBlend(Blend blend);
  void _BindTarget(const View& view);
  void _DropScreen();

  std::map<std::tuple<uint32_t, Blend, int>, Program> _programs;  // by shader, blend, number of clips
  std::map<uint32_t, Target> _targets;
  uint32_t _arrays = 0, _vertices = 0, _moreUv = 0, _indices = 0;
  int _width = 0, _height = 0;
  uint32_t _screen = 0, _screenColor = 0;
};

}  // namespace engine
