/*
 * Shows the shop's offers as a list that turns between pages, with page buttons and a panel that
 * counts the player's rolls. Init builds the parts once; Reset hides them, loads the offers and
 * starts a turn to the wanted page, and that turn is what makes the list visible. _GetDataList
 * sorts the offers by page, and RefreshList brings buttons, list and counts in line with
 * _currentPage. Notifications just set a flag, which OnUpdate turns into a refresh when the view
 * is ready. The offers come from ShopLogic, which must have received them before the view opens.
 */
#include "screens/shop/store/CoinShopView.h"

#include <cmath>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "data/rewards/Shop.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/shop/store/CoinShopViewUnit.h"
#include "server/logic/LocalPlayer.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using CV::ViewComponentState;
using engine::Label;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::SpriteWidget;
using engine::Tween;
using engine::Vector3;
using engine::Widget;
using Game::ContentType;
using Dress = CV::ShortcutExtensions;
using Motion = CV::TransitionShortcutExtensions;
using Page = CoinShopView::Page;

DESCRIBE(CoinShopView, BaseView)

namespace {

constexpr float TurnSeconds = 0.3f, RollFadeSeconds = 0.5f, TurnDistance = 100;
// The order must match _UpdateRollNumDisplay: the first icon belongs to the soul rolls, the other
// five to the elements 1 to 5.
constexpr const char* RollIcons[] = {"0003", "0057", "0058", "0059", "0060", "0061"};

constexpr struct {
  Page page;
  const char *name, *text;
} PageButtons[] = {{Page::coin, "BTN_COIN", "UI_I07_17"},
                   {Page::item, "BTN_ITEM", "UI_I07_18"},
                   {Page::soulRoll, "BTN_SoulRoll", "UI_I07_23"}};

// Layers that look as they do on other screens.
constexpr std::pair<const char*, const char*> SharedSprites[] = {{"MID_BG", "LIST_BG2"},
                                                                 {"MID_FADEIN_ROLL_BG", "LIST_BG2"},
                                                                 {"MID_UNIT_BTN_FRAME", "LIST_UNIT_FRAME"},
                                                                 {"MID_UNIT_BUY", "BTN_SMALLRED@NORMAL"},
                                                                 {"MID_UNIT_END_MASK", "LIST_UNIT_MASK"},
                                                                 {"MID_FADEIN_BTN_COIN", "PAGE2_ON"},
                                                                 {"MID_FADEIN_BTN_ITEM", "PAGE2_OFF"}};

// The currency decides the page, not the goods. It must not be null, which _GetDataList checks
// beforehand. A currency not named here lands on the item page.
Page PageOf(const ShopItem& offer) {
  switch (offer.currency->rewardType()) {
    case ContentType::Coin:
    case ContentType::Diamond:
      return Page::coin;
    case ContentType::SoulRoll:
    case ContentType::ExpRoll:
    case ContentType::Fragment:
      return Page::soulRoll;
    default:
      return Page::item;
  }
}

}  // namespace

void CoinShopView::OpenFromHub(engine::Action<> onOpened) {
  // The view opens inside the answer, because Reset reads the offers from ShopLogic without
  // requesting them.
  ShopLogic::GetInstance()->RequestItemList([onOpened = std::move(onOpened)] {
    CV::ViewController::GetInstance()->SwitchView("CoinShopView",
                                                  {{"Page", Page::coin}, {"ReturnView", "ShopMainView"}});
    onOpened();
  });
}

// ---- The layout

void CoinShopView::Init() {
  headerComponent = titleBarComponent = ViewComponentState::Top;
  footerComponent = bannerComponent = ViewComponentState::Hide;
  titleBarOptions.title = Locale::Get("UI_I07_1");
  backgroundType = Background::BG01;

  _layout = ScreenLayout("UI_I07");
  _layout.Build(Object(), {"MID", "MID_UNIT", "MID_FADEIN", "MID_FADEIN_ROLL"});
  auto dialogAtlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UIDialog");
  // The pictures are set before the layers are moved and copied below, so the copies of the page
  // button carry them.
  for (const auto& [layer, sprite] : SharedSprites)
    Dress::SetDialogAtlas(_layout[layer]->uiSprite, dialogAtlas, sprite);
  _groupMid = _layout.Layer("MID");
  // The buttons hang on the view itself, so they stay in place while _groupMid slides aside in a
  // turn.
  _groupFadein = _layout.Move("MID_FADEIN", Object());
  _rollGroup = _layout.Layer("MID_FADEIN_ROLL");
  for (const Thing& group : {_groupMid, _groupFadein, _rollGroup}) group->AddComponent<Widget>();
  _BuildRollPanel();
  _BuildPageButtons();
  _BuildList();
}

// Two rows of three.
void CoinShopView::_BuildRollPanel() {
  Dress::AddOutline(_layout.Label("MID_FADEIN_ROLL_TXT_TITLE"), Dress::BLUE_OUTLINE);
  Thing first = _layout.Layer("MID_FADEIN_ROLL_TXT_NUM");
  // Frame and icon go under the first count before the loop, so that its copies bring their own.
  _layout.Move("MID_FADEIN_ROLL_FRAME", first);
  _layout.Move("MID_FADEIN_ROLL_ICON", first);
  Vector3 step = _layout.Place("MID_FADEIN_ROLL_REF_2") - _layout.Place("MID_FADEIN_ROLL_REF_1");
  for (size_t k = 0; k < RollKinds; ++k) {
    Thing count = k == 0 ? first : first->Copy(_rollGroup);
    // Counts fill a row before the next begins: k = 4 gives column 1 and row 1, one step across
    // and one step down from the first. For k = 0 the offset is zero, so the first count stays put
    // and remains a valid origin for the rest.
    size_t column = k % 3, row = k / 3;
    count->SetLocalPosition(first->LocalPosition() + Vector3{step.x * static_cast<float>(column),
                                                             step.y * static_cast<float>(row), 0});
    RewardIconManager::ShowSmall(count->Find("ICON")->GetComponent<SpriteWidget>(), RollIcons[k]);
    _rollNumLbl[k] = count->GetComponent<Label>();
  }
}

// All are copies of one, on which the picture of the other marks the chosen page.
void CoinShopView::_BuildPageButtons() {
  Thing pattern = _layout.Layer("MID_FADEIN_BTN_ITEM");
  Thing mark = _layout.Move("MID_FADEIN_BTN_COIN", pattern, "Sprite");
  // The mark is a mere picture on top of the button; without its own button and touch area it
  // can't take the clicks meant for the one below.
  engine::Destroy(mark->GetComponent<engine::Button>());
  engine::Destroy(mark->GetComponent<engine::TouchArea>());
  mark->SetLocalPosition({});
  mark->GetComponent<Widget>()->SetDepth(pattern->GetComponent<Widget>()->Depth() + 1);
  // _MarkPageButton finds the two children by the names "Sprite" and "Label", so they must be
  // given before the copying.
  _layout.Move("MID_FADEIN_TXT_ITEM", pattern, "Label");
  for (const auto& [page, name, text] : PageButtons) {
    Thing button = _pageButtons[page] = pattern->Copy(_groupFadein);
    button->SetName(name);
    button->Find("Label")->GetComponent<Label>()->SetText(Locale::Get(text));
  }
  engine::Destroy(pattern);
}

void CoinShopView::_BuildList() {
  Ref<CoinShopViewUnit> row = CoinShopViewUnit::Make(_layout, this);
  const PsdUIRectInfo& area = _layout.Rect("MID_REF_SCROLLVIEW");
  // The gap is the distance between two neighbouring rows of the layout, less the height of one.
  // Rows 130 apart and 120 high leave 10; a fraction is rounded down.
  float padding = _layout.Place("MID_REF_UNIT_2").y - _layout.Place("MID_REF_UNIT_3").y - row->height;
  _listPrefab =
      SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()), static_cast<int>(area.height()), row,
                                     Offers(), this, true, static_cast<int>(std::floor(padding)));
  _listPrefab->Object()->SetParent(_groupMid, SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
  engine::Destroy(row->Object());
}

// ---- Each showing

void CoinShopView::Reset(const CV::ViewOptions& viewOptions) {
  using enum CV::MNotificationIndex;
  for (const auto change : {LocalProfile_Updated, ShopEvent_Updated})
    CV::MNotificationController::GetInstance()->RegisterObserver(this, change);
  // A turn still running from the last showing would go on to change the page and the alpha set
  // here.
  if (_turning) _turning->Stop();
  _groupMid->GetComponent<Widget>()->SetAlpha(0);
  _groupFadein->GetComponent<Widget>()->SetAlpha(0);
  // No offer is sorted under `none`, so the refresh below shows an empty list, and a turn to any
  // real page counts as a change.
  _currentPage = Page::none;
  if (viewOptions.IsKeyExist("ItemID"))
    _headerItemContent = std::make_shared<Content>(ContentType::LuckyDrawCoin, 0,
                                                   std::to_string(viewOptions.Get<int32_t>("ItemID")));
  RefreshList(true, true);

  const engine::Value& given = viewOptions["Page"];  // a page, or its number
  // The inner Or reads a number, the outer one prefers a real Page: the number 3 becomes soulRoll,
  // and a value of neither kind becomes `none`.
  Page page = viewOptions.IsKeyExist("Page") ? given.Or(Page(given.Or<int32_t>(0))) : Page::coin;
  // The panel is put straight into its final state, so HeaderUpdate finds nothing to fade when the
  // first turn starts.
  _rollGroup->SetActive(page == Page::soulRoll);
  _rollGroup->GetComponent<Widget>()->SetAlpha(1);
  _MarkPageButton(page);
  if (_pageButtons.contains(page)) _ChangeToPage(page);
}

void CoinShopView::OnLeave() {
  CV::MNotificationController::GetInstance()->UnregisterObserver(GetIdentity());
}

// Presents are opened while the panel counts the rolls, and the rows tell what the player can pay. The offers
// themselves are new after a purchase that came too late.
void CoinShopView::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  _isStale = true;
}

void CoinShopView::OnUpdate() {
  // The flag is cleared only once the view is ready, so a change during a transition isn't lost.
  // Several notifications between two updates cost one refresh.
  if (IsReady() && std::exchange(_isStale, false)) RefreshList(true, false);
}

Routine CoinShopView::OnTransitionIn() {
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Shop_8, VoiceOver::VO_Shop_9, 0, true);
  co_await BaseView::OnTransitionIn();
  // Only the buttons fade in here; the list gets its alpha from the turn that Reset started.
  co_await Motion::Fade(_groupFadein, 0, 1, TurnSeconds);
}

Routine CoinShopView::OnTransitionOut() {
  if (_turning) _turning->Stop();
  // The coin page has no roll panel, so asking for it fades the panel out.
  HeaderUpdate(Page::coin);
  Tween::MoveX(_groupMid, TurnDistance, TurnSeconds);
  Motion::Fade(_groupMid, 1, 0, TurnSeconds);
  co_await Motion::Fade(_groupFadein, 1, 0, TurnSeconds);
  co_await BaseView::OnTransitionOut();
  // The icons go back last; sooner, they would vanish from rows that are still fading.
  _ReturnCardIcon();
}

void CoinShopView::_ReturnCardIcon() {
  for (const Ref<CoinShopViewUnit>& row : _unitList)
    if (row) row->ReturnIcon();
}

bool CoinShopView::OnBackButtonEvent() {
  KOVA_Manager::Instance()->ChildAllDelete();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::ShopMainState);
  return true;
}

void CoinShopView::OnClickButton(Ref<SceneObject> button) {
  // A click during a turn is dropped, so two turns can't move the list at once.
  if (_turning) return;
  for (const auto& [page, pageButton] : _pageButtons)
    if (button == pageButton) return _ChangeToPage(page);
  // Rows send the clicks on their frames here too; the row is found as a component above the
  // clicked frame.
  if (button->Name() == "BTN_FRAME") button->GetComponentAbove<CoinShopViewUnit>()->ClickBtn();
}

// ---- The pages

void CoinShopView::_GetDataList() {
  _offers.clear();
  // Offers without a price or goods are left out, since PageOf and the rows use both without
  // checking.
  for (const auto& offer : ShopLogic::GetInstance()->GetAvailableShopItems())
    if (offer->currency && offer->itemToBuy) _offers[PageOf(*offer)].push_back(offer);
  // Without an "ItemID", the first offer of the item page provides the header item, or null if
  // that page is empty. A given "ItemID" keeps what Reset has made of it.
  if (viewOptions().IsKeyExist("Page") && !viewOptions().IsKeyExist("ItemID"))
    _headerItemContent = _offers[Page::item].empty() ? nullptr : _offers[Page::item].front()->currency;
}

void CoinShopView::RefreshList(bool getList, bool toTop) {
  if (getList) _GetDataList();
  // The last item offer may have gone since the page was chosen. The switch to the coin page must
  // precede the next lines, which hide the item button and read the list of _currentPage.
  if (_currentPage == Page::item && _offers[Page::item].empty()) _MarkPageButton(_currentPage = Page::coin);
  _PlacePageButtons();
  _listPrefab->RefreshListWithData(_offers[_currentPage], toTop);
  _UpdateRollNumDisplay();
}

void CoinShopView::_ChangeToPage(Page page) {
  _MarkPageButton(page);
  // Choosing the current page again marks its button but starts no turn.
  if (page != _currentPage) _turning = Routine::Start(this, _Turn(page));
}

// The old list slides out and fades, the page is exchanged while nothing of it can be seen, and
// the new list slides back. _currentPage changes in the middle, so a refresh during the first half
// still shows the old page. The last move also undoes the shift that OnTransitionOut leaves.
Routine CoinShopView::_Turn(Page page) {
  HeaderUpdate(page);
  Motion::FadeTo(_groupMid, 0, TurnSeconds);
  co_await Tween::MoveX(_groupMid, TurnDistance, TurnSeconds);
  _currentPage = page;
  RefreshList(true, true);
  Motion::Fade(_groupMid, 0, 1, TurnSeconds);
  co_await Tween::MoveX(_groupMid, 0, TurnSeconds);
}

void CoinShopView::_MarkPageButton(Page page) {
  for (const auto& [itsPage, button] : _pageButtons) {
    button->Find("Sprite")->SetActive(itsPage == page);
    button->Find("Label")->GetComponent<Label>()->SetEffectColor(itsPage == page ? Dress::BLUE_OUTLINE
                                                                                 : Dress::ToColor("666666"));
  }
}

// Side by side around the middle; a page of items only while it has offers.
void CoinShopView::_PlacePageButtons() {
  Vector3 left = _layout.Place("MID_FADEIN_BTN_COIN"), right = _layout.Place("MID_FADEIN_BTN_ITEM");
  Vector3 center = (left + right) * 0.5f, spacing = right - left;
  bool hasItems = !_offers[Page::item].empty();
  // With places at 100 and 300 the middle is 200 and the spacing 200. Three buttons then stand at
  // 0, 200 and 400; without items, two stand at 100 and 300.
  Vector3 aside = hasItems ? spacing : spacing * 0.5f;
  _pageButtons[Page::item]->SetActive(hasItems);
  _pageButtons[Page::coin]->SetLocalPosition(center - aside);
  _pageButtons[Page::item]->SetLocalPosition(center);
  _pageButtons[Page::soulRoll]->SetLocalPosition(center + aside);
}

void CoinShopView::HeaderUpdate(Page page) {
  // A running fade is completed first, so that its ending has set the active state which the
  // comparison below relies on.
  if (_rollFade) _rollFade->Complete();
  bool isWanted = page == Page::soulRoll;
  if (isWanted == _rollGroup->Active()) return;
  // The panel must be active to be seen fading, even on its way out; the end of the fade then
  // switches it off if it isn't wanted.
  _rollGroup->SetActive(true);
  _rollFade = Motion::Fade(_rollGroup, isWanted ? 0 : 1, isWanted ? 1 : 0, RollFadeSeconds)
                  ->OnComplete({this, [this, isWanted] { _rollGroup->SetActive(isWanted); }});
}

void CoinShopView::_UpdateRollNumDisplay() {
  const UserProfile& profile = LocalPlayer::Profile();
  for (size_t k = 0; k < RollKinds; ++k)
    _rollNumLbl[k]->SetText(
        std::to_string(k == 0 ? profile.soulRoll() : profile.GetExpRoll(Game::Element(k))));
}
