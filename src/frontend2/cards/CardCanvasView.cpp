#include "frontend2/cards/CardCanvasView.h"

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "frontend2/KOVA_Manager.h"
#include "ui/dialog/DialogOrder.h"

DESCRIBE(CardCanvasView, KOVA_BaseVIew)

engine::Ref<KOVA_BaseVIew> CardCanvasView::_Open(const std::string& name, bool addView) {
  const auto screen =
      KOVA_Manager::Instance()->InstanceView(CV::ResourceManager::GetInstance()->Load(name), addView);
  DialogOrder::Raise(screen->Object());
  return screen;
}

void CardCanvasView::OnCreated() {
  _beneath = CV::ViewController::GetInstance()->topView();
  _backBefore = std::exchange(*ViewLogic::BackButtonAction, {this, &CardCanvasView::_OnBack});
  _hasBackKey = true;
}

void CardCanvasView::OnUpdate() {
  if (_hasBackKey && _beneath && _beneath->_InternalIsInExitingStates()) Exit();
}

void CardCanvasView::Exit() {
  _ReleaseBackKey();
  engine::Destroy(Object());
}

// Whoever has taken the key since keeps it, and a screen that was left doesn't get it back. While another
// screen lies in front, the key waits with the one beneath.
void CardCanvasView::_ReleaseBackKey() {
  DialogOrder::Lower(Object());
  const bool isWaiting = _beneath && _beneath->backAction.GetOwner() == GetIdentity();
  engine::Action<>& back = isWaiting ? _beneath->backAction : *ViewLogic::BackButtonAction;
  if (!std::exchange(_hasBackKey, false) || (back && back.GetOwner() != GetIdentity())) return;
  back = _beneath && _beneath->IsInUse() ? _backBefore : engine::Action<>();
}
