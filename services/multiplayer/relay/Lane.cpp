/*
 * Holds messages back until their time while keeping count of their size, and reads the faults
 * that tests put on links.
 */
#include "multiplayer/relay/Lane.h"

#include <stdexcept>

#include "core/Text.h"

namespace services::relay {

// Charged for each message beside its text, so that even empty ones add to `Bytes`.
constexpr size_t costOfEntry = 64;

LinkFault LinkFault::Read(const std::string& text) {
  if (text.empty()) return {};
  if (text.starts_with("delay:")) return {Delay, ToNumber(text.substr(6))};
  if (text == "stall") return {Stall};
  if (text == "swallow") return {Swallow};
  if (text == "close") return {Close};
  throw std::invalid_argument("a link has no fault " + text);
}

void Lane::Put(std::string message, int64_t due) {
  _bytes += message.size() + costOfEntry;
  _messages.emplace_back(due, std::move(message));
}

std::optional<std::string> Lane::Take(int64_t now) {
  // Only the front is looked at: a message due earlier waits behind a later one, which keeps the
  // order.
  if (_messages.empty() || _messages.front().first > now) return std::nullopt;
  std::string message = std::move(_messages.front().second);
  _messages.pop_front();
  _bytes -= message.size() + costOfEntry;
  return message;
}

}  // namespace services::relay
