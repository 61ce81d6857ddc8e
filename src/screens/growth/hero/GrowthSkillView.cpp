/*
 * Runs the popup where a hero learns passive skills from a list and picks an active skill by
 * swiping between pages. Init builds the parts once; Reset fetches the learning data at each
 * opening, and Cleanup lets it go. Choices go straight into the learning data, and
 * RefreshListPrefab redraws rows, exps and page from it. Only _Confirm passes them on, while
 * _isChanged decides whether OK and reset are enabled and whether closing asks first.
 */
#include "screens/growth/hero/GrowthSkillView.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "data/skills/SkillInfoController.h"
#include "engine/widgets/Panel.h"
#include "foundation/text/Locale.h"
#include "growth/hero/LearningData.h"
#include "growth/run/GrowthController.h"
#include "screens/growth/hero/GrowthSkillUnit.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Panel;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Vector3;
using Growth::GrowthController;
using ASPage = GrowthSkillViewASPage;
using ButtonType = DialogButton::ButtonType;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(GrowthSkillViewASPage, engine::Component, {"hpLBL", &ASPage::hpLBL}, {"atkLBL", &ASPage::atkLBL},
         {"spdLBL", &ASPage::spdLBL}, {"nameLBL", &ASPage::nameLBL},
         {"descriptionLBL", &ASPage::descriptionLBL}, {"mpLBL", &ASPage::mpLBL})
DESCRIBE(GrowthSkillView, BaseView)

namespace {

// How long the whole popup takes to open or to close.
constexpr float MarkerPopSeconds = 0.3f;
// Ten markers are made whatever the number of skills; any skill past the tenth shares the last
// marker.
constexpr int MostMarkers = 10, SkillIconDepth = 200;
// Has to match the names that GrowthSkillUnit::Build gives its buttons, where the level follows as
// one digit.
constexpr std::string_view LevelButton = "BTN_USE";

}  // namespace

void ASPage::SetHeroInfo(const Growth::LittleHero& hero) {
  hpLBL->SetText(std::to_string(hero.hp));
  atkLBL->SetText(std::to_string(hero.atk));
  spdLBL->SetText(std::to_string(hero.spd));
}

// With a skill of another element, the hero would lose the look that it wears.
void ASPage::ShowSkill(int32_t skillId, int32_t level, const Growth::LittleHero& hero) {
  HeroSkills::ShowActive(skillId, level, nameLBL, descriptionLBL, mpLBL);
  const Game::Element element = HeroSkills::ElementOf(skillId);
  // An id of -1 means that no look is worn. If the look is dropped, the icon shows the hero's own
  // monster, yet still in the element of the skill.
  const bool keepsLook = hero.tempMonsterId != -1 && hero.tempMonsterElement == element;
  icon->SetupFakeLittleHero(keepsLook ? hero.tempMonsterId : hero.monsterId, element);
  icon->LetTouchesThrough();
}

// ---- The layout

void GrowthSkillView::Init() {
  headerComponent = footerComponent = bannerComponent = CV::ViewComponentState::Hide;
  titleBarComponent = CV::ViewComponentState::Top;
  titleBarOptions = {.title = Locale::Get("UI_C12_01"), .titleType = 3, .showTitle = false};
  ScreenParts::AddShade(*this);
  _layout = ScreenLayout("UI_C12");
  // Everything below finds its layers and places by name in the built layout, so this comes first.
  // _popup in turn is needed by the steps that hang their parts under it.
  _layout.Build(Object(), {"C12", "C12_AS", "C12_POPUP", "C12_PASSIVE", "C12_SKILL"});
  _popup = _layout.Layer("C12");
  _popup->AddComponent<engine::Widget>();
  _AddButtons();
  _GridListInitialization();
  _ASPageInit();
  _AddPanels();
}

// The names given here are what OnClickButton compares. Only OK and reset are kept as members,
// because SetIsChanged switches them; the auto button stays enabled.
void GrowthSkillView::_AddButtons() {
  auto add = [this](const char* place, const char* name, ButtonType type, const char* label) {
    return ScreenParts::AddButton(*this, _popup, _layout.Rect(place), name, type, label);
  };
  _mainBTNOK = add("C12_REF_OK", "BTN_MainOK", ButtonType::BottomOK, "LABEL_OK");
  _mainBTNReset = add("C12_REF_RESET", "BTN_MainReset", ButtonType::BottomCancel, "UI_C12_14");
  add("C12_REF_AUTO", "BTN_MainAuto", ButtonType::BottomOK, "UI_C12_15");
  CV::ShortcutExtensions::SetOnClickSFX(_layout.Layer("C12_BTN_CLOSE"), SfxId::SE_0001);
}

void GrowthSkillView::_GridListInitialization() {
  const PsdUIRectInfo& area = _layout.Rect("C12_REF_AREA2");
  // The space between rows is measured in the layout, from the bottom of the sample row to the top
  // of the second one.
  const float gap = _layout.Rect("C12_SKILL_SKILL").bottom() - _layout.Rect("C12_SKILL_REF_2").top();
  // The pattern has to be complete before the list is made from it. Afterwards it is destroyed
  // together with its layer, which would otherwise remain as a stray row.
  const Ref<GrowthSkillUnit> pattern = _layout.Layer("C12_SKILL")->AddComponent<GrowthSkillUnit>();
  pattern->Build(this, _layout);
  _listPrefab =
      SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()), static_cast<int>(area.height()), pattern,
                                     SimpleListPrefab::Values(), nullptr, true, static_cast<int>(gap));
  engine::Destroy(pattern->Object());
  _listPrefab->Object()->SetParent(_popup, SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(area.GetPos(0));
}

void GrowthSkillView::_ASPageInit() {
  _layout.Move("C12_AS_ON", _popup, "BTN_SelectON");
  // The first unlit marker serves as the model for the rest. _PlaceMarkers later shows as many as
  // there are skills.
  _pageChangeCircle = {_layout.Move("C12_AS_OFF", _popup, "BTN_TeamSelect")};
  while (_pageChangeCircle.size() < MostMarkers)
    _pageChangeCircle.emplace_back(_pageChangeCircle.front()->Copy(_popup))->SetName("BTN_Select");

  const Thing panel = ScreenParts::AddGroup("TeamPanel", _popup);
  ScreenParts::AddSwipeArea(panel, _layout.Rect("C12_REF_AREA1"), {this, &GrowthSkillView::_ASSwipeAction})
      ->SetName("ASSwipe");
  _asPage = _layout.Move("C12_AS", panel, "TeamDisplay")->AddComponent<ASPage>();
  _asPage->hpLBL = _layout.Label("C12_AS_TXT_HP");
  _asPage->atkLBL = _layout.Label("C12_AS_TXT_ATK");
  _asPage->spdLBL = _layout.Label("C12_AS_TXT_SPEED");
  _asPage->nameLBL = _layout.Label("C12_AS_TXT_NAME");
  _asPage->descriptionLBL = _layout.Label("C12_AS_TXT_DESC");
  _asPage->mpLBL = _layout.Label("C12_AS_TXT_MP");
  // Copied last, when the labels are already set. The icons are not part of this, as Reset gives
  // each page its own.
  _anotherasPage = _asPage->Object()->Copy(panel)->GetComponent<ASPage>();
}

// The learned skills lie above the pages and the list, and what a held skill does above all.
void GrowthSkillView::_AddPanels() {
  // Counting starts at the highest depth in use: if that is 10, the panel gets 11, its skills 12
  // and the popup 13. A part added between them has to take its own step.
  int depth = GetPanelMinMaxDepth()->max;
  _passivePanel = _layout.Layer("C12_PASSIVE");
  _passivePanel->AddComponent<Panel>()->SetDepth(++depth);
  // Catches touches on the open panel, which would otherwise reach the list beneath it.
  _layout.Layer("C12_PASSIVE_PANEL")->AddComponent<engine::TouchArea>();
  _passives.Build(_layout, "C12_PASSIVE", "C12_PASSIVE_REF_PANEL", ++depth);
  _skillPopup = _layout.Layer("C12_POPUP");
  _skillPopup->AddComponent<Panel>()->SetDepth(++depth);
}

// ---- Each opening

void GrowthSkillView::Reset(const CV::ViewOptions&) {
  _littleHero = GrowthController::GetInstance()->GetProgress()->littleHero;
  _GetList();
  const std::vector<int32_t>& skills = _learningData->activeSkills;
  const auto learned = std::ranges::find(skills, _littleHero->learnedActiveSkill);
  // Opens on the page of the skill that the hero already has, or on the first page if that skill
  // is not among those offered.
  _currentASIndex = learned == skills.end() ? 0 : static_cast<int>(learned - skills.begin());

  const PsdUIRectInfo& place = _layout.Rect("C12_AS_REF_ICON");
  for (const Page& page : {_asPage, _anotherasPage}) {
    // Icons are borrowed from the manager and handed back in Cleanup. A page that still holds one
    // keeps it, so none is lost if Reset runs twice in a row.
    if (!page->icon) page->icon = CardIconManager::GetInstance()->Get();
    page->icon->Object()->SetParent(page->Object(), SceneObject::Keep::Local);
    page->icon->Object()->SetLocalPosition(place.GetPos(0));
    page->icon->SetIconSize(place.width());
    page->icon->SetDepth(SkillIconDepth);
    page->SetHeroInfo(*_littleHero);
  }
  _anotherasPage->Object()->SetActive(false);
  _PlaceMarkers();
  _ShowPassives(false);
  SkillPopupClose();
  // This also shows the current page and thereby picks its active skill in the learning data. That
  // is no choice of the player's, so the changed state is cleared afterwards.
  RefreshListPrefab(false, true);
  SetIsChanged(false);
  // Keeps the popup out of sight until OnTransitionIn lets it grow.
  _popup->SetLocalScale({0, 0, 1});
  // Buttons and swipes are ignored while this is false. It is set at each opening, since the popup
  // can be closed while a page is still sliding.
  _canControl = true;
  GrowthController::GetInstance()->hadClickSkillView = true;
}

void GrowthSkillView::_GetList() {
  _learningData = GrowthController::GetInstance()->GetLearningData();
  // The counts of the last opening move to _unlockedBefore, and an empty map takes their place,
  // which the loop below needs in order to fill it. At the first opening _unlockedBefore stays
  // unset, so no row is marked as new. The counts outlive Cleanup for this comparison.
  _unlockedBefore = std::exchange(_unlocked, UnlockCounts());
  for (const auto& item : _learningData->passiveSkillItems)
    _unlocked->emplace(item->skillItemId(), item->unlockCount());
}

// The exchange empties each page's icon as it is returned, which makes the next Reset fetch
// another.
void GrowthSkillView::Cleanup() {
  for (const Page& page : {_asPage, _anotherasPage})
    CardIconManager::GetInstance()->Return(std::exchange(page->icon, {}));
  // The rows' data holds shared pointers to the learning data and its skills, so the list is
  // emptied before the view drops its own.
  _listPrefab->RefreshListWithData(SimpleListPrefab::Values(), true);
  _learningData = nullptr;
  _littleHero = nullptr;
}

Routine GrowthSkillView::OnTransitionIn() {
  Motion::PopupStyleTransitionIn(_popup, MarkerPopSeconds, false);
  // The animation runs by itself; the wait makes the transition last as long as it does.
  co_await engine::Seconds(MarkerPopSeconds);
}

Routine GrowthSkillView::OnTransitionOut() {
  Motion::PopupStyleTransitionOut(_popup, MarkerPopSeconds, false);
  co_await engine::Seconds(MarkerPopSeconds);
}

// ---- What it shows

void GrowthSkillView::SetIsChanged(bool changed) {
  _isChanged = changed;
  for (const auto& button : {_mainBTNOK, _mainBTNReset}) button->SetEnabled(changed);
}

// The first argument has no effect: the rows are rebuilt at every call. The second tells whether
// the list goes back to its top, which it should not do after a press in a row further down.
void GrowthSkillView::RefreshListPrefab(bool /*updateList*/, bool toTop) {
  std::vector<GrowthSkillUnitData> rows;
  for (const auto& item : _learningData->passiveSkillItems) {
    // A skill that was missing at the last opening is looked up as 0, so it counts as new once it
    // has an unlocked level. One that went from 2 levels to 3 is new as well.
    const bool isNew = _unlockedBefore && (*_unlockedBefore)[item->skillItemId()] != item->unlockCount();
    rows.push_back({_learningData, item, isNew});
  }
  _listPrefab->RefreshListWithData(rows, toTop);
  _layout.Label("C12_REMAIN_TXT_REMAINPOINT1")->SetText(std::to_string(_learningData->currentExps[0]));
  _passives.Show(_learningData->GetCompletePassiveSkill());
  // Showing the page again also puts its active skill back into the learning data.
  ShowAS(*_asPage, _currentASIndex);
}

void GrowthSkillView::_ShowPassives(bool shown) {
  _passivePanel->SetActive(shown);
  _layout.Layer("C12_REMAIN_IMG_DETAILON")->SetActive(shown);
}

// ---- The active skills

void GrowthSkillView::_PlaceMarkers() {
  const int count = std::min(static_cast<int>(_learningData->activeSkills.size()), MostMarkers);
  const Vector3 first = _layout.Place("C12_AS_ON");
  // The layout's two markers give the distance between neighbours, and the centre is that of a row
  // of five. With the first at -40 and a distance of 20 the centre is 0, so three markers lie at
  // -20, 0 and 20.
  const float pitch = _layout.Place("C12_AS_OFF").x - first.x, centre = first.x + 2 * pitch;
  for (int i = 0; const Thing& marker : _pageChangeCircle) {
    marker->SetLocalPosition(
        {centre + pitch * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), first.y, 0});
    marker->SetActive(i++ < count);
  }
  // Without any active skill there is no page to point at, so the lit marker goes too.
  _layout.Layer("C12_AS_ON")->SetActive(count > 0);
}

// To show a page is to choose its skill. The index has to lie within the list, except when the
// list is empty: then the id 0 is shown and chosen.
void GrowthSkillView::ShowAS(ASPage& page, int index) {
  const std::vector<int32_t>& skills = _learningData->activeSkills;
  const int32_t skillId = skills.empty() ? 0 : skills[size_t(index)];
  _currentASIndex = index;
  _layout.Layer("C12_AS_ON")
      ->SetLocalPosition(_pageChangeCircle[size_t(std::min(index, MostMarkers - 1))]->LocalPosition());
  page.ShowSkill(skillId, _learningData->GetLearningActiveSkillLevel(), *_littleHero);
  _learningData->_DoLearnActiveSkill(skillId);
}

void GrowthSkillView::_ASSwipeAction(bool isLeft) {
  const int step = isLeft ? 1 : -1, index = _currentASIndex + step;
  // The pages do not wrap around: on the last of three, a swipe to the left would give index 3 and
  // is ignored. So is a swipe during a slide.
  if (!_canControl || index < 0 || index >= std::ssize(_learningData->activeSkills)) return;
  SetIsChanged(true);
  _canControl = false;
  // Swapped before anything is shown, so that _asPage is the page coming in and RefreshListPrefab
  // keeps writing to the visible one.
  std::swap(_asPage, _anotherasPage);
  ShowAS(*_asPage, index);
  // The old page leaves and the new one enters in the direction of the step. Control comes back
  // only when the slide is over.
  ScreenParts::SlidePages(_anotherasPage->Object(), _asPage->Object(), step,
                          {this, [this] { _canControl = true; }});
}

// ---- What a held skill does

void GrowthSkillView::SkillPopupOpen(const GrowthSkillUnit& row) {
  // Without a level, the popup tells of the skill as it currently stands and appears 114 above the
  // row's own position.
  if (row.unitData.skill)
    _ShowDetails(row.unitData.skill->GetCurrentPassiveSkill(), row.Object(), {0, 114, 0}, false);
}

void GrowthSkillView::SkillPopupOpen(const GrowthSkillUnit& row, int level) {
  if (!row.unitData.skill) return;
  const auto index = static_cast<size_t>(std::max(level, 1) - 1);
  // From the third button on, or the second of a golden row with its three wide ones, the popup
  // lies to the left of the button with its frame flipped. Level 3 of a plain skill thus gets an x
  // offset of -112.5, level 2 gets 112.5.
  const bool isMirrored = level > (row.IsGolden() ? 1 : 2);
  _ShowDetails(row.unitData.skill->unlockSkills().at(index), row.btnOn[index]->Object(),
               {isMirrored ? -112.5f : 112.5f, 98, 0}, isMirrored);
}

void GrowthSkillView::_ShowDetails(int32_t passiveSkillId, const Thing& at, Vector3 offset, bool isMirrored) {
  const auto skill = SkillInfoController::GetInstance()->GetPassiveSkill(passiveSkillId);
  // An unknown id leaves the popup as it was.
  if (!skill) return;
  _layout.Label("C12_POPUP_TXT_DETAIL")->SetText(skill->GetDetails());
  _layout["C12_POPUP_FRAME"]->uiSprite->SetFlippedX(isMirrored);
  // First put exactly on the held object, wherever that has scrolled to, then shifted in local
  // units, so that the offset follows the scale of the layout.
  _skillPopup->SetPosition(at->Position());
  _skillPopup->SetLocalPosition(_skillPopup->LocalPosition() + offset);
  _skillPopup->SetActive(true);
}

void GrowthSkillView::SkillPopupClose() {
  _skillPopup->SetActive(false);
}

// ---- Buttons

void GrowthSkillView::OnClickButton(Thing button) {
  if (!_canControl) return;
  const std::string name = button->Name();
  if (name == "BTN_MainReset") _Ask("UI_C12_24", "UI_C12_21", "UI_C12_14", &GrowthSkillView::_ResetChoices);
  if (name == "BTN_MainAuto") _Ask("UI_C12_16", "UI_C12_27", "LABEL_OK", &GrowthSkillView::_AutoSet);
  if (name == "BTN_MainOK") _AskToConfirm();
  if (name == "BTN_DETAIL") _ShowPassives(!_passivePanel->Active());
  if (name == "BTN_CLOSE") OnBackButtonEvent();
  // BTN_USE3 gives level 3. The level buttons are direct children of their row, which is why the
  // parent has the row's component.
  if (name.starts_with(LevelButton))
    button->Parent()->GetComponent<GrowthSkillUnit>()->PressLearn(name[LevelButton.size()] - '0');
}

// Shared by the close button and the back event. It returns true even when it has only asked and
// the view is still open.
bool GrowthSkillView::OnBackButtonEvent() {
  if (_isChanged)
    _Ask("UI_C12_26", "UI_C12_22", "UI_C12_23", &GrowthSkillView::_Close);
  else
    _Close();
  return true;
}

void GrowthSkillView::_AskToConfirm() {
  // The price is mentioned only when there is something to pay; otherwise the question stands
  // alone.
  const int32_t price = _learningData->GetPrice()[0];
  const std::string cost = price > 0 ? Locale::Get("UI_C12_PRICE", "@NUM", price) : "";
  _Ask("UI_C12_25", cost + Locale::Get("UI_C12_20"), "LABEL_OK", &GrowthSkillView::_Confirm);
}

// The action runs on this view only after a yes. Cancel is given an empty callback, so it changes
// nothing.
void GrowthSkillView::_Ask(const char* title, const std::string& message, const char* yes,
                           void (GrowthSkillView::*action)()) {
  DialogController::Show(title, message, "LABEL_CANCEL", ButtonType::BottomCancel, {}, yes,
                         ButtonType::BottomOK,
                         {this, [this, action](const std::string&) { (this->*action)(); }});
}

void GrowthSkillView::_ResetChoices() {
  _learningData->Reset();
  RefreshListPrefab(false, false);
  SetIsChanged(false);
}

void GrowthSkillView::_AutoSet() {
  // If nothing could be set, the changed state stays as it was.
  if (!_learningData->AutoSet()) return;
  RefreshListPrefab(false, false);
  SetIsChanged(true);
}

// Confirming comes before closing, since Cleanup drops the learning data. Saving goes through the
// controller and needs nothing that the view has let go.
void GrowthSkillView::_Confirm() {
  _learningData->Confirm();
  SetIsChanged(false);
  _Close();
  GrowthController::GetInstance()->SaveGrowthProgress(false);
}

void GrowthSkillView::_Close() {
  CV::ViewController::GetInstance()->PopView(this);
}
