/*
 * Serves one request: players are loaded when they are asked for and kept in _players, each beside
 * the text that it was read from. _SavePlayers compares that text with the player's present one
 * and writes only those that differ. The reply's user records are put together from the player,
 * the settings and what the features add.
 */
#include "core/Call.h"

#include <algorithm>

namespace services {
namespace {

constexpr int badText = 140;

const std::string& Checked(const std::string& text, size_t limit, std::string_view forbidden) {
  // Bytes are taken as unsigned: otherwise those of characters beyond ASCII could count as
  // negative, below the space, and be refused.
  const auto isBad = [&](unsigned char byte) {
    return (byte < ' ' && byte != '\n') || forbidden.find(static_cast<char>(byte)) != forbidden.npos;
  };
  if (Characters(text) > limit) throw Refusal(badText, "the text is too long");
  if (std::any_of(text.begin(), text.end(), isBad)) throw Refusal(badText, "the text holds a separator");
  return text;
}

}  // namespace

Call::Call(World& world, const std::map<std::string, std::string>& slowResults)
    : settings(world.settings),
      master(world.master),
      lists(world.lists),
      content(world.content),
      database(world._database),
      dice(world._dice),
      now(world.Now()),
      _world(world),
      _slowResults(slowResults) {}

Player& Call::player() {
  if (Player* found = FindPlayer(uid)) return *found;
  throw std::logic_error("nobody is logged in");
}

Player* Call::FindPlayer(int64_t playerUid) {
  if (!_players.contains(playerUid)) {
    const auto found = database.Run("SELECT player FROM accounts WHERE uid = ?", {playerUid});
    if (found.empty()) return nullptr;
    // The object lives behind a pointer, so references handed out stay good while more players are
    // loaded.
    _players[playerUid] = {std::make_unique<Player>(playerUid, found[0][0], settings), found[0][0]};
  }
  return _players[playerUid].player.get();
}

Player& Call::NewPlayer() {
  // With no account below the samples, coalesce makes the first uid 0 + 1 = 1.
  database.Run(
      "INSERT INTO accounts (uid, player) SELECT coalesce(max(uid), 0) + 1, '{}' FROM accounts WHERE uid < ?",
      {firstSampleUid});
  Player& made = *FindPlayer(database.LastId());
  TellFeatures(&Feature::onNewPlayer, *this, made);
  return made;
}

void Call::_SavePlayers() {
  for (auto& [playerUid, loaded] : _players) {
    const std::string stored = loaded.player->StoredText();
    if (stored == loaded.stored) continue;
    database.Run("UPDATE accounts SET player = ? WHERE uid = ?", {stored, playerUid});
    TellFeatures(&Feature::onSave, *this, *loaded.player);
  }
}

std::string Call::Slowly(const std::string& name, std::function<std::string()> work) const {
  const auto done = _slowResults.find(name);
  // A name stands for one result: a second piece of work under it would get the first one's.
  if (done == _slowResults.end()) throw SlowWork{name, std::move(work)};
  return done->second;
}

void Call::ReplyUser() {
  Json user = player().user;
  // Settings replace members of the same name; the features come last and can change both.
  user.update(Json(settings.Group("everyUser.")));
  TellFeatures(&Feature::addToUser, *this, user);
  reply["user"] = std::move(user);
}

void Call::ReplyUserData() {
  Json userData = Json::object();
  TellFeatures(&Feature::addToUserData, *this, userData);
  reply["userData"] = std::move(userData);
}

const std::string& CheckedText(const std::string& text, size_t limit) {
  return Checked(text, limit, "|");
}

const std::string& CheckedName(const std::string& name, size_t limit) {
  if (name.empty()) throw Refusal(badText, "the name is empty");
  // Checked lets a line feed pass, so the list for names forbids it too.
  return Checked(name, limit, "|,#\n");
}

}  // namespace services
