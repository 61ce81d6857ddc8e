/*
 * Shows the buttons, score and collection that go with the centred zone, and opens the screens
 * behind the buttons. Build gathers the parts and notes their places, and has to come before
 * everything else. Show takes a zone and finds the Look of its type, which decides panels,
 * sprites, captions and colours. Hide, Fly and Duck move the parts through _Pose alone and share
 * _away, so a new move starts from where the last one stood. Without a zone the type is Other,
 * whose plain look avoids the paths that read the zone.
 */
#include "screens/adventure/map/MapControls.h"

#include "app/SystemControl.h"
#include "app/view/ViewController.h"
#include "data/game/AssetManager.h"
#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/text/Locale.h"
#include "frontend2/adventure/WorldTop.h"
#include "guild/GuildController.h"
#include "screens/adventure/rankings/AdventureRankingView.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "screens/shop/store/CoinShopView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "server/logic/UserStageLogic.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Color;
using engine::Tween;
using engine::Vector3;
using Game::RankingStatus;
using Game::ZoneType;
using Shortcuts = CV::ShortcutExtensions;

// What a kind of zone makes of them.
struct MapControls::Look {
  enum Panel { Empty, ClassScore, EventScore, Collection };

  // Rows below without field names fill these in order, so a new field belongs at the end. What a
  // row leaves out keeps the value given here: Normal, for one, uses the default sprites and
  // captions.
  ZoneType type;
  Panel panel = Empty;
  const char* color = "464646";
  bool hasRanking = false, hasRewards = false;
  const char *rankingSprite = "BTNR_RANKING@NORMAL", *rankingCaption = "UI_D01_03";
  const char *rewardSprite = "BTNR_REWARD@NORMAL", *rewardCaption = "UI_D01_04";

  // A type without a row gets the plain look: no panel, the dark default colour, and neither
  // ranking nor rewards. The table is static, so the reference stays valid after the call.
  static const Look& Of(ZoneType type) {
    static const Look plain{},
        looks[] = {
            {ZoneType::Normal, ClassScore, "6699cc", true, true},
            {ZoneType::Event, EventScore, "ff9900", true, true, "BTNR_RANKING_EVENT@NORMAL", "UI_D01_03",
             "BTNR_REWARD_EVENT@NORMAL"},
            {.type = ZoneType::MainLine, .hasRanking = true, .rankingCaption = "CHARA_STORY_SELECT_TITLE"},
            {.type = ZoneType::Boss,
             .panel = Collection,
             .hasRewards = true,
             .rewardSprite = "BTNR_REWARD_BOSS@NORMAL",
             .rewardCaption = "UI_D01_19"},
            {ZoneType::Hell, Collection, "6699cc", true, true, "BTNR_GUILD@NORMAL", "UI_D01_27",
             "BTNR_REWARD_BOSS@NORMAL", "UI_D01_26"},
        };
    const Look* look = std::ranges::find(looks, type, &Look::type);
    return look == std::end(looks) ? plain : *look;
  }
};

namespace {

// Handed to the opened screens as the view to go back to.
constexpr const char* MapView = "AdventureMapView";
constexpr const char *Search = "BTNR_SEARCHROOM", *Ranking = "BTNR_RANKING", *Reward = "BTNR_REWARD",
                     *Gacha = "BTNR_GACHA", *Exchange = "BTNR_REWARD_HELL";

// Where each part is while it is away, from its place.
struct ControlMotion {
  const char* name;
  // Decides whether Build looks for a layer or a folder under this name.
  bool isButton;
  Vector3 flown, ducked;
};
// Build fills _parts and _places in this order, and _Pose uses one index for all three, so they
// must stay parallel. The last two rows have no flight offset: those panels only fade when the
// controls fly, but shift by 5 when they duck.
constexpr ControlMotion Motions[] = {
    {Search, true, {16, 0, 0}, {5, 0, 0}},
    {Ranking, true, {0, 12, 0}, {0, 5, 0}},
    {Reward, true, {-16, 0, 0}, {-5, 0, 0}},
    {Gacha, true, {11.347518f, 8.510638f, 0}, {3.5460994f, 3.5460994f, 0}},
    {Exchange, true, {-11.347518f, 8.510638f, 0}, {-3.5460994f, 3.5460994f, 0}},
    {"SCORE", false, {}, {0, 5, 0}},
    {"COLLECTION", false, {}, {0, 5, 0}},
};

// A status without a row here leaves all three marks hidden.
constexpr std::pair<RankingStatus, const char*> RankMarks[] = {{RankingStatus::Increase, "IMG_RANKING_UP"},
                                                               {RankingStatus::NoChange, "IMG_RANKING_DRAW"},
                                                               {RankingStatus::Decrease, "IMG_RANKING_DOWN"}};

// The captions of the ranking and reward buttons are not among these, because they change with the
// zone and _ShowButtons sets them.
constexpr AdventureLayout::Style ControlStyles[] = {
    {Search, "UI_D01_02"},
    {Exchange, "UI_D01_19"},
    {Gacha, "UI_D01_20"},
    {"TXT_RANKING_CLASS", nullptr, "3B2F4A"},
    {"SCORE_RANK_LBL", "UI_D01_16", "ff9900"},
    {"SCORE_RANK", nullptr, "ff9900"},
    {"SCORE_SCORE_LBL", nullptr, "ff9900"},
    {"SCORE_SCORE", nullptr, "ff9900"},
    {"COLLECTION_TOTAL_LBL", "UI_D01_21"},
    {"COLLECTION_CURRENT_LBL", "UI_D01_22"},
};

// What opens a screen once its request has been answered.
engine::Action<> Opening(const char* view, CV::ViewOptions options) {
  return
      [view, options = std::move(options)] { CV::ViewController::GetInstance()->SwitchView(view, options); };
}

}  // namespace

void MapControls::Build(const AdventureLayout& layout) {
  // Only the address is kept, so the layout must outlive the controls.
  _layout = &layout;
  layout.Dress(ControlStyles);
  // As children of the ranking button, the class text and the marks move along with it.
  layout.Layer("TXT_RANKING_CLASS")->SetParent(layout.Layer(Ranking));
  for (const auto& [status, mark] : RankMarks) layout.Layer(mark)->SetParent(layout.Layer(Ranking));
  for (const ControlMotion& motion : Motions) {
    _parts.push_back(motion.isButton ? layout.Layer(motion.name) : layout.Folder(motion.name));
    // These are the places at rest, from which _Pose reckons. Taken after a move, they would
    // include its offset.
    _places.push_back(_parts.back()->LocalPosition());
    if (motion.isButton) layout.Button(motion.name)->fadeSeconds = 0;
  }
}

// ---- A zone

void MapControls::Show(std::shared_ptr<ZoneInfo> zoneInfo, bool isTutorial) {
  _currentZoneInfo = std::move(zoneInfo);
  // Other also stands for having no zone at all. Its look has no collection, and only the
  // collection, a boss or hell leads to code that reads _currentZoneInfo.
  _mapType = _currentZoneInfo ? _currentZoneInfo->type : ZoneType::Other;
  const Look& look = Look::Of(_mapType);
  // True for both kinds of score, that of the class and that of the event.
  const bool collects = look.panel == Look::Collection, hasScore = !collects && look.panel != Look::Empty;
  // The tutorial hides the score panel, though its texts are still filled in below.
  _layout->Folder("SCORE")->SetActive(hasScore && !isTutorial);
  _layout->Folder("COLLECTION")->SetActive(collects);
  if (collects) _ShowCollection();
  if (hasScore) _ShowScore(look);
  _ShowButtons(look);
}

void MapControls::ShowHoldings() const {
  // Of the panels, only the collection shows things the player holds. The test also makes sure
  // that there is a zone, which _ShowCollection reads unchecked.
  if (Look::Of(_mapType).panel == Look::Collection) _ShowCollection();
}

void MapControls::_ShowScore(const Look& look) const {
  const UserProfile& player = LocalPlayer::Profile();
  // When the class is about to fall, the score to reach gives way to the one at which it drops,
  // and its caption changes with it.
  const bool isEvent = look.panel == Look::EventScore,
             drops = player.pvpClassStatus == RankingStatus::Decrease;
  _layout->Sprite("SCORE_EVENT")->SetSprite(isEvent ? "SCORE_EVENT" : "SCORE_NORMAL");

  const auto show = [this](const char* layer, const std::string& text) {
    _layout->Label(layer)->SetText(text);
  };
  const int32_t rank = isEvent ? player.eventPvpRank : player.pvpRank;
  show("SCORE_RANK_LBL", Locale::Get("UI_D01_16"));
  // A rank of 0 means there is none yet and appears as a dash.
  show("SCORE_RANK", rank == 0 ? "-" : Shortcuts::ToThousandsSeparators(rank));
  // The layout's "SCORE" is the score to reach, and its "TARGET" the player's own.
  for (const char* layer : {"SCORE_SCORE_LBL", "SCORE_SCORE"})
    _layout->Layer(layer)->SetActive(look.panel == Look::ClassScore);
  // Filled in for an event too, although the two layers were hidden just above.
  show("SCORE_SCORE_LBL", Locale::Get(drops ? "UI_D01_25" : "UI_D01_17"));
  show("SCORE_SCORE", Shortcuts::ToThousandsSeparators(drops ? player.pvpDropScore : player.pvpTargetScore));
  show("SCORE_TARGET_LBL", Locale::Get(isEvent ? "UI_D01_18" : "UI_D01_24"));
  show("SCORE_TARGET",
       Shortcuts::ToThousandsSeparators(isEvent ? player.eventPvpScore : player.pvpCurrentScore));

  // One colour serves in two ways: as the effect around the first four texts, and as the colour of
  // the player's own score itself.
  const Color color = Shortcuts::ToColor(look.color);
  for (const char* layer : {"SCORE_RANK_LBL", "SCORE_RANK", "SCORE_SCORE_LBL", "SCORE_SCORE"})
    _layout->Label(layer)->SetEffectColor(color);
  for (const char* layer : {"SCORE_TARGET_LBL", "SCORE_TARGET"}) _layout->Label(layer)->SetColor(color);
}

// The total is looked up by the zone's id and counts what was received there, while the current
// amount is looked up by fragmentId and counts what is held now. Spending therefore lowers only
// the second.
void MapControls::_ShowCollection() const {
  const UserProfile& player = LocalPlayer::Profile();
  const int32_t fragment = _currentZoneInfo->fragmentId;
  _layout->Label("COLLECTION_TOTAL_TXT")
      ->SetText(
          Shortcuts::ToThousandsSeparators(player.gameProgress.GetRewardHistoryAmount(_currentZoneInfo->id)));
  _layout->Label("COLLECTION_CURRENT_TXT")
      ->SetText(Shortcuts::ToThousandsSeparators(
          player.inventory.GetItemAmount(Game::ItemType::LuckyDrawCoin, fragment)));
  for (const char* layer : {"COLLECTION_ICON1", "COLLECTION_ICON2"})
    RewardIconManager::ShowSmall(_layout->Sprite(layer), AssetManager::Icon::GetIconIdAsString(
                                                             Game::ContentType::LuckyDrawCoin, fragment));
}

void MapControls::_ShowButtons(const Look& look) const {
  const UserProfile& player = LocalPlayer::Profile();
  const bool isNormal = _mapType == ZoneType::Normal, isBoss = _mapType == ZoneType::Boss;
  // The type is tested first, so the zone is not touched when there is none.
  const bool isBossToCome = isBoss && _currentZoneInfo->isDisplayStartTime();
  // At most one mark shows, that of the player's own status, and none outside a Normal zone.
  for (const auto& [status, mark] : RankMarks)
    _layout->Layer(mark)->SetActive(isNormal && player.pvpClassStatus == status);
  // The number runs against the class: a pvpClass of 1 reads "RANK 7" and a pvpClass of 7 reads
  // "RANK 1".
  _layout->Label("TXT_RANKING_CLASS")
      ->SetText(isNormal ? "RANK " + std::to_string(8 - static_cast<int>(player.pvpClass))
                : _mapType == ZoneType::Event ? Locale::Get("UI_D01_09")
                                              : "");

  const auto show = [this](const char* button, bool isEnabled, const char* sprite, const char* caption) {
    _layout->Button(button)->SetEnabled(isEnabled);
    _layout->Button(button)->SetSprite(engine::Button::State::Normal, sprite);
    _layout->Label(button)->SetText(Locale::Get(caption));
  };
  show(Ranking, look.hasRanking, look.rankingSprite, look.rankingCaption);
  // A boss still to come offers no rewards yet, so the button stays disabled although its look has
  // them.
  show(Reward, look.hasRewards && !isBossToCome, look.rewardSprite, look.rewardCaption);
  // Both exist for hell alone. The room search is not touched here and stays the same for every
  // zone.
  for (const char* button : {Gacha, Exchange}) _layout->Layer(button)->SetActive(_mapType == ZoneType::Hell);
  for (const char* button : {Ranking, Reward, Gacha, Exchange})
    _layout->Label(button)->SetColor(Shortcuts::ToColor(look.color));
  // Has to follow the loop, which has just given the button the dark colour of the boss's look.
  if (isBoss && !isBossToCome) _layout->Label(Reward)->SetColor(Shortcuts::ToColor("6699cc"));
}

// ---- Coming and going

void MapControls::_Pose(double away) {
  // Remembered so that the next tween can begin here, even if this one is cut short.
  _away = away;
  const auto share = static_cast<float>(away);
  for (size_t i = 0; i < _parts.size(); ++i) {
    // The offset is added to the noted place and not to the current one, so steps don't pile up.
    // At a share of 0.5 the search button is 8 to the right when flying, 2.5 when ducking, and
    // half transparent either way.
    _parts[i]->SetLocalPosition(_places[i] + (_isDucking ? Motions[i].ducked : Motions[i].flown) * share);
    _parts[i]->GetComponent<engine::Widget>()->SetAlpha(1 - share);
  }
}

void MapControls::Hide() {
  // A tween left running would call _Pose again and bring the parts back into view.
  if (_move) _move->Kill();
  _isDucking = false;
  _Pose(1);
}

// Starts from _away and not from a fixed end, so controls that are already gone don't reappear
// before they fly out.
void MapControls::Fly(bool in, double seconds) {
  if (_move) _move->Kill();
  _isDucking = false;
  _move = Tween::Between(_away, in ? 0 : 1, seconds, {this, &MapControls::_Pose});
}

// A shorter and smaller move than Fly, for the time of a drag. At a share of 0 both kinds of
// offset vanish, so a flight can follow from rest without a jump.
void MapControls::Duck(bool away) {
  if (_move) _move->Kill();
  _isDucking = true;
  _move = Tween::Between(_away, away ? 1 : 0, 0.1, {this, &MapControls::_Pose})
              ->SetEase(away ? engine::Ease::OutCubic : engine::Ease::InCubic);
}

// ---- Buttons

void MapControls::OnClickButton(const std::string& name) const {
  // Cuts off the part up to the first slash: "MAIN/BTNR_GACHA" becomes "BTNR_GACHA". Without a
  // slash, find returns npos, which wraps to 0 when 1 is added, and the whole name is used.
  const std::string_view button = std::string_view(name).substr(name.find('/') + 1);
  if (button == "BTN_MISSION")
    UserMissionLogic::GetInstance()->GetMissionList(Opening("MissionMainView", {{"BACK", MapView}}));
  else if (button == Gacha)
    LuckyDraw::LuckyDrawLogic::GetInstance()->RequestMachinesToShow(
        Opening("GachaView", {{"BackView", MapView}}));
  else if (button == Search)
    _OpenRoomSearch();
  else if (button == Ranking)
    _OpenRanking();
  else if (button == Reward)
    _OpenRewards();
  else if (button == Exchange && _mapType == ZoneType::Hell)
    _OpenExchange();
}

void MapControls::_OpenRoomSearch() const {
  // With multiplayer switched off, the tap is answered with a message instead of the screen.
  if (SystemControl::GetInstance()->IsMultiplayEnabled())
    CV::ViewController::GetInstance()->SwitchView(
        "AdventureTeamView",
        {{"Flow", AdventureTeamView::Flow::MPJoinRoom}, {"isEvent", _mapType == ZoneType::Event}});
  else
    DialogController::Show("LABEL_TITLE_ERR", "LABEL_NOT_RELEASE");
}

void MapControls::_OpenRanking() const {
  using RankType = AdventureRankingView::RankType;
  // The story has no ranking to request. Its button carries another caption and opens the
  // characters' stories, so it leaves before a zone is looked up.
  if (_mapType == ZoneType::MainLine) return WorldTop::OpenCharaStories();
  const bool isHell = _mapType == ZoneType::Hell;
  // The hell ranking needs a guild, and a player without one gets a dialog instead of a request.
  if (isHell && !Guild::GuildController::GetInstance()->HasGuild()) {
    DialogController::Show("UI_D02_9", "UI_I02_10");
    return;
  }
  UserStageLogic* stages = UserStageLogic::GetInstance();
  // For Normal and Event this is the very zone in the carousel, which lists only their first.
  const std::shared_ptr<ZoneInfo> zone = stages->GetFirstDisplayableZoneWithType(_mapType);
  // The zone may have ended since the map was filled, and then the tap has no effect.
  if (!zone || !Look::Of(_mapType).hasRanking) return;
  const engine::Action<> open =
      Opening("AdventureRankingView", {{"IS_EVENT", _mapType == ZoneType::Event},
                                       {"zoneId", zone->id},
                                       {"RankType", isHell ? RankType::hellRank : RankType::normalRank}});
  // Hell has a request of its own, but the same action opens the screen for both.
  isHell ? stages->RequestHellRanking(zone->id, open) : stages->RequestZoneRanking(zone->id, open);
}

void MapControls::_OpenRewards() const {
  UserStageLogic* stages = UserStageLogic::GetInstance();
  // The class rewards need no request and open at once. Event and hell fetch their data first, and
  // a boss's rewards are the coin shop. Other types have the button disabled and match no branch.
  if (_mapType == ZoneType::Normal) {
    CV::ViewController::GetInstance()->SwitchView("AdventureClassRewardView");
  } else if (_mapType == ZoneType::Boss) {
    _OpenExchange();
  } else if (_mapType == ZoneType::Event || _mapType == ZoneType::Hell) {
    if (const std::shared_ptr<ZoneInfo> zone = stages->GetFirstDisplayableZoneWithType(_mapType))
      stages->RequestBattlePointEventInfoByZoneId(
          zone->id, Opening("AdventureEventRewardView", {{"zoneId", zone->id}}));
  }
}

void MapControls::_OpenExchange() const {
  // Reached from hell's exchange button and from a boss's reward button, both of which imply a
  // zone. The fragmentId is copied at the tap, so the shop opens for that zone even if another is
  // centred before the answer comes.
  ShopLogic::GetInstance()->RequestItemList(
      Opening("CoinShopView", {{"Page", CoinShopView::Page::item},
                               {"ReturnView", MapView},
                               {"ItemID", _currentZoneInfo->fragmentId}}));
}
