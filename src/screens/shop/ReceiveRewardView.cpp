/*
 * Reveals a reward, a list of rewards, a new level or a change of class as a timed animation, and
 * goes on by taps. The static push methods pack their arguments into view options; Reset reads
 * them, borrows the icons and puts all parts into their starting pose, and OnTransitionIn starts
 * the routine that plays the reveal. `_state` tells a tap whether that routine is still running.
 * Everything the reveal animates is collected in `_revealTweens`, so that it can be stopped as a
 * whole. The icons go back to their managers when the screen has faded out.
 */
#include "screens/shop/ReceiveRewardView.h"

#include <cmath>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "data/game/GameConst.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"

using engine::Action;
using engine::Ease;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Seconds;
using engine::Tween;
using engine::Vector3;
using engine::Widget;
using Motion = CV::TransitionShortcutExtensions;
using Title = ReceiveRewardView::Title;

DESCRIBE(ReceiveRewardView, BaseView)

namespace {

constexpr Vector3 FullSize{1, 1, 1}, NoSize{0, 0, 1}, Flat{1, 0, 1};
constexpr int TitleDepth = 100, SparkDepth = 110, RewardIconDepth = 200;
constexpr double ReadingTime = 0.3;  // a tap that comes sooner was meant for the reveal

// Reset looks the sprite up by title. A title that is not listed gets the first entry, so that one
// must stay a fitting default.
constexpr std::pair<Title, const char*> TitleSprites[] = {{Title::get, "REWARD_GET"},
                                                          {Title::missionNormal, "REWARD_NORMAL"},
                                                          {Title::missionBingo, "REWARD_BINGO"},
                                                          {Title::missionOffer, "REWARD_OFFER"},
                                                          {Title::levelup, "REWARD_LEVELUP"},
                                                          {Title::login, "REWARD_LOGIN"},
                                                          {Title::zoneClear, "REWARD_ZONECLEAR"},
                                                          {Title::classUp, "CLASS_UP_TITLE"},
                                                          {Title::classSame, "CLASS_SAME_TITLE"},
                                                          {Title::classDown, "CLASS_DOWN_TITLE"}};

// A spark's alpha swings up to 1. The last three are copies of the one before them, at their places.
constexpr struct {
  const char* layer;
  double swing, speed, phase;
} Sparks[] = {{"11", 0.35, 1, 0},      {"12", 0.35, 1.1, 1},  {"21", 0.35, 1.2, 1},
              {"22", 0.35, 1.3, 0.2},  {"31", 0.35, 0.9, 1},  {"32", 0.35, 0.95, 0.5},
              {"4", 0.25, 1.1, 2},     {"REF_5", 0.25, 1, 8}, {"REF_6", 0.25, 1.05, 10},
              {"REF_7", 0.25, 0.95, 9}};

// Adds what all kinds of reveal need. The title travels as an `int32_t`, and Reset must read it
// back as the same type.
void Push(Title title, Action<> endAction, CV::ViewOptions options) {
  options.Set("Title", static_cast<int32_t>(title));
  options.Set("CloseAction", std::move(endAction));
  CV::ViewController::GetInstance()->PushView("ReceiveRewardView", options);
}

void SetAlpha(const Ref<SceneObject>& part, float alpha) {
  part->GetComponent<Widget>()->SetAlpha(alpha);
}

// A level beyond the card's own limit is coloured.
std::string LevelLine(const std::string& name, int32_t level, const Tutor& tutor) {
  std::string value = std::to_string(level);
  // Colour needs a level above the base limit and a card whose limit can rise at all. With a base
  // limit of 50 and a full one of 60, level 50 stays plain, 55 gets the half colour and 60 the
  // full one.
  if (tutor.maxLevelBase() < level && tutor.maxLevelBase() < tutor.fullMaxLevel()) {
    bool isFull = level == tutor.fullMaxLevel();
    value = "[" +
            std::string(isFull ? CardIconManager::maxLevelFullColor : CardIconManager::maxLevelHalfColor) +
            "]" + value + "[-]";
  }
  // The old value is taken to be one less than the new one, so level 12 reads "Lv.11 → 12" however
  // many levels were gained.
  return name + std::to_string(level - 1) + " → " + value;
}

}  // namespace

void ReceiveRewardView::PushView(Title title, std::shared_ptr<Content> reward, bool isSendToMail,
                                 Action<> endAction) {
  Push(title, std::move(endAction),
       {{"IsList", false}, {"Reward", std::move(reward)}, {"IsSendToMail", isSendToMail}});
}

void ReceiveRewardView::PushViewWithRewardList(Title title, Rewards rewardList, bool isSendToMail,
                                               Action<> endAction) {
  Push(title, std::move(endAction),
       {{"IsList", true}, {"RewardList", std::move(rewardList)}, {"IsSendToMail", isSendToMail}});
}

void ReceiveRewardView::PushViewLevelup(std::shared_ptr<Tutor> tutor, Action<> endAction, bool isMaxLevelUp) {
  // Passes neither a list nor a reward. The tutor in the options is what makes
  // `_ResetRewardAnimation` show the card.
  Push(Title::levelup, std::move(endAction),
       {{"Tutor", std::move(tutor)}, {"TutorMaxLevelUp", isMaxLevelUp}});
}

void ReceiveRewardView::PushViewClassChange(Game::PvpClass before, Game::PvpClass now, Action<> endAction) {
  // Turns the enum into the number on the screen, where a higher grade has a lower number: a value
  // of 3 becomes class 5, and 7 becomes class 1. The comparison below uses the enum itself, so
  // greater means up.
  auto number = [](Game::PvpClass grade) { return 8 - static_cast<int32_t>(grade); };
  Title title = now == before ? Title::classSame : now > before ? Title::classUp : Title::classDown;
  Push(title, std::move(endAction), {{"ClassBefore", number(before)}, {"ClassNow", number(now)}});
}

// ---- The layout

void ReceiveRewardView::OnLoad() {
  explicitRenderQueue = ConstValue::RewardDialogSortOrder;
}

void ReceiveRewardView::Init() {
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;
  _infoGroup = PsdUIInfoLoader::LoadUIInfoGroup("UI_H09", "UI_H");
  _infoGroup->ParseWidgetType();
  // These folders must be named before `BuildAll` runs, since their objects are fetched by name
  // right after it.
  _infoGroup->AddIsGOFolderName({"CLASS", "REWARD", "CLASS_UP_SPARK"});
  _widgets = PsdUIBuilder::BuildAll(*_infoGroup, Object());
  _rewardGroup = _widgets.Item("REWARD")->Object();
  _classGroup = _widgets.Item("CLASS")->Object();
  _sparkGroup = _widgets.Item("CLASS_UP_SPARK")->Object();
  for (const Thing& group : {_rewardGroup, _classGroup, _sparkGroup}) PsdUITools::MoveOriginToZero(group);

  _nameLabel = _widgets.Item("UI_H09/REWARD_TXT_NAME")->uiLabel;
  _noteLabel = _widgets.Item("UI_H09/REWARD_TXT_MAIL")->uiLabel;
  _circle = _Layer("REWARD_CIRCLE");
  _stars = _Layer("COMMON_STARS");
  _sunLight = _Layer("COMMON_SUN_LIGHT");
  _outerA = _Layer("COMMON_OUTER_A");
  _outerB = _Layer("COMMON_OUTER_B");
  _sun = _Layer("COMMON_SUN");
  // With the pivot at the bottom the endless pulse stretches the sun upwards while its lower edge
  // stays in place.
  _sun->GetComponent<Widget>()->SetPivot(engine::Pivot::Bottom);
  _frame = _widgets.Item("UI_H09/COMMON_FRAME")->uiSprite;
  _frame->SetPivot(engine::Pivot::Top);
  _frame->SetFillDirection(engine::SpriteShape::Direction::Vertical);
  // Read after the pivot has been set, so it is the place of the frame's top edge. `_Unroll`
  // brings the frame back to it.
  _framePos = _frame->Object()->LocalPosition();
  _BuildSparks();

  _colorlayer = UIColorLayer::Create();
  _colorlayer->Object()->SetParent(Object());
  _colorlayer->panelInFrontOfMe = Object()->GetComponent<engine::Panel>();
  Object()->AddComponent<engine::Button>();  // on the screen's own touch area
}

void ReceiveRewardView::_BuildSparks() {
  // The group needs a widget of its own, because its alpha is set and faded as a whole.
  _sparkGroup->AddComponent<Widget>();
  for (const auto& spark : Sparks) {
    std::string name = std::string("CLASS_UP_SPARK_") + spark.layer;
    bool isCopy = _infoGroup->GetUIInfo(name)->isReference;
    Thing object = isCopy ? _sparks.back()->Object()->Copy(_sparkGroup) : _Layer(name);
    if (isCopy) object->SetLocalPosition(_infoGroup->GetUIInfo(name)->GetPos(0));
    // Ten sparks take the depths 110 to 119, above both titles and below the icons at 200. Their
    // order in `_sparks` must stay that of the table, since `_Twinkle` pairs the two by index.
    object->GetComponent<Widget>()->SetDepth(SparkDepth + static_cast<int>(_sparks.size()));
    _sparks.push_back(object->GetComponent<Widget>());
  }
}

void ReceiveRewardView::_SetUpConstTween() {
  // One value runs evenly through a whole day at 1.5 per second instead of looping. A loop would
  // jump back to 0 and make the sparks flicker there, as their speeds have no short common period.
  constexpr double SparkSpeed = 1.5, Day = 86400;
  Tween::Scale(_sun, {1.15f, 1.15f, 1}, 0.5)->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
  Motion::FadeTo(_sunLight, 0.5f, 1.3f)->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
  // The two rings turn against each other at different speeds. Like the other endless motions here
  // they are not added to `_revealTweens`, so skipping the reveal leaves them running.
  Tween::Turn(_outerA, 360, 19)->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
  Tween::Turn(_outerB, -360, 17)->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
  Tween::Between(0.0, SparkSpeed * Day, Day, {this, &ReceiveRewardView::_Twinkle})->SetEase(Ease::Linear);
}

void ReceiveRewardView::_Twinkle(double sparkTime) {
  for (size_t i = 0; i < _sparks.size(); ++i) {
    const auto& [layer, swing, speed, phase] = Sparks[i];
    // The sine moves the alpha between 1 - 2 * swing and 1. A swing of 0.35 gives 0.3 to 1, and
    // one of 0.25 gives 0.5 to 1.
    _sparks[i]->SetAlpha(static_cast<float>(1 - swing + swing * std::sin(speed * sparkTime + phase)));
  }
}

// ---- Each opening

void ReceiveRewardView::Reset(const CV::ViewOptions& options) {
  Object()->GetComponent<engine::Panel>()->SetSortingOrder(ConstValue::DialogBaseSortOrder);
  _colorlayer->SetAlpha(0.9f);
  // The icons must be here before the reward animation is reset below, which fills and scales
  // them.
  _BorrowIcons();
  _SetUpConstTween();

  _currentTitleType = Title(options.Get<int32_t>("Title"));
  auto title =
      std::ranges::find(TitleSprites, _currentTitleType, [](const auto& entry) { return entry.first; });
  _currentTitle = CV::ShortcutExtensions::CreateSprite(
                      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/Localize_ZH"),
                      (title == std::end(TitleSprites) ? TitleSprites[0] : *title).second,
                      _infoGroup->GetUIInfo("COMMON_REF_TITLE")->GetPos(0))
                      ->Object();
  // The second title lies one depth above the first. `_Echo` lets it grow and fade out over it.
  _currentTitle2 = _currentTitle->Copy(_currentTitle->Parent());
  _currentTitle->GetComponent<Widget>()->SetDepth(TitleDepth);
  _currentTitle2->GetComponent<Widget>()->SetDepth(TitleDepth + 1);

  _rewardGroup->SetActive(!_IsClassMode());
  _classGroup->SetActive(_IsClassMode());
  if (_IsClassMode()) return _ResetClassAnimation();
  if (options.Get<bool>("IsList")) _rewardList = options.Get<Rewards>("RewardList");
  // A single reward becomes a list of one, so that showing and tapping have one path for both. For
  // a new level this entry merely keeps the list from being empty.
  if (_rewardList.empty()) _rewardList = {options.Get<std::shared_ptr<Content>>("Reward")};
  _ResetRewardAnimation();
}

// Both icons are borrowed whatever is shown; `_ResetRewardAnimation` then activates the one that
// is needed.
void ReceiveRewardView::_BorrowIcons() {
  _rewardIcon = RewardIconManager::GetInstance()->Get();
  _cardIcon = CardIconManager::GetInstance()->Get();
  for (const Thing& icon : {_rewardIcon->Object(), _cardIcon->Object()}) {
    icon->SetParent(_rewardGroup, SceneObject::Keep::Local);
    icon->SetLocalPosition(_infoGroup->GetUIInfo("REWARD_REF_ICON")->GetPos(0));
  }
  _rewardIcon->SetDepth(RewardIconDepth);
  _cardIcon->SetDepth(RewardIconDepth);
  _cardIcon->ButtonDisable(false);
}

void ReceiveRewardView::_ReturnIcons() {
  // The two icons are borrowed and returned together, so one check covers both, and a second call
  // does nothing.
  if (!_rewardIcon) return;
  for (const Thing& icon : {_rewardIcon->Object(), _cardIcon->Object()}) {
    // The reveal hides one icon and flattens both. This is undone before they go back, so that the
    // next borrower does not get a hidden or flat one.
    icon->SetActive(true);
    icon->SetLocalScale(FullSize);
  }
  RewardIconManager::GetInstance()->Return(std::exchange(_rewardIcon, {}));
  CardIconManager::GetInstance()->Return(std::exchange(_cardIcon, {}));
}

Routine ReceiveRewardView::OnTransitionIn() {
  // The reveal waits for the transition of the base class, so none of it is lost while the screen
  // is still coming in.
  co_await BaseView::OnTransitionIn();
  _reveal = StartRoutine(_IsClassMode() ? _PlayClassAnimation() : _PlayRewardAnimation());
}

Routine ReceiveRewardView::OnTransitionOut() {
  Motion::FadePanel(Object(), 1, 0, 0.3f);
  _colorlayer->Fade({0, 0, 0, 0}, 0.3);
  // Waits as long as the two fades take. The icons are returned only afterwards, or they would
  // vanish from a screen that is still visible.
  co_await Seconds(0.3);
  _StopReveal();
  _ReturnIcons();
}

bool ReceiveRewardView::OnBackButtonEvent() {
  // Going back counts as a tap. While the screen is already leaving it is ignored, which keeps it
  // from closing a second time.
  if (!_InternalIsInExitingStates()) OnClickButton(Object());
  return true;
}

void ReceiveRewardView::OnClickButton(Thing /*button*/) {
  // During a reveal a tap skips to its end, but a change of class has to play through. Once the
  // end is reached, taps within `ReadingTime` are dropped, and a later one shows the next reward
  // or closes the screen.
  if (_state == controlState::start) {
    if (!_IsClassMode()) _SkipRewardAnimation();
  } else if (engine::Time::Now() < _endTime + ReadingTime) {
    return;
  } else if (_rewardListIndex + 1 < _rewardList.size()) {
    ++_rewardListIndex;
    _ResetRewardAnimation();
    _reveal = StartRoutine(_PlayRewardAnimation());
  } else {
    // The action is taken out of the options before the view is popped, and called after it, so a
    // screen that it pushes does not land on top of this one.
    auto closeAction = viewOptions().Get<Action<>>("CloseAction");
    CV::ViewController::GetInstance()->PopView(this);
    closeAction();
  }
}

// ---- What the reveals share

void ReceiveRewardView::_ResetReveal() {
  // What is left of the previous reveal must stop first, or its tweens would go on moving the
  // parts that are reset here.
  _StopReveal();
  _state = controlState::start;
  _isSE3007Played = false;
  // The frame starts above its place by its own height, flat and with nothing filled in. One that
  // is 400 high starts 400 higher and comes down as `_Unroll` fills it.
  _frame->Object()->SetLocalPosition(_framePos + Vector3{0, static_cast<float>(_frame->Height()), 0});
  _frame->Object()->SetLocalScale(Flat);
  _frame->SetFillAmount(0);
  // The title starts at twice its size and transparent, so that growing to full size in fact makes
  // it shrink into place.
  _currentTitle->SetLocalScale({2, 2, 1});
  _currentTitle2->SetActive(false);
  for (const Thing& part : {_currentTitle, _sun}) SetAlpha(part, 0);
  for (const Thing& part : {_stars, _sunLight, _outerA, _outerB}) part->SetLocalScale(NoSize);
}

void ReceiveRewardView::_FadeIn(const Thing& part, float seconds) {
  _revealTweens.push_back(Motion::Fade(part, 0, 1, seconds));
}

void ReceiveRewardView::_Grow(const Thing& part, Ease ease, double seconds) {
  _revealTweens.push_back(Tween::Scale(part, FullSize, seconds)->SetEase(ease));
}

void ReceiveRewardView::_Unroll() {
  using engine::SpriteWidget;
  // Filling and moving both take 0.3 seconds, so the frame seems to unroll from its top edge. The
  // flat scale opens within the first 0.05 seconds and is not seen as a stretch.
  _revealTweens.push_back(Tween::To(_frame, &SpriteWidget::FillAmount, &SpriteWidget::SetFillAmount, 1, 0.3));
  _revealTweens.push_back(Tween::Move(_frame->Object(), _framePos, 0.3));
  _Grow(_frame->Object(), Ease::OutQuad, 0.05);
}

void ReceiveRewardView::_Echo() {
  _currentTitle2->SetActive(true);
  _currentTitle2->SetLocalScale(FullSize);
  _revealTweens.push_back(Tween::Scale(_currentTitle2, {1.2f, 1.2f, 1}, 0.3));
  _revealTweens.push_back(Motion::Fade(_currentTitle2, 1, 0, 0.3f));
}

void ReceiveRewardView::_PlayFanfare() {
  // The reveal and a skip both call this, and the flag lets the sound play once. `_ResetReveal`
  // clears it for the next reward.
  if (!std::exchange(_isSE3007Played, true)) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3007);
}

void ReceiveRewardView::_StopReveal() {
  // The routine is stopped before its tweens, so that it cannot start new ones. The list is
  // swapped for an empty one, and entries that no longer hold a tween are passed over.
  if (_reveal) _reveal->Stop();
  for (const Ref<Tween>& tween : std::exchange(_revealTweens, {}))
    if (tween) tween->Kill();
}

void ReceiveRewardView::_EndReveal() {
  // `OnClickButton` measures `ReadingTime` from here, whether the reveal ended by itself or was
  // skipped.
  _endTime = engine::Time::Now();
  _state = controlState::end;
}

// ---- A reward, or a new level

void ReceiveRewardView::_ResetRewardAnimation() {
  _ResetReveal();
  auto tutor = viewOptions().Get<std::shared_ptr<Tutor>>("Tutor");
  _cardIcon->Object()->SetActive(tutor != nullptr);
  _rewardIcon->Object()->SetActive(!tutor);
  // The note is the card's name for a new level and otherwise the line about the mail. If the
  // reward is not sent there, the label stays inactive and later fades go unseen.
  _noteLabel->Object()->SetActive(tutor || viewOptions().Get<bool>("IsSendToMail"));
  if (tutor) {
    _cardIcon->SetupTutor(tutor);
    _cardIcon->ShowNew(false);
    _cardIcon->SetEventBonus(0);
    _cardIcon->ShowLevel(false);
    std::string lines = LevelLine("Lv.", tutor->level(), *tutor);
    if (viewOptions().Get<bool>("TutorMaxLevelUp"))
      lines += "\n" + LevelLine("Max Lv.", tutor->maxLevel(), *tutor);
    _nameLabel->SetText(lines);
    _noteLabel->SetText(tutor->name());
  } else {
    // The index is within the list: Reset leaves at least one entry, and `OnClickButton` raises
    // the index only while another one follows.
    const std::shared_ptr<Content>& reward = _rewardList[_rewardListIndex];
    _rewardIcon->SetReward(reward);
    _nameLabel->SetText(reward ? reward->text() : "Null Reward!!");
    _noteLabel->SetText(Common::Locale::Get("UI_H09_1"));
  }
  // Both icons are flattened although one is inactive, so that playing and skipping can treat them
  // alike.
  for (const Thing& icon : {_rewardIcon->Object(), _cardIcon->Object()}) icon->SetLocalScale(Flat);
  for (const Thing& part : {_nameLabel->Object(), _noteLabel->Object(), _circle}) SetAlpha(part, 0);
}

// Plays for 1.35 seconds in all: the frame unrolls at 0.2, light and fanfare follow at 0.5, the
// title at 0.6, icon and name at 0.8, the rings at 0.9 and the echo at 1.05. A part that is added
// here needs its final state in `_SkipRewardAnimation` too.
Routine ReceiveRewardView::_PlayRewardAnimation() {
  co_await Seconds(0.2);
  _Unroll();
  co_await Seconds(0.3);
  _FadeIn(_sun);
  _Grow(_sunLight);
  _Grow(_stars, Ease::OutBack);
  _PlayFanfare();
  co_await Seconds(0.1);
  _Grow(_currentTitle);
  _FadeIn(_currentTitle);
  co_await Seconds(0.2);
  for (const Thing& icon : {_rewardIcon->Object(), _cardIcon->Object()}) _Grow(icon, Ease::OutBack, 0.2);
  _FadeIn(_circle);
  _FadeIn(_nameLabel->Object());
  // For a new level the note names the card, so it appears together with the levels. The line
  // about the mail comes last, after the echo.
  if (_currentTitleType == Title::levelup) _FadeIn(_noteLabel->Object());
  co_await Seconds(0.1);
  _Grow(_outerA);
  _Grow(_outerB);
  co_await Seconds(0.15);
  _Echo();
  co_await Seconds(0.3);
  if (_currentTitleType != Title::levelup) _FadeIn(_noteLabel->Object());
  _EndReveal();
}

void ReceiveRewardView::_SkipRewardAnimation() {
  // Stopping comes first, since a running tween would overwrite the final values set below.
  _StopReveal();
  _PlayFanfare();
  _frame->Object()->SetLocalPosition(_framePos);
  _frame->SetFillAmount(1);
  for (const Thing& part : {_frame->Object(), _sunLight, _stars, _currentTitle, _rewardIcon->Object(),
                            _cardIcon->Object(), _outerA, _outerB})
    part->SetLocalScale(FullSize);
  for (const Thing& part : {_sun, _currentTitle, _circle, _nameLabel->Object(), _noteLabel->Object()})
    SetAlpha(part, 1);
  // The echo ends invisible, so a skip simply hides it.
  _currentTitle2->SetActive(false);
  _EndReveal();
}

// ---- A change of class

ReceiveRewardView::ClassName ReceiveRewardView::_ClassName(const std::string& lettering,
                                                           const char* option) const {
  // The layers are looked up by digit, so the number is held between 1 and 9.
  int32_t number = std::clamp(viewOptions().Get<int32_t>(option), 1, 9);
  // The lettering "YELLOW" with the number 5 gives the layers CLASS_WORD_YELLOW_CLASS and
  // CLASS_WORD_YELLOW_5.
  return {_Layer("CLASS_WORD_" + lettering + "_CLASS"),
          _Layer("CLASS_WORD_" + lettering + "_" + std::to_string(number))};
}

void ReceiveRewardView::_ResetClassAnimation() {
  _ResetReveal();
  // All parts are hidden first, because the group holds the variants for every outcome. Arrow and
  // new class stay hidden until the animation stamps them.
  for (SceneObject* part : _classGroup->Children()) part->SetActive(false);
  bool isUp = _currentTitleType == Title::classUp;
  _currentArrow = _Layer(isUp                                    ? "CLASS_UP_ICON"
                         : _currentTitleType == Title::classSame ? "CLASS_SAME_ICON"
                                                                 : "CLASS_DOWN_ICON");
  _before = _ClassName("GRAY_S", "ClassBefore");
  _now = _ClassName(isUp ? "YELLOW" : "GRAY", "ClassNow");
  if (isUp) {  // the old class stands below the new one
    _before.word->SetLocalPosition(_infoGroup->GetUIInfo("CLASS_WORD_REF_CLASS_2")->GetPos(0));
    _before.digit->SetLocalPosition(_infoGroup->GetUIInfo("CLASS_WORD_REF_9_2")->GetPos(0));
  }
  // These three are active but transparent, ready to be faded in. The sparks appear only when the
  // class rises.
  for (const Thing& part : {_sparkGroup, _before.word, _before.digit}) {
    part->SetActive(true);
    SetAlpha(part, 0);
  }
}

// Plays for 1.75 seconds, or 2.15 when the class rises, and cannot be skipped. The old class comes
// first, then the arrow, the new class and the title, so that they are read in that order.
Routine ReceiveRewardView::_PlayClassAnimation() {
  // Shows a part at once, somewhat too large, and lets it settle to full size. The digit starts at
  // 1.5 against 1.2 for the word and so lands harder.
  auto stamp = [this](const Thing& part, float scale) {
    part->SetActive(true);
    part->SetLocalScale({scale, scale, 1});
    _Grow(part, Ease::OutBack);
  };
  co_await Seconds(0.2);
  _Unroll();
  co_await Seconds(0.3);
  _FadeIn(_before.word);
  co_await Seconds(0.1);
  _FadeIn(_before.digit);
  co_await Seconds(0.2);
  stamp(_currentArrow, 1.2f);
  co_await Seconds(0.3);
  stamp(_now.word, 1.2f);
  co_await Seconds(0.1);
  stamp(_now.digit, 1.5f);
  co_await Seconds(0.1);
  _Grow(_currentTitle);
  _FadeIn(_currentTitle);
  co_await Seconds(0.15);
  _Echo();
  // Sun, light, stars, rings, fanfare and voice belong to a rise alone. Otherwise these parts stay
  // as `_ResetReveal` left them, transparent or scaled to nothing.
  if (_currentTitleType == Title::classUp) {
    _FadeIn(_sun);
    _Grow(_sunLight);
    co_await Seconds(0.15);
    _PlayFanfare();
    SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Reward_1, 1.5f);
    _Grow(_stars, Ease::OutBack);
    co_await Seconds(0.1);
    _Grow(_outerA);
    _Grow(_outerB);
    co_await Seconds(0.15);
    _FadeIn(_sparkGroup, 1);
  }
  co_await Seconds(0.3);
  _EndReveal();
}
