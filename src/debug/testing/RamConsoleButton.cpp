/*
 * Loads a bundle and some textures on demand, frees them again and lists the textures in a
 * scrolling box, so that their effect on memory can be watched. The public methods without
 * parameters are described by name for a template to call. LoadBundle only starts the loading; the
 * result comes back through AssetBundleLoaded. OnUpdate lays the box out anew each time, so it
 * follows the window's size.
 */
#include "debug/testing/RamConsoleButton.h"

#include <algorithm>
#include <regex>

#include "app/resource/AssetBundleManager.h"
#include "debug/memory/ResourseItemInfo.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Template.h"

using engine::Ref;

DESCRIBE(RamConsoleButton, engine::Component, {"box", &RamConsoleButton::_box},
         {"panelPadding", &RamConsoleButton::panelPadding},
         {"ContentOriginY", &RamConsoleButton::ContentOriginY}, {"LoadBundle", &RamConsoleButton::LoadBundle},
         {"LoadTextures", &RamConsoleButton::LoadTextures}, {"ToggleLog", &RamConsoleButton::ToggleLog},
         {"Unload", &RamConsoleButton::Unload})

namespace {

constexpr const char* Bundle = "142";
constexpr float Margin = 5, FontSize = 14, BarWidth = 30;

// The colours of a report, as texts on the screen mark them.
std::string WithMarks(const std::string& report) {
  // For example, "<color=#ff0000>12</color>" becomes "[ff0000]12[-]".
  return std::regex_replace(report, std::regex("<color=#(\\w+)>(.*)</color>"), "[$1]$2[-]");
}

}  // namespace

void RamConsoleButton::LoadBundle() {
  const Ref<AssetBundleManager> bundles = AssetBundleManager::GetInstance();
  // Registered before the request, so that the answer can't come before there is a listener for
  // it.
  bundles->AddListener(this);
  bundles->AsyncLoadAssetBundle(Bundle, Bundle, true, ResourceType::Of<engine::Template>());
}

void RamConsoleButton::AssetBundleLoaded(const std::string& assetBundleName, const std::string&,
                                         const BundleAsset& asset) {
  // A listener may hear of other bundles too, so the name is compared. The type check is what
  // makes the static cast below valid.
  if (assetBundleName != Bundle || !asset.content || asset.type != ResourceType::Of<engine::Template>())
    return;
  const auto shown = std::static_pointer_cast<engine::Template>(asset.content)->Make(Object());
  shown->SetLocalScale({1, 1, 1});
  shown->SetSiblingIndex(0);  // behind the box
}

void RamConsoleButton::LoadTextures() {
  // Each call adds three more references, even to textures already held; Unload drops them
  // together.
  for (const char* path : {"UI/UI_5_2_0_1_RGB4", "UI/UI_5_2_0_Alpha", "UI/UI_5_2_0_RGB4"})
    _ballast.push_back(engine::Resources::Load<engine::Texture>(path));
}

void RamConsoleButton::ToggleLog() {
  const Ref<engine::SceneObject> box = _box->Object();
  box->SetActive(!box->Active());
  // The report is fetched only when the box opens, so it is a snapshot. Closing and reopening the
  // box refreshes it.
  if (box->Active())
    _box->content.As<engine::CanvasText>()->SetText(WithMarks(ResourseItemInfo::GetTextureInfo()));
}

void RamConsoleButton::Unload() {
  // The references go first, since textures still held here would count as used in the next call.
  _ballast.clear();
  engine::Resources::UnloadUnused();
}

void RamConsoleButton::OnUpdate() {
  const auto canvas = Object()->GetComponent<engine::Canvas>();
  if (!canvas->GetCamera()) return;
  const engine::Vector2 screen = canvas->GetCamera()->PixelRect().Size();
  // Relative to a width of 640 and never below 1: a width of 1280 gives 2, one of 320 gives 1.
  const float scale = std::max(screen.x / 640, 1.0f);
  // With one unit to a pixel, nothing grows with the screen by itself, so the bar and the font are
  // multiplied by `scale` below.
  canvas->SetDesign(screen, 0);

  const auto box = _box->Object()->GetComponent<engine::CanvasRect>();
  box->SetPlace({panelPadding + Margin, -(ContentOriginY + panelPadding + Margin)});
  box->SetExcess({screen.x - 2 * panelPadding, screen.y - ContentOriginY - Margin - 2 * panelPadding});
  _box->verticalBar->SetExcess({BarWidth * scale, 0});
  // Leaves room for the bar and a margin on both sides: at scale 1 that is -30 - 10 = -40.
  _box->content->SetExcess({-BarWidth * scale - 2 * Margin, 0});
  _box->content.As<engine::CanvasText>()->SetFontSize(FontSize * scale);
}
