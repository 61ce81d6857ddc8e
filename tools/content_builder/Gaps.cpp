/*
 * Replaces the ${...} gaps of a text by recursion. Fill copies the plain stretches, fills the
 * inside of a gap first and hands it to Gap, which includes a text, looks up a value or has
 * Formula compute a number. Included texts and values go through Fill again. A depth runs along to
 * stop endless nesting, and a GapError gains its line number on the way out.
 */
#include "content_builder/Gaps.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <vector>

namespace content {

namespace {

constexpr double Degree = std::numbers::pi / 180;

struct Function {
  std::string_view name;
  size_t arguments;
  double (*call)(const double* x);
};
constexpr Function Functions[] = {
    {"sin", 1, [](const double* x) { return std::sin(x[0] * Degree); }},
    {"cos", 1, [](const double* x) { return std::cos(x[0] * Degree); }},
    {"abs", 1, [](const double* x) { return std::abs(x[0]); }},
    {"floor", 1, [](const double* x) { return std::floor(x[0]); }},
    {"pow", 2, [](const double* x) { return std::pow(x[0], x[1]); }},
    {"min", 2, [](const double* x) { return std::min(x[0], x[1]); }},
    {"max", 2, [](const double* x) { return std::max(x[0], x[1]); }},
};

// Computes + - * / % with brackets, functions and named numbers.
class Formula {
 public:
  using ValueOf = std::function<std::string(std::string_view name)>;

  // Works by recursive descent: _Sum calls _Product, which calls _Factor, so 2 + 3 * 4 gives 14.
  // The formula keeps a view and a reference, so both arguments must live until this returns.
  static double Compute(std::string_view text, const ValueOf& valueOf) {
    Formula formula(text, valueOf);
    double result = formula._Sum();
    // Whatever is left after the sum, as in "2 3", is an error, and so is an infinite result, as
    // from 1 / 0.
    if (formula._Skip(); !formula._rest.empty() || !std::isfinite(result)) formula._Fail();
    return result;
  }

 private:
  Formula(std::string_view text, const ValueOf& valueOf) : _text(text), _rest(text), _valueOf(valueOf) {}

  [[noreturn]] void _Fail() const { throw GapError("\"" + std::string(_text) + "\" can't be computed"); }
  void _Skip() { _rest.remove_prefix(std::min(_rest.find_first_not_of(' '), _rest.size())); }
  bool _Take(char sign) {
    _Skip();
    if (!_rest.starts_with(sign)) return false;
    _rest.remove_prefix(1);
    return true;
  }

  double _Sum() {
    for (double sum = _Product();;) {
      if (_Take('+'))
        sum += _Product();
      else if (_Take('-'))
        sum -= _Product();
      else
        return sum;
    }
  }

  double _Product() {
    for (double product = _Factor();;) {
      if (_Take('*'))
        product *= _Factor();
      else if (_Take('/'))
        product /= _Factor();
      else if (_Take('%'))
        product = std::fmod(product, _Factor());
      else
        return product;
    }
  }

  double _Factor() {
    if (_Take('-')) return -_Factor();
    if (_Take('(')) return _Bracket(1)[0];
    if (!_rest.empty() && std::isalpha(static_cast<unsigned char>(_rest[0]))) return _Named();
    double number = 0;
    // from_chars skips no spaces itself; the calls of _Take above have done so.
    auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), number);
    if (error != std::errc()) _Fail();
    _rest.remove_prefix(static_cast<size_t>(end - _rest.data()));
    return number;
  }

  double _Named() {
    std::string_view name(_rest.begin(), std::ranges::find_if_not(_rest, [](unsigned char c) {
                            return std::isalnum(c) || c == '_';
                          }));
    _rest.remove_prefix(name.size());
    // Without a bracket the name is a value, computed as a formula of its own: if a is "1 + 2",
    // then a * 2 gives 6, not 5. Names within that value's text are refused, and the error quotes
    // the outer formula.
    if (!_Take('(')) return Compute(_valueOf(name), [this](std::string_view) -> std::string { _Fail(); });
    const Function* function = std::ranges::find(Functions, name, &Function::name);
    if (function == std::end(Functions)) _Fail();
    return function->call(_Bracket(function->arguments).data());
  }

  // What stands up to the closing bracket.
  std::vector<double> _Bracket(size_t count) {
    std::vector<double> numbers{_Sum()};
    while (_Take(',')) numbers.push_back(_Sum());
    // The count must match, or a function would read past its arguments: pow(2) fails here.
    if (!_Take(')') || numbers.size() != count) _Fail();
    return numbers;
  }

  std::string_view _text, _rest;
  const ValueOf& _valueOf;
};

// With at most four decimals.
std::string NumberText(double number) {
  char text[32];
  // Adding 0.0 turns -0 into 0, so -0.00001 gives "0". The format drops trailing zeros.
  std::snprintf(text, sizeof text, "%.12g", std::round(number * 1e4) / 1e4 + 0.0);
  return text;
}

size_t EndOfGap(std::string_view text, size_t begin) {
  int open = 0;
  for (size_t at = begin; at < text.size(); ++at) {
    open += text[at] == '{';
    if (text[at] == '}' && --open == 0) return at;
  }
  throw GapError("the gap has no end");
}

struct Filler {
  const Values& values;
  const std::function<std::string(const std::string&)>& include;

  std::string Fill(std::string_view text, int depth) const {
    constexpr int Deepest = 20;
    // A value that names itself would recurse without end; each round adds one to the depth.
    if (depth > Deepest) throw GapError("a value or a file stands within itself");
    std::string filled;
    size_t done = 0;
    for (size_t begin; (begin = text.find("${", done)) != std::string_view::npos;) {
      filled += text.substr(done, begin - done);
      try {
        done = EndOfGap(text, begin) + 1;
        // For "x${ab}", begin is 1 and done is 6, so the inside has 6 - 1 - 3 = 2 characters.
        filled += Gap(Fill(text.substr(begin + 2, done - begin - 3), depth + 1), depth + 1);
      } catch (const GapError& error) {
        // An outer Fill catches this again and sets its own line, so the caller gets the line in
        // the outermost text, counted from 1.
        throw GapError(error.what(), 1 + static_cast<int>(std::ranges::count(text.substr(0, begin), '\n')));
      }
    }
    return filled += text.substr(done);
  }

  std::string Gap(const std::string& gap, int depth) const {
    constexpr std::string_view Include = "include ";
    auto valueOf = [&](std::string_view name) {
      auto value = values.find(name);
      if (value == values.end()) throw GapError("there is no value \"" + std::string(name) + "\"");
      return Fill(value->second, depth);
    };
    if (gap.starts_with(Include)) return Fill(include(gap.substr(Include.size())), depth);
    // The whole gap is tried as a name first, so a value's text comes through without rounding. An
    // unknown name reaches Formula, which asks valueOf and so raises its error.
    return values.contains(gap) ? valueOf(gap) : NumberText(Formula::Compute(gap, valueOf));
  }
};

}  // namespace

std::string FillGaps(std::string_view text, const Values& values,
                     const std::function<std::string(const std::string&)>& include) {
  return Filler{values, include}.Fill(text, 0);
}

}  // namespace content
