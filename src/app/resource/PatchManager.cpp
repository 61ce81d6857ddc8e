#include "app/resource/PatchManager.h"

#include <algorithm>

void PatchManager::Predownload(const ResourceInfo& info) {
  if (std::ranges::find(_predownloads, info) == _predownloads.end()) _predownloads.push_back(info);
}
