/*
 * Looks up icons in atlases that are loaded at the first request and then kept. A reward with a
 * card shows that card's character, any other its item icon.
 */
#include "frontend2/parts/SpriteAtlassManager.h"

#include "data/cards/Card.h"
#include "data/game/Content.h"
#include "engine/resources/Resources.h"

DESCRIBE(SpriteAtlassManager, engine::Component)

engine::AtlasSprite SpriteAtlassManager::Icons::Find(const std::string& name) const {
  if (!atlas) atlas = engine::Resources::Load<engine::Atlas>(path);
  return {atlas, name};
}

engine::AtlasSprite SpriteAtlassManager::GetRewardIcon(const Content& reward) const {
  return reward.card() ? GetCharaIcon(std::to_string(reward.card()->monsterId()))
                       : GetItemIcon(reward.iconId());
}
