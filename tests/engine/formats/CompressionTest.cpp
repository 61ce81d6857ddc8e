/*
 * Packs sample bytes and unpacks them again with gzip, zip and LZF. Cut, altered or oversized
 * content has to give nothing. LZ4 is only unpacked, from a block written out by hand.
 */
#include <gtest/gtest.h>

#include "engine/formats/Compression.h"

using namespace engine;

namespace {

// Half of it can be packed well, half of it can't.
std::string Sample(size_t size) {
  // Starts the same each time, so failures repeat. Runs of seven letters can make the text up to
  // six bytes longer than asked.
  std::string text;
  uint32_t state = 1;
  while (text.size() < size) {
    state = state * 1664525 + 1013904223;
    text += state >> 31 ? std::string(7, 'a') : std::string(1, static_cast<char>(state >> 16));
  }
  return text;
}

TEST(Compression, GivesBackWhatWasPacked) {
  for (size_t size : {0, 1, 100, 100000}) {
    const std::string bytes = Sample(size);
    EXPECT_EQ(Compression::Gunzip(Compression::Gzip(bytes)), bytes);
    EXPECT_EQ(Compression::Unzip(Compression::Zip(bytes, "fd", 3)), bytes);
  }
  const std::string bytes = Sample(20000);
  EXPECT_EQ(Compression::UnpackLzf(Compression::PackLzf(bytes, 20480).value(), 20480), bytes);
}

TEST(Compression, DamagedOrHugeContentGivesNothing) {
  const std::string bytes = Sample(10000);
  const std::string packed = Compression::Gzip(bytes), archive = Compression::Zip(bytes, "fd", 9);
  // Five bytes end within gzip's ten-byte header, and one byte less cuts its closing length.
  for (size_t length : {size_t{0}, size_t{5}, packed.size() - 1})
    EXPECT_FALSE(Compression::Gunzip(std::string_view(packed).substr(0, length)));
  EXPECT_FALSE(Compression::Unzip(std::string_view(archive).substr(0, archive.size() - 1)));
  EXPECT_FALSE(Compression::Unzip(""));
  std::string damaged = packed;
  damaged[damaged.size() / 2] ^= 1;
  EXPECT_FALSE(Compression::Gunzip(damaged));

  EXPECT_TRUE(Compression::Gunzip(packed, bytes.size()));
  EXPECT_FALSE(Compression::Gunzip(packed, bytes.size() - 1));
  EXPECT_FALSE(Compression::Unzip(archive, bytes.size() - 1));
  EXPECT_FALSE(Compression::UnpackLzf(Compression::PackLzf(bytes, 20480).value(), bytes.size() - 1));
  EXPECT_FALSE(Compression::PackLzf(bytes, 100));
}

TEST(Compression, Lz4FillsExactlyTheWantedBytes) {
  // The token's upper four bits count the literals, here 3. The string is split because \x30abc
  // would be read as one long hex escape.
  const std::string packed =
      "\x30"
      "abc";  // three letters as they are
  // The fourth mark shows that nothing is written past the three bytes asked for.
  std::string bytes = "????";
  EXPECT_TRUE(Compression::UnpackLz4(packed, bytes.data(), 3));
  EXPECT_EQ(bytes, "abc?");
  EXPECT_FALSE(Compression::UnpackLz4(packed, bytes.data(), 2));
  EXPECT_FALSE(Compression::UnpackLz4(packed, bytes.data(), 4));
  EXPECT_FALSE(Compression::UnpackLz4(std::string_view(packed).substr(0, 3), bytes.data(), 3));
}

}  // namespace
