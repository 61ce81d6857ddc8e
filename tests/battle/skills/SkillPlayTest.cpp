// Skills as a player meets them: taps, shots and what is shown.

#include "Arena.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/game/MasterData.h"
#include "data/skills/SkillData.h"
#include "engine/text/WorldText.h"
#include "support/LongPlay.h"
#include "support/Player.h"

namespace {

using Game::SkillCategory;

// So many pictures side by side, in half their size.
engine::Image Sheet(const std::vector<engine::Image>& pictures, int columns);

TEST(SkillPlay, ATeamFightsABossWithItsSkills) {
  TestServer server;
  Player player(server, {.state = IGameState::State::Any});
  auto data = std::make_shared<GP::GPData>();
  Arena::Input(*data);
  for (auto [slot, skill] : {std::pair(0, 103), {1, 121}, {2, 107}}) data->playerDatas[size_t(slot)].activeSkillInfo = {{ActiveSkillData(skill, 10), 0}};
  GP::GPEnemyData& boss = data->waveDatas[0].enemyData[0];
  boss.activeSkillInfo = {{BossSkillData(501, 1), 0}, {BossSkillData(610, 1), 1}};
  boss.passiveSkillInfo = {{PassiveSkillData(701, SkillCategory::BossPassiveSkill), 2}};
  boss.ConditionId = 4;  // its second skill in its second turn
  Arena arena(player.GetDrive());
  arena.Start(data);
  const std::string shield = " iconsE=shieldIconGrass+iconGrass3";

  arena.Do("use");
  arena.Expect("hpE=9658 hit*=500" + shield);  // 3 × 228, halved

  GP::BubbleHandler& field = *Arena::gp().bubbleHandler;
  field.ShowMultipleBubble(3, GP::BubbleType::Norm, GP::BubbleSize::Small, 3);
  engine::Vector3 start = GP::PlayerEatBubbleHandler::GetInstance()->startPointPos();
  for (float height = 1; GP::Bubble * bubble : field.activeBubbles) {
    bubble->StopFloating();
    bubble->SetShouldMoving(false);
    bubble->SetPos({start.x, start.y + (height += 0.5f)}, 4, 1);
  }
  arena.hasLongFrames = false;
  BattlePlayer fighter(player.GetDrive());
  fighter.Shoots({0, 1});
  ASSERT_TRUE(fighter.WaitsForMove());
  arena.hasLongFrames = true;
  Arena::ExpectSame(arena.Look(), Arena::Read("hpE=9423"), {"bubbles"});  // 100 + 75 + 60, and the shield is gone

  arena.Do("turnE");
  arena.Expect("hpE=9423 hit*=500" + shield);
  arena.Do("turnE");
  EXPECT_TRUE(Arena::player().statuses->HasBadStatus());
  arena.Do("use1 use2");
  Arena::ExpectSame(arena.Look(), Arena::Read("hit*=715 icons*=ATKUP3" + shield), {"hp"});
}

}  // namespace
