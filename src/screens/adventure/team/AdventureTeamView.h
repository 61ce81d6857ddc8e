#pragma once

#include "engine/objects/Global.h"
#include "screens/inventory/teams/MixTeamView.h"

// The last screen before a battle: the player's team with the support card, and the button that sets out.
class AdventureTeamView : public MixTeamView {
 public:
  static const engine::ClassInfo& Class();

  // The option "Flow": what the button starts, and where back leads.
  enum class Flow : int32_t {
    Single,
    MPCreateRoom,
    MPJoinRoom,
    MPJoinRoomExternal,
    MainLine,
    Dungeon,
    DungeonMP,
    Daily,
    DailyMP,
    Hell,
    HellMP,
    Search,
    SearchMP
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void ChangeMember(int32_t index, const std::string& backView) override;

  static Flow currentFlow() { return *_currentFlow; }
  bool isEvent() const { return _isEvent; }

 protected:
  void SetBackGround() override;
  void _ChangeTeam(int32_t index) override;
  bool _GetsEventBonus() const override;

 private:
  void _FollowZone(const CV::ViewOptions& options);
  static bool _IsFromEvent();
  void _Decide();
  static bool _CanPayFloor();  // else it tells why not
  static void _StartSoloGame();
  static void _StartMainLineGame();
  static void _StartDramaScenario();
  void _CreateRoom();
  void _JoinMultiRoom() const;
  void _EnterRoom();

  // They outlast a team edit, whichever of the kept views is shown after that.
  static inline engine::Global<Flow> _openedWith, _currentFlow;
  std::string _currentPassword;  // the code of the room to join
  bool _isEvent = false;
  bool once = false;  // a main-line floor has been started
};
