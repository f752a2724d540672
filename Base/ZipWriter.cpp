/*
 * Builds the archive in one pass. Add appends a header and the packed bytes to `_archive`, and a
 * matching record to `_directory`; Finish puts the directory behind the files and closes with the
 * end record. Sizes and offsets have 32 bits, the number of files 16.
 */
#include "Base/ZipWriter.h"

#include <zlib.h>

#include "Base/Compression.h"
#include "Base/Numbers.h"

namespace Base {

namespace {

// Little endian, as everywhere in the format.
template <class T>
void Put(std::string& out, T number) {
    for (std::size_t i = 0; i < sizeof(T); i++) {
        out += static_cast<char>(number >> (8 * i));
    }
}

// Seconds are halved, and years begin with 1980.
std::uint32_t DosTime(UtcTime time) {
    // Rounds down before 1970 as well, so the time of day is never negative.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(std::chrono::floor<std::chrono::seconds>(time - day));
    // Seven bits hold 1980 to 2107; other years take the nearer end, but keep their month and day.
    const auto years = static_cast<std::uint32_t>(std::clamp(static_cast<int>(date.year()) - 1980, 0, 127));
    return years << 25 | static_cast<unsigned>(date.month()) << 21 | static_cast<unsigned>(date.day()) << 16 |
           static_cast<std::uint32_t>(clock.hours().count()) << 11 |
           static_cast<std::uint32_t>(clock.minutes().count()) << 5 |
           static_cast<std::uint32_t>(clock.seconds().count()) / 2;
}

}  // namespace

void ZipWriter::Add(std::string_view name, std::string_view content) {
    constexpr std::uint16_t version = 20;
    constexpr std::uint16_t utf8Names = 1 << 11;
    constexpr std::uint16_t deflated = 8;
    const auto packed = Compression::Deflate(content);
    // The checksum is that of the unpacked bytes.
    const auto checksum = ::crc32(0, reinterpret_cast<const Bytef*>(content.data()), Narrow<uInt>(content.size()));

    std::string header;
    Put(header, version);
    Put(header, utf8Names);
    Put(header, deflated);
    Put(header, DosTime(_time));
    Put(header, static_cast<std::uint32_t>(checksum));
    Put(header, Narrow<std::uint32_t>(packed.size()));
    Put(header, Narrow<std::uint32_t>(content.size()));
    Put(header, Narrow<std::uint16_t>(name.size()));
    Put(header, std::uint16_t{0});  // no extra field

    // The directory repeats the file's header fields after one more version number.
    _directory += "PK\1\2";
    Put(_directory, version);
    _directory += header;
    _directory.append(10, '\0');  // no comment, the first disk, no attributes
    // The offset of this file's header, so it must be taken before `_archive` grows.
    Put(_directory, Narrow<std::uint32_t>(_archive.size()));
    _directory += name;

    _archive += "PK\3\4";
    _archive += header;
    _archive += name;
    _archive += packed;
    _count = Narrow<std::uint16_t>(_count + 1);
}

std::string ZipWriter::Finish() {
    const auto start = Narrow<std::uint32_t>(_archive.size());
    _archive += _directory;
    _archive += "PK\5\6";
    Put(_archive, std::uint32_t{0});  // one disk
    Put(_archive, _count);
    Put(_archive, _count);
    Put(_archive, Narrow<std::uint32_t>(_directory.size()));
    Put(_archive, start);
    Put(_archive, std::uint16_t{0});  // no comment
    // A member isn't moved by a plain return; this saves the copy and uses up the writer.
    return std::move(_archive);
}

}  // namespace Base
