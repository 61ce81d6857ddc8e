#pragma once

#include "data/game/Content.h"
#include "foundation/objects/SceneSingleton.h"

// One of a character's stories.
struct CharaStoryListItemData {
  enum Status : int32_t { Close = 0, Open = 1 };
  static std::shared_ptr<CharaStoryListItemData> FromJson(std::string_view json);

  int32_t id = 0;
  std::string title = "no-name";
  int32_t tutor_id = 0;
  std::vector<int32_t> req_tutor_id_list;  // tutors that the player must own
  int32_t wave = 0, event_id = 0, req_level = 0;
  std::shared_ptr<Content> reward;  // null without one
  Status state = Close;
};

// The stories of a character, as they were at a story level of the player.
struct CharaStoryListData {
  int32_t tutor_master_id = 0;
  int32_t dest_level = 0;
  std::vector<std::shared_ptr<CharaStoryListItemData>> list_data;
};

// The story lists that the server has sent in this run.
class CharaStoryData : public SceneSingleton<CharaStoryData> {
 public:
  static const engine::ClassInfo& Class();

  // Null for a level below that of the stored list, and without one.
  std::shared_ptr<CharaStoryListData> GetData(int32_t tutor_master_id, int32_t level) const;
  std::shared_ptr<CharaStoryListData> SetData(int32_t tutor_master_id, int32_t now_level,
                                              const std::vector<std::string>& records);

 private:
  std::vector<std::shared_ptr<CharaStoryListData>> _chara_story_data;
};
