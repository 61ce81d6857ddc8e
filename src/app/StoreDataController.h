#pragma once

#include <string>

#include "app/ApplicationControl.h"

// Keeps what the game resumes at its next start: the battle, the raising run, the tutorial and the player's
// profile. Another version of the game begins without them. Each `Is…Exist` hands the record to its owner; a
// damaged one is dropped and doesn't exist. `Flush` writes the file.
class StoreDataController : public LogicComponent<StoreDataController> {
 public:
  enum class DataKey : int32_t {
    USER_PROFILE,
    USER_GROWTH_PROGRESS,
    GP_GAME_ENTER_DATA,
    GP_GAME_PROGRESS,
    USER_TUTORIAL_PROGRESS,
    HELPER_CARD_DATA
  };

  static const engine::ClassInfo& Class();
  void Init();

  const std::string& dataPath() const { return _dataPath; }
  const std::string& cachePath() const { return _cachePath; }

  void SaveLocalProfile();
  void SaveGameEnterData();
  void SaveGameplayProgress();
  void SaveGrowthProgress();
  void SaveUserTutorialProgress();

  bool IsLocalProfileExist();
  bool IsGameEnterDataExist();
  bool IsGameplayProgressExist();
  bool IsLocalGrowthProgressExist();
  bool IsUserTutorialProgressExist();

  void ResetLocalProfile() { _Reset(DataKey::USER_PROFILE); }
  void ResetGameEnterData() { _Reset(DataKey::GP_GAME_ENTER_DATA); }
  void ResetGameplayProgress() { _Reset(DataKey::GP_GAME_PROGRESS); }
  void ResetGrowthProgress() { _Reset(DataKey::USER_GROWTH_PROGRESS); }
  void ResetUserTutorialProgress() { _Reset(DataKey::USER_TUTORIAL_PROGRESS); }
  void ResetBattle();  // both of its records, on the disk too
  // All but the battle's progress, which nobody asks for without its entry data. Posts StoredData_Removed.
  void ResetAll();

  void Flush();
  void OnQuit() override { Flush(); }

 private:
  // No bytes remove the record.
  void _Save(DataKey key, const std::string& bytes);
  bool _Exists(DataKey key, const engine::Func<bool, const std::string&>& read);
  void _Reset(DataKey key);

  std::string _dataPath, _cachePath;
};
