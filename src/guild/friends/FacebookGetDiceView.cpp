/*
 * Shows the friends whose replies were received, as a list inside a dialog. Init builds the pop-up
 * layer and its list once, and RefreshList reads the friends and lends the layer to a new dialog
 * through ShowPopup. When the dialog is dismissed, _Close takes the layer back and the view leaves
 * the stack.
 */
#include "guild/friends/FacebookGetDiceView.h"

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "guild/friends/FacebookRequestLogic.h"
#include "ui/DialogController.h"
#include "ui/dialog/PopupDialogView.h"
#include "ui/list/SimpleListPrefab.h"

using engine::SceneObject;

DESCRIBE(FacebookGetDiceViewUnit, SocialFriendRow)
DESCRIBE(FacebookGetDiceView, BaseView)

void FacebookGetDiceViewUnit::ItemCreate(const engine::Value& data) {
  unitData = data.Or(FacebookRequestFriend::Ptr());
  // Without a friend in the data the row isn't redrawn.
  if (unitData) _Show(*unitData);
}

void FacebookGetDiceView::Init() {
  isOpaqueFullscreen = false;
  _layout = ScreenLayout("UI_A14");
  _layout.Build(Object(), {"POPUP", "POPUP_UNIT"});
  _popup = _layout.Layer("POPUP");
  _popup->AddComponent<engine::Widget>();
  auto row = _layout.Layer("POPUP_UNIT")->AddComponent<FacebookGetDiceViewUnit>();
  row->Build(_layout, "POPUP_UNIT");

  const PsdUIRectInfo& area = _layout.Rect("POPUP_REF_LIST_AREA");
  // The distance between two neighbouring rows. Less the row's height it is the gap: places at 60
  // and -40 with a row of 90 leave 10.
  const float step = _layout.Place("POPUP_REF_UNIT2").y - _layout.Place("POPUP_REF_UNIT3").y;
  _listPrefab =
      SimpleListPrefab::CreatePrefab(static_cast<int>(area.width()), static_cast<int>(area.height()) - 10,
                                     row, _dataList, this, true, static_cast<int>(step) - row->height);
  _listPrefab->Object()->SetParent(_popup, SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition({0, area.GetPos(0).y - 15, 0});
  // The row was just the pattern for the list, so it has to live until CreatePrefab has returned.
  engine::Destroy(row->Object());
}

void FacebookGetDiceView::RefreshList(bool getList, bool toTop) {
  if (getList) {
    _dataList = FacebookRequestLogic::GetInstance()->GetReceivedRequestReplies();
    _layout.Label("POPUP_TXT_TITLE")->SetText(Common::Locale::Get("UI_A14_2", "@NUM", int(_dataList.size())));
    ShowPopup();
  }
  // Without getList the friends already held are drawn again, and no dialog is opened.
  _listPrefab->RefreshListWithData(_dataList, toTop);
}

void FacebookGetDiceView::ShowPopup() {
  _popup->SetLocalScale({1, 1, 1});
  // _Close leaves the layer inactive, so it is switched on again for each dialog.
  _popup->SetActive(true);
  const PsdUIRectInfo& area = _layout.Rect("POPUP_REF_POPUP_AREA");
  auto info = DialogInfo::Make();
  info->title = "UI_A14_1";
  info->minHeight = static_cast<int>(area.height());
  info->style = DialogStyle::Empty;
  info->AddLine({std::make_shared<DialogCustomObject>(_popup)
                     ->SetSize(area.width() + 20, area.height())
                     ->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton(DialogButton::ButtonType::BottomOK);
  info->dismissCallback = {this, &FacebookGetDiceView::_Close};
  const engine::Ref<PopupDialogView> dialog = DialogController::Show(info)->view();
  // The dialog's depth can be read only once it is shown. The list has a panel of its own, which
  // must lie above the dialog's.
  _listPrefab->SetPanelDepth(dialog->Object()->GetComponent<engine::Panel>()->Depth() + 2);
}

void FacebookGetDiceView::_Close() {
  _popup->SetActive(false);
  // The layer sits in the dialog until now, and is brought home before the view is popped so that
  // it doesn't stay with the closing dialog.
  _popup->SetParent(Object(), SceneObject::Keep::Local);
  CV::ViewController::GetInstance()->PopView(this);
}
