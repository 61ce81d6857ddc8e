/*
 * Fills the two reward screens of the rankings: one with the goals and rank bands of an event or
 * hell, one with the changes of class. In both, Init builds the layout and its lists once, Reset
 * reads the zone at each opening and hides the content, and OnTransitionIn brings it into sight.
 * The event screen has two pages that share _currentPage, _currentZoneType and the middle group:
 * _ChangeToPage stores the page first and then hands RefreshList to _TurnPage, which fills the
 * list of that page. The rows get one record at a time through ItemCreate and place its rewards at
 * the reference points of the layout.
 */
#include "screens/adventure/rankings/RewardViews.h"

#include "data/events/BattlePointEvent.h"
#include "data/stages/Ranking.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/text/Locale.h"
#include "server/logic/UserStageLogic.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Vector3;
using Game::ZoneType;
using Shortcuts = CV::ShortcutExtensions;

DESCRIBE(AdventureEventRewardView, RankingScreen)
DESCRIBE(AdventureEventRewardViewPointUnit, RankingRow)
DESCRIBE(AdventureEventRewardViewRankUnit, RankingRow)
DESCRIBE(AdventureClassRewardView, RankingScreen)
DESCRIBE(AdventureClassRewardViewUnit, RankingRow)

namespace {

// Each name finds both the label of a tab and the layer that OnClickButton compares with the
// pressed button.
constexpr const char *PointTab = "FADEIN_BTN_POINT", *RankTab = "FADEIN_BTN_RANK";

// Where the text is null, the words come later: the end time from Reset, MID_TXT from RefreshList,
// the rank from the row's ItemCreate. The tab for points is absent because its words depend on the
// zone type, which Reset has to look up first.
constexpr AdventureLayout::Style EventStyles[] = {
    {RankTab, "UI_D11_3"},
    {"FADEIN_TXT_ENDTIME", nullptr, "FFFFFF"},
    {"MID_TXT", nullptr, "2a5278"},
    {"MID_POINT_TXT_MINE", "UI_D11_6"},
    {"MID_POINT_UNIT_TXT_TYPE", "UI_D11_7"},
    {"MID_RANK_UNIT_TXT_RANK", nullptr, "295389"},
};
constexpr std::pair<const char*, const char*> EventDialogSprites[] = {
    {"MID_BG", "LIST_BG2"},
    {"MID_POINT_UNIT_FRAME", "LIST_UNIT_FRAME"},
    {"MID_POINT_UNIT_GOT_MASK", "LIST_UNIT_MASK"},
    {"MID_POINT_UNIT_GOT_ICON", "LIST_UNIT_TAKEN"},
    {"MID_RANK_UNIT_FRAME", "LIST_UNIT_FRAME"},
};

// A toRank of -1 means that the band has no lower end. So 5 to 5 gives "5", 11 to 20 gives "11 -
// 20", and 101 to -1 gives "101 -".
std::string BandText(const BattlePointEventRankingRewardInfo& band) {
  const std::string from = std::to_string(band.fromRank);
  if (band.toRank == band.fromRank) return from;
  return band.toRank == -1 ? from + " -" : from + " - " + std::to_string(band.toRank);
}

}  // namespace

// ---- Points and ranks

void AdventureEventRewardView::Init() {
  _Build("UI_D11_1", "UI_D11",
         {"MID", "FADEIN", "MID_POINT", "MID_POINT_UNIT", "MID_RANK_UNIT", "MID_POINT_UNIT_GOT"});
  _isEvent = true;
  _layout.Dress(EventStyles);
  for (const auto& [layer, sprite] : EventDialogSprites) _layout.UseDialogSprite(layer, sprite);
  _layout.Sprite("MID_POINT_UNIT_GOT_ICON")->SetKind(engine::SpriteShape::Kind::Plain);
  _layout.Sprite("MID_POINT_UNIT_GOT_ICON")->SetNaturalSize();
  PsdUITools::AdjustDepth(_layout.Folder("MID_POINT_UNIT_GOT"), 200);

  // The folders fetched here have to be among those named to _Build above.
  _groupMid = _layout.Folder("MID");
  _groupFadein = _layout.Folder("FADEIN");
  _pointRoot = _layout.Folder("MID_POINT");
  _rankRoot = AdventureLayout::Gather("RANK", _groupMid, {});
  _pointListPrefab =
      _MakeList(_pointRoot, "MID_POINT_REF_SCROLLVIEW",
                _layout.Folder("MID_POINT_UNIT")->AddComponent<AdventureEventRewardViewPointUnit>(),
                "MID_POINT_UNIT_FRAME", "MID_POINT_REF_UNIT2");
  _rankListPrefab =
      _MakeList(_rankRoot, "MID_RANK_REF_SCROLLVIEW",
                _layout.Folder("MID_RANK_UNIT")->AddComponent<AdventureEventRewardViewRankUnit>(),
                "MID_RANK_UNIT_FRAME", "MID_RANK_REF_UNIT2");
}

// A zone that can't be found is no failure here: the screen then counts as that of an event, with
// 0 points and "--" as its end, and OnTransitionIn tells the player once everything has faded in.
void AdventureEventRewardView::Reset(const CV::ViewOptions& options) {
  for (const Thing& group : {_groupMid, _groupFadein}) group->GetComponent<engine::Widget>()->SetAlpha(0);
  // With no page current, the first _ChangeToPage counts as a change and fills the list anew, even
  // if the same page was open last time.
  _currentPage = Page::none;
  // OnClickButton ignores the tabs as long as this is set, so none can be pressed before the
  // opening has run.
  _isAnimating = true;

  const UserStageLogic* stages = UserStageLogic::GetInstance();
  const std::shared_ptr<ZoneInfo> zone = stages->GetZoneWithZoneId(options.Get<int32_t>("zoneId"));
  const std::shared_ptr<ZoneRanking> ranking = zone ? stages->GetZoneRankingByZoneId(zone->id) : nullptr;
  _hasZone = zone != nullptr;
  _currentZoneType = zone ? zone->type : ZoneType::Event;
  Shortcuts::SetLocalizedText(_layout.Label(PointTab),
                              _currentZoneType == ZoneType::Hell ? "UI_D11_10" : "UI_D11_2");
  _layout.Label("MID_POINT_TXT_POINT")
      ->SetText(Shortcuts::ToThousandsSeparators(
          ranking && ranking->userRanking ? ranking->userRanking->userPoint : 0));
  _layout.Label("FADEIN_TXT_ENDTIME")
      ->SetText(Locale::Get("UI_D11_4", "@TIME", zone ? zone->claimEndDisplayTime() : "--"));
}

engine::Routine AdventureEventRewardView::OnTransitionIn() {
  _ChangeToPage(Page::point);
  _layout.FadeHeading(0, 1);
  co_await BaseView::OnTransitionIn();
  co_await CV::TransitionShortcutExtensions::Fade(_groupFadein, 0, 1, Seconds);
  if (!_hasZone) _ShowMissing();
}

void AdventureEventRewardView::OnClickButton(Thing button) {
  if (_isAnimating) return;
  if (button == _layout.Layer(PointTab)) _ChangeToPage(Page::point);
  if (button == _layout.Layer(RankTab)) _ChangeToPage(Page::rank);
}

void AdventureEventRewardView::_ChangeToPage(Page page) {
  _MarkTab(PointTab, page == Page::point);
  _MarkTab(RankTab, page == Page::rank);
  // The exchange stores the new page before the comparison, so RefreshList already sees it.
  // Pressing the tab of the open page marks the tabs again but turns nothing.
  if (std::exchange(_currentPage, page) != page) _TurnPage({this, &AdventureEventRewardView::RefreshList});
}

void AdventureEventRewardView::RefreshList() {
  const UserStageLogic* stages = UserStageLogic::GetInstance();
  const bool isHell = _currentZoneType == ZoneType::Hell;
  _pointRoot->SetActive(_currentPage == Page::point);
  _rankRoot->SetActive(_currentPage == Page::rank);
  if (_currentPage == Page::point) {
    _layout.Label("MID_TXT")->SetText(Locale::Get(isHell ? "UI_D11_11" : "UI_D11_8"));
    // Neither list is asked for by zone; the zone type changes just the wording around it.
    _pointListPrefab->RefreshListWithData(stages->GetBattlePointEventPointRewardInfo(), true);
  } else if (_currentPage == Page::rank) {
    _layout.Label("MID_TXT")->SetText(Locale::Get(isHell ? "UI_D11_12" : "UI_D11_9"));
    _rankListPrefab->RefreshListWithData(stages->GetBattlePointEventRankingRewardInfo(), true);
  }
}

void AdventureEventRewardViewPointUnit::ItemCreate(const engine::Value& data) {
  const auto& goal = **data.Get<std::shared_ptr<BattlePointEventPointRewardInfo>>();
  // The zone type isn't part of the record, so the row asks the view above it. It must therefore
  // already hang below that view when it is filled.
  const bool isHell =
      Object()->GetComponentAbove<AdventureEventRewardView>()->GetCurrentZoneType() == ZoneType::Hell;
  _Label("TXT_TITLE")
      ->SetText(Locale::Get(isHell ? "UI_D11_13" : "UI_D11_5", "@NUM",
                            Shortcuts::ToThousandsSeparators(goal.achievePoint())));
  _Label("TXT_REWARD")->SetText(goal.reward ? goal.reward->text() : "");
  _Part("GOT")->SetActive(goal.isCompleted());
  // The first braces make a list of one reward, or an empty one for a goal without a reward, so no
  // null is passed on as a reward.
  _ShowRewards({goal.reward ? 1U : 0U, goal.reward}, {_PlaceOf("MID_POINT_UNIT_REF_ICON")});
}

void AdventureEventRewardViewRankUnit::ItemCreate(const engine::Value& data) {
  static constexpr std::array Medals{"FRAME1", "FRAME2", "FRAME3"}, Dots{"DOT1", "DOT2", "DOT3"};
  constexpr size_t MostRewards = Dots.size() + 1;
  const auto& band = **data.Get<std::shared_ptr<BattlePointEventRankingRewardInfo>>();
  // The end of the band decides: 3 to 3 gets the third medal, 4 to 10 gets FRAMEN and its ranks as
  // text. The open end -1 has to be ruled out by itself, since it is less than 3 as well.
  const bool hasMedal = band.toRank != -1 && band.toRank <= std::ssize(Medals);
  for (int32_t rank = 1; const char* medal : Medals)
    _Part(medal)->SetActive(rank++ == band.fromRank && hasMedal);
  _Part("FRAMEN")->SetActive(!hasMedal);
  _Label("TXT_RANK")->SetText(hasMedal ? "" : BandText(band));

  // The rewards stand around the middle of the four places, with a dot between neighbours.
  const Vector3 first = _PlaceOf("MID_RANK_UNIT_REF_ITEM_1"), last = _PlaceOf("MID_RANK_UNIT_REF_ITEM_4");
  // Four places have three gaps between them, hence the division by 3.
  const Vector3 step = (last - first) / static_cast<float>(MostRewards - 1);
  // Capped at four, which also keeps the unsigned subtraction in the loop below from going under
  // zero.
  const size_t count = std::min(band.rewards.size(), MostRewards);
  std::vector<Vector3> places;
  // The offset in steps is (2i + 4 - count) / 2. One reward stands at 1.5, two at 1 and 2, three
  // at 0.5, 1.5 and 2.5, four at 0 to 3. Dividing as a float keeps the halves.
  for (size_t i = 0; i < count; ++i)
    places.push_back(first + step * (static_cast<float>(2 * i + MostRewards - count) / 2));
  _ShowRewards(band.rewards, places);
  for (size_t i = 0; i < Dots.size(); ++i) {
    // Three rewards show two dots, one or none show no dot. The same test guards places[i], which
    // has just count entries.
    _Part(Dots[i])->SetActive(i + 1 < count);
    if (i + 1 < count) _Part(Dots[i])->SetLocalPosition(places[i] + step / 2);
  }
}

// ---- Classes

void AdventureClassRewardView::Init() {
  _Build("UI_D13_1", "UI_D13", {"UNIT"});
  _layout.UseDialogSprite("BG", "LIST_BG2");
  _layout.UseDialogSprite("UNIT_FRAME", "LIST_UNIT_FRAME");
  // The background is named as an exception here.
  _groupMid = AdventureLayout::Gather("GroupMid", Object(), {_layout.Layer("BG")});
  _listPrefab = _MakeList(_groupMid, "REF_SCROLLVIEW",
                          _layout.Folder("UNIT")->AddComponent<AdventureClassRewardViewUnit>(), "UNIT_FRAME",
                          "REF_UNIT2");
}

void AdventureClassRewardView::Reset(const CV::ViewOptions&) {
  const UserStageLogic* stages = UserStageLogic::GetInstance();
  const std::shared_ptr<ZoneInfo> zone = stages->GetFirstZoneWithType(ZoneType::Normal);
  // Without a normal zone the list is filled with nothing, which also removes the rows of an
  // earlier opening.
  _listPrefab->RefreshListWithData(
      zone ? stages->GetRankingRewardInfoByZoneId(zone->id) : ZoneRankingController::Rewards(), true);
  _groupMid->GetComponent<engine::Widget>()->SetAlpha(0);
}

engine::Routine AdventureClassRewardView::OnTransitionIn() {
  _layout.FadeHeading(0, 1);
  co_await BaseView::OnTransitionIn();
  _SlideIn(_groupMid);
  // The slide isn't awaited itself, so this wait keeps the transition from ending while it has
  // barely begun.
  co_await engine::Seconds(Seconds);
}

void AdventureClassRewardViewUnit::ItemCreate(const engine::Value& data) {
  const auto& change = **data.Get<std::shared_ptr<ZoneRankingReward>>();
  // A copy, because ReplaceAll changes its string in place and the record is read-only here.
  std::string title = change.title;
  Locale::ReplaceAll(&title, " -> ", " → ");
  _Label("TXT_TITLE")->SetText(title);
  _ShowRewards(change.rewards, {_PlaceOf("UNIT_REF_ICON1"), _PlaceOf("UNIT_REF_ICON2")});
}
