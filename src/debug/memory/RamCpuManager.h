#pragma once

#include <cstdint>
#include <string>

#include "app/ApplicationControl.h"

// Measures what the process takes of the processor and the memory, and reports on the textures.
class RamCpuManager : public LogicComponent<RamCpuManager> {
 public:
  static const engine::ClassInfo& Class();
  static constexpr float SAMPLING_INTERVAL = 1;  // seconds

  void GetCpuUsage(engine::Action<float> callback);  // in percent of one core, over the coming interval
  void LogCpuUsage();
  void GetRamUsage(const engine::Action<const std::string&>& callback) const;  // in MB
  void LogRamUsage() const;
  void GetAllTextureUsage(const engine::Action<const std::string&>& callback) const;
  void LogAllTextureUsage() const;

  static std::string FormatMemory(float num);                       // of KB
  static float CalculateCPUUsage(uint64_t before, uint64_t after);  // of nanoseconds
};
