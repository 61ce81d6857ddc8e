/*
 * Publishes small bundles on a local server and follows them through AssetBundleManager: manifest,
 * download, check, repair and loading of single assets. Serve() writes a bundle and its manifest
 * row, LoadManifest() makes the game read the manifest anew, and DownloadAll() fetches what is
 * missing; a test that skips the second step works with the older manifest on purpose. A Listener
 * records events in their order. Server faults bring up the retry dialog, which TapRetry()
 * answers. The last fixture test goes through PatchManager, which reports its progress through two
 * callbacks.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/TouchController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/resource/PatchManager.h"
#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "content_builder/Bundle.h"
#include "engine/platform/Storage.h"
#include "engine/resources/AssetContainer.h"
#include "engine/resources/TextAsset.h"
#include "foundation/formats/Encryption.h"
#include "server/GameServer.h"
#include "support/ScreenDrive.h"
#include "support/TestServer.h"

using engine::TextAsset;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The events of all bundles, as "downloaded story/1".
class Listener : public engine::Owner, public AssetBundleListener {
 public:
  // It hears only what happens after it was created, so tests create it late or clear the list to
  // leave out earlier events.
  Listener() { AssetBundleManager::GetInstance()->AddListener(this); }
  void AssetBundleLoaded(const std::string& bundle, const std::string& asset,
                         const BundleAsset& loaded) override {
    // The cast is unchecked and holds because these tests load nothing but TextAsset. A missing
    // asset arrives as null and is noted as "none".
    auto text = std::static_pointer_cast<TextAsset>(loaded.content);
    heard.push_back("loaded " + bundle + " " + asset + " " + (text ? text->text : "none"));
  }
  void AssetBundleFailed(const std::string& bundle, const std::string&) override {
    heard.push_back("failed " + bundle);
  }
  void AssetBundleDownloaded(const std::string& bundle) override { heard.push_back("downloaded " + bundle); }

  std::vector<std::string> heard;
};

class AssetBundleTest : public testing::Test {
 protected:
  AssetBundleTest() {
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    bundles = AssetBundleManager::GetInstance();
    bundles->SetBundlePaths({GameServer::GetInstance()->configAssetBundleServerPath()});
  }

  // Bundles carry this hash as their file name, on the server as well as in the game's data
  // folder.
  static std::string NameOf(const std::string& bundle) { return Encryption::MD5(bundle); }
  // Puts a bundle with one text on the server.
  void Serve(const std::string& bundle, const std::string& text, const std::string& version = "1") {
    // The game learns nothing of this until it reads the manifest again. Serving a bundle a second
    // time overwrites its file and its row.
    std::string file = content::PackContainer({{bundle + ".txt", text}});
    std::ofstream(serverFolder / NameOf(bundle), std::ios::binary) << file;
    // With the name in front, a row reads name, version, checksum, size. The values must describe
    // the file just written, or the game takes the download for a damaged one.
    _manifest[NameOf(bundle)] =
        version + "," + Encryption::MD5ByteCheck(file, 1024) + "," + std::to_string(file.size());
    std::ofstream manifest(serverFolder / "assethashserver.csv");
    for (const auto& [name, values] : _manifest) manifest << name << "," << values << "\n";
  }
  void LoadManifest() {
    // Without this, LoadAssetInfo would be content with the manifest it already has.
    bundles->ClearAssetInfoCache();
    bool loaded = false;
    bundles->LoadAssetInfo([&loaded] { loaded = true; });
    EXPECT_TRUE(drive.WaitFor([&] { return loaded; }));
  }
  void DownloadAll() {
    bundles->DownloadAllBundles();
    EXPECT_TRUE(drive.WaitFor([&] { return bundles->GetNumberOfBundlesToDownload() == 0; }));
  }
  // In the dialog about a failed download, of which there is one.
  static engine::Ref<engine::SceneObject> RetryButtons() {
    // Without a dialog on top, Find gives null, which the callers use as a sign that it has
    // closed.
    return CV::ViewController::GetInstance()->topView()->Object()->Find("Dialog_Buttons");
  }
  void TapRetry() {
    // The dialog may be there before it accepts touches, so the lock has to be gone as well.
    ASSERT_TRUE(drive.WaitFor([] { return RetryButtons() && !TouchController::GetInstance()->IsLock(); }));
    drive.Run(0.3);
    drive.Tap(*engine::TouchReceiver::PointOn(*RetryButtons()->Child(0)));
    // Waiting until the dialog has closed keeps a later TapRetry from finding this one again.
    EXPECT_TRUE(drive.WaitFor([] { return !RetryButtons(); }));
  }

  // The order of these members matters: the folder exists before the server folder inside it, and
  // that before the server that publishes it. They are destroyed in reverse, so the files outlive
  // the server.
  TemporaryFolder folder;
  std::filesystem::path serverFolder = [this] {
    std::filesystem::create_directories(folder.path + "/server");
    return folder.path + "/server";
  }();
  TestServer server{{"--bundles", serverFolder}};
  ScreenDrive drive{{.draws = false}};
  engine::Ref<AssetBundleManager> bundles;

 private:
  std::map<std::string, std::string> _manifest;
};

TEST_F(AssetBundleTest, DownloadsWhatIsMissingOrOld) {
  // More bundles than a few, so that the downloads have to go through a queue or side by side; one
  // event is expected for each.
  for (int i = 0; i < 12; ++i) Serve("story/" + std::to_string(i), "text " + std::to_string(i));
  LoadManifest();
  EXPECT_EQ(bundles->GetNumberOfBundlesToDownload(), 12);
  EXPECT_GT(bundles->GetSizeOfBundlesToDownload(), 12 * 20);
  Listener listener;
  DownloadAll();
  EXPECT_EQ(listener.heard.size(), 12u);
  // The case of a bundle's name doesn't matter here.
  EXPECT_TRUE(bundles->IsAssetBundleExist("Story/3"));
  EXPECT_EQ(bundles->GetSizeOfBundlesToDownload(), 0);

  // Only story/3 gets a new version, so the other eleven stay as they are.
  Serve("story/3", "new", "2");
  LoadManifest();
  EXPECT_EQ(bundles->GetNumberOfBundlesToDownload(), 1);
  listener.heard.clear();
  // story/4 is up to date and brings no event, while the two requests for story/3 bring one each.
  // The short run afterwards would show a late third event.
  bundles->DownloadAssetBundle("story/4");
  bundles->DownloadAssetBundle("story/3");
  bundles->DownloadAssetBundle("story/3");
  EXPECT_TRUE(drive.WaitFor([&] { return listener.heard.size() >= 2; }));
  drive.Run(0.1);
  EXPECT_THAT(listener.heard, ElementsAre("downloaded story/3", "downloaded story/3"));
  EXPECT_EQ(std::static_pointer_cast<TextAsset>(
                bundles->LoadAssetBundle("story/3", "3", false, ResourceType::Of<TextAsset>()))
                ->text,
            "new");
  // Files changed behind the manager's back are noticed: one that is gone and one whose contents
  // are wrong are both wanted again.
  engine::Storage::Remove(engine::Storage::DataFolder() + "/bundles/" + NameOf("story/3"));
  EXPECT_TRUE(bundles->IsDownloadNeeded("story/3"));
  engine::Storage::Write(engine::Storage::DataFolder() + "/bundles/" + NameOf("story/4"), "cut");
  EXPECT_TRUE(bundles->IsDownloadNeeded("story/4"));
  bundles->RemoveAllBundles();
  EXPECT_THAT(engine::Storage::List(engine::Storage::DataFolder() + "/bundles"), IsEmpty());
}

TEST_F(AssetBundleTest, InstallsABundleWhoseRowHasNoSize) {
  Serve("story/1", "text");
  const std::string path = serverFolder / "assethashserver.csv";
  // Read before the next line opens the file, since opening it for writing empties it. Cutting at
  // the last comma turns name,version,checksum,size into name,version,checksum.
  std::string row = *engine::Storage::Read(path);
  std::ofstream(path) << row.substr(0, row.rfind(',')) << "\n";
  LoadManifest();
  DownloadAll();
  EXPECT_TRUE(bundles->IsAssetBundleExist("story/1"));
}

TEST_F(AssetBundleTest, KeepsItsManifestWhileTheChecksumIsRight) {
  Serve("story/1", "text");
  LoadManifest();
  // From here on the manifest can't be fetched. The announced checksum equals that of the stored
  // copy, so the copy is used and still lists the one missing bundle.
  server.Set("fault", "drop assethashserver");
  bundles->SetServerAssetInfoHash(
      Encryption::MD5(*engine::Storage::Read(engine::Storage::DataFolder() + "/bundles/assethashserver")));
  LoadManifest();
  EXPECT_EQ(bundles->GetNumberOfBundlesToDownload(), 1);
}

TEST_F(AssetBundleTest, TriesTheNextAddress) {
  ExpectError("Failed to connect");
  Serve("story/1", "text");
  const std::string address = GameServer::GetInstance()->configAssetBundleServerPath();
  // Nobody there; a page in place of the manifest.
  bundles->SetBundlePaths({"https://127.0.0.1:1/", address + "../pages/", address});
  LoadManifest();
  DownloadAll();
  EXPECT_TRUE(bundles->IsAssetBundleExist("story/1"));
}

TEST_F(AssetBundleTest, AsksAgainAfterItsQuestionWasSweptAway) {
  Serve("story/1", "text");
  // One request for the manifest is answered with a page, which makes the manager ask the player
  // in a dialog.
  server.Set("fault", "page assethashserver.csv 1");
  bundles->LoadAssetInfo();
  auto views = CV::ViewController::GetInstance();
  ASSERT_TRUE(drive.WaitFor([&] { return views->GetView("DialogBaseView"); }));
  // The switch removes the dialog without an answer. The expectation inside LoadManifest() is the
  // real check: a new load must finish and not wait for that answer.
  views->SwitchView("EmptyView");
  drive.Run(1);
  LoadManifest();
}

TEST_F(AssetBundleTest, GoesOnWhenThePlayerWantsTo) {
  for (const char* name : {"story/1", "story/2"}) Serve(name, name);
  LoadManifest();
  // The fault is limited to two answers, so one tap on retry is enough to get both bundles.
  server.Set("fault", "damage:9 bundles 2");
  bundles->DownloadAllBundles();
  TapRetry();
  EXPECT_TRUE(drive.WaitFor([&] { return bundles->GetNumberOfBundlesToDownload() == 0; }));

  // The server has a newer one, which ends like that of the manifest.
  std::string text;
  // A long text that hardly repeats itself keeps the file well above the 1024 given to the
  // checksum in Serve().
  for (int i = 0; i < 1000; ++i) text += Encryption::MD5(std::to_string(i));
  Serve("story/3", text);
  LoadManifest();
  const std::filesystem::path file = serverFolder / NameOf("story/3"), kept = folder.path + "/kept";
  // The right file is set aside outside the server folder before the next line overwrites it.
  std::filesystem::copy_file(file, kept);
  // Five bytes in front leave the end of the file as it was but make it longer than the manifest
  // says, so the download must be refused.
  std::ofstream(file, std::ios::binary) << "newer" << std::ifstream(kept, std::ios::binary).rdbuf();
  bundles->DownloadAllBundles();
  // The dialog must be open before the right file returns; otherwise the download might succeed
  // without a failure to retry.
  ASSERT_TRUE(drive.WaitFor([] { return RetryButtons() != nullptr; }));
  std::filesystem::rename(kept, file);
  TapRetry();
  EXPECT_TRUE(drive.WaitFor([&] { return bundles->GetNumberOfBundlesToDownload() == 0; }));

  server.Set("fault", "page assethashserver 1");
  bundles->ClearAssetInfoCache();
  bundles->LoadAssetInfo();
  // Loading goes on in the background, and the answer it gets is a page, so nothing is loaded
  // until the retry.
  EXPECT_FALSE(bundles->IsLoadedAssetInfo());
  TapRetry();
  EXPECT_TRUE(drive.WaitFor([&] { return bundles->IsLoadedAssetInfo(); }));
}

TEST_F(AssetBundleTest, FollowsWhatIsPublishedWhileTheGameRuns) {
  Serve("story/1", "old");
  LoadManifest();
  // The game still holds the manifest of the old file, so what it downloads now doesn't match and
  // the dialog appears. The retry must read the manifest again: story/2, which stands only in the
  // newer one, arrives too.
  Serve("story/1", "newer", "2");
  Serve("story/2", "new");
  int completions = 0;
  CV::ViewController::GetInstance()->PushView(
      "DownloadView", {{"OnComplete", engine::Action<>([&completions] { ++completions; })}});
  TapRetry();
  EXPECT_TRUE(drive.WaitFor([&] { return completions == 1; }));
  EXPECT_TRUE(bundles->IsAssetBundleExist("story/1") && bundles->IsAssetBundleExist("story/2"));

  Serve("story/3", "later");
  // With a manifest loaded and no word of a newer one, this keeps the old one and is done at once;
  // story/3 stays unknown.
  bundles->LoadAssetInfo();
  EXPECT_TRUE(bundles->IsLoadedAssetInfo());
  // A checksum that differs from that of the loaded manifest marks it as outdated, so the next
  // call fetches it again.
  bundles->SetServerAssetInfoHash("of a newer manifest");  // as the title hears it
  bundles->LoadAssetInfo();
  EXPECT_TRUE(drive.WaitFor([&] { return bundles->IsDownloadNeeded("story/3"); }));
}

TEST_F(AssetBundleTest, LoadsOneAssetOrTellsThatItCannot) {
  Serve("story/1", "text");
  LoadManifest();
  Listener listener;
  auto load = [&](const char* bundle, const char* asset, bool download) {
    listener.heard.clear();
    bundles->AsyncLoadAssetBundle(bundle, asset, download, ResourceType::Of<TextAsset>());
    // The first event ends the wait, and the short run collects those that follow it, such as
    // "loaded" after "downloaded".
    drive.WaitFor([&] { return !listener.heard.empty(); });
    drive.Run(0.1);
  };
  // The bundle is on the server but not in the game, and without leave to download it the load
  // fails.
  load("story/1", "1", false);
  EXPECT_THAT(listener.heard, ElementsAre("failed story/1"));
  load("story/1", "1", true);
  EXPECT_THAT(listener.heard, ElementsAre("downloaded story/1", "loaded story/1 1 text"));
  load("story/1", "other", false);
  // A bundle that is there but lacks the asset counts as loaded, with null as content; only a
  // missing bundle counts as failed.
  EXPECT_THAT(listener.heard, ElementsAre("loaded story/1 other none"));
  load("story/unknown", "1", true);
  EXPECT_THAT(listener.heard, ElementsAre("failed story/unknown"));

  // What resources are looked for in bundles first.
  EXPECT_EQ(CV::ResourceManager::GetInstance()->Load<TextAsset>("Story/1")->text, "text");
}

TEST_F(AssetBundleTest, PatchesOnlyWhatTheServerHas) {
  for (const char* name : {"story/1", "story/2"}) Serve(name, name);
  LoadManifest();
  auto* patches = PatchManager::GetInstance();
  std::vector<std::string> heard;
  patches->OnDownloadResourceUpdate = [&](int32_t count, int32_t total, const std::string& name) {
    heard.push_back(std::to_string(count) + "/" + std::to_string(total) + " " + name);
  };
  patches->OnDownloadResourceCompleted = [&](int32_t count, int32_t total) {
    heard.push_back("done " + std::to_string(count) + "/" + std::to_string(total));
  };
  auto run = [&](std::initializer_list<const char*> paths) {
    heard.clear();
    for (const char* path : paths) patches->Predownload(ResourceInfo::Create<TextAsset>(path));
    patches->StartDownloadAllResources();
    // The completion is the last message of a run, even of an empty one, so it ends the wait.
    drive.WaitFor([&] { return !heard.empty() && heard.back().starts_with("done"); });
  };
  run({});
  EXPECT_THAT(heard, ElementsAre("done 0/0"));
  // This download is under way at the same time but must not appear in the progress of the
  // patches.
  bundles->DownloadAssetBundle("story/2");  // somebody else's
  // Three paths are queued, but the total is 2: story/1 is named once, and "built in", which the
  // server doesn't have, is not named.
  run({"story/1", "built in", "story/1"});
  EXPECT_THAT(heard, ElementsAre("1/2 story/1", "2/2 ", "done 2/2"));
}

TEST(AssetBundles, ShowTheirSizeInMegabytes) {
  EXPECT_EQ(AssetBundleManager::ConvertSizeForAppearance(0), "0.00");
  // 1,572,864 bytes are 1.5 times 1,048,576.
  EXPECT_EQ(AssetBundleManager::ConvertSizeForAppearance(1'572'864), "1.50");
}

}  // namespace
