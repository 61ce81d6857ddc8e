/*
 * Sends a raising request and brings the player's data up to date before the screen hears of it.
 * Commit wraps the caller's callback in one that checks the reply, replaces the changed belongings
 * and only then calls on. Meanwhile HoldTouch keeps touches off until no request is under way.
 */
#include "screens/cards/raising/Commit.h"

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "data/cards/CardReplies.h"
#include "server/MRequestController.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserTeamLogic.h"

namespace {

engine::Routine HoldTouch(engine::Identity holder, bool hidesHeader) {
  if (hidesHeader) CV::ViewController::GetInstance()->SetHeaderVisible(false);
  TouchController::GetInstance()->DisableTouch(holder);
  // The wait ends when the controller is idle, whatever the outcome, so a failed request gives
  // touches back too.
  co_await engine::Until([] { return !MRequestController::GetInstance()->IsBusy(); });
  TouchController::GetInstance()->EnableTouch(holder);
  if (hidesHeader) CV::ViewController::GetInstance()->SetHeaderVisible(true);
}

}  // namespace

void Commit(BaseView& view, const engine::Func<API::Request, OnRaised>& send, OnRaised onDone,
            bool hidesHeader) {
  OnRaised onReply = [onDone = std::move(onDone)](const API::GrowthCardJson& reply) {
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    UserInventory& inventory = LocalPlayer::Profile().inventory;
    // A reply may come without tutors or without heroes; what it lacks stays as it is.
    if (reply.tutorInventory) inventory.UpdateTutorEX(reply.tutorInventory);
    if (reply.heroInventory) inventory.UpdateHeroEX(reply.heroInventory);
    inventory.UpdateItem(reply.itemInventory);
    // Teams are refreshed after the inventory, so that they are built on the new cards.
    UserTeamLogic::GetInstance()->RefreshTeamData();
    LocalPlayer::Apply(reply);
    onDone(reply);
  };
  // New locks first: the server feeds no locked card to another.
  UserCardLogic::GetInstance()->ExitInventoryView({&view, [send, onReply] { send(onReply); }});
  // Started after the request, since an idle controller would end the wait at once. It runs on the
  // TouchController and so does not depend on the view staying open.
  TouchController::GetInstance()->StartRoutine(HoldTouch(&view, hidesHeader));
}
