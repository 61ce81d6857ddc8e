#pragma once

#include <memory>

#include "battle/field/bubbles/BubbleData.h"
#include "engine/objects/Action.h"

class CurveAniV2;
class TexObj;
namespace engine {
class SceneObject;
}

// Nets: of net bubbles, and of the capture circle.
namespace GP {

class BubbleHandler;
class GPMainLogic;

// What is seen of one: it opens, pulls its bubbles to the middle and is gone.
class Net : public engine::Owner {
 public:
  static constexpr float netRadius = 0.82500005f;

  // Claims the bubbles in a circle that nothing else has claimed, except those that steer a shot.
  static void Claim(engine::Vector2 pos, float radius, BubbleList& bubbles);

  void Init();
  void Destroy();
  void Open(engine::Vector3 pos, float radius, Bubbles bubbles, engine::Action<> onClosed = {});
  void Close();
  void AddCaught(BubbleList& list) const;

 private:
  struct CollectBubbleInfo {
    Bubble* bubble;
    engine::Vector3 currentPos, targetPos;  // below the net
  };
  void _UpdateAnim(engine::Vector2 scaleAndPull);
  void _OnAnimEnd();

  engine::Ref<engine::SceneObject> _myT;
  engine::Ref<TexObj> _netTO;
  std::vector<CollectBubbleInfo> _collectedBubbles;
  std::shared_ptr<CurveAniV2> _anim;
  float _radius = netRadius;
  engine::Action<> _onClosed;
};

// What a bubble does beyond being eaten.
class SpecialBubbleHandler : public engine::Owner {
 public:
  virtual ~SpecialBubbleHandler() = default;
  virtual void Init() {}
  virtual void Destroy() {}
  // When the shot is computed: claims the others that it takes along.
  virtual BubbleList& GetCanCollectBubbles(engine::Vector2 /*pos*/, BubbleList& bubbles) { return bubbles; }
  // When the line reaches it, and when the shot is over.
  virtual void StartCollect(Bubble* /*bubble*/, const BubbleList* /*bubbles*/) {}
  virtual void AddAdditionalBubbles(BubbleList& /*bubbleList*/) {}
  virtual void EndCollect() {}
};

// A net bubble swells into a net around its neighbours.
class NetBubbleHandler final : public SpecialBubbleHandler {
 public:
  void Init() override;
  void Destroy() override;
  BubbleList& GetCanCollectBubbles(engine::Vector2 pos, BubbleList& bubbles) override;
  void StartCollect(Bubble* netBubble, const BubbleList* bubbles) override;
  void AddAdditionalBubbles(BubbleList& bubbleList) override { _net.AddCaught(bubbleList); }
  void EndCollect() override;

 private:
  void _UpdateBubbleScaleAnim(engine::Vector2 scaleAndAlpha);

  Net _net;
  std::shared_ptr<CurveAniV2> _bubbleScaleAnim;
  Bubble* _netBubble = nullptr;
};

// The net of the capture circle is as large as that circle.
class NetBubbleHandler_Circle {
 public:
  void Init(GPMainLogic* gp);
  void Destroy() { _net.Destroy(); }
  void GetCanCollectBubbles(engine::Vector2 pos, float radius, BubbleList& bubbles);
  void SetCanCollectAllBubbles(float radius, BubbleList& bubbles);  // of any kind, wherever they are
  void StartCollect(engine::Vector3 pos, Bubbles bubbles, engine::Action<> onScaleAnimEnd);

 private:
  GPMainLogic* _gp = nullptr;
  Net _net;
  float _trueRadius = Net::netRadius;
};

// What one net of a shot has caught.
struct BubblesCollectedByNet {
  void Set(Bubble* bubble);  // claims what lies around it

  // The ids of the net bubble and its catch. Unknown ones are skipped.
  std::vector<int32_t> GetSyncData() const;
  void SetSyncData(const BubbleHandler& field, std::span<const int32_t> arg);

  Bubble* netBubble = nullptr;
  BubbleList collectedBubbles;
};

}  // namespace GP
