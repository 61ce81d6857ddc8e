#pragma once

#include "frontend2/KOVA_BaseVIew.h"

class BaseView;
namespace engine {
class CanvasGroup;
}

// A canvas screen that fills the page of a screen of widgets, its host. It would cover any other, so it hides
// while one lies above the host, and closes when one takes the host's place.
class AdventurePage : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();

  void Exit() override;
  void OnLateUpdate() override;

 protected:
  // The page appears now. The host has just brought a background, which this may replace.
  virtual void _OnHostEntered() {}

 private:
  void _FindHost();
  bool _IsCovered() const;

  engine::Ref<engine::CanvasGroup> _fade;
  engine::Ref<BaseView> _host;
  bool _hasHost = false, _isClosing = false;
};
