/*
 * Plays the game as a person might, day after day, through taps on what is on the screen.
 * `DoesNext` takes one step: it finds out where he is, does the deed that fits, books the time and
 * counts failures in a row. At home `_DoesWhatIsDue` goes through what could be done in a fixed
 * order, and the first that applies is done. The deeds are chains of the small methods at the end,
 * which wait for something, touch it and return false if it doesn't come, so a chain stops at its
 * first broken link. A deed that broke off leaves him anywhere, and the next step finds the way
 * from there.
 */
#include "support/Life.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "data/game/Content.h"
#include "data/missions/MissionInfo.h"
#include "data/player/HelperCardItem.h"
#include "data/player/UserTeam.h"
#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "data/stages/ZoneInfo.h"
#include "engine/canvas/CanvasButton.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/WorldStoryImage.h"
#include "frontend2/adventure/WorldTop.h"
#include "frontend2/cards/GuidReinforceItemSelect.h"
#include "frontend2/header/KOVAHeader.h"
#include "frontend2/items/UseItemIcon.h"
#include "frontend2/shop/GachaItem.h"
#include "growth/GrowthStory.h"
#include "growth/run/GrowthController.h"
#include "guild/GuildController.h"
#include "guild/screens/GuildListView.h"
#include "screens/adventure/lists/DailyStageView.h"
#include "screens/adventure/map/AdventureItem.h"
#include "screens/adventure/team/HelperListView.h"
#include "screens/inventory/grids/HeroInventoryViewUnit.h"
#include "screens/shop/store/CoinShopViewUnit.h"
#include "server/MRequestController.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "server/logic/UserStageLogic.h"
#include "support/Adventurer.h"
#include "support/BattlePlayer.h"
#include "support/OnScreen.h"
#include "support/Pupil.h"
#include "support/TopDialog.h"
#include "tutorial/TutorialController.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIcon.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using engine::TouchReceiver;
using engine::Vector2;
using Game::ItemType;
using LocalPlayer::Profile;
using State = IGameState::State;

namespace {

constexpr int MostFailures = 5;  // in a row
constexpr double SecondsOfDay = 86400;
constexpr Vector2 Middle{320, 500};

// How long a person looks at things, in seconds.
constexpr double ToChoose = 2, ToAim = 2, ToReadScene = 30, ToReadStory = 120;

constexpr int PriceOfTenCards = 50;
constexpr int32_t CoinsOfALesson = 1000, CoinsToShop = 6000;

std::string Text(const char* key) {
  return Common::Locale::Get(key);
}

std::string TopView() {
  const Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
  return top ? top->Object()->Name() : "";
}

bool IsHeadingFor(State state) {
  return CV::GameStateController::GetInstance()->IsHeadingFor(state);
}

bool IsCalm() {
  return !MRequestController::GetInstance()->IsBusy() && !TouchController::GetInstance()->IsLock();
}

bool Has(const std::string& text, const std::string& part) {
  return text.find(part) != std::string::npos;
}

// Views that only want to be seen.
bool IsShow(const std::string& view) {
  return view.ends_with("BonusView") || view == "HelperBlueView" || view == "ReceiveRewardView" ||
         view == "StatusInfoView";
}

// An id of 13 gives element 3. Ids of 10 and of 20 or more give 0, which `Helps` takes as good for
// any tutor.
int32_t ElementOfRoll(int32_t itemId) {
  return itemId < 20 ? itemId % 10 : 0;
}

bool Helps(const Content& roll, const Tutor& tutor) {
  const int32_t element = ElementOfRoll(roll.id());
  return element == 0 || element == static_cast<int32_t>(tutor.mainElement());
}

std::vector<std::shared_ptr<Content>> Rolls() {
  return Profile().inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::Reinforce);
}

}  // namespace

Life::Life(Player& player, Habits habits)
    : _player(player), _habits(std::move(habits)), _dice(_habits.seed), _days(1) {
  // Kept in seconds. The length of the day and of the sleep at its end are both reckoned from
  // here.
  _wokeAt = static_cast<double>(_Hand().clock.UnixMilliseconds()) / 1000;
}

std::vector<std::string> Life::World() {
  return {"--set", "samplePlayers=120", "--set", "user.tutorialFinished=0", "--set", "loginBonus.event=1"};
}

// ---- What comes next

Life::Place Life::_Place() {
  const auto* states = CV::GameStateController::GetInstance();
  const State state = states->currentState() ? states->currentState()->state : State::Any;
  if (state == State::Any || state == State::LaunchState || state == State::MainMenuState ||
      state == State::DownloadState)
    return Place::Title;
  // The order decides, as several of these can hold at once. A tutorial comes before battle and
  // run, so that a battle within it is left to the `Pupil`. The victory views come before the
  // states they are shown in.
  if (TutorialController::GetInstance()->IsAnyRunning()) return Place::Tutorial;
  if (TopView() == "BattleVictoryView" || TopView() == "StoryVictoryView") return Place::Victory;
  // A run that is on its way into a battle counts as the battle already.
  if (state == State::GrowthState && !IsHeadingFor(State::GameplayState)) return Place::Run;
  if (state == State::GameplayState || IsHeadingFor(State::GameplayState)) return Place::Battle;
  // The home screen alone isn't enough: with a dialog or another view on it this is `Elsewhere`,
  // and `_GoesHome` clears the way first.
  if (Adventurer::IsHome() && KOVAHeader::instance()->IsShown() && TopView() == "MyPageMainView" &&
      !DialogOrder::Top())
    return Place::Home;
  return Place::Elsewhere;
}

testing::AssertionResult Life::DoesNext() {
  _KeepsTime();
  const double start = static_cast<double>(_Hand().clock.UnixMilliseconds()) / 1000;
  // Sleeping adds a day. Comparing the count afterwards keeps the night from being booked as
  // minutes of the new day.
  const size_t day = _days.size();
  // Lets requests and the touch lock come to an end before the place is judged. A tutorial is let
  // through without that.
  bool isDone = _Until([] { return IsCalm() || _Place() == Place::Tutorial; }, 60);
  switch (_Place()) {
    case Place::Title:
      isDone = _Does("comes in", &Life::_ComesIn);
      break;
    case Place::Tutorial:
      isDone = _Does("learns", &Life::_Learns);
      break;
    case Place::Battle:
      isDone = _Does("fights", &Life::_Fights);
      break;
    case Place::Victory:
      isDone = _Does("celebrates", &Life::_Celebrates);
      break;
    case Place::Run:
      isDone = _Does("raises a new hero", &Life::_PlaysRound);
      break;
    case Place::Elsewhere:
      isDone = _Does("goes home", &Life::_GoesHome);
      break;
    case Place::Home:
      isDone = _DoesWhatIsDue();
      break;
  }
  if (day == _days.size()) {
    const double now = static_cast<double>(_Hand().clock.UnixMilliseconds()) / 1000;
    _Today().minutes = (now - _wokeAt) / 60;
    _Today().minutesOf[_deed] += (now - start) / 60;
  }
  // Coming home neither adds to the failures nor clears them when it works. Otherwise a deed that
  // breaks each time, with a way home after it, would go on for ever: now the fifth break, in the
  // ninth step, ends it.
  if (!isDone)
    ++_failures;
  else if (_deed != "goes home")
    _failures = 0;
  if (_failures < MostFailures) return testing::AssertionSuccess();
  std::string screen;
  for (const Ref<BaseView>& view : CV::ViewController::GetInstance()->currentScene()->viewStack())
    screen += view->Object()->Name() + " ";
  return testing::AssertionFailure() << "on day " << _days.size() << " he can't go on: he " << _deed
                                     << ", on " << screen << "\n"
                                     << TopDialog::Text()
                                     << "locks: " << TouchController::GetInstance()->Holders();
}

// Each start of the game has a drive of its own.
void Life::_KeepsTime() {
  // The hook below holds the only lasting share of `isKept`. When the drive goes, so does the
  // hook, this pointer expires, and the next drive is fitted out anew. While it lives, a second
  // hook would stretch the time twice.
  if (!_timeIsKept.expired()) return;
  const auto isKept = std::make_shared<bool>(true);
  _timeIsKept = isKept;
  _player.tellsTimeEvery = 10;
  _Hand().beforeFrame = [this, isKept, asBefore = _Hand().beforeFrame] {
    // `Frame` has added 1/60 s already, so this adds what is missing to one frame at his rate: at
    // 30 frames a second another 1/60. At 60 it adds nothing.
    _Hand().clock.seconds += 1 / _habits.frameRate - Drive::FrameSeconds;
    // The earlier hook is called without a look whether there is one, so the drive must have been
    // given one before.
    asBefore();
  };
}

bool Life::_Does(const char* deed, Step step) {
  // Kept beyond the call: `DoesNext` books the minutes under this name, tells it when he is stuck,
  // and knows the way home by it.
  _deed = deed;
  return (this->*step)();
}

bool Life::_DoesWhatIsDue() {
  // Comes first, because the choices below depend on whether the last stage was won.
  _LooksBack();
  const Floor stage = _NextStage();
  // Seeing that there is none is the last thing of his life; whoever asks for more sees him play on.
  if (!stage && !std::exchange(_hasFinished, true)) return _Does("has finished", &Life::_NotesDown);
  // New is what differs from the number at his last look. Three missions that he had to leave
  // don't call him again, but a fourth does. Nothing there is never new.
  auto isNew = [this](const char* place, int64_t there) {
    const auto seen = _lookedAt.find(place);
    return there > 0 && (seen == _lookedAt.end() || seen->second != there);
  };
  const UserProfile& own = Profile();
  const int32_t price = stage ? stage->stamina() : 0;
  const bool canPay = own.currentStamina() >= price;
  // The minute at which he first couldn't pay today. 0 stands for not yet.
  if (!canPay && _Today().outOfStamina == 0) _Today().outOfStamina = _Today().minutes;

  // Once the last stage is done, `_hasFinished` stays set, and each later choice at home ends
  // here.
  if (_Today().minutes >= _habits.hoursADay * 60 || _hasFinished) return _Does("sleeps", &Life::_Sleeps);
  // The 1000 makes the number change when stamina runs out. Two presents seen while he could pay
  // are remembered as 2, and 1002 sends him to the box once more. Even an empty box is looked into
  // then.
  if (isNew("presents", own.newRewardCount() + (canPay ? 0 : 1000)))
    return _Does("opens presents", &Life::_OpensPresents);
  if (isNew("missions", own.newClaimableMissionCount()))
    return _Does("claims missions", &Life::_ClaimsMissions);
  // The mark for the free card goes with each night, so the first draw of a day is the free one.
  if (!_lookedAt.contains("free card") || own.diamonds() >= PriceOfTenCards ||
      own.inventory.GetItemAmount(ItemType::LuckyDrawCoin, 1) >= 10)
    return _Does("draws", &Life::_Draws);
  // From the second day on, and each until it has worked once. The dungeon waits until a hero has
  // been raised.
  if (_habits.isCurious && _days.size() > 1) {
    if (!_isInGuild) return _Does("joins a guild", &Life::_JoinsGuild);
    if (!_hasRaised && own.currentTicket() > 0) return _Does("begins a run", &Life::_BeginsRun);
    if (!_hasClearedDungeon && _hasRaised && own.currentStamina() >= 5)
      return _Does("goes down", &Life::_GoesDown);
  }
  if (_habits.improves) {
    // The costless change of the team comes before anything that takes coins or rolls. Each deed
    // ends the step, so the next one is chosen with the new team.
    if (_NewMember()) return _Does("changes the team", &Life::_ChangesTeam);
    const auto hero = own.currentTeam()->GetCardAtIndex(0);
    if (hero && hero->reqexp() > 0 && own.HeroExp >= hero->reqexp())
      return _Does("raises the hero", &Life::_RaisesHero);
    if (_MemberToRaise()) return _Does("raises a tutor", &Life::_RaisesTutor);
    if (_habits.shops && own.coins() >= CoinsToShop && _MemberToRaise(false))
      return _Does("shops", &Life::_Shops);
    // Who has lost comes back stronger, or sleeps on it.
    if (_strengthAtLoss > 0 && _Strength() <= _strengthAtLoss * 21 / 20) {
      // Reached while he is no more than a twentieth stronger than at his loss: after losing with
      // 10000 he needs more than 10500 to try again at once.
      if (_Training()) return _Does("trains", &Life::_Trains);
      // With nothing left to train on, a single loss is tried again, but a second in a row ends
      // the day. `_Sleeps` clears both numbers, so the morning begins with a new try.
      if (_lossesInARow > 1) return _Does("sleeps", &Life::_Sleeps);
    }
  }
  const bool hasDrinks = own.inventory.GetItemAmount(ItemType::ItemConsume, 5601) +
                             own.inventory.GetItemAmount(ItemType::ItemConsume, 5602) >
                         0;
  // Without enough stamina he still sets out if he owns one of those two items, since `_SetsOut`
  // then uses one through `_Drinks`.
  if (canPay || hasDrinks) return _Does("goes on", &Life::_GoesOn);
  return _Does("sleeps", &Life::_Sleeps);
}

// ---- Into the game

bool Life::_ComesIn() {
  // Each look answers one thing and returns false, so that the next look reads the screen afresh.
  // It ends when he is anywhere but at the title.
  return _Until(
      [this] {
        if (_Place() != Place::Title) return true;
        const std::string dialog = TopDialog::Text();
        if (Has(dialog, "名前を決めよう")) {
          _player.Taps("ここに名前を入力");
          _player.Types(_habits.name);
        }
        // The first of these that is offered.
        for (const char* answer : {"同意する", "はじめから遊ぶ", "はい", "OK"})
          if (Has("\n" + dialog, std::string("\n") + answer + "\n")) {
            // The line breaks around the answer make it match a whole line of the dialog, not a
            // word within a sentence.
            _Taps(answer, 1);
            return false;
          }
        // With no dialog up, a tap in the middle moves the title on.
        if (dialog.empty()) {
          _Hand().Run(1);
          _Hand().Tap(Middle);
        }
        return false;
      },
      300);
}

bool Life::_Learns() {
  int deeds = 0;
  Pupil pupil(_player, {.hero = _habits.hero, .seed = static_cast<unsigned>(_dice())});
  // Counts the deeds of the tutorial as they begin. He is to stop once a second one has been
  // announced, so a step stays short and `DoesNext` looks again at where he is.
  pupil.beforeDeed = [&deeds](const std::string&) { ++deeds; };
  return bool(pupil.Follows([&deeds] { return deeds > 1; }));
}

// ---- Battles

bool Life::_Fights() {
  BattlePlayer fighter(
      _Hand(), {.aimError = _habits.aimError, .thinks = ToAim, .seed = static_cast<unsigned>(_dice())});
  // Waits until the battle has given way to what follows, or the next step would begin another
  // fight in a battle that is over.
  return bool(fighter.Plays()) && _Until([] { return _Place() != Place::Battle; }, 60);
}

bool Life::_Celebrates() {
  // Done when no victory view, show or dialog is left. One thing is touched per look, the dialog
  // first, as it lies over the rest.
  return _Until(
      [this] {
        if (_Place() != Place::Victory && !IsShow(TopView()) && !DialogOrder::Top()) return true;
        if (DialogOrder::Top())
          _ClosesDialog();
        else if (IsShow(TopView()))
          _Hand().Tap(Middle);
        else if (auto place = TouchReceiver::PointOn(*OnScreen::Find("Btns/BTN_Ok")))
          _Hand().Tap(*place);
        return false;
      },
      120);
}

void Life::_LooksBack() {
  // `_GoesOn` has left the id here. Taking it out means that one try is judged once, however often
  // he comes home.
  const int32_t stage = std::exchange(_stage, 0);
  if (stage == 0) return;
  const Floor next = _NextStage();
  // A stage that is still the next one wasn't won. His strength at that moment is what he has to
  // outgrow.
  if (!next || next->id != stage) {
    ++_Today().stages;
    _strengthAtLoss = _lossesInARow = 0;
  } else {
    ++_Today().losses;
    ++_lossesInARow;
    _strengthAtLoss = _Strength();
  }
}

// ---- Home

bool Life::_GoesHome() {
  // After a start the login has things of its own to show. If passing them leads home, nothing
  // else is needed.
  if (IsHeadingFor(State::MyPageMainState) && TopView() != "MissionMainView")
    if (_player.PassesLoginActions() && _Place() == Place::Home) return true;
  // One action per look: close a dialog, tap a show away, touch the home button, or press Back if
  // there is none to touch. The half second lets it take effect before the place is judged.
  return _Until(
      [this] {
        if (_Place() == Place::Home) return true;
        if (DialogOrder::Top())
          _ClosesDialog();
        else if (IsShow(TopView()))
          _Hand().Tap(Middle);
        else if (!_Touches(OnScreen::Find("BTNR_MYPAGE")))
          _Hand().PressKey(engine::Key::Back);
        _Hand().Run(0.5);
        return _Place() == Place::Home;
      },
      60);
}

bool Life::_OpensPresents() {
  if (!_Touches("Band/Presents") || !_Until([] { return Has(TopDialog::Text(), " / 200"); })) return false;
  _Taps(Text("D_PRESENTBOX_BUTTON_PRESENT"));
  _Taps("OK");
  _Until([] { return Has(TopDialog::Text(), Text("UI_J01_7")); });
  _Taps("OK");
  while (DialogOrder::Top() && _ClosesDialog()) continue;
  // The same sum as in `_DoesWhatIsDue`, taken after the claiming. The two have to stay alike, or
  // the box would look new each time he is home.
  _lookedAt["presents"] =
      Profile().newRewardCount() +
      (Profile().currentStamina() >= (_NextStage() ? _NextStage()->stamina() : 0) ? 0 : 1000);
  return _GoesHome();
}

bool Life::_ClaimsMissions() {
  if (!_Touches("MP_MISSION_BTN_MISSION_00") || !_Until([] { return bool(OnScreen::Find("MissionView")); }))
    return false;
  // What is claimed in one group may complete another's.
  for (int round = 0; round < 3; ++round)
    for (const auto& group : UserMissionLogic::GetInstance()->GetAvailableMissionGroups()) {
      // Groups of other types are passed over. A group whose claim doesn't go through is skipped
      // too, and the next round may come back to it.
      if (group->type != Game::MissionGroupType::Common || group->claimableMissionCount() == 0) continue;
      _Taps(group->title, 1);
      if (!_Taps(Text("D_PRESENTBOX_BUTTON_PRESENT"), 2) || !_Taps("OK")) continue;
      _Until([] { return Has(TopDialog::Text(), Text("D_GENERAL_HEADING_UKETORIKEKKA")); });
      _Taps("OK");
    }
  // What is left, not 0: missions that he couldn't claim here don't call him back until their
  // number changes.
  _lookedAt["missions"] = Profile().newClaimableMissionCount();
  return _GoesHome();
}

// ---- Cards

bool Life::_Draws() {
  constexpr int Light = 1, Daily = 2, Shelf = 3;
  const bool isFree = !_lookedAt.contains("free card"), isTen = Profile().diamonds() >= PriceOfTenCards;
  // In the order of the conditions that sent him here: the free card, then diamonds, then coins.
  // For diamonds the tab that is open at first is the right one, so none is touched.
  const int machine = isFree ? Daily : isTen ? Light : Shelf;
  auto banner = [machine]() -> Ref<GachaItem> {
    for (const auto& item : Scene::FindComponents<GachaItem>())
      if (item->gachaData->id == machine) return item;
    return {};
  };
  if (!_Touches("GACHA/BTNR_GACHA_") || !_Until([] { return bool(OnScreen::Find("Tabs/Friend")); }))
    return false;
  if (machine != Light && !_Touches(isFree ? "Tabs/Friend" : "Tabs/Ticket")) return false;
  if (!_Until([&] { return IsCalm() && banner(); })) return false;
  // Set before the draw is sure. Whatever breaks below, he doesn't go for the free card again
  // until tomorrow.
  _lookedAt["free card"] = 1;
  _Thinks(ToChoose);
  if (!_Touches(banner()->Object()->Find(isFree ? "Buttons/One" : "Buttons/Ten"))) return false;
  if (!_Until([] { return bool(DialogOrder::Top()); })) return false;
  // The question doesn't offer the card for free, so he declines. That counts as done, since there
  // was nothing to draw.
  if (isFree && !Has(TopDialog::Text(), "無料")) return _ClosesDialog() && _GoesHome();
  if (!_Taps("OK")) return false;
  // Taps through the show of the draw until the list of new cards is up. There is no tap on other
  // views that come between.
  const bool isShown = _Until(
      [this] {
        if (TopView() == "SimpleTutorInventoryView") return true;
        if (TopView() == "DrawGachaView") _Hand().Tap(Middle);
        return false;
      },
      90);
  if (!isShown) return false;
  _Today().cards += isFree ? 1 : 10;
  if (!isFree && _Today().firstDrawOfTen == 0) _Today().firstDrawOfTen = _Today().minutes;
  _Thinks(ToChoose);
  return _Taps("OK") && _Until(&IsCalm) && _GoesHome();
}

// Who should be in the team in place of whom: the rarest tutors and, of these, the strongest; and the best
// hero.
std::shared_ptr<Card> Life::_NewMember(int32_t* slot) const {
  const std::shared_ptr<UserTeam> team = Profile().currentTeam();
  // Rarity outweighs attack for tutors: 4 with an attack of 500 makes 40500, more than the 39000
  // of 3 with 9000. A hero is measured by hp and five times the attack, and an empty place is
  // worth 0.
  auto worth = [](const std::shared_ptr<Card>& card) {
    const auto tutor = std::dynamic_pointer_cast<Tutor>(card);
    if (!tutor) return card ? static_cast<int64_t>(card->hp()) + 5 * static_cast<int64_t>(card->atk()) : 0;
    return static_cast<int64_t>(tutor->rare()) * 10000 +
           static_cast<int64_t>(tutor->info()->warriorData.baseAtk);
  };
  const std::shared_ptr<Card> hero = team->GetCardAtIndex(0), first = team->GetCardAtIndex(1),
                              second = team->GetCardAtIndex(2);
  // Takes the first hero who is better, not the best. If there is a better one still, a later
  // change brings him in.
  for (const auto& other : Profile().inventory.GetAllHeroes())
    if (worth(other) > worth(hero)) {
      if (slot) *slot = 0;
      return other;
    }
  // Only the weaker of the two tutors can be replaced. The stronger stays and limits the choice.
  const bool isFirstWeaker = worth(first) < worth(second);
  const std::shared_ptr<Card>&weaker = isFirstWeaker ? first : second,
        &stronger = isFirstWeaker ? second : first;
  // Written before the search, so `slot` means something only if a card is returned.
  if (slot) *slot = isFirstWeaker ? 1 : 2;
  std::shared_ptr<Card> best = weaker;
  for (const auto& tutor : Profile().inventory.GetAllTutors()) {
    const auto other = std::dynamic_pointer_cast<Tutor>(stronger);
    // No newcomer from the group of the tutor who stays, so the two never come from the same one
    // through this choice.
    const bool isAlike = other && other->info()->groupId == tutor->info()->groupId;
    // Has to be worth more, not as much. With equals allowed, two cards of the same worth would
    // take turns and he would change the team for ever.
    if (!isAlike && tutor->role() != Game::Role::SKIN && worth(tutor) > worth(best)) best = tutor;
  }
  return best == weaker ? nullptr : best;
}

bool Life::_ChangesTeam() {
  int32_t slot = 0;
  const std::shared_ptr<Card> newcomer = _NewMember(&slot);
  // The card is looked for by its id in the grid that the touch on the place opens. The change
  // counts when the game is on its way back to the team screen.
  const bool hasChanged = _Touches("BTNR_CARACTER") && _Taps("編成") &&
                          _Touches("MEMBER" + std::to_string(slot) + "/INFO/STATUS_BG00") &&
                          _PicksCard(newcomer->id()) && _Touches("PARTY/BTN_DECISION") &&
                          _Until([] { return IsHeadingFor(State::TeamMainState); });
  if (hasChanged && slot == 0) _hasNewHero = true;
  return hasChanged && _GoesHome();
}

bool Life::_RaisesHero() {
  // Read before he leaves home. The same path is touched twice below, first on the character
  // screen and then in the menu it opens. `_Reaches` in between keeps the second touch from
  // landing on the first button.
  const uint32_t id = Profile().currentTeam()->GetCardUidAtIndex(0);
  return _Touches("BTNR_CARACTER") && _Touches("HERO/BTNR_REINFORCE") && _Reaches("ReinforceMenuView") &&
         _Touches("HERO/BTNR_REINFORCE") && _PicksCard(id) && _Touches("Buttons/Level") &&
         _Touches("BTN_MAXIMUM") && _Touches("BTN_OK02") && _Touches("POPUP/12_01_homu_reinforce/BTN_OK02") &&
         _Reaches("HeroReinforceEffView") && _GoesHome();
}

// The one of lower level, the first if they are equal, and nobody without the coins for a lesson.
// With `hasRolls` false, a tutor counts although he has no roll that helps, which is how `_Shops`
// learns for whom to buy.
std::shared_ptr<Tutor> Life::_MemberToRaise(bool hasRolls) const {
  if (Profile().coins() < CoinsOfALesson) return nullptr;
  std::shared_ptr<Tutor> lowest;
  for (int32_t slot : {1, 2}) {
    const auto tutor = std::dynamic_pointer_cast<Tutor>(Profile().currentTeam()->GetCardAtIndex(slot));
    if (!tutor || tutor->IsMaxLevel()) continue;
    if (hasRolls && std::ranges::none_of(Rolls(), [&](const auto& roll) { return Helps(*roll, *tutor); }))
      continue;
    if (!lowest || tutor->level() < lowest->level()) lowest = tutor;
  }
  return lowest;
}

bool Life::_RaisesTutor() {
  const std::shared_ptr<Tutor> tutor = _MemberToRaise();
  if (!_Touches("BTNR_CARACTER") || !_Touches("HERO/BTNR_REINFORCE") || !_Reaches("ReinforceMenuView") ||
      !_Touches("HERO/BTNR_TEAM") || !_Touches("TUTOR/ICON_BG_01") || !_PicksCard(tutor->id()) ||
      !_Touches("ITEM_ICONM_0") || !_Until([] { return bool(OnScreen::Find("Board/Decide")); }))
    return false;
  // At most ten in all over the icons. If two kinds help and he has 4 and 9 of them, he lays down
  // 4 and 6. `chosen` grows only after a touch that worked, and a failed touch ends that icon.
  int chosen = 0;
  for (const Ref<GuidReinforceIcon>& icon : Scene::FindComponents<GuidReinforceIcon>())
    while (icon->itemData && Helps(*icon->itemData, *tutor) && icon->useCount < icon->itemData->amount() &&
           chosen < 10 && _Touches(icon->Object()->Find("Icon")))
      ++chosen;
  if (chosen == 0) return false;
  return _Touches("Board/Decide") && _Touches("BTN_DECIDE") && _Taps("OK") &&
         _Reaches("TutorReinfoceEffView") && _GoesHome();
}

// Rolls for the tutor who has none, until he could no longer pay for the lessons.
bool Life::_Shops() {
  // The reverse of `ElementOfRoll`: element 3 buys roll 13. The caller has made sure that there is
  // such a tutor.
  const int32_t roll = 10 + static_cast<int32_t>(_MemberToRaise(false)->mainElement());
  // Searched again at each call, since the list moves under him. An offer that a finger can't
  // reach counts as absent, which keeps the pulls below going.
  auto offer = [roll]() -> Ref<SceneObject> {
    for (const auto& row : Scene::FindComponents<CoinShopViewUnit>())
      if (const auto& item = row->unitData ? row->unitData->itemToBuy : nullptr)
        if (item->rewardType() == Game::ContentType::ExpRoll && item->id() == roll)
          if (const auto frame = row->Object()->Find("BTN_FRAME"); frame && TouchReceiver::PointOn(*frame))
            return frame;
    return {};
  };
  if (!_Touches("SHOP/BTNR_SHOP") || !_Taps("コインショップ") || !_Reaches("CoinShopView")) return false;
  _Thinks(ToChoose);
  for (int pull = 0; pull < 12 && !offer(); ++pull) {
    _Hand().Drag({320, 450}, {320, 650});
    _Hand().Run(1);
  }
  int bought = 0;
  // Stops after ten, or when he has less than half of what sent him shopping. With 6000 set for
  // that, he buys for as long as he has 3000 or more.
  for (; bought < 10 && Profile().coins() >= CoinsToShop / 2; ++bought)
    if (!_Until([&] { return IsCalm() && offer(); }) || !_Touches(offer()) ||
        !_Until([] { return bool(DialogOrder::Top()); }) || !_Taps("買う") ||
        !_Until([] { return Has(TopDialog::Text(), "手に入れました。"); }) || !_Taps("OK"))
      return false;
  _Today().purchases += bought;
  return _GoesHome();
}

// 100 hp and an attack of 20 count as 200. Empty places add nothing.
int64_t Life::_Strength() {
  int64_t strength = 0;
  for (int32_t slot = 0; slot < 3; ++slot)
    if (const auto card = Profile().currentTeam()->GetCardAtIndex(slot))
      strength += static_cast<int64_t>(card->hp()) + 5 * static_cast<int64_t>(card->atk());
  return strength;
}

// ---- The way on

Life::Floor Life::_NextStage() {
  // The first floor in the zone's order that isn't cleared. Null means either that there is no
  // such zone or that all of it is done, and callers treat both as the end of the road.
  const auto zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(Game::ZoneType::MainLine);
  if (!zone) return nullptr;
  for (const Floor& floor : zone->GetFloors())
    if (!Profile().gameProgress.IsCleardMainLineFloorWithZoneId(*floor)) return floor;
  return nullptr;
}

bool Life::_GoesOn() {
  const Floor stage = _NextStage();
  auto world = [] { return Scene::FindComponent<WorldTop>(); };
  if (!_Touches("BTNR_ADVENTURE") || !_Until([&] { return world() && IsCalm(); })) return false;
  _Hand().Run(1);
  // Turns pages until the world of the stage is in the middle, three times at most. The stage has
  // to exist: `_DoesWhatIsDue` comes here only while there is one.
  for (int page = 0; page < 3; ++page) {
    if (world()->storyList[WorldTop::Middle]->world()->world_id == stage->worldID) break;
    if (!_Touches("Controls/Right")) return false;
    _Hand().Run(1);
  }
  _Hand().Tap({320, 730});
  _Thinks(ToChoose);
  const int32_t stamina = Profile().currentStamina();
  if (!_Until([&] { return bool(OnScreen::Find("MainStageSelectView")); }) || !_Taps(stage->name))
    return false;
  // From here the try counts. `_LooksBack` judges it the next time he is home.
  _stage = stage->id;
  // A floor without waves is only a story, so there is no team to choose and no battle. He reads
  // it and waits for the victory view, or for the last stage to be behind him.
  if (stage->waveCount == 0) {
    _Thinks(ToReadStory);
    return _Until([] { return _Place() == Place::Victory || !_NextStage(); }, 60);
  }
  if (!_SetsOut()) return false;
  ++_tries[stage->id];
  _Today().stamina += stamina - Profile().currentStamina();
  // The reading before and after the battle is booked here in one go, 60 s if there are both,
  // because the battle itself belongs to a later step. An id of 0 is no scene.
  for (int32_t scene : {stage->ScenarioID(), stage->AfterScenarioID()})
    if (scene != 0) _Thinks(ToReadScene);
  return true;
}

// From a floor's tap into its battle, whatever is asked on the way.
bool Life::_SetsOut() {
  // The questions don't come each time or in a fixed order, so each look answers the one that is
  // up and returns false. It holds only when the game is on its way into the battle.
  return _Until(
      [this] {
        if (IsHeadingFor(State::GameplayState)) return true;
        if (!IsCalm()) return false;
        if (Has(TopDialog::Text(), Text("SUB_ERR_MSG_174"))) {
          // Too little stamina. Whether he drinks or closes the question, the loop goes on and
          // meets what the game shows next.
          if (!_Drinks()) _ClosesDialog();
        } else if (OnScreen::PlaceOf("ひとりで遊ぶ")) {
          _Taps("ひとりで遊ぶ", 1);
        } else if (TopView() == "HelperListView") {
          // The highest attack among the rows that a finger can reach. He doesn't pull the list
          // for a better one.
          Ref<HelperListItem> strongest;
          for (const auto& row : Scene::FindComponents<HelperListItem>())
            if (row->unitData && row->frame && TouchReceiver::PointOn(*row->frame->Object()))
              if (!strongest || row->unitData->atk > strongest->unitData->atk) strongest = row;
          if (strongest) {
            _Thinks(ToChoose);
            _Touches(strongest->frame->Object());
          }
        } else if (TopView() == "AdventureTeamView") {
          _Touches("PARTY/BTN_DECISION", 2);
        }
        return false;
      },
      60);
}

// The hardest floor of the day that he dares, each once: only the first win brings its reward.
Life::Floor Life::_Training() const {
  const Floor stage = _NextStage();
  Floor best;
  for (const auto& zone :
       UserStageLogic::GetInstance()->GetAllDisplayableZonesWithType(Game::ZoneType::Daily))
    for (const Floor& floor : zone->GetFloors()) {
      const auto& price = floor->alterCostRequired;
      // Left out are floors already won and those that cost anything but stamina.
      if (floor->isCleared || (price && price->rewardType() != Game::ContentType::Stamina)) continue;
      // Has to be easier than the stage that stopped him: against a difficulty of 5 he trains on 4
      // at most. Without a stage the limit is 99.
      if (floor->difficulty >= (stage ? stage->difficulty : 99)) continue;
      if (floor->stamina() > Profile().currentStamina()) continue;
      // Of equally hard ones the first stays, so `_Trains`, which asks again, gets the one that
      // was found before.
      if (!best || floor->difficulty > best->difficulty) best = floor;
    }
  return best;
}

bool Life::_Trains() {
  const Floor floor = _Training();
  if (!_Touches("BTNR_ADVENTURE") || !_Touches("Controls/Daily") || !_Reaches("DailyStageView")) return false;
  _Thinks(ToChoose);
  using Row = DailyStageView::DailyItem;
  // The row is known by its id. If no row with it can be touched, he pulls the list and looks
  // again, six times in all.
  for (int pull = 0; pull < 6; ++pull) {
    for (const Ref<Row>& row : Scene::FindComponents<Row>())
      if (row->info && row->info->id == floor->id && _Touches(row->Object()->Find("BUTTON"))) {
        if (!_SetsOut()) return false;
        // `_stage` stays 0 here, so this battle is neither a win nor a loss to `_LooksBack`, and
        // the strength at his loss stays the mark to beat.
        ++_Today().trainings;
        return true;
      }
    _Hand().Drag({320, 400}, {320, 700});
    _Hand().Run(1);
  }
  return false;
}

// At the question that comes up where he can't pay a floor.
bool Life::_Drinks() {
  const auto rows = Scene::FindComponents<UseItemIcon>();
  // Takes the last row. If it can't be touched he returns false, and `_SetsOut` closes the
  // question instead.
  if (rows.empty() || !_Touches(rows.back()->button->Object())) return false;
  if (!_Taps(Text("UI_C00_03"))) return false;
  _Until([] { return Has(TopDialog::Text(), "→"); });
  return _ClosesDialog();
}

// ---- Once in his life

bool Life::_JoinsGuild() {
  // A reference, so the wait below sees guilds that arrive while it runs.
  const auto& joined = Guild::GuildController::GetInstance()->GetUserGuilds();
  if (!_Touches("BTNR_ADVENTURE") || !_Taps("ギルド") ||
      !_Until([&] { return IsCalm() && (OnScreen::Find("BTN_SELECT2") || !joined.empty()); }))
    return false;
  if (!joined.empty()) {  // the game was killed before he read so
    _isInGuild = true;
    return _GoesHome();
  }
  _Thinks(ToChoose);
  // The first guild that takes anyone, without pulling the list. The last tap closes the message,
  // so it is made before the result is looked at.
  for (const Ref<GuildItem>& row : Scene::FindComponents<GuildItem>()) {
    if (!row->guildInfo() || row->guildInfo()->joinType != Guild::JoinType::FreeToJoin ||
        !_Touches(row->btnJoin))
      continue;
    _isInGuild = _Taps("OK") && _Until([] { return Has(TopDialog::Text(), "ギルドに入りました"); });
    return _Taps("OK") && _isInGuild && _GoesHome();
  }
  return false;
}

bool Life::_BeginsRun() {
  if (!_Touches("BTNR_ADVENTURE") || !_Taps("育成") || !_Reaches("BredStoryView")) return false;
  // Offered where a run was left unfinished, so one second is enough to see whether it is there.
  // If not, a new run begins.
  if (_Taps("つづきから", 1)) return _Until([] { return _Place() == Place::Run; });
  _Thinks(ToChoose);
  _Hand().Tap(Middle);  // the book in the middle
  if (!_Reaches("GrowthEntryView") || !_Taps("はじめる") || !_Reaches("GrowthNameingView")) return false;
  _player.TypesInto("NAME_INPUT", "こむぎ");
  return _Taps("つぎへ") && _Reaches("GrowthTeamView") && _Taps("つぎへ") &&
         _Reaches("GrowthChooseItemView") && _Taps("出発！") && _Until([] { return _Place() == Place::Run; });
}

bool Life::_PlaysRound() {
  constexpr double ToPlayRound = 25;  // with its story
  const std::string view = TopView();
  Growth::GrowthController& run = *Growth::GrowthController::GetInstance();
  if (view == "GrowthIntroMovieView") return _Touches("BTN_SKIP");
  if (view == "GrowthEndChapterView") return _Taps(run.GetCurrentAvailableChapters().back()->chapterName);
  if (view == "GrowthMainView") {
    // Kept so that the wait below can tell that the round is over: either the number has moved on
    // or another view has come up.
    const int32_t round = run.GetProgress()->GetCurrentRound();
    _Thinks(ToPlayRound);
    if (!_Touches("B/btnPanel/button" + std::to_string(run.GetRecommendedEvent())) ||
        !_Touches("B/btnPanel/confirmButton"))
      return false;
    _Taps(Text("UI_C05_25"), 1);  // without a look at the skills
    return _Until(
        [&] { return TopView() != "GrowthMainView" || run.GetProgress()->GetCurrentRound() != round; });
  }
  if (view == "GrowthResultView")
    return _Touches("BTN_ENTER") && _Until([] { return Has(TopDialog::Text(), "ヒーローになります"); }) &&
           _Taps("OK") && _Reaches("HeroCardView");
  if (view == "HeroCardView") {
    // Set before the last touches. If one of them fails, he doesn't raise a second hero for it.
    _hasRaised = true;
    return _Touches("FRONT/PANEL/confirmButton", 60) && _Taps(Text("UI_C15_7")) &&
           _Until(&Adventurer::IsHome, 60);
  }
  // On a view that he knows nothing to do with, he waits for another one and lets the next step
  // decide.
  return _Until([&] { return TopView() != view || _Place() != Place::Run; }, 60);
}

// A guard with a key first, then whoever is easiest.
bool Life::_GoesDown() {
  constexpr int32_t Dungeon = 701;
  auto map = [] { return Scene::FindComponents<AdventureMapView::AdventureItem>(); };
  // The cards sit in a parent that is swiped along, so the two positions are added: a card at 800
  // in a parent at -790 is 10 from the middle. `min` needs at least one card, which the wait below
  // sees to before the first call.
  auto centred = [&] {
    return std::ranges::min(map(), {}, [](const auto& card) {
      return std::abs(card->Object()->LocalPosition().x + card->Object()->Parent()->LocalPosition().x);
    });
  };
  if (!_Touches("BTNR_ADVENTURE") || !_Taps("冒険マップ") ||
      !_Until([&] { return IsCalm() && !map().empty(); }))
    return false;
  _Hand().Run(1);
  // Each swipe goes left until the dungeon is the card in the middle, where the tap after it
  // lands. Twenty swipes are the limit.
  for (int swipe = 0; swipe < 20 && centred()->info->id != Dungeon; ++swipe) {
    _Hand().Drag({455, 730}, {185, 730}, 0.1);
    _Hand().Run(0.7);
  }
  _Hand().Tap({320, 730});
  if (!_Until([] {
        return IsCalm() && (OnScreen::Find("B_EASY/BTN_EASY") || OnScreen::Find("FLOOR_NUM/VALUE"));
      }))
    return false;
  // The choice of difficulty doesn't always come up, so it is answered only where it is shown.
  // After it the floors have to load.
  if (OnScreen::Find("B_EASY/BTN_EASY") && !_Touches("B_EASY/BTN_EASY")) return false;
  if (!_Until([] { return IsCalm() && OnScreen::Find("FLOOR_NUM/VALUE"); })) return false;
  _Hand().Run(4);  // the stamp comes down, and the wall scrolls
  // The way out is open, so he leaves with the reward. The dungeon is done only when the reward
  // view has come; otherwise he goes down again another time.
  if (OnScreen::Find("BTN_ESCAPE")) {
    _hasClearedDungeon = _Touches("BTN_ESCAPE") && _Taps("OK") && _Reaches("DungeonRewardView");
    return _hasClearedDungeon && _Touches("BTN_ENTER") && _GoesHome();
  }
  const auto zone =
      std::dynamic_pointer_cast<DungeonZoneInfo>(UserStageLogic::GetInstance()->GetZoneWithZoneId(Dungeon));
  Floor chosen;
  for (const Floor& floor : zone->GetFloors()) {
    if (floor->waveCount == 0 || floor->isCleared) continue;
    const bool hasKey =
        floor->extraReward && floor->extraReward->rewardType() == Game::ContentType::DungeonKey;
    // The first open floor, unless a later one has a key and he has none yet. Of floors 1, 2 and 3
    // with a key on 2 he takes 2, and once he has a key, 1.
    if (!chosen || (hasKey && zone->numKeyCollected == 0)) chosen = floor;
  }
  _Thinks(ToChoose);
  for (const std::string row : {"1", "2", "3", "4", "5"})
    if (const auto title = OnScreen::Find("STAGE" + row + "/DUNGEONITEM/TXT_TITLE"); title && chosen)
      if (title->GetComponent<engine::Label>()->Text() == chosen->name)
        return _Touches("STAGE" + row + "/BUTTON" + row) && _SetsOut();
  return false;
}

// ---- The end of the day

bool Life::_NotesDown() {
  _Today().level = Profile().level();
  _Today().coins = Profile().coins();
  return true;
}

bool Life::_Sleeps() {
  // Whether he gets home makes no difference, as the game is closed anyway. The time is read after
  // it, so the way home belongs to the old day.
  _GoesHome();
  const double now = static_cast<double>(_Hand().clock.UnixMilliseconds()) / 1000;
  // Moves on by exactly a day, so he gets up at the same hour however long he played. After two
  // hours of play he sleeps the other 22.
  _wokeAt += SecondsOfDay;
  // Has to come before the game is closed and before the new day is added, since it reads the
  // profile and writes to the last day.
  _NotesDown();
  _player.ExitGame();
  _player.Sleeps(static_cast<int64_t>(_wokeAt - now));
  _player.StartGame();
  _days.emplace_back();
  // What he has seen is forgotten overnight, so presents, missions and the free card are looked at
  // again in the morning.
  _lookedAt.clear();
  _strengthAtLoss = _lossesInARow = 0;
  return true;
}

int Life::TriesOf(int32_t stage) const {
  const auto tries = _tries.find(stage);
  return tries == _tries.end() ? 0 : tries->second;
}

int Life::MostTries() const {
  int most = 0;
  for (const auto& [stage, tries] : _tries) most = std::max(most, tries);
  return most;
}

std::string Life::Diary() const {
  std::string diary;
  for (size_t i = 0; i < _days.size(); ++i) {
    const Day& day = _days[i];
    char line[240];
    std::snprintf(
        line, sizeof line,
        "day %zu: %.0f min, %d stages, %d losses, %d trainings, %d cards, %d stamina (out after %.0f "
        "min), %d purchases; level %d, %d coins\n",
        i + 1, day.minutes, day.stages, day.losses, day.trainings, day.cards, day.stamina, day.outOfStamina,
        day.purchases, day.level, day.coins);
    diary += line;
  }
  // Taken from the first day alone. 0 is also what stands there if he drew no ten cards on that
  // day.
  diary += "The first ten cards came after " + std::to_string(std::lround(_days.front().firstDrawOfTen)) +
           " min; no stage took more than " + std::to_string(MostTries()) + " tries.\n";
  return diary;
}

// ---- His hands

void Life::_Thinks(double seconds) {
  // Moves the start of the clock and runs no frame, so two minutes of reading cost the test
  // nothing. `seconds` stays as it is, so waits that are under way don't run out by it.
  _Hand().clock.startMilliseconds += static_cast<int64_t>(seconds * 1000);
}

bool Life::_Until(const std::function<bool()>& holds, double seconds) {
  constexpr int FramesBetweenLooks = 8;
  // The condition is asked before each frame, but looks only at calls 0, 8, 16 and so on, because
  // searching the scene costs time. A retry that was just answered counts as not yet, and `holds`
  // is asked at a later look.
  return _Hand().WaitFor(
      [&, frames = 0]() mutable { return frames++ % FramesBetweenLooks == 0 && !_TriesAgain() && holds(); },
      seconds);
}

bool Life::_TriesAgain() {
  // A request that failed offers to be sent again. Since `_Until` asks this at each look, no deed
  // has to think of lost connections.
  if (!TopDialog::Offers("LABEL_RETRY")) return false;
  _Hand().Run(0.7);
  if (const auto place = OnScreen::PlaceOf(Text("LABEL_RETRY"))) _Hand().Tap(*place);
  _Hand().Run(0.7);
  return true;
}

bool Life::_Taps(const std::string& text, double seconds) {
  // The place is looked up twice: first to know that the text is there, and after the pause for
  // where it has come to rest. If it has gone by then, nothing is tapped.
  if (!_Until([&] { return IsCalm() && OnScreen::PlaceOf(text); }, seconds)) return false;
  _Hand().Run(0.6);  // things stop moving
  const auto place = OnScreen::PlaceOf(text);
  if (!place) return false;
  _Hand().Tap(*place);
  _Hand().Run(0.3);
  return true;
}

bool Life::_Touches(const std::string& pathEnd, double seconds) {
  auto canTouch = [&] {
    const Ref<SceneObject> object = OnScreen::Find(pathEnd);
    return IsCalm() && object && TouchReceiver::PointOn(*object);
  };
  // The wait is for an object that a finger can reach while no request or lock is in the way. It
  // is searched for again after the pause, as it may have moved or been replaced.
  if (!_Until(canTouch, seconds)) return false;
  _Hand().Run(0.4);
  return _Touches(OnScreen::Find(pathEnd));
}

bool Life::_Touches(const Ref<SceneObject>& object) {
  // Null is allowed and gives false, so the result of a search can be passed in as it is.
  const auto place = object ? TouchReceiver::PointOn(*object) : std::nullopt;
  if (!place) return false;
  _Hand().Tap(*place);
  _Hand().Run(0.3);
  return true;
}

bool Life::_Reaches(const std::string& view) {
  return _Until([&] {
    const Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
    // `TopView` is empty when there is no view, so a match with a name also means that `top` may
    // be used.
    return TopView() == view && top->IsReady() && IsCalm();
  });
}

// In a grid, which he may have to pull up.
bool Life::_PicksCard(uint32_t id) {
  auto cells = [] { return Scene::FindComponents<HeroInventoryViewUnit>(); };
  if (!_Until([&] { return IsCalm() && !cells().empty(); })) return false;
  _Hand().Run(0.6);
  _Thinks(ToChoose);
  // Looks at the cells that exist now, touches the card if it can be reached, and otherwise pulls
  // the grid up by 200 pixels. After ten pulls he gives up.
  for (int pull = 0; pull < 10; ++pull) {
    for (const auto& cell : cells())
      if (cell->unitdata.card && cell->unitdata.card->id() == id && cell->cardIcon &&
          _Touches(cell->cardIcon->buttonExtra()->Object()))
        return true;
    _Hand().Drag({320, 450}, {320, 650});
    _Hand().Run(1);
  }
  return false;
}

// Without a promise, if it can be.
bool Life::_ClosesDialog() {
  // A retry closes the dialog as well. This method returns true in each case, even if the dialog
  // stays, so whoever calls it has to look again.
  if (_TriesAgain()) return true;
  _Hand().Run(0.7);
  const std::string dialog = "\n" + TopDialog::Text();
  // Ways to decline come before OK, which is taken only if none of them is a whole line of the
  // dialog.
  for (const char* key : {"LABEL_CLOSE", "LABEL_CANCEL", "LABEL_BACK", "LABEL_NO", "LABEL_OK"})
    if (Has(dialog, "\n" + Text(key) + "\n") && _Taps(Text(key), 1)) return true;
  if (const auto canvas = Scene::FindComponents<KOVA_DialogBase>(); !canvas.empty())
    if (_Touches(canvas.back()->m_Dialog_CloseButton->Object())) return true;
  // The last resort, when there is neither a known answer nor a close button to touch.
  _Hand().PressKey(engine::Key::Back);
  return true;
}
