/*
 * Helpers that hand their work to the engine and foundation layers, and keep no state but one
 * setting. Packing comes in two kinds, and each must be unpacked by its own partner: GZip reports
 * failure as nullopt, LZF under a size limit as an empty string. The rules for the steps of a
 * battle are kept here as one table of allowed pairs.
 */
#include "multiplayer/MPCommon.h"

#include <algorithm>

#include "data/game/SettingLinks.h"
#include "data/player/UserProfile.h"
#include "engine/formats/Compression.h"
#include "engine/platform/Settings.h"
#include "foundation/formats/Encoding.h"
#include "foundation/formats/GZip.h"
#include "foundation/system/Watchdog.h"
#include "foundation/time/ServerTime.h"

namespace MPGame {

static const engine::Setting sessionSuffix("relay-session-text", "-hoot",
                                           "mixed into the session id that the players of a room see");

std::string Common::Compress(std::string_view bytes) {
  return GZip::Compress(bytes);
}

std::optional<std::string> Common::Decompress(std::string_view bytes) {
  return GZip::Decompress(bytes);
}

std::string Common::FastCompress(std::string_view bytes) {
  // The unpacked size is checked here because FastDecompress has the same limit: 20480 bytes still
  // go through, 20481 give nothing.
  if (bytes.size() > _unzipBufferLen) return {};
  return engine::Compression::PackLzf(bytes, _unzipBufferLen).value_or("");
}

std::string Common::FastDecompress(std::string_view bytes) {
  // A failure looks the same as an empty result, so the caller can't tell them apart.
  return engine::Compression::UnpackLzf(bytes, _unzipBufferLen).value_or("");
}

std::string Common::SessionIdToMultiplaySessionId(std::string_view sessionId) {
  // Only the first eight characters count, and a shorter id is used whole. Sessions that begin
  // alike get the same result.
  return ::Common::Hash::MD5(std::string(sessionId.substr(0, 8)) + sessionSuffix.Get());
}

double Common::GetCurrentMilliseconds() {
  return ::Common::ClientTime::UnixTimestampNowMilliseconds();
}

bool Common::IsValidNextStatus(PlayerGameStatus oldStatus, PlayerGameStatus newStatus) {
  using enum PlayerGameStatus;
  static constexpr std::pair<PlayerGameStatus, PlayerGameStatus> steps[] = {
      {WaitStartWave, StartWave}, {StartWave, WaitStartTurn},
      {WaitStartTurn, StartTurn}, {StartTurn, WaitEndAction},
      {WaitEndAction, EndAction}, {EndAction, WaitEndTurn},
      {EndAction, WaitRetry},     {WaitEndTurn, EndTurn},
      {EndTurn, WaitStartWave},   {EndTurn, WaitStartTurn},
      {EndTurn, WaitRetry},       {WaitRetry, Retry},
      {Retry, WaitEndTurn},       {Retry, EndTurn}};
  // Comes before the test for Idle, so a value beyond Retry is refused even next to Idle.
  if (oldStatus > Retry || newStatus > Retry) return false;
  // Idle may follow or precede each step. Otherwise the exact pair must be listed: EndAction to
  // WaitRetry is, WaitRetry to EndTurn isn't, nor is a step to itself.
  return oldStatus == Idle || newStatus == Idle || std::ranges::count(steps, std::pair(oldStatus, newStatus));
}

void Common::Log(std::string_view line) {
  Watchdog::Log(line, Watchdog::Tag::Multiplay);
}

bool Common::IsTestingUser() {
  return UserProfile::loginData() && UserProfile::loginData()->isTestingUser;
}

std::string Serialization::CloseBinaryWriter(ByteWriter& writer, std::string_view label) {
  if (!label.empty())
    Watchdog::Log(std::string(label) +
                      " Convert something to ByteArray with size = " + std::to_string(writer.bytes.size()),
                  Watchdog::Tag::Multiplay);
  // The bytes are moved out, so the size had to be logged before, and the writer's content is gone
  // for the caller.
  return std::move(writer.bytes);
}

}  // namespace MPGame
