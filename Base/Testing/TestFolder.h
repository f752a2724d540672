#pragma once

#include <filesystem>

namespace Base {

// A folder for one test, deleted with all that is in it.
class TestFolder {
public:
    TestFolder();
    ~TestFolder();
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    const std::filesystem::path Path;
};

}  // namespace Base
