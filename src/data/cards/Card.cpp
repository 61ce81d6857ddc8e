/*
 * Holds one card's state and prepares the values that lists filter and sort by. filterFlags packs
 * its properties into bits, and orderFlag picks one of several integer keys, computed together and
 * kept until the card is marked dirty.
 */
#include "data/cards/Card.h"

#include <algorithm>

#include "data/cards/FilterOrdering.h"
#include "foundation/time/ServerTime.h"

using Game::Element;
using Game::Order;
namespace Filter = Game::Filter;

DESCRIBE(Card, engine::NoBase, {"cardOwnerUid", &Card::cardOwnerUid}, {"monsterId", &Card::_monsterId},
         {"id", &Card::_id}, {"level", &Card::_level}, {"exp", &Card::_exp}, {"reqexp", &Card::_reqexp},
         {"expid", &Card::_expid}, {"helperUserUID", &Card::helperUserUID},
         {"createTime", &Card::_createTime}, {"isOwned", &Card::_isOwned}, {"isAppeared", &Card::isAppeared})

static constexpr int32_t NewSeconds = 1800;

void CheckLevel(int32_t level) {
  if (level > 9999) throw std::invalid_argument("no card has level " + std::to_string(level));
}

Card::Card(int32_t monsterId, uint32_t cardUid, int32_t createTime)
    : _monsterId(monsterId), _id(cardUid), _createTime(createTime) {}

void Card::SetOwned(bool owned) {
  _isOwned = owned;
  // Giving a card up doesn't undo this: it stays marked as appeared.
  if (owned) isAppeared = true;
}

bool Card::isNew() const {
  // Widened to 64 bits so the subtraction can't overflow. A card created at 1000 is new at 2799
  // and no longer at 2800.
  return int64_t{Common::ServerTime::UnixTimestampNow().time} - _createTime < NewSeconds;
}

uint64_t Card::filterFlags() const {
  uint64_t flags = (IsProtected() ? Filter::Protected : Filter::NotProtected) |
                   (IsInUse() ? Filter::InTeam : Filter::NotInTeam);
  Element element = mainElement();
  // The shift relies on the filter bits following the order of the elements from Water to Heart;
  // an element outside that range adds no bit.
  if (element >= Element::Water && element <= Element::Heart)
    flags |= Filter::Water << (int32_t(element) - int32_t(Element::Water));
  return flags;
}

uint64_t Card::_GenderFlag(Game::Gender gender) {
  switch (gender) {
    case Game::Gender::Male:
      return Filter::Male;
    case Game::Gender::Female:
      return Filter::Female;
    case Game::Gender::Undefine:
      return Filter::Undefine;
  }
  return 0;
}

int64_t Card::orderFlag() const {
  // All keys are rebuilt at once, so switching the order afterwards costs just a lookup. An order
  // beyond the array gives 0.
  if (_orderFlagIsDirty) {
    _orderFlags = {};
    _FillOrderFlags(_orderFlags);
    _orderFlagIsDirty = false;
  }
  auto order = size_t(Ordering::lastOrderType());
  return order < _orderFlags.size() ? _orderFlags[order] : 0;
}

// Puts the value from bit 48 up, the monster's part below it and the creation time in the low 32
// bits, so ties fall to the lower parts. The second key goes to the next index, so each ascending
// order must directly follow its descending one.
void Card::_SetKeys(OrderFlags& flags, Order descending, int32_t complement, int32_t value,
                    int64_t monsterPart) const {
  auto key = [=, this](int32_t highest) {
    return static_cast<int64_t>(static_cast<uint64_t>(highest) << 48) | monsterPart |
           static_cast<uint32_t>(_createTime);
  };
  flags[size_t(descending)] = key(complement);
  flags[size_t(descending) + 1] = key(value);
}

void Card::_FillCommonKeys(OrderFlags& flags, int64_t monsterPart) const {
  flags[size_t(Order::CreateTimeDesending)] = (int64_t{0x7FFFFFFF} - _createTime) << 32 | monsterPart >> 16;
  flags[size_t(Order::CreateTimeAscending)] = int64_t{_createTime} << 32 | monsterPart >> 16;
  auto set = [&](Order descending, int64_t value) {
    // The complement turns the order round: attack 300 gives 32467 and 200 gives 32567, so the
    // stronger card has the smaller key.
    _SetKeys(flags, descending, int32_t(0x7FFF - value), int32_t(value), monsterPart);
  };
  set(Order::AtkDesending, atk());
  set(Order::HpDesending, hp());
  set(Order::SpdDesending, spd());
  set(Order::ElementDesending, int32_t(mainElement()));
  _SetKeys(flags, Order::IdDesending, int32_t(0x7FFF - int64_t{_monsterId}), _monsterId, 0);
}

void Card::_SetBonusKeys(OrderFlags& flags, int64_t monsterPart) const {
  constexpr float Most = 1e9f;
  // Two decimals survive as whole numbers: a bonus of 1.5 gives 150, and 65385 as its complement.
  for (auto [order, bonus] : {std::pair(Order::PvpBonusDesending, pvpBonus()),
                              std::pair(Order::EventPvpBonusDesending, pvpEventBonus())})
    _SetKeys(flags, order, int32_t(std::clamp(bonus * -100 + 65535, 0.0f, Most)),
             int32_t(std::clamp(bonus * 100, 0.0f, Most)), monsterPart);
}

std::string Card::SerializeToMPData() const {
  return std::to_string(id()) + "|" + std::to_string(monsterId());
}
