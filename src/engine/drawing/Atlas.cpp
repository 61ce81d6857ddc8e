/*
 * Builds sets of named sprites that share one texture and one material, either by parsing a text
 * description or by taking a whole texture as a single sprite. Both ways go through `_Add`, which
 * stores a sprite and files its index under its name; lookups use that index. The pointers that
 * lookups give lead into the atlas's own list, so they last no longer than the atlas.
 */
#include "engine/drawing/Atlas.h"

#include <sstream>

#include "engine/objects/ClassInfo.h"
#include "engine/platform/Faults.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/Resources.h"

namespace engine {

using Edges = Sprite::Edges;
DESCRIBE(Edges, NoBase, {"left", &Edges::left}, {"right", &Edges::right}, {"top", &Edges::top},
         {"bottom", &Edges::bottom})

// The format is that of the content builder: see content/README.md.
std::shared_ptr<Atlas> Atlas::ReadResource(std::string bytes, const std::string& path) {
  std::shared_ptr<Texture> texture = Resources::Load<Texture>(path);
  if (!texture) return nullptr;
  auto atlas = Loaded::Make<Atlas>();
  std::istringstream lines(std::move(bytes));
  std::string word;
  int version = 0;
  float width = 0, height = 0;
  if (!(lines >> word >> version >> width >> height >> atlas->pixelsPerUnit) || word != "atlas" ||
      version != 1 || width <= 0 || height <= 0 || atlas->pixelsPerUnit <= 0)
    return nullptr;
  float unit = 1 / atlas->pixelsPerUnit;
  auto edges = [&lines, unit](Sprite::Edges& read) {
    lines >> read.left >> read.right >> read.top >> read.bottom;
    read = {read.left * unit, read.right * unit, read.top * unit, read.bottom * unit};
  };
  Rect place;  // in pixels, from the top left
  while (lines >> place.x >> place.y >> place.width >> place.height) {
    Sprite sprite;
    edges(sprite.cut);
    edges(sprite.border);
    // The name takes the rest of its line, so it may hold spaces; `std::ws` first skips the blanks
    // or line end left after the numbers.
    if (!std::getline(lines >> std::ws, sprite.name)) return nullptr;
    // The file counts y from the top, texture coordinates from the bottom. With a height of 256, a
    // sprite at y 0 that is 64 high starts at 1 - 64 / 256 = 0.75.
    sprite.uv = {place.x / width, 1 - (place.y + place.height) / height, place.width / width,
                 place.height / height};
    sprite.size =
        place.Size() * unit + Vector2(sprite.cut.left + sprite.cut.right, sprite.cut.top + sprite.cut.bottom);
    atlas->_Add(std::move(sprite));
  }
  // The loop stops at the first thing that isn't a number. Unless that is the end of the text, the
  // whole atlas is refused.
  if (!lines.eof()) return nullptr;
  atlas->name = path;
  atlas->material = Material::Make(Shader::Sprite(), std::move(texture));
  return atlas;
}

std::shared_ptr<Atlas> Atlas::OfTexture(std::shared_ptr<Texture> texture) {
  auto atlas = Loaded::Make<Atlas>();
  atlas->name = texture->name;
  atlas->pixelsPerUnit = texture->pixelsPerUnit;
  Sprite sprite;
  sprite.name = texture->name;
  sprite.uv = {0, 0, 1, 1};
  sprite.size = texture->Size();
  atlas->_Add(std::move(sprite));
  atlas->material = Material::Make(Shader::Sprite(), std::move(texture));
  return atlas;
}

AtlasSprite::AtlasSprite(const std::shared_ptr<Texture>& picture) {
  if (picture) *this = {Atlas::OfTexture(picture), picture->name};
}

void Atlas::_Add(Sprite sprite) {
  // A name that comes twice keeps its first place, because `emplace` changes nothing then.
  _places.emplace(sprite.name, _sprites.size());
  _sprites.push_back(std::move(sprite));
}

Sprite* Atlas::Find(std::string_view spriteName) {
  auto found = _places.find(spriteName);
  return found == _places.end() ? nullptr : &_sprites[found->second];
}

Sprite* Atlas::Need(const std::shared_ptr<Atlas>& atlas, std::string_view spriteName) {
  Sprite* sprite = atlas ? atlas->Find(spriteName) : nullptr;
  if (!sprite && !spriteName.empty())
    Faults::Missing("sprite", std::string(spriteName) + (atlas ? " in " + atlas->name : ""));
  return sprite;
}

std::shared_ptr<Atlas> Atlas::WithShader(std::shared_ptr<Shader> shader) const {
  auto copy = Loaded::Make<Atlas>(*this);
  // The material is copied too, since setting the shader on the shared one would change this atlas
  // as well.
  copy->material = Loaded::Make<Material>(*material);
  copy->material->SetShader(std::move(shader));
  return copy;
}

}  // namespace engine
