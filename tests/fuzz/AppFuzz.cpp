/*
 * Feeds raw bytes to the app link parser and to the drama script loader, then follows whatever
 * they accept.
 */
#include "app/AppLinkHandler.h"
#include "foundation/formats/MCSVFile.h"
#include "fuzz/Fuzz.h"
#include "story/DramaScript.h"

namespace {

FUZZ(AppLink) {
  if (auto item = AppLinkHandler::ParseAppLinkItem(bytes)) AppLinkHandler::DestinationOf(*item);
}

FUZZ(StoryScript) try {
  const DramaScript script(CV::MCSVFile::LoadStream(bytes));
  // Rows count from 1, and the first null row ends the walk.
  for (int32_t number = 1; const DramaItem* row = script.Row(number); ++number) {
    if (row->action == DramaAction::GOTO) script.RowBefore(row->content);
    if (row->action == DramaAction::OPTION) script.OptionsFrom(number);
  }
} catch (const std::invalid_argument&) {  // refused
}

}  // namespace
