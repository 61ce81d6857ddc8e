// Whatever the server answers to a screen, the player goes on and owns what the server says.

#include <map>

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "data/account/UserAccountManager.h"
#include "data/rewards/LuckyDraw.h"
#include "debug/DirectToScreen.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchHandler.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/friends/FacebookListView.h"
#include "screens/growth/Raiser.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "server/logic/UserStageLogic.h"
#include "support/Adventurer.h"
#include "support/ChatPace.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/RestlessPlayer.h"
#include "support/SharedBattle.h"
#include "support/TopDialog.h"
#include "tutorial/NewPlayer.h"

namespace {

// How a player gets a request sent: from home to a screen, as `Player::Opens` takes it, and on by touches.
// Each names a part of an object's path, or a text that is shown.
struct Question {
  // With an empty `screen` the touches begin at home. With empty `touches` the opening of the
  // screen sends the request; otherwise the last touch does, and a row has to end with that one.
  std::string endpoint, screen;
  std::vector<std::string> touches;
  std::function<void()> prepare = {};  // while he is at home
};

// What a finger can reach, by its path.
std::map<std::string, engine::Vector2> Touchables() {
  std::map<std::string, engine::Vector2> all;
  auto add = [&](const engine::Ref<engine::SceneObject>& object) {
    // The slash at the end closes the last name, so that "listItem - 1/" finds this row but not
    // "listItem - 17/". An object without a point to touch is left out, and of two with the same
    // path the first one stays.
    if (auto place = engine::TouchReceiver::PointOn(*object)) all.emplace(object->Path() + "/", *place);
  };
  // Areas come first. A handler that has an area on its own object is skipped below, as the area
  // speaks for it.
  for (const engine::TouchArea* area : engine::TouchArea::All()) add(area->Object());
  for (const auto& handler : engine::Scene::FindComponents<engine::TouchHandler>())
    if (!handler->Object()->GetComponent<engine::TouchArea>()) add(handler->Object());
  return all;
}

// Takes whatever PIN is typed, so the 1234 in the tables is there to fill the field and isn't
// checked here.
void SignIn() {
  TwitterEventHandler::Instance()->client.accessToken = [](const std::string&) {
    return std::optional(TwitterClient::AccessToken{"token", "secret", "neko"});
  };
}

void HasFriendsElsewhere() {
  // Six friends, 7001 to 7006, take the place of the real list, which makes the rows of the
  // friends' screen independent of a network.
  FacebookWrapper::client->installedFriends = [] {
    FacebookWrapper::FbFriendList list;
    for (int id = 7001; id < 7007; ++id) list.data.emplace_back().id = std::to_string(id);
    return list;
  };
}

// Whom he has chosen may have reached the server after all, and is chosen anew each time.
void ForgetChosenMembers() {
  // Sets both teams back, though a question changes just one of them, so that the hero row and the
  // tutor row can share this.
  LocalPlayer::Profile().teams().at(0)->ChangeMember(1, 1001);
  LocalPlayer::Profile().tutorTeams().at(0)->ChangeMember(0, 1001);
}

// A first try may have changed it.
void HasChosenPassword() {
  // The question types secret0 as the old password and secret1 as the new one. If an earlier try
  // got through, secret1 is in force, and this call puts secret0 back before the next try.
  API::UserRebindKey("secret1", "secret0", {}, {});
  LocalPlayer::Profile().hasKeyCodePassword = true;
}

// Whoever wins there with a second try goes on from the first level.
void LeavesDungeon() {
  UserStageLogic::GetInstance()->DungeonGiveUp(701, {});
}

void JumpToARival() {
  while (Raiser::Run().GetCurrentRound() < 15) Raiser::Run().ToNextRound();
  // Counting up the rounds changes only the run's numbers; running this state makes the game go on
  // from the round reached. A run that is already at round 15 or later skips the loop.
  Raiser::Controller().stateControl()->RunState(Game::Growth::State::GrowthBegin);
}

// Gives the Adventurer a small language, so that a row of a table can describe the whole way to a
// request. Asks goes through the touches and waits for calm before each, and _Does reads one:
// first as a word, then as a word with its object, then as a text for a field, and at last as
// something to tap.
class Asker : public Adventurer {
 public:
  using Adventurer::Adventurer;

  // `beforeLast` runs before the touch that sends the request.
  void Asks(const Question& question, const std::function<void()>& beforeLast) {
    // What `prepare` sends has to be answered before the server is spoilt. HasChosenPassword, for
    // one, sends the same user/rebind_key that its question is about, and would use up the fault
    // meant for it.
    if (question.prepare) question.prepare();
    EXPECT_TRUE(WaitsForCalm());
    if (question.touches.empty()) {  // the screen asks as it opens
      beforeLast();
      return DirectToScreen::Open(question.screen);
    }
    if (!question.screen.empty()) Opens(question.screen);
    for (const std::string& touch : question.touches) {
      Waits(1.2);
      EXPECT_TRUE(WaitsForCalm()) << "before " << touch;
      // Compares addresses and not texts, since a text may come twice. In "OK", "Code/Field=1234",
      // "OK" the first OK must go by unspoilt, and just the second one is the touch that sends.
      if (&touch == &question.touches.back()) beforeLast();
      _Does(touch);
    }
  }

 private:
  // A deed is a word of this table, one with its object, "FIELD=TEXT", or what he touches.
  void _Does(const std::string& deed) {
    using Self = Asker;
    // Built at the first deed and shared from then on, so the functions are handed the player and
    // capture nobody.
    static const std::map<std::string, std::function<void(Self&)>> words = {
        {"starts", &Self::StartGame},
        {"begins", &Self::TapsThroughTitle},
        {"signs in", [](Self&) { SignIn(); }},
        {"jumps", [](Self&) { JumpToARival(); }},
        {"wins", [](Self& me) { EXPECT_TRUE(me.Wins()); }},
        {"falls", [](Self& me) { EXPECT_TRUE(me.Falls()); }},
        {"retreats", &Self::Retreats},
        {"back", [](Self& me) { me.GetDrive().PressKey(engine::Key::Back); }}};
    // The blank at the end belongs to the word, and what follows it is the object: "enters 4011"
    // hands "4011" to stoi, which throws if it gets no number.
    static const std::pair<std::string, void (*)(Self&, const std::string&)> withObjects[] = {
        {"enters ", [](Self& me, const std::string& floor) { me.Enters(std::stoi(floor)); }},
        {"types ", [](Self& me, const std::string& text) { me.Types(text); }},
        {"swipes to ", [](Self& me, const std::string& zone) { me._SwipesTo(zone); }},
        {"scrolls to ", [](Self& me, const std::string& row) { me._ScrollsTo(row); }}};
    if (const auto word = words.find(deed); word != words.end()) return word->second(*this);
    for (const auto& [word, does] : withObjects)
      if (deed.starts_with(word)) return does(*this, deed.substr(word.size()));
    // Splits at the first sign: "Profile/Name=もも" types もも into Profile/Name, and Return ends the
    // input. Further signs would stay in the text.
    if (const size_t sign = deed.find('='); sign != std::string::npos) {
      TypesInto(deed.substr(0, sign), deed.substr(sign + 1));
      return GetDrive().PressKey(engine::Key::Return);
    }
    // What he looks for may come a little after the screen is calm, so he looks 20 times, a second
    // apart. Not finding it is noted without an end to the test; the question goes on to its check
    // whether the request was sent.
    for (int look = 0; look < 20; ++look) {
      if (const auto place = _PlaceOf(deed)) return GetDrive().Tap(*place);
      Waits(1);
    }
    ADD_FAILURE() << "he finds no " << deed << " among\n" << OnScreen::AllTexts();
  }
  // A shown text goes before a path. Where several paths contain the deed, the first in the map's
  // order is taken, that is by the alphabet, so a row has to name enough of the path to mean one
  // object.
  static std::optional<engine::Vector2> _PlaceOf(const std::string& deed) {
    if (const auto place = OnScreen::PlaceOf(deed)) return place;
    for (const auto& [path, place] : Touchables())
      if (path.find(deed) != std::string::npos) return place;
    return {};
  }
  void _SwipesTo(const std::string& zone) {
    _Drags({540, 568}, {100, 568}, [&] { return OnScreen::AllTexts().find(zone) != std::string::npos; });
  }
  void _ScrollsTo(const std::string& row) {
    _Drags({320, 300}, {320, 600}, [&] { return _PlaceOf(row).has_value(); });
  }
  // Looks before the first drag, so nothing moves if the goal is already there. After 15 drags he
  // stops without a word, and the touch that follows in the row reports what is missing.
  void _Drags(engine::Vector2 from, engine::Vector2 to, const std::function<bool()>& isThere) {
    for (int drag = 0; drag < 15 && !isThere(); ++drag) {
      GetDrive().Drag(from, to, 0.1);
      Waits(0.7);
    }
  }
};

// Answers that don't reach whoever has asked, and a refusal for a reason that the game doesn't know. The last
// one comes so late that the player is told twice, and brings what was asked for after all.
constexpr const char *Late = "late", *Answers[] = {"respond:3",  "respond:5",     "respond:7", "respond:8",
                                                   "respond:11", "respond:0,999", Late};

// The quick play gives each endpoint one of them, in turns.
template <class Question, class Play>
void GiveAnswers(const std::vector<Question>& questions, Play play) {
  for (size_t i = 0; i < questions.size(); ++i)
    for (size_t answer = 0; answer < std::size(Answers); ++answer) {
      // In the quick play question i gets answer i modulo 7: the first gets respond:3, the seventh
      // Late, and the eighth respond:3 again. Moving a row therefore changes the answers of those
      // behind it. The long play goes through each pair.
      if (PlaySize(0, 1) == 0 && answer != i % std::size(Answers)) continue;
      SCOPED_TRACE(questions[i].endpoint + " answered with " + Answers[answer]);
      play(questions[i], Answers[answer]);
    }
}

// That the next request to an endpoint gets one of these answers.
class Order {
 public:
  // Counts the refusals that the log already holds, so it has to be made before the request is
  // sent. A later refusal is known by the count having grown.
  Order(TestServer& server, Drive& drive, std::string endpoint, const char* answer)
      : _server(server),
        _drive(drive),
        _endpoint(std::move(endpoint)),
        _answer(answer),
        _refusals(_Refusals()) {}

  void Spoil() const {
    // Late is told from the others by its address, not by its letters, so callers have to hand in
    // the constant itself. The 1 at the end limits the fault to one request.
    if (_answer != Late) return _server.Set("fault", std::string(_answer) + " " + _endpoint + " 1");
    AllowError("isn't waited for");
    // The delay outlasts the game's patience, so the game reports a time-out while the server
    // still does what it was asked to do.
    _drive.SlowServer(100, _endpoint);
  }
  // From then on everything is answered.
  bool WaitsUntilAsked(double seconds = 90) const {
    // The delay and the fault are both taken away, whichever was set and even if the wait ran out,
    // so that they don't reach into the next question.
    const bool wasAsked = _drive.WaitFor([this] { return WasAsked(); }, seconds);
    _drive.SlowServer(0);
    _server.Set("fault", "");
    return wasAsked;
  }
  bool WasAsked() const {
    // A late answer leaves no refusal in the log and is known by the time-out's dialog, which has
    // to be on top at the time of the look. Whoever closes dialogs must ask this first.
    return _answer == Late ? TopDialog::Text().find("(ERR: -100") != std::string::npos
                           : _Refusals() > _refusals;
  }

 private:
  size_t _Refusals() const {
    size_t count = 0;
    // The line breaks tie the match to the start of a line, also for the first line of the log: a
    // refusal of v2/tutor/sell would not count for tutor/sell. The words behind the endpoint keep
    // growth/tutor_skill from counting for growth/tutor.
    const std::string log = "\n" + _server.Log(), refusal = "\n" + _endpoint + " refused with";
    for (size_t at = log.find(refusal); at != std::string::npos; at = log.find(refusal, at + 1)) ++count;
    return count;
  }

  // These are initialised in the order in which they stand here. `_refusals` has to stay last, as
  // its value comes from _Refusals(), which reads the server and the endpoint.
  TestServer& _server;
  Drive& _drive;
  std::string _endpoint;
  const char* _answer;
  size_t _refusals;
};

// The names of the screen on top, and of the canvas over its placeholder.
std::string Page() {
  const engine::Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
  std::string page = top ? top->Object()->Name() : "";
  // KOVAView is the placeholder itself and says nothing about what is shown, so its name is
  // dropped. With no canvas over it the page stays empty, which ExpectWayOn takes for a player
  // left with nothing.
  if (page == "KOVAView") page.clear();
  for (const auto& canvas : KOVA_Manager::Instance()->Object()->GetComponentsBelow<KOVA_BaseVIew>())
    page += " " + canvas->Object()->Name();
  return page;
}

// He reads what there is; a time-out has two dialogs, and the answer may lie between them.
void ExpectWayOn(Adventurer& player) {
  player.Waits(1);
  // A button that isn't there is passed over, so the same list serves a refusal with one dialog, a
  // time-out with two and an answer with none.
  for (const char* button : {"アップデート", "もう一度", "もう一度", "OK", "もう一度"}) {
    if (const auto place = OnScreen::PlaceOf(button)) player.GetDrive().Tap(*place);
    player.Waits(1.5);
  }
  EXPECT_TRUE(player.WaitsForCalm());
  EXPECT_THAT(Page(), testing::Not(testing::AnyOf("", "EmptyView")));
  // He would give away all that there is to give, and leave his guild.
  const std::vector<std::string> avoids = {"giveButton", "BTN_SEND", "BTN_EXIT", "BTN_ACCEPT", "BTN_REFUSE"};
  // One short visit shows that the screen still takes touches. The comparison with the server
  // comes last, after the retries, when both should hold the same whether or not the spoilt
  // request took effect.
  EXPECT_TRUE(RestlessPlayer(player.GetDrive(), {.avoids = avoids, .stepsOfVisit = 1}).Plays(1));
  EXPECT_TRUE(player.AgreesWithServer());
}

// So that there is something to fill up or to wait for.
std::function<void()> DrawingFrom(int32_t machineId) {
  return [machineId] {
    using namespace LuckyDraw;
    // The machine is looked up in the controller only when the list has been answered, hence the
    // draw inside the callback. The number is captured by value, as this runs long after
    // DrawingFrom has returned.
    LuckyDrawLogic::GetInstance()->RequestLuckyDrawMachineList([machineId] {
      const auto machine = LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(machineId);
      LuckyDrawLogic::GetInstance()->DrawCard(machine, 1, {});
    });
  };
}

class QuestionsLongPlay : public testing::Test {
 protected:
  void Begin(Player::LoggedIn who) {
    who.phone.draws = false;
    player.emplace(server, who);
  }

  // The order is made before he sets out, spoils the server at the touch that sends, and lifts
  // that again once the request was met. The rows share one account: what a question spends or
  // changes is so for those after it.
  void ExpectWaysOn(const std::vector<Question>& questions) {
    GiveAnswers(questions, [this](const Question& question, const char* answer) {
      const Order order{server, player->GetDrive(), question.endpoint, answer};
      player->Asks(question, [&] { order.Spoil(); });
      EXPECT_TRUE(order.WaitsUntilAsked()) << "it wasn't sent\n" << OnScreen::AllTexts();
      ExpectWayOn(*player);
    });
  }

  // The server stands first, so that it is there before the player and goes after him. The player
  // is optional because the tests give him different belongings, which Begin hands over.
  TestServer server;
  std::optional<Asker> player;
};

TEST_F(QuestionsLongPlay, OfTheShopAndThePresents) {
  Begin({.gets = "1,5000, 2,300, 51,30,2 7,7,5602 30,1,4003",
         .user = {{"currentStamina", "5"}, {"currentTicket", "1"}, {"soulRoll", "9000"}}});
  server.Set("deeds " + LocalPlayer::Profile().uid, "2:5:5 5:10 7:0:10 8:0:3");
  // Called for its effect. The result is dropped, since the game can't agree yet about deeds that
  // were set on the server behind its back.
  static_cast<void>(player->AgreesWithServer());  // it learns of them
  // Where a list is asked for as its screen opens, the touch that opens it comes last:
  // shop/list_item is spoilt just before コインショップ. For shop/buy_item the shop is open by then, and
  // the spoiling waits for 買う.
  ExpectWaysOn({
      {"shop/list_item", "", {"FOOTER/SHOP/BTNR_SHOP", "コインショップ"}},
      {"shop/buy_item", "CoinShopView", {"listItem - 0/", "買う"}},
      {"v2/tutor/list_exchange", "", {"FOOTER/SHOP/BTNR_SHOP", "コインショップ"}},
      {"v2/tutor/buy_item",
       "CoinShopView",
       {"BTN_SoulRoll", "scrolls to listItem - 17/", "listItem - 17/", "買う"}},
      {"shop/purchase_stamina", "ShopMainView", {"回復・ガチャ", "BTNR_ENERGY", "OK"}},
      {"shop/purchase_ticket", "ShopMainView", {"回復・ガチャ", "BTNR_TICKET", "OK"}},
      {"shop/purchase_inventory", "ShopMainView", {"持てる数をふやす", "OK"}},
      {"shop/list_luckydraw", "", {"FOOTER/MAIN/GACHA/BTNR_GACHA_"}},
      {"shop/draw_card", "GachaTopView", {"Buttons/One", "OK"}},
      {"shop/gacha", "GachaView", {"SPECIAL/BTN_FIRST", "OK"}},
      {"shop/reset_draw", "GachaView", {"TOTAL_BTNR_RESET", "OK"}, DrawingFrom(3)},
      {"user/item_consume", "ItemListView", {"×7", "使う", "使う"}},
      {"reward/mailbox/list", "", {"Band/Presents"}},
      {"reward/mailbox/claim", "", {"Band/Presents", "受け取る"}},
      {"reward/mailbox/claim_all", "", {"Band/Presents", "まとめて受け取る", "OK"}},
      {"mission/list", "", {"SheepMissionBtn"}},
      {"mission/progress/claim",
       "MissionMainView",
       {"listItem - 0/BTN_FRAME"},
       [this] {
         // Claims four missions past the screen. Their answers have to be in before the game is
         // compared with the server, and before the question's own claim is spoilt.
         for (int32_t id : {101, 102, 103, 106}) API::MissionClaim(id, false, {}, {});
         EXPECT_TRUE(player->WaitsForCalm());
         static_cast<void>(player->AgreesWithServer());  // it learns of the rewards
       }},
      {"mission/general/claim", "MissionView", {"まいにち", "MissionIcon/Receive"}},
      {"mission/offer/claim",
       "MissionOfferView",
       {"listItem - 1/BTN_FRAME", "えらぶ", "gridItem - 1/", "おくりだす", "OK"}},
      {"mission/claim_all", "MissionView", {"一括受け取り", "OK"}},
      {"tutor/buy", "TutorTradeBuy", {"交換する", "OK"}},
  });
}

TEST_F(QuestionsLongPlay, OfCards) {
  Begin({.gets = "1,9000, 30,9,4003 20,9,1001 20,9,1002 20,9,1003 20,9,1004 60,9,1 61,9,1 70,9,2 70,9,20",
         .user = {{"heroExp", "500"}}});
  // The last touch isn't always the one that looks like the change: for hero/favourite it is
  // closing the card after the lock, and for user/save_tutor_team the back key after the choice.
  // Until then the server answers as usual.
  ExpectWaysOn({
      {"growth/hero", "HeroReinforceView", {"BTNR_PLUS", "BTN_OK02", "POPUP/12_01_homu_reinforce/BTN_OK02"}},
      {"growth/tutor",
       "TutorReinforceView",
       {"TUTOR/ICON_BG_01", "gridItem - 0/", "ITEM_ICONM_0", "Icon", "Board/Decide", "BTN_DECIDE", "OK"}},
      {"growth/tutor_skill",
       "TutorSkillReinforceView",
       {"TUTOR/ICON_BG_01", "gridItem - 0/", "ITEM_ICONM_0", "gridItem - 3/", "BTN_Confirm", "BTN_DECIDE",
        "OK"}},
      {"growth/tutor_limit_break",
       "TutorLimitBreakView",
       {"TUTOR/ICON_BG_01", "gridItem - 5/", "BTN_DECIDE", "OK"}},
      {"hero/sell", "HeroSale", {"gridItem - 1/", "BTN_Confirm", "OK"}},
      {"hero/change_name", "HeroInventoryView", {"gridItem - 0/", "Card/Name=ルル"}},
      {"hero/favourite", "HeroInventoryView", {"gridItem - 0/", "Card/Lock", "Card/Close"}},
      {"v2/tutor/favourite", "SimpleTutorInventoryView", {"gridItem - 1/", "Card/Lock", "Card/Close"}},
      {"v2/tutor/sell", "TutorTradeView", {"売却する", "OK"}},
      {"v2/tutor/batch_sell", "TeamMainView", {"BTNR_SELL", "gridItem - 3/", "SELL/BTN_OK", "OK"}},
      {"v2/tutor/upgrade", "TutorUpgradeView", {"BTN_Action0", "OK"}},
      {"v2/tutor/level_up", "TutorUpgradeView", {"BTN_Action1", "OK"}},
      {"v2/tutor/max_level_up", "TutorUpgradeView", {"BTN_Action2", "OK"}},
      {"user/save_hero_team",
       "EditMixTeamState",
       {"MEMBER1/INFO/STATUS_BG00", "gridItem - 3/", "PARTY/BTN_DECISION"},
       &ForgetChosenMembers},
      {"user/save_team_name", "EditMixTeamState", {"STATS_NAME_TXT", "OK"}},
      {"user/save_tutor_team",
       "EditTutorTeamState",
       {"TeamDisplay/CardIconLong/Frame", "gridItem - 3/", "back"},
       &ForgetChosenMembers},
  });
}

TEST_F(QuestionsLongPlay, OfProfilesAndFriends) {
  server.Set("crowd 0", "2");
  Begin({});
  // These go out without the screens, and Asks waits for their answers before its first touch.
  // 900005 is then put on the blacklist, so that the list behind BL has an entry. 2000000, whom
  // the search finds, is left out, and the request to him is still to be made.
  for (uint32_t uid : {900002, 900003, 900004, 900005, 2000001}) API::FriendRequest(uid, {}, {});
  API::FriendAddBlackList(900005, {}, {});
  ExpectWaysOn({
      {"user/portfolio", "", {"Band/Menu", "MenuContents/Profile"}},
      {"user/change_name", "", {"Band/Menu", "MenuContents/Profile", "Profile/Name=もも"}},
      {"user/change_self_introduction",
       "",
       {"Band/Menu", "MenuContents/Profile", "Profile/Introduction=やあ"}},
      {"user/save_favorite_character", "PlayerInfoView", {"BTN_FAVORITE", "gridItem - 1/"}},
      {"user/save_helper_character", "PlayerInfoView", {"BTN_HELPER", "gridItem - 1/"}},
      {"friend/list", "", {"Band/Menu", "フレンド"}},
      {"friend/search",
       "",
       {"Band/Menu", "フレンド", "IDでさがす", "Contents/Field=2000000", "Panel/Buttons/Enter"}},
      {"friend/request",
       "",
       {"Band/Menu", "フレンド", "IDでさがす", "Contents/Field=2000000", "Panel/Buttons/Enter", "申請する",
        "OK"}},
      {"friend/accept", "", {"Band/Menu", "フレンド", "とどいた申請", "承認する", "OK"}},
      {"friend/reject", "", {"Band/Menu", "フレンド", "おくった申請", "取り消す", "OK"}},
      {"friend/remove", "", {"Band/Menu", "フレンド", "解消する", "OK"}},
      {"friend/favorite", "FriendListView", {"listItem - 0/BTN_FRAME", "お気に入り", "OK"}},
      {"friend/add_blacklist", "FriendListView", {"listItem - 1/BTN_FRAME", "ブラックリスト", "はい"}},
      {"friend/remove_blacklist",
       "FriendListView",
       {"BL", "listItem - 0/BTN_FRAME", "リストからはずす", "はい"}},
      {"user/rebind_key",
       "",
       {"Band/Menu", "引き継ぎ", "Old/Field=secret0", "New/Field=secret1", "OK"},
       &HasChosenPassword},
      {"user/bind_twitter",
       "",
       {"Band/Menu", "連携", "OK", "Code/Field=1234", "OK"},
       [] {
         SignIn();
         LocalPlayer::Profile().IsTwitterConnect = 0;  // he may have bound it with a second try
       }},
      {"user/unbind_twitter",
       "",
       {"Band/Menu", "連携", "OK"},
       [] { LocalPlayer::Profile().IsTwitterConnect = 1; }},
  });
  server.Set("gifts.residents", "1");
  // fb/list_request has no touches: opening the screen sends it, so the order is spoilt before the
  // screen is opened. The others are spoilt at the touch of their button.
  ExpectWaysOn({
      {"fb/list_request", "FacebookListView", {}, &HasFriendsElsewhere},
      {"fb/send_gift", "FacebookListView", {"giveButton"}, &HasFriendsElsewhere},
      {"fb/list_friend", "FacebookListView", {"BTN_REQUEST"}, &HasFriendsElsewhere},
  });
}

TEST_F(QuestionsLongPlay, OfTheWorld) {
  Begin({.gets = "1,5000, 5,50, 6,50", .cleared = "1011 1012"});
  // Some rows need the state that others leave: dungeon/start chooses the difficulty, the rows
  // after it pass or enter a stage, and dungeon/end leaves. For pvp/check_ranking the last check
  // is set far back, so that the map asks again as it opens.
  ExpectWaysOn({
      {"mainline/helper_list", "MainStageSelectView", {"Rows/StageIcon"}},
      {"mainline/enter",
       "MainStageSelectView",
       {"Rows/StageIcon", "listItem - 0/BTN_FRAME", "PARTY/BTN_DECISION"}},
      {"pvp/shuffle", "AdventureExploreView", {"入れかえ", "OK"}},
      {"pvp/enter", "AdventureExploreView", {"STAGE1/BUTTON1", "ひとりで遊ぶ", "PARTY/BTN_DECISION"}},
      {"pvp/check_ranking",
       "AdventureMapView",
       {},
       [] { LocalPlayer::Profile().lastCheckRankingTime = CV::Timestamp(1); }},
      {"pvp/list_rank", "AdventureMapView", {"swipes to うでだめしの広場", "UI_D01/BTNR_RANKING"}},
      {"pvp/list_reward", "AdventureMapView", {"swipes to ぼうしまつり", "UI_D01/BTNR_REWARD"}},
      {"dungeon/start", "AdventureDiffView", {"B_EASY/BTN_EASY"}},
      {"dungeon/pass", "AdventureCorridorView", {"STAGE3/BUTTON3", "OK"}},
      {"dungeon/enter", "AdventureCorridorView", {"STAGE1/BUTTON1", "ひとりで遊ぶ", "PARTY/BTN_DECISION"}},
      {"dungeon/end", "AdventureCorridorView", {"BTNR_LEAVE", "OK"}},
      {"tutor/story_list", "", {"BTNR_ADVENTURE", "ストーリー", "gridItem - 0/"}},
      {"growth/enter",
       "GrowthPreparationState",
       {"confirmButton", "C22/BTN_MainStart", "C23/EventBonusCloseGo/BTN_MainStart", "C24/BTN_MainStart"}},
  });
}

TEST_F(QuestionsLongPlay, OfStories) {
  Begin({.cleared = "1015"});
  // One touch on the story's stage sends both its enter and its complete. The endpoint of the row
  // decides which of the two is spoilt, while the other is answered.
  ExpectWaysOn({
      {"mainline/enter", "MainStageSelectView", {"丘のむこうのけむり"}},
      {"mainline/complete", "MainStageSelectView", {"丘のむこうのけむり"}},
      {"tutor/story_list", "", {"BTNR_ADVENTURE", "ストーリー", "gridItem - 0/", "back", "gridItem - 1/"}},
  });
}

TEST_F(QuestionsLongPlay, OfBattles) {
  Begin({.user = {{"level", "30"}, {"currentStamina", "900"}, {"diamond", "900"}, {"freeDiamond", "900"}}});
  // A whole battle is one deed. In "enters 4011", "wins" the fault is set before the fight and
  // waits for the request at its end. In "enters 4011", "falls", "OK" it is set after the fall,
  // just before the retry is agreed to.
  ExpectWaysOn({
      {"pvp/complete", "", {"enters 4011", "wins"}},
      {"pvp/fail", "", {"enters 4011", "retreats"}},
      {"pvp/retry", "", {"enters 4011", "falls", "OK"}},
      {"pvp/revival", "", {"enters 2011", "falls", "はい"}},
      {"pvp/update_hell", "", {"enters 6011", "falls"}},
      {"mainline/complete", "", {"enters 1011", "wins"}},
      {"mainline/fail", "", {"enters 1011", "retreats"}},
      {"dungeon/retry", "AdventureCorridorView", {"enters 7011", "falls", "OK"}, &LeavesDungeon},
      {"dungeon/fail", "AdventureCorridorView", {"enters 7011", "retreats"}, &LeavesDungeon},
      {"dungeon/complete", "AdventureCorridorView", {"enters 7011", "wins"}, &LeavesDungeon},
  });
}

TEST_F(QuestionsLongPlay, OfTheTitle) {
  Begin({});
  // Without the local account the title offers the terms and the ways to an account again, even
  // after an earlier try has registered one. It runs before "starts", so the new start already
  // finds nothing.
  const auto forgets = [] { UserAccountManager::GetInstance()->DeleteLocalAccount(); };
  ExpectWaysOn({
      {"data/config", "", {"BTNR_ADVENTURE", "BTNR_MYPAGE"}},
      {"user/login", "", {"starts", "begins"}},
      {"user/bind_device", "", {"starts", "begins", "同意する"}, forgets},
      {"user/register",
       "",
       {"starts", "begins", "同意する", "いいえ", "はじめから遊ぶ", "名前", "types もも", "OK"},
       forgets},
      {"user/bind_key",
       "",
       {"starts", "begins", "同意する", "いいえ", "コードで引き継ぐ", "Code/Field=abcd1234EFGH5678",
        "Password/Field=secret1", "OK"},
       forgets},
      {"user/rebind_twitter",
       "",
       {"starts", "begins", "同意する", "いいえ", "signs in", "Twitterで引き継ぐ", "Code/Field=1234", "OK"},
       forgets},
  });
}

TEST_F(QuestionsLongPlay, OfTheTutorial) {
  // GiveAnswers asks of its rows no more than an `endpoint`, so lessons can go through it as
  // questions do. `step` is where the tutorial is entered, which spares playing the lessons before
  // it.
  struct Lesson {
    std::string endpoint;
    int step;
    bool skips = false;
  };
  const std::vector<Lesson> lessons = {{"tutorial/next_step", 1},    {"tutorial/skip", 2, true},
                                       {"mainline/helper_list", 7},  {"pvp/tutorial_enter", 7},
                                       {"pvp/tutorial_complete", 7}, {"tutorial/next_step", 9}};
  GiveAnswers(lessons, [this](const Lesson& lesson, const char* answer) {
    // A tutorial can't be asked for again by one who has completed it, so each round has a new
    // player. The order is spoilt before the tutorial runs, as here no last touch is known
    // beforehand.
    NewPlayer pupil(server);
    const Order order{server, pupil.GetDrive(), lesson.endpoint, answer};
    order.Spoil();
    TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, lesson.step);
    bool wasAsked = false;
    Pupil reader(pupil, {.skips = lesson.skips});
    // Looks just before the reader deals with a dialog, because the time-out is known by its
    // dialog on top and would be gone afterwards. WaitsUntilAsked then returns at once and lets
    // the server answer again.
    reader.beforeDeed = [&](const std::string& deed) {
      if (deed == "dialog" && !wasAsked && order.WasAsked()) wasAsked = order.WaitsUntilAsked();
    };
    testing::AssertionResult isThrough = testing::AssertionFailure();
    // An answer may throw him back to the login or hold him up, and Follows ends there. He waits
    // for the tutorial to run again and follows on, up to four times. The profile decides about
    // success; the last result just explains a failure.
    for (int part = 0; part < 4 && !LocalPlayer::Profile().isTutorialCompleted; ++part) {
      isThrough = reader.Follows();  // to its end, to a new login, or to an answer that takes too long
      pupil.GetDrive().WaitFor([] { return NewPlayer::IsRunning(); }, 30);
    }
    EXPECT_TRUE(LocalPlayer::Profile().isTutorialCompleted) << isThrough.message();
    // If no dialog showed the answer, the order is asked here, which also lifts what is still set.
    EXPECT_TRUE(wasAsked || order.WaitsUntilAsked());
    ExpectWayOn(pupil);
  });
}

class SharedQuestionsLongPlay : public QuestionsLongPlay {
 protected:
  // The order counts: Ask fells the team for each end from Revival on, so an end at which nobody
  // falls has to stand before it.
  enum End { None, Victory, LastTurn, Revival, Defeat };
  struct Report {
    std::string endpoint;
    int32_t floor;
    End end;
    int seat = 0;  // who sends it
  };
  static constexpr int32_t Daily = 2011, Normal = 4011, Hell = 6011, Dungeon = 7011;

  // On both devices.
  void ExpectWaysOn(const std::vector<Report>& reports) {
    // Each guest runs this for himself. What one has to know of the other goes through Tells and
    // HasHeard.
    GiveAnswers(reports, [this](const Report& report, const char* answer) {
      Party party(server, NextFriends());
      party.Plays([&](Guest& me) {
        SharedBattle battle(me);
        Ask(battle, me, report, answer);
        ExpectWayOn(me);
      });
    });
  }

  // Until the request has got this answer, and both know that.
  void Ask(SharedBattle& battle, Guest& me, const Report& report, const char* answer) {
    if (report.end != None) battle.rig = [](GP::GPMainLogic& gp) { SharedBattle::Tames(gp); };
    // Both guests rig the battle alike, whoever sends the request. Victory weakens the enemies,
    // LastTurn sets the turns left back to one, and Revival and Defeat fell the team. `end` is
    // copied, so the function doesn't depend on the report.
    battle.eachTurn = [end = report.end] {
      if (end == Victory) SharedBattle::Weakens();
      if (end == LastTurn) SharedBattle::Get()->timeHandler->RestoreTurnsLeft(1);
      if (end >= Revival) SharedBattle::Fells();
    };
    // The one difference between Revival and Defeat: the team falls in both, and one revival makes
    // the game send the retry where none leads to the fail.
    battle.fighter.habits.revives = report.end == Revival ? 1 : 0;
    if (report.floor == Dungeon && me.seat == 0)
      UserStageLogic::GetInstance()->DungeonSelectDifficulty(701, Game::Difficulty{1}, {});
    EXPECT_TRUE(me.WaitsForCalm());
    // The room is met with an unspoilt server. Then the one who sends spoils it, and Meets brings
    // the two together before either goes on, so that the battle can't begin ahead of the fault.
    battle.MeetsInRoom(report.floor);
    const Order order{server, me.GetDrive(), report.endpoint, answer};
    if (me.seat == report.seat) order.Spoil();
    me.Meets();
    // For None the request is the entering itself, and departing is enough to send it.
    if (report.end == None) {
      battle.Departs();
    } else {
      battle.Starts();
      // The sender knows by his order when to stop. The other can't see that, and plays on until
      // he hears of it.
      const auto isFarEnough = [&] {
        return me.seat == report.seat ? order.WasAsked() : me.HasHeard("asked");
      };
      static_cast<void>(battle.PlaysUntil(isFarEnough));  // he has less patience than a request
    }
    if (me.seat == report.seat) {
      EXPECT_TRUE(order.WaitsUntilAsked()) << "it wasn't sent\n" << OnScreen::AllTexts();
      // Told even if the wait has failed, as EXPECT goes on, so that the other one isn't left
      // playing for nothing.
      me.Tells("asked");
    }
  }

  // Each party throws its own dice, which also make its room's code: a master whose game has died keeps his.
  Party::Options NextFriends() {
    ++_friends.seed;
    return _friends;
  }

 private:
  Party::Options _friends{.players = 2, .who = {.gets = "2,50,", .phone = {.draws = false}}, .frameRate = 10};
};

// Closes each dialog in the same way: by one of its buttons, that of its corner among them, or by the back
// key. Where that doesn't close it, he tries once more, and then the next way, as where it comes back: some
// refusals only let him wait again, or leave.
class Closer {
 public:
  Closer(Drive& drive, size_t way) : _drive(drive), _way(way) {}

  // There must be a dialog on top when this is called. The buttons are counted anew each time, as
  // a dialog may change them while it is open.
  void ClosesTop() {
    const engine::Ref<engine::SceneObject> dialog = DialogOrder::Top();
    const std::vector<engine::Vector2> buttons = _Buttons(*dialog);
    // The back key is one way more than there are buttons. The test reads this number to learn how
    // many ways it has to play through.
    mostWays = std::max(mostWays, buttons.size() + 1);
    // Two tries go to each way. With two buttons and way 1 he taps the second button, waits and
    // taps it again, then twice presses back, then turns to the first. A new dialog with a known
    // text begins two tries further on for each earlier meeting, so it is closed by the next way.
    if (std::exchange(_last, dialog) != dialog)
      _tries = 2 * _met[TopDialog::Text()]++;
    else if (++_tries % 2 == 1)
      _drive.Run(5);  // its button may count down
    const size_t way = (_way + _tries / 2) % (buttons.size() + 1);
    way < buttons.size() ? _drive.Tap(buttons[way]) : _drive.PressKey(engine::Key::Back);
    _drive.Run(1);
  }
  size_t mostWays = 0;  // of the dialogs that he has met

 private:
  static std::vector<engine::Vector2> _Buttons(const engine::SceneObject& dialog) {
    std::vector<engine::Vector2> places;
    auto add = [&places](const auto& buttons) {
      for (const auto& button : buttons)
        if (const auto place = engine::TouchReceiver::PointOn(*button->Object())) places.push_back(*place);
    };
    add(dialog.GetComponentsBelow<engine::Button>());
    add(dialog.GetComponentsBelow<engine::CanvasButton>());
    return places;
  }

  Drive& _drive;
  const size_t _way;
  size_t _tries = 0;
  std::map<std::string, size_t> _met;  // how often, by its texts
  engine::Ref<engine::SceneObject> _last;
};

// At home, at the title, or out of the game.
bool IsAtRest() {
  // A dialog on top is no rest, even over home or the title.
  const std::string texts = OnScreen::AllTexts();
  return !DialogOrder::Top() && (Adventurer::IsBack() || texts.find(Player::Notice) != std::string::npos ||
                                 texts.find(Player::Start) != std::string::npos);
}

// Nobody is held for longer than a minute, whatever the server says and whatever he answers. Who still fights
// isn't held, nor who waits for the other.
void ComesToRest(Guest& me, SharedBattle& battle, Closer& closer, int awaited) {
  constexpr double Patience = 60;
  // The minute starts anew while he can move in the battle, and for the other one also while the
  // awaited hasn't told that he rests. If that is told at 200, the other has until about 260 to
  // come to rest himself.
  for (double end = me.Now() + Patience; !engine::Engine::Quitting() && !IsAtRest();) {
    ASSERT_LT(me.Now(), end) << "he is held\n" << OnScreen::AllTexts();
    const bool mayMove = BattlePlayer::MayMove() && !DialogOrder::Top();
    if (mayMove || (me.seat != awaited && !me.HasHeard("rests"))) end = me.Now() + Patience;
    // A dialog goes first, as it lies over the battle and over the victory screen, and neither can
    // be used until it is closed.
    if (DialogOrder::Top())
      closer.ClosesTop();
    else if (mayMove)
      battle.fighter.Moves();
    else if (CV::ViewController::GetInstance()->GetView("BattleVictoryView"))
      EXPECT_TRUE(me.ComesBack());
    me.Waits(1);
  }
  if (me.seat == awaited) me.Tells("rests");
}

// Seat 1 sends the update for a victory, while the other rows leave `seat` at 0, so both sides of
// a shared battle get spoilt answers.
TEST_F(SharedQuestionsLongPlay, OfBattles) {
  ExpectWaysOn({{"pvp/multiplay_enter", Daily, None},
                {"pvp/multiplay_complete", Daily, Victory},
                {"pvp/multiplay_update", Daily, Victory, 1},
                {"pvp/multiplay_update_hell", Hell, LastTurn},
                {"pvp/multiplay_retry", Normal, Revival},
                {"pvp/multiplay_fail", Normal, Defeat}});
}

class SharedEndsLongPlay : public SharedQuestionsLongPlay, public testing::WithParamInterface<int> {
 protected:
  // Late has to be the same constant as above, since Order knows it by its address.
  static constexpr const char* Codes[] = {
      "respond:-1",    "respond:4", "respond:0,805", "respond:7", "respond:2",  "respond:3",  "respond:5",
      "respond:0,999", "respond:6", "respond:8",     "respond:9", "respond:10", "respond:11", Late};

  const std::vector<Report> _reports = {{"pvp/multiplay_complete", Daily, Victory},
                                        {"pvp/multiplay_update", Daily, Victory, 1},
                                        {"pvp/multiplay_retry", Normal, Revival},
                                        {"pvp/multiplay_fail", Normal, Defeat},
                                        {"pvp/multiplay_update_hell", Hell, LastTurn}};
};

TEST_P(SharedEndsLongPlay, HoldNobodyWhateverIsAnsweredAndHoweverEachDialogIsClosed) {
  const Report& report = _reports.at(static_cast<size_t>(GetParam()));
  for (size_t i = 0; i < std::size(Codes); ++i) {
    // In the quick play the test's number picks the report and the code alike: test 0 gets
    // respond:-1, test 4 gets respond:2.
    if (PlaySize(0, 1) == 0 && static_cast<int>(i) != GetParam()) continue;
    // How many ways there are is known only after the first round. If a guest then met a dialog
    // with two buttons, `ways` grows to 3 and the rounds 1 and 2 follow. It may grow further if
    // another way leads to a bigger dialog.
    size_t ways = 1;
    for (size_t way = 0; way < ways; ++way) {
      SCOPED_TRACE(report.endpoint + " answered with " + Codes[i] + ", way " + std::to_string(way));
      Party party(server, NextFriends());
      party.Plays([&](Guest& me) {
        SharedBattle battle(me);
        Ask(battle, me, report, Codes[i]);
        Closer closer(me.GetDrive(), way);
        ComesToRest(me, battle, closer, report.seat);
        // The number goes through the party's notes as a text. A note without a number would count
        // as 0 and leave `ways` as it is.
        me.Tells("ways of " + std::to_string(me.seat), std::to_string(closer.mostWays));
        if (engine::Engine::Quitting()) me.Dies();
      });
      if (PlaySize(0, 1) == 0) continue;
      for (const char* name : {"ways of 0", "ways of 1"})
        ways = std::max(ways, size_t(std::atoi(party.Note(name).c_str())));
    }
  }
}

// One test for each row of `_reports`. A sixth report needs the end of this range raised, or it is
// never played; a range beyond the rows makes `at` throw.
INSTANTIATE_TEST_SUITE_P(, SharedEndsLongPlay, testing::Range(0, 5));

TEST_F(SharedQuestionsLongPlay, OfDungeons) {
  // The floor makes seat 0 choose the dungeon's difficulty before the two meet in the room; the
  // rest goes as in other shared battles.
  ExpectWaysOn({{"dungeon/multiplay_enter", Dungeon, None},
                {"dungeon/multiplay_complete", Dungeon, Victory},
                {"dungeon/multiplay_update", Dungeon, Victory, 1},
                {"dungeon/multiplay_retry", Dungeon, Revival},
                {"dungeon/multiplay_fail", Dungeon, Defeat}});
}

TEST_F(QuestionsLongPlay, OfARaisingRun) {
  Begin({.user = {{"currentTicket", "99"}, {"maxTicket", "99"}}});
  // Begins a new run for each question. "jumps" is a deed and no part of this, because the run has
  // to be started and calm before its rounds are counted up.
  const auto starts = [] { Raiser::Starts(1, true); };
  ExpectWaysOn({
      {"growth/get_challenge", "", {"jumps", "confirmButton", "このまま進む"}, starts},
      {"growth/complete",
       "",
       {"スキップ", "HEADER/BTN_SETTING", "ここで育成を終える", "OK", "BTN_ENTER", "OK"},
       starts},
  });
}

TEST_F(QuestionsLongPlay, OfGuilds) {
  server.Set("guild.newcomers", "10");
  Begin({});
  SetChatPace(30);
  auto* guilds = Guild::GuildLogic::GetInstance();
  guilds->CreateGuild("あおぞら", "よろしく", Guild::JoinType::NeedApproval, Guild::EmblemType::Icon, 7, "23",
                      {}, {});
  // The new guild has to be answered for before its id is read below, where an empty list would
  // make `at` throw.
  EXPECT_TRUE(player->WaitsForCalm());
  const std::string own = guilds->GetUserGuildList().at(0)->id;
  guilds->RequestApplicantList(own, [=] {
    const auto applicants = Guild::GuildController::GetInstance()->GetGuildApplicants();
    std::vector<std::string> uids;
    // Lets in the first half, rounded down: of ten applicants five become members, whom the rows
    // promote or remove, and five stay to be approved or refused.
    for (size_t i = 0; i < applicants.size() / 2; ++i) uids.push_back(applicants[i]->uid);
    guilds->ApproveApplicants(own, uids, {});
  });
  EXPECT_TRUE(player->WaitsForCalm());
  // guild/quit stands last, since the rows before it need him in his own guild.
  ExpectWaysOn({
      {"guild/info", "", {"BTNR_ADVENTURE", "ギルド"}},
      {"guild/list_air", "", {"BTNR_ADVENTURE", "ギルド"}},
      {"guild/list",
       "GuildMainView",
       {"GuildIcon2"},
       [] { Guild::GuildController::GetInstance()->UpdateGuildList({}); }},  // it is asked for once
      {"guild/search",
       "GuildMainView",
       {"GuildIcon2", "BTN_SELECT3", "SEARCHPANEL/TOP_BG", "types 101", "BTN_SEARCH"}},
      {"guild/list_applicant", "GuildMainView", {"BTN_DETAIL", "BTN_JUDGE"}},
      {"guild/change_setting", "GuildMainView", {"BTN_DETAIL", "BTN_SETTING", "BTN_OK"}},
      {"guild/approve_applicant", "GuildMainView", {"BTN_DETAIL", "BTN_JUDGE", "BTN_ACCEPT"}},
      {"guild/reject_applicant", "GuildMainView", {"BTN_DETAIL", "BTN_JUDGE", "BTN_REFUSE"}},
      {"guild/alter_member", "GuildMainView", {"BTN_DETAIL", "listItem - 1/", "BTN_UPGRADE", "OK"}},
      {"guild/remove_member", "GuildMainView", {"BTN_DETAIL", "listItem - 1/", "BTN_KICK", "OK"}},
      {"guild/request_air", "GachaView", {"いつもの", "ギルドにたのむ"}, DrawingFrom(2)},
      {"guild/send_air", "GuildMainView", {"BTN_CHARGELISE", "BTN_CHARGE"}},
      {"pvp/hell_rank", "AdventureMapView", {"swipes to ほのおの大あな", "BTNR_RANKING"}},
      {"guild/apply", "GuildMainView", {"GuildIcon2", "listItem - 1/BTN_JOIN", "OK"}},
      {"guild/create",
       "GuildMainView",
       {"GuildIcon3", "BTN_SELECT2", "NAME_BG", "types あか", "BTN_OK", "OK"}},
      {"guild/quit", "GuildMainView", {"GuildIcon1", "BTN_DETAIL", "BTN_EXIT", "OK"}},
  });
}

}  // namespace
