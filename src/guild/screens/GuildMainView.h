#pragma once

#include <array>

#include "app/state/GameState.h"
#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

class GuildEmblemItem;
namespace Guild {
class UserGuild;
}

// Reads the player's guilds and their air requests, and opens the guild hall.
class GuildState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  static void Restart();  // when what is shown is no longer true

  void Init() override;
  bool OnEnterDataRequest() override;
  void OnUnanswered() override;
  bool OnEnter() override;

 private:
  void _RequestAir();
};

// The guild hall: the player's three slots. Above it lies the chat of the chosen guild, or for an empty slot
// the list of guilds.
class GuildMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<GuildMainView> Get();  // none unless it is shown

  void Init() override;
  void Reset(const CV::ViewOptions&) override;
  void OnEnter() override { RefreshPage(); }
  void OnLeave() override { _StopChatViewTransition(); }
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnUpdate() override;

  // The slots move up when the player drops out of a guild: the chosen one stays chosen.
  void UpdateGuildIcon();
  void RefreshPage();
  void ShowGuild(const std::string& guildId);  // if the player is in it
  // Others have removed the player from it. He is told in the hall, also if he is only on his way there.
  static void TellOfRemoval(std::shared_ptr<Guild::UserGuild> guild);
  void OnQuitGuild(const std::string& guildId);

  static engine::Ref<BaseView> SubScreen();  // the chat or the list, until it has left

 private:
  void _SelectGuildButton(int32_t index);
  void _ShowSubScreen();
  engine::Routine _ChatViewTransition(engine::Ref<BaseView> chat);
  void _StopChatViewTransition();
  void _ShowGuildDetailView();
  void _TellOfRemovals();

  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> _topPanel;
  std::array<engine::Ref<GuildEmblemItem>, 3> _guildIcons;
  engine::Ref<engine::RunningRoutine> _chatTransition;
  int32_t _selectIndex = 0;
  std::string _selectGuildId;  // empty for an empty slot
};
