/*
 * Defines what an animation acts on: an item joins a scene object with its place in the layout and
 * with colour, alpha and flash values. The base class stores those values itself, and a derived
 * class can redirect them to what it draws with, as the `TexObj` kind does for colour and alpha.
 * Items are shared, so an animation that holds one keeps it alive after the list is gone.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "render2d/shading/IColor.h"
#include "ui/layout/PsdUIInfo.h"

class TexObj;

// Where an item lies in its layout, in camera coordinates.
struct AEItemInfo : PsdUICamera {
  AEItemInfo() = default;
  explicit AEItemInfo(const PsdUIRectInfo& layer, const std::string& overrideName = "");

  // `y` is the centre and grows upward: 10 with a height of 4 gives a top of 12 and a bottom of 8.
  float top() const { return y + height / 2; }
  float bottom() const { return y - height / 2; }
  float left() const { return x - width / 2; }
  float right() const { return x + width / 2; }

  std::string uiGroupName, texName;
  float x = 0, y = 0, width = 0, height = 0;
};

// Something that an animation moves and fades.
class AEItem : public engine::Owner, public IColor {
 public:
  AEItem(engine::Ref<engine::SceneObject> object, AEItemInfo info_);

  engine::Color color() const override { return _color; }
  void SetColor(engine::Color color) override { _color = color; }
  float alpha() const override { return _alpha; }
  void SetAlpha(float alpha) override { _alpha = alpha; }
  float flashValue() const override { return _flashValue; }
  void SetFlashValue(float value) override { _flashValue = value; }
  engine::Ref<engine::SceneObject> myT() const { return _object; }
  engine::Ref<engine::SceneObject> myGO() const { return _object; }
  engine::Ref<engine::Renderer> myR() const { return _renderer; }
  const std::shared_ptr<engine::Shader>& shader() const { return _shader; }
  virtual void Destroy() = 0;

  AEItemInfo info;
  // In camera units; `AEAnim` rewrites it with each frame it shows.
  engine::Vector3 pivot;

 private:
  // Can be null while the item lives on, which `AEAnim` checks before each update.
  engine::Ref<engine::SceneObject> _object;
  engine::Ref<engine::Renderer> _renderer;
  std::shared_ptr<engine::Shader> _shader;
  engine::Color _color;
  float _flashValue = 0, _alpha = 0;
};

class AEItem_TexObj final : public AEItem {
 public:
  AEItem_TexObj(engine::Ref<TexObj> to, AEItemInfo info_);

  engine::Color color() const override;
  void SetColor(engine::Color color) override;
  float alpha() const override;
  void SetAlpha(float alpha) override;
  void Destroy() override;

 private:
  // Holds the colour and alpha in use; the base's own fields do not follow them.
  engine::Ref<TexObj> _to;
};

// The items of one layout.
struct AEItems {
  int Count() const { return int(aeItem.size()); }
  std::shared_ptr<AEItem> GetItemByName(const std::string& texName) const;  // null without one
  void Destroy();

  std::vector<std::shared_ptr<AEItem>> aeItem;
};
