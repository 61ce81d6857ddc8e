#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/ClassInfo.h"

class Card;
class UserItem;

class Record;

// A reward, a price or a gain: a kind, an amount, and a value that names which card or item of that kind. It
// brings the card or item that it stands for, so that screens can show it like an owned one.
class Content {
 public:
  static const engine::ClassInfo& Class();

  Content() = default;
  Content(Game::ContentType type, int32_t amount, std::string value = {});
  Content(const Content& copy, int32_t times)
      : Content(copy._rewardType, copy._amount * times, copy._values) {}

  // Kind, amount and value. Null for an empty record and one without a kind.
  static std::shared_ptr<Content> FromJson(std::string_view json, char separator = '|');
  // From three fields inside a longer record; always there.
  static std::shared_ptr<Content> FromFields(Record& fields);
  static bool IsValidJson(std::string_view json, char separator = '|');

  Game::ContentType rewardType() const { return _rewardType; }
  int32_t amount() const { return _amount; }
  const std::string& values() const { return _values; }
  int32_t id() const { return _id; }  // of the card or item, 0 without one
  const std::shared_ptr<Card>& card() const { return _card; }
  const std::shared_ptr<UserItem>& item() const { return _item; }
  std::string iconId() const;

  std::string contentTypeText() const;         // its name
  std::string contentTypeDescription() const;  // what it is
  std::string text() const;                    // its name with the amount

  // Takes over the amount of another one of the same kind and value.
  bool Add(const Content& other);
  bool IsSameValue(const Content& other) const;
  bool IsSameValue(std::string_view json, char separator) const;

  bool isNew = false;  // a mark for reward screens

 private:
  std::string _Increase() const;

  Game::ContentType _rewardType = Game::ContentType::None;
  int32_t _amount = 0;
  std::string _values;
  int32_t _id = 0;
  std::shared_ptr<Card> _card;
  std::shared_ptr<UserItem> _item;
};
