/*
 * Builds one text report of memory use and hands it to a callback. The heap totals and the current
 * state and view come first, then a table with a row per kind of loaded object, then the objects
 * themselves, the largest first. Each kind's list is fetched once, when its ResourcesRamProcess is
 * made, so the row in the table and the details below it agree. The table is printed before the
 * details because the latter reorder the lists.
 */
#include "debug/memory/ResourcesLogGenerator.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <iterator>
#include <string_view>
#include <vector>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "debug/memory/ResourseItemInfo.h"
#include "engine/objects/EnumNames.h"
#include "engine/platform/ProcessUsage.h"
#include "foundation/system/Debug.h"

using engine::Loaded::Item;
using engine::Loaded::Kind;

namespace {

// None leaves a kind with its row in the table only, and Large lists objects from LargeKB up.
enum class Detail { None, Large, All };  // which objects get a line
constexpr float LargeKB = 256;

struct Section {
  Kind kind;
  Detail detail;
};
// The order here is the order of the report, both in the table and in the details.
constexpr Section Sections[] = {{Kind::Object, Detail::None},
                                {Kind::SceneObject, Detail::None},
                                {Kind::Texture, Detail::Large},
                                {Kind::ParticleSystem, Detail::All},
                                {Kind::Atlas, Detail::All},
                                {Kind::Material, Detail::All},
                                {Kind::AnimationClip, Detail::All},
                                {Kind::AudioClip, Detail::Large},
                                {Kind::SkeletonAnimation, Detail::All},
                                {Kind::Mesh, Detail::All}};

float KB(size_t bytes) {
  return static_cast<float>(bytes) / 1024;
}

// The colour goes by the bare number, whatever its unit: 300 gets the colour of the 256 step as KB
// and as MB alike. Numbers from 100 on get a shorter gap after them, to make up for the extra
// digit.
std::string ColorString(float size) {
  char number[32];
  std::snprintf(number, sizeof number, "%.5f", static_cast<double>(size));
  return FormatText("<color={0}>{1}</color>{2}",
                    {ResourseItemInfo::ColorOf(size), number, size < 100 ? "    " : "  "});
}

std::string WithFontSize(std::string_view text, int percent) {
  return FormatText("<font-size={0}%>{1}</font-size>", {std::to_string(percent), text});
}

// Without a state or a view, its name is left blank.
std::string Summary() {
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  const engine::Ref<BaseView> view = CV::ViewController::GetInstance()->currentView();
  std::string text = FormatText("CurrentState: {0}\nCurrentView: {1}\n\n{2}\n",
                                {state ? state->name : "", view ? view->GetClass().name : "",
                                 WithFontSize("Ram Summary (MB)\t-----", 150)});
  // Takes bytes and writes MB: KB() divides by 1024 once, and the second division follows here.
  auto line = [&text](const char* label, size_t bytes) {
    text += label + ColorString(KB(bytes) / 1024) + "\n";
  };
  const auto [allocated, reserved] = engine::ProcessUsage::MeasureHeap();
  line("GetTotalAllocatedMemory:\t", allocated);
  line("GetTotalReservedMemory:    \t", reserved);
  // The difference is passed on as an unsigned count, so reserved must not be below allocated.
  line("GetTotalUnusedReservedMemory:\t", reserved - allocated);
  // There is only the one heap.
  line("GetLumoHeapSize:    \t", reserved);
  line("GetLumoUsedSize:    \t", allocated);
  return text;
}

}  // namespace

// One kind in the report.
class ResourcesLogGenerator::ResourcesRamProcess {
 public:
  explicit ResourcesRamProcess(Section section)
      : typeName(EnumName(section.kind)),
        _detail(section.detail),
        _resourcesList(engine::Loaded::List(section.kind)) {}

  // nameLength must be at least the length of typeName, or the unsigned subtraction wraps round to
  // a huge padding. GetResourcesReport passes the longest name of all.
  void PrintMemoryTotal(std::string& text, size_t nameLength) const {
    size_t bytes = 0;
    for (const Item& item : _resourcesList) bytes += item.bytes;
    text += FormatText("{0}:{1}\t{2}\t{3}\r\n",
                       {typeName, std::string(nameLength - typeName.size(), ' '),
                        std::to_string(_resourcesList.size()), ColorString(KB(bytes) / 1024)});
  }

  void PrintSummary(std::string& text) {
    if (_detail == Detail::None) return;
    text += WithFontSize("<font-weight=bold>" + typeName + " (KB)\t-----</font-weight>", 120) + "\n";
    text += FormatText("Number Of {0}:\t{1}\r\n", {typeName, std::to_string(_resourcesList.size())});
    // Sorts the list in place, which is why this method isn't const. Objects of equal size keep
    // their order.
    std::ranges::stable_sort(_resourcesList, std::greater(), &Item::bytes);
    // For Detail::Large, an object of 255 KB is left out here, though the count above and the
    // total in the table include it.
    for (const Item& item : _resourcesList)
      if (_detail == Detail::All || KB(item.bytes) >= LargeKB)
        text += ColorString(KB(item.bytes)) + "\t" + item.name + "\r\n";
    text += "-----\t-----\r\n\n";
  }

  std::string typeName;

 private:
  Detail _detail;
  std::vector<Item> _resourcesList;
};

// Without a callback nothing is measured. Otherwise the callback runs before this returns, and the
// text it gets lives only as long as the call.
void ResourcesLogGenerator::GetResourcesReport(const engine::Action<const std::string&>& complete) const {
  if (!complete) return;
  std::string report = Summary() + "\nType | Object Count | MemoryUsage(MB)\n";
  std::vector<ResourcesRamProcess> processes(std::begin(Sections), std::end(Sections));
  size_t nameLength = 0;
  for (const ResourcesRamProcess& process : processes)
    nameLength = std::max(nameLength, process.typeName.size());
  for (const ResourcesRamProcess& process : processes) process.PrintMemoryTotal(report, nameLength);
  report += "-----\t-----\r\n\r\n\n";
  for (ResourcesRamProcess& process : processes) process.PrintSummary(report);
  complete(report);
}
