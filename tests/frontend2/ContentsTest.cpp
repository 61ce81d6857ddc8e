/*
 * Plays through the contents of the support and hand-over dialogs by taps and typing, and compares
 * pictures of the screen. Contents are loaded into a freshly pushed dialog, and each step is
 * followed by enough simulated time for the animations to end before the next look or tap.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/resource/ResourceManager.h"
#include "engine/platform/Device.h"
#include "engine/platform/Storage.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TakeOverLoginContents.h"
#include "frontend2/menu/SupportContents.h"
#include "support/Pictures.h"
#include "support/ScreenDrive.h"

using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

class ContentsTest : public testing::Test {
 protected:
  ContentsTest() {
    Common::Locale::Setup("JA");
    drive.Frame(2);
  }
  // The returned reference turns false once the dialog and its contents are gone, which the tests
  // use to see that it closed.
  Ref<SceneObject> Open(const char* head, const char* content) {
    Ref<KOVA_DialogBase> dialog = KOVA_Manager::Instance()->DialogPush(Common::Locale::Get(head), "");
    Ref<SceneObject> contents = dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load(content));
    drive.Run(0.7);
    return contents;
  }
  void Tap(const Ref<SceneObject>& object) {
    auto place = engine::TouchReceiver::PointOn(*object);
    // A failed ASSERT leaves only this helper; the calling test goes on.
    ASSERT_TRUE(place) << object->Name();
    drive.Tap(*place);
    drive.Run(1.2);  // until its sparkles have gone
  }

  // Declared before `drive` and so destroyed after it: the files outlast the running screen.
  TemporaryFolder folder;
  ScreenDrive drive;
};

TEST_F(ContentsTest, TheSupportDialogOffersHelpMailAndClearing) {
  Ref<SceneObject> contents = Open("D_SUPPORT_HEADING_SUPPORTMENU", "SupportContents");
  EXPECT_PICTURE("contents/support", drive.Picture());
  EXPECT_FALSE(contents->Find("TakeOver")->Active());

  Tap(contents->Find("Help"));
  EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre(StartsWith("mailto:")));
  EXPECT_FALSE(contents);  // the dialog has closed

  contents = Open("D_SUPPORT_HEADING_SUPPORTMENU", "SupportContents");
  Tap(contents->Find("ClearCache"));
  const std::string bundle = engine::Storage::DataFolder() + "/bundles/x";
  // Written after the tap on ClearCache, so its disappearance shows that the clearing happens on
  // Enter and not before.
  engine::Storage::Write(bundle, "x");
  Tap(engine::Scene::Find("KOVA/KOVA_DialogBase/Panel/Buttons/Enter"));
  EXPECT_FALSE(engine::Storage::Has(bundle));
  // The message has the same path as the question had, so only its text tells that the clearing is
  // done.
  auto message = engine::Scene::Find("KOVA/KOVA_DialogBase/Panel/Inner/Message");
  EXPECT_EQ(message->GetComponent<engine::CanvasText>()->Text(),
            Common::Locale::Get("LABEL_CLEAR_CACHE_END"));
  EXPECT_FALSE(engine::Scene::Find("KOVA/KOVA_DialogBase/Panel/Close"))
      << "only its button leads to the title";
}

TEST_F(ContentsTest, TheHandOverTakesCodeAndPassword) {
  Ref<KOVA_DialogBase> dialog = TakeOverLoginContents::Open();
  drive.Run(0.7);
  auto contents = dialog->GetContents()->GetComponent<TakeOverLoginContents>();
  Tap(contents->GetTakeOverCode()->Object());
  // The field drops the hyphen and stops at 16 characters, so the final 9 is lost.
  drive.Type("abcd-1234EFGH56789");
  Tap(contents->GetPassword()->Object());
  drive.Type("secret12");
  EXPECT_EQ(contents->GetTakeOverCode()->Value(), "abcd1234EFGH5678");
  EXPECT_EQ(contents->GetPassword()->Value(), "secret12");
  EXPECT_PICTURE("contents/take-over", drive.Picture());
}

TEST_F(ContentsTest, TheOldDeviceShowsItsCode) {
  Open("UI_J05_37", "TakeOverContents");
  EXPECT_PICTURE("contents/hand-over", drive.Picture());
}

}  // namespace
