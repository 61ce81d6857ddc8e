/*
 * Writes small layout files into a temporary folder, loads them into info groups, builds widgets
 * from these below a screen object and checks places, depths, names and parents. Loading yields
 * plain infos; ParseWidgetType then joins button layers and sorts infos into kinds, which the
 * builder relies on. The resource folder is shared by the whole program, so tests point it at the
 * temporary folder for layouts and back at the game's folder before they need the game's own
 * resources. Coordinates in the files count from the lower left corner, those of the widgets from
 * the middle of the screen.
 */
#include "TemporaryFolder.h"
#include "engine/widgets/WidgetTree.h"
#include "render2d/sprites/TexObj.h"
#include "support/ScreenDrive.h"
#include "ui/PsdUITools.h"
#include "ui/anim/PSDAnim.h"
#include "ui/layout/LayoutGrid.h"
#include "ui/layout/PsdUIBuilder.h"
#include "ui/layout/PsdUIFactory.h"
#include "ui/layout/WIDAFactory.h"

using namespace engine;

namespace {

class LayoutTest : public testing::Test {
 protected:
  LayoutTest() {
    WIDAFactory::mp_font();  // while the game's own folder counts
    Resources::SetFolder(folder.path);
  }

  // Puts the two header lines before the layers: a number and the size of the layout, here 640 by
  // 1136, so that sizes are taken over unscaled. The one file is overwritten by each call, which
  // is fine because the group is read at once.
  std::shared_ptr<PsdUIInfoGroup> Load(const std::string& layers) {
    folder.Write("PsdData/UI_X.txt", "1\n640,1136\n" + layers);
    auto group = PsdUIInfoLoader::LoadUIInfoGroup("UI_X");
    group->ParseWidgetType();
    return group;
  }
  // A space follows every name, the last one too, so expected strings end in a space. The order of
  // the infos is kept and thereby tested.
  static std::string Names(const std::vector<PsdUIInfoGroup::Info>& infos) {
    std::string names;
    for (const auto& info : infos) names += info->texName + " ";
    return names;
  }

  ScreenDrive drive{Drive::Options{.draws = false}};
  // Members are initialised before the constructor's body runs, so this still gets the old folder.
  // Reading it later would give the temporary one.
  const std::string gameFolder = Resources::Folder();
  TemporaryFolder folder;
  Ref<SceneObject> screen = SceneObject::Create("Screen");
};

TEST_F(LayoutTest, ReadsPlacesAndSettings) {
  ExpectError("BROKEN");
  folder.Write("PsdData/UI_X.txt",
               "1\n1280,2272\n"
               "TXT,200,400,100,50,1~a40,255,128,0,mplus,3,50,3\r\n\n"
               "PANEL,640,1136,200,100,5~b4,5,6,7~cOTHER~h1\n"
               "BROKEN,1,2,3\n"
               "REF_A,0,0,10,10,9~f\n"
               "^\nTOP\n");
  auto group = PsdUIInfoLoader::LoadUIInfoGroup("UI_X");
  auto text = std::dynamic_pointer_cast<PsdUITextInfo>(group->GetUIInfo("TXT"));
  ASSERT_TRUE(text);
  // The layout is twice the size of the screen, so numbers are halved and then measured from the
  // middle: 200 / 2 - 320 = -220 and 400 / 2 - 568 = -368. The depth is the argument. Pivot 1
  // makes this the top left corner, so the right edge is -220 + 50 and the bottom -368 - 25.
  EXPECT_EQ(text->GetPos(1), Vector3(-220, -368, 1));
  EXPECT_EQ(text->bottom(), -393);
  EXPECT_EQ(text->right(), -170);
  EXPECT_EQ(text->fontSize, 20);
  EXPECT_EQ(text->ySpacing, 5);
  EXPECT_EQ(text->color32, Color32(255, 128, 0));
  EXPECT_TRUE(text->bold && text->italic);
  auto sliced = std::dynamic_pointer_cast<PsdUISlicedSpriteInfo>(group->GetUIInfo("PANEL"));
  ASSERT_TRUE(sliced);
  // Pivot 5 is the middle: 640 / 2 - 320 = 0, less half of the halved width of 200. The borders
  // are not halved; the third one, 6, is the top.
  EXPECT_EQ(sliced->left(), -50);
  EXPECT_EQ(sliced->topBorderWidth, 6);
  EXPECT_EQ(sliced->loadTexName, "OTHER");
  EXPECT_EQ(sliced->blendMode, BlendMode::Additive);
  // Infos come in the reverse order of the file. The broken line is missing here, and asking for
  // it by name gives an info that isn't valid instead of null.
  EXPECT_EQ(Names(group->GetAllInfos()), "REF_A PANEL TXT ");
  EXPECT_EQ(group->parentFolder().at(0).name, "TOP");
  EXPECT_FALSE(group->GetUIInfo("BROKEN")->isValid);
}

TEST_F(LayoutTest, BadFilesGiveWhatWasReadBefore) {
  ExpectError("InvalidPSDConfig");
  // A header that is empty, cut short or no number gives an empty group. A second A ends the
  // reading, or B would be listed, whereas a colour of 256 or a pivot of x costs just its own
  // line: in the sixth case the A behind the bad T is still read.
  const struct {
    const char *file, *names;
  } cases[] = {
      {"", ""},
      {"1\n", ""},
      {"x\n640,1136\nA,0,0,1,1,1\n", ""},
      {"1\n640\nA,0,0,1,1,1\n", ""},
      {"1\n640,1136\nA,0,0,1,1,1\nA,0,0,1,1,1\nB,0,0,1,1,1\n^\nTOP", "A "},
      {"1\n640,1136\nT,0,0,1,1,1~a20,256,0,0,m,1,20,0\nA,0,0,1,1,1\n", "A "},
      {"1\n640,1136\nT,0,0,1,1,1~b1,2,3,4~a20,0,0,0,m,1,20,0\nA,0,0,1,1,x\n", "T "},
  };
  for (const auto& [file, names] : cases) {
    folder.Write("PsdData/UI_X.txt", file);
    EXPECT_EQ(Names(PsdUIInfoLoader::LoadUIInfoGroup("UI_X")->GetAllInfos()), names) << file;
  }
}

TEST_F(LayoutTest, ButtonsAreOneObjectAndReferencesAreMarked) {
  auto group = Load(
      "BTN_OK@TEXT,0,0,90,30,5~a20,0,0,0,m,1,20,0\nBTN_OK@PRESSED,0,0,100,40,5\nBTN_OK@NORMAL,0,0,100,40,5\n"
      "LEFT_BTNR_A,0,0,10,10,5\nBTN_FREE,0,0,1,1,5~iX\nMYBTN_B,0,0,1,1,5\nREF_LIST,0,0,1,1,5\n");
  EXPECT_EQ(Names(group->GetAllInfos()), "REF_LIST MYBTN_B BTN_FREE LEFT_BTNR_A BTN_OK ");
  auto button = std::dynamic_pointer_cast<PsdUIObjectInfo>(group->GetUIInfo("BTN_OK"));
  ASSERT_TRUE(button);
  // The three layers of BTN_OK became one info that holds them as parts, again in reverse order.
  // Its width is the 100 of the NORMAL layer, not the 90 of the text.
  EXPECT_EQ(Names(button->uiRectInfos), "BTN_OK@NORMAL BTN_OK@PRESSED BTN_OK@TEXT ");
  EXPECT_EQ(button->width(), 100);
  EXPECT_EQ(group->GetUIInfo("LEFT_BTNR_A")->type, UIInfoType::RhombusButton);
  EXPECT_EQ(Names(group->GetUIInfosContains("", PsdUIInfoGroup::Reference)), "REF_LIST ");
  // Passing true marks the info as a custom widget, the kind that the next search asks for.
  group->GetUIInfo("MYBTN_B", true);
  EXPECT_EQ(Names(group->GetUIInfosStartsWith("MY", PsdUIInfoGroup::CustomWidget)), "MYBTN_B ");
  // Names are matched by a part of them: BTN_OK takes the button away but leaves MYBTN_B and
  // BTN_FREE.
  group->RemoveUIInfosContains({"BTN_OK", "REF"});
  EXPECT_EQ(Names(group->GetAllInfos()), "MYBTN_B BTN_FREE LEFT_BTNR_A ");
}

TEST_F(LayoutTest, BuildsTextsAboveAllPictures) {
  auto widgets = PsdUIBuilder::BuildAll(
      *Load("TXT_A,320,568,100,20,1~a20,0,0,0,m,1,20,0\nIMG_B,20,1116,40,40,5\n"), screen);
  Ref<PsdUIWidget> text = widgets.Item("UI_X/TXT_A"), picture = widgets.Item("UI_X/IMG_B");
  EXPECT_EQ(picture->uiSprite->Depth(), 0);
  // The text comes first in the file and would share its depths with the pictures if they were
  // merely counted through. The later build goes on from this 3 and begins at 4.
  EXPECT_EQ(text->uiLabel->Depth(), 3);
  EXPECT_EQ(text->Object()->Parent(), screen);
  EXPECT_EQ(text->Object()->Name(), "UI_X/TXT_A");
  EXPECT_EQ(picture->Object()->LocalPosition(), Vector3(-300, 548));
  EXPECT_EQ(text->top(), 0);
  EXPECT_NEAR(text->height(), 20, 0.11);
  // A second build lies above the first one.
  auto more = PsdUIBuilder::BuildAll(*Load("IMG_C,0,0,10,10,5\n"), screen);
  EXPECT_EQ(more.Item("UI_X/IMG_C")->uiSprite->Depth(), 4);
}

TEST_F(LayoutTest, ASingleLineStandsInTheMiddleOfItsLayer) {
  auto widgets = PsdUIBuilder::BuildAll(*Load("T,0,1136,10000,30,1~a20,0,0,0,m,3,20,0\n"), screen);
  Ref<Label> label = widgets.Item("UI_X/T")->uiLabel;
  EXPECT_EQ(label->GetPivot(), Pivot::Left);
  // The layer's position is its top left corner, at 1136 - 568 = 568. The label has its pivot at
  // the left middle instead, and must have been moved so that its corner still lies on that edge.
  EXPECT_NEAR(label->WorldCorners()[1].y, 568, 0.01);
}

TEST_F(LayoutTest, FoldersHoldTheirMembersAndEachOther) {
  auto group = Load(
      "INFO_ITEM_TXT,320,568,100,20,5~a20,0,0,0,m,1,20,0\nINFO_BG,320,568,200,300,5\nOTHER,0,0,10,10,5\n"
      "^\nINFO\n");
  // INFO comes from the folder part of the file, INFO_ITEM is added here. The longer name wins for
  // INFO_ITEM_TXT. Objects drop the prefix of their folder, so INFO_ITEM is called ITEM inside
  // INFO, while the widget map keeps the full names.
  group->AddIsGOFolderName({{"INFO_ITEM", CV::Pivot::ScreenTopRight}});
  auto widgets = PsdUIBuilder::BuildAll(*group, screen);
  Ref<SceneObject> info = widgets.Item("INFO")->Object(), item = widgets.Item("INFO_ITEM")->Object();
  EXPECT_EQ(info->Name(), "INFO");
  EXPECT_EQ(item->Name(), "ITEM");
  EXPECT_EQ(item->Parent(), info);
  EXPECT_TRUE(item->Find("TXT"));
  EXPECT_TRUE(info->Find("BG"));
  EXPECT_EQ(widgets.Item("UI_X/OTHER")->Object()->Parent(), screen);
  EXPECT_EQ(item->Position(), Vector3(320, 568));
  // By its own numbers the text lies at 0, 0. Its folder is pinned to the screen's top right
  // corner, half of 640 by 1136 away, and takes the text along.
  EXPECT_EQ(widgets.Item("UI_X/INFO_ITEM_TXT")->Object()->Position(), Vector3(320, 568));
}

TEST_F(LayoutTest, AFolderHasItsOriginWhereItsPivotSays) {
  const struct {
    CV::Pivot pivot;
    Vector3 place;
  } cases[] = {
      {CV::Pivot::ChildrenCenter, {-50, 125}},   {CV::Pivot::ChildrenBottomLeft, {-200, -50}},
      {CV::Pivot::ChildrenTopRight, {100, 300}}, {CV::Pivot::Vector3Zero, {0, 0}},
      {CV::Pivot::ScreenCenter, {0, 0}},
  };
  for (const auto& [pivot, place] : cases) {
    // F_A has its lower left corner at -200, -50 and reaches to -100, 50. F_B has the middle of
    // its upper edge at 75, 300 and covers 50 to 100 and 250 to 300. Together they span -200 to
    // 100 and -50 to 300, with the middle at -50, 125.
    auto group = Load("F_A,120,518,100,100,7\nF_B,395,868,50,50,2\n");  // a pivot of each row
    group->AddIsGOFolderName({{"F", pivot}});
    auto widgets = PsdUIBuilder::BuildAll(*group, screen);
    EXPECT_EQ(widgets.Item("F")->Object()->Position(), place) << static_cast<int>(pivot);
  }
}

TEST_F(LayoutTest, AButtonIsWiredByItsName) {
  auto widgets = PsdUIBuilder::BuildAll(
      *Load("BTN_OK@TEXT,320,568,90,30,5~a20,0,0,0,m,1,20,0\nBTN_OK@STAR,300,568,10,10,5\nBTN_OK@PRESSED,320,"
            "568,100,40,5\n"
            "BTN_OK@NORMAL,320,568,100,40,5\nBTN_TXT@TEXT,0,0,1,1,5~a20,0,0,0,m,1,20,0\n"),
      screen);
  Ref<PsdUIWidget> widget = widgets.Item("UI_X/BTN_OK");
  // BTN_TXT has a text but no NORMAL layer, and no widget comes of it.
  EXPECT_FALSE(widgets.Item("UI_X/BTN_TXT"));
  EXPECT_TRUE(widget->uiButton->onClick.Empty());
  EXPECT_EQ(widget->uiButton->SpriteOf(Button::State::Pressed), "BTN_OK@PRESSED");
  EXPECT_EQ(widget->uiLabel->Object(), widget->Object()->Find("Label"));
  // STAR is no known part of a button, so it becomes a plain child picture.
  EXPECT_TRUE(widget->Object()->Find("Sprite"));
  EXPECT_EQ(widget->uiSprite->Width(), 100);
}

TEST_F(LayoutTest, AGridTakesItsCellGapsAndAreaFromTheLayout) {
  // The grid can take its cell from widgets already built or build it from the group alone; both
  // ways must give the same grid.
  for (bool isBuilt : {true, false}) {
    SCOPED_TRACE(isBuilt);
    screen = SceneObject::Create("Screen");
    Resources::SetFolder(folder.path);
    auto group = Load(
        "CELL_MARK,100,820,20,20,5~a9,0,0,0,m,1,9,0\nCELL_BG,80,800,100,80,5~a9,0,0,0,m,1,9,0\n"
        "REF_CELL,80,800,100,80,5~f\n"
        "REF_CELL_HORIZONTAL,190,800,100,80,5~f\nREF_CELL_VERTICAL,80,700,100,80,5~f\n"
        "REF_AREA,330,668,600,400,5~f\n");
    // The layout has been read, and what is made from here on finds the game's resources. Each
    // round sets the temporary folder again before it writes.
    Resources::SetFolder(gameFolder);
    PsdUIBuilder::Widgets widgets;
    if (isBuilt) widgets = PsdUIBuilder::BuildAll(*group, screen);
    int tapped = 0;
    PsdUIBuilder::CellAction<Widget, int> tap = [&tapped](Ref<Widget>, const int& number) {
      tapped = number;
    };
    const std::vector numbers{1, 2, 3, 4, 5, 6, 7};
    auto grid =
        isBuilt ? PsdUIBuilder::CreateGrid<Widget, int>(widgets, *group, "CELL", "REF_AREA", numbers, {}, tap)
                : PsdUIBuilder::CreateGrid<Widget, int>(*group, "CELL", "REF_AREA", numbers, {}, tap);
    // The widgets of the cell now belong to the grid's template and have left the map, so that
    // nobody changes them by name.
    EXPECT_FALSE(widgets.Item("UI_X/CELL_BG"));
    EXPECT_EQ(screen->ChildCount(), isBuilt ? 1 : 0);
    EXPECT_EQ(grid->Object()->Parent(), isBuilt ? screen : ApplicationControl::GetInstance()->Object());
    // Cells stand 190 - 80 = 110 apart, so five take 4 * 110 + 100 = 540 of the area's 600 and a
    // sixth would need 650. Seven numbers therefore fill two rows, and the last is the second cell
    // of the second.
    ASSERT_EQ(grid->GetShowItems().size(), 2u);
    Ref<SceneObject> last = grid->GetShowItems()[1]->Child(1);
    EXPECT_EQ(last->Position(), Vector3(-110, 150));
    EXPECT_EQ(last->GetComponentsBelow<Label>(true).size(), 2u);
    // Without built widgets the grid hangs below the application's object. It has to come under
    // the screen, and that under the UI root, before a tap can find it.
    grid->Object()->SetParent(screen);
    screen->SetParent(Scene::Find("UI Root"), SceneObject::Keep::Local);
    drive.Tap("gridItem - 6");
    EXPECT_EQ(tapped, 7);
    grid->AddDataToBot(8);
    drive.Run(1);
    drive.Tap("gridItem - 7");
    EXPECT_EQ(tapped, 8);
    // The next round makes cells of the same names, and a tap by name must not find these old
    // ones.
    Destroy(screen);
  }
}

TEST_F(LayoutTest, WidgetsFollowTheAnimatedObjectsOfTheirNames) {
  folder.Write("UIAnim/Slide.animator", "layer\n  state In\n    position.x 0 0, 1 100, straight\n");
  folder.Write(
      "UIAnim/Slide.object",
      "object Slide\n  + Animator\n    controller UIAnim/Slide\n  object IMG\n    position 0 30 0\n");
  PsdUIBuilder::Widgets widgets;
  // The widget is filed under the bare name too, because the animation looks for IMG, the object's
  // name in the template.
  widgets.Item("IMG",
               PsdUIBuilder::BuildAll(*Load("IMG,0,0,10,10,5~a9,0,0,0,m,1,9,0\n"), screen).Item("UI_X/IMG"));
  Ref<SceneObject> picture = widgets.Item("IMG")->Object();
  {
    // Both are made while the temporary folder still counts, since the template is read from
    // there. The second has no template, and its making and end must do no harm.
    PSDAnim slide("Slide", widgets), withoutTemplate("Missing", widgets);
    Resources::SetFolder(gameFolder);
    slide.Play("In");
    drive.Run(0.5);
    slide.Stop();
    drive.Run(1);
    // Half of the second's way to 100, give or take a frame or so. The extra second after Stop
    // shows that nothing moves on.
    EXPECT_NEAR(picture->Position().x, 50, 6);
    slide.Play("In");
    drive.Run(1.2);
    EXPECT_EQ(picture->Position(), Vector3(100, 30));
    picture->SetPosition({});
    drive.Frame();
    EXPECT_EQ(picture->Position(), Vector3()) << "after its end it lets go";
  }
  EXPECT_FALSE(Scene::Find("Slide"));
}

TEST_F(LayoutTest, TheOlderFactoryKeepsItemsByNameAndMakesDots) {
  ExpectError("BROKEN");
  ExpectError("fail to get uiItem: NONE");
  folder.Write("PsdData/UI_X.txt", "1\n1280,2272\nDOT,200,400,100,50,5\nBROKEN,1\nPLACE,0,0,10,10,5~f\n");
  PsdUIFactory factory("UI_X", 640, 1136, 0, 0);
  Resources::SetFolder(gameFolder);
  EXPECT_EQ(factory.GetAllInfo().size(), 2u);
  EXPECT_FALSE(factory.GetInfo("NONE").isValid);
  // PLACE is marked as a reference: its info can be read, but no object is made from it.
  EXPECT_FALSE(factory.Create("PLACE", 0));
  EXPECT_EQ(factory.Create("DOT", 3)->Object()->Position(), Vector3(-220, -368, 3));
}

TEST_F(LayoutTest, MeasuresAndOrdersWhatWasBuilt) {
  auto widgets = PsdUIBuilder::BuildAll(
      *Load("TXT_A,320,568,100,20,5~a20,0,0,0,m,1,20,0\nIMG_B,420,568,40,80,5\nIMG_C,320,568,40,40,5\n"),
      screen);
  // The text spans -50 to 50 and IMG_B 80 to 120, so the width is 170 and the middle 35. Aligning
  // returns that middle and moves the children by it, after which the middle is 0.
  EXPECT_EQ(PsdUITools::GetUnKnownObjectWidth(screen, true), 170);
  EXPECT_EQ(PsdUITools::GetUnKnownObjectHeight(screen, true), 80);
  EXPECT_EQ(PsdUITools::GetUnKnownObjectHeight({}, true), 100);
  EXPECT_EQ(PsdUITools::SetChildrenAlignToCenter(screen), Vector3(35, 0));
  EXPECT_EQ(PsdUITools::GetChildrenCenter(screen, true), Vector3());

  Ref<SceneObject> other = SceneObject::Create("Other");
  other->AddComponent<Widget>()->SetDepth(7);
  Ref<PsdUIWidget> text = widgets.Item("UI_X/TXT_A"), picture = widgets.Item("UI_X/IMG_B");
  PsdUITools::AddWidget(other, picture->Object());
  PsdUITools::AddWidget(other, text->Object());
  EXPECT_EQ(picture->uiSprite->Depth(), 9);
  // Lowering the labels by 100 puts the text far below the pictures, so the check at the end holds
  // only if the next call lifts it again.
  PsdUITools::AdjustDepth<Label>(other, -100);
  PsdUITools::BringUILabelForward(other);
  EXPECT_GT(text->uiLabel->Depth(), -1);
}

}  // namespace
