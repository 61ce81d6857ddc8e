#pragma once

#include <memory>
#include <string>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/objects/Singleton.h"

class BaseView;
class PsdUIRectInfo;
namespace Guild {
class BaseGuild;
enum class EmblemType : int32_t;
}  // namespace Guild

// A guild's emblem: a background, and on it a mark or up to three letters.
class GuildEmblemItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetDepth(int depth) const;
  void SetSize(int width) const;
  void ShowGuild(const Guild::BaseGuild* guild);  // without one, an empty slot

  engine::Ref<engine::SpriteWidget> icon, mark;
  engine::Ref<engine::Label> label;
};

// Makes emblems, and draws their parts and the players' rank icons into sprites.
class GuildIconManager : public Singleton<GuildIconManager> {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Emblem = engine::Ref<GuildEmblemItem>;
  using Sprite = engine::Ref<engine::SpriteWidget>;

  Emblem CreateEmblem(Object parent) const;
  // In the place of a layer, in front of all that the parent has.
  Emblem CreateEmblem(Object parent, const PsdUIRectInfo& place) const;
  // The same as a button of a screen, "GuildIcon1" for the slot 0.
  Emblem CreateSlot(BaseView& view, Object parent, const PsdUIRectInfo& place, int32_t slot) const;

  // A mark that the atlas lacks is hidden.
  void ApplyEmblem(Emblem item, int32_t emblemId, Guild::EmblemType emblemType,
                   const std::string& emblemData);
  // False, and the picture stays, where the atlas has no such one.
  bool ApplyEmblemIcon(Sprite sprite, int32_t emblemId, bool autoResize);
  bool ApplyEmblemMark(Sprite sprite, int32_t markId, bool autoResize);
  void ApplyRankIcon(Sprite sprite, int32_t tier);

 private:
  bool _Apply(const Sprite& sprite, const std::string& name, bool autoResize);

  std::shared_ptr<engine::Atlas> _emblemAtlas, _rankAtlas;
};
