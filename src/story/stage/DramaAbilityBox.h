#pragma once

#include <array>
#include <string>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "growth/GrowthResultInfoViewData.h"

class CardIcon;

// One gain at the end of a story: a picture with a number, which pops up somewhere over the stage and rises
// out of sight. Then its object is inactive again.
class DramaAbilityBox : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<DramaAbilityBox> Build(engine::Ref<engine::SceneObject> parent);

  void GainAbilityAnim(const Growth::GrowthResultInfoViewData& gain, float duration);
  void Reset();

  void SetupAB(int32_t type, int32_t value, bool isGood);
  void SetupEXP(int32_t type, int32_t value, bool isGood);
  void SetupEN();
  void SetupSTATUS(const std::string& type);
  void SetupSCORE(int32_t monsterId, int32_t value);
  void SetupGIRL(bool isGood);
  void SetupSK(bool isGood, const std::string& name);
  void SetupDISC(bool isGood, const std::string& name);
  void MakeText(int32_t number);

 private:
  using Sprite = engine::Ref<engine::SpriteWidget>;

  void _SetupAbility(const char* name, int32_t value, bool isGood);
  void _Show(const Sprite& picture);
  void _RandomPos();
  void _Jump(float duration);

  Sprite abilityIcon, gril, skIcon, statusIcon;
  std::array<Sprite, 2> sighIcon;  // plus and minus
  std::array<Sprite, 4> num;
  engine::Ref<engine::Label> skIconTxt;
  engine::Ref<CardIcon> tutorIcon;        // from its first score on
  float _leftWidth = 0, _rightWidth = 0;  // how far it reaches from its origin
};
