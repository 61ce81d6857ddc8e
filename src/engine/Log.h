#pragma once

#include <string_view>

// Lines for the developers and the log service. Never pass a password, token or session id.
namespace engine::Log {

void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

}  // namespace engine::Log
