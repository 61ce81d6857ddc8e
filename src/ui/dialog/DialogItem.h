#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "ui/dialog/DialogResult.h"

// One piece of a dialog: a text, a line, a button, an input, or an object of the caller. A screen sets it up
// and hands it over; the dialog makes its object and places it. Settings can be chained:
//
//   DialogLabel::Make("LABEL_HELLO", 24)->SetAlignment(DialogItem::Alignment::Center)->SetPadding(0, 10, 0,
//   0)
class DialogItem : public engine::Owner, public std::enable_shared_from_this<DialogItem> {
 public:
  using Ptr = std::shared_ptr<DialogItem>;
  using Callback = engine::Action<const std::string&>;  // gets the item's name

  enum class Alignment { Parent, Left, Right, Center };  // Parent: as the dialog says
  enum class Relative { Vertical, Horizontal };          // begins a line, or joins the one before

  static constexpr int DEFAULT_MAX_WIDTH = 435;

  virtual ~DialogItem() = default;

  // The object to place: one of the scene is moved, a template is copied. None where there is nothing to
  // show.
  virtual engine::Ref<engine::SceneObject> Instantiate();
  virtual void SetPanelDepth(int /*depth*/) {}
  virtual void AdjustWidth(int width) { _maxWidth = std::min(width, DEFAULT_MAX_WIDTH); }
  virtual int GetObjectWidth();
  virtual int GetObjectHeight();
  virtual void DimissResult(DialogResult& /*result*/) {}

  virtual Ptr SetText(const std::string& text) { return _Set(_name, text); }
  virtual Ptr SetEnable(bool enable) { return _Set(_enable, enable); }
  Ptr SetGameObject(engine::Ref<engine::SceneObject> object) { return _Set(_object, object); }
  Ptr SetAlignment(Alignment value) { return _Set(alignment, value); }
  Ptr SetRelative(Relative value) { return _Set(relative, value); }
  Ptr SetCanResize(bool value) { return _Set(canResize, value); }
  Ptr SetWeight(int value) { return _Set(weight, value); }
  Ptr SetFontSize(int size) { return _Set(_fontSize, size); }
  Ptr SetPadding(int top, int bottom, int left, int right) {
    return _Set(padding, Padding{top, bottom, left, right});
  }
  // In the order in which they were added; those of the second kind run before all others.
  Ptr AddOnClickAction(Callback action);
  Ptr AddOnClickFirstAction(Callback action);

  const std::string& name() const { return _name; }
  engine::Ref<engine::SceneObject> gameObject() const { return _object; }

  struct Padding {
    int top = 0, bottom = 0, left = 0, right = 0;
  };
  Padding padding;
  Alignment alignment = Alignment::Parent;
  Relative relative = Relative::Vertical;
  int weight = 0;          // its share of the line, where one of the line has a weight
  bool canResize = false;  // may grow into free space
  float lift = 0;          // how far it stands above its place on the line

 protected:
  template <class T>
  Ptr _Set(T& field, const T& value) {
    field = value;
    return shared_from_this();
  }
  // What is copied when the caller gave no object.
  virtual engine::Ref<engine::SceneObject> _Template() const { return {}; }
  template <class T>
  engine::Ref<T> _Widget() const {
    return _object && _object->ActiveInScene() ? _object->GetComponent<T>() : engine::Ref<T>();
  }

  std::string _name;
  engine::Ref<engine::SceneObject> _object;
  engine::Vector2 _presetSize;  // 0: measured
  int _maxWidth = 0, _fontSize = 0;
  bool _enable = false;
  engine::ActionList<const std::string&> _onclick, _onClickFirst;
};

// A text, by its key or as it stands.
class DialogLabel : public DialogItem {
 public:
  static constexpr int DEFAULT_FONT_SIZE = 24;

  static std::shared_ptr<DialogLabel> Make(const std::string& text, int size = DEFAULT_FONT_SIZE,
                                           int maxWidth = DEFAULT_MAX_WIDTH) {
    return std::make_shared<DialogLabel>(text, size, maxWidth);
  }
  DialogLabel(const std::string& text, int size, int maxWidth);

  engine::Ref<engine::SceneObject> Instantiate() override;
  void AdjustWidth(int width) override;
  int GetObjectWidth() override;
  int GetObjectHeight() override;
  Ptr SetText(const std::string& text) override;
  Ptr SetTextSize(int size);
  Ptr SetTextColor(engine::Color color);

  bool marks = true;  // whether "[RRGGBB]" colours the text; off where it holds what a player wrote

 private:
  engine::Ref<engine::SceneObject> _Template() const override;
  void _SetupLabel();

  int _textSize;
  engine::Color _textColor;
};

// An item as large as the sprite on its object.
class DialogSpriteItem : public DialogItem {
 public:
  void AdjustWidth(int width) override;  // the sprite takes all of it but the paddings
  int GetObjectWidth() override;
  int GetObjectHeight() override;

  engine::Ref<engine::SpriteWidget> sprite() const { return _Widget<engine::SpriteWidget>(); }
};

// A line across the dialog.
class DialogDividingLine : public DialogSpriteItem {
 public:
  DialogDividingLine() { _SetUp(15, 4); }
  void AdjustWidth(int width) override { DialogItem::AdjustWidth(width); }

 protected:
  void _SetUp(int spaceBelow, float liftedBy);
  engine::Ref<engine::SceneObject> _Template() const override;
};

class DialogWhiteDividingLine : public DialogDividingLine {
 public:
  DialogWhiteDividingLine() { _SetUp(7, 0); }

 protected:
  engine::Ref<engine::SceneObject> _Template() const override;
};

// Something that turns while the player waits: the caller's object.
class DialogLoading : public DialogDividingLine {
 public:
  DialogLoading() { alignment = Alignment::Parent, padding = {}, lift = 0; }

 protected:
  engine::Ref<engine::SceneObject> _Template() const override { return {}; }
};

// An object that the caller built.
class DialogCustomObject : public DialogItem {
 public:
  explicit DialogCustomObject(engine::Ref<engine::SceneObject> content) { _object = content; }
  std::shared_ptr<DialogCustomObject> SetSize(float width, float height);
  void SetPanelDepth(int depth) override;
};

// Greys the text of a button while the button is switched off.
class DialogSpritLabel : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::LocalizedText> uiLocalize;
  engine::Ref<engine::Label> uiLabel;
  engine::Color backupColor;

  // The text's key; the text itself where it is none.
  void SetText(const std::string& key);

  void OnStarted() override;
  void OnUpdate() override;

 private:
  bool _grey = false;
};
