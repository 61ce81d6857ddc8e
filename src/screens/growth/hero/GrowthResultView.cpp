#include "screens/growth/hero/GrowthResultView.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/HeroFigure.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Panel.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/hero/LearningData.h"
#include "growth/run/GrowthController.h"
#include "screens/growth/HeroName.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "server/AskServer.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconDiamond.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Widget;
using Growth::GrowthController;
using ButtonType = DialogButton::ButtonType;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(GrowthResultView, BaseView)

namespace {

constexpr const char* Panels[] = {"RESULT_ACTIVE", "RESULT_PASSIVE"};
constexpr float ResultFadeSeconds = 0.3f;

}  // namespace

void GrowthResultView::Init() {
  headerComponent = footerComponent = bannerComponent = CV::ViewComponentState::Hide;
  titleBarComponent = CV::ViewComponentState::Top;
  titleBarOptions = {.showTitle = false, .showBackButton = false};
  ScreenParts::AddShade(*this);
  _layout = ScreenLayout("UI_C14");
  _layout.Build(Object(), {"RESULT", "RESULT_TITLE", "RESULT_CHAR", "RESULT_ACTIVE", "RESULT_PASSIVE",
                           "RESULT_HP", "RESULT_ATK", "RESULT_SPEED"});
  _titleGo = _layout.Layer("RESULT_TITLE");
  _char = _layout.Layer("RESULT_CHAR");
  for (const char* value : {"RESULT_HP", "RESULT_ATK", "RESULT_SPEED"}) _layout.Move(value, _char);
  for (const char* faded : {"RESULT_TITLE", Panels[0], Panels[1]})
    _layout.Layer(faded)->AddComponent<Widget>();
  _nameInput =
      HeroName::AddInput(_layout.Layer("RESULT_CHAR_IMG_HERONAMEBG"), _layout.Label("RESULT_CHAR_NAME"));
  _passives.Build(_layout, "RESULT_PASSIVE", "RESULT_PASSIVE_REF_SKILLS",
                  Object()->GetComponent<engine::Panel>()->Depth() + 1);

  auto add = [this](const char* place, const char* name, ButtonType type, const char* label) {
    return ScreenParts::AddButton(*this, Object(), _layout.Rect(place), name, type, label)->Object();
  };
  add("RESULT_REF_CONFIRM", "BTN_ENTER", ButtonType::BottomOK, "LABEL_OK");
  _skinBtn = add("RESULT_REF_SKIN", "BTN_SKIN", ButtonType::BottomLongOK, "UI_C14_5");
  _abilityBtn = add("RESULT_REF_ABILITY", "BTN_ABILITY", ButtonType::BottomLongOK, "UI_C14_4");

  _skinSelectEffect =
      CV::ResourceManager::GetInstance()->Load("Skin_Select_Effect/Skin_Select_Effect")->Make(Object());
  _skinSelectEffect->SetLayerOfTree(Object()->Layer());
  _skinSelectEffect->SetLocalPosition(_layout.Place("RESULT_CHAR_HALO"));
}

void GrowthResultView::Reset(const CV::ViewOptions&) {
  _isAnimating = _isFadeIcon = false;
  _skinSelectEffect->SetActive(false);
  const auto run = GrowthController::GetInstance()->GetProgress();
  const auto views = CV::ViewController::GetInstance();
  if (const auto story = Growth::GrowthInfoController::GetInstance()->GetStory(run->currentStoryId))
    views->UpdateBackgroundUseStoryBG(story->backGround());
  views->ShowBackground();
  SetLittleHero(run->littleHero);
}

// Who comes back to the run finds what he has chosen.
void GrowthResultView::OnLeave() {
  GrowthController* controller = GrowthController::GetInstance();
  _TakeBackLook();
  if (!controller->GetProgress()) return;
  _littleHero->name = _nameInput->Value();
  controller->SaveGrowthProgress(false);
}

void GrowthResultView::Cleanup() {
  _littleHero = nullptr;
  for (Ref<CardIconDiamond>* icon : {&_heroIcon, &_oldIcon}) {
    if (*icon) (*icon)->SetAllAlpha(1);
    CardIconDiamondManager::GetInstance()->Return(std::exchange(*icon, {}));
  }
}

void GrowthResultView::BecomeFront() {
  CV::ViewController::GetInstance()->SetHeaderVisible(false);
  _skinSelectEffect->SetActive(false);
  Motion::Fade(_titleGo, _titleGo->GetComponent<Widget>()->Alpha(), 1, ResultFadeSeconds);
  const auto run = GrowthController::GetInstance()->GetProgress();
  if (run && !_isFadeIcon) SetLittleHero(run->littleHero);
}

Routine GrowthResultView::OnTransitionIn() {
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Growth_3);
  Motion::Fade(_titleGo, 0, 1, ResultFadeSeconds);
  for (const Thing& button : {_abilityBtn, _skinBtn}) button->SetLocalScale({0, 0, 1});
  for (const char* panel : Panels) _layout.Layer(panel)->GetComponent<Widget>()->SetAlpha(0);
  Motion::Move(_char, {-320, 0, 0}, {}, 0.5f);
  co_await engine::Seconds(0.5f);
  for (const Thing& button : {_abilityBtn, _skinBtn}) CV::TS_Transistion::ScaleIn(button, ResultFadeSeconds);
  co_await engine::Seconds(0.2f);
  for (const char* panel : Panels)
    Motion::Fade(_layout.Layer(panel), 0, 1, ResultFadeSeconds)->SetEase(engine::Ease::Linear);
  co_await engine::Seconds(ResultFadeSeconds);
}

// ---- The hero

void GrowthResultView::SetLittleHero(std::shared_ptr<Growth::LittleHero> hero) {
  if (!hero) return;
  _littleHero = std::move(hero);
  Growth::LittleHero& shown = *_littleHero;
  if (shown.tempMonsterId < 0 || shown.tempMonsterElement != HeroSkills::ElementOf(shown))
    shown.tempMonsterId = shown.monsterId;
  if (std::exchange(_shownId, shown.tempMonsterId) != shown.tempMonsterId || !_heroIcon)
    _LoadCharacter(&_heroIcon, _shownId, 0);
  _nameInput->SetValue(shown.name);
  _layout.Label("RESULT_HP_VALUE")->SetText(std::to_string(shown.hp));
  _layout.Label("RESULT_ATK_VALUE")->SetText(std::to_string(shown.atk));
  _layout.Label("RESULT_SPEED_VALUE")->SetText(std::to_string(shown.spd));
  HeroSkills::ShowActive(shown.learnedActiveSkill, shown.GetActiveSkillLevel(),
                         _layout.Label("RESULT_ACTIVE_NAME"), _layout.Label("RESULT_ACTIVE_CONTENT"),
                         _layout.Label("RESULT_ACTIVE_CD"));
  _passives.Show(shown.GetCompletePassiveSkills());
}

// On the pedestal, and `above` other looks.
void GrowthResultView::_LoadCharacter(Ref<CardIconDiamond>* icon, int32_t monsterId, int above) {
  const PsdUIRectInfo& place = _layout.Rect("RESULT_CHAR_REF_HERO");
  if (!*icon) *icon = CardIconDiamondManager::GetInstance()->Get();
  CardIconDiamond& picture = **icon;
  picture.Object()->SetParent(_char, SceneObject::Keep::Local);
  picture.Object()->SetLayerOfTree(Object()->Layer());
  picture.Object()->SetLocalPosition(place.GetPos(0));
  picture.ShowTierRare(false);
  picture.ShowElement(Game::Element::None);
  picture.ShowCharacter(monsterId);
  picture.SetIconSize(place.width());
  picture.SetDepth(_layout["RESULT_CHAR_PEDESTAL"]->uiSprite->Depth() + 1 + above);
  picture.ChangeFace(CardIconDiamondFace::IDLE);
}

void GrowthResultView::FadeTransformIcon(int32_t oldMonsterId, Game::Element) {
  if (oldMonsterId == _shownId) return;
  _isFadeIcon = true;
  _LoadCharacter(&_oldIcon, oldMonsterId, 1);
  StartRoutine(_CrossFade());
}

Routine GrowthResultView::_CrossFade() {
  constexpr float Seconds = 1.3f;
  auto show = [this](float share) {
    _heroIcon->SetAllAlpha(share);
    _oldIcon->SetAllAlpha(1 - share);
  };
  show(0);
  co_await engine::Seconds(0.5f);
  _skinSelectEffect->SetActive(false);
  _skinSelectEffect->SetActive(true);
  float time = 0;
  while (time < Seconds) {
    show(time / Seconds);
    co_await engine::NextFrame();
    time += engine::Time::Delta();
  }
  show(1);
  _isFadeIcon = false;
  _skinSelectEffect->SetActive(false);
}

// ---- What the player does

void GrowthResultView::OnClickButton(Thing button) {
  if (_isAnimating || _isFadeIcon) return;
  const std::string& name = button->Name();
  if (name == "BTN_DICE")
    HeroName::Roll(*_nameInput,
                   HeroFigure::IsGirl(_littleHero->monsterId) ? Game::Gender::Female : Game::Gender::Male);
  _littleHero->name = _nameInput->Value();
  if (name == "BTN_ABILITY") _Open("GrowthSkillView", {});
  if (name == "BTN_SKIN") _OpenLooks();
  if (name == "BTN_ENTER" && HeroName::IsGiven(*_nameInput)) _AskToFinish();
}

void GrowthResultView::_Open(const std::string& view, const CV::ViewOptions& options) {
  Motion::Fade(_titleGo, 1, 0, ResultFadeSeconds);
  CV::ViewController::GetInstance()->PushView(view, options);
}

void GrowthResultView::_OpenLooks() {
  CV::ViewController::GetInstance()->SetHeaderVisible(true);  // it has the grid's way back
  _Open("TutorInventoryView", {{"Title", Locale::Get("UI_C14_5")},
                               {"BackView", "TutorInventoryView"},
                               {"BackViewFootButtonOn", false},
                               {"TutorInventoryLayout", TutorInventoryView::TutorInventoryLayout::ChooseSkin},
                               {"LittleHeroImageId", _littleHero->monsterId}});
}

void GrowthResultView::_AskToFinish() {
  if (TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Growth)) return _Finish();
  const auto skills = GrowthController::GetInstance()->GetLearningData();
  const bool couldLearnMore = std::ranges::any_of(skills->passiveSkillItems,
                                                  [](const auto& skill) { return skill->IsAbleToLearn(1); });
  const std::string lost = couldLearnMore ? Locale::Get("UI_C14_LOST") : "";
  DialogController::Show("UI_C14_12", Locale::Get("UI_C14_13", "@LOST", lost), 24, "LABEL_CANCEL",
                         ButtonType::BottomCancel, {}, "LABEL_OK", ButtonType::BottomOK,
                         {this, [this](const std::string&) { _Finish(); }});
}

// He keeps the look for good. Without an answer he is his own self again, who can choose another.
void GrowthResultView::_Finish() {
  _TakeBackLook();
  _ownBody = std::exchange(_littleHero->monsterId, _littleHero->tempMonsterId);
  const engine::Action<> showEnd{this, [this] {
                                   _isAnimating = true;
                                   CV::ViewController::GetInstance()->PushView("GrowthEndStoryEffectView",
                                                                               viewOptions());
                                 }};
  AskServer([&] { GrowthController::GetInstance()->CompleteGrowthHero(showEnd); },
            {this, &GrowthResultView::_TakeBackLook});
}

void GrowthResultView::_TakeBackLook() {
  if (_ownBody) _littleHero->monsterId = *std::exchange(_ownBody, {});
}
