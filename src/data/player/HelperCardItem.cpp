/*
 * Turns a '|'-separated record into a lent card and the card into a Tutor for battle. SetData
 * starts from a blank item, checks the number of fields and then reads them strictly in the order
 * of IDX; on failure the item is blank again, and with uid 0 it isn't valid. _ReadCard and
 * _ReadLastLogin are shared with FriendCardItem, whose records differ only after the skill's
 * level.
 */
#include "data/player/HelperCardItem.h"

#include "data/cards/Tutor.h"
#include "data/player/UserTeam.h"
#include "data/records/RecordList.h"

using Self = HelperCardItem;
DESCRIBE(HelperCardItem, engine::NoBase, {"uid", &Self::uid}, {"name", &Self::name},
         {"user_level", &Self::user_level}, {"friend_flag", &Self::friend_flag},
         {"friend_point", &Self::friend_point}, {"last_unix_time", &Self::last_unix_time},
         {"last_login_time", &Self::last_login_time}, {"monster_id", &Self::monster_id},
         {"monster_level", &Self::monster_level}, {"monster_max_level", &Self::monster_max_level},
         {"hp", &Self::hp}, {"atk", &Self::atk}, {"spd", &Self::spd}, {"element", &Self::element},
         {"rarity", &Self::rarity}, {"image_id", &Self::image_id}, {"askillIDs", &Self::askillIDs},
         {"pskillIDs", &Self::pskillIDs}, {"skillLevel", &Self::skillLevel})

void HelperCardItem::SetData(std::string_view record) {
  Init();
  // Exactly 18 fields, so 17 bars.
  if (std::ranges::count(record, '|') + 1 != static_cast<int>(IDX::MAX)) return;
  bool isRead = Attempt("support card", [&] {
    Record fields(record);
    _ReadCard(fields);
    // Whatever isn't "false" counts as a friend, even an empty field.
    friend_flag = fields.Next() != "false";
    fields(friend_point);
    _ReadLastLogin(fields);
  });
  // A read that stops midway leaves some fields filled, so all are reset.
  if (!isRead) Init();
}

void HelperCardItem::_ReadCard(Record& fields) {
  // The default is 1, which would pass IsValid; from 0, the id has to come from the record.
  monster_id = 0;
  fields(uid, name, user_level, monster_id, hp, atk, spd, monster_level, monster_max_level, element, rarity,
         image_id, askillIDs[0], pskillIDs, skillLevel);
  // Checking the higher of the two levels covers both.
  CheckLevel(std::max(monster_level, monster_max_level));
}

void HelperCardItem::_ReadLastLogin(Record& fields) {
  fields(last_login_time);
  // Drops the fraction: "12.5" gives 12. Without a dot, find returns npos and substr keeps the
  // whole text.
  last_unix_time = MParser::ToUInt(std::string_view(last_login_time).substr(0, last_login_time.find('.')));
}

// The id of -1 is what makes IsUse false. The uid isn't touched, so on a blank item IsValid stays
// false too.
void HelperCardItem::SetUnSelectData() {
  monster_id = UNSELECT_MONSTER_ID;
  name = "助っ人を使わない";
}

std::shared_ptr<Tutor> HelperCardItem::MakeTutor() const {
  auto tutor = std::make_shared<Tutor>(Tutor::Values{.monsterId = monster_id,
                                                     .level = monster_level,
                                                     .extendedMaxLevel = monster_max_level,
                                                     .hp = hp,
                                                     .atk = atk,
                                                     .spd = spd,
                                                     .skillLevel = skillLevel,
                                                     .uniqueId = UserTeam::HELPER_UID});
  // Every helper's card fights under the same uniqueId, so the lender's uid is passed separately.
  tutor->SetHelper(uid);
  // Only the first active skill is used, with 0 when there is none; the passive ones all go along.
  tutor->SetActiveSkill(askillIDs.empty() ? 0 : askillIDs[0], skillLevel);
  tutor->SetPassiveSkill({pskillIDs.begin(), pskillIDs.end()});
  return tutor;
}
