#pragma once

#include "data/player/ProfileNews.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Template.h"
#include "frontend2/KOVA_BaseVIew.h"

class Content;

// A cell of the item list.
class ItemListIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(std::shared_ptr<Content> itemData, engine::Action<> tapAction);
  void OnClickIconButton();

  engine::Ref<engine::CanvasImage> itemIcon;
  engine::Ref<engine::CanvasText> amountText;
  engine::Ref<engine::SceneObject> cursor;  // shown on the chosen one
  std::shared_ptr<Content> itemInfo;

 private:
  engine::Action<> _tapAction;
};

// All items that the player owns, and what the tapped one is good for. It follows the profile: items are
// used here, and presents are received above it.
class ItemListView : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();
  static constexpr size_t colmnNum = 5;

  void Init() override;
  void Exit() override;
  void OnClickUse();
  void OnLateUpdate() override;

  std::shared_ptr<engine::Template> iconPrefab, horizontalGroup;  // a cell, and a row of them
  engine::Ref<engine::SceneObject> parentTransform;               // of the rows
  engine::Ref<engine::CanvasImage> selectIcon;
  engine::Ref<engine::CanvasText> itemName, amountText, itemDescription;
  engine::Ref<engine::CanvasButton> useButton;
  engine::Ref<engine::SceneObject> detail, hint;  // the hint stands there while no item is chosen
  std::shared_ptr<Content> selectItemData;

 private:
  void _ShowItems();
  void _Select(std::shared_ptr<Content> item);

  std::vector<engine::Ref<ItemListIcon>> _cells;
  ProfileNews _news;
};
