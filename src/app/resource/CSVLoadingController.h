#pragma once

#include <optional>
#include <string>

#include "foundation/formats/MCSVFile.h"
#include "foundation/objects/Singleton.h"

// Loads data tables by name: those of a bundle come before the ones built into the game.
class CSVLoadingController : public Singleton<CSVLoadingController> {
 public:
  // None, and a line in the log, without one.
  std::optional<CV::MCSVFile> LoadFile(const std::string& fileName);
};
