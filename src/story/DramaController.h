#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "engine/objects/Value.h"
#include "growth/GrowthResultInfoViewData.h"
#include "story/DramaScript.h"

// Holds the story that is being played: its script, the row it has reached, the variables and the log. The
// `DramaView` shows it.
class DramaController : public LogicComponent<DramaController> {
 public:
  static const engine::ClassInfo& Class();

  using DramaAction = ::DramaAction;
  using DramaPosition = ::DramaPosition;
  using DramaDirection = ::DramaDirection;
  using DramaItem = ::DramaItem;

  // The variables with a meaning. Those from 1 on are the names of the partners of a date.
  enum GlobalVariable : int32_t {
    EventTutors = 248,  // a vector of monster ids
    NextEvent,
    TrainBattle,
    MonsterName,
    MonsterId,
    IsMale,
    IsWin,
    DramaRestoreLine = 256,  // from here to the gains: how the stage was at the last save point
    DramaRestoreBG,
    DramaRestoreCharL,
    DramaRestoreCharM,
    DramaResoreCharR,
    DramaRestoreCharFaceL,
    DramaRestoreCharFaceM,
    DramaRestoreCharFaceR,
    DramaRestoreBGM,
    DramaRestoreEnd,
    DramaRestoreResultAbility,
    BGInDoor = 355,
    BGOutDoor = 357,
    BGBattle
  };
  using Variables = std::map<int32_t, engine::Value>;

  enum class LogType : int32_t { name, content, dividingLine };
  struct LogItemData {
    LogType type = LogType::content;
    std::string content;
    bool isVisible = true;
  };

  // Both get the script's id and the number of its ending.
  using Completed = engine::Action<int32_t, int32_t>;
  using GetResult = engine::Func<Growth::Gains, int32_t, int32_t>;

  // The caller is told once, also where the script is missing or fails: that counts as ending 1. The story's
  // view stays until the caller shows another.
  void StartDrama(int32_t id, Completed onEventCompleted, GetResult onGetResultMessage,
                  engine::Action<> onSavePoint, bool is_scenario_story);
  // A story of a stage or a character, with a log of its own.
  void StartScenario(int32_t id, Completed onEventCompleted);

  int32_t eventId() const { return _eventId; }
  void SetEventId(int32_t id) { _eventId = id; }

  // --- The rows ---
  static std::optional<CV::MCSVFile> LoadDrama(int32_t id);
  void LoadFile(int32_t id);
  std::optional<DramaItem> PlayEventStartScript();  // takes the next; none after the last
  DramaAction GetNextAction() const;                // `END` at the last
  void Goto(const std::string& label) { _lineNo = _script.RowBefore(label); }
  void JumpOneLine() { ++_lineNo; }
  std::vector<std::string> GetOptionList() const { return _script.OptionsFrom(_lineNo); }
  void ChooseOption(int32_t index);
  void DebugLogCurrentLine() const;

  // --- The end ---
  Growth::Gains OnGetResult(int32_t resultId);
  void OnScriptCompleted(int32_t resultId);

  // --- Variables. They outlive the scripts. ---
  // The hero of a run's scenes is the one who is being raised; that of other stories the player's first.
  static bool IsInRun();
  engine::Value GetVariable(int32_t key) const;
  std::string GetText(int32_t key) const { return GetVariable(key).Or(std::string()); }
  int32_t GetNumber(int32_t key) const { return GetVariable(key).Or(0); }
  void SetVariable(int32_t key, engine::Value value) { _variableTable[key] = std::move(value); }
  void ClearAllVariable() { _variableTable.clear(); }
  Variables GetDramaProgress() const { return _variableTable; }
  void RestoreProgress(const std::optional<Variables>& table);
  void ClearRestoreVariable();
  // "BG Indoor", "BG Outdoor" and "BG Battle" are those of the chapter.
  std::string GetBKFileName(const std::string& name) const;

  // --- Speed ---
  void SetFastMode(bool on);
  bool fastMode = false;
  int32_t fastModeSpd = 2;
  bool isSkipMode() const { return fastModeSpd > 16; }     // nothing is animated
  bool isNewSkipMode() const { return fastModeSpd > 17; }  // nothing is shown

  // --- The log ---
  const std::vector<LogItemData>& logList() const { return _logList; }
  void LogReset() { _logList.clear(); }
  void LogAdd(LogType type, std::string content, bool visible);

 private:
  void _EnterSavePoint();
  void _Complete(int32_t resultId);

  int32_t _eventId = 0;
  int32_t _lineNo = 0;  // the row that was taken last
  DramaScript _script;
  Variables _variableTable;
  Completed _onEventCompleted;
  GetResult _onGetResultMessage;
  engine::Action<> _onSavePoint;
  std::vector<LogItemData> _logList;
};
