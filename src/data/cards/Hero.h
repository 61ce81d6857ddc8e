#pragma once

#include <optional>

#include "data/cards/Card.h"
#include "data/cards/TutorInfo.h"
#include "data/records/MasterDataBase.h"

class UserTeam;

// A character that the player raised and named.
class Hero : public Card {
 public:
  static const engine::ClassInfo& Class();

  struct Values {
    int32_t monsterId = 0;
    uint32_t heroUid = 0;
    std::string name;
    int32_t hp = 0, atk = 0, spd = 0;
    Game::Tier tier = Game::Tier::T8;
    int32_t score = 0, coins = 0, createTime = 0, level = 0, exp = 0, reqexp = 0;
    Game::Role role{};
    int32_t expid = 0, catcherId = 0;
  };
  // An enemy of a floor, and what the floor says of its place.
  struct Enemy {
    std::shared_ptr<Hero> hero;
    int32_t remainHp = -1;
    int32_t obstacleId = 0, bubblePattern = 0, conditionId = 0, actionId = 0;
  };

  Hero() = default;
  explicit Hero(Values values);
  // What a reward shows: the hero of the master records, whose name is read when it is shown.
  static std::shared_ptr<Hero> OfMaster(int32_t monsterId);
  static std::shared_ptr<Hero> FromJson(std::string_view json, char separator = '|',
                                        bool is_master_data = false);
  static std::shared_ptr<Hero> FromJsonForMaster(std::string_view json, char separator);
  static Enemy FromEnemyJson(std::string_view json, char separator);
  // Takes over all that a newer record says. Whoever holds or shows this hero goes on with the new values.
  void UpdateBasic(const Hero& newer);
  bool IsHero() const override { return true; }

  std::string name() const override;
  Game::Tier tier() const { return _tier; }
  int32_t coins() const { return _coins; }  // what it sells for
  int32_t score() const { return _score; }
  bool isEnemy() const { return _isEnemy; }
  Game::Role role() const override { return _role; }
  const WarriorData& warriorData() const { return _warriorData; }
  Game::Element mainElement() const override;
  Game::Gender gender() const override;
  int32_t imageId() const override;
  Long hp() const override { return _warriorData.baseHp; }
  Long atk() const override { return _warriorData.baseAtk; }
  Long spd() const override { return _warriorData.baseSpd; }
  float pvpBonus() const override;
  float pvpEventBonus() const override;

  std::vector<Long> activeSkillIds() const override { return _warriorData.activeSkillIds(); }
  std::vector<Long> passiveSkillIds() const override { return _warriorData.passiveSkillIds(); }
  Long activeSkillLevel() const override { return _warriorData.activeSkillLevel(); }
  std::vector<std::shared_ptr<ActiveSkillData>> activeSkills() const override {
    return _warriorData.GetActiveSkills();
  }
  std::vector<std::shared_ptr<PassiveSkillData>> passiveSkills() const override {
    return _warriorData.GetPassiveSkills();
  }
  std::vector<std::shared_ptr<BossSkillData>> bossSkills() const override {
    return _warriorData.GetBossSkills();
  }
  std::vector<std::shared_ptr<PassiveSkillData>> bossPassiveSkills() const override {
    return _warriorData.GetBossPassiveSkills();
  }
  void SetActiveSkills(std::vector<Long> ids, Long level) {
    _warriorData.SetActiveSkills(std::move(ids), level);
  }
  void SetPassiveSkills(std::vector<Long> ids) { _warriorData.SetPassiveSkillIds(std::move(ids)); }

  // The tutors that raised it: up to five, each with its level then.
  void SetTutors(std::vector<int32_t> ids, std::vector<int32_t> levels);
  void SetTutors(const UserTeam& tutorTeam);
  const std::vector<int32_t>& GetTutorsIds() const { return _tutorIds; }
  const std::vector<int32_t>& GetTutorsLevels() const { return _tutorLevels; }

  void SetOwner(engine::Identity inventory) override { _inventory = inventory; }
  bool IsLocal() const override { return _inventory.Alive(); }
  bool IsProtected() const override;
  bool IsInUse() const override;
  Game::FavouriteIcon GetFavouriteIcon() const;
  void SetFavouriteIcon(Game::FavouriteIcon icon);  // any icon makes it a favourite
  uint64_t filterFlags() const override;

  int32_t MasterMaxLevel = 0;

 protected:
  void _FillOrderFlags(OrderFlags& flags) const override;

 private:
  std::shared_ptr<TutorInfo> _Master() const;  // of its character; null for one without a card

  std::optional<std::string> _name;  // the master record's without one
  WarriorData _warriorData;
  Game::Tier _tier = Game::Tier::T8;
  Game::Role _role{};
  int32_t _coins = 0, _score = 0;
  bool _isEnemy = false;
  std::vector<int32_t> _tutorIds, _tutorLevels;
  engine::Identity _inventory;
};

// A master record: the hero as it is at level 1.
struct HeroData : MasterDataBase {
  std::shared_ptr<Hero> hero;
  void SetParam(std::string_view json) override { hero = Hero::FromJsonForMaster(json, '|'); }
};
