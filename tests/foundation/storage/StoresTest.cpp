/*
 * Puts the settings stores through restarts, damaged files and sudden kills, on real files in a
 * temporary folder. The tests set values through a store, write them with Flush or Save, stop the
 * engine, and read again to see what came back from disk. Some go behind a store's back and plant
 * or alter raw data first, to see what the next read makes of it. The last test forks a writer and
 * kills it in the midst of its work.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "TemporaryFolder.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Storage.h"
#include "engine/scene/Engine.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "foundation/storage/MPlayerPrefsBinary.h"
#include "foundation/storage/PlayerPrefsWrapper.h"
#include "foundation/system/Watchdog.h"

namespace {

using CV::MPlayerPrefs;
using CV::PlayerPrefsWrapper;
using engine::Storage::Read;
using engine::Storage::Write;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

struct StoresTest : testing::Test {
  // This body runs before the member `folder` is destroyed, so the engine stops while its files
  // still exist.
  ~StoresTest() override { engine::Engine::Stop(); }
  std::string File(const std::string& name) { return engine::Storage::DataFolder() + "/" + name; }
  void Restart() { engine::Engine::Stop(); }

  TemporaryFolder folder;
};

using MPlayerPrefsTest = StoresTest;

TEST_F(MPlayerPrefsTest, ValuesStayOverRestarts) {
  // Holds the separators of the plain file, backslashes and a line break, and ends in a backslash.
  // Used as key and value alike, it returns intact only if both are escaped.
  const std::string odd = " ; a:b\\;c : \\\\:\n \\";
  std::string bytes = "\0\xff ; ";
  MPlayerPrefs::SetString(odd, odd);
  MPlayerPrefs::SetString("empty", "");
  MPlayerPrefs::SetInt("int", INT32_MIN);
  MPlayerPrefs::SetBool("bool", true);
  MPlayerPrefs::SetFloat("float", 0.1f);
  MPlayerPrefs::SetByteArray("bytes", bytes);
  // Asking with a default for a missing key also stores that default: after the restart "added" is
  // there as text.
  EXPECT_EQ(MPlayerPrefs::GetLong("added", INT64_MAX), INT64_MAX);
  EXPECT_TRUE(MPlayerPrefs::Flush());
  Restart();
  EXPECT_TRUE(MPlayerPrefs::WasReadPlayerPrefsFileEncrypted());
  EXPECT_EQ(MPlayerPrefs::GetString(odd), odd);
  EXPECT_EQ(MPlayerPrefs::GetString("empty"), "");
  EXPECT_EQ(MPlayerPrefs::GetInt("int"), INT32_MIN);
  EXPECT_TRUE(MPlayerPrefs::GetBool("bool"));
  EXPECT_EQ(MPlayerPrefs::GetFloat("float"), 0.1f);
  EXPECT_EQ(MPlayerPrefs::GetByteArray("bytes"), bytes);
  EXPECT_EQ(MPlayerPrefs::GetString("added"), "9223372036854775807");
  // A stored value that does not fit throws, whereas a missing key quietly gives 0.
  EXPECT_THROW(MPlayerPrefs::GetInt("added"), std::invalid_argument);
  EXPECT_EQ(MPlayerPrefs::GetInt("none"), 0);
  EXPECT_FALSE(MPlayerPrefs::GetByteArray("none"));
  MPlayerPrefs::DeleteAll();
  EXPECT_TRUE(MPlayerPrefs::Flush());
  EXPECT_EQ(Read(File("MPP.dat")), "");
}

TEST_F(MPlayerPrefsTest, ReadsThePlainFileAndReplacesIt) {
  // Records are split at " ; " and their fields at " : ", with a backslash before a separator that
  // belongs to the text. "n" has surplus fields, which are ignored. "bad" has too few, "worse"
  // holds no number and "odd" has an unsupported type, so these three are dropped.
  Write(File("PP.dat"),
        "a\\:b : x\\;y : System.String ;  ; n : 7 : System.Int32 : more : of it ; bad ; worse : x : "
        "System.Int32 ; "
        "t : TRUE : System.Boolean ; odd : 1 : System.Decimal\r\n");
  EXPECT_FALSE(MPlayerPrefs::WasReadPlayerPrefsFileEncrypted());
  EXPECT_EQ(MPlayerPrefs::GetString("a:b"), "x;y");
  EXPECT_EQ(MPlayerPrefs::GetInt("n"), 7);
  EXPECT_TRUE(MPlayerPrefs::GetBool("t"));
  for (const char* key : {"bad", "worse", "odd", ""}) EXPECT_FALSE(MPlayerPrefs::HasKey(key)) << key;
  EXPECT_TRUE(MPlayerPrefs::Flush());
  EXPECT_TRUE(engine::Storage::Has(File("PP.dat")));  // nothing has changed
  // Only a real change makes Flush write: the encrypted file then takes the place of the plain
  // one.
  MPlayerPrefs::DeleteKey("n");
  EXPECT_TRUE(MPlayerPrefs::Flush());
  EXPECT_THAT(engine::Storage::List(folder.path + "/data"), ElementsAre("MPP.dat"));
  MPlayerPrefs::EnableEncryption(false);
  EXPECT_TRUE(MPlayerPrefs::Flush());
  EXPECT_EQ(Read(File("PP.dat")), "a\\:b : x\\;y : System.String ; t : True : System.Boolean");
}

TEST_F(MPlayerPrefsTest, ADamagedFileIsSetAside) {
  Write(File("MPP.dat"), "AAAA");
  // Takes the first name for damaged files, so the new one must become "damaged2" instead of
  // overwriting it.
  Write(File("MPP.dat.damaged"), "an earlier one");
  Write(File("MPPB.dat"), "\1\0\0\0x");
  EXPECT_FALSE(MPlayerPrefs::HasKey("a"));
  EXPECT_FALSE(CV::MPlayerPrefsBinary::GetInstance()->HasKey("a"));
  EXPECT_THAT(engine::Storage::List(folder.path + "/data"),
              ElementsAre("MPP.dat.damaged", "MPP.dat.damaged2", "MPPB.dat.damaged"));
}

TEST_F(MPlayerPrefsTest, TheBinaryForm) {
  auto* prefs = CV::MPlayerPrefsBinary::GetInstance();
  prefs->SetString("text", "文字");
  prefs->SetInt("int", -5);
  prefs->SetBool("bool", true);
  prefs->SetFloat("float", 0.1f);
  prefs->SetLong("long", INT64_MIN);
  // 300 is more than a single length byte can hold, and zeros would be lost if the bytes were read
  // as terminated text.
  prefs->SetByteArray("bytes", std::string(300, '\0'));
  EXPECT_TRUE(prefs->Save());
  Restart();
  prefs = CV::MPlayerPrefsBinary::GetInstance();
  EXPECT_EQ(prefs->GetString("text"), "文字");
  // Unlike the text store, a value of another type yields the default here and does not throw.
  EXPECT_EQ(prefs->GetInt("text", 5), 5);
  EXPECT_EQ(prefs->GetInt("int"), -5);
  EXPECT_TRUE(prefs->GetBool("bool"));
  EXPECT_EQ(prefs->GetFloat("float"), 0.1f);
  EXPECT_EQ(prefs->GetLong("long"), INT64_MIN);
  EXPECT_EQ(prefs->GetByteArray("bytes").size(), 300u);
  // An array of 51,200 bytes is too much for this store, and Save reports that by returning false.
  prefs->SetByteArray("bytes", std::string(51'200, 'x'));
  EXPECT_FALSE(prefs->Save());
}

using PlayerPrefsWrapperTest = StoresTest;

TEST_F(PlayerPrefsWrapperTest, KeepsWhatNobodyElseChanged) {
  for (const char* key : {"b", "a", "gone"}) PlayerPrefsWrapper::SetString(key, "secret");
  PlayerPrefsWrapper::SetFloat("speed", 0.1f);
  PlayerPrefsWrapper::DeleteKey("gone");
  PlayerPrefsWrapper::DeleteKey("a");
  PlayerPrefsWrapper::SetString("a", "1");
  PlayerPrefsWrapper::Load();  // would lose changes
  PlayerPrefsWrapper::Save();
  // The index keeps the order of insertion. Deleting "a" and setting it again moves it behind
  // "speed", which gives b,speed,a.
  EXPECT_TRUE(engine::Preferences::GetText("SWPPK").ends_with("SWPPKb,speed,a"));
  EXPECT_FALSE(engine::Preferences::Has("gone"));
  // Changes one value without the wrapper. After the restart that key alone is dropped and its
  // default returned, while "a" and "speed" survive.
  engine::Preferences::SetText("b", engine::Preferences::GetText("b") + "!");
  Restart();
  Watchdog::GetInstance();
  EXPECT_EQ(PlayerPrefsWrapper::GetInt("a"), 1);
  EXPECT_EQ(PlayerPrefsWrapper::GetFloat("speed"), 0.1f);
  EXPECT_EQ(PlayerPrefsWrapper::GetString("b", "default"), "default");
  EXPECT_FALSE(engine::Preferences::Has("b"));
  EXPECT_THAT(Watchdog::GetInstance()->lines(),
              Contains(HasSubstr("Invalid Key loaded from PP: b\n40 bytes")));
  // The report names the key and a size but must not reveal the value.
  EXPECT_THAT(Watchdog::GetInstance()->lines(), Not(Contains(HasSubstr("secret"))));
  PlayerPrefsWrapper::SetInt("a", 1);
  PlayerPrefsWrapper::Save();
  EXPECT_TRUE(engine::Preferences::GetText("SWPPK").ends_with("b,speed,a"));  // nothing has changed
  PlayerPrefsWrapper::DeleteAll();
  PlayerPrefsWrapper::Save();
  EXPECT_TRUE(engine::Preferences::GetText("SWPPK").ends_with("SWPPK"));
}

TEST_F(PlayerPrefsWrapperTest, ADamagedIndexEmptiesIt) {
  PlayerPrefsWrapper::SetInt("a", 1);
  PlayerPrefsWrapper::Save();
  // With an unreadable index no key can be vouched for, so the store starts empty and removes the
  // index too.
  engine::Preferences::SetText("SWPPK", "short");
  Restart();
  EXPECT_FALSE(PlayerPrefsWrapper::HasKey("a"));
  EXPECT_FALSE(engine::Preferences::Has("SWPPK"));
}

// Both stores hold numbers that change together.
TEST_F(StoresTest, AKillLeavesWholeFiles) {
  for (int round = 0; round < 200; ++round) {
    engine::Log::SetEnabled(false);
    int ready[2];
    ASSERT_EQ(::pipe(ready), 0);
    pid_t child = ::fork();
    if (child == 0) {
      // Each round counts from its own thousand. Both keys get the same number, so a file written
      // halfway would show as two values that differ.
      for (int i = round * 1000;; ++i) {
        for (const char* key : {"first", "second"}) {
          MPlayerPrefs::SetByteArray(key, std::string(3000, static_cast<char>(i)));
          PlayerPrefsWrapper::SetInt(key, i);
        }
        // Odd rounds signal before Flush and even ones after it, so the kill tends to hit the
        // first store in one case and the second in the other.
        if (round % 2) (void)!::write(ready[1], "", 1);
        MPlayerPrefs::Flush();
        if (round % 2 == 0) (void)!::write(ready[1], "", 1);
        PlayerPrefsWrapper::Save();
      }
    }
    char byte;
    // Blocks until the child is at the chosen point; without it the kill could come before any
    // writing.
    ASSERT_EQ(::read(ready[0], &byte, 1), 1);
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);
    ::close(ready[0]);
    ::close(ready[1]);
    ASSERT_EQ(MPlayerPrefs::GetByteArray("first"), MPlayerPrefs::GetByteArray("second"));
    ASSERT_EQ(PlayerPrefsWrapper::GetInt("first"), PlayerPrefsWrapper::GetInt("second"));
    // Round 0 signals only after a Flush, so from round 1 on a missing key would mean a lost file.
    ASSERT_TRUE(round == 0 || MPlayerPrefs::HasKey("first"));
    // Drops what this process has read, so that the next round looks at the disk and not at old
    // values.
    engine::ResetGlobals();
  }
  EXPECT_FALSE(engine::Storage::Has(File("MPP.dat.damaged")));
}

}  // namespace
