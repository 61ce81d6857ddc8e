/*
 * Sends developer messages on their way. `GPErrorHandle` first drops codes on the shared
 * suppressed list, then puts the code's name before the text and hands it to `Debug`. `_Write`
 * adds the context's description where there is one and calls the chosen writer.
 */
#include "foundation/system/Debug.h"

#include <algorithm>

#include "engine/objects/EnumNames.h"
#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/scene/Scene.h"

namespace {

engine::Global<std::vector<GPErrorHandle::ErrorCode>> suppressed;

bool Suppressed(GPErrorHandle::ErrorCode code) {
  return std::count(suppressed->begin(), suppressed->end(), code) > 0;
}

std::string WithCode(GPErrorHandle::ErrorCode code, std::string_view message) {
  return EnumName(code) + ": " + std::string(message);
}

}  // namespace

std::string FormatText(std::string_view format, std::initializer_list<std::string_view> args) {
  std::string text;
  for (size_t i = 0; i < format.size(); ++i) {
    // One digit makes a placeholder. A character below '0' wraps to a huge number and is copied as
    // plain text, like a number without an argument: "{0}-{5}" with one argument "a" gives
    // "a-{5}".
    size_t number = i + 2 < format.size() && format[i] == '{' && format[i + 2] == '}'
                        ? static_cast<size_t>(format[i + 1] - '0')
                        : args.size();
    if (number < args.size()) {
      text += args.begin()[number];
      // With the loop's own step this passes all three characters.
      i += 2;
    } else {
      text += format[i];
    }
  }
  return text;
}

void Debug::LogError(std::string_view message, engine::Identity context) {
  // Release builds report the error as a fault instead of logging it.
  _Write(isDebugBuild ? engine::Log::Error : engine::Faults::Report, message, context);
}

void Debug::_Write(void (*write)(std::string_view), std::string_view message, engine::Identity context) {
  if (context)
    write(std::string(message) + " (" + engine::Scene::Describe(context) + ")");
  else
    write(message);
}

void GPErrorHandle::Log(ErrorCode errorCode, std::string_view additionalMessage) {
  if (!Suppressed(errorCode)) Debug::LogError(WithCode(errorCode, additionalMessage));
}

void GPErrorHandle::Warn(ErrorCode errorCode, std::string_view additionalMessage) {
  if (Debug::isDebugBuild && !Suppressed(errorCode))
    Debug::LogWarning(WithCode(errorCode, additionalMessage));
}

std::vector<GPErrorHandle::ErrorCode>& GPErrorHandle::suppressedError() {
  return *suppressed;
}
