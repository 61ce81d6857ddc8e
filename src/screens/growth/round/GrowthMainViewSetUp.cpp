// The command screen's parts, and its way in and out.
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/game/GameConst.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "screens/growth/round/GrowthMainView.h"
#include "screens/growth/round/GrowthTutorIcon.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"

using engine::Panel;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Shortcuts = CV::ShortcutExtensions;
using ButtonType = DialogButton::ButtonType;

namespace {

// The offset from which each layer slides to its resting position at zero. B, for instance, starts
// 200 below it and TopPanel 200 above.
constexpr struct {
  const char* folder;
  Vector3 from;
} Slides[] = {{"B", {0, -200, 0}}, {"L", {-200, 0, 0}}, {"R", {200, 0, 0}}, {"TopPanel", {0, 200, 0}}};

}  // namespace

// --- Its parts ---

void GrowthMainView::Init() {
  // Of the shared parts only the title bar's place is kept, with neither a title nor a back button
  // in it.
  headerComponent = footerComponent = bannerComponent = CV::ViewComponentState::Hide;
  titleBarComponent = CV::ViewComponentState::Top;
  titleBarOptions = {.title = "", .showTitle = false, .showBackButton = false};
  Object()->GetComponent<Panel>()->SetSortingOrder(SortingOrder);

  _layout = ScreenLayout("UI_C05");
  // All the steps below take their pieces out of this layout, so it has to be built first.
  _layout.Build(Object(), {"TopPanel", "L", "R", "R_ROW", "B", "B_SKILL", "B_TUTORCOUNT", "CUTIN"});
  _BuildHeroPanel();
  _BuildPartners();
  // Creates `_btnPanel`, into which `_BuildConfirmButton` moves its button, so the two must stay
  // in this order.
  _BuildEventButtons();
  _BuildSkills();
  _BuildConfirmButton();
  _cutIn.Build(_layout, 2);
}

// The panel hangs below layer B and so slides in and out with it. It takes the screen's own layer
// and sorting order.
GrowthMainView::Thing GrowthMainView::_AddPanel(const char* name) {
  Thing object = SceneObject::Create(name, _layout.Layer("B"));
  object->SetLayer(Object()->Layer());
  Ref<Panel> panel = object->AddComponent<Panel>();
  panel->SetDepth(1);
  panel->SetSortingOrder(SortingOrder);
  return object;
}

void GrowthMainView::_BuildHeroPanel() {
  Ref<engine::Label> name = _layout.Label("R_TXT_NAME");
  name->SetMarks(false);
  name->SetOverflow(engine::Label::Overflow::Free);
  // `_ShowHero` relies on this pivot and on the frame's left one when it fits the frame to the
  // name.
  name->SetPivot(engine::Pivot::Center);
  name->SetEffectColor(Shortcuts::ToColor("4574AF"));
  _layout["R_IMG_NAMEBG"]->uiSprite->SetPivot(engine::Pivot::Left);

  // The first row is also the pattern for the others. Its labels are assigned before the loop,
  // because each copy is expected to come with its own.
  Ref<GrowthStatLabel> first = _layout.Layer("R_ROW")->AddComponent<GrowthStatLabel>();
  first->lblTitle = _layout.Label("R_ROW_TXT_TITLE");
  first->lblValue = _layout.Label("R_ROW_TXT_VALUE");
  first->lblChange = _layout.Label("R_ROW_TXT_CHANGE");
  for (size_t i = 0; i < _statLabelList.size(); ++i) {
    const std::string number = std::to_string(i + 1);
    Thing row = i == 0 ? first->Object() : first->Object()->Copy(_layout.Layer("R"));
    // The row was drawn at the first place, so each one moves by the distance from there to its
    // own. For the first that is zero.
    row->SetLocalPosition(_layout.Place("R_STAT_IMG_" + number) - _layout.Place("R_STAT_IMG_1"));
    _statLabelList[i] = row->GetComponent<GrowthStatLabel>();
    _statLabelList[i]->lblTitle->SetText(Common::Locale::Get("UI_C05_S" + number));
  }

  auto add = [this](const char* button, ButtonType type, const char* text, const char* place) {
    return CV::SharedComponents::ShareGameObject(_layout.Layer("R"), _layout.Rect(place), button, type, text,
                                                 true);
  };
  _btnAbility = add("BTN_ABILITY", ButtonType::smallBlue, "UI_C05_4", "R_STAT_REF_ABILITY");
  // This and the next share a name and a place and differ in colour. The shared name lets either
  // open the same view, and `_ShowHero` decides which is visible.
  _btnStatusBad = add("BTN_STATUS", ButtonType::smallRed, "UI_C25_1", "R_STAT_REF_STATUS");
  _btnStatusGood = add("BTN_STATUS", ButtonType::smallBlue, "UI_C25_1", "R_STAT_REF_STATUS");
  _btnScore = add("BTN_SCORE", ButtonType::smallBlue, "UI_C05_20", "R_STAT_REF_SCORE");
  _btnRpg = add("BTN_RPG", ButtonType::smallBlue, "UI_C05_26", "R_STAT_REF_SCORE");
}

void GrowthMainView::_BuildPartners() {
  Thing panel = _AddPanel("iconPanel");
  // A pattern that is put together once, copied for each place and destroyed at the end.
  Ref<GrowthTutorIcon> first = SceneObject::Create("Tutor", panel)->AddComponent<GrowthTutorIcon>();
  first->Object()->SetLayer(Object()->Layer());
  first->Object()->SetLocalPosition(_layout.Place("B_ICON_REF_1"));
  // The depth counter lives in the lambda and starts at the card's own depth size, so the parts
  // lie above the card in the order they are taken. With a size of 10 they would get 11 to 14, the
  // filled bar above the empty one.
  auto take = [&, depth = CardIcon::GetDepthSize()](const char* layer) mutable {
    _layout.Move(layer, first->Object());
    _layout[layer]->uiSprite->SetDepth(++depth);
    return _layout[layer]->uiSprite;
  };
  first->scoreEmpty = take("B_ICONBAR_IMG_EMPTY");
  first->scoreBar = take("B_ICONBAR_IMG_CLOSE");
  // `GrowthTutorIcon::_ShowScore` sets the width, and with this pivot the bar fills from the left.
  first->scoreBar->SetPivot(engine::Pivot::Left);
  first->upIcon = take("B_ICON_IMG_UP");
  first->imgLove = take("B_ICON_IMG_LOVE");

  for (size_t i = 0; i < _tutorsIcon.size(); ++i) {
    const PsdUIRectInfo& place = _layout.Rect("B_ICON_REF_" + std::to_string(i + 1));
    Thing object = first->Object()->Copy(panel);
    object->SetName("Tutor" + std::to_string(i));
    object->SetLocalPosition(place.GetPos(0));
    _tutorsIcon[i] = object->GetComponent<GrowthTutorIcon>();
    // The card comes from the manager for each copy and is not part of the pattern, so no two
    // icons share one.
    Ref<CardIcon> icon = _tutorsIcon[i]->cardIcon = CardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(object, SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition({});
    icon->SetIconSize(place.width());
    // Has to follow the assignment of `cardIcon`, to which it passes the depth on.
    _tutorsIcon[i]->SetDepth(0);
  }
  engine::Destroy(first->Object());
}

void GrowthMainView::_BuildEventButtons() {
  _btnPanel = _AddPanel("btnPanel");
  // The label changes its parent but is still found through `_layout`, which is how the describing
  // methods reach it.
  Ref<engine::Label> hurt = _layout.Move("B_TXT_HURT", _btnPanel)->GetComponent<engine::Label>();
  Shortcuts::SetGradient(hurt, Shortcuts::ToColor("FFF9A8"), Shortcuts::ToColor("FFD23D"));
  hurt->SetEffectColor(Shortcuts::ToColor("CA0000"));

  // The sample gets its parts and touch handlers before it is copied. The loop adds no handlers,
  // so the buttons depend on those set here.
  Thing sample = _layout.Move("B_BUTTONICON_IMG", _btnPanel);
  Ref<GrowthEventButton> parts = sample->AddComponent<GrowthEventButton>();
  parts->img = sample->GetComponent<engine::SpriteWidget>();
  parts->img->SetPivot(engine::Pivot::Center);
  parts->tutorCount = _layout.Move("B_TUTORCOUNT", sample);
  parts->txtCount = _layout.Label("B_TUTORCOUNT_TXT_TUTORCOUNT");
  Ref<engine::TouchEvents> touch = sample->AddComponent<engine::TouchEvents>();
  touch->onPress.Add({this, &GrowthMainView::OnButtonDragStart});
  touch->onDragOver.Add({this, &GrowthMainView::OnButtonDrag});
  touch->onRelease.Add({this, &GrowthMainView::OnButtonDragEnd});

  for (size_t i = 0; i < _eventButtonList.size(); ++i) {
    const PsdUIRectInfo& place = _layout.Rect("B_BUTTONICON_REF_BTN" + std::to_string(i + 1));
    Thing button = sample->Copy(_btnPanel);
    // `OnClickButton` looks for these names, "button0" to "button4", and the last is the free
    // command.
    button->SetName("button" + std::to_string(i));
    // The area that reacts to touch takes its size from the place in the layout, not from the
    // picture.
    button->AddComponent<engine::TouchArea>()->SetBox({}, {place.width(), place.height()});
    _eventButtonList[i] = button->GetComponent<GrowthEventButton>();
  }
  engine::Destroy(sample);
}

void GrowthMainView::_BuildSkills() {
  constexpr float Scale = 0.8f;
  // It starts with an empty list, and `_ShowSkills` fills it for each selection.
  _passiveSkillPrefab = PassiveSkillPrefab::Create(std::vector<Long>(), 1, -1, false);
  Thing list = _passiveSkillPrefab->Object();
  list->SetParent(_layout.Layer("B"), SceneObject::Keep::Local);
  list->SetLocalScale({Scale, Scale, 1});
  _passiveSkillPrefab->SetDepth(1);
  // `_ShowSkills` changes the board's size and counts on its top left corner staying put.
  _layout["B_SKILL_IMG_BG"]->uiSprite->SetPivot(engine::Pivot::TopLeft);
}

void GrowthMainView::_BuildConfirmButton() {
  // The name is the one `OnClickButton` compares with. The touch area is kept so that `_Decide`
  // can turn it off and `Reset` on again.
  Thing button = _layout.Move("B_BTN_CONFIRM", _btnPanel, "confirmButton");
  _confirmButtonCollider = button->GetComponent<engine::TouchArea>();
  Ref<engine::ScalePulse> pulse = button->AddComponent<engine::ScalePulse>();
  pulse->from = {0.95f, 0.95f, 0.95f};
  pulse->to = {1.03f, 1.03f, 1.03f};
  // The partners' pulses last just as long. They take over this one's phase, so a different length
  // here would let them drift apart.
  pulse->seconds = 0.75f;
  pulse->curve = {{{0, 0}, {0.5f, 0.25f, 1.41f, 1.41f}, {1, 1}}};
  _confirmTweener = pulse;
}

// --- In and out ---

void GrowthMainView::_SetBackgroundOrder(int order) {
  // Without a background view there is nothing to order. `OnTransitionIn` gives it the screen's
  // order and `OnExitDidFinish` the usual one.
  if (Ref<BaseView> background = CV::ViewController::GetInstance()->GetView("BackgroundView"))
    background->Object()->GetComponent<Panel>()->SetSortingOrder(order);
}

void GrowthMainView::OnEnter() {
  ColorLayer::SetOnTop();
  // The screen turns black at once, and `OnTransitionIn` then fades the black away.
  ColorLayer::Fade({0, 0, 0, 1}, 0);  // in place of the fade with which a story ends
  auto views = CV::ViewController::GetInstance();
  // Fetched here because `OnTransitionIn` uses it without a check. `OnExit` lets go of it again.
  _headerView = views->GetGrowthHeaderView().As<GrowthHeaderView>();
  _headerView->SetSettingButton(true);
  _headerView->OnGrowthViewEnter();
  views->BringGrowthHeaderViewToFront();
}

engine::Routine GrowthMainView::OnTransitionIn() {
  const auto run = Growth::GrowthController::GetInstance()->GetProgress();
  auto views = CV::ViewController::GetInstance();
  SoundManager::GetInstance()->PlayBackgroundMusic(run->currentBGM, true);
  views->UpdateBackgroundUseStoryBG(run->currentBackground);
  views->ShowBackground();
  _SetBackgroundOrder(SortingOrder);
  ColorLayer::Fade({0, 0, 0, 0}, transitionDuration);
  for (const auto& [folder, from] : Slides)
    CV::TransitionShortcutExtensions::Move(_layout.Layer(folder), from, {}, transitionDuration);
  // The header's change of round starts together with the slides and the fade, and the wait below
  // lasts as long as those two.
  _headerView->PlayChangeRound();
  co_await engine::Seconds(transitionDuration);

  // The cut-in belongs to the first round of a chapter. The routine waits for it to end, and a
  // chapter that is not found gives an empty name.
  if (run->GetDisplayCurrentRound() == 1) {
    const auto chapter = Growth::GrowthInfoController::GetInstance()->GetChapter(run->currentChapterId);
    co_await _cutIn.Play(run->GetDisplayCurrentChapter(), Growth::GrowthStoryInfo::numChapters,
                         chapter ? chapter->chapterName : "");
  }
  // Set only now, so that the pointers stay away during the slides and the cut-in.
  _hasComeIn = true;
  _UpdatePointers();
}

void GrowthMainView::OnExit() {
  // The member is emptied as the header is told, so a second exit does not tell it twice.
  if (_headerView) std::exchange(_headerView, {})->OnGrowthViewExit();
  _hasComeIn = false;
  _cutIn.Hide();
  _passiveSkillPrefab->HidePassivePopup();
  Cleanup();
}

// Also where another screen overtakes it, and it never enters.
void GrowthMainView::Cleanup() {
  // Giving the figures back also clears what they remember, so a later `Reset` loads them afresh.
  _hero.GiveBack();
  _choicePointer.GiveBack();
  _skillPointer.GiveBack();
}

// The background keeps the screen's order until the way out is over, and only then returns to its
// usual one.
void GrowthMainView::OnExitDidFinish() {
  _SetBackgroundOrder(ConstValue::BackGroundSortOrder);
}
