/*
 * Runs battles in an endless loop: it brings in the main scene's objects, sets up what a battle
 * needs, and starts the next battle a second after each end. `isDirectToGP` is set before the
 * start, because the battle's ends read it to skip the server.
 */
#include "battle/flow/DirectToGP.h"

#include "app/ApplicationControl.h"
#include "battle/flow/GPEnterLogic.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Template.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/text/Locale.h"

namespace GP {

DESCRIBE(DirectToGP, engine::Component, {"GamePlayType", &DirectToGP::GamePlayType})

void DirectToGP::OnCreated() {
  engine::Ref<engine::SceneObject> first = engine::Resources::Load<engine::Template>("Main")->Make();
  // Done while the tree is whole, since the search goes downwards from `first`.
  first->GetComponentBelow<ApplicationControl>()->startsGame = false;
  while (auto root = first->Child(0)) root->SetParent({});
  // Its children have been moved out by now, so they survive it.
  engine::Destroy(first);
}

void DirectToGP::OnStarted() {
  GameConfig::GamePlayType() = GamePlayType;
  // A fixed seed, set again for every battle, so each starts from the same random state.
  RandLib::InitSeed(111);
  engine::Engine::SetFrameRate(60);
  *isDirectToGP = true;
  Common::Locale::Setup("JA");
  GPEnterLogic::GetInstance()->StartGame(nullptr, nullptr,
                                         {this, [this](GPEndState) { StartRoutine(_StartAgain()); }});
}

engine::Routine DirectToGP::_StartAgain() {
  co_await engine::Seconds(1);
  OnStarted();
}

}  // namespace GP
