/*
 * Looks up what the battle needs to draw a sprite by its id: the high 16 bits pick the atlas, the
 * low ones the row. `AtlasOf` fills an atlas's rows at its first use, and uv, sizes, textures and
 * materials are then served from that shared entry. Materials are kept by shader, so quads that
 * ask with the same one share a material. The key passed along is only noted for `CountOwners`;
 * its end frees no atlas.
 */
#include "render2d/sprites/TexManager.h"

#include <algorithm>
#include <sstream>
#include <unordered_set>

#include "app/resource/ResourceManager.h"
#include "engine/drawing/Atlas.h"
#include "foundation/system/Debug.h"
#include "render2d/shading/ShaderLib.h"

namespace {

struct Collection {
  const char *collectionName, *texName, *spriteNames;
  bool hasAlphaTex;  // the colour texture serves as that too
};
// The order must match the atlas numbers in Tex.h: id 65544 gives 65544 >> 16 = 1, the second
// entry.
constexpr std::array<Collection, 3> Collections{{
    {"Cutin", "Cutin_RGB4", Tex::Cutin::Names, true},
    {"enemyShield", "enemyShield_RGB4", Tex::enemyShield::Names, false},
    {"main", "main_RGB4", Tex::main::Names, true},
}};

const Collection& CollectionOf(int id) {
  return Collections.at(static_cast<size_t>(id >> 16));
}

std::string PathOf(int id) {
  return std::string(TexManager::filePath) + CollectionOf(id).texName;
}

struct SpriteRow {
  std::string name;
  TexManager::UV uv{};
  float widthToHeight = 1;  // its height divided by its width
};

struct LoadedAtlas {
  std::vector<SpriteRow> sprites;
  std::shared_ptr<engine::Texture> texture;
  std::vector<std::shared_ptr<engine::Material>> materials;
  std::unordered_set<engine::Identity> keys;
  size_t keysToSweepAt = 0;

  void Load(int id);
  void AddOwner(engine::Identity key);
};

void LoadedAtlas::Load(int id) {
  // This can run again while the texture is missing. A row is added only when its place is new, so
  // a second run fills the same rows instead of doubling them, and references from `GetUV` stay
  // valid. Rows are added even when the atlas can't be loaded, so its ids still work, with default
  // uv and a ratio of 1.
  auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>(PathOf(id));
  if (atlas) texture = atlas->GetTexture();
  std::istringstream names(CollectionOf(id).spriteNames);
  size_t index = 0;
  // The macro's text has a space after each comma. `std::ws` drops it, or `Find` would get names
  // with a space in front.
  for (std::string name; std::getline(names >> std::ws, name, ','); ++index) {
    if (index == sprites.size()) sprites.push_back({name});
    if (const engine::Sprite* sprite = atlas ? atlas->Find(name) : nullptr) {
      engine::Rect r = sprite->uv;
      sprites[index].uv = {
          {{r.Left(), r.Bottom()}, {r.Left(), r.Top()}, {r.Right(), r.Top()}, {r.Right(), r.Bottom()}}};
      sprites[index].widthToHeight = sprite->size.y / sprite->size.x;
    } else if (atlas) {
      Debug::LogError(PathOf(id) + " lacks the sprite " + name);
    }
  }
}

// Those that are gone are forgotten now and then, or each battle would leave its quads here.
void LoadedAtlas::AddOwner(engine::Identity key) {
  // The limit is twice the number that were alive at the last sweep: with 10 left, the next one
  // comes when more than 20 keys are held. So sweeps grow rarer as the set grows.
  if (keys.size() > keysToSweepAt) {
    std::erase_if(keys, [](engine::Identity owner) { return !owner.Alive(); });
    keysToSweepAt = 2 * keys.size();
  }
  keys.insert(key);
}

engine::Global<std::array<LoadedAtlas, Collections.size()>> atlases;

LoadedAtlas& AtlasOf(int id) {
  LoadedAtlas& atlas = atlases->at(static_cast<size_t>(id >> 16));
  if (atlas.sprites.empty()) atlas.Load(id);
  return atlas;
}

const SpriteRow& RowOf(int id) {
  return AtlasOf(id).sprites.at(static_cast<size_t>(id & TexManager::maskForGettingUVId));
}

}  // namespace

const TexManager::UV& TexManager::GetUV(int id) {
  return RowOf(id).uv;
}

float TexManager::GetWidth(int id, float height) {
  // A sprite of 200 by 100 has the ratio 0.5, so a height of 3 gives a width of 6.
  return height / RowOf(id).widthToHeight;
}

float TexManager::GetHeight(int id, float width) {
  return RowOf(id).widthToHeight * width;
}

void TexManager::SetMesh(int id, engine::Mesh& mesh, float width, float height) {
  float x = width / 2, y = height / 2;
  mesh.vertices = {{-x, -y}, {-x, y}, {x, y}, {x, -y}};
  SetUV(id, mesh);
}

void TexManager::SetMesh(int id, engine::Mesh& mesh, float width) {
  SetMesh(id, mesh, width, GetHeight(id, width));
}

void TexManager::SetMeshRelateToheight(int id, engine::Mesh& mesh, float height) {
  SetMesh(id, mesh, GetWidth(id, height), height);
}

void TexManager::SetUV(int id, engine::Mesh& mesh) {
  const UV& uv = GetUV(id);
  mesh.uv[0].assign(uv.begin(), uv.end());
}

std::shared_ptr<engine::Texture> TexManager::GetTexture(int id, engine::Identity key) {
  LoadedAtlas& atlas = AtlasOf(id);
  // `AtlasOf` loads only an atlas without rows, so one that has its rows but no texture gets
  // another try here.
  if (!atlas.texture) atlas.Load(id);
  atlas.AddOwner(key);
  return atlas.texture;
}

std::shared_ptr<engine::Texture> TexManager::GetAlphaTexture(int id, engine::Identity key) {
  // The key is noted as an owner even where the answer is null.
  auto texture = GetTexture(id, key);
  return CollectionOf(id).hasAlphaTex ? texture : nullptr;
}

std::shared_ptr<engine::Material> TexManager::GetSharedMat(int id, engine::Identity key,
                                                           std::shared_ptr<engine::Shader> shader) {
  bool hasAlphaTex = CollectionOf(id).hasAlphaTex;
  if (!shader) {
    ShaderLib::Init();
    shader = hasAlphaTex ? *ShaderLib::normalShader : *ShaderLib::singleTexShader;
  }
  LoadedAtlas& atlas = AtlasOf(id);
  atlas.AddOwner(key);
  for (size_t i = atlas.materials.size(); i-- > 0;)
    if (atlas.materials[i]->GetShader() == shader) return atlas.materials[i];

  auto material = engine::Material::Make(shader, GetTexture(id, key));
  if (hasAlphaTex) material->SetTexture("_AlphaTex", atlas.texture);
  return atlas.materials.emplace_back(material);
}

int TexManager::CountOwners(int id) {
  // Dead keys can stay in the set until the next sweep, so the size of the set would be too high.
  return static_cast<int>(std::ranges::count_if(AtlasOf(id).keys, &engine::Identity::Alive));
}

void TexManager::PreloadTexs(const std::vector<int>& ids) {
  for (int id : ids) CV::ResourceManager::GetInstance()->Preload<engine::Atlas>(PathOf(id));
}

std::string TexManager::GetCollectionName(int id) {
  return CollectionOf(id).collectionName;
}

const std::string& TexManager::GetTexName(int id) {
  return RowOf(id).name;
}

int TexManager::CountSprites(int id) {
  return static_cast<int>(AtlasOf(id).sprites.size());
}
