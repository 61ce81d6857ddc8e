/*
 * Turns described buttons and options into live scene objects and sends their clicks back to the
 * dialog's code. Instantiate has the base class fetch the object from the template, then dresses
 * it, hooks up _OnClick and hands the text over. A click runs the first actions before the
 * ordinary ones, each with the name. The setters keep their value in the item and pass it to the
 * widget only if there is one, so they work before and after Instantiate.
 */
#include "ui/dialog/DialogButton.h"

#include <array>

#include "app/sound/SoundManager.h"
#include "engine/text/Localization.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"

using engine::Button;
using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;
using Type = DialogButton::ButtonType;

namespace {

// The table below is indexed by the number of the type, so its rows must keep the order of
// ButtonType. Its 11 rows end just before Menu, whose number is 11; Instantiate therefore calls
// _Style only for lower types.
struct Style {
  const char *normal, *pressed;
  int fontSize;         // 0: the template's
  const char* outline;  // a colour; null: black
};

// By type. Menu buttons look as their template.
constexpr std::array<Style, 11> Styles{{
    {"BTN_OK@NORMAL", "BTN_OK@PRESSED", 0, "333333"},
    {"BTN_CANCEL@NORMAL", "BTN_CANCEL@PRESSED", 0, "333333"},
    {"BTN_GREEN@NORMAL", "BTN_GREEN", 0, nullptr},
    {"BTN_LONGOK@NORMAL", "BTN_LONGOK@NORMAL", 0, "333333"},
    {"BTN_LONGCANCEL@NORMAL", "BTN_LONGCANCEL@NORMAL", 0, "333333"},
    {"BTN_CANCEL@NORMAL", "BTN_CANCEL@PRESSED", 0, "333333"},
    {"BTN_OK@NORMAL", "BTN_OK@PRESSED", 0, "333333"},
    {"BTN_OK@NORMAL", "BTN_OK@PRESSED", 0, "333333"},
    {"BTN_SMALLBLUE@NORMAL", "BTN_SMALLBLUE@NORMAL", 20, "333333"},
    {"BTN_SMALLRED@NORMAL", "BTN_SMALLRED@NORMAL", 20, "333333"},
    {"BTN_SMALLYELLOW@NORMAL", "BTN_SMALLYELLOW@NORMAL", 20, "333333"},
}};

// Taken off the width of a menu button's picture, once, in GetObjectWidth.
constexpr int MenuPaddingSide = 90;
// Left free on each side of the text: a picture 200 wide leaves a label of 200 - 2 * 14 = 172.
constexpr int TextMargin = 14;
constexpr std::string_view ShareMark = "@FBICON";

}  // namespace

// _countdownLabel is looked up here and kept apart from _name, so a later SetText does not change
// what ShowCountdown writes.
DialogButton::DialogButton(const std::string& name, ButtonType type_, Callback action, bool enable,
                           SfxId sfx_)
    : type(type_), sfx(sfx_), _countdownLabel(Common::Locale::Get(name)) {
  _name = name;
  _enable = enable;
  if (action) _onclick.Add(std::move(action));
}

// Instantiate asks this only when sfx is Default. For BottomGreen the answer is Default again,
// which is then passed on as it is.
SfxId DialogButton::SoundOf(ButtonType type) {
  switch (type) {
    case Type::BottomCancel:
    case Type::BottomLongCancel:
    case Type::BottomBack:
      return SfxId::SE_0001;
    case Type::BottomGreen:
      return SfxId::Default;
    default:
      return SfxId::SE_0000;
  }
}

Ref<SceneObject> DialogButton::_Template() const {
  const auto& templates = DialogController::GetInstance()->GetResources();
  return type == Type::Menu ? templates.menuButton : templates.button;
}

Ref<Label> DialogButton::label() const {
  Ref<DialogSpritLabel> text = _Text();
  return text ? text->uiLabel : Ref<Label>();
}

Ref<SceneObject> DialogButton::Instantiate() {
  DialogItem::Instantiate();
  if (!_object) return {};
  if (Ref<Button> pressed = button()) {
    if (type < Type::Menu) _Style();
    // Handlers that the object already carries stay, unless there are first actions: then they are
    // dropped, so that nothing is left to run ahead of those. First actions must be added before
    // Instantiate to have this effect.
    if (!_onClickFirst.Empty()) pressed->onClick.Clear();
    pressed->onClick.Add({this, &DialogButton::_OnClick});
    Ref<Label> text = label();
    // Comes after _Style, so a size set on the item wins over that of the table.
    if (text && _fontSize > 0) text->SetFontSize(_fontSize);
    if (type != Type::Menu) {
      // The natural size depends on the sprite that _Style has set, and the label's width on that
      // size, so the order matters. Menu buttons keep the size of their template.
      sprite()->SetNaturalSize();
      if (text) text->SetWidth(sprite()->Width() - 2 * TextMargin);
    }
    pressed->SetEnabled(_enable);
    // DialogSpritLabel reads this too, as the time in which its text turns grey or back.
    pressed->fadeSeconds = 0.05f;
  }
  if (Ref<DialogSpritLabel> text = _Text()) text->SetText(_name);
  // The mark is searched for in the label's text, not in the key, so this has to follow SetText.
  if (Ref<Label> text = label(); text && text->Text().find(ShareMark) != std::string::npos) _AddShareIcon();
  if (sfx != SfxId::None)
    CV::ShortcutExtensions::SetOnClickSFX(_object, sfx == SfxId::Default ? SoundOf(type) : sfx);
  return _object;
}

void DialogButton::_Style() {
  const Style& style = Styles[static_cast<size_t>(type)];
  Ref<Button> styled = button();
  styled->SetSprite(Button::State::Normal, style.normal);
  styled->SetSprite(Button::State::Hover, style.pressed);
  styled->SetSprite(Button::State::Pressed, style.pressed);
  // Green shows its second picture when disabled; the other types keep the normal one.
  styled->SetSprite(Button::State::Disabled, type == Type::BottomGreen ? style.pressed : style.normal);
  Ref<Label> text = label();
  if (!text) return;
  if (style.fontSize > 0) text->SetFontSize(style.fontSize);
  CV::ShortcutExtensions::AddOutline(
      text, style.outline ? CV::ShortcutExtensions::ToColor(style.outline) : engine::Color(0, 0, 0));
  if (type == Type::BottomShare) {
    // Makes room for the icon. The icon hangs on the label's parent, so it does not move along
    // with the text.
    text->Object()->SetLocalPosition(text->Object()->LocalPosition() + engine::Vector3{20, 0, 0});
    _AddShareIcon();
  }
}

// Needs a label; both callers have checked that there is one. However many marks the text has, one
// icon is made: at x -100 if there was a mark, else at -40.
void DialogButton::_AddShareIcon() {
  Ref<Label> text = label();
  float x = -40;
  if (size_t at = text->Text().find(ShareMark); at != std::string::npos) {
    std::string shown = text->Text();
    // Ends because the four spaces put in contain no mark. "@FBICON Share" becomes "Share" after
    // five spaces.
    for (; at != std::string::npos; at = shown.find(ShareMark)) shown.replace(at, ShareMark.size(), "    ");
    // Switched off so that the localization does not write the text with the mark over the changed
    // one.
    _Text()->uiLocalize->SetEnabled(false);
    text->SetText(shown);
    x = -100;
  }
  Ref<SceneObject> parent = text->Object()->Parent();
  auto icon = CV::ShortcutExtensions::CreateSprite(parent, sprite()->GetAtlas(), "FB_ICON", {x, 0, 0});
  icon->Object()->SetName("FBIcon");
  // One above the button's own picture, which would otherwise cover it.
  icon->SetDepth(sprite()->Depth() + 1);
}

void DialogButton::_OnClick(Ref<SceneObject>) {
  Ptr keep = shared_from_this();  // the first actions close the dialog
  // A copy, so that both lists are told the name at the time of the click, even if a first action
  // calls SetText.
  std::string pressed = _name;
  _onClickFirst(pressed);
  _onclick(pressed);
}

int DialogButton::GetObjectWidth() {
  // Measuring may happen repeatedly, so the flag lets only the first time narrow the picture: 400
  // becomes 310 and stays 310. The flag is tested last, so a call before there is a button does
  // not use it up.
  if (type == Type::Menu && button() && !std::exchange(_narrowed, true))
    sprite()->SetWidth(sprite()->Width() - MenuPaddingSide);
  return DialogSpriteItem::GetObjectWidth();
}

DialogItem::Ptr DialogButton::SetText(const std::string& text) {
  _name = text;
  if (Ref<DialogSpritLabel> shown = _Text()) shown->SetText(text);
  return shared_from_this();
}

DialogItem::Ptr DialogButton::SetEnable(bool enable) {
  _enable = enable;
  if (Ref<Button> switched = button()) switched->SetEnabled(enable);
  return shared_from_this();
}

// The text is shown without becoming the button's name.
void DialogButton::ShowCountdown() {
  // Neither lowers the count nor waits: whoever changes `countdown` has to call this again.
  if (Ref<DialogSpritLabel> text = _Text())
    text->SetText(countdown > 0 ? _countdownLabel + " (" + std::to_string(countdown) + ")" : _countdownLabel);
  SetEnable(countdown <= 0);
}

// ---- options

DialogOption::DialogOption(const std::string& name, bool selected, const std::string& groupName,
                           Callback action, bool enable)
    : _group(groupName), _selected(selected) {
  _name = name;
  _enable = enable;
  if (action) _onclick.Add(std::move(action));
}

Ref<SceneObject> DialogOption::_Template() const {
  const auto& templates = DialogController::GetInstance()->GetResources();
  return _type == OptionType::Menu ? templates.menuButton : templates.button;
}

Ref<SceneObject> DialogOption::Instantiate() {
  DialogItem::Instantiate();
  if (Ref<Button> button = _Widget<Button>()) {
    if (!_onClickFirst.Empty()) button->onClick.Clear();
    button->onClick.Add({this, &DialogOption::_OnClick});
    button->SetEnabled(_enable);
  }
  SetText(_name);
  if (Ref<SpriteWidget> picture = sprite()) {
    _normalSprite = _selectedSprite = picture->SpriteName();
    constexpr std::string_view normal = "@NORMAL";
    // "BTN_OK@NORMAL" gives "BTN_OK@SELECTED".
    if (size_t at = _selectedSprite.find(normal); at != std::string::npos)
      _selectedSprite.replace(at, normal.size(), "@SELECTED");
    // A picture that the atlas lacks is forgotten, and SetSelected then falls back to a green
    // tint.
    if (!picture->GetAtlas() || !picture->GetAtlas()->Find(_selectedSprite)) _selectedSprite.clear();
  }
  // Comes last, as it chooses between the two sprite names found above.
  SetSelected(_selected);
  return _object;
}

// Changes this option alone; the others of its group are not told. Before Instantiate it just
// keeps the flag.
void DialogOption::SetSelected(bool selected) {
  _selected = selected;
  Ref<Button> button = _Widget<Button>();
  if (!button) return;
  if (_selectedSprite.empty())
    button->SetColor(Button::State::Normal, selected ? engine::Color(0.5f, 1, 0.5f) : engine::Color(1, 1, 1));
  else
    button->SetSprite(Button::State::Normal, selected ? _selectedSprite : _normalSprite);
}

// A click does not select by itself: one of the actions has to call SetSelected.
void DialogOption::_OnClick(Ref<SceneObject>) {
  _onClickFirst(_name);
  _onclick(_name);
}

DialogItem::Ptr DialogOption::SetText(const std::string& text) {
  _name = text;
  if (Ref<DialogSpritLabel> label = _Widget<DialogSpritLabel>()) label->SetText(text);
  return shared_from_this();
}

// Options that are not selected stay silent, so the group's field gets the name of the selected
// one.
void DialogOption::DimissResult(DialogResult& result) {
  if (!_name.empty() && _selected) result.SetSelectedField(_group, _name);
}
