/*
 * Keeps the tutors and heroes from the latest lists it was given, each update replacing one vector
 * and leaving the other alone.
 */
#pragma once

#include "foundation/objects/SceneSingleton.h"
#include "server/TextList.h"

class Hero;
class Tutor;

// Shows developers which cards the server sent last.
class UserProfileViewer : public SceneSingleton<UserProfileViewer> {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;

  void UpdateTutorInventory(const Server::Json::TextList& records);
  void UpdateHeroInventory(const Server::Json::TextList& records);

 private:
  // Read in OnStarted, so later changes of the preference don't show.
  std::string _playerprefs_value;
  std::vector<std::shared_ptr<Tutor>> _tutorInventory;
  std::vector<std::shared_ptr<Hero>> _heroInventory;
};
