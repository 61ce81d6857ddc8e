/*
 * Pins down how battle and lobby messages look as bytes: sample records are packed, compared with
 * bytes written out by hand, and read back. SomeTurn and SomeShot supply several tests, so a value
 * changed there may have to change in the expected bytes too. A turn is compressed and has to be
 * unpacked before it is compared, while a shot travels as it is. Bytes that are cut short or make
 * no sense must give no record. Whole numbers stand with their low byte first.
 */
#include <gtest/gtest.h>

#include <limits>

#include "data/cards/Hero.h"
#include "engine/objects/Global.h"
#include "foundation/formats/Encoding.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/records/BattleMessages.h"
#include "multiplayer/records/LobbyRecords.h"

using namespace MPGame;

namespace {

// Resets the engine's globals after each test, so that what one test leaves in them doesn't reach
// the next.
class MessagesTest : public testing::Test {
  void TearDown() override { engine::ResetGlobals(); }
};

// Takes ints so that bytes above 127 can be written as they are; each is narrowed to a char, and
// 255 and -1 give the same byte.
std::string Bytes(std::initializer_list<int> values) {
  return {values.begin(), values.end()};
}

GP::BubbleBigData SomeBubble() {
  GP::BubbleBigData bubble;
  bubble.up = bubble.right = true;
  bubble.posX = 200, bubble.posY = 7, bubble.rotationZ = 8, bubble.period = 9, bubble.elapsed = 10;
  bubble.id = 258, bubble.placementId = 3, bubble.element = 5;
  bubble.size = GP::BubbleSize::Large, bubble.type = GP::BubbleType::Net;
  return bubble;
}

// Several values need more than one byte or a sign: 300 goes as 44, 1 and 70000 as 112, 17, 1, 0.
// The blocks in additionalGPData don't go into the packed turn, but the serializer keeps them.
GameTurnMessage SomeTurn() {
  GP::SyncData skill;
  skill.SetBoolData(true);
  skill.SetIntData(-2);
  skill.SetFloatData(1);
  skill.SetLongData(Long(-25) / 10);
  GameTurnMessage message;
  message.turn = {.currentTurn = 300, .index = 4, .isUsedSkill = true, .isStart = true, .syncValue1 = -1};
  message.coreInfo = {.gameTimeMillisecond = 2000,
                      .gamePassedSecond = 2,
                      .randomSeed = {1999, -1},
                      .bubbleIdGenerateSeed = 40000};
  message.characterData.characterData = {{70000, 60, -1, 5, {}, {skill}, {}}};
  message.activeTimeBattle.data = {{2, true}};
  message.bubbleDetail.data = {SomeBubble()};
  message.additionalGPData.data = {1, 2};
  return message;
}

TurnActionMessage SomeShot() {
  GP::StartShootData shot;
  shot.lineLength = 2;
  shot.numBound = 3;
  GP::StartShootLineData& segment = shot.Resize(1)[0];
  segment.bubbleIDs = {5};
  segment.lengthToStartPoint = {0.25f};
  // On the way positions become hundredths in two signed bytes, cut and not rounded: 1.239 goes as
  // 123 and -200 as -20000.
  segment.startPosX = 1.239f, segment.startPosY = -0.5f, segment.endPosX = -200, segment.endPosY = 3;
  segment.availableLength = 1, segment.lineLengthWhenSegmentLengthMax = 2;
  segment.isLastLineSegment = true;
  // In hundredths 350 is 35000, more than a signed two-byte number holds, so the angle is
  // unsigned.
  segment.angleZ = 350;
  segment.bubblesCollectedByNet = {{5, 6}};
  segment.hits = 3, segment.isSplit = true;
  shot.poses = {1};
  return MPCore::_CreateTurnActionmessage(shot);
}

}  // namespace

TEST_F(MessagesTest, ATurnTravelsFieldByField) {
  // clang-format off
  const std::string expected = Bytes({
      44, 1, 4, 1, 1, 255,                                        // the turn
      208, 7, 0, 0, 2, 0, 0, 0, 2, 207, 7, 255, 255, 64, 156,     // clock, cursors, bubble id
      1, 112, 17, 1, 0, 60, 0, 0, 5, 0, 0, 1,                     // a living character with one active skill
      1, 1, 1, 254, 255, 255, 255, 1, 0, 0, 128, 63,              // its flag, whole number and float
      1, 254, 255, 255, 255, 255, 255, 255, 255, 0,               // -2.5 without its fraction; no status
      1, 0, 0, 0, 64, 1,                                          // the order
      1, 2, 1, 3, 200, 7, 8, 9, 10, 9, 0x51, 4});                 // a bubble; the blocks stay at home
  // clang-format on
  std::string packed = GameTurnMessage::ToArray(SomeTurn());
  EXPECT_EQ(MPGame::Common::FastDecompress(packed), expected);

  // What follows a complete turn is ignored: with four bytes too many the same record comes out.
  auto read = GameTurnMessage::FromArray(MPGame::Common::FastCompress(expected + "more"));
  ASSERT_TRUE(read);
  EXPECT_EQ(GameTurnMessage::ToArray(*read), packed);
  EXPECT_EQ(read->turn.syncValue1, -1);
  EXPECT_EQ(read->coreInfo.randomSeed, (std::vector{1999, -1}));
  // 40000 is over 32767 and must come back positive, though the random seeds before it are signed
  // and read 255, 255 as -1.
  EXPECT_EQ(read->coreInfo.bubbleIdGenerateSeed, 40000);
  // No -1 is in the character's bytes; the reader puts it back for somebody who lives.
  EXPECT_EQ(read->characterData.characterData.at(0).dieTimePassed, -1);
  EXPECT_EQ(read->characterData.characterData[0].activeSkillData.at(0).GetLongData(), -2);
  EXPECT_EQ(read->bubbleDetail.data, std::vector{SomeBubble()});
}

// Without isStart the head alone is sent: two bytes for the turn's number and one each for index,
// isUsedSkill, isStart and syncValue1.
TEST_F(MessagesTest, TheEndOfATurnIsSixBytes) {
  GameTurnMessage message = SomeTurn();
  message.turn.isStart = false;
  std::string packed = GameTurnMessage::ToArray(message);
  EXPECT_EQ(MPGame::Common::FastDecompress(packed).size(), 6);
  EXPECT_TRUE(GameTurnMessage::FromArray(packed)->bubbleDetail.data.empty());
}

TEST_F(MessagesTest, ATurnThatIsTooLongGivesNoBytes) {
  GP::SyncData large;
  for (int i = 0; i < 255; ++i) large.SetLongData(i);
  GameTurnMessage message = SomeTurn();
  // A record of 255 numbers at eight bytes each takes 2040 bytes, so eleven are over 22000 and too
  // long. The sender then gives an empty string, which the reader refuses as well.
  message.characterData.characterData[0].statusData.assign(11, large);
  EXPECT_EQ(GameTurnMessage::ToArray(message), "");
  EXPECT_FALSE(GameTurnMessage::FromArray(""));
}

TEST_F(MessagesTest, TheSerializerKeepsFractionsAndBlocks) {
  auto read = Serialization::Deserialize<GameTurnMessage>(Serialization::Serialize(SomeTurn()));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->characterData, SomeTurn().characterData);
  EXPECT_EQ(read->bubbleDetail.data, SomeTurn().bubbleDetail.data);
  EXPECT_EQ(read->additionalGPData.data, (std::vector<uint8_t>{1, 2}));
}

TEST_F(MessagesTest, AShotTravelsWithFewDecimals) {
  // clang-format off
  const std::string expected = Bytes({
      0, 0, 0,                                  // the turn, and that it is a shot
      0, 0, 0, 64, 3, 0, 1,                     // its length, bounces, no fever, one segment
      1, 5, 0, 1, 250, 0,                       // the bubble and how far along it lies
      123, 0, 206, 255, 224, 177, 44, 1,        // from where to where
      232, 3, 0, 0, 208, 7, 1, 184, 136,        // three lengths, the last segment, its angle
      1, 2, 5, 0, 6, 0, 255, 255,               // a net's catch, no block
      0, 3, 1, 1, 0, 0, 128, 63});              // the turn's first shot; its hits, its fork; a block's pose
  // clang-format on
  EXPECT_EQ(TurnActionMessage::ToArray(SomeShot()), expected);
  GP::StartShootData shot =
      MPCore::_ExtractPlayerShootMessage(TurnActionMessage::FromArray(expected)->shootData);
  GP::StartShootLineData segment = SomeShot().shootData.data[0];
  // Of the whole segment, this is the one value that loses something: its 1.239 was cut to 1.23.
  segment.startPosX = 1.23f;
  ASSERT_EQ(shot.lineDataCount, 1);
  EXPECT_EQ(shot.lineData[0], segment);
  EXPECT_EQ(shot.numBound, 3);
}

TEST_F(MessagesTest, ShortRecords) {
  EXPECT_EQ(TurnActionMessage::ToArray(MPCore::_CreateTurnActionmessage(2)), Bytes({0, 0, 1, 2}));
  EXPECT_EQ(RetryStatusMessage::ToArray({.currentTurn = 258, .isSuccess = true}), Bytes({2, 1, 1}));
  PlayerMoveMessage move{
      .phase = GP::MovePhase::HasFingerUp, .directionX = -1, .directionY = 1, .scale = 0.5f};
  // A direction from -1 to 1 is moved to 0 to 200, so 100 means 0. The scale runs to 255: 0.5
  // becomes 128 and reads back as 128 / 255, or 0.5019608.
  EXPECT_EQ(PlayerMoveMessage::ToArray(move), Bytes({2, 0, 200, 128}));
  auto start = PlayerStartMoveMessage::FromArray(Bytes({1, 100, 200, 128, 1, 1, 2, 3, 4, 5, 6}));
  ASSERT_TRUE(start);
  EXPECT_EQ(start->ToString(), "PlayerStartMoveMessage - PlayerMoveMessage - HasFingerDown, 0, 1, 0.5019608");
  EXPECT_EQ(
      start->bubbleStatus.data,
      (std::vector<GP::BubbleSmallData>{
          {.down = true, .left = true, .posX = 1, .posY = 2, .period = 4, .elapsed = 5, .rotationZ = 3}}));
  EXPECT_TRUE(TalkingMessage::FromArray(Bytes({0, 1}))->isTalking);
  // A 2 isn't taken for a yes, though it isn't zero.
  EXPECT_FALSE(TalkingMessage::FromArray(Bytes({0, 2}))->isTalking);
}

TEST_F(MessagesTest, WhatMakesNoSenseGivesNoRecord) {
  std::string shot = TurnActionMessage::ToArray(SomeShot());
  for (size_t length = 0; length < shot.size(); ++length)
    EXPECT_FALSE(TurnActionMessage::FromArray(shot.substr(0, length))) << length;
  // Unpacked before it is cut, so that the reader of the fields has to notice the gap, and not the
  // unpacking. Even the first six bytes alone are refused: their isStart promises the rest.
  std::string turn = MPGame::Common::FastDecompress(GameTurnMessage::ToArray(SomeTurn()));
  for (size_t length = 0; length < turn.size(); ++length)
    EXPECT_FALSE(GameTurnMessage::FromArray(MPGame::Common::FastCompress(turn.substr(0, length)))) << length;

  TurnActionMessage endless = SomeShot(), uneven = SomeShot();
  endless.shootData.lineLength = std::numeric_limits<float>::infinity();
  // Two bubble ids now stand against one length.
  uneven.shootData.data[0].bubbleIDs.push_back(9);
  EXPECT_FALSE(TurnActionMessage::FromArray(TurnActionMessage::ToArray(endless)));
  EXPECT_FALSE(TurnActionMessage::FromArray(TurnActionMessage::ToArray(uneven)));
  EXPECT_FALSE(EmojiMessage::FromArray(Bytes({0, 7})));
}

TEST_F(MessagesTest, StartAndResultTravelZipped) {
  std::string start = StartGameMessage::ToArray({.gameEnterData = "abc", .coreInfo = {.randomSeed = {7}}});
  // The text goes with its length in four bytes. The random seed takes four bytes here, against
  // two in a turn.
  EXPECT_EQ(MPGame::Common::Decompress(start),
            Bytes({3, 0, 0, 0, 'a', 'b', 'c', 0, 0, 0, 0, 0, 0, 0, 0, 1, 7, 0, 0, 0}));
  EXPECT_EQ(StartGameMessage::FromArray(start)->gameEnterData, "abc");
  EXPECT_FALSE(StartGameMessage::FromArray("no archive"));

  Server::Json::RewardBox box{.type = "2", .uid = "ねこ", .rewards = {{}}};
  box.rewards[0].coin = "500";
  auto result = PvpResult::FromByteArray(PvpResult::ToByteArray("1|2|3", {box}));
  ASSERT_TRUE(result);
  EXPECT_EQ(result->totalScore, "1|2|3");
  EXPECT_EQ(result->rewardBoxes.at(0).uid, "ねこ");
  EXPECT_EQ(result->rewardBoxes[0].rewards.at(0).coin, "500");
}

TEST_F(MessagesTest, TheServerLearnsWhoseCardsFight) {
  auto hero = std::make_shared<Hero>(Hero::Values{.monsterId = 4001, .heroUid = 12});
  hero->cardOwnerUid = "77";
  MPUserTeam team(4);
  team.SetCardAtIndex(hero, 2);
  EXPECT_EQ(team.ToJson(), "0|0|77,12|0");
  // The cast picks the constructor that takes a UserTeam; without it the team would simply be
  // copied.
  EXPECT_EQ(MPUserTeam(static_cast<const UserTeam&>(team)).ToDebugString(), "0|0|77#12#4001|0");
  // The first eight characters of the session go into the hash; what comes after them makes no
  // difference.
  EXPECT_EQ(MPGame::Common::SessionIdToMultiplaySessionId("12345678secret"),
            ::Common::Hash::MD5("12345678-hoot"));
}
