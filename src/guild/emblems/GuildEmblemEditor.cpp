/*
 * Lets the player put together a guild's emblem in two steps: a background from a grid, then a
 * mark or a few letters on it. The steps share no object; the chosen background, the old text and
 * the name of the screen that asked travel as view options. The second step shows a preview after
 * each change. Its OK closes both steps and hands the result to the GuildForm that "source" names.
 * The mark and letter screens share this ending and differ only in what they preview and hand
 * over.
 */
#include "guild/emblems/GuildEmblemEditor.h"

#include <numeric>

#include "app/view/ViewController.h"
#include "data/records/Record.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "guild/screens/GuildForm.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

using engine::Ref;
using engine::SceneObject;
using Guild::EmblemType;

DESCRIBE(GuildEmblemSelectView, GuildPopup)
DESCRIBE(GuildSelectEmblemIcon, SimpleGridItem, {"parent", &GuildSelectEmblemIcon::parent},
         {"bg", &GuildSelectEmblemIcon::bg}, {"frame", &GuildSelectEmblemIcon::frame})
DESCRIBE(GuildEmblemFinishView, GuildPopup)
DESCRIBE(GuildEmblemMarkView, GuildEmblemFinishView)
DESCRIBE(GuildEmblemTextView, GuildEmblemFinishView)

namespace {

constexpr size_t Backgrounds = 35;
constexpr int Letters = 3;
constexpr float PageWay = 450, PageSeconds = 0.3f, FrameMargin = 20;

// The ids run from 1 to 35; there is no background 0.
std::vector<int32_t> AllBackgrounds() {
  std::vector<int32_t> ids(Backgrounds);
  std::iota(ids.begin(), ids.end(), 1);
  return ids;
}

}  // namespace

// ---- The background

void GuildEmblemSelectView::Init() {
  _Build("UI_E08", {"ICON"});
  _AddButton("REF_BTNOK", "BTN_OK", ButtonType::BottomOK, "LABEL_OK");
  _closeButton = _AddButton("REF_BTNCANCEL", "BTN_CANCEL", ButtonType::BottomCancel, "LABEL_CANCEL");

  const auto cell = _layout.Layer("ICON")->AddComponent<GuildSelectEmblemIcon>();
  // The cell is the pattern for the grid's items, so its references are filled in before
  // CreatePrefab gets it.
  cell->parent = this;
  cell->bg = _layout["ICON_IMG_EMBLEM"]->uiSprite;
  cell->frame = _layout.Layer("ICON_IMG_SELECT");
  // As large as its frame, also while that is hidden.
  const auto side = static_cast<int>(_layout.Rect("ICON_IMG_SELECT").width());
  cell->Object()->AddComponent<engine::Widget>()->SetSize(side, side);

  const PsdUIRectInfo& area = _layout.Rect("REF_SCROLLVIEW");
  _iconList = SimpleGridPrefab::CreatePrefab(static_cast<int>(area.height()), static_cast<int>(area.width()),
                                             cell, SimpleListPrefab::Values(), this);
  _iconList->Object()->SetParent(_transitionGO, SceneObject::Keep::Local);
  _iconList->Object()->SetLocalPosition(area.GetPos(0));
  // The pattern is no longer needed once the grid has been made, and would otherwise stay visible
  // as a stray icon.
  engine::Destroy(cell->Object());
}

void GuildEmblemSelectView::Reset(const CV::ViewOptions& options) {
  // The choice has to be set before the refresh, because each icon compares its id with it when it
  // is filled.
  _selectedIndex = options.Get<int32_t>("select");
  _iconList->RefreshListWithData(AllBackgrounds(), true);
}

void GuildEmblemSelectView::GridItemOnClick(Ref<SimpleGridPrefab> grid, Ref<SimpleGridItem>,
                                            const engine::Value& data) {
  _selectedIndex = *data.Get<int32_t>();
  // Filling the icons again takes the frame off the old choice and puts it on the new one.
  grid->QuickRefreshList();
}

void GuildEmblemSelectView::OnClickButton(Thing button) {
  if (button == _closeButton) return _Close();
  if (button->Name() != "BTN_OK") return;
  // Neither answer cancels, whatever the button's style: the first goes on to the marks and the
  // second to the letters.
  DialogController::Show(
      "UI_E08_1", "UI_E08_5", "UI_E08_4", ButtonType::BottomLongCancel,
      {this, [this](const std::string&) { _Push("GuildEmblemMarkView", EmblemType::Icon, "1"); }}, "UI_E08_2",
      ButtonType::BottomLongOK,
      {this, [this](const std::string&) { _Push("GuildEmblemTextView", EmblemType::Alphabet, ""); }});
}

// The text goes along only if the emblem has had that type.
void GuildEmblemSelectView::_Push(const char* view, EmblemType type, const char* otherwise) const {
  const CV::ViewOptions& given = viewOptions();
  // For an emblem with the letters "ABC", the letter screen opens with "ABC" and the mark screen
  // with "1". For one with mark 12, the mark screen gets "12" and the letter screen starts empty.
  const std::string text = given.Get<EmblemType>("type") == type ? given.Get<std::string>("text") : otherwise;
  CV::ViewController::GetInstance()->PushView(
      view, {{"source", given["source"]}, {"select", _selectedIndex}, {"text", text}});
}

void GuildSelectEmblemIcon::ItemCreate(const engine::Value& data) {
  id = *data.Get<int32_t>();
  GuildIconManager::GetInstance()->ApplyEmblemIcon(bg, id, false);
  frame->SetActive(id == parent->selectedIndex());
}

// ---- What stands on it

void GuildEmblemFinishView::_BuildWithPreview(const std::string& layoutName, const std::string& prefix) {
  // The two layouts differ in the prefix of their layers, so the derived screens pass theirs and
  // share the rest.
  _Build(layoutName, {}, prefix + "REF_BG");
  _emblemItem =
      GuildIconManager::GetInstance()->CreateEmblem(_transitionGO, _layout.Rect(prefix + "REF_BGICON"));
  _AddButton(prefix + "REF_BTNOK", "BTN_OK", ButtonType::BottomOK, "LABEL_OK");
  _closeButton = _AddButton(prefix + "REF_BTNBACK", "BTN_BACK", ButtonType::BottomCancel, "LABEL_CANCEL");
}

void GuildEmblemFinishView::_Preview(EmblemType type, const std::string& data) const {
  GuildIconManager::GetInstance()->ApplyEmblem(_emblemItem, _EmblemId(), type, data);
}

void GuildEmblemFinishView::OnClickButton(Thing button) {
  if (button == _closeButton) return _Close();
  if (button->Name() != "BTN_OK") return;
  const auto views = CV::ViewController::GetInstance();
  _Close();
  // This screen has closed itself just before; the background screen below it goes too, so that
  // the player is back at the form.
  if (const Ref<BaseView> first = views->GetView("GuildEmblemSelectView")) views->PopView(first);
  // The options are read after _Close, so closing has to leave this object alive until the method
  // ends.
  const Ref<BaseView> source = views->GetView(viewOptions().Get<std::string>("source"));
  // If the source isn't open any more or isn't a GuildForm, the cast gives null and the emblem is
  // dropped.
  if (auto* form = dynamic_cast<GuildForm*>(source.Get())) _HandTo(*form);
}

// ---- A mark

void GuildEmblemMarkView::Init() {
  _BuildWithPreview("UI_E08_3", "GUILDEMBLEMMARK_");
  _btnLeft = _layout.Move("GUILDEMBLEMMARK_BTN_LEFT", _transitionGO, "BTN_LEFT");
  _btnRight = _layout.Move("GUILDEMBLEMMARK_BTN_RIGHT", _transitionGO, "BTN_RIGHT");

  const PsdUIRectInfo& area = _layout.Rect("GUILDEMBLEMMARK_IMG_SELECTBG");
  const Thing window = ScreenParts::AddGroup("Marks", _transitionGO);
  // The clipping hides what lies outside the window, so a page that slides in or out is cut off at
  // its edges.
  window->AddComponent<engine::Panel>()->SetClipping(engine::ClipArea{
      .center = {area.x, area.y}, .size = {area.width(), area.height()}, .softness = {4, 4}});
  // Two pages are enough for any number of marks: one is shown, and the other is filled when it is
  // about to slide in.
  _currentPanel = _MakePanel(window);
  _anotherPanel = _MakePanel(window);
}

GuildEmblemMarkView::GuildEmblemMarkPanel GuildEmblemMarkView::_MakePanel(const Thing& window) {
  GuildEmblemMarkPanel panel{.object = ScreenParts::AddGroup("Page", window)};
  const auto atlas = UIAtlasCache::LoadAtlas("UI_E01");
  const auto addSprite = [&](int32_t slot, float margin) {
    // Slots count from 0 and the layout's places from 1, so slot 0 stands on
    // GUILDEMBLEMMARK_REF_ICON1.
    const PsdUIRectInfo& place = _layout.Rect("GUILDEMBLEMMARK_REF_ICON" + std::to_string(slot + 1));
    return WIDAFactory::CreateSprite(atlas, "IMG_SELECT", place.width() + margin, place.height() + margin,
                                     place.x, place.y, panel.object);
  };
  // The frame starts at the first slot and is 20 larger than an icon there; _ShowPanel moves it to
  // the chosen one.
  panel.frame = addSprite(0, FrameMargin)->Object();
  panel.frame->SetName("Frame");
  for (int32_t slot = 0; auto& icon : panel.icons) {
    icon = addSprite(slot, 0);
    // The name is the slot's index on the page, which OnSelectMark turns back into a number.
    icon->Object()->SetName(std::to_string(slot++));
    icon->Object()->AddComponent<engine::TouchArea>();
    icon->Object()->AddComponent<engine::Button>()->onClick.Add({this, &GuildEmblemMarkView::OnSelectMark});
    CV::ShortcutExtensions::SetOnClickSFX(icon->Object(), SfxId::SE_0000);
  }
  return panel;
}

void GuildEmblemMarkView::Reset(const CV::ViewOptions& options) {
  // Text that isn't a number gives 1, and so do "0" and "-4", since marks count from 1.
  _selectedIndex = std::max(ReadNumber<int32_t>(options.Get<std::string>("text")).value_or(1), 1);
  // The first icon is borrowed only to learn whether the mark exists; _ShowPanel gives it its
  // proper picture afterwards.
  if (!GuildIconManager::GetInstance()->ApplyEmblemMark(_currentPanel.icons[0], _selectedIndex, false))
    _selectedIndex = 1;  // it was a number in letters
  // Marks count from 1 and pages from 0, hence the - 1: the mark numbered MarksOnAPage is still on
  // page 0, and the next one opens page 1.
  _panelIndex = (_selectedIndex - 1) / MarksOnAPage;
  // The view may have been closed in the middle of a turn, so the flag, the position and the
  // second page are all put back.
  _animating = false;
  _currentPanel.object->SetLocalPosition({});
  _anotherPanel.object->SetActive(false);
  _UpdateGuildEmblem();
}

void GuildEmblemMarkView::_UpdateGuildEmblem() const {
  _Preview(EmblemType::Icon, std::to_string(_selectedIndex));
  _ShowPanel();
}

// The first number without a mark ends the page, and all pages.
void GuildEmblemMarkView::_ShowPanel() const {
  bool isFull = true;
  _currentPanel.object->SetActive(true);
  _currentPanel.frame->SetActive(false);
  // The number starts one below the page's first mark and is raised before each use. After the
  // first failure && no longer runs the right side, so the remaining icons are only hidden.
  for (int32_t number = _panelIndex * MarksOnAPage; const auto& icon : _currentPanel.icons) {
    isFull = isFull && GuildIconManager::GetInstance()->ApplyEmblemMark(icon, ++number, false);
    icon->Object()->SetActive(isFull);
    if (!isFull || number != _selectedIndex) continue;
    _currentPanel.frame->SetLocalPosition(icon->Object()->LocalPosition());
    _currentPanel.frame->SetActive(true);
  }
  _btnLeft->SetActive(_panelIndex > 0);
  _btnRight->SetActive(isFull);
}

void GuildEmblemMarkView::OnSelectMark(Thing obj) {
  if (obj->Parent() != _currentPanel.object) return;  // its page is sliding away
  // This reverses the numbering in _ShowPanel: on page 2, the icon named "3" is mark 2 *
  // MarksOnAPage + 4.
  _selectedIndex = _panelIndex * MarksOnAPage + std::stoi(obj->Name()) + 1;
  _UpdateGuildEmblem();
}

void GuildEmblemMarkView::OnClickButton(Thing button) {
  if (button != _btnLeft && button != _btnRight) return GuildEmblemFinishView::OnClickButton(button);
  // Presses during a turn are ignored, as another swap would bring back the page that is still
  // sliding out.
  if (!_animating) StartRoutine(_TurnPage(button == _btnLeft ? -1 : 1));
}

engine::Routine GuildEmblemMarkView::_TurnPage(int32_t step) {
  // Only the references change places, so the hidden page becomes the current one and _ShowPanel
  // fills it before it moves.
  std::swap(_currentPanel, _anotherPanel);
  _panelIndex += step;
  _ShowPanel();
  _animating = true;
  const engine::Vector3 way{static_cast<float>(step) * PageWay, 0, 0};
  // With step 1 the new page comes from x 450 to 0 while the old one goes from 0 to -450; with
  // step -1 both go the other way.
  CV::TransitionShortcutExtensions::Move(_currentPanel.object, way, {}, PageSeconds);
  CV::TransitionShortcutExtensions::Move(_anotherPanel.object, {}, -way, PageSeconds);
  co_await engine::Seconds(PageSeconds);
  // After the swap this is the old page, which has left the window by now.
  _anotherPanel.object->SetActive(false);
  _animating = false;
}

void GuildEmblemMarkView::_HandTo(GuildForm& form) const {
  form.SetGuildEmblemMark(_EmblemId(), _selectedIndex);
}

// ---- Letters

void GuildEmblemTextView::Init() {
  _BuildWithPreview("UI_E08_2", "GUILDEMBLEMTEXT_");
  _inputGuildText = GuildScreens::AddInput(_layout, "GUILDEMBLEMTEXT_IMG_TXTBG", "GUILDEMBLEMTEXT_TXT_TEXT");
  _inputGuildText->keyboard = engine::Typing::Letters;
  _inputGuildText->SetAccepts(engine::TextEntry::Accepts::Alphanumeric);
  _inputGuildText->SetLimit(Letters);
  // Each change of the text redraws the preview at once, without waiting for OK.
  _inputGuildText->onChange.Add({this, [this] { _UpdateGuildEmblem(); }});
}

void GuildEmblemTextView::Reset(const CV::ViewOptions& options) {
  _inputGuildText->SetValue(options.Get<std::string>("text"));
  // The preview is also drawn here because the background may be new even where the text is the
  // same as before.
  _UpdateGuildEmblem();
}

void GuildEmblemTextView::_UpdateGuildEmblem() const {
  _Preview(EmblemType::Alphabet, _inputGuildText->Value());
}

void GuildEmblemTextView::_HandTo(GuildForm& form) const {
  // The form gets the letters as they stand in the field: at most three, by the limit set in Init,
  // or none if it is empty.
  form.SetGuildEmblemText(_EmblemId(), _inputGuildText->Value());
}
