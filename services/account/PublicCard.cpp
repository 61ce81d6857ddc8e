/*
 * Keeps an extract of each player in the table "publicCards", so that others can be shown without
 * loading them. Each save rewrites the player's row, and the start writes rows for accounts that
 * have none. Reading turns the stored JSON back into a `PublicCard`. `ChosenCard` finds the cards
 * that a player has picked, for this extract and for his profile.
 */
#include "account/PublicCard.h"

namespace services {
namespace {

constexpr int64_t heroKind = 2;

PublicCard CardOf(Player& player) {
  PublicCard card;
  card.uid = player.uid;
  card.name = player.user.Text("name");
  card.introduction = player.portfolio.Text("selfIntroduction");
  card.level = player.user.Number("level");
  card.tier = player.user.Number("tier");
  card.lastLogin = player.user.Number("lastLogin");

  const auto& tutors = player.Own<Inventory>().tutors;
  const ChosenCard helper(player, "helperCharacter"), favourite(player, "favoriteCharacter");
  if (!tutors.empty()) card.helper = helper.tutor ? *helper.tutor : tutors.begin()->second;
  // Later lines win: the helper's picture is only the fallback, and a favourite replaces it. A
  // player without tutors or favourite keeps 0.
  if (card.helper) card.monsterId = card.helper->monsterId;
  if (favourite.tutor) card.monsterId = favourite.tutor->monsterId;
  if (favourite.hero) card.monsterId = favourite.hero->monsterId;
  return card;
}

void Write(Call& call, Player& player) {
  const PublicCard card = CardOf(player);
  // The level is stored in a column of its own as well as in the JSON, so a query can select by it
  // without parsing cards. The uid is the primary key, so a second save replaces the row.
  call.database.Run("REPLACE INTO publicCards VALUES (?, ?, ?)", {card.uid, card.level, Store(card).dump()});
}

void WriteMissing(Call& call) {
  for (const auto& row : call.database.Run("SELECT uid FROM accounts EXCEPT SELECT uid FROM publicCards")) {
    Write(call, *call.FindPlayer(ToNumber(row[0])));
  }
}

const AddFeature publicCardFeature({
    .name = "public cards",
    .steps = {{101, "CREATE TABLE publicCards (uid INTEGER PRIMARY KEY, level INTEGER, card TEXT)"}},
    .onStart = WriteMissing,
    .onSave = Write,
});

}  // namespace

std::optional<PublicCard> FindPublicCard(Call& call, int64_t uid) {
  const auto found = call.database.Run("SELECT card FROM publicCards WHERE uid = ?", {uid});
  if (found.empty()) return std::nullopt;
  return ReadPublicCard(found[0][0]);
}

PublicCard ReadPublicCard(const std::string& stored) {
  return Restore<PublicCard>(Json::parse(stored));
}

// The member reads "id,kind".
ChosenCard::ChosenCard(Player& player, const char* member) {
  const std::vector<int64_t> chosen = player.user.Numbers(member);
  // An empty or incomplete choice leaves both pointers null.
  if (chosen.size() != 2) return;
  const Inventory& inventory = player.Own<Inventory>();
  const int64_t id = chosen[0];
  if (chosen[1] == heroKind) {
    // The pointers lead into the player's inventory and hold only as long as the card stays there.
    // `contains` comes first because `at` throws on a missing id.
    if (inventory.heroes.contains(id)) hero = &inventory.heroes.at(id);
  } else if (inventory.tutors.contains(id)) {
    tutor = &inventory.tutors.at(id);
  }
}

}  // namespace services
