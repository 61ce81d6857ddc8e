// For tests that compare what players own with what they did: each request that changed its own player, with
// what it has made of him.
#include "core/Call.h"

namespace services {
namespace {

void WriteJournal(Call& call, Player& player) {
  if (player.uid != call.uid || call.settings.Number("journal") == 0) return;
  call.database.Run("INSERT INTO journal VALUES (?, ?, ?)", {player.uid, call.path, player.StoredText()});
}

// Answers with the entries since the last time. "now" adds how the player stands.
void TellJournal(Call& call, int64_t uid, const std::string& value) {
  Json& journal = call.reply["journal"] = Json::array();
  for (const Database::Row& row :
       call.database.Run("SELECT request, player FROM journal WHERE uid = ? ORDER BY rowid", {uid}))
    journal.push_back({{"request", row[0]}, {"player", Json::parse(row[1])}});
  if (Player* player = value == "now" ? call.FindPlayer(uid) : nullptr)
    journal.push_back({{"request", ""}, {"player", Json::parse(player->StoredText())}});
  call.database.Run("DELETE FROM journal WHERE uid = ?", {uid});
}

const AddFeature journalFeature({
    .name = "journal",
    .commands = {{"journal", TellJournal}},
    .onStart = [](Call& call) { call.database.Run("CREATE TEMP TABLE journal (uid, request, player)"); },
    .onSave = WriteJournal,
});

}  // namespace
}  // namespace services
