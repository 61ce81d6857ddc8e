#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "story/DramaScript.h"

enum class CardIconDiamondFace : int32_t;

// A small balloon in which one of 18 emotions plays.
class EmotionIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<EmotionIcon> GetIcon(engine::Ref<engine::SceneObject> parent);  // a new one, hidden

  // The name is in capitals; an unknown one ends at once. Left of the stage, some emotions are turned round.
  void Play(const std::string& name, DramaPosition position, float speed, engine::Action<> onFinish,
            bool closeAtEnd);
  // Ends the emotion that plays, with its action.
  void CloseAll();
  // Turns the balloon's tip to whoever stands there.
  void PointTo(DramaPosition position);

  // How a tutor who looks on reacts to a face, or to a type of emotion such as "Shock".
  static std::string GetRandomEmojiNameFromFace(CardIconDiamondFace face);
  static std::string GetRandomEmojiNameFromEmojiType(const std::string& type);

  engine::Ref<engine::Animator> animator;

 private:
  engine::Ref<engine::SceneObject> _Nodes() const;
  engine::Routine _FinishAfter(double seconds, bool close);
  void _Finish(bool close);

  engine::Action<> _onFinish;
};
