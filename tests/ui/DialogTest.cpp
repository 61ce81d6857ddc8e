/*
 * Shows dialogs on a simulated screen, taps, drags and types into them as a player would, and
 * compares callbacks, view objects or stored pictures with what is expected. The fixture puts up a
 * plain EmptyView first, since the view and touch controllers are singletons that outlive a test.
 * Dialogs come and go over several frames, so the tests mostly call WaitUntilCalm after a change
 * before they look or tap. Find and TapButton search the top view, so with two dialogs open they
 * reach the newer one.
 */
#include <gmock/gmock.h>

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "server/BaseReply.h"
#include "support/Pictures.h"
#include "support/ScreenDrive.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogInput.h"

namespace {

using testing::ElementsAre;
using Type = DialogButton::ButtonType;
using Align = DialogItem::Alignment;

class Dialogs : public testing::Test {
 protected:
  Dialogs() {
    Common::Locale::Setup("JA");
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    WaitUntilCalm();
  }
  // Two frames run first, so that a lock taken shortly after a call is noticed before its release
  // is awaited; the last 0.3 seconds let movements come to rest. A failed ASSERT leaves just this
  // helper, and the calling test goes on.
  void WaitUntilCalm() {
    drive.Frame(2);
    ASSERT_TRUE(drive.WaitFor([] { return !TouchController::GetInstance()->IsLock(); }));
    drive.Run(0.3);
  }
  engine::Ref<engine::SceneObject> Find(const char* path) {
    return CV::ViewController::GetInstance()->topView()->Object()->Find(path);
  }
  // An object without a point to touch fails at the ASSERT, before the empty place would be
  // dereferenced, and nothing is tapped.
  void Tap(const engine::Ref<engine::SceneObject>& object) {
    auto place = engine::TouchReceiver::PointOn(*object);
    ASSERT_TRUE(place);
    drive.Tap(*place);
    WaitUntilCalm();
  }
  // Buttons count from zero in the order they were added.
  void TapButton(int number) { Tap(Find("Dialog_Buttons")->Child(number)); }

  ScreenDrive drive;
};

TEST_F(Dialogs, AMessageTellsWhichButtonClosedIt) {
  std::vector<std::string> steps;
  auto info = DialogInfo::Make();
  info->title = "LABEL_TITLE_ERR";
  info->AddLine({DialogLabel::Make("ERROR_10")->SetAlignment(Align::Center)});
  info->AddBottomButton(Type::BottomCancel);
  info->AddBottomButton(Type::BottomOK, [&](const std::string& name) { steps.push_back("pressed " + name); });
  info->resultCallback = [&](const DialogResult& result) { steps.push_back("result " + result.buttonName); };
  info->dismissCallback = [&] { steps.emplace_back("gone"); };
  DialogController::Show(info);
  WaitUntilCalm();
  EXPECT_PICTURE("dialogs/message", drive.Picture());
  TapButton(1);
  // The order matters: the dialog's result is told before the pressed button's own callback, and
  // the dismissal comes last. Button 1 was added without a text, yet it reports LABEL_OK.
  EXPECT_THAT(steps, ElementsAre("result LABEL_OK", "pressed LABEL_OK", "gone"));

  // The view shows another dialog now; the old description no longer reaches it.
  DialogController::Show("LABEL_TITLE_ERR", "ERROR_2");
  info->Hide();
  DialogController::Hide(info);
  WaitUntilCalm();
  EXPECT_TRUE(Find("Dialog_Buttons"));
}

TEST_F(Dialogs, OneWithoutADescription) {
  std::vector<std::string> steps;
  auto onResult = [&](const DialogResult& result) { steps.push_back("result " + result.buttonName); };
  auto dialog = DialogHandler::Make();
  dialog->AddLine({DialogLabel::Make("a")});
  dialog->AddSameLineItem(DialogLabel::Make("b"));
  dialog->AddItem(DialogLabel::Make("c"));
  // AddLine begins a line with a, AddSameLineItem puts b beside it and AddItem begins a new line
  // with c: two lines for three labels.
  EXPECT_EQ(dialog->Info()->items.size(), 2u);
  dialog->Show(onResult, [&] { steps.emplace_back("gone"); },
               {DialogButton::Make("LABEL_OK", Type::BottomOK)});
  // The handler is dropped right after Show, so the dialog and its callbacks have to live on
  // without it.
  dialog.reset();
  WaitUntilCalm();
  TapButton(0);
  EXPECT_THAT(steps, ElementsAre("result LABEL_OK", "gone"));

  auto part = DialogHandler::Make();
  EXPECT_TRUE(part->BuildView(onResult, {})->isSubView);
  part->Hide();
  // No frame passes between Hide and this check: a sub view tells its result at once, with an
  // empty button name because nothing was pressed.
  EXPECT_EQ(steps.back(), "result ");
  EXPECT_FALSE(TouchController::GetInstance()->IsLock()) << "no screen leaves";
}

TEST_F(Dialogs, EveryKindOfItem) {
  auto info = DialogInfo::Make();
  info->title = "DIALOG_CONFIRM_TITLE";
  auto input = DialogInput::Make("name")->SetCharacterLimit(8)->SetDefaultText("なまえ");
  // Both options share the group g, under which the result later reports the name of the chosen
  // one.
  auto first = DialogOption::Make("LABEL_OK", true, "g"),
       second = DialogOption::Make("LABEL_CANCEL", false, "g");
  first->padding = second->padding = {5, 5, 10, 10};
  info->AddLine({DialogLabel::Make("LABEL_TITLE_ERR", 28)->SetAlignment(Align::Center)});
  info->AddLine({std::make_shared<DialogDividingLine>()});
  info->AddLine({input->SetAlignment(Align::Center)});
  info->AddLine({first->SetAlignment(Align::Center), second->SetAlignment(Align::Center)});
  info->AddBottomButton("LABEL_RETRY", Type::BottomCountdown)->countdown = 3;
  info->AddBottomButton("LABEL_BACK", Type::BottomBack);
  info->maxHeight = 400;
  DialogResult result;
  // The result is copied out, so that it can be read after the dialog has closed.
  info->resultCallback = [&](const DialogResult& told) { result = told; };
  DialogController::Show(info);
  WaitUntilCalm();
  Tap(input->gameObject());
  drive.Type("ねさん");
  // Two steps left from the end of ねさん put the cursor behind ね, so こ lands there and gives ねこさん.
  // The expected text also shows that the default なまえ was replaced and that neither the emoji nor
  // the <b> got in.
  for (int step = 0; step < 2; ++step) drive.PressKey(engine::Key::Left);
  drive.Type("😀");
  drive.Type("こ<b>");
  Tap(second->gameObject());
  EXPECT_PICTURE("dialogs/items", drive.Picture());
  TapButton(1);
  EXPECT_EQ(result.GetInputField("name"), "ねこさん");
  EXPECT_EQ(result.GetSelectedField("g"), "LABEL_CANCEL");
}

TEST_F(Dialogs, EveryKindOfButton) {
  auto info = DialogInfo::Make();
  info->title = "DIALOG_CONFIRM_TITLE";
  // Each call adds one line to the dialog, holding all the buttons passed to it.
  auto line = [&](std::vector<std::pair<const char*, Type>> buttons) {
    std::vector<DialogItem::Ptr> items;
    for (auto [text, type] : buttons)
      items.push_back(DialogButton::Make(text, type)->SetAlignment(Align::Center)->SetPadding(4, 4, 4, 4));
    info->AddLine(items);
  };
  line({{"あお", Type::smallBlue}, {"あか", Type::smallRed}, {"きいろ", Type::smallYellow}});
  line({{"みどり", Type::BottomGreen}, {"シェア", Type::BottomShare}});
  line({{"メニュー", Type::Menu}});
  info->AddBottomButton("LABEL_EXTEND_INVENTORY", Type::BottomLongOK);
  info->AddBottomButton("LABEL_SELL_HERO", Type::BottomLongCancel);
  DialogController::Show(info);
  WaitUntilCalm();
  EXPECT_PICTURE("dialogs/buttons", drive.Picture());
}

TEST_F(Dialogs, LongContentScrolls) {
  auto info = DialogInfo::Make();
  info->title = "UI_J03_06";
  info->maxHeight = 300;
  info->isCloseDisabled = true;  // shows the button in the corner
  for (int i = 1; i <= 12; ++i)
    info->AddLine({DialogLabel::Make(std::to_string(i) + "番目の行です。", 22)
                       ->SetAlignment(Align::Left)
                       ->SetPadding(0, 0, 60, 0)});
  DialogController::Show(info);
  WaitUntilCalm();
  // This drag gets a whole second to settle, or the picture would depend on how far the content
  // still glides. The next one takes 0.1 seconds and is checked before another frame runs, while
  // it must still be moving.
  drive.Drag({320, 520}, {320, 640});
  drive.Run(1);
  EXPECT_PICTURE("dialogs/scrolled", drive.Picture());
  drive.Drag({320, 640}, {320, 520}, 0.1);
  EXPECT_TRUE(engine::Scene::FindComponents<engine::ScrollView>().at(0)->Moving()) << "a flick glides";
  Tap(Find("BTN_Close"));
  EXPECT_FALSE(Find("BTN_Close"));
}

TEST_F(Dialogs, MenusStackTheirButtons) {
  auto info = DialogInfo::Make();
  info->title = "UI_J03_06";
  info->style = DialogStyle::Menu;
  info->minHeight = 120;
  info->AddLine({DialogLabel::Make("LABEL_TITLE_ERR")->SetAlignment(Align::Center)});
  for (const char* name : {"LABEL_OK", "LABEL_BACK", "LABEL_CANCEL"})
    info->AddBottomButton(name, Type::BottomOK);
  DialogController::Show(info);
  WaitUntilCalm();
  EXPECT_PICTURE("dialogs/menu", drive.Picture());
}

TEST_F(Dialogs, TheMaintenanceDialogCountsDown) {
  Server::Json::BaseJson json;
  json.errorDetail.errorMessage = "ただいまメンテナンス中です。";
  // With a wait of 2 the retry button is still disabled once the dialog stands, and 2.5 further
  // seconds are enough to enable it.
  json.errorDetail.wait = 2;
  DialogController::APIError::MaintenanceDialog(json, nullptr);
  WaitUntilCalm();
  auto retry = Find("Dialog_Buttons")->Child(0)->GetComponent<engine::Button>();
  EXPECT_FALSE(retry->Enabled());
  drive.Run(2.5);
  EXPECT_TRUE(retry->Enabled());
}

TEST_F(Dialogs, OneUnderAnotherScreenGoesWithTheScreensAroundIt) {
  auto views = CV::ViewController::GetInstance();
  int gone = 0, results = 0;
  auto info = DialogInfo::Make();
  info->dismissCallback = [&] { ++gone; };
  info->resultCallback = [&](const DialogResult&) { ++results; };
  auto covered = DialogController::Show(info);
  WaitUntilCalm();
  views->PushView("EmptyView");
  WaitUntilCalm();
  // The dialog lies below the pushed view when the switch clears both away. It must be dismissed
  // exactly once, although it was not on top.
  views->SwitchView("EmptyView");
  WaitUntilCalm();
  EXPECT_EQ(gone, 1);

  // Its view shows another dialog now.
  DialogController::Show("LABEL_TITLE_ERR", "ERROR_2");
  // Both handles of the old dialog are tried. Neither may close the new one or report a second
  // result, so results stays at 1.
  info->Hide();
  covered->Hide();
  WaitUntilCalm();
  EXPECT_TRUE(Find("Dialog_Buttons"));
  EXPECT_EQ(results, 1);
}

TEST_F(Dialogs, OneThatIsHiddenBeforeItWasSeenNeverComes) {
  int results = 0;
  auto info = DialogInfo::Make();
  info->resultCallback = [&](const DialogResult&) { ++results; };
  // No wait here: the dialog is asked for while the views are still changing, and hidden before it
  // could appear. Its result is still told once, so a caller waiting for it isn't left hanging.
  CV::ViewController::GetInstance()->SwitchView("EmptyView");
  DialogController::Show(info);
  info->Hide();
  WaitUntilCalm();
  EXPECT_EQ(results, 1);
  EXPECT_FALSE(Find("Dialog_Buttons"));
}

TEST_F(Dialogs, TheNewestTakesTheBackKeyAndTheTouches) {
  auto lower = DialogController::Show("1");
  auto info = DialogInfo::Make();
  info->isBackDisabled = true;
  info->AddBottomButton(Type::BottomOK);
  auto upper = DialogController::Show(info);
  WaitUntilCalm();
  // The upper dialog ignores the back key but also keeps it from the lower one, which is still
  // there after the upper has closed.
  drive.PressKey(engine::Key::Back);
  WaitUntilCalm();
  EXPECT_TRUE(upper->view());
  TapButton(0);
  EXPECT_FALSE(upper->view());
  EXPECT_TRUE(lower->view());
  drive.PressKey(engine::Key::Back);
  // The view is given up as soon as the key is pressed, before the closing has run its course. The
  // second press falls into that time and must not reach the view below.
  EXPECT_FALSE(lower->view());
  drive.PressKey(engine::Key::Back);  // while it leaves
  WaitUntilCalm();
  EXPECT_EQ(CV::ViewController::GetInstance()->topView()->Object()->Name(), "EmptyView");
}

}  // namespace
