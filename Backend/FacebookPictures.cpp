/*
 * Show hashes the user's id from the path, Draw turns the hash into raw pixels, and ToPng packs
 * these into a PNG by hand, with zlib for the compression and the checksums. No picture is stored:
 * each request draws it again, and an id keeps its hash while the program runs.
 */
#include <zlib.h>

#include "Backend/Service.h"

// Stands in for Facebook, which has a picture of each of its users: a face of his own colours.
namespace Backend {

namespace {

constexpr int Size = 128;

// PNG wants its numbers as four bytes, the highest first: 128 becomes 0, 0, 0, 128.
std::string Number(std::size_t value) {
    std::string bytes;
    for (int shift = 24; shift >= 0; shift -= 8) {
        bytes += static_cast<char>(value >> shift & 0xFF);
    }
    return bytes;
}

std::string Chunk(const std::string& type, const std::string& content) {
    // The checksum covers the type and the content, but the length counts the content alone.
    const auto checked = type + content;
    const auto sum = crc32(0, reinterpret_cast<const Bytef*>(checked.data()), static_cast<uInt>(checked.size()));
    return Number(content.size()) + checked + Number(sum);
}

// Three bytes a pixel, in rows from the top.
std::string ToPng(const std::string& pixels) {
    std::string rows;
    for (std::size_t start = 0; start < pixels.size(); start += Size * 3) {
        // Each row starts with its filter type, 0 for unfiltered, so 384 bytes of pixels become
        // 385.
        rows += '\0';
        rows += pixels.substr(start, Size * 3);
    }
    uLongf length = compressBound(rows.size());
    std::string packed(length, '\0');
    compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(rows.data()),
             rows.size());
    // The buffer had the size of the worst case; compress has set the length to what it used.
    packed.resize(length);
    return "\x89PNG\r\n\x1A\n" + Chunk("IHDR", Number(Size) + Number(Size) + std::string{8, 2, 0, 0, 0}) +
           Chunk("IDAT", packed) + Chunk("IEND", "");
}

std::string Draw(std::size_t user) {
    static constexpr std::array<std::uint8_t, 3> Grounds[] = {{66, 135, 245},  {120, 200, 110}, {240, 150, 60},
                                                              {170, 110, 220}, {235, 95, 120},  {60, 185, 190}};
    static constexpr std::array<std::uint8_t, 3> Faces[] = {
        {255, 224, 189}, {241, 194, 125}, {224, 172, 105}, {198, 134, 66}, {141, 85, 36}};
    const auto& ground = Grounds[user % std::size(Grounds)];
    // Dividing by the number of grounds first lets each ground meet each face, which makes 30
    // pairs: user 20 gets ground 2 and face 3.
    const auto& face = Faces[user / std::size(Grounds) % std::size(Faces)];
    std::string pixels;
    for (int row = 0; row < Size; row++) {
        for (int column = 0; column < Size; column++) {
            const auto away = [&](double x, double y) { return std::hypot(column - x, row - y); };
            const auto toMouth = away(64, 66);
            // The eyes are discs of radius 6. The mouth is a ring around the centre of the face,
            // of which the row limit leaves only the lower arc.
            const bool isDark = away(48, 56) < 6 || away(80, 56) < 6 || (row > 74 && toMouth > 24 && toMouth < 29);
            for (const std::size_t part : {0, 1, 2}) {
                pixels += static_cast<char>(isDark ? 45 : away(64, 66) < 46 ? face.at(part) : ground.at(part));
            }
        }
    }
    return pixels;
}

Answer Show(const Call& call) {
    Answer picture;
    picture.Headers.Set("Content-Type", "image/png");
    picture.Body = ToPng(Draw(std::hash<std::string>()(call.PathParts.at(0))));
    return picture;
}

const Service pictures({
    {"GET", "/v19.0/*/picture", Access::Anybody, &Show},
    {"GET", "/*/picture", Access::Anybody, &Show},
});

}  // namespace

}  // namespace Backend
