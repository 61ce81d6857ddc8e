#pragma once

#include <memory>
#include <vector>

#include "data/game/Content.h"
#include "data/records/MasterDataBase.h"

// The experience from one level of a hero to the next, for each kind of hero.
struct HeroExpSettings : MasterDataBase {
  int32_t expid = 0, level = 0, exp = 0;
  void SetParam(std::string_view json) override;
};

// What a card gains with each level of a range.
struct GrowthCard : MasterDataBase {
  static constexpr int32_t HeroTarget = 2;
  int32_t target = 0, role = 0, levelFrom = 0, levelTo = 0, hp = 0, atk = 0, spd = 0;
  void SetParam(std::string_view json) override;
};

// What the next level of a tutor's skill costs.
struct TutorSkillExpSettings : MasterDataBase {
  int32_t rare = 0, level = 0, exp = 0, coin = 0;
  void SetParam(std::string_view json) override;
};

// What selling a tutor yields.
struct TutorSellSettings : MasterDataBase {
  struct SellData {
    int32_t content_type = 0, id = 0, amount = 0;
  };
  int32_t rare = 0, sell_type = 0;
  std::vector<SellData> sell_data;
  int32_t coin = 0;
  std::vector<std::shared_ptr<Content>> content_list;  // of a whole sale

  void SetParam(std::string_view json) override;
  // Adds what another one yields; equal items add up.
  void Marge(const TutorSellSettings& other);
};
