#include "ui/list/ScrollParts.h"

#include "engine/widgets/TouchArea.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "ui/layout/WIDAFactory.h"

using engine::Ref;
using engine::SceneObject;

void ScrollParts::Make(Ref<SceneObject> object) {
  auto make = [](const char* name, const Ref<SceneObject>& parent) {
    Ref<SceneObject> part = SceneObject::Create(name, parent);
    part->SetLayer(SymbolicConstant::UI2DLayer);
    return part;
  };
  object->AddComponent<engine::Panel>();
  Ref<SceneObject> drag = make("Drag Area", object);
  dragWidget = drag->AddComponent<engine::Widget>();
  drag->AddComponent<engine::TouchArea>();
  dragScrollView = drag->AddComponent<engine::DragScroll>();

  Ref<SceneObject> view = make("Scroll View", object);
  scrollPanel = view->AddComponent<engine::Panel>();
  scrollPanel->SetDepth(1);
  scrollView = view->AddComponent<engine::ScrollView>();
  scrollWrapper = view->AddComponent<UIScrollWrapper>();
  dragScrollView->target = scrollView;
  startPointT = make("StartPoint", view);
  startPointW = startPointT->AddComponent<engine::Widget>();
  startPointW->SetPivot(engine::Pivot::Top);

  scrollBar = make("Scroll Bar", object)->AddComponent<engine::ScrollBar>();
  auto atlas = UIAtlasCache::GetAtlas("UIDialog");
  auto add = [&](const char* sprite) {
    Ref<engine::SpriteWidget> part = WIDAFactory::CreateSprite(atlas, sprite, -1, -1, scrollBar->Object());
    part->SetNaturalSize();
    part->SetKind(engine::SpriteShape::Kind::Sliced);
    return part;
  };
  scrollBar->track = add("SCROLL_BACK");
  scrollBar->thumb = add("SCROLL_BAR");
  scrollView->verticalBar = scrollBar;
}

void ScrollParts::SetSize(int width, int height, int contentHeight) {
  dragWidget->SetSize(width, height);
  startPointT->SetLocalPosition({0, static_cast<float>(height / 2)});
  startPointW->SetSize(width, std::max(contentHeight, height));
  scrollBar->Object()->SetLocalPosition({static_cast<float>(width / 2), 0});
  scrollBar->track->SetHeight(height);
  scrollWrapper->SetPanelSize(0, 0, static_cast<float>(width), static_cast<float>(height),
                              static_cast<float>(contentHeight));
}

void ScrollParts::SetScrollable(bool scrollable) {
  dragScrollView->SetEnabled(scrollable);
  scrollBar->Object()->SetActive(scrollable);
}
