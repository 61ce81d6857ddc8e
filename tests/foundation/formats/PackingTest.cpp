/*
 * Checks packing data into archives and loading stored records from a resource folder. Both report
 * damaged input as an empty result instead of throwing. The records are written to a temporary
 * folder first, which then serves as the resource folder.
 */
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "engine/platform/Storage.h"
#include "engine/scene/Engine.h"
#include "foundation/formats/GZip.h"
#include "foundation/objects/UtilLib.h"
#include "foundation/storage/DeserializeFromPath.h"
#include "foundation/time/Timestamp.h"

namespace {

TEST(GZip, PacksIntoArchives) {
  std::string large(100'000, 'x');
  large += '\0';
  for (const std::string& data : {std::string(), std::string("文字"), large}) {
    EXPECT_EQ(GZip::Decompress(GZip::Compress(data)), data);
    // The lower-case pair works on text: a byte order mark at its start is lost on the way.
    EXPECT_EQ(GZip::decompress(GZip::compress("\xEF\xBB\xBF" + data)), data);
  }
  EXPECT_LT(GZip::Compress(large).size(), 1000u);
  EXPECT_FALSE(GZip::Decompress("PK damaged"));
  // A hundred million zero bytes pack into a small archive, but unpacking refuses to produce that
  // much.
  EXPECT_FALSE(GZip::Decompress(GZip::Compress(std::string(100'000'000, '\0'))));
}

// Names are given without the ending .bytes. A broken file and a missing one look the same to the
// caller.
TEST(DeserializeFromPath, GivesARecordOrNothing) {
  TemporaryFolder folder;
  engine::Resources::SetFolder(folder.path);
  engine::Storage::Write(folder.path + "/good.bytes",
                         UtilLib::Serialize(std::make_shared<CV::Timestamp>(CV::Timestamp(5, 9))));
  engine::Storage::Write(folder.path + "/bad.bytes", "bad");
  EXPECT_EQ(DeserializeFromPath::DeSerialize<CV::Timestamp>("good")->time, 5);
  EXPECT_FALSE(DeserializeFromPath::DeSerialize<CV::Timestamp>("bad"));
  EXPECT_FALSE(DeserializeFromPath::DeSerialize<CV::Timestamp>("missing"));
  engine::Engine::Stop();
}

}  // namespace
