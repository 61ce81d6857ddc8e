/*
 * Chooses a picture from an atlas and shows it on a sprite as background or header. The
 * SetStationary methods fill a sprite that the caller owns through _Fill, over the whole design
 * screen. GetBackGround and GetHeader go through _CreateSprite, which makes a sprite if none is
 * passed, and return it so that the caller can pass it in again. Enumerated backgrounds come from
 * UIAtlasCache, story and world pictures from ResourceManager.
 */
#include "app/BackGroundController.h"

#include "app/resource/ResourceManager.h"
#include "engine/objects/EnumNames.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "ui/layout/PsdUIInfo.h"
#include "ui/layout/WIDAFactory.h"

DESCRIBE(BackGroundController, engine::Component)

namespace {

// Compared by the order of the enum, so a background that is inserted before DARK must have its
// picture in the shared atlas.
constexpr auto LastShared = Background::DARK;  // those up to this one share an atlas
constexpr const char* SharedAtlas = "BackGround01";
constexpr size_t StoryAtlasName = 10;  // characters of a story picture's name

std::shared_ptr<engine::Atlas> LoadAtlas(const std::string& path) {
  return CV::ResourceManager::GetInstance()->Load<engine::Atlas>(path);
}

// Position, scale and depth are all set anew, because a reused sprite may still have those of an
// earlier use. The casts drop fractions: a width of 99.9 becomes 99.
void Place(const BackGroundController::Sprite& sprite, const PsdUIRectInfo* rect) {
  auto width = rect ? rect->width() : SymbolicConstant::WidaCamWidth;
  auto height = rect ? rect->height() : SymbolicConstant::WidaCamHeight;
  sprite->SetSize(static_cast<int>(width), static_cast<int>(height));
  sprite->Object()->SetLocalPosition(rect ? rect->GetPos(0) : engine::Vector3());
  sprite->Object()->SetLocalScale({1, 1, 1});
  sprite->SetDepth(rect ? rect->depth : 0);
}

}  // namespace

// DARK gives the picture "BACKGROUD_DARK" in the shared atlas; a kind after it has an atlas under
// "BackGrounds/" with the same name as its picture. The spelling of the prefix is part of the
// asset names.
BackGroundController::Picture BackGroundController::_PictureOf(Background kind) {
  std::string name = "BACKGROUD_" + EnumName(kind);
  return {UIAtlasCache::LoadAtlas(kind <= LastShared ? SharedAtlas : "BackGrounds/" + name), name};
}

void BackGroundController::Init() {
  _backgroundSprite = CV::ResourceManager::GetInstance()->Load("BackgroundSprite");
}

// Needs the template that Init loads; GetInstance has run Init before it hands out the controller.
engine::Ref<engine::SceneObject> BackGroundController::GetBackgroundSprite() const {
  return _backgroundSprite->Root();
}

void BackGroundController::_Fill(Sprite sprite, Picture picture) {
  sprite->Object()->SetActive(true);
  sprite->Show(picture.atlas, picture.name);
  Place(sprite, nullptr);
}

void BackGroundController::SetStationaryBG(Sprite sprite, Background kind) {
  _Fill(sprite, _PictureOf(kind));
}

// The first ten characters name the atlas and the whole name the picture in it, so names that
// differ only after the tenth share an atlas.
void BackGroundController::SetStationaryUseStoryBG(Sprite sprite, const std::string& name) {
  if (name.size() < StoryAtlasName) return;
  if (auto atlas = LoadAtlas("StoryBG/" + name.substr(0, StoryAtlasName))) _Fill(sprite, {atlas, name});
}

// World 7 loads the atlas "WorldBG/w_7/w_7" and shows "world_bg_7" from it.
void BackGroundController::SetStationaryUseWorldBG(Sprite sprite, int32_t worldId) {
  std::string id = std::to_string(worldId), folder = "w_" + id;
  if (auto atlas = LoadAtlas("WorldBG/" + folder + "/" + folder)) _Fill(sprite, {atlas, "world_bg_" + id});
}

// With a sprite passed in, the name and the parent are ignored and it stays where it hangs.
// Without one the parent must exist, since the new object takes over its layer.
BackGroundController::Sprite BackGroundController::_CreateSprite(Sprite sprite, const char* objectName,
                                                                 Picture picture,
                                                                 engine::Ref<engine::SceneObject> parent) {
  if (!sprite) {
    auto object = engine::SceneObject::Create(objectName, parent);
    object->SetLayer(parent->Layer());
    sprite = object->AddComponent<engine::SpriteWidget>();
  }
  // A reused sprite may have been hidden by an earlier GetBackGround with NONE.
  sprite->Object()->SetActive(true);
  sprite->SetKind(engine::SpriteShape::Kind::Sliced);
  sprite->Show(picture.atlas, picture.name);
  return sprite;
}

BackGroundController::Sprite BackGroundController::GetBackGround(Sprite sprite, Background kind,
                                                                 const PsdUIRectInfo* rect,
                                                                 engine::Ref<engine::SceneObject> parent,
                                                                 bool setRect) {
  // The result is empty although the hidden sprite lives on, so a caller who wants to show it
  // again must keep its own reference.
  if (kind == Background::NONE) {
    if (sprite) sprite->Object()->SetActive(false);
    return {};
  }
  sprite = _CreateSprite(sprite, "BackGround", _PictureOf(kind), parent);
  if (setRect) Place(sprite, rect);
  return sprite;
}

BackGroundController::Sprite BackGroundController::GetHeader(Sprite sprite, float height,
                                                             engine::Ref<engine::SceneObject> parent) {
  sprite = _CreateSprite(sprite, "Header", {UIAtlasCache::LoadAtlas(SharedAtlas), "HEADER"}, parent);
  engine::Vector3 place = sprite->Object()->LocalPosition();
  // Zero keeps the present height; otherwise only y changes.
  if (height != 0) sprite->Object()->SetLocalPosition({place.x, height, place.z});
  return sprite;
}
