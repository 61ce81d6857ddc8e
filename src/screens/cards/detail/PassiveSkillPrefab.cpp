/*
 * Builds the plates, the page dots and the popup once in OnCreated, and afterwards only refills,
 * moves or hides them. Create copies the template, applies the caller's settings and then calls
 * SetUpList, which sorts the ids, lays out plates and dots and fills the first page. Swipes and
 * arrow clicks both end in _ChangePage, while holding a plate opens the popup and letting go
 * closes it. While a page slides, `_isAnimating` keeps a second turn and the popup out. The
 * widgets come from OnCreated, so it must have run before anything else is called.
 */
#include "screens/cards/detail/PassiveSkillPrefab.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/skills/SkillInfoController.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "render2d/screen/WidaCamControl.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/layout/PsdUIInfoGroup.h"
#include "ui/layout/WIDAFactory.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using Shortcut = CV::ShortcutExtensions;

DESCRIBE(PassiveSkillPrefab, engine::Component)

namespace {

constexpr const char* Name = "PassiveSkillPrefab";  // of its template, its layout and its atlas
constexpr const char *GoldPlate = "RESULT_PASSIVE_PANEL_SKILL_GOLD_BACK",
                     *GreyPlate = "RESULT_PASSIVE_PANEL_SKILL_GREY_BACK";
constexpr const char *ActiveDot = "RESULT_PASSIVE_PAGE_ACTIVE", *InactiveDot = "RESULT_PASSIVE_PAGE_INACTIVE";
constexpr int FontSize = 20;
constexpr float HoldSeconds = 0.2f, SlideSeconds = 0.25f, SlideWay = 640;
constexpr engine::Vector2 PopupShift{115, 130};

std::shared_ptr<PassiveSkillInfo> InfoOf(Long id) {
  return SkillInfoController::GetInstance()->GetPassiveSkill(int32_t(id));
}

Ref<SceneObject> AddChild(const char* name, const Ref<SceneObject>& parent) {
  Ref<SceneObject> child = SceneObject::Create(name, parent);
  child->SetLayer(parent->Layer());
  return child;
}

// The text lies one depth above its ground, or the sprite could cover it.
Ref<Label> AddLabel(const Ref<engine::SpriteWidget>& ground, int width, int height) {
  Ref<Label> label = AddChild("Label", ground->Object())->AddComponent<Label>();
  label->SetFontSize(FontSize);
  label->SetSize(width, height);
  label->SetDepth(ground->Depth() + 1);
  return label;
}

}  // namespace

Ref<PassiveSkillPrefab> PassiveSkillPrefab::Create(std::vector<Long> skillIds, float scale, float ypadding,
                                                   bool doShowSkillLevel) {
  auto original = CV::ResourceManager::GetInstance()->TryLoad(Name, true);
  Ref<PassiveSkillPrefab> panel =
      original ? original->Root()->Copy()->GetComponent<PassiveSkillPrefab>() : nullptr;
  if (!panel) return {};
  panel->showSkillLevel = doShowSkillLevel;
  // Only the plates' panel is scaled; the dots hang on `_pageFolder` and keep their size.
  panel->_passivePanel->SetLocalScale({scale, scale, 1});
  // Both settings have to be in place before SetUpList, which reads them while placing and naming
  // the plates. A `ypadding` of 0 counts as a real distance; only a negative one leaves the
  // layout's own.
  if (ypadding >= 0) panel->yPadding = ypadding;
  panel->SetUpList(std::move(skillIds));
  return panel;
}

// ---- Building

void PassiveSkillPrefab::OnCreated() {
  _atlas = UIAtlasCache::LoadAtlas(Name);
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup(Name);
  auto first = layout->GetUIInfo("RESULT_PASSIVE_PANEL_REF_SKILL");
  // The distances are measured between reference layers of the layout: the first plate against its
  // neighbour to the right and the one below. Reference x values of -240 and -80, for example,
  // would give an `xPadding` of 160.
  xPadding = layout->GetUIInfo("RESULT_PASSIVE_PANEL_REF_HORIZONTAL")->x - first->x;
  yPadding = first->y - layout->GetUIInfo("RESULT_PASSIVE_PANEL_REF_VERTICAL")->y;
  _pagePadding = layout->GetUIInfo(InactiveDot)->x - layout->GetUIInfo(ActiveDot)->x;

  Object()->AddComponent<engine::Panel>();
  Object()->AddComponent<engine::TouchArea>()->SetBox({}, {Columns * xPadding, 2 * yPadding});
  Object()->AddComponent<UIEventTriggerExtra>()->onSwipe.Add({this, &PassiveSkillPrefab::_ChangePage});
  _passivePanel = AddChild("PANEL", Object());
  _pageFolder = AddChild("PAGE", Object());
  // Depth 1 puts this dot over the inactive ones at 0, because _FillPage moves it onto the dot of
  // the current page.
  _pageActive = _AddSprite(_pageFolder, "ACTIVE", ActiveDot, 1);
  for (size_t i = 0; i < PageSize; ++i) _AddPlate(i);
  _AddPopup();

  // For a screen that wants to show them.
  for (auto [name, x] : {std::pair("BTN_LEFT", -280.f), {"BTN_RIGHT", 280.f}}) {
    // The object's name matters: OnClickButton turns forward for "BTN_RIGHT" and back for any
    // other name.
    Thing arrow =
        _AddSprite(Object(), name, ("RESULT_PASSIVE_" + std::string(name) + "@NORMAL").c_str(), 0)->Object();
    arrow->SetLocalPosition({x, -70, 0});
    arrow->AddComponent<engine::TouchArea>();
    arrow->AddComponent<engine::Button>()->onClick.Add({this, &PassiveSkillPrefab::OnClickButton});
    arrow->SetActive(false);
  }
}

PassiveSkillPrefab::Sprite PassiveSkillPrefab::_AddSprite(Thing parent, const char* name, const char* sprite,
                                                          int depth) const {
  Sprite widget = AddChild(name, parent)->AddComponent<engine::SpriteWidget>();
  widget->Show(_atlas, sprite);
  widget->SetNaturalSize();
  widget->SetDepth(depth);
  return widget;
}

void PassiveSkillPrefab::_AddPlate(size_t index) {
  Sprite back = _AddSprite(_passivePanel, "SKILL", GoldPlate, 0);
  Ref<Label> name = AddLabel(back, back->Width() * 85 / 100, back->Height() * 3 / 4);
  name->Object()->SetLocalPosition({0, 2, 0});
  name->SetBold(true);
  name->SetMaxLines(1);
  _itemList[index] = {back, name};

  back->Object()->AddComponent<engine::TouchArea>();
  Ref<UIEventTriggerExtra> touch = back->Object()->AddComponent<UIEventTriggerExtra>();
  touch->longPressTriggerTime = HoldSeconds;
  // The plate has a touch area of its own, so it handles swipes as well as the panel does.
  touch->onSwipe.Add({this, &PassiveSkillPrefab::_ChangePage});
  // The captured `index` is the place on the page, not a skill, so the handler stays right when
  // the page changes.
  touch->onLongPress.Add(engine::Action<>(this, [this, index] { _showPassivePopup(index); }));
  touch->onRelease.Add(engine::Action<>(this, &PassiveSkillPrefab::HidePassivePopup));
}

void PassiveSkillPrefab::_AddPopup() {
  _passivePopup = _AddSprite(_passivePanel, "POPUP", "POPUP_FRAME", 2);
  _passivePopupText = AddLabel(_passivePopup, _passivePopup->Width() - 67, _passivePopup->Height() - 63);
  _passivePopupText->Object()->SetLocalPosition({0, 8, 0});
  _passivePopupText->SetAlignment(Label::Align::Left);
  _passivePopupText->SetColor(Shortcut::BLUE_TEXT);
  _passivePopupText->SetLineSpacing(5);
  _passivePopup->Object()->SetActive(false);
}

void PassiveSkillPrefab::OnDestroyed() {
  if (_passivePopup) engine::Destroy(_passivePopup->Object());  // it may be out on the overlay
}

// ---- Filling

void PassiveSkillPrefab::SetUpList(std::vector<Long> skillIds) {
  // An open popup would still describe a skill of the old list.
  HidePassivePopup();
  _passiveSkillList = std::move(skillIds);
  // Dropping 0 and unknown ids here lets the later code use InfoOf without a null check.
  std::erase_if(_passiveSkillList, [](Long id) { return id == 0 || !InfoOf(id); });
  // The order within each group is kept: grey A, gold B, grey C, gold D becomes B, D, A, C.
  std::ranges::stable_partition(_passiveSkillList, [](Long id) { return InfoOf(id)->isGoldenSkill(); });
  _passivePage = 0;
  for (size_t i = 0; i < PageSize; ++i) {
    float column = static_cast<float>(i % Columns), row = i < Columns ? 0 : 1;
    // The grid is centred on the panel: columns lie at -1.5, -0.5, 0.5 and 1.5 times `xPadding`,
    // rows at plus and minus half of `yPadding`. Plate 6 is in column 2 of the lower row, at (0.5,
    // -0.5).
    _itemList[i].back->Object()->SetLocalPosition({(column - 1.5f) * xPadding, (0.5f - row) * yPadding, 0});
  }
  SetPageFolderYPos(-((yPadding - 40) * 1.5f + 40));
  // Dots come before the page, since _FillPage looks up the dot of the current page.
  _PlaceDots();
  _FillPage();
}

void PassiveSkillPrefab::_PlaceDots() {
  size_t pages = _PageCount();
  // Dots are added but not removed; after a shorter list the surplus ones are just hidden below.
  while (_pageInactive.size() < pages)
    _pageInactive.push_back(_AddSprite(_pageFolder, "INACTIVE", InactiveDot, 0));
  for (size_t i = 0; i < _pageInactive.size(); ++i) {
    Thing dot = _pageInactive[i]->Object();
    // Centres the row: three pages give -1, 0 and 1 times `_pagePadding`, two give -0.5 and 0.5.
    // The casts come before the subtraction because a size_t cannot go below zero.
    dot->SetLocalPosition({_pagePadding * (static_cast<float>(i) - static_cast<float>(pages - 1) / 2), 0, 0});
    dot->SetActive(pages > 1 && i < pages);
  }
  _pageActive->Object()->SetActive(pages > 1);
}

void PassiveSkillPrefab::_FillPage() {
  // _PageCount is at least 1 even for an empty list, so the subtraction cannot wrap around.
  _passivePage = std::min(_passivePage, _PageCount() - 1);
  _pageActive->Object()->SetLocalPosition(_pageInactive[_passivePage]->Object()->LocalPosition());
  for (size_t index = _passivePage * PageSize; const auto& [back, nameLbl] : _itemList) {
    // Past the end of the list the plate gets no skill and is hidden. With 11 skills the second
    // page starts at index 8, showing three plates and hiding five.
    auto skill = index < _passiveSkillList.size() ? InfoOf(_passiveSkillList[index++]) : nullptr;
    back->Object()->SetActive(skill != nullptr);
    if (!skill) continue;
    back->SetSprite(skill->isGoldenSkill() ? GoldPlate : GreyPlate);
    nameLbl->SetText(showSkillLevel ? skill->name() : skill->nameWithoutLv());
    Shortcut::AddOutline(nameLbl, Shortcut::ToColor(skill->isGoldenSkill() ? "946B00" : "505050"));
  }
}

void PassiveSkillPrefab::SetPageActiveSprite(bool isBlack) {
  _pageActive->SetSprite(std::string(ActiveDot) + (isBlack ? "_BLACK" : ""));
}

void PassiveSkillPrefab::SetDepth(int depth) {
  Object()->GetComponent<engine::Panel>()->SetDepth(depth);
}

// ---- Touch

void PassiveSkillPrefab::_ChangePage(bool next) {
  HidePassivePopup();
  // Pages do not wrap around: the first has nothing before it and the last nothing after it. The
  // popup has been closed by then even if the page stays.
  if (_isAnimating || (next ? _passivePage + 1 == _PageCount() : _passivePage == 0)) return;
  _isAnimating = true;
  _passivePage = next ? _passivePage + 1 : _passivePage - 1;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  float way = next ? SlideWay : -SlideWay;
  // Runs when the old plates have slid out. They are refilled there, put on the opposite side and
  // slid back in: for the next page x goes from 0 to -640, jumps to 640 and returns to 0. Until
  // this refill the plates show the old page although `_passivePage` is already the new one.
  auto comeBack = [this, way] {
    _FillPage();
    _passivePanel->SetLocalPosition({way, 0, 0});
    Tween::MoveX(_passivePanel, 0, SlideSeconds)->OnComplete({this, [this] { _isAnimating = false; }});
  };
  Tween::MoveX(_passivePanel, -way, SlideSeconds)
      ->SetEase(engine::Ease::InQuad)
      ->OnComplete({this, comeBack});
}

void PassiveSkillPrefab::_showPassivePopup(size_t index) {
  size_t skill = _passivePage * PageSize + index;
  if (_isAnimating || skill >= _passiveSkillList.size()) return;
  // Also brings the popup back under `_passivePanel`, from which the position below is counted.
  HidePassivePopup();
  // Plates in columns 2 and 3 open their popup to the left, with the frame mirrored.
  bool toTheLeft = index % Columns >= Columns / 2;
  _passivePopupText->SetText(InfoOf(_passiveSkillList[skill])->GetDetails());
  _passivePopup->SetFlippedX(toTheLeft);
  Thing popup = _passivePopup->Object();
  // Has to be set before the move to the overlay, as the plate's position is local to
  // `_passivePanel`.
  popup->SetLocalPosition(_itemList[index].back->Object()->LocalPosition() +
                          engine::Vector3(toTheLeft ? -PopupShift.x : PopupShift.x, PopupShift.y, 0));
  popup->SetParent(WidaCamControl::instance()->overlayPanelGO);
  popup->SetActive(true);
  WidaCamControl::instance()->CalcSetActive();
}

void PassiveSkillPrefab::HidePassivePopup() {
  Thing popup = _passivePopup->Object();
  // Makes the call harmless when nothing is open, so swipes, releases and new lists can all make
  // it unasked.
  if (!popup->Active()) return;
  popup->SetActive(false);
  popup->SetParent(_passivePanel, SceneObject::Keep::Local);
  // Undoes any scale the stay on the overlay left behind, so that the next popup starts from 1.
  popup->SetLocalScale({1, 1, 1});
  WidaCamControl::instance()->CalcSetActive();
}
