/*
 * Carries the state of a turn between devices: whose turn it is, clocks and seeds, the characters
 * and the bubbles. Each Travel both writes and reads, so its order and widths are the format.
 * GameTurnMessage calls the others in a fixed sequence, with the turn itself first because it
 * decides whether the rest follows. Besides the bytes, the classes are described by field name for
 * the serializer.
 */
#include "multiplayer/records/TurnMessages.h"

#include "engine/objects/ClassInfo.h"
#include "foundation/numbers/NumberText.h"
#include "multiplayer/MPCommon.h"

template <>
struct engine::ClassOf<GP::BubbleBigData> {
  static const ClassInfo& Class() {
    using B = GP::BubbleBigData;
    // clang-format off
    static const ClassInfo info = Describe<B, NoBase>("BubbleBigData",
        {{"id", &B::id}, {"placementId", &B::placementId}, {"size", &B::size}, {"type", &B::type},
         {"element", &B::element}, {"posX", &B::posX}, {"posY", &B::posY}, {"rotationZ", &B::rotationZ},
         {"period", &B::period}, {"elapsed", &B::elapsed}, {"up", &B::up}, {"down", &B::down},
         {"left", &B::left}, {"right", &B::right}});
    // clang-format on
    return info;
  }
};

// Runs during static initialization, so that the bubble's class is registered before the game's
// own code needs it.
static const engine::detail::Registration registeredBubble(&engine::ClassOf<GP::BubbleBigData>::Class);

namespace MPGame {

DESCRIBE(CharacterTurnMessage, engine::NoBase, {"currentTurn", &CharacterTurnMessage::currentTurn},
         {"index", &CharacterTurnMessage::index}, {"isUsedSkill", &CharacterTurnMessage::isUsedSkill},
         {"isStart", &CharacterTurnMessage::isStart}, {"syncValue1", &CharacterTurnMessage::syncValue1})
DESCRIBE(CoreInfoMessage, engine::NoBase, {"gameTimeMillisecond", &CoreInfoMessage::gameTimeMillisecond},
         {"gamePassedSecond", &CoreInfoMessage::gamePassedSecond},
         {"randomSeed", &CoreInfoMessage::randomSeed},
         {"bubbleIdGenerateSeed", &CoreInfoMessage::bubbleIdGenerateSeed})
DESCRIBE(ActiveTimeBattle, engine::NoBase, {"timeLeft", &ActiveTimeBattle::timeLeft},
         {"isPause", &ActiveTimeBattle::isPause})
DESCRIBE(ActiveTimeBattleMessage, engine::NoBase, {"data", &ActiveTimeBattleMessage::data})
DESCRIBE(BubbleDetailMessage, engine::NoBase, {"data", &BubbleDetailMessage::data})
DESCRIBE(AdditionalGPMessage, engine::NoBase, {"data", &AdditionalGPMessage::data})
DESCRIBE(GameTurnMessage, engine::NoBase, {"turn", &GameTurnMessage::turn},
         {"coreInfo", &GameTurnMessage::coreInfo}, {"characterData", &GameTurnMessage::characterData},
         {"activeTimeBattle", &GameTurnMessage::activeTimeBattle},
         {"bubbleDetail", &GameTurnMessage::bubbleDetail},
         {"additionalGPData", &GameTurnMessage::additionalGPData})

namespace {

void TravelMotion(Wire& wire, GP::BubbleSmallData& bubble) {
  // Each of these gets one byte, so only 0 to 255 fits.
  for (int32_t* value : {&bubble.posX, &bubble.posY, &bubble.rotationZ, &bubble.period, &bubble.elapsed})
    wire.As<uint8_t>(*value);
  // Four marks share a byte: up and left give 1 + 4 = 5. When reading, this first value means
  // nothing and is replaced by the byte that arrives.
  int flags = bubble.up | bubble.down << 1 | bubble.left << 2 | bubble.right << 3;
  wire.As<uint8_t>(flags);
  bubble.up = flags & 1;
  bubble.down = flags & 2;
  bubble.left = flags & 4;
  bubble.right = flags & 8;
}

void TravelSyncData(Wire& wire, GP::SyncData& data) {
  // When writing, these lists are the content. When reading, they are only places to read into.
  std::vector<uint8_t> bools = data.ForSerializeBoolList();
  std::vector<int32_t> ints = data.ForSerializeIntList();
  std::vector<float> floats = data.ForSerializeFloatList();
  std::vector<Long> longs = data.ForSerializeLongList();
  wire.Numbers<uint8_t>(bools);
  wire.Numbers<int32_t>(ints);
  wire.List(floats, [&](float& value) { wire.Real(value); });
  wire.Numbers<int64_t>(longs);
  // A writer stops here; otherwise it would feed the data its own values again.
  if (!wire.IsReading()) return;
  // The setters take no index, so values must be handed over one by one in the order in which they
  // were listed.
  for (uint8_t value : bools) data.SetBoolData(value != 0);
  for (int32_t value : ints) data.SetIntData(value);
  for (float value : floats) data.SetFloatData(value);
  for (Long value : longs) data.SetLongData(value);
}

}  // namespace

void CharacterTurnMessage::Travel(Wire& wire) {
  wire.As<int16_t>(currentTurn);
  wire.As<uint8_t>(index);
  wire.Flag(isUsedSkill);
  wire.Flag(isStart);
  // A signed byte: -128 to 127.
  wire.As<int8_t>(syncValue1);
}

std::string CharacterTurnMessage::ToString() const {
  return "CharacterTurnMessage - " + std::to_string(index) + "|" + (isStart ? "True" : "False");
}

void CoreInfoMessage::Travel(Wire& wire) {
  wire.As<int32_t>(gameTimeMillisecond);
  wire.As<int32_t>(gamePassedSecond);
  // The seeds go as 16 signed bits each, the bubble seed below as 16 unsigned ones, so a seed
  // drawn from a wider range wouldn't arrive whole.
  wire.Numbers<int16_t>(randomSeed);
  wire.As<uint16_t>(bubbleIdGenerateSeed);
}

std::string CoreInfoMessage::ToString() const {
  std::string seeds;
  // Gives, for example, "CoreInfoMessage - 1200|3|5, 9|40" for the seeds 5 and 9.
  for (int32_t seed : randomSeed) seeds += (seeds.empty() ? "" : ", ") + std::to_string(seed);
  return "CoreInfoMessage - " + std::to_string(gameTimeMillisecond) + "|" + std::to_string(gamePassedSecond) +
         "|" + seeds + "|" + std::to_string(bubbleIdGenerateSeed);
}

void ActiveTimeBattleMessage::Travel(Wire& wire) {
  wire.List(data, [&](ActiveTimeBattle& entry) {
    wire.Real(entry.timeLeft);
    wire.Flag(entry.isPause);
  });
}

std::string ActiveTimeBattleMessage::ToString() const {
  std::string text = "ActiveTimeBattleMessage - " + std::to_string(data.size());
  for (const ActiveTimeBattle& entry : data)
    text += "|" + FloatText(entry.timeLeft) + (entry.isPause ? " paused" : "");
  return text;
}

void BubbleDetailMessage::Travel(Wire& wire) {
  wire.List(data, [&](BubbleStatus& bubble) {
    wire.As<int16_t>(bubble.id);
    wire.As<uint8_t>(bubble.placementId);
    TravelMotion(wire, bubble);
    // Size takes the low four bits and element the high four, so both must be 0 to 15. Size 2 and
    // element 3 make 2 + 48 = 50; back again, 50 & 15 is 2 and 50 >> 4 is 3.
    int32_t sizeAndElement = static_cast<int32_t>(bubble.size) | bubble.element << 4;
    wire.As<uint8_t>(sizeAndElement);
    bubble.size = static_cast<GP::BubbleSize>(sizeAndElement & 15);
    bubble.element = sizeAndElement >> 4;
    wire.As<uint8_t>(bubble.type);
  });
}

void BubbleStatusMessage::Travel(Wire& wire) {
  // Only the motion goes, without an id: the receiver can tell a bubble just by its place in the
  // list, so the order matters.
  wire.List(data, [&](BubbleStatus& bubble) { TravelMotion(wire, bubble); });
}

// Takes its own copy, as Travel needs a list it may change even when it only writes.
std::string CharacterData::ToByteArray(std::vector<GP::CharacterSyncData> characters) {
  ByteWriter writer;
  Wire wire(writer);
  Travel(wire, characters);
  return Serialization::CloseBinaryWriter(writer, "GP.SyncDatas");
}

std::optional<std::vector<GP::CharacterSyncData>> CharacterData::FromByteArray(std::string_view bytes) {
  ByteReader reader(bytes);
  Wire wire(reader);
  std::vector<GP::CharacterSyncData> characters;
  Travel(wire, characters);
  // Failure is asked for once, after everything was read, and then drops the half-filled list. No
  // value means unreadable bytes; an empty list is a valid result.
  if (reader.Failed()) return std::nullopt;
  return characters;
}

void CharacterData::Travel(Wire& wire, std::vector<GP::CharacterSyncData>& characters) {
  wire.List(characters, [&](GP::CharacterSyncData& character) {
    wire.As<int32_t>(character.hp);
    wire.As<int16_t>(character.mp);
    // Shifted by one to fit an unsigned byte: -1 travels as 0, 0 as 1, and 254 is the most that
    // fits. The shift is undone in both directions, so a writer keeps its value.
    int32_t dieTimePassed = character.dieTimePassed + 1;  // the living have -1
    wire.As<uint8_t>(dieTimePassed);
    character.dieTimePassed = dieTimePassed - 1;
    wire.As<int16_t>(character.createdSecond);
    // The three lists have no label in the bytes; this order alone tells them apart.
    for (auto* list : {&character.passiveSkillData, &character.activeSkillData, &character.statusData})
      wire.List(*list, [&](GP::SyncData& data) { TravelSyncData(wire, data); });
  });
}

void GameTurnMessage::Travel(Wire& wire) {
  turn.Travel(wire);
  // The end of a turn is just the turn. The reader has isStart from the line above, and leaves the
  // other members as they were.
  if (!turn.isStart) return;
  coreInfo.Travel(wire);
  CharacterData::Travel(wire, characterData.characterData);
  activeTimeBattle.Travel(wire);
  bubbleDetail.Travel(wire);
}

// Must stay the counterpart of Unpack. This pair differs from the one in Zipped, so the bytes of
// the two can't be exchanged.
std::string GameTurnMessage::Pack(std::string_view bytes) {
  return Common::FastCompress(bytes);
}

std::optional<std::string> GameTurnMessage::Unpack(std::string_view bytes) {
  return Common::FastDecompress(bytes);
}

}  // namespace MPGame
