#include "ui/PsdUITools.h"

#include <algorithm>

#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

using engine::Panel;
using engine::Ref;
using engine::SceneObject;

namespace {
constexpr int InFront = 1000;

template <class T>
void Raise(const Ref<SceneObject>& go, int adjustment) {
  for (const Ref<T>& item : go->GetComponentsBelow<T>(true)) item->SetDepth(item->Depth() + adjustment);
}
}  // namespace

void PsdUITools::AdjustDepth(Ref<SceneObject> go, int adjustment) {
  if (!go) return;
  if (go->GetComponent<Panel>())
    Raise<Panel>(go, adjustment);
  else
    Raise<engine::Widget>(go, adjustment);
}

void PsdUITools::BringForward(Ref<SceneObject> go, Ref<SceneObject> root) {
  if (!go) return;
  AdjustDepth(go, InFront);
  if (go->GetComponent<Panel>()) NormalizePanelDepths(root);
}

void PsdUITools::NormalizePanelDepths(Ref<SceneObject> root) {
  auto panels = root->GetComponentsBelow<Panel>(true);
  std::ranges::stable_sort(panels, [](const auto& a, const auto& b) { return b->InFrontOf(*a); });
  int depth = 0, before = panels.empty() ? 0 : panels.front()->Depth();
  for (const Ref<Panel>& panel : panels) {
    if (panel->Depth() != before) ++depth;
    before = panel->Depth();
    panel->SetDepth(depth);
  }
}
