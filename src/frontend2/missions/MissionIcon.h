#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "screens/shop/missions/MissionRedirect.h"

class MissionInfo;

// A row of the mission screen: the goal, its reward, and a button to claim it or to go where it can be done.
class MissionIcon : public engine::Component {
 public:
  using ViewAction = MissionRedirect::ViewAction;
  static const engine::ClassInfo& Class();

  // `receiveAction` runs when the player has read what a claim brought.
  void Init(std::shared_ptr<MissionInfo> data, engine::Action<> receiveAction);
  void OnClickReceive();
  void OnClickChallenge();
  static bool ChallengeTypeCheck(int32_t type);
  static void Go(ViewAction destination);
  // A dialog that closes only by its one button.
  static void ShowResult(const std::string& headKey, const std::string& message,
                         const engine::Action<>& onEnter);

  engine::Ref<engine::CanvasImage> frame, rewardIcon;
  engine::Ref<engine::CanvasText> itemName, receiveNum, descriptionText, progressText;
  engine::Ref<engine::SceneObject> completeObject;
  engine::Ref<engine::CanvasButton> receiveButton, challengeButton;

 private:
  std::shared_ptr<MissionInfo> _missionInfo;
  engine::Action<> _receiveAction;
};
