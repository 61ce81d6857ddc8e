/*
 * Keeps the records of profile, battle, growth and tutorial in MPlayerPrefs, while the controllers
 * that own the data turn it into bytes and back. Init comes before any reading, because it drops
 * everything stored under another version. Saving goes through _Save and doesn't flush; the Exists
 * methods go through _Exists, which also loads what it finds. ResetBattle and ResetAll flush by
 * themselves.
 */
#include "app/StoreDataController.h"

#include "app/SystemInformation.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/player/UserProfileController.h"
#include "engine/objects/EnumNames.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Storage.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/formats/Encoding.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "growth/run/GrowthController.h"
#include "tutorial/TutorialController.h"

using CV::MPlayerPrefs;

DESCRIBE(StoreDataController, engine::Component)

namespace {

const engine::Setting versionSuffix("version-key-text", "-kumo",
                                    "mixed into the version of stored records; another text drops them once");

constexpr const char* VersionHashKey = "PPVersionHash";

// Patches of a version ("1.2.3" and "1.2.7") share their records.
std::string VersionKey(std::string version) {
  size_t point = version.find('.');
  // In "1.2.3" the point is at 1, so 3 characters stay: "1.2". The minimum keeps a version that
  // ends with its point, such as "1.", from being lengthened. A version without a point stays
  // whole.
  if (point != std::string::npos && point > 0) version.resize(std::min(version.size(), point + 2));
  return Common::Hash::MD5(version + versionSuffix.Get());
}

}  // namespace

void StoreDataController::Init() {
  _dataPath = engine::Storage::DataFolder();
  _cachePath = engine::Storage::CacheFolder();
  std::string versionKey = VersionKey(CV::SystemInformation::version());
  std::optional<std::string> stored = MPlayerPrefs::GetString(VersionHashKey);
  // An absent key never equals a string, so a first start goes on below like a changed version.
  if (stored == versionKey) return;
  Watchdog::LogError(stored ? "MPP version mismatch" : "MPP version missing");
  // This clears all preferences, the version key included. The new key must therefore be written
  // afterwards, or each start would find none and clear everything again.
  MPlayerPrefs::DeleteAll();
  MPlayerPrefs::SetString(VersionHashKey, versionKey);
  Flush();
}

void StoreDataController::SaveLocalProfile() {
  Watchdog::SetTimer("SaveLocalProfile");
  std::string bytes = UserProfileController::GetInstance()->SerializeLocalProfile();
  Debug::Log(" Serialize time : " + std::to_string(Watchdog::ReadTimer("SaveLocalProfile")) + "ms");
  Debug::Log(" local profile serialized size : " + std::to_string(bytes.size()));
  _Save(DataKey::USER_PROFILE, bytes);
}
void StoreDataController::SaveGameEnterData() {
  Debug::Log(" SaveGameEnterData ");
  _Save(DataKey::GP_GAME_ENTER_DATA, GameEnterLogic::GetInstance()->SerializeGameEnterData());
}
void StoreDataController::SaveGameplayProgress() {
  _Save(DataKey::GP_GAME_PROGRESS, GameBattleLogic::GetInstance()->SerializeBattleProgress());
}
void StoreDataController::SaveGrowthProgress() {
  _Save(DataKey::USER_GROWTH_PROGRESS, Growth::GrowthController::GetInstance()->SerializeGrowthProgress());
}
void StoreDataController::SaveUserTutorialProgress() {
  _Save(DataKey::USER_TUTORIAL_PROGRESS, TutorialController::GetInstance()->SerializeTutorialProgress());
}

// True means that the profile has been handed to UserProfileController and read, so asking also
// replaces what is in memory. The four methods below work the same way with their own controllers.
bool StoreDataController::IsLocalProfileExist() {
  return _Exists(DataKey::USER_PROFILE, [](const std::string& bytes) {
    return UserProfileController::GetInstance()->DeserializeLocalProfile(bytes);
  });
}
bool StoreDataController::IsGameEnterDataExist() {
  return _Exists(DataKey::GP_GAME_ENTER_DATA, [](const std::string& bytes) {
    return GameEnterLogic::GetInstance()->DeserializeGameEnterData(bytes);
  });
}
bool StoreDataController::IsGameplayProgressExist() {
  return _Exists(DataKey::GP_GAME_PROGRESS, [](const std::string& bytes) {
    return GameBattleLogic::GetInstance()->DeserializeBattleProgress(bytes);
  });
}
bool StoreDataController::IsLocalGrowthProgressExist() {
  return _Exists(DataKey::USER_GROWTH_PROGRESS, [](const std::string& bytes) {
    return Growth::GrowthController::GetInstance()->DeserializeGrowthProgress(bytes);
  });
}
bool StoreDataController::IsUserTutorialProgressExist() {
  return _Exists(DataKey::USER_TUTORIAL_PROGRESS, [](const std::string& bytes) {
    return TutorialController::GetInstance()->DeserializeTutorialProgress(bytes);
  });
}

// Both records go together, since an interrupted battle can be resumed only with the two of them.
void StoreDataController::ResetBattle() {
  ResetGameEnterData();
  ResetGameplayProgress();
  Flush();
}

void StoreDataController::ResetAll() {
  ResetGameEnterData();
  ResetGrowthProgress();
  ResetLocalProfile();
  ResetUserTutorialProgress();
  Flush();
  // Posted after the flush, so that observers who look at the storage find the records already
  // gone.
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::StoredData_Removed,
                                                               this);
}

void StoreDataController::Flush() {
  MPlayerPrefs::Flush();
}

void StoreDataController::_Save(DataKey key, const std::string& bytes) {
  // An owner with nothing to keep returns no bytes. The key is then deleted, so that no older
  // record stays behind and comes back at the next start.
  if (bytes.empty())
    _Reset(key);
  else
    MPlayerPrefs::SetByteArray(EnumName(key), bytes);
}

bool StoreDataController::_Exists(DataKey key, const engine::Func<bool, const std::string&>& read) {
  // The reader may fail in two ways, by returning false or by throwing. Both lead to the lines
  // after the catch, where the record is deleted, so a broken one is reported once and later calls
  // simply find none.
  try {
    std::optional<std::string> bytes = MPlayerPrefs::GetByteArray(EnumName(key));
    // No record is the normal case and isn't logged as an error.
    if (!bytes) return false;
    if (read(*bytes)) return true;
  } catch (const std::exception& error) {
    Debug::LogException(error);
  }
  Watchdog::LogError("Dropped a stored record that can't be read: " + EnumName(key));
  _Reset(key);
  return false;
}

void StoreDataController::_Reset(DataKey key) {
  // The enumerator's name is the key in the storage, so renaming one in DataKey loses sight of
  // what players have stored under the old name.
  MPlayerPrefs::DeleteKey(EnumName(key));
}
