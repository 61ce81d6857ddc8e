#include "app/BackGroundController.h"

DESCRIBE(BackGroundController, engine::Component)
