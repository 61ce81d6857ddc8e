/*
 * Builds the status window from a layout in Init and fills it in Reset from the options. Some of
 * the layout's layers are gathered into a profile that hangs on the list, others into a single row
 * from which the list is made. Reset turns the character's statuses into StatusUnits, and each
 * StatusItem fills itself from one, so the window shows the statuses as they were at Reset.
 * Closing it runs the "OKCB" action and then pops the view, which fades out together with the dark
 * layer.
 */
#include "battle/hud/StatusInfoView.h"

#include "app/view/ViewController.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/hud/GPStatusIcon.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/cards/Card.h"
#include "data/cards/CatcherData.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/text/Locale.h"
#include "render2d/screen/ColorLayer.h"
#include "render2d/screen/WidaCamControl.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexManager.h"
#include "ui/icon/CardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

DESCRIBE(StatusInfoView, BaseView)
DESCRIBE(StatusItem, SimpleOptionItem, {"title", &StatusItem::title}, {"desc", &StatusItem::desc},
         {"timeLbl", &StatusItem::timeLbl})

namespace {

constexpr const char* LayoutName = "05_01_battle_dialog";
// It is both how far the profile is raised above the list's start and the padding that makes room
// for it, so the two always agree.
constexpr int ProfileHeight = 230;
constexpr float FadeSeconds = 0.3f;

void MoveBy(const Ref<SceneObject>& object, Vector3 way) {
  object->SetLocalPosition(object->LocalPosition() + way);
}

std::string Rounded(Long value) {
  return FloatText(std::nearbyint(static_cast<float>(value)));
}

}  // namespace

PsdUIBuilder::Widget StatusInfoView::_Layer(const std::string& name) const {
  // Widgets are keyed by layout and layer: "SU_HP_TXT" is looked up as
  // "05_01_battle_dialog/SU_HP_TXT".
  return _widgets.Item(LayoutName + ("/" + name));
}

Ref<SceneObject> StatusInfoView::_Gather(const char* name, std::initializer_list<const char*> layers) {
  // The layers move below a new object, so they can be moved or switched off as one. `_Layer`
  // still finds them by name, because `_widgets` doesn't change.
  Ref<SceneObject> group = SceneObject::Create(name, Object());
  group->SetLayer(Object()->Layer());
  for (const char* layer : layers) _Layer(layer)->Object()->SetParent(group);
  return group;
}

void StatusInfoView::Init() {
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup(LayoutName, "UIDialog");
  layout->ParseWidgetType();
  _widgets = PsdUIBuilder::BuildAll(*layout, Object());

  for (auto [layer, key] : {std::pair("EN_TITLE_STATUS_TXT", "STATUS_INFO_TITLE"),
                            {"SU_CANCEL02_CLOSES_TXT", "STATUS_INFO_CLOSE"},
                            {"SU_STATUS_TXT", "STATUS_INFO_EFFECTS"}})
    _Layer(layer)->uiLabel->SetText(Locale::Get(key));
  for (auto [layer, pressed] :
       {std::pair("BTN_CLOSES", "BTN_CLOSE@PRESSED"), {"SU_BTN_CANCEL", "BTN_CANCEL@PRESSED"}}) {
    _Layer(layer)->uiButton->SetSprite(engine::Button::State::Pressed, pressed);
    _Layer(layer)->uiButton->onClick.Add({this, &StatusInfoView::OnClickBG});
  }
  // The list has to exist before the profile is gathered, as the profile is hung on its start
  // point.
  _BuildList();

  // The profile scrolls with the rows, in the band above the first.
  _dialogPlayerInfo =
      _Gather("INFO", {"SU_CHARA_NAME_TXT", "SU_BLUE_UNDERLINE", "SU_STATUS_TXT", "SU_BLUE_UNDERLINE02",
                       "SU_CATCHER_BG", "SU_CATCHER_STATUS", "SU_LV_NUMBER", "SU_HP_BG", "SU_HP_TXT",
                       "SU_ATK_BG", "SU_ATK_TXT", "SU_SPE_BG", "SU_SPE_TXT", "SU_CHARA_ICON"});
  _dialogPlayerInfo->SetParent(_listPrefab->startPointT);
  MoveBy(_dialogPlayerInfo, {0, ProfileHeight});
}

void StatusInfoView::_BuildList() {
  Ref<StatusItem> row = _Gather("StatusTest", {"EN_EFFECT_DATA01_TXT_REF", "EN_EFFECT_NAME01_TXT_REF",
                                               "EN_3TURN01_TXT_REF", "EN_UNDERLINE01_REF"})
                            ->AddComponent<StatusItem>();
  row->title = _Layer("EN_EFFECT_NAME01_TXT_REF")->uiLabel;
  row->timeLbl = _Layer("EN_3TURN01_TXT_REF")->uiLabel;
  row->desc = _Layer("EN_EFFECT_DATA01_TXT_REF")->uiLabel;
  // A row has a fixed height of 120, so a long description is cut after three lines instead of
  // growing into the next row.
  row->desc->SetMaxLines(3);
  row->desc->SetOverflow(engine::Label::Overflow::Clamp);

  // The list takes its place and size from the window's background, but is 60 wider. It starts
  // without data; Reset hands over the units.
  const PsdUIRectInfo& area = *_Layer("SU_DIALOG_BG")->info;
  _listPrefab =
      SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()) + 60, static_cast<int>(area.height()),
                                     row, std::vector<StatusUnit>(), nullptr, true, 5);
  _listPrefab->Object()->SetName("StatusListPrefab");
  _listPrefab->Object()->SetParent(Object(), SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
  // The row only serves as the model for the list, so it is switched off itself.
  row->Object()->SetActive(false);
}

void StatusInfoView::Reset(const CV::ViewOptions& options) {
  BaseView::Reset(options);
  _okCB = options.Get<engine::Action<>>("OKCB");
  auto character = options.Get<Ref<GP::Character>>("CHARACTER");

  std::vector<StatusUnit> units;
  for (int32_t i = 0; i < character->statuses->Count(); ++i) {
    const GP::CharacterStatus* status = character->statuses->Item(i);
    units.push_back({status->iconInfo, status->name(), status->desc(), status->TimeLeft()});
    // The icon's own number is set to -1; the turns left are written by the row's time label.
    units.back().statusInfo.SetTextNum(-1);
  }
  // For a character that is no player this is null: the profile is switched off and the rows start
  // at the top, without the padding of 230.
  Ref<GP::Player> player = character.As<GP::Player>();
  if (player) _ShowPlayer(*player);
  _dialogPlayerInfo->SetActive(bool(player));
  _listPrefab->SetTopPadding(player ? ProfileHeight : 0);
  _listPrefab->RefreshListWithData(units, true);

  // Without a scroll bar beside it, the list stands in the middle of the window.
  PsdUIBuilder::Widget area = _Layer("SU_DIALOG_BG");
  // Whether the list scrolls depends on its rows, so this has to follow the refresh. A list that
  // doesn't scroll is moved by 11. The place is worked out from the layout, not from the current
  // position, so repeated Resets don't add up.
  Vector3 place = area->info->GetPos(0) + Vector3(_listPrefab->isScrollable() ? 0 : 11, 0);
  area->Object()->SetLocalPosition(place);
  _listPrefab->Object()->SetLocalPosition(place);
}

void StatusInfoView::_ShowPlayer(const GP::Player& player) {
  auto write = [this](const char* layer, std::string text) {
    _Layer(layer)->uiLabel->SetText(std::move(text));
  };
  const auto& card = player.charData->card;
  _Layer("SU_CHARA_NAME_TXT")->uiLabel->SetMarks(false);  // players name their heroes
  // A player may have no card; the name is then empty and no icon is set up.
  write("SU_CHARA_NAME_TXT", card ? card->name() : "");
  write("SU_HP_TXT", Rounded(player.maxHP()));
  write("SU_ATK_TXT", Rounded(player.atk()));
  write("SU_SPE_TXT", Rounded(player.spd()));
  const CatcherData* catcher = player.GetCatcher();
  // Without a catcher, a text says so and the level reads "-".
  write("SU_CATCHER_STATUS", catcher ? catcher->GetName() : Locale::Get("STATUS_INFO_NO_CATCHER"));
  write("SU_LV_NUMBER", catcher ? std::to_string(catcher->level) : "-");
  if (card) _ShowCard(card);
}

// The icon goes down with the view.
void StatusInfoView::_ShowCard(const std::shared_ptr<Card>& card) {
  // The icon is fetched once and set up anew by later Resets.
  if (!_cardIcon) _cardIcon = CardIconManager::GetInstance()->Get();
  // The casts aren't checked at run time, so they rely on IsHero: a card that is no Hero has to be
  // a Tutor.
  if (card->IsHero())
    _cardIcon->SetupHero(std::static_pointer_cast<Hero>(card));
  else
    _cardIcon->SetupTutor(std::static_pointer_cast<Tutor>(card));
  _cardIcon->SetEventBonus(0);
  PsdUIBuilder::Widget place = _Layer("SU_CHARA_ICON");
  _cardIcon->Object()->SetParent(place->Object(), SceneObject::Keep::Local);
  _cardIcon->Object()->SetLocalPosition({});
  // One above the placeholder's sprite, so that the icon isn't hidden behind it.
  _cardIcon->SetDepth(place->uiSprite->Depth() + 1);
  _cardIcon->SetIconSize(100);
  _cardIcon->SetReadOnly(true);
}

void StatusInfoView::OnClickBG() {
  // The action is taken out before it runs, so it runs once at most. It comes before the pop, so
  // that whoever opened the view has let go of it by then.
  std::exchange(_okCB, {})();
  CV::ViewController::GetInstance()->PopView(this);
}

bool StatusInfoView::OnBackButtonEvent() {
  // Going back closes the view just as its buttons do, action included.
  OnClickBG();
  return true;
}

engine::Routine StatusInfoView::OnTransitionIn() {
  ColorLayer::SetPanelInFront(Object()->GetComponent<engine::Panel>());
  // The fade isn't awaited: it runs beside the transition below, and both last FadeSeconds.
  ColorLayer::Fade({0, 0, 0, 0.5f}, FadeSeconds);
  co_await DoTransition_Prompt(FadeSeconds);
  co_await BaseView::OnTransitionIn();
}

engine::Routine StatusInfoView::OnTransitionOut() {
  ColorLayer::Fade(engine::Color::Clear, FadeSeconds);
  co_await DoTransition_Dismiss(FadeSeconds);
  co_await BaseView::OnTransitionOut();
}

// --- A row ---

void StatusItem::ItemCreate(const engine::Value& data) {
  constexpr int32_t Endless = 999;
  const auto& unit = *data.Get<StatusInfoView::StatusUnit>();
  title->SetText(unit.title);
  desc->SetText(unit.desc);
  // A time below 0, or of 999 and more, counts as endless and leaves the label empty: 998 gives
  // "998TURN", 999 gives nothing.
  timeLbl->SetText(unit.timeLeft < 0 || unit.timeLeft >= Endless ? ""
                                                                 : std::to_string(unit.timeLeft) + "TURN");
  // A row that is filled again keeps its icon and only changes what it shows.
  if (!_icon) _MakeIcon();
  _icon->Set(unit.statusInfo);
}

// The icon is no widget: the list's panel doesn't cut it, its shader does, at the list's edges in the world.
void StatusItem::_MakeIcon() {
  auto material = TexManager::GetSharedMat(Tex::main::ATKUP, this, *ShaderLib::yMaskShader);
  // The edges are shares of half the camera's height: at a height of 10, icons show from -0.75 to
  // 3.65. They don't follow the list, so moving it in the layout calls for new shares.
  float halfScreen = WidaCamControl::instance()->camWorldHeight / 2;
  material->SetFloat("_Low", -0.15f * halfScreen);
  material->SetFloat("_Up", 0.73f * halfScreen);

  _icon = std::make_shared<GPStatusIcon>();
  _icon->Init(material, 85);
  _icon->myT->SetName("StatusInfoIcon");
  _icon->myT->SetParent(Object(), SceneObject::Keep::Local);
  _icon->myT->SetLocalPosition(timeLbl->Object()->LocalPosition() + Vector3(28, 52));
  _icon->SetLayer(Object()->Layer());
  _icon->SetSortingOrder(1);
}

// Nor does it vanish with a row that the list puts aside.
void StatusItem::OnParentChanged() {
  Ref<SimpleListPrefab> list = Object()->GetComponentAbove<SimpleListPrefab>();
  // There is no icon before the first ItemCreate, and no list while the row hangs outside one. A
  // row that leaves the recycle bin gets its icon back here as well.
  if (_icon && list) _icon->myT->SetActive(!Object()->IsBelow(list->recycleBinT));
}
