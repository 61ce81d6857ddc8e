/*
 * Turns typed calls into requests to the game server. An endpoint is a constant with a path, a
 * list of parameter names and marks; `EndpointInfo::Send` pairs the names with the arguments, adds
 * the account's common parameters and hands the table to `GameServer`. Replies go through
 * `ValidateOnSuccess`, and the error functions build the `Message` that a failure handler gets.
 * Many functions just choose the endpoint and put the values in the order of its names. Some send
 * fields of the local account or profile, so they depend on what those hold at the call.
 */
#include "server/API.h"

#include <algorithm>
#include <cmath>

#include "app/SystemInformation.h"
#include "data/account/UserAccountManager.h"
#include "data/game/Content.h"
#include "data/player/UserPrefs.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/LuckyDraw.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "growth/run/UserGrowthProgress.h"
#include "screens/inventory/items/ItemInventoryView.h"
#include "server/AskServer.h"

namespace API {

namespace {

// Without a local account the fields come from a static empty one, so callers needn't check for
// null. The reference points into the shared account and is meant for use within the call, not for
// keeping.
const UserAccount& LocalAccount() {
  static const UserAccount none;
  const std::shared_ptr<UserAccount>& account = UserAccountManager::GetInstance()->localAccount();
  return account ? *account : none;
}

// One name of an endpoint's parameters and its argument.
struct Parameter {
  std::string name, value;
  // An empty optional parameter is left out of the request; an empty required one stops the whole
  // request.
  bool isOptional = false, isRequired = false;
  // A zero counts as empty too, so an optional 0 isn't sent and a required 0 stops the request.
  bool IsEmpty() const { return value.empty() || value == "0"; }
};

// By default a name takes the argument at its own position, counted by the parameters read so far;
// a leading number picks another. `2:heroId 1:offerMissionId` with the arguments 7 and 42 gives
// `heroId` 42 and `offerMissionId` 7. A `?` or `!` at the end is a mark and is cut off the name. A
// name without an argument keeps an empty value.
std::vector<Parameter> ReadParameters(std::string_view names, const std::vector<std::string>& arguments) {
  std::vector<Parameter> parameters;
  while (!names.empty()) {
    std::string_view name = TakeName(names);
    const size_t place = TakeArgumentNumber(name, parameters.size());
    Parameter parameter;
    parameter.isOptional = name.ends_with('?');
    parameter.isRequired = name.ends_with('!');
    if (parameter.isOptional || parameter.isRequired) name.remove_suffix(1);
    parameter.name = name;
    if (place < arguments.size()) parameter.value = arguments[place];
    parameters.push_back(std::move(parameter));
  }
  return parameters;
}

// The first team is recognized by its address in the vector, so the loop must go by reference. Two
// teams give their JSON texts with one bar between them, an empty list gives an empty text. The
// pointers must not be null.
template <class Team>
std::string JoinTeams(const std::vector<std::shared_ptr<Team>>& teams) {
  std::string text;
  for (const auto& team : teams) text += (&team == teams.data() ? "" : "|") + team->ToJson();
  return text;
}

// The suffix tells the kind: the id 1207 gives `1207,2` for a hero and `1207,1` for another card.
std::string CharacterId(const Card& card) {
  return std::to_string(card.id()) + (card.IsHero() ? ",2" : ",1");
}

// The text of a key, unless it has none.
std::string TextOf(const std::string& key) {
  // A key without an entry, an entry equal to its key and an empty entry all end as the text of
  // `ERROR_2`, so an unknown code still gets a general message.
  std::string text = engine::Localization::Has(key) ? Common::Locale::Get(key) : key;
  return text.empty() || text == key ? Common::Locale::Get("ERROR_2") : text;
}

}  // namespace

std::string ToParameter(const UserTeam& team) {
  return team.ToJson();
}
std::string ToParameter(const std::vector<std::shared_ptr<UserTeam>>& teams) {
  return JoinTeams(teams);
}
std::string ToParameter(const std::vector<std::shared_ptr<UserTutorTeam>>& teams) {
  return JoinTeams(teams);
}

// A refused call sends no API request: `refusal` is logged, `OnSend(nullptr)` is called on a new
// question and the caller gets an empty request. Neither `handler` nor `onFailed` runs then, so a
// caller that waits for one of them has to look at the result.
Request EndpointInfo::Send(const std::vector<std::string>& arguments, ReplyHandler handler,
                           engine::Action<> onFailed, Request request) const {
  const std::vector<Parameter> own = ReadParameters(parameters, arguments);
  if (std::ranges::any_of(own, [](const Parameter& one) { return one.isRequired && one.IsEmpty(); })) {
    Watchdog::LogError(refusal, Watchdog::Tag::API);
    ServerQuestion::OfNewRequest()->OnSend(nullptr);
    return {};
  }
  GameServer* server = GameServer::GetInstance();
  GameServer::Parameters table;
  // The common parameters go before the endpoint's own, or after them with `AccountLast`.
  // `NoAccount` alone leaves them out; with both marks they still come last.
  if (!(marks & (NoAccount | AccountLast))) server->AddCommonParams(&table);
  // A parameter without the optional mark is sent even when it is empty or 0.
  for (const Parameter& one : own)
    if (!one.isOptional || !one.IsEmpty()) table.Item(one.name, one.value);
  if (marks & AccountLast) server->AddCommonParams(&table);
  return server
      ->APIRequest(path, std::move(table), std::move(handler), std::move(onFailed), std::move(request))
      ->SetAutoRetry(marks & AutoRetry)
      ->Send();
}

// ---- Shared by all

Request GetCurrentRequest() {
  return GameServer::GetInstance()->GetCurrentRequest();
}

Message GetErrorMessageWithErrorCode(int32_t errorCode) {
  Message message = Common::Message::Get(false);
  message->code = errorCode;
  message->message = TextOf("ERROR_" + std::to_string(errorCode));
  return message;
}
Message GetErrorMessageInvalidData() {
  return GetErrorMessageWithErrorCode(3);
}
Message GetErrorMessageFromJson(const BaseJson& json) {
  Message message = Common::Message::Get(false);
  message->code = json.respond;
  message->subCode = json.errorDetail.subcode;
  message->debugMessage = json.errorDetail.errorMessage;
  // `respond` goes first: 5 with subcode 12 gives `ERROR_5`, whereas 0 with the same subcode gives
  // `SUB_ERR_MSG_12`. The message keeps both numbers, whichever gives the text.
  message->message = TextOf(json.respond ? "ERROR_" + std::to_string(json.respond)
                                         : "SUB_ERR_MSG_" + std::to_string(json.errorDetail.subcode));
  return message;
}
// The number is also put into the text at `@CODE`. Unlike the functions above, this one has no
// fallback to `ERROR_2`. The debug message stays empty for codes other than the two named here.
Message GetErrorMessageNetworkError(int32_t subCode) {
  Message message = Common::Message::Get(subCode < 0);
  message->subCode = subCode;
  message->debugMessage = subCode == -1002 ? "Broken Json" : subCode == -1001 ? "Timeout" : "";
  message->message = Common::Locale::Get("SUB_ERR_MSG_" + std::to_string(subCode), "@CODE", subCode);
  return message;
}

// Takes a failed connection in place of the player.
static engine::Action<> ValidateOnFailed(const OnFailed& onFailed) {
  // The action isn't empty even when `onFailed` is, and then the failure ends here without a
  // message. A caller that wants no action at all must pass none, as `DataConfig` does.
  return [onFailed] {
    if (onFailed) onFailed(GetErrorMessageNetworkError());
  };
}

Request ServerReport(const std::string& uid, const std::string& log, const std::string& systemInfo,
                     const std::string& type, OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  static constexpr EndpointInfo report{"data/watchdog", "uid type logmessage systemInfo", NoAccount};
  // Made here because `onFailed` is moved away in the call below.
  engine::Action<> onTransportFailed = ValidateOnFailed(onFailed);
  // Here only an accepted report is a success.
  auto take = [onSuccess = std::move(onSuccess), onFailed](const BaseJson& reply) {
    if (reply.respond == 1)
      onSuccess(reply);
    else if (onFailed)
      onFailed(GetErrorMessageFromJson(reply));
  };
  // The values follow the endpoint's names, not this function's parameters: `type` comes second.
  return report.Send({uid, type, log, systemInfo},
                     ValidateOnSuccess<BaseJson>(std::move(take), std::move(onFailed)),
                     std::move(onTransportFailed));
}
Request ReportLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                  OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  return ServerReport(uid, log, systemInfo, "report", std::move(onSuccess), std::move(onFailed));
}
Request APIErrorLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                    OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  return ServerReport(uid, log, systemInfo, "APIError", std::move(onSuccess), std::move(onFailed));
}
Request TextureLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                   OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  return ServerReport(uid, log, systemInfo, "textureLog", std::move(onSuccess), std::move(onFailed));
}
Request ResourcesLog(const std::string& uid, const std::string& log, const std::string& systemInfo,
                     OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  return ServerReport(uid, log, systemInfo, "Resources", std::move(onSuccess), std::move(onFailed));
}
// The address of the reports themselves is excluded, since reporting a failed report could go on
// without end.
bool ShouldSendAPIError(std::string_view url) {
  return url.find("data/watchdog") == std::string_view::npos;
}

// ---- Configuration and account

Request DataConfig(OnSuccess<ConfigJson> onSuccess, OnFailed onFailed, Request request) {
  static constexpr EndpointInfo config{"data/config", "version versionKey", NoAccount | AutoRetry};
  // Without a handler no action is passed, so that a failed connection isn't swallowed by an
  // action that does nothing.
  engine::Action<> onTransportFailed = onFailed ? ValidateOnFailed(onFailed) : nullptr;
  return config.Send({CV::SystemInformation::version(), GameServer::GetInstance()->versionKey()},
                     ValidateOnSuccess<ConfigJson>(std::move(onSuccess), std::move(onFailed)),
                     std::move(onTransportFailed), std::move(request));
}

Request UserBindKey(OnSuccess<BindJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<BindJson, std::string, std::string, std::string> bind{
      "user/bind_key", "clientUniqueKey keyCode password", NoAccount};
  const UserAccount& account = LocalAccount();
  return bind(account.clientUniqueKey, account.keyCode, account.password, std::move(onSuccess),
              std::move(onFailed));
}

Request UserBindFacebook(OnSuccess<BindJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<BindJson, std::string, std::string, std::string> bind{
      "user/bind_fb", "clientUniqueKey fbuid fbAccessToken", NoAccount};
  const UserAccount& account = LocalAccount();
  return bind(account.clientUniqueKey, account.socialId, account.socialAccessToken, std::move(onSuccess),
              std::move(onFailed));
}

Request UserBindDevice(OnSuccess<BindJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<BindJson, std::string> bind{"user/bind_device", "clientUniqueKey", NoAccount};
  return bind(LocalAccount().clientUniqueKey, std::move(onSuccess), std::move(onFailed));
}

Request UserRegister(UserAccount::RegisterType registerType, OnSuccess<RegisterJson> onSuccess,
                     OnFailed onFailed) {
  static constexpr Endpoint<RegisterJson, std::string, std::string, int32_t, std::string, std::string,
                            std::string>
      user{"user/register", "clientUniqueKey name monsterId loginType fbuid? fbAccessToken?", NoAccount};
  // Indexed by the value of `RegisterType`, so the order must be that of the enum: the value 1
  // gives `facebook`.
  constexpr const char* types[] = {"device", "facebook", "key"};
  const UserAccount& account = LocalAccount();
  // Without a social id its token is emptied as well. Both are optional, so neither is sent then,
  // and a left-over token doesn't go out alone.
  return user(account.clientUniqueKey, account.username, account.monsterId,
              types[static_cast<size_t>(registerType)], account.socialId,
              account.socialId.empty() ? "" : account.socialAccessToken, std::move(onSuccess),
              std::move(onFailed));
}

Request UserRebindKey(const std::string& oldPassword, const std::string& newPassword,
                      OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<BaseJson, std::string, std::string, std::string> rebind{
      "user/rebind_key", "keyCode oldPassword? newPassword"};
  // The key comes from the profile here, not from the local account as in `UserBindKey`; without a
  // profile it is sent empty. An empty old password is left out.
  const std::shared_ptr<UserProfile>& profile = UserProfileController::GetInstance()->localProfile();
  return rebind(profile ? profile->keyCode : "", oldPassword, newPassword, std::move(onSuccess),
                std::move(onFailed));
}

Request UserRebindFacebook(OnSuccess<BaseJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<BaseJson, std::string, std::string> rebind{"user/rebind_fb",
                                                                       "fbuid? fbAccessToken?"};
  const UserAccount& account = LocalAccount();
  return rebind(account.socialId, account.socialId.empty() ? "" : account.socialAccessToken,
                std::move(onSuccess), std::move(onFailed));
}

// ---- Profile, cards and shop

Request UserSavePreference(OnSuccess<GenericJson> onSuccess, OnFailed onFailed) {
  // The names run over two literals. Without the space after `notification` the last two names
  // would be read as one, and the last value would be dropped.
  static constexpr Endpoint<GenericJson, int64_t, int64_t, int64_t, bool, bool, bool, bool, int32_t> save{
      "user/save_preference",
      "bgmVolume seVolume voiceChatVolume bgmEnabled seEnabled voiceChatEnabled notification "
      "growthDramaFastForward"};
  // Volumes travel as whole thousandths: 0.75 becomes 750. `lrint` rounds, where a cast would cut
  // off.
  auto thousandths = [](float volume) { return std::lrint(volume * 1000); };
  return save(thousandths(UserPrefs::bgmVolume()), thousandths(UserPrefs::seVolume()),
              thousandths(UserPrefs::voiceChatVolume()), UserPrefs::bgmEnabled(), UserPrefs::seEnabled(),
              UserPrefs::voiceChatEnabled(), UserPrefs::fullStaminaNotificationEnabled(),
              UserPrefs::growthDramaFastSpeed(), std::move(onSuccess), std::move(onFailed));
}

Request UserFavoriteChara(const std::shared_ptr<Card>& src_card, OnSuccess<GetPortfolioJson> onSuccess,
                          OnFailed onFailed) {
  static constexpr Endpoint<GetPortfolioJson, std::string> save{"user/save_favorite_character",
                                                                "characterId"};
  // A null card sends an empty `characterId`, which goes out because the name has no optional
  // mark. `UserHelperChara` has no such case and needs a card.
  return save(src_card ? CharacterId(*src_card) : "", std::move(onSuccess), std::move(onFailed));
}
Request UserHelperChara(const std::shared_ptr<Card>& src_card, OnSuccess<GetPortfolioJson> onSuccess,
                        OnFailed onFailed) {
  static constexpr Endpoint<GetPortfolioJson, std::string> save{"user/save_helper_character", "characterId"};
  return save(CharacterId(*src_card), std::move(onSuccess), std::move(onFailed));
}

Request HeroFavouriteIcon(const std::map<uint32_t, Game::FavouriteIcon>& heroIcon,
                          OnSuccess<FavouriteJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<FavouriteJson, std::map<uint32_t, Game::FavouriteIcon>, std::vector<uint32_t>>
      favourite{"hero/favourite", "bookMarkHeroes heroIds", AutoRetry};
  // The ids repeat the keys of the map, so they come in rising order and without duplicates.
  std::vector<uint32_t> heroIds;
  heroIds.reserve(heroIcon.size());
  for (const auto& [hero, icon] : heroIcon) heroIds.push_back(hero);
  return favourite(heroIcon, heroIds, std::move(onSuccess), std::move(onFailed));
}

Request ShopDrawCard(const std::shared_ptr<LuckyDraw::LuckyDrawMachine>& machine, int32_t quantity,
                     OnSuccess<DrawCardJson> onSuccess, OnFailed onFailed) {
  static constexpr Endpoint<DrawCardJson, int32_t, int32_t> pool{"shop/gacha", "machineId quantity"},
      other{"shop/draw_card", "machineId quantity"};
  bool isPool = machine->type == LuckyDraw::MachineType::LimitedPool;
  return (isPool ? pool : other)(machine->id, quantity, std::move(onSuccess), std::move(onFailed));
}

// ---- Mailbox and missions

Request MailBoxClaimAll(Game::ContentType contentType, bool all_flag, OnSuccess<MailBoxClaimJson> onSuccess,
                        OnFailed onFailed) {
  static constexpr Endpoint<MailBoxClaimJson, int32_t> claim{"reward/mailbox/claim_all", "rewardType?"};
  // Checked before `all_flag` is looked at, so claiming everything needs one of these two types as
  // well. With another type the request is empty and no callback runs.
  if (contentType != Game::ContentType::Coin && contentType != Game::ContentType::Diamond) {
    Watchdog::LogError("Invalid Content Type.", Watchdog::Tag::API);
    return {};
  }
  // The 0 counts as empty, so `rewardType` is left out when everything is claimed.
  return claim(all_flag ? 0 : static_cast<int32_t>(contentType), std::move(onSuccess), std::move(onFailed));
}

Request MissionClaim(int32_t missionId, bool isMissionProress, OnSuccess<MissionClaimJson> onSuccess,
                     OnFailed onFailed) {
  static constexpr Endpoint<MissionClaimJson, int32_t> progress{"mission/progress/claim", "progressId"},
      general{"mission/general/claim", "missionId"};
  return (isMissionProress ? progress : general)(missionId, std::move(onSuccess), std::move(onFailed));
}
Request MissionClaim(int32_t missionId, uint32_t heroId, OnSuccess<OfferHeroMissionClaimJson> onSuccess,
                     OnFailed onFailed) {
  // The numbers let the hero's id go first in the request although it is the second argument.
  static constexpr Endpoint<OfferHeroMissionClaimJson, int32_t, uint32_t> offer{"mission/offer/claim",
                                                                                "2:heroId 1:offerMissionId"};
  return offer(missionId, heroId, std::move(onSuccess), std::move(onFailed));
}

// ---- Growth

Request GrowthEnter(int32_t storyId, const std::string& heroName, const UserTutorTeam& tutorTeam,
                    const std::vector<int32_t>& items, OnSuccess<GrowthEnterJson> onSuccess,
                    OnFailed onFailed) {
  static constexpr Endpoint<GrowthEnterJson, int32_t, std::string, std::vector<int32_t>, std::string> enter{
      "growth/enter", "storyId heroName usedItems team"};
  return enter(storyId, heroName, items, tutorTeam.ToTutorJson(), std::move(onSuccess), std::move(onFailed));
}
Request GrowthComplete(const Growth::UserGrowthProgress& growthProgress,
                       OnSuccess<GrowthCompleteJson> onSuccess, OnFailed onFailed) {
  using Text = std::string;
  static constexpr Endpoint<GrowthCompleteJson, int32_t, Text, Text, Text, Text, Text, Text> complete{
      "growth/complete", "storyId storyHash heroData eventData dated challenge heroName"};
  // `littleHero` must not be null: both its JSON and its name are read for the request.
  const Growth::UserGrowthProgress& run = growthProgress;
  return complete(run.currentStoryId, run.storyHash, run.littleHero->ToJson(), run.GetGrowthResultForServer(),
                  run.GetDatedTutorForServer(), run.GetGrowthChallengeResultForServer(), run.littleHero->name,
                  std::move(onSuccess), std::move(onFailed));
}
// Takes the ids and the chosen counts out of the units, in their order, and leaves the rest to the
// overload below. Neither a unit nor its item may be null.
Request GrowthTutor(uint32_t hero_id, const std::vector<engine::Ref<ItemInventoryViewUnit>>& item_list,
                    bool test_mode, OnSuccess<GrowthCardJson> onSuccess, OnFailed onFailed) {
  ItemCounts counts;
  for (const auto& unit : item_list) counts.emplace_back(unit->unitdata.item->id(), unit->SelectNum());
  return GrowthTutor(hero_id, counts, test_mode, std::move(onSuccess), std::move(onFailed));
}
Request GrowthTutor(uint32_t hero_id, const ItemCounts& useItemList, bool test_mode,
                    OnSuccess<GrowthCardJson> onSuccess, OnFailed onFailed) {
  static constexpr EndpointInfo tutor{"growth/tutor", "tutorId itemIds test?"};
  std::string items;
  // The bar stands only between pairs. An empty list gives an empty `itemIds`, which is still
  // sent. The vector's deduced type needs id and count to be of one type.
  for (auto [id, count] : useItemList)
    items += (items.empty() ? "" : "|") + ToParameter(std::vector{id, count});
  // A preview follows every tap on a roll, and doesn't keep the player from the next one.
  return tutor.Send({ToParameter(hero_id), items, ToParameter(test_mode)},
                    ValidateOnSuccess<GrowthCardJson>(std::move(onSuccess), std::move(onFailed)), {},
                    CV::BestRequest::Create()->SetIsBackground(test_mode));
}

}  // namespace API
