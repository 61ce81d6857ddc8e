#pragma once

#include "ui/layout/PsdUIBuilder.h"

// A layout as a screen uses it: read with the atlas that it names, built with the texts that it "says", and
// asked for its layers by their own names. White texts get the dark outline.
class ScreenLayout {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  ScreenLayout() = default;
  explicit ScreenLayout(std::string name);

  // Before it is built: takes out the layers whose names begin like one of these.
  void Drop(const std::vector<std::string>& prefixes) { _info->RemoveUIInfosStartWith(prefixes); }
  // The folders have their origins at that of the parent.
  void Build(Object parent, const std::vector<std::string>& folders = {});

  // A layer or a folder; throws for one that wasn't built.
  PsdUIBuilder::Widget operator[](const std::string& layer) const;
  Object Layer(const std::string& layer) const { return (*this)[layer]->Object(); }
  engine::Ref<engine::Label> Label(const std::string& layer) const { return (*this)[layer]->uiLabel; }
  // Moves a layer below another object, where it stays in its place; with a name, if one is given.
  Object Move(const std::string& layer, Object parent, const std::string& newName = "") const;

  // Also of layers that only mark a place.
  const PsdUIRectInfo& Rect(const std::string& layer) const { return *_info->GetUIInfo(layer); }
  engine::Vector3 Place(const std::string& layer) const { return Rect(layer).GetPos(0); }

 private:
  std::string _name;
  std::vector<std::pair<std::string, std::string>> _texts;  // layer and key
  std::shared_ptr<PsdUIInfoGroup> _info;
  PsdUIBuilder::Widgets _widgets;
};
