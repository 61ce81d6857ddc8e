#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets/Label.h"
#include "render2d/RectInfo.h"
#include "render2d/shading/BlendMode.h"

// The rectangle that a layout was read for, and what a unit of its document measures there.
struct PsdUICamera {
  float camLeft = 0, camBottom = 0, camWidth = 0, camHeight = 0;
  float toXCamSpace = 0, toYCamSpace = 0;
};

enum class UIInfoType { Rect, Text, Sprite, SplicedSprite, AnimatedSprite, SimpleButton, RhombusButton };

// One layer of a layout: a name and a place, in camera coordinates. By itself it is never drawn. Its line in
// the layout file has parts that are joined by "~"; the first letter of a part tells what it sets.
class PsdUIRectInfo : public IUIInfo, public PsdUICamera {
 public:
  PsdUIRectInfo() : PsdUIRectInfo(UIInfoType::Rect) {}

  // Reads a line; `isValid` tells whether that went well. An empty line gives a layer without a place.
  void Init(const std::string& group, std::string_view configString, const PsdUICamera& camera);
  virtual std::shared_ptr<PsdUIRectInfo> Clone() const { return std::make_shared<PsdUIRectInfo>(*this); }

  float width() const override { return _width; }
  float height() const override { return _height; }
  float top() const override { return y + _height * static_cast<float>(_Row()) / 2; }
  float bottom() const override { return top() - _height; }
  float left() const override { return x - _width * static_cast<float>(_Column()) / 2; }
  float right() const override { return left() + _width; }
  engine::Vector3 GetPos(float z) const { return {x, y, z}; }

  // Its name together with that of its layout: by this one, screens find what was built from it.
  std::string objectName() const { return uiGroupName + "/" + texName; }

  bool isValid = false;
  std::string uiGroupName, texName;
  UIInfoType type;
  float x = 0, y = 0;  // of the pivot
  engine::Pivot pivot = engine::Pivot::TopLeft;
  int depth = 0;                         // the highest lies in front
  bool isReference = false;              // marks a place
  bool isCustomWidgetComponent = false;  // the screen builds it itself
  bool isRhombusCollider = false;
  std::string replacementName;  // keeps a layer from being taken for a part of a button
  std::string anchorTarget;
  engine::Pivot anchor = engine::Pivot::TopLeft;

 protected:
  using Arguments = std::vector<std::string_view>;

  explicit PsdUIRectInfo(UIInfoType type_) : type(type_) {}

  virtual void SetTextInfo(const Arguments& config);
  virtual void SetSlicedSpriteInfo(const Arguments& config);
  virtual void SetOverrideLoadTex(std::string_view /*config*/) {}
  virtual void SetBlendMode(std::string_view /*config*/) {}

  float _width = 0, _height = 0;

 private:
  void _ReadLine(std::string_view line);
  int _Column() const { return static_cast<int>(pivot) % 3; }
  int _Row() const { return static_cast<int>(pivot) / 3; }
};

class PsdUITextInfo : public PsdUIRectInfo {
 public:
  PsdUITextInfo() : PsdUIRectInfo(UIInfoType::Text) {}
  std::shared_ptr<PsdUIRectInfo> Clone() const override { return std::make_shared<PsdUITextInfo>(*this); }

  // Its lines end at its width; the document gives other texts an endless one.
  bool isParagraphText() const { return _width / toXCamSpace < 9900; }
  void SetOverFlowMethod(engine::Label::Overflow method) { overFlowMethod = method; }

  float fontSize = 0;
  float ySpacing = 0;  // between lines
  std::string font;    // in the document; the game has only one
  engine::Label::Align alignment = engine::Label::Align::Automatic;
  bool bold = false, italic = false;
  engine::Label::Overflow overFlowMethod = engine::Label::Overflow::Shrink;
  engine::Color32 color32;

 protected:
  void SetTextInfo(const Arguments& config) override;
};

class PsdUISpriteInfo : public PsdUIRectInfo {
 public:
  PsdUISpriteInfo() : PsdUISpriteInfo(UIInfoType::Sprite) {}
  std::shared_ptr<PsdUIRectInfo> Clone() const override { return std::make_shared<PsdUISpriteInfo>(*this); }

  std::string atlasName;
  std::string loadTexName;  // of its sprite in the atlas
  BlendMode blendMode = BlendMode::Normal;

 protected:
  explicit PsdUISpriteInfo(UIInfoType type_) : PsdUIRectInfo(type_) {}
  void SetOverrideLoadTex(std::string_view config) override { loadTexName = config; }
  void SetBlendMode(std::string_view config) override;
};

class PsdUISlicedSpriteInfo : public PsdUISpriteInfo {
 public:
  PsdUISlicedSpriteInfo() : PsdUISpriteInfo(UIInfoType::SplicedSprite) {}
  std::shared_ptr<PsdUIRectInfo> Clone() const override {
    return std::make_shared<PsdUISlicedSpriteInfo>(*this);
  }

  // In pixels of the atlas.
  int leftBorderWidth = 0, rightBorderWidth = 0, topBorderWidth = 0, bottomBorderWidth = 0;

 protected:
  void SetSlicedSpriteInfo(const Arguments& config) override;
};

// The layers of one button. Its place is that of its normal picture.
class PsdUIObjectInfo : public PsdUIRectInfo {
 public:
  enum ButtonComponent { NORMAL, HOVER, PRESSED, DISABLED, TEXT, SELECTED };

  PsdUIObjectInfo(const std::string& objectName, std::shared_ptr<PsdUIRectInfo> info);
  std::shared_ptr<PsdUIRectInfo> Clone() const override;

  void AddUIRectInfo(std::shared_ptr<PsdUIRectInfo> info);
  void ClearAllUIRectInfos() { uiRectInfos.clear(); }
  // By the end of its name, such as "@PRESSED"; null without one.
  std::shared_ptr<PsdUIRectInfo> GetButtonRectInfo(ButtonComponent component) const;
  // The first of a class.
  template <class T>
  std::shared_ptr<T> GetInfo() const {
    std::vector<std::shared_ptr<T>> all = GetInfos<T>();
    return all.empty() ? nullptr : all.front();
  }
  template <class T>
  std::vector<std::shared_ptr<T>> GetInfos() const {
    std::vector<std::shared_ptr<T>> found;
    for (const auto& info : uiRectInfos)
      if (auto match = std::dynamic_pointer_cast<T>(info)) found.push_back(std::move(match));
    return found;
  }

  std::vector<std::shared_ptr<PsdUIRectInfo>> uiRectInfos;
};
