// Skills as a player meets them: taps, shots and what is shown.

#include "Arena.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/player/PlayerSkills.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/skills/SkillData.h"
#include "engine/text/TextRenderer.h"
#include "foundation/objects/GPObjs.h"
#include "support/LongPlay.h"
#include "support/Player.h"

namespace {

using Game::SkillCategory;

// The upper `height` pixels of pictures, side by side in half their size.
engine::Image Sheet(const std::vector<engine::Image>& pictures, int columns, int height) {
  // All pictures must be as large as the first. The rows are rounded up: 8 pictures in 4 columns
  // make 2 rows, and a ninth would begin a third.
  int w = pictures[0].width / 2, h = height / 2,
      rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
  engine::Image sheet(w * columns, h * rows, engine::Color32(0, 0, 0, 255));
  for (int i = 0; const engine::Image& picture : pictures) {
    // Row 0 of an image is at the bottom, so the first pictures go to the highest row of the
    // sheet, and reading starts `height` below the top. Every second pixel is taken as it is,
    // without blending.
    for (int y = 0; y < h; ++y)
      for (int x = 0; x < w; ++x)
        sheet.At(i % columns * w + x, (rows - 1 - i / columns) * h + y) =
            picture.At(2 * x, picture.height - height + 2 * y);
    ++i;
  }
  return sheet;
}

// Shows the place of the enemy's first icon four times as large, where `Sheet` ends the picture.
engine::Image WithLargeIcon(engine::Image picture, int height) {
  constexpr int left = 160, top = 64, size = 56, zoom = 4;
  // Reading from a copy keeps pixels that were already enlarged from being read again, should the
  // two places overlap.
  const engine::Image original = picture;
  for (int y = 0; y < size * zoom; ++y)
    for (int x = 0; x < size * zoom; ++x)
      picture.At(picture.width - size * zoom + x, picture.height - height + y) =
          original.At(left + x / zoom, picture.height - top - size + y / zoom);
  return picture;
}

// Needs a running battle, which it leaves before starting one with other skills. This lets a test
// go through many skills with one SkillBattle.
void StartWith(SkillBattle& battle, const SkillBattle::Skills& skills) {
  auto data = std::make_shared<GP::GPData>();
  SkillBattle::InputWith(skills)(*data);
  battle.Leave();
  battle.Arena::Start(data);
}

// Where a label with that name is shown; none if it isn't.
std::optional<engine::Vector3> LabelOf(const std::string& name) {
  for (const auto& text : GPObjs::myT()->GetComponentsBelow<engine::TextRenderer>())
    if (text->GetText() == name) return text->Object()->Position();
  return std::nullopt;
}

TEST(SkillPlay, ATeamFightsABossWithItsSkills) {
  TestServer server;
  Player player(server, {.state = IGameState::State::Any});
  auto data = std::make_shared<GP::GPData>();
  Arena::Input(*data);
  for (auto [slot, skill] : {std::pair(0, 103), {1, 121}, {2, 107}})
    data->playerDatas[size_t(slot)].activeSkillInfo = {{ActiveSkillData(skill, 10), 0}};
  GP::GPEnemyData& boss = data->waveDatas[0].enemyData[0];
  boss.activeSkillInfo = {{BossSkillData(501, 1), 0}, {BossSkillData(610, 1), 1}};
  boss.passiveSkillInfo = {{PassiveSkillData(701, SkillCategory::BossPassiveSkill), 2}};
  boss.ConditionId = 4;  // its second skill in its second turn
  Arena arena(player.GetDrive());
  arena.Start(data);
  const std::string shield = " iconsE=shieldIconGrass+iconGrass3";

  arena.Do("use");
  // 10000 - 342 = 9658. The same shield brings a normal attack of 1000 down to 500.
  arena.Expect("hpE=9658 hit*=500" + shield);  // 3 × 228, halved

  GP::BubbleHandler& field = *Arena::gp().bubbleHandler;
  field.ShowMultipleBubble(3, GP::BubbleType::Norm, GP::BubbleSize::Small, 3);
  engine::Vector3 start = GP::PlayerEatBubbleHandler::GetInstance()->startPointPos();
  // Puts the three bubbles straight above the start point, 1.5, 2 and 2.5 higher, and holds them
  // still so that one upward shot eats them all.
  for (float height = 1; GP::Bubble * bubble : field.activeBubbles) {
    bubble->StopFloating();
    bubble->SetShouldMoving(false);
    bubble->SetPos({start.x, start.y + (height += 0.5f)}, 4, 1);
  }
  // The real shot is flown in short frames; the long ones come back once the next move can be
  // made.
  arena.hasLongFrames = false;
  BattlePlayer fighter(player.GetDrive());
  fighter.Shoots({0, 1});
  ASSERT_TRUE(fighter.WaitsForMove());
  arena.hasLongFrames = true;
  // What isn't named must be as in the input, so this also says that the shield is gone and
  // attacks are back at 1000. After the enemy's turn it stands again.
  Arena::ExpectSame(arena.Look(), Arena::Read("hpE=9306"),
                    {"bubbles"});  // 150 + 112 + 90 for an emptied field

  arena.Do("turnE");
  arena.Expect("hpE=9306 hit*=500" + shield);
  arena.Do("turnE");
  EXPECT_TRUE(Arena::player().statuses->HasBadStatus());
  arena.Do("use1 use2");
  // 715 is 1430 halved by the shield, so the skills raise the attack by 43%.
  Arena::ExpectSame(arena.Look(), Arena::Read("hit*=715 icons*=ATKUP3" + shield), {"hp"});
}

TEST(SkillPlay, ATapHeals) {
  SkillBattle battle({.active = {4, {30}}});
  battle.Do("hp2=100 use1");
  // Player 1 heals player 2 by 300, which is 30% of the 1000 HP. The others are full and so don't
  // show in the view.
  battle.Expect("hp2=400");
}

TEST(SkillPlay, TraitsShowTheirLabelsOverTheirOwners) {
  SkillBattle battle({.passives = {{44, {100, 10}}}, .enemyPassives = {{90001, {50}}}});
  battle.hasLongFrames = false;
  battle.Do("hit");
  battle.drive().Run(0.2);
  auto own = LabelOf("passive skill 44"), enemys = LabelOf("passive skill 90001");
  // Checked first, since the next line reads both positions.
  ASSERT_TRUE(own && enemys);
  EXPECT_GT(enemys->y, own->y + 1);

  // Gives the first labels time to vanish; otherwise they could be mistaken for new ones below.
  battle.drive().Run(2);
  battle.Do("hit");
  battle.drive().Run(0.2);
  EXPECT_FALSE(LabelOf("passive skill 44") || LabelOf("passive skill 90001")) << "once in a turn";
}

TEST(SkillPictures, TheAttacksOfEachElement) {
  SkillBattle battle({.draws = true});
  std::vector<engine::Image> pictures;
  // Players come first, so the sheet has their five elements in the upper row and the enemy's in
  // the lower.
  for (bool isPlayer : {true, false})
    for (int element = 1; element <= 5; ++element) {
      StartWith(
          battle,
          {.active = {6, {element, 1, 300}}, .enemyActive = {90002}, .change = [element](GP::GPData& data) {
             data.waveDatas[0].enemyData[0].element = element;
           }});
      // Listened for anew in each round: after StartWith has begun another battle, and before the
      // move that sets off the skill.
      bool hasBegun = false;
      auto& events = *battle.gp().eventSystem;
      events.playerUseActiveSkillEvent.Add([&](GP::Player*) { hasBegun = true; }, &battle);
      events.enemyUseActiveSkillEvent.Add([&](GP::Enemy*) { hasBegun = true; }, &battle);
      BattlePlayer fighter(battle.drive());
      if (isPlayer) {
        fighter.UsesSkill(0);
      } else {
        // Three players act before the enemy. Two passes leave the last of them to move, and the
        // shot then starts the enemy's turn. It is made by the fighter because the arena's steps
        // would wait until the skill is over.
        battle.Do("pass pass");
        fighter.Shoots({0, 1});
      }
      ASSERT_TRUE(battle.drive().WaitFor([&] { return hasBegun; }));
      // Half a second in short frames after the skill has begun, so that each picture catches its
      // effect at a like moment.
      battle.hasLongFrames = false;
      battle.drive().Run(0.5);
      pictures.push_back(battle.drive().Picture());
      battle.hasLongFrames = true;
    }
  EXPECT_PICTURE("battle/skills/attacks", Sheet(pictures, 5, 1136));
}

TEST(SkillPictures, EachKindOfShield) {
  SkillBattle battle({.draws = true});
  std::vector<engine::Image> pictures;
  const Effect shields[] = {{49, {2, 3, 50}}, {91050, {2, 50}}, {51, {2, 50}}, {87, {3, 50}},
                            {88, {12, 50}},   {59, {6, 50}},    {64, {4, 50}}, {74, {1, 1, 50}}};
  for (const Effect& shield : shields) {
    StartWith(battle, {.enemyPassives = {shield}});
    // This one is pictured after a whole turn of the enemy, the others from the first move.
    if (shield.id == 74) battle.Do("turnE");
    battle.drive().Run(2);
    // The height must be the one given to Sheet below, or the enlarged icon would be cut off or
    // misplaced.
    pictures.push_back(WithLargeIcon(battle.drive().Picture(), 640));
  }
  EXPECT_PICTURE("battle/skills/shields", Sheet(pictures, 4, 640));
}

TEST(SkillPictures, ATeamWithSeveralStatuses) {
  SkillBattle battle({.active = {22, {3, 10}},
                      .passives = {{73, {50}}},
                      .enemyActive = {27, {2, 10}},
                      .enemyPassives = {{63, {1, 50}}, {67, {1}}},
                      .draws = true});
  // The statuses come from several sides: the first player's skill, the enemy's skill in its turn,
  // the passives of both, and two bad ones set directly.
  battle.Do("use turnE ail2 ailE");
  battle.drive().Run(3);
  EXPECT_PICTURE("battle/skills/statuses", battle.drive().Picture());
}

// An error in what is left over, or a skill's routine that goes on, fails the test.
TEST(SkillLongPlay, ABattleCanBeLeftInAnyFrameOfASkill) {
  SkillBattle battle({});
  const Effect skills[][2] = {
      {{6, {1, 3, 10}}, {6, {1, 3, 10}}}, {{43, {2}}, {90002}}, {{25, {10, 2, 10}}, {30, {1, 3}}}};
  // With a step of 13 the first pair of skills is tried at 0, 13, 26 and 39, the second at 1, 14,
  // 27 and 40, so that the pairs cover different frames. With a step of 1 each pair gets all 48.
  int step = PlaySize(13, 1);
  for (int offset = 0; const auto& [active, enemyActive] : skills)
    for (int frames = offset++ % step; frames < 48; frames += step) {
      StartWith(battle, {active, {{63, {1, 50}}}, enemyActive, {{63, {1, 50}}, {49, {1, 1, 50}}}});
      battle.Do("pass pass");
      BattlePlayer fighter(battle.drive());
      // Doesn't keep the skill alive, so it can tell at the end whether anything else still does.
      engine::Ref<GP::Skill> skill = battle.player().activeSkills->Item(0);
      // Odd numbers try the player's skill and even ones the enemy's, whose turn follows this
      // third shot. Half the number is the count of frames: 26 and 27 both leave after 13, in
      // different skills.
      frames % 2 ? fighter.UsesSkill(0) : fighter.Shoots({0, 1});
      battle.drive().Frame(frames / 2);
      battle.Leave();
      // Routines that outlived the battle get these frames to run into what is no longer there.
      battle.drive().Frame(12);
      EXPECT_FALSE(skill);
    }
}

}  // namespace
