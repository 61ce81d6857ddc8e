#include "data/game/GameConst.h"

#include <array>
#include <utility>

#include "engine/objects/Global.h"
#include "engine/platform/Settings.h"

namespace {

struct Adjustable {
  Long enemyHPRate = 1, enemySpeedRate = 1;
  GameConfig::GPType gamePlayType = GameConfig::NormalJP;
};
engine::Global<Adjustable> adjustable;

const engine::Setting senderId("push-sender-id", "000000000000",
                               "the application's number at the push service");
const engine::Setting attributionKey("attribution-key", "", "the developer key of the install attribution");
const engine::Setting attributionAppId("attribution-app-id", "example.orlunde",
                                       "the application's name at the install attribution");

}  // namespace

GameConfig::GPType& GameConfig::GamePlayType() {
  return adjustable->gamePlayType;
}

std::string GameConfig::GoogleCloudMessagingSenderID() {
  return senderId.Get();
}
std::string GameConfig::TallyhookSDKKey() {
  return attributionKey.Get();
}
std::string GameConfig::TallyhookAppId() {
  return attributionAppId.Get();
}

namespace Game {

Long& Const::GPSetting::enemyHPRate() {
  return adjustable->enemyHPRate;
}
Long& Const::GPSetting::enemySpeedRate() {
  return adjustable->enemySpeedRate;
}

std::string_view Client::ErrorCode::ToLabel(int32_t errorCode) {
  switch (errorCode) {
    case LACK_STAMINA:
      return "LABEL_LACK_STAMINA";
    case LACK_TICKET:
      return "LABEL_LACK_TICKET";
    case LACK_DIAMOND:
      return "SHOP_LACK_DIAMOND";
    case LACK_COIN:
      return "LABEL_LACK_COIN";
    case LACK_EXP_ROLL:
      return "LABEL_LACK_EXP_ROLL";
    case LACK_FRAGMENT:
      return "LABEL_LACK_FRAGMENT";
    case LACK_MAX_STAMINA:
      return "LABEL_LACK_MAX_STAMINA";
    case LACK_MAX_TICKET:
      return "LABEL_LACK_MAX_TICKET";
    case LACK_TUTOR:
      return "LABEL_LACK_TUTOR";
    case LACK_GROWTH_ITEM:
      return "LABEL_LACK_GROWTH_ITEM";
    case LACK_LUCKYDRAW_TICKET:
      return "LABEL_LACK_LUCKYDRAW_TICKET";
    case LACK_LUCKYDRAW_COIN:
      return "LABEL_LACK_LUCKYDRAW_COIN";
    case LACK_LEVELUP_CARD:
      return "LABEL_LACK_LEVELUP_CARD";
    case LACK_MAX_LEVELUP_CARD:
      return "LABEL_LACK_MAX_LEVELUP_CARD";
    case LACK_DUNGEON_KEY:
      return "LABEL_LACK_DUNGEON_KEY";
    case INVENTORY_FULL:
      return "LABEL_INVENTORY_FULL";
    case EVENT_EXPIRED:
      return "LABEL_EVENT_EXPIRED";
    case NOT_AVAILABLE:
      return "LABEL_NOT_AVAILABLE";
    default:
      return "";
  }
}

PvpClass ConstExtensions::ClassDown(PvpClass grade) {
  return grade == PvpClass::LOWEST ? grade : PvpClass(int32_t(grade) - 1);
}
PvpClass ConstExtensions::ClassUp(PvpClass grade) {
  return grade == PvpClass::HIGHEST ? grade : PvpClass(int32_t(grade) + 1);
}

namespace {
// What consumable items are worth as contents is told in one direction only.
constexpr std::array<std::pair<ItemType, ContentType>, 6> itemContents{{
    {ItemType::GrowthItem, ContentType::GrowthItem},
    {ItemType::LuckyDrawTicket, ContentType::LuckyDrawTicket},
    {ItemType::LuckyDrawCoin, ContentType::LuckyDrawCoin},
    {ItemType::LevelUpCard, ContentType::LevelUpCard},
    {ItemType::MaxLevelUpCard, ContentType::MaxLevelUpCard},
    {ItemType::ExpRoll, ContentType::ExpRoll},
}};
}  // namespace

ContentType ConstExtensions::ToContentType(ItemType itemType) {
  if (itemType == ItemType::ItemConsume) return ContentType::ItemConsume;
  for (auto [item, content] : itemContents)
    if (item == itemType) return content;
  return ContentType::None;
}
ItemType ConstExtensions::ToItemType(ContentType contentType) {
  for (auto [item, content] : itemContents)
    if (content == contentType) return item;
  return ItemType::GrowthItem;
}

}  // namespace Game
