#pragma once

#include "app/state/GameState.h"
#include "app/view/BaseView.h"

class KOVA_BaseVIew;
class TitleBarView;

// The state under which a canvas screen fills the page. Whoever runs it opens that screen.
class KOVAState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  // Runs it, and opens the screen of this template in place of all others. None where the way leads
  // elsewhere, as to the login of a new day.
  static engine::Ref<KOVA_BaseVIew> Open(const std::string& screen);
  // The same for who has run it before, and had to wait for the server.
  static engine::Ref<KOVA_BaseVIew> Show(const std::string& screen);

  void Init() override;
  bool OnEnter() override;
};

// Stands beneath a canvas screen. It draws nothing, and asks for the frame and the background.
// Pushed with "BackView" = "POP", it is a page over another one, to which the back button leads.
class KOVAView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<KOVAView> Current();  // none while another view is the current one
  // Opens the canvas screen of this template over whatever is shown.
  static void Push(const std::string& screen, const CV::ViewOptions& options);

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnLeave() override;
  bool OnBackButtonEvent() override;

  // For a screen that opens now: the back button leads home.
  static engine::Routine OfferWayHome();
  // At once, and whenever it comes to the front. The options say whether there is a back button.
  void SetBackButton(bool visible, const TitleBarOptions& options);
  // For the next time that it comes to the front.
  void SetTitleBarOption(const std::string& title, int32_t titleType, bool showTitle, bool showBackButton,
                         bool showInfoButton, bool showbgImage);

  engine::Ref<TitleBarView> titleBar;

 private:
  void _GoHome();
  bool _IsOverAnother() const { return viewOptions().Get<std::string>("BackView") == "POP"; }

  engine::Ref<KOVA_BaseVIew> _ownCanvas;  // of a page over another one
  std::vector<engine::Ref<KOVA_BaseVIew>> _canvasesBeneath;
};
