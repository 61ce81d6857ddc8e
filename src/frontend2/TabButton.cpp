/*
 * Ties the names button and text to the component's fields.
 */
#include "frontend2/TabButton.h"

DESCRIBE(TabButton, engine::Component, {"button", &TabButton::buttonMain}, {"text", &TabButton::buttonText})
