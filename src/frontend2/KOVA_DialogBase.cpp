/*
 * Pops a dialog in, fills its texts, contents and buttons, and pops it out again. OnCreated starts
 * the entrance, binds the corner button and asks for a mask; the SetUpDialog overloads then decide
 * which buttons show and what they run. Plain actions have to close the dialog themselves, whereas
 * SetUpChoice wraps its actions so that the dialog closes first. PopOut destroys the object when
 * its animation ends, and OnDestroyed removes the mask, also when the manager destroys the dialog
 * directly.
 */
#include "frontend2/KOVA_DialogBase.h"

#include "engine/animation/Tween.h"
#include "engine/canvas/CanvasImage.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "ui/dialog/DialogOrder.h"

using Common::Locale;
using engine::Tween;

DESCRIBE(KOVA_DialogBase, engine::Component, {"panel", &KOVA_DialogBase::m_Dialog_BackImage},
         {"fade", &KOVA_DialogBase::m_Dialog_BackImage_Canvas}, {"head", &KOVA_DialogBase::m_HeaderText},
         {"message", &KOVA_DialogBase::m_MainText}, {"contents", &KOVA_DialogBase::m_ContentsParent},
         {"enterText", &KOVA_DialogBase::m_Dialog_EnterButtonText},
         {"resetText", &KOVA_DialogBase::m_Dialog_ResetButtonText},
         {"canselText", &KOVA_DialogBase::m_Dialog_CanselButtonText},
         {"close", &KOVA_DialogBase::m_Dialog_CloseButton}, {"enter", &KOVA_DialogBase::m_Dialog_EnterButton},
         {"reset", &KOVA_DialogBase::m_Dialog_ResetButton},
         {"cansel", &KOVA_DialogBase::m_Dialog_CanselButton})

namespace {

constexpr double PopSeconds = 0.5;

// Old listeners go first, so that setting a button up again replaces its action instead of adding
// a second one to the same press.
void Bind(const engine::Ref<engine::CanvasButton>& button, const engine::Action<>& action) {
  button->Object()->SetActive(true);
  button->RemoveListeners();
  button->onClick.Add(action);
}

// Only the sprite's name changes and the atlas stays, so the sprite has to be in the atlas that
// the button already uses.
void Paint(const engine::Ref<engine::CanvasButton>& button, const char* sprite) {
  auto image = button->Object()->GetComponent<engine::CanvasImage>();
  image->SetSprite({image->GetSprite().atlas, sprite});
}

}  // namespace

void KOVA_DialogBase::OnCreated() {
  engine::Ref<engine::SceneObject> panel = m_Dialog_BackImage->Object();
  // Read before the panel is set to zero, because the entrance grows to this scale and PopOut
  // starts from it.
  m_DefaultScale = panel->LocalScale();
  panel->SetLocalScale({0, 0, 0});
  Tween::Scale(panel, m_DefaultScale, PopSeconds)->SetEase(engine::Ease::OutBack);
  _Fade(0, 1);
  // These are defaults: a later call replaces only the labels for which it has a text.
  SetUpDialogButtonText(Locale::Get("LABEL_OK"), Locale::Get("LABEL_CANCEL"), Locale::Get("LABEL_RESET"));
  m_Dialog_CloseButton->onClick.Add({this, &KOVA_DialogBase::PopOut});
  m_WIDAMask = KOVA_Manager::Instance()->InstanceWIDAMask(2);
  DialogOrder::OpenedOnCanvas(Object());
}

void KOVA_DialogBase::OnDestroyed() {
  // The mask hangs under the manager's mask parent, not under this object, so it needs its own
  // destruction.
  engine::Destroy(m_WIDAMask);
}

void KOVA_DialogBase::SetUpDialog(const std::string& headtext, const std::string& maintext,
                                  const Content& content, const engine::Action<>& onEnter,
                                  const engine::Action<>& onReset, const engine::Action<>& onCansel) {
  m_HeaderText->SetText(headtext);
  m_HeaderText->Object()->Parent()->SetActive(!headtext.empty());  // its ribbon
  m_MainText->SetText(maintext);
  if (maintext.empty()) m_MainText->Object()->SetActive(false);
  SetUpDialog(content);
  // Reset and Cancel are hidden here because the overload called below hides only Enter before it
  // shows the buttons that have an action.
  m_Dialog_ResetButton->Object()->SetActive(false);
  m_Dialog_CanselButton->Object()->SetActive(false);
  SetUpDialog(onEnter ? onEnter : engine::Action<>(this, &KOVA_DialogBase::PopOut), onReset, onCansel);
}

void KOVA_DialogBase::SetUpDialog(const engine::Action<>& onEnter, const engine::Action<>& onReset,
                                  const engine::Action<>& onCansel) {
  // Reset and Cancel keep their state when they get no action. After a plain DialogPush both are
  // hidden, so a call with Enter and Cancel leaves Reset hidden.
  EnterButtonActive(false);
  if (onEnter) Bind(m_Dialog_EnterButton, onEnter);
  if (onReset) Bind(m_Dialog_ResetButton, onReset);
  if (onCansel) Bind(m_Dialog_CanselButton, onCansel);
}

// Both actions are wrapped, and a wrapper is never empty, so Cancel shows even when no onCansel is
// given.
void KOVA_DialogBase::SetUpChoice(const engine::Action<>& onEnter, const engine::Action<>& onCansel) {
  auto closing = [this](const engine::Action<>& action) {
    return engine::Action<>{this, [this, action] {
                              // If two fingers press Enter and Cancel together, the first press
                              // sets _popsOut and the second one ends here, so just one action
                              // runs.
                              if (_popsOut) return;  // by another finger
                              // This only starts the animation. The object lives on for
                              // PopSeconds, so the action can still run after it.
                              PopOut();
                              action();
                            }};
  };
  SetUpDialog(closing(onEnter), {}, closing(onCansel));
}

engine::Ref<engine::SceneObject> KOVA_DialogBase::SetUpDialog(const Content& content) {
  // Without content, m_Contents and the parent stay as they were.
  if (!content) return {};
  m_ContentsParent->SetActive(true);
  // A further call adds another copy under the same parent, and GetContents then returns the
  // latest.
  m_Contents = content->Make(m_ContentsParent);
  return m_Contents;
}

void KOVA_DialogBase::SetUpDialogButtonText(const std::string& enter, const std::string& cansel,
                                            const std::string& reset) {
  if (!enter.empty()) m_Dialog_EnterButtonText->SetText(enter);
  if (!cansel.empty()) m_Dialog_CanselButtonText->SetText(cansel);
  if (!reset.empty()) m_Dialog_ResetButtonText->SetText(reset);
}

void KOVA_DialogBase::HighlightButtons(bool enter, bool cansel) {
  // Both buttons are painted on each call, so (false, true) moves the OK look from Enter to
  // Cancel.
  Paint(m_Dialog_EnterButton, enter ? "BTN_OK@NORMAL" : "BTN_CANCEL@NORMAL");
  Paint(m_Dialog_CanselButton, cansel ? "BTN_OK@NORMAL" : "BTN_CANCEL@NORMAL");
}

void KOVA_DialogBase::ReddenCanselButton() {
  // HighlightButtons paints the same button, so the later of the two calls decides its look.
  Paint(m_Dialog_CanselButton, "BTN_RED@NORMAL");
}

void KOVA_DialogBase::CloseButtonActive(bool isCansel) {
  m_Dialog_CloseButton->Object()->SetActive(isCansel);
}

void KOVA_DialogBase::EnterButtonActive(bool isActive) {
  m_Dialog_EnterButton->Object()->SetActive(isActive);
}

void KOVA_DialogBase::PopOut() {
  // The first call finds false and goes on; later ones find true, and neither restart the
  // animation nor destroy the object twice.
  if (std::exchange(_popsOut, true)) return;
  m_Dialog_BackImage_Canvas->SetTakesTouches(false);  // it has its answer
  engine::Ref<engine::SceneObject> panel = m_Dialog_BackImage->Object();
  // A dialog closed during its entrance is still below full size; this lets the shrinking start
  // from the full scale.
  panel->SetLocalScale(m_DefaultScale);
  const engine::Action<> vanish{this, [this] { engine::Destroy(Object()); }};
  Tween::Scale(panel, {0, 0, 0}, PopSeconds)->SetEase(engine::Ease::Linear)->OnComplete(vanish);
  _Fade(1, 0);
}

void KOVA_DialogBase::_Fade(float from, float to) {
  m_Dialog_BackImage_Canvas->SetAlpha(from);
  Tween::To(m_Dialog_BackImage_Canvas, &engine::CanvasGroup::Alpha, &engine::CanvasGroup::SetAlpha, to,
            PopSeconds);
}
