#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "content_builder/Builder.h"

namespace content {

// The files in one, as engine/AssetContainer reads it.
std::string PackContainer(const std::vector<BuiltFile>& files);

// Takes the steps that a list of bundles names out of `steps` and makes bundles of what they build. A line of
// the list is a resource path that names the bundle, and the paths of further resources that it holds.
void AddBundles(const std::filesystem::path& list, std::vector<Step>* steps);

// The list of all bundles by which the content server's clients know what to download. They must have been
// built.
Step ManifestStep(const std::filesystem::path& list, const std::filesystem::path& output);

}  // namespace content
