#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "foundation/objects/Singleton.h"

// Makes the cards of the chat from the layout "UI_EShare", which it builds once.
class GuildPsdShareItemLoader : public Singleton<GuildPsdShareItemLoader> {
 public:
  void Init();

  // A copy of "JOIN", "GAS", "CHEAT_OTHER" or "CHEAT_PLAYER", without a parent; none for another name. It
  // hangs below its origin, and has its outlines and its button.
  engine::Ref<engine::SceneObject> CreateShareItem(const std::string& objName) const;

 private:
  engine::Ref<engine::SceneObject> _guildShareItemPool;
};
