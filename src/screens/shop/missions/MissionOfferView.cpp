/*
 * Lists the offers that are claimed with a hero, shows the chosen one in a dialog, and leads to
 * the hero inventory and back. A confirmed dialog starts _ToInventory, which slides the page out
 * and pushes the inventory; the actions given to it start _FromInventory, which slides the page in
 * and hands a chosen hero to _Claim. Both routines run through _Slide, which keeps the current one
 * in _sliding and turns touches off until the routine turns them on again. Meanwhile OnLateUpdate
 * keeps the countdowns of the rows going.
 */
#include "screens/shop/missions/MissionOfferView.h"

#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/cards/Hero.h"
#include "data/events/OfferHeroEvent.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/InventoryOptions.h"
#include "screens/shop/ReceiveRewardView.h"
#include "screens/shop/missions/MissionMainView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/IconRows.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Label;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Vector3;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(MissionOfferViewUnit, MissionRow, {"cdBarFull", &MissionOfferViewUnit::cdBarFull})
DESCRIBE(MissionOfferViewPopup, engine::Component, {"conYDistance", &MissionOfferViewPopup::conYDistance},
         {"iconsY", &MissionOfferViewPopup::iconsY})
DESCRIBE(MissionOfferView, MissionListPage)

namespace {

constexpr int32_t StarCount = 5;
// Limits of what the dialog draws. _Claim still checks all conditions of an offer.
constexpr size_t MostConditions = 3, MostIcons = 5;
constexpr float IconPitch = 105;

// ShowHead finds the stars by these names and _BuildStars gives them to its copies, so the two
// must agree.
std::string StarName(int32_t star) {
  return "STAR" + std::to_string(star);
}

// What rows and dialogs both have.
void ShowHead(const SceneObject& parts, const OfferHeroMissionInfo& offer) {
  parts.Find("TXT_TITLE")->GetComponent<Label>()->SetText(offer.title);
  parts.Find("TXT_CD")->GetComponent<Label>()->SetText(
      offer.isOneTimeLimit ? Locale::Get("OFFER_ONCE") : Locale::Get("UI_H04_5") + " " + offer.cdDuration());
  // With numOfStar at 3, stars 0 to 2 are on and 3 and 4 are off.
  for (int32_t star = 0; star < StarCount; ++star)
    parts.Find(StarName(star))
        ->GetComponent<engine::SpriteWidget>()
        ->SetSprite(star < offer.numOfStar() ? "STAR_ON" : "STAR_OFF");
}

// How many places the item lies behind the middle of all.
float FromMiddle(size_t index, size_t count) {
  // Three items give -1, 0 and 1; two give -0.5 and 0.5. The count must be at least 1, as count -
  // 1 is unsigned; the callers' loops don't run for 0.
  return static_cast<float>(index) - static_cast<float>(count - 1) / 2;
}

}  // namespace

void MissionOfferViewUnit::ItemCreate(const engine::Value& data) {
  // The cast isn't checked at run time, so the list may be given only missions that are offers.
  offerData = std::static_pointer_cast<OfferHeroMissionInfo>(data.Or<std::shared_ptr<MissionInfo>>({}));
  _ShowReward(offerData->reward);
  ShowHead(*Object(), *offerData);
  ReflashTime();
}

void MissionOfferViewUnit::ReflashTime() {
  bool isCd = offerData->isCd();
  _Part("CD")->SetActive(isCd);
  // The cooldown goes first: a one-time offer shows its mark only while none is running, so the
  // two never lie over each other.
  _Part("ONETIME")->SetActive(!isCd && offerData->isOneTimeLimit);
  if (!isCd) return;
  _Label("CD/TXT_TIME")->SetText(Locale::Get("UI_H04_8", "@TIME", offerData->cdRemainTime()));
  // The bar fills as the cooldown passes: with 0.25 remaining, a full width of 200 gives 150. The
  // clamp keeps the width between nothing and full if the remainder leaves the range of 0 to 1.
  float passed = std::clamp(1 - offerData->cdRemainPercent(), 0.0f, 1.0f);
  _Part("CD/BAR")->GetComponent<engine::Widget>()->SetWidth(
      static_cast<int>(passed * static_cast<float>(cdBarFull)));
}

// Adds lines and icons without removing earlier ones, so a popup can be filled only once.
// ShowPopup takes a new copy of the template for each dialog.
void MissionOfferViewPopup::ShowOffer(const OfferHeroMissionInfo& offer) {
  ShowHead(*Object(), offer);
  Object()->Find("TXT_DESCRIPTION")->GetComponent<Label>()->SetText(offer.description);

  Ref<SceneObject> middleLine = Object()->Find("TXT_CON1");
  size_t conditions = std::min(offer.conditions.size(), MostConditions);
  for (size_t i = 0; i < conditions; ++i) {
    Ref<SceneObject> line = middleLine->Copy(Object());
    // The lines are spread evenly about the middle one: two conditions at a distance of -30 lie 15
    // above and 15 below it.
    line->SetLocalPosition(middleLine->LocalPosition() +
                           Vector3{0, conYDistance * FromMiddle(i, conditions), 0});
    line->GetComponent<Label>()->SetText(offer.conditions[i]->title);
  }
  // Hidden only after the loop, so that the copies are taken while it is active. Without
  // conditions no line remains.
  middleLine->SetActive(false);

  size_t rewards = std::min(offer.rewards.size(), MostIcons);
  for (size_t i = 0; i < rewards; ++i)
    IconRows::Put(Object(), offer.rewards[i], {IconPitch * FromMiddle(i, rewards), iconsY})
        ->SetReward(offer.rewards[i]);
}

void MissionOfferViewPopup::Discard() {
  // The icons lie below this object and would be destroyed with it, so they go back to their
  // manager first.
  for (const Ref<RewardIcon>& icon : Object()->GetComponentsBelow<RewardIcon>(true))
    RewardIconManager::GetInstance()->Return(icon);
  engine::Destroy(Object());
}

// ---- The layout

void MissionOfferView::Init() {
  _layout = ScreenLayout("UI_H04");
  _layout.Build(Object(), {"UNIT", "POPUP", "UNIT_CD"});

  auto shared = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UIDialog");
  for (auto [layer, sprite] : {std::pair("UNIT_BTN_FRAME", "LIST_UNIT_FRAME"),
                               {"UNIT_DETAIL_BTN", "BTN_SMALLBLUE@NORMAL"},
                               {"UNIT_CD_BG", "LIST_UNIT_MASK"}})
    CV::ShortcutExtensions::SetDialogAtlas(_layout[layer]->uiSprite, shared, sprite);
  _BuildStars("UNIT");
  PsdUITools::AdjustDepth(_layout.Layer("UNIT_CD"), AboveIcon);
  _layout["UNIT_ONETIME"]->uiSprite->SetDepth(AboveIcon);
  Ref<engine::SpriteWidget> bar = _layout["UNIT_CD_BAR"]->uiSprite;
  // ReflashTime changes only the width, so the bar must be held at its left end to grow to the
  // right.
  bar->SetPivot(engine::Pivot::Left);
  Ref<MissionOfferViewUnit> row = _layout.Layer("UNIT")->AddComponent<MissionOfferViewUnit>();
  // The full width is noted here, before any row shortens its bar.
  row->cdBarFull = bar->Width();
  _BuildList(row, "UNIT_REF_ICON", "REF_SCROLLVIEW");

  _BuildStars("POPUP");
  // Below the text line, so that each copy of the line that ShowOffer makes brings it along.
  _layout.Move("POPUP_CON", _layout.Layer("POPUP_TXT_CON1"));
  _popup = _layout.Layer("POPUP")->AddComponent<MissionOfferViewPopup>();
  Vector3 middle = _layout.Place("POPUP_REF_SIZE");
  // Makes the place of POPUP_REF_SIZE the origin of the popup, which the dialog centres. With that
  // place at (10, 40), a part at (30, 50) moves to (20, 10).
  for (SceneObject* part : _popup->Object()->Children())
    part->SetLocalPosition(part->LocalPosition() - middle);
  // A difference of two places, so the shift above doesn't matter to it; the height of the icons
  // is a single place and needs the middle subtracted.
  _popup->conYDistance = _layout.Place("POPUP_REF_CON2").y - _layout.Place("POPUP_TXT_CON1").y;
  _popup->iconsY = _layout.Place("POPUP_REF_ICONS").y - middle.y;
  _popup->Object()->SetActive(false);
}

// Side by side, from the one of the layout on.
void MissionOfferView::_BuildStars(const std::string& folder) {
  Ref<engine::SpriteWidget> first = _layout[folder + "_STAR0"]->uiSprite;
  for (int32_t star = 1; star < StarCount; ++star) {
    Thing copy = first->Object()->Copy(first->Object()->Parent());
    copy->SetName(StarName(star));
    // Counted from the first star: at a width of 20, star 3 lies 60 to its right.
    copy->SetLocalPosition(copy->LocalPosition() + Vector3{static_cast<float>(first->Width() * star), 0, 0});
  }
}

// ---- The list

void MissionOfferView::Reset(const CV::ViewOptions& options) {
  MissionListPage::Reset(options);
  _timeDelta = 0;
  // The group must be there by now: unlike MissionNormalView, this page uses it without a check.
  _ShowRows(_missionGroup->missions(), true);
}

void MissionOfferView::OnLateUpdate() {
  _timeDelta += engine::Time::Delta();
  if (_timeDelta < 1) return;
  // Keeps the remainder instead of starting from 0, so the seconds don't drift: 1.02 leaves 0.02.
  // After a frame of 3.5 seconds the next two frames refresh as well.
  _timeDelta -= 1;
  // Only the rows on show are renewed; ItemCreate sets the time of a row when it is filled.
  for (const Ref<SimpleOptionItem>& row : _list->GetShowItems())
    row.As<MissionOfferViewUnit>()->ReflashTime();
}

void MissionOfferView::OnClickButton(Thing button) {
  if (auto row = button->GetComponentAbove<MissionOfferViewUnit>()) ShowPopup(row->offerData);
}

void MissionOfferView::ShowPopup(const Offer& offer) {
  Ref<MissionOfferViewPopup> popup = _popup->Object()->Copy()->GetComponent<MissionOfferViewPopup>();
  popup->Object()->SetActive(true);
  popup->ShowOffer(*offer);

  const PsdUIRectInfo& size = _layout.Rect("POPUP_REF_SIZE");
  // The OK button only sets this flag, and the way to the inventory starts when the dialog is
  // dismissed. It is shared because both callbacks outlive this method and must see the same
  // value.
  auto isConfirmed = std::make_shared<bool>(false);
  auto dialog = DialogInfo::Make();
  dialog->title = "UI_H04_9";
  dialog->minHeight = static_cast<int>(size.height());
  dialog->AddLine({std::make_shared<DialogCustomObject>(popup->Object())
                       ->SetSize(size.width(), size.height())
                       ->SetAlignment(DialogItem::Alignment::Center)});
  dialog->AddBottomButton(ButtonType::BottomCancel);
  dialog->AddBottomButton(
      "UI_H04_12", ButtonType::BottomOK, [isConfirmed](const std::string&) { *isConfirmed = true; },
      !offer->isCd());
  // Runs however the dialog is closed, so the popup and its icons are given back after a cancel
  // too. The popup and the page may be gone by then, hence the checks.
  dialog->dismissCallback = [view = Ref(this), popup, offer, isConfirmed] {
    if (popup) popup->Discard();
    if (*isConfirmed && view && view->IsReady()) view->_Slide(view->_ToInventory(offer));
  };
  DialogController::Show(dialog);
}

// ---- To the inventory and back

// Touches are off meanwhile. A later way replaces an earlier one: the inventory tells of its closing also
// when a hero was chosen.
void MissionOfferView::_Slide(Routine way) {
  if (_sliding) _sliding->Stop();
  // Whatever routine is passed in has to enable touches itself once it is done. One that is
  // stopped never gets there, which is why OnLeave enables them too.
  TouchController::GetInstance()->DisableTouch(this);
  _sliding = StartRoutine(std::move(way));
}

void MissionOfferView::OnLeave() {
  if (_sliding) _sliding->Stop();
  TouchController::GetInstance()->EnableTouch(this);
}

// The offer is taken by value because the routine goes on after its caller has returned; a
// reference could be left dangling at the first wait.
Routine MissionOfferView::_ToInventory(Offer offer) {
  // Runs as a routine of its own, so the hub fades while the page slides.
  if (_mainView) _mainView->TransitionOut();
  co_await _SlideOut();
  TouchController::GetInstance()->EnableTouch(this);
  // One action serves both ways back. A chosen hero is passed on, while going back without one
  // passes null, with which _FromInventory claims nothing.
  engine::Action<std::shared_ptr<Hero>> comeBack(
      this, [this, offer](std::shared_ptr<Hero> hero) { _Slide(_FromInventory(offer, std::move(hero))); });
  CV::ViewController::GetInstance()->PushView(
      "HeroInventoryView", {{"Title", Locale::Get("UI_H06_1")},
                            {"BackView", "POP"},
                            {"InventoryLayout", InventoryLayout::Offer},
                            {"Offer", offer},
                            {"SelectedCardMax", 1},
                            {"OfferEndAction", comeBack},
                            {"OfferBackAction", engine::Action<>([comeBack] { comeBack(nullptr); })}});
}

Routine MissionOfferView::_FromInventory(Offer offer, std::shared_ptr<Hero> hero) {
  co_await engine::Seconds(SlideSeconds);
  if (_mainView) _mainView->TransitionIn();
  co_await _SlideIn();
  TouchController::GetInstance()->EnableTouch(this);
  // Last of all, so that a refusal or a reward appears when the page is back in place and can be
  // touched.
  if (hero) _Claim(*offer, *hero);
}

// What the server would refuse is not sent: that would cost the player a new login.
void MissionOfferView::_Claim(const OfferHeroMissionInfo& offer, const Hero& hero) {
  // The checks go in order and only the first failure is told: an unmet condition with its title,
  // then a protected hero, then a player with fewer than two heroes. The claim is sent only when
  // all three are passed.
  auto unmet =
      std::ranges::find_if(offer.conditions, [&](const auto& each) { return !each->IsTargetValid(&hero); });
  if (unmet != offer.conditions.end()) {
    DialogController::Show("UI_H04_13", Locale::Get("UI_H04_14", "@CONDITION", (*unmet)->title));
  } else if (hero.IsProtected()) {  // on its own page, after it was chosen
    DialogController::Show("UI_H04_13", "UI_H04_16");
  } else if (LocalPlayer::Profile().inventory.heroCount() <= 1) {
    DialogController::Show("UI_H04_13", "UI_H04_15");
  } else {
    UserMissionLogic::GetInstance()->ClaimMission(Game::MissionGroupType::OfferHeroEvent, offer, hero.id(),
                                                  {this, &MissionOfferView::_ShowReceived});
  }
}

void MissionOfferView::_ShowReceived(const std::vector<std::shared_ptr<Content>>& received) {
  engine::Action<> refresh(this, [this] { _ShowRows(_missionGroup->missions(), false); });
  // Without contents the rows are renewed at once; otherwise the reward view gets the whole list
  // and the renewal to run.
  if (received.empty()) return refresh();
  ReceiveRewardView::PushViewWithRewardList(ReceiveRewardView::Title::missionOffer, received, false, refresh);
}
