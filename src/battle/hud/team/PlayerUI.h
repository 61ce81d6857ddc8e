#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"

class GPStatusIcon;
class TexObj;
class XBar;
namespace engine {
class SceneObject;
class Tween;
}  // namespace engine

namespace GP {

class DamageTrail;
class GPMainLogic;
class Player;
class PlayerSkillReadyIcon;
struct StatusIconInfo;

// What stands around a player's card: the HP bar, the skill button, and one place each for the good and the
// bad statuses, in which several take turns.
class PlayerUI : public engine::Owner {
 public:
  static constexpr double ICON_FADE_TIME = 0.2, ICON_DISPLAY_TIME = 2;

  void Init(Player* player, GPMainLogic* gp);
  void Destroy();

  // While statuses take turns, the change waits until the one that is shown has faded.
  void ShowStatusIcon(Player* player);
  void DmgHPEffect(Long dmg, Player* player);  // after the HP were taken
  void ToDieHPBar();
  void ToNormHPBar();

  void SetColor(engine::Color color);
  void SetFlashValue(float value);
  void SetAlpha(float alpha, bool statusIcon);

  engine::Ref<engine::SceneObject> myT;
  std::shared_ptr<XBar> hpBar;
  engine::Ref<TexObj> barBorderTO, buffFrameTO, debuffFrameTO;
  std::shared_ptr<PlayerSkillReadyIcon> skillReadyIcon;

 private:
  struct StatusPlace {
    bool TakesTurns() const { return used > 1; }
    void ShowNext() { index = icons.empty() ? -1 : index + 1 < used ? index + 1 : 0; }
    void SetAlphaOfShown(float alpha);

    engine::Vector3 pos;                               // below `myT`
    std::vector<std::shared_ptr<GPStatusIcon>> icons;  // it only grows
    int used = 0;
    int index = -1;  // whose turn it is
  };

  void _BuildStatusCycle();
  void _NextStatus();
  void _FadeStatus(double alpha);
  void _RenewStatusIcon();
  void _AddStatus(StatusPlace& place, const StatusIconInfo& info);

  GPMainLogic* _gp = nullptr;
  engine::Ref<Player> _player;
  engine::Color _color;
  float _flash = -1;
  StatusPlace _buffs, _debuffs;
  bool _renewStatusIcon = false;
  engine::Ref<engine::Tween> _buffTween;
  std::shared_ptr<DamageTrail> _trail;
};

}  // namespace GP
