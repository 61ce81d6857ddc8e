#pragma once

#include <string>

#include "engine/objects/Action.h"

// The way into the lobby of a room, behind a loading view. No screen owns it: the one that asks may be gone
// before the answer. A failure is shown in a dialog, and `afterError` runs however that is closed.
namespace RoomEntry {

enum class ErrorType : int32_t { RoomNotFound, WrongRoomNo, NoError };

void Create(bool isEvent, const engine::Action<>& afterError);  // for the chosen floor
void Join(std::string code, const engine::Action<>& afterError);
void ShowErrorPopUp(ErrorType type, const std::string& code, const engine::Action<>& afterError);

}  // namespace RoomEntry
