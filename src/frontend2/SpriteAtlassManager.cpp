/*
 * Ties the names items, characters and faces to the component's atlas fields.
 */
#include "frontend2/SpriteAtlassManager.h"

DESCRIBE(SpriteAtlassManager, engine::Component, {"items", &SpriteAtlassManager::itemIconAtlas},
         {"characters", &SpriteAtlassManager::charaIconAtlas},
         {"faces", &SpriteAtlassManager::faceDifferenceAtlas})
