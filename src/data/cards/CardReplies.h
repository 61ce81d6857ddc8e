/*
 * Declares what the server answers after cards are reinforced, sold, marked or named, and the
 * story list of a tutor. Each reply derives from a common base and puts its own content in a
 * nested Data or beside it. Optional parts tell a missing section from an empty one, so test them
 * before use.
 */
#pragma once

#include <optional>
#include <string>

#include "data/player/PlayerReplies.h"
#include "data/stages/BattleReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// Cards that were reinforced, sold, marked or named.
namespace Server::Json {

// A card after it was reinforced.
struct GrowtCard {
  static const engine::ClassInfo& Class();
  int32_t id = 0, exp = 0, reqExp = 0;
  // Text, unlike useCoin, so it must be converted before calculating with it.
  std::string reqCoin;
  int32_t level = 0;
  std::string rateType;
  int32_t useCoin = 0, hp = 0, atk = 0, spd = 0, skillLevel = 0, skillExp = 0;
  std::string possibility;
};

// A tutor's skill after it was reinforced.
struct GrowTutorSkill {
  static const engine::ClassInfo& Class();
  int32_t id = 0, skillExp = 0, skillLevel = 0;
  std::string rateType;
  int32_t useCoin = 0;
  std::string possibility, passiveSkillIds;
};

// All fields are text here, even the levels and amounts.
struct TutorLimitBreak {
  static const engine::ClassInfo& Class();
  std::string id, maxLevel, step, maxStep, useCoin, possibility, itemId, itemType, reqAmount;
  // Only the exact word "true" counts; an empty text or "1" means no.
  bool is_possibility() const { return possibility == "true"; }
};

// One reply serves heroes, tutors, skills and limit breaks; parts that aren't filled keep their
// defaults.
struct GrowthCardJson : GenericJson {
  struct Data : BattleEnterJson::Data {
    static const engine::ClassInfo& Class();
    std::string challenge;
    GrowtCard growthTutor, growthHero;
    GrowTutorSkill growthTutorSkill;
    TutorLimitBreak growthTutorLimitBreak;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct CardJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::string tutor;
    TextList heroes, tutors;
  };
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  Data data;
  TextList itemInventory, tutorInventory;
};

struct FavouriteJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<UserDataJson> userData;
};

struct CardNameChangeJson : BaseJson {
  static const engine::ClassInfo& Class();
  std::optional<UserJson> user;
  TextList heroInventory;
};

struct TutorStoryList : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList characterStory;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
