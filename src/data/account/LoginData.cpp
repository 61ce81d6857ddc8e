/*
 * Spreads one login reply over the game's controllers, one named Attempt per part. Parts marked
 * with `all` are set up at a full login and left alone by a refresh. The profile comes late, and
 * its outcome is the result of the whole function.
 */
#include "data/account/LoginData.h"

#include "app/GameControl.h"
#include "app/NotificationController.h"
#include "app/SystemControl.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardInfoController.h"
#include "data/events/GameEvent.h"
#include "data/game/GameSetting.h"
#include "data/game/MasterData.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"
#include "data/rewards/LuckyDraw.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/Ranking.h"
#include "data/stages/StageController.h"
#include "growth/GrowthInfoController.h"
#include "guild/GuildController.h"
#include "guild/chat/GuildChatController.h"
#include "guild/friends/FacebookRequestController.h"
#include "server/logic/UserGameEventLogic.h"
#include "server/logic/UserMissionLogic.h"
#include "server/logic/UserSettingLogic.h"
#include "tutorial/TutorialController.h"

bool ApplyLoginData(const Server::Json::LoginJson& reply, bool all) {
  const auto& data = reply.data;
  // Without a user record the time zone and the daily update are read from the default-made
  // `none`, so those steps need no check of their own. `user` is a reference, so `none` has to
  // live as long as it does.
  const Server::Json::UserJson none, &user = reply.user ? *reply.user : none;
  Attempt("time zone", [&] { Common::ServerTime::UpdateUserTimeZone(MParser::ToInt(user.timezone)); });
  if (all)
    Attempt("features", [&] {
      // A missing list is passed on as an empty one.
      SystemControl::GetInstance()->SetupDefineSymbolTable(data.abTests.value_or(std::vector<std::string>()));
    });
  Attempt("daily login",
          [&] { GameControl::GetInstance()->SetDailyUpdateTimer(MParser::ToInt(user.dailyUpdateExpire)); });
  Attempt("settings", [&] { UserSettingLogic::GetInstance()->UpdateBasic(reply.userData); });
  if (all) {
    Attempt("game settings",
            [&] { Game::GameSetting::SetupGameSetting(data.tutorBaseExpSettings, reply.settings); });
    Attempt("stages", [&] { StageController::GetInstance()->SetupWithJson(reply); });
  }
  Attempt("tutors", [&] { CardInfoController::GetInstance()->UpdateTutorSettings(reply); });
  if (all) Attempt("skills", [&] { SkillInfoController::GetInstance()->UpdateSettings(reply); });
  auto* growth = Growth::GrowthInfoController::GetInstance();
  if (all) {
    Attempt("growth stories",
            [&] { growth->UpdateStoryAndChapter(data.growthStories, data.growthChapters); });
    Attempt("growth bonuses", [&] { growth->UpdateEventBonus(data.growthEventBonus); });
  }
  // Applied in a refresh too, but just when the reply brings the list; without it the earlier
  // worlds stay.
  if (data.worlds) Attempt("worlds", [&] { growth->UpdateWorld(data.worlds); });
  Attempt("gifts", [&] { FacebookRequestController::GetInstance()->UpdateObjects(reply); });
  if (all) {
    Attempt("notifications", [&] { NotificationController::GetInstance()->UpdateServerNotification(reply); });
    ZoneRankingController* rankings = ZoneRankingController::GetInstance();
    // Outside the Attempt, so the old rankings are dropped even if the rewards then can't be read.
    rankings->ForgetUserRankingInfos();
    Attempt("ranking rewards", [&] { rankings->SetupRankingReward(data.pvpRankingRewards); });
    Attempt("gacha events", [&] { LuckyDraw::LuckyDrawLogic::GetInstance()->UpdateEventWithJson(reply); });
    Attempt("login bonuses", [&] { GameEventController::GetInstance()->SetupLoginRewards(reply); });
  }
  // The `&&` stops at a missing user record, so UpdateLocalProfile isn't called and the earlier
  // profile remains.
  bool hasProfile = reply.user && Attempt("profile", [&] {
                      UserProfileController::GetInstance()->UpdateLocalProfile(reply, all);
                    });
  // Both of these wait for a new profile and are left out when it couldn't be read.
  if (hasProfile) {
    TutorialController::GetInstance()->CheckOwner();
    UserMissionLogic::GetInstance()->OnProgressTold();
  }
  // Guilds and members share one Attempt: if the guilds throw, the members aren't updated either.
  Attempt("guilds", [&] {
    Guild::GuildController::GetInstance()->UpdateLocalGuilds(reply.guilds, false);
    Guild::GuildController::GetInstance()->UpdateLocalGuildMembers(reply.guildMembers);
  });
  Attempt("guild chat", [] { GuildChatController::GetInstance()->OnLogin(); });
  // A refresh ends here; what follows belongs to a full login.
  if (!all) return hasProfile;
  Attempt("first login", [&] { UserGameEventLogic::GetInstance()->UpdateFirstLoginStatus(reply); });
  // Skipped when there is no MasterData instance.
  if (auto masters = MasterData::Instance()) Attempt("master data", [&] { masters->SetData(reply); });
  return hasProfile;
}
