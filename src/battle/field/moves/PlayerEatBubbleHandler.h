#pragma once

#include <optional>

#include "battle/field/moves/PlayerEatBubbleHandlerBase.h"

class CurveAni;

namespace GP {

class ManagedLong;
class PlayerPreviewLine;
class PlayerShootingLine;
class PlayerStartMoveArrowHead2;
class StartMoveHint;
class TexObjSheetAnimation;

// The drag shot, and the base of the other styles: the player pulls back anywhere, as with a sling, and the
// line flies the other way, the further the more it was pulled.
class PlayerEatBubbleHandler : public PlayerEatBubbleHandlerBase {
 public:
  static constexpr float _distanceForMove = 0.5f;    // a shorter drag is no shot
  static constexpr float maxHintLineLength = 0.75f;  // how much further it can be pulled

  // The one handler. The class whose `GetInstance` is called first decides the style.
  static PlayerEatBubbleHandler* GetInstance();

  PlayerEatBubbleHandler();
  ~PlayerEatBubbleHandler() override;
  void Init(GPMainLogic* gp) override;
  void Destroy() override;

  void Start(Player* player, EndAction endAction) override;
  void StartShoot(engine::Vector2 direction, const StartShootData* overrideShootData) override;
  virtual void StartFeverShoot(const StartShootData& /*overrideShootData*/) {}
  void SetStartShootData(const StartShootData& data) override;
  const StartShootData& GetStartShootData() override;
  FingerMovingData GetFingerMovingData() const override;

  // The gimmick that this turn's shot leaves where it turns back.
  BubbleType typeToBeGen = BubbleType::None;
  int32_t extraBubbleID = 0;
  void GenExtraBubbleType();
  void SetExtraBubbleType(BubbleType type) { typeToBeGen = type; }

  // What skills change.
  std::shared_ptr<ManagedLong> shootLineLengthManager, shootLineWidthManager;
  void UpdateLineWidth();
  void SetPreviewLineLength(Long newRate, engine::Identity key);
  void RemoveSetPreviewLineLength(engine::Identity key);

  float shootLineLength() const { return _LineLengthAt(_lastLength); }  // as far as it is pulled now
  float longestLineLength() const { return _LineLengthAt(maxHintLineLength); }
  Long shootLineWidth() const;
  bool isDisplayingPreviewLine() const;
  int32_t numBound() const;             // of the last shot, off the walls
  static engine::Vector3 StartPoint();  // of every line
  engine::Vector3 startPointPos() const { return _startPointPos; }
  const PlayerPreviewLine& previewLine() const { return *_playerPreviewLine; }

 protected:
  static std::unique_ptr<PlayerEatBubbleHandler>& _Instance();
  template <class Style>
  static PlayerEatBubbleHandler* _InstanceOr() {
    if (!_Instance()) _Instance() = std::make_unique<Style>();
    return _Instance().get();
  }

  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _UpdatePhase() override;
  void _SetFingerMovingData(const FingerMovingData& data) override;
  void _CancelDrag() override;

  // Shots always climb a little: a flatter aim is turned up on its side.
  static engine::Vector2 _GetRotatedDirection(engine::Vector2 direction);
  engine::Vector3 _FingerInWorld() const;
  void _HideAim();

  engine::Vector3 _startPointPos;
  engine::Vector2 _fingerDownPos;  // in pixels
  float _lastLength = 0;           // beyond `_distanceForMove`
  engine::Vector2 _lastDirection;
  bool _forceEndFinger = false;

 private:
  float _LineLengthAt(float pull) const;
  void _Appear();
  std::optional<int32_t> _GemTexID() const;
  void _UpdateAppearAnim(float v);
  void _StopAppearing();
  void _BeginDrag();
  void _Aim();
  void _Slacken();
  void _Release(bool isShot);
  void _DraggingSE();
  void _SetDraggingSE(bool isOn);

  std::unique_ptr<StartMoveHint> _startMoveHint;
  std::unique_ptr<PlayerStartMoveArrowHead2> _playerStartMoveArrowHead;
  std::unique_ptr<PlayerPreviewLine> _playerPreviewLine;
  std::unique_ptr<PlayerShootingLine> _playerShootingLine;
  engine::Ref<TexObjSheetAnimation> _startEffectTO;
  std::shared_ptr<CurveAni> _arrowAppearAnim;

  // The aim when its sound last heard it move.
  float _prevLength = 0;
  engine::Vector2 _prevDir;
  bool _isMoving = false;
};

}  // namespace GP
