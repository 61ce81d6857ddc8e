/*
 * Opens one SQLite file, has it checked before anything may write to it, and runs statements on
 * that single connection. `Run` is the common path: it prepares one statement, binds the values,
 * collects the rows as texts and hands a failure to `_Fail`, which sorts SQLite's codes into the
 * few causes that callers tell apart. Scripts and rollbacks go straight to `sqlite3_exec` instead.
 * A `Transaction` brackets calls on the same connection, so what is run on it meanwhile belongs to
 * that transaction.
 */
#include "core/Database.h"

#include <sqlite3.h>

#include "core/Text.h"

namespace services {

Database::Database(const std::string& path) : _handle(nullptr, sqlite3_close) {
  sqlite3* opened = nullptr;
  const int result = sqlite3_open(path.c_str(), &opened);
  // Owned before the result is looked at: SQLite mostly gives a handle even when opening fails,
  // `_Fail` reads the message from it, and it has to be closed all the same.
  _handle.reset(opened);
  if (result != SQLITE_OK) _Fail(path);
  // A statement that finds the file locked by another connection tries for up to five seconds
  // before it fails as busy, which `_Fail` reports as `Other`.
  sqlite3_busy_timeout(opened, 5000);
  // Closing writes to the file, and mustn't until that is known to be sound.
  sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  // The check stops at the first problem and answers with a single "ok" if there is none. A file
  // that isn't a database at all doesn't get that far: the statement itself fails, and `_Fail`
  // makes that `Damaged` too.
  const std::string verdict = Run("PRAGMA quick_check(1)").at(0).at(0);
  if (verdict != "ok") throw Error(verdict, Error::Cause::Damaged);
  sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
  // Only after the check, since changing the journal mode writes to the file. With FULL, each
  // commit is synced to the disk before it returns, which WAL alone wouldn't promise after a power
  // cut.
  Run("PRAGMA journal_mode = WAL");
  Run("PRAGMA synchronous = FULL");
}

// Only the first statement of the text is run; several need `RunScript`. `result` carries a
// failure past the remaining steps: if preparing or binding fails, neither loop goes on and
// `_Fail` is reached. `owner` finalizes the statement on every way out, and does nothing for the
// null of a failed preparation.
std::vector<Database::Row> Database::Run(const std::string& statement, const std::vector<Value>& values) {
  sqlite3_stmt* prepared = nullptr;
  int result = sqlite3_prepare_v2(_handle.get(), statement.c_str(), -1, &prepared, nullptr);
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> owner(prepared, sqlite3_finalize);
  for (size_t i = 0; result == SQLITE_OK && i < values.size(); ++i) {
    // SQLite counts parameters from 1, so values[0] goes to the first "?".
    const int place = static_cast<int>(i) + 1;
    if (const auto* number = std::get_if<int64_t>(&values[i])) {
      result = sqlite3_bind_int64(prepared, place, *number);
    } else {
      const auto& text = std::get<std::string>(values[i]);
      // SQLITE_STATIC spares a copy. That holds because `values` outlives the statement, which is
      // finalized before this method returns.
      result = sqlite3_bind_text64(prepared, place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
    }
  }
  std::vector<Row> rows;
  // SQLITE_OK from preparing or from the last binding lets the first step happen; from then on
  // only SQLITE_ROW keeps the loop going.
  while (result == SQLITE_OK || result == SQLITE_ROW) {
    result = sqlite3_step(prepared);
    if (result != SQLITE_ROW) break;
    Row& row = rows.emplace_back();
    for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
      // The pointer is fetched before the length, because fetching may convert the column, a
      // number to its digits for instance. NULL and an empty value both give a null pointer and
      // end up as an empty text, so callers can't tell them apart. The explicit length keeps zero
      // bytes inside a value.
      const auto* bytes = static_cast<const char*>(sqlite3_column_blob(prepared, column));
      row.emplace_back(bytes ? bytes : "", sqlite3_column_bytes(prepared, column));
    }
  }
  if (result != SQLITE_DONE) _Fail(statement);
  return rows;
}

// A missing row and a stored 0 look the same here; whoever must tell them apart uses `Run`.
int64_t Database::Number(const std::string& statement, const std::vector<Value>& values) {
  const std::vector<Row> rows = Run(statement, values);
  return rows.empty() ? 0 : ToNumber(rows[0][0]);
}

// Stops at the first statement that fails. Those before it stay done unless a `Transaction` is
// open around the call.
void Database::RunScript(const std::string& statements) {
  if (sqlite3_exec(_handle.get(), statements.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
    _Fail(statements);
}

void Database::_Fail(const std::string& statement) const {
  const std::string text = std::string(sqlite3_errmsg(_handle.get())) + ": " + statement;
  // Without extended codes switched on, this is the primary code, so all the kinds of input and
  // output errors arrive as SQLITE_IOERR.
  switch (sqlite3_errcode(_handle.get())) {
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB:
      throw Error(text, Error::Cause::Damaged);
    case SQLITE_FULL:
    case SQLITE_IOERR:
      throw Error(text, Error::Cause::NoRoom);
    case SQLITE_READONLY:
    case SQLITE_CANTOPEN:
    case SQLITE_PERM:
      throw Error(text, Error::Cause::NotWritable);
    default:
      throw Error(text, Error::Cause::Other);
  }
}

// Belongs to the connection, not to a statement: read it right after the insert, before another
// one replaces it. It is 0 as long as nothing was inserted.
int64_t Database::LastId() const {
  return sqlite3_last_insert_rowid(_handle.get());
}

// A running total, so two readings are compared to learn whether something was written between
// them.
int64_t Database::Changes() const {
  return sqlite3_total_changes64(_handle.get());
}

// IMMEDIATE takes the write lock at once. A lock held elsewhere thus shows up here, before any
// work is done, and not at the first write. Transactions don't nest: a second BEGIN on the
// connection fails.
Database::Transaction::Transaction(Database& database) : _database(database) {
  _database.Run("BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction() {
  // Not through `Run`, which throws on failure, and a destructor mustn't.
  if (_open) sqlite3_exec(_database._handle.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() {
  // `_open` is cleared only once COMMIT has succeeded. If it throws, the destructor still rolls
  // back.
  _database.Run("COMMIT");
  _open = false;
}

}  // namespace services
