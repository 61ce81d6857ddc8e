#pragma once

#include "data/cards/TutorInfo.h"
#include "data/records/IdTable.h"
#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct LoginJson;
}

// The master records of all tutor cards, from the login, and the tables of their bonuses in raising runs.
class CardInfoController : public Singleton<CardInfoController> {
 public:
  void Init();

  std::shared_ptr<TutorInfo> GetCardInfoWithId(int32_t monsterId) const {  // null for an unknown one
    return _cardInfos.Find(monsterId);
  }
  const std::vector<std::shared_ptr<TutorInfo>>& GetCardInfos() const { return _cardInfos.List(); }
  int32_t collectableTutorCounts() const;
  std::shared_ptr<const CardLuckBonusInfo> GetCardBonusInfoWithId(int32_t monsterId) const;
  // A set that many cards share.
  std::shared_ptr<const CardLuckBonusInfo> GetDefaultCardBonusInfoWithId(int32_t id) const;
  const std::vector<CardFamilyBonusInfo>& GetFamilyBonusInfosWithId(int32_t monsterId) const;
  const TutorGrowthInfo* GetTutorGrowthInfoWithId(int32_t monsterId) const;

  // Replaces all of them by a login's; a reply without the list keeps them.
  void UpdateTutorSettings(const Server::Json::LoginJson& reply);

  // Read the tables anew, as when downloaded ones took their place.
  void SetupWithLevelBonusCSV();
  void SetupWithFamilyBonusCSV();
  void RefreshCardLevelBonusInTutorInfo();

 private:
  using BonusTable = std::unordered_map<int32_t, std::shared_ptr<CardLuckBonusInfo>>;
  static BonusTable _ReadBonuses(const char* table);
  void _SetupTutorGrowthWithCSV(const char* table);

  IdTable<TutorInfo> _cardInfos;
  BonusTable _cardBonusInfos, _defaultCardBonusInfos;
  std::unordered_map<int32_t, std::vector<CardFamilyBonusInfo>> _cardFamilyBonusInfos;
  std::unordered_map<int32_t, TutorGrowthInfo> _tutorGrowthInfos;
};
