#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Action.h"

// Lines for the developers and the log service. Never pass a password, token or session id. Any thread may
// write; the listeners hear every line on the main thread.
namespace engine::Log {

// The log service reports these numbers.
enum class Kind { Error, Assert, Warning, Info, Exception };

struct Line {
  Kind kind;
  std::string text;
  std::string stackTrace;  // of errors, asserts and exceptions: one call a line
};

void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Write(Kind kind, std::string_view text);
// An error that nobody handled, with the calls that led to it.
void Exception(std::string_view text);

// What a listener writes while it hears a line is printed only.
void Subscribe(const Action<const Line&>& listener);
void Unsubscribe(const Action<const Line&>& listener);
// Passes on what other threads wrote; part of each frame.
void DeliverPending();

// Which lines go to the terminal; the listeners hear all.
enum class Printed { All, Errors, Nothing };
void SetPrinted(Printed printed);

// While it is off, lines are neither printed nor heard.
void SetEnabled(bool enabled);
bool IsEnabled();

}  // namespace engine::Log
