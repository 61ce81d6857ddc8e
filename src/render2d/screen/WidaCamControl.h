#pragma once

#include "engine/drawing/Camera.h"
#include "engine/widgets/WidgetRoot.h"
#include "foundation/events/MyEvent.h"

// Fits the first user interface to the screen: black bands above and below the design where the screen is
// taller, pictures at its sides and over the bands where it is wide. Two panels lie above all screens, for
// whatever has to.
class WidaCamControl : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<WidaCamControl> instance();  // none before the scene has one

  // The size of the screen in pixels that it was last fitted to.
  static float wholeScreenWidth();
  static float wholeScreenHeight();

  engine::Ref<engine::WidgetRoot> uiRoot;
  engine::Ref<engine::Camera> myCam;
  engine::Ref<engine::SceneObject> overlayPanelGO;   // the upper one, with the bands
  engine::Ref<engine::SceneObject> overlayPanel2GO;  // with the pictures
  MyEvent<> screenChangeEvent{2};                    // after each fitting
  float camWorldHeight = 2;                          // of the design's height, in the world

  void Reset();  // fits everything anew
  void ResetIfScreenChanged();
  // Shows the upper panel while something on it is shown.
  void CalcSetActive();

  void OnCreated() override;
  void OnStarted() override { Reset(); }

 private:
  struct Band {
    engine::Ref<engine::SceneObject> go;
    std::shared_ptr<engine::Mesh> mesh;
  };
  engine::Ref<engine::SceneObject> _MakePanel(const char* name, int depth);
  void _DrawBorder();
  void _ReCalcCamViewPort(float heightToWidth);

  Band _top, _bottom;
  bool _isDrawBorder = false;
  bool _isIncludeLeftRight = false;  // the screen was wide at the beginning
};
