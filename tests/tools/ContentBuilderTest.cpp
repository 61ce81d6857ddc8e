/*
 * Writes small source trees, builds them and compares the files, the errors and the list of what
 * was built with what the sources ask for. A test goes from Write through Build to Built or
 * ReadBuiltPicture, and often changes a source and builds again to see the difference. ReadIndex
 * and ColourAt then tie an atlas's index to the pixels of its picture.
 */
#include <gmock/gmock.h>
#include <stdlib.h>

#include <array>
#include <cmath>
#include <cstring>
#include <fstream>
#include <map>
#include <sstream>

#include "content_builder/Builder.h"
#include "content_builder/SourceText.h"
#include "content_builder/Sources.h"
#include "engine/drawing/Image.h"

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

std::string Square(const std::string& colour, int size) {
  std::string side = std::to_string(size);
  return "<svg xmlns='http://www.w3.org/2000/svg' width='" + side + "' height='" + side + "'><rect width='" +
         side + "' height='" + side + "' fill='" + colour + "'/></svg>";
}

// Each test has a temporary folder of its own, with the sources in `content` and the results in
// `built`. The results stay from one Build to the next, which the tests of repeated builds rely
// on.
class ContentBuilderTest : public testing::Test {
 protected:
  ContentBuilderTest() {
    std::string name = (fs::temp_directory_path() / "content.XXXXXX").string();
    // mkdtemp writes the final name over the X's, so it needs the string's own characters and not
    // a copy.
    _folder = mkdtemp(name.data());
  }
  ~ContentBuilderTest() override { fs::remove_all(_folder); }

  void Write(const std::string& path, const std::string& text) const {
    fs::create_directories((_folder / "content" / path).parent_path());
    std::ofstream(_folder / "content" / path) << text;
  }
  // An empty path stands for the whole content folder.
  void Remove(const std::string& path) const { fs::remove_all(_folder / "content" / path); }

  content::Builder Build() const {
    // A new builder for each call, so the errors and the list of built resources are those of this
    // build alone.
    content::Builder builder(_folder / "built", "1");
    content::BuildAll(_folder / "content", &builder);
    builder.Finish();
    return builder;
  }
  fs::path Built(const std::string& path) const { return _folder / "built" / path; }
  engine::Image ReadBuiltPicture(const std::string& path) const {
    return engine::Image::FromPacked(content::ReadWhole(Built(path + ".picture"))).value();
  }

  fs::path _folder;
};

// One line of an atlas index, in the order of its columns: the place on the page, the size there,
// what was cut off each side, and the borders. The name follows as the last column.
struct IndexEntry {
  int x, y, width, height, cutLeft, cutRight, cutTop, cutBottom, left, right, top, bottom;
};

std::map<std::string, IndexEntry> ReadIndex(const fs::path& file) {
  std::istringstream stream(content::ReadWhole(file));
  std::string line;
  // The first two lines hold no sprites.
  std::getline(stream, line), std::getline(stream, line);
  std::map<std::string, IndexEntry> entries;
  IndexEntry e{};
  std::string name;
  while (stream >> e.x >> e.y >> e.width >> e.height >> e.cutLeft >> e.cutRight >> e.cutTop >> e.cutBottom >>
         e.left >> e.right >> e.top >> e.bottom >> name)
    entries[name] = e;
  return entries;
}

// Counted from the top left, as the index does.
std::string ColourAt(const engine::Image& picture, int x, int y) {
  // The rows of an Image count from the bottom, so y 0 of the index is row height - 1.
  engine::Color32 colour = picture.At(x, picture.height - 1 - y);
  // Just enough for "#", eight digits and the closing zero.
  char text[10];
  std::snprintf(text, sizeof text, "#%02x%02x%02x%02x", colour.r, colour.g, colour.b, colour.a);
  return text;
}

}  // namespace

TEST_F(ContentBuilderTest, AtlasHoldsEverySpriteWhereItsIndexSays) {
  const std::map<std::string, std::string> colours{
      {"red", "#ff0000"}, {"green", "#00ff00"}, {"blue", "#0000ff"}, {"BTN_OK@NORMAL", "#ffff00"}};
  // The map goes by name with capitals first, so BTN_OK@NORMAL is 17 wide, blue 24, green 31 and
  // red 38.
  int size = 10;
  for (const auto& [name, colour] : colours)
    Write("atlases/UI/Shapes/" + name + ".svg", Square(colour, size += 7));
  Write("atlases/UI/Shapes/spot.svg",
        "<svg xmlns='http://www.w3.org/2000/svg' width='60' height='60'><rect x='40' y='10' width='5' "
        "height='8' "
        "fill='#ff00ff'/></svg>");
  // The scale applies to sizes and borders, but a place is given in pixels of the page.
  Write("atlases/UI/Shapes/atlas.txt", "scale 3\nborder red 2 3 4 5\nplace blue 50 1\n");

  EXPECT_THAT(Build().Errors(), IsEmpty());

  engine::Image picture = ReadBuiltPicture("UI/Shapes");
  auto index = ReadIndex(Built("UI/Shapes.atlas"));
  ASSERT_EQ(index.size(), 5U);
  for (const auto& [name, colour] : colours) {
    IndexEntry entry = index[name];
    // The edge goes on for one more pixel, so that smooth sampling meets no neighbour.
    for (auto [x, y] : {std::pair(entry.x - 1, entry.y - 1), {entry.x + entry.width, entry.y + entry.height}})
      EXPECT_EQ(ColourAt(picture, x, y), colour + "ff") << name;
  }
  // Red is 38 wide, and 38 * 3 = 114. Its borders 2 3 4 5 become 6 9 12 15, in the order left,
  // right, top, bottom.
  IndexEntry red = index["red"];
  EXPECT_THAT((std::vector{red.width, red.left, red.right, red.top, red.bottom}),
              ElementsAre(114, 6, 9, 12, 15));
  EXPECT_THAT((std::vector{index["blue"].x, index["blue"].y}), ElementsAre(50, 1));
  // The rectangle covers x 40 to 45 and y 10 to 18 of 60. Times 3, that is 15 by 24, with 120 cut
  // off at the left, 45 at the right, 30 at the top and 126 at the bottom.
  IndexEntry spot = index["spot"];  // its wide transparent edge is cut off
  EXPECT_THAT(
      (std::vector{spot.width, spot.height, spot.cutLeft, spot.cutRight, spot.cutTop, spot.cutBottom}),
      ElementsAre(15, 24, 120, 45, 30, 126));
}

TEST_F(ContentBuilderTest, LayersOfADrawingKeepTheirPlaces) {
  Write("atlases/Cat/atlas.txt", "layers\nscale 1\n");
  Write("atlases/Cat/cat.svg",
        "<svg xmlns='http://www.w3.org/2000/svg' width='100' height='80'><defs><g id='no'/></defs>"
        "<g id='BODY'><rect x='10' y='20' width='30' height='40' fill='#ff0000'/></g>"
        "<g id='HEAD'><rect width='20' height='10' fill='#0000ff'/></g></svg>");
  EXPECT_THAT(Build().Errors(), IsEmpty());
  auto index = ReadIndex(Built("Cat.atlas"));
  // The empty group within the defs makes no sprite.
  ASSERT_EQ(index.size(), 2u);
  // The cuts keep the layer's place in the whole drawing of 100 by 80: 100 - 10 - 30 leaves 60 at
  // the right, and 80 - 20 - 40 leaves 20 at the bottom.
  const IndexEntry& body = index["BODY"];
  EXPECT_THAT((std::array{body.width, body.height, body.cutLeft, body.cutRight, body.cutTop, body.cutBottom}),
              ElementsAre(30, 40, 10, 60, 20, 20));
  EXPECT_EQ(ColourAt(ReadBuiltPicture("Cat"), body.x, body.y), "#ff0000ff");
}

TEST_F(ContentBuilderTest, SpritesThatDoNotFitOnePageGoToTheNext) {
  for (int i = 0; i < 5; ++i) Write("atlases/Big/" + std::to_string(i) + ".svg", Square("red", 1000));
  EXPECT_THAT(Build().Errors(), IsEmpty());
  // The sum shows that no sprite is lost between the pages; how many go to each is left open.
  EXPECT_EQ(ReadIndex(Built("Big.atlas")).size() + ReadIndex(Built("Big_2.atlas")).size(), 5U);
}

TEST_F(ContentBuilderTest, AFamilyMakesManySourcesFromOne) {
  Write("parts/values.txt", "with ink=#112233\n@fire color=#ff0000 size=4\n");
  Write("parts/tail.part", "size ${size * 2}");
  Write("templates/Sparks/spark.object", "${ink} ${color} ${include parts/tail.part} ${note}");
  // Later values win over earlier ones. The steps name @fire first and then their own size, while
  // Big/Fire names its size first and so gets the 4 of @fire. A "#" within quotes belongs to the
  // value; the one after the run begins a comment.
  Write("templates/Sparks/sparks.family",
        "from spark.object\n"
        "with note=\"0 #fff, ${max(1, size) - 3 * sin(30) % 1}\"\n"
        "Step${n} @fire n=09..10 size=${n/4}  # a run\n"
        "Big/Fire size=1 @fire\n");
  Write("templates/Plain.material", "${ink} [${include templates/Sparks/Step10.object}]");

  EXPECT_THAT(Build().Errors(), IsEmpty());

  // Here n is 9, so size is 9 / 4 = 2.25 and the included part doubles it to 4.5. The note is 2.25
  // - (3 * sin(30)) % 1 = 2.25 - 0.5 = 1.75, with the angle in degrees. The name keeps the zero of
  // 09.
  EXPECT_EQ(content::ReadWhole(Built("Sparks/Step09.object")), "#112233 #ff0000 size 4.5 0 #fff, 1.75");
  EXPECT_EQ(content::ReadWhole(Built("Sparks/Big/Fire.object")), "#112233 #ff0000 size 8 0 #fff, 3.5");
  EXPECT_EQ(content::ReadWhole(Built("Plain.material")), "#112233 [#112233 #ff0000 size 5 0 #fff, 2]");
  // The source that a family starts from is a pattern and isn't built itself.
  EXPECT_FALSE(fs::exists(Built("Sparks/spark.object")));

  // The sets of this file feed the steps, too, but those have sizes of their own and come out the
  // same. So just the one object whose text changes is built again.
  Write("parts/values.txt", "with ink=#112233\n@fire color=#ff0000 size=5\n");
  EXPECT_THAT(Build().Built(), ElementsAre("Sparks/Big/Fire (object)"));
}

TEST_F(ContentBuilderTest, OneRowOfAListMakesSourcesOfManyKinds) {
  // The first line gives each row a size unless the row has its own: row 1 gets 2 and row 2 keeps
  // 3. A group goes on until the next one begins.
  Write("cast/all.txt", "with size=2\ngroup cats\n1\n2 size=3\ngroup dogs\n3 @water\n");
  Write("cast/note.txt", "${group} ${id} ${size}");
  Write(
      "cast/cast.family",
      "from note.txt\neach cast/all.txt\n../plain/${id}\neach cast/all.txt dogs\n../plain/big${id} size=9\n");
  Write("parts/values.txt", "@water color=blue\n");
  Write("cast/row.part", "${id},${size * 2}\n");
  // The part is repeated for each row of the group cats: 2 * 2 = 4 for row 1 and 3 * 2 = 6 for row
  // 2. The dogs are left out.
  Write("tables/sizes.csv", "ID,SIZE\n${include cast/row.part for each cast/all.txt cats}");
  Write("cast/voice.part", "cat/${id} HI ${size * 100} 0.1 1 lines.csv\n");
  Write("sounds/voices.txt", "${include cast/voice.part for each cast/all.txt cats}");
  Write("sounds/lines.csv", "KEY,JA\nHI_1,はい\n");
  EXPECT_THAT(Build().Errors(), IsEmpty());
  EXPECT_EQ(content::ReadWhole(Built("1.txt")), "cats 1 2");
  EXPECT_EQ(content::ReadWhole(Built("2.txt")), "cats 2 3");
  // The family's own size 9 wins over the 2 that the list gives.
  EXPECT_EQ(content::ReadWhole(Built("big3.txt")), "dogs 3 9");
  EXPECT_FALSE(fs::exists(Built("big1.txt")));
  EXPECT_EQ(content::ReadWhole(Built("sizes.txt")), "ID,SIZE\n1,4\n2,6\n");
  // Both speak the same line, but with 200 for row 1 and 300 for row 2, so the sounds have to
  // differ.
  EXPECT_NE(content::ReadWhole(Built("cat/1/HI_1.sound")), content::ReadWhole(Built("cat/2/HI_1.sound")));

  Write("cast/cast.family", "from note.txt\neach cast/all.txt cows\n../plain/${id}\n");
  EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr("cast.family:2: there is no group cows")));
}

TEST_F(ContentBuilderTest, ARowWithoutItsPicturesIsRefused) {
  // For each row of the table, the indented path has to exist once its gaps are filled.
  Write("required.txt", "master/cards.csv\n  pictures/${image}.svg\n");
  Write("master/cards.csv", "#image,name\n7,drawn\n8,a member\n9,forgotten\n");
  Write("pictures/7.svg", Square("red", 4));
  Write("pictures/any.svg", Square("blue", 4));
  Write("pictures/cards.family", "from any.svg\n8\n");
  // Card 7 has a drawing and card 8 gets one from the family, which counts as well. Card 9 has
  // neither, and the message names its row in the table, the fourth line with the heading.
  EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr("cards.csv:4: there is no pictures/9.svg")));
}

TEST_F(ContentBuilderTest, MistakesInFamiliesNameTheirLine) {
  // A mistake in the pattern names the pattern's line, and one in the family the family's line.
  // The name B without a gap for n stands for the same object twice, so the run 1..2 collides with
  // itself.
  const struct {
    const char *family, *source, *error;
  } cases[] = {
      {"from a.object\nB x=1", "\n${y}", "a.object:2: there is no value \"y\", for B"},
      {"from a.object\nB x=red", "${x + 1}", "a.object:1: \"x + 1\" can't be computed"},
      {"from a.object\nB x=0", "${1 / x}", "can't be computed"},
      {"from a.object\nB x=${x}", "${x}", "stands within itself"},
      {"from a.object\nB", "${include templates/B.object}", "includes itself"},
      {"from a.object\nB", "${x", "a.object:1: the gap has no end"},
      {"from a.object\nB n=1..2", "", "a.family:2: there is another B.object"},
      {"from a.object\nB @ice", "", "a.family:2: there is no set @ice"},
      {"B x=1", "", "a.family:1: a line \"from\" has to come first"},
  };
  // Both files are written anew, so no case sees the sources of the one before.
  for (auto [family, source, error] : cases) {
    Write("templates/a.family", family);
    Write("templates/a.object", source);
    EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr(error)));
  }
}

TEST_F(ContentBuilderTest, AnAtlasOfOnePageHoldsItsRoomsOrIsRefused) {
  // This fixes the page's size; the picture is 128 by 64 even where the sprites would need less.
  Write("atlases/Battle/atlas.txt", "page 128 64\n");
  Write("atlases/Battle/plain.svg", Square("#00ff00", 10));
  Write("atlases/Battle/dots/dot.svg", Square("${color}", 20));
  Write("atlases/Battle/dots/dots.family", "from dot.svg\ndot${n} n=1..2 color=#0000f${n}\n");

  EXPECT_THAT(Build().Errors(), IsEmpty());

  engine::Image picture = ReadBuiltPicture("Battle");
  auto index = ReadIndex(Built("Battle.atlas"));
  // Three sprites: plain, dot1 and dot2. The pattern dot.svg isn't one of them.
  EXPECT_THAT((std::vector{picture.width, picture.height, int(index.size())}), ElementsAre(128, 64, 3));
  EXPECT_EQ(ColourAt(picture, index["dot2"].x, index["dot2"].y), "#0000f2ff");

  // A sprite's name leaves out its folder, so this one clashes with the plain.svg above it.
  Write("atlases/Battle/dots/plain.svg", Square("#00ff00", 10));
  EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr("two sprites are named plain")));
  // Without this the clash would be reported again, and the next check expects a single error.
  Remove("atlases/Battle/dots/plain.svg");
  // Two dots fitted, four don't. A page of fixed size gets no second one, so this is an error.
  Write("atlases/Battle/dots/dots.family", "from dot.svg\ndot${n} n=1..4 color=red\n");
  EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr("the page has no room for")));
}

TEST_F(ContentBuilderTest, OnlyWhatChangedIsBuiltAgain) {
  Write("pictures/UI/Sky.svg", Square("blue", 4));
  Write("pictures/UI/Field.svg", Square("green", 4));
  Write("tables/Names.csv", "KEY,JA\nA,あ\n");
  EXPECT_EQ(Build().Built().size(), 3U);
  // Nothing has changed since the build before, so nothing is built.
  EXPECT_THAT(Build().Built(), IsEmpty());

  Write("pictures/UI/Sky.svg", Square("red", 4));
  // A missing result counts as a change, although its source is the same.
  fs::remove(Built("Names.txt"));
  EXPECT_THAT(Build().Built(), testing::UnorderedElementsAre("UI/Sky (picture)", "Names (table)"));

  // A source that goes takes its result with it, without any other being built again.
  Remove("pictures/UI/Sky.svg");
  EXPECT_THAT(Build().Built(), IsEmpty());
  EXPECT_FALSE(fs::exists(Built("UI/Sky.picture")));
  EXPECT_TRUE(fs::exists(Built("UI/Field.picture")));
}

TEST_F(ContentBuilderTest, BundlesAreNotBuiltInAndStandInTheManifest) {
  Write("tables/StoryIntro1.csv", "a,b\n");
  Write("tables/Names.csv", "# name\nc\n");
  Write("pictures/StoryBG/Hill.svg", Square("green", 4));
  // The resources of one line share a bundle.
  Write("bundles.txt", "StoryIntro1 StoryBG/Hill\n");
  EXPECT_THAT(Build().Errors(), IsEmpty());

  EXPECT_EQ(content::ReadWhole(Built("Names.txt")), "c\n");
  EXPECT_FALSE(fs::exists(Built("StoryIntro1.txt")));
  // The file is called after the MD5 digest of the lower-cased name.
  const std::string name = "bundles/b5c7858f53de7dc7cf28c09ba712cec7";
  std::string bytes = content::ReadWhole(Built(name));
  // The pattern has to match the whole manifest, so there is just one row: the file's name without
  // "bundles/", two digests of 32 digits and the size in bytes.
  EXPECT_THAT(content::ReadWhole(Built("bundles/assethashserver.csv")),
              testing::MatchesRegex(name.substr(8) + ",[0-9a-f]{32},[0-9a-f]{32}," +
                                    std::to_string(bytes.size()) + "\n"));
}

TEST_F(ContentBuilderTest, TheTextsOfAllFeaturesBecomeOneTableWithoutAKeyTwice) {
  Write("texts/shop.csv", "KEY,JA\nBUY,買う");
  Write("texts/common.csv", "KEY,JA\nYES,はい\n");
  EXPECT_THAT(Build().Errors(), IsEmpty());
  // The files are joined in the order of their names under one heading. The last line of shop.csv
  // has no line break, and gets one.
  EXPECT_EQ(content::ReadWhole(Built("Localization.txt")), "KEY,JA\nYES,はい\nBUY,買う\n");

  Write("texts/shop.csv", "KEY,JA\nBUY,買う\nYES,うん\n");
  EXPECT_THAT(Build().Errors(), testing::ElementsAre(testing::HasSubstr("the key YES stands in")));
}

TEST_F(ContentBuilderTest, ObstacleLayoutsBecomeThreeSections) {
  // The number in front of the file's name, without its zero, becomes the name of the result.
  Write("obstacles/07-vault.field",
        "slide -4 8 to down-left\n"
        "group 2 7 spin -8 turns\n"
        "  rock 1 0 hp 2 length 2 pivot first angle 90\n"
        "fever break 2.5\n");
  Write("obstacles/8.field", "area -4 12 6.799988 6 share 60 bubbles 4 9 no split\n");
  EXPECT_THAT(Build().Errors(), IsEmpty());
  // A tile is a quarter of a unit. Column -4 becomes -200 - 4 / 4 = -201, and row 8 becomes (8 -
  // 3) / 4 = 1.25. The rock counts from its group at -199.5, so its column 1 lies at -199.25. The
  // break of 2.5 is written in hundredths, as 250.
  EXPECT_EQ(content::ReadWhole(Built("ObstacleData/7.txt")),
            "16|1|n 1 1 -201 1.25 0|a 4|d 5\n"
            "8|1|n 1 1 -199.5 1 0|r 0 0 -45 -45 8 -360 -45 -45|b\n"
            "9|2|n 1 1 -199.25 1 90|a 3|d 2\n"
            "\r~\r2|250\n");
  // The marks between the sections stay even where a section is empty, here the first and the
  // last. The area's corner follows the same measure: row 12 is (12 - 3) / 4 = 2.25.
  EXPECT_EQ(content::ReadWhole(Built("ObstacleData/8.txt")), "~\r-201|2.25|0.5|0.25|60|1|0|1|1|4|9|0|2\n\r~");
}

TEST_F(ContentBuilderTest, MistakesInObstacleLayoutsAreNamed) {
  // A message names the line at fault and not the group or the sum: the slide within a group, or
  // the second area, with which the shares reach 60 + 50 = 110.
  for (auto [text, error] : {std::pair("door 0 5", ":1: there is no block"),
                             {"wall 6 5 length 4", ":1: it lies outside"},
                             {"wall 0 1", ":1: it lies in the way"},
                             {"wall 0 5 hp 2", ":1: \"hp\" means nothing"},
                             {"slide 0 5", ":1: \"to\" is missing"},
                             {"crate 0 5 hp 255", ":1:"},
                             {"fire 0 5 length 2", ":1: only one tile"},
                             {"group 0 8 spin 5\n  slide 0 1 to up", ":2: slides don't move"},
                             {"area 0 9 4 4 share 60\narea 0 5 4 4 share 50", ":2: the shares"},
                             {"fever hit 1\nfever hit 2", ":2: it stands twice"}}) {
    Write("obstacles/1.field", text);
    EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr(error))) << text;
  }
}

TEST_F(ContentBuilderTest, LayoutsBecomeLayerLinesFrontFirst) {
  Write("atlases/UI/Shop/PANEL.svg", Square("red", 40));
  Write("atlases/UI/Shop/BTN_BUY@NORMAL.svg", Square("green", 20));
  Write("atlases/UI/Shop/BTN_BUY@PRESSED.svg", Square("blue", 20));
  Write("atlases/UI/Shop/atlas.txt", "border PANEL 6 7 8 9\n");
  // The layout names this key, and a text without its key would be an error.
  Write("texts/common.csv", "KEY,JA\nLABEL_BUY,買う\n");
  Write("layouts/UI_T01.layout",
        "atlas UI/Shop\n"
        "folder TOP\n"
        "sliced TOP_BG 20 10 600 100 of PANEL   # behind all others\n"
        "button BTN_BUY 300 500\n"
        "text BTN_BUY@TEXT 300 500 20 20 size 18 center bold color FFFFFF spacing 4 says LABEL_BUY\n"
        "text TOP_TXT 20 10 300 30 top\n"
        "place REF_LIST 0 136 640 1000\n");
  EXPECT_THAT(Build().Errors(), IsEmpty());
  // The layout counts from the top left of 640 by 1136, the result from the bottom and to the
  // middle. TOP_BG gets x 20 + 600 / 2 = 320 and y 1136 - 10 - 100 / 2 = 1076. The text set to
  // "top" keeps its upper left corner, at 20 and 1136 - 10 = 1126. The last line of the layout
  // comes first, and a button becomes a line for each of its two pictures.
  EXPECT_EQ(content::ReadWhole(Built("PsdData/UI_T01.txt")),
            "1\n640,1136\n"
            "REF_LIST,320,500,640,1000,5~f\n"
            "TOP_TXT,20,1126,300,30,1~a24,59,47,74,mplus,3,24,0\n"
            "BTN_BUY@TEXT,310,626,20,20,5,LABEL_BUY~a18,255,255,255,mplus,1,22,1\n"
            "BTN_BUY@PRESSED,310,626,20,20,5,UI/Shop\n"
            "BTN_BUY@NORMAL,310,626,20,20,5,UI/Shop\n"
            "TOP_BG,320,1076,600,100,5,UI/Shop~b12,14,16,18~cPANEL\n"
            "^\nTOP\n");
}

TEST_F(ContentBuilderTest, RecipesSoundAsTheyAreWritten) {
  // A plain sine that keeps its strength crosses zero once upwards in each wave, which the count
  // below relies on.
  Write("sounds/instruments.txt", "pipe sine attack 0.001 sustain 1 release 0.001\n");
  Write("sounds/tune.recipe",
        "tempo 60\nloop\nchords Am Am\npart pipe\n  o4 a2 2 _ | r4 (c+ a)8. r16 r2\npart pipe volume 0 "
        "repeat\n  r1\n");
  // Just the keys that begin with VO_ are spoken, so LABEL gets no sound.
  Write("sounds/voices.txt", "VO VO_ 300 0.1 1\n");
  Write("texts/common.csv", "KEY,JA\nVO_1,はい\nLABEL,はい\n");
  EXPECT_THAT(Build().Errors(), IsEmpty());
  EXPECT_TRUE(fs::exists(Built("VO/VO_1.sound")));
  EXPECT_FALSE(fs::exists(Built("VO/LABEL.sound")));

  // 16 bits, two channels, 44100 samples a second. A beat is a second.
  std::string wav = content::ReadWhole(Built("tune.sound"));
  // Two chords are two bars of four beats, so 8 seconds of 44100 samples with 4 bytes each, after
  // a header of 44 bytes.
  ASSERT_EQ(wav.size(), 44 + 8 * 44100 * 4);
  auto frequency = [&](double second) {  // by its waves in a quarter of a second
    int waves = 0;
    int16_t before = 0;
    for (size_t i = 0; i < 44100 / 4; ++i) {
      int16_t sample;
      // Four bytes on is the next sample of the same channel. The copy avoids reading a number at
      // an address that may not suit it.
      std::memcpy(&sample, &wav[44 + 4 * (static_cast<size_t>(second * 44100) + i)], 2);
      // Counts each step from below zero to zero or above; silence gives none.
      waves += before < 0 && sample >= 0;
      before = sample;
    }
    return 4 * waves;
  };
  // A quarter of a second times 4 gives steps of 4 Hz, hence the tolerance.
  EXPECT_NEAR(frequency(0.5), 440, 4);
  EXPECT_NEAR(frequency(2.5), 262, 4);  // the second tone of A minor
  // A note without a length lasts one beat: the "2" fills the third, and the "_" holds it through
  // the fourth.
  EXPECT_NEAR(frequency(3.5), 262, 4);
  // The second bar begins with a rest of one beat, and its second half, from 6 seconds on, is
  // silent again.
  EXPECT_EQ(frequency(4.5), 0);
  EXPECT_EQ(frequency(7), 0);
}

TEST_F(ContentBuilderTest, MusicIsEquallyLoudHoweverMuchOfItRests) {
  Write("sounds/instruments.txt", "pipe sine attack 0.001 sustain 1 release 0.001\n");
  auto loudness = [&](const std::string& notes) {
    Write("sounds/tune.recipe", "tempo 120\nloop\npart pipe\n  " + notes + "\n");
    EXPECT_THAT(Build().Errors(), IsEmpty());
    // At tempo 120 a bar of four beats lasts 2 seconds.
    constexpr size_t FirstBar = 2 * 44100 * 4;
    const std::string wav = content::ReadWhole(Built("tune.sound")).substr(44, FirstBar);
    double sum = 0;
    for (size_t i = 0; i + 1 < wav.size(); i += 2) {
      int16_t sample;
      std::memcpy(&sample, &wav[i], 2);
      // The square of a 16-bit sample is at most 2^30, so it fits an int.
      sum += sample * sample;
    }
    return std::sqrt(sum / static_cast<double>(wav.size() / 2));
  };
  const double steady = loudness("a1 a1");
  // Without this, three silent tunes would pass as equally loud.
  EXPECT_GT(steady, 1000);
  // Half of this bar is silent, so its notes have to be about 1.41 times as strong for the same
  // mean of squares.
  EXPECT_NEAR(loudness("[a8 r8]8"), steady, 0.05 * steady);
  // Four bars sound and twelve rest. If the long rest counted, the first bar would come out twice
  // as loud as the steady one.
  EXPECT_NEAR(loudness("[a1]4 [r1]12"), steady, 0.05 * steady);
}

TEST_F(ContentBuilderTest, ErrorsNameFileAndLineAndTheRestIsBuilt) {
  struct Case {
    const char *path, *text, *error;
  };
  const Case cases[] = {
      {"atlases/A/x.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='4'\nheight='4'>\n<rect</svg>",
       "x.svg:3: "},
      {"atlases/B/atlas.txt", "scale 2\n\nborder missing 3", "atlas.txt:3: there is no picture missing"},
      {"atlases/B/atlas.txt", "scale large", "atlas.txt:1: \"large\" is not a number"},
      {"atlases/B/atlas.txt", "border b 3 4", "atlas.txt:1: something is missing"},
      {"pictures/p.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='9000' height='9000'/>",
       "p.svg:1: larger"},
      {"tables/t.csv", "KEY,JA\n\"A\nB\",1\nC\n", "t.csv:4: 1 cells, but the first row has 2"},
      {"tables/t.csv", "KEY,JA\nA,1\nB,1\nA,2\n", "t.csv:4: the key A stands in line 2 already"},
      {"bundles.txt", "good\nmissing\n", "bundles.txt:2: there is no resource missing"},
      {"tables/t.csv", "KEY,JA\nA,\xE3\x81\n", "t.csv:2: not UTF-8"},
      {"layouts/UI_T.layout", "atlas B\nsprite c 0 0\n", "UI_T.layout:2: the atlas has no sprite c"},
      {"layouts/UI_T.layout", "text T 0 0 9 9 says NO\n", "UI_T.layout:1: there is no text NO"},
      {"layouts/UI_T.layout", "place R 0 0 9 9\nplace R 0 0 9 9\n", "UI_T.layout:2: there is a R already"},
      {"layouts/UI_T.layout", "place back 0 0 9 9\n", "UI_T.layout:1: a name can't begin with"},
      {"sounds/s.recipe", "part pipe\n  c\n  h\n", "s.recipe:3: \"h\" is no note"},
      {"sounds/s.recipe", "part pipe\n  c2. | c\n", "s.recipe:2: a bar ends after 3 beats of the part"},
      {"sounds/s.recipe", "loop\nchords C C\npart pipe repeat\n  c1 c\n",
       "s.recipe:3: the part lasts 5 beats and has to fill 4"},
      {"sounds/s.recipe", "loop\nchords C C\npart pipe\n  c1\n",
       "s.recipe:3: the part lasts 4 beats and has to fill 8"},
      {"sounds/s.recipe", "\npart horn\n  c\n", "s.recipe:2: there is no instrument horn"},
  };
  for (const Case& c : cases) {
    // The sound sources that the cases refer to, such as the sprite b and the instrument pipe.
    // They are written for each case because the end of the loop clears the folder.
    Write("atlases/B/b.svg", Square("red", 20));
    Write("tables/good.csv", "1,2\n");
    Write("texts/common.csv", "KEY,JA\n");
    Write("sounds/instruments.txt", "pipe sine\n");
    Write(c.path, c.text);
    // Just one error: a mistake must not bring others in its wake.
    EXPECT_THAT(Build().Errors(), ElementsAre(HasSubstr(c.error))) << c.text;
    EXPECT_TRUE(fs::exists(Built("good.txt")));
    Remove("");
  }
}
