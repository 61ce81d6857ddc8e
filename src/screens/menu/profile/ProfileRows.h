#pragma once

#include "ui/layout/ScreenLayout.h"

class Card;
class CardIcon;
class UserPortfolio;

// Card icons that a screen has borrowed.
class ProfileIcons {
 public:
  // As wide as the layer, and in front of it. Without a card it is an empty slot.
  engine::Ref<CardIcon> Add(ScreenLayout::Object parent, const PsdUIRectInfo& layer, engine::Vector3 place,
                            const std::shared_ptr<Card>& card);
  void GiveBack();

 private:
  std::vector<engine::Ref<CardIcon>> _icons;
};

// The layout "player_info": the rows of a profile, with the buttons that change them.
class ProfileRows {
 public:
  // What is shown.
  struct InfoData {
    std::shared_ptr<Card> favourite, helper;  // or none
    std::string name, level, message, uid;
    std::string combo_num, damage_num, ball_num, tutor_num;
  };

  // The player's own.
  static InfoData OwnData();
  static std::shared_ptr<UserPortfolio> OwnPortfolio();  // an empty one until the server has told
  static std::shared_ptr<Card> OwnCard(uint32_t uid, int32_t type);

  void Build(ScreenLayout::Object screen);
  void Show(const InfoData& data);
  void ShowMessage(const std::string& text) const;
  void ShowButtons(bool visible) const;
  void GiveBackIcons() { _icons.GiveBack(); }

  const ScreenLayout& Layout() const { return _layout; }

 private:
  ScreenLayout _layout;
  std::vector<ScreenLayout::Object> _buttons;
  ProfileIcons _icons;
};
