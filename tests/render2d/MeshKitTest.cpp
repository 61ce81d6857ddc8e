/*
 * Checks the mesh helpers, the shader library and the screen capture against vertices, indices and
 * pixels worked out by hand. The tests build a mesh or an object, let a helper change it, and read
 * the result back, often through MeshOf. The last two tests also open an offscreen window of 8 by
 * 8 pixels, since they need something to be drawn. The fixture stops the engine after each test,
 * so a test starts without the objects of the one before.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "engine/drawing/Camera.h"
#include "engine/platform/Storage.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/Widget.h"
#include "render2d/meshes/CreateMesh.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/meshes/ModifyMeshObj.h"
#include "render2d/screen/ScreenCap.h"
#include "render2d/shading/RendererLib.h"
#include "render2d/shading/ShaderLib.h"

using engine::Material;
using engine::Mesh;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;

namespace {

class MeshKitTest : public testing::Test {
 protected:
  // The test body has ended by now, but the material is still held: members go after this body.
  ~MeshKitTest() override { engine::Engine::Stop(); }
  const std::shared_ptr<Material> material = Material::Make(engine::Shader::Find("Color"));
};

using Points = std::vector<Vector3>;
using UV = std::vector<Vector2>;
// The whole picture, in the corner order of a rectangle's vertices: lower left, upper left, upper
// right, lower right.
const UV whole{{0, 0}, {0, 1}, {1, 1}, {1, 0}};

const Mesh& MeshOf(const engine::Ref<SceneObject>& object) {
  return *object->GetComponent<engine::MeshRenderer>()->SharedMesh();
}

void ExpectNear(const Points& a, const Points& b) {
  // The loop reads b by the indices of a, so a difference in size must end the function first. It
  // ends just this function, not the calling test.
  ASSERT_EQ(a.size(), b.size());
  for (size_t i = 0; i < a.size(); ++i)
    EXPECT_LT(Distance(a[i], b[i]), 1e-5f) << "vertex " << i << ": " << a[i].x << " " << a[i].y;
}

TEST_F(MeshKitTest, RectanglesGoClockwiseFromTheLowerLeft) {
  // The argument is half a side: 0.5 makes corners at -0.5 and 0.5.
  auto mesh = CreateRect::CreateMesh(0.5f);
  EXPECT_EQ(mesh->vertices, (Points{{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}}));
  EXPECT_EQ(mesh->uv[0], whole);
  EXPECT_THAT(mesh->triangles, ElementsAre(0, 1, 2, 0, 2, 3));
  auto object = CreateRect::Create(2, 1, material);
  // tmpMesh gives access to the mesh made last. The next line makes sure that the earlier mesh was
  // not reused for it.
  EXPECT_EQ((*CreateRect::tmpMesh)->vertices[2], Vector3(2, 1));
  EXPECT_EQ(mesh->vertices[2], Vector3(0.5f, 0.5f));
  EXPECT_EQ(object->GetComponent<engine::MeshRenderer>()->SharedMaterial(), material);

  // Six coordinates can't be shared by four corners, so the rectangle becomes two separate
  // triangles with six vertices. With four coordinates it keeps four vertices, as the line after
  // shows.
  const UV halves{{0, 0}, {0, 1}, {1, 0}, {1, 0}, {0, 1}, {1, 1}};
  EXPECT_EQ(MeshOf(CreateRect::Create(1, material, halves)).triangles, (std::vector{0, 1, 2, 3, 4, 5}));
  EXPECT_EQ(MeshOf(CreateRect::Create(1, material, whole)).vertices.size(), 4u);
}

TEST_F(MeshKitTest, MakesGridsPolygonsAndMasks) {
  // Two cells side by side need 3 × 2 = 6 vertices, stored row by row from the bottom. A cell that
  // starts at vertex c has the triangles c, c + 3, c + 1 and c + 1, c + 3, c + 4, so neighbours
  // share their corners.
  const Mesh& grid = MeshOf(CreateMesh::CreateRects(2, 1, 2, 1, material, whole));
  EXPECT_EQ(grid.vertices, (Points{{-1, -0.5f}, {0, -0.5f}, {1, -0.5f}, {-1, 0.5f}, {0, 0.5f}, {1, 0.5f}}));
  EXPECT_EQ(grid.uv[0], (UV{{0, 0}, {0.5f, 0}, {1, 0}, {0, 1}, {0.5f, 1}, {1, 1}}));
  EXPECT_THAT(grid.triangles, ElementsAre(0, 3, 1, 1, 3, 4, 1, 4, 2, 2, 4, 5));

  // A fan around vertex 0: five points make 5 - 2 = 3 triangles.
  const Mesh& polygon = MeshOf(CreateMesh::CreatePoly(Points(5), material));
  EXPECT_THAT(polygon.triangles, ElementsAre(0, 1, 2, 0, 2, 3, 0, 3, 4));
  EXPECT_EQ(polygon.uv[0], UV(5));

  // Around the hole lies a soft edge 1 wide. On the left -9.5 - 1 = -10.5 would leave the mask and
  // is held at -10; below it is -2 - 1 = -3, and at the upper right 2 + 1 = 3. Alpha falls from
  // 0.5 at vertex 7 to 0 at vertex 8.
  const Mesh& mask = MeshOf(CreateMesh::CreateMask({-10, 10, 10, -10}, {-9.5f, 2, 2, -2}, 1, 0.5f));
  EXPECT_EQ(mask.vertices[4], Vector3(-10, -3));  // the soft edge stays inside
  EXPECT_EQ(mask.vertices[6], Vector3(3, 3));
  EXPECT_EQ(mask.floatColors[7].a, 0.5f);
  EXPECT_EQ(mask.floatColors[8].a, 0);
  // Two rings of four quads, with six indices a quad: 2 × 4 × 6 = 48.
  EXPECT_EQ(mask.triangles.size(), 48u);
}

TEST_F(MeshKitTest, FrozenBarsKeepTheirCaps) {
  auto bar = CreateMesh::CreateHPBarRect(1, 0.5f, nullptr);
  EXPECT_EQ(MeshOf(bar).vertices[3].x, -0.25f);
  bar->SetLocalScale({4, 1, 1});
  // The frozen bar reaches from -4 to 4 and keeps caps 0.5 wide, so the returned middle is 8 - 2 ×
  // 0.5 = 7. Plain scaling would have stretched the caps too.
  EXPECT_FLOAT_EQ(CreateMesh::FreezeHPBarTransform(bar), 7);
  EXPECT_EQ(bar->LocalScale(), Vector3(1, 1, 1));
  ExpectNear(MeshOf(bar).vertices, {{-4, -0.5f},
                                    {-4, 0.5f},
                                    {-3.5f, 0.5f},
                                    {-3.5f, -0.5f},
                                    {3.5f, 0.5f},
                                    {3.5f, -0.5f},
                                    {4, 0.5f},
                                    {4, -0.5f}});
  auto square = CreateRect::Create(1, material);
  // Scaled, the half sizes are 3 and 2; the quarter turn swaps them to 2 and 3. The vertices still
  // begin at the lower left, unlike with FreezeRotation, which carries the corners around.
  square->SetLocalScale({3, 2, 1});
  square->SetLocalAngles({0, 0, 90});
  CreateMesh::FreezeRectTransform(square);
  ExpectNear(MeshOf(square).vertices, {{-2, -3}, {-2, 3}, {2, 3}, {2, -3}});
  EXPECT_EQ(square->LocalAngles(), Vector3());
}

TEST_F(MeshKitTest, ADiamondCanBeTouched) {
  auto object = SceneObject::Create("widget");
  object->AddComponent<engine::Widget>()->SetSize(100, 60);
  CreateMesh::AddRhombusCollider(object);
  auto area = object->GetComponent<engine::TouchArea>();
  // A point is inside when |x| / 50 + |y| / 30 is at most 1. (49, 0) gives 0.98; (40, 20) gives
  // 0.8 + 0.67 and is outside, though a rectangle of 100 by 60 would hold it.
  EXPECT_TRUE(area->Contains({49, 0}));
  EXPECT_FALSE(area->Contains({40, 20}));
  // A second call with larger numbers leaves the area fetched before as it was: 60 is still beyond
  // its half width of 50.
  CreateMesh::AddRhombusCollider(object, {}, {500, 500});
  EXPECT_FALSE(area->Contains({60, 0}));
}

TEST_F(MeshKitTest, MovesPivots) {
  // Anchors count row by row from the upper left. The rectangle spans x from -1 to 1 and y from 1
  // to 3, so anchor 0 is the corner (-1, 3), and bringing it to the origin takes (1, -3). Numbers
  // outside 0 to 8 move nothing.
  const struct {
    int anchor;
    Vector3 way;
  } anchors[] = {{0, {1, -3}}, {3, {1, -2}}, {4, {0, -2}}, {8, {-1, -1}}, {9, {0, 0}}, {-1, {0, 0}}};
  for (auto [anchor, way] : anchors) {
    Mesh mesh;
    mesh.vertices = {{-1, 1}, {-1, 3}, {1, 3}, {1, 1}};
    EXPECT_EQ(ModifyMesh::ChangePivotPoint(mesh, anchor), way) << anchor;
    EXPECT_EQ(mesh.vertices[0], Vector3(-1, 1) + way) << anchor;
  }
  // Here the pivot is the centre of the end square, not the outer edge: for anchor 3 the way is
  // 0.375 - 0.125 = 0.25. Anchor 0 moves nothing.
  for (auto [anchor, x] : {std::pair{3, 0.25f}, {4, 0.f}, {5, -0.25f}, {0, 0.f}}) {
    Mesh row;
    row.vertices = {{-0.375f, -0.125f}, {0.375f, 0.125f}};
    // The added vertices are zero and lie within the row, so its bounds stay the same.
    row.vertices.resize(12);
    EXPECT_EQ(ModifyMesh::ChangePivotPoint_Obstacles(row, anchor), Vector3(x, 0)) << anchor;
  }
}

TEST_F(MeshKitTest, PutsTheObjectsPlaceIntoItsMesh) {
  auto object = CreateRect::Create(1, material);
  object->SetLocalAngles({0, 0, 90});
  // The turn goes into the mesh before the scale is set, so the scale acts on turned corners: (-1,
  // -1) turns to (1, -1) and then grows to (2, -3).
  ModifyMesh::FreezeRotation(object);
  object->SetLocalScale({2, 3, 1});
  ModifyMesh::FreezeScale(object);
  ExpectNear(MeshOf(object).vertices, {{2, -3}, {-2, -3}, {-2, 3}, {2, 3}});
  EXPECT_EQ(object->LocalScale(), Vector3(1, 1, 1));
  ModifyMesh::ChangePivotPoint(*object->GetComponent<engine::MeshRenderer>()->OwnMesh(), Vector3(5, 0));
  // Nothing in this test sets the object's position. The 5 comes from the point given to the mesh,
  // which freezing hands over to the object.
  ModifyMesh::FreezeLocalTransform(object);
  EXPECT_NEAR(object->Position().x, 5, 1e-5);
}

TEST_F(MeshKitTest, CutsRectangles) {
  Mesh mesh;
  // The helpers rewrite vertices and coordinates, so each cut starts from a fresh unit square. The
  // triangles are left as they are.
  auto reset = [&mesh] {
    mesh.vertices = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    mesh.uv[0] = whole;
  };
  reset();
  // Cuts a notch into the lower side. It begins 0.12 from the left, ends at 1 - 0.03 = 0.97 and
  // leaves a strip 0.142 high at the top: 1 - 0.142 = 0.858.
  ModifyMesh::TrimBottom(mesh, 0.12f, 0.142f, 0.03f);
  ExpectNear(mesh.vertices,
             {{0, 0}, {0.12f, 0}, {0, 1}, {0.12f, 0.858f}, {1, 1}, {0.97f, 0.858f}, {0.97f, 0}, {1, 0}});
  // On a unit square with the whole picture a corner's coordinate equals its place, so new corners
  // must not shift the picture.
  for (size_t i = 0; i < 8; ++i) EXPECT_LT(Distance(mesh.uv[0][i], mesh.vertices[i].xy()), 1e-5f);
  reset();
  // Leaves an L: a column 0.2 wide on the left and a strip 0.1 high at the top.
  ModifyMesh::TrimBottomRight(mesh, 0.2f, 0.1f);
  ExpectNear(mesh.vertices, {{0, 0}, {0.2f, 0}, {0, 1}, {0.2f, 0.9f}, {1, 1}, {1, 0.9f}});
  reset();
  ModifyMesh::CraftMesh(mesh, Points{{0, 0}, {0.5f, 1}, {1, 0.25f}});
  EXPECT_EQ(mesh.uv[0], (UV{{0, 0}, {0.5f, 1}, {1, 0.25f}}));
  // The points are joined as a strip. The last index repeats, so the second triangle has no area.
  EXPECT_THAT(mesh.triangles, ElementsAre(0, 1, 2, 1, 2, 2));
  std::vector triangles{0, 1, 2, 0, 2, 3};
  // Swapping the last two indices of a triangle turns its face around.
  EXPECT_THAT(ModifyMesh::ReverseTriangleFace(triangles), ElementsAre(0, 2, 1, 0, 3, 2));
  ModifyMesh::ModifyAlpha(mesh, 128);
  EXPECT_EQ(mesh.colors, std::vector(3, engine::Color32(255, 255, 255, 128)));
}

TEST_F(MeshKitTest, HandlesMoveCornersAndKeepThePicture) {
  auto object = CreateRect::Create(1, material);
  auto tool = object->AddComponent<ModifyMeshObj>();
  tool->CreateHandle();
  ASSERT_EQ(tool->handleT.size(), 4u);
  // The corner moves from (1, 1) to (0.5, 3). Its coordinate follows within the old rectangle:
  // (0.5 + 1) / 2 = 0.75 across, while (3 + 1) / 2 = 2 upwards is held at 1.
  tool->handleT[2]->SetPosition({0.5f, 3});
  // The mesh takes over the handle's place during a frame, not at SetPosition.
  engine::Engine::RunFrame();
  EXPECT_EQ(MeshOf(object).vertices[2], Vector3(0.5f, 3));
  EXPECT_EQ(MeshOf(object).uv[0][2], Vector2(0.75f, 1));
}

TEST_F(MeshKitTest, AnotherShaderGoesToCopiesOfTheMaterials) {
  ShaderLib::Init();
  auto renderer = CreateRect::Create(1, material)->GetComponent<engine::Renderer>();
  auto other = Material::Make(engine::Shader::Sprite());
  // One material is used twice: its two places must share one copy, and the original must keep its
  // shader for other users.
  renderer->SetSharedMaterials({material, other, material});
  RendererLib::ChangeShader(renderer, *ShaderLib::vertexColorShader);
  const auto& now = renderer->SharedMaterials();
  EXPECT_EQ(now[0], now[2]);
  EXPECT_NE(now[0], now[1]);
  EXPECT_EQ(now[1]->GetShader(), *ShaderLib::vertexColorShader);
  EXPECT_EQ(material->GetShader(), engine::Shader::Find("Color"));
}

TEST_F(MeshKitTest, EveryShaderOfTheLibraryDraws) {
  ASSERT_TRUE(engine::Window::Open(engine::Window::Kind::Offscreen, 8, 8));
  ShaderLib::Init();
  auto camera = SceneObject::Create("camera")->AddComponent<engine::Camera>();
  camera->size = 1;
  // Camera and rectangle both lie at z = 0, so the near plane has to be behind the camera. With
  // half a side of 2 the rectangle covers the whole view, whose half height is 1.
  camera->near = -10;
  camera->background = engine::Color::Black;
  auto object = CreateRect::Create(2, material);
  auto renderer = object->GetComponent<engine::MeshRenderer>();
  renderer->color = engine::Color(0.5f, 0.5f, 0.5f);
  // Names a role whose shader is missing, as there is no shader to ask for its name.
  int number = 0;
  for (ShaderLib::Role* role : {&ShaderLib::singleTexShader,   &ShaderLib::normalShader,
                                &ShaderLib::shapeShader,       &ShaderLib::shineShader,
                                &ShaderLib::flashShader,       &ShaderLib::playerIconShader,
                                &ShaderLib::maskShader,        &ShaderLib::duoMaskedShader,
                                &ShaderLib::greyScaleShader,   &ShaderLib::greyScaleFlashShader,
                                &ShaderLib::glowShader,        &ShaderLib::lerpTexShader,
                                &ShaderLib::additiveShader,    &ShaderLib::additiveWithMask,
                                &ShaderLib::lightenShader,     &ShaderLib::screenShader,
                                &ShaderLib::vertexColorShader, &ShaderLib::vertexColorAddShader,
                                &ShaderLib::monsterShader,     &ShaderLib::monsterGreyScaleShader,
                                &ShaderLib::spineRGBAShader,   &ShaderLib::fadeBorderShader}) {
    ASSERT_TRUE(**role) << "role " << number;
    renderer->SetSharedMaterial(Material::Make(**role));
    engine::Engine::RunFrame();
    engine::Color32 drawn = engine::Window::Read().At(4, 4);
    // Half grey is 127.5 of 255. Shaders may lighten it, but must not tint it.
    EXPECT_TRUE(drawn.r >= 127 && drawn.r == drawn.g) << (**role)->Name() << " " << int(drawn.r);
    ++number;
  }
  // These leave black on a black background: multiplying gives 0.5 × 0, and darkening takes the
  // smaller value.
  for (ShaderLib::Role* role :
       {&ShaderLib::darkenShader, &ShaderLib::linearBurnShader, &ShaderLib::multiplyShader,
        &ShaderLib::xMaskShader, &ShaderLib::depthMaskShader}) {
    ASSERT_TRUE(**role);
    renderer->SetSharedMaterial(Material::Make(**role));
    engine::Engine::RunFrame();
    EXPECT_EQ(engine::Window::Read().At(4, 4).r, 0) << (**role)->Name();
  }
  renderer->SetSharedMaterial(Material::Make(*ShaderLib::yMaskShader));
  // The view is 2 high in 8 rows, so row 5, counted from below, has its centre at 5.5 / 4 - 1 =
  // 0.375, between 0 and 0.5. Rows 3 and 7 lie at -0.125 and 0.875, outside the band.
  renderer->OwnMaterial()->SetFloat("_Low", 0);
  renderer->OwnMaterial()->SetFloat("_Up", 0.5f);
  engine::Engine::RunFrame();
  engine::Image drawn = engine::Window::Read();
  EXPECT_EQ(drawn.At(4, 3).r, 0);
  EXPECT_GT(drawn.At(4, 5).r, 100);
  EXPECT_EQ(drawn.At(4, 7).r, 0);

  // Screen shares the shader of Normal here, although the library has a screenShader.
  EXPECT_EQ(ShaderLib::GetByBlendMode(BlendMode::Screen), ShaderLib::GetByBlendMode(BlendMode::Normal));
  EXPECT_EQ(ShaderLib::GetByBlendMode(BlendMode::LinearDodge), *ShaderLib::additiveShader);
  EXPECT_EQ(ShaderLib::GetByBlendMode(static_cast<BlendMode>(8)), *ShaderLib::normalShader);
}

TEST_F(MeshKitTest, SavesWhatACameraSees) {
  TemporaryFolder folder;
  ASSERT_TRUE(engine::Window::Open(engine::Window::Kind::Offscreen, 8, 8));
  auto capture = SceneObject::Create("camera")->AddComponent<ScreenCap>();
  capture->path = folder.path;
  // The object has no camera yet, so no file is written.
  capture->SaveToPNG();
  EXPECT_FALSE(engine::Storage::Has(folder.path + "/gameplayUIScreenShot.png"));
  capture->Object()->AddComponent<engine::Camera>();
  // Afterwards the scale is 1, not the 0.5 that was set here.
  engine::Time::SetScale(0.5f);
  capture->SaveToPNG();
  auto bytes = engine::Storage::Read(folder.path + "/gameplayUIScreenShot.png");
  ASSERT_TRUE(bytes);
  EXPECT_EQ(engine::Image::FromPng(*bytes)->width, 2048);
  EXPECT_EQ(engine::Time::Scale(), 1);
}

}  // namespace
