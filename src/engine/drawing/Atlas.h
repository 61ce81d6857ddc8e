#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/drawing/Material.h"

namespace engine {

class ClassInfo;

// A picture of an atlas. Sizes are in units of the design screen.
struct Sprite {
  struct Edges {
    static const ClassInfo& Class();
    float left = 0, right = 0, top = 0, bottom = 0;
    friend bool operator==(const Edges&, const Edges&) = default;
  };

  std::string name;
  Rect uv;       // its part of the texture, in texture coordinates
  Vector2 size;  // with the transparent edges that the texture leaves out
  Edges cut;     // those edges
  Edges border;  // what stays as it is when the sprite is stretched
};

// A texture full of named sprites, with the material that all of them share.
class Atlas {
 public:
  static constexpr const char* Extension = ".atlas";
  static std::shared_ptr<Atlas> ReadResource(std::string bytes, const std::string& path);
  // A picture as the only sprite, by its own name.
  static std::shared_ptr<Atlas> OfTexture(std::shared_ptr<Texture> texture);

  // Null for an unknown name. Borders may be changed.
  Sprite* Find(std::string_view name);
  // The same for one that is to be shown: a name without a sprite, or without an atlas, is a fault.
  static Sprite* Need(const std::shared_ptr<Atlas>& atlas, std::string_view name);
  const std::vector<Sprite>& Sprites() const { return _sprites; }
  const std::shared_ptr<Texture>& GetTexture() const { return material->GetTexture(); }

  // The same sprites with a material of their own.
  std::shared_ptr<Atlas> WithShader(std::shared_ptr<Shader> shader) const;

  std::string name;
  std::shared_ptr<Material> material;
  float pixelsPerUnit = 1;

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  void _Add(Sprite sprite);

  std::vector<Sprite> _sprites;
  std::unordered_map<std::string, size_t, Hash, std::equal_to<>> _places;
};

// One sprite of an atlas, to be handed around. It keeps the atlas alive.
struct AtlasSprite {
  AtlasSprite() = default;
  AtlasSprite(std::shared_ptr<Atlas> atlas_, std::string name_)
      : atlas(std::move(atlas_)), name(std::move(name_)) {}
  explicit AtlasSprite(const std::shared_ptr<Texture>& picture);

  Sprite* Get() const { return atlas ? atlas->Find(name) : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }

  std::shared_ptr<Atlas> atlas;
  std::string name;

  friend bool operator==(const AtlasSprite&, const AtlasSprite&) = default;
};

}  // namespace engine
