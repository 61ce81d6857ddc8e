/*
 * Reads a friend's record into the card fields of the base class plus the favorite mark, and
 * orders friends for the sorted lists.
 */
#include "data/player/FriendCardItem.h"

#include <algorithm>

#include "data/records/Record.h"
#include "data/records/RecordList.h"

void FriendCardItem::SetData(std::string_view record) {
  Init();
  // Init assigns only the base part, so the mark from an earlier record has to be cleared here.
  favorite = false;
  // The 15 fields up to the skill's level are required.
  if (std::ranges::count(record, '|') + 1 < static_cast<int>(IDX::LAST_LOGIN)) return;
  bool isRead = Attempt("friend", [&] {
    Record fields(record);
    _ReadCard(fields);
    _ReadLastLogin(fields);
    favorite = fields.Next() == "1";
  });
  if (!isRead) Init();
}

bool FriendCardItem::ComesBefore(const FriendCardItem& other, FriendListSort key, bool descending) const {
  auto valueOf = [index = static_cast<size_t>(key)](const FriendCardItem& item) {
    // The order must match FriendListSort, whose value is the index.
    const int64_t values[] = {item.user_level,     item.element,     item.hp,     item.atk,     item.spd,
                              item.last_unix_time, item.regist_time, item.rarity, item.favorite};
    return index < std::size(values) ? values[index] : 0;
  };
  // Swapping the sides, rather than negating, keeps equal items unordered both ways, as std::sort
  // requires.
  return descending ? valueOf(other) < valueOf(*this) : valueOf(*this) < valueOf(other);
}
