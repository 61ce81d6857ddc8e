#pragma once

#include "engine/scene/Scene.h"
#include "frontend2/items/PresentIcon.h"
#include "server/logic/LocalPlayer.h"
#include "support/OnScreen.h"
#include "support/Player.h"
#include "ui/dialog/DialogOrder.h"

// Sends a player something, which he receives by the header of whatever screen he is on: its lists and edits
// stay open beneath, and all cards come anew. False where he can't reach the header.
inline bool ReceiveAPresent(Player& player, TestServer& server, const std::string& gift = "1,100,") {
  using engine::TouchReceiver;
  Drive& drive = player.GetDrive();
  const engine::Ref<engine::SceneObject> header = OnScreen::Find("Header/Band/Presents");
  const auto place = header ? TouchReceiver::PointOn(*header) : std::nullopt;
  if (!place) return false;
  server.Set("mail " + LocalPlayer::Profile().uid, gift);
  drive.Tap(*place);
  drive.Run(2);
  if (const auto presents = engine::Scene::FindComponents<PresentIcon>(); !presents.empty())
    if (const auto button = TouchReceiver::PointOn(*presents[0]->receiveButton->Object())) drive.Tap(*button);
  drive.Run(1);
  for (int dialog = 0; dialog < 4 && DialogOrder::Top(); ++dialog) {
    drive.PressKey(engine::Key::Back);
    drive.Run(1);  // or the next press would reach the screen beneath
  }
  return true;
}
