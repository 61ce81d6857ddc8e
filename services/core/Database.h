#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;

namespace services {

// An SQLite file. Texts are bound as they are; a column that holds bytes says so in its statement.
class Database {
 public:
  using Value = std::variant<int64_t, std::string>;
  using Row = std::vector<std::string>;

  struct Error : std::runtime_error {
    enum class Cause { Damaged, NoRoom, NotWritable, Other };
    Error(const std::string& text, Cause why) : runtime_error(text), cause(why) {}
    Cause cause;
  };

  explicit Database(const std::string& path);  // throws for a damaged file, and leaves that as it is

  std::vector<Row> Run(const std::string& statement, const std::vector<Value>& values = {});
  // The first column of the first row; 0 without one.
  int64_t Number(const std::string& statement, const std::vector<Value>& values = {});
  void RunScript(const std::string& statements);
  int64_t LastId() const;
  int64_t Changes() const;  // rows that were written since it was opened

  // What was run since its creation is undone unless `Commit` is called; then it is on the disk.
  class Transaction {
   public:
    explicit Transaction(Database& database);
    ~Transaction();
    void Commit();

   private:
    Database& _database;
    bool _open = true;
  };

 private:
  [[noreturn]] void _Fail(const std::string& statement) const;

  std::unique_ptr<sqlite3, int (*)(sqlite3*)> _handle;
};

}  // namespace services
