#pragma once

#include <string>
#include <string_view>

#include "Base/Time.h"

namespace Base {

// A ZIP archive in memory, for a few files of moderate size.
class ZipWriter {
public:
    // All entries get this time.
    explicit ZipWriter(UtcTime time) : _time(time) {}

    void Add(std::string_view name, std::string_view content);
    // Returns the archive. May be called once, after the last file.
    std::string Finish();

private:
    const UtcTime _time;
    std::string _archive;
    std::string _directory;
    std::uint16_t _count = 0;
};

}  // namespace Base
