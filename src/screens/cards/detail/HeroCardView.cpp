/*
 * Shows one hero with stats, tutors and skills, and plays the closing scene of a raising run on
 * the same page. OpenCardView pushes the page and calls Setup, which fills the layout and borrows
 * icons and a skill list that Cleanup gives back. Clicks arrive in OnClickButton and are told
 * apart by object name. At the end of a run GrowthEndTransition starts a routine that counts up
 * the tiers; while it runs, `_isAnimating` blocks clicks and back, and afterwards the way out is
 * the share dialog, which leads to the home state.
 */
#include "screens/cards/detail/HeroCardView.h"

#include "app/LaunchAnotherAppController.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/Hero.h"
#include "data/game/ServerConfig.h"
#include "engine/animation/Animator.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchEvents.h"
#include "foundation/text/Locale.h"
#include "growth/run/GrowthController.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/cards/raising/HeroReinforceView.h"
#include "screens/inventory/teams/TeamEditing.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/dialog/DialogInput.h"
#include "ui/icon/CardIconManager.h"

using Common::Locale;
using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Game::FavouriteIcon;
using ButtonType = DialogButton::ButtonType;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(HeroCardView, CardPageView)

namespace {

struct Tab {
  std::string_view name;
  const char* title;
};
constexpr Tab Tabs[] = {{"TEAM", "UI_F13_4"}, {"ACTIVE", "UI_F13_5"}, {"PASSIVE", "UI_F13_6"}};
// Layer names in the order of the tier values, which start at 1: value 1 shows "8", value 8 shows
// "1" and value 9 shows "S1". The order must not change.
constexpr std::array Tiers = {"8", "7", "6", "5", "4", "3", "2", "1", "S1", "S2", "S3"};
constexpr std::array Elements = {"BLUE", "RED", "GREEN", "LIGHT", "DARK"};
// Indexed by the number of the FavouriteIcon, so the order has to follow that enum.
constexpr std::array FavouriteSprites = {
    "NAME_BTN_BOOKMARK@NORMAL", "NAME_BTN_BOOKMARK@SELECTED", "STICK", "CROSS", "SHIELD", "SWORD"};
constexpr const char* AroundFigure[] = {"CHAR_BASE", "TRI1", "TRI2"};
constexpr const char* BookMark = "NAME_BTN_BOOKMARK";
constexpr size_t TeamSize = 5;
constexpr int GrowthEndOrder = 100, NameDialogOrder = 5, FullTier = 100;

// Activates the layer at `index` and deactivates the others. An index outside the list, such as -1
// from a value of 0, hides them all.
void ShowOnly(const ScreenLayout& layout, const std::string& prefix, std::span<const char* const> names,
              int index, const char* suffix = "") {
  for (int i = 0; const char* name : names) layout.Layer(prefix + name + suffix)->SetActive(i++ == index);
}

void GoHome() {
  Growth::GrowthController::GetInstance()->CleanUpGrowthHero();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
}

}  // namespace

// The callback holds the hero, which keeps it alive while the figure loads. Setup runs before
// `onComplete`, so the caller gets a filled page.
void HeroCardView::OpenCardView(std::shared_ptr<Hero> hero, const CV::ViewOptions& viewOptions,
                                Opened onComplete, bool callPrepare) {
  Open("HeroCardView", *hero, viewOptions, callPrepare, [hero, onComplete](const Ref<BaseView>& view) {
    view.As<HeroCardView>()->Setup(hero);
    onComplete(view.As<HeroCardView>());
  });
}

void HeroCardView::PrepareViewResource(const Hero& hero, engine::Action<> onComplete) {
  CardFigure::Prepare(hero, std::move(onComplete));
}

void HeroCardView::Init() {
  _Build("UI_F13",
         {"NAME", "STAT", "STAT_TIER", "PANEL", "PANEL_TEAM", "PANEL_ACTIVE", "PANEL_PASSIVE", "INFO",
          "GROWTHEND"},
         {"BTN_TEAM", "BTN_ACTIVE", "BTN_PASSIVE", "NAME", "STAT", "PANEL", "INFO"});
  // OnClickButton compares with this bare name, without the "UI_F13/" that the tab buttons carry.
  _layout.Layer("CHAR_BASE")->SetName("CHAR_BASE");
  for (const char* hidden : {"STAT_TIER", "BTN_TEAM", "GROWTHEND"}) _layout.Layer(hidden)->SetActive(false);
  _EnlargeTouchArea(BookMark);
  _layout.Label("NAME_TXT")->SetMarks(false);
  // The name is a label without a button, so it needs a touch area and a click event of its own to
  // reach OnClickButton.
  _layout.Layer("NAME_TXT")->AddComponent<engine::TouchArea>();
  _layout.Layer("NAME_TXT")
      ->AddComponent<engine::TouchEvents>()
      ->onClick.Add({this, &HeroCardView::OnClickButton});

  // The counter needs a panel for SpecialTransition to set its alpha and fade it. Order 100 lifts
  // it above the front panel.
  _layout.Layer("GROWTHEND")->AddComponent<engine::Panel>()->SetSortingOrder(GrowthEndOrder);
  _endTierBar = _layout.Layer("GROWTHEND_BAR_BACK")->AddComponent<engine::ProgressBar>();
  _endTierBar->filled = _layout["GROWTHEND_BAR_COLOR"]->uiSprite;
  _AddButtons();
}

void HeroCardView::_AddButtons() {
  auto add = [this](const char* parent, const char* name, const char* label) {
    return ScreenParts::AddButton(*this, _layout.Layer(parent), _layout.Rect("REF_CONFIRM"), name,
                                  ButtonType::BottomOK, label)
        ->Object();
  };
  _confirmButton = add("PANEL", "confirmButton", "LABEL_OK");
  // It hangs on the tab, not on the panel: _ChangePanel toggles only the tab's "Sprite", so the
  // button stays when another panel opens.
  add("BTN_ACTIVE", "reinforceButton", "UI_G06_1")->SetLocalPosition({0, 250, 0});
}

void HeroCardView::Reset(const CV::ViewOptions&) {
  // Confirm and back exclude each other: after a raising run the page offers only the confirm
  // button.
  _confirmButton->SetActive(_IsGrowthEnd());
  titleBarOptions.showBackButton = !_IsGrowthEnd();
  // SpecialTransition clears this flag only in its last step. Left set, it would make the page
  // ignore clicks and back.
  _isAnimating = false;
  // A switch of screens may have cut the count of the tier short.
  frontObj->GetComponent<engine::Panel>()->SetAlpha(1);
  _layout.Layer("GROWTHEND")->SetActive(false);
  for (const char* layer : AroundFigure) _layout.Layer(layer)->SetLocalPosition(_layout.Place(layer));
}

void HeroCardView::Cleanup() {
  // The list is emptied before the icons go back, so a second Cleanup can't return the same icon
  // twice.
  for (const auto& icon : std::exchange(_cardIconList, {})) CardIconManager::GetInstance()->Return(icon);
  if (_passivePrefab) engine::Destroy(_passivePrefab->Object());
  engine::Destroy(_endEffect);
  CardPageView::Cleanup();
}

// After a raising run the page stands there at full alpha at once, without the fade and scaling of
// the base, since SpecialTransition brings in the parts itself.
engine::Routine HeroCardView::OnTransitionIn() {
  if (!_IsGrowthEnd()) return CardPageView::OnTransitionIn();
  Object()->GetComponent<engine::Panel>()->SetAlpha(1);
  return BaseView::OnTransitionIn();
}

void HeroCardView::OnFocusOut() {
  engine::Destroy(_endEffect);
  if (_passivePrefab) _passivePrefab->HidePassivePopup();
}

// ---- What it shows

void HeroCardView::Setup(std::shared_ptr<Hero> hero) {
  // Each call borrows new icons and creates a new skill list, and only Cleanup gives them back, so
  // it has to run before the page is set up for another hero.
  _hero = std::move(hero);
  _layout.Label("NAME_TXT")->SetText(_hero->name());
  _layout.Label("INFO_SPEED_VALUE")->SetText(_hero->spd().ToString());
  _layout.Label("INFO_HP_VALUE")->SetText(_hero->hp().ToString());
  _layout.Label("INFO_ATK_VALUE")->SetText(_hero->atk().ToString());
  ShowOnly(_layout, "STAT_TIER_", Tiers, int(_hero->tier()) - 1);
  ShowOnly(_layout, "STAT_ICON_", Elements, int(_hero->mainElement()) - 1);
  ShowOnly(_layout, "STAT_", Elements, int(_hero->mainElement()) - 1, "_BASE");
  _UpdateFavouriteIcon();
  _SetupTeam();
  _SetupActive();
  _SetupPassive();
  _ShowCard(*_hero, _IsGrowthEnd() ? 0 : CardFigure::FadeSeconds);
}

void HeroCardView::_SetupTeam() {
  const std::vector<int32_t>&ids = _hero->GetTutorsIds(), &levels = _hero->GetTutorsLevels();
  // Ids and levels are parallel lists, and the layout has five places. The shortest decides: five
  // ids with four levels give four icons.
  for (size_t i = 0; i < std::min({ids.size(), levels.size(), TeamSize}); ++i) {
    const PsdUIRectInfo& place = _layout.Rect("PANEL_TEAM_REF_" + std::to_string(i + 1));
    Ref<CardIcon> icon = _cardIconList.emplace_back(CardIconManager::GetInstance()->Get());
    icon->Object()->SetParent(_layout.Layer("PANEL_TEAM"), SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(place.GetPos(0));
    icon->SetIconSize(place.width());
    icon->SetDepth(_layout["PANEL_BG"]->uiSprite->Depth() + 1);
    icon->SetupFakeTutor(ids[i], levels[i]);
  }
}

void HeroCardView::_SetupActive() {
  CardScreens::SkillTexts skill = CardScreens::FirstActiveSkill(*_hero);
  _layout.Label("PANEL_ACTIVE_NAME")->SetText(skill.name);
  _layout.Label("PANEL_ACTIVE_CONTENT")->SetText(skill.details);
  // An empty name also stands for a hero without active skills, so this test keeps `[0]` from
  // reading an empty list.
  _layout.Label("PANEL_ACTIVE_CD")
      ->SetText(skill.name.empty() ? "" : "MP " + std::to_string(_hero->activeSkills()[0]->skillMP()));
}

void HeroCardView::_SetupPassive() {
  _passivePrefab = PassiveSkillPrefab::Create(_hero->passiveSkillIds(), 1, -1, true);
  if (!_passivePrefab) return;
  _passivePrefab->Object()->SetParent(_layout.Layer("PANEL_PASSIVE"), SceneObject::Keep::Local);
  _passivePrefab->Object()->SetLocalPosition(_layout.Place("PANEL_PASSIVE_REF_SKILLS"));
  _passivePrefab->SetDepth(frontObj->GetComponent<engine::Panel>()->Depth() + 1);
  _passivePrefab->Object()->GetComponent<engine::Panel>()->SetSortingOrder(FrontOrder);
}

void HeroCardView::_UpdateFavouriteIcon() {
  auto icon = static_cast<size_t>(_hero->GetFavouriteIcon());
  // A number beyond the table gives an empty sprite name instead of a read past its end.
  _layout[BookMark]->uiSprite->SetSprite(icon < FavouriteSprites.size() ? FavouriteSprites[icon] : "");
}

// `open` must be one of the names in Tabs. With any other, all panels close and the old title
// stays.
void HeroCardView::_ChangePanel(std::string_view open) {
  for (const auto& [name, title] : Tabs) {
    _layout.Layer("PANEL_" + std::string(name))->SetActive(name == open);
    _MarkTab("BTN_" + std::string(name), name == open);
    if (name == open) _layout.Label("PANEL_TITLE")->SetText(Locale::Get(title));
  }
}

// ---- What the player does

void HeroCardView::OnClickButton(Ref<SceneObject> button) {
  if (_isAnimating) return;
  const std::string name = button->Name();
  for (const Tab& tab : Tabs)
    if (name == "UI_F13/BTN_" + std::string(tab.name)) _ChangePanel(tab.name);
  if (name == "confirmButton") _SharePopup();
  if (name == "CHAR_BASE") _figure.PlayAttack();
  if (name == "TXT") _AskForName();
  // The callback holds the hero itself and not the page, so it works even when the page is gone.
  if (name == "reinforceButton") TeamEditing::LeaveFor([hero = _hero] { HeroReinforceView::OpenView(hero); });
  if (name == "BTN_BOOKMARK" && enable_favbtn) {
    // The button only switches: no mark becomes a star, and any mark, a sword too, becomes none.
    _hero->SetFavouriteIcon(_hero->GetFavouriteIcon() == FavouriteIcon::none ? FavouriteIcon::star
                                                                             : FavouriteIcon::none);
    _UpdateFavouriteIcon();
  }
}

// Returns true to swallow the button during the animation. Outside "GrowthState" the base pops the
// page; within it back asks to share instead, and only while this page is on top, so a dialog
// above it doesn't bring up a second one.
bool HeroCardView::OnBackButtonEvent() {
  if (_isAnimating) return true;
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  if (!state || state->name != "GrowthState") return CardPageView::OnBackButtonEvent();
  if (CV::ViewController::GetInstance()->topView() == Ref<BaseView>(this)) _SharePopup();
  return true;
}

void HeroCardView::_AskForName() {
  // A hero can be renamed only below the team's main state; elsewhere a click on the name does
  // nothing.
  if (CV::GameStateController::GetInstance()->rootState() != IGameState::State::TeamMainState) return;
  auto field = DialogInput::Make("name");
  DialogInfo::Ptr dialog = DialogInfo::OfMessage("UI_J05_46", "UI_J05_47");
  dialog->AddLine(
      {field->SetCharacterLimit(ServerConfig::playerNameLimit)->SetAlignment(DialogItem::Alignment::Center)});
  dialog->AddBottomButton("LABEL_BACK", ButtonType::BottomCancel);
  dialog->AddBottomButton("LABEL_OK", ButtonType::BottomOK, {}, true, SfxId::SE_0000);
  dialog->resultCallback = {
      this, [this](const DialogResult& result) {
        if (result.buttonName != "LABEL_OK") return;
        std::string name = result.GetInputField("name");
        // The label changes only after the server has accepted the name, so a refused one leaves
        // the old text.
        CardScreens::Rename(*_hero, name, {this, [this, name] { _layout.Label("NAME_TXT")->SetText(name); }});
      }};
  DialogController::Show(dialog)->SetDialogSortingOrder(NameDialogOrder);
  field->input()->SetValue(_hero->name());
}

void HeroCardView::_SharePopup() {
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_FB_1, VoiceOver::VO_FB_2);
  // Serves both buttons. "UI_C15_7" goes home at once; "UI_C15_6" shares and goes home when the
  // notice is closed. It captures the hero rather than the page, which it doesn't need.
  auto leave = [hero = _hero](const std::string& button) {
    if (button != "UI_C15_6") return GoHome();
    LaunchAnotherAppController::GetInstance()->ShareHero(
        *hero, LaunchAnotherAppController::TargetApp::FacebookShareLink);
    DialogInfo::Ptr notice = DialogInfo::OfMessage("UI_C15_4", "UI_C15_8");  // nothing takes it here
    notice->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
    notice->dismissCallback = &GoHome;
    DialogController::Show(notice)->SetDialogSortingOrder(FrontOrder);
  };
  auto message = DialogLabel::Make(Locale::Get("UI_C15_5", "@NAME", _hero->name()));
  message->marks = false;
  DialogInfo::Ptr dialog = DialogInfo::Make();
  dialog->title = "UI_C15_4";
  dialog->AddLine({message->SetAlignment(DialogItem::Alignment::Center)});
  dialog->AddBottomButton("UI_C15_7", ButtonType::BottomCancel, leave);
  dialog->AddBottomButton("UI_C15_6", ButtonType::BottomShare, leave);
  DialogController::Show(dialog)->SetDialogSortingOrder(FrontOrder);
}

// ---- The end of a raising run

void HeroCardView::GrowthEndTransition(Ref<SceneObject> growthEndEffect) {
  _endEffect = growthEndEffect;
  if (_endEffect) _endEffect->SetParent(Object());
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
  const float score = Growth::GrowthController::GetInstance()->GetResultHeroScorePercentage();
  // The score stops at 99 because _ChangeTier takes 100 as a full tier and moves on to the next
  // badge. A result of 100 thus fills the bar to 0.99 and stays in the hero's own tier.
  StartRoutine(SpecialTransition(static_cast<int>(std::clamp<float>(score, 0, FullTier - 1))));
}

// Runs in three parts: the effect plays with the texts hidden, then the bar counts from the lowest
// tier to the hero's, then figure, layers and texts return together.
engine::Routine HeroCardView::SpecialTransition(int score) {
  constexpr float EffectSeconds = 2.3333333f, ReturnSeconds = 0.5f;
  constexpr Vector3 toMiddle{-100, -100, 0};
  // Does nothing if there is no effect or no Animator below it, so the count works without one.
  auto runEffect = [this](bool runs) {
    if (auto animator = _endEffect ? _endEffect->GetComponentBelow<engine::Animator>() : nullptr)
      animator->SetEnabled(runs);
  };
  // The figure steps into the middle with all that stands around it.
  auto shift = [this](Vector3 way, float seconds) {
    // Targets are measured from the place in the layout, not from where the layer is now, so a
    // shift by zero brings it home.
    for (const char* layer : AroundFigure)
      engine::Tween::Move(_layout.Layer(layer), _layout.Place(layer) + way, seconds)
          ->SetEase(Ease::InOutCubic);
  };
  _ChangePanel("ACTIVE");
  _isAnimating = true;
  shift(toMiddle, 0);
  _figure.StepAside(toMiddle, 0);
  frontObj->GetComponent<engine::Panel>()->SetAlpha(0);
  co_await engine::Seconds(EffectSeconds);

  runEffect(false);
  Thing counter = _layout.Layer("GROWTHEND");
  counter->SetActive(true);
  counter->GetComponent<engine::Panel>()->SetAlpha(1);
  ShowOnly(_layout, "GROWTHEND_TIER_", Tiers, 0);
  // Turns the tier into an index, at most that of "S3". Tier 3 gives 2: indices 0 and 1 fill
  // completely, and index 2 stops at the score. Tier 0 gives -1 and skips the loop.
  int heroTier = std::min<int>(int(_hero->tier()), Tiers.size()) - 1;
  for (int tier = 0; tier <= heroTier; ++tier) co_await _ChangeTier(tier, tier < heroTier ? FullTier : score);

  Motion::FadePanel(counter, 1, 0, ReturnSeconds);
  runEffect(true);
  shift({}, ReturnSeconds);
  _figure.StepBack(ReturnSeconds, Ease::InOutCubic);
  Motion::FadePanel(frontObj, 0, 1, ReturnSeconds)->SetEase(Ease::Linear);
  co_await engine::Seconds(ReturnSeconds);
  _isAnimating = false;
}

// Fills the bar for one tier. `finalExp` runs from 0 to 100, and only 100 pops the badge of the
// next tier.
engine::Routine HeroCardView::_ChangeTier(int targetTier, int finalExp) {
  constexpr float FillSeconds = 1, PopSeconds = 0.5f;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1018);
  // The last tier has no successor. Zero keeps its bar empty and makes the method return before
  // `targetTier + 1` could read past Tiers.
  if (targetTier == std::ssize(Tiers) - 1) finalExp = 0;
  _endTierBar->SetValue(0);
  // The cast avoids integer division: 45 of 100 fills the bar to 0.45, where whole numbers would
  // give 0.
  co_await engine::Tween::To(_endTierBar, &engine::ProgressBar::Value, &engine::ProgressBar::SetValue,
                             double(finalExp) / FullTier, FillSeconds)
      ->SetEase(Ease::OutSine);
  if (finalExp != FullTier) co_return;

  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1019);
  ShowOnly(_layout, "GROWTHEND_TIER_", Tiers, targetTier + 1);
  Thing badge = _layout.Layer(std::string("GROWTHEND_TIER_") + Tiers[size_t(targetTier) + 1]);
  // Neither tween is awaited, so the next bar starts to fill while the badge is still popping.
  Motion::Fade(badge, 0.5f, 1, PopSeconds);
  Motion::Scale(badge, 1.5f, 1, PopSeconds, {.ease = Ease::InCubic});
  _endTierBar->SetValue(0);
}
