#include "app/AppLinkHandler.h"
#include "fuzz/Fuzz.h"

namespace {

FUZZ(AppLink) {
  if (auto item = AppLinkHandler::ParseAppLinkItem(bytes)) AppLinkHandler::DestinationOf(*item);
}

}  // namespace
