/*
 * Checks the full version and the two descriptions of the system, the short one by its bars and
 * the long one by its user section.
 */
#include "app/SystemInformation.h"
#include "data/Model.h"

namespace {

using SystemInformationTest = ModelTest;

TEST_F(SystemInformationTest, DescribesItselfInOneLineAndInMany) {
  EXPECT_EQ(CV::SystemInformation::versionFull(), "1.0.1");
  const std::string line = CV::SystemInformation::GetSystemInfoShort();
  // A change to the fields of the short line has to change this count as well.
  EXPECT_EQ(std::count(line.begin(), line.end(), '|'), 32) << line;
  EXPECT_THAT(CV::SystemInformation::GetUserSystemInfo(),
              testing::HasSubstr("-User-----------------------------\r\nNo User\r\n--------"));
}

}  // namespace
