/*
 * Turns text lists of layers into pictures: a standing character with one sprite for each layer,
 * or a single tall cut of its body. For the first, GetDramaSpriteInfo moves the layers to a common
 * origin and BuildAllDramaData lays them out. For the second, GetCardIconLongInfo pairs the wanted
 * crop with the layer of the body, and CreateUITexture fits the one into the other. Both read
 * through ReadLayers and take the atlas of the same group.
 */
#include "ui/icon/PsdDramaCharLoader.h"

#include <cmath>
#include <stdexcept>

#include "app/resource/ResourceManager.h"
#include "engine/resources/TextAsset.h"
#include "engine/widgets/PictureWidget.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "foundation/text/MParser.h"
#include "ui/PsdUITools.h"

using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;
using engine::Vector2;
using SpriteInfo = PsdDramaCharLoader::SpriteInfo;

namespace {

constexpr const char* FallbackGroup = "0001";
constexpr Vector2 Origin{256, 160.5f};                            // in the layered picture
constexpr Vector2 CropMiddle{513, 478.5f}, CropBox{238, 621.5f};  // of the tall cut
constexpr float SmallestFace = 100, LargestFace = 102, FaceBorder = 4;
constexpr float LongestLength = 1e6;

std::string AtlasPath(const std::string& group) {
  return "MonsterStand/" + group + "/" + group;
}

// Without the empty ones.
std::vector<std::string> Pieces(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  for (const std::string& piece : MParser::ToStringArray(text, separator))
    if (std::string_view trimmed = TrimSpace(piece); !trimmed.empty()) pieces.emplace_back(trimmed);
  return pieces;
}

float Length(const std::string& field) {
  std::optional<float> length = ReadNumber<float>(field);
  // The comparison is negated so that it also turns down a NaN, which is never less than anything.
  // The limit keeps the later casts to int within range.
  if (!length || !(std::abs(*length) < LongestLength)) throw std::invalid_argument("no length: " + field);
  return *length;
}

// A missing file gives nullopt, while a malformed one throws, so callers can fall back in the
// first case only.
std::optional<std::vector<SpriteInfo>> ReadLayers(const std::string& path, const std::string& group) {
  auto list = CV::ResourceManager::GetInstance()->TryLoad<engine::TextAsset>(path);
  if (!list) {
    GPErrorHandle::Log(GPErrorHandle::ErrorCode::InvalidPSDConfig, group + " file not found ");
    return std::nullopt;
  }
  std::vector<std::string> lines = Pieces(list->text, '\n'), size = Pieces(lines.at(1), ',');
  // The `at(1)` above has thrown for a list of fewer than two lines, so the first line exists
  // here. The size is only checked, not kept.
  if (!ReadNumber<int32_t>(lines[0]) || !ReadNumber<float>(size.at(0)) || !ReadNumber<float>(size.at(1)))
    throw std::invalid_argument(path + " is no list of layers");

  std::vector<SpriteInfo> layers;
  for (size_t i = 2; i < lines.size() && lines[i] != "^"; ++i) {
    // Empty fields are dropped and the later ones move up: "a,1,,3,4" has four pieces, so `at(4)`
    // throws.
    std::vector<std::string> fields = Pieces(lines[i], ',');
    layers.push_back({fields.at(0), Length(fields.at(1)), Length(fields.at(2)), Length(fields.at(3)),
                      Length(fields.at(4))});
  }
  return layers;
}

// Both sides have to lie between 100 and 102: 102 by 100 is a face, 103 by 100 is not.
bool IsFace(Vector2 size) {
  return std::min(size.x, size.y) >= SmallestFace && std::max(size.x, size.y) <= LargestFace;
}

// How much of its texture one unit of an atlas takes.
Vector2 UnitOf(const engine::Atlas& atlas) {
  // With 2 pixels to a unit and a texture 1000 wide, one unit takes 0.002 of the width.
  // Multiplying by this turns lengths of a sprite into texture coordinates.
  return {atlas.pixelsPerUnit / static_cast<float>(atlas.GetTexture()->Width()),
          atlas.pixelsPerUnit / static_cast<float>(atlas.GetTexture()->Height())};
}

// A face that is a patch of the body loses its edge, which would show as a seam.
void TrimFace(SpriteWidget& widget) {
  if (!IsFace({static_cast<float>(widget.Width()), static_cast<float>(widget.Height())})) return;
  constexpr int BothBorders = static_cast<int>(2 * FaceBorder);
  widget.SetSize(widget.Width() - BothBorders, widget.Height() - BothBorders);

  engine::Sprite* sprite = widget.GetSprite();
  // A trimmed sprite measures 92 to 94 and fails this test, so it isn't cut a second time. The
  // widget has its own check above, as its size is set apart from that of the sprite.
  if (!sprite || !IsFace(sprite->size)) return;
  // What the texture leaves out at an edge goes first.
  auto trim = [](float& cut) {
    // Returns how much of the 4 must still come off the texture. A cut of 1 becomes 0 and leaves 3
    // to trim; a cut of 6 becomes 2 and leaves nothing.
    return FaceBorder - std::min(std::exchange(cut, std::max(cut - FaceBorder, 0.f)), FaceBorder);
  };
  float left = trim(sprite->cut.left), right = trim(sprite->cut.right);
  float top = trim(sprite->cut.top), bottom = trim(sprite->cut.bottom);
  Vector2 unit = UnitOf(*widget.GetAtlas());
  // The rectangle starts at its lower left, so left and bottom move the start, while the extent
  // loses both sides.
  sprite->uv = {sprite->uv.x + left * unit.x, sprite->uv.y + bottom * unit.y,
                sprite->uv.width - (left + right) * unit.x, sprite->uv.height - (top + bottom) * unit.y};
  sprite->size = sprite->size - Vector2(BothBorders, BothBorders);
}

}  // namespace

PsdDramaCharLoader::AtlasPtr PsdDramaCharLoader::LoadAtlas(const std::string& group) {
  return CV::ResourceManager::GetInstance()->TryLoad<engine::Atlas>(AtlasPath(group), true);
}

// --- The standing picture ---

Ref<SceneObject> PsdDramaCharLoader::CreateDramaCharFromPsd(Object parent, const std::string& group) {
  auto infos = GetDramaSpriteInfo(group);
  if (!infos) return {};
  AtlasPtr atlas = LoadAtlas(group);
  if (!atlas) throw std::runtime_error("there is no " + AtlasPath(group));
  BuildAllDramaData(atlas, *infos, parent);
  return parent;
}

std::optional<std::vector<SpriteInfo>> PsdDramaCharLoader::GetDramaSpriteInfo(const std::string& group) {
  auto layers = ReadLayers("MonsterStandPsd/" + group, group);
  if (!layers) return std::nullopt;
  std::erase_if(*layers, [](const SpriteInfo& layer) { return layer.SpriteName == MarginKeyword; });
  for (SpriteInfo& layer : *layers) {
    // Places become relative to the origin: a middle at (300, 200.5) turns into (44, 40).
    layer.X -= Origin.x;
    layer.Y -= Origin.y;
  }
  return layers;
}

void PsdDramaCharLoader::BuildAllDramaData(const AtlasPtr& atlas, const std::vector<SpriteInfo>& infos,
                                           Object root) {
  std::vector<Ref<SpriteWidget>> present = root->GetComponentsBelow<SpriteWidget>(true);
  for (size_t i = 0; i < infos.size(); ++i) {
    const SpriteInfo& info = infos[i];
    bool isNew = i >= present.size();
    Ref<SpriteWidget> sprite =
        isNew ? SceneObject::Create("", root)->AddComponent<SpriteWidget>() : present[i];
    sprite->Show(atlas, info.SpriteName);
    sprite->SetSize(static_cast<int>(info.Width), static_cast<int>(info.Height));
    if (isNew) sprite->SetNaturalSize();
    // The list starts at the front, so depths count down: three layers get 3, 2 and 1.
    sprite->SetDepth(static_cast<int>(infos.size() - i));
    sprite->Object()->SetName(info.SpriteName);
    sprite->Object()->SetLayer(PsdUITools::GetUILayerMask());
    sprite->Object()->SetLocalPosition({info.X, info.Y, 0});
    // This comes last because it goes by the size that the widget has ended up with.
    TrimFace(*sprite);
  }
  for (size_t i = infos.size(); i < present.size(); ++i) present[i]->Object()->SetActive(false);
}

// --- The tall cut ---

Ref<SceneObject> PsdDramaCharLoader::CreateCardIconLongFromPsd(const std::string& group, float targetRatio) {
  LongInfos infos = GetCardIconLongInfo(group, targetRatio);
  AtlasPtr atlas = LoadAtlas(group);
  // GetCardIconLongInfo enters the margin before it looks for the reference, so where the
  // reference exists the lookup by `[]` finds an entry and adds none. The fallback is tried once:
  // for its own group the answer is none, which ends the recursion.
  if (!infos.contains(RefKeyword) || !atlas || !atlas->Find(infos[MarginKeyword].SpriteName))
    return group == FallbackGroup ? Object() : CreateCardIconLongFromPsd(FallbackGroup, targetRatio);
  Object root = PsdUITools::CreateUIGameObject(group);
  BuildCardIconLong(atlas, infos, root);
  return root;
}

PsdDramaCharLoader::LongInfos PsdDramaCharLoader::GetCardIconLongInfo(const std::string& group,
                                                                      float targetRatio) {
  auto layers = ReadLayers(AtlasPath(group), group);
  if (!layers) return {};
  // The largest box of the wanted ratio within 238 by 621.5. A ratio of 0.5 is bound by the width
  // and gives 238 by 476; one of 0.2 is bound by the height and gives 124.3 by 621.5. The ratio
  // has to be above 0.
  float width = std::min(CropBox.x, CropBox.y * targetRatio);
  LongInfos infos{{MarginKeyword, {group + "_N", CropMiddle.x, CropMiddle.y, width, width / targetRatio}}};
  // The first match stays, as try_emplace doesn't replace it; in a list from the front that is the
  // foremost one.
  for (const SpriteInfo& layer : *layers)
    if (layer.SpriteName.find("_N") != std::string::npos) infos.try_emplace(RefKeyword, layer);
  return infos;
}

void PsdDramaCharLoader::BuildCardIconLong(const AtlasPtr& atlas, const LongInfos& infos, Object root) {
  Object picture = CreateUITexture(atlas, infos.at(MarginKeyword), infos.at(RefKeyword))->Object();
  picture->SetParent(root, SceneObject::Keep::Local);
  // "MonsterStand/1001/1001" gives "1001". Without a slash, npos + 1 is 0 and the whole name is
  // used.
  picture->SetName(atlas->name.substr(atlas->name.rfind('/') + 1));
}

Ref<engine::PictureWidget> PsdDramaCharLoader::CreateUITexture(const AtlasPtr& atlas, const SpriteInfo& crop,
                                                               const SpriteInfo& reference) {
  // The cut shrinks around its middle until it lies within the body.
  Vector2 offset{crop.X - reference.X, crop.Y - reference.Y};
  // Twice the offset is lost, since the cut stays centred on its own middle. For a body of 400 by
  // 800, a crop of 238 by 476 and an offset of (100, 0), the width allows 200 / 238 = 0.84 and the
  // height more than 1, so the cut becomes 200 by 400. The clamp keeps it from growing, and makes
  // it empty when its middle lies outside the body.
  float share = std::clamp(std::min((reference.Width - 2 * std::abs(offset.x)) / crop.Width,
                                    (reference.Height - 2 * std::abs(offset.y)) / crop.Height),
                           0.f, 1.f);
  Vector2 size{crop.Width * share, crop.Height * share};
  // The lower left corner of the cut, measured from that of the body. In the same example it is
  // (100 + 100, 0 + 200), so the right edge, 200 + 200, just meets that of the body.
  Vector2 corner = offset + (Vector2(reference.Width, reference.Height) - size) * 0.5f;

  const engine::Sprite* body = atlas->Find(crop.SpriteName);
  if (!body) throw std::runtime_error(atlas->name + " has no " + crop.SpriteName);
  Vector2 unit = UnitOf(*atlas);
  auto picture = PsdUITools::CreateUIGameObject(crop.SpriteName)->AddComponent<engine::PictureWidget>();
  picture->SetTexture(atlas->GetTexture());
  picture->SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
  // The corner counts from the untrimmed body, while the rectangle in the texture starts after the
  // part that was left out. With a left cut of 10, a corner at 200 lies 190 units into it.
  picture->SetPart({body->uv.x + (corner.x - body->cut.left) * unit.x,
                    body->uv.y + (corner.y - body->cut.bottom) * unit.y, size.x * unit.x, size.y * unit.y});
  return picture;
}
