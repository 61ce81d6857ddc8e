// How a run is entered and built, and how it becomes a hero.
#include <algorithm>

#include "app/StoreDataController.h"
#include "app/state/GameStateController.h"
#include "data/cards/Hero.h"
#include "data/cards/HeroFigure.h"
#include "data/records/RecordList.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/GrowthReplies.h"
#include "growth/run/GrowthController.h"
#include "growth/run/ServerRuns.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"
#include "story/DramaController.h"

using Game::Client::ErrorCode;
using Server::Json::GrowthCompleteJson;
using Server::Json::GrowthEnterJson;

namespace Growth {

namespace {

// _OnCompleted tells these apart: the first three delete the run, the last has the stored one read
// again.
constexpr int32_t RefusalsThatEndTheRun[] = {701, 704, 705}, RefusalOfName = 140;

// 0 where nothing stands in the way.
int32_t ObstacleTo(int32_t storyId) {
  const auto story = GrowthInfoController::GetInstance()->GetStory(storyId);
  // An unknown story counts as closed, even for a VIP; a known one that is not available is open
  // to VIPs alone.
  const bool isOpen = story && (story->isAvailable() || UserProfileLogic::GetInstance()->IsVip());
  const UserProfile& player = LocalPlayer::Profile();
  // The id 0 passes without a look at the story. The checks run in this order and only the first
  // obstacle is told.
  if (storyId != 0 && !isOpen) return ErrorCode::EVENT_EXPIRED;
  if (player.inventory.HeroInventoryIsFull()) return ErrorCode::INVENTORY_FULL;
  // What the open run has cost counts as well: with 2 tickets of the player's own and 3 to get
  // back, a price of 5 is met.
  if (ServerRuns::TicketsForNext() < Game::GameSetting::Growth::enterFloorTicket())
    return ErrorCode::LACK_TICKET;
  return 0;
}

void TakeTutors(UserGrowthProgress& run, const UserTutorTeam& team) {
  for (int32_t slot = 0; slot < run.tutorTeam->teamSize(); ++slot) {
    // A slot that holds no Tutor is skipped without moving the others up, so each tutor keeps the
    // slot it has in the given team.
    const auto card = std::dynamic_pointer_cast<Tutor>(team.GetCardAtIndex(slot));
    if (!card) continue;
    auto tutor = std::make_shared<GrowthTutor>(*card);
    for (const CardFamilyBonusInfo& family : card->GetFulfilCardFamilyBonusList()) {
      // The pair is noted for the server's result, whatever kind of bonus it is: monster 12 with
      // required monster 34 gives "12#34". The bonus itself then goes one of two ways: an unlocked
      // event is kept by its first value only, all others are kept whole.
      run.familyBonusTriggered.push_back(std::to_string(family.monsterId) + "#" +
                                         std::to_string(family.requiredMonsterId));
      if (family.bonus.type() == Game::Growth::CardLevelBonusType::RandomEventUnlock)
        tutor->extraRandomEventUnlock.push_back(family.bonus.FirstValue());
      else
        tutor->tutorExtraLevelBonusList.push_back(family.bonus);
    }
    tutor->extraRandomEventFullList = card->GetCardFamilyBonusUnlockEventFullList();
    // This moves the pointer away, so the tutor must be filled completely before it.
    run.tutorTeam->SetCardAtIndex(std::move(tutor), slot);
  }
}

// It begins with the skill of the first tutor who has one.
void NameHero(UserGrowthProgress& run, const std::string& name, int32_t monsterId) {
  LittleHero& hero = *run.littleHero;
  hero.name = name;
  hero.monsterId = monsterId;
  // For a monster that is no hero the gender stays as it was.
  if (HeroFigure::IsHero(monsterId))
    hero.gender = HeroFigure::IsGirl(monsterId) ? Game::Gender::Female : Game::Gender::Male;
  // Goes through the tutors in the order of their slots, so TakeTutors must have run. Only a
  // tutor's first skill is looked at: one whose first is 0 is passed over, even if more follow.
  for (const auto& tutor : run.GetTutors())
    if (const std::vector<Long> skills = tutor->activeSkillIds(); !skills.empty() && skills.front() != 0)
      return LittleHero::Editable::SetLearnedActiveSkill(hero, static_cast<int32_t>(skills.front()));
}

// Those with a random status come last, so that they draw none that another gives.
void UseItems(UserGrowthProgress& run, const std::vector<int32_t>& itemIds) {
  const auto* master = GrowthInfoController::GetInstance();
  // Keeps the ids as given, unknown ones too, and GetGrowthResultForServer sends them all. Only
  // those that the master data knows are used below.
  run.items = itemIds;
  std::vector<GrowthItem> items;
  for (int32_t id : itemIds)
    if (auto info = master->GetItem(id)) items.push_back({std::move(info)});
  // Being stable, it keeps the given order within both groups: a random A, then B and C, are used
  // as B, C, A. An item whose status is unknown counts as not random.
  std::ranges::stable_partition(items, [master](const GrowthItem& item) {
    const auto status = master->GetStatus(item.statusId());
    return !status || status->statusType != Game::Growth::StatusType::RANDOMGOOD;
  });
  for (const GrowthItem& item : items) item.UseAtStart(*run.littleHero);
}

void MeetRivals(UserGrowthProgress& run) {
  const Tutors tutors = run.GetTutors();
  for (const auto& info : GrowthInfoController::GetInstance()->GetNPCList(run.currentStoryId)) {
    auto npc = std::make_shared<GrowthNPC>(*info);
    // Takes the first tutor of the rival's group, if there is one. The rival shares the very
    // object that the team holds, not a copy, because _HasSoundCompany looks for it among the
    // tutors by pointer.
    const auto relative = std::ranges::find_if(tutors, [&](const auto& tutor) {
      return tutor->info() && npc->info() && tutor->info()->groupId == npc->info()->groupId;
    });
    if (relative != tutors.end()) npc->bringedTutor = *relative;
    run.npcs.push_back(std::move(npc));
  }
}

std::shared_ptr<UserGrowthProgress> NewRun(int32_t storyId, const UserTutorTeam& team,
                                           const std::string& heroName, int32_t heroMonsterId,
                                           const std::vector<int32_t>& items) {
  // The order matters. The story id comes first, as story() and MeetRivals look it up; the tutors
  // come before the hero, who takes a skill from them, and before the rivals, who are matched with
  // them. The event bonuses come last and so find the run filled.
  auto run = std::make_shared<UserGrowthProgress>();
  run->currentStoryId = storyId;
  TakeTutors(*run, team);
  NameHero(*run, heroName, heroMonsterId);
  UseItems(*run, items);
  // Without a known story the run keeps its default chapter and unlocks no skills here.
  if (const auto story = run->story()) {
    if (!story->GetChapters(0).empty()) run->currentChapterId = story->GetChapters(0).front()->chapterId;
    // Unlocks one level for each mention, so a skill that is listed twice gets two, as far as it
    // has them.
    for (int32_t skill : story->GetUnlockSkills()) run->UnlockPassiveSkill(skill, 1);
  }
  MeetRivals(*run);
  for (const auto& bonus : GrowthInfoController::GetInstance()->GetEventBonusInfoList())
    bonus->ApplyEffectAtGrowthStart(*run);
  return run;
}

}  // namespace

// --- The start ---

bool GrowthController::CanStartGrowtHero(Message* errMessage, int32_t storyId) const {
  *errMessage = nullptr;
  // The message stays null when the start is allowed, and carries the code and its localized label
  // when it is not.
  const int32_t obstacle = ObstacleTo(storyId);
  if (obstacle == 0) return true;
  *errMessage = Common::Message::Get(true);
  (*errMessage)->code = obstacle;
  (*errMessage)->message = Common::Locale::Get(std::string(ErrorCode::ToLabel(obstacle)));
  return false;
}

void GrowthController::StartGrowthHero(int32_t storyId, const UserTutorTeam& tutorTeam,
                                       const std::string& heroName, int32_t heroMonsterId,
                                       const std::vector<int32_t>& items, bool syncToServer,
                                       engine::Action<> onComplete, engine::Action<const Message&> onFailed) {
  _resultHero = nullptr;
  // Such a run keeps an empty storyHash, by which CompleteGrowthHero later knows to finish it
  // without the server.
  if (!syncToServer) {
    _Begin(NewRun(storyId, tutorTeam, heroName, heroMonsterId, items));
    return onComplete();
  }
  // The reply comes after this method has returned, so the arguments are captured by value;
  // references to them would dangle.
  auto onReply = [=, this, onComplete = std::move(onComplete),
                  onFailed = std::move(onFailed)](const GrowthEnterJson& reply) {
    if (reply.respond != 1) {
      Message refusal = API::GetErrorMessageFromJson(reply);
      // The message is handed back right after this call, so onFailed must copy what it wants to
      // keep.
      onFailed(refusal);
      return Common::Message::Return(std::move(refusal));
    }
    auto run = NewRun(storyId, tutorTeam, heroName, heroMonsterId, items);
    // Has to be set before _Begin, which stores the run: a run stored without it would later be
    // finished locally.
    run->storyHash = reply.data.storyHash;
    _Begin(std::move(run));
    Attempt("player", [&] { LocalPlayer::Apply(reply.user); });
    Attempt("items", [&] { LocalPlayer::Profile().UpdateItemInventory(reply.itemInventory); });
    onComplete();
  };
  API::GrowthEnter(storyId, heroName, tutorTeam, items, {this, std::move(onReply)});
}

// It is paid for, so it is stored at once.
void GrowthController::_Begin(std::shared_ptr<UserGrowthProgress> run) {
  const auto drama = DramaController::GetInstance();
  // Clears what an earlier run left in the drama before the chapter is entered. The seed and the
  // variables are saved only after that, so that they include what entering has changed.
  drama->ClearAllVariable();
  drama->LogReset();
  _EnterChapter(*run, run->currentChapterId);
  run->SaveRandSeed();
  run->SaveDramaVariableTable(drama->GetDramaProgress());
  // The local pointer is empty from here on, so whatever needs it stands above. Storing comes
  // last, once the states and events are set up.
  _growthProgress = std::move(run);
  SetupStateControl();
  SetupGrowthEvents();
  SaveGrowthProgress(true);
}

// --- The end ---

std::shared_ptr<Hero> GrowthController::ConvertToHero() {
  // Stands in for an id of the server's; _OnCompleted replaces the whole hero when the reply
  // brings one.
  constexpr uint32_t LocalUid = 1'234'567;
  const LittleHero& raised = *_Run().littleHero;
  auto hero = std::make_shared<Hero>(Hero::Values{.monsterId = raised.monsterId,
                                                  .heroUid = LocalUid,
                                                  .name = raised.name,
                                                  .hp = raised.hp,
                                                  .atk = raised.atk,
                                                  .spd = raised.spd,
                                                  .coins = 100,
                                                  .createTime = Common::ServerTime::UnixTimestampNow().time,
                                                  .level = 1});
  // Kept in a variable because both iterators below must come from the same vector.
  const std::vector<int32_t> passiveSkills = raised.GetCompletePassiveSkills();
  hero->SetTutors(*_Run().tutorTeam);
  hero->SetActiveSkills({raised.learnedActiveSkill}, raised.GetActiveSkillLevel());
  hero->SetPassiveSkills({passiveSkills.begin(), passiveSkills.end()});
  return hero;
}

void GrowthController::CompleteGrowthHero(engine::Action<> onComplete) {
  // No hash means that the server never took part, so the hero made here is final.
  if (_Run().storyHash.empty()) {
    // Reads the run, so it must come before _DeleteRun.
    _resultHero = ConvertToHero();
    _DeleteRun();
    return onComplete();
  }
  API::GrowthComplete(_Run(),
                      {this, [this, onComplete = std::move(onComplete)](const GrowthCompleteJson& reply) {
                         _OnCompleted(reply, onComplete);
                       }});
}

void GrowthController::_OnCompleted(const GrowthCompleteJson& reply, const engine::Action<>& onComplete) {
  if (reply.respond != 1) {
    // Other refusals leave the run as it is, so it can be completed later. After any refusal the
    // callback leads to the main map, and onComplete is not called.
    if (std::ranges::count(RefusalsThatEndTheRun, reply.errorDetail.subcode) > 0)
      _DeleteRun();
    else if (reply.errorDetail.subcode == RefusalOfName)
      StoreDataController::GetInstance()->IsLocalGrowthProgressExist();  // reads it, with the name before
    return LocalPlayer::ShowRefusal(
        reply, [] { CV::GameStateController::GetInstance()->RunState(IGameState::State::MainMapState); });
  }
  // The server has the hero, whatever its reply is like.
  _resultHero = ConvertToHero();
  // Deleted before the rest of the reply is read, since the run is over on the server too. The
  // hero made above stays the result unless the reply yields one.
  _DeleteRun();
  UserProfile& player = LocalPlayer::Profile();
  Attempt("raised hero", [&] {
    if (auto hero = Hero::FromJson(reply.data.hero)) _resultHero = std::move(hero);
    _resultHeroScorePercent = MParser::ToFloat(reply.data.tierPercentage);
  });
  Attempt("heroes", [&] { player.inventory.UpdateHero(reply.heroInventory); });
  Attempt("player", [&] { LocalPlayer::Apply(reply); });
  // The reply may come without this part; the progress then stays as it was.
  if (reply.userData) Attempt("progress", [&] { player.gameProgress.Update(*reply.userData); });
  onComplete();
}

void GrowthController::_DeleteRun() {
  // Clears the run in memory and in the store together, so that an ended run is not left in one of
  // them.
  Reset();
  StoreDataController::GetInstance()->ResetGrowthProgress();
  StoreDataController::GetInstance()->Flush();
}

}  // namespace Growth
