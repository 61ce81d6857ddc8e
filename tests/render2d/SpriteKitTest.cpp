/*
 * Drives sprite quads, texts, bars and animations through simulated time and compares vertices,
 * picture coordinates, colours and end actions with values worked out by hand. The SpriteKit
 * fixture prepares the shaders and a Drive that draws nothing; time moves on when a test calls
 * Run. Note's actions write words into heard, which shows which fades ended and in what order. The
 * upper bits of a sprite id choose its atlas and the lower 16 bits its place there, which several
 * tests rely on. The last test stands apart: it draws the sprites of the three atlases and
 * compares the picture with a kept one.
 */
#include <gmock/gmock.h>

#include "app/resource/ResourceManager.h"
#include "battle/hud/bars/CustomBar.h"
#include "battle/hud/bars/XBar.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/MeshTools.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/ScalableTexObj.h"
#include "render2d/sprites/SheetAnimation.h"
#include "render2d/text/TextAnimations.h"
#include "support/Drive.h"
#include "support/Pictures.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using testing::Each;
using testing::ElementsAre;
using testing::FloatNear;
using Sprite = Tex::main;

namespace {

// The first id of each atlas, in the order of first >> 16. Loops count up from here, so the ids of
// an atlas must have no gaps.
constexpr int FirstSprites[] = {Tex::Cutin::arrowLaunch0, Tex::enemyShield::bossshield_eletric_01,
                                Sprite::allClearDmgMultiplier};

auto Near(float value) {
  return FloatNear(value, 1e-4f);
}

const engine::Mesh& MeshOf(const Ref<SceneObject>& object) {
  return *object->GetComponent<engine::MeshRenderer>()->SharedMesh();
}

std::vector<float> Xs(const auto& points) {
  std::vector<float> xs;
  for (const auto& point : points) xs.push_back(point.x);
  return xs;
}

// Tells by the coordinates which sprite a mesh shows; the size of the mesh doesn't matter.
bool Shows(const engine::Mesh& mesh, int id) {
  return std::ranges::equal(mesh.uv[0], TexManager::GetUV(id));
}

class SpriteKit : public testing::Test {
 protected:
  // The members below are made before this body runs, so the Drive is there when the object is
  // added.
  SpriteKit() {
    SceneObject::Create("Main")->AddComponent<UpdateControl>();
    ShaderLib::Init();
    drive.Frame();
  }
  // Keeps the bare pointer, so the word has to outlive the action, as a literal does.
  engine::Action<> Note(const char* word) {
    return [this, word] { heard.emplace_back(word); };
  }
  template <class Text = MText>
  static Ref<Text> MakeText(MFont::FontType font = MFont::FontType::Timer) {
    // The digit 0 is 1.55 times as high as wide: 0.31 / 1.55 = 0.2. The places expected further
    // down build on this.
    return Text::Create(0.31f, 3, MFont::Create(font));  // a digit of the timer is then 0.2 wide
  }

  Drive drive{{.draws = false}};
  std::vector<std::string> heard;
};

TEST_F(SpriteKit, TheAtlasesHoldExactlyTheSpritesOfTheIds) {
  const Vector2 sizes[] = {{2048, 2048}, {1024, 1024}, {2048, 4096}};
  const int counts[] = {79, 33, 487};
  for (int first : FirstSprites) {
    auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>(
        TexManager::filePath + TexManager::GetCollectionName(first) + "_RGB4");
    // The map sorts the names without regard to case, and that is the order of the ids.
    std::map<std::string, std::string> drawn;  // by their names in capitals
    for (const engine::Sprite& sprite : atlas->Sprites()) {
      std::string capitals = sprite.name;
      std::ranges::transform(capitals, capitals.begin(), ::toupper);
      drawn[capitals] = sprite.name;
      EXPECT_EQ(sprite.cut, engine::Sprite::Edges()) << sprite.name;
    }
    int id = first;
    // Goes through names and ids in step, so one sprite added in the middle shifts the ids after
    // it and fails here. The count then catches a missing or surplus one at the end.
    for (const auto& [capitals, name] : drawn) EXPECT_EQ(TexManager::GetTexName(id++), name);
    EXPECT_EQ(id - first, counts[first >> 16]);
    EXPECT_EQ(TexManager::CountSprites(first), counts[first >> 16]);
    auto texture = TexManager::GetTexture(first, {});
    // The size is in units; pixelsPerUnit turns it back into pixels.
    EXPECT_EQ(texture->Size() * texture->pixelsPerUnit, sizes[first >> 16]);
  }

  // Pins single ids to their numbers. 65544 is 1 × 65536 + 8: place 8 of atlas 1.
  const struct {
    int id, number;
    float heightToWidth;
  } rows[] = {{Tex::Cutin::arrowLaunch0, 0, 1},        {Tex::Cutin::KILL, 12, 0.7177033f},
              {Sprite::ANGERBAR, 131073, 0.02956989f}, {Tex::enemyShield::shieldstep1_01, 65544, 1},
              {Sprite::ATB_BAR, 131104, 8.228572f},    {Sprite::FEVER_GAGE_MAX, 131260, 1},
              {Sprite::TIMER_0, 131477, 1.55f},        {Sprite::ARROW_CHAIN, 131083, 24.0f / 1130}};
  for (auto [id, number, heightToWidth] : rows) {
    EXPECT_EQ(id, number);
    EXPECT_FLOAT_EQ(TexManager::GetHeight(id, 1), heightToWidth) << TexManager::GetTexName(id);
  }
}

TEST_F(SpriteKit, QuadsOfOneAtlasAndShaderShareTheirMaterial) {
  auto materialOf = [](const Ref<TexObj>& quad) { return quad->myR()->SharedMaterial(); };
  auto quad = TexObj::Create(Sprite::CFIRE, 1), other = TexObj::Create(Sprite::ATB_BAR, 1);
  EXPECT_EQ(materialOf(quad), materialOf(other));
  EXPECT_TRUE(materialOf(quad)->GetTexture("_AlphaTex"));
  EXPECT_NE(materialOf(quad), materialOf(TexObj::Create(Sprite::CFIRE, 1, *ShaderLib::flashShader)));
  // Owners are counted for the atlas, not the sprite: the quad with ATB_BAR counts, and so does
  // the one with the flash shader.
  EXPECT_EQ(TexManager::CountOwners(Sprite::CFIRE), 3);

  // This sprite is in another atlas, which has no separate alpha texture. Commit must therefore
  // change the material and its shader, not just the coordinates.
  quad->SetTexID(Tex::enemyShield::shieldstep1_01);
  quad->Commit();
  EXPECT_EQ(materialOf(quad)->GetShader(), *ShaderLib::singleTexShader);
  EXPECT_FALSE(materialOf(quad)->GetTexture("_AlphaTex"));
}

TEST_F(SpriteKit, AQuadKeepsTheShapeOfItsSprite) {
  auto quad = TexObj::Create(Sprite::CFIRE, 0.31f);
  // Now the height of 0.31 is kept and the width follows from the new sprite: 0.31 / 1.55 = 0.2,
  // which puts the sides at -0.1 and 0.1.
  quad->isAnchorByWidth = false;
  quad->SetTexID(Sprite::TIMER_0);
  quad->Commit();
  EXPECT_THAT(Xs(quad->myMesh->vertices), ElementsAre(Near(-0.1f), Near(-0.1f), Near(0.1f), Near(0.1f)));
  EXPECT_THAT(quad->myMesh->vertices[1].y, Near(0.155f));
  EXPECT_TRUE(Shows(*quad->myMesh, Sprite::TIMER_0));
  EXPECT_TRUE(quad->Equals(quad->Clone()));

  quad->SetFlashValue(1);
  // The flash value travels in the second set of coordinates, the same at all four corners, so the
  // shared material needn't change.
  EXPECT_EQ(quad->myMesh->uv[1], std::vector(4, Vector2(1, -1)));
  // The byte is cut, not rounded: 0.999 × 255 = 254.7 becomes 254. Values outside 0 to 1 are held
  // at the ends.
  for (auto [alpha, byte] : {std::pair(0.999f, 254), {1.5f, 255}, {-1.0f, 0}}) {
    quad->SetAlpha(alpha);
    EXPECT_THAT(quad->myMesh->colors, Each(engine::Color32(255, 255, 255, byte)));
  }
}

TEST_F(SpriteKit, AQuadFadesToItsTarget) {
  auto quad = TexObj::Create(Sprite::CFIRE, 1);
  quad->FadeOut(0, 0, Note("idle"));
  // Half a second long after a delay of one: still invisible at 0.95, and about half visible at
  // 1.25. It replaces the fade before, whose "idle" is not heard.
  quad->FadeIn(0.5f, 1, Note("in"));
  drive.Run(0.95);
  EXPECT_EQ(quad->alpha(), 0);
  drive.Run(0.3);
  EXPECT_NEAR(quad->alpha(), 0.5, 0.08);
  drive.Run(0.3);
  // The last argument is the alpha byte at which the fade stops, here 128 instead of 0.
  quad->FadeOut(1, 0, Note("half"), 128);
  drive.Run(2);
  EXPECT_EQ(quad->color32().a, 128);
  // A quad drops the action of a fade that is replaced. MText and IColorUtil run it instead, as
  // tests below show.
  quad->FadeOut(1, 0, Note("replaced"));
  quad->FadeOut(0, 0, Note("cut short"));
  drive.Run(2);
  EXPECT_THAT(heard, ElementsAre("in", "half", "cut short"));
}

TEST_F(SpriteKit, StretchingKeepsTheEdges) {
  auto frame = TexObj::CreateSubType(Sprite::CFIRE, 1);
  // The edges keep their width of 0.4, so the inner vertices lie at 1.5 - 0.4 = 1.1 and the middle
  // alone stretches. In the picture the right cut stays at 1 - 0.4 = 0.6.
  frame->ScaleX(3);
  EXPECT_THAT(Xs(frame->myMesh->vertices), ElementsAre(Near(-1.5f), Near(-1.5f), Near(-1.1f), Near(1.1f),
                                                       Near(1.5f), Near(1.5f), Near(1.1f), Near(-1.1f)));
  const auto& uv = TexManager::GetUV(Sprite::CFIRE);
  EXPECT_THAT(frame->myMesh->uv[0][3].x, Near(std::lerp(uv[0].x, uv[2].x, 0.6f)));

  auto panel = TexObj::CreateSubType(Sprite::CFIRE, 1);
  // The four fractions are places of the cuts: left, right, bottom and top. The next call keeps
  // them. At 4 by 6 the right cut lies at 2 - (1 - 0.5) = 1.5, the bottom one at -3 + 0.125 =
  // -2.875 and the top one at 3 - (1 - 0.75) = 2.75.
  panel->ScaleXY(2, 2, 0.25f, 0.5f, 0.125f, 0.75f);
  panel->ScaleXY(4, 6);
  EXPECT_EQ(panel->myMesh->vertices[6], Vector3(1.5f, -2.875f));
  EXPECT_EQ(panel->myMesh->vertices[9], Vector3(-1.75f, 2.75f));
  // Three by three cells of two triangles: 9 × 6 = 54 indices.
  EXPECT_EQ(panel->myMesh->triangles.size(), 54U);
}

TEST_F(SpriteKit, TextsAreSetAroundTheirAnchor) {
  // Digits are 0.2 wide with 0.02 between them. "12" is 0.42 wide, so its centres lie at -0.21 +
  // 0.1 = -0.11 and at 0.11. A character without a sprite has no width but still gets its spacing,
  // and so does the line break, which moves the 1 of the last case to -0.01.
  const struct {
    TextAnchor anchor;
    const char* text;
    std::vector<Vector2> places;
  } cases[] = {
      {TextAnchor::MiddleCenter, "12", {{-0.11f, 0}, {0.11f, 0}}},
      {TextAnchor::MiddleLeft, "12", {{0.09f, 0}, {0.31f, 0}}},
      {TextAnchor::LowerRight, "12", {{-0.31f, 0.155f}, {-0.09f, 0.155f}}},
      {TextAnchor::MiddleCenter, "1-2", {{-0.12f, 0}, {0, 0}, {0.12f, 0}}},  // the font has no "-"
      {TextAnchor::MiddleCenter, "1\n2", {{-0.01f, 0.155f}, {0.11f, 0.155f}, {0, -0.155f}}},
  };
  auto text = MakeText();
  text->lineSpacingX = 0.02f;
  for (const auto& [anchor, words, places] : cases) {
    text->SetTextAnchor(anchor);
    text->SetText(words);
    for (size_t i = 0; i < places.size(); ++i)
      EXPECT_LT(Distance(text->charT(i)->Position().xy(), places[i]), 1e-4f) << words << " " << i;
  }

  text->SetText("1234");
  EXPECT_EQ(text->myT()->ChildCount(), 4);
  // The three spare characters are kept for later texts; their vertices collapse into one point,
  // so nothing of them is seen.
  text->SetText("7");
  EXPECT_TRUE(Shows(MeshOf(text->charT(0)), Sprite::TIMER_7));
  EXPECT_THAT(MeshOf(text->charT(1)).vertices, Each(Vector3()));
  EXPECT_THAT((std::vector{text->left(), text->top()}), ElementsAre(Near(-0.1f), Near(0.155f)));
  text->SetFont(MFont::Create(MFont::FontType::Dmg));
  text->SetText("m");
  EXPECT_TRUE(Shows(MeshOf(text->charT(0)), Sprite::miss));

  EXPECT_EQ(TxtLib::ToTimeString(0.5f), "00:50");
  // Seconds and hundredths, cut off: as a float 3.07 is slightly less, so 6 hundredths remain.
  EXPECT_EQ(TxtLib::ToTimeString(3.07f), "03:06");
}

TEST_F(SpriteKit, ATextThatFadesAtOnceEndsTheFadeBefore) {
  auto text = MakeText();
  // No time passes in this test. The second fade takes none and completes the first, and the third
  // finds the text already invisible, so its action runs at once in spite of the second asked for.
  text->FadeOut(1, 0, Note("first"));
  text->FadeOut(0, 0, Note("second"));
  text->FadeOut(1, 0, Note("already out"));
  EXPECT_THAT(heard, ElementsAre("first", "second", "already out"));
  EXPECT_FALSE(text->isFading());
}

TEST_F(SpriteKit, ANumberCountsAndStaysUntilItCanBeRead) {
  auto number = MakeText<MTextNum>();
  number->SetNum(120, 0, "m");
  EXPECT_EQ(number->text(), "m120");
  // The sum is 120 + 123456669 = 123456789. A float would make 123456792 of it, so the last digits
  // show that counting ends at the exact number. The display starts again from 0.
  number->AddNum(123456669, 0.5f, "m");
  EXPECT_EQ(number->text(), "m0");
  // Asked for while the number still counts, the fade waits. At 0.65 the number is complete and
  // fully visible; by 1.05 the fade of 0.3 is over and the number is reset.
  number->FadeOutAndResetNum(0.3f, 0, Note("gone"));
  drive.Run(0.65);
  EXPECT_EQ(number->text(), "m123456789");
  EXPECT_EQ(number->alpha(), 1);
  drive.Run(0.4);
  EXPECT_EQ(number->text(), "");
  EXPECT_EQ(number->num(), 0);
  EXPECT_THAT(heard, ElementsAre("gone"));
}

TEST_F(SpriteKit, OnlyChangedCharactersJump) {
  auto combo = MakeText<MTextAnimated>(MFont::FontType::ComboText);
  auto heights = [&] {
    std::vector<float> ys;
    for (size_t i = 0; i < 4; ++i) ys.push_back(combo->charT(i)->Position().y);
    return ys;
  };
  combo->InitComboAni(1);
  combo->SetText("119C");
  // From 119C to 120C the second and third characters change, so those two start raised and the
  // others stay on the line.
  combo->SetText("120C");
  combo->PlayComboAni();
  EXPECT_THAT(heights(), ElementsAre(Near(0), Near(0.45f), Near(0.45f), Near(0)));
  drive.Run(0.15);
  EXPECT_THAT(heights(), Each(Near(0)));
}

TEST_F(SpriteKit, ASpriteThatRisesAgainIsParkedOnlyAtItsEnd) {
  MTextEnlargeAndRise rise(TexObj::Create(Sprite::miss, 1));
  rise.Play();
  drive.Run(0.5);
  // Starts over before the first run has ended. At 1.4 the first run would be over and would have
  // parked the sprite, so its end must not act on the second run.
  rise.Play();
  drive.Run(0.9);
  EXPECT_EQ(rise.myT()->Position(), Vector3());
  drive.Run(0.2);
  EXPECT_EQ(rise.myT()->Position(), SymbolicConstant::hidedPos);
}

TEST_F(SpriteKit, AnEndActionMayFadeTheSameObjectAgain) {
  auto text = MakeText();
  text->SetAlpha(0);
  // The fade has to be finished before its action is called, or the fade begun inside the action
  // would be lost or complete the old one again.
  IColorUtil::FadeIn(text, 1, 0, [&] {
    heard.emplace_back("in");
    IColorUtil::FadeOut(text, 0.5f, 0, Note("out"));
  });
  drive.Run(2);
  EXPECT_THAT(heard, ElementsAre("in", "out"));

  // A new fade completes the one before; one with nothing to do still takes its time.
  IColorUtil::FadeIn(text, 1, 0, Note("completed"));
  IColorUtil::FadeIn(text, 0.3f, 0, Note("waited"));
  EXPECT_EQ(text->alpha(), 1);
  drive.Run(0.25);
  EXPECT_EQ(heard.back(), "completed");
  drive.Run(0.1);
  EXPECT_EQ(heard.back(), "waited");

  IColorUtil::FadeOut(text, 1, 0, Note("destroyed"));
  // The fade ends with its object, and its action is not called.
  engine::Destroy(text->myGO());
  drive.Run(2);
  EXPECT_EQ(heard.back(), "waited");
}

TEST_F(SpriteKit, FramesLoopOrEndOutOfSight) {
  auto frames = GP::TexObjSheetAnimation::Frames(Tex::Cutin::hitWall0, Tex::Cutin::hitWall3);
  auto loop = GP::TexObjSheetAnimation::Create(frames, 10, 1);
  auto once = GP::TexObjSheetAnimWithSize::Create(frames, {25, 75, 50, 100}, 10, 37);
  once->wrapMode = GP::WrapMode::Hide;
  loop->Play(), once->Play();
  // At 10 frames a second 0.25 is within frame 2, where the loop stops. The other animation runs
  // on and has shown its four frames after 0.4, so it is hidden by the time of the check.
  drive.Run(0.25);
  loop->Pause();
  drive.Run(0.5);
  EXPECT_TRUE(Shows(*loop->myMesh, Tex::Cutin::hitWall2));
  EXPECT_EQ(once->myT()->Position(), SymbolicConstant::hidedPos);

  loop->Resume(), once->Play();
  // The pause doesn't count: 0.25 + 0.22 = 0.47 is step 4, which wraps to frame 0. The one played
  // anew is in frame 2 with size 50 of 100, so its width is 37 × 0.5 = 18.5.
  drive.Run(0.22);
  EXPECT_TRUE(Shows(*loop->myMesh, Tex::Cutin::hitWall0));
  EXPECT_THAT(once->width(), Near(18.5f));
}

TEST_F(SpriteKit, TilesAreCountedFromTheTopRow) {
  auto object = CreateRect::Create(1, engine::Material::Make(*ShaderLib::normalShader));
  auto sheet = object->AddComponent<TextureSheetAnimation>();
  // The curve rises from 0 to 4 within one second. After 0.3 it is at 1.2, so tile 1 is shown: the
  // right one of the top row. After the full second the object is switched off.
  sheet->Init(2, 2, engine::Curve::Line(0, 0, 1, 4), {{{0, engine::Color::Red}}});
  sheet->_Init();
  sheet->SetAlpha(0.2f);
  drive.Run(0.3);
  EXPECT_EQ(MeshOf(object).uv[0], (std::vector<Vector2>{{0.5f, 0.5f}, {0.5f, 1}, {1, 1}, {1, 0.5f}}));
  // The colour comes from the gradient, the alpha from SetAlpha: 0.2 × 255 = 51.
  EXPECT_EQ(MeshOf(object).colors[0], engine::Color32(255, 0, 0, 51));
  drive.Run(0.8);
  EXPECT_FALSE(object->Active());
}

TEST_F(SpriteKit, ABarGrowsFromTheLeftEdgeOfItsLayer) {
  auto layer = GpUiHandler::uiBuilderBattle().GetInfo(Sprite::ENEMY_HP);
  float full = layer->width(), left = layer->x - full / 2;
  XBar bar(XBar::Type::EnemyHPBar);
  EXPECT_EQ(bar.myT()->Position(), Vector3(left, layer->y, -25));
  // The value is held within 0 to 1 and then mapped to 0.005 + 0.995 × value, so a sliver remains
  // at zero: 0.5 gives 0.005 + 0.4975 = 0.5025.
  for (auto [value, share] : {std::pair(2.0f, 1.0f), {-1.0f, 0.005f}, {0.5f, 0.5025f}}) {
    bar.ChangeToInstantly(value);
    EXPECT_THAT(Xs(bar.barTO->myMesh->vertices),
                ElementsAre(Near(0), Near(0), Near(share * full), Near(share * full)));
  }
  const auto& uv = TexManager::GetUV(Sprite::ENEMY_HP);
  // The picture moves with the bar's end instead of being squeezed, so its right part stays in
  // view.
  EXPECT_NEAR(bar.barTO->myMesh->uv[0][0].x, std::lerp(uv[2].x, uv[0].x, 0.5025f), 0.001);

  bar.ChangeTo(0, 1);
  drive.Run(0.5);
  float halfway = bar.currentWidth();
  // A change that interrupts another starts from the present width, without a jump.
  bar.ChangeTo(1, 1);
  EXPECT_EQ(bar.currentWidth(), halfway);
  drive.Run(1.1);
  EXPECT_THAT(bar.barEndLocalX(), Near(left + full));

  bar.ChangeTo(0, 1);
  // Destroyed in the middle of a change, and twice: the change must not touch the bar afterwards,
  // and the second call must find nothing to do.
  bar.Destroy(), bar.Destroy();
  drive.Run(1);
  EXPECT_FALSE(bar.barTO);
}

TEST_F(SpriteKit, ABarFillsTheWindowOfItsBorder) {
  // The window runs from (10, 40) to (80, 70) in a border picture of 100 by 100, which is
  // stretched to 3 by 1 with its edges unscaled. Left: -1.5 + 10 / 100 = -1.4. Right: 1.5 - 20 /
  // 100 = 1.3. Middle height: 55 / 100 - 0.5 = 0.05.
  XBar bar(Sprite::CFIRE, Sprite::ENEMY_HP, Sprite::deathBar, 100, 100, {10, 40}, {80, 70}, 20, 80, 3, 1);
  EXPECT_LT(Distance(bar.barTO->myT()->Position(), {-1.4f, 0.05f, 0.1f}), 1e-4f);
  EXPECT_THAT(bar.barEndLocalX(), Near(1.3f));
  bar.SetAlpha(0);
  EXPECT_EQ(bar.backgroudTO->alpha() + bar.borderTO->alpha(), 0);
}

TEST_F(SpriteKit, TheFeverGaugeSlidesItsMask) {
  CustomBar gauge(CustomBar::Type::GPFeveringBar);
  // This gauge shows its value by the offset of the mask texture, so the offset is read instead of
  // a width.
  auto offset = [&] { return gauge.barTO->myR()->SharedMaterial()->GetTextureOffset("_MaskTex").x; };
  gauge.ChangeToInstantly(0);
  EXPECT_THAT(offset(), Near(0.479f));
  gauge.ChangeTo(1, 0.5f);
  drive.Run(0.6);
  EXPECT_THAT(offset(), Near(-0.52f));
}

TEST_F(SpriteKit, ASharedMeshMovesIntoItsRegionOnce) {
  auto mesh = CreateRect::CreateMesh(1);
  for (int user = 0; user < 2; ++user) {
    auto object = SceneObject::Create("user");
    // Kept inactive until the region's fields are set, because it takes effect when the object
    // becomes active.
    object->SetActive(false);
    object->AddComponent<engine::MeshRenderer>()->SetSharedMesh(mesh);
    auto region = object->AddComponent<GP::ChangeUV>();
    // texX and texY are the middle of the region: (192 - 64) / 512 = 0.25 is its left side and
    // (192 + 64) / 512 = 0.5 its right. If the second user moved the shared mesh again, the left
    // side would go to 0.3125.
    region->wholeTexWidth = 512, region->texWidth = 128, region->texX = 192, region->texY = 64;
    object->SetActive(true);
  }
  EXPECT_EQ(mesh->uv[0], (std::vector<Vector2>{{0.25f, 0}, {0.25f, 0.25f}, {0.5f, 0.25f}, {0.5f, 0}}));
}

TEST_F(SpriteKit, PiecesTileTheirRectangleAndItsPicture) {
  auto material = engine::Material::Make(*ShaderLib::normalShader);
  auto whole = CreateRect::Create(1, material);
  auto squares = ModifyMesh::SplitToSquare(whole, 2, 2, material, {}, 0);
  // Pieces go column by column from below, so number 1 is the upper left one.
  EXPECT_EQ(MeshOf(squares[1]).vertices, (std::vector<Vector3>{{-1, 0}, {-1, 1}, {0, 1}, {0, 0}}));

  for (const auto& shards : {ModifyMesh::Split(whole, 3, 3, material, {}, -1), ModifyMesh::Split(whole)}) {
    float area = 0;
    for (const auto& shard : shards)
      for (size_t i = 0; i < 4; ++i) {
        Vector3 a = MeshOf(shard).vertices[i], b = MeshOf(shard).vertices[(i + 1) % 4];
        // The shoelace formula, with the sign that makes clockwise corners positive. The whole is
        // 2 by 2, so the shards must add up to 4; a gap or a shard turned over would lower the
        // sum.
        area += (b.x * a.y - a.x * b.y) / 2;
        // Maps places from -1 to 1 onto coordinates from 0 to 1, as on the uncut rectangle.
        EXPECT_LT(Distance(MeshOf(shard).uv[0][i], (a.xy() + Vector2(1, 1)) / 2), 1e-5f);
      }
    EXPECT_THAT(area, Near(4));
    // An even grid would put this corner on the diagonal, for example at (-1/3, -1/3). Unequal
    // values show that the cuts are irregular.
    EXPECT_NE(MeshOf(shards[0]).vertices[2].x, MeshOf(shards[0]).vertices[2].y);
  }
}

TEST_F(SpriteKit, TrimmingKeepsWhatCanBeSeen) {
  engine::Image leftHalf(8, 1);
  for (int x = 0; x < 4; ++x) leftHalf.At(x, 0) = {};
  auto texture = engine::Texture::Make(leftHalf, {.readable = true});
  // The middle column of three is visible at its left edge, and half visible in its middle.
  for (auto [containLessArea, triangles] : {std::pair(true, 4U), {false, 7U}}) {
    auto object = CreateRect::Create(1, engine::Material::Make(*ShaderLib::normalShader, texture));
    ModifyMesh::TrimMesh(object, 3, 1, containLessArea, 0.75f);
    EXPECT_EQ(MeshOf(object).triangles.size(), 3 * triangles);
  }
}

TEST(BattleSprites, LookAsTheyAreKept) {
  constexpr float Width = 1500, Height = 1400, Zoom = 0.75f, Gap = 3;
  // Doesn't use the fixture, whose Drive draws nothing.
  Drive drive({.width = static_cast<int>(Width), .height = static_cast<int>(Height)});
  auto camera = SceneObject::Create("Main")->AddComponent<engine::Camera>();
  // With half the height as its size, the camera sees x from 0 to 1500 and y from 0 down to -1400,
  // one unit to a pixel.
  camera->Object()->SetPosition({Width / 2, -Height / 2, -10});
  camera->size = Height / 2;
  camera->background = engine::Color::FromBytes(90, 116, 140);

  std::vector<Ref<TexObj>> quads;
  for (int first : FirstSprites)
    for (int id = first; id < first + TexManager::CountSprites(first); ++id) {
      const auto& uv = TexManager::GetUV(id);
      quads.push_back(
          TexObj::Create(id, (uv[2].x - uv[0].x) * TexManager::GetTexture(id, {})->Size().x * Zoom));
    }
  // Similar heights share a row, which wastes little room. Among equal heights the order of the
  // ids stays, so the picture comes out the same on each run.
  std::ranges::stable_sort(quads, {}, [](const Ref<TexObj>& quad) { return std::round(quad->height()); });
  float x = 0, top = 0, bottom = 0;
  for (const auto& quad : quads) {
    // Heights rise along the sorted list, so the last quad of a row reaches lowest, apart from
    // rounding. The next row can start below it, with the gap between.
    if (x + quad->width() > Width) x = 0, top = bottom - Gap;
    quad->myT()->SetPosition({x + quad->width() / 2, top - quad->height() / 2});
    x += quad->width() + Gap;
    bottom = quad->bottom();
  }
  // Sprites below this line would be missing from the picture, so outgrowing the window fails here
  // by itself.
  EXPECT_GE(bottom, -Height);
  EXPECT_PICTURE("battle/sprites", drive.Picture());
}

}  // namespace
