/*
 * Makes the screens and dialogs of the canvas front end from templates, beneath its own object,
 * and keeps them in lists so that they can be closed together. Screens and dialogs may also close
 * themselves, so the lists can hold references to destroyed objects, which the loops test for or
 * erase. PutAside and BringBack hand the list of screens to a caller and back, so that one page
 * can lie over another. Masks are made here too, but whoever asks for one destroys it.
 */
#include "frontend2/KOVA_Manager.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/platform/Log.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/SpriteWidget.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(KOVA_Manager, engine::Component, {"maskParent", &KOVA_Manager::m_WIDAMaskParent},
         {"dialog", &KOVA_Manager::m_DialogBase}, {"mask", &KOVA_Manager::m_MaskCollider},
         {"webView", &KOVA_Manager::m_webView})

namespace {

constexpr float WindowX = 900, WindowY = 1600;

// What stays for good.
constexpr std::string_view FixedTags[] = {"KOVA_WebView", "KOVA_Header", "KOVA_Loading"};

}  // namespace

Ref<KOVA_BaseVIew> KOVA_Manager::InstanceView(const Template& view, bool AddView) {
  // The list is emptied before the walk, because a screen's Exit may call SelectViewDelete, which
  // would erase from the vector being walked.
  if (!AddView)
    for (const Ref<KOVA_BaseVIew>& old : std::exchange(m_ViewList, {}))
      if (old) old->Exit();
  Ref<engine::Canvas> canvas = view ? view->Root()->GetComponent<engine::Canvas>() : nullptr;
  if (!canvas) {
    engine::Log::Error("キャンバスを付与してください");
    return {};
  }
  // Set on the template's own canvas, so that the values are in place before the copy is made.
  canvas->SetDesign({WindowX, WindowY}, 1);
  canvas->locksWithWidgets = true;
  const Ref<SceneObject> screen = view->Make(Object());
  m_ViewList.push_back(screen->GetComponent<KOVA_BaseVIew>());
  DialogOrder::OpenedScreen(screen);
  return m_ViewList.back();
}

void KOVA_Manager::SelectViewDelete(Ref<KOVA_BaseVIew> thisview) {
  // Only forgets the screen; destroying the object is left to the screen itself.
  std::erase(m_ViewList, thisview);
}

void KOVA_Manager::ViewDelete() {
  // Exit isn't called here, since the screen's OnDestroyed does that.
  for (const Ref<KOVA_BaseVIew>& view : std::exchange(m_ViewList, {}))
    if (view) engine::Destroy(view->Object());
}

std::vector<Ref<KOVA_BaseVIew>> KOVA_Manager::PutAside() {
  // Erased first, because the loop below uses each reference without a test.
  std::erase(m_ViewList, nullptr);
  for (const Ref<KOVA_BaseVIew>& view : m_ViewList) view->Object()->SetActive(false);
  return std::exchange(m_ViewList, {});
}

void KOVA_Manager::BringBack(std::vector<Ref<KOVA_BaseVIew>> views) {
  ViewDelete();
  // Some may have been destroyed while they were aside, for instance by ChildAllDelete, which also
  // reaches screens that are switched off.
  std::erase(views, nullptr);
  for (const Ref<KOVA_BaseVIew>& view : views) view->Object()->SetActive(true);
  m_ViewList = std::move(views);
}

void KOVA_Manager::ChildAllDelete() {
  // Walks a copy, as destroying a child may change the list of children.
  for (SceneObject* child : std::vector(Object()->Children()))
    if (std::find(std::begin(FixedTags), std::end(FixedTags), child->Tag()) == std::end(FixedTags))
      engine::Destroy(Ref<SceneObject>(child));
  m_ViewList.clear();
  m_DialogList.clear();
}

void KOVA_Manager::ClearPage() {
  Ref<KOVA_Manager> manager = Instance();
  if (!manager) return;
  manager->ChildAllDelete();
  // The panel is used again for the next page, so it is closed and not destroyed.
  manager->m_webView->Exit();
}

Ref<KOVA_DialogBase> KOVA_Manager::DialogPush(const std::string& headtext, const std::string& maintext,
                                              const Template& content, const engine::Action<>& onEnter,
                                              const engine::Action<>& onReset,
                                              const engine::Action<>& onCansel) {
  Ref<KOVA_DialogBase> dialog = m_DialogBase->Make(Object())->GetComponent<KOVA_DialogBase>();
  dialog->SetUpDialog(headtext, maintext, content, onEnter, onReset, onCansel);
  // Dialogs that pop out by themselves stay listed as empty references until DialogDelete or
  // ChildAllDelete clears the list.
  m_DialogList.push_back(dialog);
  return dialog;
}

void KOVA_Manager::DialogDelete() {
  for (const Ref<KOVA_DialogBase>& dialog : std::exchange(m_DialogList, {}))
    if (dialog) engine::Destroy(dialog->Object());
}

Ref<KOVAWebView> KOVA_Manager::OpenWebView(const std::string& url, const engine::Action<>& closeAction,
                                           bool toggleActive) {
  m_webView->Open(url, closeAction, toggleActive);
  return m_webView;
}

Ref<SceneObject> KOVA_Manager::InstanceWIDAMask(float alpha) {
  Ref<SceneObject> mask = m_MaskCollider->Make(m_WIDAMaskParent);
  // An alpha of 0.5 is applied as it is, while 2, which the dialogs pass, keeps the template's
  // own.
  if (alpha <= 1) mask->GetComponentBelow<engine::SpriteWidget>()->SetAlpha(alpha);
  // Dropping destroyed masks at each new one keeps the list from growing.
  std::erase(_masks, nullptr);
  _masks.push_back(mask->GetComponent<engine::Panel>());
  return mask;
}
