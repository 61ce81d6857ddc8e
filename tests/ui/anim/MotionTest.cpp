/*
 * Follows one exported animation from text to moving objects. The parser turns the text into
 * layers, ViewAnimData flattens these into records that refer to their parents by index, and
 * AEAnims ties records to scene items and moves them, either by a direct jump in time or through a
 * handler. The last test stands apart and reads the layout lines from which UI items are made.
 */
#include <gmock/gmock.h>

#include "engine/formats/Serializer.h"
#include "engine/platform/Storage.h"
#include "foundation/events/UpdateControl.h"
#include "support/Drive.h"
#include "ui/anim/AEAnimHandler.h"
#include "ui/layout/PsdUIFactory.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// An owl crosses a picture of 200 × 100 in a second and fades. Its hat shows a star, and leaves halfway.
std::string Export(const std::string& what = "", const std::string& instead = "") {
  // Replaces the first match only. A pattern that isn't there makes `find` return npos and
  // `replace` throw std::out_of_range, so a test can't go on with an unspoilt text by mistake.
  std::string text = Storage::Read("tests/fuzz/seeds/owl.export").value();
  return text.replace(text.find(what), what.size(), instead);
}
ViewAnimData Converted(const std::string& text = Export()) {
  return {AEDataParcerWP8::ParceAnimationData(text).value(), "fly"};
}

TEST(MotionExport, IsReadWholeOrNotAtAll) {
  AEAnimationData data = AEDataParcerWP8::ParceAnimationData(Export()).value();
  const AELayerTemplate& owl = data.composition.GetLayer(2);
  EXPECT_EQ(owl.sourceNoExt(), "owl");
  EXPECT_EQ(owl.blending, BlendMode::Screen);
  EXPECT_EQ(data.composition.GetLayer(1).blending, BlendMode::Normal);
  EXPECT_EQ(owl.outFrame, 3);
  EXPECT_EQ(owl.GetFrame(0)->scale, Vector3(0.5f, 2, 1));
  EXPECT_TRUE(owl.GetFrame(1)->IsPositionChanged && !owl.GetFrame(1)->IsOpcityChanged);
  // Each pair spoils a single spot, and the whole text has to be refused, not just the layer
  // concerned.
  for (auto [what, instead] : {std::pair("w=\"20\"", ""),
                               {"w=\"20\"", "w=\"2.5\""},
                               {"FileSource", "Other"},
                               {"val=\"50\"", "val=\"x\""}})
    EXPECT_FALSE(AEDataParcerWP8::ParceAnimationData(Export(what, instead))) << instead;
}

TEST(MotionExport, BecomesOneRecordForEachLayerThatIsShown) {
  ViewAnimData stored;
  // The records go through the serializer first, so the checks below also cover what storing
  // keeps.
  ASSERT_TRUE(Deserialize(Serialize(Converted()), &stored));
  std::vector<int> parents;
  for (const AnimData& record : stored.data) parents.push_back(record.parent);
  // Parents are indexes into the same list, with -1 for none. Each one stands before its children:
  // the star, record 4, hangs on record 2, which hangs on the owl, record 1.
  EXPECT_THAT(parents, ElementsAre(-1, -1, 1, 0, 2, 3));
  const AnimData &owl = stored.data[1], &star = stored.data[4];
  EXPECT_THAT(owl.alpha, ElementsAre(1, 1, 0.5f, 0.5f));
  // The owl's height doesn't change, so there is no curve for it and the constant 75 is kept as
  // the start position.
  EXPECT_THAT(owl.posY, IsEmpty());
  EXPECT_EQ(owl.startPosY, 75);
  EXPECT_EQ(Vector2(star.startPosX, star.startPosY), Vector2(10, 15));
  EXPECT_EQ(star.compositionWidth, 200);
  EXPECT_THROW(Converted(Export("type=\"Footage\" source=\"star.png\"", "type=\"Composition\" id=\"2\"")),
               std::logic_error);
}

// An item that is nothing but its scene object, which goes when the item is destroyed.
struct PlainItem : AEItem {
  using AEItem::AEItem;
  void Destroy() override { engine::Destroy(myT()); }
};

TEST(MotionPlayer, MovesItemsByTheirRecordsAndHidesThemOutsideTheirTime) {
  Drive drive({.draws = false});
  SceneObject::Create("Driver")->AddComponent<UpdateControl>();
  AEItems items;
  for (const char* name : {"Owl", "Hat", "Other"}) {
    AEItemInfo info;
    info.texName = name;
    // The camera shows 400 × 200 around the origin for a composition of 200 × 100, so lengths
    // double and the middle becomes zero.
    static_cast<PsdUICamera&>(info) = {.camLeft = -200, .camBottom = -100, .camWidth = 400, .camHeight = 200};
    items.aeItem.push_back(std::make_shared<PlainItem>(SceneObject::Create(name), info));
  }
  Ref<SceneObject> owl = items.aeItem[0]->myT(), hat = items.aeItem[1]->myT();
  auto fly = std::make_shared<AEAnims>(Converted(), items),
       again = std::make_shared<AEAnims>(Converted(), AEItems());
  EXPECT_EQ(hat->Parent(), owl) << "although a record before them has no item";
  EXPECT_FALSE(items.aeItem[2]->myT()->Parent());

  // After an eighth of a second the owl has done 25 of its 200: 25 * 2 - 200 = -150. Its height of
  // 75 gives 75 * 2 - 100 = 50.
  fly->GoToTime(0.125f);
  EXPECT_EQ(owl->LocalPosition(), Vector3(-150, 50, 0));
  EXPECT_EQ(hat->LocalPosition(), Vector3(20, 40, 0));

  int stops = 0;
  fly->animStopEvent.Add([&stops] { ++stops; }, fly.get(), 0);
  AEAnimHandler handler({});
  handler.Play(fly, false);
  // Longer than the one-second flight, so the owl rests at its last values: 200 * 2 - 200 = 200.
  // The hat, whose time ended halfway, is found far outside the picture.
  drive.Run(1.2);
  EXPECT_EQ(stops, 1);
  EXPECT_EQ(owl->LocalPosition().x, 200);
  EXPECT_EQ(items.aeItem[0]->alpha(), 0.5f);
  EXPECT_LT(hat->Position().x, -5000);

  // Looped, the owl is back near its start instead of resting at 200.
  handler.Play(fly, true);
  drive.Run(1.2);
  EXPECT_NEAR(owl->LocalPosition().x, -200, 2);
  handler.Play(fly, false);
  handler.Play(again, false);
  EXPECT_EQ(stops, 3);
}

TEST(UiItemInfo, ReadsOnePartBehindTheAnchor) {
  auto read = [](const char* line) {
    // The first two numbers are the middle and the next two the size. So the left edge of a 30
    // wide item at 10 is 100 + 2 * (10 - 15) = 90, and the top of a unit item at 1 is 1.5.
    return UiItemInfo("G", "A", line, {.camLeft = 100, .toXCamSpace = 2, .toYCamSpace = 1});
  };
  UiItemInfo sliced = read("NAME,10,20,30,40,5~b2,2,3,3");
  EXPECT_TRUE(sliced.isValid && sliced.type == UIInfoType::SplicedSprite);
  EXPECT_EQ(sliced.slicedSpriteInfo.topBorderWidth, 3);
  // The anchor target and the place are still read from a line that is refused, so `isValid` has
  // to be asked before they are used.
  UiItemInfo broken = read("NAME,10,20,30,40,5~d5~eTARGET~aB");
  EXPECT_FALSE(broken.isValid);
  EXPECT_EQ(broken.anchorTarget, "TARGET");
  EXPECT_EQ(broken.left(), 90);
  EXPECT_FALSE(read("NAME,1,1,1,1,1~c~f").isValid);
  // The part that comes first decides: `~f` before `~c` is accepted, while the reverse order above
  // is not.
  UiItemInfo place = read("NAME,1,1,1,1,1~f~cOTHER");
  EXPECT_TRUE(place.isValid && place.isInfoOnly && place.loadTexName == "NAME");
  EXPECT_EQ(place.top(), 1.5f);
}

}  // namespace
