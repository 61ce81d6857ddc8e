#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/presentation/input/GUI_Button.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Skeleton;
}

// What the template of an enemy can say of its parts. Bones are named as in its skeleton. The rules don't
// tell parts apart, so a tap on one does nothing.

class GPEnemyPartData : public GUI_Button {
 public:
  static const engine::ClassInfo& Class();

  std::vector<engine::Ref<engine::SceneObject>> correspondingBones;
  int id = 0;
};

class GPSpineEnemyPartModel : public GUI_Button {
 public:
  static const engine::ClassInfo& Class();

  std::string targetIconAttachedBone, attachedToBone;
  std::vector<std::string> correspondingBones;
  int id = 0;

  void OnCreated() override { SetEnabled(false); }
};

class GPSpineEnemyData : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  std::vector<engine::Ref<GPSpineEnemyPartModel>> boxColliderData;
};

// Which bones a collider follows and covers, by their places in the skeleton; −1 for one that it lacks.
class BoneColliderData {
 public:
  explicit BoneColliderData(std::shared_ptr<engine::Skeleton> skeleton) : _skeleton(std::move(skeleton)) {}

  void SetAttachedToBone(const std::string& bone) { attachedToBoneIndex = _IndexOf(bone); }
  void SetCorrespondingBoneT(const std::vector<std::string>& bones);

  engine::Ref<engine::SceneObject> colliderT;
  int attachedToBoneIndex = -1, partID = 0;
  std::vector<int> correspondingBoneIndexes;

 private:
  int _IndexOf(const std::string& bone) const;

  std::shared_ptr<engine::Skeleton> _skeleton;
};
