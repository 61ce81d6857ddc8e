#pragma once

#include "engine/scene/SceneObject.h"

// Small operations on what was built from layouts.
class PsdUITools {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  static int GetUILayerMask();  // the layer's number
  static Object CreateUIGameObject(const std::string& name);

  // Adds to the depth of every panel on and below an object; of every widget where the object has no panel.
  static void AdjustDepth(Object go, int adjustment);
  // Of every widget of one kind.
  template <class T>
  static void AdjustDepth(Object go, int adjustment) {
    if (!go) return;
    for (const engine::Ref<T>& widget : go->GetComponentsBelow<T>(true))
      widget->SetDepth(widget->Depth() + adjustment);
  }
  static void BringUILabelForward(Object go);  // before the pictures
  // Puts an object below another one, before what is there. On the screen it stays where it is.
  static void AddWidget(Object go, Object widget);
  // In front of everything else below the root.
  static void BringForward(Object go, Object root);
  // Renumbers the panels on and below the root from 0; equal depths stay equal.
  static void NormalizePanelDepths(Object root);

  // The box around the widgets on and below an object, in the space of another one. Of a panel that clips,
  // only its clip area counts. A widget that was measured while it was scaled gets its full size back.
  static engine::Bounds CalculateRelativeWidgetBounds(Object relativeTo, Object content,
                                                      bool considerInactive, bool considerChildren = true);
  // 100 without an object.
  static float GetUnKnownObjectHeightAccurate(Object go, bool considerInactive);
  static int GetUnKnownObjectHeight(Object go, bool considerInactive);
  static int GetUnKnownObjectWidth(Object go, bool considerInactive);
  static engine::Vector3 GetChildrenCenter(Object go, bool considerInactive);
  // Moves the children so that their widgets are centred on the object, and returns the centre that they had.
  static engine::Vector3 SetChildrenAlignToCenter(Object go);
  // Puts a folder at the origin of its parent. What is in it stays where it is.
  static void MoveOriginToZero(Object folder);
};
