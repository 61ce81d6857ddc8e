#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/resources/Loaded.h"

// Lists of what is loaded, the largest first, and how every report writes a size.
class ResourseItemInfo {
 public:
  using Kind = engine::Loaded::Kind;

  struct ResourseInfo : engine::Loaded::Item {
    int32_t memory = 0;  // in KB
    const char* colorCode = "";
  };
  using TextureInfo = ResourseInfo;

  static std::vector<TextureInfo> GetTextureInfoList() { return GetOrrinObjectList(Kind::Texture); }
  static std::string GetTextureInfo() { return GetOrrinObjectInfo(Kind::Texture); }
  static std::vector<ResourseInfo> GetOrrinObjectList(Kind kind);
  static std::string GetOrrinObjectInfo(Kind kind);
  static std::string GetOrrinObjectMemory(Kind kind) { return memoryText(TotalOf(GetOrrinObjectList(kind))); }

  static float TotalOf(const std::vector<ResourseInfo>& list);      // in KB
  static std::string memoryText(float num, const char* gap = " ");  // of KB: "1.50 MB", ".50 KB"
  static const char* ColorOf(float size);                           // warmer with each doubling from 256 on
};
