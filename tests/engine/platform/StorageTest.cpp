/*
 * Stores files, preferences, secrets and settings and checks that they come back as expected, also
 * after trouble. The file tests run from plain reads and writes over a replacement that is dropped
 * halfway to a process killed while it writes. In the later tests ResetGlobals plays the restart:
 * what was held in memory is gone, so a value that is still there has been stored.
 */
#include <gmock/gmock.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "TemporaryFolder.h"
#include "engine/objects/Global.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Storage.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct StorageTest : testing::Test {
  // Runs before the members are destroyed, so the globals are reset while the folder still exists.
  ~StorageTest() override { ResetGlobals(); }
  TemporaryFolder folder;
};

TEST_F(StorageTest, ReplacesWholeFiles) {
  std::string path = folder.path + "/a/b/file";
  EXPECT_FALSE(Storage::Read(path));
  // The explicit length of 9 keeps the zero byte and what follows it. The folders a and b don't
  // exist yet; Write has to make them.
  EXPECT_TRUE(Storage::Write(path, std::string("old\0bytes", 9)));
  EXPECT_TRUE(Storage::Write(path, "new"));
  EXPECT_EQ(Storage::Read(path), "new");
  // The second argument is the largest size accepted: three bytes pass a limit of 3, while a limit
  // of 2 gives nothing instead of a shortened text.
  EXPECT_EQ(Storage::Read(path, 3), "new");
  EXPECT_FALSE(Storage::Read(path, 2));
  EXPECT_FALSE(Storage::Read(folder.path));
  EXPECT_THAT(Storage::List(folder.path + "/a/b"), ElementsAre("file"));
  EXPECT_TRUE(Storage::Remove(path));
  EXPECT_TRUE(Storage::Remove(path));
  EXPECT_FALSE(Storage::Has(path));
}

TEST_F(StorageTest, ReportsWhatCannotBeWritten) {
  // The folder has content, so no file can take its place.
  std::filesystem::create_directories(folder.path + "/taken/x");
  EXPECT_FALSE(Storage::Write(folder.path + "/taken", "text"));
  EXPECT_FALSE(Storage::Write("/proc/nothing/file", "text"));
}

TEST_F(StorageTest, AnUnfinishedReplacementChangesNothing) {
  std::string path = folder.path + "/file";
  Storage::Write(path, "old");
  {
    // Both write to the same path before either finishes, so each needs a temporary file of its
    // own. The second is never finished: leaving the block must drop its text and its file, which
    // is why one entry remains below.
    Storage::Replacement first(path), second(path);
    EXPECT_TRUE(first.Write("first"));
    EXPECT_TRUE(second.Write("second"));
    EXPECT_EQ(Storage::Read(path), "old");
    EXPECT_TRUE(first.Finish());
    EXPECT_EQ(Storage::Read(path), "first");
  }
  EXPECT_EQ(Storage::Read(path), "first");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 1);
}

TEST_F(StorageTest, SurvivesBeingKilledWhileWriting) {
  std::string path = folder.path + "/file";
  // The texts differ in letter and length, so a mixture or a cut-off file equals neither.
  const std::string texts[] = {std::string(300'000, 'a'), std::string(200'000, 'b')};
  Storage::Write(path, texts[0]);
  for (int round = 0; round < 10; ++round) {
    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    pid_t child = ::fork();
    if (child == 0) {
      // The child must not leave this loop, or it would go on with the parent's test. Only the
      // kill ends it.
      for (int i = 0;; ++i) {
        Storage::Write(path, texts[i % 2]);
        // Reports after round + 1 complete writes and then keeps writing, so the kill can land
        // anywhere in a later one.
        if (i == round) (void)!::write(ready[1], "", 1);
      }
    }
    char byte;
    ASSERT_EQ(::read(ready[0], &byte, 1), 1);
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);
    ::close(ready[0]);
    ::close(ready[1]);
    auto read = Storage::Read(path);
    ASSERT_TRUE(read == texts[0] || read == texts[1]);
  }
  // What the killed ones left is used again, not piled up.
  EXPECT_LE(std::distance(std::filesystem::directory_iterator(folder.path), {}), 2);
}

TEST_F(StorageTest, PreferencesStayOverRestarts) {
  // A real line break and a backslash followed by n stand in one text; storing must keep them
  // apart.
  Preferences::SetText("odd\tkey\\", "line\nand\ttab\\n");
  Preferences::SetInt("volume", -7);
  Preferences::SetFloat("speed", 0.1F);
  Preferences::SetInt("gone", 1);
  Preferences::Remove("gone");
  ResetGlobals();
  EXPECT_EQ(Preferences::GetText("odd\tkey\\"), "line\nand\ttab\\n");
  EXPECT_EQ(Preferences::GetInt("volume", 1), -7);
  EXPECT_EQ(Preferences::GetFloat("speed"), 0.1F);
  // The key holds a text, so asking for a number gives the default.
  EXPECT_EQ(Preferences::GetInt("odd\tkey\\", 5), 5);
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::GetText("gone", "x"), "x");
}

TEST_F(StorageTest, SecretsAreForTheirOwnerAlone) {
  EXPECT_FALSE(KeyStore::Read("key"));
  EXPECT_TRUE(KeyStore::Write("key", "secret"));
  ResetGlobals();
  EXPECT_EQ(KeyStore::Read("key"), "secret");
  struct stat status {};
  ASSERT_EQ(::stat((Storage::DataFolder() + "/keys").c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0600u);
  EXPECT_TRUE(KeyStore::Remove("key"));
  // Without this reset, a removal that was never stored would go unnoticed.
  ResetGlobals();
  EXPECT_FALSE(KeyStore::Read("key"));
}

const Setting flavour("test-flavour", "plain", "for the tests");

TEST_F(StorageTest, SettingsComeFromTheNearestSource) {
  EXPECT_EQ(flavour.Get(), "plain");
  std::string file = folder.path + "/settings";
  // Only the first equals sign separates, and the blanks and the carriage return around the value
  // go. The unknown name and the line without a sign don't make reading fail.
  Storage::Write(file, "# flavours\n\n test-flavour = sweet = good \r\nunknown = 1\nnonsense\n");
  EXPECT_TRUE(Setting::ReadFile(file));
  EXPECT_EQ(flavour.Get(), "sweet = good");
  ::setenv("ORLUNDE_TEST_FLAVOUR", "sour", 1);
  EXPECT_EQ(flavour.Get(), "sour");
  // The variable is still set here, so the argument has to win over it.
  EXPECT_TRUE(Setting::ReadArgument("--test-flavour=a=b"));
  EXPECT_EQ(flavour.Get(), "a=b");
  ::unsetenv("ORLUNDE_TEST_FLAVOUR");
  EXPECT_FALSE(Setting::ReadArgument("--unknown=1"));
  EXPECT_FALSE(Setting::ReadArgument("test-flavour=1"));
  EXPECT_FALSE(Setting::ReadFile(folder.path + "/none"));
  ResetGlobals();
  EXPECT_EQ(flavour.Get(), "plain");
}

}  // namespace
