#include "data/game/Content.h"

#include <cctype>

#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/game/AssetManager.h"
#include "data/game/GameConst.h"
#include "data/player/UserItem.h"
#include "data/records/Record.h"
#include "foundation/text/Locale.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using Game::ContentType;

DESCRIBE(Content, engine::NoBase, {"rewardType", &Content::_rewardType}, {"amount", &Content::_amount},
         {"values", &Content::_values}, {"id", &Content::_id}, {"card", &Content::_card},
         {"item", &Content::_item}, {"isNew", &Content::isNew})

Content::Content(ContentType type, int32_t amount, std::string value)
    : _rewardType(type), _amount(amount), _values(std::move(value)) {
  switch (type) {
    case ContentType::Tutor:
      _id = MParser::ToInt(_values);
      _card = std::make_shared<Tutor>(Tutor::Values{.monsterId = _id, .level = 1, .skillLevel = 1});
      break;
    case ContentType::Hero:
      _id = MParser::ToInt(_values);
      _card = Hero::OfMaster(_id);
      break;
    case ContentType::ItemConsume:
    case ContentType::GrowthItem:
    case ContentType::LuckyDrawTicket:
    case ContentType::LuckyDrawCoin:
    case ContentType::LevelUpCard:
    case ContentType::MaxLevelUpCard:
    case ContentType::ExpRoll:
      _id = MParser::ToInt(_values);
      _item = std::make_shared<UserItem>(type == ContentType::ItemConsume
                                             ? Game::ItemType::ItemConsume
                                             : Game::ConstExtensions::ToItemType(type),
                                         _id, _amount);
      break;
    case ContentType::Chest:
    case ContentType::NewChest:
      _id = MParser::ToInt(_values);
      break;
    default:
      break;
  }
}

static bool IsKind(ContentType type) {
  return type == ContentType::StaminaPoint || type == ContentType::Chest ||
         (type != ContentType::None && std::isalpha(EnumName(type).front()));
}

bool Content::IsValidJson(std::string_view json, char separator) {
  ContentType type{};
  Record(json, separator)(type);
  return IsKind(type);
}

std::shared_ptr<Content> Content::FromJson(std::string_view json, char separator) {
  ContentType type{};
  int32_t amount = 0;
  std::string value;
  Record fields(json, separator);
  fields(type);
  if (!IsKind(type) || !fields.HasMore()) return nullptr;
  fields(amount, value);
  return std::make_shared<Content>(type, amount, std::move(value));
}

std::shared_ptr<Content> Content::FromFields(Record& fields) {
  ContentType type{};
  int32_t amount = 0;
  std::string value;
  fields(type, amount, value);
  return std::make_shared<Content>(type, amount, std::move(value));
}

std::string Content::iconId() const {
  return AssetManager::Icon::GetIconIdAsString(_rewardType, _id);
}

// What the player gets more of: " + 5".
std::string Content::_Increase() const {
  switch (_rewardType) {
    case ContentType::MaxStamina:
    case ContentType::MaxTicket:
      return " + " + std::to_string(_amount);
    case ContentType::InventorySlots:
      return " + " + std::to_string(_amount * 5);
    default:
      return "";
  }
}

std::string Content::contentTypeText() const {
  if (_card) return _card->name();
  if (_rewardType == ContentType::FriendPoint) return "フレンドポイント";
  if (_rewardType == ContentType::ItemConsume) return Locale::Get("ITEM_CONSUME_NAME_" + iconId());
  return Locale::Get("ICON_" + iconId());
}

std::string Content::contentTypeDescription() const {
  if (_card) return _card->name();
  if (_rewardType == ContentType::FriendPoint) return "";
  if (_rewardType == ContentType::ItemConsume) return Locale::Get("ITEM_CONSUME_DISC_" + iconId());
  return Locale::Get("ICON_DESC_" + iconId()) + _Increase();
}

std::string Content::text() const {
  if (_rewardType == ContentType::StaminaPoint) return Locale::Get("CONTENT_TEXT_STAMINAPOINT");
  if (!_Increase().empty()) return contentTypeText() + _Increase();
  std::string name = contentTypeText();
  if (auto tutor = std::dynamic_pointer_cast<Tutor>(_card))
    name = "[" + EnumName(tutor->rare()) + "] " + tutor->nameForGrowth();
  return name + " x " + CV::ShortcutExtensions::ToThousandsSeparators(_amount);
}

bool Content::Add(const Content& other) {
  if (other._rewardType != _rewardType || other._values != _values) return false;
  _amount += other._amount;
  return true;
}
bool Content::IsSameValue(const Content& other) const {
  return _rewardType == other._rewardType && _amount == other._amount && _values == other._values;
}
bool Content::IsSameValue(std::string_view json, char separator) const {
  return json ==
         std::to_string(int32_t(_rewardType)) + separator + std::to_string(_amount) + separator + _values;
}
