#pragma once

#include "data/game/GameEnums.h"
#include "screens/adventure/rankings/RankingScreen.h"

// What an event or hell gives for points and for ranks, as it was last fetched. It only shows: rewards come
// by mail.
class AdventureEventRewardView : public RankingScreen {
 public:
  enum class Page : int32_t { none, point, rank };
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;  // "zoneId"
  engine::Routine OnTransitionIn() override;
  void OnClickButton(Thing button) override;

  Game::ZoneType GetCurrentZoneType() const { return _currentZoneType; }
  void RefreshList();

 private:
  void _ChangeToPage(Page page);

  Thing _pointRoot, _rankRoot;
  engine::Ref<SimpleListPrefab> _pointListPrefab, _rankListPrefab;
  Page _currentPage = Page::none;
  Game::ZoneType _currentZoneType{};
  bool _hasZone = false;
};

class AdventureEventRewardViewPointUnit : public RankingRow {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;
};

class AdventureEventRewardViewRankUnit : public RankingRow {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;
};

// What rising, staying and falling in class give at the end of a week.
class AdventureClassRewardView : public RankingScreen {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;

 private:
  engine::Ref<SimpleListPrefab> _listPrefab;
};

class AdventureClassRewardViewUnit : public RankingRow {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;
};
