#include "data/game/AssetManager.h"

#include "app/resource/ResourceManager.h"
#include "data/records/TableRows.h"
#include "engine/resources/TextAsset.h"
#include "foundation/numbers/NumberText.h"

void AssetManager::Init() {
  auto text = CV::ResourceManager::GetInstance()->Load<engine::TextAsset>("IconSetting");
  auto table = text ? CV::MCSVFile::LoadEncryptedStream(text->text, "IconSetting") : std::nullopt;
  if (!table) table = CV::MCSVFile::LoadFile("IconSetting");
  EachRow(table, "IconSetting", [this](TableRow& cells) {
    IconInfo icon{};
    Game::ContentType kind{};
    cells(icon.iconId, kind, icon.contentValue);
    _icons[kind].push_back(icon);
  });
}

std::string AssetManager::Icon::GetIconIdAsString(Game::ContentType content, int32_t value) {
  const auto& icons = AssetManager::GetInstance()->_icons;
  auto kind = icons.find(content);
  if (kind != icons.end())
    for (const IconInfo& icon : kind->second)
      if (value == 0 || icon.contentValue == value) return ZeroPadded(icon.iconId, 4);
  return "0000";
}
