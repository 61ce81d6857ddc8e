/*
 * Copies a clip's position, scale and color to a number's text at each late update; Init has to
 * come first, as it supplies the text and the start.
 */
#include "battle/presentation/texts/NumberAnimatorInterface.h"

#include "render2d/text/MText.h"

namespace GP {

DESCRIBE(NumberAnimatorInterface, TextAnimatorInterface, {"pos", &NumberAnimatorInterface::pos},
         {"scale", &NumberAnimatorInterface::scale}, {"color", &NumberAnimatorInterface::color})
DESCRIBE(DmgTextAnimatorInterface, NumberAnimatorInterface)
DESCRIBE(HealTextAnimatorInterface, NumberAnimatorInterface)

void NumberAnimatorInterface::Init(engine::Ref<MText> text, const engine::Vector3* oriPos,
                                   engine::Action<> endAnim) {
  _text = text;
  _oriPos = oriPos;
  _endAnim = std::move(endAnim);
}

void NumberAnimatorInterface::OnLateUpdate() {
  // The start is read through the pointer each time, so the number follows changes its owner makes
  // there.
  _text->myT()->SetPosition(*_oriPos + pos);
  _text->myT()->SetLocalScale({scale * _oriScale, 0});
  _text->SetColor(color);
}

}  // namespace GP
