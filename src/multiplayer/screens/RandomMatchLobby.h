/*
 * Declares an imitation of a room search together with its players. The screen holds at most one
 * routine that plays the search, and shows its progress through `SearchRoomState`. Players exist
 * in two forms: plain data with separate flags, and a row of widgets driven by one `joinState`,
 * from which `isJoined` and `isReady` are derived.
 */
#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

class Card;
class CardIcon;

// A lobby for meeting strangers. No door leads to it, and it only acts as if it made or looked for a room.
class BattlePreparationRandomMatchLobbyView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  // The values index the table of messages in `SetMessageWithState`; a new one needs an entry
  // there at the same place.
  enum class SearchRoomState : int32_t { NoAction, Creating, Searching, Entering, NoResult, Count };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnFocusIn() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;

  void SetMessageWithState(SearchRoomState state);
  void ToWaitingRoomView();

 private:
  engine::Routine _CreateRoom();
  engine::Routine _SearchRoom();

  ScreenLayout _layout;
  engine::Ref<engine::Button> _refreshBTN, _createBTN;
  // The latest routine begun by a button, kept so that the back button can stop it.
  engine::Ref<engine::RunningRoutine> _testingSequence;
};

// A player of that lobby.
class BattleLobbyUserData {
 public:
  BattleLobbyUserData(std::string username_, int32_t playerID_, bool hasEnter_)
      : username(std::move(username_)), playerID(playerID_), hasEnter(hasEnter_) {}

  void JoinRoom(std::string playerName, std::string uid_, std::string pid_, bool isLocal_,
                const std::shared_ptr<Card>& card);
  // Names and ids stay, only the presence is withdrawn.
  void LeaveRoom() { hasEnter = isJoined = false; }

  std::string username, uid, pid;
  int32_t playerID;
  bool hasEnter, isJoined = false, isReady = false, isLocal = false;
};

// His row.
class BattlePreparationPlayerUnit : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  enum class joinState : int32_t { NotJoin, JoinNotReady, Ready, Count };

  void JoinRoom(const std::string& playerName, std::string uid_, std::string pid_, bool isLocal_,
                const std::shared_ptr<Card>& card);
  void LeaveRoom();
  void PressReady();
  void SetReady(bool isReady);
  // True for a ready player too, since `Ready` implies that he has joined.
  bool isJoined() const { return state != joinState::NotJoin; }
  bool isReady() const { return state == joinState::Ready; }

  engine::Ref<CardIcon> cardicon;
  engine::Ref<engine::Label> cardlv, userName, ready, noJoinLBL, joinLBL;
  engine::Ref<engine::SpriteWidget> joinIcon;
  int32_t playerRoomId = 0;
  // Change it through `_SetState`, which also updates the labels and the icon.
  joinState state = joinState::NotJoin;
  std::string uid, pid;
  bool isLocal = false;

 private:
  void _Show(const std::string& name, const std::shared_ptr<Card>& card);
  void _SetState(joinState newState);
};
