/*
 * Keeps a server's data in one folder, where a lock turns away a second process. OpenDatabase must
 * come before LoadIdentity and LoadAuthority, which use the database that it opens and make only
 * what an earlier start hasn't stored there. WriteGameSettings hands the identity to the game in
 * files. System errors go through _Explain and become a Trouble with words for the user.
 */
#include "core/DataFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <fstream>

namespace services {
namespace {

using Cause = Database::Error::Cause;

constexpr const char *databaseName = "orlunde.db", *gameSettingsName = "game.settings";

// LoadIdentity stores the texts by position, so this order, IdentityOf's and that of the table's
// columns must agree.
std::vector<std::string> TextsOf(const Identity& identity) {
  return {identity.authority, identity.certificate, identity.certificateKey,
          identity.serverKey, identity.clientKey,   identity.checkText};
}
Identity IdentityOf(const std::vector<std::string>& texts) {
  return {texts.at(0), texts.at(1), texts.at(2), texts.at(3), texts.at(4), texts.at(5)};
}

}  // namespace

DataFolder::DataFolder(const std::filesystem::path& path) : _path(std::filesystem::absolute(path)) {
  std::error_code error;
  std::filesystem::create_directories(_path, error);
  if (error) throw _Explain(error.value());
  // The lock belongs to this descriptor and ends with the process, even after a crash; O_CLOEXEC
  // keeps programs started from here from holding it on.
  _lock = open(_path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // Opening for reading works in a folder that can't be written, hence the second test.
  if (_lock < 0 || access(_path.c_str(), W_OK) != 0) throw _Explain(errno);
  if (flock(_lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    throw Trouble("The game is already running with the data in " + _path.string() +
                  ": close it first, or play beside it with ./play --player=NAME.");
  }
}

void DataFolder::Close() {
  // First the database, then the lock: whoever gets the folder next finds the database closed.
  _database.reset();
  close(_lock);
}

// A new database in place of a lost one would know none of the accounts that games still have.
Database& DataFolder::OpenDatabase() {
  const std::filesystem::path file = _path / databaseName;
  // WriteGameSettings makes this file, so where it exists a game may already hold the identity.
  const bool hasServed = std::filesystem::exists(_path / gameSettingsName);
  if (hasServed && (!std::filesystem::exists(file) || std::filesystem::is_empty(file))) {
    throw Trouble("The server's database " + file.string() +
                  " is gone: put a copy back, or move the folder " + _path.string() + " away to begin anew.");
  }
  _database.emplace(file);
  // A file can open and yet hold no table, and would then pass for a new database.
  if (hasServed && _database->Number("SELECT count(*) FROM sqlite_schema") == 0)
    throw Explain(Cause::Damaged);
  return *_database;
}

Identity DataFolder::LoadIdentity(const std::filesystem::path& shared) {
  Database::Transaction transaction(*_database);
  _database->Run(
      "CREATE TABLE IF NOT EXISTS identity (authority TEXT, certificate TEXT, certificateKey TEXT, serverKey "
      "TEXT, clientKey TEXT, checkText TEXT)");
  const auto kept = _database->Run("SELECT * FROM identity");
  // Leaving without Commit loses nothing: with a row found, the table was there before.
  if (!kept.empty()) return IdentityOf(kept[0]);

  // Folders that name the same shared file get the same identity; a file that doesn't exist yet
  // reads as empty text.
  std::ifstream file(shared);
  std::vector<std::string> texts = Split(std::string(std::istreambuf_iterator<char>(file), {}), '|');
  if (texts.empty()) {
    texts = TextsOf(MakeIdentity());
    if (!shared.empty()) _Write(shared, Join(texts, '|'));
  }
  _database->Run("INSERT INTO identity VALUES (?, ?, ?, ?, ?, ?)", {texts.begin(), texts.end()});
  transaction.Commit();
  return IdentityOf(texts);
}

Authority DataFolder::LoadAuthority() {
  _database->Run("CREATE TABLE IF NOT EXISTS authority (certificate TEXT, key TEXT)");
  const auto kept = _database->Run("SELECT * FROM authority");
  if (!kept.empty()) return {kept[0][0], kept[0][1]};
  Authority made = MakeAuthority();
  _database->Run("INSERT INTO authority VALUES (?, ?)", {made.certificate, made.key});
  return made;
}

void DataFolder::WriteGameSettings(const Identity& identity, Fields settings) const {
  const std::filesystem::path authority = _path / "authority.pem";
  _Write(authority, identity.authority);
  // Guests who knew the server only by its key recognise the authority by this.
  _Write(_path / "authority.signature", Signature(identity, identity.authority) + "\n");
  settings.Add("certificate-authority", authority);
  settings.Add("rsa-server-public-key-512", PublicKeyText(identity.serverKey));
  settings.Add("rsa-client-private-key-512", PrivateKeyText(identity.clientKey));
  settings.Add("proxy-check-secret", identity.checkText);
  std::string text;
  for (const auto& [name, value] : settings) text += name + " = " + value + "\n";
  // Written last, since OpenDatabase takes this file as the sign of a server that has been in use.
  _Write(_path / gameSettingsName, text);
}

// Without syncing: these files are written anew at every start.
void DataFolder::_Write(const std::filesystem::path& file, const std::string& text) const {
  // Written beside the target and renamed over it, so a reader finds the old text or the new one,
  // never half of one.
  const std::string written = file.string() + "." + std::to_string(getpid());
  std::ofstream stream(written);
  stream << text;
  stream.close();
  if (stream && rename(written.c_str(), file.c_str()) == 0) return;
  // Kept before unlink, which may change errno.
  const int error = errno;
  unlink(written.c_str());
  throw _Explain(error);
}

DataFolder::Trouble DataFolder::_Explain(int systemError) const {
  const bool isFull = systemError == ENOSPC || systemError == EDQUOT || systemError == EFBIG;
  // Any other error is told as a folder that can't be written.
  return Explain(isFull ? Cause::NoRoom : Cause::NotWritable);
}

DataFolder::Trouble DataFolder::Explain(Cause cause) const {
  const std::string folder = _path.string();
  if (cause == Cause::Damaged) {
    return Trouble("The server's database " + (_path / databaseName).string() +
                   " is damaged: put a copy back, or move the folder " + folder + " away to begin anew.");
  }
  if (cause == Cause::NoRoom) {
    return Trouble("The disk of the folder " + folder + " is full: make room on it and start again.");
  }
  return Trouble("The folder " + folder +
                 " can't be written: allow writing there, or choose another folder.");
}

}  // namespace services
