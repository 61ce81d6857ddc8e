/*
 * Declares a view that keeps three lists of row components, with three tab toggles beside them,
 * and the row component itself. Each row holds a FriendCardItem of its own and hands it out
 * through GetItem. The sort key and direction are static, as is ApplySort, so they belong to no
 * single view.
 */
#pragma once

#include <array>
#include <optional>

#include "data/player/FriendCardItem.h"
#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/canvas/CanvasToggle.h"
#include "engine/objects/Global.h"
#include "engine/scene/Template.h"
#include "frontend2/KOVA_BaseVIew.h"

// Declared ahead because the view and its rows name each other: the view keeps Refs to rows, and a
// row's InitSeting takes a Ref to the view.
class FriendPanelElement;
class KOVA_DialogBase;

namespace Server::Json {
struct FriendListJson;
}

// The menu's friend screen: friends, sent and received requests, and a search by id.
class FriendView : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();
  using Rows = std::vector<engine::Ref<FriendPanelElement>>;
  // Numbered from 0 (Level) to 6 (Rarity); a key put in the middle shifts the numbers of those
  // after it.
  enum class Sort : int32_t { Level, Attaribute, HitPoint, Attack, Speed, LoginTime, Rarity };
  static inline engine::Global<Sort> sort_type;
  static inline engine::Global<int32_t> sort_dir;  // 0 is ascending

  void Init() override;
  void Exit() override;

  void GetDataList();
  void Tell(const std::string& news);  // for a moment, and it holds nobody up
  void TabSwitchList(FriendElementType type);
  engine::Ref<FriendPanelElement> InstanceElement(FriendElementType type);

  void OpenSortDialog();
  void SwitchSort(bool on);
  void SetSort();
  // Returns nothing: the order is left in the list that was passed in.
  static void ApplySort(Rows& list);
  void OpenSerchDialog();

 private:
  using Toggle = engine::Ref<engine::CanvasToggle>;
  using Records = std::optional<std::vector<std::string>>;

  std::array<Toggle, 3> _Tabs() const { return {FriendTab, ApplyTab, PendingTab}; }
  void _AddRows(FriendElementType type, const Records& records);
  void _OnLook(const Server::Json::FriendListJson& reply);
  void _Follow(FriendElementType type, const Records& records);
  void _ShowBadge();
  void _Search(engine::Ref<KOVA_DialogBase> dialog, const std::string& typed);
  void _ShowSortKey();

  Toggle FriendTab, ApplyTab, PendingTab, SortReverseButton;
  engine::Ref<engine::CanvasButton> SearchButton, SortButton;
  engine::Ref<engine::CanvasText> SortText;
  engine::Ref<engine::SceneObject> ElementParent, _nobody, _pendingBadge, _news;
  engine::Ref<engine::CanvasScroll> _scroll;
  std::shared_ptr<engine::Template> FriendPrehub;

  std::array<Rows, 3> _lists;  // by their kinds
  bool _isListed = false;
  std::optional<FriendCardItem> _found;
};

// The keys of the sort dialog.
class FriendSortContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Not in the order of FriendView::Sort: there LoginTime (5) comes before Rarity (6), so don't
  // pair buttons and keys by position.
  engine::Ref<engine::CanvasButton> m_Level, m_Attribute, m_HitPoint, m_Attack, m_Speed, m_Rarity, m_Login;
};

// One player in the friend screen, with the buttons that belong to the row's kind.
class FriendPanelElement : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // The row has members for the item only. Whatever needs the type or the view after this call
  // must carry them itself.
  void InitSeting(const FriendCardItem& friendItem, FriendElementType type, bool oddeven,
                  engine::Ref<FriendView> friendview);
  // A reference into the row, so it must not outlive the row.
  const FriendCardItem& GetItem() const { return m_FriendData; }
  void SwitchBackImage(bool on);

 private:
  using Button = engine::Ref<engine::CanvasButton>;

  void _ShowProfile();
  void _ShowCard();

  engine::Ref<engine::SceneObject> BackImage_1, BackImage_2;
  engine::Ref<engine::CanvasImage> Charactor_Icon;
  Button Charactor_Icon_Button, FliendPanel_Button;
  Button Button_Anlock, Button_Approval, Button_Refusal, Button_Delete, Button_Request;
  engine::Ref<engine::CanvasText> Level_Text, UserName_Text, Login_Text;
  FriendCardItem m_FriendData{""};
};
