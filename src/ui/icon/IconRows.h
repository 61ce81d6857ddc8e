#pragma once

#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"

class CardIcon;
class Content;
class DialogInfo;
class RewardIcon;
class Tutor;

// Icons on a line of a dialog. They go back to their pools when it is dismissed, before a `dismissCallback`
// that was set earlier runs; one that is set later would take the place of that.
struct IconRows {
  using Line = engine::Ref<engine::SceneObject>;

  // Up to ten, five in a row.
  static std::vector<engine::Ref<CardIcon>> AddTutors(DialogInfo& dialog,
                                                      const std::vector<std::shared_ptr<Tutor>>& tutors);
  static std::vector<engine::Ref<RewardIcon>> AddContents(
      DialogInfo& dialog, const std::vector<std::shared_ptr<Content>>& contents, bool showAmounts = true);

  // For another arrangement: an empty line, and icons on it.
  static Line AddLine(DialogInfo& dialog, int width, int height);
  static engine::Ref<CardIcon> Put(const Line& line, std::shared_ptr<Tutor> tutor, engine::Vector3 place);
  static engine::Ref<RewardIcon> Put(const Line& line, std::shared_ptr<Content> content,
                                     engine::Vector3 place);
};
