#pragma once

#include "frontend2/KOVA_BaseVIew.h"

class BaseView;

// The base of canvas screens that lie over one screen of the first front end: they take its back key, and go
// when it goes.
class CardCanvasView : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();

  // A screen by the template of its class's name. Unless `addView`, the others close first.
  template <class Screen>
  static engine::Ref<Screen> Open(bool addView = false) {
    return _Open(std::string(Screen::Class().name), addView).template As<Screen>();
  }

  void OnCreated() override;
  void OnUpdate() override;
  void Exit() override;

 protected:
  virtual void _OnBack() {}
  void _ReleaseBackKey();

  engine::Ref<BaseView> _beneath;

 private:
  static engine::Ref<KOVA_BaseVIew> _Open(const std::string& name, bool addView);

  engine::Action<> _backBefore;
  bool _hasBackKey = false;
};
