#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/cards/Card.h"

class Tutor;
class UserProfile;

struct UserTeamSlot {
  static const engine::ClassInfo& Class();
  uint32_t uid = 0;  // stays while its card isn't owned
  std::shared_ptr<Card> card;
};

// A team of the player: slots that are empty or hold a card of the inventories. A hero team has its hero, the
// captain, in slot 0 and tutors in the others.
class UserTeam {
 public:
  static const engine::ClassInfo& Class();
  static constexpr uint32_t HELPER_UID = UINT32_MAX;  // the card of a lent tutor
  static constexpr uint32_t UNUSE_HELPER_UID = 0;     // nobody lends one

  UserTeam() = default;
  UserTeam(std::string name, int32_t teamSize);
  virtual ~UserTeam() = default;

  void Setup(UserProfile* owner, const std::vector<uint32_t>& cardUids);
  void SetReference(UserProfile* profile);
  // Finds every card anew, after the inventories changed.
  void CardUpdateData();

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  int32_t teamSize() const { return int32_t(_slots.size()); }
  engine::Ref<UserProfile> owner() const { return _owner; }

  // Slots outside the team are empty, and nothing is put there.
  std::shared_ptr<Card> GetCardAtIndex(int32_t index) const;
  uint32_t GetCardUidAtIndex(int32_t index) const;
  void SetCardUidAtIndex(uint32_t uid, int32_t index);
  void ChangeMember(int32_t index, uint32_t uid) { SetCardUidAtIndex(uid, index); }
  virtual void SetCardAtIndex(std::shared_ptr<Card> card, int32_t index);
  bool ReplaceCardWithUid(uint32_t uid, std::shared_ptr<Card> card);

  // By id: a tutor in any slot but the captain's, a hero in the captain's alone, no card anywhere.
  bool Contains(uint32_t uid, const Card* card) const;
  bool Contains(const Card* card) const;  // this very card
  bool IsEmpty() const { return GetMemberCount() == 0; }
  bool IsFull() const { return GetMemberCount() == teamSize(); }
  int32_t GetMemberCount() const;
  bool CaptainIsHero() const;
  bool IsNeedMinimumMember() const;              // false only for a captain alone
  bool IsOverLoad(const UserTeam& other) const;  // both have the same cards in the same slots
  float GetTeamBonus(bool isEvent) const;        // in percent, with two decimals

  // One text for each slot, joined by ',': the card, which is 0 for an empty slot and a lent card; the card
  // with its monster; the tutor's level.
  virtual std::string ToJson() const;
  virtual std::string ToDebugString() const;
  virtual std::string GetLevels() const;

  void RemoveHelperCard();
  uint32_t GetHelperUserUID() const;

 protected:
  virtual std::shared_ptr<Card> _GetCardFromInventory(uint32_t uid) const;  // slot 0
  std::shared_ptr<Card> _GetTutorFromInventory(uint32_t uid) const;

 private:
  using Slot = UserTeamSlot;
  bool _Has(int32_t index) const { return index >= 0 && index < teamSize(); }
  template <class TextOf>
  std::string _Join(TextOf textOf) const;

  std::string _name;
  std::vector<Slot> _slots;
  engine::Ref<UserProfile> _owner;
};
