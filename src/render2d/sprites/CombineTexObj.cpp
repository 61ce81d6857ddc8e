/*
 * Groups sprites under one scene object and addresses them by index. Add hands out the index, and
 * the other calls pass it to GetTexObj, which throws for one that was never given.
 */
#include "render2d/sprites/CombineTexObj.h"

#include "foundation/objects/GPObjs.h"

namespace GP {

CombineTexObj::CombineTexObj() : _myT(engine::SceneObject::Create("CombineTexObj", GPObjs::myT())) {}

int CombineTexObj::Add(const engine::Ref<TexObj>& to, engine::Vector3 localPos) {
  to->myT()->SetParent(_myT);
  // Set after the parent, since it is relative to it.
  to->myT()->SetLocalPosition(localPos);
  _texObjs.push_back(to);
  return static_cast<int>(_texObjs.size()) - 1;
}

void CombineTexObj::SetActive(int id, bool isActive) const {
  GetTexObj(id)->myGO()->SetActive(isActive);
}

void CombineTexObj::SetUV(int id, int newTexID) const {
  TexManager::SetUV(newTexID, *GetTexObj(id)->myMesh);
}

}  // namespace GP
