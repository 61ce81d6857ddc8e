/*
 * Gives GuildState::Restart a sample name, so it opens as GuildMainView.
 */
#include "debug/DirectToScreen.h"
#include "guild/screens/GuildMainView.h"

namespace {

const DirectToScreen::Sample hall("GuildMainView", GuildState::Restart);

}  // namespace
