/*
 * Shows the statuses of the current run's hero as a grid of buttons with a description below. Init
 * finds one button for each status id, Reset lays out just those the hero has, and OnEnter puts
 * the finished content into a dialog. Whatever selects a status, the first one in Reset or a
 * touch, goes through _OnClick, which sets the text and the cursor.
 */
#include "screens/growth/popups/GrowthStatusView.h"

#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"

DESCRIBE(GrowthStatusView, FolderDialogView)

void GrowthStatusView::Init() {
  _layout = ScreenLayout("UI_C25");
  _layout.Build(Object(), {"CONTENT"});
  _SetContent(_layout.Layer("CONTENT"));
  _topLeft = _layout.Layer("CONTENT_BTNR_0301")->LocalPosition();
  // Ids count from 1, so the pre-increment gives the first button status 1.
  for (int32_t id = 0; auto& button : statusButton)
    button =
        _layout.Layer("CONTENT_BTNR_" + Growth::GrowthInfoController::GetInstance()->GetStatus(++id)->iconId);
}

void GrowthStatusView::Reset(const CV::ViewOptions&) {
  constexpr int Columns = 4;
  // One layer gives both distances, as it stands one column and one row away from the first.
  const engine::Vector3 step = _layout.Place("CONTENT_BTNR_0306") - _layout.Place("CONTENT_BTNR_0301");
  for (const auto& button : statusButton) button->SetActive(false);
  _layout.Layer("CONTENT_IMG_CURSOR")->SetActive(false);

  const auto run = Growth::GrowthController::GetInstance()->GetProgress();
  for (int shown = 0; const auto& status : run->littleHero->statuses) {
    const int32_t id = status.statusId();
    if (id < 1 || id > _numStatus) {
      Debug::Log("id: " + std::to_string(id) + " (should be 1~)" + std::to_string(_numStatus));
      continue;
    }
    const int column = shown % Columns, row = shown / Columns;
    // With four columns, the fifth status (shown = 4) comes to column 0, row 1.
    _ButtonOf(id)->SetLocalPosition(
        _topLeft + engine::Vector3{step.x * static_cast<float>(column), step.y * static_cast<float>(row), 0});
    _ButtonOf(id)->SetActive(true);
    // The button must have its place by now, as the cursor copies it.
    if (shown++ == 0) _OnClick(id);
  }
}

void GrowthStatusView::OnEnter() {
  DialogInfo::Ptr info = DialogInfo::Make();
  info->title = "UI_C25_1";
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  _ShowInDialog(info);
}

void GrowthStatusView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  for (int32_t id = 1; id <= _numStatus; ++id)
    if (button == _ButtonOf(id)) _OnClick(id);
}

void GrowthStatusView::_OnClick(int32_t id) {
  _layout.Label("CONTENT_TXT_DESC")->SetText(Common::Locale::Get("GROWTH_STATUS_DESC_" + std::to_string(id)));
  _layout.Layer("CONTENT_IMG_CURSOR")->SetLocalPosition(_ButtonOf(id)->LocalPosition());
  _layout.Layer("CONTENT_IMG_CURSOR")->SetActive(true);
}
