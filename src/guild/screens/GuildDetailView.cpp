/*
 * Shows one guild with its members, and turns the buttons into questions and then into guild
 * calls. Init builds the layout with one pattern row; Reset takes the guild from the options, and
 * BecomeFront runs _ShowGuild, which fetches the guild afresh by its id and fills the header and
 * rows. After a promotion, demotion or removal the same method runs again, whereas leaving the
 * guild closes the popup. _userGuild is the guild that the buttons act on, and _toTop decides
 * whether the next refresh scrolls up.
 */
#include "guild/screens/GuildDetailView.h"

#include "foundation/text/Locale.h"
#include "guild/GuildLogic.h"
#include "guild/GuildShortcutExtensions.h"
#include "guild/emblems/GuildIconManager.h"
#include "guild/screens/GuildMainView.h"
#include "guild/screens/GuildMemberItems.h"
#include "server/logic/LocalPlayer.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Button;
using engine::Ref;
using Guild::GuildLogic;
using Guild::GuildUI;
using Guild::MemberLevel;

DESCRIBE(GuildDetailView, GuildPopup)

// ---- The layout

void GuildDetailView::Init() {
  _Build("UI_E04", {"MEMBERLONG", "TOP"});
  _emblemIcon =
      GuildIconManager::GetInstance()->CreateEmblem(_layout.Layer("TOP"), _layout.Rect("TOP_REF_ICON"));
  GuildUI::ForPlayersText(_layout.Label("TOP_TXT_NAME"));
  GuildScreens::FitDescription(GuildUI::ForPlayersText(_layout.Label("TOP_TXT_DETAIL")));
  Guild::ShortcutExtensions::SetColorAsLeader(_layout.Label("TOP_TXT_MEMBER"));
  _AddButton("TOP_REF_BTNEXIT", "BTN_EXIT", ButtonType::smallRed, "UI_E04_1");
  _btnSetting = _AddButton("TOP_REF_BTNSETTING", "BTN_SETTING", ButtonType::smallBlue, "UI_E04_2");
  _btnJudge = _AddButton("TOP_REF_BTNJUDGE", "BTN_JUDGE", ButtonType::smallBlue, "UI_E04_3");
  _closeButton = _AddButton("REF_BTNCONFIRM", "BTN_OK", ButtonType::BottomOK, "UI_E04_9");
  _memberListView = GuildScreens::AddList(_transitionGO, _layout.Rect("REF_LIST"), _BuildRow(), false);
}

Ref<GuildMemberItemLong> GuildDetailView::_BuildRow() {
  // The layer itself becomes the pattern row. The three action buttons are made its children,
  // since OnClickButton looks for the row above the button clicked.
  const Thing object = _layout.Layer("MEMBERLONG");
  const auto row = object->AddComponent<GuildMemberItemLong>();
  row->txtUid = _layout.Label("MEMBERLONG_TXT_UID");
  row->txtLastLogin = _layout.Label("MEMBERLONG_TXT_LASTLOGIN");
  row->txtMemberLevel = _layout.Label("MEMBERLONG_TXT_MEMBERLEVEL");
  row->txtName = GuildUI::ForPlayersText(_layout.Label("MEMBERLONG_TXT_NAME"));
  row->txtCharge = _layout.Label("MEMBERLONG_TXT_CHARGE");
  row->rankIcon = _layout["MEMBERLONG_IMG_RANKICON"]->uiSprite;
  row->btnLong = _MakeRowButton("MEMBERLONG_IMG_BG");
  row->btnShort = _MakeRowButton("MEMBERLONG_IMG_BGSHORT");
  row->btnUpgrade =
      _AddButton("MEMBERLONG_REF_BTNUPGRADE", "BTN_UPGRADE", ButtonType::smallBlue, "UI_E04_6", object);
  row->btnDowngrade =
      _AddButton("MEMBERLONG_REF_BTNDOWNGRADE", "BTN_DOWNGRADE", ButtonType::smallRed, "UI_E04_7", object);
  row->btnKick = _AddButton("MEMBERLONG_REF_BTNKICK", "BTN_KICK", ButtonType::smallRed, "UI_E04_8", object);
  return row;
}

// Makes a picture of the row clickable. Its name matches none that OnClickButton tests, so the
// click ends in the row's own OnClick.
Ref<Button> GuildDetailView::_MakeRowButton(const std::string& layer) {
  constexpr engine::Color Pressed{0.75f, 0.75f, 0.75f};
  const Thing object = _layout.Layer(layer);
  object->AddComponent<engine::TouchArea>();
  const auto button = object->AddComponent<Button>();
  button->SetColor(Button::State::Disabled, engine::Color::White);
  for (const auto state : {Button::State::Hover, Button::State::Pressed}) button->SetColor(state, Pressed);
  button->onClick.Add({this, &BaseView::OnClickButton});
  CV::ShortcutExtensions::SetOnClickSFX(object, SfxId::SE_0000);
  return button;
}

// ---- What it shows

void GuildDetailView::Reset(const CV::ViewOptions& options) {
  _userGuild = options.Get<std::shared_ptr<Guild::UserGuild>>("guild");
  _toTop = true;
}

void GuildDetailView::_ShowGuild() {
  // An answer may still come in while the popup closes; it must neither refill the view nor
  // restart.
  if (_InternalIsTransitioningOut()) return;
  const auto guild = _userGuild ? GuildLogic::GetInstance()->GetGuild(_userGuild->id) : nullptr;
  const auto user = guild ? guild->GetGuildMember(LocalPlayer::Profile().uid) : nullptr;
  // Covers a missing option, a guild no longer known and a player no longer among its members.
  // Past this line guild and user are both set.
  if (!user) return GuildState::Restart();
  _userGuild = guild;
  _emblemIcon->ShowGuild(guild.get());
  _layout.Label("TOP_TXT_NAME")->SetText(guild->name);
  _layout.Label("TOP_TXT_DETAIL")->SetText(guild->description);
  _layout.Label("TOP_TXT_MEMBER")->SetText(guild->MemberCountText());
  _layout.Label("TOP_ID_TXT_GUILDID")->SetText(guild->id);
  // Relies on the order of MemberLevel: judging takes more than Normal, the settings more than
  // Elder.
  _btnJudge->SetActive(user->memberLevel > MemberLevel::Normal);
  _btnSetting->SetActive(user->memberLevel > MemberLevel::Elder);

  std::vector<std::shared_ptr<GuildMemberItemData>> rows;
  // rows.size() is read before the push, so the index counts from 0: the third member gets 2.
  for (const auto& member : guild->GetAllMembers())
    rows.push_back(std::make_shared<GuildMemberItemData>(
        GuildMemberItemData{_memberListView, member, user, static_cast<int32_t>(rows.size())}));
  // Uses the flag up: the first refresh after Reset goes to the top, one after a promotion keeps
  // the place.
  _memberListView->RefreshListWithData(rows, std::exchange(_toTop, false));
}

// ---- Its buttons

void GuildDetailView::OnClickButton(Thing button) {
  if (button == _closeButton) return _Close();
  if (button == _btnSetting) return _Open("GuildSettingView");
  if (button == _btnJudge) return _Open("GuildApplyMemberListView");
  // The row buttons bear the same names in each row, so the row above the button tells the member.
  // BTN_EXIT has to return before that lookup, as it isn't inside a row.
  const std::string name = button->Name();
  if (name == "BTN_EXIT") return _CallQuitGuild();

  const auto row = button->GetComponentAbove<GuildMemberItemLong>();
  if (name == "BTN_UPGRADE")
    _CallChangeLevel(*row->memberInfo(), 1);
  else if (name == "BTN_DOWNGRADE")
    _CallChangeLevel(*row->memberInfo(), -1);
  else if (name == "BTN_KICK")
    _CallKickMember(*row->memberInfo());
  else
    row->OnClick();
}

void GuildDetailView::_Open(const char* view) {
  // Back from the other view, the list starts from the top again.
  _toTop = true;
  CV::ViewController::GetInstance()->PushView(view, {{"userGuild", _userGuild}});
}

void GuildDetailView::_CallQuitGuild() {
  // Runs once QuitGuild calls back: the popup closes first, and then the hall, if there is one, is
  // refreshed.
  const engine::Action<> leave{this, [this] {
                                 _Close([] {
                                   if (const auto hall = GuildMainView::Get()) hall->RefreshPage();
                                 });
                               }};
  std::string question = Locale::Get("UI_E01_22", "@GUILD", _userGuild->name);
  const auto user = _userGuild->GetGuildMember(LocalPlayer::Profile().uid);
  if (user && user->memberLevel == MemberLevel::Leader) question += "\n" + Locale::Get("GUILD_LEADER_LEAVES");
  ScreenParts::Ask("UI_E04_1", question,
                   {this, [id = _userGuild->id, leave] { GuildLogic::GetInstance()->QuitGuild(id, leave); }});
}

void GuildDetailView::_CallChangeLevel(const Guild::GuildMember& member, int32_t step) {
  // Moves one place in MemberLevel, so a row must offer these buttons only where a next level
  // exists. The target is fixed here, so the level named in the question is the one sent.
  const auto level = MemberLevel(static_cast<int32_t>(member.memberLevel) + step);
  std::string question = Locale::Get(step > 0 ? "UI_E01_23" : "UI_E01_24", "@MEMBERLEVEL",
                                     Guild::ShortcutExtensions::TitleOf(level), "@NAME", member.username());
  if (level == MemberLevel::Leader) question += "\n" + Locale::Get("GUILD_LEAD_PASSES");
  // Copies the ids, since member belongs to a row's data, which a refresh may replace while the
  // question is open.
  ScreenParts::Ask(step > 0 ? "UI_E04_6" : "UI_E04_7", question,
                   {this, [this, guildId = member.guildId, uid = member.uid, level] {
                      GuildLogic::GetInstance()->ChangeMemberLevel(guildId, uid, level,
                                                                   {this, &GuildDetailView::_ShowGuild});
                    }});
}

void GuildDetailView::_CallKickMember(const Guild::GuildMember& member) {
  ScreenParts::Ask(
      "UI_E04_8", Locale::Get("UI_E01_25", "@NAME", member.username()),
      {this, [this, guildId = member.guildId, uid = member.uid] {
         GuildLogic::GetInstance()->RemoveMember(guildId, uid, {this, &GuildDetailView::_ShowGuild});
       }});
}
