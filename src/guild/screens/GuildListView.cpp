/*
 * Lets the player join, found or search for a guild on three tabs over one layout. Init builds the
 * tabs, the panels and one pattern row that both lists share; Reset goes back to the first tab
 * before OnTransitionIn fades it in. OnClickButton changes the tab, starts a guild action or
 * leaves the name to GuildForm. The chosen tab lives in helpShiftID, and _isAnimating shuts out
 * clicks while a tab change slides the panels. Guilds that GuildLogic requests are read back from
 * GuildController and shown without the player's own.
 */
#include "guild/screens/GuildListView.h"

#include "app/sound/SoundManager.h"
#include "data/game/GameConst.h"
#include "foundation/text/Locale.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/GuildShortcutExtensions.h"
#include "guild/emblems/GuildIconManager.h"
#include "guild/screens/GuildMainView.h"
#include "guild/screens/GuildPopup.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using Guild::GuildController;
using Guild::GuildLogic;
using Guild::GuildUI;
using Guild::JoinType;
using Motion = CV::TransitionShortcutExtensions;
using Type = DialogButton::ButtonType;

DESCRIBE(GuildItem, SimpleOptionItem, {"txtName", &GuildItem::txtName},
         {"txtMemberCount", &GuildItem::txtMemberCount}, {"txtLeaderName", &GuildItem::txtLeaderName},
         {"btnText", &GuildItem::btnText}, {"emblemItem", &GuildItem::emblemItem},
         {"btnJoin", &GuildItem::btnJoin})
DESCRIBE(GuildListView, BaseView)

namespace {

// One half of a tab change: 0.3 s out and 0.3 s in, so clicks are ignored for 0.6 s in all.
constexpr float GuildSlideSeconds = 0.3f;
constexpr engine::Vector3 GuildStep{100, 0, 0};
constexpr int NameLength = 12;
constexpr int32_t Price = Game::Guild::CreateGuildStoneNeed;

// The order must agree with the Tab values, since List, Create and Search serve as indexes into
// _panels and a position in _tabs is cast back to Tab.
constexpr struct {
  const char *tab, *panel;
  VoiceOver voice;
} Tabs[] = {{"SELECTPANEL_BTN_SELECT1", "LISTPANEL", VoiceOver::VO_Guild_2},
            {"SELECTPANEL_BTN_SELECT2", "CREATEPANEL", VoiceOver::VO_Guild_1},
            {"SELECTPANEL_BTN_SELECT3", "SEARCHPANEL", VoiceOver::VO_Guild_2}};

// Without the player's own.
void ShowOthers(const Ref<SimpleListPrefab>& list, std::vector<std::shared_ptr<Guild::BaseGuild>> guilds) {
  // The vector is taken by value, so the caller's list keeps the guilds dropped here.
  std::erase_if(guilds,
                [](const auto& guild) { return GuildLogic::GetInstance()->GetGuild(guild->id) != nullptr; });
  list->RefreshListWithData(guilds, true);
}

void ShowInHall(const std::string& guildId) {
  if (const auto hall = GuildMainView::Get()) hall->ShowGuild(guildId);
}

// Strips plain and ideographic spaces alike, wherever they stand: " a b " becomes "ab". Erasing
// space.size() chars takes the wide space out whole.
std::string WithoutSpaces(std::string text) {
  for (const std::string_view space : {" ", "\u3000"})
    for (size_t at; (at = text.find(space)) != std::string::npos;) text.erase(at, space.size());
  return text;
}

}  // namespace

// ---- A row

void GuildItem::ItemCreate(const engine::Value& data) {
  Setup(*data.Get<std::shared_ptr<Guild::BaseGuild>>());
}

void GuildItem::Setup(std::shared_ptr<Guild::BaseGuild> baseGuild) {
  _guildInfo = std::move(baseGuild);
  const Guild::BaseGuild& guild = *_guildInfo;
  txtName->SetText(guild.name);
  txtMemberCount->SetText(guild.MemberCountText());
  txtLeaderName->SetText(guild.leaderName);
  // A full guild offers no button: 29 of 30 members shows it, 30 of 30 hides it.
  btnJoin->SetActive(guild.memberCount < guild.memberLimit);
  CV::ShortcutExtensions::SetLocalizedText(
      btnText, guild.joinType == JoinType::FreeToJoin ? "UI_E01_32" : "UI_E01_31");
  emblemItem->ShowGuild(&guild);
}

// ---- The layout

void GuildListView::Init() {
  _layout = ScreenLayout("UI_E01");
  _layout.Build(Object(), {"SELECTPANEL", "LISTPANEL", "LISTPANEL_GUILDITEM", "CREATEPANEL", "SEARCHPANEL"});
  // Reset fetches this Widget to set the alpha, so it has to be added here, as for the panels
  // below.
  _layout.Layer("SELECTPANEL")->AddComponent<engine::Widget>();
  _layout.Layer("SELECTPANEL_IMG_SELECTBTN")->AddComponent<engine::TouchArea>();
  for (size_t i = 0; i < std::size(Tabs); ++i) {
    _tabs[i] = _layout.Layer(Tabs[i].tab);
    _panels[i] = _layout.Layer(Tabs[i].panel);
    _panels[i]->AddComponent<engine::Widget>();
  }
  const Ref<GuildItem> row = _BuildRow();
  _guildListScrollView = GuildScreens::AddList(_panels[List], _layout.Rect("LISTPANEL_REF_LIST"), row);
  _BuildCreatePanel();
  _BuildSearchPanel(row);
}

Ref<GuildItem> GuildListView::_BuildRow() {
  const std::string layer = "LISTPANEL_GUILDITEM";
  const auto row = _layout.Layer(layer)->AddComponent<GuildItem>();
  row->txtName = GuildUI::ForPlayersText(_layout.Label(layer + "_TXT_NAME"));
  row->txtLeaderName = GuildUI::ForPlayersText(_layout.Label(layer + "_TXT_LEADER"));
  row->txtMemberCount = _layout.Label(layer + "_TXT_MEMBER");
  Guild::ShortcutExtensions::ShowLevel(_layout.Label(layer + "_TXT_LEADERTITLE"), Guild::MemberLevel::Leader);
  row->emblemItem =
      GuildIconManager::GetInstance()->CreateEmblem(row->Object(), _layout.Rect(layer + "_REF_ICON"));
  // A child of the row, so that OnClickButton can find the GuildItem above it. The label given
  // here is just a start; Setup sets it by join type.
  row->btnJoin = ScreenParts::AddButton(*this, row->Object(), _layout.Rect(layer + "_REF_BTNJOIN"),
                                        "BTN_JOIN", Type::smallBlue, "UI_E01_32")
                     ->Object();
  row->btnText = row->btnJoin->GetComponentBelow<engine::Label>();
  return row;
}

void GuildListView::_BuildCreatePanel() {
  _BuildForm(*this, _layout);
  _layout.Label("CREATEPANEL_TXT_PRICE")->SetText(Locale::Get("GUILD_FOUNDING_PRICE", "@NUM", Price));
  ScreenParts::AddButton(*this, _panels[Create], _layout.Rect("CREATEPANEL_REF_BTNCONFIRM"), "BTN_OK",
                         Type::BottomOK, "LABEL_OK");
  ScreenParts::AddButton(*this, _panels[Create], _layout.Rect("CREATEPANEL_REF_BTNCANCEL"), "BTN_CANCEL",
                         Type::BottomCancel, "UI_E01_37");
  _inputCreateGuildName =
      GuildScreens::AddInput(_layout, "CREATEPANEL_NAME_BG", "CREATEPANEL_NAME_TXT_NAME", "UI_E01_17");
  _inputCreateGuildName->SetLimit(NameLength);
  // Compares before it writes: should SetValue raise onChange again, the second pass finds nothing
  // to strip and the chain ends.
  _inputCreateGuildName->onChange.Add({this, [this](const std::string& typed) {
                                         if (std::string name = WithoutSpaces(typed); name != typed)
                                           _inputCreateGuildName->SetValue(std::move(name));
                                       }});
}

void GuildListView::_BuildSearchPanel(Ref<GuildItem> row) {
  _layout.Layer("SEARCHPANEL_TOP_BTN_CLEARNAME")->SetName("BTN_CLEARNAME");
  ScreenParts::AddButton(*this, _panels[Search], _layout.Rect("SEARCHPANEL_TOP_REF_BTNSEARCH"), "BTN_SEARCH",
                         Type::smallBlue, "UI_E01_15");
  _inputSearchName = GuildScreens::AddInput(_layout, "SEARCHPANEL_TOP_BG", "SEARCHPANEL_TOP_TXT_NAME");
  _inputSearchName->label->SetMaxLines(1);
  _inputSearchName->keyboard = engine::Typing::Numbers;
  _inputSearchName->SetAccepts(engine::TextEntry::Accepts::Integer);
  _guildSearchScrollView = GuildScreens::AddList(_panels[Search], _layout.Rect("SEARCHPANEL_REF_LIST"), row);
}

// ---- Tabs

void GuildListView::Reset(const CV::ViewOptions&) {
  // _ChangePageAnimation leaves the flag set when the view goes away halfway, so without this a
  // reopened view would ignore clicks.
  _isAnimating = false;
  _SetDefaultCreatingGuild();
  _ClearSearch();
  _ChooseTab(List);
  _ShowChosenPanel();
  // Invisible until OnTransitionIn fades them in. The List panel is enough, as the other two are
  // inactive by now.
  for (const Thing& group : {_layout.Layer("SELECTPANEL"), _panels[List]})
    group->GetComponent<engine::Widget>()->SetAlpha(0);
}

// Moves the highlight and the colours, but not the panels: _ShowChosenPanel reads helpShiftID
// later, at once in Reset and after the slide out in a tab change.
void GuildListView::_ChooseTab(Tab tab) {
  helpShiftID = tab;
  _layout.Layer("SELECTPANEL_IMG_SELECTBTN")->SetLocalPosition(_tabs[tab]->LocalPosition());
  for (size_t i = 0; i < _tabs.size(); ++i)
    _layout.Label(Tabs[i].tab)
        ->SetEffectColor(CV::ShortcutExtensions::ToColor(i == tab ? "244c7b" : "666666"));
}

void GuildListView::_ShowChosenPanel() const {
  for (size_t i = 0; i < _panels.size(); ++i) _panels[i]->SetActive(i == helpShiftID);
}

// Slides all three panels alike, though just the active one is seen. In goes from x = 100 and
// alpha 0 to x = 0 and alpha 1, out the other way.
void GuildListView::_SlidePanels(bool in) const {
  for (const Thing& panel : _panels) {
    Motion::Fade(panel, in ? 0 : 1, in ? 1 : 0, GuildSlideSeconds);
    in ? Motion::Move(panel, GuildStep, {}, GuildSlideSeconds)
       : Motion::Move(panel, {}, GuildStep, GuildSlideSeconds);
  }
}

// Swaps the panels while they are faded out, so the change itself isn't seen. Must start after
// _ChooseTab, whose helpShiftID picks the voice and the panel.
Routine GuildListView::_ChangePageAnimation() {
  SoundManager::GetInstance()->PlayVO(Tabs[helpShiftID].voice, 0, true);
  _isAnimating = true;
  _SlidePanels(false);
  co_await engine::Seconds(GuildSlideSeconds);
  if (!IsReady()) co_return;  // it is leaving
  _ShowChosenPanel();
  if (helpShiftID == List) _UpdateListPanel();
  _SlidePanels(true);
  co_await engine::Seconds(GuildSlideSeconds);
  _isAnimating = false;
}

Routine GuildListView::OnTransitionIn() {
  SoundManager::GetInstance()->PlayVO(Tabs[helpShiftID].voice, 0, true);
  Motion::Fade(_layout.Layer("SELECTPANEL"), 0, 1, GuildSlideSeconds);
  _SlidePanels(true);
  co_await engine::Seconds(GuildSlideSeconds);
}

Routine GuildListView::OnTransitionOut() {
  Motion::Fade(_layout.Layer("SELECTPANEL"), 1, 0, GuildSlideSeconds);
  _SlidePanels(false);
  co_await engine::Seconds(GuildSlideSeconds);
}

void GuildListView::OnClickButton(Thing button) {
  if (_isAnimating) return;
  const std::string name = button->Name();
  if (const auto* tab = std::ranges::find(_tabs, button); tab != _tabs.end()) {
    _ChooseTab(Tab(tab - _tabs.begin()));
    StartRoutine(_ChangePageAnimation());
  } else if (name == "BTN_JOIN") {
    _SendJoinGuild(*button->GetComponentAbove<GuildItem>()->guildInfo());
  } else if (name == "BTN_OK") {
    _ConfirmCreateGuild();
  } else if (name == "BTN_CANCEL") {
    _SetDefaultCreatingGuild();
  } else if (name == "BTN_CLEARNAME") {
    _ClearSearch();
  } else if (name == "BTN_SEARCH") {
    _CallSearchGuild();
  } else {
    // The emblem button and the join type arrows; GuildForm ignores names it doesn't know.
    _OnFormButton(*this, name);
  }
}

// ---- Joining

void GuildListView::_UpdateListPanel() {
  // Emptied first, so that no earlier guilds can be clicked while the request runs.
  _guildListScrollView->RefreshListWithData(Guilds(), true);
  GuildLogic::GetInstance()->RequestRandomGuildList(
      {this, [this] { ShowOthers(_guildListScrollView, GuildController::GetInstance()->GetGuildList()); }});
}

// The join type only picks the texts; both kinds end in the same JoinGuild call. The id is copied
// into the callbacks, because guildInfo belongs to a row that may show another guild by then.
void GuildListView::_SendJoinGuild(const Guild::BaseGuild& guildInfo) {
  const bool isFree = guildInfo.joinType == JoinType::FreeToJoin;
  ScreenParts::Ask(
      isFree ? "UI_E01_32" : "UI_E01_5",
      Locale::Get(isFree ? "UI_E01_38" : "UI_E01_20", "@GUILD", guildInfo.name),
      {this, [id = guildInfo.id] { GuildLogic::GetInstance()->JoinGuild(id, [id] { ShowInHall(id); }); }});
}

// ---- Founding

void GuildListView::_SetDefaultCreatingGuild() {
  // The description stays empty in the blank, which clears that field too. The name isn't part of
  // GuildForm and is emptied apart.
  Guild::BaseGuild blank;
  blank.joinType = JoinType::NeedApproval;
  blank.emblemType = Guild::EmblemType::Icon;
  blank.emblemId = 1;
  blank.emblemData = "1";
  _FillForm(blank);
  _inputCreateGuildName->SetValue("");
}

// The name is checked before the diamonds, and just the first check that fails is shown. Holding
// exactly Price is enough.
void GuildListView::_ConfirmCreateGuild() {
  if (_inputCreateGuildName->Value().empty())
    DialogController::Show("LABEL_TITLE_ERR", "UI_E01_17");
  else if (LocalPlayer::Profile().diamonds() < Price)
    DialogController::Show("UI_E01_28", Locale::Get("UI_E01_27", "@NUM", Price));
  else
    ScreenParts::Ask("UI_E01_2", Locale::Get("UI_E01_21", "@NUM", Price),
                     {this, &GuildListView::_CreateGuild});
}

void GuildListView::_CreateGuild() {
  GuildLogic::GetInstance()->CreateGuild(
      _inputCreateGuildName->Value(), _Description(), _joinType, _emblemType, _emblemId, _emblemData,
      [] {
        const auto logic = GuildLogic::GetInstance();
        // HasGuild keeps back() from an empty list. The last entry is taken for the guild just
        // founded, so the order of the list matters here.
        if (logic->HasGuild()) ShowInHall(logic->GetUserGuildList().back()->id);
      },
      [](const Common::Message& refusal) { DialogController::Show("UI_E01_35", refusal.message); });
}

// ---- Searching

void GuildListView::_CallSearchGuild() {
  if (const std::string& id = _inputSearchName->Value(); id.empty())
    DialogController::Show("UI_E01_3", "UI_E01_34");
  else
    GuildLogic::GetInstance()->SearchGuild(id, {this, &GuildListView::_UpdateSearchResult});
}

void GuildListView::_ClearSearch() const {
  _inputSearchName->SetValue("");
  _guildSearchScrollView->RefreshListWithData(Guilds(), true);
}

// Searching for one's own guild gives an empty list, since ShowOthers drops it.
void GuildListView::_UpdateSearchResult() const {
  ShowOthers(_guildSearchScrollView, GuildController::GetInstance()->GetSearchGuildList());
}
