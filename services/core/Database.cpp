#include "core/Database.h"

#include <sqlite3.h>

#include <memory>
#include <stdexcept>

namespace services {

Database::Database(const std::string& path) {
  if (sqlite3_open(path.c_str(), &_handle) != SQLITE_OK) {
    const std::string reason = sqlite3_errmsg(_handle);
    sqlite3_close(_handle);
    throw std::runtime_error(path + ": " + reason);
  }
  sqlite3_busy_timeout(_handle, 5000);
  Run("PRAGMA journal_mode = WAL");
  Run("PRAGMA synchronous = NORMAL");
}

Database::~Database() {
  sqlite3_close(_handle);
}

std::vector<Database::Row> Database::Run(const std::string& statement, const std::vector<Value>& values) {
  sqlite3_stmt* prepared = nullptr;
  int result = sqlite3_prepare_v2(_handle, statement.c_str(), -1, &prepared, nullptr);
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> owner(prepared, sqlite3_finalize);
  for (size_t i = 0; result == SQLITE_OK && i < values.size(); ++i) {
    const int place = static_cast<int>(i) + 1;
    if (const auto* number = std::get_if<int64_t>(&values[i])) {
      result = sqlite3_bind_int64(prepared, place, *number);
    } else {
      const auto& text = std::get<std::string>(values[i]);
      result = sqlite3_bind_text64(prepared, place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
    }
  }
  std::vector<Row> rows;
  while (result == SQLITE_OK || result == SQLITE_ROW) {
    result = sqlite3_step(prepared);
    if (result != SQLITE_ROW) break;
    Row& row = rows.emplace_back();
    for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
      const auto* bytes = static_cast<const char*>(sqlite3_column_blob(prepared, column));
      row.emplace_back(bytes ? bytes : "", sqlite3_column_bytes(prepared, column));
    }
  }
  if (result != SQLITE_DONE)
    throw std::runtime_error(std::string(sqlite3_errmsg(_handle)) + ": " + statement);
  return rows;
}

int64_t Database::LastId() const {
  return sqlite3_last_insert_rowid(_handle);
}

Database::Transaction::Transaction(Database& database) : _database(database) {
  _database.Run("BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction() {
  if (_open) sqlite3_exec(_database._handle, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() {
  _database.Run("COMMIT");
  _open = false;
}

}  // namespace services
