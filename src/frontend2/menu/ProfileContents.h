#pragma once

#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasToggle.h"

class FriendCardItem;
namespace Server::Json {
struct GetPortfolioJson;
}

// A player's profile on two pages: who it is, and what has been achieved. One's own name and introduction can
// be changed in their fields.
class ProfileContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void LocalUserSeting();  // after the portfolio was requested
  void OtherUserSeting(const FriendCardItem& friendItem, const Server::Json::GetPortfolioJson& json);
  void SwitchProfile(bool isOn);
  void SwitchData(bool isOn);

  void OnStarted() override;

  engine::Ref<engine::CanvasToggle> ToggleProfile, ToggleData;
  engine::Ref<engine::SceneObject> ProfileObj, DataObj;
  engine::Ref<engine::CanvasField> UserName, UserIntoro;
  engine::Ref<engine::CanvasText> Level, EXP, PlayerID;
  engine::Ref<engine::CanvasImage> EXPGage;
  engine::Ref<engine::CanvasButton> CopyButton;
  engine::Ref<engine::CanvasText> Hero_Value, Tutor_Value, Login_Value, Story_Value, Damage_Value, Dream_Valu;
  std::vector<engine::Ref<engine::SceneObject>> ownParts;  // what only the player's own profile shows

 private:
  void _SetOwn(bool isOwn);
  void _ShowPage(bool isProfile);
  void _CopyId();
};
