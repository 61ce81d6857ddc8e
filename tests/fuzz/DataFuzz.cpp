/*
 * Turns fuzz bytes into server replies, applies them to the game's data controllers and then calls
 * the getters that read the result. ReadReply builds each reply from lines of text, so the JSON is
 * well formed and the damage lands in the records. State held by the controllers can carry over
 * from one input to the next. Broken rules trap: a profile must survive storing, and a bingo cell
 * must be found at its own place.
 */
#include <nlohmann/json.hpp>

#include "data/account/LoginData.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Hero.h"
#include "data/events/BattlePointEvent.h"
#include "data/events/BingoEvent.h"
#include "data/events/OfferHeroEvent.h"
#include "data/game/MasterData.h"
#include "data/missions/MissionInfo.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "data/stages/Ranking.h"
#include "data/stages/StageController.h"
#include "engine/formats/Json.h"
#include "engine/scene/SceneObject.h"
#include "fuzz/Fuzz.h"
#include "guild/GuildController.h"
#include "server/Replies.h"

namespace {

// Lines "tutors 1001|2|…" are records of the reply's lists, lines "=coin 500" its texts.
template <class Reply>
Reply ReadReply(std::string_view bytes) {
  // Both start as objects, so that input without lines gives {} and not null.
  nlohmann::json lists = nlohmann::json::object(), texts = lists;
  for (const std::string& line : MParser::ToStringArray(bytes, '\n')) {
    // A line without a space is all name. For "coin", find gives npos, which is cut to 4, and the
    // second min keeps substr at 4 too, so the record is empty instead of an exception.
    size_t space = std::min(line.find(' '), line.size());
    std::string name = line.substr(0, space), record = line.substr(std::min(space + 1, line.size()));
    // A repeated text replaces the earlier one, while a repeated list name adds a record:
    // push_back turns the new null entry into an array.
    if (name.starts_with('='))
      texts[name.substr(1)] = record;
    else
      lists[name].push_back(record);
  }
  nlohmann::json reply = lists;
  // These assignments come after the copy, so a list that is itself named data, userData, user or
  // settings is overwritten.
  reply["data"] = reply["userData"] = lists;
  reply["user"] = reply["settings"] = texts;
  Reply read;
  // The bytes need not be UTF-8, and dump throws on such text by default; replace writes U+FFFD
  // instead.
  engine::ReadJson(reply.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace), &read);
  return read;
}

// Asks for what screens show of it all.
void Look(const Server::Json::LoginJson& login) {
  auto masters = MasterData::Instance();
  auto profile = UserProfileController::GetInstance()->localProfile();
  for (const auto& tutor : profile->inventory.GetAllTutors()) tutor->orderFlag();
  for (const auto& hero : profile->inventory.GetAllHeroes()) hero->orderFlag();
  for (const auto& tutor : profile->inventory.GetSortedTutors()) {
    tutor->numCardRequiredToLevelMax();
    tutor->pvpEventBonus();
    masters->FindTutorSellData(*tutor);
  }
  for (const auto& hero : profile->inventory.GetSortedHeroes()) {
    masters->CalcHeroParameta(*hero, masters->CalcUseExpHero(1000, *hero).level);
    hero->pvpBonus();
  }
  for (const auto& team : profile->teams()) team->ToDebugString();
  profile->currentStamina();
  profile->rechargeTicketCountDown();
  for (const auto& zone : StageController::GetInstance()->GetZoneList()) {
    zone->difficultyCount();
    zone->GetRefreshCountDown();
    for (const auto& floor : zone->GetFloors()) floor->GetRecommendedSkills();
  }
  // Other replies bring these.
  for (const auto& mission : ReadRecords<MissionInfo>(login.missions, "missions")) mission->userProgress();
  for (const auto& item : ReadRecords<ShopItem>(login.missions, "items")) item->endTime();
  for (const auto& machine : ReadRecords<LuckyDraw::LuckyDrawMachine>(login.missions, "machines"))
    machine->GetLimitedDrawRemainCount();
}

FUZZ(Login) {
  // A component needs a scene object to live on, and one is made only while there is no instance.
  if (!MasterData::Instance()) engine::SceneObject::Create("Data")->AddComponent<MasterData>();
  auto login = ReadReply<Server::Json::LoginJson>(bytes);
  ApplyLoginData(login, true);
  Look(login);
  auto* profiles = UserProfileController::GetInstance();
  std::string stored = profiles->SerializeLocalProfile();
  // The stored text must load, and must then serialize to exactly the same text.
  if (!profiles->DeserializeLocalProfile(stored) || profiles->SerializeLocalProfile() != stored)
    __builtin_trap();
}

FUZZ(Rankings) {
  Guild::GuildController::GetInstance()->UpdateLocalGuilds({{"g1|1|G|d|1|1|x|Bob|4|20"}}, false);
  auto* rankings = ZoneRankingController::GetInstance();
  // Both setups read the same bytes, as different replies, and file them under zone 1, which the
  // lookups below rely on.
  rankings->SetupRankingInfo(1, ReadReply<Server::Json::PvpListRankJson>(bytes));
  rankings->SetupHellRankingInfo(1, ReadReply<Server::Json::HellListRankJson>(bytes));
  const auto zone = rankings->GetRankingInfoByZoneId(1);
  const auto hell = rankings->GetHellRankingInfoByZoneId(1);
  for (const auto& list : {zone->myRankingList, zone->topHundredList, hell->myGuildRanking,
                           hell->topGuildList, hell->guildMemberRanking[0], hell->guildGuildRanking[0]})
    for (const auto& entry : list) entry->isLocalUser();

  BattlePointEvent event;
  event.UpdateFromJson(1, ReadReply<Server::Json::PvpListRewardJson>(bytes));
  // The status is brought up to date before the goals are checked. A completed goal that asks for
  // more than 0 points must show a progress of at least 1.
  event.eventInfo->UpdateStatus();
  for (const auto& goal : event.eventInfo->pointInfos())
    if (goal->isCompleted() && goal->achievePoint() > 0 && goal->progress() < 1) __builtin_trap();
}

FUZZ(MissionEvents) {
  auto* events = GameEventController::GetInstance();
  events->SetupLargeEvents(ReadReply<Server::Json::MissionListJson>(bytes));
  for (const auto& board : events->GetFirst<BingoEvent>()->missionGroups()) {
    board->UpdateMissionStatuses(nullptr);
    board->isLocked();
    for (const auto& mission : board->missions()) {
      // A cast to a reference throws std::bad_cast on a mission of another kind, and nothing here
      // catches it.
      const auto& cell = dynamic_cast<const BingoMissionInfo&>(*mission);
      // Two missions that claim the same cell would trap, as the lookup can return only one of
      // them.
      if (board->GetMissionInfoByRowCol(cell.row(), cell.col()) != mission) __builtin_trap();
      cell.reward->text();
    }
  }
  // Parsed once and kept, since the conditions need a hero to be tested on and the input brings
  // none.
  static const auto hero = Hero::FromJson("2|4003|リコ|1|0|600|106|106|1|132|307||||||0|0|1|50|1|1");
  for (const auto& group : events->GetFirst<OfferHeroEvent>()->missionGroups())
    for (const auto& mission : group->missions()) {
      const auto& offer = dynamic_cast<const OfferHeroMissionInfo&>(*mission);
      offer.cdDuration();
      offer.cdRemainTime();
      offer.cdRemainPercent();
      for (const auto& condition : offer.conditions) condition->IsTargetValid(hero.get());
      for (const auto& reward : offer.rewards) reward->text();
    }
}

}  // namespace
