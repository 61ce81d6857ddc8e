/*
 * Fetches files from a local server through DownloadController, with the fixture itself as the
 * listener. The helper Download() starts one request and runs the drive until an answer has come,
 * be it a result or null. The tests cover turning an answer into an asset, repeated tries, bad
 * addresses and results kept for a time.
 */
#include <gmock/gmock.h>

#include "TemporaryFolder.h"
#include "app/resource/DownloadController.h"
#include "engine/drawing/Texture.h"
#include "engine/platform/Audio.h"
#include "server/GameServer.h"
#include "support/ScreenDrive.h"
#include "support/TestServer.h"

namespace {

using Result = std::shared_ptr<DownloadAssetResult>;

class DownloadControllerTest : public testing::Test, public engine::Owner, public IDownloadListener {
 protected:
  // The last answer; each one is counted.
  Result Download(const std::string& url, DownloadCacheType cacheType = DownloadCacheType::NoCache) {
    // Answers are counted because the result can't show that one has come: null is a valid answer,
    // and a kept result may be the same as last time. The count is read before the request, in
    // case the answer comes during the call.
    int before = answers;
    downloads->Download(url, cacheType, this);
    EXPECT_TRUE(drive.WaitFor([&] { return answers > before; }));
    return last;
  }

  TemporaryFolder folder;
  TestServer server;
  ScreenDrive drive{{.draws = false}};
  engine::Ref<DownloadController> downloads = DownloadController::GetInstance();
  // Declared after the server, so its address is asked for once the server exists.
  std::string banner = GameServer::GetInstance()->configServerPath() + "/pictures/banner.png";
  void OnDownloadComplete(const std::string&, Result result) override {
    last = result;
    ++answers;
  }
  Result last;
  int answers = 0;
};

TEST_F(DownloadControllerTest, GivesPictures) {
  Result result = Download(banner);
  ASSERT_TRUE(result);
  auto texture = result->TryGetAsset<engine::Texture>();
  ASSERT_TRUE(texture);
  EXPECT_GT(texture->Width(), 100);
  // The asset is made once and then shared, and asking for another type gives null.
  EXPECT_EQ(result->TryGetAsset<engine::Texture>(), texture);
  EXPECT_FALSE(result->TryGetAsset<engine::AudioClip>());

  // An answer that is no picture still gives a result, only without a texture.
  Result page = Download(GameServer::GetInstance()->configServerPath() + "/pictures/none.png");
  EXPECT_FALSE(page->TryGetAsset<engine::Texture>());
}

TEST_F(DownloadControllerTest, AnswersAfterThreeTriesAndToBadAddresses) {
  ExpectError("Download Request Not Vaild");
  for (const std::string fault : {"drop", "page"}) {
    server.Set("fault", fault + " banner 2");
    // Two faults are overcome by the third try; three use up the tries, and the answer is null.
    Result third = Download(banner);
    EXPECT_TRUE(third && third->TryGetAsset<engine::Texture>()) << fault;
    server.Set("fault", fault + " banner 3");
    EXPECT_FALSE(Download(banner)) << fault;
  }
  // Bad addresses must be answered with null too. Without an answer, the wait inside Download()
  // would fail.
  for (const char* url : {"", "file:///etc/passwd", "banner.png", "https:///x", "https://a b"})
    EXPECT_FALSE(Download(url)) << url;
}

TEST_F(DownloadControllerTest, AsksOnceForAllWhoWaitAndKeepsWhatItMay) {
  downloads->Download({banner, banner}, this);
  // The same address stands in the list twice, and each entry gets its own answer.
  EXPECT_TRUE(drive.WaitFor([&] { return answers == 2; }));

  Result kept = Download(banner, DownloadCacheType::CacheHour);
  // A result kept by an earlier request also serves one that asks for no caching itself.
  EXPECT_EQ(Download(banner), kept);
  // 3500 seconds lie within the hour of 3600; another 200 make 3700 and end it.
  drive.clock.seconds += 3500;
  EXPECT_EQ(Download(banner), kept);
  drive.clock.seconds += 200;
  drive.Frame();
  // The variable still holds the old result, so a new one can't have the same address in memory by
  // chance.
  EXPECT_NE(Download(banner), kept);
}

}  // namespace
