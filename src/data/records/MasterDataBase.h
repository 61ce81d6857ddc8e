#pragma once

#include <string_view>

// The base of the master records of a login reply. Each fills itself from one record.
struct MasterDataBase {
  virtual ~MasterDataBase() = default;
  virtual void SetParam(std::string_view /*json*/) {}
};
