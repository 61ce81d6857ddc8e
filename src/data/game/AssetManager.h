#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/game/GameEnums.h"
#include "foundation/objects/Singleton.h"

// The icons of rewards and prices.
class AssetManager : public Singleton<AssetManager> {
 public:
  struct Icon {
    // Four digits: the icon of a card or item, or the first one of its kind for 0; "0000" without one.
    static std::string GetIconIdAsString(Game::ContentType content, int32_t value);
  };
  void Init();

 private:
  struct IconInfo {
    int32_t contentValue, iconId;
  };
  std::map<Game::ContentType, std::vector<IconInfo>> _icons;
};
