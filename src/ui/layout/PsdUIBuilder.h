#pragma once

#include "ui/layout/PsdUIInfoGroup.h"
#include "ui/layout/PsdUIWidget.h"

// Collects what is built while it is open, by the names of the layers.
struct PSDUIGroup {
  void Add(engine::Ref<PsdUIWidget> widget);

  std::string psdName;  // of the layout of the first one
  CV::MHashtable<engine::Ref<PsdUIWidget>> widgetDict;
};

// Turns a layout into widgets.
class PsdUIBuilder {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Widget = engine::Ref<PsdUIWidget>;
  // By the name of the layout and the layer, "UI_F09/BTN_OK"; folders by their own name.
  using Widgets = CV::MHashtable<Widget>;

  // Makes everything that is drawn below an object, in front of what is there, all texts before all pictures.
  // Layers whose names begin with a folder's name stand below its object and have the rest as their names.
  static Widgets BuildAll(const PsdUIInfoGroup& info, Object parent);

  // The widget of one layer; none where nothing is drawn.
  static Widget CreateWidget(const std::shared_ptr<PsdUIRectInfo>& info);
  // Makes the layers whose names begin with a text, below an object in the middle of them.
  static Widget CreateWidgetGroups(const PsdUIInfoGroup& info, const std::string& folderName,
                                   std::vector<Widget>* widgets);
  // Puts the object in the middle of the widgets, and them below it.
  static void _SetParent(Object parentT, const std::vector<Widget>& widgets);

  static std::shared_ptr<PSDUIGroup> StartBuild();
  static void EndBuild();
};
