#pragma once

#include "ui/layout/PsdUIInfoGroup.h"
#include "ui/layout/PsdUIWidget.h"

class GridPrefab;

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

  template <class T, class U>
  using CellAction = std::type_identity_t<engine::Action<engine::Ref<T>, const U&>>;
  // An older grid in the area of a layer. Its cell, with a component `T`, is made of the layers whose names
  // begin with `name`: of the widgets that were built of them, or anew. Defined in LayoutGrid.h.
  template <class T, class U>
  static engine::Ref<GridPrefab> CreateGrid(Widgets& allWidgets, PsdUIInfoGroup& info,
                                            const std::string& name, const std::string& backgroundAreaName,
                                            const std::vector<U>& data, CellAction<T, U> itemCreate,
                                            CellAction<T, U> itemTap);
  template <class T, class U>
  static engine::Ref<GridPrefab> CreateGrid(PsdUIInfoGroup& info, const std::string& name,
                                            const std::string& backgroundAreaName, const std::vector<U>& data,
                                            CellAction<T, U> itemCreate, CellAction<T, U> itemTap);

  static std::shared_ptr<PSDUIGroup> StartBuild();
  static void EndBuild();
};
