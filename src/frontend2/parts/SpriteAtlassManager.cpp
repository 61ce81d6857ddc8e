#include "frontend2/parts/SpriteAtlassManager.h"

#include "data/cards/Card.h"
#include "data/game/Content.h"

DESCRIBE(SpriteAtlassManager, engine::Component, {"items", &SpriteAtlassManager::itemIconAtlas},
         {"characters", &SpriteAtlassManager::charaIconAtlas},
         {"faces", &SpriteAtlassManager::faceDifferenceAtlas})

engine::AtlasSprite SpriteAtlassManager::GetRewardIcon(const Content& reward) const {
  return reward.card() ? GetCharaIcon(std::to_string(reward.card()->monsterId()))
                       : GetItemIcon(reward.iconId());
}
