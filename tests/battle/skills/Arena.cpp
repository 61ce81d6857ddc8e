/*
 * Runs a real battle by short text steps and describes it as a View of names and values, in which
 * the ordinary values are left out. Start or Enter hooks into the turn and shot events, Do carries
 * out steps and first lets an unfinished shot end its turn, and Look reads the fighters and the
 * field. Chance is tamed by one lucky seed, set again before frames, steps and trial hits, so
 * results don't depend on what was drawn before. SkillBattle adds skills to the same plain
 * fighters.
 */
#include "Arena.h"

#include <cmath>
#include <sstream>

#include "app/StoreDataController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/BubbleOdds.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/shot/PlayerPreviewLine.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/Element.h"
#include "battle/skills/statuses/Statuses.h"
#include "foundation/events/UpdateControl.h"
#include "render2d/sprites/TexManager.h"

using GP::BubbleType;
using GP::Character;
using GP::TakeDmgType;

namespace {

constexpr double longFrame = 0.25;
constexpr int32_t barrenField = 97;
constexpr std::string_view kindLetters = "??scnhDR";  // by `BubbleType`

// The ordinary values, which Look removes so that a view names only what has changed. They mirror
// the numbers in Input and have to change along with them.
const Arena::View& Plain() {
  static const Arena::View plain = Arena::Read(
      "hp*=1000 max*=1000 hpE=10000 maxE=10000 mp*=0 mpE=0 spd0=200 spd1=120 spd2=60 spdE=10 dodge*=0 "
      "dodgeE=0 "
      "resist*=0 resistE=0 hit*=1000 hurt*=1000 line=100 width=100 water=20");
  return plain;
}

std::vector<std::string> Words(const std::string& text) {
  std::vector<std::string> words;
  std::istringstream stream(text);
  for (std::string word; stream >> word;) {
    size_t star = word.find('*');
    if (star == std::string::npos) words.push_back(word);
    // A word with a star stands for the three players: "hp*=5" becomes hp0=5, hp1=5 and hp2=5. The
    // replacement happens in place, so each round overwrites the digit of the one before.
    for (char slot = '0'; star != std::string::npos && slot <= '2'; ++slot)
      words.push_back(word.replace(star, 1, 1, slot));
  }
  return words;
}

char NameOf(const Character& who) {
  return who.isPlayer ? static_cast<char>('0' + who.index()) : 'E';
}

Character& Named(char name) {
  return name == 'E' ? static_cast<Character&>(Arena::enemy()) : Arena::player(name - '0');
}

void Strike(Character& attacker, Character& defender, Long dmg, TakeDmgType type = TakeDmgType::Norm) {
  defender.CalcAndApplyDmg(&attacker, dmg, type, Element::None, GP::DmgEffectType::Normal,
                           GP::DmgTextType::Normal);
}

// Works out a hit of 1000 without applying it, so looking at the battle leaves everyone's HP
// alone. The defender's dodge, resistances and statuses can show in the number.
template <class Defender>
std::string Probe(Character& attacker, Defender& defender, TakeDmgType type) {
  auto& hit = defender.CalcDmg(&attacker, 1000, type, Element::None, GP::DmgEffectType::Normal,
                               GP::DmgTextType::Normal);
  hit.Free();
  return hit.finalDmg.ToString();
}

std::string IconsOf(const Character& who) {
  std::string text;
  for (int i = 0; i < who.statuses->Count(); ++i) {
    GP::StatusIconInfo icon = who.statuses->Item(i)->shownIcon();
    text += (i > 0 ? "," : "") + TexManager::GetTexName(icon.texID);
    for (int sprite : {icon.additionalTexID, icon.lowerLeftTexID})
      if (sprite != -1) text += "+" + TexManager::GetTexName(sprite);
    // Numbers above 99 are left out of the text, as -1 is for the extra sprites above.
    if (icon.textNum <= 99) text += std::to_string(icon.textNum);
  }
  return text;
}

std::string Percent(float value, float of) {
  return std::to_string(std::lround(100 * value / of));
}

void LookAtField(Arena::View& view) {
  const GP::PlayerEatBubbleHandler& shot = *GP::PlayerEatBubbleHandler::GetInstance();
  Long line = *shot.shootLineLengthManager;
  view["line"] = Percent(line, shot.shootLineLengthManager->oriValue());
  view["width"] = Percent(shot.shootLineWidthManager->GetVal(), shot.shootLineWidthManager->oriValue());
  // Given in percent of the present line, not of the original one, and only once the preview is
  // longer than 2.
  if (float preview = shot.previewLine().length(); preview > 2) view["preview"] = Percent(preview, line);

  const GP::BubbleHandler& field = *Arena::gp().bubbleHandler;
  view["water"] = field.odds().elementProb[0].ToString();
  std::string& bubbles = view["bubbles"];
  for (const GP::Bubble* bubble : field.activeBubbles)
    bubbles += bubble->bubbleType == BubbleType::Norm ? static_cast<char>('0' + bubble->element)
                                                      : kindLetters[size_t(bubble->bubbleType)];
  // Bubbles appear in no fixed order, so they are sorted; digits come before letters.
  std::ranges::sort(bubbles);
  for (BubbleType type : GP::BubbleOdds::Gimmicks)
    if (field.excludeBubbleTypeHandler->IsExcludeThisType(type)) view["banned"] += kindLetters[size_t(type)];
}

}  // namespace

void Arena::Input(GP::GPData& data) {
  auto plain = [](GP::GPCharacterData& who, int32_t index, int32_t hp, int32_t atk, int32_t spd,
                  int32_t element) {
    who.index = who.characterID = index;
    who.SetParam(hp, atk, spd, element);
    who.monsterID = 1001;
    who.gender = 3;
    who.activeSkillInfo = {{0, {}, 100, 0, 0}};
    who.passiveSkillInfo.clear();
  };
  // Replaces whatever the data held, so the battle has exactly these three players and the one
  // enemy.
  data.playerDatas.assign(3, {});
  plain(data.playerDatas[0], 0, 1000, 100, 200, Element::Water);
  plain(data.playerDatas[1], 1, 1000, 100, 120, Element::Water);
  plain(data.playerDatas[2], 2, 1000, 100, 60, Element::Fire);
  for (GP::GPPlayerData& player : data.playerDatas) player.arrayIndex = player.index;

  data.waveDatas.assign(1, {});
  GP::GPEnemyData& enemy = data.waveDatas[0].enemyData.emplace_back();
  plain(enemy, 0, 10000, 0, 10, Element::Light);
  enemy.remainHp = enemy.hp;
  // Set after plain(), which gave the enemy the same number 0 as the first player; the enemy's
  // number follows those of the players.
  enemy.characterID = GP::PlayerSlots;
  enemy.monsterID = 5002;
  data.newObstacleID = {barrenField};
  data.gpTime = 99;
}

Arena::View Arena::Read(const std::string& text) {
  View view;
  for (const std::string& word : Words(text))
    view[word.substr(0, word.find('='))] = word.substr(word.find('=') + 1);
  return view;
}

void Arena::ExpectSame(View seen, const View& expected, const std::vector<std::string>& apartFrom) {
  // An x in the expected bubbles stands for any ordinary bubble and a g for any special one: seen
  // "012h" matches "xxxg". The number of bubbles still counts. The view was passed by value, so
  // the caller's stays as it was.
  if (auto pattern = expected.find("bubbles"); pattern != expected.end() && seen.contains("bubbles"))
    for (char& kind : seen["bubbles"]) {
      char any = std::isdigit(kind) ? 'x' : 'g';
      if (pattern->second.find(any) != std::string::npos) kind = any;
    }
  auto write = [&](const View& view) {
    std::string text;
    // Names are left out by their beginning, so "hp" skips hp0 to hp2 and hpE. Comparing text
    // makes a failure show both states in full.
    for (const auto& [name, value] : view)
      if (std::ranges::none_of(apartFrom,
                               [&key = name](const std::string& start) { return key.starts_with(start); }))
        text += name + "=" + value + " ";
    return text;
  };
  EXPECT_EQ(write(seen), write(expected));
}

Arena::Arena(Drive& drive) : _drive(drive), _fighter(drive), _beforeFrame(drive.beforeFrame) {
  // Looks for a seed whose first roll from 0 to 100 is 0, the lowest possible, so that a chance
  // decided by a low roll comes true.
  do RandLib::SetSeed(RandLib::Sequence::None, ++_luckySeed);
  while (RandLib::Range(0, 100, RandLib::Sequence::None) > 0);
  drive.beforeFrame = [this] {
    // The drive adds its own frame time as well, so only the difference is added here and a long
    // frame lasts 0.25 seconds in all.
    if (hasLongFrames) _drive.clock.seconds += longFrame - Drive::FrameSeconds;
    _BeLucky();
  };
}

Arena::~Arena() {
  // The hook holds a pointer to this arena, so it must not stay in the drive after the arena is
  // gone.
  _drive.beforeFrame = _beforeFrame;
}

// Restarts the sequences used in battle, so the next draw of each is its first. Sequence None,
// which served for the search, is left alone.
void Arena::_BeLucky() const {
  using enum RandLib::Sequence;
  for (auto sequence :
       {Misc, Enemy, EnemyActiveSkill, EnemyPassiveSkill, ActiveSkill1, ActiveSkill2, PassiveSkill1})
    RandLib::SetSeed(sequence, _luckySeed);
}

GP::GPMainLogic& Arena::gp() {
  if (!GP::GPEnterLogic::RunningBattle()) throw std::runtime_error("no battle is running");
  return *GP::GPEnterLogic::RunningBattle();
}

GP::Player& Arena::player(int slot) {
  return *gp().playerTeam->GetPlayerWithIndex(slot);
}

GP::Enemy& Arena::enemy() {
  return *gp().enemyTeam->Item(0);
}

std::vector<Character*> Arena::Everybody() {
  return {&player(0), &player(1), &player(2), &enemy()};
}

void Arena::Start(std::shared_ptr<GP::GPData> data, std::shared_ptr<BattleProgress> progress) {
  GP::GPEnterLogic::GetInstance()->StartGame(std::move(data), nullptr, std::move(progress), {});
  // Loading goes on over several frames, and gp() throws until the battle runs, so Enter must wait
  // for this.
  if (!_drive.WaitFor([] { return GP::GPEnterLogic::RunningBattle() != nullptr; }, 60))
    throw std::runtime_error("the battle doesn't load");
  Enter();
}

void Arena::Leave() {
  GP::GPEnterLogic::GetInstance()->AbortGame();
  _drive.Frame(2);
}

void Arena::Enter() {
  GP::GPEventSystem& events = *gp().eventSystem;
  // Each start of a turn adds one letter to _turns and each finished shot adds one to _shots;
  // _PassUntil and _Shoot watch these instead of the battle's inner state. Do also checks _turns.
  events.startTurnEvent.Add({this, [this](Character* who) { _turns += NameOf(*who); }}, this);
  events.playerEndEatBubbleEvent.Add({this, [this](const GP::EO_EndEatBubble&) { ++_shots; }}, this);
  _Wait();
}

void Arena::_Wait() {
  if (!_fighter.WaitsForMove()) throw std::runtime_error("the turn doesn't end");
  _isAtTurnStart = true;
  _isShooting = false;
}

void Arena::_Shoot(engine::Vector2 direction, float pull) {
  // The field is emptied first, so the shot eats nothing by accident and bubbles are eaten only
  // when a step says so.
  gp().bubbleHandler->ClearAllActiveBubbles();
  GP::PlayerEatBubbleHandler::GetInstance()->SetExtraBubbleType(BubbleType::None);
  int before = _shots;
  _fighter.Aims(direction, pull);
  _fighter.LetsGo();
  if (!_drive.WaitFor([&] { return _shots > before; })) throw std::runtime_error("the shot doesn't end");
  // The shot has ended but its turn has not, so a test can look at the battle or let bubbles be
  // eaten before Do waits for the turn's end.
  _isShooting = true;
}

void Arena::_PassUntil(char who) {
  // Forgets earlier turns first, so only a turn that begins from now on counts, including those
  // within a pass.
  for (_turns.clear(); _turns.find(who) == std::string::npos;) Do("pass");
}

void Arena::GoToTurnStart() {
  if (_isShooting) _Wait();
  if (!_isAtTurnStart) Do("pass");
}

void Arena::_Eat(const std::string& kinds) {
  // Sized once, so the pointers collected below stay valid. The bubbles live only until this call
  // returns.
  std::vector<GP::Bubble> bubbles(kinds.size());
  GP::BubbleList eaten;
  for (size_t i = 0; i < kinds.size(); ++i) {
    bool isNormal = std::isdigit(kinds[i]);
    bubbles[i].bubbleType = isNormal ? BubbleType::Norm : BubbleType(kindLetters.find(kinds[i]));
    bubbles[i].bubbleSize = isNormal ? GP::BubbleSize::Small : GP::BubbleSize::Large;
    bubbles[i].element = isNormal ? kinds[i] - '0' : -1;
    eaten.push_back(&bubbles[i]);
  }
  // Tells the battle that a shot has eaten these, without a flight. "00h" means two small bubbles
  // of element 0 and a large special one. It also raises _shots, which is harmless because _Shoot
  // compares with the count at its own start.
  gp().eventSystem->playerEndEatBubbleEvent.Invoke({gp().playerTeam->currentPlayer, eaten});
}

void Arena::Do(const std::string& steps) {
  for (const std::string& step : Words(steps)) {
    // The turn in which a shot has just eaten may be followed by the one that is asked for.
    if (_isShooting) _turns.clear();
    bool wasShooting = _isShooting;
    if (wasShooting) _Wait();
    // In "touch turn1" the wait may already have led into player 1's turn. The step is then met,
    // and passing on would go a whole round too far.
    if (wasShooting && step.starts_with("turn") && _turns.find(step.back()) != std::string::npos) continue;
    _isAtTurnStart = false;
    _BeLucky();
    _Step(step);
  }
}

void Arena::_Step(const std::string& step) {
  // The part after "=" or ":" is the value, while the letter before it or at the end of the step
  // names the fighter: "hp1=500", "mpE=20", "use2".
  size_t mark = step.find_first_of("=:");
  std::string value = mark == std::string::npos ? "" : step.substr(mark + 1);
  if (step.starts_with("use")) {
    GP::Player& user = player(step == "use" ? 0 : step.back() - '0');
    // Takes away the waiting time, so the skill can be used at once.
    user.ModifyCurrentCD(0);
    _fighter.UsesSkill(user.index());
    if (!_drive.WaitFor([&] { return user.isUsingActiveSkill; }, 2))
      throw std::runtime_error("the skill isn't used");
    _Wait();
  } else if (step == "gather") {
    // The skill is watched while it acts, since the bubbles drift apart again.
    const auto& bubbles = gp().bubbleHandler->activeBubbles;
    auto together = [&] {
      return std::ranges::all_of(bubbles, [&](const GP::Bubble* bubble) {
        return (bubble->floatCenter - bubbles[0]->floatCenter).xy().Length() < 0.5f;
      });
    };
    // Shows that the bubbles start apart. It also fails on an empty field, where all_of would be
    // true.
    EXPECT_FALSE(together());
    player(0).ModifyCurrentCD(0);
    _fighter.UsesSkill(0);
    int frames = 0;
    // With steps of a quarter second the short moment could be missed, so ordinary frames are used
    // until the bubbles have been together in three of them.
    bool hadLongFrames = std::exchange(hasLongFrames, false);
    EXPECT_TRUE(_drive.WaitFor([&] { return together() && ++frames == 3; }, 10));
    hasLongFrames = hadLongFrames;
    _Wait();
  } else if (step == "pass") {
    // A weak shot straight up over an emptied field spends the turn.
    _Shoot({0, 1}, 0.1f);
    _Wait();
  } else if (step.starts_with("turn")) {
    _PassUntil(step.back());
  } else if (step.starts_with("bounce:")) {
    // By their bounces: a short flat shot, a long one, and one into the corner.
    const std::pair<engine::Vector2, float> shots[] = {{{1, 0.3f}, 0.1f}, {{1, 0.3f}, 1}, {{1, 0.7f}, 1}};
    // The value is the number of bounces, from 1 to 3, and also picks the shot; the count is
    // checked right after the shot ends.
    auto [direction, pull] = shots[std::stoi(value) - 1];
    _Shoot(direction, pull);
    EXPECT_EQ(GP::PlayerEatBubbleHandler::GetInstance()->numBound(), std::stoi(value));
  } else if (step == "touch") {
    // Aims from the starting point at the first obstacle; at(0) throws if the field has none.
    engine::Vector3 way = gp().obstacleHandeler->obstacles().at(0)->Object()->Position() -
                          GP::PlayerEatBubbleHandler::GetInstance()->startPointPos();
    _Shoot({way.x, way.y});
  } else if (step.starts_with("eat:")) {
    _Eat(value);
  } else if (step.starts_with("hp")) {
    Named(step[2]).ModifyCurrentHP(Long(value));
  } else if (step.starts_with("mp")) {
    // MP is changed by a difference, so the present amount is subtracted to arrive at the value,
    // whereas HP above is given directly.
    Named(step[2]).ModifyCurrentMP(Long(value) - Named(step[2]).currentMP());
  } else if (step == "hit" || step == "skillHit" || step == "slay") {
    Strike(player(), enemy(), step == "slay" ? 99999 : 1000,
           step == "skillHit" ? TakeDmgType::AtkSkill : TakeDmgType::Norm);
  } else if (step == "struck") {
    Strike(enemy(), player(), 100);
  } else if (step == "ambush") {
    // Waits for the enemy's next turn and strikes only once, so later turns are not affected.
    UpdateControl::CallOnceAt(gp().eventSystem->enemyStartTurnEvent,
                              [](GP::Enemy* attacker) { Strike(*attacker, player(), 100); });
  } else if (step.starts_with("fell")) {
    Character& victim = Named(step.back());
    // Exactly the HP that is left, with no attacker, so nobody is credited with the blow.
    victim.CalcAndApplyDmg(nullptr, victim.currentHP(), TakeDmgType::Status, -1, GP::DmgEffectType::Normal,
                           GP::DmgTextType::Normal);
  } else if (step.starts_with("ail") || step.starts_with("buff")) {
    Named(step.back())
        .statuses->AddStatus(StatusInfo{step[0] == 'a' ? 11 : 28, 0, GP::GPData::BurnSkillIndex});
  } else if (step == "bubbles") {
    gp().bubbleHandler->ShowMultipleBubble(5, BubbleType::Norm, GP::BubbleSize::Small);
  } else {
    // A misspelt step stops the test instead of silently doing nothing.
    throw std::runtime_error("no such step: " + step);
  }
}

Arena::View Arena::Look() {
  View view;
  for (Character* who : Everybody()) {
    std::string name(1, NameOf(*who));
    view["hp" + name] = who->currentHP().ToString();
    view["max" + name] = who->maxHP().ToString();
    view["mp" + name] = who->currentMP().ToString();
    view["spd" + name] = who->spd().ToString();
    view["dodge" + name] = who->dodge().ToString();
    view["resist" + name] = who->statusResist().ToString();
    view["icons" + name] = IconsOf(*who);
    view["no" + name] = std::string(who->atkLock ? "attack" : "") + (who->activeSkillLock ? "skill" : "") +
                        (who->healLock ? "heal" : "") + (who->recoverMPLock ? "mp" : "");
    if (!who->isPlayer) continue;
    // A trial hit may draw random numbers, so the seed is set again before each one, and no result
    // depends on the order of the fighters.
    _BeLucky();
    view["hit" + name] = Probe(*who, enemy(), TakeDmgType::Norm);
    _BeLucky();
    view["hurt" + name] = Probe(enemy(), player(who->index()), TakeDmgType::Norm);
  }
  _BeLucky();
  // Listed only when a skill hits differently from an ordinary attack.
  if (std::string skill = Probe(player(), enemy(), TakeDmgType::AtkSkill); skill != view["hit0"])
    view["skill"] = skill;
  LookAtField(view);
  // Drops empty entries and ordinary values, so an untouched battle gives an empty view.
  std::erase_if(view, [](const auto& entry) {
    return entry.second.empty() || (Plain().contains(entry.first) && Plain().at(entry.first) == entry.second);
  });
  return view;
}

TestBattle::Change SkillBattle::InputWith(const Skills& skills) {
  // The skills are copied into the function, so it can be called after the caller's object is
  // gone.
  return [skills](GP::GPData& data) {
    auto give = [](GP::GPCharacterData& who, const Effect& active, const std::vector<Effect>& passives) {
      who.activeSkillInfo = {{active.id, active.args, 100, 0, 0}};
      for (const Effect& passive : passives)
        who.passiveSkillInfo.emplace_back(passive.id, passive.args,
                                          static_cast<int32_t>(who.passiveSkillInfo.size()) + 1);
    };
    Input(data);
    // All three players get the active skill, but only the first gets the passive ones, which are
    // numbered from 1.
    for (GP::GPPlayerData& player : data.playerDatas)
      give(player, skills.active, player.index == 0 ? skills.passives : std::vector<Effect>());
    GP::GPEnemyData& enemy = data.waveDatas[0].enemyData[0];
    give(enemy, skills.enemyActive, skills.enemyPassives);
    // Becomes 1 when the enemy has an active skill and 0 otherwise.
    enemy.ConditionId = skills.enemyActive.id != 0;
    // Comes last, so a test's own change can override anything set here.
    if (skills.change) skills.change(data);
  };
}

void SkillBattle::TakeUpAgain() {
  // Held before leaving, because the battle it is taken from ends with Leave. The second start
  // gets the same data along with the stored progress.
  std::shared_ptr<GP::GPData> data = gp().gpData;
  Leave();
  ASSERT_TRUE(StoreDataController::GetInstance()->IsGameplayProgressExist());
  Arena::Start(data, GameBattleLogic::GetInstance()->battleProgress());
}
