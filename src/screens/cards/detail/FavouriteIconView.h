#pragma once

#include "data/game/GameEnums.h"
#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

// A dialog with the five marks for favourites, to which no door leads. It begins at the option "Icon", and
// tells "callback" the choice.
class FavouriteIconView : public FolderDialogView {
 public:
  using Chosen = engine::Action<Game::FavouriteIcon>;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _Select(Game::FavouriteIcon icon);

  ScreenLayout _layout;
  Game::FavouriteIcon _currentIcon = Game::FavouriteIcon::none;
  Chosen _cb;
};
