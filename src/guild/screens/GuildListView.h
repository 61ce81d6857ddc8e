#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "guild/screens/GuildForm.h"
#include "ui/layout/ScreenLayout.h"
#include "ui/list/SimpleListPrefab.h"

// A guild in a list, with the button to join it.
class GuildItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  void Setup(std::shared_ptr<Guild::BaseGuild> baseGuild);
  const std::shared_ptr<Guild::BaseGuild>& guildInfo() const { return _guildInfo; }

  engine::Ref<engine::Label> txtName, txtMemberCount, txtLeaderName, btnText;
  engine::Ref<GuildEmblemItem> emblemItem;
  engine::Ref<engine::SceneObject> btnJoin;

 private:
  std::shared_ptr<Guild::BaseGuild> _guildInfo;
};

// What an empty slot of the guild hall shows, behind three tabs: suggested guilds, the form that founds one,
// and the search by id. Each opening begins with the first, and with an empty form.
class GuildListView : public BaseView, public GuildForm {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override { isOpaqueFullscreen = autoCreateCollider = false; }
  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override { _UpdateListPanel(); }
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  enum Tab : size_t { List, Create, Search };
  Tab helpShiftID = List;  // the one that is chosen

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  using Guilds = std::vector<std::shared_ptr<Guild::BaseGuild>>;

  engine::Ref<GuildItem> _BuildRow();
  void _BuildCreatePanel();
  void _BuildSearchPanel(engine::Ref<GuildItem> row);

  void _ChooseTab(Tab tab);
  void _ShowChosenPanel() const;
  void _SlidePanels(bool in) const;
  engine::Routine _ChangePageAnimation();

  void _UpdateListPanel();
  void _SendJoinGuild(const Guild::BaseGuild& guildInfo);
  void _SetDefaultCreatingGuild();
  void _ConfirmCreateGuild();
  void _CreateGuild();
  void _CallSearchGuild();
  void _ClearSearch() const;
  void _UpdateSearchResult() const;

  ScreenLayout _layout;
  std::array<Thing, 3> _tabs, _panels;
  engine::Ref<SimpleListPrefab> _guildListScrollView, _guildSearchScrollView;
  engine::Ref<engine::InputField> _inputCreateGuildName, _inputSearchName;
  bool _isAnimating = false;
};
