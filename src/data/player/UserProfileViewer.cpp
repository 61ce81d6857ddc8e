/*
 * Turns the reply's card lists into objects for display and reads one text preference at start.
 */
#include "data/player/UserProfileViewer.h"

#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/records/RecordList.h"
#include "engine/platform/Preferences.h"

DESCRIBE(UserProfileViewer, engine::Component, {"playerprefs_value", &UserProfileViewer::_playerprefs_value},
         {"tutorInventory", &UserProfileViewer::_tutorInventory},
         {"heroInventory", &UserProfileViewer::_heroInventory})

void UserProfileViewer::OnStarted() {
  _playerprefs_value = engine::Preferences::GetText("Localization", "0");
}
void UserProfileViewer::UpdateTutorInventory(const Server::Json::TextList& records) {
  // The whole inventory is replaced: an absent list leaves it empty, and a record that can't be
  // read is logged and left out.
  _tutorInventory = ReadRecords<Tutor>(records, "tutorInventory");
}
void UserProfileViewer::UpdateHeroInventory(const Server::Json::TextList& records) {
  _heroInventory = ReadRecords<Hero>(records, "heroInventory");
}
