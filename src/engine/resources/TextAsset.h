#pragma once

#include <memory>
#include <string>

namespace engine {

// A text that is loaded by path, such as a table or a layout.
struct TextAsset {
  static constexpr const char* Extension = ".txt";
  static std::shared_ptr<TextAsset> ReadResource(std::string bytes, const std::string&) {
    return std::make_shared<TextAsset>(std::move(bytes));
  }

  explicit TextAsset(std::string text_) : text(std::move(text_)) {}
  std::string text;
};

}  // namespace engine
