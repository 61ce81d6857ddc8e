#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/drawing/Atlas.h"
#include "engine/scene/SceneObject.h"
#include "foundation/objects/Singleton.h"

namespace engine {
class PictureWidget;
}

// Builds a character's standing picture from a list of layers, "MonsterStandPsd/1001", and an atlas with a
// sprite for each, "MonsterStand/1001/1001". A list has a number and the picture's size in its first two
// lines, then the layers from the front, up to a line "^": name, middle (y upward), width and height.
class PsdDramaCharLoader : public Singleton<PsdDramaCharLoader> {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using AtlasPtr = std::shared_ptr<engine::Atlas>;
  static constexpr const char* MarginKeyword = "TEAM_MARGIN";
  static constexpr const char* RefKeyword = "Ref_Sprite";

  struct SpriteInfo {
    std::string SpriteName;
    float X = 0, Y = 0, Width = 0, Height = 0;
  };
  using LongInfos = std::map<std::string, SpriteInfo>;

  // One sprite a layer below `parent`, where those that are there are used first. None without a list; it
  // throws for one that can't be read, and without an atlas.
  static Object CreateDramaCharFromPsd(Object parent, const std::string& group);
  static std::optional<std::vector<SpriteInfo>> GetDramaSpriteInfo(const std::string& group);
  static AtlasPtr LoadAtlas(const std::string& group);
  static void BuildAllDramaData(const AtlasPtr& atlas, const std::vector<SpriteInfo>& infos, Object root);

  // A new object with a tall cut of the body, this many times as wide as high, by a list that lies beside the
  // atlas. That of "0001" where it can't be built, or else none.
  static Object CreateCardIconLongFromPsd(const std::string& group, float targetRatio);
  static LongInfos GetCardIconLongInfo(const std::string& group, float targetRatio);
  static void BuildCardIconLong(const AtlasPtr& atlas, const LongInfos& infos, Object root);
  static engine::Ref<engine::PictureWidget> CreateUITexture(const AtlasPtr& atlas, const SpriteInfo& crop,
                                                            const SpriteInfo& reference);
};
