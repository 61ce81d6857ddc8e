#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/platform/Storage.h"
#include "engine/scene/Scene.h"
#include "foundation/formats/MCSVFile.h"
#include "story/stage/DramaOption.h"
#include "story/view/DramaView.h"
#include "support/Player.h"
#include "ui/list/SimpleListPrefab.h"

// A player who reads stories. They end in front of an empty screen, and `endings` has what their callers
// heard.
class Reader : public Player {
 public:
  static constexpr int32_t Written = 900;

  explicit Reader(TestServer& server, const LoggedIn& who = {.phone = {.draws = false}})
      : Player(server, who) {
    skipsStories = false;
  }

  // Rows of a script on this phone, which has the id `Written`.
  static void Writes(const std::string& rows) {
    engine::Storage::Write(CV::MCSVFile::CSVPath() + "Story/Talk_900.csv",
                           "position,command,content\n" + rows);
  }
  DramaController::Completed Caller() {
    return [this](int32_t, int32_t ending) { endings.push_back(ending); };
  }
  void Begins(int32_t id) {
    endings.clear();
    DramaController::GetInstance()->StartScenario(id, Caller());
    GetDrive().WaitFor([] { return DramaView::Open() && DramaView::Open()->IsReady(); });
    GetDrive().Frame(2);
  }
  void Begins(const std::string& rows) {
    Writes(rows);
    Begins(Written);
  }

  static engine::Ref<engine::SceneObject> Part(const std::string& path) {
    return DramaView::Open()->Object()->Find(path);
  }
  // The bubble in front; none while nobody speaks.
  static engine::Ref<DialogBubble> Bubble() { return Part("FrontPanel")->GetComponentBelow<DialogBubble>(); }
  static std::vector<std::string> Answers() {
    std::vector<std::string> answers;
    if (Part("dramaOption")->Active())
      for (const auto& row : Part("dramaOption")->GetComponent<DramaOption>()->listPrefab->GetShowItems())
        answers.push_back(row.As<DramaOptionItem>()->info.content);
    return answers;
  }

  void TapsOn() { GetDrive().Tap({320, 480}); }
  // Until a line stands complete, or a choice is asked for, or the caller has been told.
  bool WaitsForTurn() {
    return GetDrive().WaitFor(
        [this] {
          if (!endings.empty() || !Answers().empty()) return true;
          const engine::Ref<DialogBubble> bubble = Bubble();
          return bubble && !bubble->contentL->Text().empty() && bubble->contentL->ShownCharacters() < 0;
        },
        20);
  }
  // Taps on until this text stands complete.
  bool ReadsUpTo(const std::string& text) {
    for (int taps = 0; taps < 200 && WaitsForTurn() && endings.empty(); ++taps) {
      if (Bubble() && Bubble()->contentL->Text().find(text) != std::string::npos) return true;
      TapsOn();
    }
    return false;
  }
  // Gives this answer, or the last there is, at the first choice, and the last at all others.
  bool ReadsToTheEnd(size_t answer = 0) {
    for (int taps = 0; taps < 2000 && endings.empty(); ++taps) {
      if (std::vector<std::string> answers = Answers(); !answers.empty())
        Taps(answers[std::min(std::exchange(answer, answers.size()), answers.size() - 1)]);
      TapsOn();
      Waits(0.1);
    }
    return !endings.empty();
  }

  std::vector<int32_t> endings;
};
