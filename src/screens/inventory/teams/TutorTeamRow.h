#pragma once

#include <array>
#include <string>

#include "ui/icon/CardIconLong.h"

class ScreenLayout;
class UserTeam;

// The five tall icons of a tutor team, in its editor and before a raising run.
class TutorEditTeamViewTeam : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  struct Places {  // the layers' names, around the numbers 1 to 5
    std::string before, after;
  };

  void BorrowIcons(const ScreenLayout& layout, const Places& places, const engine::Action<bool>& onSwipe);
  void ReturnIcons();
  void ShowTutorTeam(const UserTeam* team);  // null: empty places
  std::string EventBonusText() const;

  std::array<engine::Ref<CardIconLong>, 5> member;
  float bonus = 0, eventBonus = 0;  // of all its members
};
