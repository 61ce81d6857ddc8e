#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "server/TextList.h"

namespace Server::Json {
struct SettingJson;
}

namespace CV {
class MCSVFile;
}

namespace Game {

// One kind of item that the player can own.
struct ItemInfo {
  int32_t id = 0;  // in load order, from 1
  ItemType itemType{};
  int32_t itemId = 0;  // within its kind
  Rare rare{};
  Element element{};  // `None` for items of no element

  ContentType contentType() const;
};

// The global numbers of the game that the server may change: prices, limits, recharge times, the level table
// of tutors and the list of items. Read through the groups below; before the first login they come from the
// table files.
class GameSetting {
 public:
  struct Player {
    static int32_t StaminaRechargeSpan() { return _Current()._staminaRechargeSpan; }  // seconds a point
    static int32_t TicketRechargeSpan() { return _Current()._ticketRechargeSpan; }
    static constexpr int32_t maxTeamCount = 5;
  };
  struct Monster {
    static int32_t CardRequiredToLevelUp(int32_t currentLevel, int32_t expFactor);
    static float PvpLevelBonus(int32_t currentLevel);
    static float EventPvpLevelBonus(int32_t monsterId, int32_t currentLevel);
    static float EventPvpRareBonus(int32_t monsterId, Rare rare);
    static int32_t maxLevel() { return _Current()._cardMaxLevel; }
  };
  struct Inventory {
    static int32_t maxHeroCapacity() { return _Current()._maxHeroCapacity; }
    static int32_t maxTutorCapacity() { return _Current()._maxTutorCapacity; }
  };
  struct Diamond {
    static int32_t diamondExtendInventory() { return _Current()._diamondExtendInventory; }
    static int32_t diamondFloorRetry() { return _Current()._diamondFloorRetry; }
    static int32_t diamondRestoreStamina() { return _Current()._diamondRestoreStamina; }
    static int32_t diamondRestoreTicket() { return _Current()._diamondRestoreTicket; }
    static int32_t extendInventorySize() { return _Current()._extendInventorySize; }
    static int32_t restoreTicketAmount() { return _Current()._restoreTicketAmount; }
    static int32_t gpContinueDiamondCost() { return _Current()._gpContinueDiamondCost; }
  };
  struct Battle {
    static int32_t shuffleConsumeStamina() { return _Current()._pvpShuffleConsumeStamina; }
    static int32_t shuffleSpan() { return _Current()._pvpShuffleSpan; }
    static int32_t enterFloorStamina() { return _Current()._pvpEnterFloorStamina; }
    static const std::string& multiplayRedirectLink() { return _Current()._multiplayRedirectLink; }
  };
  struct Growth {
    static int32_t enterFloorTicket() { return _Current()._growthEnterFloorTicket; }
  };
  struct Guild {
    static int32_t airReceiveLimit() { return _Current()._guildAirReceiveLimit; }
    static int32_t createDiamondCost() { return _Current()._guildCreateDiamondCost; }
    static const std::string& guildChatLink() { return _Current()._guildChatLink; }
  };
  struct Item {
    using Info = std::shared_ptr<const ItemInfo>;
    static Info GetItemInfo(ItemType itemType, int32_t itemId);
    static Info GetItemWithType(ItemType itemType, Rare rare, Element element);
    // -1 without one.
    static int32_t GetItemIdWithType(ItemType itemType, Rare rare, Element element);
  };
  struct Watchdog {
    static bool userReport() { return _Current()._userReport; }
  };

  // Applies a full login reply. Nothing changes when a part of it can't be read.
  static void SetupGameSetting(const Server::Json::TextList& baseExpSetting,
                               const std::optional<Server::Json::SettingJson>& settingJson);

  explicit GameSetting(const CV::MCSVFile& baseExpCSV);
  explicit GameSetting(const std::vector<std::string>& jsons);

 private:
  struct Level {
    int32_t level = 0, cardRequiredToLevelUp = 0, cardAccumulated = 0;
    float pvpBonus = 0, eventPvpBonus = 0;
  };
  static GameSetting& _Current();
  void _SetLevels(const std::vector<Level>& rows);
  const Level& _LevelAt(int32_t level) const;
  void _Apply(const Server::Json::SettingJson& json);
  void _LoadItems();

  int32_t _maxHeroCapacity = 50, _maxTutorCapacity = 999;
  int32_t _diamondExtendInventory = 1, _diamondFloorRetry = 1, _diamondRestoreStamina = 1,
          _diamondRestoreTicket = 1;
  int32_t _extendInventorySize = 5, _restoreTicketAmount = 1, _gpContinueDiamondCost = 5;
  int32_t _pvpShuffleConsumeStamina = 0, _pvpShuffleSpan = 0, _pvpEnterFloorStamina = 0;
  std::string _multiplayRedirectLink;
  int32_t _growthEnterFloorTicket = 0;
  int32_t _staminaRechargeSpan = 180, _ticketRechargeSpan = 21600;
  int32_t _guildAirReceiveLimit = 36, _guildCreateDiamondCost = 50;
  std::string _guildChatLink;
  bool _userReport = true;
  int32_t _buyTutorLimit = 20;
  std::map<Rare, float> _eventBonus;
  std::vector<Level> _levels;  // by level, from an empty level 0
  int32_t _cardMaxLevel = 0;
  std::map<ItemType, std::vector<Item::Info>> _itemInfoDict;
};

}  // namespace Game
