#pragma once

#include <memory>
#include <string>

#include "battle/field/bubbles/BubbleData.h"
#include "engine/scene/Component.h"

class GPEffect;
enum class GPEffectType : int32_t;
class TexObj;
namespace engine {
class CircleCollider;
class Tween;
}  // namespace engine

namespace GP {

class BubbleMoveHandler;
class GPMainLogic;
class SpecialBubbleHandler;
class TexObjSheetAnimation;

// One bubble of the field: its kind, its sprites, and how it sways, spins and sparkles. The field makes it
// once, shows it when it spawns and resets it when it is eaten.
class Bubble : public engine::Owner {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  // The counter of ids, which is saved and shared between devices. A special id keeps 20 away from others.
  static int32_t GenBubbleId(bool isUseSpecialBubbleID);
  static void ResetBubbleIdSeed();
  static int32_t GetBubbleIdGenerateSeed();
  static void SetBubbleIdGenerateSeed(int32_t seed, bool checkError);

  Bubble();
  Bubble(const Bubble&) = delete;
  ~Bubble();
  void Init(GPMainLogic* gp);

  // With `isReset` only its kind and look change. False if its kind is excluded: it is back in the pool then.
  bool Show(BubbleType type, BubbleSize size, int32_t element, const GP::BubblePlacement& placement,
            Long2 pos, bool isOpaque, bool isReset, bool isUseSpecialBubbleID);
  void Reset();
  // Moves the middle of its sway. A period of 0 keeps the sway as it is.
  void SetPos(engine::Vector2 center, float period, float elapsed);

  BubbleBigData GetBigData() const;
  BubbleSmallData GetSmallData() const;
  void SetBubble(const BubbleSmallData& small);
  bool SetBubble(const BubbleBigData& big, bool isExist);  // false as for `Show`

  // The shot. `bubbles` is what a net bubble has caught.
  void HitByPlayerShootingLine(const BubbleList* bubbles);
  void EndPlayerCollect();
  void AddAdditionalBubbles(BubbleList& list);
  void SetWaitForPlayerCollect(bool val) { isWaitForCollect = val; }
  void SetWaitForPlayerFishing(bool val);
  // Counts it in the combo on the screen: twice if it is of the acting player's element.
  void DisplayCombo();
  // From now on it moves with `carrier`, and no longer by itself.
  void CarryBy(const Object& carrier);

  void StartFloating() { _isFloat = true; }
  void StopFloating() { _isFloat = false; }
  void StartRotate() { _isRotate = true; }
  void StopRotate() { _isRotate = false; }
  void StartMoving() { _isMoving = true; }
  void SetShouldMoving(bool val) { _shouldMoving = val; }  // it drifts while it is started and allowed to
  void SetMovingScale(bool slow);
  void StartIdle();
  void StopIdle();
  void Idle();

  void ToTransparent();
  void ToOpaque();
  float alpha() const;
  void SetAlpha(float alpha);

  // Whether it changes the shot's way or catches others: neither nets nor circles take these.
  bool IsTool() const;
  engine::Vector3 Position() const;
  float Angle() const { return _angle; }  // about z, 0 to 360
  Long GetRadius() const { return width / 2; }
  std::string ToString() const;

  int32_t id = -1;
  BubbleType bubbleType = BubbleType::None;
  BubbleSize bubbleSize = BubbleSize::Small;
  int32_t element = 0;
  GP::BubblePlacement BubblePlacement;
  int32_t posIndex = -1;    // its placement within the area
  int32_t depthIndex = -1;  // its slot among the depths of its kind
  Long2 pos;                // where it appeared
  Long width = Long(5) / 10;
  bool isWaitForCollect = false;  // a segment of the shot or a net has claimed it
  bool isWaitForFishing = false;  // the capture circle holds it

  engine::Vector3 floatCenter;
  float floatPeriod = 3, floatElapsed = 0;

  Object myT;  // everything else hangs below it
  engine::Ref<TexObj> myTO, highLight;
  engine::Ref<engine::CircleCollider> collider;
  std::unique_ptr<SpecialBubbleHandler> specialBubbleHandler;
  std::unique_ptr<BubbleMoveHandler> bubbleMoveHandler;

 private:
  void _Dress();
  void _Appear(bool isOpaque, bool isUseSpecialBubbleID);
  void _UpdateAppear(double t);
  void _StartMotion();
  void _Update();
  void _Place();
  void _SetAngle(float degrees);
  void _FadeTo(float alpha);
  engine::Ref<GPEffect> _PlayEffect(GPEffectType type, const Object& parent, engine::Vector3 localPos);
  void _EndIdleEffect();
  bool _IsOfCurrentPlayer() const;
  float _Depth() const;

  GPMainLogic* _gp = nullptr;
  bool _isFloat = false, _isRotate = false, _isMoving = false, _shouldMoving = false;
  bool _isHighLighted = false;
  float _angle = 0;
  engine::Ref<GPEffect> _idleEffect;
  engine::Ref<TexObjSheetAnimation> _effectTO;
  engine::Ref<engine::Tween> _fadeTween, _appearTween;
  float _fadeFrom = 1, _fadeTo = 1;
};

// Leads from a collider that a query has found to its bubble.
class BubbleMono : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void Init(Bubble* owner) { bubble = owner; }

  // The bubbles that touch a shape while their colliders are on: at most 50, the oldest first. The result
  // lasts until the next query.
  static Bubbles InCircle(engine::Vector2 center, float radius);
  static Bubbles InBox(engine::Vector2 center, engine::Vector2 size, float degrees);

  engine::Ref<Bubble> bubble;
};

}  // namespace GP
