/*
 * Checks how a character's standing picture is put together from a layer list and an atlas: order
 * and size of the layers, the fallback to character 0001, faces and winks on an icon, and tall
 * cuts. A test writes its characters with Draw into a temporary folder that the fixture has made
 * the resource folder, then calls the loader or the icon and reads the outcome back from the
 * widgets.
 */
#include "TemporaryFolder.h"
#include "engine/widgets/PictureWidget.h"
#include "support/ScreenDrive.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/PsdDramaCharLoader.h"

using namespace engine;
using Loader = PsdDramaCharLoader;

namespace {

// Characters of the test's own, on a texture of 1000 × 1000 pixels that is never drawn.
class StandingPicture : public testing::Test {
 protected:
  StandingPicture() {
    icon->Object()->SetParent(Scene::Find("UI Root"), SceneObject::Keep::Local);
    icon->ShowCharacter(1001);  // while the game's own folder counts
    drive.Frame(2);
    // Comes last, because from here on characters are looked up among those a test has drawn.
    Resources::SetFolder(folder.path);
  }

  void Draw(const std::string& id, const std::string& layers) {
    std::string atlas = "MonsterStand/" + id + "/" + id, index = "atlas 1\n1000 1000 1\n";
    // The % becomes eight zeros and the id, so 0012 gets "100 200 600 700 0 0 0 0 0 0 0 0 0012_N":
    // place, size, no cut edges, no borders and the name, in the order of IndexLine in Atlas.cpp.
    for (const char* sprite :
         {"100 200 600 700 %_N", "0 0 101 101 %_F1", "200 0 103 100 %_F10", "400 0 103 100 %_F11"}) {
      std::string line = sprite;
      index += line.replace(line.find('%'), 1, "0 0 0 0 0 0 0 0 " + id) + "\n";
    }
    folder.Write(atlas + ".atlas", index);
    folder.Write(atlas + ".picture", "picture 2 1000 1000 1\n");
    folder.Write("MonsterStandPsd/" + id + ".txt", "1\r\n512,512\r\n\r\n" + layers);
  }
  std::string Shown(const Ref<SceneObject>& parent) {
    std::string shown;
    for (const auto& sprite : parent->GetComponentsBelow<SpriteWidget>()) shown += sprite->SpriteName() + " ";
    return shown;
  }

  ScreenDrive drive{{.draws = false}};
  Ref<CardIconDiamond> icon = CardIconDiamondManager::GetInstance()->Get();
  TemporaryFolder folder;
  Ref<SceneObject> root = SceneObject::Create("Root");
};

TEST_F(StandingPicture, LayersAreBuiltFromTheFrontAndUsedAgain) {
  Draw(
      "0012",
      "0012_F1,256,160.5,101,101\n0012_F10,,300,200,103,100,more\nTEAM_MARGIN,1,1,1,1\n0012_N,0,0,9,9\n^\nx");
  ASSERT_EQ(Loader::CreateDramaCharFromPsd(root, "0012"), root);
  auto sprites = root->GetComponentsBelow<SpriteWidget>();
  ASSERT_EQ(Shown(root), "0012_F1 0012_F10 0012_N ");
  EXPECT_EQ((std::vector{sprites[0]->Depth(), sprites[1]->Depth(), sprites[2]->Depth()}),
            (std::vector{3, 2, 1}));
  // F1 is 101 wide in the atlas and loses 4 pixels on either side, hence 93. N has the 600 of the
  // atlas, not the 9 of its layer line.
  EXPECT_EQ((std::vector{sprites[0]->Width(), sprites[1]->Width(), sprites[2]->Width()}),
            (std::vector{93, 103, 600}));
  // The point 256,160.5 is the origin, so F10 lies at 300 - 256 = 44 and 200 - 160.5 = 39.5.
  EXPECT_EQ(sprites[0]->Object()->LocalPosition(), Vector3());
  EXPECT_EQ(sprites[1]->Object()->LocalPosition(), Vector3(44, 39.5f, 0));

  // A second build on the same root reuses its widgets: the one that showed F10 now shows N, with
  // the width from this list.
  Loader::BuildAllDramaData(sprites[0]->GetAtlas(), {{"0012_F1", 0, 0, 101, 101}, {"0012_N", 0, 0, 50, 60}},
                            root);
  EXPECT_EQ(Shown(root), "0012_F1 0012_N ");
  EXPECT_EQ(sprites[1]->Width(), 50);
  EXPECT_NEAR(sprites[0]->GetSprite()->uv.x, 0.004, 1e-6);  // trimmed once
  EXPECT_NEAR(sprites[0]->GetSprite()->uv.width, 0.093, 1e-6);
}

TEST_F(StandingPicture, AMissingOrBrokenCharacterIsTheFallback) {
  Draw("0001", "0001_N,256,256,512,512");
  Draw("0013", "0013_N,256,256,512");
  Draw("0014", "0014_N,256,here,512,512");
  // 12 has no files, 13 lacks its fourth number and 14 has a word in place of one.
  for (auto [id, error] : {std::pair(12, "0012 file not found"),
                           {13, "MonsterStand not found : 0013"},
                           {14, "MonsterStand not found : 0014"}}) {
    ExpectError(error);
    icon->ShowCharacter(id);
    EXPECT_EQ(icon->GetCharacterNumber(), "0001");
    EXPECT_EQ(Shown(icon->Object()), "0001_N ");
  }
}

TEST_F(StandingPicture, FacesAndWinksLieOnTheBody) {
  Draw("0012", "0012_F10,0,0,9,9\n0012_F11,0,0,9,9\n0012_F1,0,0,9,9\n0012_N,0,0,9,9");
  icon->SetDepth(40);
  icon->ShowCharacter(12);
  icon->ChangeFace(CardIconDiamondFace::HAPPY);
  EXPECT_EQ(Shown(icon->Object()), "0012_F1 0012_N ");
  EXPECT_GT(icon->Object()->GetComponentBelow<SpriteWidget>()->Depth(), icon->Sprite()->Depth());
  ExpectError("character has no face: SHY");
  icon->ChangeFace(CardIconDiamondFace::SHY);

  icon->SetPlayWink(true);
  // The refused face leaves the bare body. No wink may come in the first 0.9 seconds, but one must
  // within the next 2.4.
  EXPECT_FALSE(drive.WaitFor([&] { return Shown(icon->Object()) != "0012_N "; }, 0.9));
  EXPECT_TRUE(drive.WaitFor([&] { return Shown(icon->Object()) == "0012_F11 0012_N "; }, 2.4));
  icon->SetPlayWink(false);
  EXPECT_FALSE(drive.WaitFor([&] { return Shown(icon->Object()) != "0012_N "; }, 4));
}

TEST_F(StandingPicture, ATallCutStaysWithinTheBody) {
  Draw("0001", "");
  folder.Write("MonsterStand/0001/0001.txt", "1\n1024,1024\n0001_N,513,500,600,700\n");
  auto cut = Loader::CreateCardIconLongFromPsd("0001", 0.5f)->GetComponentBelow<PictureWidget>();
  EXPECT_EQ((std::vector{cut->Width(), cut->Height()}), (std::vector{238, 476}));
  EXPECT_NEAR(cut->Part().x, 0.281, 1e-5);
  EXPECT_NEAR(cut->Part().y, 0.1905, 1e-5);
  EXPECT_FLOAT_EQ(Loader::GetCardIconLongInfo("0001", 0.25f).at("TEAM_MARGIN").Width, 155.375f);
  // A cut 400 high around y 50 would reach 250, while a body 300 high around 0 ends at 150. At 200
  // high it ends just there, and the width halves too, which keeps the shape.
  cut = Loader::CreateUITexture(Loader::LoadAtlas("0001"), {"0001_N", 0, 50, 200, 400},
                                {"0001_N", 0, 0, 600, 300});
  EXPECT_EQ((std::vector{cut->Width(), cut->Height()}), (std::vector{100, 200}));

  ExpectError("0012 file not found");
  EXPECT_EQ(Loader::CreateCardIconLongFromPsd("0012", 0.5f)->Name(), "0001");
}

}  // namespace
