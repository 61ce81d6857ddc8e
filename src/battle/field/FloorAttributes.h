#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"

// The rules that a floor's challenges add to a battle.
namespace GP {

class GPMainLogic;
struct EO_EndEatBubble;

class FloorAttribute : public engine::Owner {
 public:
  virtual ~FloorAttribute() = default;

  void PreInit(GPMainLogic* gp) { _gp = gp; }
  virtual void SetParam(std::span<const Long> /*args*/) {}
  void Init() { _Init(); }
  void Disable() { _Disable(); }
  void Destroy() { _Destroy(); }

 protected:
  virtual void _Init() {}
  virtual void _Disable() {}
  virtual void _Destroy() {}

  GPMainLogic* _gp = nullptr;
};

// One that decides the victory.
class WinFloorAttribute : public FloorAttribute {};

// Whoever holds out for a number of turns has won.
class FA_TimeUntilWin final : public WinFloorAttribute {
 public:
  void SetParam(std::span<const Long> args) override;  // the turns

 private:
  void _Init() override;
};

// One move that eats enough bubbles wins.
class FA_Combo final : public WinFloorAttribute {
 public:
  void SetParam(std::span<const Long> args) override;  // their number, and their element or 0 for any

 private:
  void _Init() override;
  void _PlayerEndEatComboFunc(const EO_EndEatBubble& arg);

  int32_t _numCombo = 0, _element = 0;
};

class FloorAttributes {
 public:
  void Add(std::unique_ptr<FloorAttribute> attribute) { attributes.push_back(std::move(attribute)); }
  void Init();
  void Disable();
  void Destroy();

  std::vector<std::unique_ptr<FloorAttribute>> attributes;
};

}  // namespace GP
