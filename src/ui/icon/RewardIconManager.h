#pragma once

#include "app/ApplicationControl.h"
#include "ui/icon/IconPool.h"
#include "ui/icon/RewardIcon.h"

// Lends reward icons, holds their atlases, and lets the stars of all of them twinkle in step.
class RewardIconManager : public LogicComponent<RewardIconManager> {
 public:
  static const engine::ClassInfo& Class();

  void Init();
  // At scale 1 and opaque; colour, depth, size and texts are those of its last use. It stays hidden until it
  // gets another parent.
  engine::Ref<RewardIcon> Get();
  void Return(engine::Ref<RewardIcon> icon);

  // Its sprites are named by icon id, "0009"; with "S" after it they are small and have no frame.
  const std::shared_ptr<engine::Atlas>& GetCommonAtlas();
  // The small one of an icon id, in its natural size.
  static void ShowSmall(const engine::Ref<engine::SpriteWidget>& sprite, const std::string& iconId);
  const std::shared_ptr<engine::Atlas>& GetEffectAtlas();
  void LoadAtlas();
  void UnloadAtlas();

  std::array<float, RewardIcon::StarCount> GetEffectAlpha() const;  // of each star now, 0 to 1

 private:
  IconPool<RewardIcon> _rewardIconPool;
  std::shared_ptr<engine::Atlas> _commonAtlas, _effectAtlas;
  double _startTime = 0;
};
