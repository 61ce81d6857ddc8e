/*
 * Turns the main line's rows into records with a cleared mark, in table order, which is the order
 * of play.
 */
#include "stages/Stages.h"

#include <algorithm>

namespace services {

Json OpenFloors(const Player& player, const Tables& master, int64_t now) {
  const Json cleared = player.data["userData"].value("completedMainlineFloor", Json::array());
  Json floors = Json::array();
  for (Json floor : master.Rows("mainlineFloors")) {
    const std::string entry = floor["zone"].get<std::string>() + "|" + floor["id"].get<std::string>();
    const bool isCleared = std::find(cleared.begin(), cleared.end(), entry) != cleared.end();
    floor["isCleared"] = isCleared ? "1" : "0";
    floors.push_back(Record(floor, now));
    // Comes after the push, so the first floor without a mark is the last one sent.
    if (!isCleared) break;
  }
  return floors;
}

}  // namespace services
