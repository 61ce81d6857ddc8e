/*
 * Turns the damage events of a battle into coloured lines of text and keeps the latest of them in
 * one shared log. Init empties the log and subscribes both handlers; each handler formats its
 * event with Line and stores it through Keep. GetDebugString later joins the lines of the wanted
 * indexes. The log is static, so it outlasts the battle until Clear or the next Init.
 */
#include "debug/testing/DebugDmg.h"

#include <algorithm>
#include <utility>

#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "engine/objects/Global.h"
#include "foundation/system/Debug.h"

namespace GP {

namespace {

constexpr size_t MostKept = 1000, MostShown = 45;
constexpr int32_t EnemyIndex = 4;

// Being an engine::Owner, the log itself serves as the owner of the event subscriptions, as
// DebugDmg has only static methods and no instance to give.
struct Records : engine::Owner {
  std::deque<DebugDmg::MyData> all;
};
engine::Global<Records> records;

std::string Line(const char* color, const std::string& what, const Character& victim,
                 const EO_CharTakeDmg& damage) {
  auto colored = [color](const std::string& text) {
    return FormatText("<color={0}>{1}</color>", {color, text});
  };
  return FormatText("Turn {0}, {1}, oriHP{2}, oriDmg {3}, finalDmg {4}, type {5}",
                    {colored(std::to_string(GameBattleLogic::GetInstance()->turnCount())), what,
                     colored(victim.currentHP().ToString()), colored(damage.oriDmg.ToString()),
                     colored(damage.finalDmg.ToString()), colored(EnumName(damage.atkType))});
}

// Ends the line with a break, so that GetDebugString can simply join records. The size is checked
// after adding: the 1001st record pushes out the first, and 1000 remain.
void Keep(std::string line, int32_t index) {
  records->all.push_back({std::move(line) + "\n", index});
  if (records->all.size() > MostKept) records->all.pop_front();
}

}  // namespace

std::deque<DebugDmg::MyData>& DebugDmg::dmgsData() {
  return records->all;
}

void DebugDmg::Init(GPMainLogic& gp) {
  Clear();
  gp.eventSystem->playerTakeDmgEvent.Add(&PlayerTakeDmg, &*records, EventPriority::GetFinalValue);
  gp.eventSystem->enemyTakeDmgEvent.Add(&EnemyTakeDmg, &*records, EventPriority::GetFinalValue);
}

void DebugDmg::PlayerTakeDmg(EO_PlayerTakeDmg& damage) {
  const int32_t slot = damage.player->index();
  Keep(Line("#00ff00", "playerTakeDmg <color=#00ff00>" + std::to_string(slot) + "</color>", *damage.player,
            damage),
       slot);
}

void DebugDmg::EnemyTakeDmg(EO_EnemyTakeDmg& damage) {
  // The damage may come without a player, and then the line has no "from" part.
  const std::string from = damage.player ? ", from P" + std::to_string(damage.player->index()) : "";
  // All enemies share this index, so a filter can pick enemies as a group but not a single one.
  Keep(Line("#00ffff", "enemyTakeDmg ", *damage.enemy, damage) + from, EnemyIndex);
}

std::string DebugDmg::GetDebugString(const std::vector<int32_t>& indexes) {
  std::string text;
  // `end` is one past the record it stands for, which keeps the unsigned counter from wrapping:
  // with an empty log it starts at 0 and the loop doesn't run.
  for (size_t end = std::min(dmgsData().size(), MostShown); end > 1; --end)
    if (const MyData& record = dmgsData()[end - 1]; std::ranges::count(indexes, record.index) > 0)
      text += record.content;
  return text;
}

}  // namespace GP
