#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "foundation/formats/Encoding.h"

struct UtilLib {
  template <class T>
  static void Swap(T& itemA, T& itemB) {
    std::swap(itemA, itemB);
  }
  static std::vector<int32_t> Parse(std::span<const float> inputFloatArray) {
    return {inputFloatArray.begin(), inputFloatArray.end()};
  }
  template <class T>
  static std::string Serialize(const T& obj) {
    return Common::Data::ToBinary(obj);
  }
  template <class T>
  static T DeSerialize(std::string_view data) {
    return Common::Data::FromBinary<T>(data);
  }
};

struct CastingLib {
  static std::vector<uint8_t> ToByteArray(std::span<const int32_t> a) { return {a.begin(), a.end()}; }
};

struct OrrinObjLib {
  static void Destroy(std::span<const engine::Ref<engine::SceneObject>> objs) {
    for (const auto& object : objs) engine::Destroy(object);
  }
  static engine::Vector3 ChangeZPos(engine::Vector3 pos, float zPos) { return {pos.x, pos.y, zPos}; }
  static void ChangeZPos(engine::Ref<engine::SceneObject> t, float zPos) {
    t->SetPosition(ChangeZPos(t->Position(), zPos));
  }
};
