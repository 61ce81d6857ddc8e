/*
 * Keeps the hero's state and applies the rules for changing it. The changes to abilities, exps,
 * energy and level pass through ChangeWithin, which clamps the value and reports what really
 * changed, so that callers and the run's count work with the true amount. Statuses are stored by
 * id and look up their effects in the growth tables when first asked. Learned passive skills are
 * stored as repeated item ids; they are turned into the skills they have reached, and those in
 * turn decide the level of the active skill.
 */
#include "growth/hero/LittleHero.h"

#include <algorithm>

#include "data/skills/SkillInfoController.h"
#include "foundation/containers/MArray.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/Debug.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"

using Game::BasicAttribute;
using Game::Growth::StatusGroup;

namespace Growth {

// Just the id is listed; info() finds the rest again from it.
DESCRIBE(LittleHeroStatus, engine::NoBase, {"id", &LittleHeroStatus::_statusId})
DESCRIBE(LittleHero, engine::NoBase, {"name", &LittleHero::name}, {"gender", &LittleHero::gender},
         {"monsterId", &LittleHero::monsterId}, {"tempMonsterId", &LittleHero::tempMonsterId},
         {"tempMonsterElement", &LittleHero::tempMonsterElement}, {"teamType", &LittleHero::teamType},
         {"hp", &LittleHero::hp}, {"atk", &LittleHero::atk}, {"spd", &LittleHero::spd},
         {"currentEnergy", &LittleHero::currentEnergy}, {"maxEnergy", &LittleHero::maxEnergy},
         {"exps", &LittleHero::exps}, {"activeSkill", &LittleHero::learnedActiveSkill},
         {"passiveSkills", &LittleHero::learnedPassiveSkills}, {"statuses", &LittleHero::statuses},
         {"rpgLv", &LittleHero::rpgLv}, {"rpgPoint", &LittleHero::rpgPoint})

namespace {

// Gives the change that was made.
int32_t ChangeWithin(int32_t* value, int64_t delta, int32_t least, int32_t most) {
  // The delta is 64 bits wide, so the sum cannot overflow before it is clamped. With a value of
  // 95, a delta of 10 and a limit of 100, the value becomes 100 and the result is 5.
  const int32_t before = *value;
  *value = static_cast<int32_t>(std::clamp<int64_t>(before + delta, least, most));
  return *value - before;
}

bool IsBad(const LittleHeroStatus& status) {
  return status.statusGroup() == StatusGroup::BAD;
}

}  // namespace

// --- Statuses ---

const LittleHeroStatusInfo& LittleHeroStatus::info() const {
  // Looked up on first use and then kept, which is why _info is mutable in a const method.
  if (!_info) _info = GrowthInfoController::GetInstance()->GetStatus(_statusId);
  // The empty info is kept as well, so a missing status is not looked up again, and the reference
  // returned is to a real object.
  if (!_info) _info = std::make_shared<LittleHeroStatusInfo>();
  return *_info;
}

bool LittleHero::IsStatusExist(int32_t statusId) const {
  return std::ranges::count(statuses, statusId, &LittleHeroStatus::statusId) > 0;
}

bool LittleHero::IsBadStatusExist() const {
  return std::ranges::any_of(statuses, IsBad);
}

int32_t LittleHero::_Sum(StatusType type) const {
  int32_t sum = 0;
  // Statuses add up, and the sum is 0 when the hero has none.
  for (const LittleHeroStatus& status : statuses) sum += status.ApplyEffect(type);
  return sum;
}

std::shared_ptr<SkillDiscount> LittleHero::GetGlobalSkillDiscount() const {
  // Discounts of several statuses are not combined: the first status in the list that gives one
  // decides.
  for (const LittleHeroStatus& status : statuses)
    if (auto discount = status.ApplyEffectToHero(StatusType::POINTCOST, *this)) return discount;
  return nullptr;
}

void LittleHero::Editable::AddStatus(LittleHero& hero, int32_t statusId, int32_t /*round*/) {
  const auto* master = GrowthInfoController::GetInstance();
  const auto status = master->GetStatus(statusId);
  if (!status) return Debug::LogError("There is no growth status " + std::to_string(statusId));
  if (status->statusType == StatusType::RANDOMGOOD) {
    // This list is the function's own copy, so striking out the statuses the hero already has
    // leaves the table as it is.
    auto lacking = master->GoodStatusList();
    std::erase_if(lacking, [&](const auto& good) { return hero.IsStatusExist(good->statusId); });
    // A hero with every good status gains nothing, and no random number is drawn.
    if (lacking.empty()) return;
    const int32_t drawn = RandLib::Range(0, std::ssize(lacking), RandLib::Sequence::GrowthSystem);
    // From here on the drawn status takes the place of the random one, and it is the one stored
    // below.
    statusId = lacking[static_cast<size_t>(drawn)]->statusId;
  }
  // A status is held once at most through this path; adding it again changes nothing.
  if (!hero.IsStatusExist(statusId)) hero.statuses.emplace_back(statusId);
}

void LittleHero::Editable::RemoveStatus(LittleHero& hero, int32_t statusId) {
  std::erase_if(hero.statuses, [=](const LittleHeroStatus& status) { return status.statusId() == statusId; });
}

void LittleHero::Editable::RemoveAllBadStatuses(LittleHero& hero) {
  std::erase_if(hero.statuses, IsBad);
}

// --- Abilities, exps and energy ---

int32_t LittleHero::Editable::UpdateAttribute(LittleHero& hero, BasicAttribute attributeType,
                                              int32_t deltaValue) {
  auto change = [=](int32_t* ability) {
    // The lower limit is 1, so a loss cannot bring an ability down to 0.
    return ChangeWithin(ability, deltaValue, 1, Game::Growth::MaxAbility);
  };
  switch (attributeType) {
    case BasicAttribute::HP:
      return change(&hero.hp);
    case BasicAttribute::ATK:
      return change(&hero.atk);
    case BasicAttribute::SPD:
      return change(&hero.spd);
    default:
      return deltaValue;
  }
}

LittleHero::Abilities LittleHero::Editable::UpdateAttributes(LittleHero& hero, int32_t deltaHp,
                                                             int32_t deltaAtk, int32_t deltaHeal,
                                                             int32_t /*deltaDef*/) {
  // The third delta goes to speed. The result holds the changes after clamping, which can be
  // smaller than the deltas asked for.
  return {UpdateAttribute(hero, BasicAttribute::HP, deltaHp),
          UpdateAttribute(hero, BasicAttribute::ATK, deltaAtk),
          UpdateAttribute(hero, BasicAttribute::SPD, deltaHeal)};
}

int32_t LittleHero::Editable::UpdateExp(LittleHero& hero, ExpType type, int32_t deltaExp) {
  // The at() throws for a type outside the exps instead of writing past them.
  const int32_t change =
      ChangeWithin(&hero.exps.at(static_cast<size_t>(type)), deltaExp, 0, Game::Growth::MaxExp);
  // The run counts the clamped change: a gain of 50 with room for 20 is counted as 20. Without a
  // run the hero still changes.
  if (auto run = GrowthController::GetInstance()->GetProgress()) run->UpdateExpEarned(change, type);
  return change;
}

int32_t LittleHero::Editable::UpdateCurrentEnergy(LittleHero& hero, int32_t deltaEnergy) {
  // Goes up on each call, even when the energy is already at its limit and stays the same.
  ++GrowthController::GetInstance()->headerBarAnimation;
  return ChangeWithin(&hero.currentEnergy, deltaEnergy, 0, hero.maxEnergy);
}

int32_t LittleHero::Editable::RPGLvChange(LittleHero& hero, int32_t deltaValue) {
  // Points follow the levels really gained: from level 998 a delta of 5 gives one level and one
  // point. A loss of levels takes points back.
  const int32_t change = ChangeWithin(&hero.rpgLv, deltaValue, 1, MaxRpgLv);
  hero.rpgPoint += change;
  return change;
}

LittleHero::Abilities LittleHero::Editable::RPGLvToAb(LittleHero& hero) {
  const auto& [hp, atk, spd] = GainPerRpgLv;
  // Adds the gain for the whole level, not for the last step: level 10 brings 100 HP, 30 ATK and
  // 30 SPD. A second call adds it all again.
  return UpdateAttributes(hero, hero.rpgLv * hp, hero.rpgLv * atk, hero.rpgLv * spd);
}

void LittleHero::Editable::RPGPointToAb(LittleHero& hero, const Abilities& points) {
  const int32_t spent = points[0] + points[1] + points[2];
  // All or nothing: if the points do not cover the whole request, no part of it is applied.
  if (spent > hero.rpgPoint) return;
  hero.rpgPoint -= spent;
  const auto& [hp, atk, spd] = GainPerRpgPoint;
  // Points {2, 1, 1} cost 4 and bring 20 HP, 3 ATK and 2 SPD.
  UpdateAttributes(hero, points[0] * hp, points[1] * atk, points[2] * spd);
}

// --- Skills ---

std::vector<int32_t> LittleHero::GetCompletePassiveSkills() const {
  std::vector<int32_t> skills;
  for (auto entry = learnedPassiveSkills.begin(); entry != learnedPassiveSkills.end(); ++entry) {
    // Handles each item at its first entry alone, as find gives the first match and later entries
    // are repeats.
    if (std::ranges::find(learnedPassiveSkills, *entry) != entry) continue;
    const auto item = GrowthInfoController::GetInstance()->GetPassiveSkillItemInfo(*entry);
    if (!item || item->unlockSkills.empty()) continue;  // a newer table has lost it
    const auto level = static_cast<size_t>(std::ranges::count(learnedPassiveSkills, *entry));
    // The number of entries is the level: {5, 5, 8} takes the second skill of item 5 and the first
    // of item 8. The minimum holds the index inside a table that now has fewer levels. The level
    // is at least 1 here, so the subtraction cannot wrap.
    skills.push_back(item->unlockSkills[std::min(level, item->unlockSkills.size()) - 1]);
  }
  return skills;
}

int32_t LittleHero::ActiveSkillLevelWith(const std::vector<int32_t>& passiveSkills) {
  constexpr int32_t RaisesActiveSkill = 1;  // an effect
  int32_t best = 0;
  for (int32_t id : passiveSkills) {
    const auto skill = SkillInfoController::GetInstance()->GetPassiveSkill(id);
    // The argument list is checked before front(), which must not be called on an empty one.
    if (skill && skill->effectId() == RaisesActiveSkill && !skill->GetArguments(1).empty())
      best = std::max(best, static_cast<int32_t>(skill->GetArguments(1).front()));
  }
  // The strongest raise counts, not the sum: raises of 1 and 3 give level 4. Without any the level
  // is 1.
  return 1 + best;
}

// --- As text ---

std::string LittleHero::ToJson() const {
  // The text is separated by bars and is not JSON. The order of the values is its format, with the
  // passive skills last, joined by commas, as in "12|100|30|30|2|5|301,402".
  const std::array values{tempMonsterId, hp, atk, spd, GetActiveSkillLevel(), learnedActiveSkill};
  return CV::IntArray::JoinToString(values, "|") + "|" +
         CV::IntArray::JoinToString(GetCompletePassiveSkills(), ",");
}

std::string LittleHero::ToDebugString() const {
  std::string text =
      "Hero    : " + CV::IntArray::JoinToString(std::array{hp, atk, spd, currentEnergy}, " , ") + " / " +
      std::to_string(maxEnergy) + " | HeroSk  : " + std::to_string(learnedActiveSkill);
  // These are the stored item ids, repeated for each level, unlike the reached skills in ToJson.
  for (int32_t item : learnedPassiveSkills) text += " , " + std::to_string(item);
  return text;
}

}  // namespace Growth
