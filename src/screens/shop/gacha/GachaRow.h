#pragma once

#include "data/rewards/LuckyDraw.h"
#include "screens/shop/gacha/GachaView.h"
#include "ui/list/SimpleOptionItem.h"

class DrawOrder;

// A row of the list of machines. It has a layout for each kind of machine, and shows one of them.
class GachaView::GachaItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
  // The row of which the list makes its copies.
  static engine::Ref<GachaItem> Make(const ScreenLayout& layout, engine::Ref<GachaView> view);

  const Machine& machine() const { return _machine; }
  float GetItemHeight() override;
  float GetItemOffsetY() override { return 0; }
  void ItemCreate(const engine::Value& data) override;
  // Once a second. True when its machine has ended.
  bool UpdateTimeLBL();

  void OnClick(engine::Ref<engine::SceneObject> button);
  void PopupDraw(int32_t amount, std::shared_ptr<Content> cost);
  // The show of any result, which goes on when the row is gone.
  void OpenDrawGachaView(const LuckyDraw::DrawCardResult& drawCardResult);
  void _ShowDetailDialog();

  engine::Ref<GachaView> view;

 private:
  using Thing = engine::Ref<engine::SceneObject>;

  // Of the layout that is shown.
  Thing _Part(std::string_view path) const { return _shown->Find(path); }
  void _Write(std::string_view path, const std::string& text) const;
  void _ShowIcon(std::string_view path, const std::shared_ptr<Content>& content) const;
  void _ShowTime(const std::string& text) const;

  void _SetupItem();
  void SetBanner();
  void _SetUpCD();
  void _SetUpSingle();
  void _SetUpMulti();
  void _SetUpLimit();
  void _UpdateCoolDown();
  void _ShowFriendPoints();

  void _ConfirmItems(const DrawOrder& order, int32_t amount, const engine::Action<>& send);
  void _AskForAir();
  void _AskToReset();

  Machine _machine;
  Thing _shown;
};
