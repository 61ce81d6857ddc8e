/*
 * Lists the requests of the game's protocol in one constant table: for each path, where the
 * account's parameters stand, which parameters of its own follow in which order and form, and
 * which function answers. The functions come from the account and shop headers, and the table
 * itself holds no logic. It is private to this file and leaves it only as a read-only span through
 * `Endpoints`. Paths are written without the "/api/" that `Front` strips before it passes a path
 * on, so "/api/user/login" is "user/login" here.
 */
#include "account/Account.h"
#include "account/Profile.h"
#include "shop/Shop.h"

namespace services {
namespace {

using enum services::Account;

// A row without a fourth member has a null `answer`. Parameters are one text with single spaces
// between them; where it is split over several literals, these are joined as they stand, so each
// but the last ends in a space. Without it, "voiceChatEnabled:flag" and "notification:flag" would
// run together into one entry. The order counts and differs between rows that look alike:
// "pvp/fail" begins with zoneId, "pvp/complete" with floorId, and "mainline/fail" has no zoneId.
// Two paths may share a function and still differ in their account, as "user/profile" (First) and
// "user/change_self_introduction" (Last) do.
constexpr Endpoint endpoints[] = {
    {"data/config", None, "version:text versionKey:text", DataConfig},
    {"data/watchdog", None, "uid:text type:text logmessage:text systemInfo:text", Watchdog},

    {"user/bind_key", None, "clientUniqueKey:text keyCode:text password:text", BindKey},
    {"user/bind_fb", None, "clientUniqueKey:text fbuid:text fbAccessToken:text"},
    {"user/bind_device", None, "clientUniqueKey:text", BindDevice},
    {"user/register", None,
     "clientUniqueKey:text name:text monsterId:id loginType:text fbuid?:text fbAccessToken?:text", Register},
    {"user/login", Last, "refresh?:flag", Login},
    {"user/rebind_key", First, "keyCode:text oldPassword?:text newPassword:text", RebindKey},
    {"user/rebind_fb", First, "fbuid?:text fbAccessToken?:text"},
    {"user/bind_twitter", Last, "twitterAccessToken:text twitterAccessTokenSecret:text platform:text",
     BindTwitter},
    {"user/rebind_twitter", LastWithoutSession, "twitterAccessToken:text twitterAccessTokenSecret:text",
     RebindTwitter},
    {"user/unbind_twitter", First, "", UnbindTwitter},

    {"user/save_hero_team", First, "teamList:teams", SaveHeroTeam},
    {"user/save_tutor_team", First, "teamList:teams", SaveTutorTeam},
    {"user/change_name", First, "name:text", ChangeName},
    {"user/profile", First, "selfIntroduction:text", ChangeIntroduction},
    {"user/change_self_introduction", Last, "selfIntroduction:text", ChangeIntroduction},
    {"user/save_team_name", First, "teamName:text", SaveTeamName},
    {"user/save_preference", First,
     "bgmVolume:id seVolume:id voiceChatVolume:id bgmEnabled:flag seEnabled:flag voiceChatEnabled:flag "
     "notification:flag growthDramaFastForward:int",
     SavePreference},
    {"user/portfolio", First, "targetUid?:id", Portfolio},
    {"user/save_favorite_character", First, "characterId:ids", SaveFavourite},
    {"user/save_helper_character", First, "characterId:ids", SaveHelper},

    {"v2/tutor/max_level_up", First, "tutorId:id maxLevelUpId:int"},
    {"v2/tutor/level_up", First, "tutorId:id levelUpId:int"},
    {"v2/tutor/upgrade", First, "tutorId:id"},
    {"tutor/buy", First, "tutorId:id quantity:int"},
    {"v2/tutor/sell", First, "tutorId:id quantity:int"},
    {"v2/tutor/batch_sell", First, "tutorIds:ids"},
    {"v2/tutor/favourite", First, "tutorIds:ids"},
    {"hero/favourite", First, "bookMarkHeroes?:pairs heroIds:ids"},
    {"hero/sell", First, "heroIds:ids"},
    {"hero/change_name", First, "heroId:id heroName:text"},

    {"shop/purchase_stamina", First, "", PurchaseStamina},
    {"shop/purchase_ticket", First, "", PurchaseTicket},
    {"shop/purchase_inventory", First, "qty:int", PurchaseInventory},
    {"shop/list_item", First, "", ListShop},
    {"shop/buy_item", First, "shopItemId:int quantity:int", BuyInShop},
    {"v2/tutor/list_exchange", First, "", ListExchange},
    {"v2/tutor/buy_item", First, "shopItemId:int quantity:int", BuyInExchange},
    {"shop/list_luckydraw", First, "", ListMachines},
    {"shop/gacha", First, "machineId:int quantity:int", DrawFromPool},
    {"shop/draw_card", First, "machineId:int quantity:int", DrawCards},
    {"shop/reset_draw", First, "machineId:int", ResetPool},

    {"reward/mailbox/list", First, ""},
    {"reward/mailbox/claim", First, "rewardId:int"},
    {"reward/mailbox/claim_all", First, "rewardType?:int"},

    {"mission/list", First, ""},
    {"mission/progress/claim", First, "progressId:int"},
    {"mission/general/claim", First, "missionId:int"},
    {"mission/claim_all", First, "groupId:int"},
    {"mission/offer/claim", First, "heroId:id offerMissionId:int"},

    {"growth/enter", First, "storyId:int heroName:text usedItems:ids team:pairs"},
    {"growth/complete", First,
     "storyId:int storyHash:text heroData:text eventData:text dated:text challenge:text heroName:text"},
    {"growth/get_challenge", First, "challengeId:int"},
    {"growth/hero", First, "heroId:id exp:int"},
    {"growth/tutor", First, "tutorId:id itemIds:pairs test?:flag"},
    {"growth/tutor_skill", First, "targetTutorId:id tutorIds:ids test?:flag"},
    {"growth/tutor_limit_break", First, "tutorId:id test?:flag"},

    {"user/item_consume", First, "itemId:int amount:int"},

    {"pvp/shuffle", First, "zoneId:int difficulty:int"},
    {"pvp/list_rank", First, "zoneId:int"},
    {"pvp/list_reward", First, "zoneId:int"},
    {"pvp/check_ranking", First, ""},
    {"pvp/hell_rank", First, "zoneId:int"},
    {"dungeon/start", First, "zoneId:int difficulty:int"},
    {"dungeon/end", First, "zoneId:int isGiveUp:flag"},
    {"dungeon/pass", First, "floorId:int zoneId:int"},
    {"mainline/helper_list", First, ""},

    {"pvp/enter", First, "floorId:int zoneId:int team:ids helperUid:id heroId?:int"},
    {"dungeon/enter", First, "floorId:int zoneId:int team:ids"},
    {"mainline/enter", First, "floorId:int zoneId:int team:ids helperUid:id"},
    {"pvp/tutorial_enter", First, "team:ids"},
    {"pvp/multiplay_enter", First, "floorId:int zoneId:int playerInfo:text team:ids"},
    {"dungeon/multiplay_enter", First, "floorId:int zoneId:int playerInfo:text team:ids"},

    {"pvp/complete", First, "floorId:int zoneId:int floorHash:text endWave:int battleStat:text"},
    {"dungeon/complete", First, "floorId:int zoneId:int floorHash:text endWave:int battleStat:text"},
    {"mainline/complete", First, "floorId:int zoneId:int floorHash:text endWave:int battleStat:text"},
    {"pvp/tutorial_complete", First, "floorHash:text endWave:int battleStat:text"},
    {"pvp/update_hell", First, "zoneId:int floorId:int floorHash:text battleStat:text bossRemainingHp:int"},
    {"pvp/multiplay_complete", First,
     "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
     "battleStat:text"},
    {"dungeon/multiplay_complete", First,
     "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
     "battleStat:text"},
    {"pvp/multiplay_update_hell", First,
     "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
     "battleStat:text bossRemainingHp:int"},
    {"pvp/multiplay_update", First, ""},
    {"dungeon/multiplay_update", First, ""},
    {"pvp/fail", First, "zoneId:int floorId:int floorHash:text"},
    {"dungeon/fail", First, "zoneId:int floorId:int floorHash:text"},
    {"mainline/fail", First, "floorId:int floorHash:text"},
    {"pvp/multiplay_fail", First, "floorId:int floorHash:text"},
    {"dungeon/multiplay_fail", First, "zoneId:int floorId:int floorHash:text"},

    {"pvp/retry", First, "zoneId:int floorId:int floorHash:text retryCount:int totalRounds:int"},
    {"dungeon/retry", First, "zoneId:int floorId:int floorHash:text retryCount:int totalRounds:int"},
    {"pvp/multiplay_retry", First, "floorId:int floorHash:text retryCount:int totalRounds:int"},
    {"dungeon/multiplay_retry", First,
     "zoneId:int floorId:int floorHash:text retryCount:int totalRounds:int"},
    {"pvp/revival", First, ""},

    {"tutorial/next_step", First, "heroId?:int"},
    {"tutorial/skip", First, ""},

    {"guild/list", First, ""},
    {"guild/search", First, "guildId:text"},
    {"guild/create", First,
     "name:text description:text type:int emblemType:int emblemId:int emblemData:text"},
    {"guild/apply", First, "guildId:text"},
    {"guild/quit", First, "guildId:text"},
    {"guild/info", First, ""},
    {"guild/list_applicant", First, "guildId:text"},
    {"guild/approve_applicant", First, "guildId:text targetIds:ids"},
    {"guild/reject_applicant", First, "guildId:text targetIds:ids"},
    {"guild/remove_member", First, "guildId:text targetIds:ids"},
    {"guild/change_setting", First,
     "guildId:text description:text type:int emblemType:int emblemId:int emblemData:text"},
    {"guild/alter_member", First, "guildId:text targetId:id rank:int"},
    {"guild/list_air", First, ""},
    {"guild/request_air", First, "machineId:int"},
    {"guild/send_air", First, "targetIds:text"},

    {"tutor/story_list", Last, "tutorId:int"},
    {"friend/list", First, ""},
    {"friend/search", Last, "targetUid:text"},
    {"friend/request", Last, "targetUid:id"},
    {"friend/accept", Last, "targetUid:id"},
    {"friend/reject", Last, "targetUid:id"},
    {"friend/remove", Last, "targetUid:id"},
    {"friend/favorite", Last, "targetUid:id"},
    {"friend/add_blacklist", Last, "targetUid:id"},
    {"friend/remove_blacklist", Last, "targetUid:id"},

    {"fb/list_friend", First, "fbuids:text"},
    {"fb/request_gift", First, "appRequestIds:text"},
    {"fb/list_request", First, ""},
    {"fb/send_gift", First, "appRequestIds:text"},
};

}  // namespace

// The span refers to the table itself, which lives as long as the program, so callers may keep it
// and pointers to its rows. Its length follows from the array, and a new row needs no change here.
std::span<const Endpoint> Endpoints() {
  return endpoints;
}

}  // namespace services
