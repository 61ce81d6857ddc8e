/*
 * Draws one status as a picture with two corner marks and a number, all below one scene object.
 * `Init` makes the parts once and has to come first; `Set` then fills them for a status and can be
 * called again for another. Alpha, flash and sorting order are passed on to each part so that the
 * icon acts as one picture.
 */
#include "battle/hud/GPStatusIcon.h"

#include "battle/presentation/input/GUI_Button.h"
#include "battle/skills/statuses/StatusInfo.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"

using engine::Ref;
using engine::Vector3;

namespace {

using Font = MFont::FontType;

// Elements 1 to 5 take entries 0 to 4; any other number gets the neutral font.
Font FontOf(int32_t element) {
  constexpr Font OfElement[] = {Font::iconNumTextWater, Font::iconNumTextFire, Font::iconNumTextGrass,
                                Font::iconNumTextLight, Font::iconNumTextDark};
  return element >= 1 && element <= std::ssize(OfElement) ? OfElement[element - 1] : Font::iconNumTextNorm;
}

void ShowMark(TexObj& mark, int32_t texID) {
  // A negative ID means no mark. It is scaled to nothing and keeps its old texture until a real ID
  // arrives.
  mark.myT()->SetLocalScale(texID < 0 ? Vector3(0, 0, 1) : Vector3(1, 1, 1));
  if (texID < 0) return;
  mark.SetTexID(texID);
  mark.Commit();
}

}  // namespace

void GPStatusIcon::Init(const std::shared_ptr<engine::Material>& mat, float size) {
  _size = size;
  mainTO = TexObj::Create(Tex::main::ATKUP, size, mat->GetShader());
  myT = mainTO->myT();
  myT->SetName("StatusIcon");

  _numText = MText::Create(0.7f * size, 2, MFont::Create(Font::iconNumTextWater), mat);
  _numText->myT()->SetParent(myT);
  _numText->lineSpacingX = -0.125f * size;

  // The sign of `corner` picks the corner: 0.25 is the upper right, -0.25 the lower left. The
  // marks lie in front of the picture and start out hidden.
  auto makeMark = [&](float corner) {
    Ref<TexObj> mark = TexObj::Create(Tex::main::ATKUP, 0.6f * size, mat->GetShader());
    mark->isAnchorByWidth = false;
    mark->myT()->SetParent(myT);
    mark->myT()->SetLocalPosition({corner * size, corner * size, -0.1f});
    ShowMark(*mark, -1);
    return mark;
  };
  _additionalTO = makeMark(0.25f);
  _lowerLeftTO = makeMark(-0.25f);
}

void GPStatusIcon::Set(const GP::StatusIconInfo& info) {
  mainTO->SetTexID(info.texID);
  mainTO->Commit(false);
  ShowMark(*_additionalTO, info.additionalTexID);
  ShowMark(*_lowerLeftTO, info.lowerLeftTexID);

  // The text has room for two digits, so anything outside 0 to 99 is left blank.
  bool hasNumber = info.textNum >= 0 && info.textNum <= 99;
  _numText->SetText(hasNumber ? std::to_string(info.textNum) : "");
  // The font is changed just when a number is shown and its element needs another one.
  if (Font font = FontOf(info.textElement); hasNumber && font != _numText->mFont()->fontType())
    _numText->SetFont(MFont::Create(font));
  // A single digit sits further right than a pair: at size 1, 7 is placed at 0.3 and 12 at 0.225.
  _numText->myT()->SetLocalPosition({(info.textNum < 10 ? 0.3f : 0.225f) * _size, -0.25f * _size, -0.2f});
}

float GPStatusIcon::flashValue() const {
  // `SetFlashValue` gives all parts the same value, so the main picture speaks for them.
  return mainTO->flashValue();
}

void GPStatusIcon::SetFlashValue(float value) {
  for (const auto& quad : {mainTO, _additionalTO, _lowerLeftTO}) quad->SetFlashValue(value);
  _numText->SetFlashValue(value);
}

void GPStatusIcon::SetAlpha(float alpha) {
  for (const auto& quad : {mainTO, _additionalTO, _lowerLeftTO}) quad->SetAlpha(alpha);
  _numText->SetAlpha(alpha);
}

void GPStatusIcon::SetLayer(int layer) {
  myT->SetLayerOfTree(layer);
}

void GPStatusIcon::SetSortingOrder(int a) {
  // One icon takes three orders, from `a` to `a + 2`; icons that overlap need orders at least 3
  // apart to stay unmixed.
  mainTO->myR()->sortingOrder = a;
  _additionalTO->myR()->sortingOrder = _lowerLeftTO->myR()->sortingOrder = a + 1;
  for (const auto& digit : _numText->myT()->GetComponentsBelow<engine::Renderer>(true))
    digit->sortingOrder = a + 2;
}

void GPStatusIcon::AddButtonDownEvent(const engine::Action<>& action) {
  mainTO->AddButton();
  // Removing the action first keeps a repeated call from making one tap run it twice.
  mainTO->myButton()->buttonDownEvent.Remove(action);
  mainTO->myButton()->buttonDownEvent.Add(action);
}
