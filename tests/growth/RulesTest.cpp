// The rules of a run, with small tables of their own and without screens.
#include "app/StoreDataController.h"
#include "app/SystemControl.h"
#include "data/Model.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Hero.h"
#include "data/player/UserProfileController.h"
#include "data/skills/SkillInfoController.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/storage/SealedRecord.h"
#include "growth/Events.h"
#include "growth/events/GrowthBingoData.h"
#include "growth/events/GrowthEventSystem.h"
#include "growth/hero/LearningData.h"
#include "growth/run/GrowthController.h"
#include "growth/run/GrowthStateControl.h"
#include "growth/run/GrowthStates.h"

using Game::BasicAttribute;
using Game::Growth::Command;
using Game::Growth::ExpType;
using Game::Growth::Phase;
using Game::Growth::TrainingType;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Bonus = Game::Growth::CardLevelBonusType;
using Order = Game::Growth::EventOrderType;
using When = Game::Growth::TriggerCondition;
using Ids = std::vector<int32_t>;

namespace Growth {
namespace {

using Edit = LittleHero::Editable;
// Tests that rewind or compare random numbers use this sequence alone, the one that the draws of a
// run take their numbers from.
constexpr auto Sequence = RandLib::Sequence::GrowthSystem;

// The team has the tutors 1 (water) and 2 (fire). Story 3 has the rivals 3, who is of the family of 1, and 4.
struct GrowthRules : ModelTest {
  // The tables, texts and login data are in place before Begin, because a run is built from them.
  // The fixed seed makes each test start from the same random numbers.
  GrowthRules() {
    // The third column is the chance to join an offer and the fourth the score at the start: tutor
    // 1 has 30 and 40, tutor 2 has 0 and 0, and the rival 4 has 100, so he comes each time. The
    // rival 3 has no row.
    Table("GrowthCard", "1,1,30,40,1,3,10\n2,1,0,0,1,3,0\n4,0,100,0,1,0,0\n");
    // A row has an id, whether the status is good or bad, its effect and the value of that effect.
    // Values of the same kind add up: 1 and 3 together change scores by 20 - 50 = -30 percent.
    Table("GrowthStatus",
          "1,GOOD,SCORE,20,\n2,GOOD,POINTCOST,-25,\n3,BAD,BADSCORE,-50,\n4,BAD,BADINJURE,7,\n"
          "5,BAD,RESTENERY,-4,\n9,GOOD,DEDULL,0,\n11,GOOD,RANDOMGOOD,0,\n");
    // An item gives the status of its second column. Item 7 leads to 11, which is replaced by a
    // good status drawn at random.
    Table("GrowthItem", "1,1\n2,2\n7,11\n9,9\n");
    // The quoted list names the skill at each of its levels, so 301 has three levels and 341 two.
    // The last four columns are the price of a level in the four kinds of exp: 5 of the first for
    // 301, and 10, 0, 7 and 3 for 341.
    Table("LearningPassiveSkills",
          "301,\"301,302,303\",2,5,0,0,0\n304,304,3,3,0,0,0\n"
          "341,\"341,342\",1,10,0,7,3\n");
    // Two steps of discount exist, of 10 and 20 percent, so a skill can't be made cheaper more
    // than twice.
    Table("LearningDiscounts", "1,10\n2,20\n");
    Table("GrowthNPCList", "1,3,3,\n2,3,4,\n");
    // A key without a text is shown as the key itself. Status 9 has none here, which is why a
    // later test expects GROWTH_STATUS_9 in a message.
    std::map<std::string, std::string> texts{{"GROWTH_AB_1", "HP"},         {"GROWTH_EXP_1", "A"},
                                             {"GROWTH_STATUS_1", "lively"}, {"GROWTH_STATUS_3", "sulky"},
                                             {"LEARN_301", "sturdy"},       {"ELEMENT_2", "fire"}};
    // Each entry is a key and a pattern, split at the space, and just the first two parts are
    // used, so a pattern can't contain a space itself. Where a key ends in 1 and 2, the first is
    // the line of a gain and the second that of a loss.
    for (const char* line :
         {"EN1 energy+@NUM！", "EN2 energy-@NUM", "SCORE1 @NAME+@NUM！", "SCORE2 @NAME-@NUM...",
          "AB1 @AB+@NUM！", "AB2 @AB-@NUM", "EXP1 @EXP+@NUM", "EXP2 @EXP-@NUM", "STATUS is:@NAME",
          "DEDULL not:@STATUS", "SK @NAME:@NUM", "DISC @NAME%@NUM", "RESTENERY tired:@NUM"}) {
      const auto parts = MParser::ToStringArray(line, ' ');
      texts["GROWTH_EVENTRESULT_" + parts[0]] = parts[1];
    }
    for (int id = 1; id <= 4; ++id) texts["GMONSTER_" + std::to_string(id)] = "T" + std::to_string(id);
    texts.insert({{"GROWTHEVENTBONUS_E_TUTOREACHSTARTRESULT", "start:@RESULT"},
                  {"GROWTHEVENTBONUS_S_EACH", "each"},
                  {"GROWTHEVENTBONUS_A_TUTORELEMENT", "@PRE @ELEMENT @EFFECT"},
                  {"GROWTHEVENTBONUS_A_TUTORID", "@EFFECT"}});
    Texts(texts);

    Server::Json::LoginJson login;
    // Card rows differ in id, family, element and active skill. The skill is 100 + id, so the team
    // of 1 and 2 can choose between 101 and 102.
    auto card = [](int id, int family, int element) {
      using std::to_string;
      return to_string(id) + "|1|" + to_string(family) + "|1|1|10|" + to_string(element) + "|" +
             to_string(id) + "|30|1|0|0|1|1|1|1|" + to_string(100 + id) + "|0|0|0|0|1|";
    };
    login.data.tutors = {{card(1, 1, 1), card(2, 2, 2), card(3, 1, 1), card(4, 4, 6)}};
    login.data.passiveSkills = {{"301|3|1|10|5||", "341|1|0|10|1||", "342|1|0|10|2||"}};
    CardInfoController::GetInstance()->UpdateTutorSettings(login);
    SkillInfoController::GetInstance()->UpdateSettings(login);
    RandLib::InitSeed(1);
    Begin();
  }

  // Replaces the run by a new one. References to the old hero, tutors or offers must not be used
  // after it, which is why the helpers below ask the controller anew at each call.
  static void Begin(int32_t story = 3, const Ids& items = {}) {
    UserTutorTeam team;
    // Tutor 1 sits at index 1 and tutor 2 at index 3. The gaps are deliberate input: lists by
    // place then read 0,1,0,2,0, and a mix-up of index and order would show.
    for (int32_t id : {1, 2})
      team.SetCardAtIndex(std::make_shared<Tutor>(Tutor::Values{
                              .monsterId = id, .level = 1, .extendedMaxLevel = 30, .uniqueId = uint32_t(id)}),
                          2 * id - 1);
    Controller().StartGrowthHero(story, team, "こむぎ", 4003, items, false, {});
  }
  static GrowthController& Controller() { return *GrowthController::GetInstance(); }
  static UserGrowthProgress& Run() { return *Controller().GetProgress(); }
  static GrowthEventSystem& Draw() { return *Controller().eventSystem(); }
  static LittleHero& Child() { return *Run().littleHero; }
  static std::shared_ptr<GrowthTutor> T(int32_t id) { return Run().GetTutor(id); }
  // The value is passed as text, as in the tables. It acts on this run's tutor and is gone after
  // the next Begin.
  static void Grant(int32_t tutor, Bonus type, int32_t value) {
    T(tutor)->tutorExtraLevelBonusList.emplace_back(type, std::to_string(value));
  }
  static Ids Statuses() {
    Ids ids;
    for (const LittleHeroStatus& status : Child().statuses) ids.push_back(status.statusId());
    return ids;
  }
  static Ids IdsOf(const GrowthEventInfoGroup::Events& events) {
    Ids ids;
    for (const auto& event : events) ids.push_back(event->eventId);
    return ids;
  }
  // The messages without their colours.
  static std::string Told(const Gains& lines) {
    // Lines are joined by single spaces, then each colour tag is cut from its "[" up to and
    // including its "]". The search for "]" may start at the front since the earlier tags are
    // already gone. It relies on tags that are closed.
    std::string all;
    for (const auto& line : lines) all += (all.empty() ? "" : " ") + line.message;
    for (size_t open; (open = all.find('[')) != std::string::npos;) all.erase(open, all.find(']') + 1 - open);
    return all;
  }
  // Makes an event with a single ending, applies that ending to the run and returns what it told.
  // The owners are the tutors whom the event belongs to; the joined ones are those who have come
  // to it as well.
  static std::string Apply(const std::string& results, const Ids& owners = {}, const Tutors& joined = {}) {
    return Told(TestEvent{.tutors = owners, .endings = {results}}.Make()->ApplyResult(0, Run(), joined));
  }
  // The reference is to the offer that the controller holds in this slot. The next offer for the
  // same slot takes its place, so a test reads one before it makes another.
  static GrowthEvent& Offer(int32_t slot, const TestEvent& event, const Tutors& tutors = {},
                            const NPCs& rivals = {}) {
    Controller().SetGrowthEvent(slot, event.Make(), tutors, rivals);
    return *Controller().GetGrowthEvent(slot);
  }
  // The effects are applied first, because the lines tell what has really changed after limits and
  // bonuses, not what was promised.
  static std::string Play(GrowthEvent& offer) {
    offer.ApplyEffectToHeroAndTutor(0, Run());
    return Told(offer.GetResultInfos(0, Run()));
  }
};

// --- The hero ---

TEST_F(GrowthRules, TheHeroStaysWithinItsLimits) {
  // Each update returns the change that took place, not the one asked for. HP stops at 1, so 500 -
  // 600 is a change of -499; ATK stops at 99999, 99899 above its 100; exp A starts at 80 and stops
  // at 9999, which leaves 9919.
  LittleHero& hero = Child();
  EXPECT_EQ(hero.ToJson(), "-1|500|100|100|1|101|");
  EXPECT_EQ(hero.gender, Game::Gender::Female);
  EXPECT_EQ(Edit::UpdateAttribute(hero, BasicAttribute::HP, -600), -499);
  EXPECT_EQ(Edit::UpdateAttribute(hero, BasicAttribute::ATK, 200'000), 99'899);
  EXPECT_EQ(Edit::UpdateExp(hero, ExpType::A, INT32_MAX), 9919);
  EXPECT_EQ(Edit::UpdateCurrentEnergy(hero, -10), -10);
  // Energy is 90 here and has its upper limit at 100, so 30 becomes 10 and the next point nothing.
  EXPECT_EQ(Edit::UpdateCurrentEnergy(hero, 30), 10);
  EXPECT_EQ(Edit::UpdateCurrentEnergy(hero, 1), 0);
  EXPECT_EQ(Controller().headerBarAnimation, 3);

  // The level ends at 999, so five levels from 997 are two, and each brings a point to spend.
  hero.rpgLv = 997;
  EXPECT_EQ(Edit::RPGLvChange(hero, 5), 2);
  // Three points are asked for and two are there, so nothing is spent at all. The next call asks
  // for exactly two: one turns into 10 HP, from 1 to 11, the other into 2 SPD, from 100 to 102.
  Edit::RPGPointToAb(hero, {1, 1, 1});
  EXPECT_EQ(hero.rpgPoint, 2);
  Edit::RPGPointToAb(hero, {1, 0, 1});
  EXPECT_THAT((Ids{hero.rpgPoint, hero.hp, hero.spd}), ElementsAre(0, 11, 102));
}

// Items 1 and 9 give the statuses 1 and 9, the second item 1 adds nothing, and of the good
// statuses just 2 is left for item 7. It stands last although its item came first, so the random
// status is drawn after the others are known. Ten rounds make a lucky pass unlikely.
TEST_F(GrowthRules, ARandomStatusIsOneThatTheOtherItemsDoNotGive) {
  for (int i = 0; i < 10; ++i) {
    Begin(3, {7, 1, 9, 1});
    EXPECT_THAT(Statuses(), ElementsAre(1, 9, 2));
  }
  // All good statuses are taken by now, so another random one adds nothing. Status 3 is added here
  // although the hero has 9; it is the result STATUS that respects the protection of 9, not this
  // direct edit.
  Edit::AddStatus(Child(), 11);
  Edit::AddStatus(Child(), 3);
  EXPECT_THAT(Statuses(), ElementsAre(1, 9, 2, 3));
  EXPECT_EQ(Child().GetExtraScoreMultipler(), -30);
}

TEST_F(GrowthRules, SkillsAreChargedAgainstTheExps) {
  // Four levels are asked for and 301 has three, so the return value is the number of levels
  // really unlocked. At its top a skill yields 0.
  EXPECT_EQ(Run().UnlockPassiveSkill(301, 4), 3);
  EXPECT_EQ(Run().UnlockPassiveSkill(301, 1), 0);
  Run().UnlockPassiveSkill(304, 1);
  // The price of 301 and 304 is 5 + 3 = 8, so ten exp are enough for both. The second AutoSet
  // returns false because it finds nothing more to learn.
  Child().exps = {10};
  auto learning = Controller().GetLearningData();
  EXPECT_THAT(learning->activeSkills, ElementsAre(101, 102));
  EXPECT_TRUE(learning->AutoSet());
  EXPECT_FALSE(learning->AutoSet());
  EXPECT_THAT(learning->GetCompletePassiveSkill(), ElementsAre(301, 304));
  // Choices stay in the learning data until Confirm writes them to the hero.
  EXPECT_THAT(Child().learnedPassiveSkills, IsEmpty());
  learning->Confirm();
  // The hero's exps stay at their full amount even after Confirm. What is spent is worked out from
  // the learned skills each time, so subtracting it from exps as well would charge it twice.
  EXPECT_EQ(Child().exps[0], 10);

  Run().UnlockPassiveSkill(341, 2);
  Child().exps = {40, 0, 14, 6};
  learning = Controller().GetLearningData();
  // The new learning data takes the 8 for the two learned skills from 40, which leaves 32.
  EXPECT_THAT(learning->currentExps, ElementsAre(32, 0, 14, 6));
  LearningPassiveSkillItem& first = *learning->passiveSkillItems.front();
  // The first item is 341. Two levels cost 20, 0, 14 and 6; the third call changes nothing, as
  // there is no third level. Giving up 304 returns 3, so the first kind goes 32 - 20 + 3 = 15 and
  // the others end at 0.
  for (int i = 0; i < 3; ++i) learning->DoLearnPassiveSkill(first);
  learning->DoUnLearnPassiveSkill(*learning->passiveSkillItems.back());
  learning->_DoLearnActiveSkill(102);
  EXPECT_THAT(learning->currentExps, ElementsAre(15, 0, 0, 0));
  EXPECT_EQ(learning->GetLearningActiveSkillLevel(), 3);
  learning->Confirm();
  // This choice comes after Confirm, so Reset throws it away and the 15 are back.
  learning->DoUnLearnPassiveSkill(first);
  learning->Reset();
  EXPECT_EQ(learning->currentExps[0], 15);
  // The second level of 341 is known to the hero as 342: a learned skill is stored by the id of
  // its level, not of its row.
  EXPECT_EQ(Child().ToJson(), "-1|500|100|100|3|102|342,301");

  const auto fighter = Controller().ConvertToHero();
  EXPECT_THAT(fighter->passiveSkillIds(), ElementsAre(342, 301));
  EXPECT_EQ(fighter->activeSkillLevel(), 3);
  EXPECT_THAT(fighter->GetTutorsIds(), ElementsAre(1, 2));
}

TEST_F(GrowthRules, DiscountsFollowEachOther) {
  Run().UnlockPassiveSkill(341, 1);
  Edit::AddStatus(Child(), 2);
  const auto learning = Controller().GetLearningData();
  // Status 2 lowers prices by 25 percent and fractions are dropped: 10 becomes 7.5 and so 7, 7
  // becomes 5.25 and so 5, 3 becomes 2.25 and so 2.
  EXPECT_THAT(learning->passiveSkillItems[0]->_GetCurrentExpRequired(), ElementsAre(7, 0, 5, 2));
  EXPECT_EQ(Run().AddPassiveSkillDiscount(341, 1), 1);
  // Three steps are asked for after the first, but the table ends at two, so one is added and the
  // next call adds none.
  EXPECT_EQ(Run().AddPassiveSkillDiscount(341, 3), 1);
  EXPECT_EQ(Run().AddPassiveSkillDiscount(341, 1), 0);
  Child().learnedPassiveSkills = {341};
  // The reductions are multiplied and rounded once at the end: 10 x 0.75 x 0.8 = 6. Added up to 45
  // percent they would leave 5.5, and rounding after each step would give 7 x 0.8 = 5.6; both
  // would end at 5.
  EXPECT_EQ(Run().GetPassiveSkillConsumeExp(), 6) << "25 and 20 percent are 40";
}

// --- Results ---

TEST_F(GrowthRules, ResultsTellWhatTheyHaveChanged) {
  // The rows are applied to one and the same run, so each starts from what the rows before it
  // left, and their order can't be changed. With 95 points, tutor 1 is close to the limit of 100:
  // status 1 makes 12 of SCORE,10, and 5 of them are told.
  T(1)->SetScore(95);
  // Further steps worth tracing: REC takes away the bad status 3, and 9 then keeps it from coming
  // back, told as "not". A DISC on a skill that isn't unlocked yet unlocks a level instead.
  // Results for those who aren't there, such as tutor 3 or the rival 2, tell nothing, and so do
  // the levels of RPGLV in a story that has none.
  const std::pair<const char*, const char*> results[] = {
      {"en,-15;EN,30", "energy-15 energy+15！"},
      {"STATUS,1;SCORE,10", "is:lively T1+5！"},
      {"STATUS,3;SCORE,-3", "is:sulky T1-2..."},  // 70 percent of it, rounded up
      {"REC;STATUS,9;STATUS,3", "GROWTH_EVENTRESULT_REC is:GROWTH_STATUS_9 not:sulky"},
      {"SPSCORE,2,10;SPSCORE,3,10", "T2+12！"},
      {"NPCSCORE,4,10;NPCSCORE,3,-8;NPCSCORE,2,10", "T4+10！ T3-8..."},
      {"AB,1,-600;EXP,1,-100;EXP,5,1", "HP-499 A-80"},
      {"DISC,2,301,2;DISC,2,301,1;SK,2,301,5;SK,2,301;SK,1,301", "sturdy:1 sturdy%1 sturdy:2"},
      {"RPGLV,5;RPGEND;BINGO;GIRL,1", "GROWTH_EVENTRESULT_GIRL1"},
      {"FLAG,4,2;BGM,sad;BG,cave;ENDSTORY", ""}};
  for (const auto& [result, told] : results) EXPECT_EQ(Apply(result, {1, 3}), told) << result;
  EXPECT_THAT(Statuses(), ElementsAre(1, 9));
  // 95 + 5 - 2 - 8: the last step was given to the rival 3, who shares the score of tutor 1.
  EXPECT_EQ(T(1)->score(), 90) << "its rival's loss is its own";
  EXPECT_TRUE(Run().GetNPC(3)->isGirlFriend());
  // Flag 4 was set to 2, a flag that was never set reads -1, and ENDSTORY has moved the run to
  // round 45.
  EXPECT_THAT((Ids{Run().GetEventFlag(4), Run().GetEventFlag(5), Run().GetCurrentRound()}),
              ElementsAre(2, -1, 45));
  EXPECT_EQ(Run().currentBGM + Run().currentBackground, "sadcave");

  // Story 7 counts these levels. RPGEND raises 500, 100 and 100 by 50, 15 and 15, while the four
  // points stay to be spent.
  Begin(7);
  Apply("RPGLV,4;RPGEND");
  EXPECT_THAT((Ids{Child().hp, Child().atk, Child().spd, Child().rpgPoint}), ElementsAre(550, 115, 115, 4));
}

TEST_F(GrowthRules, LinesHaveTheirColoursAndSubjects) {
  auto line = [](const char* result) { return GrowthResultInfo(result).ApplyEffect(Run()).at(0); };
  using enum Game::Growth::EventResult;
  using Line = GrowthResultInfoViewData;
  EXPECT_EQ(line("AB,1,3"), (Line{AB, "1", "3", true, "[2E87DA][DD9C02]HP[-]+3！[-]"}));
  EXPECT_EQ(line("STATUS,3"), (Line{STATUS, "3", "sulky", false, "[000000]is:[FF0000]sulky[-][-]"}));
  // The line of a rival is reported as a SCORE under 1, the tutor whose score he shares, while the
  // message names him as T3.
  EXPECT_EQ(line("NPCSCORE,3,2"), (Line{SCORE, "1", "2", true, "[2E87DA]T3+2！[-]"}));
  EXPECT_EQ(line("RESTENERY,0"), (Line{RESTENERY, "", "0", false, "[FF0000]tired:0[-]"}));
  EXPECT_TRUE(line("SK,2,301").isGood) << "it is golden";
  EXPECT_FALSE(line("SK,2,341").isGood);
}

TEST_F(GrowthRules, TutorsTeachMoreLevelsOfTheirOwnSkills) {
  Grant(1, Bonus::SelfSKBonus, 1);
  Grant(2, Bonus::SKBonus, 1);
  Grant(2, Bonus::SelfSKBonus, 5);
  // 301 has three levels, so with the five extra ones of tutor 2 this would read 3. They don't
  // count, for the event belongs to tutor 1, and one extra level is all that is added.
  EXPECT_EQ(Apply("SK,2,301", {1}, {T(2)}), "sturdy:2");
  // The levels unlocked above would leave too few to unlock, so the second case needs a new run:
  // one level and the two extra ones of tutor 1 fill all three.
  Begin();
  Grant(1, Bonus::SelfSKBonus, 2);
  EXPECT_EQ(Apply("SK,2,301", {1}, {T(1)}), "sturdy:3");
}

// --- Offers ---

TEST_F(GrowthRules, AnOfferCostsLessWithItsTutorsAndHurtsTheTired) {
  Grant(1, Bonus::EnergyCostDown, 4);
  Grant(2, Bonus::EnergyCostDown, 6);
  Grant(1, Bonus::InjuryDown, 2);
  Edit::AddStatus(Child(), 4);
  // Tutor 1 takes 4 off the price of 10. The rate of 5 is the 7 of status 4 less the 2 of the
  // tutor, at full energy.
  EXPECT_EQ(Offer(0, {.cost = 10}, {T(1)}).energyCost(), 6);
  EXPECT_EQ(Offer(0, {.cost = 10}, {T(1)}).hurtRate(), 5);
  Child().currentEnergy = 35;
  // With 35 energy the rate is 50, and status 4 adds its 7. In the next line the two tutors take
  // 10 off a price of 9: an offer that costs nothing can't hurt, whatever the status.
  EXPECT_EQ(Offer(0, {.cost = 10}).hurtRate(), 57);
  EXPECT_EQ(Offer(0, {.cost = 9}, {T(1), T(2)}).hurtRate(), 0);
  Child().currentEnergy = 0;
  // 100 is the top of the rate, so the 7 of the status are not added to it.
  EXPECT_EQ(Offer(0, {.cost = 10}).hurtRate(), 100);
}

// Changes of the same thing are summed before they are told. Energy is 2 - 10 = -8, and the 4 of
// the tired status have a line of their own: 100 - 8 - 4 = 88. The 3 and -3 of AB,2 cancel and
// leave no line, the point for the rival 3 goes into the line of T1, and tutor 1 has one line
// though the event names him twice.
TEST_F(GrowthRules, AnOfferTrainsAndTellsEachThingOnce) {
  Grant(1, Bonus::EventBonusUp, 10);
  Grant(2, Bonus::EventBonusUp, 5);
  Grant(1, Bonus::TrainingExtraBonus, 20);
  Grant(1, Bonus::Score80AndAppearAtBestTrainBonus, 50);
  T(2)->tutorEachExtraScore = 5;
  Edit::AddStatus(Child(), 5);
  const TestEvent training{.tutors = {1, 1},
                           .type = TrainingType::A,
                           .cost = 10,
                           .exp = 20,
                           .hp = 20,
                           .endings = {"EXP,1,5;NPCSCORE,3,1;AB,2,3;AB,2,-3;EN,2"}};
  // HP grows by the event bonuses of both tutors: 20 and 15 percent more make 23.
  EXPECT_EQ(Play(Offer(0, training, {T(2), T(1)}, {Run().GetNPC(4)})),
            "energy-8 T1+8！ T2+8！ T4+6！ HP+23！ A+40 tired:4");
  EXPECT_THAT((Ids{T(1)->score(), T(2)->score(), Child().currentEnergy}), ElementsAre(48, 8, 88));

  T(1)->SetScore(80);
  // At a score of 80 the bonus of 50 joins the 10 of the event bonus: 20 and 60 percent more make
  // 32. Below 80, as in the first part, it didn't count.
  EXPECT_EQ(Offer(0, training, {T(1)}).AbilityGains()[0], 32) << "a close friend, in its best training";
  // An ending that leads to a battle takes the energy but gives neither the 20 HP nor any score at
  // this point.
  EXPECT_EQ(Play(Offer(0, {.cost = 10, .hp = 20, .endings = {"BATTLE,7,8"}}, {T(1)})), "energy-10 tired:4");
}

TEST_F(GrowthRules, TheGuideRecommendsGainsThatAreSafe) {
  // 4 stands for no recommendation; the slots are 0 to 3.
  EXPECT_EQ(Controller().GetRecommendedEvent(), 4);
  Child().currentEnergy = 40;
  Offer(0, {.cost = 5, .hp = 50});
  EXPECT_EQ(Controller().GetRecommendedEvent(), 0) << "the only one";
  Offer(1, {.cost = 5, .atk = 5});
  // With 40 energy a choice of two is still no recommendation, as neither is without risk. With 60
  // energy both can be recommended.
  EXPECT_EQ(Controller().GetRecommendedEvent(), 4);
  Child().currentEnergy = 60;
  // 50 HP weigh as much as 5 ATK, one of which counts ten times as much as one HP, and of equals
  // the lower slot wins.
  EXPECT_EQ(Controller().GetRecommendedEvent(), 0) << "the first of two alike";
  Offer(2, {.cost = 5, .atk = 9, .endings = {"BATTLE,1,1"}});
  Offer(3, {.cost = 5, .atk = 6});
  // Slot 2 promises the most but leads to a battle, so it loses to the 6 of slot 3.
  EXPECT_EQ(Controller().GetRecommendedEvent(), 3);
  Offer(1, {.hp = 1});
  EXPECT_EQ(Controller().GetRecommendedEvent(), 1) << "it costs nothing";
  EXPECT_FALSE(Controller().GetGrowthEvent(4));

  // The free command goes by need: a bad status asks for a cure, else a partner for a date, and
  // else it is sleep.
  EXPECT_EQ(Controller().GetFreeCommand(), Command::SLEEP);
  T(2)->SetIsGirlFriend(true);
  EXPECT_EQ(Controller().GetFreeCommand(), Command::DATING);
  Edit::AddStatus(Child(), 3);
  EXPECT_EQ(Controller().GetFreeCommand(), Command::CURE);
}

// --- The draw ---

TEST_F(GrowthRules, Conditions) {
  SetEvents({{.id = 8, .type = TrainingType::B}});
  // Without a history there is no last event, so the condition fails instead of reading an empty
  // list.
  EXPECT_FALSE((GrowthConditionInfo{When::LASTEVENTTYPE, {6}}.CanTrigger(Run(), {})));
  Apply("GIRL,1;STATUS,1;FLAG,4,2;EN,-40;NPCSCORE,4,9", {1});
  Run().AddTriggeredEvent(8, 1);
  Run().ToNextRound();
  // The chapter is set by hand, because moving to the next round doesn't choose one.
  Run().currentChapterId = 6;
  const struct {
    When condition;
    // Each case has numbers that just hold and numbers that just fail. SCORE, ENERGY and ABILITY
    // are minimums, NOENERGY is a maximum, and lists such as EVENT {8, 9} fail if one member does.
    // FLAG {5, -1} holds since an unset flag reads -1, and the rival's score fails for 2, who is
    // no rival, even at 0.
    Ids holds, fails;
  } cases[] = {{When::SCORE, {40}, {41}},
               {When::GIRL, {1}, {0}},
               {When::GIRLCOUNT, {1}, {0}},
               {When::STATUS, {1}, {2}},
               {When::ROUND, {2, 2}, {3, 9}},
               {When::CHAPTER, {6}, {1}},
               {When::ABILITY, {500, 100}, {0, 0, 101}},
               {When::EVENT, {8}, {8, 9}},
               {When::NOEVENT, {9}, {9, 8}},
               {When::ENERGY, {60}, {61}},
               {When::NOENERGY, {60}, {59}},
               {When::FLAG, {5, -1}, {4, 1}},
               {When::NOFLAG, {4, 1}, {4, 2}},
               {When::TUTOR, {1, 2}, {1, 3}},
               {When::NOTUTOR, {3}, {3, 2}},
               {When::LASTEVENTTYPE, {2}, {1}},
               {When::NPCSCORE, {4, 9}, {2, 0}}};
  for (const auto& [condition, holds, fails] : cases) {
    EXPECT_TRUE((GrowthConditionInfo{condition, holds}.CanTrigger(Run(), {1}))) << EnumName(condition);
    EXPECT_FALSE((GrowthConditionInfo{condition, fails}.CanTrigger(Run(), {1}))) << EnumName(condition);
  }
  EXPECT_FALSE((GrowthConditionInfo{When::SCORE, {0}}.CanTrigger(Run(), {1, 3}))) << "3 isn't in the team";
  const GrowthConditionInfo atLeast{When::RPGLV, {1}}, atMost{When::NORPGLV, {1}};
  // In a story without these levels both the minimum and the maximum fail. In story 7, at level 1,
  // both hold.
  EXPECT_FALSE(atLeast.CanTrigger(Run(), {}) || atMost.CanTrigger(Run(), {}));
  Begin(7);
  EXPECT_TRUE(atLeast.CanTrigger(Run(), {}) && atMost.CanTrigger(Run(), {}));
}

TEST_F(GrowthRules, ARoundHasItsFixedEventsFirstAndOneOfEachTutor) {
  // Event 2 is fixed to round 1 and takes the turn of tutor 1, so 3 can't come in spite of its
  // weight. Of 4 and 5, both of tutor 2, one comes. 7 belongs to another story and 8 has no
  // weight. Three events remain for four places, and the list stays shorter.
  SetEvents({{.id = 1, .rate = 1000},
             {.id = 2, .story = 3, .tutors = {1}, .round = 1},
             {.id = 3, .tutors = {1}, .rate = 1000},
             {.id = 4, .tutors = {2}},
             {.id = 5, .tutors = {2}},
             {.id = 6, .round = 2, .unit = 3},
             {.id = 7, .story = 4},
             {.id = 8, .rate = 0}});
  for (int i = 0; i < 20; ++i) {
    const Ids round = IdsOf(Draw().GetRandomEventList(4));
    EXPECT_THAT(round, UnorderedElementsAre(2, 1, testing::AnyOf(4, 5)));
    EXPECT_EQ(round.at(0), 2);
  }
  Run().ToNextRound();
  // Event 6 fills three of the four places, so one place is left for a random event.
  EXPECT_THAT(IdsOf(Draw().GetRandomEventList(4)), ElementsAre(6, testing::_)) << "it takes three places";
}

TEST_F(GrowthRules, EventsAreDrawnByWeightWithOneNumberEach) {
  SetEvents({{.id = 1, .rate = 10}, {.id = 2, .rate = 20, .type = TrainingType::B}, {.id = 3, .rate = 60}});
  // Index 1 belongs to type B. Its bonus of 50 percent lifts the weight 20 to 30, so the weights
  // are 10, 30 and 60, and the borders lie at 10 and 40.
  Run().storyEventElement[1] = 50;
  for (int32_t cursor = 0; cursor < 300; ++cursor) {
    // The same number is read ahead and then put back, so that the draw meets it. The seed acts as
    // a position: one draw must move it by exactly one, as a resumed run depends on it to repeat
    // its draws.
    RandLib::SetSeed(Sequence, cursor);
    const int32_t number = RandLib::Range(0, 100, Sequence);
    RandLib::SetSeed(Sequence, cursor);
    ASSERT_EQ(Draw().GetRandomEvent()->eventId, number < 10 ? 1 : number < 40 ? 2 : 3) << number;
    ASSERT_EQ(RandLib::GetSeed(Sequence), cursor + 1);
  }
}

TEST_F(GrowthRules, WhatCanHappenDependsOnPhaseHistoryAndLocks) {
  SetEvents({{.id = 1},
             {.id = 2, .order = Order::PostDrama, .limit = 3},
             {.id = 3, .tutors = {1, 2}, .order = Order::PostDrama},
             {.id = 4, .order = Order::EndStory2},
             {.id = 5, .subCommand = Command::DATING, .tutors = {1}, .order = Order::PostDrama},
             {.id = 6, .command = Command::SLEEP, .order = Order::PostDrama}});
  // Events for a command, such as 5 and 6, don't appear in these lists; they are asked for by
  // their command below.
  auto availableIn = [](Phase phase) {
    Run().currentPhase = phase;
    return IdsOf(Draw().GetAvailiableEventList());
  };
  EXPECT_THAT(availableIn(Phase::PreEndStoryPhase1), IsEmpty());
  EXPECT_THAT(availableIn(Phase::PreEndStoryPhase2), ElementsAre(4));
  EXPECT_THAT(availableIn(Phase::PostCommand), ElementsAre(3, 2)) << "an event of two tutors comes once";
  // One completion is enough to take event 2 out, so its limit of 3 isn't a count of three. Event
  // 3 is shut by the list of tutor 1.
  Draw().OnEventCompleted(2, 1);
  T(1)->extraRandomEventFullList = {3};
  EXPECT_THAT(availableIn(Phase::PostCommand), IsEmpty());
  // Tutor 2 unlocks the event that tutor 1 still lists as shut, and one such unlock among its
  // tutors is enough.
  T(2)->extraRandomEventUnlock = {3};
  EXPECT_THAT(availableIn(Phase::Command), ElementsAre(3));

  EXPECT_EQ(Draw().GetRandomCommandEvent(Command::SLEEP)->eventId, 6);
  EXPECT_FALSE(Draw().GetRandomCommandEvent(Command::CURE));
  EXPECT_EQ(Draw().GetRandomTutorWithCommandEvent(1, Command::DATING)->eventId, 5);
  EXPECT_FALSE(Draw().GetRandomTutorWithCommandEvent(2, Command::DATING));
  // Asking for a tutor's event sets the subcommand just for the search. Left behind, it would
  // narrow the draws that follow.
  EXPECT_EQ(Run().currentSubCommand, Command::NONE);
}

TEST_F(GrowthRules, AnEventThatTheServerHasSwitchedOffNeverComes) {
  // The ids cover three ways to come up: 2 is fixed to its round, 3 is random and 4 belongs to a
  // command. Each has to respect the switch.
  SetEvents({{.id = 1}, {.id = 2, .round = 1}, {.id = 3}, {.id = 4, .command = Command::SLEEP}});
  SystemControl::GetInstance()->SetupDefineSymbolTable({"DISABLED_GROWTH_EVENT|2,3,4"});
  EXPECT_THAT(IdsOf(Draw().GetRandomEventList(4)), ElementsAre(1));
  EXPECT_THAT(IdsOf(Draw().GetAvailiableEventList()), ElementsAre(1));
  EXPECT_FALSE(Draw().GetRandomCommandEvent(Command::SLEEP));
}

TEST_F(GrowthRules, RelativesThatThePlayerOwnsGiveBonusesAndEvents) {
  // A row names a family, the relative to own, the level he needs and the bonus. He is at level 4,
  // so the row for level 5 fails, and the relative 4 of the last row isn't owned.
  Table("CardFamilyBonus", "1,3,4,\"8,6\"\n1,3,4,\"11,20\"\n1,3,5,\"11,21\"\n2,4,1,\"8,9\"\n");
  CardInfoController::GetInstance()->SetupWithFamilyBonusCSV();
  Server::Json::LoginJson login;
  login.tutorInventory = {"3|0|4|0|30|0|0|0|0|0|0|0|1|3|0"};  // at level 4
  UserProfileController::GetInstance()->UpdateLocalProfile(login, false);
  SetEvents({{.id = 20, .tutors = {1}}, {.id = 21, .tutors = {1}}});
  Begin();
  Controller().Reset();  // they are stored with the run

  // Two rows of the same relative apply, so he is noted twice.
  EXPECT_THAT(Run().familyBonusTriggered, ElementsAre("1#3", "1#3"));
  EXPECT_EQ(T(1)->GetInjuryDown(), 6);
  EXPECT_EQ(T(2)->GetInjuryDown(), 0);
  // Event 20 is unlocked by its row. Event 21 stays shut, because being named in the table locks
  // it until the level is reached. A new event system shows that the unlock comes from the stored
  // run.
  EXPECT_THAT(IdsOf(GrowthEventSystem(Controller().GetProgress()).GetAvailiableEventList()), ElementsAre(20));
}

TEST_F(GrowthRules, TutorsJoinByNameOrByChanceAndRivalsOnTheirOwn) {
  SetEvents({{.id = 1, .tutors = {2}}, {.id = 2, .type = TrainingType::B}});
  auto& begin = static_cast<GrowthBegin&>(*Controller().stateControl()->GetState("GrowthBegin"));
  const auto* master = GrowthInfoController::GetInstance();
  Grant(2, Bonus::AppearAtBestTrainingType, 99);
  // This offer is a leftover in slot 2. The shuffle has to clear it, or the count below would be
  // 3.
  Offer(2, {.id = 9});
  for (int32_t cursor = 0; cursor < 50; ++cursor) {
    RandLib::SetSeed(Sequence, cursor);
    // The chance of tutor 1 is 30 and the number may equal it, so 0 to 30 are lucky. The first
    // number after the seed is his, as tutor 2 is named by event 1 and needs none.
    const bool isLucky = RandLib::Range(0, 100, Sequence) <= 30;
    RandLib::SetSeed(Sequence, cursor);
    begin.ShuffleTutorsIntoEvents({master->GetEvent(1), master->GetEvent(2)});
    ASSERT_EQ(Controller().GetGrowthEventCount(), 2);
    // The tutor whom the event names stands before the one who came by chance. Tutor 2 is found in
    // both offers, so joining one doesn't keep a tutor from another.
    const Tutors joined = isLucky ? Tutors{T(2), T(1)} : Tutors{T(2)};
    EXPECT_EQ(Controller().GetGrowthEvent(0)->currentTutors(), joined);
    EXPECT_THAT(Controller().GetGrowthEvent(0)->currentNPCs(), ElementsAre(Run().GetNPC(4)));
    EXPECT_THAT(Controller().GetGrowthEventWithEventId(2)->currentTutors(), testing::Contains(T(2)));
  }
}

// --- Campaigns ---

TEST_F(GrowthRules, CampaignsReachTheRunsAndTutorsThatTheyName) {
  auto* master = GrowthInfoController::GetInstance();
  // A row gives the story, with 0 for any, then the kind and list of its targets, the kind of
  // bonus and its value. The last row names a result that doesn't exist and is dropped without
  // harming the others; the one with an empty value is kept but gives no result.
  master->UpdateEventBonus(
      {{"1|0|3|2|21|AB,1,5|0|0|0", "2|3|5|1,1,3|24|10,5|0|0|0", "3|4|1||1|EN,1|0|0|0", "4|0|1||5|2,50|0|0|0",
        "5|0|3|5|22|EN,1|0|0|0", "6|0|1||4|1|0|0|0", "7|0|2||25|2|0|0|0", "8|0|2||26|9|0|0|0",
        "9|0|1||2||0|0|0", "10|0|4|1|23|EXP,1,1|0|0|0", "11|0|1||3|EXP,1,100|0|0|0",
        "12|0|1||1|NOTHING|0|0|0"}});
  EXPECT_EQ(master->GetEventBonusInfoList().size(), 11u) << "one can't be read";
  EXPECT_EQ(master->GetEventBonusInfoList()[0]->GetDetailString(), "each fire start:HP+5");
  // Tutor 1 is listed twice and named once; his bonus below is 10 as well, not 20.
  EXPECT_THAT(master->GetEventBonusInfoList()[1]->GetDetailString(), testing::EndsWith("BONUS\nT1"));
  // Campaigns are taken up when a run starts, so the one from the constructor wouldn't have them.
  Begin();
  EXPECT_THAT(T(1)->tutorEachStartResults, IsEmpty());
  EXPECT_EQ(T(2)->tutorEachStartResults.size(), 1u);
  EXPECT_THAT((Ids{T(1)->GetEventbonusUp(), T(2)->GetEventbonusUp(), T(2)->GetAppearAtTraining()}),
              ElementsAre(10, 0, 9));
  EXPECT_THAT(Run().storyEventElement, ElementsAre(0, 50, 0, 0, 0, 0));
  ASSERT_EQ(Run().storyStartResults.size(), 1u);
  EXPECT_EQ(Told(Run().storyStartResults[0].ApplyEffect(Run())), "is:lively");
  EXPECT_THAT(Run().storyEndResults, IsEmpty());
  // The story's 100 and the single point for the tutor meet in one line, 101.
  EXPECT_EQ(Play(Offer(0, {}, {T(2)})), "T2+6！ A+101");

  // Several rows name no story in particular, yet story 999 takes none of them.
  Begin(999);
  EXPECT_THAT(Run().storyStartResults, IsEmpty());
}

// --- The run's records ---

TEST_F(GrowthRules, ChaptersCountTheirRoundsAndGains) {
  GrowthInfoController::GetInstance()->UpdateStoryAndChapter({{"3|A|||||0|0|0"}}, {});
  auto shown = [] {
    return Ids{Run().GetDisplayCurrentChapter(), Run().GetDisplayCurrentRound(), Run().currentRoundRemain()};
  };
  // A chapter has 15 rounds, so round 16 is shown as round 1 of chapter 2.
  EXPECT_THAT(shown(), ElementsAre(1, 1, 15));
  Apply("EXP,1,30;EXP,1,-10;SK,2,301,2");
  while (Run().GetCurrentRound() < 16) Run().ToNextRound();
  Apply("EXP,1,7");
  EXPECT_THAT(shown(), ElementsAre(2, 1, 15));
  // The gains belong to the chapter in which they came: 30 - 10 = 20 and two levels. The 7 from
  // round 16 count in the total of 27 but not in the chapter before.
  EXPECT_THAT((Ids{Run().totalExpEarnedForLastChapter(), Run().totalSkillUnlockedForLastChapter(),
                   Run().totalExpEarned()}),
              ElementsAre(20, 2, 27));
  while (Run().GetCurrentRound() < 46) Run().ToNextRound();
  // Round 46 lies past the third chapter and is still shown as its round 15, not as a fourth
  // chapter.
  EXPECT_THAT(shown(), ElementsAre(3, 15, testing::_));
}

TEST_F(GrowthRules, AStoredRunIsTheSameRun) {
  Begin(3, {2, 1});
  Apply("EXP,1,-20;SK,2,301,2;EN,-5;GIRL,1;NPCSCORE,4,9", {1, 2});
  // A skill learned twice must survive as two entries, so the list can't be stored as a set.
  Child().learnedPassiveSkills = {301, 301};
  Grant(2, Bonus::InjuryDown, 3);
  Run().familyBonusTriggered = {"1#3"};
  Draw().OnEventCompleted(8, 2);
  for (int32_t challenge : {3, 5}) Run().AddChallengeTriggered(challenge);
  Run().AddChallengeCompleted(3);
  // Reset drops the run in memory and reads the stored one, so what follows checks the reading as
  // much as the writing.
  Controller().SaveGrowthProgress(false);
  Controller().Reset();

  // Lists by place keep the empty places of the team, as in 0,40,0,0,0. The exp is 80 - 20 = 60,
  // and the rivals appear with 40, shared with tutor 1, and 9.
  EXPECT_EQ(Run().GetGrowthResultForServer(),
            "500|100|100|60,0,0,0|301,301|25|8|2|0,1,0,2,0|0,1,0,1,0|0|0,40,0,0,0|20,0,0,0|2,1|95|100|2,1|0#"
            "40,0#9|1#3|6");
  EXPECT_EQ(Run().GetDatedTutorForServer(), "1|2");
  EXPECT_EQ(Run().GetGrowthChallengeResultForServer(), "3,5|3");
  EXPECT_EQ(T(2)->GetInjuryDown(), 3);
  // Equal numbers wouldn't prove that the link between rival and tutor was restored; a change on
  // one side that shows on the other does.
  GrowthNPC::Editable::UpdateNPCScore(*Run().GetNPC(3), 10);
  EXPECT_EQ(T(1)->score(), 50) << "the rival still shares the score of the tutor who brought him";
}

TEST_F(GrowthRules, ARunThatIsCutChangedOrTheTutorialsIsNone) {
  const std::string whole = Controller().SerializeGrowthProgress();
  std::string changed = whole;
  // One flipped bit in the middle keeps the length, so it is the check of the contents that has to
  // notice it.
  changed[whole.size() / 2] ^= 1;
  UserGrowthProgress older, hollow;
  older.version = "0.9";
  hollow.npcs = {nullptr};
  // The last three are properly sealed but hold another type, another version and a rival that is
  // null, so an intact seal alone doesn't make a run acceptable.
  for (const std::string& bytes :
       {whole.substr(0, whole.size() - 1), changed, std::string(), SealedRecord::Write(Child()),
        SealedRecord::Write(older), SealedRecord::Write(hollow)})
    EXPECT_FALSE(Controller().DeserializeGrowthProgress(bytes));
  EXPECT_TRUE(Controller().DeserializeGrowthProgress(whole));

  // This run exists in memory but is never stored, so nothing is left after a Reset.
  Begin(999);
  EXPECT_TRUE(Controller().IsGrowthProgressExist());
  Controller().Reset();
  EXPECT_FALSE(Controller().IsGrowthProgressExist());
  EXPECT_FALSE(StoreDataController::GetInstance()->IsLocalGrowthProgressExist());

  Begin();
  // Emptying the store also ends the run in memory; otherwise it could be saved again.
  StoreDataController::GetInstance()->ResetAll();
  EXPECT_FALSE(Controller().IsGrowthProgressExist());
}

TEST_F(GrowthRules, ARunWithoutTheServerBecomesAHeroAtOnce) {
  bool isDone = false;
  // The callback has run before the call returns, as there is no server to wait for. It refers to
  // a local variable, so a later call would be wrong here.
  Controller().CompleteGrowthHero([&isDone] { isDone = true; });
  EXPECT_TRUE(isDone);
  EXPECT_EQ(Controller().GetResultHero()->name(), "こむぎ");
  EXPECT_FALSE(Controller().IsGrowthProgressExist());
}

TEST_F(GrowthRules, BingoLinesAreCompletedByTheirCells) {
  GrowthBingoData board;
  board.SetupBingo();
  // A board of six by six has six rows, six columns and two diagonals. The last line runs from the
  // upper right, five cells on each time.
  ASSERT_EQ(board.bingoLineList.size(), 14u);
  EXPECT_THAT(board.bingoLineList[13].numberList, ElementsAre(5, 10, 15, 20, 25, 30));
  for (size_t cell = 0; cell < 36; cell += 7) board.bingoItemList[cell].element = TrainingType::C;
  while (board.CliamRandomElement(TrainingType::C)) EXPECT_FALSE(board.complete);
  EXPECT_TRUE(board.IsElementFulled(TrainingType::C));
  EXPECT_TRUE(board.bingoLineList[12].complete);
  EXPECT_EQ(std::ranges::count(board.bingoLineList, true, &GrowthBingoData::BingoLine::complete), 1);
  board.bingoLineList[12].isShown = true;
  for (int32_t cell = 0; cell < 36; ++cell) board.Claim(cell);
  // Completing the board leaves the mark of a line that was already shown, so it isn't announced
  // again.
  EXPECT_TRUE(board.complete && !board.isShown && board.bingoLineList[12].isShown);
}

}  // namespace
}  // namespace Growth
