/*
 * Draws by stepping a sequence's cursor through one fixed table that wraps at its end. The cursors
 * are the whole changing state, so copying them with `SyncSeed` or `SetSeed` makes later draws
 * repeat.
 */
#include "foundation/numbers/RandLib.h"

#include "engine/objects/Global.h"
#include "foundation/system/Debug.h"
#include "foundation/system/P.h"

namespace {

constexpr int32_t randomArray[] = {
#include "foundation/numbers/RandLibTable.inc"
};
constexpr uint32_t Size = std::size(randomArray);
static_assert(Size == 2000);

engine::Global<RandLib::Seeds> seeds;

int32_t& Cursor(RandLib::Sequence sequence) {
  return (*seeds)[static_cast<size_t>(sequence)];
}

}  // namespace

int64_t RandLib::_Draw(Sequence sequence) {
  // The cursor moves before the read, so it names the entry drawn last.
  int32_t& cursor = Cursor(sequence);
  uint32_t next = static_cast<uint32_t>(cursor) + 1;
  if (next >= Size) next = 0;  // also after a cursor that was outside the table
  cursor = static_cast<int32_t>(next);
  return randomArray[next];
}

void RandLib::InitSeed(int32_t seed) {
  int32_t s = seed % 195'225'786;  // eleven times as much still fits
  s *= s % 2 == 0 ? 11 : 7;
  // Each cursor builds on the one before: seed 5 gives 35, 56, 98.
  for (size_t i = 0; i < seeds->size(); ++i)
    (*seeds)[i] = s = (s + 21 * static_cast<int32_t>(i)) % static_cast<int32_t>(Size);
}

std::array<int32_t, 2> RandLib::Rand2Num(int32_t min, int32_t maxExclusive, Sequence sequence) {
  int32_t first = Range(min, maxExclusive, sequence);
  int32_t second = Range(min, maxExclusive - 1, sequence);
  // The second range is one shorter; its excluded last number replaces a repeat. From 0 to 2,
  // drawing 1 twice gives 1 and 2.
  return {first, second == first ? maxExclusive - 1 : second};
}

int32_t RandLib::GetSeed(Sequence sequence) {
  return Cursor(sequence);
}
void RandLib::SetSeed(Sequence sequence, int32_t seed) {
  Cursor(sequence) = seed;
}
const RandLib::Seeds& RandLib::GetSeeds() {
  return *seeds;
}

void RandLib::SyncSeed(std::span<const int32_t> seed, bool checkError) {
  if (checkError && !std::ranges::equal(seed, *seeds))
    GPErrorHandle::Log(GPErrorHandle::MultiplaySeedNotSync, P::T(seed) + " // " + P::T(*seeds));
  // A shorter list leaves the remaining cursors as they were.
  std::copy_n(seed.begin(), std::min(seed.size(), seeds->size()), seeds->begin());
}
