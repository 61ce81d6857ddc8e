#include "frontend2/parts/SpriteAtlassManager.h"

DESCRIBE(SpriteAtlassManager, engine::Component, {"items", &SpriteAtlassManager::itemIconAtlas},
         {"characters", &SpriteAtlassManager::charaIconAtlas},
         {"faces", &SpriteAtlassManager::faceDifferenceAtlas})
