/*
 * Runs pictures through encoding, decoding, drawing and lookup, and compares bytes, sizes and
 * error messages with fixed values. The samples are built in memory, from ToPng or from bytes
 * written by hand, so that a header can claim a size its data doesn't have. The store's test is
 * the one that needs a file on disk, and its steps build on each other.
 */
#include "Engine/Drawing/Picture.h"

#include <gmock/gmock.h>

#include <fstream>

#include "Base/Testing/TestFolder.h"

using namespace Engine;
using namespace testing;

namespace {

TEST(Picture, PngKeepsEveryPixel) {
    Pixels pixels{2, 1, {255, 128, 0, 255, 10, 20, 30, 40}};
    Pixels read = ReadPixels(ToPng(pixels));
    EXPECT_EQ(read.Width, 2);
    EXPECT_EQ(read.Height, 1);
    EXPECT_EQ(read.Rgba, pixels.Rgba);
    for (std::string broken : {std::string(), std::string("PNG"), ToPng(pixels).substr(0, 30), std::string("<svg>")}) {
        EXPECT_THROW(Picture::Read(broken, "broken"), IoError);
    }
}

TEST(Picture, DrawingsFillAnySize) {
    auto picture = Picture::Read(
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox=\"0 0 40 20\"><rect width='40' height='20' "
        "fill='#00f'/></svg>");
    EXPECT_EQ(picture->Size(), (Vector2{40, 20}));
    // The height decides and the width follows from the 2:1 view box: 60 * 2 = 120, not the 30
    // asked for.
    Pixels drawn = picture->Draw(30, 60);
    ASSERT_EQ(drawn.Width, 120) << "stretching is left to the painter";
    ASSERT_EQ(drawn.Height, 60);
    EXPECT_THAT(std::vector(drawn.Rgba.end() - 4, drawn.Rgba.end()), ElementsAre(0, 0, 255, 255));
}

TEST(Picture, FewBytesCannotAskForAnySize) {
    auto png = ToPng({1, 1, {1, 2, 3, 255}});
    // In a PNG, width and height stand at bytes 16 to 23, highest byte first: 00 00 80 00 is
    // 32768. The explicit length keeps the zero bytes in the string.
    png.replace(16, 8, std::string("\0\0\x80\0\0\0\x80\0", 8));
    // A quantization table, then a frame of 40,000 x 10.
    const std::string jpeg("\xFF\xD8\xFF\xDB\0\4\0\0\xFF\xC0\0\x0B\x08\0\x0A\x9C\x40\1\1\x11\0", 21);
    // What decoders pass over: odd bytes, and markers without a length.
    const auto odd = jpeg.substr(0, 8) + std::string("\1\xFF\0\xFF\x01\xFF\xD0\xFF\xFF", 9) + jpeg.substr(8);
    // A chunk of its own stands where the size should.
    const auto small = ToPng({1, 1, {1, 2, 3, 255}});
    // The chunk's eight data bytes read like a size of 1 x 1, but they must not be taken for one.
    const auto late = small.substr(0, 8) + std::string("\0\0\0\x08prVt\0\0\0\1\0\0\0\1\0\0\0\0", 20) + small.substr(8);
    for (const auto& [bytes, size] : std::initializer_list<std::pair<std::string, std::string>>{
             {png, "32768 x 32768"},
             {jpeg, "40000 x 10"},
             {odd, "40000 x 10"},
             {late, "no readable"},
             {R"(<svg width="1" height="1e9"/>)", "1 x 1000000000"}}) {
        try {
            Picture::Read(bytes, "Friend");
            ADD_FAILURE() << size;
        } catch (const IoError& error) {
            EXPECT_THAT(error.Message(), AllOf(StartsWith("Picture Friend: "), HasSubstr(size)));
        }
    }
    // Stretched over a screen, this bar would be 1920 pixels high and 192,000 wide.
    const auto bar = Picture::Read(R"(<svg xmlns="http://www.w3.org/2000/svg" width="1000" height="10"/>)");
    EXPECT_EQ(bar->Draw(1080, 1920).Width, 4096);
}

TEST(Picture, TransparentPixelsDoNotStainTheirNeighbours) {
    // Alpha averages to 255 * 2 / 4, rounded to 128. Colours count by their alpha, so the
    // invisible green adds nothing to the red.
    Pixels reduced = Pixels{2, 2, {255, 0, 0, 255, 0, 255, 0, 0, 255, 0, 0, 255, 0, 255, 0, 0}}.Reduced(1, 1);
    EXPECT_THAT(reduced.Rgba, ElementsAre(255, 0, 0, 128));
}

TEST(PictureStore, FindsAddedOnesFilesAndEmoji) {
    PictureStore store;
    const TestFolder folder;
    auto path = folder.Path / "Coin.png";
    std::ofstream(path, std::ios::binary) << ToPng({1, 1, {1, 2, 3, 255}});
    store.FindFile = [&](std::string_view name) { return name == "Icons/Coin" ? std::optional(path) : std::nullopt; };
    auto coin = store.Find("Icons/Coin");
    ASSERT_TRUE(coin);
    EXPECT_EQ(store.Find("Icons/Coin"), coin);
    // Emptying the last owner shows that the store itself doesn't keep a file's picture alive; the
    // next Find has to bring it back.
    const Weak<const Picture> unheld = std::exchange(coin, nullptr);
    EXPECT_TRUE(unheld.expired());
    coin = store.Find("Icons/Coin");
    EXPECT_EQ(store.Find("Icons/Nothing"), nullptr);
    EXPECT_EQ(store.Find("é"), nullptr);
    ASSERT_TRUE(store.Find("🎁"));
    EXPECT_EQ(store.Find("🎁")->Size().X, 136);
    // An added picture goes before the emoji of the same name.
    store.Add("🎁", coin);
    EXPECT_EQ(store.Find("🎁"), coin);
}

}  // namespace
