/*
 * Keeps the tutor records of the last login beside bonus tables read from CSV, and joins the two
 * by monster id. A card's level bonuses are its own rows followed by those of the default set that
 * its record names, so the join needs the records first and is repeated whenever they change.
 * Lookups by id answer null, or an empty list for family bonuses, when nothing is known.
 * Rebuilding the level tables creates new objects, so a pointer fetched earlier still shows the
 * former bonuses.
 */
#include "data/cards/CardInfoController.h"

#include <algorithm>

#include "app/resource/CSVLoadingController.h"
#include "data/account/AccountReplies.h"
#include "data/records/RecordList.h"
#include "data/records/TableRows.h"

using BonusType = Game::Growth::CardLevelBonusType;

void CardInfoController::Init() {
  SetupWithLevelBonusCSV();
  _SetupTutorGrowthWithCSV("GrowthCard");
  SetupWithFamilyBonusCSV();
}

int32_t CardInfoController::collectableTutorCounts() const {
  return int32_t(std::count_if(GetCardInfos().begin(), GetCardInfos().end(),
                               [](const auto& info) { return info->isCollectable; }));
}
std::shared_ptr<const CardLuckBonusInfo> CardInfoController::GetCardBonusInfoWithId(int32_t monsterId) const {
  auto found = _cardBonusInfos.find(monsterId);
  return found == _cardBonusInfos.end() ? nullptr : found->second;
}
std::shared_ptr<const CardLuckBonusInfo> CardInfoController::GetDefaultCardBonusInfoWithId(int32_t id) const {
  auto found = _defaultCardBonusInfos.find(id);
  return found == _defaultCardBonusInfos.end() ? nullptr : found->second;
}
const std::vector<CardFamilyBonusInfo>& CardInfoController::GetFamilyBonusInfosWithId(
    int32_t monsterId) const {
  // The result is a reference, so the empty answer must outlive the call.
  static const std::vector<CardFamilyBonusInfo> none;
  auto found = _cardFamilyBonusInfos.find(monsterId);
  return found == _cardFamilyBonusInfos.end() ? none : found->second;
}
const TutorGrowthInfo* CardInfoController::GetTutorGrowthInfoWithId(int32_t monsterId) const {
  auto found = _tutorGrowthInfos.find(monsterId);
  return found == _tutorGrowthInfos.end() ? nullptr : &found->second;
}

void CardInfoController::UpdateTutorSettings(const Server::Json::LoginJson& reply) {
  if (!reply.data.tutors) return;
  _cardInfos.Clear();
  for (auto& info : ReadRecords<TutorInfo>(reply.data.tutors, "tutors"))
    _cardInfos.Add(info->monsterId, info);
  // The order matters: default sets are attached by walking the new records, and the records can
  // refresh their bonuses only once the tables are complete.
  SetupWithLevelBonusCSV();
  RefreshCardLevelBonusInTutorInfo();
}

// One row for each card and level, with up to four bonuses.
CardInfoController::BonusTable CardInfoController::_ReadBonuses(const char* table) {
  BonusTable bonuses;
  EachRow(CSVLoadingController::GetInstance()->LoadFile(table), table, [&](TableRow& cells) {
    int32_t id = 0, level = 0;
    cells(id, level);
    CardLuckBonusInfo::List list;
    // Each bonus takes two cells, type and values. The values are read even when the type is None,
    // so that the next pair starts at the right cell.
    for (int i = 0; i < 4; ++i) {
      BonusType type{};
      std::string_view values = cells(type).Next();
      if (type != BonusType::None) list.emplace_back(type, values);
    }
    // Rows with the same id gather in one object, and a repeated level extends the list that is
    // already there.
    auto& bonus = bonuses[id];
    if (!bonus) bonus = std::make_shared<CardLuckBonusInfo>(id);
    bonus->AddNewPropertyList(level, std::make_shared<CardLuckBonusInfo::List>(std::move(list)));
  });
  return bonuses;
}

void CardInfoController::SetupWithLevelBonusCSV() {
  // Both tables are replaced, not extended. Otherwise a second call would append the default
  // bonuses once more.
  _defaultCardBonusInfos = _ReadBonuses("DefaultCardLevelBonus");
  _cardBonusInfos = _ReadBonuses("CardLevelBonus");
  // A shared set follows the card's own bonuses.
  for (const auto& info : GetCardInfos()) {
    auto shared = GetDefaultCardBonusInfoWithId(info->defaultLevelBonusId);
    if (info->defaultLevelBonusId <= 0 || !shared) continue;
    auto& bonus = _cardBonusInfos[info->monsterId];
    if (!bonus) bonus = std::make_shared<CardLuckBonusInfo>(info->monsterId);
    // Levels beyond the normal maximum count too: with a maxLevel of 50 and an extraMaxLevel of
    // 10, defaults up to level 60 are taken over.
    bonus->AddDefaults(*shared, info->maxLevel + info->extraMaxLevel);
  }
}

void CardInfoController::SetupWithFamilyBonusCSV() {
  _cardFamilyBonusInfos.clear();
  EachRow(CSVLoadingController::GetInstance()->LoadFile("CardFamilyBonus"), "CardFamilyBonus",
          [this](TableRow& cells) {
            CardFamilyBonusInfo info;
            std::string_view bonus =
                cells(info.monsterId, info.requiredMonsterId, info.requiredMonsterLevel).Next();
            // One cell holds the type and its values: "7,120,3" splits into type 7 and the values
            // "120,3". The min covers a cell without a comma: "7" leaves empty values instead of
            // removing more characters than there are.
            std::string_view type = bonus.substr(0, bonus.find(','));
            bonus.remove_prefix(std::min(type.size() + 1, bonus.size()));
            info.bonus = CardLevelBonusProperty(BonusType(MParser::ToInt(type)), bonus);
            _cardFamilyBonusInfos[info.monsterId].push_back(std::move(info));
          });
}

void CardInfoController::_SetupTutorGrowthWithCSV(const char* table) {
  EachRow(CV::MCSVFile::LoadFile(table), table, [this](TableRow& cells) {
    TutorGrowthInfo info;
    auto& exps = info.trainingExps;
    cells(info.monsterId, info.canDating, info.appearAtTraining, info.initScore,
          info.initBestTrainingExpFactor, info.trainingScore, exps[0], exps[1], exps[2], exps[3]);
    // The first row for a monster wins, as emplace doesn't overwrite. Entries are never removed,
    // so pointers to them stay valid while the controller lives.
    _tutorGrowthInfos.emplace(info.monsterId, info);
  });
}

void CardInfoController::RefreshCardLevelBonusInTutorInfo() {
  for (const auto& info : GetCardInfos()) info->RefreshCardLevelBonus();
}
