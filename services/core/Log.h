#pragma once

#include <string>

namespace services {

class Settings;

// One line of the server's log, which is its standard error. When the file behind that has grown to
// "log.size", it becomes NAME.old and a new one begins. What comes from a guest, by his address, has a share
// of each file.
void Log(std::string line, const std::string& guest = {});

// Until then, the log has no limits.
void LimitLog(const Settings& settings);

}  // namespace services
