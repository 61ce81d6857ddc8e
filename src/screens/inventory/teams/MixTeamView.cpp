/*
 * Lets the player look through the teams, change their members and names, and leave with the edits
 * kept or dropped. The team logic holds the teams and the index of the current one; the view only
 * shows that team and sends changes back to it. Two panels of members take turns: the hidden one
 * is filled with the next team and slides in, after which they swap roles. `Reset` notes which
 * state the editing interrupted, and `ExitView` uses that to decide where to return.
 */
#include "screens/inventory/teams/MixTeamView.h"

#include "app/StoreDataController.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/game/ServerConfig.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/adventure/team/RoomEntry.h"
#include "screens/inventory/hubs/HubStates.h"
#include "screens/inventory/teams/TeamEditing.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/dialog/DialogInput.h"
#include "ui/icon/CardIconManager.h"

using Common::Locale;
using engine::Ease;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Tween;
using engine::Vector3;
using Motion = CV::TransitionShortcutExtensions;
using State = IGameState::State;
using TeamEditing::Teams;
using Type = DialogButton::ButtonType;

DESCRIBE(MixTeamView, BaseView)
using MemberPanel = MixTeamView::TeamItem;
DESCRIBE_AS(MemberPanel, "MixTeamView.TeamItem", engine::Component)

namespace {

// `TeamSize` doesn't count the helper, who gets a fourth panel where helpers are shown.
constexpr int32_t TabCount = 6, TeamSize = 3;
constexpr float SlideSeconds = 0.5f, FadeSeconds = 0.25f, PageWidth = 640;
constexpr Vector3 PartyPlace{0, -80, 0};
const std::string TabName = "TAB_BTN_";

}  // namespace

// ---- A member's panel

void MixTeamView::TeamItem::Init(Ref<MixTeamView> view, int32_t slot) {
  // The plate takes taps for this slot, but sends swipes on to the view, so that a page can also
  // be turned from on top of a member.
  teamView = view;
  index = slot;
  _name = Object()->Find("INFO/NAME_TXT")->GetComponent<engine::Label>();
  Ref<SceneObject> plate = Object()->Find("INFO/STATUS_BG00");
  plate->AddComponent<engine::TouchArea>();
  Ref<UIEventTriggerExtra> touches = plate->AddComponent<UIEventTriggerExtra>();
  touches->onClick.Add({this, &TeamItem::_OnClick});
  touches->onSwipe.Add(engine::Action<bool>(view, &MixTeamView::_ChangePage));
}

void MixTeamView::TeamItem::_SetText(const std::string& part, std::string text) const {
  Object()->Find("INFO")->Find(part)->GetComponent<engine::Label>()->SetText(std::move(text));
}

// An empty name blanks the level too. `_card` is read only for a name that isn't empty, and
// `Setup` passes such names only when there is a card.
void MixTeamView::TeamItem::_ShowSkill(const std::string& part, const std::string& name) const {
  _SetText(part + "_TXT_00", name);
  _SetText(part + "_LVVALUE_TXT_00", name.empty() ? "" : _card->activeSkillLevel().ToString());
  Object()->Find("INFO")->Find(part + "_LV_TXT_00")->SetActive(!name.empty());
}

void MixTeamView::TeamItem::Setup(std::shared_ptr<Card> card, bool isHero, bool showSkills) {
  // The icon is borrowed once and kept through later calls, so its handlers aren't added again
  // with each team.
  if (!icon) {
    icon = ScreenParts::BorrowIconOn(*Object()->Find("INFO/FRAME_00")->GetComponent<engine::Widget>());
    icon->buttonExtra()->onClick.Add({this, &TeamItem::_OnClick});
    icon->buttonExtra()->onSwipe.Add(engine::Action<bool>(teamView, &MixTeamView::_ChangePage));
    teamView->_cardIconList.push_back(icon);
  }
  // Must be set before `_ShowSkill`, which takes the level from it.
  _card = std::move(card);

  // Gives an empty name where there are no skills or the first one is null.
  auto nameOfFirst = [](const auto& skills) { return skills.empty() || !skills[0] ? "" : skills[0]->name(); };
  std::string skill, passive;
  if (_card && showSkills) {
    skill = nameOfFirst(_card->activeSkills());
    passive = nameOfFirst(_card->passiveSkills());
  }
  _name->SetText(_card ? _card->name() : "");
  _ShowSkill("SKILL", skill);
  _ShowSkill("PASSIVE_SKILL", passive);
  // The first slot is the captain's even while it is empty; any other empty slot reads as a plain
  // member.
  _SetText("ROLE_TXT", Locale::Get(isHero                       ? "TEAM_ROLE_CAPTAIN"
                                   : _card && _card->isHelper() ? "TEAM_ROLE_HELPER"
                                                                : "TEAM_ROLE_MEMBER"));

  icon->ShowStatus(_card ? CardIcon::ShowType::Colored : CardIcon::ShowType::None);
  if (!_card) return;
  // The casts aren't checked: slot 0 must hold a hero, and the others tutors.
  if (isHero)
    icon->SetupHero(std::static_pointer_cast<Hero>(_card));
  else
    icon->SetupTutor(std::static_pointer_cast<Tutor>(_card));
  icon->ShowNew(false);
  if (!teamView->_GetsEventBonus()) icon->SetEventBonus(0);
  UpdateIcon();
}

// Heroes show their favourite icon, tutors whether they are protected. It is apart from `Setup` so
// that `BecomeFront` can renew the marks alone.
void MixTeamView::TeamItem::UpdateIcon() {
  if (!_card || !icon) return;
  if (_card->IsHero())
    icon->ShowFavouriteIcon(static_cast<Hero&>(*_card).GetFavouriteIcon());
  else
    icon->ShowFavourite(_card->IsProtected());
}

void MixTeamView::TeamItem::OnLateUpdate() {
  // A hero's name can change while the panel is shown, so it is compared each frame and written
  // only when it differs.
  if (_card && _card->IsHero() && _name->Text() != _card->name()) _name->SetText(_card->name());
}

void MixTeamView::TeamItem::ReturnIcon() {
  _card = nullptr;
  if (!icon) return;
  // The icon goes on to serve elsewhere, where a swipe must not turn the pages of this view.
  icon->buttonExtra()->onSwipe.Clear();
  CardIconManager::GetInstance()->Return(std::exchange(icon, {}));
}

// ---- The layout

void MixTeamView::Init() {
  ScreenParts::UseMenuFrame(*this);
  SetBackGround();
  _layout = ScreenLayout("7_ui_00_00");
  _layout.Build(Object(), {"PARTY", "PARTY_SELECT", "PARTY_TEAM_MEMBER", "PARTY_TEAM_MEMBER_INFO"});
  _groupMid = _layout.Layer("PARTY");
  // This widget carries the alpha by which the whole group is hidden and faded.
  _groupMid->AddComponent<engine::Widget>();
  _SetTitle("キャラクター編成");

  _startBtn = _layout["PARTY_BTN_DECISION"]->uiButton;
  _resetBtn = _layout["PARTY_BTN_RESET"]->uiButton;
  for (const char* button : {"PARTY_BTN_RESET", "PARTY_BTN_CHOICE"})
    _layout.Layer(button)->SetActive(!_isShowHelper);  // the support card stands in their place
  for (std::string stat : {"NAME", "HP_VALUE", "ATK_VALUE", "SPE_VALUE"})
    _layout.Label("PARTY_STATS_" + stat + "_TXT")->SetEffectColor(CV::ShortcutExtensions::ToColor("295389"));
  _titleLBL = _layout.Label("PARTY_STATS_NAME_TXT");
  _titleLBL->SetMarks(false);
  _titleLBL->Object()->AddComponent<engine::TouchArea>();
  _titleLBL->Object()->AddComponent<engine::TouchEvents>()->onClick.Add(
      engine::Action<>(this, &MixTeamView::_ChangeTeamName));
  _BuildTabs();
  _BuildMembers();

  // The children move against the group's own shift, so nothing changes its place on the screen: a
  // child at y 100 goes to 180 within a group at -80. It runs after `_BuildMembers`, so that the
  // member panels are shifted with the rest.
  for (SceneObject* part : _groupMid->Children()) part->SetLocalPosition(part->LocalPosition() - PartyPlace);
  _groupMid->SetLocalPosition(PartyPlace);
}

void MixTeamView::_BuildTabs() {
  for (int32_t i = 0; i < TabCount; ++i) {
    std::string number = std::to_string(i + 1);
    // The layout counts from 1, the pages from 0: "TAB01" becomes "TAB_BTN_0". `OnClickButton`
    // reads the page from that last digit.
    _layout.Layer("PARTY_SELECT_BTN_TAB0" + number)->SetName(TabName + std::to_string(i));
    _tabSelect.push_back(_layout.Layer("PARTY_SELECT_TAB0" + number + "_SELECTED_ICON"));
  }
}

void MixTeamView::_BuildMembers() {
  // Both panels hang in one group and trade places on each turn of the page.
  Ref<SceneObject> clip = ScreenParts::AddGroup("TeamPanel", _groupMid);
  _teamPanel = ScreenParts::AddGroup("TEAM", clip);
  _extraPanel = ScreenParts::AddGroup("EXTRATEAM", clip);
  ScreenParts::AddSwipeArea(clip, _layout.Rect("PARTY_REF_AREA"), {this, &MixTeamView::_ChangePage});

  Ref<SceneObject> sample = _layout.Layer("PARTY_TEAM_MEMBER");
  _layout.Label("PARTY_TEAM_MEMBER_INFO_NAME_TXT")->SetMarks(false);
  // The distance between two members, measured from two reference layers of the layout.
  float step = _layout.Place("PARTY_TEAM_REF_MEMBER_A").y - _layout.Place("PARTY_TEAM_REF_MEMBER_B").y;
  // The bool adds 1, so each panel has three members, or four with a helper.
  for (auto [panel, list] : {std::pair(_teamPanel, &_teamList), {_extraPanel, &_extraList}})
    for (int32_t i = 0; i < TeamSize + _isShowHelper; ++i) {
      Ref<SceneObject> member = sample->Copy(panel);
      member->SetName("MEMBER" + std::to_string(i));
      // With a step of 100 the second member stands at y -70 and the third at -170.
      member->SetLocalPosition(i == 0 ? Vector3{-8, 40, 0} : Vector3{-7, 30 - step * float(i), 0});
      list->push_back(member->AddComponent<TeamItem>());
      list->back()->Init(this, i);
    }
  // The sample may go only after both panels have been filled with copies of it.
  engine::Destroy(sample);
}

void MixTeamView::_SetTitle(const std::string& title) {
  titleBarOptions = {.title = title};
  _layout.Label("PARTY_TITLE_TXT")->SetText(title);
}

// ---- Each opening

void MixTeamView::Reset(const CV::ViewOptions&) {
  KOVA_Manager::Instance()->ChildAllDelete();
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  auto hasOption = [&](const char* key) { return state && state->stateOptions.IsKeyExist(key); };
  // "INTERRUPT_EDIT" wins where both options are set. With no current state neither counts as set.
  interrupt_edit = hasOption("INTERRUPT_EDIT") ? INTERRUPT_EDITMODE::ADVSTATE
                   : hasOption("MYPAGE_EDIT")  ? INTERRUPT_EDITMODE::MYPAGE
                                               : INTERRUPT_EDITMODE::None;
  _isForEvent = hasOption("EventBonus");
  _ResetPages("MixTeamView");
}

void MixTeamView::_ResetPages(const std::string& backView) {
  // Stays unseen until `OnTransitionIn` fades it in.
  _groupMid->GetComponent<engine::Widget>()->SetAlpha(0);
  // With 4 teams the last two of the six tabs are there, but `SetTab` refuses them.
  _maxPageNum = std::min(LocalPlayer::Profile().teamCount(), TabCount);
  _currentPageIndex = Teams().currentEditUserHeroTeamIndex;
  _isFinishEditTeam = false;
  _extraPanel->SetActive(false);
  _ShowCurrentTeam(_teamList);
  // Both lists get the handler, since either may be the visible one later. The loop stops at
  // `TeamSize`, so a helper's panel opens no picker.
  for (const TeamItems& list : {_teamList, _extraList})
    for (size_t i = 0; i < TeamSize; ++i)
      list[i]->onClick = {this, [this, backView](int32_t slot) {
                            // Taps are ignored during a slide, while two teams are on the screen.
                            if (!_isAnimating) ChangeMember(slot, backView);
                          }};
}

Routine MixTeamView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  // The way out leaves the group at x 100, so it has to be put back before it is shown again.
  _groupMid->SetLocalPosition(PartyPlace);
  Motion::Fade(_groupMid, 0, 1, FadeSeconds)->SetEase(Ease::InCubic);
  co_await engine::Seconds(transitionDuration);
}

Routine MixTeamView::OnTransitionOut() {
  Tween::MoveX(_groupMid, 100, FadeSeconds);
  Motion::Fade(_groupMid, 1, 0, FadeSeconds)->SetEase(Ease::OutCubic);
  co_await engine::Seconds(transitionDuration);
  co_await BaseView::OnTransitionOut();
}

void MixTeamView::BecomeFront() {
  if (!UserCardLogic::GetInstance()->IsFavouriteUpdated()) return;
  UserCardLogic::GetInstance()->ExitInventoryView();
  // Only the visible panels need this; the others get fresh marks from `Setup` when their page
  // comes.
  for (const Ref<TeamItem>& member : _teamList) member->UpdateIcon();
}

void MixTeamView::Cleanup() {
  _ReturnCardIcon();
}

void MixTeamView::_ReturnCardIcon() {
  // The hidden panels hold icons too, once they have shown a team.
  for (const TeamItems& list : {_teamList, _extraList})
    for (const Ref<TeamItem>& member : list) member->ReturnIcon();
  _cardIconList.clear();
}

void MixTeamView::_SwitchTextAnimation() {
  CardIconManager::GetInstance()->SwitchTextAnimation(_cardIconList);
}

// ---- The pages

void MixTeamView::_ShowCurrentTeam(const TeamItems& list) {
  // Without helpers a null is passed, and a free slot just stays empty.
  _ShowTeam(list, disp_askill, _isShowHelper ? Teams().GetHelperTutor() : nullptr);
}

// Fills the given panels with the current team, adds up its stats and sets the buttons and the tab
// to match. Without a current team it leaves everything as it was.
void MixTeamView::_ShowTeam(const TeamItems& list, bool showSkills, const std::shared_ptr<Tutor>& helper) {
  std::shared_ptr<UserTeam> team = Teams().currentEditUserHeroTeam();
  if (!team) return;
  std::vector<std::shared_ptr<Card>> cards(list.size());
  for (int32_t slot = 0; slot < TeamSize; ++slot) cards[size_t(slot)] = team->GetCardAtIndex(slot);
  // The helper takes the first free slot, but only behind a captain. With a captain and one member
  // that is slot 2, and the fourth panel stays hidden; with a full team it is the fourth.
  if (auto free = std::ranges::find(cards, nullptr); cards[0] && free != cards.end()) *free = helper;

  int32_t hp = 0, atk = 0, spd = 0;
  for (size_t i = 0; i < cards.size(); ++i) {
    list[i]->Setup(cards[i], i == 0, showSkills);
    // The three regular panels stay even when empty, so that they can be tapped; the fourth
    // appears only with a card.
    list[i]->Object()->SetActive(i < TeamSize || cards[i]);
    if (!cards[i]) continue;
    // The helper is among the cards, so the sums include it.
    hp += static_cast<int32_t>(cards[i]->hp());
    atk += static_cast<int32_t>(cards[i]->atk());
    spd += static_cast<int32_t>(cards[i]->spd());
  }
  _layout.Label("PARTY_STATS_HP_VALUE_TXT")->SetText(std::to_string(hp));
  _layout.Label("PARTY_STATS_ATK_VALUE_TXT")->SetText(std::to_string(atk));
  _layout.Label("PARTY_STATS_SPE_VALUE_TXT")->SetText(std::to_string(spd));
  _titleLBL->SetText(team->Name());
  // An emptied team can still be decided on, as long as the team logic reports a change.
  _startBtn->SetEnabled(!team->IsEmpty() || Teams().IsUpdateTeam());
  _resetBtn->SetEnabled(!team->IsEmpty());
  ChangeTab(_currentPageIndex);
}

// Only moves the mark; `SetTab` is what turns the page.
void MixTeamView::ChangeTab(int32_t index) {
  for (int32_t i = 0; const Ref<SceneObject>& mark : _tabSelect) mark->SetActive(i++ == index);
}

void MixTeamView::SetTab(int32_t index) {
  // The range check also stops swipes beyond the first and last page, so the pages don't wrap
  // round.
  if (_isAnimating || index == _currentPageIndex || index < 0 || index >= _maxPageNum) return;
  // The index is already the new one when the slide starts, while the comparison uses the old:
  // from 1 to 3 the page comes from the right.
  _changePageAnim(std::exchange(_currentPageIndex, index) < index);
}

void MixTeamView::_ChangePage(bool toLeft) {
  SetTab(_currentPageIndex + (toLeft ? 1 : -1));
}

void MixTeamView::_ChangeTeam(int32_t index) {
  Teams().currentEditUserHeroTeamIndex = index;
}

void MixTeamView::_changePageAnim(bool fromRight) {
  _isAnimating = true;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  // The team logic must be on the new team before the panels are filled, because `_ShowTeam` asks
  // it for the current one.
  _ChangeTeam(_currentPageIndex);
  _ShowCurrentTeam(_extraList);
  float from = fromRight ? PageWidth : -PageWidth;
  _extraPanel->SetActive(true);
  _extraPanel->SetLocalPosition({from, 0, 0});
  // Going forward, the old panel moves from 0 to -640 while the new one moves from 640 to 0.
  Tween::MoveX(_teamPanel, -from, SlideSeconds);
  Tween::MoveX(_extraPanel, 0, SlideSeconds)->OnComplete({this, &MixTeamView::_EndSlide});
  // From here on `_teamPanel` and `_teamList` mean the incoming team, even while it still slides.
  // The outgoing one is now `_extraPanel`, which `_EndSlide` hides.
  std::swap(_teamPanel, _extraPanel);
  std::swap(_teamList, _extraList);
}

void MixTeamView::_EndSlide() {
  _extraPanel->SetActive(false);
  _isAnimating = false;
}

// ---- Editing

void MixTeamView::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTN_START")
    _StartSoloGame();
  else if (name == "BTN_RESET")
    _ResetTeam();
  else if (name == "BTN_CHOICE")
    _EditTeam();
  else if (name == "BTN_DECISION")
    OnClickDecideBtn();
  else if (name.starts_with(TabName))
    SetTab(name.back() - '0');
}

void MixTeamView::_StartSoloGame() {
  // With several players a room comes first, and the adventure state runs from its callback; the
  // solo path below saves its entry data and flushes them before the state changes.
  if (_isMultiplay)
    return RoomEntry::Create(GameEnterLogic::GetInstance()->currentZoneType() == Game::ZoneType::Event, [] {
      CV::GameStateController::GetInstance()->RunState(State::AdventureMainState);
    });
  CV::ViewController::GetInstance()->PopView(this);
  StoreDataController::GetInstance()->SaveGameEnterData();
  StoreDataController::GetInstance()->Flush();
  CV::GameStateController::GetInstance()->RunState(State::GameplayState);
}

void MixTeamView::ChangeMember(int32_t index, const std::string& backView) {
  if (!Teams().isInEditMode()) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // The picker gets the team logic's own method for the change, so it can store the choice without
  // coming back through this view.
  CV::ViewOptions options = TeamEditing::PickOne(*Teams().currentEditUserHeroTeam(), index, backView,
                                                 &UserTeamLogic::ChangeEditHeroTeamMember);
  options.Set("Title", index == 0 ? Locale::Get("UI_F02_1") : "住人選択");
  // Slot 0 is the captain's and picks from the heroes, the others from the tutors.
  _OpenPicker(index == 0 ? "HeroInventoryView" : "SimpleTutorInventoryView", options);
}

void MixTeamView::_EditTeam() {
  if (!Teams().isInEditMode()) return;
  CV::ViewOptions options = TeamEditing::PickAll(*Teams().currentEditUserHeroTeam(), "MixTeamView",
                                                 &UserTeamLogic::ChangeEditHeroTeamMember);
  options.Set("Title", Locale::Get("UI_F02_1"));
  // Choosing the whole team starts at the heroes too; this option tells the picker that it isn't
  // about a single slot.
  options.Set("BulkSetting", true);
  _OpenPicker("HeroInventoryView", options);
}

void MixTeamView::_OpenPicker(const char* view, CV::ViewOptions options) {
  if (_isForEvent) options.Set("EventBonus", true);
  CV::ViewController::GetInstance()->SwitchView(view, options);
}

void MixTeamView::_ResetTeam() {
  if (!Teams().isInEditMode() || Teams().currentEditUserHeroTeam()->IsEmpty()) return;
  Ref<KOVA_DialogBase> dialog =
      KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_F02_3"), Locale::Get("UI_F02_4"));
  // Both ways empty the team; `withName` also gives it back the standard name for its index. The
  // third action only closes the dialog.
  auto clear = [this, dialog](bool withName) {
    dialog->PopOut();
    _ClearTeam();
    if (withName) _Rename(UserTeamLogic::StandardTeamName(Teams().currentEditUserHeroTeamIndex));
  };
  dialog->SetUpDialog({this, [clear] { clear(false); }}, {this, [clear] { clear(true); }},
                      {dialog, &KOVA_DialogBase::PopOut});
  dialog->SetUpDialogButtonText(Locale::Get("UI_G01_1"), Locale::Get("LABEL_CANCEL"),
                                Locale::Get("UI_J05_47_ALL_RESET"));
}

void MixTeamView::_ClearTeam() {
  // Id 0 takes the member out of the slot.
  for (int32_t slot = 0; slot < TeamSize; ++slot) Teams().ChangeEditHeroTeamMember(0, slot);
  // Shown again at once, because the sums and both buttons depend on the members.
  _ShowCurrentTeam(_teamList);
}

void MixTeamView::_ChangeTeamName() {
  if (!Teams().isInEditMode()) return;
  auto info = DialogInfo::OfMessage("チーム名変更", "UI_J05_47_TEAM");
  auto field = DialogInput::Make("TEAM_NAME")->SetCharacterLimit(ServerConfig::playerNameLimit);
  info->AddLine({field->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton("LABEL_BACK", Type::BottomCancel);
  info->AddBottomButton("LABEL_OK", Type::BottomOK, {}, true, SfxId::SE_0000);
  info->resultCallback = {this, [this](const DialogResult& result) {
                            std::string name = result.GetInputField("TEAM_NAME");
                            // The callback also runs for other results, and an empty name counts
                            // as no change.
                            if (result.buttonName == "LABEL_OK" && !name.empty()) _Rename(name);
                          }};
  DialogController::Show(info);
  field->input()->SetValue(Teams().currentEditUserHeroTeam()->Name());
}

void MixTeamView::_Rename(const std::string& name) {
  Teams().ChangeTeamName(Teams().currentEditUserHeroTeamIndex, name,
                         {this, [this] {
                            // The label takes the name from the team, not from the argument, and
                            // from the team that is current when the callback runs, since the page
                            // may have been turned by then.
                            if (auto team = Teams().currentEditUserHeroTeam())
                              _titleLBL->SetText(team->Name());
                          }});
}

// ---- Leaving

void MixTeamView::OnClickDecideBtn() {
  // Outside edit mode the teams aren't asked whether they are empty. If leaving is refused, the
  // view just stays open with the edits untouched.
  if (TeamEditing::MayLeave(Teams().isInEditMode() && Teams().IsAllEditHeroTeamEmpty())) ExitView(false);
}

bool MixTeamView::OnBackButtonEvent() {
  // The view leaves only from the callback; until then the edits stand.
  TeamEditing::AskToDrop({this, [this] { ExitView(true); }});
  return true;
}

void MixTeamView::ExitView(bool cancel) {
  // Edits are dropped before the editing is closed.
  if (cancel) Teams().CancelTeamEdit();
  FinishEditing();
  auto states = CV::GameStateController::GetInstance();
  // The mode is cleared as it is read, so a return to the interrupted state happens once. The key
  // handed back is the one by which `Reset` knew that state.
  switch (std::exchange(interrupt_edit, INTERRUPT_EDITMODE::None)) {
    case INTERRUPT_EDITMODE::MYPAGE:
      return states->RunState(State::MyPageMainState, {{"MYPAGE_EDIT", true}}, false);
    case INTERRUPT_EDITMODE::ADVSTATE:
      return states->RunState(State::AdventureState, {{"INTERRUPT_EDIT", true}}, false);
    case INTERRUPT_EDITMODE::None:
      return TeamMainState::RunWithCharaTop();
  }
}
