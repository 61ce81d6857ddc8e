#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Template.h"

// A dialog of the canvas front end: a head line, a message, a place for more, and up to three buttons beside
// the one in the corner. `KOVA_Manager::DialogPush` opens it.
class KOVA_DialogBase : public engine::Component {
 public:
  using Content = std::shared_ptr<engine::Template>;
  static const engine::ClassInfo& Class();

  // Everything anew. Without actions, only Enter is there and closes it.
  void SetUpDialog(const std::string& headtext, const std::string& maintext, const Content& content = {},
                   const engine::Action<>& onEnter = {}, const engine::Action<>& onReset = {},
                   const engine::Action<>& onCansel = {});
  // Shows and binds the buttons that get an action. Those close the dialog themselves, by `PopOut`.
  void SetUpDialog(const engine::Action<>& onEnter, const engine::Action<>& onReset,
                   const engine::Action<>& onCansel);
  // Enter and Cancel both close it, and then run their action.
  void SetUpChoice(const engine::Action<>& onEnter, const engine::Action<>& onCansel = {});
  // Places a copy and returns it; none without content.
  engine::Ref<engine::SceneObject> SetUpDialog(const Content& content);
  // An empty text changes nothing.
  void SetUpDialogButtonText(const std::string& enter, const std::string& cansel, const std::string& reset);
  // Which of the two stands out as the one to press; without this, Enter does.
  void HighlightButtons(bool enter, bool cansel);
  void ReddenCanselButton();  // it gives something up instead of leading back
  void CloseButtonActive(bool isCansel);
  void EnterButtonActive(bool isActive);

  engine::Ref<engine::SceneObject> GetContents() const { return m_Contents; }
  void SetContents(engine::Ref<engine::SceneObject> contents) { m_Contents = contents; }

  void PopOut();  // closes it

  void OnCreated() override;
  void OnDestroyed() override;

  // Its parts, from the template.
  engine::Ref<engine::CanvasRect> m_Dialog_BackImage;  // the panel that pops in and out
  engine::Ref<engine::CanvasGroup> m_Dialog_BackImage_Canvas;
  engine::Ref<engine::CanvasText> m_HeaderText, m_MainText;
  engine::Ref<engine::SceneObject> m_ContentsParent;
  engine::Ref<engine::CanvasText> m_Dialog_EnterButtonText, m_Dialog_ResetButtonText,
      m_Dialog_CanselButtonText;
  engine::Ref<engine::CanvasButton> m_Dialog_CloseButton, m_Dialog_EnterButton, m_Dialog_ResetButton,
      m_Dialog_CanselButton;

 private:
  void _Fade(float from, float to);

  engine::Vector3 m_DefaultScale;
  engine::Ref<engine::SceneObject> m_WIDAMask;  // keeps the screens behind it from touches
  engine::Ref<engine::SceneObject> m_Contents;
  bool _popsOut = false;
};
