/*
 * Checks small presentation components one at a time: a test builds objects from template text or
 * factory calls, lets the Stage run frames, then compares places, colours, meshes or counters. The
 * fixture owns the Stage, whose clock, flat camera and pointer input the tests share, and prepares
 * the shaders that the meshes need. Time moves only through Frame and Run, at 60 frames per
 * second, so the expected values can be worked out by hand. The film test stands outside the
 * fixture because it needs a Stage that really draws.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/resource/ResourceManager.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/effects/EffectKinds.h"
#include "battle/presentation/effects/EffectParts.h"
#include "battle/presentation/input/FollowMouse.h"
#include "battle/presentation/input/GPToggle.h"
#include "battle/presentation/monsters/EnemyParts.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "battle/presentation/motion/Movers.h"
#include "battle/presentation/scenes/CamAnim.h"
#include "battle/presentation/scenes/SceneParts.h"
#include "battle/presentation/spare/FeverEffect.h"
#include "battle/presentation/spare/SpareFilms.h"
#include "engine/animation/Skeleton.h"
#include "engine/platform/Storage.h"
#include "engine/scene/Template.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/MeshTools.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/CombineTexObj.h"
#include "render2d/sprites/CustomTexObj.h"
#include "render2d/sprites/SheetAnimation.h"
#include "render2d/text/TextAnimations.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using Sprite = Tex::main;

// The components that templates may carry, and the shows that no battle plays at present.
namespace {

// Accepts a place less than 0.01 away, so rounding in the motion doesn't matter; the listener text
// shows where the object really was when a match fails.
MATCHER_P(IsAt, place, "") {
  *result_listener << "at " << arg->Position().x << ", " << arg->Position().y << ", " << arg->Position().z;
  return Distance(arg->Position(), place) < 0.01f;
}

// The stage is a member, so it is complete before the constructor body prepares the shaders.
class SmallParts : public testing::Test {
 protected:
  SmallParts() { ShaderLib::Init(); }

  // A template that can't be parsed becomes an exception carrying the parser's message, so the
  // test fails with the reason instead of using a null template.
  static std::shared_ptr<engine::Template> Read(std::string_view text) {
    std::string errors;
    auto read = engine::Template::Read(text, &errors);
    if (!read) throw std::invalid_argument(errors);
    return read;
  }
  static Ref<SceneObject> Make(std::string_view text) { return Read(text)->Make(); }
  // Dereferences normalShader, so ShaderLib::Init must have run; each call asks for a material of
  // its own.
  static Ref<SceneObject> Square() {
    return CreateRect::Create(1, engine::Material::Make(*ShaderLib::normalShader));
  }
  static Ref<engine::MeshRenderer> RendererOf(const Ref<SceneObject>& object) {
    return object->GetComponent<engine::MeshRenderer>();
  }
  // Hands out the mesh itself, not a copy, so a test reads what a component wrote. The object must
  // carry a MeshRenderer.
  static engine::Mesh& MeshOf(const Ref<SceneObject>& object) { return *RendererOf(object)->SharedMesh(); }

  Stage stage;
};

// --- Pointers and movers ---

TEST_F(SmallParts, AMarkFollowsAboveTheFingerAndTakesItsChildAlong) {
  auto quad = TexObj::Create(Sprite::TIMER_0, 1), child = TexObj::Create(Sprite::TIMER_1, 1);
  auto overlay = TexObj::Create(Sprite::TIMER_2, 1);
  FollowMouse mark(quad, &stage.cam2D, 100, 0.25f, true);
  mark.SetChild(child->myT()->AddComponent<Animate_PeriodicRotation>());
  mark.SetZPos(-7);
  mark.SetTexID(Sprite::TIMER_9, overlay);
  // Kept to show that a second SetTexID with an overlay reuses the object made by the first
  // instead of adding another.
  auto copy = mark.overlayTO;
  mark.SetTexID(Sprite::TIMER_8, overlay);
  EXPECT_EQ(mark.overlayTO, copy);
  EXPECT_FALSE(quad->myR()->Enabled());

  stage.Press(stage.PixelOf({-201, 0}));
  mark.Start(true);
  stage.Move(stage.PixelOf({-199, -1}));
  stage.Run(0.15);
  // The finger is at y = -1 and the mark at 0.5, so it floats 1.5 above the finger while x follows
  // exactly; z is the -7 set before.
  EXPECT_THAT(quad->myT(), IsAt(Vector3(-199, 0.5f, -7)));
  EXPECT_EQ(quad->alpha(), 1);

  mark.End();
  // The pointer moves on after End, but the mark must stay where it was let go while it fades. It
  // is still visible at once and gone 0.15 seconds later, together with its overlay and child.
  stage.Move(stage.PixelOf({-200, 0}));
  EXPECT_TRUE(quad->myR()->Enabled());
  stage.Run(0.15);
  EXPECT_THAT(quad->myT(), IsAt(Vector3(-199, 0.5f, -7)));
  EXPECT_FALSE(quad->myR()->Enabled() || copy->myR()->Enabled() || child->myR()->Enabled());
  // Without an overlay argument the old copy is destroyed, which the Ref shows by turning false.
  mark.SetTexID(Sprite::TIMER_8);
  EXPECT_FALSE(copy);
}

TEST_F(SmallParts, AWidgetTellsOnlyOfItsPress) {
  auto button = SceneObject::Create("button")->AddComponent<GPButton>();
  int presses = 0;
  button->buttonDownEvent.Add([&presses] { ++presses; });
  // Only the call with true raises the event; the release that follows must leave the count at 1.
  button->OnPress(true);
  button->OnPress(false);
  EXPECT_EQ(presses, 1);
}

TEST_F(SmallParts, AMarkerTurnsHalfRoundAndRests) {
  auto marker = TexObj::Create(Sprite::TIMER_0, 1)->myT();
  marker->AddComponent<Animate_PeriodicRotation>()->Init(0.5f, 1);
  auto spinner = SceneObject::Create("spinner");
  spinner->AddComponent<GP::AutoRotateY>();
  const Vector3 right(1, 0), down(0, -1);
  // The frame counts add up to 15, 40 and 76, or 0.25, 0.67 and 1.27 seconds. The marker turns
  // during the first half of each second and rests during the second, so the first and last looks
  // catch it about midway and the middle one at rest. The wide tolerance of 0.2 allows for the
  // last look being slightly past midway.
  for (auto [frames, heading] : {std::pair{15, down}, {25, right}, {36, down}}) {
    stage.Frame(frames);
    EXPECT_LT(Distance(marker->Rotation() * right, heading), 0.2) << frames;
  }
  // 76 frames are 76/60 seconds, which at 23.84 degrees per second gives about 30.2 degrees.
  EXPECT_NEAR(spinner->LocalAngles().y, 23.84 * 76 / 60, 0.1);
}

TEST_F(SmallParts, AChainLiesAlongItsArc) {
  auto chain = Make("object A\n  + ArcControl\n  object B\n    object C\n");
  // The outermost object takes the first end and the deepest one the second. The one between lies
  // at (2, 1), off the straight line and nearer to the start than its middle (3, 0).
  chain->GetComponent<ArcControl>()->Set({1, 0}, {5, 0}, 90);
  EXPECT_THAT(chain, IsAt(Vector3(1, 0)));
  EXPECT_THAT(chain->Find("B"), IsAt(Vector3(2, 1)));
  EXPECT_THAT(chain->Find("B/C"), IsAt(Vector3(5, 0)));
}

// --- Effects ---

TEST_F(SmallParts, AQuadBurstsIntoNinePiecesAgainAndAgain) {
  auto block = TexObj::Create(Sprite::ObstacleHP1, 1)->myT();
  block->SetPosition({3, 4});
  GP::TextureExplodeEffect burst;
  burst.Init(block);
  auto pieces = GPObjs::myT()->Find("TextureExplodeEffect");
  // Stops the test here on a wrong count, since the loop below would check nothing if there were
  // no pieces.
  ASSERT_EQ(pieces->ChildCount(), 9);
  // The second round shows that Explode gathers the same pieces at the centre again; if they went
  // on from where the first burst left them, they would be too far out after 15 frames.
  for (int round = 0; round < 2; ++round) {
    burst.SetPos({-200, 1});
    burst.Explode();
    stage.Frame(15);
    for (const auto* piece : pieces->Children())
      EXPECT_NEAR(Distance(piece->Position(), Vector3(-200, 1)), 0.25, 0.01);
    EXPECT_TRUE(pieces->Active());
    stage.Frame(5);
    EXPECT_FALSE(pieces->Active());
  }
}

TEST_F(SmallParts, MoreHitsComeTogetherAfterTheirWait) {
  // The number of copies is attacktime + 1: -1 gives none, 0 gives one and 2 gives three. Nothing
  // may appear by 0.45 seconds, and all copies must be there by 0.6.
  for (auto [attacktime, copies] : {std::pair{-1, 0}, {0, 1}, {2, 3}}) {
    auto object = SceneObject::Create("hits");
    auto hits = object->AddComponent<MoreHitEffect>();
    hits->cureplacer_GO = Read("object Hit\n");
    hits->attacktime = attacktime;
    stage.Run(0.45);
    EXPECT_EQ(object->ChildCount(), 0);
    stage.Run(0.15);
    EXPECT_EQ(object->ChildCount(), copies);
  }
}

TEST_F(SmallParts, AProjectileEasesToItsAimAndFacesTheViewer) {
  auto shot = SceneObject::Create("shot")->AddComponent<ProjectileBase>();
  auto bomb = SceneObject::Create("bomb")->AddComponent<BombProjectile>();
  int arrivals = 0;
  for (Ref<ProjectileBase> projectile : {shot, Ref<ProjectileBase>(bomb)}) {
    projectile->Activate();
    projectile->Init({30, 40, -5}, {34, 40, -5}, 1, [&arrivals] { ++arrivals; });
  }
  stage.Frame(15);
  // A quarter of the one second has passed. Eased as t * t * (3 - 2 * t), 0.25 becomes 0.15625,
  // and that share of the 4 units is 0.625.
  EXPECT_THAT(shot->myT(), IsAt(Vector3(30.625f, 40, -5)));
  // From the start (30, 40, -5) to the point (0, 0, -125) the way is (-30, -40, -120), which is
  // 130 long, so the forward axis must point along it. The direction is taken from the start:
  // measured from the present x of 30.625 it would miss the tolerance. The bomb keeps its
  // rotation.
  EXPECT_LT(Distance(shot->myT()->Rotation() * Vector3(0, 0, 130), Vector3(-30, -40, -120)), 0.1);
  EXPECT_EQ(bomb->myT()->Rotation(), engine::Quaternion());
  // Brings the flight to 1.05 seconds, just past its end, and each of the two projectiles must
  // report its arrival once.
  stage.Run(0.8);
  EXPECT_EQ(arrivals, 2);
}

TEST_F(SmallParts, OneEffectIsParkedAndAnotherCarriesAChild) {
  auto parked = Make("object Parked\n  + HideWhenDisableGPEffect\n");
  // This effect is hidden by being moved far off, not by being switched off, so both its activity
  // and its place are checked.
  EXPECT_TRUE(parked->Active());
  EXPECT_EQ(parked->Position(), SymbolicConstant::hidedPos);

  auto carrier = Make("object Carrier\n  + GPEffect_AdditionalChild\n    childParent ./Hand\n  object Hand\n")
                     ->GetComponent<GPEffect_AdditionalChild>();
  // The load starts under another parent, so the test can tell that SetFree gives it back there
  // and doesn't leave it with the carrier.
  auto load = SceneObject::Create("load", parked);
  carrier->SetAdditionalChild(load);
  carrier->Activate();
  EXPECT_EQ(load->Parent()->Name(), "Hand");
  carrier->SetFree(true);
  EXPECT_EQ(load->Parent(), parked);
}

TEST_F(SmallParts, PicturesAreTintedShiftedAndTurned) {
  auto script = SceneObject::Create("bubble")->AddComponent<VedovDisappearScript>();
  script->m1 = RendererOf(Square());
  script->m2 = RendererOf(Square());
  script->baseColor = {0.5f, 1, 1};
  script->changeColor2 = {0.5f, 0, 1};
  script->AnimateColor();
  script->SetTexOffset(0.25f);
  // The tint is the product of both colours, channel by channel: 0.5 * 0.5, 1 * 0 and 1 * 1.
  EXPECT_EQ(script->m2->SharedMaterial()->GetColor("_TintColor"), engine::Color(0.25f, 0, 1));
  EXPECT_EQ(script->m1->SharedMaterial()->GetTextureOffset(), Vector2(0.25f, 0));

  auto light = Square();
  auto turner = light->AddComponent<LessHpCanUse>();
  stage.Run(12);  // half a turn
  // The corner that began at (0, 0) is now at (1, 1), so the picture turns about its middle (0.5,
  // 0.5) and not about a corner.
  EXPECT_LT(Distance(MeshOf(light).uv[0][0], Vector2(1, 1)), 0.01);
  // The flag is acted on in the next frame; the Ref then turns false because the whole object is
  // gone, not just the component.
  turner->isDestory = true;
  stage.Frame();
  EXPECT_FALSE(light);
}

TEST_F(SmallParts, TheWordOfTheFeverBurstsInWithAnEcho) {
  GP::FeverEffect effect;
  effect.Init();
  // Collects anew at each call, because the number of words under the root changes from one while
  // there is no echo to two and then to none.
  auto shown = [] { return GPObjs::myT()->GetComponentsBelow<TexObj>(); };
  effect.Display();
  ASSERT_EQ(shown().size(), 1);
  EXPECT_THAT(shown()[0]->myT(), IsAt(Vector3(-198.5f, 0.5f, -120)));
  stage.Run(0.5);
  ASSERT_EQ(shown().size(), 2);
  EXPECT_THAT(shown()[1]->myT(), IsAt(Vector3(-200, 0, -120.1f)));
  stage.Run(0.65);
  EXPECT_EQ(shown().size(), 0);
}

// --- Scenes, cameras and figures ---

TEST_F(SmallParts, ASceneDarkensAndItsPartsMove) {
  auto material = engine::Material::Make(*ShaderLib::normalShader);
  auto tint = SceneObject::Create("scene")->AddComponent<GP::GPScenePrefab>();
  tint->usedMats = {material};
  tint->Darken(0.5f);
  auto moved = Square();
  auto mover = moved->AddComponent<GP::PosAnim>();
  mover->t = moved;
  // x runs from 1 to 3 and y from 0 to -4 within one second. After 30 frames they are 2 and -2, at
  // the end 3 and -4, and the expected places are these shifted by (-201.01, -200.01). The check
  // at 1.5 seconds shows that the motion stops at its end.
  mover->Set(1, 3, 0, -4);
  stage.Frame(30);
  EXPECT_THAT(moved, IsAt(Vector3(-199.01f, -202.01f)));
  stage.Run(1);
  EXPECT_THAT(moved, IsAt(Vector3(-198.01f, -204.01f)));
  EXPECT_NEAR(material->GetColor().g, 20.0 / 255, 1e-4);

  auto model = moved->AddComponent<SceneModel>();
  model->meshFilter = {RendererOf(moved)};
  model->Darken();
  // Here the vertex colours of the mesh are darkened, whereas the scene above changes its
  // material.
  EXPECT_THAT(MeshOf(moved).colors, testing::Each(engine::Color32(64, 64, 64, 255)));

  GP::CamAnim camAnim;
  camAnim.Init(nullptr, moved);
  // The name ends with a space, and the lookup has to match it. Init hangs the object under the
  // given parent, and Destroy must take it away again.
  EXPECT_TRUE(moved->Find("CamAnim "));
  camAnim.Destroy();
  EXPECT_EQ(moved->ChildCount(), 0);
}

TEST_F(SmallParts, ACameraKeepsToNineBySixteen) {
  // At 900 pixels of width, 9:16 needs 1600 of the 2000 pixels of height. The remaining 400 are
  // split above and below, so the viewport starts at 0.1. The resize comes before the camera is
  // made.
  engine::Window::Resize(900, 2000);
  stage.Frame();
  auto camera = Make("object Camera\n  + Camera\n  + SetCamViewPort\n")->GetComponent<engine::Camera>();
  EXPECT_NEAR(camera->viewport.y, 0.1, 0.002);
  EXPECT_NEAR(camera->Aspect(), 9.0 / 16, 1e-3);
}

TEST_F(SmallParts, PartsOfAnEnemyKnowTheirBonesByTheirPlaces) {
  auto skeleton = std::make_shared<engine::Skeleton>();
  for (const char* name : {"root", "head"}) skeleton->bones.emplace_back().name = name;
  BoneColliderData collider(skeleton);
  collider.SetAttachedToBone("head");
  // The bones are numbered by their order, root 0 and head 1. An unknown name such as "tail" gives
  // -1 but keeps its place, so the indexes stay in step with the names.
  collider.SetCorrespondingBoneT({"tail", "root"});
  EXPECT_EQ(collider.attachedToBoneIndex, 1);
  EXPECT_EQ(collider.correspondingBoneIndexes, (std::vector{-1, 0}));

  auto enemy = Make(
      "object Enemy\n  + GPSpineEnemyData\n    boxColliderData ./Head\n"
      "  object Head\n    + GPSpineEnemyPartModel\n      id 3\n");
  auto part = enemy->GetComponent<GPSpineEnemyData>()->boxColliderData.at(0);
  EXPECT_EQ(part->id, 3);
  EXPECT_FALSE(part->Enabled());
}

TEST_F(SmallParts, PlacesOfFiguresAreWrittenInTheOrderOfTheirTable) {
  TemporaryFolder folder;
  // The numbers rise from column to column, so a swapped or missing one shows in the written line.
  // The second vector of a pair has equal components because only one number is written for it.
  auto record = std::make_shared<SpineMonsterPosition>(true, Vector3(1, 2), Vector3(3, 3));
  record->SetCardData({4, 5}, {6, 6});
  record->SetHeadPos({7, 8});
  record->SetEnemyData({9, 10}, {11, 11});
  record->SetShadowData({12, 13}, {14, 14});
  record->SetActiveData({15, 16}, {17, 17}, 18);
  record->SetEnemyActiveData({19, 20}, {21, 21}, 22.5f);
  const std::string path = folder.path + "/places.csv";
  ASSERT_TRUE(SpineMonsterPosition::Save({{77, record}}, path));
  // Only the end is compared, since other text comes before the row.
  EXPECT_THAT(*engine::Storage::Read(path),
              testing::EndsWith("\n77,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20,21,22.5\n"));
  // Saving also puts the record into the table that GetOffset reads, and it is the same object,
  // not an equal one.
  EXPECT_EQ(SpineMonsterPosition::GetOffset(77), record);
}

TEST_F(SmallParts, AClipTakesOverThePictureOfAnIcon) {
  auto clip = Make(
      "object Clip\n  + SetPlayerForAnimation\n    playerRs ./Card\n"
      "  object Card\n    position 1 0 0\n    + MeshRenderer\n    + CustomPlane\n");
  // The template gives the card a renderer without a material, so one is set before SetPlayer.
  RendererOf(clip->Find("Card"))->SetSharedMaterial(engine::Material::Make(*ShaderLib::normalShader));
  auto icon = TexObj::Create(Sprite::TIMER_0, 3);
  icon->myT()->SetPosition({5, 6});
  clip->GetComponent<SetPlayerForAnimation>()->SetPlayer(icon);
  stage.Frame();
  // The card lies at x = 1 inside its clip, yet it must end exactly at the icon's place, not
  // beside it. The icon's size of 3 arrives through the copied vertices.
  EXPECT_THAT(clip->Find("Card"), IsAt(Vector3(5, 6)));
  EXPECT_EQ(MeshOf(clip->Find("Card")).vertices, icon->myMesh->vertices);
  EXPECT_EQ(MeshOf(clip->Find("Card")).uv[0], icon->myMesh->uv[0]);
}

TEST(SpareFilms, ASkillsNameIsDrawnAndTheEnemysCameraWaits) {
  // Drawing is switched on because the test reads pixels back.
  Stage stage({.draws = true});
  GP::ActiveSkillNameTextHandler::Init("まもり");
  engine::Image name = GP::ActiveSkillNameTextHandler::renderTex()->Read();
  // White and black must both cover more than 100 pixels, while the transparent corner shows that
  // the background stays empty.
  for (auto color : {engine::Color32(255, 255, 255, 255), engine::Color32(0, 0, 0, 255)})
    EXPECT_GT(std::ranges::count(name.pixels, color), 100);
  EXPECT_EQ(name.At(0, 0).a, 0);

  GP::EnemyRenderTexHandlerObsolete::Init();
  auto camera = GP::EnemyRenderTexHandlerObsolete::maskedRenderTexHandler().cam;
  EXPECT_EQ(camera->layers, 4096);
  EXPECT_FALSE(camera->Object()->Active());
}

// --- The sprite kit ---

TEST_F(SmallParts, WhatAClipWritesReachesPlanesColorsAndPlaces) {
  auto object = Make("object All\n  + MeshRenderer\n  + CustomPlane\n  + ColorForAnimCurve\n  + TextAnim\n");
  object->GetComponent<CustomPlane>()->width = 4;
  engine::Color32 heard;
  object->GetComponent<ColorForAnimCurve>()->InitSetColorAction(
      [&heard](engine::Color32 color) { heard = color; }, {1, 0, 0});
  object->GetComponent<TextAnim>()->Init();
  // An animation clip writes plain fields in this way, so the components have to notice the
  // changed values in the next frame without being called.
  object->GetComponent<TextAnim>()->animPos = {1, 2};
  stage.Frame();
  EXPECT_EQ(MeshOf(object).vertices[2], Vector3(2, 0.5f));
  EXPECT_EQ(heard, engine::Color32(255, 0, 0, 255));
  EXPECT_THAT(object, IsAt(Vector3(-199, 2, -90)));
}

TEST_F(SmallParts, ATextOfATemplateBuildsItself) {
  auto object = Make(
      "object Text\n  + MText\n    isPrefab true\n    fontType Dmg\n    fontSize 2\n    poolSize 3\n"
      "    text 7m\n  object Old\n");
  // The template's own child is replaced by the pool of three letters. In this font "m" stands for
  // the whole picture of a miss, so the second letter must show that sprite.
  ASSERT_EQ(object->ChildCount(), 3);
  EXPECT_FALSE(object->Find("Old"));
  EXPECT_THAT(MeshOf(object->Child(1)).uv[0], testing::ElementsAreArray(TexManager::GetUV(Sprite::miss)));
  EXPECT_NEAR(object->GetComponent<MText>()->height(), 2, 1e-4);
}

TEST_F(SmallParts, MeshToolsMeasureAndMap) {
  std::vector<Vector3> corners{{0, 0}, {0, 2}, {4, 2}, {4, 0}};
  std::vector<Vector2> region{{0.25f, 0}, {0.25f, 0.25f}, {0.5f, 0.25f}, {0.5f, 0}};
  // The point lies halfway along the upper edge, so u is halfway between 0.25 and 0.5, and v is
  // that of the edge.
  EXPECT_EQ(MeshUtil::GetUVOfAVertex(corners, region, {2, 2}), Vector2(0.375f, 0.25f));
  EXPECT_LT(Distance(MeshUtil::RotateAroundIn2D({2, 1, 9}, {1, 1}, 90), Vector3(1, 2, 9)), 1e-5);

  auto object = CreateRect::Create(corners, engine::Material::Make(*ShaderLib::normalShader), region);
  // The object is off while the fields are filled, so the component finds them all set when it is
  // switched on.
  object->SetActive(false);
  auto mapping = object->AddComponent<GP::ChangeUV2>();
  // The region is centred at (192, 64) and 128 wide in a texture of 512: u runs from 0.25 to 0.5
  // and v from 0 to 0.25. The second set of coordinates stretches this region to the whole unit
  // square and leaves the first set alone.
  mapping->wholeTexWidth = 512, mapping->texWidth = 128, mapping->texX = 192, mapping->texY = 64;
  object->SetActive(true);
  EXPECT_EQ(MeshOf(object).uv[0], region);
  EXPECT_THAT(MeshOf(object).uv[1], testing::ElementsAreArray(ModifyMesh::standardUV));
}

TEST_F(SmallParts, ABulletWithoutAPictureGetsThePlainOne) {
  auto object = Square();
  auto bullet = object->AddComponent<GP::BulletMeshHandler>();
  bullet->myR = RendererOf(object);
  bullet->UpdateAppearance(12345);
  auto plain = CV::ResourceManager::GetInstance()->Load<engine::Texture>("GPTextures/defaultTexture");
  // Without this stop, a texture that failed to load could equal an empty slot in the material.
  ASSERT_TRUE(plain);
  EXPECT_EQ(bullet->myR->SharedMaterial()->GetTexture("_AlphaTex"), plain);
}

}  // namespace
