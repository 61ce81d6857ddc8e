#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/resource/AssetBundleListener.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/drawing/Texture.h"

// Four buttons that load and unload things, and a box with the list of textures. It stands on a canvas, which
// it keeps at one pixel a unit.
class RamConsoleButton : public engine::Component, public AssetBundleListener {
 public:
  static const engine::ClassInfo& Class();

  float panelPadding = 10;
  float ContentOriginY = 0;  // the top of the box's area

  void LoadBundle();
  void LoadTextures();
  void ToggleLog();
  void Unload();

  void OnUpdate() override;
  void AssetBundleLoaded(const std::string& assetBundleName, const std::string& assetName,
                         const BundleAsset& asset) override;
  void AssetBundleFailed(const std::string&, const std::string&) override {}
  void AssetBundleDownloaded(const std::string&) override {}

 private:
  engine::Ref<engine::CanvasScroll> _box;
  std::vector<std::shared_ptr<engine::Texture>> _ballast;  // what nothing holds would be freed at once
};
