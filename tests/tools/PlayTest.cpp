/*
 * Checks how a story written as a play turns into table rows, and which plays are refused. The
 * fixture fills a temporary folder with just enough built content for names to be looked up. Read
 * hands back either the first story's table or the text of the mistake as one string, so a good
 * play and a bad one are tested by the same kind of comparison. The last test goes through
 * AddStories instead and looks at the errors that the builder has gathered.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "content_builder/Play.h"
#include "content_builder/SourceText.h"
#include "content_builder/Stories.h"

namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;

// ネコ has one face, イヌ none.
struct Plays : testing::Test {
  Plays() {
    // トリ has a name here but gets no file under MonsterStandPsd, which is why entering him is
    // refused as "there is no character".
    Write("built/Localization.txt", "KEY,JA\nGMONSTER_1001,ネコ\nGMONSTER_1002,イヌ\nGMONSTER_1003,トリ\n");
    Write("built/MonsterStandPsd/1001.txt", "1001_F1,0\n");
    Write("built/MonsterStandPsd/1002.txt", "1002_N,0\n");
    Write("built/Emotion/Emotions.atlas", "0 HEART\n");
    Write("built/StoryBG/STORY_BG_1.atlas", "0 STORY_BG_101\n");
    // There is no CG_01b beside it, and "picture CG_01a" is refused for that.
    Write("built/StoryCG/CG_01.atlas", "0 CG_01a\n");
    Write("built/SE/SE_1008.sound", "");
  }
  fs::path Write(const std::string& path, const std::string& text) {
    folder.Write(path, text);
    return root / path;
  }
  // Its rows, or its mistake.
  std::string Read(const std::string& lines) try {
    return content::ReadPlay("a.play", "story 1\n" + lines, content::Props(root / "built")).at(0).table;
  } catch (const content::SourceError& error) {
    return error.what();
  }

  // It has to stay above root, which is initialised from its path.
  TemporaryFolder folder;
  fs::path root = folder.path;
};

TEST_F(Plays, LinesAndChoicesBecomeRows) {
  // Both entries put their SETCHAR rows before the first CHARIN. The text with a comma and quotes
  // becomes one quoted field with its quotes doubled. ネコ was happy, so his next line without a
  // face sets IDLE first. Label _1 is where the answers meet again: the first branch jumps there,
  // the second closes with END,2 and needs no jump.
  EXPECT_EQ(Read(R"(
  scene STORY_BG_101
  enter ネコ left
  enter イヌ right from above
  ネコ happy ! HEART: #hunter#, "やあ"
  choice
    answer: はい
      ネコ: うん
    answer: いいえ
      end 2
  *: おわり
  end
)"),
            R"(position,command,content
,SETBG,STORY_BG_101
L,SETCHAR,1001
R,SETCHAR,1002
L,CHARIN,L
R,CHARIN,U
L,CHARFACE,HAPPY
L,MSGEX,"#hunter#, ""やあ"""
L,EMOJI,HEART
,OPTION,はい
,GOTO,_2
,OPTION,いいえ
,GOTO,_3
,ENDOPTION,
,LABEL,_2
L,CHARFACE,IDLE
L,MSG,うん
,GOTO,_1
,LABEL,_3
,END,2
,LABEL,_1
S,MSG,おわり
,END,1
)");
}

// Right behind a line the game would begin it too early, and the sound of talking would cut it off.
TEST_F(Plays, ASoundOrAnEmotionOfItsOwnWaitsForTheLineBeforeIt) {
  // The label rows are the wait: _1 parts the sound from the line before it, _2 the shown emotion.
  // The HEART that belongs to a spoken line follows its MSG without a label.
  EXPECT_THAT(
      Read("  enter ネコ left\n  ネコ HEART: や\n  sound SE_1008\n  *: ぽん\n  show ネコ HEART\n  end"),
      HasSubstr("L,MSG,や\nL,EMOJI,HEART\n,LABEL,_1\n,SFX,SE_1008\nS,MSG,ぽん\n,LABEL,_2\nL,EMOJI,HEART\n"));
}

TEST_F(Plays, AnyNumberOfWaysCanBeEquallyLikely) {
  // Each RAND is rolled only if the ones before it failed: 33 of 100 take the first way, 50
  // percent of the other 67 the second, and the last 33.5 fall through to a GOTO without a roll.
  EXPECT_EQ(Read("  either\n    *: a\n  or\n    end 2\n  or\n    *: c\n  end"),
            R"(position,command,content
,RAND,33
,GOTO,_2
,RAND,50
,GOTO,_3
,GOTO,_4
,LABEL,_2
S,MSG,a
,GOTO,_1
,LABEL,_3
,END,2
,LABEL,_4
S,MSG,c
,GOTO,_1
,LABEL,_1
,END,1
)");
}

TEST_F(Plays, WhatWouldNotPlayIsRefusedWithItsLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"  dance", "a.play:2: unknown command dance"},
      {"  enter ネコ up", "a.play:2: unknown word up"},
      {"  enter トリ left", "a.play:2: there is no character トリ"},
      {"  enter イヌ left happy", "a.play:2: this character has no face happy"},
      {"  enter ネコ left\n  ネコ JOY: や", "a.play:3: unknown face or emotion JOY"},
      {"  enter ネコ left\n  ネコ hapy HEART: や", "a.play:3: unknown face or emotion hapy"},
      {"  enter ネコ left\n  enter イヌ left", "a.play:3: somebody stands there"},
      {"  enter ネコ left\n  leave ネコ\n  ネコ: や", "a.play:4: ネコ isn't on the stage"},
      {"  sound SE_9", "a.play:2: there is no sound"},
      {"  music BGM_9", "a.play:2: there is no sound"},
      {"  scene STORY_BG_102", "a.play:2: there is no background"},
      {"  picture CG_01a", "a.play:2: there is no picture CG_01b"},
      {"  goto there", "a.play:2: there is no label there"},
      {"  *: や", "a.play:2: the story can run out"},
      {"  chance 50\n    end", "can run out"},
      {"  either\n    *: a\n  end", "expected \"or\""},
      {"  label up\n  sound SE_1008\n  chance 50\n    goto up\n  end", "goes round without waiting"},
      {"  label up\n  *: や\n  goto up", "a.play:4: no way leads from here to an end"},
      {"  won\n    enter ネコ left\n  end", "a.play:2: this way leaves others on the stage"},
      {"  label up\n  enter ネコ left\n  choice\n    answer: a\n      goto up\n    answer: b\n      end",
       "a.play:6: others are on the stage"}};
  // Only a part of the message is compared, so some cases leave out the line number.
  for (const auto& [lines, mistake] : cases) EXPECT_THAT(Read(lines), HasSubstr(mistake)) << lines;
}

TEST_F(Plays, NoIdStandsTwiceAndNoneThatIsNamedIsMissing) {
  auto errorsOf = [this](const std::string& play) {
    // A fresh builder for each play keeps the errors of one from being counted for the next.
    content::Builder builder(root / "built", "");
    std::vector<content::Step> steps;
    content::AddStories({Write("a.play", play)}, root, &builder, &steps);
    return builder.Errors();
  };
  Write("master/mainlineFloors.csv", "id,scenario\n1,0\n2,\"7,8\"\n");
  EXPECT_THAT(errorsOf("story 7\n  end\nstory 8\n  end"), testing::IsEmpty());
  EXPECT_THAT(errorsOf("story 7\n  end"),
              ElementsAre(HasSubstr("mainlineFloors.csv:3: there is no story 8")));
  // Story 8 is missing here too, yet only the repeated id is reported.
  EXPECT_THAT(errorsOf("story 7\n  end\nstory 7\n  end"),
              ElementsAre(HasSubstr("a.play:3: there is a story 7")));
}

}  // namespace
