/*
 * Packs three files, one well compressible, one with names and text beyond ASCII and one empty,
 * and reads them back with Unzip.
 */
#include "Base/ZipWriter.h"

#include <gtest/gtest.h>

#include "Base/Testing/Unzip.h"

using namespace std::string_literals;

namespace Base {

TEST(ZipWriterTests, FilesComeOutAsTheyWentIn) {
    ZipWriter zip(UtcTime(Seconds(1'767'600'001)));
    const std::string zeros(100'000, '\0');
    zip.Add("Game Logs.log", zeros + "end");
    zip.Add("Übung.txt", "ä\n");
    zip.Add("empty", "");
    const auto archive = zip.Finish();
    EXPECT_LT(archive.size(), 1000);
    // 2026-01-05 08:00:00, in steps of two seconds.
    EXPECT_EQ(archive.substr(10, 4), "\x00\x40\x25\x5C"s);
    const auto files = Unzip(archive);
    ASSERT_EQ(files.size(), 3);
    EXPECT_EQ(files.at("Game Logs.log"), zeros + "end");
    EXPECT_EQ(files.at("Übung.txt"), "ä\n");
    EXPECT_EQ(files.at("empty"), "");
    EXPECT_EQ(Unzip(ZipWriter(UtcTime()).Finish()).size(), 0);
}

}  // namespace Base
