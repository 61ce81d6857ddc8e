#include "data/player/FriendCardItem.h"

#include <algorithm>

#include "data/records/Record.h"
#include "data/records/RecordList.h"

void FriendCardItem::SetData(std::string_view record) {
  Init();
  favorite = false;
  if (std::ranges::count(record, '|') + 1 < static_cast<int>(IDX::LAST_LOGIN)) return;
  bool isRead = Attempt("friend", [&] {
    Record fields(record);
    _ReadCard(fields);
    _ReadLastLogin(fields);
    favorite = fields.Next() == "1";
  });
  if (!isRead) Init();
}
