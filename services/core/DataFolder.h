#pragma once

#include <filesystem>
#include <optional>

#include "core/Crypto.h"
#include "core/Database.h"
#include "core/Fields.h"

namespace services {

// Where a server keeps its database and tells the game how to reach it. One server at a time has it.
class DataFolder {
 public:
  // Why the folder can't be used and what to do about it, in one sentence for the player.
  struct Trouble : std::runtime_error {
    using runtime_error::runtime_error;
  };

  explicit DataFolder(const std::filesystem::path& path);
  ~DataFolder() { Close(); }
  void Close();

  Database& OpenDatabase();
  // The keys that the database holds. A new one gets those of the file `shared`, if that is named, which
  // saves tests the making of them.
  Identity LoadIdentity(const std::filesystem::path& shared);
  // That of a server with guests, who know it by this again.
  Authority LoadAuthority();
  void WriteGameSettings(const Identity& identity, Fields settings) const;

  Trouble Explain(Database::Error::Cause cause) const;

 private:
  Trouble _Explain(int systemError) const;
  void _Write(const std::filesystem::path& file, const std::string& text) const;

  const std::filesystem::path _path;
  int _lock = -1;
  std::optional<Database> _database;
};

}  // namespace services
