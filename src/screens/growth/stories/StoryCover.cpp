/*
 * Puts a story's picture and title on their sprites, at the places the layout gives them, and can
 * turn both grey.
 */
#include "screens/growth/stories/StoryCover.h"

#include "app/resource/ResourceManager.h"
#include "screens/growth/stories/BredStoryView.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/PsdUIInfoGroup.h"

void StoryCover::Show(int32_t storyId, const PsdUIInfoGroup& places, const std::string& prefix,
                      engine::Vector3 offset) const {
  // The special id -1 becomes "1" here, for atlas, sprite and place alike.
  const std::string id = std::to_string(storyId == BredStoryView::hardCodeId ? 1 : storyId);
  auto show = [&](engine::SpriteWidget& sprite, const std::string& atlas, const char* part) {
    sprite.Show(CV::ResourceManager::GetInstance()->Load<engine::Atlas>(atlas), id + part);
    sprite.SetNaturalSize();
    auto found = places.GetUIInfosStartsWith(prefix + id + part);
    // A story without a place of its own borrows that of story 1, so the layout must have one for
    // each part.
    if (found.empty()) found = places.GetUIInfosStartsWith(prefix + "1" + part);
    sprite.Object()->SetLocalPosition(found.at(0)->GetPos(0) + offset);
  };
  show(*picture, "School/School_" + id, "_IMG_STORY");
  show(*title, "UI/Localize_ZH", "_NAME");
}

void StoryCover::TurnGrey() const {
  for (const auto& sprite : {picture, title}) {
    // The grey goes on a copy, so other users of the atlas keep their colours. Show loads the
    // plain atlas again and so ends it.
    auto grey = CV::ShortcutExtensions::CloneAtlas(sprite->GetAtlas(), "Custom/Sprite/AlphaMap_GreyScale");
    grey->material->SetFloat("_Grey", 1);
    sprite->SetAtlas(std::move(grey));
  }
}
