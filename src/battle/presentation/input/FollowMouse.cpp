/*
 * Shows a quad at the pointer, optionally with an overlay, a child and a fade. `SetTexID` chooses
 * the pictures, `Start` registers `_Follow` for updates and shows the quad, and `End` undoes both.
 * A caller that starts it without following places it through `SetXYPos` and `SetZPos`.
 */
#include "battle/presentation/input/FollowMouse.h"

#include "battle/presentation/input/InputHandler.h"
#include "foundation/events/UpdateControl.h"

using engine::Ref;

namespace {
constexpr engine::Vector3 Scale{1.06f, 1.06f, 1.06f};
constexpr float FollowFadeTime = 0.1f;
}  // namespace

FollowMouse::FollowMouse(Ref<TexObj> texObj, Cam2DControl* camControl, uint8_t alpha, float yNormOffset,
                         bool withFade)
    : myTO(texObj), _camControl(camControl), _yNormOffset(yNormOffset), _withFade(withFade) {
  // Hidden until `Start`.
  myTO->myR()->SetEnabled(false);
  myTO->SetColor32({255, 255, 255, alpha});
  myTO->myT()->SetLocalScale(Scale);
}

void FollowMouse::SetTexID(int texID, Ref<TexObjParent> overlayTO_In) {
  // An overlay equal to the present one is kept instead of being cloned again. Without a new
  // overlay the present one is destroyed.
  if (overlayTO && !(overlayTO_In && overlayTO->Equals(overlayTO_In))) engine::Destroy(overlayTO->myT());
  if (overlayTO_In && !overlayTO) {
    overlayTO = overlayTO_In->Clone();
    auto overlay = overlayTO->myT();
    overlay->SetName("aaaa");
    overlay->SetParent(myTO->myT());
    // Multiplies with the parent's scale: 1.06 times 1.06, about 1.12.
    overlay->SetLocalScale(Scale);
    overlay->SetLocalPosition({0, 0, -0.1f});
  }
  if (overlayTO) {
    overlayTO->SetColor32({255, 255, 255, 166});
    overlayTO->myR()->SetEnabled(true);
  }
  myTO->ReInit(texID);
}

void FollowMouse::SetZPos(float zPos) {
  myTO->myT()->SetPosition({myTO->myT()->Position().xy(), zPos});
}

void FollowMouse::SetXYPos(engine::Vector2 xy) {
  // The offset is a share of the height in world units here, but of the height in pixels in
  // `_Follow`: 0.1 of 1000 pixels lifts the quad by 100.
  myTO->myT()->SetPosition(
      {xy.x, xy.y + _camControl->wholeScreenHeight * _yNormOffset, myTO->myT()->Position().z});
}

void FollowMouse::_Follow() {
  engine::Vector2 pointer = InputHandler::mousePosition();
  myTO->myT()->SetPosition(_camControl->PixelToWorldPos(
      pointer.x, pointer.y + _camControl->heightInPixel * _yNormOffset, myTO->myT()->Position().z));
}

void FollowMouse::Start(bool isUpdatePos) {
  if (isUpdatePos) {
    // Removed first, so that starting twice leaves one registration.
    UpdateControl::myEvent->Remove({this, &FollowMouse::_Follow});
    UpdateControl::myEvent->Add({this, &FollowMouse::_Follow});
    // Moves the quad before it is shown, so that it doesn't appear at its old place.
    _Follow();
  }
  myTO->myR()->SetEnabled(true);
  if (_withFade) myTO->FadeIn(FollowFadeTime);
  _enableChild();
}

void FollowMouse::End() {
  UpdateControl::myEvent->Remove({this, &FollowMouse::_Follow});
  _Hide(myTO);
  if (overlayTO) _Hide(overlayTO);
  _disableChild();
}

void FollowMouse::_Hide(Ref<TexObjParent> quad) const {
  // Holds its own copy of the reference, because the fade calls it after `_Hide` has returned.
  auto hide = [quad] { quad->myR()->SetEnabled(false); };
  // A quad that is already transparent has nothing to fade and is hidden at once.
  if (_withFade && quad->alpha() > 0)
    quad->FadeOut(FollowFadeTime, 0, hide);
  else
    hide();
}
