/*
 * Puts texts into the rows of dialogs and lists. A log row shows the one part that its item's type
 * calls for, and a name also goes into CharaName, which all log rows share.
 */
#include "frontend2/parts/TextContents.h"

DESCRIBE(CreditContents, engine::Component, {"text", &CreditContents::TextContents})
DESCRIBE(LogDialogContent, engine::Component, {"name", &LogDialogContent::nameText},
         {"text", &LogDialogContent::mainText}, {"line", &LogDialogContent::blueLine})
DESCRIBE(Ability_Contents, engine::Component, {"title", &Ability_Contents::Title},
         {"text", &Ability_Contents::MainText})

void LogDialogContent::Init(const DramaController::LogItemData& logData) {
  using Type = DramaController::LogType;
  // Parts are only switched on here, so Init needs a fresh row in which they start hidden.
  if (logData.type == Type::dividingLine) return blueLine->Object()->SetActive(true);
  if (logData.type == Type::name) *CharaName = logData.content;
  engine::CanvasText& text = logData.type == Type::name ? *nameText : *mainText;
  text.SetText(logData.content);
  text.Object()->SetActive(true);
}

void Ability_Contents::SetText(std::string title, std::string main) {
  Title->SetText(std::move(title));
  MainText->SetText(std::move(main));
  Object()->SetLocalScale({1, 1, 1});
}
