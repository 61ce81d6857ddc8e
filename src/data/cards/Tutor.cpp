/*
 * Implements a tutor card as a mix of its own numbers and those of its master record, which is
 * found by monster id and cached. Own values come from a server record through FromJson; where one
 * is marked as unset or a skill list is empty, the getters fall back to shared data. UpdateBasic
 * moves a newer record's values into a card that others already hold. The last part combines the
 * family bonuses of the master record with the local player's inventory to work out which raising
 * events, and so which skills and story names, can be shown.
 */
#include "data/cards/Tutor.h"

#include <algorithm>

#include "app/SystemControl.h"
#include "data/cards/CardInfoController.h"
#include "data/game/GameSetting.h"
#include "data/player/UserProfileController.h"
#include "data/records/Record.h"
#include "data/stages/EventBonus.h"
#include "growth/GrowthInfoController.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserTeamLogic.h"

using Game::GameSetting;
using Game::Order;
using Game::Rare;
namespace Filter = Game::Filter;

DESCRIBE(Tutor, Card, {"numDuplicatedCards", &Tutor::numDuplicatedCards},
         {"extendedMaxLevel", &Tutor::_extendedMaxLevel}, {"hp", &Tutor::_hp}, {"atk", &Tutor::_atk},
         {"spd", &Tutor::_spd}, {"reqCoin", &Tutor::_reqCoin}, {"skillExp", &Tutor::_skillExp},
         {"skillLevel", &Tutor::_skillLevel}, {"step", &Tutor::_step},
         {"customActiveSkills", &Tutor::_customActiveSkills},
         {"customPassiveSkills", &Tutor::_customPassiveSkills},
         {"customActiveSkillLevel", &Tutor::_customActiveSkillLevel})

Tutor::Tutor(const Values& values)
    : Card(values.monsterId, values.uniqueId, values.createTime),
      numDuplicatedCards(values.numDuplicatedCards),
      _extendedMaxLevel(values.extendedMaxLevel),
      _hp(values.hp),
      _atk(values.atk),
      _spd(values.spd),
      _reqCoin(values.reqCoin),
      _skillExp(values.skillExp),
      _skillLevel(values.skillLevel),
      _step(values.step),
      _customActiveSkillLevel(values.skillLevel) {
  _level = values.level;
  _exp = values.exp;
  _reqexp = values.reqexp;
}

// Skills, experience and costs aren't copied: stats start at 0, and the empty skill lists lead
// back to the master record. The level and its limit are copied through their getters, so a limit
// of USE_INFO_STATE_VALUE becomes a real number and the level is already capped by it.
Tutor::Tutor(const Tutor& copy)
    : Card(copy.monsterId(), copy.id(), copy.createTime()),
      numDuplicatedCards(copy.numDuplicatedCards),
      _extendedMaxLevel(copy.maxLevel()),
      _inventory(copy._inventory) {
  SetOwned(copy.isOwned());
  isAppeared = copy.isAppeared;
  _level = copy.level();
}

std::shared_ptr<Tutor> Tutor::FromJson(std::string_view json, char separator) {
  if (json.empty()) return nullptr;
  Values values;
  std::vector<std::string> activeIds, passiveIds;
  // 15 covers the fields up to the step; the two skill lists come after them.
  Record(json, separator, 15)(values.uniqueId, values.numDuplicatedCards, values.level, values.createTime,
                              values.extendedMaxLevel, values.hp, values.atk, values.spd, values.exp,
                              values.reqexp, values.reqCoin, values.skillExp, values.skillLevel,
                              values.monsterId, values.step, activeIds, passiveIds);
  // A limit of 0 would make maxLevel() 0, and a card of level 30 would then report level 0. The
  // marker makes maxIconLevel() use the master's limit instead.
  if (values.extendedMaxLevel == 0) values.extendedMaxLevel = USE_INFO_STATE_VALUE;
  auto tutor = std::make_shared<Tutor>(values);
  auto read = [](const std::vector<std::string>& entries) {
    std::vector<Long> ids;
    // Entries that read as -1, which is also the fallback given to ToLong, are dropped, so a list
    // of such entries ends up empty and counts as no own skills.
    for (const std::string& entry : entries)
      if (Long id = MParser::ToLong(entry, -1); id != -1) ids.push_back(id);
    return ids;
  };
  std::vector<Long> activeSkills = read(activeIds), passiveSkills = read(passiveIds);
  // Only the first active skill is kept. Without one the ids come from the master record, while
  // the skill level stays the one that the constructor stored.
  if (!activeSkills.empty()) tutor->SetActiveSkill(activeSkills[0], values.skillLevel);
  tutor->SetPassiveSkill(std::move(passiveSkills));
  return tutor;
}

std::string Tutor::ToJson() const {
  // This is a short layout of four fields that starts with the monster id, not the one that
  // FromJson reads. The level is written as stored, without the cap that level() applies.
  return std::to_string(monsterId()) + "|" + std::to_string(numDuplicatedCards) + "|" +
         std::to_string(_level) + "|" + std::to_string(createTime());
}

// Fields are copied one by one because the inventory, the ownership and the appearance must stay
// those of this card; a newly read record knows nothing of them.
void Tutor::UpdateBasic(const Tutor& newer) {
  _level = newer.level();
  _monsterId = newer._monsterId;
  numDuplicatedCards = newer.numDuplicatedCards;
  _createTime = newer._createTime;
  _extendedMaxLevel = newer.maxLevel();
  _step = newer._step;
  // What follows from the level.
  _hp = newer._hp;
  _atk = newer._atk;
  _spd = newer._spd;
  _exp = newer._exp;
  _reqexp = newer._reqexp;
  _reqCoin = newer._reqCoin;
  _skillExp = newer._skillExp;
  _skillLevel = newer._skillLevel;
  _customActiveSkills = newer._customActiveSkills;
  _customPassiveSkills = newer._customPassiveSkills;
  _customActiveSkillLevel = newer._customActiveSkillLevel;
  // This comes last, when all values are in place.
  UpdateCardAttributes();
}

const std::shared_ptr<TutorInfo>& Tutor::info() const {
  // A failed lookup isn't remembered: while the pointer is null, each call tries again, so a card
  // made before its master record was loaded still finds it later.
  if (!_info) _info = CardInfoController::GetInstance()->GetCardInfoWithId(_monsterId);
  return _info;
}
const TutorInfo& Tutor::_Master() const {
  // The shared empty record lets getters read master values without a null check. info() must run
  // before _info is used, since it fills it.
  static const TutorInfo unknown;
  return info() ? *_info : unknown;
}

int32_t Tutor::maxIconLevel() const {
  return _extendedMaxLevel == USE_INFO_STATE_VALUE ? maxLevelBase() : _extendedMaxLevel;
}
int32_t Tutor::numCardRequiredToLevelUp() const {
  return GameSetting::Monster::CardRequiredToLevelUp(level(), _Master().expType);
}
int32_t Tutor::numCardRequiredToLevelMax() const {
  int32_t cards = 0;
  // Adds the cost of each step from the current level to the base limit: at level 8 of 10, those
  // of levels 8 and 9. At or above the limit the sum is 0, and a negative level counts from 0.
  for (int32_t lv = std::max(level(), 0); lv < maxLevelBase(); ++lv)
    cards += GameSetting::Monster::CardRequiredToLevelUp(lv, _Master().expType);
  return cards;
}

std::string Tutor::name() const {
  return TutorInfo::NameOf(_monsterId);
}
std::string Tutor::nameForGrowth() const {
  return TutorInfo::GrowthNameOf(_monsterId);
}

float Tutor::pvpBonus() const {
  return GameSetting::Monster::PvpLevelBonus(level());
}
float Tutor::pvpEventBonus() const {
  return EventBonus(_monsterId, level(), rare());
}

std::vector<Long> Tutor::activeSkillIds() const {
  return _customActiveSkills.empty() ? _Master().warriorData.activeSkillIds() : _customActiveSkills;
}
std::vector<Long> Tutor::passiveSkillIds() const {
  // Without own skills these are the ids that raising runs can teach, whereas passiveSkills() then
  // returns the passive skills of the master's warrior data.
  return _customPassiveSkills.empty() ? GetDisplayPassiveSkillList() : _customPassiveSkills;
}
Long Tutor::activeSkillLevel() const {
  return _customActiveSkillLevel == USE_INFO_STATE_VALUE ? _Master().warriorData.activeSkillLevel()
                                                         : _customActiveSkillLevel;
}
std::vector<std::shared_ptr<ActiveSkillData>> Tutor::activeSkills() const {
  if (_customActiveSkills.empty()) return _Master().warriorData.GetActiveSkills();
  // SetActiveSkill stores exactly one skill, and the check above keeps index 0 valid.
  return {std::make_shared<ActiveSkillData>(_customActiveSkills[0], _customActiveSkillLevel)};
}
std::vector<std::shared_ptr<PassiveSkillData>> Tutor::passiveSkills() const {
  if (_customPassiveSkills.empty()) return _Master().warriorData.GetPassiveSkills();
  std::vector<std::shared_ptr<PassiveSkillData>> skills;
  for (Long id : _customPassiveSkills)
    skills.push_back(std::make_shared<PassiveSkillData>(id, Game::SkillCategory::PassiveSkill));
  return skills;
}
std::vector<std::shared_ptr<BossSkillData>> Tutor::bossSkills() const {
  return _Master().warriorData.GetBossSkills();
}
std::vector<std::shared_ptr<PassiveSkillData>> Tutor::bossPassiveSkills() const {
  return _Master().warriorData.GetBossPassiveSkills();
}
void Tutor::SetActiveSkill(Long skillId, Long skillLevel) {
  _customActiveSkills = {skillId};
  _customActiveSkillLevel = skillLevel;
}

bool Tutor::IsProtected() const {
  return IsLocal() && UserCardLogic::GetInstance()->IsFavourite(this);
}
bool Tutor::IsInUse() const {
  return UserTeamLogic::GetInstance()->IsInLocalUserTeam(this, true);
}

uint64_t Tutor::filterFlags() const {
  // Exactly one of the two dating bits is added here, so a filter that names just one of them
  // separates the cards.
  uint64_t flags = Card::filterFlags() | _GenderFlag(gender()) |
                   (_Master().canDating() ? Filter::CanDate : Filter::CannotDate);
  switch (rare()) {
    case Rare::N:
      flags |= Filter::N;
      break;
    case Rare::R:
      flags |= Filter::R;
      break;
    case Rare::SR:
      flags |= Filter::SR;
      break;
    case Rare::UR:
      flags |= Filter::UR;
      break;
  }
  switch (role()) {
    case Game::Role::HP:
      return flags | Filter::HP;
    case Game::Role::ATK:
      return flags | Filter::ATK;
    case Game::Role::SPD:
      return flags | Filter::SPD;
    case Game::Role::SKIN:
      // A SKIN tutor gets the whole role group and so passes whichever role the filter asks for.
      return flags | Filter::RoleGroup;
  }
  return flags;
}

void Tutor::_FillOrderFlags(OrderFlags& flags) const {
  int64_t monster = _MonsterPart();
  _FillCommonKeys(flags, monster);
  _SetBonusKeys(flags, monster);
  // As keys are sorted upwards, descending orders store the distance from the highest value. The
  // capped level counts: a stored level 60 with limit 50 gives 32767 - 50 = 32717.
  auto set = [&](Order descending, int64_t highest, int64_t value) {
    _SetKeys(flags, descending, int32_t(highest - value), int32_t(value), monster);
  };
  set(Order::RareDesending, 0x7FFF, int64_t(rare()));
  set(Order::LevelDesending, 0x7FFF, level());
  set(Order::SkillLevelDesending, 0xFFFF, int64_t{100} * _skillLevel);
  set(Order::LimitStepDesending, 0xFFFF, int64_t{100} * _step);
}

std::vector<std::string> Tutor::GetCardLevelBonusStringList() const {
  // info() both tests for the master record and fills _info, so it has to be evaluated first. An
  // unknown card has no bonus texts.
  return info() ? _info->levelBonusInfo->GetBonusList(level(), fullMaxLevel()) : std::vector<std::string>();
}
std::vector<std::string> Tutor::GetCardUnAvailableBonusList() const {
  return info() ? _info->levelBonusInfo->GetUnAvailableBonusList(level(), fullMaxLevel())
                : std::vector<std::string>();
}
std::vector<std::string> Tutor::GetCardNextLevelBonusList() const {
  // The query starts one level up: a card of level 5 asks with 6.
  return info() ? _info->levelBonusInfo->GetNextLevelBonusList(level() + 1, fullMaxLevel())
                : std::vector<std::string>();
}

namespace {

// The player's tutor that a family bonus asks for; null without one, and while such bonuses are off.
std::shared_ptr<Tutor> RequiredTutor(const CardFamilyBonusInfo& bonus) {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  if (!profile || !SystemControl::GetInstance()->IsFamilyBonusEnabled()) return nullptr;
  // The monster id serves as the inventory key, because a player holds one card for each
  // character.
  return profile->inventory.GetTutor(uint32_t(bonus.requiredMonsterId));
}
bool IsFulfilled(const CardFamilyBonusInfo& bonus) {
  auto tutor = RequiredTutor(bonus);
  // level() is capped, so a tutor stored at level 40 but limited to 25 doesn't fulfil a bonus that
  // requires 30. While family bonuses are off, none is fulfilled.
  return tutor && tutor->level() >= bonus.requiredMonsterLevel;
}

}  // namespace

std::vector<CardFamilyBonusInfo> Tutor::GetVaildCardFamilyBonusList() const {
  // The erasing works on a copy; the master record is shared by every card of the character and
  // must keep its full list.
  std::vector<CardFamilyBonusInfo> list = _Master().familyBonusInfos();
  std::erase_if(list, [](const CardFamilyBonusInfo& bonus) {
    return !CardInfoController::GetInstance()->GetCardInfoWithId(bonus.requiredMonsterId);
  });
  return list;
}
std::vector<CardFamilyBonusInfo> Tutor::GetFulfilCardFamilyBonusList() const {
  std::vector<CardFamilyBonusInfo> list = _Master().familyBonusInfos();
  std::erase_if(list, [](const CardFamilyBonusInfo& bonus) { return !IsFulfilled(bonus); });
  return list;
}
std::vector<int32_t> Tutor::GetCardFamilyBonusUnlockEventFullList() const {
  // Bonuses whose UnlockedEvent() is 0 unlock nothing and are left out. An event that several
  // bonuses name appears once for each.
  std::vector<int32_t> events;
  for (const CardFamilyBonusInfo& bonus : _Master().familyBonusInfos())
    if (int32_t event = bonus.UnlockedEvent()) events.push_back(event);
  return events;
}

std::vector<Long> Tutor::GetDisplayPassiveSkillList() const {
  // An event can land in both lists when several bonuses name it, and one that no bonus names
  // lands in neither.
  std::vector<int32_t> locked, unlocked;
  for (const CardFamilyBonusInfo& bonus : _Master().familyBonusInfos())
    if (int32_t event = bonus.UnlockedEvent()) (IsFulfilled(bonus) ? unlocked : locked).push_back(event);
  auto has = [](const std::vector<int32_t>& list, int32_t id) {
    return std::find(list.begin(), list.end(), id) != list.end();
  };
  std::vector<int32_t> skills;
  auto* growth = Growth::GrowthInfoController::GetInstance();
  for (const auto& event : growth->GetTutorEventGroup(_monsterId)->events()) {
    // One fulfilled bonus is enough: event 7, locked by one bonus and unlocked by another, is
    // kept. Events in neither list are open to everyone.
    if (has(locked, event->eventId) && !has(unlocked, event->eventId)) continue;
    for (int32_t skill : event->GetSkillIdsInResult(true))
      if (!has(skills, skill)) skills.push_back(skill);
  }
  // Sorting gives ids in rising order, whatever order the events had. The return then widens them
  // from int32_t to Long.
  std::sort(skills.begin(), skills.end());
  return {skills.begin(), skills.end()};
}

std::vector<std::string> Tutor::GetDisplayStoryNameList() const {
  enum Gate { Grey, Open, Hidden };  // where several bonuses name an event, the last of these decides
  // A new entry starts as Grey, the lowest value, so std::max only ever raises it. If one bonus is
  // fulfilled and another needs a tutor that the player lacks, Hidden wins over Open, although the
  // skill list above would still count that event. With family bonuses off, each event named by a
  // bonus is hidden.
  std::map<int32_t, Gate> gates;
  for (const CardFamilyBonusInfo& bonus : _Master().familyBonusInfos())
    if (int32_t event = bonus.UnlockedEvent())
      gates[event] = std::max(gates[event], !RequiredTutor(bonus) ? Hidden
                                            : IsFulfilled(bonus)  ? Open
                                                                  : Grey);
  std::vector<std::string> names;
  for (const auto& event :
       Growth::GrowthInfoController::GetInstance()->GetTutorEventGroup(_monsterId)->events()) {
    // Events that no bonus names are shown plainly, like open ones. Grey ones, whose tutor is
    // owned but too low in level, are wrapped in a colour tag, and hidden ones are left out, so
    // positions here don't match those in the event group.
    auto gate = gates.find(event->eventId);
    if (gate == gates.end() || gate->second == Open)
      names.push_back(event->eventName());
    else if (gate->second == Grey)
      names.push_back("[B3B3B3]" + event->eventName() + "[-]");
  }
  return names;
}
