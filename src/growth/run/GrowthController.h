#pragma once

#include "foundation/events/MNotificationController.h"
#include "foundation/objects/Singleton.h"
#include "growth/events/GrowthEvent.h"
#include "growth/run/UserGrowthProgress.h"

class Hero;
namespace Common {
struct Message;
}
namespace Server::Json {
struct GrowthCompleteJson;
}

namespace Growth {

struct GrowthChapterInfo;
class GrowthEventSystem;
class GrowthStateControl;
class LearningData;

// The one way to a raising run: it starts, plays, stores, resumes and completes it. A resume replaces the
// run, its hero and its events by the stored ones, so screens ask for them whenever they are shown.
class GrowthController final : public Singleton<GrowthController>,
                               public engine::Owner,
                               public CV::IMNotificationObserver {
 public:
  using Message = std::shared_ptr<Common::Message>;
  using Command = Game::Growth::Command;
  using Slot = std::shared_ptr<GrowthEvent>;
  static constexpr int32_t FreeCommandIndex =
      Game::Growth::NumGrowthEventAppear;  // among the round's choices

  void Init();
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

  // --- The run ---
  bool IsGrowthProgressExist();                       // reads the stored one, if none is held
  std::shared_ptr<UserGrowthProgress> GetProgress();  // null without one
  void Reset();                                       // forgets it; the stored one stays
  void CleanUpGrowthHero();                           // and the hero that it became
  bool CanRestoreTicket();
  static bool IsRPGExists(const UserGrowthProgress& progress);
  bool IsNewbieHelperOn();
  void PrintDebug() const;

  // --- Its start and its end ---
  // The caller returns the message, whose code is one of `Game::Client::ErrorCode`.
  bool CanStartGrowtHero(Message* errMessage, int32_t storyId) const;
  void StartGrowthHero(int32_t storyId, const UserTutorTeam& tutorTeam, const std::string& heroName,
                       int32_t heroMonsterId, const std::vector<int32_t>& items, bool syncToServer,
                       engine::Action<> onComplete, engine::Action<const Message&> onFailed = {});
  void StartGame();         // plays its opening, or resumes it
  void ResumeGrowthHero();  // from where it was stored
  void CompleteGame();      // gives up the remaining rounds
  // Makes a hero of it. A refusal is shown, and leads to the stories.
  void CompleteGrowthHero(engine::Action<> onComplete);
  std::shared_ptr<Hero> ConvertToHero();  // as it is now, for a battle
  const std::shared_ptr<Hero>& GetResultHero() const { return _resultHero; }
  float GetResultHeroScorePercentage() const { return _resultHeroScorePercent; }  // to the next tier

  // --- Storing. A change of state also stores the random numbers, from which the round is drawn again. ---
  void SaveGrowthProgress(bool isChangeState);
  std::string SerializeGrowthProgress() const;
  bool DeserializeGrowthProgress(std::string_view bytes);

  // --- The round's offers: four slots, the filled ones first ---
  void SetupStateControl();
  void SetupGrowthEvents();
  void SetGrowthEvent(int32_t index, std::shared_ptr<GrowthEventInfo> info, const Tutors& tutorList = {},
                      const NPCs& npcList = {});
  Slot GetGrowthEvent(int32_t index) const;  // null beyond the four
  const std::vector<Slot>& GetGrowthEventList() const { return _growthEvents; }
  int32_t GetGrowthEventCount() const;
  Slot GetGrowthEventWithEventId(int32_t eventId) const;
  int32_t GetRecommendedEvent() const;  // an offer, or `FreeCommandIndex`

  // --- The player's choices. One that comes while none is open does nothing. ---
  bool DoEvent(int32_t growthEventIndex);  // false where the hero gets hurt instead
  Command GetFreeCommand();
  bool DoFreeCommand();
  bool CanCure();
  bool CanDate();
  bool DoCure();
  bool DoSleep();
  bool DoThinkDate();
  bool DoHurt();
  void DoBattleCompleted(bool success);
  std::vector<std::shared_ptr<GrowthChapterInfo>> GetCurrentAvailableChapters();
  void SelectChapter(int32_t chapterId);
  std::shared_ptr<LearningData> GetLearningData();

  const std::shared_ptr<GrowthStateControl>& stateControl() const { return _stateControl; }
  const std::shared_ptr<GrowthEventSystem>& eventSystem() const { return _eventSystem; }
  const Slot& dramaGrowthEvent() const { return _dramaGrowthEvent; }  // for events that aren't offered

  int32_t headerBarAnimation = 0;  // changes of the energy that the header has yet to show
  bool hadClickSkillView = false;  // in this round

 private:
  UserGrowthProgress& _Run();  // throws without one
  void _Begin(std::shared_ptr<UserGrowthProgress> run);
  void _Enter();
  void _EnterChapter(UserGrowthProgress& run, int32_t chapterId);
  bool _IsChoiceOpen() const { return _stateControl && _growthProgress->currentEventId == 0; }
  bool _Choose(bool (GrowthStateControl::*command)());
  void _OnCompleted(const Server::Json::GrowthCompleteJson& reply, const engine::Action<>& onComplete);
  void _DeleteRun();

  std::shared_ptr<UserGrowthProgress> _growthProgress;
  std::shared_ptr<GrowthStateControl> _stateControl;
  std::shared_ptr<GrowthEventSystem> _eventSystem;
  std::vector<Slot> _growthEvents;
  Slot _dramaGrowthEvent;
  std::shared_ptr<Hero> _resultHero;
  float _resultHeroScorePercent = 45;
};

}  // namespace Growth
