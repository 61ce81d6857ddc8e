/*
 * Fills the master records for card growth, skill costs and sales from their field lists, whose
 * order is fixed by the argument order of each call. Sale yields can then be summed over several
 * cards with Marge.
 */
#include "data/cards/CardMasters.h"

#include <algorithm>

#include "data/records/Record.h"

void HeroExpSettings::SetParam(std::string_view json) {
  Record(json, 3)(expid, level, exp);
}
void GrowthCard::SetParam(std::string_view json) {
  Record(json, 7)(target, role, levelFrom, levelTo, hp, atk, spd);
}
void TutorSkillExpSettings::SetParam(std::string_view json) {
  Record(json, 4)(rare, level, exp, coin);
}

void TutorSellSettings::SetParam(std::string_view json) {
  std::vector<int32_t> sold[5];
  Record(json, 8)(rare, sell_type, sold[0], sold[1], sold[2], sold[3], sold[4], coin);
  // A slot counts only with exactly three numbers and a type other than 0: {2,15,3} is kept, an
  // empty one is skipped.
  for (const std::vector<int32_t>& item : sold)
    if (item.size() == 3 && item[0] != 0) sell_data.push_back({item[0], item[1], item[2]});
}

// Items are equal when type and id both match: 3 and 4 of the same item become one entry of 7.
// content_list stays as it is.
void TutorSellSettings::Marge(const TutorSellSettings& other) {
  coin += other.coin;
  for (const SellData& sold : other.sell_data) {
    if (sold.content_type == 0 || sold.id == 0) continue;
    auto known = std::find_if(sell_data.begin(), sell_data.end(), [&](const SellData& has) {
      return has.content_type == sold.content_type && has.id == sold.id;
    });
    if (known == sell_data.end())
      sell_data.push_back(sold);
    else
      known->amount += sold.amount;
  }
}
