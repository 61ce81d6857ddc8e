/*
 * Checks by name whether a screen exists and, if not, tells the player and the caller.
 */
#include "app/view/UnbuiltScreen.h"

#include "engine/objects/EnumNames.h"
#include "engine/platform/Pending.h"
#include "engine/resources/Resources.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"

bool UnbuiltScreen::IsMissing(const std::string& screen) {
  // Either one is enough: a class for a view or a template for a canvas screen.
  return !engine::ClassInfo::ByName(screen) && !engine::Resources::Has<engine::Template>(screen);
}

bool UnbuiltScreen::Stops(IGameState::State state) {
  // Works only where a state's enum name is also its screen's name.
  return Stops(std::string(EnumName(state)));
}

bool UnbuiltScreen::Stops(const std::string& screen) {
  if (!IsMissing(screen)) return false;
  PENDING("a screen that a tab or a button leads to");
  KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("LABEL_TITLE_ERR"),
                                       Common::Locale::Get("SCREEN_NOT_BUILT"));
  return true;
}
