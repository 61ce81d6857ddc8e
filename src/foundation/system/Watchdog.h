#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/platform/Log.h"
#include "foundation/objects/Singleton.h"

// The log service: keeps the last lines of this run, its own and the engine's, and uploads them on request.
// Never pass a password, token or session id.
class Watchdog : public Singleton<Watchdog>, public engine::Owner {
 public:
  // Who writes; it colours the line.
  enum class Tag : int32_t { None, Multiplay, State, View, API };

  void Init();

  static void Log(std::string_view message, Tag group = Tag::None);
  static void LogError(std::string_view message, Tag group = Tag::None);
  // Release builds drop these.
  static void LogDev(std::string_view message, Tag group = Tag::None);

  // Named stop watches, in milliseconds.
  static void SetTimer(const std::string& name);
  static double ReadTimer(const std::string& name);  // starts it if nobody did
  static void LogTimer(const std::string& name);

  // The uploads, written in src/debug/.
  static void SendCachedLog(bool isReverse = false);
  // A call of the game server that failed.
  static void SendAPIErrorLog(const std::string& url, const std::string& retryUrl, const std::string& param,
                              const std::string& respond, const std::string& exception);
  static void SendTextureProfileLog();
  static void SendResourcesLog();

  // Whether screens log the steps of their lives.
  static bool& LogView();

  const std::deque<std::string>& lines() const { return _logCache; }

 private:
  void _ReceiveDebugLog(const engine::Log::Line& line);
  void _AddLog(std::string line);

  std::deque<std::string> _logCache;  // the oldest first
  std::unordered_map<std::string, double> _timers;
  double _lastSocktLogTime = 0;
};
