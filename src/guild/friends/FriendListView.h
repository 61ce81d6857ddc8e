#pragma once

#include <array>

#include "data/player/FriendCardItem.h"
#include "engine/objects/Global.h"
#include "screens/adventure/team/HelperListView.h"

namespace Server::Json {
struct FriendListJson;
struct GetPortfolioJson;
}  // namespace Server::Json

class FriendListItem : public HelperListItem {
 public:
  static const engine::ClassInfo& Class();
  void ExtentionInit() override;
};

// The friend list of the option hub: friends, requests both ways, the black list and a search. A row leads to
// a dialog (FriendListDialogs.cpp); after every change the lists are loaded again. Players meet their friends
// in `FriendView`.
class FriendListView : public HelperListView {
 public:
  static const engine::ClassInfo& Class();
  using Sort = FriendListSort;
  using Card = std::shared_ptr<FriendCardItem>;
  using Cards = std::vector<std::shared_ptr<HelperCardItem>>;  // all are FriendCardItems

  static constexpr const char *sort_key = "ORLU_FREND_SORT", *dir_key = "ORLU_FRIEND_DIR";
  static inline engine::Global<int32_t> sort_type, sort_dir;  // 0 is ascending
  static void ApplySort(Cards& list);

  void Init() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(Thing button) override;
  void OnClickMember(std::shared_ptr<HelperCardItem> card) override;

  void SetSort();  // stores the order, and sorts by it
  void OpenProfile(const Card& card, const Server::Json::GetPortfolioJson& json);

 protected:
  void _PSDLoading() override;
  void InitListUnitPrefab() override;
  void RefreshList(bool getList, bool toTop) override;
  void _ChangeToPageExtend(engine::Ref<engine::Button> button) override;
  void _ChangeToPage(engine::Ref<engine::Button> button) override;

 private:
  class Talk;
  struct Tab {
    engine::Ref<engine::Button> button;
    Cards cards;
  };

  Tab& _Tab(Page page) { return _tabs.at(static_cast<size_t>(page) - 1); }
  void _LoadLists(Page thenShown);
  void _ShowCount();
  void _OnLook(const Server::Json::FriendListJson& reply);
  void _OpenSearchDialog();
  void _Search(const std::string& typed);
  void _OpenChoice(const char* question, const std::vector<const char*>& names, int32_t* choice);

  std::array<Tab, 5> _tabs;  // by their pages
  bool _isListed = false;
  engine::Ref<engine::RunningRoutine> _watch;  // for what others do
  engine::Ref<engine::Label> _contLbl;
};
