#pragma once

#include "ui/icon/CardFigure.h"

class PsdUIRectInfo;

// The hero on the command screen, who passes the time, wearily when energy is low.
class IdlingHero : public engine::Owner {
 public:
  // The drawing fills the place. Nothing changes where that figure is there already, or on its way.
  void Show(int32_t monsterId, engine::Ref<engine::SceneObject> parent, const PsdUIRectInfo& place,
            int sortingOrder);
  void GiveBack();
  CardFigure& figure() { return _figure; }

  bool isEnergyLow = false;  // counts from the next movement on

 private:
  void _Idle(bool isBase);
  void _OnIdleCompleted();

  CardFigure _figure;
  int32_t _monsterId = 0;
  int _skelIdleLoopCount = 0;  // movements until the base one comes again
};

// The guide who points at what a newcomer should touch.
class HintPointer : public engine::Owner {
 public:
  // It stays hidden until it has something to point at.
  void Prepare(engine::Ref<engine::SceneObject> parent, const char* animation);
  // It stands beside the place, to its right or, mirrored, to its left.
  void PointAt(engine::Vector3 place, engine::Vector3 beside, bool isMirrored = false);
  void Hide();
  void GiveBack();

 private:
  void _Update();

  CardFigure _figure;
  bool _isAskedFor = false;
  std::optional<engine::Vector3> _standsAt;
  float _side = 1;
};
