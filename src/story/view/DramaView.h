#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "app/sound/SoundIds.h"
#include "app/view/BaseView.h"
#include "story/DramaController.h"
#include "story/stage/DialogBubble.h"
#include "story/stage/DramaCharacter.h"
#include "story/view/StoryPace.h"
#include "ui/layout/PsdUIBuilder.h"

class CardIcon;
class DramaAbilityBox;
class DramaOption;
class GrowthHeaderView;
class KOVA_DialogBase;
namespace Growth {
class GrowthEventInfo;
}

// The stage on which the `DramaController`'s story is played, row by row. Its `StoryPace` knows when the next
// one follows: when nothing holds the story any more. A line holds it until a tap. Each part of the class has
// a file of its own: SetUp, Steps, Characters, Lines, Scene and Gains.
class DramaView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<DramaView> Open();  // none unless it is on the screen

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  engine::Routine OnTransitionIn() override;
  void OnEnterDidFinish() override;
  void OnLeave() override;
  void OnExit() override;
  void OnExitDidFinish() override;
  void BecomeFront() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;

  void OnClickScreen();
  void StartFastMode();
  void StopFastMode();
  void AskToSkip();    // the story waits for the answer
  void FinishDrama();  // as "END 1" would
  bool IsCGPlaying() const { return isCGPlaying; }
  void UpdateEngery();
  void EnableScenarioStoryObject(bool on);
  void CloseDialog();

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  using Sprite = engine::Ref<engine::SpriteWidget>;
  using Slot = engine::Ref<DramaCharacter>;
  static constexpr float NormalDuration = 0.3f, MaskDuration = 0.3f;
  static constexpr size_t FooterIcons = 5;

  // --- SetUp ---
  PsdUIBuilder::Widget _Layer(const std::string& name) const { return widgets.Item("UI_C09/" + name); }
  engine::Vector3 _PlaceOf(const std::string& layer) const { return _infoGroup->GetUIInfo(layer)->GetPos(0); }
  Thing _MakeChild(const std::string& name);
  void _BuildBackground();
  void _BuildFooter();
  void _BuildPanels();
  void _BuildOptions();
  void _BuildBubbles();
  void _BuildSlots();
  void _FitHeader();
  void _SetEventTitle();
  void _ShowPartners();
  void _LoadRestoreData();
  engine::Routine _Begin();

  // --- Steps ---
  void _PlayNextLine();
  bool _PlayRow();  // false where the story is over
  void _Dispatch(const DramaItem& row);
  void _Present(const DramaItem& row);
  void _Fail(const std::string& reason);
  // Holds the story until the action is called. That does nothing once the story is over.
  engine::Action<> _HoldUntil(DramaAction marker);
  void _CheckEnterNextLine(bool isMsg);
  engine::Routine DelayOnClickScreen(float seconds);
  bool _IsSkiping() const { return fastMode_ && _controller->isSkipMode(); }
  bool _IsNewSkiping() const { return fastMode_ && _controller->isNewSkipMode(); }
  void _ChooseOption(const std::vector<std::string>& texts);
  int32_t _ChooseRandom(int32_t count, int32_t time) const;
  void _Choose(int32_t index);
  void _ShowLog();
  bool _IsPaused() const;
  void _GoOn();
  engine::Routine _GoOnSoon();
  void _StopStory();
  void _EndDrama(int32_t result);
  void _Complete(int32_t result);

  // --- Characters ---
  const Slot& _SlotAt(DramaPosition position) const { return _char.at(static_cast<size_t>(position)); }
  // The place itself. For `ALL`, of the middle and the right one those that pass the test, and then the left.
  std::vector<DramaPosition> _Places(DramaPosition position, bool (*counts)(const DramaCharacter&)) const;
  void _SetCharacter(DramaPosition position, const std::string& content);
  void _ChangeFace(const std::string& content, DramaPosition position);
  void _SetFocus(DramaPosition position);
  void _FadeSwipeInChar(DramaPosition position, DramaDirection direction);
  void _FadeSwipeOutAndHideChar(DramaPosition position, DramaDirection direction);
  void _Swipe(DramaAction command, DramaPosition position, DramaDirection direction);
  void _Enter(DramaPosition place, DramaDirection direction);
  void _Leave(DramaPosition place, DramaDirection direction);
  void _ShowEmoji(DramaPosition position, const std::string& content);
  void SetupTutorCardEmoji(size_t count);
  bool isCardIconInDrama(size_t index) const;
  void _playTutorCardEmoji(const DramaItem& row);
  engine::Routine _React(size_t index, DramaItem row);
  float _EmojiSpeed(float normal) const;

  // --- Lines ---
  void _Talk(const std::string& text, DramaPosition position, bool burst, bool weak);
  void _LogSpeaker(const std::string& name);
  void _BeginLine(DramaPosition position, const std::string& name);
  void _TalkAdd(const std::string& text);
  void _CGTalk(DramaPosition position, const std::string& text);
  bool _PlayCompanions(bool onlySounds);
  void _SetTalkContent(std::string content);
  void TalkAnimation(int start);
  engine::Routine _Type(int start);
  void _TalkAnimationSkip() { _OnTalkEnd(true); }
  void _OnTalkEnd(bool skipped);
  void _ShowText();
  void _PlayTalkSound();
  void _StopTalkSound();
  engine::Routine _StopTalkSoundAfter(float seconds);

  // --- Scene ---
  void _ChangeBK(const std::string& name);
  void _FadeMask(engine::Color target, engine::Action<> done);
  void _MaskOut(engine::Action<> done);
  void _MaskIn(engine::Action<> done);
  void _ColorMask(const DramaItem& row);
  void _PlaySound(const DramaItem& row);
  void _PlayBGM(const std::string& name);
  void _PlayBGMFadeOut(const std::string& seconds);
  void _Shake(const DramaItem& row);
  engine::Ref<engine::Tween> _ShakeObject(const Thing& object, float strength, int32_t direction,
                                          float seconds, engine::Action<> done);
  void _ShakeChar(DramaPosition place, int32_t direction);
  void _StopShake();
  void _PlayCG(const std::string& name);
  void _HideCG();
  void _SetCGMode(bool on);

  // --- Gains ---
  engine::Routine _TellOutcome(Growth::Gains abilities, int32_t result);
  engine::Wait _ReaderIsBack() {
    return engine::Until([this] { return !_IsPaused(); });
  }
  engine::Routine _TellGains(const Growth::Gains& abilities);
  engine::Routine _TellEach(const Growth::Gains& abilities);
  engine::Routine _ShowBingo();
  engine::Ref<DramaAbilityBox> _getDramaAbilityBox();

  // --- Its parts ---
  engine::Ref<DramaController> _controller;
  engine::Ref<GrowthHeaderView> headerView;
  PsdUIBuilder::Widgets widgets;
  std::shared_ptr<PsdUIInfoGroup> _infoGroup;
  Thing _frontPanel, _backPanel, _headerGo, _footerGo;
  Sprite _BK, _CG, _headerBar, _footerBar, _eventElemFrame;
  engine::Vector3 _headerPos, _footerPos, _footerHome;
  engine::Ref<engine::Label> _eventLbl, _fastForwardLbl;
  engine::Ref<engine::Button> _fastForwardButton;
  std::array<engine::Ref<CardIcon>, FooterIcons> _eventCardIcons;
  std::array<engine::Ref<EmotionIcon>, FooterIcons> _eventTutorCardEmojis;
  std::vector<Thing> _scenarioStoryIgnorList;
  engine::Ref<DramaOption> _option;
  std::array<Slot, 3> _char;
  engine::Ref<DialogBubble> _currDialog, _backDialog, _cgDialog, _tempDialog;
  engine::Ref<DramaAbilityBox> _sampleBox;
  std::vector<engine::Ref<DramaAbilityBox>> _boxes;  // the one that was handed out last, last
  engine::Color _baseColor;

  // --- The story ---
  enum class Phase : uint8_t {
    Over,    // there is none, or its caller has been told
    Set,     // its stage is set, and waits for the view to be there
    Played,  // from its first row on
    Told,    // its outcome is told, and its log may still be read
    Leaving  // the screen goes black, and no button does anything
  };
  Phase _phase = Phase::Over;
  std::unique_ptr<StoryPace> _story;               // while its rows are taken
  engine::Ref<KOVA_DialogBase> _log;               // while it is read, nothing goes on
  bool _isFadedOut = false;                        // from "BGFADEOUT" until the screen is uncovered
  std::shared_ptr<Growth::GrowthEventInfo> _info;  // null unless it is an event of a raising run
  int32_t _eventId = 0;
  bool _disableGrowthHeader = false;        // it is a story of a stage or a character
  std::vector<std::string> _oldCharacters;  // the names of those who have been on the stage
  std::string _talkContent, _preTalkName;
  engine::Ref<engine::RunningRoutine> _typewriter;
  std::array<engine::Ref<engine::Tween>, 3> _shakeCharTween;
  engine::Ref<engine::Tween> _shakeDialogTween, _shakeBGTween, _titleTween;
  size_t _currEventTutorCount = 0;
  float animationDuration = NormalDuration;
  bool fastMode_ = false;
  bool _isExited = true;  // the view isn't on the screen
  bool _isAnimatingTalk = false, _talkSoundPlaying = false;
  bool _cardEmojiPlayable = true, isCGPlaying = false;
};
