#pragma once

#include <optional>

#include "core/Call.h"

namespace services {

enum class Rank { None = 0, Normal = 1, Elder = 2, ViceLeader = 3, Leader = 4 };

// One guild, as the database has it now. It knows how many may join, but not who may do what.
class Guild {
 public:
  static constexpr int noSuchGuild = 600, noRight = 601, alreadyThere = 602, tooManyGuilds = 605,
                       notAMember = 607, notAnApplicant = 608, isFull = 609;
  static constexpr int64_t guildsOfAPlayer = 3, freeToJoin = 1, needsApproval = 2, lastResidentsGuild = 1000;

  // What its officers can change.
  struct Look {
    int64_t joinType = freeToJoin;
    std::string description;
    int64_t emblemType = 1, emblemId = 1;
    std::string emblemData;
  };

  Guild(Call& call, int64_t guildId) : id(guildId), _call(call) {}
  // Without members. With the id 0 it gets one that no guild ever had.
  static Guild Found(Call& call, const std::string& name, const Look& look, int64_t guildId = 0);
  static bool IsNameTaken(Call& call, const std::string& name);
  static std::vector<Guild> Of(Call& call, int64_t uid);  // in the order of joining

  const int64_t id;

  bool Exists() const;
  bool IsOfResidents() const { return id <= lastResidentsGuild; }  // by whom it was founded
  std::string Name() const;
  Look GetLook() const;
  void SetLook(const Look& look) const;

  Rank RankOf(int64_t uid) const;
  std::vector<int64_t> Members() const;  // by rank, then the oldest first: the first is the leader
  // Why the player can't join now, as a sub-code; 0 if nothing is in the way. In a full guild of the
  // residents, one of the players makes room.
  int Obstacle(int64_t uid) const;
  void Join(int64_t uid, Rank rank = Rank::Normal) const;  // refuses the request at an obstacle
  void SetRank(int64_t uid, Rank rank) const;
  void Leave(int64_t uid) const;
  // Residents do nothing by themselves, so they lead only their own guilds.
  bool CanBeLedBy(int64_t uid) const;
  // The next in line who can lead follows a leader who has left. Without one, the guild ends.
  void EnsureLeader() const;

  bool HasApplied(int64_t uid) const;
  void Apply(int64_t uid) const;  // likewise
  void DropApplication(int64_t uid) const;
  bool Knock(int64_t uid) const;  // joins if it is free to join, and says so; else applies

  // The games tell each other of changes through the chat. This answers true once for each change that has
  // happened and still holds. `kind` is the first field of a system line, as "MemberQuit"; `uid` is 0 for the
  // three that are about the guild's look.
  bool TakeNews(const std::string& kind, int64_t uid) const;

  // As the game reads them.
  std::string Record() const;
  std::vector<std::string> MemberRecords() const;
  std::vector<std::string> ApplicantRecords() const;

 private:
  bool _IsFull() const;
  std::optional<int64_t> _WhoMakesRoom() const;
  void _AddNews(const std::string& kind, int64_t uid = 0) const;

  Call& _call;
};

}  // namespace services
