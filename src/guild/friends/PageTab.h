#pragma once

#include <string>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

// The tabs of the lists of friends: a button with a label, and a child "Sprite" that shows it as chosen.
namespace PageTab {

using Tab = engine::Ref<engine::Button>;

void Dress(const Tab& tab);  // gives a layout's button its "Sprite"
Tab Copy(const Tab& tab, const std::string& name, engine::Vector3 place);
engine::Ref<engine::Label> LabelOf(const Tab& tab);
void Mark(const Tab& tab, bool isChosen);

}  // namespace PageTab
