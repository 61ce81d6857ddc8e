/*
 * Lets the player choose a helper from a list that the server sends. Init builds the row template
 * and the list once; Reset empties the list and puts the content out of sight; after the
 * transition _GetDataList asks for the helpers and opens the first page, which slides in. A
 * pressed row reaches OnClickMember, which hands its card to the option "CallBack", and in the
 * tutorial also goes on to the team view. _isAnimating blocks presses while a page changes. Rows
 * borrow their card icons from CardIconManager and give them back in ItemClearUp.
 */
#include "screens/adventure/team/HelperListView.h"

#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/StageReplies.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using CV::ViewController;
using engine::Button;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(HelperListItem, SimpleOptionItem, {"view", &HelperListItem::view}, {"frame", &HelperListItem::frame},
         {"button1", &HelperListItem::_inBtn1}, {"button2", &HelperListItem::_inBtn2},
         {"name", &HelperListItem::nameLBL}, {"limit", &HelperListItem::limitLBL},
         {"friendPoint", &HelperListItem::friendPointLBL}, {"endTime", &HelperListItem::endTimeLBL},
         {"price", &HelperListItem::priceLBL}, {"currencyIcon", &HelperListItem::currencyIcon},
         {"buy", &HelperListItem::buyGo}, {"mask", &HelperListItem::mask},
         {"iconPos", &HelperListItem::iconPos}, {"height", &HelperListItem::height})
DESCRIBE(HelperListView, BaseView)

namespace {

// The content waits HelperStep to the side while hidden, and moves to 0 as it fades in.
constexpr float HelperSlideSeconds = 0.3f, HelperStep = 100;

}  // namespace

// ---- A row

void HelperListItem::ItemCreate(const engine::Value& data) {
  // The flag is cleared in the same step, so a row that is filled again for another helper isn't
  // added to the view twice.
  if (std::exchange(_isNewUnit, false) && view) view->AddUnitInView(this);
  // The entry has to hold a card: unitData is read below without a test for null.
  unitData = data.Or(std::shared_ptr<HelperCardItem>());
  // The icon is borrowed at the first filling and kept for later ones, so its parent, place and
  // size are set just once.
  if (!icon) {
    icon = CardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(frame->Object(), SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(iconPos);
    icon->SetIconSize(100);
    icon->SetDepth(100);
    icon->LetTouchesThrough();
  }
  // A card that isn't in use has no tutor to show, so its icon is hidden and not set up.
  icon->Object()->SetActive(unitData->IsUse());
  if (unitData->IsUse()) icon->SetupTutor(unitData->MakeTutor());
  icon->SetEventBonus(0);  // only the player's own friends bring one
  nameLBL->SetText(unitData->name);
  ExtentionInit();
}

void HelperListItem::ExtentionInit() {
  // In the tutorial the friend points are left blank. A row without a view counts as outside it.
  const bool isPaid = !view || !view->IsTutorial();
  friendPointLBL->SetText(isPaid ? "もらえるフレンドポイント:" + std::to_string(unitData->friend_point) : "");
  limitLBL->SetText("");
  endTimeLBL->SetText("最終ログイン:" + UnixTime::ConvYYYYMMDD(unitData->last_unix_time));
}

void HelperListItem::ItemClearUp() {
  // The exchange empties the field, so a second call does nothing and the next ItemCreate borrows
  // a new icon.
  if (icon) CardIconManager::GetInstance()->Return(std::exchange(icon, {}));
}

// ---- The layout

void HelperListView::Init() {
  headerComponent = titleBarComponent = CV::ViewComponentState::Top;
  footerComponent = CV::ViewComponentState::Show;
  bannerComponent = CV::ViewComponentState::Hide;
  // Must be set before _PSDLoading, which copies the title into its label.
  titleBarOptions = {.title = "助っ人選択"};
  _PSDLoading();
  InitListUnitPrefab();
  _ListPrefabInitialization();
  // The template goes last, because making the list still needs it and its height.
  engine::Destroy(_unitPrefab->Object());
}

void HelperListView::_PSDLoading() {
  _layout = ScreenLayout("helper_select_view");
  _layout.Build(Object(), {"MID", "MID_UNIT", "MID_FADEIN", "MID_FADEIN_ROLL", "MID_FADEIN_PANEL"});
  for (const char* ofFriends : {"MID_FADEIN_PANEL", "MID_FRIENDS_BG"})
    _layout.Layer(ofFriends)->SetActive(false);
  _layout.Label("TITLE_TXT")->SetText(titleBarOptions.title);
  _groupMid = _layout.Layer("MID");
  _groupFadein = _layout.Layer("MID_FADEIN");
  // Reset sets the alpha of both groups through these widgets, so they must exist before the first
  // opening.
  for (const Thing& group : {_groupMid, _groupFadein}) group->AddComponent<engine::Widget>();

  // Writes the button and the label of one tab into the two fields it is given.
  auto takePage = [this](const std::string& name, Ref<Button>* button, Ref<engine::Label>* label) {
    *button = _layout["MID_FADEIN_BTN_" + name]->uiButton;
    _layout["MID_FADEIN_BTN_" + name]->uiSprite->SetKind(engine::SpriteShape::Kind::Sliced);
    *label = _layout.Label("MID_FADEIN_BTN_" + name);
  };
  takePage("COIN", &_pageCoin, &_left_label);
  takePage("ITEM", &_pageItem, &_center_label);
  takePage("SoulRoll", &_pageSoulRoll, &_right_label);
  _BuildRollPanel();
}

void HelperListView::_BuildRollPanel() {
  constexpr const char* Rolls[] = {"0003S", "0057S", "0058S", "0059S", "0060S", "0061S"};
  constexpr size_t Columns = 3;
  _rollGroup = _layout.Layer("MID_FADEIN_ROLL");
  Thing sample = _layout.Layer("MID_FADEIN_ROLL_TXT_NUM");
  // The icon is put under the sample first, so that each copy brings its own, which Find("ICON")
  // then picks out.
  _layout.Move("MID_FADEIN_ROLL_ICON", sample);
  // One vector serves both directions: its x is the distance of columns, its y that of rows.
  engine::Vector3 step = _layout.Place("MID_FADEIN_ROLL_REF_2") - _layout.Place("MID_FADEIN_ROLL_REF_1");
  for (size_t i = 0; i < std::size(Rolls); ++i) {
    // Six icons in three columns: index 4 gives row 1 and column 1, so it lies one step across and
    // one step along y from the sample.
    auto [row, column] = std::pair(i / Columns, i % Columns);
    Thing cell = sample->Copy(_rollGroup);
    cell->SetLocalPosition(sample->LocalPosition() + engine::Vector3{step.x * static_cast<float>(column),
                                                                     step.y * static_cast<float>(row), 0});
    cell->Find("ICON")->GetComponent<engine::SpriteWidget>()->Show(
        RewardIconManager::GetInstance()->GetCommonAtlas(), Rolls[i]);
    _rollNumLbl.push_back(cell->GetComponent<engine::Label>());
  }
  // Not before the loop is done, since the copies and their places are taken from it.
  engine::Destroy(sample);
  _rollGroup->SetActive(false);
}

void HelperListView::InitListUnitPrefab() {
  _SetUpRow(_layout.Layer("MID_UNIT")->AddComponent<HelperListItem>());
}

void HelperListView::_SetUpRow(Ref<HelperListItem> row) {
  _unitPrefab = row;
  row->view = this;
  row->frame = _layout["MID_UNIT_BTN_FRAME"]->uiButton;
  row->nameLBL = _layout.Label("MID_UNIT_TXT_NAME");
  row->nameLBL->SetMarks(false);
  row->limitLBL = _layout.Label("MID_UNIT_TXT_LIMIT");
  row->friendPointLBL = _layout.Label("MID_UNIT_TXT_FRIENDPOINT");
  row->endTimeLBL = _layout.Label("MID_UNIT_TXT_ENDTIME");
  row->_inBtn1 = _layout["MID_UNIT_BTN_Sort1"]->uiButton;
  row->_inBtn2 = _layout["MID_UNIT_BTN_Sort2"]->uiButton;
  row->priceLBL = _layout.Label("MID_UNIT_TXT_PRICE");
  row->currencyIcon = _layout.Layer("MID_UNIT_COIN");
  row->buyGo = _layout.Layer("MID_UNIT_BUY");
  _layout.Move("MID_UNIT_TXT_BUY", row->buyGo);
  row->mask = _layout.Layer("MID_UNIT_END_MASK");
  // These parts are wired up but hidden in the template.
  for (const Thing& part :
       {row->_inBtn1->Object(), row->_inBtn2->Object(), row->currencyIcon, row->buyGo, row->mask})
    part->SetActive(false);

  row->frame->Object()->GetComponent<engine::SpriteWidget>()->SetKind(engine::SpriteShape::Kind::Sliced);
  // The frame holds all that belongs to the row, and lies at its origin.
  Thing frame = row->frame->Object();
  // Kept before the frame is moved to zero, as the icon's place below still needs it.
  engine::Vector3 origin = frame->LocalPosition();
  // Goes through a copy of the children, since SetParent changes the very list that would be
  // walked.
  for (SceneObject* part : std::vector(row->Object()->Children()))
    if (Thing(part) != frame) part->SetParent(frame);
  frame->SetLocalPosition({});
  // The icon will be a child of the frame, so its place is counted from there. With the reference
  // at x = -200 and the frame at x = 20, it becomes -220.
  row->iconPos = _layout.Place("MID_UNIT_REF_ICON") - origin;
  row->height = static_cast<int32_t>(_layout.Rect("MID_UNIT_BTN_FRAME").height());
  AutoSetupUIEventHandler(row->Object());
}

void HelperListView::_ListPrefabInitialization() {
  const PsdUIRectInfo& area = _layout.Rect("MID_REF_SCROLLVIEW");
  float step = _layout.Place("MID_REF_UNIT_2").y - _layout.Place("MID_REF_UNIT_3").y;
  // The list wants the gap between rows, not their distance: rows 130 apart and 120 high leave 10.
  _listPrefab = SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()),
                                               static_cast<int>(area.height()), _unitPrefab, _helperList,
                                               this, true, static_cast<int>(step) - _unitPrefab->height);
  _listPrefab->Object()->SetParent(_groupMid, SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
}

// ---- Each opening

void HelperListView::Reset(const CV::ViewOptions& options) {
  if (auto area = Object()->GetComponent<engine::TouchArea>()) area->SetEnabled(false);
  for (const Thing& group : {_groupMid, _groupFadein}) group->GetComponent<engine::Widget>()->SetAlpha(0);
  _groupMid->SetLocalPosition({HelperStep, 0, 0});
  // With no page current, the coin page counts as a change when the list arrives, and so it is
  // shown again at each opening.
  _currentPage = Page::none;
  _isAnimating = false;
  // The key's presence is enough; its value isn't read.
  is_tutorial = options.IsKeyExist("TUTORIAL");
  _helperList.clear();
  // Shows the emptied list at once, so no helpers of an earlier opening are left while the server
  // is asked.
  RefreshList(false, true);
}

engine::Routine HelperListView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  co_await engine::Seconds(HelperSlideSeconds);
  _GetDataList();
}

engine::Routine HelperListView::OnTransitionOut() {
  _SlideOut();
  co_await engine::Seconds(HelperSlideSeconds);
  co_await BaseView::OnTransitionOut();
}

void HelperListView::_GetDataList() {
  auto onReply = [this](const Server::Json::MainLineHelperJson& reply, const engine::Action<>& onListed) {
    // The answer can arrive while the view is closing. It is then acknowledged, but the list stays
    // as it is.
    if (_InternalIsInExitingStates()) return onListed();
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    onListed();
    // Cleared before filling, so a second answer replaces the helpers instead of adding to them.
    _helperList.clear();
    // A missing list is treated as an empty one, and records that don't make a valid card are
    // dropped.
    for (const std::string& record : reply.data.helperList.value_or(std::vector<std::string>()))
      if (auto offer = std::make_shared<HelperCardItem>(record); offer->IsValid())
        _helperList.push_back(offer);
    // The tutorial must not stop at an empty list, so it goes on without a helper. Elsewhere the
    // empty page is shown.
    if (is_tutorial && _helperList.empty()) return _GoOnAlone();
    _ChangeToPage(_pageCoin);
  };
  auto ask = [this, onReply](const engine::Action<>& onListed) {
    API::MainLineHelper(0, "", {this, [=](const auto& reply) { onReply(reply, onListed); }});
  };
  AskServer(ask, {}, {this, &HelperListView::_LeaveEmptyPage});
}

void HelperListView::_LeaveEmptyPage() {
  // A view that is already leaving must not trigger a second step back.
  if (!_InternalIsInExitingStates()) ViewLogic::GetInstance()->OnBackButtonEvent();
}

void HelperListView::_ReturnCardIcon() {
  for (const Ref<HelperListItem>& row : _unitList)
    if (row) row->ItemClearUp();
}

// ---- Pages

void HelperListView::_ChangeToPage(Ref<Button> button) {
  _ChangeToPageExtend(button);
  // A button that is none of the three keeps the current page, and the next test then ends the
  // call.
  Page page = button == _pageCoin       ? Page::coin
              : button == _pageItem     ? Page::item
              : button == _pageSoulRoll ? Page::soulRoll
                                        : _currentPage;
  if (page == _currentPage) return;
  _isAnimating = true;
  // The coin page is opened from the hidden state that Reset leaves, so there is nothing to slide
  // out. The other pages wait until the old content is gone.
  if (page == Page::coin)
    _ShowPage(page);
  else
    _SlideOut()->OnComplete({this, [this, page] { _ShowPage(page); }});
}

void HelperListView::_ShowPage(Page page) {
  _currentPage = page;
  // The list is refilled before the fade begins, so the change of rows isn't seen.
  RefreshList(true, true);
  Motion::Fade(_groupMid, 0, 1, HelperSlideSeconds);
  // Presses are accepted again once the content has arrived.
  Tween::MoveX(_groupMid, 0, HelperSlideSeconds)->OnComplete({this, [this] { _isAnimating = false; }});
}

engine::NewTween HelperListView::_SlideOut() const {
  Motion::FadeTo(_groupMid, 0, HelperSlideSeconds);
  // Fade and move run side by side for the same time. The move is returned so that a caller can
  // hang the next step on its end; OnTransitionOut waits for that time instead.
  return Tween::MoveX(_groupMid, HelperStep, HelperSlideSeconds);
}

void HelperListView::RefreshList(bool, bool toTop) {
  // The three tabs are hidden at each refresh.
  for (const Ref<Button>& page : {_pageCoin, _pageItem, _pageSoulRoll}) page->Object()->SetActive(false);
  _listPrefab->RefreshListWithData(_helperList, toTop);
}

// ---- Choosing

void HelperListView::OnClickButton(Thing button) {
  // Just the frame of a row reacts. Since _SetUpRow puts the row's other parts under the frame,
  // the row itself is found by looking upwards from it.
  if (_isAnimating || button->Name() != "BTN_FRAME") return;
  if (Ref<HelperListItem> row = button->GetComponentAbove<HelperListItem>()) OnClickMember(row->unitData);
}

void HelperListView::_GoOnAlone() {
  auto nobody = std::make_shared<HelperCardItem>();
  // An empty card stands for no helper, so the usual path and its callback can be used without a
  // null.
  nobody->SetUnSelectData();
  OnClickMember(nobody);
}

void HelperListView::OnClickMember(std::shared_ptr<HelperCardItem> card) {
  // The option has to be given by whoever opens this view, and it is told of the choice first.
  // Outside the tutorial, what follows is left to it.
  viewOptions().Get<OnChosen>("CallBack")(card);
  if (!is_tutorial) return;
  // Applied before the switch, so the team view finds the support card in place. The card for no
  // helper is passed over.
  if (card->IsUse()) UserTeamLogic::GetInstance()->ApplyHelperCard(card);
  ViewController::GetInstance()->SwitchView("AdventureTeamView", {{"Flow", AdventureTeamView::Flow::Single}});
}

bool HelperListView::OnBackButtonEvent() {
  ViewController::GetInstance()->PopView();
  return true;
}
