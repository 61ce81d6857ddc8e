#pragma once

#include <map>

#include "data/cards/CardMasters.h"
#include "data/cards/CatcherData.h"
#include "data/cards/Hero.h"
#include "data/skills/EnemyActions.h"
#include "foundation/objects/SceneSingleton.h"

namespace Server::Json {
struct LoginJson;
}

class Tutor;

// The master tables that a full login brings and no other class owns.
class MasterData : public SceneSingleton<MasterData> {
 public:
  // What a hero has at a level.
  struct HeroLevelParameta {
    int32_t atk = 0, hp = 0, spd = 0;
  };
  // What spending experience on a hero does.
  struct UseExpResult {
    int32_t level = 0;
    int32_t exp = 0;      // still missing for the next level
    int32_t use_exp = 0;  // really spent
    bool level_max = false;
  };
  static const engine::ClassInfo& Class();

  void SetData(const Server::Json::LoginJson& json);

  // Null for an unknown id.
  std::shared_ptr<Hero> GetHeroMasterData(int32_t monster_id) const;
  const CatcherData* GetCatcherMasterData(int32_t catcherId) const;
  const EnemyActions* GetEnemyAction(int32_t id) const;
  const EnemyConditionalActions* GetEnemyConditionalActions(int32_t id) const;
  const TutorSkillExpSettings* GetTutorSkillExpData(const Tutor& tutor) const;
  const TutorSkillExpSettings* GetTutorSkillExpData(const Tutor& tutor, int32_t level) const;
  // By level; null for a hero whose kind has none.
  const std::vector<HeroExpSettings>* GetHeroExpSettings(const Hero& src_card) const;

  UseExpResult CalcUseExpHero(int32_t use_exp, const Hero& src_card) const;
  HeroLevelParameta CalcHeroParameta(const Hero& src_card, int32_t level) const;
  TutorSellSettings FindTutorSellData(const Tutor& tutor) const;
  TutorSellSettings GetTutorsSelledData(const std::vector<std::shared_ptr<Tutor>>& tutors) const;

 private:
  std::vector<HeroData> _heroes;
  std::map<int32_t, std::vector<HeroExpSettings>> _heroExps;  // by kind of hero
  std::vector<GrowthCard> _growthCards;
  std::vector<TutorSkillExpSettings> _tutorSkillExps;
  std::vector<TutorSellSettings> _tutorSells;
  std::vector<EnemyActions> _enemyActions;
  std::vector<EnemyConditionalActions> _enemyConditionalActions;
  std::vector<CatcherData> _catchers;
};
