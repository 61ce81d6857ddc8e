/*
 * Keeps the list of features, which `AddFeature` objects fill as they are constructed, sorted by
 * name, and searches it for the endpoint of a path.
 */
#include "core/Feature.h"

#include <algorithm>
#include <cstring>

#include "core/Refusal.h"

namespace services {
namespace {

// Created at the first call, since `AddFeature` objects in other files may be constructed before
// this file's own globals would be.
std::vector<Feature>& All() {
  static std::vector<Feature> features;
  return features;
}

}  // namespace

void NotHere(Call& /*call*/) {
  throw Refusal(Respond::Notice, "that service can't be reached from here");
}

AddFeature::AddFeature(Feature feature) {
  // The first name that sorts after the new one; without such a name the feature goes to the end.
  // Equal names keep the order in which they came.
  const auto later = std::find_if(All().begin(), All().end(), [&](const Feature& other) {
    return std::strcmp(other.name, feature.name) > 0;
  });
  All().insert(later, std::move(feature));
}

const std::vector<Feature>& Features() {
  return All();
}

// Compares whole paths, case included. The first match in the order of the features wins, and an
// unknown path gives null.
const Endpoint* FindEndpoint(const std::string& path) {
  for (const Feature& feature : Features()) {
    for (const Endpoint& endpoint : feature.endpoints) {
      if (endpoint.path == path) return &endpoint;
    }
  }
  return nullptr;
}

}  // namespace services
