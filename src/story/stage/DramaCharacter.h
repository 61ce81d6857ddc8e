#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "story/stage/EmotionIcon.h"
#include "ui/icon/CardIconDiamond.h"

// One of the three places on the stage of a story, and whoever stands there.
class DramaCharacter : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Setup(int32_t monsterId, bool show);
  void Clear();
  bool isLoaded() const { return _cardIconDiamond && _cardIconDiamond->isLoaded(); }
  const std::string& monsterId() const { return _monsterId; }  // with four digits; empty before the first

  void ChangeFace(CardIconDiamondFace face);
  void BringToFront() { _SetDepth(_frontDepth); }
  void SendToBack() { _SetDepth(_backDepth); }
  engine::Color color() const { return _color; }
  void SetColor(engine::Color color);
  int height() const;
  void ToDefaultPosition() { Object()->SetLocalPosition(defaultPosition); }

  void SetWeak(float duration, bool weak);  // trembles
  void PlayOnTurnAction(float duration, engine::Action<> onComplete = {});
  void PlayEmoji(DramaPosition position, const std::string& name, float speed, engine::Action<> onFinish);
  void HideEmoji();

  std::string charName;
  engine::Vector3 defaultPosition, defaultEmojiPosition;

 private:
  static constexpr int _frontDepth = 4, _backDepth = 2;

  void _SetDepth(int depth);
  void _Squash(engine::Vector3 scale);

  engine::Ref<CardIconDiamond> _cardIconDiamond;  // taken from the pool for good
  engine::Ref<EmotionIcon> _charEmoji;
  std::string _monsterId;
  engine::Color _color;
  engine::Ref<engine::Tween> weakTweener;
};
