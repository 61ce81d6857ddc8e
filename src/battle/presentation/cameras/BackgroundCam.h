#pragma once

#include "engine/drawing/Camera.h"

namespace GP {

// The camera that clears the window behind the screens. A battle switches it off: its 3D camera does that.
class BackgroundCam : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<BackgroundCam> instance();

  void SetActive() { _myCam->SetEnabled(true); }
  void SetInactive() { _myCam->SetEnabled(false); }

  void OnCreated() override;

 private:
  engine::Ref<engine::Camera> _myCam;
};

}  // namespace GP
