#pragma once

#include <cstdint>

// The top-level game states. Each has a class of its name, except those marked as having none.
struct IGameState {
  enum class State : int32_t {
    Any = 0,  // none
    LaunchState = 1,
    MainMenuState = 2,
    CreditState = 3,  // none
    GameplayState = 4,
    GuildState = 5,
    MainMapState = 6,
    DownloadState = 7,
    AdventureMainState = 8,
    ShopMainState = 9,
    TutorMainState = 10,
    MailboxState = 11,
    AdventureState = 12,
    EditTutorTeamState = 13,
    ZoneState = 14,  // none
    BattleLobbyState = 15,
    GachaView = 16,  // none: a screen has that name
    GrowthState = 17,
    GrowthPreparationState = 18,
    UserEditorState = 19,     // none
    ChangeProfileState = 20,  // none
    ItemInventoryState = 22,
    KOVAState = 23,
    MyPageMainState = 24,
    TeamMainState = 25,
    EditMixTeamState = 26,
    OptionMainState = 27,
    CharaScenarioState = 28
  };
};
