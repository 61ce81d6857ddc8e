/*
 * Lets the player pick one tutor and opens that tutor's stories. The grid and its count come from
 * the progress that ReachedWithTutors brings up to date from the inventory. A pick goes to
 * OpenStoriesOf, which takes the list from CharaStoryData if that is still current, or else asks
 * the server and stores the reply there. Both ways end in CharaScenarioState, which gets the list
 * as an option.
 */
#include "story/characters/CharaStoryInventoryView.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/CardReplies.h"
#include "data/cards/CharaStoryData.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/TutorialController.h"

using State = IGameState::State;

DESCRIBE(CharaStoryInventoryView, SimpleTutorInventoryView)

namespace {

// What the player's cards have reached counts at once. The server tells of it only with battles and logins.
const UserProgress& ReachedWithTutors() {
  UserProfile& player = LocalPlayer::Profile();
  player.gameProgress.UpdateWithInventory(player.inventory);
  return player.gameProgress;
}

// What the player has reached since the list came is open only in a new one.
bool IsUpToDate(const CharaStoryListData& stories, int32_t level) {
  // With a dest_level of 30 and a level of 50 now, a closed story for 40 makes the list outdated.
  // One for 20 doesn't, as it isn't above dest_level, nor does one for 60, which is still out of
  // reach.
  return std::ranges::none_of(stories.list_data, [=](const auto& story) {
    return story->state == CharaStoryListItemData::Close && story->req_level > stories.dest_level &&
           story->req_level <= level;
  });
}

void OpenStoriesOf(uint32_t card) {
  const auto tutorId = static_cast<int32_t>(card);
  CV::ViewController::GetInstance()->PopView();
  auto open = [tutorId](const std::shared_ptr<CharaStoryListData>& stories) {
    CV::GameStateController::GetInstance()->RunState(State::CharaScenarioState,
                                                     {{"TUTOR_UID", tutorId}, {"LIST_DATA", stories}}, false);
  };
  // Read once for both the lookup and SetData, so a reply is stored under the level it was asked
  // for, even if the player has got further by then.
  const int32_t level = ReachedWithTutors().GetCharaMaxedLevel(tutorId);
  if (auto known = CharaStoryData::Instance()->GetData(tutorId, level); known && IsUpToDate(*known, level))
    return open(known);
  const auto goToWorld = [] { CV::GameStateController::GetInstance()->RunState(State::AdventureMainState); };
  const auto onReply = [=](const Server::Json::TutorStoryList& reply) {
    // The picker is already popped, so a refusal has to lead on to another state; nothing is
    // stored then.
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, goToWorld);
    open(CharaStoryData::Instance()->SetData(tutorId, level,
                                             reply.data.characterStory.value_or(std::vector<std::string>())));
  };
  AskServer([&] { API::TutorStoryList(tutorId, onReply); }, goToWorld);
}

}  // namespace

CV::ViewOptions CharaStoryInventoryView::PickerOptions() {
  return {{"Title", Common::Locale::Get("CHARA_STORY_SELECT_TITLE")},
          {"BackView", "POP"},
          {"InventoryLayout", InventoryLayout::ChooseOne},
          {"SelectedCardMax", 1},
          {"SelectingList", CardIds()},
          {"CardChangeMember", CardPicked(&OpenStoriesOf)}};
}

void CharaStoryInventoryView::Reset(const CV::ViewOptions& options) {
  SimpleTutorInventoryView::Reset(options);
  for (const auto& button : {_FILTERBTN, _SORTBTN, _SortOrderBTN}) button->Object()->SetActive(false);
  _isOpenCharaCade = false;
}

void CharaStoryInventoryView::_ReadOptions(const CV::ViewOptions& options) {
  SimpleTutorInventoryView::_ReadOptions(options);
  // Set after the base has read the options, so that none of them can turn it on.
  _showsInUse = false;
}

void CharaStoryInventoryView::_UpdateCardList(uint64_t /*filter*/) {
  _AddCards(ReachedWithTutors().GetCharaStoryTutorList());
  // Comes after _AddCards, as the tutor has to be in the list before it can be moved.
  if (TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Growth))
    _MoveToPlace(Game::Tutorial::PickedTutorId, 1);
}

void CharaStoryInventoryView::_UpdateCapacityLBL() {
  _capacityLBL->SetText(std::to_string(ReachedWithTutors().GetCharaStoryTutorList().size()));
}

void CharaStoryInventoryView::_DressCell(HeroInventoryViewUnit& cell) {
  cell.cardIcon->SetLabel("");
}

bool CharaStoryInventoryView::OnBackButtonEvent() {
  KOVA_Manager::Instance()->ViewDelete();
  CV::GameStateController::GetInstance()->RunState(State::AdventureMainState);
  return true;
}
