#pragma once

#include "ui/dialog/FolderDialogView.h"

// Who made the game, and with what.
class CreditView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();
  void OnEnter() override;
};

// Whose rights are in it. No door leads there.
class StatementView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();
  void OnEnter() override;
};

// The links that the login has told.
class SocialLinkView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();
  void OnEnter() override;
};
