/*
 * Shows the outcome of a battle in steps. Init builds the layout; each opening then borrows icons,
 * puts the parts in their starting poses and fills in the stored result. After the transition a
 * routine fitting the kind of result plays, and taps on OK lead through the remaining steps to the
 * zone's reward, the friend request and the close. Those taps count only while _isFinished is set.
 * Growth results show the banner alone and close at the first accepted tap. OnExit stops what is
 * running and gives the borrowed icons back.
 */
#include "battle/entry/victory/BattleVictoryView.h"

#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/FloorInfo.h"
#include "data/stages/StageReplies.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/shop/ReceiveRewardView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Action;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using engine::Widget;
using Dress = CV::ShortcutExtensions;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(BattleVictoryView, BaseView)

namespace {

constexpr int IconDepth = 200;
constexpr engine::Color Outline = engine::Color::FromBytes(0x19, 0x3c, 0x6c),
                        CaptionOutline = engine::Color::FromBytes(0x20, 0x41, 0x6a);
// Indexed by row in _BuildScoreRows, first the title's key and then the sign's, so the order here
// is the order on screen.
constexpr std::pair<const char*, const char*> RowTexts[] = {
    {"V_BATTLE_RESULT_COIN", "V_BATTLE_RESULT_KAKERU"},
    {"V_BATTLE_RESULT_JUKURENDO", "V_BATTLE_RESULT_KAKERU"},
    {"V_BATTLE_RESULT_EXP", "V_BATTLE_RESULT_KAKERU"},
    {"V_BATTLE_RESULT_NEXTLEVEL", "V_BATTLE_RESULT_NOKORI"}};

// The option may hold a plain number or the enum itself. With neither, Reset stops before it sets
// poses or data.
std::optional<BattleVictoryView::type> TypeIn(const CV::ViewOptions& options) {
  if (const auto* number = options["type"].Get<int32_t>()) return BattleVictoryView::type(*number);
  if (const auto* kind = options["type"].Get<BattleVictoryView::type>()) return *kind;
  return std::nullopt;
}

// Equal things become one, in the place of the first.
GameResultData::Rewards Merged(const GameResultData::Rewards& rewards) {
  // Add both tests and merges: none_of ends at the first entry that accepts the reward, and only a
  // reward that no entry accepts is appended. Null rewards are dropped. The entries are copies, so
  // adding to them leaves the stored result unchanged.
  GameResultData::Rewards merged;
  for (const auto& reward : rewards)
    if (reward && std::ranges::none_of(merged, [&](const auto& earlier) { return earlier->Add(*reward); }))
      merged.push_back(std::make_shared<Content>(*reward));
  return merged;
}

}  // namespace

// ---- The layout

void BattleVictoryView::Init() {
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;
  _PSDLoading();
}

void BattleVictoryView::_PSDLoading() {
  auto group = PsdUIInfoLoader::LoadUIInfoGroup("UI_K09");
  group->ParseWidgetType();
  group->AddIsGOFolderName({"COMMON", "SCORE", "STAT", "FREWARD", "VICTORY", "MID"});
  const PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*group, Object());
  auto find = [&widgets](const char* name) { return widgets.Item(name)->Object(); };
  for (const ParentFolder& folder : group->parentFolder())
    PsdUITools::MoveOriginToZero(find(folder.name.c_str()));

  _banner.Build(widgets, Object());
  _BuildScoreRows(widgets);
  _scoreGo = find("SCORE");
  // The group gets a widget of its own so that _SetStartingPoses can make it transparent as a
  // whole; the button's parent below gets one for the same reason.
  _scoreGo->AddComponent<Widget>();
  _scoreLine = find("UI_K09/SCORE_LINE_1");

  _floorLBL = widgets.Item("UI_K09/COMMON_TXT_FLOOR")->uiLabel;
  _floorLBL->SetPivot(engine::Pivot::Left);
  Dress::AddOutline(_floorLBL, CaptionOutline);
  _floorLBL->SetEffectDistance({2, 2});
  _floorFrame = find("UI_K09/COMMON_FLOOR_FRAME");

  _beforeLevelLabel = widgets.Item("UI_K09/LEVEL_BEFORE_00")->uiLabel;
  _afterLevelLabel = widgets.Item("UI_K09/LEVEL_AFTER_00")->uiLabel;
  Dress::AddOutline(_beforeLevelLabel, Outline);
  Dress::AddOutline(_afterLevelLabel, Outline);
  _afterLevelLabel->SetColor({0, 1, 1, 1});
  // The second line is a copy of the score line, moved to its reference position, and is hidden
  // together with the other level-up parts.
  Thing levelLine = _scoreLine->Copy(Object());
  levelLine->SetLocalPosition(group->GetUIInfo("SCORE_REF_LINE_2")->GetPos(0));
  _levelUpParts = {find("UI_K09/LEVEL_UP_00"), find("UI_K09/LEVEL_BG00"), _beforeLevelLabel->Object(),
                   _afterLevelLabel->Object(), levelLine};
  for (const Thing& part : _levelUpParts) part->SetActive(false);

  _firstRewardGo = find("FREWARD");
  _firstRewardTitle = find("UI_K09/FIRST_TIME_REWARD");
  _firstRewardTitle->SetActive(false);
  _statGo = find("STAT");
  _iconsPos = group->GetUIInfo("STAT_REF_ICON_3")->GetPos(0);
  // Two reference icons give the spacing: at x 120 and 40 the icons will stand 80 apart.
  // _SetTheData spreads the row around _iconsPos with it.
  _iconsDistance = _iconsPos.x - group->GetUIInfo("STAT_REF_ICON_2")->x;

  _btnParent = PsdUITools::CreateUIGameObject("Btns");
  _btnParent->SetParent(Object());
  _btnParent->AddComponent<Widget>();
  Thing ok = CV::SharedComponents::ShareGameObject(_btnParent, *group->GetUIInfo("STAT_REF_OK"), "BTN_Ok",
                                                   ButtonType::BottomOK, "LABEL_OK", false);
  // Centred across the screen, at the height that the layout gives it.
  ok->SetLocalPosition({0, ok->LocalPosition().y, 0});
}

// The layout has the first row, and the title of the second for their distance.
void BattleVictoryView::_BuildScoreRows(const PsdUIBuilder::Widgets& widgets) {
  auto find = [&widgets](const char* name) {
    Text label = widgets.Item(name)->uiLabel;
    Dress::AddOutline(label, Outline);
    return label;
  };
  const ScoreRow first{find("UI_K09/SCORE_TXT_ITEM_TITLE"), find("UI_K09/SCORE_TXT_ITEM_NUM"),
                       find("UI_K09/SCORE_TXT_ITEM_SCORE")};
  Text secondTitle = find("UI_K09/SCORE_TXT_ITEM_TITLE_2");
  // The distance between the two titles sets all rows: with the titles at 100 and 60 the pitch is
  // 40, and rows 2 and 3 land at 20 and -20.
  const float top = first.title->Object()->LocalPosition().y,
              pitch = top - secondTitle->Object()->LocalPosition().y;

  for (size_t row = 0; row < ScoreRows; ++row) {
    auto inRow = [&](const Text& model, const std::string& text) {
      Thing object = model->Object();
      // Row 0 uses the layout's own labels and later rows use copies. The second title already
      // exists, so it is moved into place instead of being copied.
      if (row > 0 && model != secondTitle) object = object->Copy(object->Parent());
      object->SetLocalPosition({object->LocalPosition().x, top - pitch * static_cast<float>(row), 0});
      Text label = object->GetComponent<engine::Label>();
      label->SetText(text);
      return label;
    };
    _scoreRows[row] = {inRow(row == 1 ? secondTitle : first.title, Locale::Get(RowTexts[row].first)),
                       inRow(first.sign, Locale::Get(RowTexts[row].second)), inRow(first.number, "0")};
  }
}

// ---- Each opening

void BattleVictoryView::Reset(const CV::ViewOptions& options) {
  // Comes first because _SetTheData writes to these icons and cuts the list of boxes to their
  // number.
  _BorrowIcons();
  _type = TypeIn(options);
  if (!_type) return;
  _SetStartingPoses();
  if (_type == type::growthVictory || _type == type::growthFail)
    _banner.StandAlone(_type == type::growthVictory);
  else
    _SetTheData();
}

void BattleVictoryView::_BorrowIcons() {
  // Icons come from a shared manager and start out hidden. Only the missing ones are borrowed, so
  // a second Reset without an exit in between takes no more.
  auto borrow = [](const Thing& parent, float scale) {
    Ref<RewardIcon> icon = RewardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(parent, SceneObject::Keep::Local);
    icon->Object()->SetLocalScale({scale, scale, 1});
    icon->SetDepth(IconDepth);
    icon->Object()->SetActive(false);
    return icon;
  };
  while (std::ssize(_icons) < reward_item_max) _icons.push_back(borrow(_statGo, 1.4f));
  if (!_firstIcon) _firstIcon = borrow(_firstRewardGo, 2);
}

void BattleVictoryView::_SetStartingPoses() {
  _banner.Reset();
  // The frame starts with no width but its full height, while the other parts start transparent.
  _floorFrame->SetLocalScale({0, 1, 1});
  for (const Thing& part : {_floorLBL->Object(), _scoreGo, _scoreLine, _btnParent})
    part->GetComponent<Widget>()->SetAlpha(0);
}

void BattleVictoryView::_SetTheData() {
  if (std::shared_ptr<GameResultData> result = GameResultLogic::GetInstance()->resultData) {
    _floorLBL->SetText(Locale::Get("V_BATTLE_RESULT_HOSHU"));
    _myId = result->localPlayerIndex();
    _allTreasureBox = result->playerRewardBoxIconId;
    // Merged before display, so equal rewards take one place instead of several.
    _myRewards = Merged(result->GetPlayerReward(_myId));
    _firctClearReward = result->firstClearReward;
    _coinNum = result->Coin;
    _heroExpNum = result->HeroExp;
    _expNum = result->Exp;
    _expToNextLevel = result->ExpToNextLevel;
    _isLevelUp = result->IsLevelUp;
    // After a level-up the list has one entry more than the levels gained: three entries and
    // AfterLevel 12 mean two levels, so the label before shows 10. The row for the next level
    // shows the first entry, or 0 if the list is empty.
    const int64_t levelsGained = _isLevelUp ? std::ssize(_expToNextLevel) - 1 : 0;
    _beforeLevelLabel->SetText(std::to_string(result->AfterLevel - levelsGained));
    _afterLevelLabel->SetText(std::to_string(result->AfterLevel));
    _scoreRows[NeedRow].number->SetText(
        Dress::ToThousandsSeparators(_expToNextLevel.empty() ? 0 : _expToNextLevel[0]));
  } else {  // to try the screen out
    _floorLBL->SetText("名前は牧歌的な庭で合計10の単語を持つことができます。");
    _myId = 1;
    _allTreasureBox.assign(4, "0000");
    _myRewards.resize(4);
  }

  // There is one icon for each box, so boxes beyond the number of borrowed icons are left out.
  if (_allTreasureBox.size() > _icons.size()) _allTreasureBox.resize(_icons.size());
  for (size_t i = 0; i < _allTreasureBox.size(); ++i) {
    // Centres the row whatever its length: three boxes get slots -1, 0 and 1, four get -1.5, -0.5,
    // 0.5 and 1.5. An empty list never gets here, so size() - 1 can't wrap around.
    float slot = static_cast<float>(i) - static_cast<float>(_allTreasureBox.size() - 1) / 2;
    _icons[i]->ShowFakeIcon(_allTreasureBox[i], 1);
    _icons[i]->Object()->SetLocalPosition(_iconsPos + Vector3{slot * _iconsDistance, 0, 0});
  }
}

engine::Routine BattleVictoryView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  // Growth results are checked before the tutorial, so they show only the banner even while one is
  // running. Without a type or a tutorial nothing starts.
  if (_type == type::growthVictory || _type == type::growthFail)
    StartRoutine(_ShowBannerAlone());
  else if (TutorialController::GetInstance()->IsAnyRunning())
    StartRoutine(_ShowTutorialReward());
  else if (_type)
    StartRoutine(_ShowScoreAnimation());
}

engine::Routine BattleVictoryView::OnTransitionOut() {
  _banner.Undim(0.3);
  co_await BaseView::OnTransitionOut();
}

void BattleVictoryView::OnExit() {
  // Routines and tweens end before the icons are returned; otherwise they could go on changing an
  // icon that has already been lent to another screen.
  StopAllRoutines();
  _isFinished = false;
  for (const auto& tween : std::exchange(_iconTweens, {}))
    if (tween) tween->Kill();
  // The first reward's icon joins the others so that one loop returns them all. The exchanges
  // leave both members empty, and the next Reset borrows anew.
  if (_firstIcon) _icons.push_back(std::exchange(_firstIcon, {}));
  for (const Ref<RewardIcon>& icon : std::exchange(_icons, {})) {
    // Undoes what this screen may have changed, as the manager lends the same icons to others.
    icon->Object()->SetActive(true);
    icon->Object()->GetComponent<Widget>()->SetAlpha(1);
    CV::TransitionShortcutExtensions::Reset(icon->Object());
    RewardIconManager::GetInstance()->Return(icon);
  }
}

// ---- Taps

void BattleVictoryView::OnClickButton(Thing button) {
  if (_isFinished && button->Name() == "BTN_Ok") OnTapOK();
}

void BattleVictoryView::OnTapOK() {
  bool isTutorial = TutorialController::GetInstance()->IsAnyRunning();
  // Growth results have no further steps. In a tutorial, the steps after the score end here as
  // well, without level-up, zone reward or friend request.
  if (_type == type::growthVictory || _type == type::growthFail ||
      (isTutorial && _currentStatus != status::score))
    return _Close(viewOptions().Get<Action<>>("callback"));

  // Each tap starts the next step that is due: the boxes, their contents, a level-up, the first
  // clear reward, then the zone's reward. With no boxes but a level gained, the score leads
  // straight to levelUp. The comparisons depend on the order of the status values. The exchange
  // sets firstReward even when there is none to show, so a later tap goes directly to
  // ShowZoneReward.
  if (_currentStatus == status::score && (isTutorial || _HasBoxes()))
    _StartStep(status::allPlayer);
  else if (_currentStatus == status::allPlayer)
    _StartStep(status::showItem);
  else if (_currentStatus < status::levelUp && _isLevelUp)
    _StartStep(status::levelUp);
  else if (std::exchange(_currentStatus, status::firstReward) < status::firstReward && _firctClearReward)
    _StartStep(status::firstReward);
  else
    ShowZoneReward();
}

// ---- The end

void BattleVictoryView::ShowZoneReward() {
  std::shared_ptr<GameResultData> result = GameResultLogic::GetInstance()->resultData;
  // Without a result or a zone reward the chain skips ahead to the friend request.
  if (!result || !result->GetClearZoneReward()) return _OfferFriendshipOrClose();
  using Title = ReceiveRewardView::Title;
  bool isDaily = result->floorInfo && UserStageLogic::GetInstance()->GetZoneTypeWithZoneId(
                                          result->floorInfo->zoneId) == Game::ZoneType::Daily;
  // The next step is handed over as the callback, so the friend request doesn't open on top of the
  // reward.
  ReceiveRewardView::PushView(isDaily ? Title::get : Title::zoneClear, result->GetClearZoneReward(), true,
                              {this, &BattleVictoryView::_OfferFriendshipOrClose});
}

void BattleVictoryView::_OfferFriendshipOrClose() {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  auto callback = viewOptions().Get<Action<>>("callback");
  // The request is offered only if a helper took part, with both tutor and user set, and his
  // friend_flag is 0.
  if (entry->GetHelperTutor() && entry->GetHelperUser() && entry->GetHelperUser()->friend_flag == 0)
    ShowFriendDialog(callback);
  else
    _Close(callback);
}

void BattleVictoryView::ShowFriendDialog(Action<> cb) {
  constexpr int IconSize = 100;
  constexpr auto Center = DialogItem::Alignment::Center;
  // Keeps the OK button behind the dialog from starting another step.
  _isFinished = false;
  std::shared_ptr<HelperCardItem> lender = GameEnterLogic::GetInstance()->GetHelperUser();
  Thing holder = PsdUITools::CreateUIGameObject("SupportCard");
  holder->AddComponent<Widget>()->SetSize(IconSize, IconSize);
  Ref<CardIcon> icon = CardIconManager::GetInstance()->Get();
  icon->Object()->SetParent(holder, SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition({});
  icon->SetupTutor(lender->MakeTutor());
  icon->SetEventBonus(0);
  icon->SetIconSize(IconSize);
  icon->SetDepth(100);
  auto name = DialogLabel::Make(Locale::Get("D_BATTLE_TEXT_PLAYERNAME") + lender->name +
                                    Locale::Get("D_BATTLE_TEXT_LV") + std::to_string(lender->user_level),
                                16);
  name->marks = false;

  auto info = DialogInfo::Make();
  info->minHeight = 320;
  info->title = "D_BATTLE_TEXT_SHINSEIKAKUNIN";
  info->AddLine({DialogLabel::Make("D_BATTLE_TEXT_SHINSEISHIMASU", 18)->SetAlignment(Center)});
  info->AddLine({std::make_shared<DialogDividingLine>()});
  info->AddLine({std::make_shared<DialogCustomObject>(holder)->SetAlignment(Center)});
  info->AddLine({name->SetAlignment(Center)});
  // The uid is copied, since the dialog and its lender may be gone when the button's action or the
  // reply runs. Neither outcome of the request closes this view; that is left to dismissCallback.
  auto ask = [uid = lender->uid](const std::string&) {
    API::FriendRequest(uid, [](const Server::Json::MainLineHelperJson& reply) {
      if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
      KOVA_Manager::Instance()->DialogPush(Locale::Get("FRIEND_REQUEST_TITLE"),
                                           Locale::Get("FRIEND_REQUEST_SENT"));
    });
  };
  info->AddBottomButton("LABEL_BACK", ButtonType::BottomCancel);
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK, ask, true, SfxId::SE_0000);
  // The icon goes back to its manager before the holder is destroyed, because destroying the
  // parent would take the borrowed icon with it. The view is held by a Ref and tested, as it may
  // have gone before the dialog.
  info->dismissCallback = [self = Ref<BattleVictoryView>(this), cb = std::move(cb), icon, holder] {
    CardIconManager::GetInstance()->Return(icon);
    engine::Destroy(holder);
    if (self) self->_Close(cb);
  };
  DialogController::Show(info);
}

void BattleVictoryView::_Close(const Action<>& callback) {
  // Lets only the first call through, so that a repeated tap can't pop the view or run the
  // callback twice.
  if (std::exchange(_isClosed, true)) return;
  CV::ViewController::GetInstance()->PopView(this);
  callback();
}
