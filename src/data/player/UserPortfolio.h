/*
 * Keeps players' statistics: plain totals open to any reader, and per-card counts that are reached
 * through getters taking a card. FromJson makes a portfolio from a server record, and Update takes
 * a profile to turn card ids into the cards of its inventory. The controller holds the local
 * player's portfolio apart from those of others, which are asked for by uid.
 */
#pragma once

#include <memory>
#include <vector>

#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct UserPortfolioJson;
}

class Hero;
class Tutor;
class UserProfile;

// A player's statistics.
class UserPortfolio {
 public:
  // One card's tally. What is counted, uses or battles for instance, depends on the list that
  // holds it.
  struct CardUsedCount {
    uint32_t cardId = 0;
    int32_t count = 0;
  };
  using Counts = std::vector<CardUsedCount>;

  static std::shared_ptr<UserPortfolio> FromJson(const Server::Json::UserPortfolioJson& json);
  static std::string PaddedUid(const std::string& uid);  // as players read it: "00004521"
  // Finds the most used cards in the player's inventory: null for those that are gone.
  void Update(const UserProfile& userProfile);

  std::string uid;
  int32_t loginDays = 0, continuousLogin = 0, totalCoin = 0, totalSoulroll = 0, diamondPurchase = 0,
          diamondLuckyDraw = 0, totalGrowthGirlFd = 0, missionComplete = 0, totalPvpCount = 0,
          multiplayCount = 0, totalActiveSkillCount = 0, maxCombo = 0, bubbleCollect = 0, tutorAlbumCount = 0,
          totalTutorCount = 0, totalHeroCount = 0, levelMaxTutor = 0, maxHeroScore = 0, totalTutorSell = 0,
          totalHeroSell = 0, airRequestCount = 0, maxDamage = 0;
  std::string milestoneMissionCompleteText, selfIntroduction;
  std::string maxHeroTeamScore;  // "Tier1"
  bool isFacebookLoggedIn = false;
  std::string facebookSharingProfileName;

  // Entries can be null, so check each one before use. The reference points into this portfolio
  // and must not outlive it.
  const std::vector<std::shared_ptr<Tutor>>& GetMostUsedTutorList() const { return _mostUsedTutor; }
  const std::vector<std::shared_ptr<Hero>>& GetMostUsedHeroList() const { return _mostUsedHero; }
  int32_t GetTutorUsedCount(const Tutor& tutor) const;
  int32_t GetTutorHeroCount(const Tutor& tutor) const;  // heroes raised with it
  int32_t GetTutorGrowthGirldFriendCount(const Tutor& tutor) const;
  int32_t GetHeroUsedCount(const Hero& hero) const;
  int32_t GetHeroActiveSkillCount(const Hero& hero) const;
  int32_t GetHeroPvpCount(const Hero& hero) const;

 private:
  std::vector<std::shared_ptr<Tutor>> _mostUsedTutor;
  std::vector<std::shared_ptr<Hero>> _mostUsedHero;
  // Plain lists without an index: a card's count has to be searched for by its cardId.
  Counts _tutorUsed, _heroCount, _growthGirlFriend, _pvpCount, _activeSkillCount, _heroUsed;
};

// The portfolios that were looked at.
class UserPortfolioController : public Singleton<UserPortfolioController> {
 public:
  void UpdatePortfolio(const Server::Json::UserPortfolioJson& record);
  // A reference to the member itself: copy the pointer to keep this portfolio beyond a later
  // change.
  const std::shared_ptr<UserPortfolio>& localPortfolio() const { return _localPortfolio; }  // null before
  std::shared_ptr<UserPortfolio> GetPortfolio(const std::string& uid) const;  // null without one

 private:
  std::shared_ptr<UserPortfolio> _localPortfolio;
  std::vector<std::shared_ptr<UserPortfolio>> _portfolios;  // of others
};
