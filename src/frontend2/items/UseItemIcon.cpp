/*
 * Fills a row with an item's icon, description and remaining number, and ties the given action to
 * its button.
 */
#include "frontend2/items/UseItemIcon.h"

#include "frontend2/parts/SpriteAtlassManager.h"

DESCRIBE(UseItemIcon, engine::Component, {"icon", &UseItemIcon::icon},
         {"description", &UseItemIcon::descriptionText}, {"remaining", &UseItemIcon::remainNumText},
         {"button", &UseItemIcon::button})

void UseItemIcon::Init(const std::string& iconName, std::string description, std::string remainNum,
                       const std::shared_ptr<engine::Atlas>& /*atrass*/,
                       const std::shared_ptr<engine::Texture>& /*main*/,
                       const std::shared_ptr<engine::Texture>& /*mask*/,
                       const engine::Action<>& clickAction) {
  icon->SetSprite(SpriteAtlassManager::Instance()->GetItemIcon(iconName));
  descriptionText->SetText(std::move(description));
  remainNumText->SetText(std::move(remainNum));
  // A row without an action gets a disabled button. Actions are added, not replaced, so a second
  // Init on the same row would leave the first action in place as well.
  if (clickAction)
    button->onClick.Add(clickAction);
  else
    button->SetEnabled(false);
}
