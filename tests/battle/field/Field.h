#pragma once

#include <gmock/gmock.h>

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/obstacles/ObstaclesData.h"
#include "battle/field/shot/StartShootData.h"
#include "battle/flow/Battle.h"
#include "battle/flow/data/GPData.h"
#include "data/Records.h"
#include "data/account/AccountReplies.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Tutor.h"
#include "data/game/MasterData.h"

// A battle that waits for its first move, with a field that the test lays out. Places count from the shot's
// start. Unless the configuration names a style it is the drag shot, whose bubbles don't drift.
struct Field : Battle {
  using Vector2 = engine::Vector2;
  static constexpr Vector2 Origin{-200, -0.75f};
  static constexpr Vector2 Up{0, 1};

  explicit Field(const std::string& config = "", Drive::Options options = {.draws = false},
                 Change change = {})
      : Battle(config + (config.find("style") == std::string::npos ? "\nstyle 0" : "") +
                   "\nenemyHP 9000000 \n enemyAtkSpeed 1 \n playerAtkSpeed 100",
               options, std::move(change)) {
    EXPECT_TRUE(fighter().WaitsForMove());
    events().playerEndEatBubbleEvent.Add({this, &Field::_OnEaten}, this);
  }

  GP::BubbleHandler& bubbles() const { return *gp()->bubbleHandler; }
  ObstacleHandler& blocks() const { return *gp()->obstacleHandeler; }
  Obstacle& block(size_t index) const { return *blocks().obstacles().at(index); }
  static GP::PlayerEatBubbleHandler& style() { return *GP::PlayerEatBubbleHandler::GetInstance(); }
  GP::Player& actor() const { return *gp()->playerTeam->currentPlayer; }

  // No bubbles, and this layout, in the form that the builder writes.
  void Lay(const std::string& layout = "~") {
    ObstaclesData data;
    data.Read(layout);
    bubbles().EndWave();
    blocks().RemoveObstacleAll();
    blocks().Create(std::move(data), gp());
    bubbles().StartWave();
  }
  // A line of such a layout.
  static std::string Block(ObstacleType type, Vector2 place, const std::string& entries = "") {
    return std::to_string(static_cast<int>(type)) + "|1|n 1 1 " + std::to_string(Origin.x + place.x) + " " +
           std::to_string(Origin.y + place.y) + " 0|" + entries + "\n";
  }
  // A small bubble of full size that stands still.
  GP::Bubble* Put(Vector2 place, GP::BubbleType type = GP::BubbleType::Norm, int element = 2) {
    bubbles().ShowMultipleBubble(1, type, GP::BubbleSize::Small, element);
    GP::Bubble* bubble = bubbles().activeBubbles.back();
    bubble->StopFloating();
    bubble->StopRotate();
    bubble->SetPos(Origin + place, 4, 1);
    bubble->myT->SetLocalScale({1, 1, 1});
    return bubble;
  }
  // For all players: "damage,length,further lines,reflects".
  void GiveCatcher(const std::string& shot) {
    Server::Json::LoginJson login;
    login.data.catchers = {{"2|2|1|" + shot}};
    login.data.tutors = {{TutorMasterRecord(actor().monsterID)}};
    MasterData::Instance()->SetData(login);
    CardInfoController::GetInstance()->UpdateTutorSettings(login);
    CardInfoController::GetInstance()->GetCardInfoWithId(actor().monsterID)->CatcherId = 2;
    for (GP::GPPlayerData& data : gp()->gpData->playerDatas) data.card = std::make_shared<Tutor>();
  }

  // The shortest shot, 4.2 long. Gives its record.
  GP::StartShootData Shoot(Vector2 direction = Up) {
    style().StartShoot(direction, nullptr);
    return style().GetStartShootData();
  }
  bool Eats(double seconds = 10) {
    return drive().WaitFor([this, before = moves] { return moves > before; }, seconds);
  }

  // The last finished move.
  int moves = 0;
  GP::BubbleList eaten;
  int hits = 0, broken = 0;

 private:
  void _OnEaten(const GP::EO_EndEatBubble& move) {
    ++moves;
    eaten.assign(move.bubbles.begin(), move.bubbles.end());
    hits = move.totalDamageToObstacle;
    broken = move.totalBrokenObstacleNum;
  }
};

MATCHER_P2(IsAt, x, y, "") {
  *result_listener << "at " << arg.x - Field::Origin.x << ", " << arg.y - Field::Origin.y;
  return engine::Distance(engine::Vector2(arg.x, arg.y), Field::Origin + engine::Vector2(x, y)) < 0.002f;
}
