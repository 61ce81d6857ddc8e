#include "TemporaryFolder.h"
#include "engine/widgets/WidgetTree.h"
#include "support/ScreenDrive.h"
#include "ui/PsdUITools.h"
#include "ui/layout/PsdUIBuilder.h"
#include "ui/layout/WIDAFactory.h"

using namespace engine;

namespace {

class LayoutTest : public testing::Test {
 protected:
  LayoutTest() {
    WIDAFactory::mp_font();  // while the game's own folder counts
    Resources::SetFolder(folder.path);
  }

  std::shared_ptr<PsdUIInfoGroup> Load(const std::string& layers) {
    folder.Write("PsdData/UI_X.txt", "1\n640,1136\n" + layers);
    auto group = PsdUIInfoLoader::LoadUIInfoGroup("UI_X");
    group->ParseWidgetType();
    return group;
  }
  static std::string Names(const std::vector<PsdUIInfoGroup::Info>& infos) {
    std::string names;
    for (const auto& info : infos) names += info->texName + " ";
    return names;
  }

  ScreenDrive drive{Drive::Options{.draws = false}};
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
  EXPECT_EQ(text->GetPos(1), Vector3(-220, -368, 1));
  EXPECT_EQ(text->bottom(), -393);
  EXPECT_EQ(text->right(), -170);
  EXPECT_EQ(text->fontSize, 20);
  EXPECT_EQ(text->ySpacing, 5);
  EXPECT_EQ(text->color32, Color32(255, 128, 0));
  EXPECT_TRUE(text->bold && text->italic);
  auto sliced = std::dynamic_pointer_cast<PsdUISlicedSpriteInfo>(group->GetUIInfo("PANEL"));
  ASSERT_TRUE(sliced);
  EXPECT_EQ(sliced->left(), -50);
  EXPECT_EQ(sliced->topBorderWidth, 6);
  EXPECT_EQ(sliced->loadTexName, "OTHER");
  EXPECT_EQ(sliced->blendMode, BlendMode::Additive);
  EXPECT_EQ(Names(group->GetAllInfos()), "REF_A PANEL TXT ");
  EXPECT_EQ(group->parentFolder().at(0).name, "TOP");
  EXPECT_FALSE(group->GetUIInfo("BROKEN")->isValid);
}

TEST_F(LayoutTest, BadFilesGiveWhatWasReadBefore) {
  ExpectError("InvalidPSDConfig");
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
  EXPECT_EQ(Names(button->uiRectInfos), "BTN_OK@NORMAL BTN_OK@PRESSED BTN_OK@TEXT ");
  EXPECT_EQ(button->width(), 100);
  EXPECT_EQ(group->GetUIInfo("LEFT_BTNR_A")->type, UIInfoType::RhombusButton);
  EXPECT_EQ(Names(group->GetUIInfosContains("", PsdUIInfoGroup::Reference)), "REF_LIST ");
  group->GetUIInfo("MYBTN_B", true);
  EXPECT_EQ(Names(group->GetUIInfosStartsWith("MY", PsdUIInfoGroup::CustomWidget)), "MYBTN_B ");
  group->RemoveUIInfosContains({"BTN_OK", "REF"});
  EXPECT_EQ(Names(group->GetAllInfos()), "MYBTN_B BTN_FREE LEFT_BTNR_A ");
}

TEST_F(LayoutTest, BuildsTextsAboveAllPictures) {
  auto widgets = PsdUIBuilder::BuildAll(
      *Load("TXT_A,320,568,100,20,1~a20,0,0,0,m,1,20,0\nIMG_B,20,1116,40,40,5\n"), screen);
  Ref<PsdUIWidget> text = widgets.Item("UI_X/TXT_A"), picture = widgets.Item("UI_X/IMG_B");
  EXPECT_EQ(picture->uiSprite->Depth(), 0);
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
  EXPECT_NEAR(label->WorldCorners()[1].y, 568, 0.01);
}

TEST_F(LayoutTest, FoldersHoldTheirMembersAndEachOther) {
  auto group = Load(
      "INFO_ITEM_TXT,320,568,100,20,5~a20,0,0,0,m,1,20,0\nINFO_BG,320,568,200,300,5\nOTHER,0,0,10,10,5\n"
      "^\nINFO\n");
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
  EXPECT_FALSE(widgets.Item("UI_X/BTN_TXT"));
  EXPECT_TRUE(widget->uiButton->onClick.Empty());
  EXPECT_EQ(widget->uiButton->SpriteOf(Button::State::Pressed), "BTN_OK@PRESSED");
  EXPECT_EQ(widget->uiLabel->Object(), widget->Object()->Find("Label"));
  EXPECT_TRUE(widget->Object()->Find("Sprite"));
  EXPECT_EQ(widget->uiSprite->Width(), 100);
}

TEST_F(LayoutTest, MeasuresAndOrdersWhatWasBuilt) {
  auto widgets = PsdUIBuilder::BuildAll(
      *Load("TXT_A,320,568,100,20,5~a20,0,0,0,m,1,20,0\nIMG_B,420,568,40,80,5\nIMG_C,320,568,40,40,5\n"),
      screen);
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
  PsdUITools::AdjustDepth<Label>(other, -100);
  PsdUITools::BringUILabelForward(other);
  EXPECT_GT(text->uiLabel->Depth(), -1);
}

}  // namespace
