/*
 * Measures the use of processor, memory and textures. Each Get method passes its result to a
 * callback, and the Log methods are built on them and write it to the log. Memory and textures are
 * reported before the call returns, while the processor's share needs two readings and arrives
 * later through a routine.
 */
#include "debug/memory/RamCpuManager.h"

#include <cstdio>
#include <utility>
#include <vector>

#include "debug/memory/ResourseItemInfo.h"
#include "engine/platform/ProcessUsage.h"
#include "foundation/system/Debug.h"

DESCRIBE(RamCpuManager, engine::Component)

namespace {

// In real time, of which the processor's is a share.
engine::Routine MeasureCpu(engine::Action<float> callback) {
  // The counter only grows, so a single reading says nothing; the difference across the wait is
  // what counts.
  const uint64_t before = engine::ProcessUsage::CpuNanoseconds();
  co_await engine::RealSeconds(RamCpuManager::SAMPLING_INTERVAL);
  callback(RamCpuManager::CalculateCPUUsage(before, engine::ProcessUsage::CpuNanoseconds()));
}

}  // namespace

void RamCpuManager::GetCpuUsage(engine::Action<float> callback) {
  // Without a callback no routine is started.
  if (callback) StartRoutine(MeasureCpu(std::move(callback)));
}

void RamCpuManager::LogCpuUsage() {
  GetCpuUsage([](float percent) {
    char number[32];
    std::snprintf(number, sizeof number, "%.7g", static_cast<double>(percent));
    engine::Log::Info(FormatText("CPU: {0} %", {number}));
  });
}

void RamCpuManager::GetRamUsage(const engine::Action<const std::string&>& callback) const {
  // Whole units of 1024 * 1024 bytes, with the rest cut off: 300,000,000 bytes give "286".
  callback(std::to_string(engine::ProcessUsage::RamBytes() / 1024 / 1024));
}

void RamCpuManager::LogRamUsage() const {
  GetRamUsage([](const std::string& reading) { engine::Log::Info(FormatText("RAM: {0} MB", {reading})); });
}

// A head with the number and total, then one coloured line per texture. The list is taken once, so
// both describe the same moment.
void RamCpuManager::GetAllTextureUsage(const engine::Action<const std::string&>& callback) const {
  const std::vector<ResourseItemInfo::TextureInfo> textures = ResourseItemInfo::GetTextureInfoList();
  std::string report =
      FormatText("Number of textures: {0}\nMemory estimated: {1}\n\n",
                 {std::to_string(textures.size()), FormatMemory(ResourseItemInfo::TotalOf(textures))});
  for (const ResourseItemInfo::TextureInfo& texture : textures)
    report += FormatText(
        "<color={0}>[{1}] ( {2}, {3}, {4} ) {5}</color>\n",
        {texture.colorCode, FormatMemory(static_cast<float>(texture.memory)), std::to_string(texture.width),
         std::to_string(texture.height), texture.format, texture.name});
  callback(report);
}

void RamCpuManager::LogAllTextureUsage() const {
  GetAllTextureUsage([](const std::string& report) { engine::Log::Info(report); });
}

std::string RamCpuManager::FormatMemory(float num) {
  return ResourseItemInfo::memoryText(num, "  ");
}

// Processor time as a percentage of one second: a difference of 250,000,000 nanoseconds gives 25.
// The values are unsigned, so after must not be smaller than before, or the difference wraps to a
// huge number.
float RamCpuManager::CalculateCPUUsage(uint64_t before, uint64_t after) {
  return static_cast<float>(after - before) / 1e9f * 100;
}
