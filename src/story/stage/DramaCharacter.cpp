/*
 * Keeps one pooled card on the stage and adds an emotion icon when one is first played. Setup
 * dresses the card for a new monster, and until it is loaded, changes of face, depth and shape do
 * nothing. The tremble and the turn both bend the card through _Squash. Hiding an emotion also
 * runs its end action if that still waits.
 */
#include "story/stage/DramaCharacter.h"

#include "foundation/numbers/NumberText.h"

using engine::Tween;
using engine::Vector3;

DESCRIBE(DramaCharacter, engine::Component)

namespace {

constexpr Vector3 Upright{1, 1, 1}, Squat{1.04f, 0.98f, 1}, Stretched{0.95f, 1.03f, 1};

}  // namespace

void DramaCharacter::Setup(int32_t monsterId, bool show) {
  if (!_cardIconDiamond) {
    _cardIconDiamond = CardIconDiamondManager::GetInstance()->Get();
    _cardIconDiamond->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
    _cardIconDiamond->Object()->SetLocalScale(Upright);
    _cardIconDiamond->Object()->SetLocalPosition({});
  }
  _monsterId = ZeroPadded(monsterId, 4);
  _cardIconDiamond->ShowCharacter(monsterId);
  _cardIconDiamond->ChangeFace(CardIconDiamondFace::IDLE);
  _cardIconDiamond->ShowTierRare(false);
  _cardIconDiamond->ShowElement(Game::Element::None);
  _cardIconDiamond->Object()->SetActive(true);
  Object()->SetLocalScale(Upright);
  Object()->SetActive(show);
}

void DramaCharacter::Clear() {
  if (_cardIconDiamond) _cardIconDiamond->Object()->SetActive(false);
  charName.clear();
  HideEmoji();
  SetWeak(0, false);
}

void DramaCharacter::ChangeFace(CardIconDiamondFace face) {
  if (isLoaded()) _cardIconDiamond->ChangeFace(face);
}

void DramaCharacter::_SetDepth(int depth) {
  if (isLoaded()) _cardIconDiamond->SetDepth(depth);
}

void DramaCharacter::SetColor(engine::Color color) {
  _color = color;
  if (isLoaded()) _cardIconDiamond->SetAllColor(color);
}

int DramaCharacter::height() const {
  // Needs a card, so Setup has to come first. _Squash makes sure of that with isLoaded.
  return static_cast<int>(_cardIconDiamond->GetIconSize().y * _cardIconDiamond->Object()->LocalScale().y);
}

// Its feet stay on the ground.
void DramaCharacter::_Squash(Vector3 scale) {
  if (!isLoaded()) return;
  // The scale goes first because height() reads it back. With an icon 400 high, Squat gives 392
  // and moves the card by -0.02 * 392 / 2, about 3.9 down.
  _cardIconDiamond->Object()->SetLocalScale(scale);
  _cardIconDiamond->Object()->SetLocalPosition({0, (scale.y - 1) * static_cast<float>(height()) / 2, 0});
}

void DramaCharacter::SetWeak(float duration, bool weak) {
  if (weakTweener) {
    weakTweener->Kill();
    _Squash(Upright);
  }
  if (!weak) return;
  // For a duration of 0.3 each way takes 0.2 s, so one loop lasts 0.4 s.
  const double way = duration * 10 / 15;
  weakTweener =
      Tween::Through<Vector3>({Upright, Squat, Upright}, {way, way}, {this, &DramaCharacter::_Squash})
          ->SetLoops(3);
}

void DramaCharacter::PlayOnTurnAction(float duration, engine::Action<> onComplete) {
  // The three parts add up to the duration: 0.3 s splits into 0.1, 0.06 and 0.14. The tween isn't
  // kept, so SetWeak can't stop it.
  Tween::Through<Vector3>({Upright, Stretched, Squat, Upright},
                          {duration * 5 / 15, duration * 3 / 15, duration * 7 / 15},
                          {this, &DramaCharacter::_Squash})
      ->OnComplete(std::move(onComplete));
}

void DramaCharacter::PlayEmoji(DramaPosition position, const std::string& name, float speed,
                               engine::Action<> onFinish) {
  // Runs the end action of the previous emotion before Play stores a new one over it. It also
  // resets the balloon, so PointTo has to come later.
  HideEmoji();
  if (!_charEmoji) {
    _charEmoji = EmotionIcon::GetIcon(Object());
    _charEmoji->Object()->SetLocalScale({0.6f, 0.6f, 0.6f});
    _charEmoji->Object()->SetLocalPosition(defaultEmojiPosition);
  }
  _charEmoji->PointTo(position);
  _charEmoji->Play(name, position, speed, std::move(onFinish), false);
}

void DramaCharacter::HideEmoji() {
  if (!_charEmoji) return;
  _charEmoji->Object()->SetActive(false);
  _charEmoji->CloseAll();
}
