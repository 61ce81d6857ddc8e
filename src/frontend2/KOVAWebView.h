#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasToggle.h"

// A page of the web. It opens in the system's browser; the panel stands in its place in the game until the
// player closes it.
class KOVAWebView : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // With the toggle, the player may choose not to see the notices again today.
  void Open(const std::string& url, const engine::Action<>& closeAction, bool toggleActive);
  // For a page that the player hasn't asked for: a button opens it.
  void Offer(const std::string& url, const engine::Action<>& closeAction);
  void SetWebView(const engine::Action<>& closeAction, bool toggleActive);  // no action keeps the old one
  void SetButtontext(const std::string& closeText);                         // an empty one keeps the old one
  void OnClickOpen();
  void OnClickClose();
  void Exit();
  void Reset();

  engine::Ref<engine::CanvasButton> closeButton;
  engine::Ref<engine::CanvasText> closeButtonText;
  engine::Ref<engine::CanvasToggle> todayOpenToggle;

 private:
  void _Show(const std::string& url, bool isOffered);
  void _SetMask(engine::Ref<engine::SceneObject> mask);

  engine::Ref<engine::SceneObject> _offer, _opened;  // one of them is shown
  std::string _url;
  engine::Action<> _closeAction;
  engine::Ref<engine::SceneObject> m_WIDAMask;
};
