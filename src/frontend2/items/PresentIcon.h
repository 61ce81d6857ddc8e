#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

class Content;
class UserMail;

// A row of the present box: one mail, and the button that receives it.
class PresentIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // The action runs when the player has read that the present was received. The row is gone then.
  void Init(std::shared_ptr<UserMail> presentData, engine::Action<> receiveAction);
  void OnClickReceiveButton();

  engine::Ref<engine::CanvasText> itemName, descriptionText, termText, limitText;
  engine::Ref<engine::CanvasButton> receiveButton;
  engine::Ref<engine::CanvasImage> rewardIcon;

 private:
  void _OnClaimed(const std::vector<std::shared_ptr<Content>>& received);

  std::shared_ptr<UserMail> _data;
  engine::Action<> _receiveAction;
};
