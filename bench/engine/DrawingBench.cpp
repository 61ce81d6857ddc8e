/*
 * Times 10,000 moving sprites drawn in three ways: by SDL's geometry call, by a Painter filled by
 * hand, and as scene objects seen by a camera. Each bench builds its setup, then hands
 * MeasureFrames one function that draws a frame and one that ends it, of which only the first is
 * timed. PlaceOf gives all three the same positions and texture cells for a given frame, so that
 * their times can be compared. The figure at the end sets the scene against SDL.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <ctime>

#include "Figure.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawQueue.h"
#include "engine/drawing/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

// 10,000 sprites of 8 × 8 pixels from one atlas, all of which move in every frame. What counts is the
// processor time until the last draw call returns; other threads fill the pixels, and finish before the next
// frame begins.
constexpr int Width = 1080, Height = 1920, Count = 10000;
// A cell is a 32nd of the 256-pixel texture, which is 8 pixels and so equal to Side: texels and
// screen pixels match one to one.
constexpr float Side = 8, Part = 1.0f / 32;

struct Place {
  float x, y, u, v;
};
// The factors scatter neighbours over the screen, and each frame shifts every sprite by one pixel
// each way until it wraps. Sprite 33 in frame 1 is at x = 1222 % 1080 = 142 and y = 3004 % 1920 =
// 1084, with u = v = 1/32. The texture cell doesn't depend on the frame.
Place PlaceOf(int sprite, int frame) {
  return {static_cast<float>((sprite * 37 + frame) % Width),
          static_cast<float>((sprite * 91 + frame) % Height), static_cast<float>(sprite % 32) * Part,
          static_cast<float>(sprite / 32 % 32) * Part};
}

// Counts the calling thread alone, so neither waiting nor the work of other threads adds to it.
double ThreadSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// The time set by hand counts only for benches registered with UseManualTime. The finish comes
// after the time is taken, so that waiting for the pixels stays out of it but still keeps one
// frame's work from running into the next.
template <class Draw, class Finish>
void MeasureFrames(benchmark::State& state, Draw draw, Finish finish) {
  int frame = 0;
  for (auto _ : state) {
    const double start = ThreadSeconds();
    draw(++frame);
    state.SetIterationTime(ThreadSeconds() - start);
    finish();
  }
}

void SpritesBySdl(benchmark::State& state) {
  // The window keeps the driver's libraries loaded: without them, leaks would seem to be found.
  Window::Open(Window::Kind::Offscreen, 1, 1);
  Engine::Stop();
  // The hint has to be set before the video subsystem starts, since the driver is chosen then.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, Width, Height, SDL_WINDOW_OPENGL);
  SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
  SDL_Texture* texture =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, 256, 256);
  // White at alpha 0x80 = 128, as in the textures of the other two benches, so that all of them
  // blend.
  std::vector<uint32_t> pixels(size_t{256} * 256, 0x80ffffff);
  SDL_UpdateTexture(texture, nullptr, pixels.data(), 256 * 4);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);

  std::vector<SDL_Vertex> vertices(size_t{Count} * 4);
  std::vector<int> indices;
  // Two triangles for each four corners: the second sprite, with i = 4, gets 4, 5, 6 and 4, 6, 7.
  // The indices stay the same in every frame, so they are built once, outside the timing.
  for (int i = 0; i < Count * 4; i += 4)
    for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i + corner);
  auto draw = [&](int frame) {
    SDL_RenderClear(renderer);
    SDL_Vertex* vertex = vertices.data();
    const SDL_Color white{255, 255, 255, 255};
    for (int i = 0; i < Count; ++i, vertex += 4) {
      auto [x, y, u, v] = PlaceOf(i, frame);
      vertex[0] = {{x, y}, white, {u, v}};
      vertex[1] = {{x, y + Side}, white, {u, v + Part}};
      vertex[2] = {{x + Side, y + Side}, white, {u + Part, v + Part}};
      vertex[3] = {{x + Side, y}, white, {u + Part, v}};
    }
    SDL_RenderGeometry(renderer, texture, vertices.data(), Count * 4, indices.data(), Count * 6);
    // SDL collects its commands in a queue; without the flush, their cost would fall outside the
    // measured time.
    SDL_RenderFlush(renderer);
  };
  MeasureFrames(state, draw, [renderer] {
    uint32_t pixel = 0;
    const SDL_Rect corner{0, 0, 1, 1};
    // Reading back a single pixel makes SDL wait until the frame is drawn.
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
  });
  // Destroying the renderer frees its texture too, and has to come before its window goes.
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
BENCHMARK(SpritesBySdl)->UseManualTime()->Unit(benchmark::kMicrosecond);

void SpritesByPainter(benchmark::State& state) {
  Window::Open(Window::Kind::Offscreen, Width, Height);
  auto texture = Texture::Make(Image(256, 256, Color32(255, 255, 255, 128)));
  Material material(Shader::Sprite(), texture);
  Painter painter;
  // One unit is one pixel, so the positions of PlaceOf hold here as they do for SDL.
  View view{.toScreen = Matrix4::Orthographic(0, Width, 0, Height, -1, 1), .clearColor = Color::Black};
  auto draw = [&](int frame) {
    painter.Begin(view);
    // The vertices are written straight into the painter's own memory, four for each quad in the
    // order of the SDL bench, and have to be complete before End.
    Painter::Vertex* vertex = painter.AddQuads({&material}, Count);
    const auto white = Painter::Pack(Color::White);
    for (int i = 0; i < Count; ++i, vertex += 4) {
      auto [x, y, u, v] = PlaceOf(i, frame);
      vertex[0] = {{x, y}, white, {u, v}};
      vertex[1] = {{x, y + Side}, white, {u, v + Part}};
      vertex[2] = {{x + Side, y + Side}, white, {u + Part, v + Part}};
      vertex[3] = {{x + Side, y}, white, {u + Part, v}};
    }
    painter.End();
  };
  MeasureFrames(state, draw, [] { Window::Read(); });
  Engine::Stop();
}
BENCHMARK(SpritesByPainter)->UseManualTime()->Unit(benchmark::kMicrosecond);

// As the game has them: each an object with a renderer, seen by a camera.
void SpritesInAScene(benchmark::State& state) {
  Window::Open(Window::Kind::Offscreen, Width, Height);
  auto material = std::make_shared<Material>(Shader::Sprite(),
                                             Texture::Make(Image(256, 256, Color32(255, 255, 255, 128))));
  Ref<Camera> camera = SceneObject::Create("Camera")->AddComponent<Camera>();
  // Half the height as the size, with the camera in the middle at (540, 960), to cover the same
  // area as the other benches.
  camera->size = Height / 2;
  camera->Object()->SetPosition({Width / 2, Height / 2, -10});
  std::vector<Ref<SceneObject>> sprites;
  for (int i = 0; i < Count; ++i) {
    auto [x, y, u, v] = PlaceOf(i, 0);
    auto mesh = std::make_shared<Mesh>();
    mesh->vertices = {{0, 0}, {0, Side}, {Side, Side}, {Side, 0}};
    // The cell is fixed in the mesh, since u and v are the same in every frame; a frame then only
    // has to move the object.
    mesh->uv[0] = {{u, v}, {u, v + Part}, {u + Part, v + Part}, {u + Part, v}};
    mesh->triangles = {0, 1, 2, 0, 2, 3};
    Ref<MeshRenderer> renderer =
        sprites.emplace_back(SceneObject::Create("Sprite"))->AddComponent<MeshRenderer>();
    // All sprites share one material but each has a mesh of its own, so joining them into few draw
    // calls is part of what is measured.
    renderer->SetSharedMaterial(material);
    renderer->SetOwnMesh(mesh);
  }
  auto draw = [&](int frame) {
    for (int i = 0; i < Count; ++i) {
      Place place = PlaceOf(i, frame);
      sprites[static_cast<size_t>(i)]->SetLocalPosition({place.x, place.y});
    }
    Camera::RenderAll();
  };
  MeasureFrames(state, draw, [] { Window::Read(); });
  material.reset();
  Engine::Stop();
}
BENCHMARK(SpritesInAScene)->UseManualTime()->Unit(benchmark::kMicrosecond);

// A ratio of times: at most 1 means that the scene may take no longer than SDL does.
const Figure figures[] = {
    Figure({.what = "10,000 moving sprites, as objects in a scene, against SDL's own renderer",
            .bench = "SpritesInAScene",
            .against = "SpritesBySdl",
            .atMost = 1}),
};

}  // namespace
