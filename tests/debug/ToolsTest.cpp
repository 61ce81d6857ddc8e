/*
 * Tries the developer tools one by one: the memory reports and their console, the frame rate
 * label, the file of test numbers, small components, the damage log and the download of sheets.
 * Tests of plain functions need no game, others drive a bare screen or a player with a server.
 * Time comes from the drive's clock where frames are counted, so the figures expected are exact.
 */
#include <gmock/gmock.h>

#include <limits>
#include <sstream>
#include <string>
#include <utility>

#include "battle/flow/GPEnterLogic.h"
#include "debug/memory/RamCpuManager.h"
#include "debug/memory/ResourseItemInfo.h"
#include "debug/testing/DebugDmg.h"
#include "debug/testing/DisplayFPS.h"
#include "debug/testing/GoogleSheetDownloader.h"
#include "debug/testing/TestBehaviours.h"
#include "debug/testing/TestController.h"
#include "engine/canvas/CanvasText.h"
#include "engine/drawing/Mesh.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Template.h"
#include "support/Adventurer.h"
#include "support/BattlePlayer.h"
#include "support/HttpServer.h"
#include "support/ScreenDrive.h"

namespace {

using engine::Scene;
using testing::HasSubstr;

TEST(MemoryReports, WriteSizesAndColours) {
  // Sizes are given in KB and turn to MB by 1024, so 1536 gives 1.50. The two classes write
  // differently: FormatMemory puts two spaces before the unit, memoryText puts one and leaves out
  // the zero before the point.
  EXPECT_EQ(RamCpuManager::FormatMemory(1536), "1.50  MB");
  EXPECT_EQ(RamCpuManager::FormatMemory(512), "512.00  KB");
  EXPECT_EQ(ResourseItemInfo::memoryText(1536), "1.50 MB");
  EXPECT_EQ(ResourseItemInfo::memoryText(0), ".00 KB");
  // The pairs stand at the edges of the bands. A limit belongs to the band above it: 255 is still
  // white, 256 has the next colour, and that one lasts up to 511.
  for (auto [size, color] : {std::pair{255.f, "#FFFFFF"},
                             {256.f, "#83fff5"},
                             {511.f, "#83fff5"},
                             {512.f, "#71ff74"},
                             {4095.f, "#ff5858"},
                             {4096.f, "#ff0000"}})
    EXPECT_STREQ(ResourseItemInfo::ColorOf(size), color);
  // The two values differ by 250'000'000, which is 25 percent of 1'000'000'000.
  EXPECT_FLOAT_EQ(RamCpuManager::CalculateCPUUsage(1'000'000'000, 1'250'000'000), 25);
}

TEST(MemoryReports, ListWhatCodeHasMadeUntilItIsFreed) {
  auto mesh = engine::Mesh::Cube();
  mesh->name = "Large";
  // At four bytes each, 100'000 indices take about 390 KB, which falls in the band from 256 to 511
  // and so gets #83fff5.
  mesh->triangles.resize(100'000);
  auto list = [] { return ResourseItemInfo::GetOrrinObjectInfo(engine::Loaded::Kind::Mesh); };
  EXPECT_THAT(list(), testing::ContainsRegex(
                          "^Total textures in use: [^\n]*\n<color=#83fff5>.39[0-9].00 KB.Large</color>"));
  // This lets go of the test's own reference. The mesh must vanish from the next list, so listing
  // may not keep it alive.
  mesh.reset();
  EXPECT_THAT(list(), testing::Not(HasSubstr("Large")));
}

TEST(DeveloperOverlays, TheFrameRateIsHiddenUntilItIsAskedFor) {
  TemporaryFolder folder;
  ScreenDrive drive;
  DisplayFPS::SetIsActive(false);
  EXPECT_FALSE(DisplayFPS::isDisplayFPS());
  DisplayFPS::Init();
  // The second call must change nothing: one component is expected once the display is switched
  // on.
  DisplayFPS::Init();
  drive.Frame();
  EXPECT_FALSE(Scene::FindComponent<DisplayFPS>());
  DisplayFPS::SetIsActive(true);
  ASSERT_EQ(Scene::FindComponents<DisplayFPS>().size(), 1u);
  const auto label = Scene::FindComponent<DisplayFPS>()->Object()->GetComponent<engine::Label>();
  drive.Frame();
  // After a single frame there is no rate yet, so the label shows zeros. Half a second of ordinary
  // frames then gives 60.0.
  EXPECT_EQ(label->Text(), "00.0");
  drive.Run(0.5);
  EXPECT_EQ(label->Text(), "60.0");
  for (int frame = 0; frame < 32; ++frame) {
    // Frame moves the clock by FrameSeconds itself, so adding the rest of 0.2 makes each frame
    // last 0.2 seconds, or 5 in a second. After 32 of them nothing of the earlier 60 is left in
    // the figure.
    drive.clock.seconds += 0.2 - Drive::FrameSeconds;
    drive.Frame();
  }
  EXPECT_EQ(label->Text(), "05.0");
}

TEST(DeveloperOverlays, TheRamConsoleLoadsListsAndUnloads) {
  TestServer server;
  Player player(server, {});
  // The console is copied out of its template and renamed, and the paths below start from the new
  // name.
  engine::Resources::Load<engine::Template>("RamConsole")
      ->Root()
      ->Find("RAM console")
      ->Copy()
      ->SetName("RAM");
  for (const char* button : {"View", "Text", "Log"}) player.Taps(button);
  EXPECT_TRUE(Scene::Find("RAM/142"));
  EXPECT_TRUE(player.Sees("[1.00 MB](512, 512, Color) UI/UI_5_2_0_1_RGB4", 0));
  // What home has loaded changes with the content, so the picture keeps to the console's own textures.
  const auto list = Scene::Find("RAM/Box/Text")->GetComponent<engine::CanvasText>();
  std::string own;
  std::istringstream lines(list->Text());
  // Reading by line drops the line ends, so each line that is kept gets its own back.
  for (std::string line; std::getline(lines, line);)
    if (line.find("UI_5_2_0") != std::string::npos) own += line + "\n";
  list->SetText(own);
  AllowError("a raw key");  // their names look like keys
  player.Waits(0.2);
  EXPECT_PICTURE("debug/ram", player.Picture());
  // Log works as a switch: the first tap above showed the list, this one hides it and the next
  // shows it again. The list must be made anew by then, for the unloaded texture may not be in it.
  for (const char* button : {"UnLoad", "Log"}) player.Taps(button);
  EXPECT_FALSE(player.Sees("Total textures in use", 0));
  player.Taps("Log");
  EXPECT_TRUE(player.Sees("Total textures in use", 0));
  EXPECT_FALSE(player.Sees("UI_5_2_0_1_RGB4", 0));
}

TEST(TestTools, NumbersPassThroughTheFile) {
  TemporaryFolder folder;
  Drive drive({.draws = false});
  // The file holds hp with 1 already when Send adds hp with 2, so ReceiveData finds the key twice.
  // The error has to be announced before that call.
  TestingMP::SaveText({"/hp3 9", "hp 1", "hp2 x,5\t6"}, TestingMP::path());
  TestingMP::Send("hp", 2);
  ExpectError("have duplicated key in GPConfig file");
  TestingMP::ReceiveData();
  int32_t value = 0;
  EXPECT_TRUE(TestingMP::GetVal("hp", 2, value) && value == 5);
  EXPECT_TRUE(TestingMP::GetVal("hp", 3, value) && value == 2);
  TestingMP::ReceiveData();  // reading has emptied it
  // A read replaces the earlier values and does not add to them, so after an empty file even hp is
  // unknown.
  EXPECT_FALSE(TestingMP::GetVal("hp", value));
}

TEST(TestTools, ComponentsActOnTheirObject) {
  Drive drive({.draws = false});
  const auto object = engine::SceneObject::Create("Trial");
  object->SetLocalPosition({1.259f, -1.259f, 0});
  const auto noted = object->AddComponent<DebugPosition>();
  // The position is cut after two decimals towards zero, not rounded: 1.259 gives 1.25 and -1.259
  // gives -1.25. No frame has run, so adding the component is enough.
  EXPECT_EQ(noted->position, engine::Vector3(1.25f, -1.25f, 0));
  EXPECT_EQ(noted->sortingOrder, std::numeric_limits<int32_t>::min());
  EXPECT_NE(object->AddComponent<TestSerialiseLumo>()->bb.val, 0);
  object->AddComponent<GP::TestingDisable>();
  // The call names no object. It reaches the one whose component was added just before.
  GP::TestingDisable::MySetActive();
  EXPECT_FALSE(object->Active());
}

TEST(TestTools, TheDamageOfABattleIsLogged) {
  TestServer server;
  Adventurer player(server, {.phone = {.draws = false}});
  player.Enters(1011);
  ASSERT_TRUE(player.WaitsForTurn());
  // Init takes the running battle by reference, so it has to wait until the player has a turn in
  // it.
  GP::DebugDmg::Init(*GP::GPEnterLogic::RunningBattle());
  BattlePlayer(player.GetDrive()).PlaysUntil([] { return GP::DebugDmg::dmgsData().size() > 1; });
  EXPECT_THAT(GP::DebugDmg::GetDebugString({4}), HasSubstr("</color>, enemyTakeDmg , oriHP<color=#00ffff>"));
  EXPECT_EQ(GP::DebugDmg::GetDebugString({}), "");
}

#ifndef NDEBUG
TEST(GoogleSheetDownloader, GivesATableOrFails) {
  HttpServer server;
  server.Get("/exec", [](const httplib::Request& request, httplib::Response& reply) {
    // The name of the sheet holds spaces and an ampersand. It matches only if the downloader
    // escapes them, since a bare ampersand would end the value after "A ".
    bool known = request.get_param_value("ssid") == "document" && request.get_param_value("pass").empty();
    std::string sheet = request.get_param_value("sheet");
    reply.set_content(known && sheet == "A & B" ? "id,1\nname,x" : "\"Incorrect Password.\"", "text/plain");
  });
  server.Start();
  engine::Setting::ReadArgument("--sheet-game=" + server.address + "/exec document");

  // Asks for a sheet and runs frames until one of the two callbacks has written an answer, so a
  // request that called neither would hang here. With throws set, the exception leaves before
  // anything is added, and "failed" can only come from the second callback.
  auto Fetch = [](GoogleSheetDownloader::GoogleSheet sheet, const char* name, bool throws = false) {
    std::string answer;
    GoogleSheetDownloader::GetInstance()->GetWorkSheetByName(
        sheet, name,
        [&](const CV::MCSVFile& table) {
          if (throws) throw std::runtime_error("the table is no good");
          // Rows and columns count from 0, so (1, 1) is the second cell of the second row, which
          // is x.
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
  // The argument above gave an address for the Game sheets only, so User has nowhere to ask.
  EXPECT_EQ(Fetch(Sheet::User, "A & B"), "failed");
}
#endif

}  // namespace
