/*
 * Shows one world of the carousel and scales and darkens it by its distance from the middle. SetUp
 * gives it a world, UpdateItem is called as the carousel moves, and a tap at the middle place
 * opens the world's stages.
 */
#include "frontend2/adventure/WorldStoryImage.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "growth/GrowthStory.h"
#include "screens/adventure/AdventureState.h"

DESCRIBE(WorldStoryImage, engine::Component, {"title", &WorldStoryImage::titleImage},
         {"map", &WorldStoryImage::worldImage}, {"padding", &WorldStoryImage::storyPadding},
         {"sizeRatio", &WorldStoryImage::sizeRatio}, {"OnClick", &WorldStoryImage::OnClick})

static std::shared_ptr<engine::Texture> LoadPicture(const char* path, int32_t worldId) {
  // The id is appended to the path, so world 3 gives "Story/WORLD_TITLE_3". The result may be
  // null, which SetUp checks for.
  return CV::ResourceManager::GetInstance()->TryLoad<engine::Texture>(path + std::to_string(worldId));
}

std::shared_ptr<engine::Texture> WorldStoryImage::TitleOf(int32_t worldId) {
  return LoadPicture("Story/WORLD_TITLE_", worldId);
}

void WorldStoryImage::SetUp(std::shared_ptr<Growth::WorldInfo> world) {
  _info = std::move(world);
  titleImage->SetTexture(TitleOf(_info->world_id));
  worldImage->SetTexture(LoadPicture("Story/WORLD_MAP_ICON_", _info->world_id));
  for (const auto& picture : {titleImage, worldImage}) picture->SetEnabled(picture->GetTexture() != nullptr);
}

void WorldStoryImage::UpdateItem(float) {
  // The slot's place in the list plus the list's own shift gives the distance from the middle.
  float distance = std::abs(Object()->LocalPosition().x + Object()->Parent()->LocalPosition().x);
  // With a padding of 400 and a ratio of 0.6, a distance of 200 gives 0.8, 400 gives 0.6 and 1000
  // gives 0. Beyond that the floor prevents a negative, mirrored scale.
  float size = std::max(1 - distance / storyPadding * (1 - sizeRatio), 0.f);
  Object()->SetLocalScale({size, size, 1});
  for (const auto& picture : {titleImage, worldImage}) picture->SetColor({size, size, size, 1});
}

void WorldStoryImage::OnClick() {
  // The list's shift is left out here, so a slot counts as the middle one by its place in the
  // list, even during a drag.
  if (std::abs(Object()->LocalPosition().x) >= 0.1f) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  AdventureState::RunMainLine(_info->world_id);
}
