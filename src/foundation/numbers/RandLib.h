#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

// Random numbers that every device of a shared battle, and every resumed game, draws again. They are read
// from one fixed table, through one cursor for each sequence, so that draws for one purpose never shift those
// for another.
class RandLib {
 public:
  enum class Sequence : int32_t {
    None,
    Misc,
    GrowthSystem,
    Enemy,
    EnemyActiveSkill,
    EnemyPassiveSkill,
    ActiveSkill1,
    ActiveSkill2,
    ActiveSkill3,
    ActiveSkill4,
    PassiveSkill1,
    PassiveSkill2,
    PassiveSkill3,
    PassiveSkill4,
    Bubble,
    BubblePos,
    BubbleSize,
    BubbleElement,
    BubbleType,
    BubbleWeight,
    ATB,
    COUNT
  };
  using Seeds = std::array<int32_t, size_t(Sequence::COUNT)>;

  static void InitSeed(int32_t seed);  // 0 or more

  static int32_t Range(int64_t min, int64_t maxExclusive, Sequence sequence) {
    return static_cast<int32_t>(min + _Draw(sequence) * (maxExclusive - min) / 100'000);
  }
  static std::array<int32_t, 2> Rand2Num(int32_t min, int32_t maxExclusive,
                                         Sequence sequence);  // different ones
  static bool Bool(Sequence sequence) { return _Draw(sequence) < 50'000; }
  // Up to `numItem` of the items in random order.
  template <class T>
  static std::vector<T> Shuffle(std::vector<T> fromArray, int32_t numItem, Sequence sequence) {
    std::vector<T> drawn;
    for (size_t left = fromArray.size(); left > 0 && numItem > 0; --left, --numItem) {
      T& item = fromArray[static_cast<size_t>(Range(0, static_cast<int64_t>(left), sequence))];
      drawn.push_back(item);
      item = fromArray[left - 1];
    }
    return drawn;
  }

  // The cursors, to be stored or sent.
  static int32_t GetSeed(Sequence sequence);
  static void SetSeed(Sequence sequence, int32_t seed);
  static const Seeds& GetSeeds();
  // Takes over the cursors of another device or a stored game. With `checkError`, a difference is reported.
  static void SyncSeed(std::span<const int32_t> seed, bool checkError);

 private:
  static int64_t _Draw(Sequence sequence);
};
