#pragma once

#include "app/view/BaseView.h"
#include "data/cards/CardReplies.h"
#include "screens/cards/raising/Commit.h"
#include "screens/inventory/InventoryOptions.h"
#include "ui/dialog/DialogInfo.h"
#include "ui/layout/ScreenLayout.h"

class CardIconDiamond;
class RewardIcon;
class Tutor;

// The base of the screens that raise one tutor, the target, which the option "Tutor" brings or the player
// picks. The server previews each choice and names its price; the button then asks and commits.
class TutorRaisingView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  virtual std::string GetTitle() const = 0;
  virtual void ChangeMember();  // lets the player pick the target
  bool CanDecide() const;
  bool IsPreviewUnderWay() const;
  int32_t Price() const { return need_coin; }

 protected:
  using Reply = API::GrowthCardJson;
  static constexpr int IconDepth = 500;  // before all of the layout
  static constexpr const char* RefusalTitle = "強化確認";
  static constexpr const char* TooFewCoins = "コインが不足しているため、\n強化を行えません。";

  // What each screen does for itself.
  virtual void _ShowTarget() = 0;  // or that there is none; nothing is chosen for it yet
  virtual API::Request _Send(bool isTest, OnRaised onReply) const = 0;
  virtual void _ShowPreview(const Reply::Data& preview) = 0;
  virtual void _OnDecide() = 0;
  virtual void _OnRaised() = 0;
  virtual void _ReturnCardIcon();

  void _Build(const char* layout, const std::vector<std::string>& folders, const char* coinLayer);
  void _SetTarget(std::shared_ptr<Tutor> tutor);
  static CV::ViewOptions _PickerOptions(std::string title, std::string backView, CardPicked onPicked);
  engine::Ref<RewardIcon> _BorrowItemIcon(const std::string& slot);
  void _Write(const std::string& layer, std::string text) { _layout.Label(layer)->SetText(std::move(text)); }

  // The button is off until the newest preview has come. Without one, the player chooses anew.
  void _Preview();
  virtual void _ForgetChoice() { _SetTarget(select_hero); }
  void _SetPrice(int32_t coins, bool canDecide);
  bool _CheckCoins(const char* title, const char* message) const;
  void _Ask(const DialogInfo::Ptr& question);  // and commit

  ScreenLayout _layout;
  std::shared_ptr<Tutor> select_hero;
  std::vector<engine::Ref<RewardIcon>> _itemIconList;
  int32_t need_coin = 0;

 private:
  void _Commit();

  engine::Ref<CardIconDiamond> target_icon;
  engine::Ref<engine::Label> use_coin_label;
  engine::Ref<engine::Button> _decideButton;
  uint32_t _newestPreview = 0;
  API::Request _preview;
};
