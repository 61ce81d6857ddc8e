/*
 * Keeps the story lists of tutors, at most one for each, since SetData drops the former list
 * before adding the new one.
 */
#include "data/cards/CharaStoryData.h"

#include "data/records/RecordList.h"

DESCRIBE(CharaStoryData, engine::Component)

std::shared_ptr<CharaStoryListItemData> CharaStoryListItemData::FromJson(std::string_view json) {
  auto story = std::make_shared<CharaStoryListItemData>();
  Record(json, 9)(story->id, story->title, story->tutor_id, story->req_tutor_id_list, story->wave,
                  story->event_id, story->req_level, story->reward, story->state);
  // Zeros are no tutor ids, so they don't count as requirements.
  std::erase(story->req_tutor_id_list, 0);
  // Any state other than Open is treated as Close.
  if (story->state != Open) story->state = Close;
  return story;
}

// A list with a dest_level of 20 answers for level 20 or 25, but level 19 gets null.
std::shared_ptr<CharaStoryListData> CharaStoryData::GetData(int32_t tutor_master_id, int32_t level) const {
  for (const auto& list : _chara_story_data)
    if (list->tutor_master_id == tutor_master_id && list->dest_level <= level) return list;
  return nullptr;
}

std::shared_ptr<CharaStoryListData> CharaStoryData::SetData(int32_t tutor_master_id, int32_t now_level,
                                                            const std::vector<std::string>& records) {
  std::erase_if(_chara_story_data,
                [=](const auto& list) { return list->tutor_master_id == tutor_master_id; });
  return _chara_story_data.emplace_back(std::make_shared<CharaStoryListData>(CharaStoryListData{
      tutor_master_id, now_level, ReadRecords<CharaStoryListItemData>(records, "characterStory")}));
}
