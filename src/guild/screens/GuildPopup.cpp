/*
 * Gives the guild windows a common frame and a common way to open and close, and helps guild
 * screens add lists and text inputs. A window calls _Build first, because it sets the _layout and
 * _transitionGO on which _AddButton and both transitions rest. It also has to set _closeButton,
 * which the back button stands for.
 */
#include "guild/screens/GuildPopup.h"

#include "app/view/ViewController.h"
#include "engine/widgets/InputField.h"
#include "foundation/text/Locale.h"
#include "guild/GuildShortcutExtensions.h"
#include "ui/PsdUITools.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;
using engine::SceneObject;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(GuildPopup, BaseView)

namespace {

constexpr float PopSeconds = 0.3f;

}  // namespace

Ref<SimpleListPrefab> GuildScreens::AddList(Ref<SceneObject> parent, const PsdUIRectInfo& place,
                                            Ref<SimpleOptionItem> row, bool isFixedSize) {
  PsdUITools::SetChildrenAlignToCenter(row->Object());
  // The size is cut to whole units: a place 512.7 wide gives a list of 512.
  const auto list =
      SimpleListPrefab::CreatePrefab(static_cast<int>(place.width()), static_cast<int>(place.height()), row,
                                     SimpleListPrefab::Values(), nullptr, isFixedSize);
  list->Object()->SetParent(parent, SceneObject::Keep::Local);
  list->Object()->SetLocalPosition(place.GetPos(0));
  // The row is the pattern for the list and must not show itself.
  row->Object()->SetActive(false);
  return list;
}

Ref<engine::InputField> GuildScreens::AddInput(const ScreenLayout& layout, const std::string& field,
                                               const std::string& text, const std::string& placeholderKey) {
  layout.Layer(field)->AddComponent<engine::TouchArea>();
  const auto input = layout.Layer(field)->AddComponent<engine::InputField>();
  input->label = Guild::GuildUI::ForPlayersText(layout.Label(text));
  input->placeholderColor = {1, 1, 1, 0.8f};
  // With an empty key no placeholder is set.
  if (!placeholderKey.empty()) input->SetPlaceholder(Common::Locale::Get(placeholderKey));
  return input;
}

void GuildScreens::FitDescription(Ref<engine::Label> label) {
  label->SetMaxLines(3);
  label->SetOverflow(engine::Label::Overflow::Clamp);
}

void GuildPopup::_Build(const std::string& layoutName, const std::vector<std::string>& folders,
                        const std::string& window) {
  _layout = ScreenLayout(layoutName);
  _transitionGO = ScreenParts::AddGroup("POPUP", Object());
  // This refers into _layout, which therefore has to be set before and not replaced while the
  // place is in use. The background and the layers both go under _transitionGO, so they move as
  // one.
  const PsdUIRectInfo& place = _layout.Rect(window);
  WIDAFactory::CreateSprite(UIAtlasCache::LoadAtlas("UIDialog"), "SLICEDSPRITESCALEAREA", place.width(),
                            place.height(), place.x, place.y, _transitionGO)
      ->SetKind(engine::SpriteShape::Kind::Sliced);
  _layout.Build(_transitionGO, folders);
  ScreenParts::AddShade(*this);
}

// Without a row the button goes on the window itself. The returned object can be kept and compared
// in OnClickButton, as is done with _closeButton.
GuildPopup::Thing GuildPopup::_AddButton(const std::string& place, const std::string& name, ButtonType type,
                                         const std::string& label, Thing row) {
  return ScreenParts::AddButton(*this, row ? row : _transitionGO, _layout.Rect(place), name, type, label)
      ->Object();
}

void GuildPopup::_Close(engine::Action<> then) {
  CV::ViewController::GetInstance()->PopView(this, CV::ViewAction::AutoDestroy, std::move(then));
}

// Going back counts as a click on _closeButton, so the window's own handling runs too: that of the
// applicants asks for the player's guilds again. Until the window is ready nothing is clicked, but
// the result is still true.
bool GuildPopup::OnBackButtonEvent() {
  if (IsReady()) OnClickButton(_closeButton);
  return true;
}

engine::Routine GuildPopup::OnTransitionIn() {
  // The wait has the length of the motion, so the transition isn't over before the window has come
  // to rest.
  Motion::PopupStyleTransitionIn(_transitionGO, PopSeconds, false);
  co_await engine::Seconds(PopSeconds);
}

engine::Routine GuildPopup::OnTransitionOut() {
  Motion::PopupStyleTransitionOut(_transitionGO, PopSeconds, false);
  co_await engine::Seconds(PopSeconds);
}
