#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Action.h"
#include "foundation/numbers/Long.h"

namespace engine {
class Routine;
class Shader;
}  // namespace engine

namespace GP {

class Character;
class GPMainLogic;
class TurnOrderBar;
class TurnRace;
struct StartShootData;

// A slot of the turn order as turn records carry it. The order itself is saved with the progress.
struct ATBData {
  void Setup(float timeLeft_, bool isPause_) { *this = {timeLeft_, isPause_}; }

  float timeLeft = 0;
  bool isPause = false;
};

// Starts and ends every turn. Who is next is decided by a `TurnRace`, and shown on a `TurnOrderBar`.
class ATBHandler : public engine::Owner {
 public:
  static constexpr int DISP_TURN_NO = 6;  // so many turns are known in advance

  ATBHandler();
  ~ATBHandler();

  void Init(GPMainLogic* gp);
  void InitWave(int32_t numOfWave);
  void StartWave();
  void EndWave();
  void Disable();
  void Destroy();

  // While it plays, the next frame starts the next turn.
  void PlayATB();
  void PauseATB() { isTimePause = true; }

  // The last two repeat what the player did in a stored turn.
  void StartTurn(bool isAfterSkillUsed, bool isRestore = false, bool isAutoUseActiveSkill = false,
                 std::shared_ptr<StartShootData> startShootData = {});
  void EndTurn(bool isEndTurnByActiveSkill, bool isEndWave, bool isCalcNextTurnTime = true);
  void trueEndTurn();
  // On the devices that follow a room's master.
  void RemoteStartTurn(const std::vector<ATBData>& dataList, int32_t index, bool isUsedSkill);
  void SetIsRestore() { _keepsSavedOrder = true; }  // until the wave has started
  void RestoreVictory();                            // the first enemy falls again, and the wave ends
  void Continue();                                  // after a paid continue a player comes first

  // Takes a character out of the race, and back in.
  void PauseChar(Character* character);
  void PlayChar(Character* character);
  void ChangeCharSpd(Character* character);  // from its next wait on
  void RefreshDotAndIcon();

  const TurnRace& race() const { return *_race; }
  void SetAlpha(float alpha);

  std::vector<ATBData> GetATBData() const { return std::vector<ATBData>(DISP_TURN_NO); }
  int32_t GetATBIndex(const Character* character) const;
  bool TryGetPlayerIndex(int32_t atbIndex, int32_t& playerIndex) const;

  // Skills, cut-ins and turn records ask for these, but the race and its bar don't heed them.
  void SetATBData(const std::vector<ATBData>& /*dataList*/) {}
  void AdvanceCharacter(Character* /*character*/, Long /*second*/) {}
  void DelayChar(Long /*second*/, bool /*isPlayer*/) {}
  void headStart(int32_t /*index*/, int32_t /*number*/, float /*percent*/) {}
  void ChangeIconShader(const std::shared_ptr<engine::Shader>& /*shader*/) {}
  void ChangeIconFlashValue(float /*flashValue*/) {}
  void ChangeIconColor(engine::Color /*color32*/) {}

  bool isTimePause = false;
  bool isExtraTurnAfterActiveSkill = false;

 private:
  void _Update();
  void _refreshDotAndIcon(bool add);
  void _OpenField();
  void _SpawnBubbles();
  void _StartTurnAfterLock(bool isAfterSkillUsed, bool isAutoUseActiveSkill,
                           const std::shared_ptr<StartShootData>& startShootData);
  void _EndTurnAfterMultiplayLock(bool isEndTurnByActiveSkill, bool isEndWave);
  void _LeaveTurn();
  engine::Routine _RestoreVictory();

  GPMainLogic* _gp = nullptr;
  std::unique_ptr<TurnRace> _race;
  std::unique_ptr<TurnOrderBar> _bar;
  // Whose turn it is, until that has ended; between turns, who leads the race.
  Character* _current = nullptr;
  bool _isInTurn = false;
  bool _endWave = true;  // no wave is running
  bool _keepsSavedOrder = false;
  bool _waitsForUnpause = false;  // a turn is due
};

}  // namespace GP
