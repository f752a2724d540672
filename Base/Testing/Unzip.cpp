/*
 * Unpacks a ZIP archive in memory, led by the directory at its end. Each directory entry gives the
 * sizes, the checksum and the place of one file, whose data is then inflated and checked.
 * Signatures, sizes and checksums that don't fit end in an IoError, and a number read from beyond
 * the end makes at() throw.
 */
#include "Base/Testing/Unzip.h"

#include <zlib.h>

#include "Base/Errors.h"

namespace Base {

namespace {

// Reads little-endian numbers of up to four bytes: the bytes 34 12 (hex) give 0x1234.
std::uint32_t Number(std::string_view archive, std::size_t at, std::size_t size) {
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < size; i++) {
        number |= static_cast<std::uint32_t>(static_cast<unsigned char>(archive.at(at + i))) << (8 * i);
    }
    return number;
}

void Require(bool isRight) {
    if (!isRight) {
        throw IoError("The archive is damaged.");
    }
}

}  // namespace

OrderedMap<std::string, std::string> Unzip(std::string_view archive) {
    OrderedMap<std::string, std::string> files;
    const auto end = archive.rfind("PK\5\6");
    // The end record has 22 bytes and must close the archive, so one with a trailing comment is
    // refused.
    Require(end != archive.npos && end + 22 == archive.size());
    auto entry = Number(archive, end + 16, 4);
    for (auto count = Number(archive, end + 10, 2); count > 0; count--) {
        Require(archive.substr(entry, 4) == "PK\1\2");
        const auto packedSize = Number(archive, entry + 20, 4);
        // The stated size is all the room that inflate() gets. A file that needs more doesn't
        // reach Z_STREAM_END and is refused below.
        std::string content(Number(archive, entry + 24, 4), '\0');
        const auto nameSize = Number(archive, entry + 28, 2);
        const auto name = archive.substr(entry + 46, nameSize);
        const auto file = Number(archive, entry + 42, 4);
        Require(archive.substr(file, 4) == "PK\3\4" && archive.substr(file + 30, nameSize) == name);

        const auto packed = archive.substr(file + 30 + nameSize, packedSize);
        // The data is raw deflate without a zlib header, which the negative window bits say. zlib
        // then checks no checksum itself, so crc32() has to.
        z_stream stream{};
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
        stream.avail_in = static_cast<uInt>(packed.size());
        stream.next_out = reinterpret_cast<Bytef*>(content.data());
        stream.avail_out = static_cast<uInt>(content.size());
        ::inflateInit2(&stream, -MAX_WBITS);
        const int result = ::inflate(&stream, Z_FINISH);
        ::inflateEnd(&stream);
        const auto checksum = ::crc32(0, reinterpret_cast<const Bytef*>(content.data()), content.size());
        Require(result == Z_STREAM_END && checksum == Number(archive, entry + 16, 4));
        files[std::string(name)] = std::move(content);
        // The next entry is expected right behind the name. After an extra field or a comment, the
        // next signature check or the one behind the loop fails.
        entry += 46 + nameSize;
    }
    Require(entry == end);
    return files;
}

}  // namespace Base
