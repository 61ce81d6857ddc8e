/*
 * Lists friends on tabbed pages, where gifts are given or friends are ticked. A tab leads to
 * _ChangeToPage, which slides the old list away, switches _currentPage and calls RefreshList. That
 * empties the list and has _GetDataList ask for the page's friends, and _ShowFriends fills them in
 * when the reply arrives. Rows and buttons take their look from _currentPage, so it must be set
 * before a refresh. Ticks are kept in the data records that the rows share with the view, and
 * touches come in through OnClickButton.
 */
#include "guild/friends/FacebookListView.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "guild/friends/FacebookRequestLogic.h"
#include "guild/friends/PageTab.h"
#include "server/AskServer.h"
#include "server/BaseReply.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Tween;
using ButtonType = DialogButton::ButtonType;
using Motion = CV::TransitionShortcutExtensions;
using Row = FacebookListViewUnit;

DESCRIBE(FacebookListViewUnit, SocialFriendRow, {"view", &Row::view}, {"checkBox", &Row::checkBoxBtn},
         {"tick", &Row::checkBoxTick}, {"give", &Row::giveBtn})
DESCRIBE(FacebookListView, BaseView)

namespace {

constexpr float TabSlideSeconds = 0.3f, TabStep = 100;

void SetLabel(const engine::Ref<engine::Button>& button, const char* key) {
  button->Object()->GetComponent<DialogSpritLabel>()->SetText(key);
}

}  // namespace

void FacebookListViewUnit::ItemCreate(const engine::Value& data) {
  unitData = data.Or(FacebookListViewUnitData::Ptr());
  // The page is read each time a row is filled, so one kind of row serves all pages: a give button
  // on the give page, a checkbox elsewhere.
  const bool gives = view->CurrentPage() == FacebookListView::Page::give;
  giveBtn->SetActive(gives);
  checkBoxBtn->SetActive(!gives);
  checkBoxTick->SetActive(unitData->isTick);
  _Show(*unitData->data);
}

// ---- Building

void FacebookListView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  titleBarOptions = {Locale::Get("UI_J11_1"), 1, true, true, true, true};
  backgroundType = Background::BG01;
  _layout = ScreenLayout("UI_J11");
  _layout.Build(Object(), {"MID", "FADEIN", "MID_UNIT"});
  _groupMid = _layout.Layer("MID");
  _groupFadein = _layout.Layer("FADEIN");
  // The widgets give each group an alpha of its own, which Reset sets to 0 before the groups are
  // faded in.
  for (const Thing& group : {_groupMid, _groupFadein}) group->AddComponent<engine::Widget>();
  _BuildTabs();
  _allBtn = _AddPageButton("BTN_ALL", "UI_J11_6", "FADEIN_REF_BTN_L");
  _sendBtn = _AddPageButton("BTN_SEND", "UI_J11_7", "FADEIN_REF_BTN_R");
  _posBtnR = _layout.Place("FADEIN_REF_BTN_R");
  // Halfway between the two button places, for the page where the send button stands alone. With x
  // at -150 and 150 it is 0.
  _posBtnC = (_layout.Place("FADEIN_REF_BTN_L") + _posBtnR) / 2;
  _BuildList();
}

void FacebookListView::_BuildTabs() {
  _pageInvite = _layout["FADEIN_BTN_INVITE"]->uiButton;
  // The invite tab is the pattern for the other two, so it is dressed before it is copied.
  PageTab::Dress(_pageInvite);
  _pageGive = PageTab::Copy(_pageInvite, "BTN_GIVE", _layout.Place("FADEIN_REF_GIVE"));
  _pageRequest = PageTab::Copy(_pageInvite, "BTN_REQUEST", _layout.Place("FADEIN_REF_REQUEST"));
  for (const auto& [tab, key] : {std::pair(_pageInvite, "UI_J11_2"), std::pair(_pageGive, "UI_J11_3"),
                                 std::pair(_pageRequest, "UI_J11_4")})
    CV::ShortcutExtensions::SetLocalizedText(PageTab::LabelOf(tab), key);
  // Hidden after the copies are made, so that they don't start out inactive. The tab still takes
  // part in the loops over all three.
  _pageInvite->Object()->SetActive(false);
}

FacebookListView::Button FacebookListView::_AddPageButton(const char* name, const char* label,
                                                          const char* place) {
  // The parent is the middle group, so these buttons slide and fade together with the list.
  return CV::SharedComponents::ShareGameObject(_groupMid, _layout.Rect(place), name, ButtonType::BottomLongOK,
                                               label, true)
      ->GetComponent<engine::Button>();
}

void FacebookListView::_BuildList() {
  auto row = _layout.Layer("MID_UNIT")->AddComponent<Row>();
  // The row is given its view and its buttons before the list is made from it, as ItemCreate uses
  // them without a check.
  row->view = this;
  row->checkBoxBtn = _layout.Layer("MID_UNIT_BTN_CHECKBOX");
  row->checkBoxTick = _layout.Layer("MID_UNIT_TICK");
  row->giveBtn = CV::SharedComponents::ShareGameObject(row->Object(), _layout.Rect("MID_UNIT_REF_BTN_GIVE"),
                                                       "giveButton", ButtonType::smallBlue, "UI_J11_5", true);
  row->Build(_layout, "MID_UNIT");
  AutoSetupUIEventHandler(row->Object());

  const PsdUIRectInfo& frame = _layout.Rect("MID_FRAME");
  // Spacing of neighbouring rows in the layout. The row's height is taken off below to get the gap
  // for the list.
  const float step = _layout.Place("MID_REF_UNIT2").y - _layout.Place("MID_REF_UNIT3").y;
  _listPrefab =
      SimpleListPrefab::CreatePrefab(static_cast<int>(frame.width()), static_cast<int>(frame.height()) - 12,
                                     row, _dataList, this, true, static_cast<int>(step) - row->height);
  _listPrefab->Object()->SetParent(_groupMid, engine::SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(frame.GetPos(0) - engine::Vector3{0, 6, 0});
  engine::Destroy(row->Object());
}

// ---- Coming and going

void FacebookListView::Reset(const CV::ViewOptions&) {
  // Forgets the page of an earlier visit. If that had been the give page, _ChangeToPage would
  // return early and the list wouldn't be read anew.
  _currentPage = Page::none;
  _ChangeToPage(_pageGive);
  for (const Thing& group : {_groupMid, _groupFadein}) group->GetComponent<engine::Widget>()->SetAlpha(0);
}

engine::Routine FacebookListView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  // The middle group isn't faded in here, as the page change begun in Reset does that once its
  // first slide is over.
  Motion::Fade(_groupFadein, 0, 1, TabSlideSeconds);
  co_await engine::Seconds(TabSlideSeconds);
}

engine::Routine FacebookListView::OnTransitionOut() {
  Tween::MoveX(_groupMid, TabStep, TabSlideSeconds);
  for (const Thing& group : {_groupMid, _groupFadein}) Motion::Fade(group, 1, 0, TabSlideSeconds);
  // The slide and the fades run on their own, so this waits for as long as they take before the
  // base class goes on.
  co_await engine::Seconds(TabSlideSeconds);
  co_await BaseView::OnTransitionOut();
}

bool FacebookListView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView("BredStoryView");
  return true;
}

// ---- Pages

void FacebookListView::_ChangeToPage(const Button& button) {
  for (const Button& tab : {_pageInvite, _pageGive, _pageRequest}) {
    PageTab::Mark(tab, tab == button);
    PageTab::LabelOf(tab)->SetColor(CV::ShortcutExtensions::ToColor(tab == button ? "ffffff" : "6699cc"));
  }
  const Page page = button == _pageGive ? Page::give : button == _pageRequest ? Page::request : Page::invite;
  if (page == _currentPage) return;
  // Holds off touches until the second slide has ended, so no other page change can start by touch
  // in between.
  _isAnimating = true;
  auto show = [this, page] {
    _currentPage = page;
    RefreshList(true, true);
    Motion::Fade(_groupMid, 0, 1, TabSlideSeconds);
    Tween::MoveX(_groupMid, 0, TabSlideSeconds)->OnComplete({this, [this] { _isAnimating = false; }});
  };
  Motion::FadeTo(_groupMid, 0, TabSlideSeconds);
  Tween::MoveX(_groupMid, TabStep, TabSlideSeconds)->OnComplete({this, show});
}

void FacebookListView::RefreshList(bool getList, bool toTop) {
  // The old rows vanish at once, and the list stays empty until the reply comes. Without getList
  // the records stay, and their ticks with them.
  if (getList) _dataList.clear();
  _listPrefab->RefreshListWithData(_dataList, toTop);
  if (getList) _GetDataList();
  // On a list just emptied this turns the send button off and puts the label for ticking all on
  // the other button.
  if (_currentPage == Page::request) SetRequestAllBtn();
}

void FacebookListView::_GetDataList() {
  const bool gives = _currentPage == Page::give;
  // The request page has both buttons, the give page just the send button in the centre, and the
  // invite page neither.
  _allBtn->Object()->SetActive(_currentPage == Page::request);
  _sendBtn->Object()->SetActive(_currentPage != Page::invite);
  _sendBtn->Object()->SetLocalPosition(gives ? _posBtnC : _posBtnR);
  // Stays off while the friends are being fetched. _ShowFriends turns it on for the give page, and
  // SetRequestAllBtn for the request page.
  _sendBtn->SetEnabled(false);
  SetLabel(_sendBtn, gives ? "UI_J11_10" : "UI_J11_9");

  const FacebookRequestLogic* gifts = FacebookRequestLogic::GetInstance();
  // Each load takes the next number, and a reply counts only while its number is still the latest.
  // If load 3 is under way when a tab starts load 4, the reply to 3 is dropped instead of adding
  // its friends to the wrong page.
  const engine::Action<> show(this, [this, gifts, gives, load = ++_loads] {
    if (load == _loads) _ShowFriends(gives ? gifts->GetRequestList() : gifts->GetRequestableFriendList());
  });
  // A request of somebody who isn't in the friend list gets no row.
  auto ask = [gifts, gives](const engine::Action<>& then) {
    if (!gives) return gifts->RequestRequestableFriends(then);
    // The two requests run one after the other, so the friends are known by the time the request
    // list is read.
    gifts->RequestAllFriendInfos([gifts, then] { gifts->RequestRequestList(then); });
  };
  if (_currentPage != Page::invite) AskServer(ask, show, show);  // the old list is better than none
}

void FacebookListView::_ShowFriends(const FacebookRequestController::Friends& friends) {
  // Adds to the list without clearing it, and relies on RefreshList having emptied it when this
  // load began.
  for (const FacebookRequestFriend::Ptr& one : friends)
    _dataList.push_back(std::make_shared<FacebookListViewUnitData>(FacebookListViewUnitData{one}));
  if (_currentPage == Page::give) _sendBtn->SetEnabled(!_dataList.empty());
  _listPrefab->RefreshListWithData(_dataList, true);
}

bool FacebookListView::_AreAllTicked() const {
  // The check for an empty list is needed because all_of is true when there is nothing to test.
  return !_dataList.empty() && std::ranges::all_of(_dataList, &FacebookListViewUnitData::isTick);
}

void FacebookListView::SetRequestAllBtn() {
  // The label tells what the next touch will do: clear the ticks if all are set, otherwise set
  // them all. One tick is enough to turn on sending.
  SetLabel(_allBtn, _AreAllTicked() ? "UI_J11_8" : "UI_J11_7");
  _sendBtn->SetEnabled(std::ranges::any_of(_dataList, &FacebookListViewUnitData::isTick));
}

// ---- Touches

// Asking happens on the social network, which can't be reached: the request page sends nothing.
void FacebookListView::OnClickButton(Thing button) {
  if (_isAnimating) return;
  for (const Button& tab : {_pageInvite, _pageGive, _pageRequest})
    if (button == tab->Object()) return _ChangeToPage(tab);
  // Looked up for any button, but used just by the two that sit inside a row.
  const engine::Ref<Row> row = button->GetComponentAbove<Row>();
  if (button->Name() == "giveButton") {
    _Give({row->unitData->data});
    RefreshList(true, false);
  } else if (button->Name() == "BTN_CHECKBOX") {
    // The tick goes into the record as well as the picture, because a row that is filled again
    // takes it from there.
    row->unitData->isTick = !row->unitData->isTick;
    row->checkBoxTick->SetActive(row->unitData->isTick);
    SetRequestAllBtn();
  } else if (button->Name() == "BTN_ALL") {
    // With 2 of 5 ticked the first touch ticks all 5, and the next one clears them. The refresh
    // keeps the place in the list and also updates both buttons.
    const bool ticks = !_AreAllTicked();
    for (const auto& one : _dataList) one->isTick = ticks;
    RefreshList(false, false);
  } else if (button->Name() == "BTN_SEND" && _currentPage == Page::give) {
    // Answers the whole request list, as there are no checkboxes on the give page.
    _Give(FacebookRequestLogic::GetInstance()->GetRequestList());
  }
}

void FacebookListView::_Give(const FacebookRequestController::Friends& friends) {
  auto tell = [this](const Server::Json::BaseJson& reply) {
    // A respond value other than 1 is a refusal: it is shown, and the list isn't read again from
    // here.
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    auto info = DialogInfo::OfMessage("UI_J11_10", "UI_J11_11");
    info->AddBottomButton(ButtonType::BottomOK);
    // The list is read anew when the player closes the message, without jumping to the top.
    info->dismissCallback = {this, [this] { RefreshList(true, false); }};
    DialogController::Show(info);
  };
  FacebookRequestLogic::GetInstance()->ReplyRequest(friends, {this, tell});
}
