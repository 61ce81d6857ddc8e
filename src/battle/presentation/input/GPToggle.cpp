/*
 * Keeps two flags, on and greyed out, and gives a group of quads the sprites that fit them. The
 * setters store a flag and call `_Show` if the picture has to change.
 */
#include "battle/presentation/input/GPToggle.h"

#include "render2d/sprites/TexObj.h"

DESCRIBE(GPButton, engine::TouchHandler)

GPToggle::GPToggle(engine::Ref<TexObj> texObj, int onTexId, int offTexId, int greyOutId,
                   bool isCurrentStateOn, bool isCurrentStateGreyedOut)
    : GPToggle(std::vector{texObj}, {onTexId}, {offTexId}, {greyOutId}, isCurrentStateOn,
               isCurrentStateGreyedOut) {}

GPToggle::GPToggle(std::vector<engine::Ref<TexObj>> texObjs, std::vector<int> onTexIds,
                   std::vector<int> offTexIds, std::vector<int> greyOutIds, bool isCurrentStateOn,
                   bool isCurrentStateGreyedOut)
    : _texObjs(std::move(texObjs)),
      _onTexIds(std::move(onTexIds)),
      _offTexIds(std::move(offTexIds)),
      _greyOutTexIds(std::move(greyOutIds)),
      _isOn(isCurrentStateOn),
      _isGreyedOut(isCurrentStateGreyedOut) {}

void GPToggle::SetOnOff(bool isOn) {
  // While greyed out, the new state is stored but not shown; `SetGreyOut(false)` brings it up
  // later.
  if (std::exchange(_isOn, isOn) != isOn && !_isGreyedOut) _Show();
}

void GPToggle::SetGreyOut(bool isGreyedOut) {
  if (std::exchange(_isGreyedOut, isGreyedOut) != isGreyedOut) _Show();
}

void GPToggle::_Show() {
  // Greyed out wins over on and off.
  const std::vector<int>& ids = _isGreyedOut ? _greyOutTexIds : _isOn ? _onTexIds : _offTexIds;
  // Needs an id for each quad in the chosen list, since `at` throws on a shorter one.
  for (size_t i = 0; i < _texObjs.size(); ++i) _texObjs[i]->ReInit(ids.at(i));
}
