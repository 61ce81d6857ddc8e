/*
 * Opens and closes the battle's menus: the settings with the question about quitting, the status
 * view of a character and the dialog of a player's skills. A menu that opens locks `_menus` and
 * turns input off under one identity, and closing it has to undo both once, under that same
 * identity. To keep the two in step, a closing method first looks at its view or dialog pointer,
 * does nothing if it is empty, and empties it otherwise. While `_menus` is locked or the battle is
 * ending, no further menu opens.
 */
#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/DirectToGP.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/skills/player/PlayerSkills.h"
#include "data/cards/Card.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/menu/ConfigContents.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

using Common::Locale;
using engine::Ref;

namespace GP {

namespace {

using Alignment = DialogItem::Alignment;

void AddCentred(DialogInfo& info, const std::string& text, int size) {
  info.AddLine({DialogLabel::Make(text, size)->SetAlignment(Alignment::Center)});
}

void AddSkill(DialogInfo& info, const std::string& heading, const std::string& name,
              const std::string& desc) {
  // The heading is centred at size 24; the name and the description follow at 20, each below its
  // own white line.
  AddCentred(info, heading, 24);
  for (const std::string& text : {name, desc}) {
    info.AddLine({std::make_shared<DialogWhiteDividingLine>()});
    info.AddLine({DialogLabel::Make(text, 20)->SetAlignment(Alignment::Left)->SetPadding(0, 0, 90, 0)});
  }
}

// What a player lacks is left out.
DialogInfo::Ptr DescribeSkills(const Player& player) {
  DialogInfo::Ptr info = DialogInfo::Make();
  info->minHeight = 500;
  info->title = "D_BATTLE_LAVEL_SKILLSHOSAI";
  if (const auto& card = player.charData->card) {
    auto name = DialogLabel::Make(card->name(), 24);
    name->marks = false;  // players name their heroes
    info->AddLine({name->SetAlignment(Alignment::Center)});
    info->AddLine({std::make_shared<DialogDividingLine>()});
  }
  // Only the first active and the first passive skill are described, however many the player has.
  if (player.activeSkills->Count() > 0) {
    const auto& skill = player.activeSkills->Item(0);
    AddSkill(*info, "UI_K05_13", skill->name(), skill->desc());
    // An empty line of size 10 sets the active skill apart from the passive one below.
    AddCentred(*info, "", 10);
  }
  if (player.passiveSkills->Count() > 0) {
    const auto& skill = player.passiveSkills->Item(0);
    AddSkill(*info, "UI_C12_06", skill->name(), skill->desc());
  }
  return info;
}

}  // namespace

void MainUI::BeginMenu(engine::Identity menu) {
  _menus.Lock(menu);
  CamControl::DisableAllInput(menu);
}

void MainUI::EndMenu(engine::Identity menu) {
  _menus.UnLock(menu);
  CamControl::EnableAllInput(menu);
}

void MainUI::_EndMenu() {
  EndMenu(this);
}

void MainUI::SetIsMenuShowing(bool isShown, engine::Identity panel) {
  // This lock is separate from `_menus`: a panel leaves the input alone and doesn't keep the menus
  // here from opening.
  isShown ? _panels.Lock(panel) : _panels.UnLock(panel);
}

// --- The settings ---

void MainUI::StartMenu() {
  // While the status view is open, the call closes that view instead of opening the settings.
  if (buffView) return HideStatusInfoView(false);
  if (_menus || _gp->IsEnding() || *DirectToGP::isDirectToGP ||
      TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Basic))
    return;

  settingView = KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_J03_01"), "");
  Object content = settingView->SetUpDialog(CV::ResourceManager::GetInstance()->Load("ConfigContents"));
  content->GetComponent<ConfigContents>()->SetBattleConfigUI();
  settingView->SetUpDialog({this, &MainUI::HideSettingView}, {}, {this, &MainUI::_AskToQuit});
  settingView->CloseButtonActive(false);
  settingView->SetUpDialogButtonText("", Locale::Get("UI_J04_8"), "");
  settingView->ReddenCanselButton();
  BeginMenu(this);
}

void MainUI::_AskToQuit() {
  if (!settingView) return;  // it is closing
  // The settings go without `_EndMenu`, so the lock that StartMenu took passes on to the question.
  // HideSettingView gives it back if the player stays.
  std::exchange(settingView, {})->PopOut();
  auto quit = [this] {
    if (!quitGameDialog) return;
    std::exchange(quitGameDialog, {})->PopOut();
    _MenuQuitGame();  // touches stay off until the battle has ended
  };
  quitGameDialog = KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_J04_8"),
                                                        GameBattleLogic::GetInstance()->RetreatQuestion());
  quitGameDialog->SetUpDialog({this, quit}, {}, {this, &MainUI::HideSettingView});
  quitGameDialog->CloseButtonActive(false);
}

void MainUI::_MenuQuitGame() {
  _gp->QuitGame();
}

void MainUI::HideSettingView() {
  // At most one of the two is set, because `_AskToQuit` empties the first before it fills the
  // second. The lock is therefore released once, whichever dialog is open.
  for (Ref<KOVA_DialogBase>* dialog : {&settingView, &quitGameDialog}) {
    if (!*dialog) continue;
    _EndMenu();
    std::exchange(*dialog, {})->PopOut();
  }
}

// --- The details of a character ---

bool MainUI::_BeginDetailMenu() {
  auto* handler = PlayerEatBubbleHandler_JP::Current();
  // A finger that lies on a card becomes a long press even after the battle has stopped taking touches.
  if (_menus || _gp->IsEnding() || (handler && handler->isFeverPlaying())) return false;
  BeginMenu(this);
  wholeScreenMask->PlayUnDarkenAnim();
  return true;
}

void MainUI::BuffMenu(Character* character) {
  if (!_BeginDetailMenu()) return;
  engine::Action<> closed(this, [this] {
    // The view pops itself after it has run this action, so only the pointer and the lock are
    // dealt with here. HideStatusInfoView goes the other way: it pops the view without running the
    // action.
    if (std::exchange(buffView, {})) _EndMenu();
  });
  auto views = CV::ViewController::GetInstance();
  buffView =
      views->CreateView("StatusInfoView", {{"OKCB", closed}, {"CHARACTER", Ref<Character>(character)}}, true);
  // The lock was taken before the view was made, so it has to be given back if there is no view.
  if (buffView)
    views->PushView(buffView);
  else
    _EndMenu();
}

void MainUI::HideStatusInfoView(bool /*hideIcon*/) {
  if (!buffView) return;
  _EndMenu();
  CV::ViewController::GetInstance()->PopView(std::exchange(buffView, {}));
}

void MainUI::BuffMenu2(Character* character) {
  // The character must be a Player, or the cast throws `std::bad_cast`. That happens before the
  // lock is taken, so input isn't left off.
  DialogInfo::Ptr info = DescribeSkills(dynamic_cast<Player&>(*character));
  if (!_BeginDetailMenu()) return;
  // By the time it has left the screen, another menu may be open.
  engine::Action<> closed(this, [this, dialog = info->GetIdentity()] {
    // Both the button and the dismissal lead here, so it may run twice for one dialog. The first
    // run empties the handler and the second returns at this check.
    if (!_skillDisplayDialogHandler || _skillDisplayDialogHandler->Info()->GetIdentity() != dialog) return;
    _skillDisplayDialogHandler.reset();
    _EndMenu();
  });
  info->AddBottomButton("LABEL_CLOSE", DialogButton::ButtonType::BottomOK, DialogItem::Callback(closed));
  info->dismissCallback = closed;
  _skillDisplayDialogHandler = DialogController::Show(info);
}

void MainUI::HideSkillDisplayView() {
  if (!_skillDisplayDialogHandler) return;
  _EndMenu();
  // The handler is emptied before Hide, so a dismissal that follows finds nothing and doesn't
  // unlock a second time.
  std::exchange(_skillDisplayDialogHandler, {})->Hide();
}

}  // namespace GP
