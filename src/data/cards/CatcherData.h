#pragma once

#include <string>

#include "data/records/MasterDataBase.h"

// A way of shooting the line that collects bubbles.
struct CatcherData : MasterDataBase {
  enum class CatcherType : int32_t { NONE = 0, REFLECTION = 1, BREAKING = 2, SPLIT = 3 };

  int32_t id = 0;
  CatcherType type = CatcherType::NONE;
  int32_t level = 0;
  int32_t damage = 1;
  int32_t length = 100;    // in percent
  int32_t catcherNum = 0;  // further lines in random directions
  bool canReflect = true;  // off the walls

  void SetParam(std::string_view json) override;
  std::string GetName() const;
};
