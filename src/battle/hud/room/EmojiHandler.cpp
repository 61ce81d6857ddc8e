/*
 * Lets local players of a shared battle pick a stamp from a panel and shows stamps beside the
 * players, including the one for voice. _EmojiOnClick opens and closes the panel and tells the
 * main screen that a menu is showing; _OnMouseUp withdraws that after the closing tap is lifted.
 * _SendEmoji shows the choice locally, passes it on to the shared battle and closes the panel.
 * Sent, received and voice stamps go through ReceiveEmoji, which uses one slot per player index.
 */
#include "battle/hud/room/EmojiHandler.h"

#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/input/GUI_Button.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/animation/Tween.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/records/ActionMessages.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

namespace GP {
namespace {

using engine::Ease;
using engine::Ref;
using engine::Sequence;
using engine::Tween;
using MPGame::Emoji;

// Pairs a picture with the code sent to other players. The position in `Stamps` is the type's
// number, so a new row must match the order of EmojiType.
struct Stamp {
  int32_t sprite;
  Emoji code;
};
// In the order of their types.
constexpr Stamp Stamps[] = {{Tex::main::EMOJI_PANEL_LOVE, Emoji::Emoji_2},
                            {Tex::main::EMOJI_PANEL_HAPPY, Emoji::Emoji_1},
                            {Tex::main::EMOJI_PANEL_SPEECHLESS, Emoji::Emoji_3},
                            {Tex::main::EMOJI_PANEL_SWEAT, Emoji::Emoji_4},
                            {Tex::main::EMOJI_PANEL_SURPRISE, Emoji::Emoji_5},
                            {Tex::main::EMOJI_PANEL_SIGH, Emoji::Emoji_6},
                            {Tex::main::AUDIO_EMOJI, Emoji::Voice}};

constexpr float PanelZ = -94, PanelButtonZ = -94.5f, StampZ = -93.5f;
constexpr double PopSeconds = 0.3, ShownSeconds = 3;

bool IsStamp(EmojiType type) {
  // The cast turns a negative number into a huge one, so this single comparison refuses both ends.
  return static_cast<size_t>(type) < std::size(Stamps);
}

void SetDepth(const Ref<TexObj>& quad, float z) {
  const engine::Vector3 place = quad->myT()->LocalPosition();
  quad->myT()->SetLocalPosition({place.x, place.y, z});
}

}  // namespace

// Filters its own copy of the list, leaving the team's players untouched. The result is empty for
// someone who merely watches.
std::vector<Player*> LocalPlayersOf(const GPMainLogic& gp) {
  std::vector<Player*> players = gp.playerTeam->players();
  std::erase_if(players, [&](const Player* player) { return !gp.IsCharacterLocalPlayer(player); });
  return players;
}

int32_t EmojiHandler::GetTexID(EmojiType type) {
  return Stamps[static_cast<size_t>(IsStamp(type) ? type : EmojiType::AUDIO)].sprite;
}

Emoji EmojiHandler::ConvertEmoji(EmojiType type) {
  return IsStamp(type) ? Stamps[static_cast<size_t>(type)].code : Emoji::Emoji_1;
}

EmojiType EmojiHandler::ConvertEmoji(Emoji code) {
  for (size_t type = 0; type < std::size(Stamps); ++type)
    if (Stamps[type].code == code) return static_cast<EmojiType>(type);
  // An unknown code becomes HAPPY, just as an unknown type is sent as Emoji_1, the code in HAPPY's
  // row.
  return EmojiType::HAPPY;
}

// ---- Building

void EmojiHandler::Init(GPMainLogic* gp) {
  if (!gp->isMultiplay) return;
  _gp = gp;
  _emojiBtn = GpUiHandler::uiBuilder().CreateTex(Tex::main::EMOJI_BUTTON, RoomButtonZ);
  _emojiBtn->myT()->SetParent(GPObjs::myT());
  _emojiBtn->AddButton();
  _emojiBtn->myButton()->buttonDownEvent.Add({this, &EmojiHandler::_EmojiOnClick});
  // A watcher gets no button, but the slots are still built so that the stamps of others can
  // appear.
  _emojiBtn->myT()->SetActive(!LocalPlayersOf(*gp).empty());
  _BuildPanel();
  // Layer names count from 1 while slots count from 0: the player with index 0 uses "_1P_EMOJI".
  for (int number = 0; Slot & slot : _slots) _BuildSlot(slot, ++number);
  CamControl::AddGlobalMouseUpEvent({this, &EmojiHandler::_OnMouseUp});
}

void EmojiHandler::_BuildPanel() {
  _emojiPanel = GpUiHandler::uiBuilder().CreateTex(Tex::main::EMOJI_PANEL_BG, PanelZ);
  _emojiPanel->myT()->SetParent(GPObjs::myT());
  _emojiPanelPos = _emojiPanel->myT()->LocalPosition();
  // Stops before AUDIO, so the voice stamp cannot be picked by hand.
  for (int32_t i = 0; i < static_cast<int32_t>(EmojiType::AUDIO); ++i) {
    const auto type = static_cast<EmojiType>(i);
    const Ref<TexObj> button = GpUiHandler::uiBuilder().CreateTex(GetTexID(type), PanelButtonZ);
    button->myT()->SetParent(_emojiPanel->myT());
    button->AddButton();
    button->myButton()->buttonDownEvent.Add({this, [this, type] { _SendEmoji(type); }});
  }
  _emojiPanel->Disable();
}

void EmojiHandler::_BuildSlot(Slot& slot, int number) {
  const std::string layer = "_" + std::to_string(number) + "P_EMOJI";
  slot.stamp = GpUiHandler::uiBuilder().CreateTex(layer, GetTexID(EmojiType::LOVE), StampZ);
  slot.stamp->myT()->SetName(layer);
  slot.stamp->myT()->SetParent(GPObjs::myT());
  slot.stamp->Disable();
  // Stored once, because ReceiveEmoji needs the same callback again to cancel a hide it has
  // scheduled.
  slot.hide = {slot.stamp, &TexObj::Disable};
}

void EmojiHandler::Destroy() {
  if (_gp) CamControl::RemoveGlobalMouseUpEvent({this, &EmojiHandler::_OnMouseUp});
  EndIdentity();
}

void EmojiHandler::HideButton() {
  // Closing the panel marks a menu as showing until the next release. _OnMouseUp is called right
  // after it, so that aiming is not blocked until then.
  if (_isEmojiPanelShown) _EmojiOnClick();
  _OnMouseUp();
  _emojiBtn->myT()->SetActive(false);
}

// ---- Sending. While the panel is open, no finger aims.

void EmojiHandler::_EmojiOnClick() {
  const Ref<engine::SceneObject> panel = _emojiPanel->myT();
  const engine::Vector3 button = _emojiBtn->myT()->LocalPosition(),
                        folded = {button.x, button.y, _emojiPanelPos.z};
  // A closing animation that is cut short must not reach its last step, which would disable the
  // newly opened panel.
  if (_panelTween) _panelTween->Kill();
  const Ref<Sequence> way = Sequence::Make(this);
  _panelTween = way;
  _isEmojiPanelShown = !_isEmojiPanelShown;
  _panelClosing = !_isEmojiPanelShown;
  // Set for closing too, so that the tap which closes the panel does not aim. _OnMouseUp clears it
  // when that finger is lifted.
  _gp->mainUI->SetIsMenuShowing(true, this);
  if (_isEmojiPanelShown) {
    _emojiPanel->Enable();
    panel->SetLocalPosition(folded);
    panel->SetLocalScale({0, 0, 1});
    // The button changes its depth while the panel is open and returns to RoomButtonZ once the
    // panel has folded into it.
    SetDepth(_emojiBtn, ZLayer2D::emoji);
    way->Append(Tween::Scale(panel, {1, 1, 1}, PopSeconds)->SetEase(Ease::OutBack));
    way->Join(Tween::Move(panel, _emojiPanelPos, PopSeconds)->SetEase(Ease::OutBack));
  } else {
    way->Append(Tween::Scale(panel, {0, 0, 1}, PopSeconds)->SetEase(Ease::InCubic));
    way->Join(Tween::Move(panel, folded, PopSeconds)->SetEase(Ease::InCubic));
    way->AppendCall([this] {
      _emojiPanel->Disable();
      SetDepth(_emojiBtn, RoomButtonZ);
    });
  }
  way->Play();
}

void EmojiHandler::_SendEmoji(EmojiType type) {
  // The buttons can still be touched during the 0.3 seconds of folding; this keeps a second tap
  // from sending again and reopening the panel.
  if (!_isEmojiPanelShown) return;  // it is on its way out
  for (const Player* player : LocalPlayersOf(*_gp)) {
    ReceiveEmoji(type, player, true);
    if (auto* shared = dynamic_cast<MPGame::MPMainLogic*>(_gp))
      shared->PlayerUseEmoji(player, ConvertEmoji(type));
  }
  _EmojiOnClick();
}

void EmojiHandler::_OnMouseUp() {
  // Lifting the finger after opening finds `_panelClosing` false, so the menu stays marked as
  // showing until the panel is closed.
  if (std::exchange(_panelClosing, false)) _gp->mainUI->SetIsMenuShowing(false, this);
}

// ---- Showing

void EmojiHandler::ReceiveEmoji(EmojiType type, const Player* player, bool isAutoHide) {
  // The player's index must be a valid slot; `at` throws otherwise.
  Slot& slot = _slots.at(static_cast<size_t>(player->index()));
  const Ref<engine::SceneObject> stamp = slot.stamp->myT();
  slot.stamp->SetTexID(GetTexID(type));
  slot.stamp->Commit();
  slot.stamp->Enable();
  // An earlier stamp may have been stopped half turned or half grown, so size and angle start
  // afresh.
  stamp->SetLocalScale({0, 0, 1});
  stamp->SetLocalAngles({});

  if (slot.wiggle) slot.wiggle->Kill();
  const Ref<Sequence> wiggle = Sequence::Make(this);
  slot.wiggle = wiggle;
  // Tilts to 315 degrees and back twice. The shortest way makes this a swing of 45 degrees instead
  // of nearly a full turn.
  for (float angle : {315.f, 0.f, 315.f, 0.f})
    wiggle->Append(Tween::Turn(stamp, angle, 1, Tween::Way::Shortest)->SetEase(Ease::InOutQuad));
  // Inserted at time 0, the growth runs together with the first tilt.
  wiggle->Insert(0, Tween::Scale(stamp, {1, 1, 1}, PopSeconds)->SetEase(Ease::OutBack))->Play();

  // Drops the hide of an earlier stamp. With stamps at 0 and 2 seconds, the old hide would remove
  // the second after one second; now it stays until 5.
  UpdateControl::RemoveCallFunc(slot.hide);
  if (isAutoHide) UpdateControl::CallFuncAfter(slot.hide, ShownSeconds);
}

void EmojiHandler::HideEmoji(const Player* player) {
  // Hides at once. A hide still waiting does no harm to a later stamp, because ReceiveEmoji
  // cancels it.
  _slots.at(static_cast<size_t>(player->index())).hide();
}

}  // namespace GP
