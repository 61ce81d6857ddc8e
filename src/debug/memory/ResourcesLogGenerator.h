#pragma once

#include <string>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

// The report on resources: the allocator's totals, and what is loaded of each kind.
class ResourcesLogGenerator : public Singleton<ResourcesLogGenerator> {
 public:
  void GetResourcesReport(const engine::Action<const std::string&>& complete) const;

 private:
  class ResourcesRamProcess;
};
