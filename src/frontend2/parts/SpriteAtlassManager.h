#pragma once

#include "engine/drawing/Atlas.h"
#include "frontend2/SingletonDontDestory.h"

class Content;

// The icons of the canvas front end by name. An unknown name gives a sprite that shows nothing.
class SpriteAtlassManager : public SingletonDontDestory<SpriteAtlassManager> {
 public:
  static const engine::ClassInfo& Class();

  engine::AtlasSprite GetItemIcon(const std::string& fileName) const { return itemIconAtlas.Find(fileName); }
  engine::AtlasSprite GetCharaIcon(const std::string& fileName) const {
    return charaIconAtlas.Find(fileName);
  }
  engine::AtlasSprite GetRewardIcon(const Content& reward) const;  // of its card or its item
  engine::AtlasSprite GetFaceDifference(const std::string& fileName) const {
    return faceDifferenceAtlas.Find(fileName);
  }

 private:
  // Loaded at its first use: the title shows none of them.
  struct Icons {
    engine::AtlasSprite Find(const std::string& name) const;

    const char* path;
    mutable std::shared_ptr<engine::Atlas> atlas = nullptr;
  };

  Icons itemIconAtlas{"ICON/RewardIcon/Common/CommonAtlas"}, charaIconAtlas{"ICON/Canvas/CharaIcon"},
      faceDifferenceAtlas{"ICON/Canvas/FaceDifference"};
};
