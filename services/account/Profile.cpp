// What players tell about themselves, and the statistics that their profile shows.
#include "account/PublicCard.h"
#include "cards/Album.h"
#include "missions/Deeds.h"

namespace services {
namespace {

constexpr size_t introductionLimit = 30;

// The initial values hold for a player who has never saved any: volumes of 0, and everything that
// can be switched on is on.
struct Preference {
  static constexpr const char* storedAs = "preference";

  int64_t bgmVolume = 0, seVolume = 0, voiceChatVolume = 0, growthDramaFastForward = 0;
  bool bgmEnabled = true, seEnabled = true, voiceChatEnabled = true, notification = true;
  STORED(bgmVolume, seVolume, voiceChatVolume, growthDramaFastForward, bgmEnabled, seEnabled,
         voiceChatEnabled, notification)
};

// The end of a record that shows a player's tutor to others.
std::string ShownTutor(const Call& call, const Player& owner, const Tutor& tutor) {
  // Element and rarity come from the master table's row for this kind of tutor, everything else
  // from the player's own card and user record.
  const Fields& master = call.master.Get("tutors", "id", tutor.monsterId);
  return Record({owner.user.Text("name"), owner.user.Text("level"), tutor.monsterId, tutor.hp, tutor.atk,
                 tutor.spd, tutor.level, tutor.maxLevel, master.Text("element"), master.Text("rarity"),
                 tutor.monsterId, tutor.activeSkillIds, tutor.passiveSkillIds, tutor.skillLevel});
}

// The first field tells the reader which layout follows: 1 for a tutor, 2 for a hero. Without a
// choice, or when the chosen card is gone, the record is an empty text.
std::string FavouriteRecord(const Call& call, Player& player) {
  const auto [tutor, hero] = ChosenCard(player, "favoriteCharacter");
  if (tutor) return Record({1, tutor->id, ShownTutor(call, player, *tutor)});
  if (!hero) return "";
  return Record({2, hero->id, hero->name, "", hero->monsterId, hero->hp, hero->atk, hero->spd, hero->level,
                 hero->activeSkillIds, hero->passiveSkillIds, hero->skillLevel});
}

void ReplyPortfolio(Call& call, Player& player) {
  const Inventory& inventory = player.Own<Inventory>();
  const Tutor* helper = ChosenCard(player, "helperCharacter").tutor;
  call.ReplyUser();
  // The whole portfolio is copied into the reply first and the counted members are put on top.
  // Assigning it later would wipe them out. `data` refers to the reply, so the player's stored
  // portfolio stays as it is.
  Json& data = call.reply["data"] = player.portfolio;
  data["uid"] = Field(player.uid);
  data["totalTutorCount"] = Field(inventory.tutors.size());
  data["tutorAlbumCount"] = Field(player.Own<Album>().monsterIds.size());
  data["totalHeroCount"] = Field(inventory.heroes.size());
  data["favoriteCharacter"] = FavouriteRecord(call, player);
  // Only a tutor can be the helper, so this record has no leading kind as the favourite's has; it
  // starts with the owner's uid.
  data["helperCharacter"] = helper ? Record({player.uid, ShownTutor(call, player, *helper)}) : "";
}

void Portfolio(Call& call) {
  const std::string& target = call.parameters.Text("targetUid");
  // Without a target the caller sees his own portfolio.
  Player* player = call.FindPlayer(target.empty() ? call.uid : ToNumber(target));
  if (!player) throw Refusal(0, "no player " + target);
  ReplyPortfolio(call, *player);
}

// Returns whether it is another one than before.
bool SaveCharacter(Call& call, const char* member, bool mayBeHero) {
  Player& player = call.player();
  const std::string before = player.user.Text(member);
  // The choice is set before it is checked, because `ChosenCard` reads it from the user record.
  // The numbers 17 and 2 become "17,2", which names the hero 17: fine as a favourite, refused as a
  // helper. A lone 17 names no card and is refused too, while an empty list passes and clears the
  // choice.
  player.user.Set(member, Join(call.parameters.Numbers("characterId"), ','));
  const ChosenCard chosen(player, member);
  if (!player.user.Text(member).empty() && !chosen.tutor && !(chosen.hero && mayBeHero)) {
    throw Refusal(Respond::Error, "no card of the player that can be chosen");
  }
  return player.user.Text(member) != before;
}

void SaveFavourite(Call& call) {
  // Only a real change counts as a deed; saving the same favourite again just repeats the reply. A
  // new helper never counts, which is why `SaveHelper` ignores the result.
  if (SaveCharacter(call, "favoriteCharacter", true)) CountDeed(call, call.player(), Deed::ChangedProfile);
  ReplyPortfolio(call, call.player());
}
void SaveHelper(Call& call) {
  SaveCharacter(call, "helperCharacter", false);
  ReplyPortfolio(call, call.player());
}

void ChangeText(Call& call, Fields& record, const char* member, const std::string& text) {
  // The comparison has to come before `Set`, or the texts would always be equal and no change
  // would be counted.
  if (record.Text(member) != text) CountDeed(call, call.player(), Deed::ChangedProfile);
  record.Set(member, text);
  call.ReplyUser();
}

void ChangeName(Call& call) {
  // The name belongs to the user record, while the introduction is kept in the portfolio.
  // `ChangeText` gets the record as an argument and so serves both.
  ChangeText(call, call.player().user, "name", CheckedName(call.parameters.Text("name")));
}

void ChangeIntroduction(Call& call) {
  ChangeText(call, call.player().portfolio, "selfIntroduction",
             CheckedText(call.parameters.Text("selfIntroduction"), introductionLimit));
}

void SavePreference(Call& call) {
  // Replaces all preferences at once rather than merging them, so the endpoint's parameters have
  // to list each member of `Preference` under the same name.
  call.player().Own<Preference>() = Restore<Preference>(call.parameters);
  call.ReplyUser();
}

// A card that is no longer owned counts as none.
void AddProfile(Call& call, Json& user) {
  // Blanks the choice in the reply only. The player's record keeps it, so `SaveCharacter` still
  // compares a new choice with the old text.
  for (const char* member : {"favoriteCharacter", "helperCharacter"}) {
    const ChosenCard chosen(call.player(), member);
    if (!chosen.tutor && !chosen.hero) user[member] = "";
  }
}

using enum Account;

// Two paths lead to `ChangeIntroduction`; they differ in their account argument, not in what they
// change.
const AddFeature profileFeature({
    .name = "profile",
    .endpoints =
        {
            {"user/portfolio", First, "targetUid?:id", Portfolio},
            {"user/change_name", First, "name:text", ChangeName},
            {"user/profile", First, "selfIntroduction:text", ChangeIntroduction},
            {"user/change_self_introduction", Last, "selfIntroduction:text", ChangeIntroduction},
            {"user/save_favorite_character", First, "characterId:ids", SaveFavourite},
            {"user/save_helper_character", First, "characterId:ids", SaveHelper},
            {"user/save_preference", First,
             "bgmVolume:id seVolume:id voiceChatVolume:id bgmEnabled:flag seEnabled:flag "
             "voiceChatEnabled:flag "
             "notification:flag growthDramaFastForward:int",
             SavePreference},
        },
    .addToUser = AddProfile,
});

}  // namespace
}  // namespace services
