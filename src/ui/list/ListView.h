#pragma once

#include "app/view/BaseView.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "ui/list/ListPrefab.h"

class CardIcon;

struct ListViewButtonData {
  void OnClick() const { action(); }

  std::string label;    // a text key
  int32_t iconId = -1;  // −1: no icon
  engine::Action<> action;
};

// The parts of the templates of the same names.
struct ListItemButton : engine::Component {
  static const engine::ClassInfo& Class();
  engine::Ref<engine::SpriteWidget> icon, buttonBg;
  engine::Ref<engine::Label> label;
  engine::Ref<engine::Button> button;
};
struct ListItemProfile : engine::Component {
  static const engine::ClassInfo& Class();
  void OnCreated() override;
  engine::Ref<CardIcon> cardIcon;  // its own, not of the pool
  engine::Ref<engine::Label> profileName, time, bottom, top;
  engine::Ref<engine::SpriteWidget> bg;
};
struct ListViewBackground : engine::Component {
  static const engine::ClassInfo& Class();
  engine::Ref<engine::Label> title;
  engine::Ref<engine::Button> backButton;
  engine::Ref<engine::SpriteWidget> titleFrame;
};

// A screen with an older list: a menu of buttons, or rows of profiles. No door leads to it.
class ListView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  enum class Mode { Menu, List };

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;

  template <class T2, class T>
  void ShowList(const std::vector<T>& dataList, ListPrefab::ItemAction<T2, T> itemCreate,
                ListPrefab::ItemAction<T2, T> itemTap) {
    _mode = Mode::List;
    if constexpr (std::is_same_v<T2, ListItemProfile>)
      _Show(ListPrefab::CreatePrefab<T2, T>(ScrollViewWidth, ScrollViewHeight, _Template("ListItemProfile"),
                                            dataList, itemCreate, itemTap));
  }
  void UpdateTitle(const std::string& title);
  void AddButton(int32_t iconId, const std::string& label, engine::Action<> action);
  void SetBackAction(engine::Action<> callback);
  // In place of the top screen of the map's state; from other states, by way of that one.
  void OpenView(const std::string& viewName, bool needFootHeader = true,
                const CV::ViewOptions& viewOptions = {});

 private:
  static constexpr int ScrollViewWidth = 1000, ScrollViewHeight = 950;

  static engine::Ref<engine::SceneObject> _Template(const char* name);
  void _MenuInit();
  void _Show(engine::Ref<ListPrefab> list);

  std::vector<ListViewButtonData> _buttonDataList;
  Mode _mode = Mode::Menu;
  engine::Ref<ListPrefab> _list;
  engine::Ref<ListViewBackground> _bg;
};
