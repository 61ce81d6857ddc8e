// The second half of the basic flow: a free draw, and a reinforcement.
#include "data/cards/Tutor.h"
#include "data/rewards/LuckyDraw.h"
#include "engine/canvas/Canvas.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/cards/GuidReinforceItemSelect.h"
#include "frontend2/tutorial/TutorialReinforceImage.h"
#include "screens/cards/effects/ConstPrefab.h"
#include "screens/cards/raising/TutorReinforceView.h"
#include "screens/shop/gacha/GachaRow.h"
#include "server/MRequestController.h"
#include "server/logic/LocalPlayer.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/overlays/CardOverlays.h"
#include "tutorial/steps/Steps.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/icon/CardIcon.h"

using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using engine::Seconds;

namespace {

// The picker comes up both after the draw's show and during the reinforcement, so the two steps
// share its name.
constexpr const char *Reinforce = "TutorReinforceView", *Picker = "SimpleTutorInventoryView";

// Looked up anew on each call. Callers use the result without a test, so call this only once
// WaitingForView(Reinforce) has returned.
Ref<TutorReinforceView> ReinforceScreen() {
  return CV::ViewController::GetInstance()->GetView(Reinforce).As<TutorReinforceView>();
}

// The do loops let a frame or a tenth of a second pass before they first ask this, so that a
// request just sent has time to count as busy. The dialog test also holds them while a message is
// still open.
bool IsWaitingForPlayerOrServer() {
  return DialogOrder::Top() || MRequestController::GetInstance()->IsBusy();
}

}  // namespace

// ---- The free draw

Routine TutorialStepClickShop::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  PointOnwards(Tab("GACHA"), "TUTORIAL_MES_BATTLE_END");
}

// Nothing is drawn: the show is that of a tutor whom every player has.
Routine TutorialStepShopMain::RunStep() {
  // Static, so that the lambda below can use it without a capture. The show is opened from this
  // row's component, and the pointer's path starts with it.
  static constexpr const char* Row = "SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 0";
  co_await WaitingForGameState(State::ShopMainState, true);
  LuckyDraw::LuckyDrawLogic::GetInstance()->RequestLuckyDrawMachineList({});
  do {
    co_await NextFrame();
  } while (IsWaitingForPlayerOrServer());
  // Without a machine there would be no row to point at, so an empty list restarts the step with
  // an error message.
  if (LuckyDraw::LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachineList().empty())
    co_return Controller().RetryStepAfter(API::GetErrorMessageInvalidData());
  co_await WaitingForView("GachaView", true);
  auto draw = [](TutorialGenerialView& overlay) {
    constexpr uint32_t Drawn = Game::Tutorial::DrawnTutorId;
    overlay.ClearPointer();
    const Ref<BaseView> gacha = Views().GetView("GachaView");
    // The result is filled in on the spot: the same id stands as the drawn tutor, the new tutor
    // and the card's UID, and the rewards and new heroes stay empty.
    gacha->Object()->Find(Row)->GetComponent<GachaView::GachaItem>()->OpenDrawGachaView(
        {.drawedTutorId = {{Drawn}},
         .eventRewards = {},
         .newTutorId = {Drawn},
         .newHeroId = {},
         .drawedTutorUID = {{Drawn}}});
    // Popped last, because the row that opens the show is found beneath this view.
    Views().PopView(gacha);
  };
  Chain()
      .BringColorLayer()
      .WaitForSecond(0.5f)
      .Message("TUTORIAL_MES_GACHA")
      .MakeButtonAndArrow({"GachaView", std::string(Row) + "/FREE/BTN_FREE"})
      .WaitClickButton()
      .Do(draw)
      .Run();

  co_await WaitingForView("DrawGachaView");
  Chain().FreeClick().Run();
  co_await WaitingForView(Picker);
  Controller().OnStepCompletePoint();
  // The tap on the confirm button is answered with the picker's back event, so the picker closes
  // without a choice being handed on here.
  Chain()
      .BringColorLayer()
      .Message("UI_Y04_2")
      .MakeButtonAndArrow({Picker, "GroupMid/GroupFadein/BTN_Confirm"})
      .WaitClickButton()
      .Do([](auto&) { Views().GetView(Picker)->OnBackButtonEvent(); })
      .NextStep()
      .Run();
}

// ---- The way to the reinforcement

Routine TutorialStateSelectCharactor::RunStep() {
  while (Views().IsSwitchingView()) co_await NextFrame();
  // Where the tab is already on screen the player stays in the present state; otherwise home is
  // forced. The loop above comes first, since a look in the middle of a view switch could miss the
  // tab.
  if (!TutorialOverlay::Find(Tab("CARACTER"))) co_await WaitingForGameState(State::MyPageMainState, true);
  // Needed for the case where the tab was found at once, as no wait has looked for dialogs then.
  co_await WaitingForDialogs();
  PointOnwards(Tab("CARACTER"), "UI_Y01_27");
}

Routine TutorialStateSelectCharaReinfoece::RunStep() {
  co_await WaitingForGameState(State::TeamMainState, true);
  co_await WaitingForView("TeamMainView", true);
  PointOnwards({"TeamMainView", "HERO/BTNR_REINFORCE"});
}

Routine TutorialStateSelectTutorReinfoece::RunStep() {
  co_await WaitingForGameState(State::TeamMainState, true);
  co_await WaitingForView("ReinforceMenuView", true);
  PointOnwards({"ReinforceMenuView", "HERO/BTNR_TEAM"});
}

// ---- The reinforcement

Routine TutorialStateTutorReinfoceMain::RunStep() {
  co_await WaitingForGameState(State::TeamMainState, true);
  co_await WaitingForView(Reinforce, true);
  // However _Reinforce ends, early or after the pictures, the way home is pointed out next, so a
  // player who can't reinforce is not held up.
  co_await _Reinforce();
  co_await WaitingForDialogs();
  PointOnwards(Tab("MYPAGE"), "TUTORIAL_MES_REINFORCE_5");
}

Routine TutorialStateTutorReinfoceMain::_Reinforce() {
  const UserProfile& profile = LocalPlayer::Profile();
  // With no material to reinforce with there is nothing to teach, and the step goes straight to
  // its last pointer.
  if (profile.inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::Reinforce).empty()) co_return;
  Chain().Explain("TUTORIAL_MES_REINFORCE").MakeHole({Reinforce, "TUTOR/ICON_BG_01"}).Run();
  co_await WaitingForView(Picker);
  const TutorialOverlay::Control card = TutorialPickerCard(3);
  const Ref<engine::SceneObject> cell = TutorialOverlay::Find(card);
  // Null when the cell is not shown or its card is no tutor. Both cases end the lesson below, as
  // does a tutor at the highest level.
  const auto tutor =
      std::dynamic_pointer_cast<Tutor>(cell ? cell->GetComponentAbove<CardIcon>()->GetCard() : nullptr);
  if (!tutor || tutor->IsMaxLevel()) co_return;
  Chain().WaitForSecond(0.5f).MakeHole(card).Run();
  co_await WaitingForView(Reinforce);

  while (!ReinforceScreen()->CanDecide()) co_await _ChooseRolls();
  // Asked after the rolls are chosen and the screen can decide. Coins equal to the price are
  // enough: at a price of 500, a player with 500 goes on and one with 499 leaves the lesson.
  if (LocalPlayer::Profile().coins() < ReinforceScreen()->Price()) co_return;
  const auto overlay =
      Chain().Explain("TUTORIAL_MES_REINFORCE_3").MakeHole({Reinforce, "BTN_GROUP/BTN_DECIDE"}).Run();
  while (!overlay->HasRunOut()) co_await NextFrame();
  // Must come before the dialog opens, because the overlay takes the next one that does; a dialog
  // opened later would otherwise lie above it.
  overlay->PointIntoNextDialog();
  while (!DialogOrder::Top()) co_await NextFrame();
  // The whole screen is blocked before the hole is made, so that the dialog's last button is the
  // one place left to touch.
  overlay->SetFullScreenBlocker(true);
  overlay->PointThroughHole(TutorialOverlay::DialogOK);
  co_await WaitingForViewExit("DialogBaseView");
  CloseOverlays();
  // Gives the request a moment to start, then waits for the reply and for the player to close
  // whatever message it brought.
  do {
    co_await Seconds(0.1);
  } while (IsWaitingForPlayerOrServer());
  // The screen has shown the refusal.
  if (const int32_t step = Controller().CurrentStep(TutorialFlow::Basic);
      step < TutorialController::BASIC_TUTORIAL_REINFOCE_STEP) {
    // After the reply the controller's step is still below the reinforcement mark, which is taken
    // as a refusal. The screen is set up again and the same step number is run from its start.
    Views().SwitchView(Reinforce);
    Controller().RunTutorial(TutorialFlow::Basic, step);
  }

  co_await WaitingForView("TutorReinfoceEffView");
  *TutorialBaseView::skip_touche_conttolle = 1;
  // Touches are let through from the moment the effect is at rest until it leaves. If the step is
  // stopped in between, OnExit sets the flag back.
  co_await WaitingForViewExit("TutorReinfoceEffView");
  *TutorialBaseView::skip_touche_conttolle = 0;
  co_await WaitingForView(Reinforce);
  co_await _ShowPictures();
}

// One round of choosing rolls. The caller repeats it until the screen can decide, so a player who
// closes the list without choosing enough is shown the way again.
Routine TutorialStateTutorReinfoceMain::_ChooseRolls() {
  constexpr int AboveTheGuard = 2;
  Chain().Explain("TUTORIAL_MES_REINFORCE_2").MakeHole({Reinforce, "TUTOR/ITEM/ITEM_ICONM_0"}).Run();
  while (!Views().GetView("KOVAView")) co_await NextFrame();
  // The pointer has done its work once the list is open, and must not lie in the way while the
  // player chooses.
  CloseOverlays();
  const auto picker = KOVA_Manager::Instance()->Object()->GetComponentBelow<GuidReinforceItemSelect>();
  const auto canvas = picker->Object()->GetComponent<engine::Canvas>();
  canvas->sortingOrder = AboveTheGuard;
  canvas->locksWithWidgets = false;  // the guard locks them
  // Waits for the list to close, for the server, and for the preview, so that the caller's
  // CanDecide() sees the finished choice and not a state halfway there.
  while (Views().GetView("KOVAView") || IsWaitingForPlayerOrServer() ||
         ReinforceScreen()->IsPreviewUnderWay())
    co_await NextFrame();
}

Routine TutorialStateTutorReinfoceMain::_ShowPictures() {
  const auto overlay = Chain().WaitForSecond(0.5f).Explain("TUTORIAL_MES_REINFORCE_4").Run();
  while (!overlay->HasRunOut()) co_await NextFrame();
  for (int index : {0, 1}) {
    co_await Seconds(0.2);
    co_await WaitingForDialogs();
    // Kept in _shown so that OnExit removes the picture if the step is stopped while it is up.
    _shown = ConstPrefab::Instance()->GetReinforceImage(index);
    const Ref<TutorialReinforceImage> picture = _shown->GetComponent<TutorialReinforceImage>()->FadeIN();
    while (!picture->_wait) co_await NextFrame();
    // _shown holds one object at a time, so the first picture has to go before the second takes
    // its place.
    engine::Destroy(_shown);
  }
}
