/*
 * Builds heroes from separated text records and answers questions about them. The parsers collect
 * plain fields in a Values, construct the hero from it and then set the skills, which Values
 * doesn't carry. Stats and skills come from the hero's own warrior data, while gender and image
 * are looked up by monster id when asked for. The inventory identity decides whether a hero counts
 * as local, on which protection and favourite icons depend. Filter flags and sort keys at the end
 * feed FilterOrdering.
 */
#include "data/cards/Hero.h"

#include "data/cards/CardInfoController.h"
#include "data/cards/Tutor.h"
#include "data/game/GameSetting.h"
#include "data/game/MasterData.h"
#include "data/player/UserTeam.h"
#include "data/records/Record.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/EventBonus.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserTeamLogic.h"

using Game::Element;
using Game::Order;
namespace Filter = Game::Filter;

DESCRIBE(Hero, Card, {"name", &Hero::_name}, {"warriorData", &Hero::_warriorData}, {"tier", &Hero::_tier},
         {"role", &Hero::_role}, {"coins", &Hero::_coins}, {"score", &Hero::_score},
         {"isEnemy", &Hero::_isEnemy}, {"tutorIds", &Hero::_tutorIds}, {"tutorLevels", &Hero::_tutorLevels},
         {"MasterMaxLevel", &Hero::MasterMaxLevel})

Hero::Hero(Values values)
    : Card(values.monsterId, values.heroUid, values.createTime),
      _name(std::move(values.name)),
      _tier(values.tier),
      _role(values.role),
      _coins(values.coins),
      _score(values.score) {
  // These members belong to Card, so the initializer list above can't name them.
  _level = values.level;
  _exp = values.exp;
  _reqexp = values.reqexp;
  _expid = values.expid;
  _warriorData.baseHp = values.hp;
  _warriorData.baseAtk = values.atk;
  _warriorData.baseSpd = values.spd;
  _warriorData.catcherId = values.catcherId;
}

std::shared_ptr<Hero> Hero::OfMaster(int32_t monsterId) {
  auto hero = std::make_shared<Hero>(Values{.monsterId = monsterId, .level = 1});
  // The constructor stored an empty name, which would still count as a name; only without one does
  // name() ask the master record.
  hero->_name.reset();
  hero->SetActiveSkills({0}, 1);
  hero->SetPassiveSkills({0});
  return hero;
}

std::shared_ptr<Hero> Hero::FromJson(std::string_view json, char separator, bool is_master_data) {
  if (json.empty()) return nullptr;
  Values values;
  Long skillLevel;
  std::vector<Long> activeSkills{0}, passiveSkills{0};
  std::vector<int32_t> tutors[5], ids, levels;
  // Both layouts share 17 fields. With the uid, the level and the three last fields that makes 22;
  // a master record has one skipped field and the level instead, so 19.
  Record fields(json, separator, is_master_data ? 19 : 22);
  if (!is_master_data) fields(values.heroUid);
  fields(values.monsterId, values.name, values.tier, values.coins, values.hp, values.atk, values.spd,
         skillLevel, activeSkills, passiveSkills, tutors[0], tutors[1], tutors[2], tutors[3], tutors[4],
         values.createTime, values.score);
  if (is_master_data) fields.Skip(1);
  fields(values.level);
  CheckLevel(values.level);
  if (!is_master_data) fields(values.reqexp, values.role, values.expid);

  auto hero = std::make_shared<Hero>(std::move(values));
  hero->SetActiveSkills(std::move(activeSkills), skillLevel);
  hero->SetPassiveSkills(std::move(passiveSkills));
  // A tutor field is a pair of id and level. A field of another length, or with -1 in either
  // place, is left out of both lists, so they stay parallel: {12,30} and {-1,-1} give ids {12} and
  // levels {30}.
  for (const std::vector<int32_t>& tutor : tutors)
    if (tutor.size() == 2 && tutor[0] != -1 && tutor[1] != -1) {
      ids.push_back(tutor[0]);
      levels.push_back(tutor[1]);
    }
  hero->SetTutors(std::move(ids), std::move(levels));
  return hero;
}

std::shared_ptr<Hero> Hero::FromJsonForMaster(std::string_view json, char separator) {
  if (json.empty()) return nullptr;
  Values values{.level = 1};
  Long skillLevel;
  std::vector<Long> activeSkills{0}, passiveSkills{0};
  // Fields are found by position alone: 2 read, 2 skipped, 1 read, 3 skipped, 6 read, 7 skipped
  // and 1 read make 22. Whoever changes one step must balance the others.
  Record(json, separator, 22)(values.heroUid, values.name)
      .Skip(2)(values.monsterId)
      .Skip(3)(values.hp, values.atk, values.spd, skillLevel, activeSkills, passiveSkills)
      .Skip(7)(values.catcherId);
  auto hero = std::make_shared<Hero>(std::move(values));
  hero->SetActiveSkills(std::move(activeSkills), skillLevel);
  hero->SetPassiveSkills(std::move(passiveSkills));
  return hero;
}

Hero::Enemy Hero::FromEnemyJson(std::string_view json, char separator) {
  Enemy enemy;
  // The caller then gets a null hero and a remainHp of -1.
  if (json.empty()) return enemy;
  Values values;
  Long skillLevel;
  std::vector<Long> activeSkills, passiveSkills;
  Record(json, separator, 14)(values.heroUid, values.monsterId, values.name, values.hp, values.atk,
                              values.spd, skillLevel, activeSkills, passiveSkills, enemy.remainHp,
                              enemy.obstacleId, enemy.bubblePattern, enemy.conditionId, enemy.actionId);
  // A leading 0 means no skills and empties the whole list, so {0, 7} is dropped too.
  // mainElement() then gives None without looking up a skill.
  if (!activeSkills.empty() && activeSkills[0] == 0) activeSkills.clear();
  if (!passiveSkills.empty() && passiveSkills[0] == 0) passiveSkills.clear();
  enemy.hero = std::make_shared<Hero>(std::move(values));
  enemy.hero->_isEnemy = true;
  enemy.hero->SetActiveSkills(std::move(activeSkills), skillLevel);
  enemy.hero->SetPassiveSkills(std::move(passiveSkills));
  return enemy;
}

void Hero::UpdateBasic(const Hero& newer) {
  // The assignment below replaces every member, the inventory included. A hero just read from a
  // record has none, so without this copy an owned hero would stop being local.
  engine::Identity inventory = _inventory;
  *this = newer;
  _inventory = inventory;
  UpdateCardAttributes();
}

std::string Hero::name() const {
  // A stored name wins even if it is empty. An unknown character without a stored name gives an
  // empty string.
  if (_name) return *_name;
  auto masters = MasterData::Instance();
  auto master = masters ? masters->GetHeroMasterData(_monsterId) : nullptr;
  return master ? master->name() : "";
}

std::shared_ptr<TutorInfo> Hero::_Master() const {
  return CardInfoController::GetInstance()->GetCardInfoWithId(_monsterId);
}

// The element is that of the first active skill. An enemy's ids are looked up among the boss
// skills, so _isEnemy must be set before this is asked.
Element Hero::mainElement() const {
  const std::vector<Long>& ids = _warriorData.activeSkillIds();
  if (ids.empty()) return Element::None;
  auto* skills = SkillInfoController::GetInstance();
  std::shared_ptr<SkillInfo> skill =
      _isEnemy ? std::shared_ptr<SkillInfo>(skills->GetBossSkill(ids[0])) : skills->GetActiveSkill(ids[0]);
  return skill ? skill->element : Element::None;
}
Game::Gender Hero::gender() const {
  auto master = _Master();
  return master ? master->avatarInfo.gender : Game::Gender::Undefine;
}
int32_t Hero::imageId() const {
  auto master = _Master();
  return master ? master->imageId() : _monsterId;
}

float Hero::pvpBonus() const {
  float bonus = 0;
  for (int32_t level : _tutorLevels) bonus += Game::GameSetting::Monster::PvpLevelBonus(level);
  return bonus;
}
float Hero::pvpEventBonus() const {
  float bonus = 0;
  // Tutors without a card record add nothing, as their rarity is needed. Indexing both lists with
  // i relies on SetTutors keeping them equally long.
  for (size_t i = 0; i < _tutorIds.size(); ++i)
    if (auto master = CardInfoController::GetInstance()->GetCardInfoWithId(_tutorIds[i]))
      bonus += EventBonus(_tutorIds[i], _tutorLevels[i], master->rare());
  return bonus;
}

void Hero::SetTutors(std::vector<int32_t> ids, std::vector<int32_t> levels) {
  _tutorIds = std::move(ids);
  _tutorLevels = std::move(levels);
  // Ids decide the length: ids {5, 6} with levels {10} end as levels {10, 0}, and surplus levels
  // are cut.
  _tutorLevels.resize(_tutorIds.size());
}
void Hero::SetTutors(const UserTeam& tutorTeam) {
  std::vector<int32_t> ids, levels;
  // Empty slots and cards that aren't tutors are passed over, so list positions needn't match team
  // slots.
  for (int32_t slot = 0; slot < tutorTeam.teamSize(); ++slot)
    if (auto tutor = std::dynamic_pointer_cast<Tutor>(tutorTeam.GetCardAtIndex(slot))) {
      ids.push_back(int32_t(tutor->id()));
      levels.push_back(tutor->level());
    }
  SetTutors(std::move(ids), std::move(levels));
}

bool Hero::IsProtected() const {
  return IsLocal() && UserCardLogic::GetInstance()->IsFavourite(this);
}
bool Hero::IsInUse() const {
  return UserTeamLogic::GetInstance()->IsInLocalUserTeam(this, true);
}
Game::FavouriteIcon Hero::GetFavouriteIcon() const {
  return IsLocal() ? UserCardLogic::GetInstance()->GetFavouriteIcon(this) : Game::FavouriteIcon::none;
}
void Hero::SetFavouriteIcon(Game::FavouriteIcon icon) {
  auto* cards = UserCardLogic::GetInstance();
  cards->SetFavouriteIconOfHero(this, icon);
  // Choosing none thus also takes the favourite mark away.
  cards->SetFavouriteHero(this, icon != Game::FavouriteIcon::none);
}

uint64_t Hero::filterFlags() const {
  // Whole groups are set so that a hero passes whatever rarity, dating or role choice a filter
  // makes; with no bit in them, Passes would reject it.
  return Card::filterFlags() | Filter::RareGroup | Filter::DatingGroup | Filter::RoleGroup |
         _GenderFlag(gender());
}

void Hero::_FillOrderFlags(OrderFlags& flags) const {
  // Lists are sorted by rising key, so descending orders use the distance from a highest value:
  // level 30 gives 32767 - 30 = 32737 and comes before level 10 with 32757.
  auto set = [&](Order descending, int64_t highest, int64_t value, int64_t monster) {
    _SetKeys(flags, descending, int32_t(highest - value), int32_t(value), monster);
  };
  _FillCommonKeys(flags, 0);
  _SetBonusKeys(flags, 0);
  set(Order::LevelDesending, 0x7FFF, _level, 0);
  // Heroes have no rarity: their score takes its place.
  flags[size_t(Order::RareDesending)] = (int64_t{0x7FFFFFFF} - _score) << 32 | _createTime;
  // The score fills the upper half and the creation time breaks ties: score 2 at time 5 gives 2 *
  // 2^32 + 5.
  flags[size_t(Order::RareAscending)] = int64_t{_score} << 32 | _createTime;
  set(Order::SkillLevelDesending, 0xFFFF, int64_t(100 * activeSkillLevel()), _MonsterPart());
  set(Order::LimitStepDesending, 0xFFFF, int64_t{100} * MasterMaxLevel, _MonsterPart());
}
