#pragma once

#include <memory>

struct ResourceInfo;

namespace CV {

class ResourceContainer;

// Has a say in what is preloaded and sees what was loaded.
class IResourceProcesser {
 public:
  virtual ~IResourceProcesser() = default;
  virtual bool ShouldPreloadResource(const ResourceInfo& info) = 0;
  virtual void PostProcessLoadedResource(const std::shared_ptr<ResourceContainer>& resource) = 0;
};

}  // namespace CV
