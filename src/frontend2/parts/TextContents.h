#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/objects/Global.h"
#include "story/DramaController.h"

// Contents of dialogs and lists that only show a text.

// The credits, which scroll.
class CreditContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetFont(std::string text) { TextContents->SetText(std::move(text)); }

  engine::Ref<engine::CanvasText> TextContents;
};

// A row of the story's log: who speaks, what is said, or a line. Its template is "LogContent".
class LogDialogContent : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static inline engine::Global<std::string> CharaName;  // the speaker who was shown last

  void Init(const DramaController::LogItemData& logData);

  engine::Ref<engine::CanvasText> nameText, mainText;
  engine::Ref<engine::CanvasImage> blueLine;
};

// One ability of a card. Its template is "AbilityContents".
class Ability_Contents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetText(std::string title, std::string main);

  engine::Ref<engine::CanvasText> Title, MainText;
};
