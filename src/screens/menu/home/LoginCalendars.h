#pragma once

#include <memory>
#include <vector>

#include "app/resource/DownloadListener.h"
#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

class HelperBlueView;
class RewardIcon;
class UserLoginReward;
namespace engine {
class PictureWidget;
}

// The base of the calendars of login bonuses. The login has given today's reward already: a calendar stamps
// it, and shows it at a tap. With the option "isFromSetting" it is only looked at, and a tap leads on to the
// next calendar.
class LoginCalendarView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Cleanup() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;  // as a tap does

 protected:
  using Part = engine::Ref<engine::SceneObject>;
  using Records = std::vector<std::shared_ptr<UserLoginReward>>;
  struct Day {
    Part object, stamp, marker;
    engine::Ref<engine::Label> label;
    engine::Ref<RewardIcon> icon = {};
  };

  // Copies of the layout's folder, below the panel.
  void _BuildDays(const std::string& folder, const std::vector<engine::Vector3>& places, const char* text,
                  const char* outline);
  void _BuildBackdrop();
  void _Fill(const Records& records);
  // Waits, and drops today's stamp. For a look, it is there at once.
  engine::Routine _StampToday(double delay);
  engine::Ref<HelperBlueView> _MakeGuide(const char* text, const char* girlLayer, const char* bubbleLayer);
  // The options of the event calendar that follows a look at this one, if one does.
  virtual std::optional<CV::ViewOptions> _NextToReview() const = 0;

  ScreenLayout _layout;
  Part _panel;
  std::vector<Day> _days;
  bool _isClickedButton = false;

 private:
  void _Close(engine::Action<> afterwards);

  Records _records;
  std::optional<size_t> _today;
  engine::Ref<HelperBlueView> _helperBlueView;
  bool _isFromSetting = false;
};

// The seven days that go round and round.
class LoginDailyBonusView : public LoginCalendarView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnEnter() override;
  engine::Routine OnTransitionIn() override;

 private:
  std::optional<CV::ViewOptions> _NextToReview() const override;
};

// Up to sixteen days of an event or a comeback, as the option "type" says. Its title and its guide are
// pictures from the server, and it works without them.
class LoginEventBonusView : public LoginCalendarView, public IDownloadListener {
 public:
  enum class RewardType : int32_t { NormalEvent, ReverseLogin };
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  engine::Routine OnTransitionIn() override;
  void OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> assetResult) override;

 private:
  std::optional<CV::ViewOptions> _NextToReview() const override;

  RewardType _currentType = RewardType::NormalEvent;
  std::string _titleUrl;
  engine::Ref<engine::PictureWidget> titlePIC;
};
