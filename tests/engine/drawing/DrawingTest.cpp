/*
 * Draws small meshes into an offscreen window or a render texture, reads the pixels back and
 * compares them with colors worked out by hand. Tests of the fixture pass pairs of a look and a
 * mesh to Draw, which paints one picture over a background and returns it. Others follow the
 * memory and the late reading of textures, and the last two need no window. Pixels count from the
 * lower left corner, and each is a quarter of a world unit wide.
 */
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/drawing/DrawQueue.h"
#include "engine/drawing/GraphicsDevice.h"
#include "engine/platform/Window.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

// The corners go from the lower left one clockwise, and both triangles share the diagonal between
// the first and the third. Without a color the square is white.
Mesh Square(float left, float bottom, float size, Color32 color = {}) {
  Mesh mesh;
  mesh.vertices = {
      {left, bottom}, {left, bottom + size}, {left + size, bottom + size}, {left + size, bottom}};
  mesh.uv[0] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  mesh.colors.assign(4, color);
  mesh.triangles = {0, 1, 2, 0, 2, 3};
  return mesh;
}

// Pictures of 8 × 8 pixels, with a world of −1 to 1.
class DrawingTest : public testing::Test {
 protected:
  DrawingTest() { EXPECT_TRUE(Window::Open(Window::Kind::Offscreen, 8, 8)); }
  ~DrawingTest() override { Engine::Stop(); }

  Image Draw(const std::vector<std::pair<Painter::Look, Mesh>>& shapes, Color background = Color::Black) {
    Painter painter;
    painter.Begin({.clearColor = background});
    for (const auto& [look, mesh] : shapes) painter.Add(look, mesh, {});
    painter.End();
    return Window::Read();
  }
};

void ExpectColor(Color32 is, Color32 should, const std::string& what = "") {
  // One step of difference is allowed, as the results are rounded to bytes.
  for (auto part : {&Color32::r, &Color32::g, &Color32::b, &Color32::a})
    EXPECT_NEAR(is.*part, should.*part, 1) << what;
}

TEST_F(DrawingTest, ATextureStandsUprightAndTakesTheColor) {
  Image picture(2, 2, Color32(255, 255, 255));
  picture.At(0, 0) = Color32(255, 0, 0);
  // Without smoothing a texel keeps its own color right up to its border, so the quarters of the
  // picture can be compared exactly.
  auto texture = Texture::Make(picture, {.smooth = false});
  Material material(Shader::Sprite(), texture);
  Image drawn = Draw({{{&material}, Square(-1, -1, 2, Color32(200, 100, 50))}});
  ExpectColor(drawn.At(0, 0), Color32(200, 0, 0));
  ExpectColor(drawn.At(7, 0), Color32(200, 100, 50));
  ExpectColor(drawn.At(0, 7), Color32(200, 100, 50));
  EXPECT_EQ(Image::FromPng(drawn.ToPng())->pixels, drawn.pixels);
}

TEST_F(DrawingTest, EveryBlendModeRespectsTheAlpha) {
  const struct {
    Blend blend;
    Color32 full, half;  // (200, 100, 40) over (100, 100, 100), and the same with half its alpha
  } cases[] = {
      {Blend::Alpha, {200, 100, 40}, {150, 100, 70}},     {Blend::Additive, {255, 200, 140}, {200, 150, 120}},
      {Blend::Multiply, {78, 39, 16}, {89, 70, 58}},      {Blend::Screen, {222, 161, 124}, {161, 130, 112}},
      {Blend::Lighten, {200, 100, 100}, {100, 100, 100}}, {Blend::Darken, {100, 100, 40}, {100, 100, 100}},
      {Blend::LinearBurn, {45, 0, 0}, {73, 23, 0}},
  };
  for (const auto& [blend, full, half] : cases) {
    Material material(Shader::Find("Color"));
    material.blend = blend;
    Image drawn = Draw({{{&material}, Square(-1, -1, 1, Color32(200, 100, 40))},
                        {{&material}, Square(0, 0, 1, Color32(200, 100, 40, 128))}},
                       Color::FromBytes(100, 100, 100));
    std::string what = "blend " + std::to_string(static_cast<int>(blend));
    ExpectColor(drawn.At(0, 0), full, what);
    ExpectColor(drawn.At(7, 7), half, what);
    ExpectColor(drawn.At(7, 0), Color32(100, 100, 100), what);
  }
}

TEST_F(DrawingTest, ColorsAboveOneBrighten) {
  Material material(Shader::Sprite(), Texture::Make(Image(1, 1, Color32(100, 50, 0))));
  Mesh mesh = Square(-1, -1, 2);
  // Color32 ends at one, so factors such as 2 and 1.5 need the float colors: 100 × 2 = 200 and 50
  // × 1.5 = 75.
  mesh.floatColors.assign(4, Color(2, 1.5f, 1));
  ExpectColor(Draw({{{&material}, mesh}}).At(3, 3), Color32(200, 75, 0));
}

TEST_F(DrawingTest, ClipsCutAndFadeWithinEachOther) {
  Material material(Shader::Find("Color"));
  // A clip's matrix leads from the world into the clip's own square of −1 to 1. The inverse of a
  // placement around −0.5 with half the width therefore lets x from −1 to 0 through.
  Clip leftHalf{Matrix4::Placement({-0.5f, 0}, {}, {0.5f, 1, 1}).Inverse(), {}, nullptr};
  // It fades over one unit in y, from the middle to the edges, and its parent still cuts away the
  // right half. 0.875 × 255 = 223 and 0.125 × 255 = 32.
  Clip fading{Matrix4(), {0, 1}, &leftHalf};
  Image drawn = Draw({{{&material, nullptr, &fading}, Square(-1, -1, 2)}});
  EXPECT_EQ(drawn.At(4, 4), Color32(0, 0, 0));
  ExpectColor(drawn.At(3, 4), Color32(223, 223, 223));  // 1/8 from the middle
  ExpectColor(drawn.At(0, 7), Color32(32, 32, 32));     // 1/8 from the upper edge
}

TEST_F(DrawingTest, ADepthMaskHidesWhatLiesBehindIt) {
  auto mask = std::make_shared<Shader>("Mask",
                                       "#pragma depth write\n#pragma color none\n"
                                       "vec4 Shade() { return vec4(1.0); }");
  Material hiding(mask), material(Shader::Find("Color"));
  Mesh front = Square(-1, -1, 1), behind = Square(-1, -1, 2);
  // A greater z lies farther away. The mask is drawn first and leaves nothing but depth, so the
  // square behind it is missing there and the background stays.
  for (Vector3& vertex : behind.vertices) vertex.z = 0.5f;
  Image drawn = Draw({{{&hiding}, front}, {{&material}, behind}});
  EXPECT_EQ(drawn.At(0, 0), Color32(0, 0, 0));
  EXPECT_EQ(drawn.At(7, 7), Color32(255, 255, 255));
}

TEST_F(DrawingTest, ShadersGetValuesByNameAndFourSetsOfCoordinates) {
  auto shader = std::make_shared<Shader>("Own", R"(uniform float _Flash;
uniform vec4 _Tint;
uniform sampler2D _MaskTex;
uniform vec4 _MaskTex_ST;
vec4 Shade() {
  float mask = texture(_MaskTex, uv1 * _MaskTex_ST.xy + _MaskTex_ST.zw).a;
  return vec4(_Flash, uv3.x, _Tint.b, mask);
})");
  Image half(2, 1, Color32());
  half.At(0, 0).a = 0;
  Material material(shader);
  material.SetTexture("_MaskTex", Texture::Make(half, {.smooth = false, .format = Texture::Format::Alpha}));
  // The left half of the mask is transparent. The offset moves the first square's pixel from 0.375
  // to 0.875, into the opaque half; without it nothing would be seen there.
  material.SetTextureOffset("_MaskTex", {0.5f, 0});
  material.SetFloat("_Flash", 0.2f);
  MaterialValues own;
  own.SetFloat("_Flash", 0.6f);
  Mesh mesh = Square(-1, -1, 1), other = Square(0, 0, 1);
  mesh.uv[3].assign(4, {0.4f, 0});
  other.uv[0].assign(4, {0.2f, 0});  // without fourth coordinates, the first ones serve
  Image drawn = Draw({{{&material}, mesh}, {{&material, &own}, other}});
  // 0.2 × 255 = 51 and 0.4 × 255 = 102. The tint was not set and counts as white.
  ExpectColor(drawn.At(1, 1), Color32(51, 102, 255));
  // The values given with this mesh go before the material's: 0.6 × 255 = 153, while the first
  // square kept 0.2.
  ExpectColor(drawn.At(6, 6), Color32(153, 51, 255));
}

TEST_F(DrawingTest, NeighboursThatShareAMaterialTakeOneCall) {
  auto texture = Texture::Make(Image(2, 2));
  Material a(Shader::Sprite(), texture), b = a;
  MaterialValues values, same;
  values.SetColor(Color::Red);
  same.SetColor(Color::Red);
  Mesh mesh = Square(-1, -1, 1);
  // Neighbours are joined, without any reordering: twice a, then b, then b with equal values from
  // two objects, then a again. Though b is a copy of a, it is a material of its own and starts a
  // new call.
  Draw({{{&a}, mesh}, {{&a}, mesh}, {{&b}, mesh}, {{&b, &values}, mesh}, {{&b, &same}, mesh}, {{&a}, mesh}});
  Window::Present();
  EXPECT_EQ(Window::DrawCalls(), 4);
}

TEST_F(DrawingTest, ARenderTextureIsATextureToo) {
  auto target = RenderTexture::Make(4, 4);
  Painter painter;
  // The viewport limits the clearing to the left half. The right one stays transparent, so the
  // background shows through it when the target is drawn.
  painter.Begin({.target = target, .viewport = {0, 0, 0.5f, 1}, .clearColor = Color::Green});
  painter.End();
  EXPECT_EQ(target->Read().At(0, 0), Color32(0, 255, 0));
  EXPECT_EQ(target->Read().At(3, 3), Color32(0, 0, 0, 0));
  Material material(Shader::Sprite(), target);
  Image drawn = Draw({{{&material}, Square(-1, -1, 2)}});
  EXPECT_EQ(drawn.At(0, 7), Color32(0, 255, 0));
  EXPECT_EQ(drawn.At(7, 0), Color32(0, 0, 0));
}

TEST_F(DrawingTest, APictureGivesItsRoomToOthersUntilItIsDrawnAgain) {
  GraphicsDevice::Get().room = 4;  // one pixel
  auto load = [](const std::string& pixel) {
    // The length is given because the string contains zeros, at which it would otherwise end. For
    // the same reason the pixels below use 1 where a pure color would have 0.
    return Texture::ReadResource("picture 2 1 1 1\n" + std::string("\5\0\0\0\x40", 5) + pixel, "pixel");
  };
  auto draw = [this](const std::shared_ptr<Texture>& texture) {
    Material material(Shader::Sprite(), texture);
    return Draw({{{&material}, Square(-1, -1, 2)}}).At(3, 3);
  };
  auto wait = [] {
    // Enough frames must pass for a picture to count as long unused, since those used lately keep
    // their memory even beyond the limit.
    for (int frame = 0; frame < 100; ++frame) Time::Advance();
  };
  auto red = load("\xff\1\1\xff"), changed = load("\1\1\1\xff");
  // Reading the resource again would not bring this change back, so this texture may not give up
  // its pixels.
  changed->Update(0, 0, Image(1, 1, Color32(0, 0, 255)));
  wait();
  load("\1\1\xff\xff");
  EXPECT_EQ(red->MemorySize(), 4u);  // it was read ahead, and its first drawing is still to come
  wait();
  auto green = load("\1\xff\1\xff");
  EXPECT_EQ(red->MemorySize(), 0u);
  EXPECT_EQ(draw(red), Color32(255, 1, 1));
  EXPECT_EQ(draw(green), Color32(1, 255, 1));  // both at once, though they pass the limit
  wait();
  draw(red);
  // Loading asks for room again. Red was drawn just now and stays, while green has waited a
  // hundred frames and goes.
  load("\1\1\xff\xff");
  EXPECT_EQ(red->MemorySize(), 4u);
  EXPECT_EQ(green->MemorySize(), 0u);
  EXPECT_EQ(draw(changed), Color32(0, 0, 255));
}

TEST_F(DrawingTest, WhatIsReadLateMayHaveChangedOrGone) {
  TemporaryFolder folder;
  Resources::SetFolder(folder.path);
  Texture::SetUnpackingLate(true);
  auto write = [&](const std::string& name, const std::string& size, const std::string& pixel) {
    // The first four bytes are the size, 66: two bytes of LZ4 and 64 of pixels. The two say 15 +
    // 49 = 64, which is 16 pixels of four bytes.
    std::string strip("\x42\0\0\0\xf0\x31", 6);  // its size, and LZ4's word for 64 plain bytes
    for (int i = 0; i < 16; ++i) strip += pixel;
    folder.Write(name + ".picture", "picture 2 " + size + " 1\n" + strip);
  };
  std::map<std::string, std::shared_ptr<Texture>> pictures;
  for (const char* name : {"same", "recolored", "resized", "gone"}) {
    write(name, "16 1", "\xff\1\1\xff");
    pictures[name] = Resources::Load<Texture>(name);
  }
  write("recolored", "16 1", "\1\xff\1\xff");
  // This file has as many pixels as before in another shape. The texture has already told its size
  // as 16 × 1, so it must not take them.
  write("resized", "8 2", "\1\xff\1\xff");
  std::filesystem::remove(folder.path + "/gone.picture");
  auto draw = [&](const std::string& name) {
    Material material(Shader::Sprite(), pictures[name]);
    return Draw({{{&material}, Square(-1, -1, 2)}}).At(3, 3);
  };
  EXPECT_EQ(draw("same"), Color32(255, 1, 1));
  EXPECT_EQ(draw("recolored"), Color32(1, 255, 1));
  for (const char* name : {"resized", "gone"}) {
    EXPECT_EQ(draw(name), Color32(0, 0, 0)) << name;
    EXPECT_FALSE(pictures[name]->Pixels()) << name;
  }
}

TEST_F(DrawingTest, FaultyMeshesAndShadersDrawNothing) {
  Material good(Shader::Find("Color")), bad(std::make_shared<Shader>("Bad", "vec4 Shade() { return 1; }"));
  Mesh mesh = Square(-1, -1, 2), short_ = mesh;
  // One triangle names a fifth corner, one a negative corner, and the last is incomplete. The
  // other shader returns a whole number for a vec4 and does not compile.
  mesh.triangles = {0, 1, 4, 0, -1, 2, 0, 1};
  Image drawn = Draw({{{&good}, mesh}, {{&bad}, short_}});
  EXPECT_EQ(drawn.pixels, Image(8, 8, Color32(0, 0, 0)).pixels);
}

TEST(Drawing, OneOrderForEverything) {
  // The first number decides before all others, then the second. Within equal ones panels come
  // before meshes; panels go up by their third number and meshes go down by theirs, and the fourth
  // settles a tie.
  const DrawOrder ordered[] = {
      DrawOrder::OfMesh(-4, 6000, 1, 9),    DrawOrder::OfPanel(0, 2999, 10, 8),
      DrawOrder::OfPanel(0, 3000, -1, 7),   DrawOrder::OfPanel(0, 3000, 10'000'000, 1),
      DrawOrder::OfMesh(0, 3000, 10, 6),    DrawOrder::OfMesh(0, 3000, 10, 7),
      DrawOrder::OfMesh(0, 3000, 9.5f, 1),  DrawOrder::OfMesh(0, 3000, -3, 1),
      DrawOrder::OfPanel(0, 3001, -100, 1), DrawOrder::OfMesh(1, 0, 1, 1),
  };
  for (size_t i = 1; i < std::size(ordered); ++i) EXPECT_LT(ordered[i - 1], ordered[i]) << i;
}

TEST(Drawing, WithoutAWindowSizesAndPixelsAreTheSame) {
  EXPECT_EQ(Window::Width(), 640);
  Image picture(3, 2, Color32(10, 20, 30));
  auto texture = Texture::Make(picture, {.readable = true});
  Image part(2, 2, Color32(255, 0, 0));
  // The part covers x from 2 to 3 and y from −1 to 0, of which the picture has the pixel (2, 0).
  texture->Update(2, -1, part);  // only one pixel lies inside
  EXPECT_EQ(texture->Pixels()->At(2, 0), Color32(255, 0, 0));
  EXPECT_EQ(texture->Pixels()->At(1, 0), Color32(10, 20, 30));
  EXPECT_EQ(Color32(texture->Sample({0.5f, 0.75f})), Color32(10, 20, 30));
  // This point lies midway between the centers of the second and the third pixel: (10 + 255) / 2 =
  // 132.5.
  EXPECT_NEAR(texture->Sample({2.0f / 3, 0.25f}).r, 132.5f / 255, 1e-3f);
  EXPECT_FALSE(Texture::FromPng("no picture"));
  EXPECT_EQ(RenderTexture::Make(5, 6)->Read().pixels.size(), 30u);
  Engine::Stop();
}

}  // namespace
