#pragma once

#include <string>

#include "battle/presentation/cutins/BannerFrame.h"
#include "data/game/GameEnums.h"
#include "foundation/events/Ani.h"

namespace GP {

class GP3DText;

// What a battle has to be won by: a title with a line of text.
class WinConditionText {
 public:
  WinConditionText(Game::BattleChallengeType type, const std::string& contentTextString);
  ~WinConditionText();

  engine::Ref<engine::SceneObject> myT() const;
  void SetAlpha(float alpha);

  engine::Ref<TexObj> titleTO;
  std::unique_ptr<GP3DText> contentText;
};

// The banner that shows it, until a tap or for a time.
class WinConditionCutIn : public engine::Owner {
 public:
  void Init(std::unique_ptr<WinConditionText> content);
  // The end action runs once the banner has gone; it may delete it.
  void Display(engine::Action<> endAction, float autoEndTime);

  engine::Ref<engine::SceneObject> myT;

 private:
  void _UpdateAlpha(const std::vector<float>& values);
  engine::Routine _Show(engine::Action<> endAction, float autoEndTime);
  engine::Wait _Play(Ani::KeyFrames slide, Ani::KeyFrames glow, Ani::KeyFrames show);

  BannerFrame _frame;
  std::unique_ptr<WinConditionText> _content;
};

}  // namespace GP
