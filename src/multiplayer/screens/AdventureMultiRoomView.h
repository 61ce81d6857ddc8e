/*
 * Declares a screen that is at once a view of the app and an observer of the room. Calls from both
 * sides meet in `_Refresh`, which redraws the rows, and `_UpdateReadyButton`, which sets buttons
 * and hint. `Reset` begins the observing and `Cleanup` ends it.
 */
#pragma once

#include "app/view/BaseView.h"
#include "multiplayer/lobby/MPObservers.h"
#include "ui/layout/ScreenLayout.h"

class CardIcon;
class RoomTeamItem;

// The waiting room: its code, who has come and with which cards, and the master's buttons to invite and to
// start.
class AdventureMultiRoomView : public BaseView, public MPGame::IMPRoomObserver {
 public:
  using RoomPtr = MPGame::RoomPtr;
  using PlayerPtr = MPGame::PlayerPtr;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnterDidFinish() override;
  void OnLeave() override;
  void Cleanup() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnFocusIn() override {}
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnLateUpdate() override;

  void OnPlayerJoinedRoom(const RoomPtr&, const PlayerPtr&) override { _Refresh(); }
  void OnPlayerLeftRoom(const RoomPtr& room, const PlayerPtr& player) override;
  void OnPlayerStatusChanged(const RoomPtr& room, const PlayerPtr& player) override;
  // The start is blocked while the connection is away; after a reconnection the refresh works out
  // anew whether it is allowed.
  void OnLocalDisconnected(const RoomPtr&, const PlayerPtr&) override { _startBtn->SetEnabled(false); }
  void OnLocalReconnected(const RoomPtr&, const PlayerPtr&) override { _Refresh(); }
  void OnLocalConfirmDisconnect(const RoomPtr& room, MPGame::ErrorCode errorCode) override;

 private:
  void _BuildRows();
  void _Refresh();
  void _UpdateReadyButton();
  bool _LacksCards() const;
  bool _IsMaster() const;
  engine::Routine _ChangeIconColour();
  void _StartMultiplayGame();
  void _Invite();
  void _InviteGuild(const std::string&);
  void _TellOfEnd(const char* title, const std::string& message, engine::Action<> then);
  void _GoHome();

  ScreenLayout _layout;
  engine::Ref<engine::Button> _startBtn, _inviteBtn;
  std::vector<engine::Ref<RoomTeamItem>> _memberList;
  // The icons now shown in the rows, gathered by `_Refresh`.
  std::vector<engine::Ref<CardIcon>> _cardIconList;
  engine::Ref<engine::RunningRoutine> _dots;
  // Set in `Reset`, null if there was no room then.
  PlayerPtr _localPlayer;
  // When the guild was last invited, on the clock of `engine::Time::Now`.
  double _guildInviteTime = 0;
  // `_canUseBackButton` is false from the start of the battle until the room is reported lost.
  bool _isEvent = false, _canUseBackButton = true;
  bool _isOver = false;  // the player leaves, or has been told that he must
};
