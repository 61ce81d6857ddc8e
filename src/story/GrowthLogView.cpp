/*
 * Shows the story's log as a scrolling list over a dimming layer. Init builds the widgets from a
 * layout, joins three of them into a pattern row and has the list made from it with the log of
 * DramaController. ItemCreate then decides for each entry which parts of its row are seen.
 * RefreshListWithData brings in a newer log, and the back button takes the view off again.
 */
#include "story/GrowthLogView.h"

#include "app/view/ViewController.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Label;
using engine::Panel;
using engine::Ref;
using engine::SceneObject;
using LogItem = GrowthLogView::LogItem;

DESCRIBE(GrowthLogView, BaseView)
DESCRIBE(LogItem, SimpleOptionItem, {"nameLbl", &LogItem::nameLbl}, {"contentL", &LogItem::contentL},
         {"dividingLine", &LogItem::dividingLine})

void LogItem::ItemCreate(const engine::Value& data) {
  using enum DramaController::LogType;
  // Data of another type falls back to a default entry, which is an empty line of content.
  const auto entry = data.Or(DramaController::LogItemData());
  nameLbl->SetText(entry.type == name ? entry.content : "");
  contentL->SetText(entry.content);
  // A dividing line keeps the name label active, though with empty text. `isVisible` matters for
  // names alone; content is shown regardless.
  nameLbl->Object()->SetActive(entry.type == dividingLine || (entry.type == name && entry.isVisible));
  contentL->Object()->SetActive(entry.type == content);
  // `this->` is needed because the enumerator of the same name, brought in by `using enum`, hides
  // the member.
  this->dividingLine->SetActive(entry.type == dividingLine);
}

void GrowthLogView::OnLoad() {
  explicitRenderQueue = 6000;
}

void GrowthLogView::Init() {
  isOpaqueFullscreen = false;
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup("UI_C09_3", "UI_C05");
  layout->ParseWidgetType();
  PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*layout, Object());

  _logGO = SceneObject::Create("LOG2", Object());
  _logGO->SetLayer(Object()->Layer());
  Ref<Panel> panel = _logGO->AddComponent<Panel>();
  panel->SetOwnQueueNumber(6100);
  Ref<UIColorLayer> dimming = UIColorLayer::Create();
  dimming->Object()->SetParent(_logGO);
  dimming->panelInFrontOfMe = panel;

  // This row is only a pattern for the list. The labels and the line are taken out of the built
  // layout and become its children, so they go when it is destroyed below.
  Ref<LogItem> row = PsdUITools::CreateUIGameObject("LogItem")->AddComponent<LogItem>();
  row->nameLbl = widgets.Item("UI_C09_3/LOG_TXT_NAME")->uiLabel;
  row->contentL = widgets.Item("UI_C09_3/LOG_TXT_CONTENT")->uiLabel;
  row->dividingLine = widgets.Item("UI_C09_3/LOG_IMG_LINE")->Object();
  row->nameLbl->SetMarks(false);
  for (const Ref<Label>& label : {row->nameLbl, row->contentL}) {
    // With the pivot at the top left, a label grows downwards as its text gets longer, and half
    // its width to the left centres it: a width of 600 starts at -300 and ends at 300.
    label->SetPivot(engine::Pivot::TopLeft);
    label->SetOverflow(Label::Overflow::GrowHeight);
    label->Object()->SetParent(row->Object(), SceneObject::Keep::Local);
    label->Object()->SetLocalPosition({static_cast<float>(label->Width()) / -2, 0, 0});
  }
  row->dividingLine->SetParent(row->Object(), SceneObject::Keep::Local);
  row->dividingLine->SetLocalPosition({0, -4, 0});

  // This layout entry supplies both the size of the list and its place.
  auto area = layout->GetUIInfo("LOG_REF_SCROLLVIEW");
  _logListPrefab =
      SimpleListPrefab::CreatePrefab(static_cast<int>(area->width()), static_cast<int>(area->height()), row,
                                     DramaController::GetInstance()->logList(), nullptr, false, 5);
  _logListPrefab->Object()->SetParent(_logGO, SceneObject::Keep::Local);
  _logListPrefab->Object()->SetLocalPosition(area->GetPos(0));
  // Must come after the list has been created from it.
  engine::Destroy(row->Object());
  CV::SharedComponents::ShareGameObject(_logGO, *layout->GetUIInfo("LOG_REF_BTNBACK"), "BTN_LogBack",
                                        DialogButton::ButtonType::BottomBack, "LABEL_CLOSE", false);
  // Comes last, as it needs both the panel and the list.
  SetPanelDepth(1);
}

void GrowthLogView::SetPanelDepth(int depth) {
  _logGO->GetComponent<Panel>()->SetDepth(depth);
  // The list stays one above the panel that holds it: depth 1 for the panel gives 2 for the list.
  _logListPrefab->SetPanelDepth(depth + 1);
}

void GrowthLogView::RefreshListWithData(const std::vector<DramaController::LogItemData>& log) {
  _logListPrefab->RefreshListWithData(log, true);
  // New entries are appended to the log, so the latest are at the bottom; going there has to wait
  // until the new rows are in.
  _logListPrefab->GoToBot(false);
}

void GrowthLogView::OnClickButton(Ref<SceneObject> button) {
  // The name has to match the one Init gives the button; a change in one place alone would leave
  // it dead.
  if (button->Name() == "BTN_LogBack") OnBackButtonEvent();
}

bool GrowthLogView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}
