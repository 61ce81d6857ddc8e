#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Storage.h"
#include "engine/scene/Engine.h"
#include "foundation/formats/GZip.h"
#include "foundation/formats/GoogleSheetDownloader.h"
#include "foundation/objects/UtilLib.h"
#include "foundation/storage/DeserializeFromPath.h"
#include "foundation/time/Timestamp.h"
#include "support/HttpServer.h"

namespace {

TEST(GZip, PacksIntoArchives) {
  std::string large(100'000, 'x');
  large += '\0';
  for (const std::string& data : {std::string(), std::string("文字"), large}) {
    EXPECT_EQ(GZip::Decompress(GZip::Compress(data)), data);
    EXPECT_EQ(GZip::decompress(GZip::compress("\xEF\xBB\xBF" + data)), data);
  }
  EXPECT_LT(GZip::Compress(large).size(), 1000u);
  EXPECT_FALSE(GZip::Decompress("PK damaged"));
  EXPECT_FALSE(GZip::Decompress(GZip::Compress(std::string(100'000'000, '\0'))));
}

TEST(DeserializeFromPath, GivesARecordOrNothing) {
  TemporaryFolder folder;
  engine::Resources::SetFolder(folder.path);
  engine::Storage::Write(folder.path + "/good.bytes",
                         UtilLib::Serialize(std::make_shared<CV::Timestamp>(CV::Timestamp(5, 9))));
  engine::Storage::Write(folder.path + "/bad.bytes", "bad");
  EXPECT_EQ(DeserializeFromPath::DeSerialize<CV::Timestamp>("good")->time, 5);
  EXPECT_FALSE(DeserializeFromPath::DeSerialize<CV::Timestamp>("bad"));
  EXPECT_FALSE(DeserializeFromPath::DeSerialize<CV::Timestamp>("missing"));
  engine::Engine::Stop();
}

#ifndef NDEBUG
TEST(GoogleSheetDownloader, GivesATableOrFails) {
  HttpServer server;
  server.Get("/exec", [](const httplib::Request& request, httplib::Response& reply) {
    bool known = request.get_param_value("ssid") == "document" && request.get_param_value("pass").empty();
    std::string sheet = request.get_param_value("sheet");
    reply.set_content(known && sheet == "A & B" ? "id,1\nname,x" : "\"Incorrect Password.\"", "text/plain");
  });
  server.Start();
  engine::Setting::ReadArgument("--sheet-game=" + server.address + "/exec document");

  auto Fetch = [](GoogleSheetDownloader::GoogleSheet sheet, const char* name, bool throws = false) {
    std::string answer;
    GoogleSheetDownloader::GetInstance()->GetWorkSheetByName(
        sheet, name,
        [&](const CV::MCSVFile& table) {
          if (throws) throw std::runtime_error("the table is no good");
          answer += table.GetString(1, 1);
        },
        [&] { answer += "failed"; });
    while (answer.empty()) {
      engine::Http::Wait(10);
      engine::Engine::RunFrame();
    }
    return answer;
  };
  using Sheet = GoogleSheetDownloader::GoogleSheet;
  EXPECT_EQ(Fetch(Sheet::Game, "A & B"), "x");
  EXPECT_EQ(Fetch(Sheet::Game, "A & B", true), "failed");
  EXPECT_EQ(Fetch(Sheet::Game, "other"), "failed");
  EXPECT_EQ(Fetch(Sheet::User, "A & B"), "failed");
}
#endif

}  // namespace
