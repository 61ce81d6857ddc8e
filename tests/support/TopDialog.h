#pragma once

#include "app/view/ViewController.h"
#include "engine/canvas/CanvasText.h"
#include "engine/widgets/Label.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "support/Drive.h"
#include "ui/dialog/DialogOrder.h"

// The dialog on top, of either front end, as the player meets it.
namespace TopDialog {

// Calls `visit` with each text and its object.
template <class Visit>
void EachText(Visit visit) {
  engine::Ref<engine::SceneObject> dialog = DialogOrder::Top();
  if (!dialog) return;
  for (const auto& label : dialog->GetComponentsBelow<engine::Label>()) visit(label->Text(), label->Object());
  for (const auto& text : dialog->GetComponentsBelow<engine::CanvasText>())
    visit(text->Text(), text->Object());
}

// All its texts; empty without a dialog.
inline std::string Text() {
  std::string all;
  EachText([&all](const std::string& text, auto) { all += text + "\n"; });
  return all;
}

// Whether one of its texts is just this one, or that of this key; messages may contain it, too.
inline bool Offers(const std::string& button) {
  bool offers = false;
  EachText([&](const std::string& text, auto) { offers = offers || text == Common::Locale::Get(button); });
  return offers;
}

// Presses the button with this text or key.
inline void Press(Drive& drive, const std::string& button) {
  std::optional<engine::Vector2> place;
  EachText([&](const std::string& text, const engine::Ref<engine::SceneObject>& object) {
    if (text == Common::Locale::Get(button)) place = engine::TouchReceiver::PointOn(*object->Parent());
  });
  ASSERT_TRUE(place) << "no button " << button << " in " << Text();
  drive.Tap(*place);
}

// Closes it without an answer.
inline void Close() {
  if (DialogOrder::IsCanvasOnTop())
    engine::Destroy(DialogOrder::Top());
  else
    CV::ViewController::GetInstance()->PopView();
}

}  // namespace TopDialog
