#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/resources/Resources.h"
#include "engine/text/Text.h"
#include "foundation/text/Locale.h"
#include "frontend2/parts/ScrollContent.h"
#include "growth/GrowthInfoController.h"
#include "growth/GrowthTutor.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "screens/menu/settings/PreferenceRows.h"
#include "server/logic/UserSettingLogic.h"
#include "story/GrowthLogView.h"
#include "story/Reader.h"
#include "story/StoryText.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"
#include "ui/ShortcutExtensions.h"

namespace {

using engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using Result = Game::Growth::EventResult;

const std::string TwoOnStage =
    ",SETBG,STORY_BG_101\nL,SETCHAR,4001\nR,SETCHAR,1009\nL,CHARIN,L\nR,CHARIN,R\n";
const std::string ThreeAnswers =
    ",OPTION,あ\n,GOTO,a\n,OPTION,い\n,GOTO,b\n,OPTION,う\n,GOTO,c\n,ENDOPTION,\n"
    ",LABEL,a\n,END,1\n,LABEL,b\n,END,2\n,LABEL,c\nS,MSG,みっつめ\n,END,3\n";

Ref<DramaController> Story() {
  return DramaController::GetInstance();
}

void Hurry(int32_t setting) {
  UserSettingLogic::GetInstance()->SetGrowthDramaFastSpeed(setting);
}

std::vector<std::string> Logged() {
  std::vector<std::string> log;
  for (const auto& entry : Story()->logList())
    log.push_back(entry.type == DramaController::LogType::dividingLine ? "-"
                  : entry.isVisible                                    ? entry.content
                                                                       : "(" + entry.content + ")");
  return log;
}

std::vector<int32_t> ShippedStories() {
  std::vector<int32_t> ids;
  for (const auto& file : std::filesystem::directory_iterator(engine::Resources::Folder() + "/Story"))
    if (std::string name = file.path().stem().string(); name.starts_with("Talk_"))
      ids.push_back(std::stoi(name.substr(5)));
  std::ranges::sort(ids);
  return ids;
}

TEST(StoryScript, ItsRowsAndLabelsAreReadOrRefusedWhole) {
  auto read = [](const std::string& rows) {
    return DramaScript(CV::MCSVFile::LoadStream("header\n" + rows));
  };
  const DramaScript script = read(",msg,やあ,more\nNULL,LABEL,here\n2,35,1\n");
  EXPECT_EQ(script.Row(1)->action, DramaAction::MSG);
  EXPECT_EQ(script.Row(1)->pos, DramaPosition::None);
  EXPECT_EQ(script.RowBefore("here"), 1);
  EXPECT_EQ(script.Row(3)->pos, DramaPosition::R);
  EXPECT_EQ(script.Row(4), nullptr);
  for (const char* rows : {"l,MSG,a\n", ",DANCE,\n", ",LABEL,a\n,LABEL,a\n"})
    EXPECT_THROW(read(rows), std::invalid_argument) << rows;
}

TEST(Story, TagsAndVariables) {
  TestServer server;
  Reader reader(server);
  Story()->SetVariable(7, 15);
  Story()->SetVariable(8, "#v7#");
  const std::pair<const char*, const char*> cases[] = {{"#hunter#と#HUNTER#", "リトとリト"},
                                                       {"#hunter4003# 4003", "リコ 4003"},
                                                       {"#v7#・#V7#・#v9#", "15・・"},
                                                       {"#v8#", "#v7#"},
                                                       {"##と#v7#と#hunter#", "##と#v7#とリト"},
                                                       {"#c1009#と#c99#と#", "モコモとと#"},
                                                       {"1#と#hunter#と#v7#", "1#とリトと15"},
                                                       {"#と#hunter4003#", "#とリコ"},
                                                       {"#v7##hunter#", "15リト"}};
  for (const auto& [text, filled] : cases) EXPECT_EQ(StoryText::ReplaceString(text), filled);

  EXPECT_FALSE(Story()->GetVariable(DramaController::MonsterId));
  Story()->SetVariable(DramaController::MonsterId, 4003);
  EXPECT_EQ(Story()->GetNumber(DramaController::MonsterId), 4001);  // the player's own
  EXPECT_EQ(Story()->GetBKFileName("STORY02"), "STORY_BG_101");
  Story()->SetVariable(DramaController::BGOutDoor, "STORY_BG_302");
  EXPECT_EQ(Story()->GetBKFileName("BG Outdoor"), "STORY_BG_302");
}

TEST(Story, ColourMarksInANameAreOnlyRead) {
  TestServer server;
  Reader reader(server);
  const std::string name = "[ff0000]リト[-]";
  Story()->SetVariable(7, name);
  const auto characters = [](const std::string& text) {
    return engine::TextLayout(StoryText::ApplyStringColor(text, {0, 0, 0, 1}), {}).CharacterCount();
  };
  EXPECT_EQ(characters(StoryText::ReplaceString("[00ff00]#v7#[-]だ")), 14);
}

TEST(Story, ALineIsTypedWaitsForItsTapAndIsLogged) {
  TestServer server;
  Reader reader(server);
  reader.Begins(TwoOnStage +
                "L,MSG,ながいながいはじめのせりふ\nL,MSG,ふたつめ\n,MSGADD,、つづき\nR,SETCHARNAME,？\nR,MSG,"
                "[000000]だれ[-]\n"
                ",END,3\n");
  ASSERT_TRUE(reader.GetDrive().WaitFor(
      [] { return Reader::Bubble() && Reader::Bubble()->contentL->ShownCharacters() == 3; }));
  reader.TapsOn();
  EXPECT_EQ(Reader::Bubble()->contentL->ShownCharacters(), -1);
  reader.Waits(5);
  EXPECT_THAT(Logged(), ElementsAre("リト", "ながいながいはじめのせりふ"));
  ASSERT_TRUE(reader.ReadsUpTo("ふたつめ、つづき"));
  ASSERT_TRUE(reader.ReadsToTheEnd());
  EXPECT_THAT(Logged(), ElementsAre("リト", "ながいながいはじめのせりふ", "(リト)", "ふたつめ",
                                    "ふたつめ、つづき", "-", "？", "[FFFFFF]だれ[-]"));
  for (int tap = 0; tap < 5; ++tap) reader.TapsOn();
  reader.Waits(2);
  EXPECT_THAT(reader.endings, ElementsAre(3));
}

TEST(Story, BranchesGuardOneRow) {
  TestServer server;
  Reader reader(server);
  const std::pair<const char*, int32_t> cases[] = {{"RAND,0", 1}, {"RAND,100", 2}, {"ISWIN,", 2}};
  for (const auto& [row, ending] : cases) {
    reader.Begins("," + std::string(row) + "\n,END,2\n,END,1\n");
    ASSERT_TRUE(reader.ReadsToTheEnd());
    EXPECT_THAT(reader.endings, ElementsAre(ending)) << row;
  }
  Story()->SetVariable(DramaController::IsWin, false);
  reader.Begins(",ISWIN,\n,END,2\n,END,1\n");
  ASSERT_TRUE(reader.ReadsToTheEnd());
  EXPECT_THAT(reader.endings, ElementsAre(1));
}

TEST(Story, AnEventShufflesItsAnswersUnlessItIsADate) {
  TestServer server;
  Reader reader(server);
  const std::string content = engine::Resources::Folder();
  engine::Storage::Write(engine::Storage::DataFolder() + "/tables/GrowthEvent.txt",
                         "1001,1001\n1002,1002,,,,4\n");
  engine::Resources::SetFolder(engine::Storage::DataFolder() + "/tables");
  Growth::GrowthInfoController::GetInstance()->Init();
  engine::Resources::SetFolder(content);
  AllowError("GROWTH_EVENT_100");
  for (auto [id, order] :
       {std::pair(1001, ElementsAre("い", "う", "あ")), {1002, ElementsAre("あ", "い", "う")}}) {
    engine::Storage::Write(CV::MCSVFile::CSVPath() + "Story/Talk_" + std::to_string(id) + ".csv",
                           "-\n" + ThreeAnswers);
    reader.Begins(id);
    ASSERT_TRUE(reader.WaitsForTurn());
    EXPECT_THAT(Reader::Answers(), order);
    reader.Taps("う");
    ASSERT_TRUE(reader.ReadsToTheEnd());
    EXPECT_THAT(reader.endings, ElementsAre(3));
  }
}

TEST(Story, WhatCannotBePlayedEndsAsTheFirstEnding) {
  TestServer server;
  Reader reader(server);
  const std::pair<const char*, const char*> cases[] = {
      {",DANCE,\n,END,2\n", "Story 900"},
      {"S,MSG,おわらない\n", "Drama end without tag [End]"},
      {",GOTO,nowhere\n,END,2\n", "There is no label nowhere"},
      {",OPTION,あ\n,END,2\n", "no ENDOPTION"},
      {"S,MSG,や\n,SFX,SE_NONE\n,END,2\n", "SE_NONE"},
      {",END,\n", "END needs a number"},
      {",CGIN,CG_99\n,END,2\n", "CG_99"},
      {",LABEL,a\n,GOTO,a\n", "goes round in a circle"}};
  for (const auto& [rows, error] : cases) {
    ExpectError(error);
    reader.Begins(rows);
    ASSERT_TRUE(reader.ReadsToTheEnd()) << rows;
    reader.Waits(2);
    EXPECT_THAT(reader.endings, ElementsAre(1)) << rows;
  }
  ExpectError("Story 901");
  reader.Begins(901);
  ASSERT_TRUE(reader.ReadsToTheEnd());
  EXPECT_THAT(reader.endings, ElementsAre(1));
}

TEST(Story, ASkipEndsItOnceAndNothingRunsOn) {
  TestServer server;
  Reader reader(server);
  reader.Begins(TwoOnStage + ",BGSHAKE,1\nL,CHARSHAKE,0\n,END,2\n");
  reader.Taps("スキップ");
  reader.Waits(10);
  EXPECT_THAT(reader.endings, IsEmpty());  // it waits for the answer
  reader.Taps("いいえ");
  ASSERT_TRUE(reader.GetDrive().WaitFor([&] { return !reader.endings.empty(); }));
  EXPECT_THAT(reader.endings, ElementsAre(2));

  reader.Begins(TwoOnStage + "L,MSG,よまれない\n,END,2\n");
  DramaView::Open()->FinishDrama();  // while they come in
  DramaView::Open()->FinishDrama();
  reader.Waits(5);
  EXPECT_THAT(reader.endings, ElementsAre(1));
  EXPECT_THAT(Logged(), IsEmpty());

  reader.Begins(TwoOnStage + ThreeAnswers);
  ASSERT_TRUE(reader.WaitsForTurn());
  reader.GetDrive().PressKey(engine::Key::Back);
  reader.Taps("OK");
  reader.Waits(5);
  EXPECT_THAT(reader.endings, ElementsAre(1));
  EXPECT_THAT(Reader::Answers(), IsEmpty());
}

TEST(Story, ThePictureThatOneEndsOnIsGoneInTheNextWhichItsCallerStarts) {
  TestServer server;
  Reader reader(server);
  Reader::Writes(",CGIN,CG_01\nS,CGMSG,えのうえ\n,END,1\n");
  Story()->StartScenario(Reader::Written, [&](int32_t, int32_t) {
    Reader::Writes(TwoOnStage + "L,MSG,つぎ\n,END,2\n");
    Story()->StartScenario(Reader::Written, reader.Caller());
  });
  ASSERT_TRUE(reader.Sees("えのうえ"));
  Story()->SetFastMode(true);
  EXPECT_FALSE(reader.Sees("早送り", 0)) << "it goes where its button goes";
  EXPECT_FALSE(CV::ViewController::GetInstance()->GetGHView()->Object()->Active());
  ASSERT_TRUE(reader.ReadsUpTo("[3B2F4A]つぎ"));
  EXPECT_FALSE(Reader::Part("FrontPanel/CG")->Active());
  EXPECT_TRUE(Reader::Part("HEADER")->Active());
  EXPECT_EQ(ColorLayer::GetColor().a, 0);
  reader.Taps("スキップ");
  reader.Taps("OK");
  reader.Waits(3);
  EXPECT_THAT(reader.endings, ElementsAre(1));
}

TEST(Story, ASavedOneGoesOnAfterItsChoiceAndAppliesItsOutcomeOnce) {
  TestServer server;
  Reader reader(server);
  std::vector<DramaController::Variables> saves;
  int outcomes = 0;
  auto start = [&] {
    reader.endings.clear();
    Story()->LogReset();
    Story()->StartDrama(
        Reader::Written, reader.Caller(),
        [&](int32_t, int32_t) {
          ++outcomes;
          return Growth::Gains{{Result::REC, "", "", true, "なおった"}};
        },
        [&] { saves.push_back(Story()->GetDramaProgress()); }, false);
    reader.Waits(1);
  };
  Reader::Writes(TwoOnStage + "R,CHARFACE,cry\nL,CHAROUT,L\nR,MSG,まえ\n" + ThreeAnswers);
  start();
  ASSERT_TRUE(reader.ReadsToTheEnd(2));
  ASSERT_EQ(saves.size(), 2u);

  Story()->RestoreProgress(saves[0]);
  start();
  EXPECT_FALSE(Reader::Part("Stage/char_0")->Active());
  EXPECT_TRUE(Reader::Part("Stage/char_2")->Active());
  ASSERT_TRUE(reader.ReadsToTheEnd());
  EXPECT_THAT(Logged(), ElementsAre("みっつめ", "なおった"));

  outcomes = 0;
  Story()->RestoreProgress(saves[1]);
  start();
  ASSERT_TRUE(reader.ReadsToTheEnd());
  EXPECT_THAT(Logged(), ElementsAre("なおった"));
  EXPECT_THAT(reader.endings, ElementsAre(3));
  EXPECT_EQ(outcomes, 0);
}

TEST(Story, TheFastestSpeedsPassTenThousandRowsAtOnceButNoChoice) {
  TestServer server;
  Reader reader(server);
  for (auto [setting, count] : {std::pair(3, 300), {4, 5000}}) {
    std::string rows = TwoOnStage + "L,MSG,はじめ\n";
    for (int i = 0; i < count; ++i) rows += "R,MSG,や\n,SFX,SE_1008\n";
    Hurry(setting);
    reader.Begins(rows + ThreeAnswers);
    ASSERT_TRUE(reader.ReadsUpTo("はじめ"));
    reader.GetDrive().Tap("HEADER/BTNR_FAST");
    reader.GetDrive().Frame();
    EXPECT_THAT(Reader::Answers(), ElementsAre("あ", "い", "う"));
    ASSERT_TRUE(reader.ReadsToTheEnd(1));
    EXPECT_THAT(reader.endings, ElementsAre(2));
  }
}

TEST(Story, TheFastestSpeedLeavesNoMaskOverAChoice) {
  TestServer server;
  Reader reader(server);
  Hurry(4);
  reader.Begins(",BLACKMASKOUT,1\nS,MSG,まっくら\n,BLACKMASKIN,1\n" + ThreeAnswers);
  ASSERT_TRUE(reader.ReadsUpTo("まっくら"));
  reader.GetDrive().Tap("HEADER/BTNR_FAST");
  reader.Waits(1);
  EXPECT_THAT(Reader::Answers(), ElementsAre("あ", "い", "う"));
  EXPECT_EQ(ColorLayer::GetColor().a, 0);
}

// What was passed over is missing from the stage.
TEST(Story, OneThatIsPassedOverStaysSoThoughItsReaderSlowsDownAtAChoice) {
  TestServer server;
  Reader reader(server);
  Hurry(4);
  reader.Begins(TwoOnStage + "L,MSG,はじめ\n,SETBG,STORY_BG_102\nR,SETCHAR,1010\n" + ThreeAnswers);
  ASSERT_TRUE(reader.ReadsUpTo("はじめ"));
  reader.GetDrive().Tap("HEADER/BTNR_FAST");
  reader.Waits(1);
  reader.GetDrive().Tap("BTNR_SETTING");
  reader.Waits(1);
  reader.Taps(Common::Locale::Get("UI_C06_03"));
  reader.Waits(1);
  engine::Scene::FindComponent<SettingPreferenceViewSpeed>()->SetValue(1, true);
  reader.GetDrive().PressKey(engine::Key::Back);
  reader.Waits(2);
  reader.Taps("う");
  reader.GetDrive().WaitFor([&] { return !reader.endings.empty(); });
  EXPECT_THAT(reader.endings, ElementsAre(3));
  EXPECT_THAT(Logged(), ElementsAre("リト", "はじめ")) << "nothing more is told";

  reader.Begins(TwoOnStage + "L,MSG,つぎ\n,END,1\n");
  EXPECT_FALSE(Story()->isSkipMode()) << "the next one has the new speed";
}

TEST(Story, AQuestionAskedWhileTheScreenGoesBlackComesToLight) {
  TestServer server;
  Reader reader(server);
  reader.Begins(",BGFADEOUT,\n,SETBG,STORY_BG_101\n,BGFADEIN,\nS,MSG,あさ\n,END,2\n");
  reader.GetDrive().PressKey(engine::Key::Back);
  reader.Waits(3);
  EXPECT_EQ(ColorLayer::GetColor().a, 0);
  EXPECT_THAT(Logged(), IsEmpty());
  reader.Taps("いいえ");
  EXPECT_TRUE(reader.ReadsUpTo("あさ"));
}

TEST(Story, ItWaitsBehindTheSettingsAndGoesOnAfterThem) {
  TestServer server;
  Reader reader(server);
  std::string rows = TwoOnStage;
  for (int i = 0; i < 12; ++i) rows += "L,MSG,や\nL,EMOJI,heart\nR,CHAROUT,R\nR,CHARIN,R\n";
  for (bool isFast : {false, true}) {
    reader.Begins(rows + ",END,2\n");
    Story()->SetFastMode(isFast);
    reader.GetDrive().Tap("BTNR_SETTING");
    reader.Waits(1);
    reader.Taps(Common::Locale::Get("UI_C06_03"));
    reader.Waits(20);
    EXPECT_THAT(reader.endings, IsEmpty());
    engine::Scene::FindComponent<SettingPreferenceViewSpeed>()->SetValue(isFast ? 3 : 1, true);
    reader.GetDrive().PressKey(engine::Key::Back);
    reader.Waits(2);
    EXPECT_EQ(Story()->isSkipMode(), isFast) << "the new speed counts at once";
    EXPECT_EQ(CV::ViewController::GetInstance()->topView(), DramaView::Open()) << "the menu has closed";
    if (isFast)
      ASSERT_TRUE(reader.GetDrive().WaitFor([&] { return !reader.endings.empty(); }, 60));
    else
      ASSERT_TRUE(reader.ReadsToTheEnd());
    EXPECT_THAT(reader.endings, ElementsAre(2));
  }
}

TEST(Story, ItsLogScrollsAndHoldsTheRunWhileGainsAreTold) {
  TestServer server;
  Reader reader(server);
  std::string rows = TwoOnStage;
  for (int i = 0; i < 20; ++i) rows += "L,MSG,ながいはなしがつづくよ\n";
  Reader::Writes(rows + "L,MSG,おしまい\n,END,1\n");
  const Growth::Gains gains = {{Result::STATUS, "7", "", false, "けがをした"}};
  Story()->StartDrama(
      Reader::Written, reader.Caller(), [&](int32_t, int32_t) { return gains; }, {}, false);
  ASSERT_TRUE(reader.Sees("ながい"));
  ASSERT_TRUE(reader.ReadsUpTo("おしまい"));
  reader.TapsOn();
  ASSERT_TRUE(reader.Sees("けがをした"));
  reader.GetDrive().Tap("BTN_LOG");
  DramaView::Open()->OnClickButton(engine::Scene::Find("BTN_LOG"));  // by another finger
  reader.Waits(5);
  EXPECT_THAT(reader.endings, IsEmpty());
  EXPECT_EQ(engine::Scene::FindComponents<ScrollContent>().size(), 1u);

  const auto list = engine::Scene::FindComponents<ScrollContent>().at(0);
  EXPECT_EQ(list->Object()->GetComponent<engine::CanvasScroll>()->Position().y, 0) << "the newest line";
  const float before = list->ParentTransForm()->LocalPosition().y;
  reader.GetDrive().Drag({320, 500}, {320, 300}, 0.4);
  EXPECT_LT(list->ParentTransForm()->LocalPosition().y, before - 100);
  reader.GetDrive().PressKey(engine::Key::Back);
  ASSERT_TRUE(reader.GetDrive().WaitFor([&] { return !reader.endings.empty(); }));
  EXPECT_THAT(reader.endings, ElementsAre(1));

  reader.Begins("S,MSG,もういちど\n");
  ASSERT_TRUE(reader.ReadsUpTo("もういちど"));
  reader.GetDrive().Tap("BTN_LOG");
  reader.Waits(1);
  CV::ViewController::GetInstance()->SwitchView("EmptyView");
  reader.Waits(1);
  EXPECT_TRUE(engine::Scene::FindComponents<ScrollContent>().empty()) << "it stays over the next screen";
}

TEST(Story, ATutorOfARunHasItsBoundsAndBonuses) {
  using Type = GrowthTutor::BonusType;
  using Training = GrowthTutor::TrainingType;
  TestServer server;
  Reader reader(server);
  GrowthTutor tutor(1001, 0);
  tutor.tutorExtraLevelBonusList = {{Type::ExtraExpA, "100"},
                                    {Type::TrainingExtraBonus, "25"},
                                    {Type::ScoreExtraHpBonus, "3"},
                                    {Type::AppearAtBestTrainingExtraHp, "2"}};
  EXPECT_EQ(tutor.ExpGain(0, Training::B), 125);
  EXPECT_EQ(GrowthTutor::Editable::UpdateScore(tutor, 69), 69);
  EXPECT_EQ(tutor.HpGain(Training::B), 0);
  EXPECT_EQ(GrowthTutor::Editable::UpdateScore(tutor, 40), 31);
  EXPECT_EQ(tutor.HpGain(Training::A), 5);  // that of water
  EXPECT_EQ(GrowthTutor::Editable::UpdateScore(tutor, -105), -100);
}

// --- The shipped stories ---

TEST(ShippedStories, EveryTextFitsAndEveryCommandIsUsed) {
  TestServer server;
  Reader reader(server);
  reader.Begins(TwoOnStage + "L,MSG,や\n" + ThreeAnswers);
  ASSERT_TRUE(reader.ReadsUpTo("や"));
  const Ref<engine::Label> bubble = Reader::Bubble()->contentL;
  const auto caption = Reader::Part("FrontPanel/StoryLabel")->GetComponent<engine::Label>();
  reader.TapsOn();
  ASSERT_TRUE(reader.WaitsForTurn());
  const auto answer = Reader::Part("dramaOption")->GetComponentBelow<DramaOptionItem>()->contentL;

  std::set<DramaAction> used;
  for (int32_t id : ShippedStories()) {
    const DramaScript script(*DramaController::LoadDrama(id));
    Ref<engine::Label> label;
    for (int32_t number = 1; const DramaItem* row = script.Row(number); ++number) {
      using enum DramaAction;
      used.insert(row->action);
      if (row->action == MSG || row->action == MSGEX || row->action == MSGS)
        label = bubble;
      else if (row->action == CGMSG)
        label = caption;
      else if (row->action == OPTION)
        label = answer;
      else if (row->action != MSGADD)
        continue;
      const std::string before = row->action == MSGADD  ? label->Text()
                                 : row->action == CGMSG ? "なまえ\n"
                                                        : "";
      std::string text = row->content;
      Common::Locale::ReplaceAll(&text, "#hunter#", "ながいながいなまえだ");
      label->SetText(before + StoryText::ReplaceString(text));
      EXPECT_FALSE(label->Layout().Cut()) << id << ": " << row->content;
      EXPECT_GE(label->Layout().CharacterSize(), 20) << id << ": " << row->content;
    }
  }
  EXPECT_EQ(used.size(), 36u);
}

TEST(ShippedStoriesLongPlay, EachEndsOnceOnEveryWayAtEverySpeed) {
  TestServer server;
  Reader reader(server);
  const std::vector<int32_t> ids = ShippedStories();
  constexpr int32_t FirstOfAStage = 100000;
  const auto stride = static_cast<size_t>(PlaySize(140, 1));
  for (int32_t setting = 0; setting <= 4; ++setting)
    for (auto index = static_cast<size_t>(setting) * 7 % stride; index < ids.size(); index += stride)
      for (size_t answer = 0; answer < static_cast<size_t>(PlaySize(1, 3)); ++answer) {
        if (setting > 0) Hurry(setting);
        reader.Begins(ids[index]);
        Story()->SetFastMode(setting > 0);
        ASSERT_TRUE(reader.ReadsToTheEnd(answer)) << ids[index];
        reader.Waits(0.5);
        const int32_t lastEnding = ids[index] < FirstOfAStage ? 5 : 1;  // only growth events have several
        EXPECT_THAT(reader.endings, ElementsAre(testing::Le(lastEnding))) << ids[index];
      }
}

TEST(StoryLongPlay, ManyInARowLeaveNothingBehind) {
  TestServer server;
  Reader reader(server);
  Hurry(2);
  auto read = [&] {
    reader.Begins(112110);
    Story()->SetFastMode(true);
    ASSERT_TRUE(reader.ReadsToTheEnd());
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    reader.Waits(3);
  };
  read();
  Leftovers leftovers;
  for (int story = 0; story < PlaySize(1, 200); ++story) read();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(StoryLongPlay, ARestlessReaderIsToldOnceOfEach) {
  TestServer server;
  Reader reader(server);
  const std::vector<int32_t> ids = ShippedStories();
  size_t begun = 0;
  auto begin = [&] {
    Hurry(static_cast<int32_t>(begun % 4) + 1);
    EXPECT_EQ(reader.endings.size(), begun);
    Story()->StartScenario(ids[begun++ * 13 % ids.size()], reader.Caller());
  };
  auto isOver = [&] {
    return reader.endings.size() == begun &&
           CV::ViewController::GetInstance()->topView() == DramaView::Open();
  };
  RestlessPlayer restless(reader.GetDrive(), {.enter = begin, .isHome = isOver, .stepsOfVisit = 30});
  EXPECT_TRUE(restless.Plays(PlaySize(90, 3000)));
}

// --- What it looks like ---

TEST(StoryPictures, BubblesChoicesMasksAndLogs) {
  TestServer server;
  Reader reader(server, {});
  reader.Begins(
      TwoOnStage +
      "L,CHARFACE,happy\nL,MSG,いっしょにさがそう。ほら、あそこに泡があつまってる！\nL,EMOJI,question\n"
      "R,CHARFACE,shock\nR,SETCHARNAME,ながいながいなまえだ\nR,MSGEX,たいへんなの！\nR,EMOJI,shock\n"
      "M,SETCHAR,5032\nM,CHARIN,U\nM,CHARFACE,angry\nM,MSG,火力だ！\nM,EMOJI,fire\n"
      ",BLACKMASKOUT,0.6\nS,MSG,くらくなった。\n,BLACKMASKIN,0.6\n,WHITEMASKOUT,0.6\nS,MSG,まぶしくなった。\n"
      ",WHITEMASKIN,0.6\n,CGIN,CG_04a\nL,CGMSG,ひとりで書く本じゃなかったんだよ。\n,CGOUT,\nL,MSG,"
      "どれにする？\n" +
      ThreeAnswers);
  const std::pair<const char*, const char*> moments[] = {{"いっしょに", "left"},     {"たいへん", "burst"},
                                                         {"火力", "three"},          {"くらく", "black_mask"},
                                                         {"まぶしく", "white_mask"}, {"ひとりで", "picture"}};
  for (const auto& [text, name] : moments) {
    ASSERT_TRUE(reader.ReadsUpTo(text));
    reader.Waits(0.8);
    EXPECT_PICTURE(std::string("story/") + name, reader.Picture());
  }
  ASSERT_TRUE(reader.ReadsUpTo("どれに"));
  Story()->SetFastMode(true);
  reader.Waits(1);
  EXPECT_PICTURE("story/choice", reader.Picture());
  Story()->SetFastMode(false);
  reader.GetDrive().Tap("BTN_LOG");
  reader.Waits(1);
  EXPECT_PICTURE("story/log", reader.Picture());
  reader.Taps("とじる");
  reader.Waits(1);

  auto log = CV::ViewController::GetInstance()->CreateView("GrowthLogView").As<GrowthLogView>();
  log->RefreshListWithData(Story()->logList());
  CV::ViewController::GetInstance()->PushView(log);
  reader.Waits(1);
  EXPECT_PICTURE("story/log_of_a_run", reader.Picture());
  reader.Taps("とじる");
  reader.Waits(1);
  ASSERT_TRUE(reader.ReadsToTheEnd());
}

TEST(StoryPictures, GainsBelowTheHeaderOfARun) {
  TestServer server;
  Reader reader(server, {});
  const Growth::Gains gains = {{Result::AB, "2", "12", true, "[2E87DA]こうげきが12上がった[-]"},
                               {Result::EXP, "1", "-305", false, "[FF0000]けいけんが305下がった[-]"},
                               {Result::SCORE, "1009", "0", true, "モコモとの仲はかわらない"},
                               {Result::EN, "", "5", true, ""},
                               {Result::GIRL, "1009", "1", true, "モコモとなかよしになった"},
                               {Result::STATUS, "7", "", false, "けがをした"},
                               {Result::SK, "", "ひかりのつばさ", true, "わざをひらめいた"},
                               {Result::DISC, "", "はやおき", false, "コツをつかんだ"}};
  Reader::Writes(TwoOnStage + "L,MSG,おしまい\n,END,1\n");
  Story()->LogReset();
  Story()->StartDrama(
      Reader::Written, reader.Caller(), [&](int32_t, int32_t) { return gains; }, {}, false);
  ASSERT_TRUE(reader.Sees("おしまい"));
  ASSERT_TRUE(reader.WaitsForTurn());
  auto header = CV::ViewController::GetInstance()->GetGHView().As<GrowthHeaderView>();
  header->SetRound(2, 12, 15);
  const auto bar = header->Object()->Find("HEADER/STRENGTH/IMG_BAR")->GetComponent<engine::SpriteWidget>();
  for (auto [energy, suffix] : {std::pair(29, "_2"), {50, ""}, {30, "_1"}}) {
    header->SetStrengthBar(energy, 100, false);
    EXPECT_EQ(bar->SpriteName(), std::string("HEADER_STRENGTH_IMG_BAR") + suffix);
  }
  reader.TapsOn();
  for (const char* text : {"305", "なかよしに", "ひらめいた", "コツを"}) {
    ASSERT_TRUE(reader.Sees(text));
    reader.Waits(0.11);
    EXPECT_PICTURE("story/gains_" + std::to_string(Story()->logList().size() - 2), reader.Picture());
  }
  ASSERT_TRUE(reader.ReadsToTheEnd());
}

TEST(StoryPictures, AllEmotionsBackgroundsAndPictures) {
  TestServer server;
  Reader reader(server, {});
  reader.Begins("S,MSG,や\n,END,1\n");
  ASSERT_TRUE(reader.WaitsForTurn());
  const Ref<engine::SceneObject> sheet = engine::SceneObject::Create("Sheet", DramaView::Open()->Object());
  sheet->SetLayer(DramaView::Open()->Object()->Layer());
  sheet->AddComponent<engine::Panel>()->SetDepth(900);
  auto place = [](int index, int columns, float width, float height, float top) {
    const int row = index / columns;
    return engine::Vector3{(static_cast<float>(index % columns) + 0.5f) * width - 320,
                           top - (static_cast<float>(row) + 0.5f) * height, 0};
  };
  int count = 0;
  auto add = [&](const std::string& atlas, const std::string& name) {
    auto sprite = CV::ShortcutExtensions::CreateSprite(
        sheet, CV::ResourceManager::GetInstance()->Load<engine::Atlas>(atlas), name,
        place(count++, 5, 128, 227, 568));
    sprite->SetSize(128, 227);
  };
  for (int number : {101, 102, 103, 201, 202, 203, 301, 302, 303, 401, 402, 403})
    add("StoryBG/STORY_BG_" + std::to_string(number / 100), "STORY_BG_" + std::to_string(number));
  for (std::string name : {"CG_01", "CG_02a", "CG_02b", "CG_03", "CG_04a", "CG_04b"})
    add("StoryCG/" + name.substr(0, 5), name);
  count = 0;
  for (const char* name :
       {"EXCLAMATION", "QUESTION", "MUNOTE", "HEART", "ADORE", "SHY", "ANGRY", "EMBARRASS", "SPEECHLESS",
        "FRETFUL", "SIGH", "SHOCK", "EVIL", "SWEAT", "SWEAT3", "FIRE", "ATTENTION", "NERVOUS"}) {
    Ref<EmotionIcon> icon = EmotionIcon::GetIcon(sheet);
    icon->Object()->SetLocalScale({0.34f, 0.34f, 1});
    icon->Object()->SetLocalPosition(place(count++, 9, 71, 100, -350));
    icon->Play(name, DramaPosition::R, 1, {}, false);
  }
  reader.Waits(1);
  EXPECT_PICTURE("story/props", reader.Picture());
}

}  // namespace
