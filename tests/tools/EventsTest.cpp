/*
 * Turns plays, the scripts of the game's events, into the event table and checks its rows, the
 * titles and the refusals. The fixture lays out the few tables that plays refer to by name. Read
 * sets the play under test before the events of Commands, so the lines in a message count from the
 * test's own text.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "TemporaryFolder.h"
#include "content_builder/Events.h"
#include "content_builder/SourceText.h"
#include "content_builder/Table.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The least that a game needs, with the ids from 90 on.
std::string Commands(int dateChoices = 5) {
  // Without these the table is refused: one event each for rest, cure and injury.
  std::string play = "event 90 a\n rest\n end\nevent 91 a\n cure\n end\nevent 92 a\n injury\n end\n";
  // The events from 93 on, for one partner up to `dateChoices`; the one for three partners is 92 +
  // 3 = 95.
  for (int partners = 1; partners <= dateChoices; ++partners) {
    play += "event " + std::to_string(92 + partners) + " a\n date-choice " + std::to_string(partners) +
            "\n choice\n";
    // A date choice needs as many endings as it has partners, so each answer leads to its own.
    for (int end = 1; end <= partners; ++end) play += "  answer: a\n   end " + std::to_string(end) + "\n";
  }
  return play;
}

struct Events : testing::Test {
  Events() {
    // Plays use these names, and the table gets the ids from the keys: ネコ is 1001, ねんざ is 6 and 体
    // is 301.
    folder.Write(
        "built/Localization.txt",
        "KEY,JA\nGMONSTER_1001,ネコ\nGROWTH_STATUS_6,ねんざ\nGROWTH_STATUS_DESC_6,a\nLEARN_301,体\n");
    folder.Write("built/StoryBG/STORY_BG_1.atlas", "0 STORY_BG_101\n");
    folder.Write("master/tutors.csv", "#name,id\na,1001\n");
    folder.Write("master/growthStories.csv", "id\n7\n");
    folder.Write("master/passiveSkills.csv", "id\n301\n");
    folder.Write("server/battle/challenges.csv", "id\n9111\n");
    folder.Write("tables/GrowthStatus.csv", "# id\n6\n");
    folder.Write("tables/LearningPassiveSkills.csv", "# id,skills\n301,301\n");
  }
  // The table, or the mistake.
  std::string Read(const std::string& play, const std::string& commands = Commands()) try {
    const content::Props props(root / "built");
    return content::EventTable(content::ReadPlay("a.play", play + "\n" + commands, props),
                               content::GrowthTables(root, props));
  } catch (const content::SourceError& error) {
    // A mistake ends the reading, so a test sees the first one.
    return error.what();
  }

  // Declared before `root`, which is taken from it.
  TemporaryFolder folder;
  std::filesystem::path root = folder.path;
};

TEST_F(Events, RulesAndResultsBecomeTheColumnsOfTheTable) {
  const std::string table = Read(R"(
event 1 a
  story 7 with ネコ offer fire alone once round 15 rate 30
  costs 12 restores 3 exp 5 hp 20 atk 6 speed -1
  if score 40 unless energy 30
  chance 50
    end skill 体 discount 体 2 exp 9
  end 3 status ねんざ battle 9111 2
event 2 a
  follow-up
  won
    end
  end 2 energy -20
event 3 a
  ending 2 unless ended 2 1
  end
event 4 a
  with ネコ date restores 50
  end)");
  // A rate of 30 becomes 1500, and an event without a rate gets 500. "unless energy 30" is written
  // as NOENERGY,29. The endings of event 2 leave the flags 2,1 and 2,2, and event 3 asks for the
  // first of them. "end 3" fills the third column of results and leaves the second empty.
  EXPECT_THAT(
      table,
      testing::StartsWith(
          R"(1,1,0,7,1001,0,0,1,0,0,15,4,1500,SCORE,40,NOENERGY,29,,,,,,,B,12,3,5,0,0,0,20,6,-1,"SK,2,301;DISC,2,301,2;EXP,1,9",,"STATUS,6;BATTLE,9111,2",
2,2,0,0,,0,0,0,1,0,0,1,0,,,,,,,,,,,None,0,0,0,0,0,0,0,0,0,"FLAG,2,1","EN,-20;FLAG,2,2",,
3,3,0,0,,0,0,0,3,0,0,1,500,NOFLAG,"2,1",,,,,,,,,None,0,0,0,0,0,0,0,0,0,,,,
4,4,0,0,1001,0,0,0,1,4,0,1,500,,,,,,,,,,,None,0,50,0,0,0,0,0,0,0,,,,
90,90,0,0,,2,0,0,1,)"));
  // The count of partners is a condition that the play doesn't write out; it follows from
  // "date-choice 3".
  EXPECT_THAT(table, HasSubstr("\n95,95,0,0,,4,0,0,1,0,0,1,500,GIRLCOUNT,3,"));
  for (const content::TableRow& row : content::ReadTable(table)) EXPECT_EQ(row.cells.size(), 37u);
}

// Once told, it is fifty times rarer, and no offer comes back soon.
TEST_F(Events, AVariedEventHasASecondRowForRunsThatKnowIt) {
  const std::string table = Read(
      "event 1 a\n offer fire rate 30 if energy 9 varied\n end\nevent 2 a\n rest varied\n end exp 3\n"
      "event 3 a\n offer fire steady\n end exp 3");
  // The second row has the id 50000 + 1, and its rate is 1500 / 50 = 30; for the rest it is 500 /
  // 50 = 10. It asks for the event to be known already. The offers also set a flag that they ask
  // to be absent, and the rest doesn't. The line break in front lets a row match just at the start
  // of a line.
  for (
      const char* row :
      {R"(1,1,0,0,,0,0,1,0,0,0,1,1500,ENERGY,9,,,,,,,,,B,0,0,0,0,0,0,0,0,0,"FLAG,0,1",)",
       R"(50001,1,0,0,,0,0,0,0,0,0,1,30,ENERGY,9,EVENT,1,ROUND,"18,45",NOFLAG,"0,1",,,B,0,0,0,0,0,0,0,0,0,"FLAG,0,1",)",
       "2,2,0,0,,2,0,1,1,0,0,1,500,,",
       R"(50002,2,0,0,,2,0,0,1,0,0,1,10,EVENT,2,,,,,,,,,None,0,0,0,0,0,0,0,0,0,"EXP,1,3",)",
       R"(3,3,0,0,,0,0,0,0,0,0,1,500,NOFLAG,"0,3",,,,,,,,,B,0,0,0,0,0,0,0,0,0,"EXP,1,3;FLAG,0,3",)"})
    EXPECT_THAT("\n" + table, HasSubstr(std::string("\n") + row));
}

TEST_F(Events, TitlesBecomeTexts) {
  // A story has no title here, and "event 13" is a spoken line and no event. The varied event 14
  // gets its title twice, since its second row has an id of its own.
  folder.Write("a.play",
               "story 1\n  end\nevent 12 はじめの 一歩\n  rest\n  *: event 13 a\n  end\n"
               "event 14 b\n  rest varied\n  end\n");
  EXPECT_EQ(content::EventTitles({root / "a.play"}),
            "GROWTH_EVENT_12,はじめの 一歩\nGROWTH_EVENT_14,b\nGROWTH_EVENT_50014,b\n");
}

TEST_F(Events, WhatWouldBreakARunIsRefusedWithItsLine) {
  const std::pair<const char*, const char*> cases[] = {
      {" costs 3\n end", "a.play:1: nothing says when this event plays"},
      {" rest cure\n end", "a.play:2: an event plays in one way only"},
      {" rest often\n end", "a.play:2: unknown rule often"},
      {" rest if rain\n end", "a.play:2: unknown condition if rain"},
      {" rest\n end luck 3", "a.play:3: unknown result luck"},
      {" offer ice\n end", "a.play:2: there is no training ice"},
      {" offer fire story 2\n end", "a.play:2: there is no story 2"},
      {" offer fire with イヌ\n end", "a.play:2: there is no tutor イヌ"},
      {" offer fire if seen 5\n end", "a.play:2: there is no event 5"},
      {" offer fire if ended 90 2\n end", "a.play:2: event 90 has no ending 2"},
      {" offer fire if chapter 3\n end", "a.play:2: there is no chapter 3"},
      {" rest\n end status かぜ", "a.play:3: there is no status かぜ"},
      {" rest\n end skill 302", "a.play:3: there is no learning item 302"},
      {" rest\n end rival ネコ 5", "a.play:3: there is no rival ネコ"},
      {" rest\n end scene STORY_BG_102", "a.play:3: there is no background STORY_BG_102"},
      {" rest\n end music BGM_9", "a.play:3: there is no sound BGM_9"},
      {" rest\n end battle 9 1", "a.play:3: there is no challenge 9"},
      {" rest\n end battle 9111 90", "a.play:3: event 90 is no follow-up"},
      {" follow-up\n end battle 9111 1", "a.play:1: a follow-up asks for no battle"},
      {" follow-up rate 5\n end", "a.play:1: a follow-up is never drawn"},
      {" rest\n won\n  end\n end 2", "a.play:1: ending 2 has no results"},
      {" rest\n won\n  end\n end 5 hp 1", "a.play:1: an event has four endings at most"},
      {" rest\n won\n  end hp 1\n end hp 2", "a.play:5: this ending has its results already"},
      {" rest\n end 2 hp 1", "a.play:1: automatic play needs an ending 1"},
      {" afterwards\n end", "a.play:1: this would play after every round"},
      {" offer fire alone\n end", "a.play:1: only an offer with a round"},
      {" follow-up varied\n end", "a.play:1: only offers, rests, cures and injuries are varied"},
      {" rest steady\n end", "a.play:1: only offers are steady"},
      {" offer fire varied once\n end", "a.play:1: an event is told once, steady or varied"},
      {" rest story 7\n end", "a.play:1: the event of a command belongs to no story"},
      {" date restores 9\n end", "a.play:1: a date is with one tutor"},
      {" date with ネコ\n end", "a.play:1: a date replaces the rest"},
      {" offer fire with ネコ\n end partner", "a.play:3: this partner needs a date"},
      {" date-choice 2\n end", "a.play:1: a date choice has one ending for each partner"},
      {" rest if partner if partner if partner if partner if partner if partner\n end", "five conditions"}};
  for (const auto& [lines, mistake] : cases)
    EXPECT_THAT(Read(std::string("event 1 a\n") + lines), HasSubstr(mistake)) << lines;

  // The ids from 50000 on are left to the second rows of varied events.
  EXPECT_THAT(Read("event 50000 a\n rest\n end"), HasSubstr("a.play:1: an event's id is below 50000"));
  EXPECT_THAT(Read("story 1\n end hp 3"), HasSubstr("a.play:2: only an event has results"));
  // Four choices end with event 96, so the one for five partners is missing.
  EXPECT_THAT(Read("", Commands(4)), HasSubstr("the game needs a \"date-choice 5\""));
  // A cure that is told once doesn't count, as the game would have none after it.
  EXPECT_THAT(Read("event 1 a\n cure once\n end", ""), HasSubstr("the game needs a \"cure\""));
}

TEST_F(Events, WhatTheOtherTablesNameMustBeThere) {
  // Reads the tables anew at each call, since the test changes them in between. These mistakes
  // come as a list, unlike those of a play.
  auto mistakes = [this] {
    const content::Props props(root / "built");
    return content::GrowthTables(root, props).Mistakes();
  };
  // The fixture's own tables are in order, so what follows comes from the two changes.
  EXPECT_THAT(mistakes(), testing::IsEmpty());
  // The only background is STORY_BG_101, and neither the texts of story 7 nor WORDS are in the
  // fixture, so this one row brings four mistakes.
  folder.Write("tables/GrowthStory.csv", "# id,background,subtitles\n7,STORY_BG_109,\"0.5,2,WORDS\"\n");
  folder.Write("tables/LearningPassiveSkills.csv", "# id,skills\n301,\"301,302\"\n");
  EXPECT_THAT(
      mistakes(),
      ElementsAre(HasSubstr("GrowthStory.csv:2: there is no text GROWTHSTORY_7_DIFFICULTY"),
                  HasSubstr("there is no picture or title of story 7"),
                  HasSubstr("there is no background STORY_BG_109"), HasSubstr("there is no text WORDS"),
                  HasSubstr("Skills.csv:2: there is no passive skill 302")));
}

}  // namespace
