#pragma once

#include "foundation/containers/MHashtable.h"
#include "ui/layout/PsdUIInfo.h"

class AEAnimHandler;
class AEItem;
class TexObj;

// The older record of a layout's line. Behind the anchor and its target it reads one part only.
struct UiItemInfo : PsdUICamera {
  struct TextInfo {
    float fontSize = 0;
    engine::Color32 color32;
    std::string font;
    engine::Label::Align alignment = engine::Label::Align::Automatic;
    float ySpacing = 0;
    int32_t fontStyle = 0;  // 1: bold, 2: italic, 3: both
  };
  struct SlicedSpriteInfo {
    int32_t leftBorderWidth = 0, rightBorderWidth = 0, topBorderWidth = 0, bottomBorderWidth = 0;
  };

  UiItemInfo() = default;
  UiItemInfo(const std::string& uiGroupName_, std::string atlasName_, std::string_view line,
             const PsdUICamera& camera);

  // Whatever the pivot.
  float top() const { return y + height / 2; }
  float bottom() const { return y - height / 2; }
  float left() const { return x - width / 2; }
  float right() const { return x + width / 2; }
  engine::Vector3 GetPos(float z) const { return {x, y, z}; }

  bool isValid = false;
  std::string atlasName, uiGroupName, texName, loadTexName;
  TextInfo textInfo;
  SlicedSpriteInfo slicedSpriteInfo;
  UIInfoType type = UIInfoType::Rect;
  float x = 0, y = 0, width = 0, height = 0;
  engine::Pivot pivot = engine::Pivot::TopLeft;
  bool isInfoOnly = false;  // marks a place
  std::string anchorTarget;
  engine::Pivot anchor = engine::Pivot::TopLeft;
};

// The records of a layout with their animated items.
class UIItems : public PsdUICamera {
 public:
  virtual ~UIItems() = default;
  virtual void Destroy() = 0;
  int Count() const { return int(info.size()); }
  std::shared_ptr<AEItem> GetUIItemByName(const std::string& texName) const;  // null without one

  std::vector<UiItemInfo> info;
  std::shared_ptr<AEAnimHandler> aeAniHandler;

 protected:
  std::vector<std::shared_ptr<AEItem>> _uiItem;
};

// Reads a layout into the older records.
class PsdUIFactory {
 public:
  PsdUIFactory(const std::string& uiGroupName, float camWidth, float camHeight, float camX, float camY);
  static std::string GetConfigString(const std::string& uiGroupName);

  UiItemInfo GetInfo(const std::string& uiItem) const;  // an empty one, and a report, without it
  std::vector<UiItemInfo> GetAllInfo() const { return dict.ToArray(); }
  // A dot as wide as the item, at its place; none for an item that only marks a place.
  engine::Ref<TexObj> Create(const std::string& uiItem, float zPos) const;

  float psdWidth = 0, psdHeight = 0;
  CV::MHashtable<UiItemInfo> dict;
};
