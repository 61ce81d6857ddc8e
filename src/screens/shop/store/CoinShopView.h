#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"
#include "ui/layout/ScreenLayout.h"

class Content;
class CoinShopViewUnit;
class ShopItem;

// The shop's offers, on three pages by what they cost. Whoever opens it has asked the server for them.
// Options: "Page", and "ItemID", the item of the zone from which the player comes.
class CoinShopView : public BaseView, public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();
  enum class Page : int32_t { none = 0, coin = 1, item = 2, soulRoll = 3 };

  // Asks for the offers and then opens the coin page.
  static void OpenFromHub(engine::Action<> onOpened = {});

  Page CurrentPage() const { return _currentPage; }
  // The item whose owned amount the dialogs leave out; may be null.
  const std::shared_ptr<Content>& HeaderItem() const { return _headerItemContent; }
  void RefreshList(bool getList, bool toTop);
  void AddUnitInView(engine::Ref<CoinShopViewUnit> row) { _unitList.push_back(row); }

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnLeave() override;
  void OnUpdate() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

 protected:
  virtual void _ReturnCardIcon();

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  using Offers = std::vector<std::shared_ptr<ShopItem>>;
  static constexpr size_t RollKinds = 6;

  void _BuildRollPanel();
  void _BuildPageButtons();
  void _BuildList();

  void _GetDataList();
  void _ChangeToPage(Page page);
  engine::Routine _Turn(Page page);
  void _MarkPageButton(Page page);
  void _PlacePageButtons();
  void HeaderUpdate(Page page);
  void _UpdateRollNumDisplay();

  ScreenLayout _layout;
  Thing _groupMid, _groupFadein, _rollGroup;
  std::map<Page, Thing> _pageButtons;
  std::array<engine::Ref<engine::Label>, RollKinds> _rollNumLbl;
  engine::Ref<engine::Tween> _rollFade;
  engine::Ref<SimpleListPrefab> _listPrefab;
  std::vector<engine::Ref<CoinShopViewUnit>> _unitList;

  std::map<Page, Offers> _offers;
  Page _currentPage = Page::none;
  bool _isStale = false;
  std::shared_ptr<Content> _headerItemContent;
  engine::Ref<engine::RunningRoutine> _turning;  // from one page to another
};
