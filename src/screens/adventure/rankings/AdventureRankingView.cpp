/*
 * Shows one list whose rows come from a zone's ranking or, in hell, from a guild ranking. Reset
 * reads the options, loads one of the two, leaves the other null and picks the first page; later a
 * tap on a tab or guild icon changes _currentPage or _currentGuildIndex and may turn the page.
 * Either way _RefreshList gets its rows from _GetRankList, and ItemCreate fills a row, asking the
 * view for the column shift and whether the row is the player's own. _isEvent must be set before
 * captions or rows are placed, since ShiftOf reads it.
 */
#include "screens/adventure/rankings/AdventureRankingView.h"

#include "app/FontManager.h"
#include "data/stages/Ranking.h"
#include "guild/GuildController.h"
#include "guild/emblems/GuildIconManager.h"
#include "server/logic/UserStageLogic.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Vector3;
using Page = AdventureRankingView::Page;
using Shortcuts = CV::ShortcutExtensions;

DESCRIBE(AdventureRankingView, RankingScreen)
DESCRIBE(AdventureRankingViewUnit, RankingRow)

namespace {

// `layer` names both the button and its label, `key` is the text on it, and `pointsCaption` heads
// the points column while the page is open. `isOfHell` decides for which kind of ranking the tab
// is visible.
struct Tab {
  Page page;
  const char *layer, *key, *pointsCaption;
  bool isOfHell;
};
constexpr Tab Tabs[] = {{Page::myRank, "TOP_BTN_MINE", "UI_D02_5", "UI_D02_4", false},
                        {Page::top, "TOP_BTN_TOP", "UI_D02_6", "UI_D02_4", false},
                        {Page::guildMember, "BTN_GuildMember", "UI_D02_11", "UI_D02_14", true},
                        {Page::guildRank, "BTN_GuildRank", "UI_D02_12", "UI_D02_15", true},
                        {Page::guildTop, "BTN_GuildTop", "UI_D02_13", "UI_D02_15", true}};

constexpr AdventureLayout::Style RankingStyles[] = {
    {"TOP_TXT_RANK", "UI_D02_2", "2A5278"},   {"TOP_TXT_NAME", "UI_D02_7", "2A5278"},
    {"TOP_TXT_BONUS", "UI_D02_3", "2A5278"},  {"TOP_TXT_POINT", "UI_D02_4", "2A5278"},
    {"TOP_TXT_GUILDNAME", nullptr, "333333"}, {"TOP_TXT_TITLE", "UI_EMainView_1"},
    {"UNIT_TXT_RANK", nullptr, "000000"},
};

// Expects a page that stands in Tabs. Page::none does not, so _ChangeToPage must have stored a
// page first.
const Tab& TabOf(Page page) {
  return *std::ranges::find(Tabs, page, &Tab::page);
}

// Null when the slot holds no guild; callers use that to choose the first page, refuse a tap or
// blank the name.
std::shared_ptr<Guild::UserGuild> GuildIn(int32_t slot) {
  return Guild::GuildController::GetInstance()->GetUserGuild(slot);
}

}  // namespace

// ---- The layout

void AdventureRankingView::Init() {
  _Build("UI_D02_1", "UI_D02", {"UNIT", "TOP"});
  _layout.Dress(RankingStyles);
  _layout.UseDialogSprite("BG", "LIST_BG2");
  // Changes to the UNIT layers belong before _MakeList below, which makes that folder the pattern
  // of the rows and then destroys it.
  _layout.Label("UNIT_TXT_RANK")->SetFont(FontManager::GetInstance()->GetFont(FontManager::FontType::impact));
  for (const char* name : {"UNIT_TXT_NAME", "TOP_TXT_GUILDNAME"}) _layout.Label(name)->SetMarks(false);
  for (const char* column : {"UNIT_TXT_RANK", "UNIT_TXT_NAME", "UNIT_TXT_POINT"})
    _layout.Label(column)->SetMaxLines(1);

  _groupFadein = AdventureLayout::Gather("GroupFadein", Object(), {});
  for (const Tab& tab : Tabs) {
    _layout.Layer(tab.layer)->SetParent(_groupFadein);
    Shortcuts::SetLocalizedText(_layout.Label(tab.layer), tab.key);
  }
  _guildRoot = AdventureLayout::Gather(
      "GuildRoot", _groupFadein,
      {_layout.Layer("TOP_IMG_BG"), _layout.Layer("TOP_TXT_TITLE"), _layout.Layer("TOP_TXT_GUILDNAME")});
  // Slots count from 0 but the layout's places from 1, so slot 0 takes TOP_REF_GUILDICON1.
  for (int32_t slot = 0; auto& icon : _guildIcons) {
    const PsdUIRectInfo& place = _layout.Rect("TOP_REF_GUILDICON" + std::to_string(slot + 1));
    icon = GuildIconManager::GetInstance()->CreateSlot(*this, _guildRoot, place, slot++);
  }

  _groupMid = AdventureLayout::Gather("GroupMid", Object(), {});
  _adjustTopPosGo = AdventureLayout::Gather("AdjustTopPosGo", _groupMid, {_layout.Folder("TOP")});
  _adjustBotPosGo =
      AdventureLayout::Gather("AdjustBotPosGo", _groupMid, {_layout.Layer("BG"), _layout.Layer("TXT_EMPTY")});
  _listPrefab =
      _MakeList(_adjustBotPosGo, "REF_LIST", _layout.Folder("UNIT")->AddComponent<AdventureRankingViewUnit>(),
                "UNIT_FRAME_123", "REF_UNIT2");
}

// The choice of a guild takes its room from the list.
void AdventureRankingView::_SetUpRankTypeLayout() {
  const bool isHell = _currentRankType == RankType::hellRank;
  // The height that the guild icons need, measured between the two rows of tabs. With a room of
  // 60, the captions go down by 60, while the background loses 60 in height and its centre goes
  // down by 30, so its bottom edge stays where it was. Without hell the room is 0, which restores
  // the full size after an earlier opening.
  const float room = isHell ? _layout.Place("TOP_BTN_MINE").y - _layout.Place("BTN_GuildRank").y : 0;
  _adjustTopPosGo->SetLocalPosition({0, -room, 0});
  _adjustBotPosGo->SetLocalPosition({0, -room / 2, 0});
  _layout.Sprite("BG")->SetHeight(static_cast<int>(_layout.Rect("BG").height() - room));
  const PsdUIRectInfo& list = _layout.Rect("REF_LIST");
  _listPrefab->UpdateListSize(static_cast<int>(list.width()), static_cast<int>(list.height() - room));
  for (const Tab& tab : Tabs) _layout.Layer(tab.layer)->SetActive(tab.isOfHell == isHell);
  _UpdateGuildIcon(isHell);
}

void AdventureRankingView::_UpdateGuildIcon(bool show) const {
  _guildRoot->SetActive(show);
  if (!show) return;
  for (int32_t slot = 0; const auto& icon : _guildIcons) icon->ShowGuild(GuildIn(slot++).get());
}

// Zero in an event, whose places are the layout's own. Otherwise, with the caption at x 100 and
// its normal place at 160, the shift is 60. Captions and row cells both add it, which keeps each
// column under its heading.
Vector3 AdventureRankingView::ShiftOf(const char* caption, const char* normalPlace) const {
  return {_isEvent ? 0 : _layout.Place(normalPlace).x - _layout.Place(caption).x, 0, 0};
}

void AdventureRankingView::_SetLayout() const {
  // Starts from the place in the layout, not from the current position, so that shifts do not add
  // up when the screen is opened again.
  for (const auto& [caption, normalPlace] :
       {std::pair("TOP_TXT_NAME", "TOP_REF_NAME_NORMAL"), {"TOP_TXT_POINT", "TOP_REF_POINT_NORMAL"}})
    _layout.Layer(caption)->SetLocalPosition(_layout.Place(caption) + ShiftOf(caption, normalPlace));
  _layout.Layer("TOP_TXT_BONUS")->SetActive(_isEvent);
  _layout.Sprite("TOP_BAR")->SetSprite(_isEvent ? "TOP_BAR" : "TOP_BAR_NORMAL");
}

// ---- Each opening

void AdventureRankingView::Reset(const CV::ViewOptions& options) {
  _currentRankType = options.Get<RankType>("RankType");
  // With no current page, the _ChangeToPage below cannot take the first page for the one already
  // open and skip the refresh.
  _currentPage = Page::none;
  _currentGuildIndex = 0;
  // Both are cleared because _GetRankList and IsMyRankData tell the kind of ranking by which
  // pointer is set; a leftover from the last opening would win over the new one.
  _zoneRanking = nullptr;
  _hellRanking = nullptr;
  _SetUpRankTypeLayout();
  if (_currentRankType == RankType::hellRank) {
    _ShowGuildName(0);
    // A player without a guild in the first slot starts at the top guilds, provided there is a
    // ranking. If it is missing, the member page opens with an empty list.
    _ChangeToPage(SetHellData() && !GuildIn(0) ? Page::guildTop : Page::guildMember, false);
  } else {
    SetZoneData(options.Get<bool>("IS_EVENT"));
    _ChangeToPage(Page::myRank, false);
  }
  // Comes after the data is set, because that is where _isEvent gets its value.
  _SetLayout();
  // Buttons stay dead and both groups invisible until OnTransitionIn has brought them in.
  _isAnimating = true;
  for (const Thing& group : {_groupMid, _groupFadein}) group->GetComponent<engine::Widget>()->SetAlpha(0);
}

bool AdventureRankingView::SetZoneData(bool isEvent) {
  _isEvent = isEvent;
  _zoneRanking = UserStageLogic::GetInstance()->GetZoneRankingByZoneId(viewOptions().Get<int32_t>("zoneId"));
  return _zoneRanking != nullptr;
}

// Hell has no event form, so the bonus column is hidden and the others take their normal places.
bool AdventureRankingView::SetHellData() {
  _isEvent = false;
  _hellRanking = UserStageLogic::GetInstance()->GetHellRankingByZoneId(viewOptions().Get<int32_t>("zoneId"));
  return _hellRanking != nullptr;
}

engine::Routine AdventureRankingView::OnTransitionIn() {
  _layout.FadeHeading(0, 1);
  co_await BaseView::OnTransitionIn();
  for (const Thing& group : {_groupMid, _groupFadein}) _SlideIn(group, 0.25f);
  // Covers the slide of 0.25 seconds as well as the fade, which lasts the full Seconds.
  co_await engine::Seconds(Seconds);
  _isAnimating = false;
  // Waits for the end of the entrance before the dialog appears. A missing hell ranking gets no
  // dialog, just the text for an empty list.
  if (_currentRankType == RankType::normalRank && !_zoneRanking) _ShowMissing();
}

// The base moves the middle group and fades both; this adds the sideways move of the tabs.
engine::Routine AdventureRankingView::OnTransitionOut() {
  engine::Tween::MoveX(_groupFadein, Aside, Seconds);
  return RankingScreen::OnTransitionOut();
}

// ---- Pages

void AdventureRankingView::OnClickButton(Thing button) {
  if (_isAnimating) return;
  for (const Tab& tab : Tabs)
    if (button == _layout.Layer(tab.layer)) _ChangeToPage(tab.page, true);
  for (size_t slot = 0; slot < _guildIcons.size(); ++slot)
    if (button == _guildIcons[slot]->Object()) _SelectGuildButton(static_cast<int32_t>(slot));
}

// The new page is stored before the turn starts, since _RefreshList reads it later, when the old
// rows have faded out. A tap on the open page's tab ends at the comparison.
void AdventureRankingView::_ChangeToPage(Page page, bool animation) {
  for (const Tab& tab : Tabs) _MarkTab(tab.layer, tab.page == page);
  if (std::exchange(_currentPage, page) == page) return;
  animation ? _TurnPage({this, &AdventureRankingView::_RefreshList}) : _RefreshList();
}

void AdventureRankingView::_SelectGuildButton(int32_t index) {
  if (index == _currentGuildIndex || !GuildIn(index)) return;
  _currentGuildIndex = index;
  _ShowGuildName(index);
  // The top guilds are the same whichever guild is chosen, so that page keeps its rows and just
  // the name changes.
  if (_currentPage != Page::guildTop) _TurnPage({this, &AdventureRankingView::_RefreshList});
}

void AdventureRankingView::_ShowGuildName(int32_t index) const {
  const auto guild = GuildIn(index);
  _layout.Label("TOP_TXT_GUILDNAME")->SetText(guild ? guild->name : "");
}

std::vector<AdventureRankingView::Row> AdventureRankingView::_GetRankList() const {
  if (_zoneRanking)
    return _currentPage == Page::top ? _zoneRanking->topHundredList : _zoneRanking->myRankingList;
  if (!_hellRanking) return {};
  if (_currentPage == Page::guildTop) return _hellRanking->topGuildList;
  // These rankings hold one list per guild slot, hence the index of the chosen guild.
  return (_currentPage == Page::guildMember ? _hellRanking->guildMemberRanking
                                            : _hellRanking->guildGuildRanking)
      .at(static_cast<size_t>(_currentGuildIndex));
}

void AdventureRankingView::_RefreshList() {
  const std::vector<Row> rows = _GetRankList();
  _listPrefab->RefreshListWithData(rows, true);
  _layout.Layer("TXT_EMPTY")->SetActive(rows.empty());
  const auto own = std::ranges::find_if(rows, [this](const Row& row) { return IsMyRankData(row); });
  // The list must have its new rows before it can scroll to one of them. Other pages start without
  // this jump, even if the player is among the rows.
  if (_currentPage == Page::myRank && own != rows.end())
    _listPrefab->ShowListItemAsTop(static_cast<int>(own - rows.begin()), false);
  Shortcuts::SetLocalizedText(_layout.Label("TOP_TXT_POINT"), TabOf(_currentPage).pointsCaption);
}

// Compares pointers, not contents: a row is the player's own if it is the very object that the
// ranking also holds as such. Copying the row data would break the highlight and the jump in
// _RefreshList.
bool AdventureRankingView::IsMyRankData(const Row& row) const {
  if (_hellRanking) return std::ranges::count(_hellRanking->myGuildRanking, row) > 0;
  return _zoneRanking && row == _zoneRanking->userRanking;
}

// ---- A row

void AdventureRankingViewUnit::ItemCreate(const engine::Value& data) {
  constexpr int32_t Medals = 3;
  constexpr int64_t MostPointsInFull = 1'000'000'000;
  const auto view = Object()->GetComponentAbove<AdventureRankingView>();
  const AdventureRankingView::Row& row = *data.Get<AdventureRankingView::Row>();

  const auto name = _Label("TXT_NAME"), bonus = _Label("TXT_BONUS"), points = _Label("TXT_POINT");
  name->Object()->SetLocalPosition(_PlaceOf("UNIT_TXT_NAME") +
                                   view->ShiftOf("TOP_TXT_NAME", "TOP_REF_NAME_NORMAL"));
  points->Object()->SetLocalPosition(_PlaceOf("UNIT_TXT_POINT") +
                                     view->ShiftOf("TOP_TXT_POINT", "TOP_REF_POINT_NORMAL"));
  bonus->Object()->SetActive(view->isEvent());
  name->SetText(row->userName);
  // Rounds to one decimal by way of whole tenths: 12.34 becomes 123, shown as 12.3%.
  const long tenths = std::lround(row->userBonus * 10);
  bonus->SetText(std::to_string(tenths / 10) + "." + std::to_string(std::abs(tenths % 10)) + "%");
  // Exactly 1,000,000,000 is still written in full; 1,234,567,000 is shortened to 1,234,567K.
  points->SetText(row->userPoint > MostPointsInFull
                      ? Shortcuts::ToThousandsSeparators(row->userPoint / 1000) + "K"
                      : Shortcuts::ToThousandsSeparators(row->userPoint));

  // Ranks 1 to 3 show a medal sprite in place of the number; any other value, 0 included, is
  // written out.
  const bool hasMedal = row->userRanking >= 1 && row->userRanking <= Medals, isMine = view->IsMyRankData(row);
  const std::string rank = std::to_string(row->userRanking);
  _Part("RANK1")->SetActive(hasMedal);
  if (hasMedal) _Sprite("RANK1")->SetSprite("UNIT_RANK" + rank);
  _Label("TXT_RANK")->SetText(hasMedal ? "" : rank);
  _Label("TXT_RANK")->SetEffectColor(Shortcuts::ToColor(isMine ? "6A5102" : "223A7D"));
  // The player's own row takes precedence over the medal look, here and in the text colours. At
  // rank 2 it keeps the medal but has its own frame.
  _Sprite("FRAME_123")->SetSprite(isMine ? "UNIT_FRAME_MINE" : hasMedal ? "UNIT_FRAME_123" : "UNIT_FRAME_N");
  for (const auto& label : {name, bonus, points})
    label->SetColor(Shortcuts::ToColor(isMine ? "705B02" : hasMedal ? "FFFFFF" : "295389"));
}
