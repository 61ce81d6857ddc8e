/*
 * Lets screens edit copies of the player's hero and tutor teams and saves them at the end.
 * EnterEditTeam makes the copies, the Change methods alter the current one and raise a flag for
 * its kind, and ExitEditTeam compares, tidies and sends what has changed. Heroes go first, then
 * names if they moved, then tutors, each request starting from the accepted reply to the one
 * before. CancelTeamEdit lowers the flags, so a following exit saves no teams. The profile's own
 * teams change only through replies and RefreshTeamData.
 */
#include "server/logic/UserTeamLogic.h"

#include <algorithm>

#include "app/GameControl.h"
#include "app/state/GameStateController.h"
#include "data/account/UserAccountManager.h"
#include "data/player/HelperCardItem.h"
#include "data/player/PlayerReplies.h"
#include "foundation/system/Debug.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"

using engine::Action;
using LocalPlayer::Profile;
using Server::Json::GenericJson;

namespace {

template <class Team>
using Teams = std::vector<std::shared_ptr<Team>>;

template <class Team>
Teams<Team> Copies(const Teams<Team>& teams) {
  // Each team is copied, not just its pointer; otherwise edits would reach the profile's teams at
  // once.
  Teams<Team> copies;
  for (const auto& team : teams) copies.push_back(std::make_shared<Team>(*team));
  return copies;
}

template <class Team>
std::shared_ptr<Team> At(const Teams<Team>& teams, int32_t index) {
  // Index -1, which _ResetEdit sets, gives null as well, so callers have one test for no team.
  return index >= 0 && index < std::ssize(teams) ? teams[static_cast<size_t>(index)] : nullptr;
}

bool IsEmpty(const std::shared_ptr<UserTeam>& team) {
  return team->IsEmpty();
}

template <class Team>
bool HaveSameCards(const Teams<Team>& teams, const Teams<Team>& others) {
  // Teams are compared place by place: the same teams in another order, or a different number of
  // them, count as different.
  return std::ranges::equal(teams, others, [](const auto& a, const auto& b) { return a->IsOverLoad(*b); });
}

// An empty team can't be the current one while there is another.
template <class Team>
int32_t UsableIndex(const Teams<Team>& teams, int32_t index) {
  // The index stays if its team has members or if no team has any. Otherwise the first team with
  // members takes over: with two empty teams before a filled one, 0 becomes 2.
  auto current = At(teams, index);
  auto usable = std::ranges::find_if_not(teams, IsEmpty);
  return (current && !current->IsEmpty()) || usable == teams.end()
             ? index
             : static_cast<int32_t>(usable - teams.begin());
}

void CloseGaps(UserTeam& team) {
  if (team.IsEmpty() || team.IsFull()) return;
  std::vector<uint32_t> uids;
  for (int32_t slot = 0; slot < team.teamSize(); ++slot)
    if (uint32_t uid = team.GetCardUidAtIndex(slot)) uids.push_back(uid);
  // Fills up with zeros, the uid of an empty slot. Members 5, 0, 7, 0 become 5, 7, 0, 0; without
  // the zeros the old 7 in the third slot would stay and be there twice.
  uids.resize(static_cast<size_t>(team.teamSize()));
  for (int32_t slot = 0; uint32_t uid : uids) team.SetCardUidAtIndex(uid, slot++);
}

// Members move to the front of their team, and teams with members to the front of the list.
template <class Team>
void Tidy(Teams<Team>& teams, int32_t& currentIndex) {
  // Each empty team changes places with the next filled one, and the current index follows the
  // team it points to. With empty, A, empty, B and index 3, A moves to 0 and B to 1, so the index
  // ends as 1.
  for (auto team = teams.begin(); team != teams.end(); ++team) {
    if ((*team)->IsEmpty()) {
      auto later = std::find_if_not(team, teams.end(), IsEmpty);
      // Only empty teams are left from here on.
      if (later == teams.end()) break;
      if (later - teams.begin() == currentIndex) currentIndex = static_cast<int32_t>(team - teams.begin());
      std::iter_swap(team, later);
    }
    CloseGaps(**team);
  }
  // The current team may itself have been empty and now lie behind the filled ones.
  currentIndex = UsableIndex(teams, currentIndex);
}

// As the server lists them.
std::string NamesOf(const Teams<UserTeam>& teams) {
  std::string names;
  for (const auto& team : teams) names += (team == teams.front() ? "" : "|") + team->Name();
  return names;
}

// A team takes along the name that the player has given it.
void TidyWithNames(Teams<UserTeam>& teams, int32_t& currentIndex) {
  // A standard name belongs to the place and not to the team, so it is taken off before the teams
  // move and given anew by place afterwards. A team called チーム2 that moves to the front becomes
  // チーム1, while a name of the player's own goes along.
  for (int32_t i = 0; i < std::ssize(teams); ++i)
    if (At(teams, i)->Name() == UserTeamLogic::StandardTeamName(i)) At(teams, i)->SetName("");
  Tidy(teams, currentIndex);
  for (int32_t i = 0; i < std::ssize(teams); ++i)
    if (At(teams, i)->Name().empty()) At(teams, i)->SetName(UserTeamLogic::StandardTeamName(i));
}

void TakeTeams(const GenericJson& reply) {
  if (reply.user) Profile().UpdateTeams(*reply.user);
  LocalPlayer::Apply(reply.user);
}

// Teams that couldn't be saved since the session has ended are sent again after the next login.
class LateSave final : public engine::Owner, public IUserAccountListener {
 public:
  void Keep(Action<> save) {
    // Remembers whose teams these are. There is room for one save: a later one replaces it.
    _uid = Profile().uid;
    _save = std::move(save);
    UserAccountManager::GetInstance()->RegisterListener(this);
  }
  void OnUserLoginCompleted() override {
    // Listens for a single login. The save is taken out before the test, so it is dropped if
    // another user has logged in, whose teams it must not overwrite.
    UserAccountManager::GetInstance()->UnregisterListener(this);
    if (const Action<> save = std::exchange(_save, {}); Profile().uid == _uid) save();
  }

 private:
  std::string _uid;
  Action<> _save;
};
engine::Global<LateSave> lateSave;

}  // namespace

// ---- Editing

void UserTeamLogic::EnterEditTeam(engine::Identity editor) {
  // The exchange switches the mode on and tells whether it was on already. The same editor, or a
  // call without one, goes on with the copies at hand; another editor starts afresh, and unsaved
  // changes are lost.
  bool goesOn = std::exchange(_isInEditMode, true) && (!editor || _editor == editor);
  Debug::Log(goesOn ? "チーム編集開始2" : "チーム編集開始");
  if (goesOn) return;
  _editor = editor;
  _ResetEdit();
  _editUserHeroTeams = Copies(Profile().teams());
  // This second copy isn't edited: IsUpdateTeam compares against it to tell whether cards have
  // changed since the start.
  _saveUSerHeroTeams = Copies(Profile().teams());
  _editUserTutorTeams = Copies(Profile().tutorTeams());
  currentEditUserHeroTeamIndex = Profile().currentTeamIndex();
  currentEditUserTutorTeamIndex = Profile().currentTutorTeamIndex();
}

void UserTeamLogic::_ResetEdit() {
  Debug::Log("舞台リストクリア");
  currentEditUserHeroTeamIndex = currentEditUserTutorTeamIndex = -1;
  _editUserHeroTeams.clear();
  _saveUSerHeroTeams.clear();
  _editUserTutorTeams.clear();
  _userHeroTeamIsUpdated = _userTutorTeamIsUpdated = false;
}

void UserTeamLogic::ExitEditTeam(Action<> onComplete) {
  Debug::Log(_isInEditMode ? "チーム編集終了" : "チーム編集終了2");
  // The mode ends before anything is sent, so a second call during the save completes at once and
  // sends nothing twice.
  if (!std::exchange(_isInEditMode, false)) return onComplete();

  // Even with unchanged cards an empty team leads to a save, since tidying may move the teams.
  // Without the flag, as after CancelTeamEdit, nothing is saved.
  bool savesHeroes = _userHeroTeamIsUpdated && (std::ranges::any_of(_editUserHeroTeams, IsEmpty) ||
                                                !HaveSameCards(Profile().teams(), _editUserHeroTeams));
  bool savesTutors = _userTutorTeamIsUpdated && !HaveSameCards(Profile().tutorTeams(), _editUserTutorTeams);
  // Taken before tidying, which may move names; the comparison further down decides whether they
  // have to be sent.
  const std::string namesBefore = NamesOf(_editUserHeroTeams);
  if (savesHeroes) TidyWithNames(_editUserHeroTeams, currentEditUserHeroTeamIndex);
  if (savesTutors) Tidy(_editUserTutorTeams, currentEditUserTutorTeamIndex);

  // The next editing may begin before the server answers: the requests keep what they need, and leave it
  // alone.
  Action<> finish = [this, onComplete = std::move(onComplete)] {
    // If a new editing has begun meanwhile, clearing would wipe out its copies.
    if (!_isInEditMode) _ResetEdit();
    onComplete();
  };
  auto onSaved = [finish](void (UserProfile::*choose)(int32_t), int32_t index, const Action<>& next) {
    return [=](const GenericJson& reply) {
      // A refusal ends the chain: what would have come next isn't sent, and finish still runs.
      if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, finish);
      (Profile().*choose)(index);
      TakeTeams(reply);
      next();
    };
  };
  // The steps are built from last to first, because each needs the one that follows it. The list
  // is captured here, so _ResetEdit can clear the member without emptying the request.
  Action<> saveTutors = [teams = _editUserTutorTeams,
                         onReply = onSaved(&UserProfile::ChangeTutorTeam, currentEditUserTutorTeamIndex,
                                           finish)] { API::UserSaveTutorTeam(teams, onReply); };

  const auto onHeroesSaved = [=, index = currentEditUserHeroTeamIndex](const Action<>& next) {
    return onSaved(&UserProfile::ChangeTeam, index, next);
  };
  const Action<> afterHeroes = savesTutors ? saveTutors : finish;
  Action<> saveNames = [names = NamesOf(_editUserHeroTeams), onReply = onHeroesSaved(afterHeroes)] {
    API::UserChangeTeamName(names, onReply);
  };
  const bool haveNamesMoved = NamesOf(_editUserHeroTeams) != namesBefore;
  Action<> saveHeroes = [teams = _editUserHeroTeams,
                         onReply = onHeroesSaved(haveNamesMoved ? saveNames : afterHeroes)] {
    API::UserSaveHeroTeam(teams, onReply);
  };

  if (!savesHeroes && !savesTutors) {
    // With nothing to save, only the choice of the current team is taken over. It is checked
    // against the profile's teams, since the edited ones may have been given up.
    Profile().ChangeTutorTeam(UsableIndex(Profile().tutorTeams(), currentEditUserTutorTeamIndex));
    Profile().ChangeTeam(UsableIndex(Profile().teams(), currentEditUserHeroTeamIndex));
    return finish();
  }
  const Action<> save = savesHeroes ? saveHeroes : saveTutors;
  auto goOn = [save, finish] {
    // Only an ended session, seen by an expired login or the way back to the launch state, keeps
    // the save for later. finish runs in either case, so the caller doesn't wait for the next
    // login.
    if (CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::LaunchState) ||
        GameControl::GetInstance()->IsUserLoginExpired())
      lateSave->Keep(save);
    finish();
  };
  std::make_shared<ServerQuestion>(ServerQuestion::Waiter{.otherwise = goOn, .givesWay = false})->Run(save);
}

void UserTeamLogic::LeaveEditTeam(engine::Identity editor) {
  // A screen whose editing another one has taken over can't end it any more.
  if (!_isInEditMode || _editor != editor) return;
  // Comes first, so that the exit finds no flags and saves no teams. The current team's index is
  // still taken over.
  CancelTeamEdit();
  ExitEditTeam();
}

void UserTeamLogic::CancelTeamEdit() {
  Debug::Log("チーム更新をキャンセル");
  _userHeroTeamIsUpdated = _userTutorTeamIsUpdated = false;
}

bool UserTeamLogic::_RequireEditMode() const {
  if (!_isInEditMode) Debug::LogError("No Response as EditMode is not enabled");
  return _isInEditMode;
}

std::shared_ptr<UserTeam> UserTeamLogic::currentEditUserHeroTeam() const {
  return At(_editUserHeroTeams, currentEditUserHeroTeamIndex);
}

std::shared_ptr<UserTutorTeam> UserTeamLogic::currentEditUserTutorTeam() const {
  return At(_editUserTutorTeams, currentEditUserTutorTeamIndex);
}

static bool ChangeMember(UserTeam* team, uint32_t uid, int32_t slot) {
  // A missing team or a slot outside it changes nothing, and the caller then leaves its flag as it
  // was.
  if (!team || slot < 0 || slot >= team->teamSize()) return false;
  team->ChangeMember(slot, uid);
  return true;
}

void UserTeamLogic::ChangeEditHeroTeamMember(uint32_t uid, int32_t positionIndex) {
  if (_RequireEditMode() && ChangeMember(currentEditUserHeroTeam().get(), uid, positionIndex))
    _userHeroTeamIsUpdated = true;
}

void UserTeamLogic::ChangeEditTutorTeamMember(uint32_t uid, int32_t positionIndex) {
  if (_RequireEditMode() && ChangeMember(currentEditUserTutorTeam().get(), uid, positionIndex))
    _userTutorTeamIsUpdated = true;
}

std::string UserTeamLogic::StandardTeamName(int32_t index) {
  return "チーム" + std::to_string(index + 1);
}

void UserTeamLogic::ChangeTeamName(int32_t index, std::string new_name, Action<> onComplete) {
  std::erase(new_name, '|');  // it separates the names
  if (new_name.empty()) return onComplete();
  // The request carries the names of all teams, so the others go along unchanged: renaming index 1
  // to Red sends チーム1|Red|チーム3.
  std::string names;
  for (int32_t i = 0; i < editUserHeroTeamCount(); ++i)
    names += (i ? "|" : "") + (i == index ? new_name : At(_editUserHeroTeams, i)->Name());
  API::UserChangeTeamName(names, [=, this, onComplete = std::move(onComplete)](const GenericJson& reply) {
    if (reply.respond == 1) {
      // Looked up again, since the editing may be over when the reply comes; both lookups then
      // give null.
      if (auto renamed = At(_editUserHeroTeams, index)) renamed->SetName(new_name);
      if (currentEditUserHeroTeam()) Profile().ChangeTeam(currentEditUserHeroTeamIndex);
      TakeTeams(reply);
    } else {
      LocalPlayer::ShowRefusal(reply);
    }
    onComplete();
  });
}

bool UserTeamLogic::IsAllEditHeroTeamEmpty() const {
  if (!_RequireEditMode()) return false;
  // The result is wider than the name: it is also true if a team with members has no hero as
  // captain or too few members. The loop runs through to the end so that each such team is logged.
  bool isInvalid = false;
  for (int32_t i = 0; i < editUserHeroTeamCount(); ++i) {
    const UserTeam& team = *At(_editUserHeroTeams, i);
    if (team.IsEmpty()) continue;
    if (!team.CaptainIsHero()) Debug::Log("部隊長のHEROがはいっていません:" + std::to_string(i));
    if (!team.IsNeedMinimumMember()) Debug::Log("部隊長と隊員が最低1人以上ずつ必要です:" + std::to_string(i));
    isInvalid |= !team.CaptainIsHero() || !team.IsNeedMinimumMember();
  }
  return isInvalid || std::ranges::all_of(_editUserHeroTeams, IsEmpty);
}

bool UserTeamLogic::IsAllEditTutorTeamEmpty() const {
  return _RequireEditMode() && std::ranges::all_of(_editUserTutorTeams, IsEmpty);
}

bool UserTeamLogic::IsUpdateTeam() const {
  return !HaveSameCards(_saveUSerHeroTeams, _editUserHeroTeams);
}

// ---- The player's teams

void UserTeamLogic::RefreshTeamData() {
  auto renew = [](UserTeam& team) {
    team.CardUpdateData();
    // A slot whose card isn't found after the update gives up its uid, so teams don't hold on to
    // cards that are gone.
    for (int32_t slot = 0; slot < team.teamSize(); ++slot)
      if (!team.GetCardAtIndex(slot)) team.SetCardUidAtIndex(0, slot);
  };
  for (const auto& team : Profile().teams()) renew(*team);
  for (const auto& team : Profile().tutorTeams()) renew(*team);
}

bool UserTeamLogic::IsInLocalUserTeam(const Card* card, bool ignor_tutor) const {
  if (!card) return false;
  auto has = [=](const auto& team) { return team->Contains(card->id(), card); };
  auto holds = [=](const auto& team) { return team->Contains(card); };
  // While editing, the copies count: a card just taken out is free even though the profile's team
  // still has it.
  if (_isInEditMode)
    return std::ranges::any_of(_editUserHeroTeams, has) || std::ranges::any_of(_editUserTutorTeams, holds);
  return std::ranges::any_of(Profile().teams(), has) ||
         (!ignor_tutor && std::ranges::any_of(Profile().tutorTeams(), holds));
}

// ---- The support card

void UserTeamLogic::ApplyHelperCard(const std::shared_ptr<HelperCardItem>& helper) {
  _helper_card = helper;
  // The tutor is made from the same helper, so both change together, and null clears both.
  _helper_tutor = helper ? helper->MakeTutor() : nullptr;
}

void UserTeamLogic::RemoveHelperCard(bool init_card) {
  if (init_card) ApplyHelperCard(nullptr);
}
