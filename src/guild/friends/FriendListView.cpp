/*
 * Runs the friend list screen. One server reply brings four lists, which become cards by tab and
 * are shown a page at a time. _LoadLists forgets the current page, asks, and then switches to the
 * wanted tab; _ChangeToPage marks that tab, slides the old page out and shows the new one.
 * Meanwhile a routine started after the fade passes further replies to _OnLook, which replaces
 * lists whose players have changed. The sort order lives in static globals and in the preferences.
 * A page's value is its tab's index plus one.
 */
#include "guild/friends/FriendListView.h"

#include <algorithm>

#include "engine/platform/Preferences.h"
#include "guild/friends/FriendReplies.h"
#include "guild/friends/FriendWatch.h"
#include "guild/friends/PageTab.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Button;
using engine::Ref;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(FriendListItem, HelperListItem)
DESCRIBE(FriendListView, HelperListView)

namespace {

constexpr float FriendSlideSeconds = 0.3f;

// The cast is unchecked. It holds because ValidCards and _Search put nothing but FriendCardItems
// into the tabs.
const FriendCardItem& AsFriend(const std::shared_ptr<HelperCardItem>& card) {
  return static_cast<const FriendCardItem&>(*card);
}

// In the order of their pages, before that of the search.
using FriendLists = Server::Json::FriendListJson::Data;
// Four entries for five tabs: loops over this table leave the search result, in the last tab,
// alone.
constexpr Server::Json::TextList FriendLists::*FriendListsByPage[] = {
    &FriendLists::friends, &FriendLists::request, &FriendLists::receive, &FriendLists::blacklist};

FriendListView::Cards ValidCards(const std::optional<std::vector<std::string>>& records) {
  FriendListView::Cards cards;
  for (const std::string& record : records.value_or(std::vector<std::string>()))
    if (auto card = std::make_shared<FriendCardItem>(record); card->IsValid()) cards.push_back(card);
  return cards;
}

}  // namespace

void FriendListItem::ExtentionInit() {
  friendPointLBL->Object()->SetActive(false);
  endTimeLBL->SetText(unitData->last_login_time.empty()
                          ? ""
                          : "最終ログイン " + UnixTime::ConvYYYYMMDD(unitData->last_unix_time));
  limitLBL->SetText(AsFriend(unitData).favorite ? "★" : "");
}

// ---- Building

void FriendListView::Init() {
  *sort_type = engine::Preferences::GetInt(sort_key);
  *sort_dir = engine::Preferences::GetInt(dir_key);
  HelperListView::Init();
  titleBarOptions.title = "フレンド";
  _layout.Label("TITLE_TXT")->SetText(titleBarOptions.title);

  const PsdUIRectInfo& area = _layout.Rect("MID_REF_FRIENDS");
  _listPrefab->UpdateListSize(static_cast<int>(area.width()), static_cast<int>(area.height()));
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
}

void FriendListView::_PSDLoading() {
  HelperListView::_PSDLoading();
  _layout.Layer("MID_FADEIN_PANEL")->SetActive(true);
  _layout.Layer("MID_BG")->SetActive(false);
  _layout.Layer("MID_FRIENDS_BG")->SetActive(true);
  _contLbl = _layout.Label("MID_FADEIN_PANEL_TXT_TAP");

  for (const Ref<Button>& tab : {_pageCoin, _pageItem, _pageSoulRoll}) PageTab::Dress(tab);
  const float y = _pageItem->Object()->LocalPosition().y;
  _pageSoulRoll->Object()->SetLocalPosition({200, y, 0});
  const std::pair<Ref<Button>, const char*> tabs[] = {
      {_pageCoin, "フレンド"},
      {_pageItem, "申請中"},
      {_pageSoulRoll, "承認待ち"},
      {PageTab::Copy(_pageItem, "BTN_BlackList", {-200, y, 0}), "BL"},
      {PageTab::Copy(_pageItem, "BTN_FriendSerch", {-200, y + 60, 0}), "検索"}};
  for (size_t i = 0; i < _tabs.size(); ++i) {
    _tabs[i].button = tabs[i].first;
    PageTab::LabelOf(tabs[i].first)->SetText(tabs[i].second);
  }
  // This marks the first tab but doesn't set _currentPage; the page itself is shown once the lists
  // have come.
  _ChangeToPageExtend(_pageCoin);
}

void FriendListView::InitListUnitPrefab() {
  _SetUpRow(_layout.Layer("MID_UNIT")->AddComponent<FriendListItem>());
}

// ---- Coming and going

engine::Routine FriendListView::OnTransitionIn() {
  Motion::Fade(_groupFadein, 0, 1, FriendSlideSeconds);
  co_await engine::Seconds(FriendSlideSeconds);
  _LoadLists(Page::coin);
  _watch = StartRoutine(WatchFriends({this, &FriendListView::_OnLook}));
}

engine::Routine FriendListView::OnTransitionOut() {
  if (_watch) _watch->Stop();
  for (const Thing& group : {_groupMid, _groupFadein}) Motion::FadeTo(group, 0, FriendSlideSeconds);
  co_await engine::Seconds(FriendSlideSeconds);
  _ReturnCardIcon();
}

// ---- Lists

// Where it fails the old lists stay in use, and without any the screen leads back.
void FriendListView::_LoadLists(Page thenShown) {
  // Without this _ChangeToPage would return early when the wanted page is the one already open,
  // and the new cards wouldn't be shown.
  _currentPage = Page::none;
  const engine::Action<> show{
      this, [this, thenShown] { _isListed ? _ChangeToPage(_Tab(thenShown).button) : _LeaveEmptyPage(); }};
  auto onReply = [this](const Server::Json::FriendListJson& reply, const engine::Action<>& onListed) {
    // The answer may come while the screen is leaving; then nothing is changed or shown.
    if (_InternalIsInExitingStates()) return;
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    _isListed = true;
    for (size_t i = 0; i < std::size(FriendListsByPage); ++i)
      _tabs[i].cards = ValidCards(reply.data.*FriendListsByPage[i]);
    _ShowCount();
    onListed();
  };
  auto ask = [this, onReply](const engine::Action<>& onListed) {
    API::FriendList(0, {this, [=](const auto& reply) { onReply(reply, onListed); }});
  };
  AskServer(ask, show, show);
}

void FriendListView::_ShowCount() {
  _contLbl->SetText(std::to_string(_Tab(Page::coin).cards.size()) + "/" +
                    std::to_string(LocalPlayer::Profile().FriendCapacity));
}

// Others may ask, answer or leave while the lists are open.
void FriendListView::_OnLook(const Server::Json::FriendListJson& reply) {
  // Until the first full load there is nothing to compare with, and _LoadLists decides what is
  // shown.
  if (!_isListed) return;
  auto uid = [](const auto& card) { return card->uid; };
  for (size_t i = 0; i < std::size(FriendListsByPage); ++i) {
    Cards cards = ValidCards(reply.data.*FriendListsByPage[i]);
    // Compares the players by uid in any order, so {3, 7} and {7, 3} count as equal and a sorted
    // list isn't disturbed. New details of the same players aren't taken over here either.
    if (std::ranges::is_permutation(_tabs[i].cards, cards, {}, uid, uid)) continue;
    _tabs[i].cards = std::move(cards);
    // The list keeps its place instead of jumping to the top, as the player may be scrolling.
    if (static_cast<size_t>(_currentPage) == i + 1) RefreshList(false, false);
  }
  _ShowCount();
}

void FriendListView::ApplySort(Cards& list) {
  // Being stable, the sort leaves cards that compare equal in the order they had before.
  std::ranges::stable_sort(list, [](const auto& first, const auto& second) {
    return AsFriend(first).ComesBefore(AsFriend(second), static_cast<Sort>(*sort_type), *sort_dir != 0);
  });
}

void FriendListView::SetSort() {
  engine::Preferences::SetInt(sort_key, *sort_type);
  engine::Preferences::SetInt(dir_key, *sort_dir);
  engine::Preferences::Save();
  // The black list and the search result aren't sorted.
  for (Page page : {Page::coin, Page::item, Page::soulRoll}) ApplySort(_Tab(page).cards);
}

void FriendListView::RefreshList(bool, bool toTop) {
  SetSort();
  // While no page is chosen the order is still stored and applied, but nothing is drawn.
  if (_currentPage != Page::none) _listPrefab->RefreshListWithData(_Tab(_currentPage).cards, toTop);
}

// ---- Pages

void FriendListView::_ChangeToPageExtend(Ref<Button> button) {
  for (const Tab& tab : _tabs) {
    PageTab::Mark(tab.button, tab.button == button);
    CV::ShortcutExtensions::AddOutline(
        PageTab::LabelOf(tab.button),
        CV::ShortcutExtensions::ToColor(tab.button == button ? "244c7b" : "666666"));
  }
}

void FriendListView::_ChangeToPage(Ref<Button> button) {
  _ChangeToPageExtend(button);
  // The third tab has index 2 and so gives page 3.
  const auto page = static_cast<Page>(std::ranges::find(_tabs, button, &Tab::button) - _tabs.begin() + 1);
  if (page == _currentPage) return;
  for (const Thing& part : {_contLbl->Object(), _layout.Layer("MID_FADEIN_PANEL_PLATE")})
    part->SetActive(page != Page::BlackList);
  // OnClickButton ignores taps while this is set, so a second change of page can't start during
  // the slide.
  _isAnimating = true;
  _SlideOut()->OnComplete({this, [this, page] { _ShowPage(page); }});
}

void FriendListView::OnClickButton(Thing button) {
  if (_isAnimating) return;
  // Has to stand before the loop: this button is one of the tabs too, and would otherwise open its
  // page without asking for an ID.
  if (button->Name() == "BTN_FriendSerch") return _OpenSearchDialog();
  for (const Tab& tab : _tabs)
    if (tab.button->Object() == button) return _ChangeToPage(tab.button);
  if (button->Name() == "BTN_Sort")
    _OpenChoice(
        "ソート順を選択してください",
        {"レベル", "属性", "HP", "攻撃力", "速度", "ログイン時間", "登録日", "レアリティ", "お気にいり"},
        &*sort_type);
  if (button->Name() == "BTN_Dir") _OpenChoice("並び順を選択してください", {"昇順", "降順"}, &*sort_dir);
  HelperListView::OnClickButton(button);
}
