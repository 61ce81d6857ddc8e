#pragma once

#include "battle/presentation/cameras/CamControl.h"
#include "render2d/sprites/TexObj.h"

// A quad that follows the pointer, a part of the picture's height above it.
class FollowMouse : public engine::Owner {
 public:
  FollowMouse(engine::Ref<TexObj> texObj, Cam2DControl* camControl, uint8_t alpha, float yNormOffset,
              bool withFade);

  void SetTexID(int texID, engine::Ref<TexObjParent> overlayTO_In = {});  // a copy of the overlay lies on it
  // Is shown and hidden with it.
  template <class Child>
  void SetChild(engine::Ref<Child> childObj) {
    _enableChild = {childObj, &Child::Enable};
    _disableChild = {childObj, &Child::Disable};
  }
  void SetZPos(float zPos);
  void SetXYPos(engine::Vector2 xy);

  void Start(bool isUpdatePos);
  void End();

  engine::Ref<TexObj> myTO;
  engine::Ref<TexObjParent> overlayTO;

 private:
  void _Follow();
  void _Hide(engine::Ref<TexObjParent> quad) const;

  engine::Ref<Cam2DControl> _camControl;
  float _yNormOffset;
  bool _withFade;
  engine::Action<> _enableChild, _disableChild;
};
