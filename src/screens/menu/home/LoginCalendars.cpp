/*
 * Shows the daily calendar of login rewards and the calendars of login events, and stamps today's
 * day. Init builds the days from a layout, Reset claims the reward and fills them from the
 * profile's records, and OnTransitionIn brings them in and ends in _StampToday. The shared base
 * keeps the days, the records and the index of today, which _Fill sets for both the stamp and the
 * tap. A tap or the back button leads to today's reward or, with isFromSetting, to the next event
 * that exists.
 */
#include "screens/menu/home/LoginCalendars.h"

#include "app/resource/DownloadController.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/game/GameConst.h"
#include "data/player/UserProfile.h"
#include "data/rewards/UserLoginReward.h"
#include "engine/widgets/PictureWidget.h"
#include "foundation/text/Locale.h"
#include "frontend2/header/HeaderManager.h"
#include "render2d/screen/UIColorLayer.h"
#include "screens/menu/frame/HelperView.h"
#include "screens/shop/ReceiveRewardView.h"
#include "server/logic/UserGameEventLogic.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using CV::ViewController;
using engine::Ease;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Seconds;
using engine::Vector3;
using Game::GameEventType;
using Motion = CV::TransitionShortcutExtensions;
using Dress = CV::ShortcutExtensions;
using RewardType = LoginEventBonusView::RewardType;

DESCRIBE(LoginCalendarView, BaseView)
DESCRIBE(LoginDailyBonusView, LoginCalendarView)
DESCRIBE(LoginEventBonusView, LoginCalendarView)

namespace {

// Within a day the reward's icon lies lowest, the stamp covers it and today's marker covers both;
// the title lies above them all.
constexpr int RewardDepth = 100, StampDepth = 200, MarkerDepth = 201, TitleDepth = 1000;
constexpr float StampSeconds = 0.5f;

std::shared_ptr<LoginRewardEvent> EventOf(RewardType type) {
  // The cast gives null when there is no such event or it is of another class, so callers have to
  // test the result.
  return std::dynamic_pointer_cast<LoginRewardEvent>(GameEventController::GetInstance()->GetFirstEvent(
      type == RewardType::NormalEvent ? GameEventType::EventDailyLogin : GameEventType::ReverseDailyLogin));
}

std::optional<CV::ViewOptions> ReviewOf(RewardType type) {
  if (!EventOf(type)) return std::nullopt;
  return CV::ViewOptions{{"type", type}, {"isFromSetting", true}};
}

}  // namespace

// ---- What the calendars share

void LoginCalendarView::OnLoad() {
  explicitRenderQueue = ConstValue::loginBonuesSortORder;
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;  // it is seen once a day
}

void LoginCalendarView::_BuildDays(const std::string& folder, const std::vector<Vector3>& places,
                                   const char* text, const char* outline) {
  // The parts of one day are gathered below a pattern, so that one Copy takes the whole day along.
  // The pattern is not itself a day and is destroyed at the end.
  Part pattern = PsdUITools::CreateUIGameObject("DAY");
  pattern->SetParent(Object(), SceneObject::Keep::Local);
  pattern->SetLocalPosition(_layout.Place(folder + "_IMG_BG"));
  for (const char* part : {"IMG_BG", "IMG_CLAIMED", "IMG_TODAY", "TXT_DAYCOUNT"})
    _layout.Move(folder + "_" + part, pattern, part);
  _layout[folder + "_IMG_CLAIMED"]->uiSprite->SetDepth(StampDepth);
  _layout[folder + "_IMG_TODAY"]->uiSprite->SetDepth(MarkerDepth);
  Ref<engine::Label> label = _layout.Label(folder + "_TXT_DAYCOUNT");
  Dress::SetGradient(label, Dress::ToColor("eeeeee"), Dress::ToColor("c2c2c2"));
  label->SetEffectColor(Dress::ToColor(outline));

  for (const Vector3& place : places) {
    // Numbers start at one and follow the order of places, so _days[0] is labelled 1 and lines up
    // with the first record in _Fill.
    const auto number = static_cast<int32_t>(_days.size()) + 1;
    Part day = pattern->Copy(Object());
    day->SetName("DAY" + std::to_string(number));
    // The place is set while the copy still hangs below the view's own object, which the layout's
    // places are measured from; it moves below the panel after that.
    day->SetLocalPosition(place);
    day->SetParent(_panel);
    _days.push_back({day, day->Find("IMG_CLAIMED"), day->Find("IMG_TODAY"),
                     day->Find("TXT_DAYCOUNT")->GetComponent<engine::Label>()});
    _days.back().label->SetText(Locale::Get(text, "@NUM", number));
  }
  engine::Destroy(pattern);
}

void LoginCalendarView::_BuildBackdrop() {
  Ref<UIColorLayer> shade = UIColorLayer::Create();
  shade->Object()->SetParent(Object());
  shade->panelInFrontOfMe = Object()->GetComponent<engine::Panel>();
  Object()->AddComponent<engine::Button>();  // on the screen's own touch area
}

void LoginCalendarView::_Fill(const Records& records) {
  _records = records;
  _isFromSetting = viewOptions().Get<bool>("isFromSetting");
  if (_isFromSetting) {
    HeaderManager::Instance()->HideHeader();
    DialogOrder::OpenedOnWidgets(Object());  // over a canvas screen too
  }
  // There may be fewer records than days: with 10 records and 16 days, the last six show no
  // number, stamp, marker or icon. Records beyond the last day are not shown.
  for (size_t i = 0; i < _days.size(); ++i) {
    Day& day = _days[i];
    const UserLoginReward* record = i < records.size() ? records[i].get() : nullptr;
    day.label->Object()->SetActive(record != nullptr);
    // Today's stamp is held back even if its reward is claimed, because _StampToday brings it down
    // later.
    day.stamp->SetActive(record && record->isClaimed && !record->isCurrent);
    day.marker->SetActive(false);
    if (!record) continue;
    // The last match wins. In a look with days 1 to 3 claimed and none current, _today ends as
    // index 2, the latest claimed day.
    if (record->isCurrent || (_isFromSetting && record->isClaimed)) _today = i;
    day.icon = RewardIconManager::GetInstance()->Get();
    day.icon->Object()->SetParent(day.object, SceneObject::Keep::Local);
    day.icon->Object()->SetLocalPosition({0, 12, 0});
    day.icon->SetDepth(RewardDepth);
    day.icon->SetReward(record->reward());
  }
  if (_today) _days[*_today].marker->SetActive(true);
}

Routine LoginCalendarView::_StampToday(double delay) {
  Part stamp = _today ? _days[*_today].stamp : nullptr;
  if (stamp && _isFromSetting) stamp->SetActive(true);
  co_await Seconds(delay);
  if (!stamp || _isFromSetting) co_return;
  SoundManager::GetInstance()->PlayVO(UserLoginReward::RewardVoice());
  stamp->SetActive(true);
  // The stamp starts at twice its size and shrinks onto the day; the sound waits for the same half
  // second, so it falls together with the landing.
  Motion::Scale(stamp, 2, 1, StampSeconds, {.ease = Ease::InBack});
  co_await Seconds(StampSeconds);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3002);
  co_await engine::NextFrame();
}

Ref<HelperBlueView> LoginCalendarView::_MakeGuide(const char* text, const char* girlLayer,
                                                  const char* bubbleLayer) {
  // The view is made and kept here but not pushed, which is left to the caller. Keeping it lets
  // _Close take it down together with the calendar.
  _helperBlueView = ViewController::GetInstance()->CreateView("HelperBlueView").As<HelperBlueView>();
  _helperBlueView->SetDialog(Locale::Get(text));
  _helperBlueView->SetGirlPosition(_layout.Place(girlLayer));
  _helperBlueView->SetDialogPosition(_layout.Place(bubbleLayer));
  const auto panelOf = [](BaseView& view) { return view.Object()->GetComponent<engine::Panel>(); };
  panelOf(*_helperBlueView)->SetSortingOrder(panelOf(*this)->SortingOrder());
  return _helperBlueView;
}

void LoginCalendarView::OnClickButton(Part) {
  // The first tap sets the flag and later ones are dropped, so neither a double tap nor the back
  // button can close the view or open the reward twice.
  if (std::exchange(_isClickedButton, true)) return;
  if (_isFromSetting) {
    // The next calendar is chosen now and copied into the action, so pushing it after the close
    // needs nothing from this view.
    return _Close([next = _NextToReview()] {
      if (next) ViewController::GetInstance()->PushView("LoginEventBonusView", *next);
    });
  }
  // With no day for today there is no reward to show. Otherwise the calendar stays until the
  // reward view calls back, and closes then.
  if (!_today) return _Close({});
  ReceiveRewardView::PushView(ReceiveRewardView::Title::login, _records[*_today]->reward(), false,
                              {this, [this] { _Close({}); }});
}

bool LoginCalendarView::OnBackButtonEvent() {
  OnClickButton(Object());
  return true;
}

void LoginCalendarView::_Close(engine::Action<> afterwards) {
  auto views = ViewController::GetInstance();
  if (_helperBlueView) views->PopView(_helperBlueView);
  views->PopView(this, CV::ViewAction::AutoDestroy, std::move(afterwards));
}

Routine LoginCalendarView::OnTransitionOut() {
  CV::TS_Transistion::ScaleOut(_panel, transitionDuration);
  co_await Seconds(transitionDuration);
  co_await BaseView::OnTransitionOut();
}

void LoginCalendarView::Cleanup() {
  if (_isFromSetting) HeaderManager::Instance()->ShowAgain();
  // Icons are borrowed from the manager. Emptying the field as the icon goes back keeps a second
  // Cleanup from returning it twice.
  for (Day& day : _days)
    if (day.icon) RewardIconManager::GetInstance()->Return(std::exchange(day.icon, {}));
}

// ---- The daily one

void LoginDailyBonusView::Init() {
  constexpr int Days = 7;
  _layout = ScreenLayout("UI_A11");
  _layout.Build(Object(), {"PANEL", "GIRL"});
  _layout.Layer("GIRL")->SetActive(false);  // it only gives the guide her places
  _panel = _layout.Layer("PANEL");
  _layout["PANEL_IMG_TITLE"]->uiSprite->SetDepth(TitleDepth);
  std::vector<Vector3> places{_layout.Place("DAY_IMG_BG")};
  for (int day = 2; day <= Days; ++day) places.push_back(_layout.Place("DAY_REF_DAY" + std::to_string(day)));
  _BuildDays("DAY", places, "UI_A11_1", "725b42");
  _BuildBackdrop();
}

void LoginDailyBonusView::Reset(const CV::ViewOptions&) {
  // The claim comes before the records are read. The panel then stays hidden until OnTransitionIn
  // scales it in.
  UserGameEventLogic::GetInstance()->ClaimDailyLoginReward();
  _Fill(UserProfile::dailyLoginRewards());
  _panel->SetActive(false);
}

void LoginDailyBonusView::OnEnter() {
  ViewController::GetInstance()->PushView(_MakeGuide("UI_A11_3", "GIRL_IMG_GIRL", "GIRL_IMG_BACK"));
}

Routine LoginDailyBonusView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  _panel->SetActive(true);
  CV::TS_Transistion::ScaleIn(_panel, transitionDuration);
  Part title = _layout.Layer("PANEL_IMG_TITLE");
  // The title swells to 1.3 in 0.375 seconds and settles back in 0.125, so the second tween is
  // delayed by the length of the first.
  Motion::ScaleTo(title, 1.3f, 0.375f, {.ease = Ease::OutSine});
  Motion::ScaleTo(title, 1, 0.125f, {.delay = 0.375f, .ease = Ease::InSine});
  co_await _StampToday(transitionDuration);
}

std::optional<CV::ViewOptions> LoginDailyBonusView::_NextToReview() const {
  // A look goes from here to the normal event, then to the reverse login, and ends there; an event
  // that does not exist is passed over.
  auto event = ReviewOf(RewardType::NormalEvent);
  return event ? event : ReviewOf(RewardType::ReverseLogin);
}

// ---- An event's

void LoginEventBonusView::Init() {
  constexpr int Rows = 4, Columns = 4;
  _layout = ScreenLayout("UI_A12");
  _layout.Build(Object());
  _panel = _layout.Layer("BOX_BG");
  const Vector3 first = _layout.Place("EVENT_DAY_IMG_BG");
  const float dx = _layout.Place("EVENT_DAY_REF_X").x - first.x,
              dy = _layout.Place("EVENT_DAY_REF_Y").y - first.y;
  std::vector<Vector3> places;
  // Days run row by row, with the two reference layers giving the steps. Day 6 is row 1, column 1,
  // counted from zero, and so lies one dx and one dy from the first.
  for (int row = 0; row < Rows; ++row)
    for (int column = 0; column < Columns; ++column)
      places.push_back(first + Vector3{dx * static_cast<float>(column), dy * static_cast<float>(row), 0});
  _BuildDays("EVENT_DAY", places, "UI_A12_1", "13538d");
  _BuildBackdrop();

  const PsdUIRectInfo& place = _layout.Rect("IMG_TITLE");
  Part title = PsdUITools::CreateUIGameObject("Title");
  title->SetParent(Object(), SceneObject::Keep::Local);
  title->SetLocalPosition(place.GetPos(0));
  title->SetParent(_panel);
  titlePIC = title->AddComponent<engine::PictureWidget>();
  titlePIC->SetSize(static_cast<int>(place.width()), static_cast<int>(place.height()));
  titlePIC->SetDepth(_layout["BOX_BG"]->uiSprite->Depth() + 1);
}

void LoginEventBonusView::Reset(const CV::ViewOptions& options) {
  _currentType = options.Get<RewardType>("type");
  UserGameEventLogic* events = UserGameEventLogic::GetInstance();
  const bool isComeback = _currentType == RewardType::ReverseLogin;
  isComeback ? events->ClaimReverseLoginReward() : events->ClaimEventLoginReward();
  _Fill(isComeback ? UserProfile::reverseLoginRewards() : UserProfile::eventLoginRewards());
  // The days start flat, and OnTransitionIn grows them to full size one after another.
  for (const Day& day : _days) day.object->SetLocalScale({0, 0, 1});
  if (auto event = EventOf(_currentType)) {
    // The title's address is stored before the downloads begin, since OnDownloadComplete compares
    // with it to tell the title from the character.
    _titleUrl = event->titleImageUrl;
    for (const std::string& url : {_titleUrl, event->characterImageUrl})
      if (!url.empty()) DownloadController::GetInstance()->Download(url, this);
  }
}

void LoginEventBonusView::OnDownloadComplete(const std::string& url,
                                             std::shared_ptr<DownloadAssetResult> assetResult) {
  auto picture = assetResult ? assetResult->TryGetAsset<engine::Texture>() : nullptr;
  if (!picture) return;
  if (url == _titleUrl) return titlePIC->SetTexture(picture);
  if (_isClickedButton || _InternalIsInExitingStates()) return;  // she would stay over the next screen
  Ref<HelperBlueView> guide = _MakeGuide("UI_A12_3", "GIRL_REF_GIRL", "GIRL_REF_BACK");
  guide->setGirlPic(picture, _layout.Rect("GIRL_REF_GIRL"));
  guide->SetDownloadGirl(true);
  ViewController::GetInstance()->PushView(guide);
}

Routine LoginEventBonusView::OnTransitionIn() {
  constexpr float DaySeconds = 0.3f;
  co_await BaseView::OnTransitionIn();
  // The starts are spread so that the last day sets off at transitionDuration: 16 days have 15
  // gaps, and 0.3 seconds would give steps of 0.02. This needs at least two days, which Init
  // ensures. The stamp waits DaySeconds more, until the last day has grown.
  const float step = transitionDuration / static_cast<float>(_days.size() - 1);
  for (size_t i = 0; i < _days.size(); ++i)
    Motion::ScaleTo(_days[i].object, 1, DaySeconds,
                    {.delay = step * static_cast<float>(i), .ease = Ease::OutBack});
  co_await _StampToday(transitionDuration + DaySeconds);
}

std::optional<CV::ViewOptions> LoginEventBonusView::_NextToReview() const {
  return _currentType == RewardType::NormalEvent ? ReviewOf(RewardType::ReverseLogin) : std::nullopt;
}
