#pragma once

#include "engine/canvas/CanvasField.h"

// The field for the PIN that the authorisation page shows.
class TwitterContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::CanvasField> CodeInputFIeld;

  const std::string& GetCode() const { return CodeInputFIeld->Value(); }
  void SetCode() { CodeInputFIeld->SetValue(""); }
};

// The same while logging in.
class TwitterLoginContents : public TwitterContents {
 public:
  static const engine::ClassInfo& Class();
};
