#pragma once

#include <array>
#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Action.h"

class TexObj;

namespace engine {
class Tween;
}

namespace MPGame {
enum class Emoji : uint8_t;
}

namespace GP {

class GPMainLogic;
class Player;

enum class EmojiType : int32_t { LOVE, HAPPY, SPEECHLESS, SWEAT, SURPRISE, SIGH, AUDIO };

// The two buttons stand in the fourth slot, in front of its empty panel.
constexpr float RoomButtonZ = -85;

// The characters that this device plays; none for a player who watches.
std::vector<Player*> LocalPlayersOf(const GPMainLogic& gp);

// The stamps of a shared battle: the button, its panel of six, and the place above each slot where a stamp or
// the talking mark shows.
class EmojiHandler : public engine::Owner {
 public:
  void Init(GPMainLogic* gp);
  void Destroy();
  void HideButton();  // nobody is left to see a stamp

  void ReceiveEmoji(EmojiType type, const Player* player, bool isAutoHide);
  void HideEmoji(const Player* player);
  bool isEmojiPanelShown() const { return _isEmojiPanelShown; }

  static int32_t GetTexID(EmojiType type);
  static MPGame::Emoji ConvertEmoji(EmojiType type);
  static EmojiType ConvertEmoji(MPGame::Emoji code);

 private:
  struct Slot {
    engine::Ref<TexObj> stamp;
    engine::Ref<engine::Tween> wiggle;
    engine::Action<> hide;
  };

  void _BuildPanel();
  void _BuildSlot(Slot& slot, int number);
  void _EmojiOnClick();
  void _SendEmoji(EmojiType type);
  void _OnMouseUp();

  GPMainLogic* _gp = nullptr;  // none in a battle that is played alone
  engine::Ref<TexObj> _emojiBtn, _emojiPanel;
  engine::Vector3 _emojiPanelPos;
  engine::Ref<engine::Tween> _panelTween;
  std::array<Slot, 4> _slots;
  bool _isEmojiPanelShown = false;
  bool _panelClosing = false;  // the finger that closed it is still down
};

}  // namespace GP
