#pragma once

#include "data/game/GameSetting.h"
#include "data/player/BaseProfile.h"
#include "data/player/UserInventory.h"
#include "data/stages/UserProgress.h"
#include "data/stages/UserRankingInfo.h"
#include "growth/UserTutorTeam.h"
#include "server/TextList.h"

namespace Server::Json {
struct BattlePvpScore;
struct GenericJson;
struct LoginJson;
struct UserJson;
}  // namespace Server::Json

class UserLoginReward;
class UserMail;
class UserMissionProgress;
struct UserLoginData;

// What comes back with time, up to a cap.
struct Recharge {
  static const engine::ClassInfo& Class();
  int32_t Now(int32_t span) const;  // one every `span` seconds
  int32_t CountDown(
      int32_t span) const;  // seconds to the next one; 0 just when it comes, and when it is full

  int32_t cap = 0;
  int32_t stored = 0;  // when the server told last; may be above the cap
  CV::Timestamp fullTime;
};

// A card that the player chose, for the home screen or to be lent.
struct ChosenCard {
  enum CHARA_TYPE : int32_t { NONE = 0, TUTOR = 1, HERO = 2 };
  static const engine::ClassInfo& Class();
  bool Is(const Card* card) const;

  uint32_t uid = 0;
  CHARA_TYPE type = NONE;
};

// The logged-in player: identity, currencies, stamina, teams, cards and items, progress, missions and mails.
class UserProfile : public BaseProfile {
 public:
  using CHARA_TYPE = ChosenCard::CHARA_TYPE;
  using LoginRewards = std::vector<std::shared_ptr<UserLoginReward>>;
  using TutorTeams = std::vector<std::shared_ptr<UserTutorTeam>>;
  using Teams = std::vector<std::shared_ptr<UserTeam>>;
  static const engine::ClassInfo& Class();

  UserProfile();
  // A full login (`all_login_data_flg`) also brings the login bonuses.
  UserProfile(const Server::Json::LoginJson& reply, bool all_login_data_flg);
  UserProfile(const UserProfile&) = delete;

  // Applies a reply's record of the player, and with it the missions. With `use_notifi` the device's
  // notifications follow.
  void UpdateBasicProfile(const Server::Json::GenericJson& reply, bool use_notifi);
  void UpdateBasicProfile(const Server::Json::UserJson& user, bool use_notifi);
  void UpdateTeams(const Server::Json::UserJson& user);
  void UpdateItemInventory(const Server::Json::TextList& records);
  // After a battle, and from a ranking.
  void UpdatePvpScore(const std::optional<Server::Json::BattlePvpScore>& pvpScore, bool isEvent);
  void UpdatePvpScoreWithZoneId(int32_t zoneId, const UserRankingInfo& entry);

  int32_t coins() const { return _coins; }
  int32_t diamonds() const { return _diamonds; }
  int32_t free_diamond() const { return _freeDiamond; }
  int32_t FreeDiamond() const { return _freeDiamond; }
  int32_t PayDiamond() const { return std::max(_diamonds - _freeDiamond, 0); }
  int32_t GetPurchasedDiamond() const { return _purchasedDiamond; }  // on this platform
  int32_t soulRoll() const { return _soulRoll; }
  int32_t fragments() const { return _fragments; }
  int32_t newMessageCount() const { return _newMessageCount; }
  int32_t newRewardCount() const { return _newRewardCount; }
  int32_t newFbRequestCount() const { return _newFbRequestCount; }
  int32_t newClaimableMissionCount() const { return _newClaimableMissionCount; }
  void SetCoins(int32_t coins) { _Set(_coins, coins); }
  void SetDiamonds(int32_t diamonds) { _Set(_diamonds, diamonds); }
  void SetFreeDiamond(int32_t count) { _Set(_freeDiamond, count); }
  void SetSoulRoll(int32_t count) { _Set(_soulRoll, count); }
  void SetFragments(int32_t fragments) { _Set(_fragments, fragments); }
  void SetNewMessageCount(int32_t count) { _Set(_newMessageCount, count); }
  void SetNewRewardCount(int32_t count) { _Set(_newRewardCount, count); }
  void SetNewFbRequestCount(int32_t count) { _Set(_newFbRequestCount, count); }
  void SetNewClaimableMissionCount(int32_t count) { _Set(_newClaimableMissionCount, count); }
  // Those of no element are soul rolls.
  int32_t GetExpRoll(Game::Element element) const;
  void SetExpRoll(Game::Element element, int32_t count);

  // Stamina and tickets come back with time, up to their caps.
  int32_t currentStamina() const { return _stamina.Now(Player::StaminaRechargeSpan()); }
  int32_t currentTicket() const { return _ticket.Now(Player::TicketRechargeSpan()); }
  int32_t maxStamina() const { return _stamina.cap; }
  int32_t maxTicket() const { return _ticket.cap; }
  int32_t rechargeStaminaCountDown() const;  // seconds to the next point
  int32_t rechargeTicketCountDown() const { return _ticket.CountDown(Player::TicketRechargeSpan()); }
  CV::Timestamp fullStaminaTimestamp() const { return _stamina.fullTime; }
  CV::Timestamp fullTicketTimestamp() const { return _ticket.fullTime; }

  const Teams& teams() const { return _teams; }  // at least 7
  const TutorTeams& tutorTeams() const { return _tutorTeams; }
  int32_t teamCount() const { return int32_t(_teams.size()); }
  int32_t tutorTeamCount() const { return int32_t(_tutorTeams.size()); }
  // Null, and -1, where the chosen team is gone.
  std::shared_ptr<UserTeam> currentTeam() const;
  std::shared_ptr<UserTutorTeam> currentTutorTeam() const;
  int32_t currentTeamIndex() const { return _currentTeamIndex < teamCount() ? _currentTeamIndex : -1; }
  int32_t currentTutorTeamIndex() const {
    return _currentTutorTeamIndex < tutorTeamCount() ? _currentTutorTeamIndex : -1;
  }
  void ChangeTeam(int32_t index) { _currentTeamIndex = index; }
  void ChangeTutorTeam(int32_t index) { _currentTutorTeamIndex = index; }

  // The favourite card, or else the first captain; null without one.
  std::shared_ptr<Card> GetMyPageHero() const;
  bool IsFavoriteCard(const Card* card) const { return _favorite.Is(card); }
  bool IsHelperCard(const Card* card) const { return _helper.Is(card); }  // lent to other players
  uint32_t FavoriteCardID() const { return _favorite.uid; }
  CHARA_TYPE FavoriteCardTYPE() const { return _favorite.type; }
  uint32_t HelperCardID() const { return _helper.uid; }
  CHARA_TYPE HelperCardTYPE() const { return _helper.type; }

  // The same for every profile of this run; a full login replaces them.
  static const LoginRewards& dailyLoginRewards();
  static const LoginRewards& eventLoginRewards();
  static const LoginRewards& reverseLoginRewards();
  static int32_t dailyLoginRewardCount() { return int32_t(dailyLoginRewards().size()); }
  static int32_t eventLoginRewardsCount() { return int32_t(eventLoginRewards().size()); }
  static int32_t reverseLoginRewardsCount() { return int32_t(reverseLoginRewards().size()); }
  static const std::shared_ptr<UserLoginData>& loginData();  // null before the first

  using Mails = std::vector<std::shared_ptr<UserMail>>;
  const std::optional<Mails>& mails() const { return _mails; }  // none before the mailbox was read
  int32_t mailCount() const { return _mails ? int32_t(_mails->size()) : 0; }
  void SetUserMail(Mails mails) { _mails = std::move(mails); }

  bool IsFacebookBinded() const { return !fbUid.empty(); }
  bool CanRebindFacebook() const { return fbUid.empty(); }
  bool CanRebindKey() const { return true; }

  void PostDeserialized();
  void TestSetMainLine(bool isAllClear);  // for the debug pages

  UserInventory inventory;
  UserProgress gameProgress;
  std::shared_ptr<UserMissionProgress> missionProgress;

  int32_t maxPvpDifficulty = 0;
  Game::PvpClass pvpClass = Game::PvpClass::LOWEST, pvpPreviousClass = Game::PvpClass::LOWEST;
  Game::RankingStatus pvpClassStatus = Game::RankingStatus::NoChange;
  int32_t pvpRank = 0, pvpCurrentScore = 0;
  int32_t pvpTargetScore = 0,
          pvpDropScore = 0;  // from the first on the class rises, up to the second it falls
  int32_t eventPvpRank = 0, eventPvpScore = 0;
  CV::Timestamp nextCheckRankingTime, lastCheckRankingTime;
  bool isRankUpdated = false;  // since the last check

  std::string keyCode;  // of an account hand-over
  bool hasKeyCodePassword = false;
  std::string fbUid, fbEmail;
  int32_t IsTwitterConnect = 0;
  std::string announcementUrl, ProfileMessage;
  int32_t loginCount = 0;
  bool isTutorialCompleted = false;
  int32_t tutorialStep = 0, growthRemainCount = 0, pvpRemainCount = 0;
  int32_t HeroExp = 0, FriendCapacity = 0, FriendPoint = 0;
  CV::Timestamp freeDrawCooldownTimestamp;
  CV::Timestamp vipExpiredTime;
  CV::EventInterval vipInterval() const { return {{}, vipExpiredTime}; }

 private:
  using Player = Game::GameSetting::Player;
  void _SetPvpScore(const std::string& rank, const std::string& score, const std::string& raise,
                    const std::string& drop);

  int32_t _coins = 0, _diamonds = 0, _freeDiamond = 0, _purchasedDiamond = 0, _soulRoll = 0, _fragments = 0;
  int32_t _newMessageCount = 0, _newRewardCount = 0, _newFbRequestCount = 0, _newClaimableMissionCount = 0;
  Recharge _stamina{.cap = 100}, _ticket{.cap = 5};
  Teams _teams;
  TutorTeams _tutorTeams;
  int32_t _currentTeamIndex = 0, _currentTutorTeamIndex = 0;
  ChosenCard _favorite, _helper;
  std::optional<Mails> _mails;
};
