#include "data/game/GameSetting.h"

#include <algorithm>

#include "data/game/GameConst.h"
#include "data/player/PlayerReplies.h"
#include "data/records/RecordList.h"
#include "data/records/TableRows.h"
#include "engine/objects/Global.h"

namespace Game {

namespace {
engine::Global<std::unique_ptr<GameSetting>> setting;
}

ContentType ItemInfo::contentType() const {
  return ConstExtensions::ToContentType(itemType);
}

GameSetting& GameSetting::_Current() {
  if (!*setting) {
    *setting = std::make_unique<GameSetting>(CV::MCSVFile::LoadFile("BaseExp").value_or(CV::MCSVFile()));
  }
  return **setting;
}

GameSetting::GameSetting(const CV::MCSVFile& baseExpCSV) {
  std::vector<Level> rows;
  EachRow(baseExpCSV, "BaseExp", [&](TableRow& cells) {
    Level row;
    cells(row.level, row.cardAccumulated, row.cardRequiredToLevelUp, row.pvpBonus, row.eventPvpBonus);
    rows.push_back(row);
  });
  _SetLevels(rows);
}

GameSetting::GameSetting(const std::vector<std::string>& jsons) {
  std::vector<Level> rows;
  EachRecord(jsons, "tutorBaseExpSettings", [&](std::string_view json) {
    Level row;
    Record{json}(row.level, row.cardRequiredToLevelUp, row.cardAccumulated, row.pvpBonus, row.eventPvpBonus);
    rows.push_back(row);
  });
  _SetLevels(rows);
}

void GameSetting::_SetLevels(const std::vector<Level>& rows) {
  _levels.resize(rows.size() + 1);
  for (const Level& row : rows) {
    if (row.level < 0 || row.level >= std::ssize(_levels)) {
      engine::Log::Error("the level table has no place for level " + std::to_string(row.level));
      continue;
    }
    _levels[static_cast<size_t>(row.level)] = row;
    _cardMaxLevel = std::max(_cardMaxLevel, row.level);
  }
}

void GameSetting::SetupGameSetting(const Server::Json::TextList& baseExpSetting,
                                   const std::optional<Server::Json::SettingJson>& settingJson) {
  GameSetting fresh = baseExpSetting && !baseExpSetting->empty() ? GameSetting(*baseExpSetting) : _Current();
  if (settingJson) fresh._Apply(*settingJson);
  fresh._LoadItems();
  _Current() = std::move(fresh);
}

void GameSetting::_Apply(const Server::Json::SettingJson& json) {
  _maxHeroCapacity = MParser::ToInt(json.heroCapacity);
  _maxTutorCapacity = MParser::ToInt(json.tutorCapacity);
  _diamondExtendInventory = MParser::ToInt(json.diamondExtendInventory);
  _diamondFloorRetry = MParser::ToInt(json.diamondFloorRetry);
  _diamondRestoreStamina = MParser::ToInt(json.diamondRestoreStamina);
  _diamondRestoreTicket = MParser::ToInt(json.diamondRestoreTicket);
  _pvpShuffleConsumeStamina = MParser::ToInt(json.pvpShuffleConsumeStamina);
  _pvpShuffleSpan = MParser::ToInt(json.pvpShuffleSpan);
  _pvpEnterFloorStamina = MParser::ToInt(json.pvpEnterFloorStamina);
  _multiplayRedirectLink = json.multiplayRedirectLink;
  _growthEnterFloorTicket = MParser::ToInt(json.growthEnterFloorTicket);
  // Times are divided by these two, so they never become 0.
  if (int32_t span = MParser::ToInt(json.restoreStaminaTimespan); span > 0) _staminaRechargeSpan = span;
  if (int32_t span = MParser::ToInt(json.restoreTicketTimespan); span > 0) _ticketRechargeSpan = span;
  _guildAirReceiveLimit = MParser::ToInt(json.airRequestLimit);
  _guildChatLink = json.guildChatLink;
  _userReport = MParser::ToBool(json.userReport);
  _buyTutorLimit = MParser::ToInt(json.buyTutorLimit);
  _extendInventorySize = 5;
  _eventBonus = {{Rare::N, MParser::ToFloat(json.normalTutorEventBonus)},
                 {Rare::R, MParser::ToFloat(json.rareTutorEventBonus)},
                 {Rare::SR, MParser::ToFloat(json.superRareTutorEventBonus)},
                 {Rare::UR, MParser::ToFloat(json.ultraRareTutorEventBonus)}};
}

void GameSetting::_LoadItems() {
  _itemInfoDict.clear();
  int32_t id = 0;
  EachRow(CV::MCSVFile::LoadFile("ItemSetting"), "ItemSetting", [&](TableRow& cells) {
    if (cells.Next().empty()) return;
    auto info = std::make_shared<ItemInfo>();
    info->id = ++id;
    cells.Skip(-1)(info->itemId, info->itemType, info->rare, info->element);
    _itemInfoDict[info->itemType].push_back(info);
  });
}

const GameSetting::Level& GameSetting::_LevelAt(int32_t level) const {
  if (level < std::ssize(_levels)) return _levels[static_cast<size_t>(std::max(level, 0))];
  engine::Log::Warning("データの最大レベルを超えてます");
  return _levels.back();
}

int32_t GameSetting::Monster::CardRequiredToLevelUp(int32_t currentLevel, int32_t expFactor) {
  const GameSetting& current = _Current();
  int32_t required = current._LevelAt(currentLevel).cardRequiredToLevelUp;
  return currentLevel < std::ssize(current._levels) ? expFactor * required : required;
}
float GameSetting::Monster::PvpLevelBonus(int32_t currentLevel) {
  return _Current()._LevelAt(currentLevel).pvpBonus;
}
float GameSetting::Monster::EventPvpLevelBonus(int32_t, int32_t currentLevel) {
  return _Current()._LevelAt(currentLevel).eventPvpBonus;
}
float GameSetting::Monster::EventPvpRareBonus(int32_t, Rare rare) {
  const auto& bonuses = _Current()._eventBonus;
  auto bonus = bonuses.find(rare);
  return bonus == bonuses.end() ? 0 : bonus->second;
}

GameSetting::Item::Info GameSetting::Item::GetItemInfo(ItemType itemType, int32_t itemId) {
  for (const Info& info : _Current()._itemInfoDict[itemType])
    if (info->itemId == itemId) return info;
  return nullptr;
}
GameSetting::Item::Info GameSetting::Item::GetItemWithType(ItemType itemType, Rare rare, Element element) {
  for (const Info& info : _Current()._itemInfoDict[itemType])
    if (info->rare == rare && info->element == element) return info;
  return nullptr;
}
int32_t GameSetting::Item::GetItemIdWithType(ItemType itemType, Rare rare, Element element) {
  Info info = GetItemWithType(itemType, rare, element);
  return info ? info->itemId : -1;
}

}  // namespace Game
