/*
 * Fills in dialog descriptions with ready-made lines and bottom buttons. The AddBottomButton
 * overloads build on each other: the one with only a type picks a text key, the next makes the
 * button, and the last appends it and returns it, so that the caller can still change it.
 */
#include "ui/dialog/DialogInfo.h"

DialogInfo::Ptr DialogInfo::OfMessage(const std::string& title, const std::string& message, int fontSize) {
  Ptr info = Make();
  info->title = title;
  info->AddLine({DialogLabel::Make(message, fontSize)->SetAlignment(DialogItem::Alignment::Center)});
  return info;
}

// Adds a line like any other: a second call puts another object below the first instead of
// replacing it.
void DialogInfo::SetCustomContent(engine::Ref<engine::SceneObject> content, DialogItem::Padding padding) {
  auto item = std::make_shared<DialogCustomObject>(content);
  item->canResize = true;
  item->alignment = DialogItem::Alignment::Center;
  item->padding = padding;
  AddLine({item});
}

std::shared_ptr<DialogButton> DialogInfo::AddBottomButton(std::shared_ptr<DialogButton> button) {
  // The list and the caller share the same button.
  return bottomButton.emplace_back(std::move(button));
}

std::shared_ptr<DialogButton> DialogInfo::AddBottomButton(const std::string& content,
                                                          DialogButton::ButtonType buttonType,
                                                          DialogItem::Callback callback, bool enable,
                                                          SfxId sfx) {
  return AddBottomButton(DialogButton::Make(content, buttonType, std::move(callback), enable, sfx));
}

std::shared_ptr<DialogButton> DialogInfo::AddBottomButton(DialogButton::ButtonType buttonType,
                                                          DialogItem::Callback callback, bool enable,
                                                          SfxId sfx) {
  using Type = DialogButton::ButtonType;
  // Long types share the key of their short ones: BottomLongOK gets LABEL_OK, as BottomOK does.
  // Types not named below keep this initial text.
  const char* text = "";
  if (buttonType == Type::BottomOK || buttonType == Type::BottomLongOK) text = "LABEL_OK";
  if (buttonType == Type::BottomCancel || buttonType == Type::BottomLongCancel) text = "LABEL_CANCEL";
  if (buttonType == Type::BottomBack) text = "LABEL_BACK";
  return AddBottomButton(text, buttonType, std::move(callback), enable, sfx);
}
