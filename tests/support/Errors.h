#pragma once

#include <string>

// While the game runs in a test, every error fails that test: a caught exception, an error of any log, and
// a resource, sprite, layer, animator state, text key or character that isn't there.

// From here to the end of the test, errors that contain this text are in order, and one has to come.
void ExpectError(std::string part);
// The same for errors that may or may not come.
void AllowError(std::string part);

// Watches as long as it lives. Every `Drive` has one. In a bench, a failure ends the program.
class ErrorWatch {
 public:
  ErrorWatch();
  ~ErrorWatch();
  ErrorWatch(const ErrorWatch&) = delete;
  ErrorWatch& operator=(const ErrorWatch&) = delete;

  static int Count();  // of the errors that have failed this test
};
