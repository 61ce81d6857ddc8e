#pragma once

#include <cstdint>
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

  explicit Database(const std::string& path);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  std::vector<Row> Run(const std::string& statement, const std::vector<Value>& values = {});
  int64_t LastId() const;

  // What was run since its creation is undone unless `Commit` is called.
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
  sqlite3* _handle = nullptr;
};

}  // namespace services
