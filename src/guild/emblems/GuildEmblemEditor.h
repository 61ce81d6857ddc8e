#pragma once

#include <array>

#include "engine/widgets/InputField.h"
#include "guild/GuildRecords.h"
#include "guild/emblems/GuildIconManager.h"
#include "guild/screens/GuildPopup.h"
#include "ui/list/SimpleGridPrefab.h"

// The emblem editor is three pop-ups: a background is chosen, and then a mark or letters for it. Their
// options are "source", the screen whose `GuildForm` gets the result, "select", the background, and "text",
// the mark's number or the letters. The first one also takes the emblem's "type".

class GuildForm;

class GuildEmblemSelectView : public GuildPopup {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void GridItemOnClick(engine::Ref<SimpleGridPrefab> grid, engine::Ref<SimpleGridItem> item,
                       const engine::Value& data) override;
  void OnClickButton(Thing button) override;

  int32_t selectedIndex() const { return _selectedIndex; }

 private:
  void _Push(const char* view, Guild::EmblemType type, const char* otherwise) const;

  engine::Ref<SimpleGridPrefab> _iconList;
  int32_t _selectedIndex = 0;
};

// A background in its grid. The data is its number.
class GuildSelectEmblemIcon : public SimpleGridItem {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;

  engine::Ref<GuildEmblemSelectView> parent;
  engine::Ref<engine::SpriteWidget> bg;
  engine::Ref<engine::SceneObject> frame;
  int32_t id = 0;
};

// What the second and the third have in common: the preview, and the ways back.
class GuildEmblemFinishView : public GuildPopup {
 public:
  static const engine::ClassInfo& Class();
  void OnClickButton(Thing button) override;

 protected:
  void _BuildWithPreview(const std::string& layoutName, const std::string& prefix);
  int32_t _EmblemId() const { return viewOptions().Get<int32_t>("select"); }
  void _Preview(Guild::EmblemType type, const std::string& data) const;
  virtual void _HandTo(GuildForm& form) const = 0;

 private:
  engine::Ref<GuildEmblemItem> _emblemItem;
};

class GuildEmblemMarkView : public GuildEmblemFinishView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnClickButton(Thing button) override;
  void OnSelectMark(Thing obj);

 private:
  static constexpr int32_t MarksOnAPage = 10;
  struct GuildEmblemMarkPanel {
    Thing object, frame;
    std::array<engine::Ref<engine::SpriteWidget>, MarksOnAPage> icons;
  };

  GuildEmblemMarkPanel _MakePanel(const Thing& window);
  void _ShowPanel() const;
  void _UpdateGuildEmblem() const;
  engine::Routine _TurnPage(int32_t step);
  void _HandTo(GuildForm& form) const override;

  GuildEmblemMarkPanel _currentPanel, _anotherPanel;
  Thing _btnLeft, _btnRight;
  int32_t _panelIndex = 0, _selectedIndex = 1;
  bool _animating = false;
};

class GuildEmblemTextView : public GuildEmblemFinishView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;

 private:
  void _UpdateGuildEmblem() const;
  void _HandTo(GuildForm& form) const override;

  engine::Ref<engine::InputField> _inputGuildText;
};
