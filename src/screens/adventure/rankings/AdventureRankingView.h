#pragma once

#include <array>

#include "screens/adventure/rankings/RankingScreen.h"

struct HellRanking;
struct UserRankingInfo;
struct ZoneRanking;

class GuildEmblemItem;

// A zone's ranking, as it was last fetched: the player's neighbours and the top. In hell, guilds are ranked:
// the members of one of the player's own, its neighbours, and the top.
class AdventureRankingView : public RankingScreen {
 public:
  enum class Page : int32_t { none, myRank, top, guildMember, guildRank, guildTop };
  enum class RankType : int32_t { normalRank, hellRank };
  using Row = std::shared_ptr<UserRankingInfo>;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;  // "RankType", "zoneId", "IS_EVENT"
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(Thing button) override;

  // False without such a ranking.
  bool SetZoneData(bool isEvent);
  bool SetHellData();
  bool IsMyRankData(const Row& row) const;
  // How far a column of this caption lies from where an event has it.
  engine::Vector3 ShiftOf(const char* caption, const char* normalPlace) const;

 private:
  void _SetUpRankTypeLayout();
  void _UpdateGuildIcon(bool show) const;
  void _SetLayout() const;
  void _ChangeToPage(Page page, bool animation);
  void _SelectGuildButton(int32_t index);
  void _ShowGuildName(int32_t index) const;
  std::vector<Row> _GetRankList() const;
  void _RefreshList();

  engine::Ref<SimpleListPrefab> _listPrefab;
  Thing _adjustTopPosGo, _adjustBotPosGo, _guildRoot;  // the captions, the list, the choice of a guild
  RankType _currentRankType = RankType::normalRank;
  Page _currentPage = Page::none;
  std::array<engine::Ref<GuildEmblemItem>, 3> _guildIcons;
  int32_t _currentGuildIndex = 0;
  std::shared_ptr<ZoneRanking> _zoneRanking;
  std::shared_ptr<HellRanking> _hellRanking;
};

class AdventureRankingViewUnit : public RankingRow {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;
};
