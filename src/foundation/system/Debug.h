#pragma once

#include <exception>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"
#include "engine/platform/Log.h"

// "{0}" and so on in `format` stand for the arguments.
std::string FormatText(std::string_view format, std::initializer_list<std::string_view> args);

// What the developers want to see. Release builds say nothing; what operators need goes to the log service.
class Debug {
 public:
#ifdef NDEBUG
  static constexpr bool isDebugBuild = false;
#else
  static constexpr bool isDebugBuild = true;
#endif

  static void Log(std::string_view message, engine::Identity context = {}) {
    if constexpr (isDebugBuild) _Write(engine::Log::Info, message, context);
  }
  static void LogWarning(std::string_view message, engine::Identity context = {}) {
    if constexpr (isDebugBuild) _Write(engine::Log::Warning, message, context);
  }
  // A test hears of it in every build.
  static void LogError(std::string_view message, engine::Identity context = {});
  static void LogAssertion(std::string_view message, engine::Identity context = {}) {
    LogError(message, context);
  }
  static void LogException(const std::exception& exception, engine::Identity context = {}) {
    LogError(exception.what(), context);
  }
  static void Assert(bool condition, std::string_view message = "Assertion failed",
                     engine::Identity context = {}) {
    if (!condition) LogAssertion(message, context);
  }

 private:
  static void _Write(void (*write)(std::string_view), std::string_view message, engine::Identity context);
};

// Inconsistencies of a battle, which goes on. Release builds say nothing.
class GPErrorHandle {
 public:
  enum class ErrorCode {
    Sync,
    DoubleCalledPlayerRound,
    DoubleCalledEnemyRound,
    DoubleCalledEndWholeRound,
    DoubleCalledPuzzleStartRound,
    DoubleCalledPuzzleEndRound,
    DoubleCalledFunc,
    DoubleCalledGameStart,
    FuncCalledAfterEnemyDie,
    PlayerStatusOutOfRange,
    FriendSkillOutOfRange,
    PassiveSkillOutOfRange,
    ActiveSkillOutOfRange,
    BossSkillOutOfRange,
    EnemyAIOutOfRange,
    EnemyPartStatusOutOfRange,
    FriendSkillPatternOutOfRange,
    SceneIDOutOfRange,
    FriendSkill_InvalidNumOfParams,
    PassiveSkill_InvalidNumOfParams,
    ActiveSkill_InvalidNumOfParams,
    BossSkill_InvalidNumOfParams,
    EnemyPartStatus_InvalidNumOfParams,
    MultiplaySeedNotSync,
    Misc,
    FailToGetEnemyData,
    FailedToLoadResources,
    WrongFuncCalled,
    UseUnInitedSeed,
    InvalidPSDConfig,
    InvalidAEConfig,
    InvalidParam,
    MissingSpineEvent,
    GPItemPoolResized = 10000
  };
  using enum ErrorCode;

  static void Log(ErrorCode errorCode, std::string_view additionalMessage);
  static void Log(std::string_view message) { Debug::LogError(message); }
  static void Warn(ErrorCode errorCode, std::string_view additionalMessage);

  // Codes that the developers don't want to see.
  static std::vector<ErrorCode>& suppressedError();
};
