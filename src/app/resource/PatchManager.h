#pragma once

#include <vector>

#include "app/resource/ResourceInfo.h"
#include "foundation/Singleton.h"

// Downloads the bundles that the next screen needs before it starts.
class PatchManager : public Singleton<PatchManager> {
 public:
  // Each resource once.
  void Predownload(const ResourceInfo& info);

 private:
  std::vector<ResourceInfo> _predownloads;
};
