/*
 * Takes the player into the guild hall and keeps the chosen slot, the icons and the screen opened
 * over it in step. The state first has the player's guilds fetched, then the air list if there is
 * a guild, and only then moves on to show the hall. There a choice runs through
 * _SelectGuildButton, which settles _selectIndex and _selectGuildId, redraws the icons and lets
 * _ShowSubScreen swap the chat and the list. When slots shift, the id is what counts and the index
 * follows it. Removals are queued by a static method and told from OnUpdate.
 */
#include "guild/screens/GuildMainView.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "engine/input/Input.h"
#include "engine/objects/Global.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/GuildShortcutExtensions.h"
#include "guild/emblems/GuildIconManager.h"
#include "screens/menu/frame/FooterView.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::Routine;
using Guild::GuildLogic;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(GuildState, CV::GameState)
DESCRIBE(GuildMainView, BaseView)

namespace {

constexpr float PanelSeconds = 0.5f;
constexpr engine::Vector3 Above{0, 150, 0};
constexpr const char *Chat = "GuildChatView", *List = "GuildListView";

// Shared by the static TellOfRemoval, which adds to it, and the hall's _TellOfRemovals, which
// empties it. It lives outside the view because an entry may arrive before the hall is open.
engine::Global<std::vector<std::shared_ptr<Guild::UserGuild>>> removedFrom;  // and not told yet

// Null stands for an empty slot, so the result is tested before it is read.
std::shared_ptr<Guild::UserGuild> GuildIn(int32_t slot) {
  return Guild::GuildController::GetInstance()->GetUserGuild(slot);
}

}  // namespace

// ---- The state

void GuildState::Restart() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::GuildState);
}

void GuildState::Init() {
  isRootState = true;
  AddPreloadResources({"GuildMainView", "GuildChatView", "GuildListView", "GuildDetailView",
                       "GuildEmblemSelectView", "GuildAirListView"});
}

// Each visit also reads the list of the others once, as new ones are founded.
bool GuildState::OnEnterDataRequest() {
  Guild::GuildController::GetInstance()->UpdateGuildList({});
  // Nothing moves on yet: ToNextState is left to _RequestAir, which runs when the guilds have
  // come.
  GuildLogic::GetInstance()->RequestUserGuilds({this, &GuildState::_RequestAir});
  return false;
}

// Without an answer there is nothing to fill the hall with, so the player is sent to the adventure
// instead.
void GuildState::OnUnanswered() {
  controller->RunState(IGameState::State::AdventureMainState);
}

// HasGuild means something only now that the player's guilds are in. Without one there is no air
// list to wait for, and the state goes on at once.
void GuildState::_RequestAir() {
  if (!GuildLogic::GetInstance()->HasGuild()) return ToNextState();
  GuildLogic::GetInstance()->RequestAirList({this, [this] { ToNextState(); }});
}

bool GuildState::OnEnter() {
  Watchdog::Log("GuildState::OnEnter");
  CV::ViewController::GetInstance()->SwitchView("GuildMainView");
  if (auto footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::World);
  return false;
}

// ---- The hall

Ref<GuildMainView> GuildMainView::Get() {
  return CV::ViewController::GetInstance()->GetView("GuildMainView").As<GuildMainView>();
}

void GuildMainView::Init() {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions.title = Common::Locale::Get("UI_Z_05");
  titleBarOptions.showBackButton = false;
  _layout = ScreenLayout("UI_EMainView");
  _layout.Build(Object(), {"TOPPANEL"});
  _topPanel = _layout.Layer("TOPPANEL");
  _topPanel->AddComponent<engine::Widget>();
  Guild::GuildUI::ForPlayersText(_layout.Label("TOPPANEL_TXT_GUILDNAME"))->SetMaxLines(1);
  for (int32_t slot = 0; auto& icon : _guildIcons) {
    // The layout numbers its icons from 1 and the slots start at 0, so slot 0 reads
    // TOPPANEL_REF_GUILDICON1. The slot is raised in the call below, after this name has been
    // made.
    const PsdUIRectInfo& place = _layout.Rect("TOPPANEL_REF_GUILDICON" + std::to_string(slot + 1));
    icon = GuildIconManager::GetInstance()->CreateSlot(*this, _topPanel, place, slot++);
  }
  // The guild's name belongs to the button.
  const PsdUIRectInfo &name = _layout.Rect("TOPPANEL_IMG_NAME"),
                      &button = _layout.Rect("TOPPANEL_BTN_DETAIL");
  // The box is relative to the button's x and y and begins at the left edge of the name. With
  // name.left() 100, button.x 300 and button.right() 330 it starts at -200 and is 230 wide, so it
  // ends at 30, the button's right edge.
  _layout.Layer("TOPPANEL_BTN_DETAIL")
      ->GetComponent<engine::TouchArea>()
      ->SetBox({name.left() - button.x, button.bottom() - button.y, button.right() - name.left(),
                button.height()});
}

// With the id cleared no guild is followed, and the RefreshPage of OnEnter takes slot 0: its
// guild, or the list if there is none.
void GuildMainView::Reset(const CV::ViewOptions&) {
  _selectIndex = 0;
  _selectGuildId.clear();
}

// The chosen guild is looked up by id in its new place. With A, B and C, of which C is chosen, the
// loss of B brings C to slot 1, and _selectIndex goes from 2 to 1.
void GuildMainView::UpdateGuildIcon() {
  for (int32_t slot = 0; const auto& icon : _guildIcons) {
    const auto guild = GuildIn(slot);
    icon->ShowGuild(guild.get());
    if (guild && guild->id == _selectGuildId) _selectIndex = slot;
    ++slot;
  }
  // If no guild is chosen, the index may point past the first empty slot: with one guild and slot
  // 2, min(2, 1) gives 1.
  _selectIndex =
      std::min(_selectIndex, static_cast<int32_t>(GuildLogic::GetInstance()->GetUserGuildList().size()));
  _layout.Layer("TOPPANEL_IMG_SELECT")
      ->SetLocalPosition(_guildIcons.at(static_cast<size_t>(_selectIndex))->Object()->LocalPosition());
}

// The icons come first because they bring _selectIndex in line with _selectGuildId. Otherwise the
// selection would take whatever guild has moved into the old slot.
void GuildMainView::RefreshPage() {
  UpdateGuildIcon();
  _SelectGuildButton(_selectIndex);
}

// If no slot holds this id, the index isn't moved to it, and _SelectGuildButton overwrites the id
// with what the current slot holds.
void GuildMainView::ShowGuild(const std::string& guildId) {
  _selectGuildId = guildId;
  RefreshPage();
}

// Any empty slot stands for the first one.
void GuildMainView::_SelectGuildButton(int32_t index) {
  const auto guild = GuildIn(index);
  _selectIndex = guild ? index : static_cast<int32_t>(GuildLogic::GetInstance()->GetUserGuildList().size());
  _selectGuildId = guild ? guild->id : "";
  _layout.Label("TOPPANEL_TXT_GUILDNAME")->SetText(guild ? guild->name : "");
  _layout.Layer("TOPPANEL_BTN_DETAIL")->SetActive(guild != nullptr);
  _layout.Layer("TOPPANEL_TXT_HINT")->SetActive(!guild);
  // Both fields have to be settled by now: the icons search for the id, and _ShowSubScreen chooses
  // the screen by it.
  UpdateGuildIcon();
  _ShowSubScreen();
}

// Null if neither is open, which _ShowSubScreen takes as the sign to push one.
Ref<BaseView> GuildMainView::SubScreen() {
  const auto screens = CV::ViewController::GetInstance()->currentScene();
  const Ref<BaseView> chat = screens->GetView(Chat);
  return chat ? chat : screens->GetView(List);
}

// While one is leaving, the choice may change again: it counts when that one has left.
void GuildMainView::_ShowSubScreen() {
  const Ref<BaseView> open = SubScreen();
  if (!IsInUse() || (open && open->_InternalIsInExitingStates())) return;
  const auto views = CV::ViewController::GetInstance();
  // An open screen of the wrong kind is popped with this method as its follow-up, which then finds
  // none open and pushes the wanted one. A chat that is already open is kept and played out and in
  // again; an open list needs nothing.
  const char* wanted = _selectGuildId.empty() ? List : Chat;
  // A running change of chat has to end before the next begins, or two routines would move and
  // reset the same view.
  _StopChatViewTransition();
  if (!open)
    views->PushView(wanted, {{"index", _selectIndex}});
  else if (open->Object()->Name() != wanted)
    views->PopView(open, CV::ViewAction::AutoDestroy, {this, &GuildMainView::_ShowSubScreen});
  else if (wanted == Chat)
    _chatTransition = StartRoutine(_ChatViewTransition(open));
}

// The view is taken by value, so the reference lasts through the waits.
Routine GuildMainView::_ChatViewTransition(Ref<BaseView> chat) {
  co_await chat->OnTransitionOut();
  chat->Reset({{"index", _selectIndex}});  // the chosen guild may have moved up meanwhile
  co_await chat->OnTransitionIn();
}

void GuildMainView::_StopChatViewTransition() {
  if (_chatTransition) _chatTransition->Stop();
}

// Runs on the answer to the request made in OnClickButton. By then the slot may hold another guild
// or none, hence the comparison of ids.
void GuildMainView::_ShowGuildDetailView() {
  const auto guild = GuildIn(_selectIndex);
  if (!guild || guild->id != _selectGuildId) RefreshPage();
  if (guild) CV::ViewController::GetInstance()->PushView("GuildDetailView", {{"guild", guild}});
}

void GuildMainView::OnClickButton(Ref<engine::SceneObject> button) {
  if (button->Name() == "BTN_DETAIL")
    GuildLogic::GetInstance()->RequestUserGuilds({this, &GuildMainView::_ShowGuildDetailView});
  // Slots are recognised by their object, and the position in the array is the slot's number.
  for (size_t slot = 0; slot < _guildIcons.size(); ++slot)
    if (button == _guildIcons[slot]->Object()) _SelectGuildButton(static_cast<int32_t>(slot));
}

// Removals wait until the hall is ready. F1 goes to the first slot, but only if a guild is in it
// and no other view lies on top of the chat or the list.
void GuildMainView::OnUpdate() {
  if (IsReady()) _TellOfRemovals();
  if (engine::Input::WentDown(engine::Key::F1) && GuildIn(0) &&
      CV::ViewController::GetInstance()->topView() == SubScreen())
    _SelectGuildButton(0);
}

void GuildMainView::TellOfRemoval(std::shared_ptr<Guild::UserGuild> guild) {
  // The state may be another one: a battle's invitation that leads nowhere leaves the hall open.
  const auto hall = Get();
  // A removal that meets neither case is dropped here, not kept for a later visit.
  if ((hall && hall->IsInUse()) ||
      CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::GuildState))
    removedFrom->push_back(std::move(guild));
}

void GuildMainView::_TellOfRemovals() {
  // The queue is emptied before the first dialog is made, so each entry is told once, and one
  // added meanwhile waits for a later update.
  for (const auto& guild : std::exchange(*removedFrom, {})) {
    const auto text = DialogLabel::Make(Common::Locale::Get("UI_E08_17", "@NAME", guild->name));
    text->marks = false;
    const DialogInfo::Ptr dialog = DialogInfo::Make();
    dialog->title = "UI_Z_05";
    dialog->AddLine({text->SetAlignment(DialogItem::Alignment::Center)});
    dialog->AddBottomButton(DialogButton::ButtonType::BottomOK);
    // The id is copied into the callback, which may run when this loop no longer holds the guild.
    dialog->dismissCallback = {this, [this, id = guild->id] { OnQuitGuild(id); }};
    DialogController::Show(dialog);
  }
}

// Losing the chosen guild makes the open chat untrue, so the whole state is run again. Losing
// another one only shifts the slots, which UpdateGuildIcon can follow.
void GuildMainView::OnQuitGuild(const std::string& guildId) {
  if (guildId == _selectGuildId) return GuildState::Restart();
  UpdateGuildIcon();
}

Routine GuildMainView::OnTransitionIn() {
  // Both motions last as long as the wait below, so the transition ends together with them.
  Motion::Move(_topPanel, Above, {}, PanelSeconds);
  Motion::Fade(_topPanel, 0, 1, PanelSeconds);
  co_await engine::Seconds(PanelSeconds);
}

Routine GuildMainView::OnTransitionOut() {
  Motion::Move(_topPanel, {}, Above, PanelSeconds);
  Motion::FadeTo(_topPanel, 0, PanelSeconds);
  co_await engine::Seconds(PanelSeconds);
}
