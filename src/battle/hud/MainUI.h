#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/skills/core/ManagedLock.h"
#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"
#include "foundation/objects/Answer.h"
#include "render2d/text/MFont.h"

class BaseView;
class CustomBar;
class DialogHandler;
class KOVA_DialogBase;
class MText;
class TexObj;
class XBar;
namespace engine {
class SceneObject;
class Tween;
}  // namespace engine

namespace GP {

class Character;
class DamageTrail;
class Enemy;
class FeverReadyIcon;
class GPMainLogic;
class StatusRow;
class WaveCutIn;
class WholeScreenMask;
class WholeScreenMaskForAnim;

// The battle's display around the field. Each group below has a source file of its own.
class MainUI : public engine::Owner {
  bool _IsAimHeld() const { return _menus || _panels; }

 public:
  void Init(GPMainLogic* gp);
  void Destroy();
  void SetAlpha(float alpha);  // of what lies behind the bubbles; the fever's parts keep theirs

  // EnemyPanel.cpp: the enemy's element, HP and statuses, and what hits do to the screen.
  void SetEnemyUI(Enemy* enemy);
  void DmgHPEffect(Long dmg, Enemy* enemy);  // after the HP were taken
  void ShowStatusIcon();
  void ShakeCam2D(int32_t dir);  // by the wall that was hit: 0 the top one, 2 the left one, 3 the right one
  void MPChargeEffect(Enemy* /*enemy*/) {}

  // Counters.cpp: turns, waves, boxes, the time to aim and the catcher's level.
  void UpdateTimeLeftText(int32_t timeLeft);
  void PlayTimeTextJumpAnim();
  void UpdateTimeLeft(int32_t timeLeft);  // the number turns red below 10
  void ResetTimeLeftText();
  void RetryTimeLeftText() {}
  void DisplayWaveNum();
  void DisplayChangeWaveEffect(int32_t currentWave);
  void DisplayDropBoxNum();  // those of the waves before this one
  void StartDropEffect(int32_t icon);
  static int32_t getBoxIconTex(int32_t icon);
  void SetFishingWeight(float weight, float max, float total);  // the bar shows `max` of `total`
  void SetCatcherLevel(int32_t level);

  // fever/FeverGauge.cpp. The gauges go from 0 to 1.
  void SetFeverBar(float f);
  void SetFeveringBar(float f);
  void OnFeverGageMax();
  float ShowFeverEffect(int32_t count);  // sparks fly into the gauge; gives the seconds until all are there
  void OnFeverClick();
  void OnDownFeverButton();
  void OnUpFeverButton();
  void showFeverButtonTapEffect();
  void OnEndFever();

  // Menus.cpp. While one is open, the battle takes no touches.
  void StartMenu();
  void BuffMenu(Character* character);   // its statuses
  void BuffMenu2(Character* character);  // a player's skills
  void HideStatusInfoView(bool hideIcon);
  void HideSettingView();
  void HideSkillDisplayView();
  void BeginMenu(engine::Identity menu);
  void EndMenu(engine::Identity menu);
  // Of a panel that only keeps the players from aiming.
  void SetIsMenuShowing(bool isShown, engine::Identity panel = {});
  void _EndMenu();
  void _MenuQuitGame();

  engine::Ref<engine::SceneObject> gpUIParent;
  std::shared_ptr<WholeScreenMask> wholeScreenMask;
  std::shared_ptr<WholeScreenMaskForAnim> wholeScreenMaskForCutin;
  const Answer<&MainUI::_IsAimHeld> isMenuShowing{this};

  std::shared_ptr<XBar> hpBar, weightMaxBar;
  engine::Ref<MText> timeLeftText, dummyTimeLeftText;

  std::shared_ptr<CustomBar> feverBar, feverIngBar;  // while it fills; once it is full
  engine::Ref<MText> feverBarCountText;
  engine::Ref<TexObj> feverBarBGTO, feverTextTO, feverMaxTextTO;
  std::shared_ptr<FeverReadyIcon> feverReadyIcon;

  engine::Ref<BaseView> buffView;
  engine::Ref<KOVA_DialogBase> settingView, quitGameDialog;

 private:
  using Object = engine::Ref<engine::SceneObject>;

  // At their layers, below `gpUIParent`. The back quads follow `SetAlpha`.
  engine::Ref<TexObj> _Quad(int32_t texID, float z);
  engine::Ref<TexObj> _BackQuad(int32_t texID, float z);
  engine::Ref<MText> _Number(const std::string& layer, MFont::FontType font, int digits, float z,
                             float scale = 1);

  void _BuildEnemyPanel();
  void _BuildCamShakes();

  void _BuildCounters();
  void _BuildDropBox();
  void _ShowBoxes(int32_t wave);

  void _BuildFever();
  Object _LoadFeverEffect(const std::string& name, std::optional<engine::Vector3> pos);
  void _ShowFeverCount(float f);
  void _SendFeverEnergy();
  void _ShowRushButton();
  void _FlashRushButton();

  bool _BeginDetailMenu();
  void _AskToQuit();

  GPMainLogic* _gp = nullptr;
  std::vector<engine::Ref<TexObj>> _backQuads;

  // Both are hidden until the first enemy and the first wave are known.
  engine::Ref<TexObj> _elementIconTO;
  std::array<engine::Ref<TexObj>, 2> _waveCaptions;
  std::shared_ptr<DamageTrail> _trail;
  std::shared_ptr<StatusRow> _statusRow;
  std::array<engine::Ref<engine::Tween>, 4> _camShakeTween;

  bool _isTimerNeatTimeUpAnimPlayed = false;
  std::shared_ptr<WaveCutIn> _waveCutin;
  engine::Ref<MText> _totalWaveText, _currentWaveText, _boxB_Text, _catcherLevelText;
  engine::Ref<TexObj> _boxB_TO, _dropBoxTO, _catcherBase;
  engine::Ref<engine::Tween> _dropBoxTween;
  int32_t _dropBoxWave = 0;  // whose box is on its way

  bool _isFeverBarMax = false;
  engine::Ref<TexObj> _feverButton, _feverButtonBg;
  engine::Ref<engine::Tween> _feverMaxPulse;
  Object _feverEmergenceEffect, _feverLightEffect, _feverPopEffect, _feverTapEffect, _feverButtonOutEffect;
  Object _feverEnergyStartEffect, _feverEnergyEndEffect;
  std::array<Object, 3> _feverEnergyEffect;
  size_t _feverEnergyIndex = 0;

  ManagedLock _menus, _panels;
  std::shared_ptr<DialogHandler> _skillDisplayDialogHandler;
};

}  // namespace GP
