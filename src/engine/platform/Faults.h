#pragma once

#include <string_view>

// What went wrong while the program went on. Players only have the log; a test watches here, and fails.
namespace engine::Faults {

// Something that is used and isn't there: Missing("sprite", name). A warning, once in a run for each name.
// Not for questions whether it exists, nor where the game has a fallback. On the main thread.
void Missing(std::string_view kind, std::string_view name);

// For logs: an error, even if its line isn't written. From any thread.
void Report(std::string_view text);

// One at a time, null for none. It is called on the thread of the fault, and stays when the engine stops.
void SetWatcher(void (*watcher)(std::string_view text));

}  // namespace engine::Faults
