#pragma once

#include "engine/scene/Component.h"

// Gives everything on its object and below it one sorting order.
class SetCustomSortOrder : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  int customSortOrder = 0;

  void SetSortingOrder(int newCustomSortOrder);
  void OnCreated() override { SetSortingOrder(customSortOrder); }
};
