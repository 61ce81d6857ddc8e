/*
 * Builds guild emblems from a template and draws backgrounds, marks and rank icons by composing
 * sprite names from numbers. The three ways to create an emblem build on each other: the plain
 * one, one fitted to a layout place, and one that is also a button. ApplyEmblem then fills the
 * item's sprites and label, and ShowGuild goes back through the manager to reach it. The two
 * atlases are loaded at the first use and kept in the manager for later calls.
 */
#include "guild/emblems/GuildIconManager.h"

#include "app/FontManager.h"
#include "app/resource/ResourceManager.h"
#include "app/view/BaseView.h"
#include "data/records/Record.h"
#include "engine/scene/Template.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/WidgetTree.h"
#include "guild/GuildRecords.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/PsdUIInfo.h"
#include "ui/layout/WIDAFactory.h"

DESCRIBE(GuildEmblemItem, engine::Component, {"icon", &GuildEmblemItem::icon},
         {"mark", &GuildEmblemItem::mark}, {"label", &GuildEmblemItem::label})

namespace {

// SetSize scales the whole emblem against this width, so a place 36 wide gives a scale of 0.5.
constexpr float NaturalWidth = 72;
constexpr int32_t HighestNumberedTier = 8;  // called 1; those above it are S1 and so on

// Pads 0 to 9 only: 7 gives "07", 12 gives "12", and a negative number keeps its sign without
// padding.
std::string TwoDigits(int32_t number) {
  return (number >= 0 && number < 10 ? "0" : "") + std::to_string(number);
}

std::shared_ptr<engine::Atlas> LoadAtlas(const std::string& path) {
  return CV::ResourceManager::GetInstance()->Load<engine::Atlas>(path, true);
}

}  // namespace

// Mark and label can share a depth because ApplyEmblem never shows both at once.
void GuildEmblemItem::SetDepth(int depth) const {
  icon->SetDepth(depth);
  mark->SetDepth(depth + 1);
  label->SetDepth(depth + 1);
}

void GuildEmblemItem::SetSize(int width) const {
  const float scale = static_cast<float>(width) / NaturalWidth;
  Object()->SetLocalScale({scale, scale, scale});
}

void GuildEmblemItem::ShowGuild(const Guild::BaseGuild* guild) {
  if (guild) {
    GuildIconManager::GetInstance()->ApplyEmblem(this, guild->emblemId, guild->emblemType, guild->emblemData);
    return;
  }
  // An item may have shown a guild before, so its mark and label must be hidden along with the
  // change of background.
  icon->Show(UIAtlasCache::LoadAtlas("UI_E01"), "TOPPANEL_BTN_NOGUILD");
  mark->Object()->SetActive(false);
  label->Object()->SetActive(false);
}

GuildIconManager::Emblem GuildIconManager::CreateEmblem(Object parent) const {
  const Emblem item =
      CV::ResourceManager::GetInstance()->Load("GuildIcon")->Make(parent)->GetComponent<GuildEmblemItem>();
  item->label->SetFont(FontManager::GetInstance()->GetFont(FontManager::FontType::impact));
  return item;
}

GuildIconManager::Emblem GuildIconManager::CreateEmblem(Object parent, const PsdUIRectInfo& place) const {
  // Read before the emblem becomes a child of the parent, so that its own widgets don't count
  // towards the depth.
  const int depth = engine::WidgetTree::NextDepth(*parent);
  const Emblem item = CreateEmblem(parent);
  item->Object()->SetLocalPosition(place.GetPos(0));
  item->SetSize(static_cast<int>(place.width()));
  item->SetDepth(depth);
  return item;
}

GuildIconManager::Emblem GuildIconManager::CreateSlot(BaseView& view, Object parent,
                                                      const PsdUIRectInfo& place, int32_t slot) const {
  const Emblem item = CreateEmblem(parent, place);
  item->Object()->SetName("GuildIcon" + std::to_string(slot + 1));
  item->Object()->AddComponent<engine::TouchArea>();
  item->Object()->AddComponent<engine::Button>()->onClick.Add({&view, &BaseView::OnClickButton});
  CV::ShortcutExtensions::SetOnClickSFX(item->Object(), SfxId::SE_0000);
  return item;
}

void GuildIconManager::ApplyEmblem(Emblem item, int32_t emblemId, Guild::EmblemType emblemType,
                                   const std::string& emblemData) {
  ApplyEmblemIcon(item->icon, emblemId, true);
  const bool hasLetters = emblemType == Guild::EmblemType::Alphabet;
  // Data that gives no number counts as 0, and 0 is drawn as mark 1. For letters the number isn't
  // used.
  const int32_t markId = ReadNumber<int32_t>(emblemData).value_or(0);
  if (hasLetters) item->label->SetText(emblemData);
  item->label->Object()->SetActive(hasLetters);
  // With letters the mark's sprite isn't touched at all. Otherwise the result of the lookup
  // decides whether it is visible.
  item->mark->Object()->SetActive(!hasLetters && ApplyEmblemMark(item->mark, markId == 0 ? 1 : markId, true));
}

bool GuildIconManager::ApplyEmblemIcon(Sprite sprite, int32_t emblemId, bool autoResize) {
  return _Apply(sprite, TwoDigits(emblemId), autoResize);
}

bool GuildIconManager::ApplyEmblemMark(Sprite sprite, int32_t markId, bool autoResize) {
  return _Apply(sprite, "ICON_" + TwoDigits(markId), autoResize);
}

bool GuildIconManager::_Apply(const Sprite& sprite, const std::string& name, bool autoResize) {
  // A load that gave nothing is tried again at the next call, as the pointer is still null.
  if (!_emblemAtlas) _emblemAtlas = LoadAtlas("ICON/GuildEmblem/GuildEmblem");
  sprite->SetAtlas(_emblemAtlas);
  if (!_emblemAtlas || !_emblemAtlas->Find(name)) return false;
  sprite->SetSprite(name);
  if (autoResize) sprite->SetNaturalSize();
  return true;
}

void GuildIconManager::ApplyRankIcon(Sprite sprite, int32_t tier) {
  if (!_rankAtlas) _rankAtlas = LoadAtlas("UI/Stationary");
  // Tiers count upwards but their numbers count down: tier 3 gives -5 and so "6", tier 8 gives 0
  // and so "1", tier 10 gives 2 and so "S2". The wider type keeps the subtraction from overflowing
  // for very low tiers.
  const int64_t above = int64_t{tier} - HighestNumberedTier;
  sprite->Show(_rankAtlas,
               "HEADER_TIER_" + (above > 0 ? "S" + std::to_string(above) : std::to_string(1 - above)));
}
