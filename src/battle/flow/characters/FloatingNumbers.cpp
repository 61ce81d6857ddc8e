/*
 * Shows damage, misses, healing and MP as animated texts that are reused from pools. An `_Init`
 * builds a hidden text with its animator, a Play method fills and shows it and starts a clip, and
 * EndAnim hides it and marks it free. Damage texts also swell by a curve of their own, which has
 * to be stopped before the text is reused or destroyed.
 */
#include "battle/flow/characters/FloatingNumbers.h"

#include "app/resource/ResourceManager.h"
#include "battle/presentation/texts/NumberAnimatorInterface.h"
#include "engine/animation/Animator.h"
#include "foundation/events/Ani.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/text/TextAnimations.h"

namespace GP {

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float FontSize = 0.18f;
constexpr int MostDigits = 13;

struct MPTexts : Pool<Character::MPText> {
  MPTexts() : Pool(10) {}
};
engine::Global<MPTexts> mpTexts;

}  // namespace

void FloatingNumber::_Build(MFont::FontType font, Ref<engine::SceneObject> parent) {
  mText = MTextNum::Create(FontSize, MostDigits, MFont::Create(font));
  mText->myT()->SetParent(parent, engine::SceneObject::Keep::Local);
  mText->myGO()->SetActive(false);
}

// Needs the text from _Build. The interface gets the address of `oriPos`, as _Play sets the value
// only later. EndAnim is virtual, so a damage text ends through its own override.
void FloatingNumber::_Animate(Ref<NumberAnimatorInterface> animatorInterface, const std::string& controller) {
  animatorInterface->Init(mText, &oriPos, {this, &FloatingNumber::EndAnim});
  anim = mText->myGO()->AddComponent<engine::Animator>();
  anim->SetController(CV::ResourceManager::GetInstance()->Load<engine::AnimatorController>(controller));
}

// Marks the text as taken and sets its start, colour and content before the clip begins, since the
// object may still carry those of its last use.
void FloatingNumber::_Play(const std::string& text, Vector3 startPos, std::string_view state) {
  isFree = false;
  oriPos = startPos;
  mText->SetColor32({255, 255, 255, 255});
  mText->SetText(text);
  mText->myGO()->SetActive(true);
  anim->Play(state);
}

void FloatingNumber::EndAnim() {
  mText->ResetNum();
  mText->myGO()->SetActive(false);
  isFree = true;
}

void FloatingNumber::Destroy() {
  if (mText) engine::Destroy(mText->myGO());
  EndIdentity();
}

// The text comes first, as the other components are added to its object. The small curve goes from
// 0.6 to 0.75 and back, the large one from 1.5 to 1.75 and back.
void Character::DmgText::_Init() {
  _Build(MFont::FontType::Dmg, GPObjs::myT());
  animatorInterface = mText->myGO()->AddComponent<DmgTextAnimatorInterface>();
  _Animate(animatorInterface, "GPAniamtion/dmgTextAnimController");
  anim->speed = 0.6f;
  shrinkScaleAnim = std::make_shared<CurveAni>();
  shrinkScaleAnim->Init({this, &DmgText::_UpdateOriScale}, {{0, 0.6f}, {0.25f, 0.75f}, {0.5f, 0.6f}});
  enlargeScaleAnim = std::make_shared<CurveAni>();
  enlargeScaleAnim->Init({this, &DmgText::_UpdateOriScale}, {{0, 1.5f}, {0.25f, 1.75f}, {0.5f, 1.5f}});
}

void Character::DmgText::PlayNormDmg(int32_t enlargeType, int32_t finalVal, Vector3 startPos) {
  _Swell(enlargeType);
  _Play(std::to_string(finalVal), startPos, "dmgTextNormalAnim");
}

void Character::DmgText::PlayActiveDmg(int32_t enlargeType, int32_t finalVal, Vector3 startPos) {
  _Swell(enlargeType);
  _Play(std::to_string(finalVal), startPos, "dmgTextActiveAnim");
}

void Character::DmgText::PlayMiss(Vector3 startPos) {
  _Swell(1);
  _Play("m", startPos, "dmgTextNormalAnim");
}

// Stops the curves and sets the scale back to 1 before the text becomes free for its next number.
void Character::DmgText::EndAnim() {
  _Swell(0);
  FloatingNumber::EndAnim();
}

// The curves call back into this object and its animator interface, so they end before the text's
// object is destroyed.
void Character::DmgText::Destroy() {
  enlargeScaleAnim->End();
  shrinkScaleAnim->End();
  FloatingNumber::Destroy();
}

// Ends both curves first, so that two never set the scale at once. An `enlargeType` of 20 then
// plays the large curve and -20 the small one, while 0 leaves the scale at 1.
void Character::DmgText::_Swell(int32_t enlargeType) {
  enlargeScaleAnim->End();
  shrinkScaleAnim->End();
  _UpdateOriScale(1);
  if (enlargeType != 0) (enlargeType > 0 ? enlargeScaleAnim : shrinkScaleAnim)->Play();
}

void Character::DmgText::_UpdateOriScale(float v) {
  animatorInterface->SetOriScale(v);
}

// MP texts hang under GPStaticObj because their pool is global and serves more than one battle;
// the others hang under GPObjs.
void Character::RecoverText::_Construct(bool isMPText) {
  if (isMPText)
    _Build(MFont::FontType::MPText, GPStaticObj::myT());
  else
    _Build(MFont::FontType::RecoverText, GPObjs::myT());
  _Animate(mText->myGO()->AddComponent<HealTextAnimatorInterface>(), "GPAniamtion/healTextAnimController");
}

void Character::RecoverText::PlayAnim(int32_t value, Vector3 startPos) {
  _Play(std::to_string(value), startPos, "healTextAnim");
}

void MPTextPool::Display(int32_t numVal, Vector3 pos) {
  mpTexts->GetItem()->PlayAnim(numVal, pos);
}

void MPTextPool::FreeAll() {
  // Without a pool no MP text has been shown, so there is nothing to free.
  if (!mpTexts.Exists()) return;
  for (int i = 0; i < mpTexts->Count(); ++i) (*mpTexts)[i].EndAnim();
}

}  // namespace GP
