#pragma once

#include <map>
#include <string>
#include <vector>

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "support/BattlePlayer.h"
#include "support/TestBattle.h"

// Tries skills in the running battle. Its field spawns nothing by itself, its frames are long, and every
// chance comes true: enemies aim at the first player, and who is drawn is the first who can be.
//
// Characters are "0" to "2" and "E"; "*" is each player. The steps:
//
//   use, use1           a tap on a face; the skill is ready for it
//   pass                a shot that eats nothing
//   turn0, turnE        passes until that player's next turn has begun, or the enemy's next one is over
//   bounce:2, touch     a shot with 1 to 3 bounces, or at the first block, until it has eaten
//   eat:113s            as if a shot had eaten these: elements, and c, h, n, s for the gimmicks
//   hp1=400, mp*=50     sets them
//   hit, skillHit       1000 damage from the first player; slay is 99999
//   struck, ambush      100 damage to the first player: now, or when the enemy's turn starts
//   fell2               that player falls
//   ail1, buff1         a bad status (no attack) and a good one (provokes), for 3 turns
//   bubbles             five normal ones appear
//   gather              the first player uses a skill that must bring them together
class Arena : public engine::Owner {
 public:
  // What can be seen, by name. Values that are as in `Input` are left out.
  //
  //   hp0 max0 mp0 spd0 dodge0 resist0   of a character
  //   hit0, hurt0                        what a normal attack of 1000 comes to, by and on that player
  //   skill                              the same by the first player's skill, where that is another number
  //   icons0, no0                        its statuses' sprites and numbers; what it can't do
  //   line, width, preview, water        in percent: of the usual line, of this line, of new bubbles
  //   bubbles, banned                    written as for "eat", with D and R for the gems
  using View = std::map<std::string, std::string>;

  // Three players of water, water and fire with 1000 HP and attack 100, and an enemy of light with 10000 HP
  // and no attack. They act in this order, and have no skills.
  static void Input(GP::GPData& data);
  // Reads "hp0=400 hit*=1200". In `bubbles`, x is any normal one and g any gimmick.
  static View Read(const std::string& text);
  static void ExpectSame(View seen, const View& expected, const std::vector<std::string>& apartFrom = {});

  explicit Arena(Drive& drive);
  ~Arena();

  // Each waits for the first move.
  void Start(std::shared_ptr<GP::GPData> data, std::shared_ptr<BattleProgress> progress = nullptr);
  void Enter();  // a battle that has loaded
  void Leave();
  void Do(const std::string& steps);
  void GoToTurnStart();  // to one that nothing was done in
  View Look();
  void Expect(const std::string& view) { ExpectSame(Look(), Read(view)); }

  static GP::GPMainLogic& gp();
  static GP::Player& player(int slot = 0);
  static GP::Enemy& enemy();
  static std::vector<GP::Character*> Everybody();

  bool hasLongFrames = true;

 private:
  void _Step(const std::string& step);
  void _Wait();
  void _Shoot(engine::Vector2 direction, float pull = 1);
  void _PassUntil(char who);
  void _Eat(const std::string& kinds);
  void _BeLucky() const;

  Drive& _drive;
  BattlePlayer _fighter;
  std::function<void()> _beforeFrame;
  int32_t _luckySeed = 0;
  std::string _turns;  // who has started one
  int _shots = 0;
  bool _isAtTurnStart = true, _isShooting = false;
};

// An effect id and its arguments.
struct Effect {
  int32_t id = 0;
  std::vector<int32_t> args{};
};

// The arena without a server, with made-up skills, at its first move.
struct SkillBattle : TestBattle, Arena {
  struct Skills {
    Effect active{};                 // of every player
    std::vector<Effect> passives{};  // of the first
    Effect enemyActive{};            // in each of its turns
    std::vector<Effect> enemyPassives{};
    Change change{};
    bool draws = false;
  };
  static Change InputWith(const Skills& skills);
  explicit SkillBattle(const Skills& skills)
      : TestBattle("enemySkillEvery 1", {.draws = skills.draws}, InputWith(skills)), Arena(drive()) {
    Enter();
  }

  // It is left, and taken up again from its last turn start.
  void TakeUpAgain();

  using Arena::enemy;
  using Arena::gp;
  using Arena::player;
};
