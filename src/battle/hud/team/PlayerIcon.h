#pragma once

#include <array>
#include <memory>

#include "engine/math/Math.h"
#include "engine/objects/Action.h"

class CustomTexObj;
class TexObj;
class TexObjParent;
namespace engine {
class SceneObject;
}  // namespace engine

namespace GP {

class GPMainLogic;
class Player;

// The echo of a card, which its clips show, move and fade.
class DummyPlayerIcon {
 public:
  DummyPlayerIcon(TexObj& goldBorderTO, TexObj& blackBorderTO, TexObj& elementIconTO, CustomTexObj& faceTO,
                  float zPos, engine::Ref<engine::SceneObject> parentT);

  void SetActive(bool isActive);
  void SetGrey(float value);
  void SetFlash(float value);
  void SetColor(engine::Color color);
  void SetCurrentBorderValue(float value);

  engine::Ref<engine::SceneObject> myT;

 private:
  void _BlendBorders();

  std::array<engine::Ref<TexObjParent>, 4> _copies;  // in the order of the constructor
  engine::Color _borderColor;
  float _flash = -1, _grey = -1, _currentBorderValue = 0;
};

// A player's card: the portrait in its border, the element and the slot's number. It takes the taps that ask
// for the skill. `PlayerIconAnim` moves and tints it.
class PlayerIcon : public engine::Owner {
 public:
  PlayerIcon(GPMainLogic* gp, Player* player, engine::Action<> buttonDragAction,
             engine::Action<> buttonDownAction, engine::Action<> mouseUpAction,
             engine::Action<> startLongPressAction, engine::Action<> endLongPressAction,
             engine::Action<> buttonClickedAction);

  void Init(engine::Ref<engine::SceneObject> parentT);
  void Destroy();

  void ToCurrent(bool isInstant);
  void ToNonCurrent(bool isInstant);
  void DisplayDead(bool isDead, int32_t timeLeft);
  engine::Vector3 pos() const;

  // They are set in every frame, and cost nothing while they stay the same.
  void SetFaceColor(engine::Color color);
  void SetBorderColor(engine::Color color);
  void SetFaceFlash(float value);
  void SetBorderFlash(float value);
  void SetCurrentBorderValue(float value);  // from the shaded border, 0, to the bright one, 1
  void SetGeryValue(float value);
  void SetIconLightPos(float value);
  void SetElementIconLightPos(float value);

  bool isCurrent = false;
  engine::Vector3 targetPos;  // where its chain leaves
  float width = 0, height = 0;
  engine::Vector3 oriLocalPos, oriDummyLocalPos;  // as the layout has them
  engine::Ref<engine::SceneObject> myT;
  std::shared_ptr<DummyPlayerIcon> dummyPlayerIcon;
  engine::Ref<CustomTexObj> faceTO;
  engine::Ref<TexObj> goldBorderTO, blackBorderTO, elementIconTO, elementIconBgTO, playerNumTO;

 private:
  class ButtonHandler;

  void _BuildQuads();
  void _BuildLights();
  std::array<engine::Ref<TexObj>, 5> _BorderQuads() const;
  void _BlendBorders();

  engine::Ref<Player> _player;
  std::shared_ptr<ButtonHandler> _buttonHandler;
  engine::Ref<TexObj> _dieTitleTO;
  engine::Ref<CustomTexObj> _iconEffectTO, _elementIconEffectTO;
  engine::Color _borderColor;
  float _borderFlash = -1, _currentBorderValue = -1, _geryValue = -1;
};

}  // namespace GP
