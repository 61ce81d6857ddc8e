/*
 * Reads a catcher's record and names its type in the player's language.
 */
#include "data/cards/CatcherData.h"

#include "data/records/Record.h"
#include "foundation/text/Locale.h"

void CatcherData::SetParam(std::string_view json) {
  Record fields(json, 4);
  // The fourth field is a list of its own, separated by commas: "2,0,1,1" gives damage 2, length 0
  // and one further line.
  std::string_view shot = fields(id, type, level).Next();
  Record(shot, ',')(damage, length, catcherNum, canReflect);
  // 0 stands for the normal length.
  if (length == 0) length = 100;
}

std::string CatcherData::GetName() const {
  switch (type) {
    case CatcherType::NONE:
      return Common::Locale::Get("D_BATTLE_TEXT_TUJOU");
    case CatcherType::REFLECTION:
      return Common::Locale::Get("D_BATTLE_TEXT_HANSHA");
    case CatcherType::BREAKING:
      return Common::Locale::Get("D_BATTLE_TEXT_HAKAI");
    case CatcherType::SPLIT:
      return Common::Locale::Get("D_BATTLE_TEXT_SANDAN");
  }
  return "";
}
