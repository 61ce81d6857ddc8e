#pragma once

#include <memory>
#include <string>

#include "engine/objects/Action.h"

class FloorInfo;
class HelperCardItem;

// What follows a tap on a floor, whichever list shows it. No screen owns these steps: the list may be gone
// before they end.
namespace StageEntry {

using Floor = std::shared_ptr<FloorInfo>;

// False, with a message, while the player has no room for a card that it may drop.
bool HasRoomForDrops();

// For a zone, a world or a floor that the player doesn't have. `goBack` runs however the message is closed.
void ShowNotFound(engine::Action<> goBack);

// For the next battle. `targetView` is the screen to return to.
void Choose(const Floor& floor, const std::string& targetView);

// The picker, and then the team confirmation.
void PickSupportCard(bool isDaily);
void TakeSupportCard(const std::shared_ptr<HelperCardItem>& card);

// A battle floor goes on to the picker. A story floor is entered, read and completed, and its victory screen
// leads back to the stage selection.
void PlayMainLine(const Floor& floor);

// The story's view stays until `then` shows another.
void TellStory(int32_t scriptId, engine::Action<> then);

}  // namespace StageEntry
