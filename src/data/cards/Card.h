#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "data/skills/SkillData.h"
#include "engine/objects/Owner.h"

namespace CV {

struct IFilterable {
  virtual uint64_t filterFlags() const = 0;

 protected:
  ~IFilterable() = default;
};
struct IOrderable {
  virtual int64_t orderFlag() const = 0;  // for the order that was chosen last

 protected:
  ~IOrderable() = default;
};
// What an inventory holds.
struct IItem : IOrderable, IFilterable {
  virtual uint32_t id() const = 0;
  virtual void SetOwner(engine::Identity inventory) = 0;  // none when it leaves

 protected:
  ~IItem() = default;
};

}  // namespace CV

// The groups of bits by which lists are filtered; an item passes when it shares a bit with the filter in
// each.
namespace Game::Filter {
inline constexpr uint64_t InTeam = 0x1, NotInTeam = 0x2, TeamGroup = 0x3;
inline constexpr uint64_t Protected = 0x4, NotProtected = 0x8, ProtectionGroup = 0xC;
inline constexpr uint64_t Water = 0x80, Fire = 0x100, Grass = 0x200, Light = 0x400, Dark = 0x800,
                          Heart = 0x1000, ElementGroup = 0x1FC0;
inline constexpr uint64_t N = 0x2000, R = 0x8000, SR = 0x20000, UR = 0x80000, RareGroup = 0x1FE000;
inline constexpr uint64_t Male = 0x200000, Female = 0x400000, Undefine = 0x800000, GenderGroup = 0xE00000;
inline constexpr uint64_t CanDate = 0x1000000, CannotDate = 0x2000000, DatingGroup = 0x3000000;
inline constexpr uint64_t HP = 0x4000000, ATK = 0x8000000, SPD = 0x10000000, RoleGroup = 0x1C000000;
inline constexpr uint64_t All = ~uint64_t{0};
}  // namespace Game::Filter

// Levels are counted through, so a record with one that no card can have is damaged: it throws.
void CheckLevel(int32_t level);

// A character that can be collected: a tutor from the gacha or a hero that the player raised.
class Card : public CV::IItem {
 public:
  static const engine::ClassInfo& Class();

  Card() = default;
  Card(int32_t monsterId, uint32_t cardUid, int32_t createTime);
  Card(const Card& copy) = default;
  virtual ~Card() = default;

  uint32_t id() const override { return _id; }
  int32_t monsterId() const { return _monsterId; }
  int32_t createTime() const { return _createTime; }
  virtual int32_t level() const { return _level; }
  int32_t exp() const { return _exp; }
  int32_t reqexp() const { return _reqexp; }  // still missing for the next level
  int32_t expid() const { return _expid; }

  bool isOwned() const { return _isOwned; }
  void SetOwned(bool owned);  // an owned card has also appeared
  bool isNew() const;
  void SetHelper(uint32_t uid) { helperUserUID = uid; }
  bool isHelper() const { return helperUserUID != 0; }

  virtual bool IsHero() const { return false; }
  virtual bool IsTutor() const { return false; }
  virtual std::string name() const = 0;
  virtual Game::Element mainElement() const = 0;
  virtual Game::Role role() const = 0;
  virtual Long hp() const = 0;
  virtual Long atk() const = 0;
  virtual Long spd() const = 0;
  virtual std::vector<Long> activeSkillIds() const = 0;
  virtual std::vector<Long> passiveSkillIds() const = 0;
  virtual Long activeSkillLevel() const = 0;
  virtual std::vector<std::shared_ptr<ActiveSkillData>> activeSkills() const = 0;
  virtual std::vector<std::shared_ptr<PassiveSkillData>> passiveSkills() const = 0;
  virtual std::vector<std::shared_ptr<BossSkillData>> bossSkills() const = 0;
  virtual std::vector<std::shared_ptr<PassiveSkillData>> bossPassiveSkills() const = 0;
  virtual int32_t imageId() const = 0;
  virtual float pvpBonus() const = 0;
  virtual float pvpEventBonus() const = 0;
  virtual Game::Gender gender() const = 0;
  virtual bool IsProtected() const = 0;
  virtual bool IsInUse() const = 0;
  virtual bool IsLocal() const = 0;  // held by one of the local player's inventories

  uint64_t filterFlags() const override;
  int64_t orderFlag() const override;
  void SetOwner(engine::Identity) override {}
  // A newer record of the same card has changed it: its sort keys are made anew.
  void UpdateCardAttributes() { _orderFlagIsDirty = true; }

  std::string SerializeToMPData() const;  // "id|monster id"
  std::string ToTupleString() const { return std::to_string(id()); }
  std::string ToShortTupleString() const { return std::to_string(monsterId()); }

  std::string cardOwnerUid;    // of another player's card in a shared battle
  uint32_t helperUserUID = 0;  // who lends the card
  bool isAppeared = true;      // it has been seen: the gallery tells

 protected:
  // One sort key for each order; they are compared ascending.
  using OrderFlags = std::array<int64_t, size_t(Game::Order::COUNT)>;
  virtual void _FillOrderFlags(OrderFlags& flags) const { _FillCommonKeys(flags, _MonsterPart()); }
  // Cards that differ in nothing else are sorted by monster, unless its part is 0, and by creation time.
  void _FillCommonKeys(OrderFlags& flags, int64_t monsterPart) const;
  // The keys of a descending order and of its ascending counterpart.
  void _SetKeys(OrderFlags& flags, Game::Order descending, int32_t complement, int32_t value,
                int64_t monsterPart) const;
  void _SetBonusKeys(OrderFlags& flags, int64_t monsterPart) const;
  int64_t _MonsterPart() const { return static_cast<int64_t>(_monsterId) << 32; }
  static uint64_t _GenderFlag(Game::Gender gender);

  int32_t _monsterId = 0;
  uint32_t _id = 0;
  int32_t _level = 0, _exp = 0, _reqexp = 0, _expid = 0;
  int32_t _createTime = 0;

 private:
  bool _isOwned = true;
  mutable bool _orderFlagIsDirty = true;
  mutable OrderFlags _orderFlags{};
};
