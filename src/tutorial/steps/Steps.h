/*
 * Declares the steps from which the tutorial's flows are built. Each is a state whose RunStep is a
 * routine: the base class starts it on entry, once the overlays of the step before are gone, and
 * stops it on exit. Most steps wait for a screen, point at something and leave the moving on to a
 * chain or an overlay, so the end of RunStep is not the end of the step. The order of play is set
 * by the lists in TutorialStateControl's constructor, not by the order here.
 */
#pragma once

#include "tutorial/steps/TutorialStateControl.h"

namespace Server::Json {
// Declared and not included, as a reference is all that this header needs.
struct GenericJson;
}

// ---- Basic 1 to 9, which every new player goes through: FirstSteps.cpp

struct TutorialStepSelectHro : TutorialStateBase {
  Routine RunStep() override;
  static void CallApi(int32_t hero_id);  // and goes on when the server has it
  // False if the server refused or sent no user; the profile is then unchanged.
  static bool TakeFirstHero(const Server::Json::GenericJson& reply);
};
struct TutorialStepHello : TutorialStateBase {  // offers to skip
  Routine RunStep() override;
};
struct TutorialStepSkipConfirm : TutorialStateBase {  // the first tips
  Routine RunStep() override;
};
struct TutorialStepClickAdventure : TutorialStateBase {
  Routine RunStep() override;
};
// Says nothing to the player; it waits for the adventure screen and passes on.
struct TutorialStepTalkWorld : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepAdventureMap : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepAdventureExplorer : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepBattle : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepBasicEnd : TutorialStateBase {
  Routine RunStep() override;
};

// ---- Basic 10 to 16, the gacha and the reinforcement: CardSteps.cpp

struct TutorialStepClickShop : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepShopMain : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStateSelectCharactor : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStateSelectCharaReinfoece : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStateSelectTutorReinfoece : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStateTutorReinfoceMain : TutorialStateBase {
  Routine RunStep() override;

 private:
  Routine _Reinforce();  // ends early where the player can't
  // Needs no step object, as it leaves nothing in _shown.
  static Routine _ChooseRolls();
  // Shows two pictures in turn, each held in _shown while it is up.
  Routine _ShowPictures();
};
// Inherits RunStep unchanged, so both halves of Basic end alike.
struct TutorialStepEndMyPage : TutorialStepBasicEnd {};

// ---- Growth: GrowthSteps.cpp

struct TutorialStepGrowthStart : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepClickTutorTeam : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepEditTutorTeam : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepClickBred : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepBredStory : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepGrowthEntry : TutorialStateBase {
  Routine RunStep() override;
};
// Covers a whole run in one step, so a retry starts the run from the beginning.
struct TutorialStepGrowthMain : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepGrowthEnd : TutorialStateBase {
  Routine RunStep() override;
};

// ---- Pvp, Other, and the steps that no flow has: OtherSteps.cpp

struct TutorialStepPvpStart : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepClickRanking : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepOtherStart : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepAdventureRanking : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepClickHero : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepClickHeroTeam : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepClickTutor : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepEditHeroTeam : TutorialStateBase {
  Routine RunStep() override;
};
struct TutorialStepEnd : TutorialStateBase {
  Routine RunStep() override;
};
