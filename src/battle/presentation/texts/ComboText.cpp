/*
 * Shows a number with a sign beside it, for the combo and for a percentage. A CounterText holds
 * the texts, their resting places and whether they are on show, and picks the clip to play. The
 * CounterTextAnim plays it, and its interface writes the clip's values to the texts after each
 * update. The texts have to be built before a clip plays, since the interface uses them without a
 * test.
 */
#include "battle/presentation/texts/ComboText.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/ZLayer.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/text/MText.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace GP {

struct CounterText::Look {
  MFont::FontType font;
  const char* sign;
  float numberSize, signSize;
  Vector3 place;
};

void CounterText::_Build(GPMainLogic* gp, const Look& look) {
  _gp = gp;
  auto make = [&look](float size, const char* content) {
    Ref<MText> text = MText::Create(size, 3, MFont::Create(look.font));
    text->SetText(content);
    text->myT()->SetParent(GPObjs::myT());
    text->myT()->SetPosition(SymbolicConstant::hidedPos);
    text->myT()->SetActive(false);
    return text;
  };
  signText = make(look.signSize, look.sign);
  numText = make(look.numberSize, "999");
  // The lower right corner is pinned, so further digits grow to the left, away from the sign.
  numText->SetTextAnchor(TextAnchor::LowerRight);
  numTextOriPos = look.place + Vector3(0.12f, -0.16f, 0);
  signTextOriPos = look.place + Vector3(0.24f, -0.07f, -0.1f);
}

void CounterText::_Show(int32_t number, CounterTextAnim& anim) {
  numText->SetText(std::to_string(number));
  // The flag is set and its old value tested in one step. A counter already on show gets the "up"
  // clip, and its places are left to the interface's OnLateUpdate.
  if (std::exchange(_isDisplayed, true)) return anim.PlayTextUp();
  numText->myT()->SetPosition(numTextOriPos);
  signText->myT()->SetPosition(signTextOriPos);
  anim.PlayTextAppear();
}

void CounterText::_Hide(CounterTextAnim& anim) {
  // Only a counter on show plays the clip, so ending twice does not replay it.
  if (std::exchange(_isDisplayed, false)) anim.PlayTextDisappear();
}

void ComboTextHandler::Init(GPMainLogic* gp) {
  _Build(gp, {MFont::FontType::ComboText, "C", 150.f / 284, 52.5f / 284, {-200, 0, ZLayer2D::cutInMask}});
  isDisplayEnabled = true;
}

void ComboTextHandler::DisplayCombo() {
  // While display is off the combo is not counted either, since the increment sits behind the
  // condition. The first call after a reset shows 1.
  if (isDisplayEnabled) _Show(++_numCombo, *_gp->comboTextAnim);
}

void ComboTextHandler::EndDisplayCombo() {
  _numCombo = 0;
  _Hide(*_gp->comboTextAnim);
}

void SkillPercentTextHandler::Init(GPMainLogic* gp) {
  _Build(
      gp,
      {MFont::FontType::SkillPercent, "%", 75.f / 284, 60.f / 284, {-200, 1.23f, ZLayer2D::skillPercentTxt}});
}

void SkillPercentTextHandler::DisplaySkillPercent(float percent, Vector2 pos) {
  // The interface reads these places at every late update, so a counter already on show follows
  // pos.
  signTextOriPos = {pos, ZLayer2D::skillPercentTxt};
  numTextOriPos = signTextOriPos + Vector3(-0.12f, -0.1f);
  // Rounds down: 0.999 shows 99, not 100.
  _Show(static_cast<int32_t>(std::floor(percent * 100)), *_gp->skillPercentTextAnim);
}

void SkillPercentTextHandler::EndDisplayPercent() {
  _Hide(*_gp->skillPercentTextAnim);
}

using ComboInterface = ComboTextAnimatorInterface;
DESCRIBE(ComboTextAnimatorInterface, AnimInterfaceParent, {"numberTxtScale", &ComboInterface::numberTxtScale},
         {"numberTxtPos", &ComboInterface::numberTxtPos}, {"numberTxtAlpha", &ComboInterface::numberTxtAlpha},
         {"comboTxtScale", &ComboInterface::comboTxtScale}, {"comboTxtPos", &ComboInterface::comboTxtPos},
         {"comboTxtAlpha", &ComboInterface::comboTxtAlpha}, {"SetActive", &ComboInterface::SetActive},
         {"SetInActive", &ComboInterface::SetInActive})

void ComboInterface::OnLateUpdate() {
  auto show = [](MText& text, Vector3 place, Vector2 scale, float alpha) {
    text.myT()->SetPosition(place);
    text.myT()->SetLocalScale({scale, 1});
    text.SetAlpha(alpha);
  };
  // The clip's positions are offsets from the resting places; its scales and alphas are applied as
  // they are.
  show(*_counter->numText, _counter->numTextOriPos + numberTxtPos, numberTxtScale, numberTxtAlpha);
  show(*_counter->signText, _counter->signTextOriPos + comboTxtPos, comboTxtScale, comboTxtAlpha);
}

void ComboInterface::_SetShown(bool isShown) {
  _counter->numText->myT()->SetActive(isShown);
  _counter->signText->myT()->SetActive(isShown);
}

void CounterTextAnim::_Init(std::string name, CounterText* counter, Ref<engine::SceneObject> parentT) {
  _Build(std::move(name), "comboTextAnimController", parentT);
  animatorInterface = _animGO->AddComponent<ComboInterface>();
  animatorInterface->Init(counter);
  // With the object off, the interface leaves the texts alone until the first clip.
  DisableAnim();
}

void CounterTextAnim::_PlayText(std::string_view state) {
  // _Init and the interface's DisableAnim both switch the object off, so it has to be on before a
  // state is played.
  EnableAnim();
  _Play(state);
}

void ComboTextAnim::Init(GPMainLogic* gp, Ref<engine::SceneObject> parentT) {
  // The handler's pointer is taken here, so the team and its handler have to exist by now.
  _Init("ComboTextAnim", gp->playerTeam->comboTextHandler.get(), parentT);
}

void SkillPercentTextAnim::Init(GPMainLogic* gp, Ref<engine::SceneObject> parentT) {
  _Init("SkillPercentTextAnim", gp->playerTeam->skillTextHandler.get(), parentT);
}

}  // namespace GP
