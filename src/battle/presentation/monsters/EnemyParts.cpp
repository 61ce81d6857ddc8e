/*
 * Registers the fields that an enemy's template may set for its parts, and turns bone names into
 * indexes in a skeleton's bone list.
 */
#include "battle/presentation/monsters/EnemyParts.h"

#include "engine/animation/Skeleton.h"

DESCRIBE(GPEnemyPartData, GUI_Button, {"correspondingBones", &GPEnemyPartData::correspondingBones},
         {"id", &GPEnemyPartData::id})
DESCRIBE(GPSpineEnemyPartModel, GUI_Button,
         {"targetIconAttachedBone", &GPSpineEnemyPartModel::targetIconAttachedBone},
         {"attachedToBone", &GPSpineEnemyPartModel::attachedToBone},
         {"correspondingBones", &GPSpineEnemyPartModel::correspondingBones},
         {"id", &GPSpineEnemyPartModel::id})
DESCRIBE(GPSpineEnemyData, engine::Component, {"boxColliderData", &GPSpineEnemyData::boxColliderData})

void BoneColliderData::SetCorrespondingBoneT(const std::vector<std::string>& bones) {
  correspondingBoneIndexes.clear();
  // Each name gets an entry in the given order, −1 included, so entry i always belongs to
  // bones[i].
  for (const std::string& bone : bones) correspondingBoneIndexes.push_back(_IndexOf(bone));
}

int BoneColliderData::_IndexOf(const std::string& bone) const {
  const auto& all = _skeleton->bones;
  auto found = std::ranges::find(all, bone, &engine::Skeleton::Bone::name);
  // With the bones root, arm and hand, "hand" gives 2.
  return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}
