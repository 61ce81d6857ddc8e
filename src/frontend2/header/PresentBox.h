#pragma once

#include <vector>

#include "engine/canvas/CanvasText.h"

class PresentIcon;
class ScrollContent;

// The dialog in which the player receives presents, one by one or all at once. It stands on the dialog's
// object.
class PresentBox : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static void Open(bool playVoice);  // once the server has told what waits
  static void ReceiveAll();          // asks first

 private:
  static void _Show(bool playVoice);
  void _AddRows();
  void _ShowCount();
  void _OnEnter();
  int _OpenCount() const;

  engine::Ref<ScrollContent> _list;
  engine::Ref<engine::CanvasText> _countText;
  std::vector<engine::Ref<PresentIcon>> _rows;  // those that were received are gone
};
