/*
 * Describes the two fields of TabButton to the engine by name.
 */
#include "frontend2/parts/TabButton.h"

DESCRIBE(TabButton, engine::Component, {"button", &TabButton::buttonMain}, {"text", &TabButton::buttonText})
