/*
 * Keeps the master tables of a login reply and answers lookups and forecasts from them. SetData
 * parses each list into its own container, and the getters then search these from the front, so
 * the first match wins. The experience and growth calculations work on a hero's present values and
 * return a result without changing the hero. Pointers handed out lead into the containers, so they
 * must not be kept across another SetData.
 */
#include "data/game/MasterData.h"

#include <algorithm>

#include "data/account/AccountReplies.h"
#include "data/cards/Tutor.h"
#include "data/records/RecordList.h"

using Game::Rare;

DESCRIBE(MasterData, engine::Component)

// A list that the reply lacks leaves none.
template <class T>
static std::vector<T> Parse(const Server::Json::TextList& records, const char* list) {
  std::vector<T> parsed;
  EachRecord(records, list, [&](std::string_view json) {
    T record;
    record.SetParam(json);
    parsed.push_back(std::move(record));
  });
  return parsed;
}

void MasterData::SetData(const Server::Json::LoginJson& json) {
  const auto& data = json.data;
  _heroes = Parse<HeroData>(data.heros, "heros");
  // The other lists are replaced by assignment, but this map is filled entry by entry; without the
  // clear a second login would double its levels.
  _heroExps.clear();
  for (HeroExpSettings& exp : Parse<HeroExpSettings>(data.heroExpSettings, "heroExpSettings"))
    _heroExps[exp.expid].push_back(exp);
  // CalcUseExpHero walks the levels upwards and takes the last entry for the highest one, so the
  // order matters.
  for (auto& [expid, levels] : _heroExps)
    std::sort(levels.begin(), levels.end(), [](const auto& a, const auto& b) { return a.level < b.level; });
  _growthCards = Parse<GrowthCard>(data.growthCard, "growthCard");
  _tutorSkillExps = Parse<TutorSkillExpSettings>(data.tutorSkillExpSettings, "tutorSkillExpSettings");
  _tutorSells = Parse<TutorSellSettings>(data.tutorSellSettings, "tutorSellSettings");
  _enemyActions = Parse<EnemyActions>(data.enemyActions, "enemyActions");
  _enemyConditionalActions =
      Parse<EnemyConditionalActions>(data.enemyConditionalActions, "enemyConditionalActions");
  _catchers = Parse<CatcherData>(data.catchers, "catchers");
}

template <class T, class Matches>
static const T* First(const std::vector<T>& records, Matches matches) {
  auto found = std::find_if(records.begin(), records.end(), matches);
  return found == records.end() ? nullptr : &*found;
}
template <class T>
static const T* WithId(const std::vector<T>& records, int32_t id) {
  return First(records, [=](const T& record) { return record.id == id; });
}

std::shared_ptr<Hero> MasterData::GetHeroMasterData(int32_t monster_id) const {
  auto* master = First(_heroes, [=](const HeroData& data) { return data.hero->monsterId() == monster_id; });
  // The caller shares the master hero and gets no copy, so a change to it would show in later
  // lookups.
  if (master) return master->hero;
  Debug::Log("ホムンクルスのマスターデータを発見できませんでした:" + std::to_string(monster_id));
  return nullptr;
}
const CatcherData* MasterData::GetCatcherMasterData(int32_t catcherId) const {
  return WithId(_catchers, catcherId);
}
const EnemyActions* MasterData::GetEnemyAction(int32_t id) const {
  return WithId(_enemyActions, id);
}
const EnemyConditionalActions* MasterData::GetEnemyConditionalActions(int32_t id) const {
  return WithId(_enemyConditionalActions, id);
}
const TutorSkillExpSettings* MasterData::GetTutorSkillExpData(const Tutor& tutor) const {
  return GetTutorSkillExpData(tutor, tutor.SkillLevel());
}
const TutorSkillExpSettings* MasterData::GetTutorSkillExpData(const Tutor& tutor, int32_t level) const {
  Rare rare = tutor.rare();
  // Rarities other than R, SR and UR use the rows of N.
  if (rare != Rare::R && rare != Rare::SR && rare != Rare::UR) rare = Rare::N;
  return First(_tutorSkillExps, [&](const TutorSkillExpSettings& settings) {
    return settings.rare == int32_t(rare) && settings.level == level;
  });
}
const std::vector<HeroExpSettings>* MasterData::GetHeroExpSettings(const Hero& src_card) const {
  auto found = _heroExps.find(src_card.expid());
  return found == _heroExps.end() ? nullptr : &found->second;
}

// Pays for level after level until the experience runs out. With 90 to spend on a level 3 hero
// that lacks 40, and 100 needed at level 4, the first 40 reach level 4 and the other 50 leave 50
// missing there; use_exp is 90.
MasterData::UseExpResult MasterData::CalcUseExpHero(int32_t use_exp, const Hero& src_card) const {
  UseExpResult result{.level = src_card.level(), .exp = src_card.reqexp()};
  const auto* levels = GetHeroExpSettings(src_card);
  if (!levels) return result;
  // A kind gets its list together with its first entry, so a list that was found is not empty.
  const HeroExpSettings& last = levels->back();
  for (const HeroExpSettings& entry : *levels) {
    if (entry.level < src_card.level()) continue;
    // The present level costs just what the hero still lacks, later ones their full amount; a
    // negative cost counts as 0.
    const int32_t needed = std::max(entry.level == src_card.level() ? src_card.reqexp() : entry.exp, 0);
    if (use_exp < needed) {
      result.use_exp += use_exp;
      if (&entry == &last) break;
      result.level = entry.level;
      result.exp = needed - use_exp;
      return result;
    }
    // Nothing follows the last entry, so meeting it adds nothing to the amount spent, and what is
    // left over isn't counted.
    if (&entry != &last) result.use_exp += needed;
    use_exp -= needed;
  }
  result.level = last.level;
  result.exp = 0;
  result.level_max = true;
  return result;
}

MasterData::HeroLevelParameta MasterData::CalcHeroParameta(const Hero& src_card, int32_t level) const {
  HeroLevelParameta result{src_card.atk(), src_card.hp(), src_card.spd()};
  // Each step adds the gain of the level being left: from level 3 to 5, steps 3 and 4 count. A
  // step without a matching growth card adds nothing, and a target not above the present level
  // returns the present values.
  for (int32_t step = std::max(src_card.level(), 0); step < level; ++step)
    if (auto* gain = First(_growthCards, [=](const GrowthCard& card) {
          return card.target == GrowthCard::HeroTarget && card.levelFrom <= step && step <= card.levelTo;
        })) {
      result.atk += gain->atk;
      result.hp += gain->hp;
      result.spd += gain->spd;
    }
  return result;
}

TutorSellSettings MasterData::FindTutorSellData(const Tutor& tutor) const {
  const auto& info = tutor.info();
  auto* found =
      info ? First(_tutorSells,
                   [&](const TutorSellSettings& settings) {
                     return settings.sell_type == info->sellType && settings.rare == int32_t(info->rare());
                   })
           : nullptr;
  // A tutor without info or without a matching row yields a default record, so callers need no
  // null check.
  return found ? *found : TutorSellSettings();
}

TutorSellSettings MasterData::GetTutorsSelledData(const std::vector<std::shared_ptr<Tutor>>& tutors) const {
  TutorSellSettings sum;
  for (const auto& tutor : tutors) sum.Marge(FindTutorSellData(*tutor));
  // The contents are built after all tutors are merged, so that they show the summed amounts. The
  // list must hold no null tutor.
  for (const TutorSellSettings::SellData& sold : sum.sell_data)
    sum.content_list.push_back(std::make_shared<Content>(Game::ContentType(sold.content_type), sold.amount,
                                                         std::to_string(sold.id)));
  return sum;
}
