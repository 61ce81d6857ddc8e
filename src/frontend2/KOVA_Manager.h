#pragma once

#include "frontend2/KOVAWebView.h"
#include "frontend2/KOVA_BaseVIew.h"
#include "frontend2/KOVA_DialogBase.h"
#include "frontend2/SingletonDontDestory.h"

namespace engine {
class Panel;
}

// Opens and closes the screens and dialogs of the canvas front end, which lies above the first one. All of
// them are children of its object.
class KOVA_Manager : public SingletonDontDestory<KOVA_Manager> {
 public:
  using Template = std::shared_ptr<engine::Template>;
  static const engine::ClassInfo& Class();

  // A new screen. Unless `AddView`, the others close first. None, and a line in the log, for a template
  // without a canvas.
  engine::Ref<KOVA_BaseVIew> InstanceView(const Template& view, bool AddView);
  // For a screen that closes itself while others stay.
  void SelectViewDelete(engine::Ref<KOVA_BaseVIew> thisview);
  void ViewDelete();      // closes all screens
  void ChildAllDelete();  // and all dialogs
  // Switches the open screens off, for a page that lies over theirs, and takes them back in place of its own.
  std::vector<engine::Ref<KOVA_BaseVIew>> PutAside();
  void BringBack(std::vector<engine::Ref<KOVA_BaseVIew>> views);
  static void ClearPage();  // and the panel of a web page

  // The caller may go on setting it up. See `KOVA_DialogBase`.
  engine::Ref<KOVA_DialogBase> DialogPush(const std::string& headtext, const std::string& maintext,
                                          const Template& content = {}, const engine::Action<>& onEnter = {},
                                          const engine::Action<>& onReset = {},
                                          const engine::Action<>& onCansel = {});
  void DialogDelete();  // closes all dialogs at once

  engine::Ref<KOVAWebView> OpenWebView(const std::string& url, const engine::Action<>& closeAction,
                                       bool toggleActive);

  // Keeps the first front end from touches until it is destroyed. An alpha above 1 leaves that of the
  // template.
  engine::Ref<engine::SceneObject> InstanceWIDAMask(float alpha);
  const std::vector<engine::Ref<engine::Panel>>& Masks() const { return _masks; }  // some may be gone

  engine::Ref<engine::SceneObject> m_WIDAMaskParent;
  Template m_DialogBase, m_MaskCollider;
  engine::Ref<KOVAWebView> m_webView;

 private:
  std::vector<engine::Ref<KOVA_BaseVIew>> m_ViewList;
  std::vector<engine::Ref<KOVA_DialogBase>> m_DialogList;
  std::vector<engine::Ref<engine::Panel>> _masks;
};
