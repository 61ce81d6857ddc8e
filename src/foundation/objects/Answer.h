#pragma once

// A flag without a value of its own: it is read like a field, and its owner answers.
//
//   const Answer<&Door::_IsOpen> isOpen{this};
template <auto Question>
class Answer;

template <class Owner, bool (Owner::*Question)() const>
class Answer<Question> {
 public:
  explicit Answer(const Owner* owner) : _owner(owner) {}
  // NOLINTNEXTLINE(google-explicit-constructor): it takes the place of a bool
  operator bool() const { return (_owner->*Question)(); }

 private:
  const Owner* _owner;
};
