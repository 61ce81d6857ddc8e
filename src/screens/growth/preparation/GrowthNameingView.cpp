/*
 * Asks for a boy or a girl and for a name, and passes both on to the team screen. _ChooseGender is
 * the one place where the choice changes: it sets the buttons and has SwitchCharactor exchange the
 * pictures. While that runs, _isChangingGender blocks another change. Values already among the
 * options are taken up again, otherwise a boy and a rolled name are the start.
 */
#include "screens/growth/preparation/GrowthNameingView.h"

#include <cmath>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "engine/animation/Tween.h"
#include "screens/growth/HeroName.h"

using engine::Routine;
using engine::Tween;
using Game::Gender;

DESCRIBE(GrowthNameingView, PreparationView)

namespace {

constexpr float ChangeSeconds = 0.3f;
constexpr float Unchosen = 0.5f;  // how bright that button is

}  // namespace

void GrowthNameingView::Init() {
  _Build("C22");
  _nameInput = HeroName::AddInput(_layout.Layer("C22_NAME_INPUT"), _layout.Label("C22_TXT_NAME"));
  _layout.Layer("C22_BTN_DICE")->SetName("BTN_NewName");
  _male = _TakeChild("MALE", "Male");
  _female = _TakeChild("FEMALE", "Female");
  // The ratio of the reference's width to the button's own. With 80 against 100, the unchosen
  // button is drawn at 0.8.
  _smallBtnScale = _layout.Rect("C22_REF_BTN_MALE").width() / _layout.Rect("C22_BTN_MALE").width();
  _AddStartButton(_transitionGo, "UI_C22_09");
}

GrowthNameingView::Child GrowthNameingView::_TakeChild(const std::string& layer, const std::string& name) {
  const std::string picture = "C22_" + layer + "_SPR";
  // Moves the picture to the view itself, and its x is kept as the place to which it returns when
  // shown.
  _layout.Move(picture, Object(), "IMG_" + name);
  Child child{_layout["C22_BTN_" + layer]->uiButton, _layout[picture]->uiSprite, _layout.Place(picture).x};
  child.button->Object()->SetName("BTN_Gender" + name);
  // _ShowButtons sets the brightness step by step, so the button has no fade of its own.
  child.button->fadeSeconds = 0;
  return child;
}

void GrowthNameingView::Reset(const CV::ViewOptions&) {
  // Both pictures wait one width to the right of their places, with nobody shown, so the first one
  // only has to come in.
  _shown = nullptr;
  for (const Child* child : {&_male, &_female}) {
    const Thing picture = child->picture->Object();
    picture->SetLocalPosition(
        {child->x + static_cast<float>(child->picture->Width()), picture->LocalPosition().y, 0});
  }
}

Routine GrowthNameingView::OnTransitionIn() {
  const CV::ViewOptions& options = viewOptions();
  // The gender must be set before the name, as the roll depends on it.
  _ChooseGender(options.Get<Gender>("Gender", Gender::Male), false);
  if (options.IsKeyExist("HeroName"))
    _nameInput->SetValue(options.Get<std::string>("HeroName"));
  else
    HeroName::Roll(*_nameInput, _genderChoose);
  co_await PreparationView::OnTransitionIn();
  _isChangingGender = false;
}

Routine GrowthNameingView::OnTransitionOut() {
  // Sends the picture off to the right while the base transition runs.
  SwitchCharactor(nullptr);
  return PreparationView::OnTransitionOut();
}

// ---- Boy or girl

void GrowthNameingView::_ChooseGender(Gender gender, bool animate) {
  // Set before the buttons are drawn, because _ShowButtons reads it to tell which one is chosen.
  _genderChoose = gender;
  _isChangingGender = true;
  if (animate)
    Tween::Between(0, 1, ChangeSeconds, {this, &GrowthNameingView::_ShowButtons});
  else
    _ShowButtons(1);
  SwitchCharactor(gender == Gender::Female ? &_female : &_male);
}

void GrowthNameingView::_ShowButtons(double chosen) {
  for (const Child* child : {&_male, &_female}) {
    const bool isChosen = (child == &_female) == (_genderChoose == Gender::Female);
    // The two shares add up to 1, so one button grows as the other shrinks. With a small scale of
    // 0.8 and chosen at 0.25, the chosen one has scale 0.85 and light 0.625, the other 0.95 and
    // 0.875.
    const auto share = static_cast<float>(isChosen ? chosen : 1 - chosen);
    const float scale = std::lerp(_smallBtnScale, 1.f, share), light = std::lerp(Unchosen, 1.f, share);
    child->button->Object()->SetLocalScale({scale, scale, 1});
    child->button->Target()->SetColor({light, light, light, 1});
  }
}

// The one who is shown leaves to the right, and then the other comes from there.
void GrowthNameingView::SwitchCharactor(const Child* child) {
  // Half the time is for leaving and half for coming, so the pictures take as long together as the
  // buttons do.
  constexpr float Seconds = ChangeSeconds / 2;
  if (_shown)
    Tween::MoveX(_shown->picture->Object(), _shown->x + static_cast<float>(_shown->picture->Width()),
                 Seconds);
  _shown = child;
  if (child)
    Tween::MoveX(child->picture->Object(), child->x, Seconds)
        ->SetDelay(Seconds)
        ->OnComplete({this, [this] { _isChangingGender = false; }});
}

// ---- What the player does

void GrowthNameingView::OnClickButton(Thing button) {
  const std::string& name = button->Name();
  if (name == "BTN_NewName") HeroName::Roll(*_nameInput, _genderChoose);
  if (name == "BTN_MainStart" && HeroName::IsGiven(*_nameInput)) _NextPage();
  // A touch during a change is dropped, or two movements would pull at the same pictures.
  if (!name.starts_with("BTN_Gender") || _isChangingGender) return;
  const Gender gender = name == "BTN_GenderMale" ? Gender::Male : Gender::Female;
  if (gender == _genderChoose) return;
  _ChooseGender(gender, true);
  // A new gender always brings a new name, even in place of one the player has typed.
  HeroName::Roll(*_nameInput, gender);
}

void GrowthNameingView::_NextPage() {
  // Works on a copy that keeps the other options, such as the story, for the screens that follow.
  CV::ViewOptions options = viewOptions();
  options.Set("HeroName", _nameInput->Value());
  options.Set("Gender", _genderChoose);
  CV::ViewController::GetInstance()->SwitchView("GrowthTeamView", options);
}

bool GrowthNameingView::OnBackButtonEvent() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MainMapState);
  return true;
}
