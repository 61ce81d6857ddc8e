/*
 * Describes server operations as constants that are called like functions: an `Endpoint` holds the
 * path and a text with field names, while its template arguments give the reply type first and
 * then the types the caller passes. Names and arguments are matched by position, so types and text
 * have to change together. An operation that must first draw its data from the local account, a
 * card, a machine or a raising run is a plain function instead, with the same two callbacks. A
 * battle goes from an Enter operation to a Complete or Fail one, and both of these send
 * `floorHash`.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "data/account/UserAccount.h"
#include "data/game/GameEnums.h"
#include "server/Endpoint.h"
#include "server/ReplyNames.h"

// Declared by name only, since the functions below take these classes behind a pointer, a `Ref` or
// a reference. Code that looks into such an object has to include its definition itself.
class Card;
class ItemInventoryViewUnit;
namespace Growth {
class UserGrowthProgress;
}
namespace Guild {
// With the underlying type given, these enums are complete types here and can be passed by value
// to the guild endpoints without their header. The type must stay the same as in the full
// definition, or a file that sees both doesn't compile.
enum class JoinType : int32_t;
enum class EmblemType : int32_t;
enum class MemberLevel : int32_t;
}  // namespace Guild
namespace LuckyDraw {
class LuckyDrawMachine;
}

// One operation for each endpoint of the game server: `API::DungeonPass(floorId, zoneId, onSuccess)`. It
// sends its request and returns it; none if its arguments are refused, which only the log tells.
//
// `onSuccess` gets the reply when the server accepted (`respond` 1) or refused (0, the reason in
// `errorDetail.subcode`). Everything else ends in a dialog of the server layer, whose retry button leads back
// to `onSuccess`. It and `onFailed` may be missing.
namespace API {

using namespace Server::Json;

// ---- Shared by all

// The request whose reply was handled last, for a dialog that offers a retry.
Request GetCurrentRequest();

Message GetErrorMessageWithErrorCode(int32_t errorCode);
Message GetErrorMessageInvalidData();
Message GetErrorMessageNetworkError(int32_t subCode = -1001);

// Reports of the log service.
Request ServerReport(const std::string& uid, const std::string& log, const std::string& systemInfo,
                     const std::string& type, OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});
// This and the three functions below share one signature, so a mix-up compiles: the kind of report
// lies only in the function called. Just `ServerReport` takes a `type` as text. The three texts
// can be swapped unnoticed too; their order is uid, log, system info.
Request ReportLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                  OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});
Request APIErrorLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                    OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});
Request TextureLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                   OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});
Request ResourcesLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                     OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});
// Not for a report that failed itself.
bool ShouldSendAPIError(std::string_view url);

// ---- Configuration and account. These take what they send from the local account.

Request DataConfig(OnSuccess<ConfigJson> onSuccess = {}, OnFailed onFailed = {}, Request request = {});
// The binding calls have no parameter for a key or a device, so the local account has to hold the
// right values before the call. Setting them afterwards is too late for the request already made.
Request UserBindKey(OnSuccess<BindJson> onSuccess = {}, OnFailed onFailed = {});
Request UserBindFacebook(OnSuccess<BindJson> onSuccess = {}, OnFailed onFailed = {});
Request UserBindDevice(OnSuccess<BindJson> onSuccess = {}, OnFailed onFailed = {});
// `RegisterType` is nested in `UserAccount` and can't be declared without that class, which is why
// this header includes UserAccount.h instead of naming the class as it does with `Card`.
Request UserRegister(UserAccount::RegisterType registerType, OnSuccess<RegisterJson> onSuccess = {},
                     OnFailed onFailed = {});
// Read it as: the reply is a `LoginJson`, the caller passes one bool, and that bool is the field
// `refresh`. The call is thus `API::UserLogin(true, onSuccess)`. The marks behind a name, `?` and
// `!`, belong to the notation and not to the field name.
inline constexpr Endpoint<LoginJson, bool> UserLogin{"user/login", "refresh?", AccountLast};
// Unlike the binding calls, this one gets both passwords from the caller. Both are strings, so the
// compiler doesn't notice when old and new change places.
Request UserRebindKey(const std::string& oldPassword, const std::string& newPassword,
                      OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});
Request UserRebindFacebook(OnSuccess<BaseJson> onSuccess = {}, OnFailed onFailed = {});

// ---- Profile and teams

inline constexpr Endpoint<GenericJson, std::vector<std::shared_ptr<UserTeam>>> UserSaveHeroTeam{
    "user/save_hero_team", "teamList"};
// Hero teams and tutor teams go out under the same field name, `teamList`. Only the path tells the
// server which kind it gets, and only the element type of the vector keeps a caller from sending
// one to the path of the other.
inline constexpr Endpoint<GenericJson, std::vector<std::shared_ptr<UserTutorTeam>>> UserSaveTutorTeam{
    "user/save_tutor_team", "teamList"};
inline constexpr Endpoint<GenericJson, std::string> UserChangeName{"user/change_name", "name"};
inline constexpr Endpoint<GenericJson, std::string> UserChangeSelfIntroduction{"user/profile",
                                                                               "selfIntroduction"};
// Sends the same field as `UserChangeSelfIntroduction` and has the same reply type, but uses
// another path and another account order. Go by the path, not by the name, when choosing between
// the two.
inline constexpr Endpoint<GenericJson, std::string> UserPlofileMessage{"user/change_self_introduction",
                                                                       "selfIntroduction", AccountLast};
inline constexpr Endpoint<GenericJson, std::string> UserChangeTeamName{"user/save_team_name", "teamName"};
Request UserSavePreference(OnSuccess<GenericJson> onSuccess = {}, OnFailed onFailed = {});
inline constexpr Endpoint<GetPortfolioJson> UserPortfolio{"user/portfolio"};
// Shares its path with `UserPortfolio`; the field `targetUid` makes the difference. A change to
// the reply of that path therefore touches both, and both hand their handler a `GetPortfolioJson`.
inline constexpr Endpoint<GetPortfolioJson, uint32_t> UserGetProfile{"user/portfolio", "targetUid"};
// Without a card it clears the favourite.
Request UserFavoriteChara(const std::shared_ptr<Card>& src_card, OnSuccess<GetPortfolioJson> onSuccess = {},
                          OnFailed onFailed = {});
Request UserHelperChara(const std::shared_ptr<Card>& src_card, OnSuccess<GetPortfolioJson> onSuccess = {},
                        OnFailed onFailed = {});

// ---- Tutor and hero cards

inline constexpr Endpoint<CardJson, uint32_t, int32_t> TutorMaxLevelUp{
    "v2/tutor/max_level_up", "tutorId! maxLevelUpId", AccountFirst, "Invalid tutorId."};
// The `!` marks an argument that is checked before sending, and the last text is what is reported
// when the check refuses it. Here `tutorId` is marked and `levelUpId` isn't, so the text speaks of
// the tutor alone. Whoever adds or removes a `!` should adapt the text with it.
inline constexpr Endpoint<CardJson, uint32_t, int32_t> TutorLevelUp{"v2/tutor/level_up", "tutorId! levelUpId",
                                                                    AccountFirst, "Invalid tutorId."};
inline constexpr Endpoint<CardJson, uint32_t> TutorUpgrade{"v2/tutor/upgrade", "tutorId!", AccountFirst,
                                                           "Invalid tutorId."};
// The path has no `v2/` in front, unlike those of the neighbouring tutor operations. The prefix is
// part of each path, so it can't be taken over from the line above or below.
inline constexpr Endpoint<CardJson, uint32_t, int32_t> TutorBuy{"tutor/buy", "tutorId! quantity!",
                                                                AccountFirst, "Invalid tutorId OR quantity."};
inline constexpr Endpoint<CardJson, uint32_t, int32_t> TutorSell{
    "v2/tutor/sell", "tutorId! quantity!", AccountFirst, "Invalid tutorId OR quantity."};
// If the list is refused, the whole sale is off and there is no request. A caller that locks its
// buttons until the reply comes has to look at the returned request first, as no reply will unlock
// them.
inline constexpr Endpoint<CardJson, std::vector<uint32_t>> TutorBatchSell{"v2/tutor/batch_sell", "tutorIds!",
                                                                          AccountFirst, "Invalid tutorIds."};
inline constexpr Endpoint<FavouriteJson, std::vector<uint32_t>> TutorFavourite{"v2/tutor/favourite",
                                                                               "tutorIds", AutoRetry};
// The ids carry no `!` and there is no text for a refusal, in contrast to `HeroSell`, so an
// unusable list isn't reported here by such a text.
inline constexpr Endpoint<FavouriteJson, std::vector<uint32_t>> HeroFavourite{"hero/favourite", "heroIds",
                                                                              AutoRetry};
// A map holds one icon for each hero, so one request can't contain two choices for the same id.
// When a caller collects changes, `heroIcon[id] = icon` keeps the latest choice, while `insert`
// would keep the first.
Request HeroFavouriteIcon(const std::map<uint32_t, Game::FavouriteIcon>& heroIcon,
                          OnSuccess<FavouriteJson> onSuccess = {}, OnFailed onFailed = {});
// There is no separate operation here for a single hero: pass a list with one id, as in
// `API::HeroSell({heroId}, onSuccess)`. For tutors it is split into `TutorSell`, which takes a
// quantity, and `TutorBatchSell`.
inline constexpr Endpoint<CardJson, std::vector<uint32_t>> HeroSell{"hero/sell", "heroIds!", AccountFirst,
                                                                    "Invalid heroIds."};
inline constexpr Endpoint<CardNameChangeJson, uint32_t, std::string> HeroNameChange{"hero/change_name",
                                                                                    "heroId heroName"};

// ---- Shop and gacha

inline constexpr Endpoint<GenericJson> ShopPurchaseStamina{"shop/purchase_stamina"};
inline constexpr Endpoint<GenericJson> ShopPurchaseTicket{"shop/purchase_ticket"};
// The amount is the caller's to choose here, whereas the purchases of stamina and tickets have no
// argument and leave it to the server.
inline constexpr Endpoint<GenericJson, int32_t> ShopPurchaseInventory{"shop/purchase_inventory", "qty"};
inline constexpr Endpoint<ItemListJson> ShopListItem{"shop/list_item"};
// Id and quantity are both `int32_t`, so swapping them compiles: `ShopBuyItem(12, 3)` sends
// `shopItemId` 12 and `quantity` 3. The reply has the type of a mailbox claim, so a handler
// written for `MailBoxClaim` fits here and for `TutorBuyItem` as well.
inline constexpr Endpoint<MailBoxClaimJson, int32_t, int32_t> ShopBuyItem{"shop/buy_item",
                                                                          "shopItemId quantity"};
inline constexpr Endpoint<ItemListJson> TutorListExchange{"v2/tutor/list_exchange"};
inline constexpr Endpoint<MailBoxClaimJson, int32_t, int32_t> TutorBuyItem{"v2/tutor/buy_item",
                                                                           "shopItemId quantity"};
inline constexpr Endpoint<LuckyDrawListJson> ShopListLuckyDraw{"shop/list_luckydraw"};
// Takes the machine itself, whereas `ShopResetDraw` wants only its id. The quantity is a separate
// argument, so it isn't implied by the machine passed.
Request ShopDrawCard(const std::shared_ptr<LuckyDraw::LuckyDrawMachine>& machine, int32_t quantity,
                     OnSuccess<DrawCardJson> onSuccess = {}, OnFailed onFailed = {});
// Answers with the same type as `ShopListLuckyDraw`, so the handler that fills the list of
// machines can also take the reply to a reset, without a second request.
inline constexpr Endpoint<LuckyDrawListJson, int32_t> ShopResetDraw{"shop/reset_draw", "machineId"};

// ---- Mailbox

inline constexpr Endpoint<MailBoxListJson> MailBoxList{"reward/mailbox/list"};
// The field `rewardId` and the `mailId` in the text for the log are the same argument. Search for
// both words when tracing a refused claim.
inline constexpr Endpoint<MailBoxClaimJson, int32_t> MailBoxClaim{"reward/mailbox/claim", "rewardId!",
                                                                  AccountFirst, "Invalid mailId."};
// Coins or diamonds, or with `all_flag` everything.
Request MailBoxClaimAll(Game::ContentType contentType, bool all_flag,
                        OnSuccess<MailBoxClaimJson> onSuccess = {}, OnFailed onFailed = {});

// ---- Missions

inline constexpr Endpoint<MissionListJson> MissionList{"mission/list"};
Request MissionClaim(int32_t missionId, bool isMissionProress, OnSuccess<MissionClaimJson> onSuccess = {},
                     OnFailed onFailed = {});
// The two overloads differ in their second argument, bool or `uint32_t`, and in the reply. A plain
// int converts equally well to both, so `MissionClaim(5, 7)` is ambiguous and doesn't compile;
// `MissionClaim(5, 7u)` picks this one. A hero id kept as `int32_t` needs a cast for the same
// reason.
Request MissionClaim(int32_t missionId, uint32_t heroId, OnSuccess<OfferHeroMissionClaimJson> onSuccess = {},
                     OnFailed onFailed = {});
// Two arguments stand against one field name: the first goes out as `groupId`, while the bool has
// no name and so isn't sent. It can't be used to tell the server anything unless a second name
// joins the text.
inline constexpr Endpoint<MissionClaimAllJson, int32_t, bool> MissionClaimAll{"mission/claim_all", "groupId"};

// ---- Growth: raising runs and reinforcement. A last argument `test_mode` asks for the result without
// applying it.

Request GrowthEnter(int32_t storyId, const std::string& heroName, const UserTutorTeam& tutorTeam,
                    const std::vector<int32_t>& items, OnSuccess<GrowthEnterJson> onSuccess = {},
                    OnFailed onFailed = {});
Request GrowthComplete(const Growth::UserGrowthProgress& growthProgress,
                       OnSuccess<GrowthCompleteJson> onSuccess = {}, OnFailed onFailed = {});
inline constexpr Endpoint<GrowthBattleEnterJson, int32_t> GrowthGetChallenge{"growth/get_challenge",
                                                                             "challengeId"};
inline constexpr Endpoint<GrowthCardJson, uint32_t, int32_t> GrowthHero{"growth/hero", "heroId exp"};
Request GrowthTutor(uint32_t hero_id, const std::vector<engine::Ref<ItemInventoryViewUnit>>& item_list,
                    bool test_mode, OnSuccess<GrowthCardJson> onSuccess = {}, OnFailed onFailed = {});
using ItemCounts = std::vector<std::pair<int32_t, int32_t>>;  // ids with their counts, in the order of choice
// Pairs in a vector keep their order and allow an id to appear twice, which a map would not. The
// other overload takes a vector too, so an empty `{}` as second argument fits both and doesn't
// compile; name the type, as in `ItemCounts{}`.
Request GrowthTutor(uint32_t hero_id, const ItemCounts& useItemList, bool test_mode,
                    OnSuccess<GrowthCardJson> onSuccess = {}, OnFailed onFailed = {});
// `GrowthTutorSkill(7, {8, 9}, true)` only asks what would come of it, and the same call with
// false carries it out. Both replies are `GrowthCardJson`, so the type doesn't tell a preview from
// the real thing: use different handlers, or let the handler capture the flag before it changes
// local cards.
inline constexpr Endpoint<GrowthCardJson, uint32_t, std::vector<uint32_t>, bool> GrowthTutorSkill{
    "growth/tutor_skill", "targetTutorId tutorIds test?"};
inline constexpr Endpoint<GrowthCardJson, uint32_t, bool> GrowthTutorLimitBreak{"growth/tutor_limit_break",
                                                                                "tutorId test?"};

// ---- Items

inline constexpr Endpoint<GenericJson, int32_t, int32_t> ItemConsume{"user/item_consume", "itemId amount"};

// ---- Stage lists, rankings and dungeon runs

inline constexpr Endpoint<PvpShuffleJson, int32_t, int32_t> PvpShuffle{"pvp/shuffle", "zoneId difficulty"};
inline constexpr Endpoint<PvpListRankJson, int32_t> PvpListRank{"pvp/list_rank", "zoneId"};
inline constexpr Endpoint<PvpListRewardJson, int32_t> PvpListReward{"pvp/list_reward", "zoneId"};
inline constexpr Endpoint<GenericJson> PvpCheckRanking{"pvp/check_ranking"};
inline constexpr Endpoint<HellListRankJson, int32_t> HellListRank{"pvp/hell_rank", "zoneId"};
inline constexpr Endpoint<DungeonStartJson, int32_t, Game::Difficulty> DungeonStart{"dungeon/start",
                                                                                    "zoneId difficulty"};
inline constexpr Endpoint<DungeonEndJson, int32_t, bool> DungeonEnd{"dungeon/end", "zoneId isGiveUp"};
// The floor comes first and the zone second, while `DungeonStart` and `DungeonEnd` begin with the
// zone. All are `int32_t`, so the compiler doesn't catch a wrong order. The reply has the type of
// `DungeonStart`, which lets both share a handler.
inline constexpr Endpoint<DungeonStartJson, int32_t, int32_t> DungeonPass{"dungeon/pass", "floorId zoneId"};
// Of a floor and its digest, which the server doesn't need.
inline constexpr Endpoint<MainLineHelperJson, int32_t, std::string> MainLineHelper{"mainline/helper_list"};

// ---- Entering a battle

inline constexpr Endpoint<BattleEnterJson, int32_t, int32_t, int32_t, UserTeam, uint32_t> PvpEnter{
    "pvp/enter", "2:floorId 3:zoneId 4:team 5:helperUid 1:heroId?"};
// Begins with the floor, whereas `PvpEnter` has the hero id in front of it and sends that last.
// `PvpEnter(7, 11, 3, team, 99)` and `DungeonEnter(11, 3, team)` both mean floor 11 in zone 3, so
// changing just the name of a call would shift the numbers.
inline constexpr Endpoint<BattleEnterJson, int32_t, int32_t, UserTeam> DungeonEnter{"dungeon/enter",
                                                                                    "floorId zoneId team"};
inline constexpr Endpoint<BattleEnterJson, int32_t, int32_t, UserTeam, uint32_t> MainLineEnter{
    "mainline/enter", "floorId zoneId team helperUid"};
// Names no floor or zone, so the caller has just the team to give. `TutorialComplete` matches
// this: it sends `floorHash` but neither of the two ids.
inline constexpr Endpoint<BattleEnterJson, UserTeam> TutorialEnter{"pvp/tutorial_enter", "team"};
inline constexpr Endpoint<BattleEnterJson, int32_t, int32_t, std::string, UserTeam> PvpMultiplayEnter{
    "pvp/multiplay_enter", "floorId zoneId playerInfo team"};
inline constexpr Endpoint<BattleEnterJson, int32_t, int32_t, std::string, UserTeam> DungeonMultiplayEnter{
    "dungeon/multiplay_enter", "floorId zoneId playerInfo team"};

// ---- Ending a battle

inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t, std::string>
    PvpComplete{"pvp/complete", "floorId zoneId floorHash endWave battleStat"};
// Has exactly the type of `PvpComplete` and `MainLineComplete`. Code that ends a battle can
// therefore pick one of the three by reference and make one common call, but the compiler can't
// notice if it picks the wrong one. Keep the three argument lists alike when changing one.
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t, std::string>
    DungeonComplete{"dungeon/complete", "floorId zoneId floorHash endWave battleStat"};
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t, std::string>
    MainLineComplete{"mainline/complete", "floorId zoneId floorHash endWave battleStat"};
inline constexpr Endpoint<BattleCompleteJson, std::string, int32_t, std::string> TutorialComplete{
    "pvp/tutorial_complete", "floorHash endWave battleStat"};
// A number before a name says which argument fills the field, counted from 1; a name without a
// number takes the argument at its own place. `PvpHellUpdate(11, 3, hash, stat, 500)` sends
// `zoneId` 3, then `floorId` 11, then the others in order. So callers give the floor first, as
// with `PvpComplete`, though the zone goes out first.
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, std::string, int32_t>
    PvpHellUpdate{"pvp/update_hell", "2:zoneId 1:floorId floorHash battleStat bossRemainingHp"};
// Three strings follow one another here, and `battleStat` is the last of them, not directly behind
// the wave as in `PvpComplete`. Code adapted from a single-player ending compiles with the strings
// in the wrong fields, so check their order.
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t, std::string,
                          std::string, std::string>
    PvpMultiplayComplete{"pvp/multiplay_complete",
                         "floorId zoneId floorHash endWave playerInfo disconnectedPlayer battleStat"};
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t, std::string,
                          std::string, std::string>
    DungeonMultiplayComplete{"dungeon/multiplay_complete",
                             "floorId zoneId floorHash endWave playerInfo disconnectedPlayer battleStat"};
// Ends with the remaining health of the boss as an `int32_t`, which holds at most 2147483647; a
// caller that counts in a wider type must see to it that the value fits. In contrast to
// `PvpHellUpdate`, `endWave` is among the arguments and the floor also goes out before the zone.
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t, std::string,
                          std::string, std::string, int32_t>
    PvpMultiplayHellUpdate{
        "pvp/multiplay_update_hell",
        "floorId zoneId floorHash endWave playerInfo disconnectedPlayer battleStat bossRemainingHp"};
// The server knows the floor, its zone, its digest and the wave already.
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t> PvpMultiplayUpdate{
    "pvp/multiplay_update", "", AutoRetry};
// The field list is empty as in `PvpMultiplayUpdate`. A new argument reaches the server only when
// it gets a name in that text too; adding it to the template alone changes the calls and nothing
// else.
inline constexpr Endpoint<BattleCompleteJson, int32_t, int32_t, std::string, int32_t> DungeonMultiplayUpdate{
    "dungeon/multiplay_update", "", AutoRetry};
inline constexpr Endpoint<PvpFailJson, int32_t, int32_t, std::string> PvpFail{"pvp/fail",
                                                                              "2:zoneId 1:floorId floorHash"};
inline constexpr Endpoint<PvpFailJson, int32_t, int32_t, std::string> DungeonFail{
    "dungeon/fail", "2:zoneId 1:floorId floorHash"};
// Takes no zone, like `PvpMultiplayFail`, while the other Fail operations expect one between floor
// and digest: `MainLineFail(11, hash)`, but `DungeonFail(11, 3, hash)`. The reply type is the same
// for all of them.
inline constexpr Endpoint<PvpFailJson, int32_t, std::string> MainLineFail{"mainline/fail",
                                                                          "floorId floorHash"};
inline constexpr Endpoint<PvpFailJson, int32_t, std::string> PvpMultiplayFail{"pvp/multiplay_fail",
                                                                              "floorId floorHash"};
inline constexpr Endpoint<PvpFailJson, int32_t, int32_t, std::string> DungeonMultiplayFail{
    "dungeon/multiplay_fail", "2:zoneId 1:floorId floorHash"};

// ---- Reviving inside a battle

inline constexpr Endpoint<GenericJson, int32_t, int32_t, std::string, int32_t, int32_t> PvpRetry{
    "pvp/retry", "2:zoneId 1:floorId floorHash retryCount totalRounds"};
inline constexpr Endpoint<GenericJson, int32_t, int32_t, std::string, int32_t, int32_t> DungeonRetry{
    "dungeon/retry", "2:zoneId 1:floorId floorHash retryCount totalRounds"};
// The only one of the four Retry operations without a zone, so the digest is its second argument.
// Retry count and total rounds stand side by side as `int32_t` in all four and can be swapped
// unnoticed.
inline constexpr Endpoint<GenericJson, int32_t, std::string, int32_t, int32_t> PvpMultiplayRetry{
    "pvp/multiplay_retry", "floorId floorHash retryCount totalRounds"};
inline constexpr Endpoint<GenericJson, int32_t, int32_t, std::string, int32_t, int32_t> DungeonMultiplayRetry{
    "dungeon/multiplay_retry", "2:zoneId 1:floorId floorHash retryCount totalRounds"};
// Carries no floor, digest or count, unlike the Retry operations, so nothing in the call says
// which battle is meant.
inline constexpr Endpoint<PvpContinueJson> PvpBattleContinue{"pvp/revival"};

// ---- Tutorial

inline constexpr Endpoint<GenericJson, int32_t> TutorialNextStep{"tutorial/next_step", "heroId?"};
inline constexpr Endpoint<GenericJson> TutorialSkip{"tutorial/skip"};

// ---- Guilds

inline constexpr Endpoint<GuildListJson> GuildList{"guild/list"};
inline constexpr Endpoint<GuildListJson, std::string> GuildSearch{"guild/search", "guildId"};
inline constexpr Endpoint<GuildCreateJson, std::string, std::string, Guild::JoinType, Guild::EmblemType,
                          int32_t, std::string>
    GuildCreate{"guild/create", "name description type emblemType emblemId emblemData"};
inline constexpr Endpoint<GuildApplyJson, std::string> GuildApply{"guild/apply", "guildId"};
inline constexpr Endpoint<GenericJson, std::string> GuildQuit{"guild/quit", "guildId"};
inline constexpr Endpoint<GenericJson> GuildInfo{"guild/info"};
inline constexpr Endpoint<GuildApplicantJson, std::string> GuildListApplicant{"guild/list_applicant",
                                                                              "guildId"};
// Approving and rejecting answer with the type of `GuildListApplicant`, so the handler that shows
// the applicants can take all three replies. Several applicants fit into one request.
inline constexpr Endpoint<GuildApplicantJson, std::string, std::vector<std::string>> GuildApproveApplicant{
    "guild/approve_applicant", "guildId targetIds"};
inline constexpr Endpoint<GuildApplicantJson, std::string, std::vector<std::string>> GuildRejectApplicant{
    "guild/reject_applicant", "guildId targetIds"};
inline constexpr Endpoint<GuildUpdateJson, std::string, std::vector<std::string>> GuildRemoveMember{
    "guild/remove_member", "guildId targetIds"};
// The arguments have the emblem id before its type, the reverse of `GuildCreate`, and the numbers
// restore the order for sending: field 4, `emblemType`, takes argument 5, and field 5, `emblemId`,
// takes argument 4. `emblemData` has no number and takes argument 6, its own place.
inline constexpr Endpoint<GuildUpdateJson, std::string, std::string, Guild::JoinType, int32_t,
                          Guild::EmblemType, std::string>
    GuildChangeSetting{"guild/change_setting", "guildId description type 5:emblemType 4:emblemId emblemData"};
inline constexpr Endpoint<GuildUpdateJson, std::string, std::string, Guild::MemberLevel> GuildAlterMember{
    "guild/alter_member", "guildId targetId rank"};
inline constexpr Endpoint<GuildAirListJson> GuildListAir{"guild/list_air"};
inline constexpr Endpoint<GuildRequestAirJson, int32_t> GuildRequestAir{"guild/request_air", "machineId"};
// Here `targetIds` is one string, not a vector as in `GuildApproveApplicant`. A caller with
// several ids has to put them into one text before the call.
inline constexpr Endpoint<GuildAirListJson, std::string> GuildSendAir{"guild/send_air", "targetIds"};

// ---- Character stories and friends

inline constexpr Endpoint<Server::Json::TutorStoryList, int32_t> TutorStoryList{"tutor/story_list", "tutorId",
                                                                                AccountLast};
// From here on, the plain name `TutorStoryList` means the endpoint above, because a name declared
// in `API` hides one that comes in through `using namespace`. That is why `BindTwitter` spells out
// `Server::Json::TutorStoryList` for its reply.
inline constexpr Endpoint<FriendListJson, int32_t> FriendList{"friend/list"};  // of a tutor; not sent
inline constexpr Endpoint<FriendListJson, std::string> FriendSearch{"friend/search", "targetUid",
                                                                    AccountLast};
// Answers with a `MainLineHelperJson`, while the other friend operations return a
// `FriendListJson`. A handler shared among those doesn't fit this one.
inline constexpr Endpoint<MainLineHelperJson, uint32_t> FriendRequest{"friend/request", "targetUid",
                                                                      AccountLast};
inline constexpr Endpoint<FriendListJson, uint32_t> FriendAccept{"friend/accept", "targetUid", AccountLast};
inline constexpr Endpoint<FriendListJson, uint32_t> FriendReject{"friend/reject", "targetUid", AccountLast};
inline constexpr Endpoint<FriendListJson, uint32_t> FriendRemove{"friend/remove", "targetUid", AccountLast};
inline constexpr Endpoint<FriendListJson, uint32_t> FriendFavorite{"friend/favorite", "targetUid",
                                                                   AccountLast};
inline constexpr Endpoint<FriendListJson, uint32_t> FriendAddBlackList{"friend/add_blacklist", "targetUid",
                                                                       AccountLast};
inline constexpr Endpoint<FriendListJson, uint32_t> FriendRemoveBlackList{"friend/remove_blacklist",
                                                                          "targetUid", AccountLast};

// ---- Social networks: with an access token and its secret

inline constexpr Endpoint<Server::Json::TutorStoryList, std::string, std::string> BindTwitter{
    "user/bind_twitter", "twitterAccessToken twitterAccessTokenSecret platform", AccountLast};
inline constexpr Endpoint<BindJson, std::string, std::string> ReBindTwitter{
    "user/rebind_twitter", "twitterAccessToken twitterAccessTokenSecret", AccountLast};
// Takes token and secret like `ReBindTwitter` but names no fields, so neither of the two is sent.
inline constexpr Endpoint<BindJson, std::string, std::string> UnBindTwitter{"user/unbind_twitter"};
inline constexpr Endpoint<FBFriendListJson, std::string> FbListFriend{"fb/list_friend", "fbuids", AutoRetry};
inline constexpr Endpoint<FBRequestSuccessJson, std::string> FbRequestGift{"fb/request_gift",
                                                                           "appRequestIds"};
// The empty text only holds the place of the field names so that `AutoRetry` can follow as the
// third argument.
inline constexpr Endpoint<FBRequsetListJson> FbListRequest{"fb/list_request", "", AutoRetry};
inline constexpr Endpoint<FBRequestSuccessJson, std::string> FbSendGift{"fb/send_gift", "appRequestIds"};

}  // namespace API
