#pragma once

#include "engine/scene/Routine.h"
#include "ui/SharedComponents.h"
#include "ui/layout/ScreenLayout.h"

class BaseView;
class CardIcon;
class SimpleGridItem;
class SimpleGridPrefab;
class UIColorLayer;
namespace Common {
struct Message;
}

// What the grids, editors and hubs are put together from.
namespace ScreenParts {

using Object = engine::Ref<engine::SceneObject>;

// Header, footer and title bar in front, no banner, and the paper behind.
void UseMenuFrame(BaseView& view);
// An object whose alpha fades everything below it.
Object AddGroup(const std::string& name, Object parent);
// A button like those of dialogs, in the place of a layer and as wide as it. It reports to the screen.
engine::Ref<engine::Button> AddButton(BaseView& view, Object parent, const PsdUIRectInfo& place,
                                      const std::string& name, DialogButton::ButtonType type,
                                      const std::string& label);
// A grid in the layer "REF_SCROLLVIEW", whose cells lie like "REF_CARD" and its two neighbours. It takes the
// cell's object.
engine::Ref<SimpleGridPrefab> AddGrid(BaseView& view, Object parent, const ScreenLayout& layout,
                                      engine::Ref<SimpleGridItem> cell, int extraRowGap = 0);
void PlaceGrid(SimpleGridPrefab& grid, const PsdUIRectInfo& area);
// A panel that shows only what lies in the area, and behind it an object, which is returned, that takes
// swipes there.
Object AddSwipeArea(engine::Ref<engine::SceneObject> panel, const PsdUIRectInfo& area,
                    engine::Action<bool> onSwipe);
// One page takes the place of the other, which is hidden then: from the right for a step of 1, from the left
// for −1.
void SlidePages(Object leaving, Object coming, int step, engine::Action<> onArrived);
engine::Ref<CardIcon> BorrowIconOn(engine::Widget& place);  // which it covers
engine::Ref<UIColorLayer> AddShade(BaseView& view);         // over the screens beneath

// Cancel or OK. The question may hold what a player wrote.
void Ask(const std::string& title, const std::string& question, const engine::Action<>& onOk);
void ShowRefusal(std::shared_ptr<Common::Message> message);  // of the server

}  // namespace ScreenParts

// The groups of a screen that slides in from the right while it fades in.
struct ScreenGroups {
  void Make(ScreenParts::Object screen);
  void Hide() const;
  engine::Routine In() const;
  engine::Routine Out() const;

  ScreenParts::Object top, mid, bot;  // the last one only fades
  ScreenParts::Object fadein;         // within the middle one
};
