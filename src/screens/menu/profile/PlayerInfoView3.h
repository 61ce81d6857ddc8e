#pragma once

#include "app/view/BaseView.h"
#include "screens/menu/profile/ProfileRows.h"
#include "ui/list/SimpleOptionItem.h"

class FriendCardItem;
namespace Server::Json {
struct GetPortfolioJson;
}

// A profile as a screen: the player's own, to which the option hub switches, or another player's, which is
// pushed. No door leads to either.
class PlayerInfoView3 : public BaseView {
 public:
  // Where the fields stand in a portfolio's texts of the favourite and the helper.
  enum class FavoriteTutorIDX : int32_t {
    IS_TUTOR,
    UID,
    NAME,
    LEVEL,
    MONSTER_ID,
    HP,
    ATK,
    SPD,
    MONSTER_LEVEL,
    MONSTER_MAX_LEVEL,
    ELEMENT,
    RARITY,
    IMAGE_ID,
    ACTIVE_SKILL_ID,
    PASSIVE_SKILL_IDS,
    SKILL_LEVEL
  };
  enum class FavoriteHeroIDX : int32_t {
    IS_TUTOR,
    UID,
    NAME,
    INDEX,
    MONSTER_ID,
    HP,
    ATK,
    SPD,
    LEVEL,
    ACTIVE_SKILL_ID,
    PASSIVE_SKILL_IDS,
    SKILL_LEVEL
  };
  enum class HelperIDX : int32_t {
    UID,
    NAME,
    LEVEL,
    TUTOR_ID,
    HP,
    ATK,
    SPD,
    TUTOR_LEVEL,
    TUTOR_MAX_LEVEL,
    ELEMENT,
    RARTY,
    IMAGE_ID,
    TUTOR_ACTIVE_SKILL_ID,
    TUTOR_PASSIVE_SKILL_IDS,
    SKILL_LEVEL
  };

  using InfoData = ProfileRows::InfoData;
  static const engine::ClassInfo& Class();

  // The one item of the list, in which the rows scroll.
  class ListItem : public SimpleOptionItem {
   public:
    static const engine::ClassInfo& Class();
    float GetItemHeight() override { return 750; }
  };

  // Pushes the profile of another player. `blak` is the action of the block list's button, `exact` that of
  // the button which `index` chooses: 0 none, 1 accept, 2 withdraw, 3 request.
  static void OpenInfoView(const Server::Json::GetPortfolioJson& json, const FriendCardItem& friendItem,
                           engine::Action<> blak, int index, engine::Action<> exact);

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnLeave() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void SetUpContent(const CV::ViewOptions& options);
  void IconClear() { _rows.GiveBackIcons(); }
  void BtnVisible(bool visible) { _rows.ShowButtons(visible); }
  void SetMessage(const std::string& text) { _rows.ShowMessage(text); }
  virtual void ChangeMember();
  virtual void ChangeFavorite();

 private:
  void _AddButtons();
  void _AddList();
  void _ShowOwn();
  void _ShowGauge(float part);
  void _ShowActions(int index) const;
  void _RunOnce(engine::Action<>* action);

  ProfileRows _rows;
  engine::Ref<SimpleListPrefab> _listPrefab;
  std::vector<engine::Ref<engine::SceneObject>> _actionButtons;  // the block list's, then by their index
  engine::Action<> _Blaction, _Acptact;
};
