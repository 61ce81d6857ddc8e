/*
 * Reads a layout into a table of item records by layer name, and can stand a dot in the scene
 * where an item is. The constructor parses the document line by line into UiItemInfo; GetInfo and
 * Create then look items up there. UiItemInfo doesn't parse coordinates itself but has the older
 * record classes do it and copies their fields.
 */
#include "ui/layout/PsdUIFactory.h"

#include "foundation/system/Debug.h"
#include "foundation/text/MParser.h"
#include "render2d/sprites/TexObj.h"
#include "ui/anim/AEItem.h"
#include "ui/layout/PsdUIInfoGroup.h"

// The newer records read what the two have in common.
UiItemInfo::UiItemInfo(const std::string& uiGroupName_, std::string atlasName_, std::string_view line,
                       const PsdUICamera& camera)
    : PsdUICamera(camera), atlasName(std::move(atlasName_)), uiGroupName(uiGroupName_) {
  std::vector<std::string> parts = MParser::ToStringArray(line, '~');
  // Empty pieces go first, so the tests of a piece's first letter below have one to look at.
  std::erase(parts, "");
  if (uiGroupName.empty() || parts.empty()) return;
  std::string known = parts[0];
  size_t next = 1;
  // Takes the next piece if it begins with one of the keys, else leaves it and gives '\0'. So
  // "LAYER~d1~c2~x3" passes over "e", ends with the key 'c', and hands on "LAYER~d1~c2"; what
  // follows is dropped.
  auto take = [&](std::string_view keys) {
    if (next == parts.size() || keys.find(parts[next][0]) == std::string_view::npos) return '\0';
    known += "~" + parts[next];
    return parts[next++][0];
  };
  take("d");
  take("e");
  const char key = take("abcf");

  PsdUITextInfo text;
  PsdUISlicedSpriteInfo sprite;
  // Anything but 'a', even no key, is read as a sprite. The record not read keeps its defaults,
  // and those end up in textInfo or slicedSpriteInfo.
  PsdUIRectInfo& read = key == 'a' ? static_cast<PsdUIRectInfo&>(text) : sprite;
  read.Init(uiGroupName, known, camera);
  isValid = read.isValid;
  texName = read.texName;
  loadTexName = key == 'c' ? sprite.loadTexName : texName;
  type = !isValid     ? UIInfoType::Sprite
         : key == 'a' ? UIInfoType::Text
         : key == 'b' ? UIInfoType::SplicedSprite
                      : UIInfoType::Sprite;
  x = read.x;
  y = read.y;
  width = read.width();
  height = read.height();
  pivot = read.pivot;
  isInfoOnly = read.isReference;
  anchorTarget = read.anchorTarget;
  anchor = read.anchor;
  // In the last field bold counts 1 and italic 2, so both give 3.
  textInfo = {text.fontSize,  text.color32,  text.font,
              text.alignment, text.ySpacing, text.bold + 2 * text.italic};
  slicedSpriteInfo = {sprite.leftBorderWidth, sprite.rightBorderWidth, sprite.topBorderWidth,
                      sprite.bottomBorderWidth};
}

std::shared_ptr<AEItem> UIItems::GetUIItemByName(const std::string& texName) const {
  return AEItems{_uiItem}.GetItemByName(texName);
}

std::string PsdUIFactory::GetConfigString(const std::string& uiGroupName) {
  return PsdUIInfoGroup::GetConfigString(uiGroupName);
}

PsdUIFactory::PsdUIFactory(const std::string& uiGroupName, float camWidth, float camHeight, float camX,
                           float camY) {
  std::optional<PsdDocument> document = PsdDocument::Read(uiGroupName, camWidth, camHeight, camX, camY);
  // Without a document the table stays empty, and each GetInfo logs.
  if (!document) return;
  psdWidth = document->width;
  psdHeight = document->height;
  for (const std::string& line : document->lines) {
    UiItemInfo item(uiGroupName, PsdToWidaMapper::GetAtlasString(uiGroupName), line, document->camera);
    if (item.isValid)
      dict.Item(item.texName, item);
    else
      GPErrorHandle::Log(GPErrorHandle::InvalidPSDConfig, line);
  }
}

UiItemInfo PsdUIFactory::GetInfo(const std::string& uiItem) const {
  if (!dict.ContainsKey(uiItem))
    GPErrorHandle::Log(GPErrorHandle::InvalidPSDConfig, "fail to get uiItem: " + uiItem);
  return dict.Item(uiItem);
}

engine::Ref<TexObj> PsdUIFactory::Create(const std::string& uiItem, float zPos) const {
  UiItemInfo item = GetInfo(uiItem);
  // Items that are there for reference get no object, so callers must expect none.
  if (item.isInfoOnly) return {};
  engine::Ref<TexObj> dot = TexObj::Create(Tex::main::ATB_1P_DOT, item.width);
  dot->Object()->SetPosition(item.GetPos(zPos));
  return dot;
}
