#pragma once

#include <gtest/gtest.h>

#include <map>
#include <string>

// Notes what lives now, so that a test can ask later, at the same place in the game, whether anything was
// left behind. Make it after the first round: that one fills caches and pools.
//
//   Visit();
//   Leftovers leftovers;
//   for (int i = 0; i < PlaySize(2, 50); ++i) Visit();
//   EXPECT_TRUE(leftovers.AreNone());
class Leftovers {
 public:
  Leftovers();

  // Fails, and names them, on more objects, components, routines, tweens or other owners, on a
  // touch lock that is held, and on more memory than `bytes`, which caches may take.
  testing::AssertionResult AreNone(size_t bytes = 256 << 10) const;

 private:
  std::map<std::string, int> _owners;
  size_t _bytes;
};
