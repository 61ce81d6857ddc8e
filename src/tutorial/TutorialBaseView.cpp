#include "tutorial/TutorialBaseView.h"

#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "data/game/GameConst.h"
#include "engine/widgets/PictureWidget.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/system/Debug.h"
#include "tutorial/TutorialController.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Vector2;

DESCRIBE(TutorialBlackHole, engine::Component)
DESCRIBE(TutorialBaseView, BaseView)

namespace {

constexpr Vector2 Screen{640, 1136}, Corner{320, 568};

// A widget that draws nothing and takes the touches in a rectangle.
Ref<SceneObject> AddTouchBox(const char* name, const Ref<SceneObject>& parent, engine::Rect box, int depth) {
  Ref<SceneObject> object = PsdUITools::CreateUIGameObject(name);
  object->SetParent(parent, SceneObject::Keep::Local);
  object->AddComponent<engine::Widget>()->SetDepth(depth);
  object->AddComponent<engine::TouchArea>()->SetBox(box);
  return object;
}

}  // namespace

void TutorialBlackHole::Setup(Vector2 pos, Vector2 size, Vector2 fade) {
  constexpr float Least = 0.0001f;
  _Set("_Pos_Size",
       {(pos.x - Corner.x) / Screen.x, (pos.y - Corner.y) / Screen.y, size.x / Screen.x, size.y / Screen.y});
  _Set("_View_Fade", {Screen.x, Screen.y, fade.x != 0 ? fade.x / Screen.x : Least,
                      fade.y != 0 ? fade.y / Screen.y : Least});
}

void TutorialBlackHole::SetColor(engine::Color c) {
  _Set("_TintColor", c);
}

void TutorialBlackHole::_Set(std::string_view property, engine::Color value) {
  Object()->GetComponent<engine::PictureWidget>()->GetMaterial()->SetColor(property, value);
}

void TutorialBaseView::OnLoad() {
  BaseView::OnLoad();
  explicitRenderQueue = ConstValue::TutorialSortOrder;
}

void TutorialBaseView::OnEnterDidFinish() {
  Debug::Log("おせる");
  TouchController::GetInstance()->EnableTouch(&*TutorialController::GetInstance());
}

void TutorialBaseView::OnExitDidFinish() {
  if (!TutorialController::GetInstance()->IsAnyRunning()) return;
  if (*skip_touche_conttolle < 1) {
    Debug::Log("おせない");
    TouchController::GetInstance()->DisableTouch(&*TutorialController::GetInstance());
  } else {
    Debug::Log("おせないのをスキップ");
    --*skip_touche_conttolle;
  }
}

Ref<SceneObject> TutorialBaseView::AddMask(Vector2 pos, Vector2 size, bool block) {
  if (_mask) engine::Destroy(_mask->Object());
  Ref<SceneObject> object = CV::ResourceManager::GetInstance()->Load("TutorialMask")->Make(Object());
  _mask = object->GetComponent<TutorialBlackHole>();
  _mask->Setup(pos + Corner, size, {20, 20});
  _mask->SetColor({0, 0, 0, 0.5f});
  if (block) AddMaskCollider(pos, size);
  return object;
}

void TutorialBaseView::AddMaskCollider(Vector2 pos, Vector2 size) {
  float left = pos.x - size.x / 2, right = pos.x + size.x / 2;
  float bottom = pos.y - size.y / 2, top = pos.y + size.y / 2;
  _maskcollider = PsdUITools::CreateUIGameObject("MaskCollider");
  _maskcollider->SetParent(Object(), SceneObject::Keep::Local);
  for (engine::Rect band : {engine::Rect{-Corner.x, top, Screen.x, Corner.y - top},
                            {-Corner.x, -Corner.y, Screen.x, bottom + Corner.y},
                            {right, -Corner.y, Corner.x - right, Screen.y},
                            {-Corner.x, -Corner.y, left + Corner.x, Screen.y}})
    AddTouchBox("Band", _maskcollider, band, 0);
}

Ref<SceneObject> TutorialBaseView::AddBlocker() {
  Ref<SceneObject> blocker = AddTouchBox("Blocker", Object(), {-Corner.x, -Corner.y, Screen.x, Screen.y}, -2);
  blocker->AddComponent<engine::TouchEvents>()->onClick.Add(
      engine::Action<>(this, &TutorialBaseView::OnClickScreen));
  return blocker;
}

Ref<SceneObject> TutorialBaseView::AddArrow(bool /*dirUp*/, Ref<SceneObject> parent, engine::Vector3 pos) {
  auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_Y01");
  Ref<engine::SpriteWidget> arrow = CV::ShortcutExtensions::CreateSprite(parent, atlas, "IMG_ARROW", pos);
  arrow->SetDepth(100);
  Tween::Move(arrow->Object(), pos + engine::Vector3{20, -20, 0}, 0.5)
      ->SetEase(engine::Ease::OutQuart)
      ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
  return arrow->Object();
}
