#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"

class MText;
class TexObj;
class XBar;

namespace GP {

class DamageTrail;
class GPMainLogic;
class Player;
class StatusRow;

// One HP bar for the whole team, with the statuses of its first player. No kind of battle shows it.
class TeamHP : public engine::Owner {
 public:
  static constexpr size_t STATUS_ICON_MAX = 8;

  void Init(GPMainLogic* gp);
  void Destroy();

  void SetHpText(int32_t nowHp, int32_t maxHp);
  void SetAlpha(float alpha);
  void ShowStatusIcon();
  void DmgHPEffect(Long dmg, Player* player);  // only the first slot's hits show

  // The arrow's head bobs, returns to rest, or stops where it is.
  void PlayArrowAnim();
  void PauseArrowAnim();
  void Disable();

  std::shared_ptr<XBar> hpBar;
  engine::Ref<MText> hpText, hpMaxText, hpSlashText;
  engine::Ref<TexObj> goldArrowHeadTO;

 private:
  void _BuildTexts();
  void _Bob();

  GPMainLogic* _gp = nullptr;
  engine::Ref<TexObj> _hp_bar_bg, _arrow_01;
  engine::Vector3 _goldArrowHeadPos;
  std::shared_ptr<DamageTrail> _trail;
  std::shared_ptr<StatusRow> _statusRow;
};

}  // namespace GP
